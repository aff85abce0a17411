#include "data/ai_datas.h"
#include "data/game_xml_loader.h"
#include "folders.h"
#include "foundation/text.h"
#include "levels/level_text.h"
#include "levels/rules.h"

#include <gtest/gtest.h>

namespace {
// A river with a bridge between the sides, and a lake.
const std::string ground = R"(<ground climate="winter" buildings="east">
- . = . V
 . - # T
. . = ~ f
</ground>)";

const std::string text = R"(<level name="Level_0_0" ground="small" sides="france, austria russia" money="10|20|30" balance="1,2">
<board>
-*  .   =   .e  Vv
  .g  -a  #   Tt
.   .b  =   ~   fu
</board>
<troops sign="*"/>
<unit sign="g" is="france_grenadier" on="easy normal"/>
<unit sign="a" is="france_line"/>
<unit sign="b" is="france_light" on="hard"/>
<unit sign="u" is="austria_line|russia_line|russia_guard" rank="0|1|2"/>
<place sign="t" owner="austria" raises="1" every="3"/>
<place sign="v"/>
<spot sign="e"/>
<tasks><occupyTargets targets="t" rounds="9"/></tasks>
<sideTasks><StandOn at="v"/><KillTargetInTurn targets="u" rounds="8"/></sideTasks>
<events><roundNum round="3"><AddTroop is="austria_hussar" general="alvinczi" at="ev" from="v"/><Cinema number="1"/></roundNum>
<StandHere at="ev"><Cinema number="1"/></StandHere></events>
</level>)";

class LevelTexts : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        Resources::mount(PACKAGE_FOLDER);
        Language::init(SystemLanguage::English);
        Msg::init("xmlData/msg_en");
        GameXmlLoader::loadAll();
        Node::make("ai").add<AIDatas>();
    }
    static LevelFile compile(const std::string& of, const std::string& difficulty, const std::string& on = ground)
    {
        const std::vector<std::string> all{"easy", "normal", "hard"};
        const Ground board("small", XmlFile("ground", on));
        const Variant variant("battle", of, difficulty, all);
        const LevelData& mission = GameConfigData::mLevelDatasCamp.at(CampType::type_France)[0];
        const LevelFile level = LevelText(variant, board, &mission).level;
        checkRules(level, Row{variant.file, variant.file.root()}, board, &mission, int(std::ranges::find(all, difficulty) - all.begin()));
        return LevelFile::read(level.write());
    }
    static const LevelPiece& top(const LevelFile& level, int tile)
    {
        return *std::ranges::find_if(level.pieces, [&](const LevelPiece& p) { return p.tile == tile && p.layer == 1; });
    }
    // What is said of the text with one change.
    static std::string complaint(const std::string& of, const std::string& by)
    {
        std::string changed = text;
        changed.replace(changed.find(of), of.size(), by);
        try {
            (void)compile(changed, "easy");
        } catch (const BadResource& error) {
            return error.what();
        }
        return "";
    }
};
}

TEST_F(LevelTexts, TellEachDifficultyItsOwn)
{
    const LevelFile easy = compile(text, "easy"), hard = compile(text, "hard");
    EXPECT_EQ(easy.m_initGold, 10);
    EXPECT_EQ(hard.m_initGold, 30);
    EXPECT_EQ(std::pair(easy.mAiChangeVal, easy.mAiChangeRange), std::pair(1, 2));
    EXPECT_EQ(easy.mCountrySide, (std::vector{0, 1, 1}));
    EXPECT_EQ(top(easy, 2004).type, 504);
    EXPECT_EQ(top(hard, 2004).type, 406);
    EXPECT_EQ(top(hard, 2004).piece.rank, 2);
    EXPECT_EQ(top(hard, 2004).piece.camp, 1);
    EXPECT_EQ(top(hard, 2001).type, 102);
    EXPECT_EQ(std::ranges::count(easy.pieces, 102, &LevelPiece::type), 0);
}

TEST_F(LevelTexts, PutTroopsOnTopOfWhatLiesThere)
{
    const LevelFile level = compile(text, "easy");
    const auto under = std::ranges::find_if(level.pieces, [](const LevelPiece& p) { return p.tile == 1001 && p.layer == 2; });
    ASSERT_NE(under, level.pieces.end());
    EXPECT_EQ(under->type, 1023);
    EXPECT_EQ(top(level, 1001).type, 104);
    EXPECT_EQ(top(level, 0).type, 1023) << "a mark covers nothing";
    EXPECT_EQ(level.m_GameTask[0].targets, std::vector{top(level, 1003).piece.guid});
    EXPECT_EQ(level.mBranchTask[0].tiles, std::vector{4});
    const auto& actions = level.events.at(0).m_eventData;
    ASSERT_EQ(actions.size(), 3U);
    EXPECT_EQ(actions[0].mTargetTileId, 3);
    EXPECT_EQ(actions[1].mStartShowTileId, 4);
    EXPECT_TRUE(actions[0].m_GeneralIdx >= 0 && actions[1].m_GeneralIdx < 0) << "he leads one of them";
    EXPECT_EQ(actions[2].m_cinemaIdx, 1);
    ASSERT_EQ(level.events.size(), 3U);
    EXPECT_GE(level.events[1].m_groupIdx, 0);
    EXPECT_EQ(level.events[1].m_groupIdx, level.events[2].m_groupIdx) << "on whichever tile it happens, it happens once";
}

