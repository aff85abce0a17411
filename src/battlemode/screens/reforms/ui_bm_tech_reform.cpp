#include "battlemode/screens/reforms/ui_bm_tech_reform.h"

#include "battlemode/bm_common_define.h"
#include "battlemode/cabinet.h"
#include "battlemode/screens/the_war.h"
#include "foundation/audio_manager.h"

REGISTER_COMPONENT(ReformCell)
REGISTER_COMPONENT(UI_BMTechReform)

namespace {
constexpr float columnWidth = 122, rowHeight = 172, columnHeight = 402;
constexpr double unlockTime = 1.3;

const TechReformData& reformOf(int id) { return TechReformManager::getConfigData(id); }
int reformer() { return theWar().mPlayerCountryId; }
bool isFirst(const TechReformData& reform) { return reform.preIds.empty() || reform.preIds == std::vector{-1}; }

// How many steps come before it.
int columnOf(const TechReformData& reform)
{
    int column = 0;
    if (!isFirst(reform))
        for (const int before : reform.preIds) column = std::max(column, columnOf(reformOf(before)) + 1);
    return column;
}

ReformCell::Look lookOf(int id)
{
    const TechReformManager& reforms = theWar().reforms;
    using enum ReformCell::Look;
    return reforms.hasTech(reformer(), id) ? made : reforms.hasPreTech(reformer(), id) ? open : closed;
}
}

// ---------------------------------------------------------------- one reform
void ReformCell::show(const TechReformData& reform, Look look)
{
    icon_->setPicture(reform.icon);
    name_->setText(reform.name);
    for (const Child<Image>* part : {&icon_, &ground_}) (*part)->setGrey(look == Look::closed);
    icon_->setColor({1, 1, 1, look == Look::closed ? .6f : 1});
    frame_->setShown(look == Look::made);
    lock_.node().setShown(look != Look::made);
    if (look != Look::made) lock_->play("closed");
}

void ReformCell::unlock() { lock_->play("open"); }

// ---------------------------------------------------------------- the screen
void UI_BMTechReform::initView(const uiParam&)
{
    top->initTitle("key_BMTechReform", Callback<>(*this, [this] { scroll_->the<ScrollView>().setPosition({0, 0}); }));
    top->addReturnCallBack(Callback<>(*this, [this] { closePanel(); }));
    listen(BMCommonDefine::BROADCAST_FLUSHMONEY, [this](const std::string&, DataBundle*) { top->refreshBattleMaterial(); });
    top->mHelp = PanelTab::ui_battleMode_Tech;
    TechReformManager::sortById(techDataCache);
    for (int i = 0; i < mTopPanel->childCount(); ++i) on(mTopPanel->child(i)->the<Button>(), [this, i] { changePage(i); });
    on(upgradeBtn->button, [this] { research(); });
    if (theWar().getPlayerCountryData()) changePage(0);
}

void UI_BMTechReform::closePanel() { UIManager::loadView(int(View_Id::ui_battleModeGameUI), {}, true); }

void UI_BMTechReform::changePage(int pageIdx)
{
    if (isInAnim) return;
    page_ = pageIdx;
    for (int i = 0; i < mTopPanel->childCount(); ++i)
        mTopPanel->child(i)->the<Image>().setPicture(i == pageIdx ? "UI/common/box/box_bg_3" : "UI/common/box/box_bg_4");
    scroll_->the<ScrollView>().setPosition({0, 0});
    layOut();
    onSelectCell(techDataCache.at(page_).at(0).id);
}

