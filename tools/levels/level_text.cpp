/*
 * Turns the XML text of a battle and its ground into the LevelFile that the game reads. A Variant
 * first narrows the text to one choice; the constructor of LevelText then runs its readers over it
 * in a fixed order. The board gives each sign its tiles in signs_, put() lays pieces and keeps in
 * piles_ what is on a tile, and the elements of the text then give those signs owners or further
 * pieces. Other elements look the same signs up through tiles() and guids(). Text that breaks a
 * rule ends in an exception.
 */
#include "level_text.h"

#include "foundation/text.h"
#include "names.h"

#include <fmt/ranges.h>

using C = GameConfigData;

// ---------------------------------------------------------------- one variant of the text
Variant::Variant(std::string name, std::string text, const std::string& wanted, const std::vector<std::string>& all) :
    file(std::move(name), std::move(text))
{
    // The position of wanted in all also picks the value between the bars, so wanted has to be one
    // of all.
    const auto place = std::size_t(std::ranges::find(all, wanted) - all.begin());
    std::vector<pugi::xml_node> gone;
    const auto choose = [&](auto& self, pugi::xml_node element) -> void {
        if (const auto on = element.attribute("on")) {
            const auto names = engine::words(on.value());
            // Names are checked before the element can be dropped, so a misspelt one fails in
            // every variant, not just in one that keeps the element.
            for (const std::string& n : names)
                if (std::ranges::find(all, n) == all.end())
                    file.fail(element, fmt::format("on=\"{}\": there are {}", n, fmt::join(all, ", ")));
            // Only noted here and removed after the walk, for the caller is still iterating over
            // the siblings. Its children are not visited, so nothing below a dropped element is
            // checked.
            if (std::ranges::find(names, wanted) == names.end()) return gone.push_back(element);
            element.remove_attribute(on);
        }
        std::vector<pugi::xml_attribute> lacking;
        for (pugi::xml_attribute a : element.attributes()) {
            // With three variants, "4|6|9" becomes "6" for the second, and a value without a bar
            // holds for all. Any other number of parts is an error.
            const auto parts = engine::split(a.value(), '|');
            if (parts.size() == 1) continue;
            if (parts.size() != all.size()) file.fail(element, fmt::format("{}=\"{}\" needs {} values", a.name(), a.value(), all.size()));
            a.set_value(fmt::format("{}", fmt::join(engine::words(parts[place]), " ")).c_str());
            // A blank part means that this variant lacks the attribute. It goes after the loop,
            // since removing it here would break the iteration.
            if (!*a.value()) lacking.push_back(a);
        }
        for (const pugi::xml_attribute a : lacking) element.remove_attribute(a);
        for (const pugi::xml_node child : element.children()) self(self, child);
    };
    choose(choose, file.root());
    for (pugi::xml_node element : gone) {
        // Its sign may still stand on the board, and readPieces() must not take it for a forgotten
        // one.
        elsewhere.insert(*element.attribute("sign").value());
        element.parent().remove_child(element);
    }
}

LevelText::LevelText(const Variant& text, const Ground& ground, const LevelData* mission) :
    text_(text), ground_(ground), mission_(mission), root_{text.file, text.file.root()}
{
    // The order counts: own() needs the countries of readHead(), layGround() the signs of
    // readBoard(), and units can be tested against the ground only once it lies. guids() finds
    // nothing before readPieces() has run.
    readHead();
    readBoard();
    layGround();
    readPieces();
    readTasks();
    readEvents();
    readTeach();
}