TEST_F(LevelTexts, NameTheLineOfAMistake)
{
    const std::tuple<std::string, std::string, std::string> mistakes[] = {
        // ---- the board
        {"-*  .   =", "-*  =   =", "battle:3: \"=\": the ground has \".\" here"},
        {".   .b  =   ~   fu", ".   .b  =   ~   fu f", "battle:5: this row is longer"},
        {"<spot sign=\"e\"/>", "", "does not tell what \"e\""},
        {"<spot sign=\"e\"/>", "<spot sign=\"z\"/>", "battle:14: <spot> has a sign that the board lacks"},
        {"~   fu", "~u  f", "it can't enter such ground"},
        {"is=\"france_line\"", "is=\"france_gunboat\"", "a ship needs water"},
        {"<place sign=\"v\"/>", "<place sign=\"e\"/>", "finds no place in row 1, column 4"},
        // ---- words
        {"is=\"france_line\"", "is=\"france_lime\"", "battle:9: <unit> has is=\"france_lime\""},
        {"is=\"france_line\"", "is=\"prussia_line\"", "needs an owner who takes part"},
        {"is=\"france_line\"", "is=\"france_line\" at=\"e\"", "may only have sign, is, owner"},
        {"money=\"10|20|30\"", "money=\"10|20\"", "needs 3 values"},
        {"on=\"hard\"", "on=\"harder\"", "there are easy, normal, hard"},
        {"raises=\"1\"", "raises=\"7\"", "product.xml has no list"},
        {"number=\"1\"", "number=\"7\"", "there is no such dialogue"},
        // ---- what can't be fulfilled
        {"<tasks><occupyTargets targets=\"t\" rounds=\"9\"/></tasks>", "", "needs a main task"},
        {"rounds=\"8\"", "rounds=\"10\"", "has more rounds than the battle"},
        {"KillTargetInTurn targets=\"u\"", "KillTargetInTurn targets=\"a\"", "that is not an enemy to be defeated"},
        {"occupyTargets targets=\"t\"", "occupyTargets targets=\"u\"", "that is not a place to be taken"},
        {"StandOn at=\"v\"", "StandOn at=\"ev\"", "needs exactly one place"},
        {"round=\"3\"", "round=\"1\"", "brings units in round 1"},
        {"round=\"3\"", "round=\"12\"", "comes when the battle is over"},
        {"<events>", "<events><EnemyDie targets=\"ut\"/>", "that is not an enemy to be defeated"},
        {"<events>", "<events><StandHere at=\"ev\"/><Occop targets=\"u\"/>", "that is not a place to be taken"},
        {"<Cinema number=\"1\"/>", "<ChangeEnemyTroop targets=\"u\" owner=\"prussia\"/>", "needs an owner who takes part"},
        {"-*  .", "-   .", "has a sign that the board lacks"},
        // ---- who is where
        {"is=\"france_line\"", "is=\"france_line\" general=\"alvinczi\"", "brings Alvinczi, who leads a unit from the start"},
        {"is=\"france_grenadier\" on=\"easy normal\"/>\n<unit sign=\"a\"",
         "is=\"france_grenadier\" general=\"murat\" on=\"easy normal\"/>\n<unit sign=\"a\" general=\"murat\"",
         "has two units that Murat leads"},
        {"general=\"alvinczi\"", "general=\"berthier\"", "lets Berthier speak, who may not have arrived"},
    };
    EXPECT_EQ(complaint("", ""), "");
    for (const auto& [of, by, expected] : mistakes)
        EXPECT_NE(complaint(of, by).find(expected), std::string::npos) << expected << "\n" << complaint(of, by);
}

TEST_F(LevelTexts, RefuseTasksBeyondARiverWithoutABridge)
{
    std::string flooded = ground, there = text;
    flooded[flooded.find('#')] = there[there.find('#')] = '=';
    try {
        (void)compile(there, "easy", flooded);
        FAIL();
    } catch (const BadResource& error) {
        EXPECT_NE(std::string(error.what()).find("names row 2, column 4, which none of the player's units can reach"), std::string::npos)
            << error.what();
    }
}
