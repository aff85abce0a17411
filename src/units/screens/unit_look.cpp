#include "units/screens/unit_look.h"

#include "board/board_logic.h"
#include "engine/stage/hiding.h"
#include "foundation/circle_progress.h"
#include "foundation/global.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(UnitLook)

using C = ConstantData;

Node* UnitLook::find(std::string_view path) const
{
    const Node* look = node().find("look");
    return look ? look->find(path) : nullptr;
}

// A layout of its own that hangs here while it is wanted.
Node* UnitLook::mark(const std::string& layout, bool wanted)
{
    Node* made = find(layout.substr(layout.rfind('/') + 1) + "(Clone)");
    if (!made && wanted) made = &makeFrom("Prefabs/" + layout, &node().at("look"));
    if (made) made->setShown(wanted);
    return made;
}

const char* UnitLook::standbyAnimation(const PiecesLogic& unit)
{
    return unit.getShiqi() > C::MORALE_CRASH ? C::standbyAnimation : C::lowMoraleAnimation;
}

void UnitLook::draw(Look what)
{
    switch (what) {
    case Look::all: return begin();
    case Look::owner: return drawOwner(), drawOnMinimap();
    case Look::strength: return drawStrength();
    case Look::morale: return drawMorale();
    case Look::badges: return drawBadges();
    case Look::marks: return drawMarks();
    case Look::ready: return drawReady();
    case Look::facing: return turn(unit().mFlipX);
    case Look::hidden: return veil(!unit().isShow());
    }
}

// ---------------------------------------------------------------- its beginning
std::string UnitLook::figureOf(const PiecesConfig& type, const BoardLogic& board)
{
    std::string then = type.mSpine + "_" + board.mDress;
    return !board.mDress.empty() && Resources::has(then) ? then : type.mSpine;
}

void UnitLook::begin()
{
    node().at("look").setShown(!veiled_);
    if (Figure* f = figure()) {
        f->setSource(figureOf(unit().ConfigData(), *unit().mBoardLogic));
        if (f->current().empty()) // else it marches in already; those that stand don't keep step
            f->play(standbyAnimation(unit()), true).time = Random(std::uint64_t(unit().GUID())).range(0.f, 3.f);
    }
    if (Sprite* stand = part<Sprite>("stand"); stand && unit().isNavy()) stand->setPicture("UI/battle/unit_stand_sea");
    showBuilding();
    for (const auto draw : {&UnitLook::drawOwner, &UnitLook::drawStrength, &UnitLook::drawMorale, &UnitLook::drawBadges,
                            &UnitLook::drawMarks, &UnitLook::drawReady, &UnitLook::drawOnMinimap})
        (this->*draw)();
    turn(unit().mFlipX);
    if (!unit().isShow()) veil(true);
    if (unit().mBoardTileLogic) sketch(unit().mBoardTileLogic->isCovered());
}

// Places look as they are built in this country, and no two neighbours alike.
void UnitLook::showBuilding()
{
    Sprite* building = part<Sprite>("building");
    if (!building) return;
    const std::string &name = unit().ConfigData().mPrefabPath, &style = unit().mBoardLogic->mBuildings;
    const int tile = unit().getTileId();
    if (const std::string own = fmt::format("Board/{}/{}", style, name); Resources::has(own))
        return building->setPicture(own, (tile / 1000 + tile % 1000) % 4);
    const std::string snowy = fmt::format("Board/{}_snow", name);
    building->setPicture(style.ends_with("_snow") && Resources::has(snowy) ? snowy : "Board/" + name);
}

// ---------------------------------------------------------------- how it stands there
void UnitLook::turn(bool left)
{
    if (Figure* f = figure()) f->node().setScale({left ? -1.f : 1.f, 1});
}

void UnitLook::veil(bool hidden)
{
    if (std::exchange(veiled_, hidden) == hidden) return;
    node().at("look").setShown(!hidden);
    if (!hidden) appear();
}

void UnitLook::sketch(bool covered)
{
    if (!unit().isBuildPiece()) return;
    const Color ink = unit().mBoardLogic->liesInSnow() ? Color{.6f, .55f, .52f, .62f} : Color{.62f, .46f, .32f, .62f}; // as the paper is
    if (Sprite* building = part<Sprite>("building")) building->setColor(covered ? ink : Color());
    if (Figure* f = figure()) f->setColor(covered ? ink : Color());
    if (auto* banner = part<Figure>("banner")) banner->setAlpha(covered ? .8f : 1);
    if (Node* strength = find("hp")) strength->setScale(covered ? 0 : 1);
}

void UnitLook::appear(double seconds)
{
    if (unit().isBuildPiece()) return;
    for (Drawable* part : node().at("look").allBelow<Drawable>()) {
        fadeTo(*part, 0, 0).finish(); // also where an earlier fade still runs
        fadeTo(*part, 1, seconds);
    }
}

void UnitLook::choose(bool chosen)
{
    if (Node* glow = find("chosen")) glow->setShown(chosen);
    drawMorale();
}