// ---------------------------------------------------------------- sides and means
void LevelText::readHead()
{
    struct Head {
        std::vector<std::vector<int>> sides;
        std::vector<int> balance{0, 0};
    } head;
    const auto sides = [](std::vector<std::vector<int>>& all, const Cell& cell) {
        eachPart(cell.text, ',', [&](std::string_view side) {
            all.emplace_back();
            for (const std::string& name : engine::words(side)) names::country(all.back().emplace_back(), cell.part(name));
        });
    };
    (void)kindOf(root_, kinds::root);
    fill(head, root_, {{"sides", &Head::sides, sides}, {"balance?", &Head::balance}});
    fill(level, root_,
         {{"money?", &LevelFile::m_initGold},
          {"wood?", &LevelFile::m_initOil},
          {"iron?", &LevelFile::m_initSteel},
          {"technologies?", &LevelFile::m_enemyTech, names::sciences}});
    if (head.sides.size() < 2 || head.balance.size() != 2) root_.fail("needs two sides, and two numbers for \"balance\"");
    // mCountries and mCountrySide run in parallel, so a country's place in one gives its side in
    // the other. "austria russia, france" gives sides 0, 0, 1, and the very first country is the
    // player's.
    for (std::size_t side = 0; side < head.sides.size(); ++side)
        for (const int country : head.sides[side]) level.mCountries.push_back(country), level.mCountrySide.push_back(int(side));
    level.m_CurrentPlayerCountry = level.mCountries.at(0);
    level.mAiChangeVal = head.balance[0], level.mAiChangeRange = head.balance[1];
    // Mission 12 would start with entry 120; if the table has none, the index keeps its default.
    if (mission_ && C::mCiname.contains(mission_->mId * 10)) level.m_startGameCinemaIdx = mission_->mId * 10;
}

// ---------------------------------------------------------------- the board
void LevelText::readBoard()
{
    const pugi::xml_node board = root_.element.child("board");
    if (!board) root_.fail("has no <board>");
    // number follows each line of the text, blank ones too, so that errors point to the right
    // line; row counts just the lines with words.
    int number = text_.file.line(board), row = 0;
    for (const std::string& line : engine::split(board.child_value(), '\n')) {
        if (!engine::words(line).empty()) readRow(line, row++, number);
        ++number;
    }
    if (row != ground_.height()) text_.file.fail(board, fmt::format("has {} rows, its ground {}", row, ground_.height()));
}

void LevelText::readRow(const std::string& line, int row, int number)
{
    const auto fail = [&](const std::string& what) { throw BadResource(fmt::format("{}:{}: {}", text_.file.name(), number, what)); };
    // A tile is row * 1000 + column, both from 0: the third word of the second row is tile 1002,
    // which messages call row 2, column 3. A row must therefore stay within 1000 columns.
    int tile = row * 1000;
    for (const std::string& word : engine::words(line)) {
        const char ground = ground_.at(tile);
        if (!ground) fail("this row is longer than that of its ground");
        if (word[0] != ground) fail(fmt::format("\"{}\": the ground has \"{}\" here", word, ground));
        // The first letter repeats the ground, each further one is a sign: "fAb" is a forest tile
        // with the signs A and b. Tiles are added row by row, an order that the guids keep too.
        for (const char c : word.substr(1)) signs_[c].tiles.push_back(tile);
        ++tile;
    }
    if (ground_.at(tile)) fail("this row is shorter than that of its ground");
}

// ---------------------------------------------------------------- what lies there
LevelPiece& LevelText::put(int type, int tile)
{
    // The guid is the index plus 1, by which Rules::piece() finds a piece again, so pieces may be
    // added but not removed or moved. The returned reference holds only until the next put().
    const int place = int(level.pieces.size());
    LevelPiece& piece = level.pieces.emplace_back();
    piece.type = type, piece.tile = tile, piece.piece.guid = place + 1;
    const PiecesConfig& config = C::mPiecesConfig.at(type);
    if (C::isPieceTypeOf(piece_lei, config)) return piece;
    Pile& pile = piles_[tile];
    // Only the upper two are remembered: after a town and then a unit, under is the town and top
    // the unit.
    pile.under = pile.top;
    pile.top = place;
    if (pile.under >= 0 && config.mType != pieces_troop) level.pieces[std::size_t(pile.under)].layer = 2; // a mark covers nothing
    return piece;
}

void LevelText::putAll(const std::string& template_, const std::vector<int>& tiles)
{
    for (const auto& [id, config] : C::mPiecesConfig)
        if (config.mPrefabPath == template_)
            for (const int tile : tiles) put(id, tile);
}

