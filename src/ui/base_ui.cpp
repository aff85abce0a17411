#include "base_ui.h"

#include "engine/stage/text.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/release_setting.h"
#include "foundation/text.h"
#include "ui/bubble.h"
#include "ui/custom_widgets.h"
#include "ui/darkness.h"
#include "ui/guid_view.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"
#include "ui/ui_tips_view.h"
#include "ui/view_id.h"

namespace {
constexpr double moveTime = .5;

Group& groupOn(Node& node)
{
    if (auto* group = node.get<Group>()) return *group;
    return node.add<Group>();
}
}

void BaseUI::fields(Fields& f)
{
    f("canvasRenderMode", &BaseUI::canvasRenderMode);
    f("tweenTransform", &BaseUI::m_tweenTransform);
    f("tweenType", &BaseUI::m_tweenType);
    f("exitWithTweener", &BaseUI::m_exitWithTweener);
}

// ---------------------------------------------------------------- life
void BaseUI::onStart()
{
    m_Canvas = node().getBelow<Canvas>();
    if (m_Canvas) {
        m_Canvas->setMode(canvasRenderMode);
        m_Canvas->setOrder(UIManager::m_maxCanvasSortLayer++);
        comeToFront();
    }
    initView(m_paramSession);
    run(initViewFinish());
    if (!m_tweenTransform) return;
    const Vec2 screen = Screen::reference();
    Node& part = *m_tweenTransform;
    const Vec3 place = part.localPosition();
    switch (m_tweenType) {
    case dotweenType::dotweenType_upTodown: part.setLocalPosition({place.x, place.y + screen.y * 2 / 3, place.z}); break;
    case dotweenType::dotweenType_sale: part.setScale(0); break;
    case dotweenType::dotweenType_lTor: part.setLocalPosition({place.x - screen.x / 2, place.y, place.z}); break;
    case dotweenType::dotweenType_rTol: part.setLocalPosition({place.x + screen.x / 2, place.y, place.z}); break;
    default: break;
    }
    if (Image* back = backdrop()) {
        panelSrcColor = back->color();
        back->setAlpha(0);
    }
}

Steps BaseUI::initViewFinish()
{
    co_await nextFrame();
    if (!m_tweenTransform) co_return;
    m_initTweenCmpt = false;
    if (Image* back = backdrop()) fadeTo(*back, panelSrcColor.a, moveTime);
    if (m_tweenType == dotweenType::dotweenType_none || m_tweenType == dotweenType::dotweenType_max) co_return;
    co_await move(true).ease(Ease::OutBack);
    m_initTweenCmpt = true;
    m_initTweenerCallback();
}

// The way in, or the same way back.
Tween BaseUI::move(bool in)
{
    const Vec2 screen = Screen::reference();
    const float sign = in ? 1.f : -1.f;
    Node& part = *m_tweenTransform;
    switch (m_tweenType) {
    case dotweenType::dotweenType_upTodown: return moveLocalBy(part, {0, -sign * screen.y * 2 / 3}, moveTime);
    case dotweenType::dotweenType_lTor: return moveLocalBy(part, {sign * screen.x / 2, 0}, moveTime);
    case dotweenType::dotweenType_rTol: return moveLocalBy(part, {-sign * screen.x / 2, 0}, moveTime);
    default: return scaleTo(part, in ? 1.f : 0.f, moveTime);
    }
}

void BaseUI::showExitAnimation(Callback<> exitTweenCallback)
{
    if (!m_exitWithTweener || !m_tweenTransform || !m_initTweenCmpt) return exitTweenCallback();
    fadeBackdrop(false, moveTime);
    move(false).ease(Ease::InBack).then(std::move(exitTweenCallback));
}

// The view below may have gone higher than its turn, or onto the screen itself. Nobody would see a question behind it.
void BaseUI::comeToFront()
{
    const BaseUI* opener = m_manager.alive() ? m_manager->below(*this) : nullptr;
    if (!opener || !opener->m_Canvas || !m_Canvas) return;
    const auto all = Canvas::inOrder();
    if (std::ranges::find(all, opener->m_Canvas.get()) < std::ranges::find(all, m_Canvas.get())) return;
    m_Canvas->setMode(opener->m_Canvas->mode());
    m_Canvas->setLayer(opener->m_Canvas->layer());
    m_Canvas->setOrder(opener->m_Canvas->order());
}

// A dialog without half of its buttons would lie above the others for ever.
void BaseUI::onStartFailed()
{
    BaseUI* next = m_manager ? m_manager->below(*this) : nullptr;
    if (!next) return;
    m_hasFocus = false; // at once
    close();
    next->requestFocus();
}

void BaseUI::onDestroy() { m_exitListener(*this); }

