#include "battlemode/screens/map/shown_war.h"

#include "battlemode/screens/map/march_arrow.h"
#include "battlemode/screens/the_war.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/finger_control.h"
#include "foundation/text.h"

REGISTER_COMPONENT(ShownWar)

void ShownWar::onCreate() { theWar().show(*this); }

void ShownWar::warLoaded()
{
    map().syncCountriesData();
    if (theWar().mState != State_selectCountry) return;
    map().showAllCityRender(false);
    map().openCurtain();
}

void ShownWar::stateChanged()
{
    map().legions().flushIsMoved();
    map().legions().flushLines(map());
    map().legions().freshLegionShowState(map());
    map().showSelection();
}

namespace {
float loudness(bool isPlayers) { return isPlayers ? 1 : .3f; } // what others do among themselves is heard from afar
}

void ShownWar::sound(const WarFight& fight, const std::string& clip) { AudioManager::playAudio(clip, loudness(fight.isPlayers())); }

Steps ShownWar::shown(Steps steps) { co_await runOn(*this, std::move(steps)); }

// ---------------------------------------------------------------- camera
Steps ShownWar::lookClosely(int city)
{
    constexpr float close = 3.5f;
    return shown(lookAt(city, close));
}

Steps ShownWar::lookAt(int city, float size)
{
    map().legions().flushLines(map());
    if (overview_.running()) co_await overview_;
    if (size > 0) co_await map().zoomTo(size);
    const bool watches = size == 0 && theWar().isInAiControl(); // with the news at the right
    map().foucsCity(city, {watches ? 1.f : 0.f, 0}, false);
    map().mark(city);
    co_await seconds(.5);
}

void ShownWar::overview()
{
    const float most = MianCamera::mInstance->node().the<FingerContral>().MaxOrthographicSize;
    if (map().curSize() < most && !overview_.running()) overview_ = map().zoomTo(most);
}

// A deed may have led it closer. Whatever comes next is seen from afar again.
Steps ShownWar::breathe()
{
    overview();
    co_return;
}

Steps ShownWar::follow(int from, int to)
{
    if (overview_.running()) co_await overview_; // where the map ends in the view, its last size tells
    constexpr float margin = 1;
    const Vec2 a = map().getCityPosByCityId(from), b = map().getCityPosByCityId(to);
    const Area all = Camera::main()->view(), view{all.x + margin, all.y + margin, all.w - 2 * margin, all.h - 2 * margin};
    if (view.holds(a) && view.holds(b)) co_return;
    MianCamera::foucs(Vec3((a + b) / 2), .5f);
    co_await seconds(.5);
}

// ---------------------------------------------------------------- moments
Steps ShownWar::move(LegionRef legion, int from, int to)
{
    const Box box = take(legion);
    co_await follow(from, to);
    co_await approach(box, from, to, false, loudness(legion->mCountryId == theWar().mPlayerCountryId));
    co_await takePlace(box, to);
}

Steps ShownWar::moveIn(WarFight fight)
{
    BigMapController::HeldBack before(map().getCityLogic(fight.to));
    const Box victor = attacker(fight);
    co_await attack(victor, fight);
    before.end();
    run(changeHands(fight.to));
    run(banner(fight.to, fight.playerDefends ? "lost" : "occupy"));
    sound(fight, fight.playerDefends ? "map_lose" : "map_win");
    co_await takePlace(victor, fight.to);
    if (fight.playerDefends) co_await seconds(1.5); // nobody asked the player before: he must see it
}

Steps ShownWar::win(WarFight fight)
{
    BigMapController::HeldBack before(map().getCityLogic(fight.to));
    const std::vector<Box> losers = defenders(fight);
    const Box victor = attacker(fight);
    co_await attack(victor, fight);
    for (const Box& loser : losers)
        if (loser) fallOrStay(*loser);
    before.end();
    run(changeHands(fight.to));
    run(banner(fight.to, fight.playerDefends ? "lost" : "occupy"));
    co_await takePlace(victor, fight.to);
    for (const Box& loser : losers)
        if (loser && !loser->destroying()) loser->away = false; // who fell back stands elsewhere
}

Steps ShownWar::lose(WarFight fight)
{
    const Box loser = attacker(fight);
    co_await attack(loser, fight);
    if (fight.playerDefends || !fight.isRising()) run(banner(fight.to, fight.playerDefends ? "held" : "defeat"));
    if (!loser) co_return;
    if (fallOrStay(*loser))
        co_await seconds(.8);
    else
        co_await approach(loser, fight.to, fight.from, false, loudness(fight.isPlayers()));
    co_await takePlace(loser, fight.from);
}

// ---------------------------------------------------------------- pieces
ShownWar::Box ShownWar::take(const LegionRef& legion)
{
    map().legions().flushLines(map());
    LegionBox& box = map().legions().getLegionItemObject(legion);
    box.away = true;
    box.showDetail(LegionBox::Detail::far);
    return box;
}

// Rebels come up beside their city, opposite the others.
ShownWar::Box ShownWar::attacker(const WarFight& fight)
{
    const Box box = take(fight.attacker);
    if (!fight.isRising()) return box;
    const CityLogic& there = *map().getCityLogic(fight.to);
    const Vec2 middle = there.BuildingPos(), side = there.legionPos() - middle;
    box->fill(false);
    box->city = fight.to;
    box->node().setLocalPosition(middle + side * Vec2{-1, 1});
    box->popIn(box->node().scale().x);
    box->fillAsBefore(fight.troops, fight.strength);
    return box;
}

