// The screens of a country at war, filled with a made-up legion and city: how they shall look. Their classes, which follow the model, take
// their place one by one. marshal-drive shows them: "view 89", "view 89 state=list" and so on.
#include "battlemode/bm_global.h"
#include "data/game_config_data.h"
#include "foundation/text.h"
#include "ui/general_sheet.h"
#include "ui/skill_slot.h"
#include "ui/ui_get_general.h"
#include "ui/ui_top_component.h"
#include "ui/unit_sheet.h"
#include "ui/view.h"

#include <sstream>

namespace {
void text(const Node& at, std::string_view path, const std::string& value) { at.the<Text>(path).setText(value); }
void picture(const Node& at, std::string_view path, const std::string& value) { at.the<Image>(path).setPicture(value); }
void show(const Node& at, std::string_view path, bool shown) { at.at(path).setShown(shown); }
std::string number(int n) { return fmt::format(fmt::runtime(n < 0 ? "−{}" : "{}"), std::abs(n)); }

std::array<int, 3> treasury{8420, 1960, 1115};
constexpr Color tooDear{247 / 255.f, 103 / 255.f, 53 / 255.f, 1}; // as in the top bar

struct Troop {
    int type = 0;
    float health = 1;
    bool own = false; // one of the player's regiments
};
struct Sample {
    std::array<int, 3> name; // numbers of its three words
    int city;
    std::array<int, 2> generals;
    std::vector<Troop> troops;
    int places;
};

std::string nameOf(const Sample& s)
{
    std::string name;
    for (int i = 0; i < 3; ++i)
        name += (i && Language::getLanguageCode() == "en" ? " " : "") +
                GameConfigData::mRandomNameConfig.at(i + 1).at(std::size_t(s.name[std::size_t(i)]));
    return name;
}

void showGeneral(const Node& place, int id)
{
    const bool there = id >= 0;
    for (const char* child : {"ground", "img_box"}) show(place, child, there);
    if (!there) {
        place.the<Image>("icon").setPicture("UI/common/zizoreded_legion/legion_add01");
        return text(place, "img_name/txt_name", Msg::getMsgByKey("key_Ganeral"));
    }
    const GeneralData& general = *GameConfigData::mGeneralDatas.at(id);
    picture(place, "icon", general.m_icon);
    picture(place, "img_box", ui_getGeneral::getGeneralBox(general));
    picture(place, "ground", ui_getGeneral::getGeneralGround(general));
    text(place, "img_name/txt_name", general.m_name);
}

void fill(const Node& cell, const Sample& s, bool raising)
{
    std::array<int, 4> upkeep{}, cost{};
    float strength = 0;
    text(cell, "txt_legionName", nameOf(s));
    text(cell, "img_localCity/txt_cityName", GameConfigData::mCityConfig.at(s.city)->mName);
    showGeneral(cell.at("general1"), s.generals[0]);
    showGeneral(cell.at("general2"), s.generals[1]);
    int slot = 0;
    float gold = 0, people = 0;
    for (Node* place : cell.at("trooplist").children()) {
        const bool there = slot < int(s.troops.size()), open = slot < s.places;
        for (const char* child : {"img_icon", "stand", "img_hpBg", "img_hpVal"}) show(*place, child, there);
        show(*place, "img_add", !there && open);
        show(*place, "lock", !open);
        if (!open) place->the<Image>().setColor({1, 1, 1, .55f});
        if (there) {
            const Troop& troop = s.troops[std::size_t(slot)];
            const PiecesConfig& type = GameConfigData::mPiecesConfig.at(troop.type);
            place->the<Image>().setPicture(troop.own ? "UI/common/troop/troop_a2" : "UI/common/troop/troop_a1");
            picture(*place, "img_icon", type.mIcon + (raising ? "_lh" : ""));
            place->at("img_hpVal").setScale({troop.health, 1});
            if (troop.health < .99f) picture(*place, "img_hpVal", troop.health < .4f ? "UI/theme/progress_bad" : "UI/theme/progress_worn");
            for (std::size_t i = 0; i < 3; ++i) upkeep[i] += type.maintenanceList[i];
            if (!troop.own)
                for (std::size_t i = 0; i < 4; ++i) cost[i] += type.cmodebuildcostList[i];
            strength += type.pieceBattleVal * troop.health;
            gold += (1 - troop.health) * float(type.mCoastMoney);
            people += (1 - troop.health) * float(type.cmodebuildcostList[3]);
        }
        ++slot;
    }
    text(cell, "img_battleVal/txt_battleVal", number(int(strength)));
    constexpr const char* stocks[] = {"img_gold", "img_wood", "img_iron"};
    for (std::size_t i = 0; i < 3; ++i) text(cell, std::string(stocks[i]) + "/txt_val", number(upkeep[i]));
    if (!raising) {
        text(cell, "btn_restore/img_gold/txt_val", number(int(gold)));
        text(cell, "btn_restore/img_population/txt_val", number(int(people)));
        cell.the<Button>("btn_restore").setInteractable(gold > 0);
    } else {
        constexpr const char* bill[] = {"img_gold", "img_wood", "img_iron", "img_population"};
        for (std::size_t i = 0; i < 4; ++i) {
            Text& price = cell.the<Text>(std::string(bill[i]) + "/txt_cost");
            price.setText(number(cost[i]));
            if (i < 3 && cost[i] > treasury[i]) price.setColor(tooDear);
        }
    }
    BMGlobal::mTempRecruitCost = {cost[0], cost[1], cost[2], 0, cost[3]};
    BMGlobal::mTempMaintainCost = {upkeep[0], upkeep[1], upkeep[2]};
}
}

