#include "ui_manager.h"

#include "data/game_xml_loader.h"
#include "engine/scene/resources.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "ui/darkness.h"
#include "ui/ui_mask_panel.h"

REGISTER_COMPONENT(UIManager)

engine::OrderedMap<int, ViewData> UIManager::m_viewDatas;
std::vector<UIManager::ViewLoader> UIManager::m_onViewLoadDelegate;

void UIManager::onCreate()
{
    instance = this;
    if (!m_viewDatas.empty()) return;
    GameXmlLoader::ParserViewData(m_viewDatas);
    m_onViewLoadDelegate.emplace_back(InternalViewLoader);
}

void UIManager::onDestroy()
{
    for (; !m_views.empty(); m_views.pop_back())
        if (BaseUI* view = m_views.back().get()) destroy(view->node());
    if (instance.get() != this && instance.alive()) return;
    instance = nullptr;
    m_maxCanvasSortLayer = 0;
}

UIManager* UIManager::current() { return instance.alive() && !World::quitting() ? instance.get() : nullptr; }

BaseUI* UIManager::top() const
{
    for (std::size_t i = m_views.size(); i-- > 0;)
        if (m_views[i].alive()) return m_views[i].get();
    return nullptr;
}

BaseUI* UIManager::below(const BaseUI& view) const
{
    BaseUI* found = nullptr;
    for (const auto& v : m_views) {
        if (v.get() == &view) break;
        if (v.alive()) found = v.get();
    }
    return found;
}

// ---------------------------------------------------------------- opening
void UIManager::setNextView(int view)
{
    if (auto* manager = current()) manager->mNextView = view;
}

void UIManager::setNextDialg(int dialg)
{
    if (auto* manager = current()) manager->mNextDialg = dialg;
}

BaseUI* UIManager::loadView(const uiParam& param)
{
    auto* manager = current();
    if (!manager || manager->mNextView == -1) return nullptr;
    const bool first = manager->m_views.empty();
    manager->clearAllViews();
    if (!first) Resources::dropUnused()(); // behind a change of scene it would be what was prepared for this one
    return manager->open(std::exchange(manager->mNextView, -1), param);
}

BaseUI* UIManager::loadView(int vtype, const uiParam& param, bool showMask)
{
    if (showMask) return loadViewWithMask(vtype, param), nullptr;
    setNextView(vtype);
    return loadView(param);
}

void UIManager::loadViewWithMask(int vtype, const uiParam& param)
{
    if (!current()) return;
    ui_maskPanel::showView(uiParam().setValue("blackEvent", Callback<>([vtype, param] {
                                                  setNextView(vtype);
                                                  loadView(param);
                                              })));
}

BaseUI* UIManager::LoadDialg(const uiParam& param)
{
    auto* manager = current();
    return manager ? manager->open(std::exchange(manager->mNextDialg, -1), param) : nullptr;
}

BaseUI* UIManager::LoadDialg(int vtype, const uiParam& param)
{
    setNextDialg(vtype);
    return LoadDialg(param);
}

BaseUI* UIManager::open(int number, const uiParam& param)
{
    Node* node = loadViewFromViewLoader(number);
    auto* view = node ? node->get<BaseUI>() : nullptr;
    if (!view) {
        logError("There is no view {}", number);
        if (node) destroy(*node);
        return nullptr;
    }
    keepPicture();
    view->m_paramSession = param;
    view->m_manager = this;
    view->requestFocus();
    m_views.emplace_back(view);
    return view;
}

Node* UIManager::loadViewFromViewLoader(int viewid)
{
    for (const ViewLoader& load : m_onViewLoadDelegate)
        if (Node* view = load(viewid)) return view;
    return nullptr;
}

namespace {
std::string layoutOf(int viewId)
{
    const ViewData* row = UIManager::m_viewDatas.find(viewId);
    if (!row) return {};
    constexpr std::string_view before = "Resources/";
    const std::string& path = row->m_path;
    const auto start = path.find(before), end = path.rfind('.');
    if (start == path.npos || end == path.npos) return {};
    const std::string layout = path.substr(start + before.size(), end - start - before.size());
    return Resources::has(layout) ? layout : "";
}
}

bool UIManager::hasView(int viewId) { return !layoutOf(viewId).empty() && findKind(m_viewDatas.at(viewId).m_name); }

Node* UIManager::InternalViewLoader(int viewId)
{
    const std::string layout = layoutOf(viewId);
    return layout.empty() ? nullptr : &makeFrom(layout);
}

// ---------------------------------------------------------------- the stack
void UIManager::clearAllViews()
{
    m_maxCanvasSortLayer = 0;
    while (!m_views.empty()) {
        const Handle<BaseUI> view = m_views.back();
        m_views.pop_back();
        if (!view.alive()) continue;
        leave(*view);
        destroy(view->node());
    }
}

void UIManager::leave(BaseUI& view)
{
    view.m_hasFocus = false;
    view.onDisAppear();
}

void UIManager::setToTop(BaseUI& view)
{
    BaseUI* before = top();
    if (!before || before == &view) return;
    if (before->m_hasFocus) leave(*before);
    if (std::erase(m_views, Handle<BaseUI>(view))) m_views.emplace_back(view);
}

// ---------------------------------------------------------------- closing
void UIManager::end(BaseUI& view)
{
    if (const auto* darkness = dynamic_cast<Darkness*>(view.backdrop())) darkness->outliveView();
    destroy(view.node());
}

void UIManager::DestoryCurActived()
{
    auto* manager = current();
    BaseUI* view = manager ? manager->top() : nullptr;
    if (!view) return;
    std::erase(manager->m_views, Handle<BaseUI>(view));
    view->closing_ = true;
    manager->leave(*view);
    --m_maxCanvasSortLayer;
    view->showExitAnimation(Callback<>(*view, [view] {
        end(*view);
        if (BaseUI* next = current() ? current()->top() : nullptr) next->requestFocus();
    }));
}

void UIManager::DestoryView(BaseUI& view)
{
    if (view.closing_ || view.destroying()) return;
    if (view.m_hasFocus && current() && current()->top() == &view)
        DestoryCurActived();
    else {
        view.closing_ = true;
        if (auto* manager = current()) std::erase(manager->m_views, Handle<BaseUI>(view));
        end(view);
    }
    cheackResetMaxSortLayer();
}

void UIManager::cheackResetMaxSortLayer()
{
    auto* manager = current();
    BaseUI* top = manager ? manager->top() : nullptr;
    m_maxCanvasSortLayer = top ? int(manager->m_views.size()) : 0;
    if (!top) return;
    top->setSortOrder(m_maxCanvasSortLayer - 1);
    top->comeToFront();
}
