#include "ui_top_component.h"

#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/ui_manager.h"
#include "ui/ui_tips_view.h"
#include "ui/view_id.h"

REGISTER_COMPONENT(ui_topComponent)

std::function<ui_topComponent::CountryMaterials(bool)> ui_topComponent::mCountryMaterials;

// ---------------------------------------------------------------- where it hangs
namespace {
bool on(const Node& view, std::string_view panel)
{
    const Node* found = view.find(panel);
    return found && found->shown();
}

// The panels of the screen of generals decide which help it offers.
struct GeneralPanels {
    explicit GeneralPanels(const Node& panel) :
        list(on(panel, "panel_generalList")), info(on(panel, "panel_generalBigInfo")), upgrade(on(panel, "panel_skillUpgrade")),
        train(on(panel, "panel_choseTrainer")), choose(on(panel, "panel_choseTrainer/ui_chooseList"))
    {
    }
    [[nodiscard]] bool helps() const { return list && (info ? upgrade || !train || !choose : !upgrade && !train); }
    [[nodiscard]] PanelTab help() const
    {
        if (!list) return PanelTab::ui_panelType_none;
        if (info) return upgrade ? PanelTab::GeneralPanel_Upgrade : train ? PanelTab::GeneralPanel_Train : PanelTab::GeneralPanel_Info;
        return upgrade || train ? PanelTab::ui_panelType_none : PanelTab::GeneralPanel_List;
    }
    bool list, info, upgrade, train, choose;
};

constexpr std::string_view alwaysHelp[] = {"ui_BigMap(Clone)",         "ui_battleModeCinemaPage(Clone)",
                                           "UI_BMTechReform(Clone)",   "ui_battleModeCountry(Clone)",
                                           "UI_BMLegionSelect(Clone)", "ui_science(Clone)"};
}

Node* ui_topComponent::canvas() const { return node().parent() ? node().parent()->parent() : nullptr; }

std::string_view ui_topComponent::viewName() const
{
    const Node* view = canvas() ? canvas()->parent() : nullptr;
    return view ? std::string_view(view->name()) : std::string_view();
}

void ui_topComponent::checkHasHelpTips()
{
    const std::string_view name = viewName();
    if (name == "ui_battleModeGameUI(Clone)") return;
    bool shown = std::ranges::find(alwaysHelp, name) != std::end(alwaysHelp);
    if (name == "ui_troopPage(Clone)") shown = !on(*node().parent(), "bg/panel_changeInfo");
    if (name == "ui_general(Clone)") shown = GeneralPanels(*node().parent()).helps();
    m_tipsBtn.node().setShown(shown);
}

void ui_topComponent::keyShowHelpTips()
{
    Node* canvas = this->canvas();
    if (!canvas) return;
    auto& overlay = makeFrom("Prefabs/uiPrefab/ui_tipsView", canvas).the<ui_tipsView>();
    const std::string_view view = viewName();
    PanelTab help = mHelp;
    if (view == "ui_science(Clone)") help = PanelTab::ui_TechView;
    if (view == "ui_troopPage(Clone)") help = PanelTab::ui_TroopView;
    if (view == "ui_general(Clone)") help = GeneralPanels(*node().parent()).help();
    if (help != PanelTab::ui_panelType_none) overlay.setTipsViewConfig(help, *canvas);
}

// ---------------------------------------------------------------- what it does
void ui_topComponent::fields(Fields& f) { f("inFull", &ui_topComponent::inFull_); }

void ui_topComponent::onStart()
{
    if (feedback_) feedback_->clicked.add(*this, [] { UIManager::LoadDialg(int(View_Id::UI_FeedBackBattleMode)); });
    BroadcastCenter::addListener(ConstantData::REFRESH_REFRESH_MONEY,
                                 BroadcastListener(*this, [this](const std::string&, DataBundle*) { showMoneyAndMedal(); }));
    showMoneyAndMedal();
    if (gold_.number.node().shown()) refreshBattleMaterial();
}

void ui_topComponent::onFrame()
{
    checkHasHelpTips();
    if (m_money.node().shown()) mMoneyPosition = m_money.node().parent()->at("sign").position();
    if (m_medal.node().shown()) mMedalPosition = m_medal.node().parent()->at("sign").position();
}

void ui_topComponent::init(Callback<> action)
{
    bound_ = true;
    m_returnBtn->clicked.clear();
    m_returnBtn->clicked.add(*this, [this] { mReturnCallBack(); });
    m_tipsBtn->clicked.clear();
    m_tipsBtn->clicked.add(*this, [this, action] {
        action();
        keyShowHelpTips();
    });
    checkHasHelpTips();
    const bool shop = Global::mCurGameMode != GameMode::Battle && UIManager::hasView(int(View_Id::ui_shop));
    for (Button* add : {&*addMoney_, &*addMedal_}) add->node().setShown(false); // no sign that leads nowhere
    if (shop) resetAddBtn(Callback<>(*this, [this] { openShop(4); }), Callback<>(*this, [this] { openShop(3); }));
    updateMoneyAndMedal();
}

void ui_topComponent::initTitle(const std::string& key, Callback<> action)
{
    if (!bound_) init(std::move(action));
    m_title->flushTextKey(key.empty() ? "key_null" : key);
}

void ui_topComponent::updateMoneyAndMedal()
{
    if (!bound_) return init();
    showMoneyAndMedal();
}

void ui_topComponent::showMoneyAndMedal()
{
    const auto show = [](Text& number, int value) {
        const std::string now = std::to_string(value);
        if (!number.text().empty() && number.text() != now) { // it jumps when it changes
            number.node().setScale(1.3f);
            scaleTo(number.node(), 1, .4).ease(Ease::OutBack);
        }
        number.setText(now);
    };
    show(*m_money, PlayerData::Money());
    show(*m_medal, PlayerData::Medal());
}

void ui_topComponent::resetAddBtn(Callback<> action1, Callback<> action2)
{
    const auto bind = [](Button& button, const Callback<>& action) {
        button.clicked.clear();
        button.clicked.add(action);
    };
    for (Button* add : {&*addMoney_, &*addMedal_}) add->node().setShown(true);
    for (Button* b : {&*addMoney_, &*addMoneyBack_}) bind(*b, action1);
    for (Button* b : {&*addMedal_, &*addMedalBack_}) bind(*b, action2);
}

void ui_topComponent::openShop(int page)
{
    UIManager::LoadDialg(int(View_Id::ui_shop), uiParam().setValue("pageIdx", page).setValue("closeCallback", Callback<>(*this, [this] {
                                                                                                 updateMoneyAndMedal();
                                                                                             })));
}

void ui_topComponent::refreshBattleMaterial(const DataBundle* bundle)
{
    if (!mCountryMaterials) return;
    const CountryMaterials m = mCountryMaterials(bundle && bundle->getValue("isInCreating", false));
    const Stock* stocks[] = {&gold_, &wood_, &iron_};
    const auto text = [this](int amount) { return inFull_ ? std::to_string(amount) : inShort(amount); };
    for (std::size_t i = 0; i < 3; ++i) {
        const int change = m.income[i] - m.upkeep[i];
        stocks[i]->number->setText(text(m.stock[i]));
        stocks[i]->change->setText((change < 0 ? "" : "+") + text(change));
        stocks[i]->change->setColor(change < 0 ? mResRed : mResGreen);
        if (Node* warning = stocks[i]->number.node().parent()->find("short")) warning->setShown(m.runsOut[i]);
    }
}