std::vector<ShownWar::Box> ShownWar::defenders(const WarFight& fight) const
{
    std::vector<Box> boxes;
    for (LegionBox* box : map().legions().boxesAt(fight.to)) {
        if (box->legion() == fight.attacker) continue;
        box->away = true;
        boxes.emplace_back(box);
    }
    return boxes;
}

// Whoever is still in the records has only been beaten.
bool ShownWar::fallOrStay(LegionBox& box)
{
    const auto home = theWar().getCityDataByCityId(box.legion()->mCityId);
    const bool stays = home && home->indexOfFriendLegion(box.legion()) >= 0;
    if (!stays) box.run(box.fall());
    return !stays;
}

Steps ShownWar::attack(Box attacker, WarFight fight)
{
    co_await follow(fight.from, fight.to);
    if (!fight.isRising()) co_await approach(attacker, fight.from, fight.to, true, loudness(fight.isPlayers()));
    co_await strike(fight);
}

Steps ShownWar::approach(Box box, int from, int to, bool attacks, float loudness)
{
    const Road road = map().road(from, to);
    const Handle<Node> arrow(makeMarchArrow(map().node(), road, map().pieceScale(), attacks ? March::attack : March::home));
    AudioManager::playAudio("legion_walk", loudness);
    const float end = attacks ? beforeDefenders(road, to) : 1;
    co_await attempt(walk(box, road, end)); // or its arrow would stay, and the legion never arrive
    if (arrow) destroy(*arrow);
}

// Where an attacker stops: face to face, not on their toes.
float ShownWar::beforeDefenders(const Road& road, int city) const
{
    const float gap = .72f * map().pieceScale();
    const auto boxes = map().legions().boxesAt(city);
    const auto near = [&](Vec2 place) {
        return std::ranges::any_of(boxes, [&](const LegionBox* box) { return (box->node().position().xy() - place).length() < gap; });
    };
    float end = boxes.empty() ? 1 : road.end;
    while (end > .3f && near(road.at(end))) end -= .02f;
    return end;
}

namespace {
constexpr double marchSeconds = .4, shortestMarch = .9, longestMarch = 2.2; // for a world unit of road; and whatever its length
}

// On the road or the sea lane, where it goes by ship. It leaves its place beside the city for it.
Steps ShownWar::walk(Box box, Road road, float end)
{
    if (!box) co_return;
    const double time = std::clamp(double(road.length) * marchSeconds, shortestMarch, longestMarch);
    const Vec2 aside = box->node().localPosition().xy() - road.points.front();
    box->march();
    // By name: the compiler destroys what a lambda inside co_await holds twice.
    const std::function<void(float)> step = [box, road, aside](float t) {
        if (!box) return;
        const Vec2 here = road.at(t);
        box->node().setLocalPosition(here + aside * (1 - std::min(1.f, t * 8)));
        box->sail(road.atSea(t));
        box->face(road.direction(t));
    };
    co_await numberTo(*this, 0, end, time, step).ease(Ease::Linear);
}

Steps ShownWar::takePlace(Box box, int city)
{
    if (!box || box->destroying()) co_return;
    co_await moveLocalTo(box->node(), Vec3(map().getCityLogic(city)->legionPos()), .4);
    if (!box) co_return;
    box->rest();
    box->city = city;
    box->away = false;
    map().flushAll();
}

// ---------------------------------------------------------------- signs
namespace {
Figure& effectAt(Node& map, Vec2 place, float scale, const char* figure)
{
    Node& effect = Node::make("effect", &map);
    effect.setLocalPosition(place);
    effect.setScale(scale);
    auto& shown = effect.add<Figure>();
    shown.setLayer("Effect");
    shown.setSource(std::string("Figures/effect/") + figure);
    return shown;
}
}

Steps ShownWar::strike(WarFight fight)
{
    sound(fight, "map_war");
    const Handle<Figure> flash(effectAt(map().node(), map().getCityLogic(fight.to)->legionPos(), map().pieceScale(), "LegionEffOnMap"));
    co_await flash->play("hurt").until();
    if (flash) destroy(flash->node());
}

Steps ShownWar::banner(int city, std::string what)
{
    constexpr double read = .5;
    const Vec2 place = map().getCityPosByCityId(city), legion = map().getCityLogic(city)->legionPos();
    const Vec2 above{place.x, std::max(place.y, legion.y) + .62f * map().pieceScale()};
    const Handle<Figure> banner(effectAt(map().node(), above, map().pieceScale(), "LegionAttackResultEff"));
    co_await banner->play(what).until();
    co_await seconds(read);
    if (banner) co_await fadeTo(*banner, 0, .3);
    if (banner) destroy(banner->node());
}

Steps ShownWar::changeHands(int city)
{
    DrawBoardLineManage& lines = map().lines();
    const Color before = lines.colorOf(city);
    map().flushNow();
    const Handle<Sprite> old(lines.cover(city, before)), flash(lines.cover(city, CountryColors::cream));
    fadeTo(*flash, 0, .9);
    co_await fadeTo(*old, 0, 1.1).ease(Ease::InOutQuad);
    for (const auto& cover : {old, flash})
        if (cover) destroy(cover->node());
}
