#include "units/screens/shown_units.h"

#include "foundation/audio_manager.h"
#include "foundation/gameobject_pool.h"
#include "foundation/main_camera.h"
#include "foundation/text.h"
#include "units/screens/unit_look.h"

using zem::Common::GameobjectPool;
using C = ConstantData;

namespace {
constexpr float effectDepth = -4, signDepth = -5;

Handle<Figure> figureOf(const Unit& unit)
{
    const UnitLook* look = unit.alive() ? UnitLook::of(*unit) : nullptr;
    return look ? look->figure() : nullptr;
}

// What it does while nothing happens, after what it is doing now.
void rest(const PiecesLogic& unit, Figure& figure) { figure.queue(UnitLook::standbyAnimation(unit), true); }

void act(const Unit& unit, const char* animation)
{
    const Handle<Figure> figure = figureOf(unit);
    if (!figure) return;
    figure->play(animation);
    rest(*unit, *figure);
}

const char* blowAt(const PiecesLogic& target) { return target.isBuildPiece() ? C::besiegeAnimation : C::attackAnimation; }
}

// ---------------------------------------------------------------- time, camera, sound
Steps ShownUnits::pause(double length) { co_await seconds(length); }

Steps ShownUnits::look(Vec2 at)
{
    Signal there;
    MianCamera::mInstance->CameraMove(
        Vec3(at), [there]() mutable { there.tell(); }, .5f);
    co_await there;
}

void ShownUnits::sound(const std::string& clip)
{
    if (!clip.empty()) AudioManager::playAudio(clip);
}

void ShownUnits::soundLater(double delay, const std::string& clip)
{
    board_->run([](double delay, std::string clip) -> Steps {
        co_await seconds(delay);
        AudioManager::playAudio(clip);
    }(delay, clip));
}

void ShownUnits::draw(Unit unit, Look what)
{
    if (UnitLook* look = UnitLook::of(*unit)) look->draw(what);
}

bool ShownUnits::hides(Unit unit, Vec2 point)
{
    const UnitLook* look = UnitLook::of(*unit);
    return look && look->hides(point);
}

Figure& ShownUnits::play(const std::string& effect, Vec2 at, std::string_view animation, bool mirrored)
{
    GameobjectPool& pool = GameobjectPool::getIntance();
    pool.addPools(effect, 1);
    Node& node = *pool.getObject(effect);
    node.setParent(&board_->node());
    node.setLocalPosition({at, effectDepth});
    node.setScale({mirrored ? -1.f : 1.f, 1});
    node.setShown(true);
    Figure& figure = node.the<Figure>();
    figure.play(animation).onEnd = Callback<>(figure, [effect, &node] { GameobjectPool::getIntance().recleObject(effect, node); });
    return figure;
}

// ---------------------------------------------------------------- who is seen
bool ShownUnits::seen(Vec2 at) const
{
    const int row = int(std::lround((board_->maxY - at.y) / board_->mtileH));
    const int column = int(std::lround((at.x - board_->minX) / board_->mtileW - float(row % 2) / 2));
    const Tile tile = board_->getTileDataByIdx(column + row * 1000);
    return tile && !tile->isCovered();
}

bool ShownUnits::seen(const Unit& unit) const { return unit.alive() && (unit->isShow() || seen(unit->node().position().xy())); }

// ---------------------------------------------------------------- marches
namespace {
// Along straight pieces: the place after so much of the way, and the piece on which it lies.
struct Way {
    std::vector<Vec2> points;
    std::vector<float> until; // the length of the way to each point

    explicit Way(std::vector<Vec2> through) : points(std::move(through)), until{0}
    {
        for (std::size_t i = 1; i < points.size(); ++i) until.push_back(until.back() + (points[i] - points[i - 1]).length());
    }
    [[nodiscard]] std::size_t piece(float gone) const
    {
        const auto next = std::size_t(std::ranges::lower_bound(until, gone) - until.begin());
        return std::clamp<std::size_t>(next, 1, points.size() - 1);
    }
    [[nodiscard]] Vec2 at(float gone) const
    {
        const std::size_t i = piece(gone);
        const float length = until[i] - until[i - 1];
        return length > 0 ? mix(points[i - 1], points[i], std::min(1.f, (gone - until[i - 1]) / length)) : points[i];
    }
};
}

