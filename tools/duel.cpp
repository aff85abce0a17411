// Balance of the tables, by the game's own formulas. Reads the sources in content/; run it in the project's folder.
//   duel            branch against branch: how often the row wins, and after how many attacks
//   duel 104 304    two unit types in detail, 1000 fights
//   duel money      what the missions pay, and what it buys
#include "data/kinds.h"
#include "engine/scene/parse.h"
#include "engine/scene/xml.h"
#include "units/combat_formulas.h"

#include <algorithm>
#include <fmt/format.h>
#include <fstream>
#include <map>
#include <sstream>

namespace {

using namespace zem::Common;
using engine::XmlFile;

constexpr int tileCost = 15, startDistance = 4, mostTurns = 40;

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
    for (const auto& part : engine::split(text, ','))
        if (int n = 0; engine::parse(part, n)) list.push_back(n);
    return list;
}

struct Skill {
    int attribute, valueType, camp;
    float value;
    std::vector<int> triggers, pieces;
};

struct Type {
    std::string name, branch;
    float hp, damage, defense;
    int type, row, tiles, range, nearest;
    std::vector<Skill> skills;
    [[nodiscard]] bool is(const char* b) const { return branch == b; }
};

struct Tables {
    std::map<int, Type> units;
    std::vector<float> counters;
    int count = 0;
};

std::map<int, Skill> readSkills()
{
    std::map<int, Skill> skills;
    const XmlFile file = table("tables/passiveSkill");
    for (auto row : file.root().children("Item"))
        skills[row.attribute("id").as_int()] = {row.attribute("attibute").as_int(),        row.attribute("valuetype").as_int(),
                                                row.attribute("affectCamp").as_int(),      row.attribute("baseValue").as_float(),
                                                numbers(row.attribute("trigger").value()), numbers(row.attribute("pieces").value())};
    return skills;
}

Tables readTables()
{
    Tables t;
    std::map<int, std::pair<int, int>> tree; // parent and counter row of each type
    const XmlFile types = table("tables/TypeGroup"), pieces = table("tables/pieces"), names = table("texts/en/pieces"),
                  counters = table("tables/ai/counters");
    for (auto row : types.root().children("item"))
        tree[row.attribute("id").as_int()] = {row.attribute("previous").as_int(), row.attribute("suppressIdx").as_int()};
    for (auto row : counters.root().children("row")) {
        std::istringstream hits(row.attribute("hits").value());
        for (float factor; hits >> factor;) t.counters.push_back(factor);
        t.count++;
    }
    const std::map<int, const char*> branches{{4, "infantry"}, {5, "cavalry"}, {6, "artillery"}, {3, "ship"}};
    const auto skills = readSkills();
    for (auto row : pieces.root().children("Item")) {
        const int type = row.attribute("Type").as_int(), id = row.attribute("id").as_int();
        if (row.attribute("Damage").as_int() == 0) continue;
        const auto branch = branches.find(tree[type].first);
        Type u{names.root().find_child_by_attribute("Item", "id", row.attribute("id").value()).attribute("name").value(),
               branch == branches.end() ? "building" : branch->second,
               row.attribute("HP").as_float(),
               row.attribute("Damage").as_float(),
               row.attribute("Defense").as_float(),
               type,
               tree[type].second,
               row.attribute("MoveDistance").as_int() / tileCost,
               row.attribute("AttackDistance").as_int(),
               row.attribute("minAtkDis").as_int(),
               {}};
        for (int skill : numbers(row.attribute("skill").value())) u.skills.push_back(skills.at(skill));
        t.units.emplace(id, std::move(u));
    }
    return t;
}

struct Fighter {
    const Type* type;
    float hp;
    int morale = 100;
    explicit Fighter(const Type& t) : type(&t), hp(t.hp) {}
};

enum Moment { always = -1, attacking = 0, attacked = 9, strikingBack = 13 };

// A skill value as the game looks it up, for the conditions that a duel knows.
float skill(const Fighter& owner, const Fighter& other, attribute_type attribute, int valueType, Moment moment, int camp)
{
    float sum = 0;
    for (const Skill& s : owner.type->skills) {
        if (s.attribute != attribute || s.valueType != valueType || s.camp != camp) continue;
        auto holds = [&](int trigger) {
            return trigger == moment || (trigger == 30 && moment == attacking) || (trigger == 26 && other.hp < other.type->hp / 2);
        };
        if (!std::ranges::all_of(s.triggers, holds)) continue;
        auto fits = [&](int piece) { return piece == owner.type->type || piece == other.type->type; };
        if (s.pieces.empty() || std::ranges::any_of(s.pieces, fits)) sum += valueType ? s.value / 100 : s.value;
    }
    return sum;
}

