#pragma once
// Small records that a battle keeps beside its units.
#include "foundation/constant_data.h"

#include <algorithm>
#include <array>
#include <string>
#include <vector>

namespace zem::Common {

struct ResourceDataInGame {
    std::array<int, 4> m_materials{}; // by materials
    int m_myCountry = 0, m_myCountryCamp = 0;
};

// Whose turn it is.
struct TurnData {
    int m_curRoundCountry = 0, m_curRoundCounterCamp = 0;
    ResourceDataInGame m_playerData;
    int m_firstRoundCountry = 0;
    int m_RoundCount = 0;
    bool mIsAiControl = false; // the computer finishes the player's turn

    template<class S> void fields(S& s) // as the mission record keeps it
    {
        s(m_curRoundCountry), s(m_curRoundCounterCamp), s(m_firstRoundCountry), s(m_RoundCount), s(mIsAiControl);
        s(m_playerData.m_myCountry), s(m_playerData.m_myCountryCamp);
        auto& known = m_playerData.m_materials;
        std::vector<int> materials(known.begin(), known.end());
        s(materials);
        std::copy_n(materials.begin(), std::min(materials.size(), known.size()), known.begin());
    }
};

struct RuinData {
    explicit RuinData(int tileId) : m_tileId(tileId) {}
    int m_tileId;
    int m_round = ConstantData::RUINS_HIDE_ROUND; // left until it is gone
};

// How one of the player's own troops stands during a battle.
struct SpecialTroopTempData {
    int m_id = 0, m_level = 0, m_exp = 0;
    float m_hpPercent = 0;
};

struct TopToastItem {
    std::string m_des;
};

}
