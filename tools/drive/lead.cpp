#include "drive/lead.h"

#include "board/board_logic.h"
#include "board/screens/cinema_view.h"
#include "board/screens/ui_settlement.h"
#include "board/teach_manager.h"
#include "driver/script.h"
#include "foundation/main_camera.h"
#include "screens/lobby/army_slot.h"
#include "screens/lobby/loading_view.h"
#include "screens/lobby/troop_card.h"
#include "ui/bubble.h"
#include "ui/guid_view.h"
#include "wargame/player.h"

#include <chrono>
#include <filesystem>
#include <ostream>
#include <sstream>
#include <tuple>

namespace {
constexpr int mostRounds = 60;

class Leader {
public:
    Leader(Driver& driver, std::string folder, bool skips, std::ostream& out) :
        driver_(driver), board_(findInScene<BoardLogic>()), folder_(std::move(folder)), skips_(skips), out_(out)
    {
        if (!board_.alive()) throw DriverError("there is no battle");
        if (!folder_.empty()) std::filesystem::create_directories(folder_);
    }

    void lead(int rounds)
    {
        const int last = board_->RoundCount() + rounds;
        while (untilNextOrders() && board_->RoundCount() < last) {
            Player player(*board_);
            out_ << player.state() << '\n';
            player.begin();
            for (auto order = player.next(); order.unit && !isOver(); order = player.next()) {
                carryOut(order);
                if (!untilNextOrders()) break;
            }
            if (!isOver()) endTurn();
        }
        if (!isOver()) return;
        if (!board_.alive()) look("end");
        for (int i = 0; i < 6 && board_.alive() && !findInScene<ui_settlement>(); ++i) { // the last words, then what it was worth
            driver_.wait(2);
            look("end");
            if (findInScene<CinemaView>()) driver_.tap(Vec2{});
        }
        if (findInScene<ui_settlement>()) {
            constexpr double untilGift = 9;
            driver_.wait(untilGift);
            const bool troop = driver_.find("txt_tap"); // it goes away wherever it is tapped
            if (troop || driver_.find("bg/bg/btn_close")) {
                look("gift");
                troop ? driver_.tap(Vec2{0, -250}) : driver_.tap("bg/bg/btn_close");
                driver_.wait(1);
            }
            look("result");
        }
        out_ << fmt::format("round {}: {}\n", round_, won_ ? "won" : "lost");
    }

private:
    // Whoever has fought for a city leaves the board at once, so what became of it is noted.
    bool isOver()
    {
        if (!board_.alive()) return true;
        round_ = board_->RoundCount();
        won_ = board_->mWon.value_or(false);
        return board_->isDecided();
    }

    void look(const std::string& what)
    {
        if (!folder_.empty()) driver_.savePicture(fmt::format("{}/{:03}_round{:02}_{}.png", folder_, ++pictures_, round_, what));
    }

    // What closes the banner of a round, in a mission or in a fight for a city.
    const char* bannersButton()
    {
        for (const char* button : {"turnpanel/btn_close", "Box_base/btn_close"})
            if (driver_.find(button)) return button;
        return nullptr;
    }

    // Reads and closes what has come up; false when there is nothing.
    bool answer()
    {
        if (driver_.find("AutoBtn")) {
            driver_.wait(1);
            driver_.tap("AutoBtn");
            driver_.wait(1);
            look("placed");
            if (driver_.find("Canvas/Confirm")) driver_.tap("Canvas/Confirm");
        } else if (const char* close = bannersButton()) {
            driver_.wait(.6);
            look("begins");
            driver_.tap(close);
            driver_.wait(2.5);
        } else if (findInScene<CinemaView>()) {
            driver_.wait(.6); // until the line is whole
            look("story");
            driver_.tap(Vec2{});
        } else if (isTaught())
            learn();
        else
            return false;
        return true;
    }

    [[nodiscard]] bool isTaught() const
    {
        return driver_.find("ui_teachTextPanel/Panel") ||
               std::ranges::any_of(board_->tiles(), [](const Tile& t) { return !TeachManager::canSelectedTile(*t); });
    }

    // Does what the tutorial asks for, one tap of it.
    void learn()
    {
        driver_.wait(1.5);
        look("lesson");
        const auto wanted = [](const Tile& t) { return TeachManager::canSelectedTile(*t); };
        const GuidView* light = findInScene<GuidView>();
        if (light && light->mTarget)
            driver_.tap(driver_.pointOn(*light->mTarget));
        else if (std::ranges::count_if(board_->tiles(), wanted) == 1)
            tap(*std::ranges::find_if(board_->tiles(), wanted));
        else
            driver_.tap(Vec2{}); // it has been read
    }

