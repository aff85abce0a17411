#include "screens/lobby/campaign_map.h"

#include "data/game_config_data.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

REGISTER_COMPONENT(MissionMark)
REGISTER_COMPONENT(CampaignMap)

namespace {
constexpr float markSize = 52, nextSize = 66;
}

// ---------------------------------------------------------------- a mark
void MissionMark::onCreate() { home_ = node().anchoredPosition(); }

void MissionMark::draw(const Campaign& campaign, int number)
{
    const LevelData& level = campaign.level(number);
    const bool open = campaign.playable(number), next = number == campaign.next();
    name_->setText(level.mName);
    disc_->setPicture(next ? "UI/theme/round_mid_main" : open ? "UI/theme/round_mid" : "UI/theme/round_mid_off");
    disc_->setColor(open ? Color{1, 1, 1, 1} : Color{.5f, .5f, .5f, 1});
    const float size = next ? nextSize : markSize;
    node().setSize({size, size});
    disc_->setFeel({(nextSize - size) / 2, 8}); // all answer as wide as the next one: a neighbour's name may begin there
    sign_.node().setSize(Vec2{31, 31} * (size / markSize));
    name_.node().setAnchoredPosition({0, -26 - size / 2});
    sign_.node().setShown(open);
    lock_->setShown(!open);
    const int won = campaign.stars(number);
    for (int star = 0; star < 3; ++star) {
        Image& picture = *stars_[std::size_t(star)];
        picture.setPicture(star < won ? "UI/common/mission/mission_star1" : "UI/common/mission/mission_star2");
        picture.node().setShown(!next);
    }
    drawGift(level, next && campaign.difficulty == 0);
}

// Who joins the army with the first victory.
void MissionMark::drawGift(const LevelData& level, bool offered)
{
    const auto* general = GameConfigData::mGeneralDatas.find(level.m_giftGeneral);
    const PiecesConfig* troop = GameConfigData::mPiecesConfig.find(level.m_giftTroop);
    std::string picture;
    if (general && (troop || !PlayerData::hasGeneral(level.m_giftGeneral))) {
        picture = (*general)->m_icon + "_skill";
        constexpr std::string_view folder = "pic_general";
        if (const auto at = picture.find(folder); at != picture.npos) picture.replace(at, folder.size(), "general_tiny");
    } else if (troop && !general)
        picture = troop->mIcon + "_head";
    Node* box = node().find("headBox");
    if (!offered || picture.empty()) {
        if (box) destroy(*box);
        return;
    }
    if (!box) {
        box = &makeFrom("Prefabs/Item/missionHeadBox", &node());
        box->setName("headBox");
    }
    box->the<Image>("Image").setPicture(picture);
}

// ---------------------------------------------------------------- the map
namespace {
constexpr float markScale = .8f, closeScale = 2;
constexpr Vec2 closePlace{-200, 0}; // of the chosen mark, from the middle of the screen
constexpr double moveTime = 1;
}

void CampaignMap::onCreate()
{
    for (int camp = 0; camp < int(CampType::type_max); ++camp) {
        int number = 0;
        const Node& map = node().at("country" + std::to_string(camp));
        for (MissionMark* mark : map.allBelow<MissionMark>()) mark->button->clicked.add(*this, [this, level = number++] { tapped(level); });
        map.the<Button>("level" + std::to_string(number)).clicked.add(*this, [this] { keyComingScoon(); });
    }
}

Node& CampaignMap::map() const { return scroll_->content(); }
std::vector<MissionMark*> CampaignMap::marks() const { return map().allBelow<MissionMark>(); }
Node* CampaignMap::mark(int level) const { return map().find("level" + std::to_string(level)); }
bool CampaignMap::onSheet(int level) const { return campaign_.reached(level) && campaign_.sheetOf(level) == sheet_; }

// As small as the window allows, so that all marks are in sight; what is cut off is painted border.
CampaignMap::Pose CampaignMap::wholeMap() const
{
    constexpr float least = .9f;
    const Vec2 window = node().size(), painted = map().size();
    return {{}, std::max({least, window.x / painted.x, window.y / painted.y})};
}

void CampaignMap::onFrame()
{
    if (window_ == node().size()) return;
    window_ = node().size();
    if (!close_) map().setScale(wholeMap().scale);
}

void CampaignMap::moveTo(Pose pose)
{
    scroll_->stop();
    moveAnchoredTo(map(), pose.at, moveTime);
    scaleTo(map(), pose.scale, moveTime);
}

void CampaignMap::show(const Campaign& campaign)
{
    campaign_ = campaign;
    for (int camp = 0; camp < int(CampType::type_max); ++camp) {
        Node& map = node().at("country" + std::to_string(camp));
        map.setShown(camp == int(campaign.camp));
        if (map.shownSelf()) scroll_->setContent(map);
    }
    int number = 0;
    for (MissionMark* mark : marks()) {
        mark->node().setShown(onSheet(number));
        mark->draw(campaign_, number++);
    }
    layInsets();
    pointOut(campaign_.next());
    showEnd(!close_);
}

// The smaller maps lie on the large one only while a battle is marked on them.
void CampaignMap::layInsets()
{
    for (Node* inset : map().at("insets").children()) {
        const Vec2 at = inset->anchoredPosition(), half = inset->size() / 2;
        inset->setShown(std::ranges::any_of(marks(), [&](MissionMark* mark) {
            const Vec2 way = mark->home() - at;
            return mark->node().shownSelf() && std::abs(way.x) < half.x && std::abs(way.y) < half.y;
        }));
    }
}

