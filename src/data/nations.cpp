#include "data/game_xml_loader.h"
#include "data/table.h"
#include "foundation/global.h"

namespace zem::Common {

namespace {
// Lists between ";".
void readLists(std::vector<std::vector<int>>& lists, const Cell& cell) { readCell(lists, cell, ';'); }

const Columns<CountryConfg> countryColumns{
    {"id", &CountryConfg::mId},
    {"name", &CountryConfg::mName},
    {"flagtexture", &CountryConfg::mFlagTexture},
    {"bgmusic", &CountryConfg::mBackoundMusic},
    {"lineIndex", &CountryConfg::mLineIndex},
    {"generalId", &CountryConfg::generalId},
    {"defenseGeneral", &CountryConfg::defenseGeneral, readLists},
    {"defenseTroop", &CountryConfg::defenseTroop, readLists},
};

const Columns<MedalData> medalColumns{
    {"id", &MedalData::m_id},
    {"des", &MedalData::m_des, translated},
    {"type", &MedalData::m_type},
    {"icon", &MedalData::m_icon},
};

const Columns<ScienceData> scienceColumns{
    {"id", &ScienceData::m_id},
    {"name", &ScienceData::m_name},
    {"describ", &ScienceData::m_describ},
    {"baseId", &ScienceData::m_baseId},
    {"pieces", &ScienceData::m_linkPieces},
    {"attibute", &ScienceData::m_attributeType},
    {"techTypeTemp", &ScienceData::m_techTypeTemp},
    {"value", &ScienceData::m_Value},
    {"valuetype", &ScienceData::m_ValueType},
    {"icon", &ScienceData::m_icon},
    {"time", &ScienceData::m_time},
    {"costCash", &ScienceData::m_costCash},
    {"costMedal", &ScienceData::m_costMedal},
    {"finishCost", &ScienceData::m_finishCost},
    {"country", &ScienceData::m_country},
    {"quality", &ScienceData::m_quality},
};
}

void GameXmlLoader::ParserCountryData(Table<int, CountryConfg>& countries)
{
    readTable(countries, &CountryConfg::mId, localised("country"), "Countries", "country", countryColumns);
}

void GameXmlLoader::ParserMedalData(Table<int, MedalData>& medals)
{
    readTable(medals, &MedalData::m_id, neutral("medal"), "Medal", "Item", medalColumns, [](const MedalData& medal, const Row&) {
        if (medal.m_type == 1) Global::m_medalIdList.push_back(medal.m_id);
    });
}

void GameXmlLoader::ParserScienceData(Table<int, ScienceData>& technologies)
{
    readTable(technologies, &ScienceData::m_id, localised("Science"), "Techs", "Item", scienceColumns,
              [](ScienceData& science, const Row&) {
                  if (science.m_ValueType == valueType_pecent) science.m_Value /= 100;
              });
}

}