// ---------------------------------------------------------------- the tree: a column for each step, its reforms one below the other
void UI_BMTechReform::layOut()
{
    const auto& reforms = techDataCache.at(page_);
    destoryChildObj(*ways_);
    cells_.clear();
    std::map<int, int> inColumn, placed;
    for (const TechReformData& reform : reforms) ++inColumn[columnOf(reform)];
    const float left = -columnWidth * float(inColumn.size() - 1) / 2;
    fillList<ReformCell>(*items_, "Prefabs/Item/bm_reform", reforms, [&](ReformCell& cell, const TechReformData& reform, int) {
        const int column = columnOf(reform);
        const float row = float(placed[column]++) - float(inColumn[column] - 1) / 2;
        const float apart = std::min(rowHeight, columnHeight / float(inColumn[column]));
        cell.node().setAnchoredPosition({left + columnWidth * float(column), -apart * row});
        cells_[reform.id] = cell;
        on(cell.button, [this, id = reform.id] { onSelectCell(id); });
    });
    for (const TechReformData& reform : reforms) setItem(reform.id);
}

void UI_BMTechReform::setItem(int techId)
{
    cells_.at(techId)->show(reformOf(techId), lookOf(techId));
    cells_.at(techId)->choose(techId == chosen_);
    if (!isFirst(reformOf(techId)))
        for (const int before : reformOf(techId).preIds)
            if (cells_.contains(before)) addWay(before, techId);
}

// Golden once it has been gone.
void UI_BMTechReform::addWay(int from, int to)
{
    const std::string name = fmt::format("{}_{}", from, to);
    if (Node* old = ways_->find(name)) destroy(*old);
    Node& way = Node::make(name, &*ways_);
    way.setBox({});
    const Vec2 a = cells_.at(from)->node().anchoredPosition(), b = cells_.at(to)->node().anchoredPosition();
    const float middle = (a.x + b.x) / 2;
    const bool made = lookOf(to) == ReformCell::Look::made;
    const auto piece = [&](Vec2 begin, Vec2 end) {
        if (begin == end) return;
        Node& line = Node::make("line", &way);
        line.setBox({.position = (begin + end) / 2, .extra = {std::abs(end.x - begin.x) + 5, std::abs(end.y - begin.y) + 5}});
        auto& image = line.add<Image>();
        image.setPicture("UI/theme/white");
        image.setColor(made ? Color::bytes(206, 146, 40) : Color::bytes(122, 98, 76));
    };
    piece(a, {middle, a.y}), piece({middle, a.y}, {middle, b.y}), piece({middle, b.y}, b);
}

// ---------------------------------------------------------------- the chosen one
void UI_BMTechReform::onSelectCell(int techId)
{
    if (isInAnim) return;
    if (const auto before = cells_.find(chosen_); before != cells_.end()) before->second->choose(false);
    chosen_ = techId;
    cells_.at(techId)->choose(true);
    const TechReformData& data = reformOf(techId);
    selectTech->setPicture(data.icon);
    nameTxt->setText(data.name);
    desTxt->setText(data.des);
    effectTxt->setText(data.effectDes);
    showButton(data);
}

void UI_BMTechReform::showButton(const TechReformData& data)
{
    const bool made = lookOf(data.id) == ReformCell::Look::made;
    upgradeBtn->button->setInteractable(!made);
    upgradeBtn->text->flushTextKey(made ? "key_BMReformed" : "key_BMReform");
    if (made)
        upgradeBtn->showFree();
    else
        upgradeBtn->show(Purse::reform(data.id), Purse::stocksOf(*theWar().getPlayerCountryData()));
}

void UI_BMTechReform::research()
{
    if (isInAnim) return;
    const auto answer = Cabinet(theWar()).reform(chosen_);
    if (answer != Cabinet::Answer::done) {
        AudioManager::playAudio("Click_negative");
        return toastKey(answer == Cabinet::Answer::earlierFirst ? "key_BMReformFirst" : "key_BMResNotEnough");
    }
    AudioManager::playAudio("upgrade_building");
    isInAnim = true;
    cells_.at(chosen_)->unlock();
    excuteDelayTime(float(unlockTime), Callback<>(*this, [this] {
                        isInAnim = false;
                        for (const auto& [id, cell] : cells_) setItem(id); // others may be open now
                        onSelectCell(chosen_);
                    }));
}
