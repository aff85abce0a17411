#pragma once
// The strategic map: its cities, taps on them, and the camera above it. It follows the records of the war: what has changed there is seen
// in the next frame.
#include "battlemode/screens/map/city_logic.h"
#include "battlemode/screens/map/clouds.h"
#include "battlemode/screens/map/country_names.h"
#include "battlemode/screens/map/draw_board_line_manage.h"
#include "battlemode/screens/map/legion_render_manager.h"
#include "battlemode/screens/map/roads.h"
#include "engine/scene/tap.h"
#include "foundation/broadcast.h"
#include "foundation/main_camera.h"

class DiplomacyManage;

class BigMapController : public Component, public HasChildren {
public:
    static void fields(Fields& f);
    void onCreate() override;
    void onStart() override;
    void onFrame() override;

    // ---- cities
    [[nodiscard]] CityLogic* getCityLogic(int cityId) const; // none that is not on the map
    [[nodiscard]] CityLogic* getCityById(int cityId) const { return getCityLogic(cityId); }
    [[nodiscard]] std::vector<CityLogic*> getAllCitys() const;
    [[nodiscard]] Vec2 getCityPosByCityId(int cityId) const; // the middle of the map for one that is not on it

    // ---- the records have changed
    void syncCountriesData(); // all of them are others now
    void flushAll() { citiesChanged_ = true; }
    void flushBorders() { bordersChanged_ = true; }
    void showAllCityRender(bool shown); // names, signs and legions; hidden while the player chooses a country
    void openCurtain();                 // smoke that hides the map parts, and the camera comes nearer
    void flushNow();                    // for who can't wait for the next frame
    // A city looks as it did before, until this ends.
    struct HeldBack {
        explicit HeldBack(CityLogic* city) : city(city) { city->heldBack = true; }
        HeldBack(const HeldBack&) = delete;
        ~HeldBack() { end(); }
        void end();
        Handle<CityLogic> city;
    };

    // ---- selection and camera
    void setTouchEnable(bool enable) { mTouchEnable = enable; }
    void selectCity(CityLogic& city, Vec2 offset, Callback<> then = {}); // as a tap does
    void foucsCity(int cityId, Vec2 offset, bool select);
    void foucsCountry(int countryId, int centreCity, Vec2 offset); // the others lie in the shade
    void showSelection();                                          // the controller's, with all that can be reached from there
    void mark(int cityId);                                         // 0: none
    Tween zoomTo(float size);
    void onCameraSizeChange(float size);
    void selectTeachCity(Callback<> then = {}); // the one that the guided first turn has come to

    // ---- borders that blink: of the player's enemies in red, of his allies in blue
    void beginBlinkInnerBoardLineEntityWar();
    void beginBlinkInnerBoardLineEntityAlly();
    void showNormalInnerBoardLineEntity() { lines_->endBlinkInnerBoardLineEntity(); }

    void startPlayEvolve(); // all conquests since the map was opened, once more

    [[nodiscard]] float curSize() const { return curSize_; }
    [[nodiscard]] float pieceScale() const; // things on the map change less than the map: from afar they can still be read

    [[nodiscard]] DrawBoardLineManage& lines() const { return *lines_; }
    [[nodiscard]] int cityUnder(Vec2 place) const; // what a tap there means; 0: nothing
    [[nodiscard]] LegionRenderManager& legions() const { return *legions_; }
    [[nodiscard]] Road road(int from, int to);

private:
    [[nodiscard]] static bool isChoosing(); // a war or a country
    [[nodiscard]] static bool mayTouch();
    void touched();
    [[nodiscard]] bool givesOrders() const; // a tap on a city, and doesn't only look at it
    void askForWar(int country, std::function<void()> yes);
    Steps playEvolve();
    void lookFromAfar(bool afar);
    void blinkBorders(void (DiplomacyManage::*partners)(int country, std::vector<int>& list) const, bool red);
    [[nodiscard]] DrawBoardLineManage::Owners owners() const;
    void recordConquests();
    Child<DrawBoardLineManage> lines_{this, ""};
    Child<CountryNames> names_{this, "names"};
    Child<Clouds> clouds_{this, "clouds"};
    Child<LegionRenderManager> legions_{this, "LegionRenderParents"};
    Roads roads_;
    DrawBoardLineManage::Owners start_, shown_; // who owned the cities when the map was opened, and whose they are as it is seen
    std::vector<Evolve> evolveData;             // in between
    std::map<int, Handle<CityLogic>> mCityLogics;
    Edges mMapSize; // what the camera may see
    Handle<Node> arrows_;
    Tap<int> tap_;
    int selected_ = 0;
    float curSize_ = 0;
    bool mTouchEnable = false, diplomacy_ = false, citiesChanged_ = false, bordersChanged_ = false;
};