void BaseUI::requestFocus()
{
    if (m_hasFocus) return;
    if (m_manager.alive()) m_manager->setToTop(*this);
    m_hasFocus = true;
    if (!m_Canvas) m_Canvas = node().getBelow<Canvas>();
    onReAppear();
}

void BaseUI::setSortOrder(int orderId)
{
    if (m_Canvas) m_Canvas->setOrder(orderId);
}

void BaseUI::close() { UIManager::DestoryView(*this); }

void BaseUI::overlayAtWar()
{
    if (Global::mCurGameMode == GameMode::Battle) canvasRenderMode = Canvas::Mode::overlay;
}

void BaseUI::backToMap()
{
    UIManager::loadView(int(Global::mCurGameMode == GameMode::Battle ? View_Id::ui_battleModeCountry : View_Id::ui_BigMap));
}

Image* BaseUI::backdrop() const
{
    const Node* panel = m_Canvas ? m_Canvas->node().find("Panel") : nullptr;
    return panel ? panel->get<Image>() : nullptr;
}

// ---------------------------------------------------------------- notes
void BaseUI::ShowToast(Node& mCanvas, const std::string& str, Color c, int fontsize) { riseText(mCanvas, str, c, fontsize); }

void BaseUI::ShowToast(Node& mCanvas, const std::string& str, Color c, const std::string& bgPath, int fontsize, bool heightWithText,
                       bool showInTop, float addFadeTime)
{
    riseNote(mCanvas, str, c, bgPath, fontsize, heightWithText, showInTop, double(addFadeTime));
}

void BaseUI::toast(const std::string& text) { Toast::show(text); }
namespace {
const bool told = (pageNotOpen.add([] { BaseUI::toastKey("key_pageNotOpen"); }), true);
}

void BaseUI::toastKey(const std::string& key) { toast(Msg::getMsgByKey(key)); }

// ---------------------------------------------------------------- panels
void BaseUI::PopupWindowsAnimation(Node& targetTrans, bool isShow, Callback<> closeCallback)
{
    if (isShow) {
        targetTrans.setLocalPosition({0, 100});
        moveLocalYTo(targetTrans, 0, .2).ease(Ease::OutSine);
        return;
    }
    moveLocalYTo(targetTrans, 100, .2).ease(Ease::InSine).then(*this, [&targetTrans, closeCallback] {
        targetTrans.setLocalPosition({0, 0});
        closeCallback();
    });
}

void BaseUI::enterAnim(Node& trs, Callback<> ua)
{
    const Vec2 full = node().scale();
    trs.setScale(full * .85f);
    scaleTo(trs, full, .15).then(std::move(ua));
}

void BaseUI::exitAnim(Node& trs, Callback<> ua) { scaleTo(trs, node().scale() * .85f, .15).then(std::move(ua)); }

Tween BaseUI::popIn(Node& panel, double seconds, Ease ease)
{
    groupOn(panel).setAnswers(true);
    panel.setScale(0);
    return scaleTo(panel, 1, seconds).ease(ease);
}

Tween BaseUI::shrinkOut(Node& panel, double seconds, Ease ease, Vec3 into)
{
    groupOn(panel).setAnswers(false);
    if (into != Vec3()) moveTo(panel, {into.x, into.y, panel.position().z}, seconds);
    return scaleTo(panel, 0, seconds).ease(ease);
}

void BaseUI::fadeBackdrop(bool in, double seconds)
{
    Image* back = backdrop();
    if (!back) return;
    if (in) {
        panelSrcColor = back->color();
        back->setAlpha(0);
    }
    if (in || !dynamic_cast<Darkness*>(back))
        fadeTo(*back, in ? panelSrcColor.a : 0, seconds);
    else // the rest when the view is gone, as another may follow
        fadeTo(*back, panelSrcColor.a * .85f, seconds).ease(Ease::InQuad);
}

void BaseUI::comeIn(Node& panel)
{
    popIn(panel, .35, Ease::OutBack);
    fadeBackdrop(true);
}

void BaseUI::leave(Node& panel, std::function<void()> after)
{
    const Vec3 into = m_paramSession.haskey("targetPos") ? m_paramSession.getValue("targetPos", Vec3()) : Vec3();
    fadeBackdrop(false);
    shrinkOut(panel, into == Vec3() ? .3 : .5, Ease::OutQuad, into).then(*this, [this, after] {
        close();
        if (after) after();
    });
}

Tween BaseUI::slideIn(Node& panel, Vec2 place, double seconds, Ease ease)
{
    groupOn(panel).setAnswers(true);
    return moveAnchoredTo(panel, place, seconds).ease(ease);
}

Tween BaseUI::slideOut(Node& panel, Vec2 place, double seconds, Ease ease)
{
    groupOn(panel).setAnswers(false);
    return moveAnchoredTo(panel, place, seconds).ease(ease);
}

