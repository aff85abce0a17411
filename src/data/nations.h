#pragma once
// Countries, their medals and their technologies.
#include "data/kinds.h"

#include <string>
#include <vector>

namespace zem::Common {

struct CountryConfg {
    int mId = 0;
    std::string mName;
    std::string mFlagTexture; // screens add what flag they want
    std::string mBackoundMusic;
    int mLineIndex = 0;                           // its colour on the strategic map
    int generalId = 0;                            // who leads it
    std::vector<std::vector<int>> defenseGeneral; // of a city's own defenders, for each level of the city's defence
    std::vector<std::vector<int>> defenseTroop;
};

struct MedalData {
    int m_id = 0;
    std::string m_des;
    int m_type = 0; // 1: the badge of a troop
    std::string m_icon;
};

struct ScienceData {
    int m_id = 0;
    std::string m_name, m_describ, m_icon;
    std::vector<int> m_baseId; // must be known first
    attribute_type m_attributeType = attribute_type_hp;
    std::vector<pieces_type> m_linkPieces; // what it applies to
    int m_techTypeTemp = 0;
    float m_Value = 0; // a fraction when m_ValueType is a percentage
    valueType m_ValueType = valueType_num;
    int m_time = 0; // seconds of research
    int m_costCash = 0, m_costMedal = 0, m_finishCost = 0;
    CountryType m_country = CountryType::type_France;
    int m_quality = 0;
};

}
