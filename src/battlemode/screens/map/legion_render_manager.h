#pragma once
// The legions on the map: a piece for each, beside its city, and where there is none the garrison; or what the player wants to see there
// instead. Follows the records: what has moved or fallen meanwhile is put right in the next frame, except for pieces that are on their way.
#include "battlemode/screens/map/city_description.h"
#include "battlemode/screens/map/legion_box.h"
#include "battlemode/screens/map/line_effect.h"

class BigMapController;
class CityLogic;

class LegionRenderManager : public Component {
public:
    static inline Handle<LegionRenderManager> mInstance; // that of the present map
    static void destory();                               // before another scene takes over
    void onCreate() override { mInstance = this; }

    void flush(const BigMapController& map);
    void flushIsMoved();                          // who can still act in this turn
    void flushLines(const BigMapController& map); // to where legions are bound that have not arrived
    void onCameraSizeChanged(const BigMapController& map);
    void freshLegionShowState(const BigMapController& map);  // what the player wants to see
    void setDiplomacy(const BigMapController& map, bool on); // only flags
    void setVisible(bool visible);

    [[nodiscard]] LegionBox& getLegionItemObject(const std::shared_ptr<Legion>& legion); // made when it isn't there
    [[nodiscard]] LegionBox* find(const std::shared_ptr<Legion>& legion) const;
    [[nodiscard]] std::vector<LegionBox*> boxesAt(int cityId) const; // as they are seen
    [[nodiscard]] int cityAt(Vec2 place) const;                      // whose piece, or sign in its place, hides the ground there; 0: none

    static constexpr float switchSize = 3.9f; // camera size up to which pieces show everything

private:
    void dress(LegionBox& box) const;
    void dressAll();
    void place(const CityLogic& city, const std::shared_ptr<Legion>& legion);
    void flushCityDes(const CityLogic& city);
    void dress(CityDescription& item, const CityLogic& city) const;
    void dressDescriptions(const BigMapController& map) const;
    std::map<std::shared_ptr<Legion>, Handle<LegionBox>> mLegionWithObject;
    std::map<std::shared_ptr<Legion>, Handle<LineEffect>> mLegionLineEffect;
    std::map<int, Handle<CityDescription>> mCityDesDic; // by city
    float size_ = 2.7f, pieces_ = 1;
    LegionShowState shown_ = LegionShowState::Amy;
    bool diplomacy_ = false;
};
