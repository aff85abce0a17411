#include "battlemode/screens/map/big_map_controller.h"

#include "battlemode/screens/legions/ui_battle_mode_troop_choose.h"
#include "battlemode/screens/map/march_arrow.h"
#include "battlemode/screens/the_war.h"
#include "engine/stage/hiding.h"
#include "foundation/audio_manager.h"
#include "foundation/finger_control.h"
#include "foundation/text.h"
#include "ui/msg_dialog.h"

REGISTER_COMPONENT(BigMapController)

void BigMapController::fields(Fields& f) { f("size", &BigMapController::mMapSize); }

void BigMapController::onCreate()
{
    roads_.read();
    for (CityLogic* city : node().allBelow<CityLogic>()) {
        mCityLogics[city->mCityId] = city;
        roads_.place(city->mCityId, city->BuildingPos());
    }
    MianCamera& camera = *MianCamera::mInstance;
    camera.setCameraEdge(mMapSize.left, mMapSize.right, mMapSize.bottom, mMapSize.top);
    auto& fingers = camera.node().the<FingerContral>();
    if (const Scenario* scenario = theWar().scenario()) {
        fingers.MaxOrthographicSize = scenario->mMaxCameraSize;
        fingers.MinOrthographicSize = scenario->mMinCameraSiz;
    }
    fingers.addOnCameraSizeChangedCallback(Callback<float>(*this, [this](float size) { onCameraSizeChange(size); }));
    GcEvent::AddListener(GcEventId::SelectCountry, Callback<int, int, Vec2>(*this, [this](int country, int city, Vec2 offset) {
                             foucsCountry(country, city, offset);
                         }));
    for (const auto& changed : {BMCommonDefine::BROADCAST_CHANGE_CITYLEGION, BMCommonDefine::BROADCASE_OPENCITYRES})
        BroadcastCenter::addListener(changed, BroadcastListener(*this, [this](const std::string&, DataBundle*) { flushAll(); }));
    BroadcastCenter::addListener(BMCommonDefine::BROADCASE_OPENCITYRES, BroadcastListener(*this, [this](const std::string&, DataBundle*) {
                                     constexpr float near = LegionRenderManager::switchSize; // from farther off there is no room for them
                                     if (theWar().mCityRes && curSize_ > near) zoomTo(near);
                                 }));
    BroadcastCenter::addListener(BMCommonDefine::BROADCAST_DIPLOY, BroadcastListener(*this, [this](const std::string&, DataBundle* bundle) {
                                     diplomacy_ = bundle && bundle->getValue("enter", false);
                                     legions_->setDiplomacy(*this, diplomacy_);
                                 }));
    syncCountriesData();
    onCameraSizeChange(camera.curCamera().size());
}

// Who pulls the map, or sees the first march, waits for no picture.
void BigMapController::onStart()
{
    flushNow();
    std::set<std::string> pictures{"Figures/effect/LegionEffOnMap", "Figures/effect/LegionAttackResultEff"};
    for (const Sprite* sprite : node().allBelow<Sprite>()) pictures.insert(sprite->picture());
    for (const Figure* figure : node().allBelow<Figure>()) pictures.insert(figure->source());
    for (const LegionBox* box : node().allBelow<LegionBox>()) pictures.insert(box->ship());
    (void)preparePictures({pictures.begin(), pictures.end()});
}

// ---------------------------------------------------------------- cities
CityLogic* BigMapController::getCityLogic(int cityId) const
{
    const auto city = mCityLogics.find(cityId);
    return city == mCityLogics.end() ? nullptr : city->second.get();
}

std::vector<CityLogic*> BigMapController::getAllCitys() const
{
    std::vector<CityLogic*> all;
    for (const auto& [id, city] : mCityLogics) all.push_back(city.get());
    return all;
}

Vec2 BigMapController::getCityPosByCityId(int cityId) const
{
    const CityLogic* city = getCityLogic(cityId);
    return city ? city->BuildingPos() : Vec2();
}

