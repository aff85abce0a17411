#include "screens/roster/ui_science.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "profile/research.h"
#include "screens/roster/explanation.h"
#include "ui/payment.h"

REGISTER_COMPONENT(ScienceCell)
REGISTER_COMPONENT(ui_science)

namespace {
const ScienceData& scienceOf(int id) { return GameConfigData::mScienceData.at(id); }
Research research() { return {Global::m_curSelectCamp}; }
bool known(int id) { return research().known(id); }
std::vector<int> lacking(int id) { return research().lacking(scienceOf(id)); }

std::string names(const std::vector<int>& sciences)
{
    std::string all;
    for (const int id : sciences) all += (all.empty() ? "" : Language::spoken().comma) + scienceOf(id).m_name;
    return all;
}

// The pictures of a way have a lit form under the next number.
void light(const Node& line)
{
    for (Image* image : line.allBelow<Image>())
        if (const std::string& path = image->picture(); path.ends_with('1') || path.ends_with('3'))
            image->setPicture(path.substr(0, path.size() - 1) + char(path.back() + 1));
}
}

// ---------------------------------------------------------------- one of them
void ScienceCell::show(const ScienceData& science, bool known, bool open)
{
    open_->setShown(!known && open);
    flag_->setShown(false);
    icon_->setPicture(science.m_icon);
    icon_->setGrey(!known);
    ground_->setGrey(!known);
    lock_.node().setShown(!known);
    if (!known) lock_->play("closed", true);
    quality_->setShown(science.m_quality >= 4);
    name_->setText(science.m_name);
}

void ScienceCell::setChosen(bool chosen) { mark_->setColor(chosen ? Color{1, 1, 1, 1} : Color{0, 0, 0, 0}); }

void ScienceCell::open(Callback<> opened)
{
    destroyAfter(makeFrom("Prefabs/uiEffect/skillUp", &icon_.node()), .6);
    lock_->play("open").onEnd = std::move(opened);
}

// ---------------------------------------------------------------- the screen
void ui_science::onStart()
{
    View::onStart();
    m_title->initTitle("key_tech");
    m_title->addReturnCallBack(Callback<>([] { UIManager::loadView(int(View_Id::ui_BigMap)); }));
    for (const auto& [id, science] : GameConfigData::mScienceData) {
        if (science.m_country == CountryType::type_neutrality)
            commonIdList.push_back(id);
        else if (int(science.m_country) == int(Global::m_curSelectCamp))
            countryIdList.push_back(id);
    }
    bind();
    showPage(0);
    if (!PlayerData::mIsteachScienceView) excuteDelayTime(.1f, Callback<>(*this, [this] { teach(0); }));
}

void ui_science::bind()
{
    for (int page = 0; page < m_topPanel->childCount(); ++page)
        on(m_topPanel->child(page)->the<Button>(), [this, page] { showPage(page); });
    on(unlock_, [this] { keyUnlock(); });
    on(unlocking_, [this] {
        PlayerData::removeUnlockingScienceAndAdd(m_curSelectScienceId);
        PlayerData::saveToFile();
        showResearched(m_curSelectScienceId);
    });
}

Node& ui_science::panel() const
{
    const int campaign = Global::m_curSelectCamp == CampType::type_Other ? 1 : 0;
    return m_curselectPageIdx == 0 ? *m_commonPanel : m_cellParent->at("countryPanel" + std::to_string(campaign));
}

ScienceCell* ui_science::cellOf(int id) const
{
    const auto place = std::ranges::find(ids(), id) - ids().begin();
    const Node* cell = panel().at("item").child(int(place));
    return cell && std::size_t(place) < ids().size() ? cell->get<ScienceCell>() : nullptr;
}

void ui_science::showPage(int page)
{
    if (page == m_curselectPageIdx) return;
    m_curselectPageIdx = page;
    m_curUnLockedScienceId = -1;
    for (int i = 0; i < m_topPanel->childCount(); ++i)
        m_topPanel->child(i)->the<Image>().setPicture(i == page ? "UI/common/box/box_bg_3" : "UI/common/box/box_bg_4");
    for (Node* other : m_cellParent->children()) other->setShown(other == &panel());
    m_cellParent->setSize({m_cellParent->size().x, panel().size().y});
    fillPage();
}

