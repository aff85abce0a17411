#pragma once
// Small records that a battle keeps beside its units.
#include "foundation/constant_data.h"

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

    template<class S> void fields(S& s)
    {
        s(m_curRoundCountry, m_curRoundCounterCamp, m_firstRoundCountry, m_RoundCount, mIsAiControl);
        s(m_playerData.m_myCountry, m_playerData.m_myCountryCamp);
        s.counted(m_playerData.m_materials);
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
    template<class S> void fields(S& s) { s(m_id, m_level, m_exp, m_hpPercent); }
};

struct TopToastItem {
    std::string m_des;
};

}