void BigMapController::syncCountriesData()
{
    for (const auto& city : theWar().getAllCitys())
        if (CityLogic* view = getCityLogic(city->mId)) view->setCityData(city);
    flushAll();
    flushBorders();
}

DrawBoardLineManage::Owners BigMapController::owners() const
{
    DrawBoardLineManage::Owners owners;
    for (const CityLogic* city : getAllCitys()) owners[city->mCityId] = city->mCountryId;
    return owners;
}

void BigMapController::recordConquests()
{
    const auto before = std::exchange(shown_, owners());
    if (before.empty()) start_ = shown_;
    for (const auto& [city, country] : before)
        if (const int now = shown_.at(city); now != country) evolveData.push_back({city, country, now});
}

void BigMapController::flushNow()
{
    if (std::exchange(citiesChanged_, false) || bordersChanged_) {
        for (CityLogic* city : getAllCitys()) city->flush();
        legions_->flush(*this);
    }
    if (std::exchange(bordersChanged_, false)) {
        recordConquests();
        lines_->refreshCountryData(shown_);
        if (isChoosing()) lines_->refreshAllDrawAreaColor(shown_, true);
        names_->write(*this);
    }
}

void BigMapController::HeldBack::end()
{
    if (!city || !std::exchange(city->heldBack, false)) return;
    city->node().parent()->the<BigMapController>().flushBorders();
}

bool BigMapController::isChoosing()
{
    const int state = theWar().mState;
    return state == State_selectScenario || state == State_selectCountry;
}

void BigMapController::openCurtain()
{
    constexpr float near = 4;
    MianCamera::mInstance->targetSize = near;
    Node& smoke = makeFrom("Prefabs/sceneEffect/kaichang", &MianCamera::mInstance->node());
    smoke.the<Figure>().play("animation3").onEnd = Callback<>(smoke, [&smoke] { destroy(smoke); });
}

void BigMapController::showAllCityRender(bool shown)
{
    for (CityLogic* city : getAllCitys()) {
        city->setClickAble(true);
        city->setChildVisiable(shown);
    }
    legions_->setVisible(shown);
    names_->node().setShown(shown);
}

// ---------------------------------------------------------------- taps
void BigMapController::onFrame()
{
    if (const float size = MianCamera::mInstance->curCamera().size(); size != curSize_) onCameraSizeChange(size); // it zooms by itself, too
    flushNow();
    if (mTouchEnable) touched();
}

// The ground counts, but where a soldier or his plate hides it, his city is meant; and an arrow is only an order where it has arrived, or
// lies alone over the sea.
int BigMapController::cityUnder(Vec2 place) const
{
    if (const int city = legions_->cityAt(place)) return city;
    for (const auto& [id, city] : mCityLogics)
        if (hides(city->node().at("city"), place)) return id; // its town, and what was built there, may stand on a neighbour's ground
    const int land = lines_->cityAt(place);
    if (!arrows_) return land;
    std::vector<int> goals;
    for (const Node* arrow : arrows_->children())
        if (hides(*arrow, place)) goals.push_back(std::stoi(arrow->name()));
    if (land == 0 && goals.size() == 1) return goals[0]; // nobody else is there
    return goals.empty() || std::ranges::find(goals, land) != goals.end() ? land : 0;
}

bool BigMapController::mayTouch()
{
    using Common = BMCommonDefine;
    const GameController& game = theWar();
    const int step = game.mBMTeachStep;
    const bool led = step == Common::CityClick || step == Common::ClickTroopBtn || step == Common::ClickGeneralSlot;
    return !led && !findInScene<ui_battleModeTroopChoose>() && !game.isInAiControl();
}

void BigMapController::touched()
{
    if (Input::touches.size() != 1 || Input::isOverWidget(Input::touches[0].finger)) return tap_.forget();
    const Touch& touch = Input::touches[0];
    const int city = tap_.feel(touch, [&] { return cityUnder(Camera::main()->toWorld(touch.position)); });
    if (city == 0 || FingerContral::stops() || !mayTouch()) return;
    AudioManager::playAudio("Click_normal");
    const auto choose = [this, city] { selectCity(*getCityLogic(city), {1, 0}); };
    if (givesOrders() && theWar().beginsWar(city))
        askForWar(getCityLogic(city)->mCountryId, choose);
    else
        choose();
}

