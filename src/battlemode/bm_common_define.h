#pragma once

// What the screens of battle mode have in common.
struct BMCommonDefine {
    static constexpr int mInavlid = -1;
    static constexpr int mRebelCountry = 107;

    enum HelpState {
        ScenarioNoneSelect,
        SelectCountry,
        MapNoneSelect,
        MapCitySelect,
        MapCreatLegion,
        MapLegionSelect,
        TechReform,
        HelpStateMax
    };
    static inline HelpState mCurHelpState = ScenarioNoneSelect; // which help the open screen offers
};