class UI_BMLegionSelect : public View<UI_BMLegionSelect, View_Id::UI_BMLegionSelect> {
public:
    void initView(const uiParam& bag) override
    {
        Node& panel = node().at("Canvas/Panel");
        const std::string state = bag.getValue("state", "raise");
        treasury = state == "poor" ? std::array{940, 610, 410} : std::array{8420, 1960, 1115};
        ui_topComponent::mCountryMaterials = [] { return ui_topComponent::CountryMaterials{treasury, {640, 180, 150}, {310, 62, 48}}; };
        Node& content = panel.at("scroll_legions/Viewport/Content");
        destoryChildObj(content);
        if (state == "list") {
            const std::vector<Sample> legions{{{0, 0, 0}, 47, {5, 4}, {{105, 1, true}, {104}, {104, .82f}, {102}, {108, .55f}, {115}}, 6},
                                              {{2, 2, 1}, 48, {3, -1}, {{104, .3f}, {107, .7f}, {115, .9f}}, 5},
                                              {{6, 8, 0}, 45, {2, 7}, {{110}, {107, 1, true}, {109}, {108}, {113}}, 5}};
            fillList(content, "Prefabs/Item/bm_legioncell", legions, [](Node& cell, const Sample& s, int) { fill(cell, s, false); });
            panel.the<Image>("img_titleBg/btn_curcity").setPicture("UI/common/box/box_bg_4");
            panel.the<Image>("img_titleBg/btn_nationwide").setPicture("UI/common/box/box_bg_3");
            return;
        }
        Node& cell = makeFrom("Prefabs/Item/bm_creatlegioncell", &content);
        Node::Box box = cell.box();
        box.extra.y = std::clamp(panel.at("scroll_legions").size().y, box.extra.y, 560.f); // the list's height
        cell.setBox(box);
        if (state == "empty")
            fill(cell, {{3, 5, 1}, 47, {-1, -1}, {}, 6}, true);
        else
            fill(cell, {{3, 5, 1}, 47, {4, 5}, {{105, 1, true}, {104}, {104}, {108}, {115}}, 6}, true);
        excuteDelayTime(.1f, Callback<>(*this, [&panel] { // after the bar's own start
                            DataBundle bundle;
                            bundle.setValue("isInCreating", true);
                            panel.the<ui_topComponent>("ui_topComponent").refreshBattleMaterial(&bundle);
                        }));
    }
};
REGISTER_COMPONENT(UI_BMLegionSelect)

