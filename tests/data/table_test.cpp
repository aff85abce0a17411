#include "data/table.h"
#include "package.h"

#include <gtest/gtest.h>

namespace {
struct Sample {
    int id = 0;
    float part = 0, count = 0;
    bool flag = false;
    std::vector<int> list, perhaps{7};
    std::vector<std::string> names;
    std::array<int, 3> three{9, 9, 9};
    std::vector<int> two;
    int set = 0, byte = 0;
    engine::OrderedMap<int, int> pairs;
    engine::OrderedMap<int, bool> marks;
    engine::Vec3 camera;
};
const Columns<Sample> columns{{"id", &Sample::id},
                              {"part?", &Sample::part},
                              {"count?", &Sample::count, whole},
                              {"flag?", &Sample::flag},
                              {"list?", &Sample::list},
                              {"perhaps?", &Sample::perhaps, unless("null", "")},
                              {"names?", &Sample::names, parts('/')},
                              {"three?", &Sample::three},
                              {"two?", &Sample::two, first(2)},
                              {"set?", &Sample::set, bits('|')},
                              {"byte?", &Sample::byte, within(0, 31)},
                              {"pairs?", &Sample::pairs},
                              {"marks?", &Sample::marks},
                              {"camera?", &Sample::camera}};

engine::OrderedMap<int, Sample> readSamples(const std::string& rows)
{
    const Package package{{"xmlData/samples.xml", "<Samples>\n" + rows + "</Samples>"}};
    engine::OrderedMap<int, Sample> samples;
    readTable(samples, &Sample::id, neutral("samples"), "Samples", "Item", columns);
    return samples;
}
Sample readOne(const std::string& attributes) { return readSamples("<Item id=\"1\" " + attributes + "/>").at(1); }
}

TEST(Table, ReadsEachKindOfValue)
{
    EXPECT_EQ(readOne("part=' -1.5e1 '").part, -15);
    EXPECT_EQ(readOne("count='+12'").count, 12);
    EXPECT_TRUE(readOne("flag='1'").flag);
    EXPECT_FALSE(readOne("flag='2'").flag);
    EXPECT_EQ(readOne("list='3, 5,-1'").list, (std::vector{3, 5, -1}));
    EXPECT_EQ(readOne("names='a//b'").names, (std::vector<std::string>{"a", "", "b"}));
    EXPECT_EQ(readOne("names=''").names, std::vector<std::string>{""});
    EXPECT_EQ(readOne("three='1,2'").three, (std::array{1, 2, 9}));
    EXPECT_EQ(readOne("two='2.9,-0.5,x'").two, (std::vector{2, 0}));
    const auto marks = readOne("marks='2,-1;3,0,9'").marks;
    EXPECT_TRUE(marks.size() == 2 && !marks.at(2) && marks.at(3));
    EXPECT_EQ(readOne("camera='12.5,3'").camera, engine::Vec3(12.5, 3, -10));
}

TEST(Table, ReadsAbsentValuesAndBitSets)
{
    for (const char* none : {"", "perhaps=''", "perhaps='null'"}) EXPECT_EQ(readOne(none).perhaps, std::vector{7}) << none;
    EXPECT_EQ(readOne("perhaps='4'").perhaps, std::vector{4});
    const std::pair<const char*, int> sets[] = {{"0|3|8", 265}, {"-1", 0}, {"", 0}, {"35", 8}, {"31", INT32_MIN}};
    for (const auto& [text, set] : sets) EXPECT_EQ(readOne(fmt::format("set='{}'", text)).set, set) << text;
}

TEST(Table, SaysWhatIsWrongAndWhere)
{
    const std::pair<const char*, const char*> faults[] = {
        {"<Item part='1'/>", "xmlData/samples:2: <Item> lacks \"id\""},
        {"<Item id='1'/>\n<Item id='1'/>", "xmlData/samples:3: <Item id=\"1\"> has an id that an earlier row has"},
        {"<Item id='1.5'/>", "has id=\"1.5\", which must be a whole number"},
        {"<Item id='99999999999'/>", "must be a whole number"},
        {"<Item id='1' part='1,5'/>", "has part=\"1,5\", which must be a number"},
        {"<Item id='1' count='1.5'/>", "must be a whole number"},
        {"<Item id='1' list='1,,2'/>", "has list=\"1,,2\" with \"\", which must be a whole number"},
        {"<Item id='1' list=''/>", "has list=\"\", which must be a whole number"},
        {"<Item id='1' three='1,2,3,4'/>", "must be at most 3 values"},
        {"<Item id='1' two='1'/>", "must be at least 2 numbers"},
        {"<Item id='1' byte='32'/>", "must be a whole number from 0 to 31"},
        {"<Item id='1' pairs='1,2;3'/>", "with \"3\", which must be two numbers with \",\" between them"},
        {"<Item id='1' pairs=''/>", "must be two numbers"},
        {"<Item id='1' pairs='1,2;1,3'/>", "must be without a second value for 1"},
        {"<Item id='1'>", "xmlData/samples:2: "}};
    for (const auto& [rows, complaint] : faults) {
        try {
            readSamples(rows);
            ADD_FAILURE() << rows << " was read";
        } catch (const engine::BadResource& fault) {
            EXPECT_NE(std::string(fault.what()).find(complaint), std::string::npos) << fault.what() << "\nlacks " << complaint;
        }
    }
}
