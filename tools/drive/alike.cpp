#include "drive/alike.h"

#include "ai/ai_logic.h"
#include "board/battle_start.h"
#include "board/screens/cinema_view.h"
#include "data/ai_datas.h"
#include "driver/script.h"
#include "units/piece_manager.h"
#include "wargame/battles.h"

#include <ostream>
#include <sstream>

namespace {
enum Look { unseen, skipped, watched };
constexpr const char* looks[] = {"unseen", "skipped", "watched"};
constexpr int mostRounds = 14, seed = 7;

struct End {
    std::string record, told;
    [[nodiscard]] std::size_t mark() const { return std::hash<std::string>()(record); }
};

class Trial {
public:
    Trial(Driver& driver, const Battle::Mission& mission) : driver_(driver) { battle_.mission = mission; }

    End play(Look look)
    {
        PiecesLogic::m_maxpGuid = 1; // the units' numbers stand in the record
        board_ = BattleStart::make(battle_);
        board_->mRandom.seed(seed);
        board_->m_startGameCinemaIdx = -1;
        for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(board_->m_CurrentPlayerCountry))
            u->mPiecesData.m_isPlayerAi = true;
        if (look == unseen)
            begin();
        else
            loadScene("GameScene");
        driver_.wait(.1);
        while (!board_->isDecided() && board_->RoundCount() < mostRounds)
            if (look == unseen)
                goOn(true), driver_.wait(.02);
            else
                watch(look == skipped);
        driver_.wait(8); // what was under way comes to its end
        const End end = theEnd();
        leave();
        return end;
    }

private:
    void begin()
    {
        Node::make("AIDatas").add<AIDatas>(); // otherwise the scene brings them
        board_->node().setShown(true);
    }

    void goOn(bool mayAct)
    {
        if (mayAct && !board_->isAiContral() && board_->CurrentGameState() == gameState_runing) board_->startAiControl();
    }

    void watch(bool skips)
    {
        if (driver_.find("turnpanel/btn_close")) {
            driver_.wait(.6);
            driver_.tap("turnpanel/btn_close");
            driver_.wait(.5);
        } else if (findInScene<CinemaView>())
            driver_.tap(Vec2{});
        else
            goOn(board_->screen().isTouchEnable());
        if (skips && board_->isAiContral()) AILogic::s_instance->m_skipAIEft = true;
        driver_.wait(.1);
    }

    [[nodiscard]] End theEnd() const
    {
        const Bytes record = board_->record().write();
        const char* how = !board_->mWon ? "open" : *board_->mWon ? "won" : "lost";
        return {{record.begin(), record.end()}, fmt::format("{} in round {}", how, board_->RoundCount())};
    }

    void leave()
    {
        destroyNow(board_->node());
        PieceManager::Destory();
        loadScene("UIScene");
        driver_.wait(.1);
    }

    Driver& driver_;
    Battle battle_;
    Handle<BoardLogic> board_;
};

// Four kinds of troops on each side, and what they have left at the end.
std::string fightForCity()
{
    constexpr int vienna = 46, france = 0, austria = 4;
    const auto legion = [](std::initializer_list<int> types) {
        Battle::Legion made;
        for (const int type : types) {
            Army& army = made.armies.emplace_back(type, 1, -1);
            army.mHp = army.mCurHp = GameConfigData::mPiecesConfig.at(type).mHp;
        }
        return made;
    };
    Battle battle;
    Battle::City& city = battle.city.emplace();
    city.id = vienna, city.attacker = france, city.defender = austria, city.playerAttacks = true;
    city.attackers = {legion({104, 104, 107, 115})};
    city.defenders = {legion({504, 504, 507, 515})};
    const BattleResult result = playFight(battle, seed);
    destroyNow(AILogic::s_instance->node()); // its board
    PieceManager::Destory();
    std::string told = fmt::format("{} {} {}", int(result.end), result.kills, result.losses);
    for (const BattleResult::Troop& t : result.troops) told += fmt::format(" {}", t.health);
    return told;
}

void alike(Driver& driver, const std::string& rest, std::ostream& out)
{
    std::istringstream in(rest);
    int campaign = 0, level = 0;
    in >> campaign >> level;
    if (activeScene() != "UIScene") loadScene("UIScene"), driver.wait(.1);
    const Battle::Mission mission{CampType(campaign), level, game_DiffcultMode_normal};
    if (!mission.data()) throw DriverError("there is no such mission");
    static const std::string fight = fightForCity(); // of the first call: later ones come after other missions
    Trial trial(driver, mission);
    std::optional<End> first;
    for (const Look look : {unseen, skipped, watched}) {
        if (const std::string now = fightForCity(); now != fight) throw DriverError("the fight for a city ends otherwise: " + now);
        const End end = trial.play(look);
        if (!first) first = end, out << fmt::format("{} {}: {:016x}, {}\n", campaign, level, end.mark(), end.told);
        if (end.record != first->record)
            throw DriverError(fmt::format("{}, it ends otherwise: {:016x}, {}", looks[look], end.mark(), end.told));
    }
}
}

void addAlike() { engine::addCommand("alike", alike); }