class UI_BMCityInfo : public View<UI_BMCityInfo, View_Id::UI_BMCityInfo> {
public:
    void initView(const uiParam& bag) override
    {
        const CityConfig& city = *GameConfigData::mCityConfig.at(bag.getValue("city", 47));
        const Node& root = node().at("Canvas/Panel/bg/bg");
        const bool foreign = bag.getValue("foreign", false);
        const std::string flag = foreign ? "UI/common/flag/austria" : "UI/common/flag/france";
        text(root, "top/txt_name", city.mName);
        picture(root, "top/img_flag", flag + "_cif");
        std::array<int, 3> yields{};
        int defences = 0;
        for (const Building& b : city.cityBuild) {
            for (std::size_t i = 0; i < 3; ++i)
                yields[i] += GameConfigData::mBuildingConfig.at(int(b.type)).mTax[i].at(std::size_t(b.level - 1));
            if (b.type == BuildType::type_cityDefend) defences = b.level;
        }
        constexpr const char* stocks[] = {"bottom/img_gold/txt_num", "bottom/img_wood/txt_num", "bottom/img_iron/txt_num"};
        for (std::size_t i = 0; i < 3; ++i) text(root, stocks[i], number(yields[i]));
        text(root, "bottom/img_popula/Text", number(city.polulation));
        text(root, "bottom/img_diaze/Text", number(city.stability));
        root.the<Image>("bottom/calm/fill").setShare(float(city.stability) / 100);
        text(root, "bottom/img_defendlevel/Text", number(defences));
        text(root, "bottom/img_defend/Text", "342");
        text(root, "bottom/img_legion/img_name/txt", GameConfigData::mGeneralDatas.at(foreign ? 42 : 4)->m_name);
        picture(root, "bottom/img_legion/img_icon", GameConfigData::mGeneralDatas.at(foreign ? 42 : 4)->m_icon);
        picture(root, "bottom/img_legion/img_flag", flag + "_g");
        int place = 0;
        for (Node* site : root.at("left").children()) {
            site->setShown(place < city.buildSlot);
            const bool built = place < int(city.cityBuild.size());
            show(*site, "img_add", !built);
            show(*site, "img_icon", built);
            text(*site, "img_namebg/txt_name", "");
            if (built) {
                const MapBuildingConfig& type = GameConfigData::mBuildingConfig.at(int(city.cityBuild[std::size_t(place)].type));
                picture(*site, "img_icon", type.mIconInUI);
                text(*site, "img_namebg/txt_name", type.mName);
            }
            ++place;
        }
    }
};
REGISTER_COMPONENT(UI_BMCityInfo)

namespace {
void showPrice(const Node& button, const MapBuildingConfig& type, int level)
{
    constexpr const char* stocks[] = {"gold", "wood", "iron"};
    for (std::size_t i = 0; i < 3; ++i)
        text(button, fmt::format("price/{}/txt_num", stocks[i]), number(type.mCost[i].at(std::size_t(level))));
}
}