std::set<int> LevelText::namedPlaces() const
{
    std::set<int> named;
    for (const pugi::xml_node place : root_.element.children("place"))
        if (const auto found = signs_.find(*place.attribute("sign").value()); found != signs_.end())
            named.insert(found->second.tiles.begin(), found->second.tiles.end());
    return named;
}

// A fight for a city is about a few places: those that its text doesn't name are left out.
void LevelText::layGround()
{
    static const std::map<char, std::string> templates{
        {'f', "forest"},  {'h', "hill"},    {'m', "mountain"}, {'d', "desert"},  {'s', "snow"},     {'~', "sea"},  {'i', "ice"},
        {'=', "river"},   {'-', "road"},    {'#', "bridge"},   {':', "ford"},    {'V', "village"},  {'T', "town"}, {'K', "city"},
        {'C', "capital"}, {'H', "harbour"}, {'D', "depot"},    {'S', "sawmill"}, {'I', "ironworks"}};
    // Capital letters are the places that a battlefield can leave out; other ground is laid either
    // way. A letter without a template leaves its tile empty, which refusal() takes for open land.
    const std::set<int> named = namedPlaces();
    for (int row = 0; row < ground_.height(); ++row)
        for (int tile = row * 1000; ground_.at(tile); ++tile)
            if (const auto found = templates.find(ground_.at(tile)); found != templates.end())
                if (mission_ || !std::isupper(ground_.at(tile)) || named.contains(tile)) putAll(found->second, {tile});
}

void LevelText::readPieces()
{
    constexpr std::array marks{"troop_0", "troop_1", "fort_0", "fort_1", "defenseForce_0", "defenseForce_1"};
    std::set<char> known;
    eachElement(root_, [&](const Row& row) {
        const char c = *row.element.attribute("sign").value();
        if (!c) return;
        const int kind = kindOf(row, kinds::onBoard);
        if (!known.insert(c).second) row.fail("has a sign that another one has");
        if (!signs_.contains(c)) row.fail("has a sign that the board lacks");
        if (kind == 0) readPlace(row, signs_[c]);
        if (kind == 2) readUnit(row, signs_[c]);
        // The kinds from 3 on have to follow the order of marks: 3 is troop_0, 8 is
        // defenseForce_1, and a higher one throws.
        if (kind > 2) putAll(std::string("p_mark_") + marks.at(std::size_t(kind - 3)), signs_[c].tiles);
    });
    for (const auto& [c, sign] : signs_)
        if (!known.contains(c) && !text_.elsewhere.contains(c)) root_.fail(fmt::format("does not tell what \"{}\" on its board is", c));
}

void LevelText::readPlace(const Row& row, Sign& sign)
{
    const Said said = read(row);
    for (const int tile : sign.tiles) {
        // A unit or mark read earlier may already lie on the place; then the place is the one
        // under it, otherwise it is on top.
        const Pile pile = piles_[tile];
        LevelPiece* piece = pile.top < 0 ? nullptr : &level.pieces[std::size_t(pile.under < 0 ? pile.top : pile.under)];
        if (!piece || !C::isPieceTypeOf(pieces_type_building, C::mPiecesConfig.at(piece->type)))
            row.fail(fmt::format("finds no place in row {}, column {}", tile / 1000 + 1, tile % 1000 + 1));
        // -2 stands for an owner not given. Ownership comes before products(), which checks the
        // list of the piece's country.
        if (said.owner != -2) own(row, *piece, said);
        if (said.raises) piece->piece.product = products(row, *piece, said);
        sign.guids.push_back(piece->piece.guid);
    }
}

void LevelText::readUnit(const Row& row, Sign& sign)
{
    const Said said = read(row);
    for (const int tile : sign.tiles) {
        // Asked before put(), which would change the pile that the answer rests on.
        if (const std::string why = refusal(C::mPiecesConfig.at(said.is), tile); !why.empty())
            row.fail(fmt::format("can't stand in row {}, column {}: {}", tile / 1000 + 1, tile % 1000 + 1, why));
        LevelPiece& piece = put(said.is, tile);
        own(row, piece, said);
        sign.guids.push_back(piece.piece.guid);
    }
}

