#pragma once
// What a country that the computer leads can do. Each deed asks for what it needs, pays from the country's purse, and is over when it comes
// back; what can't be done changes nothing.
#include "battlemode/country_data.h"
#include "battlemode/tech_reform_manager.h"
#include "engine/scene/steps.h"

struct AiBehaviorExecute {
    using LegionRef = std::shared_ptr<Legion>;
    using CityRef = std::shared_ptr<CityData>;

    // ---- legions
    static void handleAiRecover(Legion& legion);
    static void handleAiAddArmy(Legion& legion);
    static void handleAiAddSecondGeneral(Legion& legion);
    static void handleAiNewLegion(int country, CityData& city);
    [[nodiscard]] static Steps handdleAiLegionMove(LegionRef legion, CityRef target); // or a step closer to it
    [[nodiscard]] static Steps hadleAiLegionAttack(LegionRef legion, CityRef target); // or what lies between

    // ---- at home
    static void handleAiUpdateBuild(CityData& city, BuildType type /*none: any that can rise*/);
    static void handleAiRelockTecReform(int country, techPage page);

    // ---- envoys
    static void handleAiToWar(int country);
    static void handleAiToPeace(int country);
    static void handleAiToAlly(int country);
};
