#include "bm_global.h"

#include "data/game_config_data.h"
#include "engine/scene/parse.h"
#include "engine/scene/random.h"
#include "foundation/constant_data.h"
#include "profile/player_data.h"

bool BMGlobal::isCanOpenBattleMode()
{
    return PlayerData::getOpenLevel(CampType::type_France) > ConstantData::mBeginBattleModeLevel || PlayerData::isOpenBattleMode;
}

std::string BMGlobal::changeMaterialText(int count)
{
    if (count < 10'000) return engine::toText(count);
    const bool millions = count > 999'999;
    std::string text = engine::toText(double(count) / (millions ? 1e6 : 1e3)).substr(0, 3);
    if (text.ends_with('.')) text.pop_back();
    return text + (millions ? "m" : "k");
}

std::string BMGlobal::getLegionName()
{
    std::string name;
    for (const int part : {1, 2, 3}) {
        const auto* words = GameConfigData::mRandomNameConfig.find(part);
        name += (part > 1 ? "," : "") + engine::toText(engine::Random::game().range(0, words ? int(words->size()) : 0));
    }
    return name;
}