namespace {
// What is heard of a unit as long as it moves.
Handle<SoundSource> setOff(const PiecesLogic& unit)
{
    const std::string& clip = unit.ConfigData().m_moveAudio;
    if (clip.empty()) return nullptr;
    auto& source = Node::make("moving", &unit.node()).add<SoundSource>();
    AudioManager::playAudio(source, clip);
    return source;
}

void halt(const Handle<SoundSource>& source)
{
    if (!source) return;
    constexpr double fading = .15;
    numberTo(*source, source->volume(), 0, fading, [source](float volume) { source->setVolume(volume); });
    destroyAfter(source->node(), fading);
}
}

// Behind a unit that walks, at every few steps; the last place is where it was raised.
void ShownUnits::raiseDust(const PiecesLogic& unit, Vec2 at, Vec2& last)
{
    constexpr float apart = .25f, ground = .13f; // its feet stand lower than its middle
    if (unit.isNavy() || (at - last).length() < apart || !seen(at)) return;
    play("march_dust", at - Vec2{0, ground}, board_->liesInSnow() ? "snow" : "dust", at.x < last.x);
    last = at;
}

Steps ShownUnits::walk(Unit unit, std::vector<Vec2> through)
{
    through.insert(through.begin(), unit->node().position().xy());
    return march(unit, std::move(through), C::m_unitAnimaMoveSpd);
}

Steps ShownUnits::march(Unit unit, std::vector<Vec2> through, float speed)
{
    const Handle<Figure> figure = figureOf(unit);
    if (!figure || std::ranges::none_of(through, [this](Vec2 p) { return seen(p); })) co_return;
    const Handle<SoundSource> moving = setOff(*unit);
    figure->play(C::moveAnimation, true);
    const Way way(std::move(through));
    const bool hides = unit->CountryCamp() != board_->getPlayerCamp();
    const auto goesThere = [unit, to = unit->mBoardTileLogic] { return stands(unit) && unit->mBoardTileLogic == to; };
    const auto step = [this, unit, way, hides, goesThere, dust = way.points[0]](float gone) mutable {
        if (!goesThere()) return; // he was still arriving when he was ordered on
        const Vec2 at = way.at(gone);
        const std::size_t piece = way.piece(gone);
        unit->node().setPosition({at, unit->node().position().z});
        UnitLook& look = *UnitLook::of(*unit);
        if (const float x = way.points[piece].x - way.points[piece - 1].x; x != 0 && !unit->isNavy()) look.turn(x < 0);
        if (hides) look.veil(!seen(at));
        raiseDust(*unit, at, dust);
    };
    co_await numberTo(*unit, 0, way.until.back(), double(way.until.back() / speed), step).ease(Ease::Linear);
    halt(moving);
    const bool still = goesThere() || (stands(unit) && unit->State() == pieces_state::free); // else he was ordered on, and marches
    if (still && figure->current() == C::moveAnimation) figure->play(UnitLook::standbyAnimation(*unit), true);
}

Steps ShownUnits::fly(Unit unit, Vec2 to)
{
    const Handle<SoundSource> moving = setOff(*unit);
    co_await moveTo(unit->node(), {to, unit->node().position().z}, .6);
    halt(moving);
}

Steps ShownUnits::arrive(Unit unit, Tile from)
{
    if (!seen(unit) || !UnitLook::of(*unit)) co_return;
    constexpr float time = 1; // that he can be followed, from however near he comes
    UnitLook::of(*unit)->appear(time);
    if (!from || from == unit->mBoardTileLogic) co_return;
    std::vector<Vec2> way{from->node().position().xy(), unit->node().position().xy()};
    const float speed = (way[1] - way[0]).length() / time;
    co_await march(unit, std::move(way), speed);
}

// ---------------------------------------------------------------- blows
Steps ShownUnits::strike(Unit striker, Unit target, bool answered)
{
    const Handle<Figure> figure = figureOf(striker);
    if (!figure || (!seen(striker) && !seen(target))) co_return;
    const char* blow = blowAt(*target);
    const double lands = figure->timeOf(C::mShowDamageEventName, blow);
    const Signal landed = figure->play(blow).until(C::mShowDamageEventName);
    if (!target->isBuildPiece()) figure->queue(C::reloadAnimation);
    rest(*striker, *figure);
    if (answered) prepareAnswer(target, striker, lands);
    co_await landed;
}

