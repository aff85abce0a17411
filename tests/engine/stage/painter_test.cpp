#include "stage_fixture.h"

using namespace engine;

TEST_F(StageTest, PicturesLieWhereTheyBelong)
{
    make("quarters", {"rrgg", "rrgg", "bbww", "bbww"});
    open();
    paint([](Painter& p, Area) {
        p.picture("quarters", {0, 0, 4, 4}, {});
        p.enter(Matrix::place({-20, 0}, {-2, 1}, 0)); // mirrored, twice as wide
        p.picture("Quarters", {0, 0, 4, 4}, {});
        p.leave();
        p.picture("quarters", {20, 0, 4, 4}, {.tint = {1, 0, 0, 1}});
        p.picture("missing", {0, 0, 500, 500}, {});
    });
    LogCapture log;
    look();
    EXPECT_EQ(log.count("missing: this picture is missing"), 1);
    EXPECT_EQ(at(480, 266), 0xff0000u);
    EXPECT_EQ(at(483, 266), 0x00ff00u);
    EXPECT_EQ(at(480, 269), 0x0000ffu);
    EXPECT_EQ(at(484, 269), 0u);
    EXPECT_EQ(at(459, 266), 0xff0000u);
    EXPECT_EQ(at(452, 266), 0x00ff00u);
    EXPECT_EQ(at(500, 266), 0xff0000u);
    EXPECT_EQ(at(503, 266), 0u);
    EXPECT_EQ(at(503, 269), 0xff0000u);
}