void BigMapController::askForWar(int country, std::function<void()> yes)
{
    const int player = theWar().getPlayerCountryId();
    const DiplomacyManage& envoys = theWar().envoys;
    const char* question = envoys.getDiplomacyState(player, country) == DiplomacyState::ally ? "key_attackAlly"
                           : envoys.isInTruce(player, country)                               ? "key_attackTruce"
                                                                                             : "key_attackNeutral";
    MsgDialog::ask(*this, Msg::getMsgByKey(question, GameConfigData::mCountryConfig.at(country).mName), std::move(yes), true);
}

bool BigMapController::givesOrders() const { return !diplomacy_ && theWar().mCurLegionShowState == LegionShowState::Amy; }

// ---------------------------------------------------------------- selection
void BigMapController::selectCity(CityLogic& city, Vec2 offset, Callback<> then)
{
    GameController& game = theWar();
    mark(0);
    if (diplomacy_ && city.mCountryId == BMCommonDefine::mRebelCountry) return;
    if (!givesOrders()) game.letGo(); // or the buttons below would still lead to the city before
    MianCamera::mInstance->CameraMove(Vec3(city.BuildingPos() + offset), std::move(then), .5f);
    mark(city.mCityId);
    if (givesOrders()) game.onCitySelected(city.mCityId);
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_SELECTCITY,
                               DataBundle::getDefaultBundle()->setValue("cityId", city.mCityId)->setValue("countryId", city.mCountryId));
}

void BigMapController::mark(int cityId)
{
    const bool marches = givesOrders() && theWar().mStep == GameController::carriesOut;
    if (marches && selected_ != 0) return; // the legion's goal keeps the light
    if (std::exchange(selected_, cityId) == cityId) return;
    cityId == 0 ? lines_->closeBlink() : lines_->blinkCity(cityId);
}

void BigMapController::foucsCity(int cityId, Vec2 offset, bool select)
{
    CityLogic* city = getCityLogic(cityId);
    if (city && select)
        selectCity(*city, offset);
    else if (city)
        MianCamera::mInstance->CameraMove(Vec3(city->BuildingPos() + offset), .5f);
}

void BigMapController::selectTeachCity(Callback<> then)
{
    using Common = BMCommonDefine;
    const int step = theWar().mBMTeachStep;
    const int city = step == Common::ClickMoveTarget ? Common::mBMTeachStepClickWeak
                     : step == Common::ClickLegion   ? Common::mBMTeachStepClickLegionMove
                     : step == Common::CityClick     ? Common::mBMTeachStepCitySelectId
                                                     : 0;
    if (CityLogic* there = getCityLogic(city)) selectCity(*there, {1, 0}, step == Common::CityClick ? Callback<>() : std::move(then));
}

void BigMapController::showSelection()
{
    const GameController& game = theWar();
    const int city = std::max(0, game.mCurSelectedCity);
    mark(std::max(city, game.mNextCity)); // never both
    if (arrows_) destroy(*arrows_);
    arrows_ = {};
    const CityLogic* from = getCityLogic(city);
    if (!from || !game.canCommand() || from->mCountryId != game.getPlayerCountryId()) return;
    arrows_ = Node::make("arrows", &node());
    for (const int to : game.canMoveCitys(city)) {
        const auto goal = game.getCityDataByCityId(to);
        const March march = game.isPlayers(*goal) ? March::home : game.isSpared(*goal) ? March::beginsWar : March::attack;
        makeMarchArrow(*arrows_, road(city, to), pieceScale(), march).setName(std::to_string(to));
    }
}