void strike(const Tables& t, const Fighter& a, Fighter& d, Moment moment, int charge, engine::Random& random)
{
    using namespace zem::combat;
    const float attackSkills = skill(a, d, attribute_type_atk, 1, always, 3) + skill(a, d, attribute_type_atk, 1, moment, 3);
    const Attack attack{.base = getAttackBase({.damage = a.type->damage,
                                               .chargedTiles = a.type->is("cavalry") ? charge : 0,
                                               .rushScale = skill(a, d, attribute_type_rushScale, 1, attacking, 3)}),
                        .skills = attackSkills,
                        .counter = getSuppressData(t.counters, t.count, a.type->row, d.type->row),
                        .health = a.hp / a.type->hp};
    const int defense =
        getDefense({.base = getDefenseBase({.defense = d.type->defense, .skills = skill(d, a, attribute_type_def, 0, always, 3)}),
                    .bonus = skill(a, d, attribute_type_def, 1, attacking, 1)});
    const float critical = getCriticalRate({.morale = a.morale, .skills = skill(a, d, attribute_type_critical, 0, always, 3)});
    const Damage hit = getDamage({.attack = getAttack(attack),
                                  .defense = defense,
                                  .targetMorale = d.morale,
                                  .criticalRate = critical,
                                  .number = skill(a, d, attribute_type_damage, 0, attacking, 3),
                                  .targetNumber = skill(d, a, attribute_type_damage, 0, attacked, 3),
                                  .gunAtBuilding = d.type->is("building") && (a.type->is("artillery") || a.type->is("ship"))},
                                 random);
    d.hp -= hit.value;
    if (d.type->tiles > 0)
        d.morale = std::clamp(d.morale - static_cast<int>(hit.value / d.type->hp * 150) +
                                  static_cast<int>(skill(a, d, attribute_type_shiqi, 0, attacking, 1)),
                              static_cast<int>(skill(d, a, attribute_type_Shiqi_LowerLimit, 0, always, 3)), 200);
}

bool answers(const Fighter& d, int distance)
{
    return d.hp > 0 && d.morale > 0 && !d.type->is("artillery") && distance <= d.type->range && distance >= d.type->nearest;
}

// One turn of `a`: comes closer, keeps its distance if it shoots farther, and attacks. Guns let quicker enemies come.
// Returns whether it attacked.
bool turn(const Tables& t, Fighter& a, Fighter& d, int& distance, engine::Random& random)
{
    const bool gun = a.type->is("artillery");
    const int wanted = a.type->range, before = distance;
    const bool waits = gun && (d.type->tiles > a.type->tiles || (distance <= wanted && distance >= a.type->nearest));
    if (!waits) distance += std::clamp(wanted - distance, -a.type->tiles, a.type->tiles);
    if (distance > a.type->range || distance < a.type->nearest || (gun && distance != before)) return false;
    strike(t, a, d, attacking, std::max(0, before - distance), random);
    if (answers(d, distance)) strike(t, d, a, strikingBack, 0, random);
    return true;
}

struct Outcome {
    double wins = 0, attacks = 0, left = 0; // of the first one: share won, attacks of both until the end, HP left when it won
};

Outcome fight(const Tables& t, const Type& first, const Type& second, int fights)
{
    engine::Random random(1805);
    Outcome o;
    for (int i = 0; i < fights; i++) {
        Fighter a(first), b(second);
        int attacks = 0, distance = startDistance;
        for (int n = i % 2; n < mostTurns && a.hp > 0 && b.hp > 0; n++)
            attacks += n % 2 ? turn(t, b, a, distance, random) : turn(t, a, b, distance, random);
        o.wins += a.hp > 0 && b.hp <= 0 ? 1 : a.hp > 0 && b.hp > 0 ? 0.5 : 0;
        o.attacks += attacks;
        if (a.hp > 0 && b.hp <= 0) o.left += a.hp / a.type->hp;
    }
    o.left /= std::max(o.wins, 1.0);
    o.wins /= fights, o.attacks /= fights;
    return o;
}

void compare(const Tables& t, const std::vector<int>& ids)
{
    fmt::print("{:24}", "row wins %, attacks");
    for (int id : ids) fmt::print("{:>11}", t.units.at(id).name.substr(0, 10));
    for (int a : ids) {
        fmt::print("\n{:4} {:19}", a, t.units.at(a).name);
        for (int b : ids) {
            const Outcome o = fight(t, t.units.at(a), t.units.at(b), 400);
            fmt::print("{:7.0f} {:3.1f}", o.wins * 100, o.attacks);
        }
    }
    fmt::print("\n\n");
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
    const Tables t = readTables();
    if (argc > 2) {
        std::vector<int> ids;
        for (int i = 1; i < argc; i++) ids.push_back(std::atoi(argv[i]));
        return compare(t, ids), 0;
    }
    compare(t, {104, 102, 105, 107, 108, 109, 110, 113, 115, 116}); // by land
    compare(t, {104, 204, 304, 404, 504, 604, 10001, 10801});       // the line of each nation
    compare(t, {106, 206, 306, 406, 505, 603});
    compare(t, {114, 117, 119, 115, 1011, 1012, 1013}); // at sea and at the walls
}
