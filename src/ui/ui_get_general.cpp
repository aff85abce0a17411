#include "ui_get_general.h"

#include "data/game_config_data.h"
#include "engine/scene/random.h"
#include "foundation/audio_manager.h"
#include "ui/toast.h"

REGISTER_COMPONENT(ui_getGeneral)

namespace {
int quality(const GeneralData& gd) { return gd.m_maxjunxian > 8 ? 3 : gd.m_maxjunxian > 5 ? 2 : 1; }
}

std::string ui_getGeneral::getGeneralBox(const GeneralData& gd) { return fmt::format("UI/common/general/general_k0{}", quality(gd)); }
std::string ui_getGeneral::getGeneralGround(const GeneralData& gd)
{
    const bool ofGreatCountry = gd.m_countryId >= 0 && gd.m_countryId < 6;
    return fmt::format("UI/common/general/general_g0{}", ofGreatCountry ? gd.m_countryId + 2 : 1);
}

void ui_getGeneral::onCreate() { Toast::waitFor(node()); }

void ui_getGeneral::onStart()
{
    View::onStart();
    const int id = m_paramSession.getValue("generalId", -1);
    if (const auto* general = id < 0 ? nullptr : GameConfigData::mGeneralDatas.find(id))
        showGeneral(**general);
    else if (id >= 0)
        logError("There is no general {}", id);
    on(close_, [this] { keyClose(); });
    fadeBackdrop(true);
    run(open());
}

void ui_getGeneral::showGeneral(const GeneralData& general)
{
    m_icon->setPicture(general.m_icon.substr(0, general.m_icon.find(','))); // the player's own has several
    m_borderBg->setPicture(getGeneralGround(general));
    m_border->setPicture(getGeneralBox(general));
    m_name->setText(general.m_name);
    m_skillDesTxt->setText("");
    for (int i = 0; i < int(general.skillidx.size()); ++i) {
        Node& slot = *m_skillPanel->child(i);
        const int id = general.skillidx[std::size_t(i)];
        const auto* skill = id < 0 ? nullptr : GameConfigData::m_skillData.find(id);
        slot.setShown(skill);
        if (!skill) continue;
        slot.the<Image>("icon").setPicture((*skill)->m_icon);
        if (i == 0) m_skillDesTxt->setText((*skill)->getDescribAndTerms(0));
    }
}

// The card unrolls, then his name, his portrait and one skill after another appear.
Steps ui_getGeneral::open()
{
    const Color hidden{1, 1, 1, 0};
    for (Node* slot : m_skillPanel->children()) {
        slot->setScale(0);
        slot->the<Group>().setColor(hidden);
    }
    description_->setAlpha(0);
    m_name->setAlpha(0);
    const Vec2 full = m_imgBg->size();
    m_imgBg->setSize({full.x, 0});
    co_await sizeTo(*m_imgBg, full, .8);
    co_await fadeTo(*m_name, 1, .5);
    m_icon->setGrey(false);
    m_borderBg->setGrey(false);
    Node& light = makeFrom("Prefabs/uiEffect/upgrade_general", &m_icon.node());
    light.setLocalPosition({0, -m_icon.node().size().y / 2});
    destroyAfter(light, 1);
    AudioManager::playAudio("upgrade_sound");
    moveLocalBy(m_borderBg.node(), {200, 0}, .5);
    co_await moveLocalBy(m_icon.node(), {200, 0}, .5);
    for (Node* slot : m_skillPanel->children()) {
        const double delay = double(Random::looks().range(.1f, .3f));
        fadeTo(slot->the<Group>(), 1, .2).delay(delay);
        scaleTo(*slot, 1, .3).ease(Ease::OutBack).delay(delay);
    }
    fadeTo(*description_, 1, .5);
}

void ui_getGeneral::keyClose()
{
    fadeBackdrop(false, .5);
    shrinkOut(*m_root, .5, Ease::InBack).then(*this, [this] {
        close();
        m_paramSession.getValue("closeEvent", Callback<>())();
    });
}