std::string LevelText::refusal(const PiecesConfig& config, int tile) const
{
    const auto pile = piles_.find(tile);
    const bool ship = C::isPieceTypeOf(pieces_type_navy, config);
    // No entry means open land, closed to ships alone. Further down, two pieces fill a tile, and
    // so does a single one whose move cost is 1000 or more.
    if (pile == piles_.end()) return ship ? "a ship needs water" : "";
    const PiecesConfig& ground = C::mPiecesConfig.at(level.pieces[std::size_t(pile->second.top)].type);
    if (pile->second.under >= 0 || ground.mCostMove >= 1000) return "somebody else does";
    const auto& limits = config.m_moveLimit;
    if (std::ranges::find(limits, ground.mType) != limits.end()) return "it can't enter such ground";
    return ship && ground.mType != pieces_haiyang && ground.mType != piece_chuanwu ? "a ship needs water" : "";
}

void LevelText::own(const Row& row, LevelPiece& piece, const Said& said) const
{
    const PiecesConfig& config = C::mPiecesConfig.at(piece.type);
    LevelPieceRecord& record = piece.piece;
    // A unit without a given owner falls back on the country in its config, which must take part
    // too.
    record.country = said.owner == -2 ? config.m_country : said.owner;
    const auto place = std::size_t(std::ranges::find(level.mCountries, record.country) - level.mCountries.begin());
    if (place == level.mCountries.size()) row.fail("needs an owner who takes part in the battle");
    record.camp = level.mCountrySide[place];
    record.isPlayerAi = said.computer;
    record.aiName = said.ai.empty() ? config.mAiName : said.ai;
    record.generalId = said.general, record.generalLevel = said.level;
    record.rank = said.rank;
}

// Whoever holds it goes on with the same list of his own country; who fights for a city is not known here.
ProductRecord LevelText::products(const Row& row, const LevelPiece& piece, const Said& said) const
{
    ProductRecord record;
    record.mRoundDelta = said.every;
    const pieces_type type = C::mPiecesConfig.at(piece.type).mType;
    std::vector<int> countries = level.mCountries;
    if (!mission_)
        for (const auto& [country, lists] : C::mProductConfig)
            if (std::ranges::find(countries, country) == countries.end()) countries.push_back(country);
    for (const int country : countries) {
        const auto* lists = C::mProductConfig.find(country);
        const ProductConfig* list = lists ? lists->find(said.raises) : nullptr;
        // A country whose list is missing or doesn't suit this type is skipped, except for the
        // present owner, for whom it is an error.
        if (list && list->productList.contains(type))
            record.mCountryProudctId.push_back({country, said.raises});
        else if (country == piece.piece.country)
            row.fail(fmt::format("has raises=\"{}\", for which product.xml has no list here", said.raises));
    }
    return record;
}

// ---------------------------------------------------------------- signs in other elements
const LevelText::Sign& LevelText::sign(const Row& row, char c) const
{
    const auto found = signs_.find(c);
    if (found == signs_.end()) row.fail(fmt::format("names \"{}\", which the board lacks", c));
    return found->second;
}

std::vector<int> LevelText::tiles(const Row& row, const std::string& signs) const
{
    std::vector<int> found;
    for (const char c : signs)
        for (const int tile : sign(row, c).tiles) found.push_back(tile);
    return found;
}

std::vector<int> LevelText::guids(const Row& row, const std::string& signs) const
{
    std::vector<int> found;
    for (const char c : signs) {
        // Signs of marks have tiles but no guids, as do those of dropped elements.
        if (sign(row, c).guids.empty()) row.fail(fmt::format("names \"{}\", which is no piece", c));
        for (const int guid : sign(row, c).guids) found.push_back(guid);
    }
    return found;
}
