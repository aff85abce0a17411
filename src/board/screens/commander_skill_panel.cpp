#include "board/screens/commander_skill_panel.h"

#include "board/board_logic.h"
#include "foundation/audio_manager.h"
#include "ui/general_sheet.h"
#include "units/general_manager.h"

REGISTER_COMPONENT(CommanderSkillPanel)

CommanderSkillPanel* CommanderSkillPanel::showDialog(int generalId, const uiParam& param, int viewid)
{
    CommanderSkillPanel* view = View::showDialog(param, viewid);
    if (view) view->mGeneralId = generalId;
    return view;
}

void CommanderSkillPanel::initView(const uiParam& param)
{
    View::initView(param);
    hideAll();
    run(play(param.GetIntValue("isnewgeneral", 0) != 0));
}

void CommanderSkillPanel::hideAll()
{
    for (Drawable* part :
         std::initializer_list<Drawable*>{m_generalIcon.get(), m_flagBg.get(), m_generalIconBg.get(), m_skillIcon.get(),
                                          m_GeneralNameBg.get(), m_countryIcon.get(), m_skillName.get(), m_generalName.get(), shade_.get()})
        part->setAlpha(0);
}

Steps CommanderSkillPanel::play(bool isNewGeneral)
{
    co_await seconds(isNewGeneral ? .2 : 1);
    flushData();
    startAnima(isNewGeneral);
    co_await seconds(3);
    co_await exitAnimation();
    close();
}

void CommanderSkillPanel::flushData()
{
    const auto* general = GameConfigData::mGeneralDatas.find(mGeneralId);
    if (!general) return; // shown by itself
    const auto skill = GeneralManager::commandersSkill();
    m_skillIcon.node().setShown(bool(skill));
    if (skill) {
        m_skillIcon->setPicture(skill->m_icon);
        m_skillName->setText(skill->m_name);
    }
    const auto* board = findInScene<BoardLogic>();
    const LevelData* level = board ? board->mBattle.mission.data() : nullptr;
    const int country = (*general)->m_countryId >= 0 || !level ? (*general)->m_countryId : int(level->m_country);
    if (const CountryConfg* flag = GameConfigData::mCountryConfig.find(country)) {
        m_countryIcon->setPicture(flag->mFlagTexture);
        m_flagBg->setPicture(flag->mFlagTexture + "_skill");
    }
    m_generalName->setText(GeneralSheet::nameOf(mGeneralId));
    for (const Child<Image>* portrait : {&m_generalIcon, &m_generalIconBg}) (*portrait)->setPicture(GeneralSheet::iconOf(mGeneralId));
}

void CommanderSkillPanel::startAnima(bool isNewGeneral)
{
    AudioManager::playAudio("skill_use");
    fadeTo(*shade_, .6f, .2);
    const auto from = [](Node& part, float away) {
        const Vec2 place = part.anchoredPosition();
        part.setAnchoredPosition(place + Vec2{away, 0});
        return place;
    };
    moveAnchoredTo(m_generalIcon.node(), from(m_generalIcon.node(), -200), .1);
    fadeTo(*m_generalIcon, 1, .05);
    m_generalIcon.node().setScale(1.3f);
    scaleTo(m_generalIcon.node(), 1, .1);
    for (Drawable* part : std::initializer_list<Drawable*>{m_GeneralNameBg.get(), m_generalName.get(), m_countryIcon.get()})
        fadeTo(*part, 1, .1);

    const Vec2 place = from(m_flagBg.node(), 160);
    flagText_->setShown(false);
    m_flagBg.node().setScale({.9f, 1});
    scaleTo(m_flagBg.node(), 1, .1);
    fadeTo(*m_flagBg, 1, .1);
    moveAnchoredTo(m_flagBg.node(), place, .2).delay(.05);
    moveAnchoredTo(m_flagBg.node(), place - Vec2{100, 0}, 3.75).delay(.25);

    fadeTo(*m_generalIconBg, .35f, 5);
    scaleTo(m_generalIconBg.node(), 1.35f, 5);
    if (isNewGeneral) return m_skillIcon.node().setShown(false);
    m_skillIcon.node().setScale(2);
    fadeTo(*m_skillIcon, 1, .1).delay(.3);
    scaleTo(m_skillIcon.node(), .9f, .08).delay(.3);
    scaleTo(m_skillIcon.node(), 1, .04).delay(.38);
    fadeTo(*m_skillName, 1, .2).delay(.4);
}

Steps CommanderSkillPanel::exitAnimation()
{
    m_skillName->setText("");
    stopTweens(m_skillIcon.node());
    fadeOut(.5f, *mRootView);
    scaleTo(m_skillIcon.node(), 3, .1);
    fadeTo(*m_skillIcon, 0, .08);
    co_await moveAnchoredBy(*mRootView, {-200, 0}, .5);
}