    // False: the battle is over.
    bool untilNextOrders()
    {
        constexpr double step = .1, patience = 90;
        constexpr double settles = .8; // until the view has come back from what an event showed
        bool shown = false;
        for (double waited = 0; waited < patience; waited += step) {
            if (isOver()) return false;
            if (answer())
                waited = 0, shown = true;
            else if ((!shown || waited >= settles) && board_->screen().isTouchEnable() && !board_->isAiContral() &&
                     board_->CurrentGameState() == gameState_runing)
                return true;
            driver_.wait(step);
        }
        look("stuck");
        throw DriverError("nothing goes on\n" + driver_.tree());
    }

    void tap(const Tile& tile)
    {
        MianCamera::mInstance->CameraMove(tile->node().position(), 0);
        driver_.wait(.05);
        const Vec2 at = Camera::main()->toPixels(tile->node().position().xy());
        const Widget* cover = Touches::widgetAt(at);
        if (cover && cover->node().path().find("/minmapPanel") != std::string::npos) { // its tab as well
            driver_.tap("minmapPanel/btn_close");
            driver_.wait(.7);
        }
        driver_.tap(driver_.look(Screen::toCanvas(at)));
        driver_.wait(.15);
    }

    void carryOut(const Player::Order& order)
    {
        const Unit unit = order.unit;
        const Tile from = unit->mBoardTileLogic;
        for (int i = 0; i < 3 && board_->mOrders.mCurSelectedTile && driver_.find("btn_back"); ++i) driver_.tap("btn_back");
        if (order.to == from && !order.target) return;
        tap(from);
        for (int i = 0; i < 3 && board_->mOrders.mCurSelectedTile != from; ++i) { // a lesson's last words were in the way
            driver_.wait(1);
            tap(from);
        }
        if (board_->mOrders.mCurSelectedTile != from) fail(order, "isn't chosen by a tap");
        if (order.to != from) tap(order.to);
        const auto done = [&] { return std::tuple(unit->mBoardTileLogic, unit->AttackNum(), unit->IsAttack()); };
        const auto before = done();
        tap(order.target ? order.target->mBoardTileLogic : order.to);
        if (!driver_.waitUntil([&] { return !unit.alive() || unit->falling() || done() != before; }, 8)) fail(order, "stays where it is");
    }

    [[noreturn]] void fail(const Player::Order& order, const std::string& what)
    {
        look("refused");
        throw DriverError(fmt::format("{} on {} {}, though ordered to {}{}", order.unit->ConfigData().mPrefabPath, order.unit->getTileId(),
                                      what, order.to->index(), order.target ? fmt::format(" against {}", order.target->getTileId()) : ""));
    }

    void endTurn()
    {
        look("ordered");
        driver_.tap("btn_next");
        driver_.wait(.6);
        if (driver_.find("btnok")) driver_.tap("btnok");
        if (driver_.waitUntil([&] { return isOver(); }, 2.5)) return;
        look("enemy");
        if (skips_ && driver_.find("btnskip")) driver_.tap("btnskip");
    }