class UI_BMBuildingBuild : public View<UI_BMBuildingBuild, View_Id::UI_BMBuildingBuild> {
public:
    void initView(const uiParam& bag) override
    {
        const Node& root = node().at("Canvas/Panel/bg");
        const std::array<int, 3> types = bag.getValue("state", "") == "trade" ? std::array{3, 4, 5} : std::array{6, 7, 8};
        constexpr const char* panels[] = {"economic", "sawmill", "steel"};
        for (std::size_t p = 0; p < 3; ++p) {
            const Node& panel = root.at(panels[p]);
            const MapBuildingConfig& type = GameConfigData::mBuildingConfig.at(types[p]);
            const int level = p ? 0 : 2;
            show(panel, "txt_lv", level > 0);
            picture(panel, "icon", type.mPaintInUI);
            text(panel, "txt_name", type.mName);
            text(panel, "txt_des", type.buildingDes);
            const bool fort = types[p] == int(BuildType::type_fort), cheaper = !type.mRedcue.empty();
            show(panel, "resUpgrade", !fort && !cheaper);
            show(panel, "resReduce", cheaper);
            show(panel, "fortDes", fort);
            show(panel, "img_tranfer", !fort);
            for (std::size_t i = 0; i < 3; ++i) {
                const std::string row = fmt::format("resUpgrade/res{}", i);
                show(panel, row, type.mTax[i][std::size_t(level)] > 0);
                text(panel, row + "/txt_num", number(level ? type.mTax[i][std::size_t(level - 1)] : 0));
                text(panel, row + "/txt_nextNum", number(type.mTax[i][std::size_t(level)]));
            }
            if (cheaper)
                text(panel, "resReduce/txt_from", "0%"),
                    text(panel, "resReduce/txt_to", fmt::format("{}%", std::lround(type.mRedcue[0] * 100)));
            panel.the<Button>("btn_upgrade").setInteractable(!level);
            showPrice(panel.at("btn_upgrade"), type, level);
            show(panel, "btn_upgrade/price", !level);
            if (level) panel.at("btn_upgrade/Text").setBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
            text(panel, "txt_lv", fmt::format("Lv.{}", level));
        }
        if (bag.getValue("pop", false)) {
            show(root, "pop", true);
            for (const auto& [name, price] : {std::pair{"gold", "160"}, {"wood", "90"}, {"iron", "60"}})
                text(root, fmt::format("pop/bg/res/{}/gold_num", name), price);
        }
    }
};
REGISTER_COMPONENT(UI_BMBuildingBuild)

class UI_BMBuildingInfo : public View<UI_BMBuildingInfo, View_Id::UI_BMBuildingInfo> {
public:
    void initView(const uiParam& bag) override
    {
        const Node& root = node().at("Canvas/Panel/bg");
        const MapBuildingConfig& type = GameConfigData::mBuildingConfig.at(bag.getValue("type", 6));
        const std::size_t level = std::size_t(bag.getValue("level", 2)); // 1 to 4
        const CityConfig& city = *GameConfigData::mCityConfig.at(47);
        text(root, "title/ribbon/Text", type.mName);
        picture(root, "left/painting", type.mPaintInUI);
        picture(root, "left/icon", city.mConstructIcon);
        text(root, "left/name", city.mName);
        text(root, "left/txt_lv", fmt::format("Lv{}", level));
        text(root, "right/txt_introduce", type.buildingIntro);
        text(root, "right/txt_des", type.buildingDes);
        const auto row = [&](const char* name, const std::vector<int>& values, const char* unit = "") {
            const bool there = values.size() > level && (values[level - 1] || values[level]);
            show(root, fmt::format("right/resUpgrade/{}", name), there);
            if (!there) return;
            text(root, fmt::format("right/resUpgrade/{}/txt_num", name), number(values[level - 1]) + unit);
            text(root, fmt::format("right/resUpgrade/{}/txt_nextNum", name), number(values[level]) + unit);
        };
        row("gold", type.mTax[0]), row("wood", type.mTax[1]), row("iron", type.mTax[2]), row("popular", type.populationChangeList);
        row("diaze", type.stabilityChangeList, "%"), row("popularCap", {}), row("defense", {});
        showPrice(root.at("right/btns/btn_upgrade"), type, int(level));
        show(root, "removeTip", bag.getValue("remove", false));
    }
};
REGISTER_COMPONENT(UI_BMBuildingInfo)

