#pragma once
// A battle as people write it, content/levels/battles/NAME.xml, becomes what the game reads. content/levels/README.md explains the text.
#include "board/battle_records.h"
#include "data/game_config_data.h"
#include "ground.h"
#include "said.h"

#include <map>
#include <set>

// The text as one difficulty has it, or one side of a fight for a city: of values between "|" the one that is meant, without what
// is not `on` then.
struct Variant {
    Variant(std::string file, std::string text, const std::string& wanted, const std::vector<std::string>& all);
    XmlFile file;
    std::set<char> elsewhere; // signs that other variants use
};

class LevelText {
public:
    // Throws BadResource with the line of the text. A battlefield belongs to no mission.
    LevelText(const Variant& text, const Ground& ground, const LevelData* mission);

    LevelFile level;

private:
    struct Sign { // what it stands for on the board, row by row
        std::vector<int> tiles, guids;
    };
    struct Pile { // places in level.pieces, or -1
        int top = -1, under = -1;
    };

    void readHead();
    void readBoard();
    void readRow(const std::string& line, int row, int number);
    std::set<int> namedPlaces() const;
    void layGround();
    void readPieces();
    void readPlace(const Row& row, Sign& sign);
    void readUnit(const Row& row, Sign& sign);
    void readTasks();
    void readEvents();
    void readTeach();

    LevelPiece& put(int type, int tile);
    void putAll(const std::string& template_, const std::vector<int>& tiles);
    [[nodiscard]] std::string refusal(const PiecesConfig& config, int tile) const; // why it can't stand there; "" if it can
    void own(const Row& row, LevelPiece& piece, const Said& said) const;
    [[nodiscard]] ProductRecord products(const Row& row, const LevelPiece& piece, const Said& said) const;

    [[nodiscard]] const Sign& sign(const Row& row, char c) const;
    [[nodiscard]] std::vector<int> tiles(const Row& row, const std::string& signs) const;
    [[nodiscard]] std::vector<int> guids(const Row& row, const std::string& signs) const;
    [[nodiscard]] int cinema(const Row& row, int number) const;
    void addAction(const Row& row, std::vector<GameEventRecord>& actions) const;
    [[nodiscard]] int owner(const Row& row, int country) const; // who has to take part
    [[nodiscard]] GameEventRecord order(const Row& row, const Said& said) const;
    [[nodiscard]] GameEventRecord arrival(const Row& row, const Said& said, int tile) const;

    const Variant& text_;
    const Ground& ground_;
    const LevelData* mission_;
    Row root_;
    std::map<char, Sign> signs_;
    std::map<int, Pile> piles_;
};

template<class F> void eachElement(const Row& above, F use)
{
    for (const pugi::xml_node element : above.element.children())
        if (element.type() == pugi::node_element) use(Row{above.file, element});
}
