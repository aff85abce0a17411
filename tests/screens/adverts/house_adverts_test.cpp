#include "profile/ads_script.h"
#include "screens/adverts/house_adverts.h"
#include "ui/views.h"

TEST_F(Views, AHandbillPaysWhoWaits)
{
    AdsScript::initAds();
    std::string heard;
    const auto watch = [&] {
        heard.clear();
        ASSERT_TRUE(AdsScript::canplayVideo());
        AdsScript::mVideoCallback.add([&](bool earned, const std::string&) { heard += earned ? "paid" : "failed"; });
        AdsScript::RequestVideo("");
        driver.wait(.5);
    };
    watch();
    EXPECT_FALSE(driver.find("btn_done"));
    driver.tap("btn_close"); // too early: nothing comes of it
    driver.wait(.1);
    EXPECT_FALSE(driver.find("bill"));
    EXPECT_EQ(heard, "");

    for (int i = 0; i < (std::getenv("PICTURES") ? 8 : 1); ++i) {
        watch();
        if (const char* folder = std::getenv("PICTURES")) driver.savePicture(fmt::format("{}/advert{}.png", folder, i));
        driver.wait(AdvertCard::seconds);
        EXPECT_EQ(heard, "");
        driver.tap("btn_done");
        driver.wait(.1);
        EXPECT_EQ(heard, "paid");
    }
    for (const char* way : {"none", "fail"}) {
        Settings::setText("adverts", way);
        watch();
        EXPECT_EQ(heard, "failed");
    }
    Settings::remove("adverts");
}