Road BigMapController::road(int from, int to)
{
    Road road = roads_.between(from, to, [this](Vec2 place) { return lines_->cityAt(place) == 0; });
    const float scale = pieceScale();
    const Vec2 start = getCityPosByCityId(from), goal = getCityPosByCityId(to);
    const auto boxes = legions_->boxesAt(to);
    const auto blocked = [&](Vec2 p) {
        return (p - goal).length() < .24f * scale || std::ranges::any_of(boxes, [&](const LegionBox* box) {
                   const Vec2 away = (p - box->node().position().xy()) / scale;
                   return std::abs(away.x) < .38f && away.y > -.3f && away.y < .5f;
               });
    };
    while (road.begin < .4f && (road.at(road.begin) - start).length() < .3f * scale) road.begin += .02f;
    while (road.end > road.begin + .2f && blocked(road.at(road.end))) road.end -= .02f;
    return road;
}

// ---------------------------------------------------------------- camera
Tween BigMapController::zoomTo(float size)
{
    const std::function<void(float)> set = [](float now) { MianCamera::mInstance->node().the<FingerContral>().changeToSize(now); };
    return numberTo(*this, curSize_, size, .6, set).ease(Ease::InOutQuad);
}

float BigMapController::pieceScale() const { return 1.18f * std::pow(curSize_ / 2.7f, .5f); }

void BigMapController::onCameraSizeChange(float size)
{
    constexpr float near = LegionRenderManager::switchSize;
    const bool leaves = curSize_ <= near && size > near && !theWar().isInAiControl(); // and doesn't only watch the others' turns
    if (leaves && std::exchange(theWar().mCityRes, false)) flushAll();
    curSize_ = size;
    const float signs = std::pow(size / 2.7f, .9f), most = MianCamera::mInstance->node().the<FingerContral>().MaxOrthographicSize;
    const float buildings = std::clamp((most - size) / (most - LegionRenderManager::switchSize), 0.f, 1.f);
    for (CityLogic* city : getAllCitys()) city->zoomed(signs, pieceScale(), buildings);
    names_->zoomed(size, signs);
    legions_->onCameraSizeChanged(*this);
    lookFromAfar(size > most - .0001f);
}

// As far as can be, colours are stronger, and clouds drift by.
void BigMapController::lookFromAfar(bool afar)
{
    if (lines_->UseDeepMaskClr() == afar) return;
    lines_->setUseDeepMaskClr(afar);
    afar ? clouds_->gather() : clouds_->scatter();
}

void BigMapController::beginBlinkInnerBoardLineEntityWar() { blinkBorders(&DiplomacyManage::getAllEnemy, true); }
void BigMapController::beginBlinkInnerBoardLineEntityAlly() { blinkBorders(&DiplomacyManage::getAllAlly, false); }

void BigMapController::blinkBorders(void (DiplomacyManage::*partners)(int, std::vector<int>&) const, bool red)
{
    std::vector<int> countries, lines;
    (theWar().envoys.*partners)(theWar().getPlayerCountryId(), countries);
    for (const int country : countries) lines.push_back(DrawBoardLineManage::coutryIdToOriginalLineIndex(country));
    lines_->beginBlinkInnerBoardLineEntity(lines, red);
}

void BigMapController::foucsCountry(int countryId, int centreCity, Vec2 offset)
{
    for (CityLogic* city : getAllCitys()) city->setClickAble(city->mCountryId == countryId);
    foucsCity(centreCity, offset, false);
}

// ---------------------------------------------------------------- once more
void BigMapController::startPlayEvolve() { run(playEvolve()); }

Steps BigMapController::playEvolve()
{
    const std::vector<Evolve> conquests = evolveData;
    const bool deep = lines_->UseDeepMaskClr();
    lines_->setUseDeepMaskClr(true);
    lines_->removeAllLine();
    lines_->refreshAllDrawAreaColor(start_);
    for (const Evolve& conquest : conquests) {
        co_await seconds(1);
        const Vec2 place = getCityPosByCityId(conquest.cityId);
        if (!Camera::main()->view().holds(place)) {
            MianCamera::mInstance->CameraMove(Vec3(place + Vec2{1, 0}), .5f);
            co_await seconds(.5);
        }
        lines_->refreshOneDrawAreaColor(conquest.cityId, conquest.endCountry);
    }
    lines_->setUseDeepMaskClr(deep);
    flushBorders();
}