    Driver& driver_;
    Handle<BoardLogic> board_;
    std::string folder_;
    bool skips_ = false;
    std::ostream& out_;
    int pictures_ = 0, round_ = 0;
    bool won_ = false;
};

// ---------------------------------------------------------------- from the table and back
bool isReached(Driver& driver, const char* what)
{
    try {
        return (void)driver.pointOn(what), true;
    } catch (const DriverError&) { // a story lies over it
        return false;
    }
}

// Its bar answers, or as much of it as a light leaves; it takes a moment to arrive.
bool atTheMap(Driver& driver)
{
    const auto answers = [&] { return isReached(driver, "ui_underPart/btn_1") || isReached(driver, "ui_underPart/btn_2"); };
    return activeScene() == "UIScene" && driver.find("ui_underPart") && driver.waitUntil(answers, 3);
}

// Taps what a light shows, as nothing else answers then. False where there is none.
bool obeyLight(Driver& driver)
{
    const GuidView* light = findInScene<GuidView>();
    if (!light || !light->mTarget) return false;
    try {
        driver.tap(driver.pointOn(*light->mTarget));
    } catch (const DriverError&) { // only to be read
        driver.tap(Vec2{});
    }
    return true;
}

// The first of them that a finger reaches: others may lie under a story.
bool tapOne(Driver& driver, std::initializer_list<const char*> buttons)
{
    for (const char* button : buttons) {
        if (!driver.find(button)) continue;
        try {
            return driver.tap(button), true;
        } catch (const DriverError&) {
        }
    }
    return false;
}

// Stories, adverts and questions that come up on the way are answered by whatever leads on. The clock on the wall counts: pictures are read
// beside the game, however fast that goes.
void goOn(Driver& driver, const std::function<bool()>& arrived, std::initializer_list<const char*> buttons)
{
    using Clock = std::chrono::steady_clock;
    for (const auto end = Clock::now() + std::chrono::minutes(2); Clock::now() < end;) {
        if (arrived()) return;
        if (!obeyLight(driver) && !tapOne(driver, buttons)) driver.tap(Vec2{});
        driver.wait(1);
    }
    throw DriverError("the way doesn't go on\n" + driver.tree());
}

bool isAtBoard() { return activeScene() == "GameScene"; }

// Whoever is rested and finds a place.
void chooseTroops(Driver& driver)
{
    const auto isFree = [](const TroopCard* card) {
        return std::ranges::none_of(std::array{"txt_in_recover", "txt_using", "img_slot"},
                                    [&](const char* sign) { return card->node().at(sign).shown(); });
    };
    for (const ArmySlot* slot : allInScene<ArmySlot>()) {
        const Node* list = slot->node().shown() ? driver.find("box_trooplList/Content") : nullptr; // each tap lays it out anew
        const auto cards = list ? list->allBelow<TroopCard>() : std::vector<TroopCard*>();
        if (const auto free = std::ranges::find_if(cards, isFree); free != cards.end()) driver.tap(driver.pointOn((*free)->node()));
    }
}

void playMission(Driver& driver, const std::string& rest, std::ostream& out)
{
    std::istringstream in(rest);
    int level = 0;
    in >> level;
    const Manner manner(in);
    const std::string mark = "level" + std::to_string(level);
    if (activeScene() != "UIScene") loadScene("UIScene");
    const auto there = [&] { return atTheMap(driver); };
    goOn(driver, there, {"btn_finish", "battleModeTipPanel/btn_exit", "btn_close"});
    driver.wait(2);
    while (!driver.find(mark) && driver.find("left")) driver.tap("left"), driver.wait(1);
    while (!driver.find(mark) && driver.find("right")) driver.tap("right"), driver.wait(1);
    driver.tap(mark);
    driver.wait(2.5);
    chooseTroops(driver);
    driver.tap("btn_start");
    goOn(driver, isAtBoard, {"btnok"});
    Leader(driver, manner.pictures, manner.skips, out).lead(mostRounds);
    goOn(driver, there, {"ui_back", "btn_finish", "battleModeTipPanel/btn_exit", "btn_close"});
}

void lead(Driver& driver, const std::string& rest, std::ostream& out)
{
    std::istringstream in(rest);
    int rounds = 1;
    in >> rounds;
    const Manner manner(in);
    if (!isAtBoard() && driver.waitUntil([] { return findInScene<LoadingView>() != nullptr; }, 3)) goOn(driver, isAtBoard, {});
    Leader(driver, manner.pictures, manner.skips, out).lead(rounds);
}

// Everything twice, for as long as it is lit.
void tapInHaste(Driver& driver)
{
    constexpr double again = .15;
    const Handle<Node> target = findInScene<GuidView>()->mTarget;
    for (int most = 40; target && findInScene<GuidView>() && findInScene<GuidView>()->mTarget == target && most > 0; --most) {
        const Vec2 there = screenArea(*target).centre();
        for (int tap = 0; tap < 2; ++tap) driver.tap(there), driver.wait(again);
    }
}

// Taps what a light shows, until none is left.
void follow(Driver& driver, const std::string& rest, std::ostream&)
{
    constexpr int most = 60;
    constexpr double patience = 3;
    std::istringstream in(rest);
    const Manner manner(in);
    const auto isLed = [] { return findInScene<GuidView>() && findInScene<GuidView>()->mTarget; };
    for (int i = 0; i < most; ++i) {
        if (!manner.hasty) driver.wait(patience); // it closes in on what it shows
        const bool led = driver.waitUntil(isLed, manner.hasty ? patience : 0);
        if (!manner.pictures.empty()) driver.savePicture(fmt::format("{}_{:02}.png", manner.pictures, i));
        if (!led) return;
        manner.hasty ? tapInHaste(driver) : void(obeyLight(driver));
    }
    throw DriverError("the lights don't end");
}
}

Manner::Manner(std::istream& words)
{
    for (std::string word; words >> word;)
        if (word == "skip")
            skips = true;
        else if (word == "board")
            onBoard = true;
        else if (word == "hasty")
            hasty = true;
        else
            pictures = word;
}

void leadBattle(Driver& driver, bool skips, std::ostream& out)
{
    goOn(driver, isAtBoard, {});
    Leader(driver, "", skips, out).lead(mostRounds);
}

void addLead()
{
    engine::addCommand("lead", lead);
    engine::addCommand("mission", playMission);
    engine::addCommand("follow", follow);
    engine::addCommand("obey", [](Driver&, const std::string&, std::ostream&) { Player::obeys = true; });
}
