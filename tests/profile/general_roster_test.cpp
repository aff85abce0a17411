#include "data/game_config_data.h"
#include "profile/general_roster.h"
#include "profile/player.h"

namespace {
constexpr int jomini = 0, napoleon = 1;

class Comrades : public Player {
protected:
    Comrades()
    {
        PlayerData::loadFromFile();
        Global::m_curSelectCamp = CampType::type_France;
        PlayerData::addGeneral(napoleon);
    }
};
}

TEST_F(Comrades, OwnOnesComeFirstAndTheBestAmongThem)
{
    const auto all = generalsOnShow();
    ASSERT_GT(all.size(), 4u);
    EXPECT_EQ(std::vector(all.begin(), all.begin() + 2), (std::vector{napoleon, jomini}));
    const auto quality = [](int id) { return GameConfigData::mGeneralDatas.at(id)->m_maxjunxian; };
    EXPECT_TRUE(std::is_sorted(all.begin() + 2, all.end(), [&](int a, int b) { return quality(a) > quality(b); }));
    EXPECT_EQ(trainersOf(jomini), std::vector{napoleon});
}

TEST_F(Comrades, ALessonGivesOneOfTheTrainersSkills)
{
    Random random(1);
    std::map<int, int> drawn;
    const General &trainer = *PlayerData::getGeneralById(napoleon), &pupil = *PlayerData::getGeneralById(jomini);
    for (int i = 0; i < 3000; ++i) ++drawn[learnFrom(trainer, pupil, true, random)->skill];
    ASSERT_EQ(drawn.size(), 3u);
    for (const auto& [skill, times] : drawn) EXPECT_NEAR(times, 1000, 120) << skill;
    const auto* passive = dynamic_cast<const PassiveSkillData*>(GameConfigData::m_skillData.at(drawn.begin()->first).get());
    int learned = 0;
    for (int i = 0; i < 9000; ++i)
        if (const auto lesson = learnFrom(trainer, pupil, false, random)) learned += lesson->skill == passive->m_id;
    EXPECT_NEAR(learned, 3000 * passive->m_rate / 99, 200);

    const auto skills = trainer.getSkillIndex();
    const auto slot = std::size_t(std::ranges::find(skills, passive->m_id) - skills.begin());
    EXPECT_NEAR(chanceToLearn(trainer, pupil, slot, false), learned / 90., 2) << "what is told before he pays";
    EXPECT_EQ(chanceToLearn(trainer, pupil, slot, true), 33);
}

// Whoever they are: a pupil who knows all that his teacher can do isn't sent to him.
TEST_F(Comrades, TheFirstLessonTeachesSomethingNew)
{
    Random random(1);
    for (const auto& [id, row] : GameConfigData::mGeneralDatas) PlayerData::addGeneral(id);
    int pairs = 0, useless = 0;
    for (const auto camp : {CampType::type_France, CampType::type_Other}) {
        Global::m_curSelectCamp = camp;
        for (const int pupil : generalsOnShow())
            for (const int teacher : trainersOf(pupil)) {
                const General &learner = *PlayerData::getGeneralById(pupil), &knows = *PlayerData::getGeneralById(teacher);
                const auto lesson = learnFrom(knows, learner, true, random);
                EXPECT_EQ(canLearnFrom(teacher, pupil), lesson && hasRoomToLearn(learner));
                EXPECT_FALSE(lesson && learner.knows(lesson->skill)) << pupil << " from " << teacher;
                ++pairs;
                useless += !lesson;
            }
    }
    EXPECT_GT(pairs, 1000);
    EXPECT_LT(useless, pairs / 10);
}
