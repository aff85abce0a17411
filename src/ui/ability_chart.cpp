#include "ui/ability_chart.h"

#include "engine/scene/tween.h"
#include "foundation/constant_data.h"
#include "ui/my_ui_polygon.h"

namespace {
constexpr int starPercent = 6, starMorale = 8;

void drawWeb(const Node& radar, const char* ground, const char* line, const AbilityChart::Corners& corners)
{
    for (const char* part : {ground, line}) {
        auto& web = radar.the<MyUIPolygon>(part);
        web.node().setShown(true);
        web.DrawPolygon(int(corners.size()), {corners.begin(), corners.end()});
    }
}
}

std::string AbilityChart::Gain::text() const { return fmt::format("+{}{}", number, unit); }

AbilityChart::Gain AbilityChart::gain(int ability, int stars)
{
    return ability == morale ? Gain{stars * starMorale, ""} : Gain{stars * starPercent, "%"};
}

AbilityChart::Corners AbilityChart::of(const GeneralData& general, int level)
{
    constexpr int least = ConstantData::GENERAL_MIN_ABILITY, most = ConstantData::GENERAL_MAX_ABILITY;
    Corners corners{};
    for (std::size_t i = 0; i < corners.size(); ++i)
        corners[i] = float(general.getStarNum(int(i), level) * starPercent - least) / float(most - least);
    return corners;
}

void AbilityChart::draw(const Node& radar, const Corners& now)
{
    drawWeb(radar, "img_polygon", "img_outline", now);
    for (const char* part : {"img_maxground", "img_maxline"}) radar.at(part).setShown(false);
}

void AbilityChart::draw(const Node& radar, const Corners& now, const Corners& atTop)
{
    drawWeb(radar, "img_polygon", "img_outline", now);
    drawWeb(radar, "img_maxground", "img_maxline", atTop);
}

void AbilityChart::grow(Component& owner, const Node& radar, const Corners& from, const Corners& to, const Corners& atTop)
{
    numberTo(owner, 0, 1, .7, [radar = Handle<const Node>(radar), from, to, atTop, drawn = std::vector<float>()](float t) mutable {
        if (!radar) return;
        const auto& shown = radar->the<MyUIPolygon>("img_polygon").VerticesDistance;
        if (!drawn.empty() && shown != drawn) return; // somebody else is looked at by now
        Corners now = from;
        for (std::size_t i = 0; i < now.size(); ++i) now[i] += (to[i] - from[i]) * t;
        draw(*radar, now, atTop);
        drawn = shown;
    });
}
