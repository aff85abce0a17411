#include "screens/lobby/country_select.h"

#include "data/game_config_data.h"
#include "engine/scene/world.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "screens/lobby/ui_big_map.h"
#include "ui/msg_dialog.h"

REGISTER_COMPONENT(CountrySelect)

namespace {
bool isOpen(int country)
{
    const auto& open = PlayerData::m_curOpenedCountry;
    return country >= 0 && std::size_t(country) < open.size() && open[std::size_t(country)];
}
}

Node* CountrySelect::countryNode(int id) const { return mRoot->find("country_" + std::to_string(id)); }

// ---------------------------------------------------------------- it opens
void CountrySelect::onStart()
{
    View::onStart();
    AudioManager::playMusic(AudioManager::m_defaultPlayer, "Level_campaign", true);
}

void CountrySelect::initView(const uiParam&)
{
    run(openBook());
    for (const auto& [id, country] : GameConfigData::mCountryConfig) showCountry(id, country.mName);
    lightUp();
}

Steps CountrySelect::openBook()
{
    co_await seconds(.5);
    book_->play("book");
    AudioManager::playAudio("page_turn");
}

void CountrySelect::showCountry(int id, const std::string& name)
{
    Node* country = countryNode(id);
    if (!country) return;
    country->the<Text>("Text").setText(name);
    country->the<Image>().setGrey(!isOpen(id));
    const double after = 1.5 + .3 * (id == int(CountryType::type_Britain) ? 0 : id + 2);
    Tween coming;
    for (const auto& [part, length] : {std::pair(country, 1.), {&country->at("Text"), 1.}, {&country->at("Image"), .5}}) {
        Drawable& seen = *part->get<Widget>();
        seen.setColor({0, 0, 0, 0});
        const Tween tween = colorTo(seen, {1, 1, 1, 1}, length).delay(after);
        if (part == country) coming = tween;
    }
    country->the<Button>().clicked.add(*this, [this, id, coming] {
        if (!coming.running()) toBigMap(id);
    });
    if (id == 0 && PlayerData::getOpenLevel(CampType::type_France) == 0)
        coming.then(*this, [this, country = Handle<Node>(country)] {
            mTeachPanel = spotlight(*country);
            mTeachPanel->setMaskColor({0, 0, 0, 0});
        });
}

void CountrySelect::lightUp()
{
    Camera* camera = Camera::main();
    if (!camera) return;
    de = camera->node().get<DarkEffect>() ? camera->node().get<DarkEffect>() : &camera->node().add<DarkEffect>();
    de->_darkColor = {0, 0, 0, 1};
    de->_smoothLength = 500;
    de->addLightItem(*light_, 40);
    AudioManager::playAudio("flip_book");
}

void CountrySelect::onFrame()
{
    if (de.alive() && !de->_items.empty() && de->_items[0].radius < targetRidius) de->_items[0].radius += int(ridiusSpeed * frameTime());
}

void CountrySelect::onDestroy()
{
    if (de.alive()) {
        de->clearLightItem();
        destroy(*de);
    }
    View::onDestroy();
}

// ---------------------------------------------------------------- a country
void CountrySelect::toBigMap(int country)
{
    if (!isOpen(country)) return MsgDialog::tell(Msg::getMsgByKey("key_countryMissionClose"));
    Global::m_curSelectCountry = CountryType(country);
    Global::m_curSelectCamp = campOf(CountryType(country));
    AudioManager::playAudio(fmt::format("country_into_{}", country));
    if (mTeachPanel.alive()) destroy(mTeachPanel->node());
    run(leave(countryNode(country)));
}

Steps CountrySelect::leave(Handle<Node> chosen)
{
    int others = 0;
    for (const auto& [id, config] : GameConfigData::mCountryConfig) {
        Node* country = countryNode(id);
        if (!country) continue;
        country->the<Button>().setEnabled(false);
        if (country != chosen.get()) scaleTo(*country, 0, .5).delay(.1 * others++);
    }
    if (chosen) {
        scaleTo(*chosen, 2.5f, 1);
        fadeTo(*chosen, 0, 1);
        for (const char* part : {"Text", "Image"}) chosen->at(part).setShown(false);
    }
    co_await seconds(2);
    fadeTo(*book_, 0, 1.2);
    co_await fadeTo(*mRoot, 0, 1.2);
    ui_BigMap::showView();
}