bool UnitLook::hides(Vec2 point) const
{
    const Node* general = find("general");
    const Figure* man = figure();
    return (general && engine::hides(*general, point)) || (man && engine::hides(man->node(), point));
}

// ---------------------------------------------------------------- its state
void UnitLook::drawOwner()
{
    const PiecesLogic& u = unit();
    const CountryConfg* country = u.CountryIdx() < 0 ? nullptr : GameConfigData::mCountryConfig.find(u.CountryIdx());
    if (Sprite* flag = part<Sprite>("flag")) {
        const bool flown = u.isNavy() && u.CountryIdx() == u.ConfigData().m_country; // by the ship itself
        flag->node().setShown(country && !flown);
        if (country) flag->setPicture(country->mFlagTexture);
    }
    if (Sprite* ring = part<Sprite>("hp")) {
        ring->node().setShown(country && u.ConfigData().mHp > 0 && !u.isDiLei());
        const Color color = u.CountryCamp() == u.mBoardLogic->getPlayerCamp() ? C::mPlayerHpColor : C::mEnemyHpColor;
        ring->setColor(color.withAlpha(ring->color().a)); // it may be fading in
    }
    if (auto* banner = part<Figure>("banner")) {
        const std::string* code = C::countryNameDic.find(u.CountryIdx());
        banner->play(code ? "piaoyang_" + *code : "kong", true);
    }
}

void UnitLook::drawStrength()
{
    const PiecesLogic& u = unit();
    const float share = u.getMaxHp() > 0 ? std::clamp(u.getCurHp() / u.getMaxHp(), 0.f, 1.f) : 1;
    if (auto* lost = part<CircleProgress>("hp/lost")) lost->updatePecent(1 - share);
    if (u.canOccupied()) mark(C::m_CityDestroyEft, share <= 0);
    drawMarks();
}

// Up to the ordinary morale it is a share of it, above that a second ring grows upon the first one. It is seen on the chosen unit and on
// those that may soon run.
void UnitLook::drawMorale()
{
    constexpr int usual = C::MORALE_MAX / 2, wavering = 60;
    const int morale = unit().getShiqi();
    const bool high = morale > usual;
    if (auto* lost = part<CircleProgress>("morale/lost")) {
        find("morale")->setShown(find("chosen")->shownSelf() || morale < wavering);
        part<Sprite>("morale")->setColor(high ? C::mShiqiColor1 : C::mShiqiColor2);
        lost->setColor(high ? C::mShiqiColor2 : Color::bytes(42, 23, 16));
        lost->updatePecent(1 - float(high ? morale - usual : morale) / float(usual));
    }
    const bool lives = unit().marches() && !unit().falling(), broken = morale <= C::MORALE_CRASH;
    mark(C::m_shiqiCrashEft, lives && broken);
    mark(C::m_shiqiHighEft, lives && morale >= C::MORALE_HIGH);
    const bool changed = std::exchange(broken_, broken) != broken;
    Figure* f = figure();
    if (changed && lives && f && f->current() != C::moveAnimation) f->queue(standbyAnimation(unit()), true); // after what it is doing
}

void UnitLook::drawBadges()
{
    const PiecesLogic& u = unit();
    if (Sprite* badge = part<Sprite>("rank")) {
        badge->node().setShown(u.Rank() > 0);
        if (u.Rank() > 0) badge->setPicture(fmt::format("UI/common/battle/battle_level_{}", u.Rank()));
    }
    if (Sprite* badge = part<Sprite>("troop")) {
        const SpecialTroop* troop = u.getTroopData();
        const MedalData* medal = troop ? GameConfigData::mMedalData.find(troop->m_iconId) : nullptr;
        badge->node().setShown(medal);
        if (medal) badge->setPicture(medal->m_icon);
    }
    showGeneral();
}

void UnitLook::showGeneral()
{
    Sprite* frame = part<Sprite>("general");
    if (!frame) return;
    const int id = unit().GeneralIdx();
    const auto* row = id < 0 ? nullptr : GameConfigData::mGeneralDatas.find(id);
    frame->node().setShown(row);
    if (!row) return;
    const GeneralData& general = **row;
    std::string path = general.m_icon;
    if (general.m_countryId == -1) // made by the player, who chose his face
        if (const auto own = PlayerData::getGeneralById(id)) path = own->getIcon();
    constexpr std::string_view large = "pic_general";
    if (const auto at = path.find(large); at != std::string::npos) path.replace(at, large.size(), "general_tiny");
    frame->setPicture(general.m_maxjunxian > 8 ? "UI/common/general_tiny/commandermark_hd02" : "UI/common/general_tiny/commandermark_hd");
    part<Sprite>("general/General_head")->setPicture(path + "_skill");
}