// It lands a moment after the first blow, so it may have to begin before that.
void ShownUnits::prepareAnswer(Unit unit, Unit target, double lands)
{
    const Handle<Figure> figure = figureOf(unit);
    if (!figure) return;
    const char* blow = blowAt(*target);
    const double delay = std::max(lands - figure->timeOf(C::mShowDamageEventName, blow), 0.) + double(C::mAttackDelta);
    answer_ = {unit, {}, 0};
    answer_.steps = board_->run([](Handle<Figure> figure, std::string blow, double delay, Signal landed) -> Steps {
        co_await seconds(delay);
        if (figure.alive()) co_await figure->play(blow).until(C::mShowDamageEventName);
        landed.tell();
    }(figure, blow, delay, answer_.landed));
}

void ShownUnits::dropAnswer()
{
    board_->stop(answer_.steps);
    answer_ = {};
}

Steps ShownUnits::strikeBack(Unit striker, Unit target)
{
    const Handle<Figure> figure = figureOf(striker);
    if (!figure || (!seen(striker) && !seen(target))) co_return;
    const bool begun = answer_.unit == striker;
    const Signal landed = begun ? answer_.landed : figure->play(blowAt(*target)).until(C::mShowDamageEventName);
    answer_.unit = nullptr;
    co_await landed;
    if (!figure.alive() || striker->falling()) co_return;
    figure->queue(C::reloadAnimation);
    rest(*striker, *figure);
}

void ShownUnits::hit(Unit striker, Unit target)
{
    if (!striker.alive() || !target.alive() || (!seen(striker) && !seen(target))) return;
    fire(*striker, *target);
    strikeMarks(*striker, *target);
    if (answer_.unit == target && !target->fightBackAble(striker, striker->mBoardTileLogic, target->mBoardTileLogic)) dropAnswer();
}

namespace {
std::string soundOf(const PiecesLogic& striker, const PiecesLogic& target)
{
    if (!target.isBuildPiece()) return striker.ConfigData().m_atkAudio;
    if (striker.isPao() || striker.isNavy()) return "gun_attackBuild";
    if (striker.typeOf(pieces_type_tujibubing)) return "bomb_attackBuild"; // grenadiers
    return striker.isBubing() || striker.typeOf(pieces_type_cavalry) ? "normal_attackBuild" : "";
}

std::vector<std::string> barrels(const Figure& figure, std::string_view blow)
{
    const AnimationData::Animation* animation = figure.data() ? figure.data()->find(blow) : nullptr;
    std::vector<std::string> bones;
    if (animation)
        for (const AnimationEvent& e : animation->events)
            if (e.name == C::mShowDamageEventName && !e.text.empty()) bones = split(e.text, ',');
    return bones;
}
}

// Fire and smoke where the shots leave.
void ShownUnits::fire(const PiecesLogic& striker, const PiecesLogic& target)
{
    sound(soundOf(striker, target));
    const std::string& effect = striker.ConfigData().mAtkEffect;
    const Handle<Figure> figure = figureOf(striker);
    if (effect.empty() || !figure) return;
    for (const std::string& bone : barrels(*figure, blowAt(target)))
        play(effect, figure->bonePosition(bone), "fire", figure->node().scale().x < 0);
}

void ShownUnits::strikeMarks(const PiecesLogic& striker, const PiecesLogic& target)
{
    const Vec2 at = target.node().position().xy();
    if (target.isBuildPiece())
        play(C::m_CityHurtEft, at, "smoke");
    else if (target.isNavy())
        play(C::m_ShipHurtEft, at, "animation5");
    if (striker.isPao())
        play(C::m_PaoExplosion, at, "bomb");
    else if (!target.isBuildPiece() && !striker.ConfigData().mAtktoEffect.empty())
        play(striker.ConfigData().mAtktoEffect, at, "1", striker.node().position().x > at.x);
    else if (!target.isBuildPiece() && !target.isNavy())
        play("hurtEft", at, "hurt");
    if (UnitLook* look = UnitLook::of(target)) look->flinch(striker.node().position().x < at.x);
}

void ShownUnits::greet(Unit unit) { act(unit, C::selectedAniamtion); }
void ShownUnits::cheer(Unit unit, Unit) { act(unit, C::selectedAniamtion); }