void ui_science::fillPage()
{
    const int before = std::exchange(m_curSelectScienceId, -1);
    const Node &items = panel().at("item"), &lines = panel().at("line");
    for (int i = 0; i < items.childCount(); ++i) {
        Node& item = *items.child(i);
        item.setShown(std::size_t(i) < ids().size());
        if (!item.shownSelf()) continue;
        const int id = ids()[std::size_t(i)], chosen = m_curSelectScienceId;
        if (chosen < 0 || (!known(id) && (known(chosen) || chosen > id))) m_curSelectScienceId = id;
        auto& cell = item.the<ScienceCell>();
        cell.show(scienceOf(id), known(id), lacking(id).empty());
        cell.setChosen(false);
        if (known(id) && lines.child(i)) light(*lines.child(i));
        cell.button->clicked.clear();
        on(cell.button, [this, id] { showScience(id); });
    }
    if (m_curUnLockedScienceId >= 0 && before != m_curUnLockedScienceId)
        m_curSelectScienceId = before; // he chose another one while the lock opened
    else
        chooseSuccessor();
    showScience(m_curSelectScienceId);
    if (const ScienceCell* cell = cellOf(m_curSelectScienceId)) scroll_->scrollTo(cell->node(), .3);
}

// After a research the eye goes on to what it has opened, or to what that still lacks.
void ui_science::chooseSuccessor()
{
    const auto next = std::ranges::find_if(ids(), [this](int id) {
        return m_curUnLockedScienceId >= 0 && std::ranges::count(scienceOf(id).m_baseId, m_curUnLockedScienceId) > 0;
    });
    if (next == ids().end()) return;
    int id = *next;
    while (!lacking(id).empty()) id = lacking(id).front();
    if (cellOf(id)) m_curSelectScienceId = id;
}

// ---------------------------------------------------------------- one in detail
std::string ui_science::valueOf(const ScienceData& science)
{
    const bool percent = science.m_ValueType == valueType_pecent;
    const float value = std::abs(science.m_Value) * (percent ? 100.f : 1.f);
    return fmt::format("{}{:g}{}  ", science.m_Value > 0 ? "+" : "-", value, percent ? "%" : "");
}

void ui_science::showScience(int id)
{
    if (ScienceCell* before = cellOf(m_curSelectScienceId)) before->setChosen(false);
    m_curSelectScienceId = id;
    if (ScienceCell* cell = cellOf(id)) cell->setChosen(true);
    const ScienceData& science = scienceOf(id);
    std::string text = "\u3000\u3000" + science.m_describ;
    if (const auto place = text.find("{0}"); place != std::string::npos)
        text.replace(place, 3, "<color=#1f5210>" + valueOf(science) + "</color>");
    for (auto at = text.find("\\n"); at != std::string::npos; at = text.find("\\n")) text.replace(at, 2, "\n");
    m_icon->setPicture(science.m_icon);
    m_name->setText(science.m_name);
    m_describ->setText(text);
    const bool medals = science.m_costMedal > 0;
    unlock_->node().the<Text>("txt_num").setText(std::to_string(medals ? science.m_costMedal : science.m_costCash));
    unlock_->node().the<Image>("img_money").setPicture(medals ? "UI/common/battle/resource_cash" : "UI/common/battle/resource_silver");
    showButtons(science);
}

void ui_science::showButtons(const ScienceData& science)
{
    const bool done = known(science.m_id), busy = research().busy(), now = !done && busy && research().runs(science.m_id);
    const auto needed = lacking(science.m_id);
    const bool free = needed.empty();
    needs_->setText(done || free ? "" : Msg::getMsgByKey("key_needs", names(needed)));
    unlocking_.node().setShown(now);
    unlock_.node().setShown(!done && !busy && free);
    lock_->setShown(!now && !unlock_.node().shownSelf());
    lock_->the<CustomText>("Text").flushTextKey(done ? "key_hasunlock" : free ? "key_unlocking" : "key_proLock");
}

// ---------------------------------------------------------------- research
void ui_science::keyUnlock()
{
    const int id = m_curSelectScienceId;
    if (known(id) || research().busy()) return;
    if (const RewardType lack = research().buy(id); lack != TYPE_NONE) return tellLack(lack);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    showResearched(id);
    showButtons(scienceOf(id));
    AudioManager::playAudio("Click_buy");
}

void ui_science::showResearched(int id)
{
    m_curUnLockedScienceId = id;
    const int page = m_curselectPageIdx;
    if (ScienceCell* cell = cellOf(id))
        cell->open(Callback<>(*this, [this, page] {
            if (page == m_curselectPageIdx) fillPage();
        }));
    else
        fillPage();
}

// ---------------------------------------------------------------- the first visit
void ui_science::teach(int step)
{
    constexpr const char* texts[] = {"key_teachScience1", "key_teachScience2"};
    explain(*this, *m_topPanel->child(step), Msg::getMsgByKey(texts[step]), Callback<>(*this, [this, step] {
        if (step == 0) return teach(1);
        PlayerData::mIsteachScienceView = true;
        PlayerData::saveToFile();
    }));
}