void UnitLook::drawMarks()
{
    const PiecesLogic& u = unit();
    const PiecesData& d = u.mPiecesData;
    const bool players = u.CountryIdx() == u.mBoardLogic->m_CurrentPlayerCountry && !u.IsPlayerAi();
    const PiecesLogic* depot = u.mBoardTileLogic ? u.mBoardTileLogic->mObjPiece2.get() : nullptr;
    const bool rests = depot && depot != &u && depot->canBuji() && depot->CountryIdx() == u.CountryIdx() && u.getCurHp() < u.getMaxHp();
    mark(C::m_addHpFalh, rests && u.marches() && !u.mBoardLogic->mBattle.city); // where nobody has time to recover
    const auto low = [](int now, int full) { return full > 0 && float(now) <= .2f * float(full); };
    mark("lowBulletFlag", players && (low(d.m_curBullet, d.m_allBullet) || low(d.m_curOil, d.m_allOil)));
    constexpr float aboveHead = .72f;
    Node* works = mark("buildingWaitFlag", u.mBuildData != nullptr);
    if (works && !u.isBuildPiece()) works->setLocalPosition({0, aboveHead, works->localPosition().z});
}

void UnitLook::drawReady()
{
    const PiecesLogic& u = unit();
    if (u.CountryIdx() != u.mBoardLogic->m_CurrentPlayerCountry || u.IsPlayerAi() || u.isDiLei() || u.canOccupied()) return;
    mark("contralable_flag", !u.falling() && !u.mBoardLogic->isAiContral() && u.canStillAct());
}

void UnitLook::drawOnMinimap()
{
    const PiecesLogic& u = unit();
    if (u.isDiLei()) return;
    const bool friendly = u.CountryCamp() == u.mBoardLogic->getPlayerCamp(), own = u.CountryIdx() == u.mBoardLogic->m_CurrentPlayerCountry;
    if (u.ConfigData().mMoveDistance <= 0) {
        const Color color = u.CountryIdx() < 0 ? Color::bytes(226, 214, 184) : friendly ? C::mPlayerHpColor : C::mEnemyHpColor;
        return mark("minimapItem1", true)->the<Sprite>().setColor(color);
    }
    constexpr std::array arms{pieces_type_infantry, pieces_type_cavalry, pieces_type_Artillery, pieces_type_navy};
    const auto arm = std::ranges::find(arms, Global::getMainPieceType(u.getPieceType())) - arms.begin();
    const std::string kind = arm < 4 && (own || !friendly) ? fmt::format("{}{}", own ? 'a' : 'b', arm + 1) : "";
    mark("minimapItem2", true)->the<Sprite>().setPicture("UI/common/battle/battle_map_" + kind);
}

std::string UnitLook::goalSign(std::string kind, bool main, int number)
{
    constexpr int numbered = 5;
    if (!main) return kind + "_side";
    return number > 0 && number <= numbered ? fmt::format("{}_{}", kind, number) : kind;
}

void UnitLook::markGoal(Goal goal, int number)
{
    const bool wanted = goal != Goal::none, main = goal == Goal::main;
    if (Node* ring = mark("minimapItem3", wanted)) ring->the<Sprite>().setColor(goalColor(main));
    if (Node* order = mark("goalOrder", wanted)) order->the<Sprite>("sign").setPicture(goalSign("UI/battle/goal_unit", main, number));
}

// ---------------------------------------------------------------- moments
void UnitLook::flinch(bool toRight)
{
    Figure* f = figure();
    if (!f) return;
    finishTweens(f->node());
    f->setColor({1, .6f, .5f, 1});
    colorTo(*f, {}, .35);
    moveLocalBy(f->node(), {toRight ? .04f : -.04f, 0}, .08).repeat(2);
}

void UnitLook::fall()
{
    for (Node* part : node().at("look").children())
        if (part->name() != "figure") part->setShown(false);
}

void UnitLook::showMoraleChange(bool up)
{
    if (Node* sign = mark(C::m_shiqiEft, true)) sign->the<Figure>().play(up ? "up1" : "down1");
}

void UnitLook::showRise()
{
    Node* badge = find("rank");
    const std::string animation = fmt::format("lv{}", unit().Rank());
    Node* light = badge ? mark(C::rank_upSpine, true) : nullptr;
    if (!light || !light->the<Figure>().has(animation)) return;
    badge->the<Sprite>().setAlpha(0);
    light->setLocalPosition(badge->localPosition());
    light->the<Figure>().play(animation).onEnd = Callback<>(badge->the<Sprite>(), [badge, light] {
        badge->the<Sprite>().setAlpha(1);
        light->setShown(false);
    });
}

void UnitLook::raiseBanner()
{
    const std::string* code = C::countryNameDic.find(unit().CountryIdx());
    auto* banner = part<Figure>("banner");
    if (!code || !banner) return;
    banner->play("shengqi_" + *code);
    banner->queue("piaoyang_" + *code, true);
}

float UnitLook::roomForSign()
{
    constexpr double apart = .5; // seconds after which the last one has made room
    signs_ = gameTime() - std::exchange(lastSign_, gameTime()) < apart ? signs_ + 1 : 0;
    return .18f * float(signs_ % 4);
}