// ---------------------------------------------------------------- objects
Node* BaseUI::Find(const Node& parent, std::string_view name, bool isConChild)
{
    return isConChild ? parent.findBelow(name) : parent.find(name);
}

void BaseUI::registButtonEvent(const Node& widgetRoot, std::string_view widgetName, Callback<> ua)
{
    if (auto* button = Find<Button>(widgetRoot, widgetName, true))
        button->clicked.add(std::move(ua));
    else
        logError("{} has no button \"{}\"", widgetRoot.path(), widgetName);
}

void BaseUI::registButtonEventByPath(const Node& widgetRoot, std::string_view widgetPath, Callback<> ua)
{
    if (auto* button = Find<Button>(widgetRoot, widgetPath))
        button->clicked.add(std::move(ua));
    else
        logError("{} has no button at \"{}\"", widgetRoot.path(), widgetPath);
}

void BaseUI::visibleChildObj(Node& trs, bool isvisible)
{
    for (int i = trs.childCount(); i-- > 0;) trs.child(i)->setShown(isvisible);
}

void BaseUI::visibleAllObj(Node& trs, bool isvisible)
{
    visibleChildObj(trs, isvisible);
    trs.setShown(isvisible);
}

void BaseUI::visibleChildByIdx(Node& trs, int idx, bool visible)
{
    if (Node* child = trs.child(idx)) child->setShown(visible);
}

void BaseUI::destoryChildObj(Node& trs)
{
    for (int i = trs.childCount(); i-- > 0;) destroy(*trs.child(i));
}

void BaseUI::fadeOut(float t, Node& trs)
{
    if (!trs.shownSelf()) return;
    Drawable* seen = trs.get<Image>();
    if (!seen) seen = trs.get<Text>();
    if (seen) fadeTo(*seen, 0, double(t));
    for (Node* c : std::vector(trs.children().begin(), trs.children().end())) fadeOut(t, *c);
}

void BaseUI::excuteDelayTime(float delay, Callback<> ua)
{
    run([](float delay, Callback<> ua) -> Steps {
        co_await seconds(double(delay));
        ua();
    }(delay, std::move(ua)));
}

// ---------------------------------------------------------------- help
Countdown& BaseUI::countDown(Text& text, DateTime end, Callback<> over, Countdown::Form form)
{
    auto* countdown = text.node().get<Countdown>();
    if (!countdown) countdown = &text.node().add<Countdown>();
    countdown->start(end, std::move(over), form ? std::move(form) : Global::GetTime);
    return *countdown;
}

GuidView& BaseUI::spotlight(Node& target, const std::string& text)
{
    for (ui_tipsView* help : allInScene<ui_tipsView>()) help->leave(); // of two lights neither could be followed
    auto& guide = makeFrom("Prefabs/teachPanel", &canvas()).the<GuidView>();
    guide.setTargetObject(target, canvas());
    guide.mTxtPanel->setShown(!text.empty());
    if (!text.empty()) guide.setDescrib(text);
    return guide;
}

void BaseUI::bubbleWhilePressed(CustomButton& button, Node& bubble, std::function<std::string()> text)
{
    constexpr float tap = .35f, reading = 1.8f;
    button.onPointDown.add(*this, [this, &button, bubble = Handle<Node>(bubble), text = std::move(text)] {
        auto& words = bubble->the<Text>("txt");
        const float edge = bubble->size().y - words.node().size().y;
        words.setText(text());
        bubble->setSize({bubble->size().x, words.preferredHeight() + edge});
        bubble->setShown(true);
        placeBeside(*bubble, button.node(), 4);
        held_ = false;
        excuteDelayTime(tap, Callback<>(*this, [this, mine = ++bubbles_] { held_ |= mine == bubbles_; }));
    });
    button.onPointUp.add(*this, [this, bubble = Handle<Node>(bubble)] {
        if (held_) return bubble->setShown(false);
        excuteDelayTime(reading, Callback<>(*this, [this, bubble, mine = bubbles_] {
                            if (bubble && mine == bubbles_) bubble->setShown(false);
                        }));
    });
}

// ---------------------------------------------------------------- tabs
void BaseUI::useTabs(const Node& bar, Callback<int> chosen)
{
    int number = 0;
    for (Toggle* tab : bar.allBelow<Toggle>())
        tab->switched.add(*this, [number = number++, chosen](bool on) {
            if (!on) return;
            AudioManager::playAudio("Click_normal");
            chosen(number);
        });
}

void BaseUI::showTab(const Node& bar, int number)
{
    for (Toggle* tab : bar.allBelow<Toggle>()) tab->setSilently(number-- == 0);
}