RouteLine& CampaignMap::route() const { return map().the<RouteLine>("route"); }

// From victory to victory, and to the next battle. Older journeys through half of Europe are left out: they would cover the map.
std::vector<RouteLine::Leg> CampaignMap::legs() const
{
    const int next = campaign_.next(), last = next >= 0 ? next : campaign_.mainLevels() - 1;
    std::vector<RouteLine::Leg> all;
    for (int level = 1; level <= last; ++level) {
        if (!onSheet(level)) continue;
        const RouteLine::Leg leg{mark(level - 1)->the<MissionMark>().home(), mark(level)->the<MissionMark>().home()};
        const bool fromHere = onSheet(level - 1); // else only the end of a long one lies on this sheet
        if (level == last ? fromHere || leg.isLong() : fromHere && !leg.isLong()) all.push_back(leg);
    }
    return all;
}

// Where the army would stand, at the left of its battle, is another mark.
bool CampaignMap::hasNeighbour(Node& next) const
{
    constexpr float width = 48;
    const Vec2 place = next.the<MissionMark>().home() - Vec2{50, 11};
    return std::ranges::any_of(marks(), [&](MissionMark* mark) {
        const Vec2 way = mark->home() - place;
        return &mark->node() != &next && mark->node().shownSelf() && std::abs(way.x) < width && std::abs(way.y) < width;
    });
}

// The army stands beside its next battle, and light falls on the place.
void CampaignMap::pointOut(int level)
{
    route().setLegs(legs());
    Node* next = level >= 0 && onSheet(level) ? mark(level) : nullptr;
    army_.node().setShown(next);
    light_.node().setShown(false);
    stop(shining_);
    if (!next) return route().drawLast();
    army_.node().setParent(next, Node::Keep::local);
    army_.node().setAnchoredPosition(hasNeighbour(*next) ? Vec2{62, 44} : Vec2{-1.34f, -.71f}); // or behind it
    army_.node().setScale(1);
    army_->play(campaign_.camp == CampType::type_France ? "F" : "p", true);
    shining_ = run(shine(next));
}

Steps CampaignMap::shine(Handle<Node> mark)
{
    do co_await nextFrame(); // the mark may just begin to drop
    while (mark && isMoving(*mark));
    if (!mark) co_return;
    Node& light = light_.node();
    light.setParent(mark->parent(), Node::Keep::local);
    light.setAnchoredPosition(mark->the<MissionMark>().home());
    light.setScale(1);
    light.setIndex(map().at("insets").index() + 1); // below all but the maps
    light.setShown(true);
    light_->setAlpha(0);
    fadeTo(*light_, 1, 1);
    route().drawLast();
}

void CampaignMap::showEnd(bool shown)
{
    if (Node* end = mark(int(campaign_.levels().size()))) end->setShown(shown && campaign_.openLevel() >= campaign_.mainLevels());
}

// Behind the last battle: more are to come.
void CampaignMap::keyComingScoon()
{
    if (Global::m_currentChannel == channel_amazon) return;
    AudioManager::playAudio("Click_normal");
    UIManager::LoadDialg(int(View_Id::ui_comingSoonMission));
}

void CampaignMap::turnTo(int sheet, bool fromFar)
{
    sheet_ = sheet;
    close_ = false;
    const Pose whole = wholeMap();
    map().setAnchoredPosition(whole.at);
    map().setScale(whole.scale);
    if (fromFar) {
        map().setScale(whole.scale * 1.1f);
        scaleTo(map(), whole.scale, 1.1);
    }
    int number = 0;
    for (MissionMark* mark : marks()) drop(*mark, number++);
    layInsets();
    pointOut(campaign_.next());
}

void CampaignMap::drop(MissionMark& mark, int number)
{
    mark.node().setShown(onSheet(number));
    mark.node().setScale(markScale);
    const float edge = map().size().y / 2;
    mark.node().setAnchoredPosition({mark.home().x, mark.home().y >= 0 ? edge : -edge});
    moveAnchoredTo(mark.node(), mark.home(), .3).delay(number % 10 * .08);
}

// ---------------------------------------------------------------- close up
void CampaignMap::zoomTo(int level)
{
    const auto all = marks();
    close_ = true;
    showEnd(false);
    scroll_->setEnabled(false); // it would pull the map's edge back into the window
    moveTo({node().toLocal(closePlace) - all.at(std::size_t(level))->home() * closeScale, closeScale});
    for (std::size_t i = 0; i < all.size(); ++i) all[i]->node().setScale(int(i) == level ? markSize / all[i]->node().size().x : 0);
    stop(shining_);
    light_.node().setShown(false);
    route().setLegs({});
    Node& ways = map().at("line");
    ways.setShown(true);
    for (int i = 0; i < ways.childCount(); ++i) ways.child(i)->setShown(i == level);
}

void CampaignMap::zoomOut()
{
    if (!std::exchange(close_, false)) return;
    scroll_->setEnabled(true);
    moveTo(wholeMap());
    for (MissionMark* mark : marks()) mark->node().setScale(markScale);
    map().at("line").setShown(false);
    showEnd(true);
    pointOut(campaign_.next());
}