// ---------------------------------------------------------------- numbers
void ShownUnits::rise(Node& sign, const PiecesLogic& above)
{
    UnitLook* look = UnitLook::of(above);
    sign.setPosition({above.node().position().xy() + Vec2{0, .5f + (look ? look->roomForSign() : 0)}, signDepth});
    moveLocalBy(sign, {0, .5f}, 1);
    destroyAfter(sign, 1);
}

namespace {
struct NumberKind {
    const char* sheet;
    float scale;
};
NumberKind numberKind(const Unit& striker, const PiecesLogic& target, bool critical)
{
    const float counter = striker.alive() ? striker->getSuppressData(target.getPieceType()) : 1;
    if (critical) return {"UI/common/battle/effect_1", 1.2f};
    if (counter > 1) return {"UI/common/battle/effect_4", 1.2f};
    if (counter < 1) return {"UI/common/battle/effect_2", .8f};
    return {"UI/common/battle/effect_3", 1};
}
}

void ShownUnits::damage(Unit unit, int lost, Unit striker, bool critical)
{
    if (lost <= 0 || !seen(unit)) return;
    constexpr double read = .9;
    quietFrom_ = gameTime() + read;
    const NumberKind kind = numberKind(striker, *unit, critical);
    Node& sign = makeFrom("Prefabs/damage", &board_->node());
    sign.the<Sprite>().setEnabled(critical);
    sign.setScale(kind.scale);
    const std::string digits = std::to_string(lost);
    constexpr float pitch = .12f;
    Node& first = sign.at("txt");
    first.setLocalPosition({-pitch * float(digits.size()) / 2, 0, first.localPosition().z});
    for (const char digit : digits) {
        Node& next = copyOf(first, &sign);
        next.setLocalPosition(sign.child(sign.childCount() - 2)->localPosition() + Vec3{pitch, 0, 0});
        next.the<Sprite>().setPicture(kind.sheet, digit - '0');
    }
    first.the<Sprite>().setPicture(kind.sheet, 10);
    rise(sign, *unit);
}

void ShownUnits::slay(Unit unit)
{
    if (!seen(unit)) return;
    Node& sign = makeFrom("Prefabs/effect_slay", &board_->node());
    sign.the<WorldText>("text").setText(Msg::getMsgByKey("key_slay"));
    sign.setScale(0);
    scaleTo(sign, 1, .3);
    rise(sign, *unit);
}

// ---------------------------------------------------------------- the end
Steps ShownUnits::fall(Unit unit)
{
    if (answer_.unit == unit) dropAnswer();
    const Handle<Figure> figure = figureOf(unit);
    if (!figure || !seen(unit)) co_return;
    sound(unit->ConfigData().m_bombAudio);
    fallen_.push_back(unit);
    UnitLook::of(*unit)->fall();
    co_await figure->play(C::dieAnimation).until();
}

Steps ShownUnits::settle()
{
    const auto lies = [](const Unit& u) { return !u.alive(); };
    while (gameTime() < quietFrom_ || std::erase_if(fallen_, lies), !fallen_.empty()) co_await nextFrame();
}

// ---------------------------------------------------------------- heart, rank, places
void ShownUnits::morale(Unit unit, bool up)
{
    UnitLook* look = unit.alive() ? UnitLook::of(*unit) : nullptr;
    if (!look || !seen(unit) || !unit->marches()) return;
    look->showMoraleChange(up);
    if (!up)
        sound("unit_down");
    else if (unit->CountryIdx() == board_->m_CurrentPlayerCountry)
        soundLater(1, "unit_rise");
}

void ShownUnits::stand(Unit unit)
{
    if (const Handle<Figure> figure = figureOf(unit)) figure->play(UnitLook::standbyAnimation(*unit), true);
}

void ShownUnits::rankUp(Unit unit)
{
    if (!seen(unit)) return;
    sound("unit_levelup");
    play(C::rank_upEft, unit->node().position().xy(), "up");
    if (UnitLook* look = UnitLook::of(*unit)) look->showRise();
}

void ShownUnits::capture(Unit unit, Unit building)
{
    act(unit, C::captureAnimation);
    if (UnitLook* look = UnitLook::of(*building)) look->raiseBanner();
}

Steps ShownUnits::mineWarning(Unit mine)
{
    play(C::m_minewaring, mine->node().position().xy() + Vec2{0, .3f}, "1");
    co_return;
}