class ui_battleModeTroopChoose : public View<ui_battleModeTroopChoose, View_Id::ui_battleModeTroopChoose> {
public:
    void initView(const uiParam& bag) override
    {
        const Node& root = node().at("Canvas/Panel/bg");
        const int arm = bag.getValue("tab", 0);
        constexpr pieces_type arms[] = {pieces_type_infantry, pieces_type_cavalry, pieces_type_Artillery};
        picture(root, fmt::format("tabs/Panel_type/Content/btn_page{}", arm), "UI/common/box/box_bg_3");
        const bool own = arm == 3; // the player's regiments: no price, one of them still recovers
        std::vector<const PiecesConfig*> types;
        if (own)
            for (const int id : {105, 110, 107, 116}) types.push_back(&GameConfigData::mPiecesConfig.at(id));
        for (const auto& [id, type] : GameConfigData::mPiecesConfig)
            if (!own && type.m_country == 0 && type.cmodecanbuild == "1" && GameConfigData::isPieceTypeOf(arms[arm], type))
                types.push_back(&type);
        if (!own) std::ranges::stable_sort(types, {}, [](const PiecesConfig* t) { return t->techReformLevel > 0; });
        fillList(root.at("Scroll View/Content"), "Prefabs/uiPrefab/ui_battlebuildCell", types,
                 [own](Node& cell, const PiecesConfig* type, int place) {
                     picture(cell, "img_unit", type->mIcon);
                     text(cell, "img_nameBg/txt_unitName", type->mName);
                     show(cell, "lock", !own && type->techReformLevel > 0);
                     show(cell, "falg", own);
                     if (own) picture(cell, "falg", GameConfigData::mMedalData.at(place + 1).m_icon);
                     show(cell, "selected", place == 1);
                 });
        const PiecesConfig& type = *types.at(1);
        const Node& words = root.at("panel_unit5dAndNumber/panel_words");
        const UnitValues values = UnitValues::of(type);
        constexpr const char* fields[] = {"img_icon1/txt_atkValue", "img_icon2/txt_defValue", "img_icon3/txt_hpValue",
                                          "img_icon4/txt_rangeValue", "img_icon5/txt_movementValue"};
        for (std::size_t i = 0; i < 5; ++i) text(words, fields[i], number(int(values.base[i])));
        AbilityChart::draw(root.at("panel_unit5dAndNumber/panel_troop5DGraghArea_upside"), values.corners());
        const std::vector<int> skills = type.getShowSkillIdx();
        for (std::size_t i = 0; i < 6; ++i) {
            const std::string slot = fmt::format("panel_troopskill/skill_{}", i);
            show(words, slot, i < skills.size());
            if (i < skills.size()) picture(words, slot + "/img_icon", GameConfigData::m_skillData.at(skills[i])->m_icon);
        }
        show(root, "panel_unitWords/cost", !own);
        if (bag.getValue("fallen", false)) {
            show(root, "btn_recuit", false), show(root, "Resurgence", true), show(root, "panel_unitWords/text_relifetime", true);
            text(root, "panel_unitWords/text_relifetime", fmt::format(fmt::runtime(Msg::getMsgByKey("key_RecoverInTurn")), 3));
        }
        constexpr const char* stocks[] = {"UI_Gold", "UI_Wood", "UI_Iron", "UI_Population"};
        for (std::size_t i = 0; i < 4; ++i) {
            text(root, fmt::format("panel_unitWords/cost/{}/txt_Number", stocks[i]), number(type.cmodebuildcostList[i]));
            if (i < 3) text(root, fmt::format("panel_unitWords/main/{}/txt_Number", stocks[i]), number(type.maintenanceList[i]));
        }
    }
};
REGISTER_COMPONENT(ui_battleModeTroopChoose)

