// Balance of the tables: two units fight on a board, by all the rules of the game. Run it in the project's folder.
//   duel            branch against branch: how often the row wins, and after how many attacks
//   duel price      the same at equal price: who falls is followed by the next one, as many as one sum of medals buys; also at sea
//   duel 104 304    these unit types against one another
//   duel money      what the missions pay, and what it buys
#include "ai/ai_logic.h"
#include "board/battle_start.h"
#include "data/game_xml_loader.h"
#include "engine/scene/parse.h"
#include "engine/scene/xml.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "units/piece_manager.h"

#include <fmt/ranges.h>
#include <fstream>
#include <sstream>

namespace {

constexpr int fights = 100, mostTurns = 40, width = 11, village = 1004, sea = 1027;

struct Outcome {
    double wins = 0, attacks = 0; // of the first one: share won; of both: attacks until the end
};

// An open field, or the sea. A village of each side stands far off, so that the battle itself has no end.
class Arena {
public:
    explicit Arena(bool atSea) : board_(make(atSea)) { rest(); }
    ~Arena() { World::clear(); }

    // Each side has its medals' worth of one type, one after the other; the last one may be a part of a unit.
    [[nodiscard]] Outcome fight(int first, int second, int medals)
    {
        constexpr int rounds = 20, longest = 400;
        const std::array types{first, second};
        Outcome o;
        board_.mRandom.seed(1805);
        for (int i = 0; i < rounds; ++i) {
            std::array<float, 2> left{};
            std::array<Unit, 2> up;
            for (const std::size_t side : {0, 1})
                left[side] = float(medals) / float(GameConfigData::mPiecesConfig.at(types[side]).ConscriptionPrice);
            const auto follows = [&](std::size_t side) {
                if (stands(up[side])) return true;
                if (left[side] < .05f) return false;
                up[side] = place(types[side], int(side), side ? 2007 : 2003);
                if (left[side] < 1) up[side]->setHp(up[side]->getMaxHp() * left[side]);
                left[side] -= 1;
                return true;
            };
            for (int n = i % 2; n < longest && follows(0) && follows(1); ++n) o.attacks += n % 2 ? turn(up[1], up[0]) : turn(up[0], up[1]);
            o.wins += stands(up[0]) && stands(up[1]) ? .5 : stands(up[0]);
            for (const Unit& u : up)
                if (stands(u)) PieceManager::mInstance->removePiece(u);
            rest();
        }
        o.wins /= rounds, o.attacks /= rounds;
        return o;
    }

    [[nodiscard]] Outcome fight(int first, int second)
    {
        Outcome o;
        board_.mRandom.seed(1805);
        for (int i = 0; i < fights; ++i) {
            const Unit a = place(first, 0, 2003), b = place(second, 1, 2007);
            for (int n = i % 2; n < mostTurns && stands(a) && stands(b); ++n) o.attacks += n % 2 ? turn(b, a) : turn(a, b);
            o.wins += stands(a) && stands(b) ? .5 : stands(a);
            for (const Unit& left : {a, b})
                if (stands(left)) PieceManager::mInstance->removePiece(left);
            rest();
        }
        o.wins /= fights, o.attacks /= fights;
        return o;
    }

private:
    static BoardLogic& make(bool atSea)
    {
        BoardLogic::bare = true;
        Node::make("tables").add<AIDatas>();
        LevelFile level;
        level.mCountries = {0, 1};
        level.mCountrySide = {0, 1};
        level.m_CurrentPlayerCountry = 0;
        level.m_GameTask.emplace_back().m_taskType = BoardTask::GameMianTask_clearEnemy;
        for (const int country : {0, 1}) {
            LevelPiece& p = level.pieces.emplace_back();
            p.type = village, p.tile = country * (width - 1);
            p.piece.country = p.piece.camp = country;
        }
        for (int column = 0; atSea && column < width; ++column) {
            LevelPiece& p = level.pieces.emplace_back();
            p.type = sea, p.tile = 2000 + column;
        }
        return BattleStart::make(level, width, 5);
    }

    // The first frame opens the battle; in later ones the dead go.
    void rest()
    {
        board_.node().setShown(true);
        board_.m_trunData.m_curRoundCountry = 0;
        board_.m_trunData.mIsAiControl = false;
        World::frame(0);
    }

    [[nodiscard]] static int distance(const Tile& from, const Unit& to)
    {
        return BoardLogic::getDistanceByTile(*from, *to->mBoardTileLogic);
    }

    Unit place(int type, int country, int tile) { return board_.BuildPieces(type, country, board_.getTileDataByIdx(tile), true); }

