#pragma once

// What the screens of battle mode have in common.
struct BMCommonDefine {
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