class UI_battleGeneralSelect : public View<UI_battleGeneralSelect, View_Id::UI_battleGeneralSelect> {
public:
    void initView(const uiParam& bag) override
    {
        const Node& root = node().at("Canvas/Panel/bg");
        const std::vector<int> offered{10001, 10006, 10013, 3, 2, 7, 8, 9, 6, 31, 33, 41, 22, 23, 11, 13, 42, 34};
        fillList(root.at("panel_generalList/Content"), "Prefabs/Item/battleGeneralSelectItem", offered, [](Node& cell, int id, int place) {
            const GeneralData& general = *GameConfigData::mGeneralDatas.at(id);
            const bool hired = id > 10000, own = !hired && place < 9;
            picture(cell, "icon", general.m_icon);
            text(cell, "icon/txt_name", general.m_name);
            picture(cell, "icon/img_nation",
                    (hired ? "UI/common/flag/france" : GameConfigData::mCountryConfig.at(general.m_countryId).mFlagTexture) + "_g");
            picture(cell, "Image", ui_getGeneral::getGeneralBox(general));
            picture(cell, "ground", ui_getGeneral::getGeneralGround(general));
            show(cell, "lock", !hired && !own);
            show(cell, "CostBg", !own);
            show(cell, "RandomCost", hired);
            show(cell, "cost", !hired && !own);
            text(cell, "cost/moneynum", number(general.Price));
            if (const auto* officer = dynamic_cast<const RandomGeneralData*>(&general)) {
                std::istringstream prices(officer->Cost);
                std::string price;
                for (int i = 1; std::getline(prices, price, ','); ++i) text(cell, fmt::format("RandomCost/Text{}", i), price);
            }
            if (id == 8) {
                show(cell, "Recovertext", true), show(cell, "RecovertextBG", true);
                text(cell, "Recovertext", fmt::format(fmt::runtime(Msg::getMsgByKey("key_RecoverInTurn")), 3));
            }
        });
        if (const int chosen = bag.getValue("general", 0)) {
            show(root, "panel_generalList", false);
            show(root, "panel_generalDetail", true);
            root.the<GeneralSheet>("panel_generalDetail/sheet").show(*this, chosen, 0, root.at("skillPanel"));
        }
    }
};
REGISTER_COMPONENT(UI_battleGeneralSelect)

class ui_Diplomacy : public View<ui_Diplomacy, View_Id::ui_Diplomacy> {
public:
    void initView(const uiParam& bag) override
    {
        const Node& root = node().at("Canvas/Panel/bg");
        fill(root.at("leftBg"), 0, false, {{2, 4, 3}, {99, 100}, {99}});
        const int other = bag.getValue("country", 4);
        fill(root.at("RightBg"), other, true, {{0, 100}, {2, 3}, {2}});
        const bool war = other == 4;
        text(root, "RightBg/relationCountrys/fvBg/fv", war ? number(-72) : "+64");
        picture(root, "RightBg/relationCountrys/fvBg/img_decor",
                war ? "UI/common/zizoreded_diploma/diploma_20_Hate" : "UI/common/zizoreded_diploma/diploma_80_Friendly");
        text(root, "RightBg/relationCountrys/fvBg/txt_des", Msg::getMsgByKey(war ? "key_BMHate" : "key_BMFriendly"));
        show(root, "dipOptBtns/tradeBtn", false);
        show(root, "dipOptBtns/attackBtn", !war);
        show(root, "dipOptBtns/peaceBtn", war);
        if (bag.getValue("pop", false)) {
            show(root, "pop", true);
            text(root, "pop/msgTitle", Msg::getMsgByKey("key_dipopt_name_gift"));
            text(root, "pop/msgTxt", Msg::getMsgByKey("key_opt_can_gift_des"));
            show(root, "pop/popUnits/giftGold", true), show(root, "pop/popUnits/giftFvAdd", true);
            text(root, "pop/popUnits/giftGold/gold_num", number(-500));
            text(root, "pop/popUnits/giftFvAdd/ValueText", "+20");
        }
    }

private:
    static void fill(const Node& side, int country, bool right, const std::vector<std::vector<int>>& others)
    {
        const CountryConfg& own = GameConfigData::mCountryConfig.at(country);
        const GeneralData& leader = *GameConfigData::mGeneralDatas.at(own.generalId);
        picture(side, "bigFlag", own.mFlagTexture + "_dip");
        picture(side, "generalIcon", leader.m_icon);
        side.at("generalIcon").setScale({(leader.m_faceTo == 1) == right ? 1.f : -1.f, 1});
        text(side, "CountryName", own.mName);
        constexpr const char* rows[] = {"warCsBg", "allyCsBg", "tradeCsBg"};
        for (std::size_t i = 0; i < 3; ++i)
            for (const int c : others[i]) {
                Node& list = side.at(fmt::format("relationCountrys/{}/flagList/Viewport/Content", rows[i]));
                Node& flag = Node::make("flag", &list);
                flag.setBox({.extra = {40, 29}});
                flag.add<Image>().setPicture(GameConfigData::mCountryConfig.at(c).mFlagTexture + "_cif");
            }
    }
};
REGISTER_COMPONENT(ui_Diplomacy)