    // It comes closer, keeps its distance if it shoots farther, and attacks. Guns let quicker enemies come. Whether it attacked.
    bool turn(Unit a, const Unit& d)
    {
        TurnData& now = board_.m_trunData;
        now.m_curRoundCountry = a->CountryIdx();
        now.m_RoundCount += a->CountryIdx() == 0;
        now.mIsAiControl = true;
        a->mPiecesData.m_attackNum = 0;
        a->newTurnStart(a->CountryIdx());
        const int wanted = a->getAttackDistance(), away = distance(a->mBoardTileLogic, d);
        const bool inReach = away <= wanted && away >= a->ConfigData().m_minAtkDis;
        const bool waits = a->isPao() && (inReach || d->getMoveDistance() > a->getMoveDistance());
        const auto off = [&](const Tile& t) { return std::abs(distance(t, d) - wanted); };
        if (!waits && !a->canMoveTo({}) && !a->moveAblePath.empty()) {
            const Tile best = *std::ranges::min_element(a->moveAblePath, {}, off);
            if (off(best) < off(a->mBoardTileLogic)) {
                a->mDecisionMoveTarget = best;
                a->moveToTarget();
            }
        }
        const bool attacks = a->attackAble(d->mBoardTileLogic, true);
        if (attacks) a->excuteAttack(d->mBoardTileLogic, false);
        if (stands(a)) a->onTurnEnd(a->CountryIdx());
        return attacks;
    }

    BoardLogic& board_;
};

void compare(const std::vector<int>& ids, bool atSea = false, int medals = 0)
{
    Arena arena(atSea);
    const auto name = [](int id) { return GameConfigData::mPiecesConfig.at(id).mName; };
    fmt::print("{:24}", "row wins %, attacks");
    for (const int id : ids) fmt::print("{:>11}", name(id).substr(0, 10));
    for (const int a : ids) {
        fmt::print("\n{:5} {:18}", a, name(a));
        for (const int b : ids) {
            const Outcome o = medals ? arena.fight(a, b, medals) : arena.fight(a, b);
            fmt::print("{:7.0f} {:3.1f}", o.wins * 100, o.attacks);
        }
    }
    fmt::print("\n\n");
}

XmlFile table(const std::string& name)
{
    std::ifstream file("content/" + name + ".xml");
    std::stringstream text;
    text << file.rdbuf();
    return {name, text.str()};
}

std::vector<int> numbers(const char* text)
{
    std::vector<int> list;
    for (const auto& part : split(text, ','))
        if (int n = 0; parse(part, n)) list.push_back(n);
    return list;
}

void income()
{
    const XmlFile levels = table("tables/level");
    int money = 0, medals = 0;
    fmt::print("{:6}{:>10}{:>8}{:>12}{:>8}\n", "level", "money", "medals", "so far", "so far");
    for (auto row : levels.root().children("Item")) {
        const auto gold = numbers(row.attribute("gold").value()), stars = numbers(row.attribute("diamond").value());
        const int medal = stars[0] + stars[1] + stars[2];
        money += gold[0], medals += medal;
        fmt::print("{:6}{:10}{:8}{:12}{:8}\n", row.attribute("id").value(), gold[0], medal, money, medals);
    }
    auto prices = [](const char* name, const char* attribute, const char* flag) {
        std::vector<int> list;
        const XmlFile file = table(std::string("tables/") + name);
        for (auto row : file.root().children("Item"))
            if ((!*flag || row.attribute(flag).as_int() == 1) && row.attribute(attribute).as_int() > 0)
                list.push_back(row.attribute(attribute).as_int());
        std::ranges::sort(list);
        fmt::print("{:10}{:22}{}\n", name, attribute, fmt::join(list, " "));
    };
    prices("pieces", "unlock_price", "canShowInTroop");
    prices("general", "Price", "buyable");
    prices("Science", "costCash", "");
    prices("Science", "costMedal", "");
}

}

int main(int argc, char** argv)
{
    if (argc == 2 && std::string_view(argv[1]) == "money") return income(), 0;
    Language::init(SystemLanguage::English);
    Resources::mount(PACKAGE_FOLDER);
    Msg::init("xmlData/msg_en");
    GameXmlLoader::loadAll();
    if (argc == 2 && std::string_view(argv[1]) == "price") {
        constexpr int medals = 400;
        compare({104, 105, 102, 107, 108, 109, 110, 113, 115, 116}, false, medals);
        return compare({114, 117, 119}, true, medals), 0;
    }
    if (argc > 1) {
        std::vector<int> ids;
        for (int i = 1; i < argc; i++) ids.push_back(std::atoi(argv[i]));
        const bool ships = GameConfigData::isPieceTypeOf(pieces_type_navy, GameConfigData::mPiecesConfig.at(ids[0]));
        return compare(ids, ships), 0;
    }
    compare({104, 102, 105, 107, 108, 109, 110, 113, 115, 116}); // by land
    compare({104, 204, 304, 404, 504, 604, 10001, 10801});       // the line of each nation
    compare({106, 206, 306, 406, 505, 603});
    compare({114, 117, 119, 1011, 1012, 1013}, true); // at sea and at the walls
}
