#include "screens/roster/own_general.h"

#include "data/game_config_data.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(m_setGeneralName)
REGISTER_COMPONENT(m_changeMainSkill)

namespace {
std::shared_ptr<CustomGeneral> playersOwn()
{
    return std::dynamic_pointer_cast<CustomGeneral>(PlayerData::getGeneralById(CustomGeneral::id));
}
}

// ---------------------------------------------------------------- name and face
m_setGeneralName* m_setGeneralName::showDialog(std::shared_ptr<CustomGeneral> general)
{
    auto* dialog = View::showDialog();
    if (dialog) dialog->cg = std::move(general);
    return dialog;
}

void m_setGeneralName::onStart()
{
    View::onStart();
    if (!cg) cg = playersOwn();
    if (!cg) return;
    mInputField->setText(cg->getGeneralName());
    on(confirm_, [this] { keyConfirm(); });
    flushSelectedIcon();
    const Vec2 home = m_bg->anchoredPosition();
    m_bg->setAnchoredPosition(home - Vec2{0, m_bg->size().y});
    fadeBackdrop(true);
    slideIn(*m_bg, home, .5, Ease::OutBack);
}

void m_setGeneralName::flushSelectedIcon()
{
    constexpr Color chosen{1, 1, 1, 1}, other{.5f, .5f, .5f, 1};
    const std::string& all = GameConfigData::mGeneralDatas.at(cg->m_idx)->m_icon;
    const auto faces = split(all, ',');
    for (int i = 0; i < icons_->childCount(); ++i) {
        Node& face = *icons_->child(i);
        face.setShown(i < int(faces.size()));
        if (!face.shownSelf()) continue;
        face.the<Image>("img_icon").setPicture(std::string(faces[std::size_t(i)]));
        for (Image* image : face.allBelow<Image>()) image->setColor(i == cg->mIconIdx ? chosen : other);
        auto& button = face.the<Button>();
        button.clicked.clear();
        on(button, [this, i] {
            cg->mIconIdx = i;
            PlayerData::saveToFile();
            flushSelectedIcon();
        });
    }
}

void m_setGeneralName::keyConfirm()
{
    cg->mName = mInputField->text();
    PlayerData::saveToFile();
    if (isMoving(*m_bg)) return;
    fadeBackdrop(false, .5);
    slideOut(*m_bg, m_bg->anchoredPosition() - Vec2{0, (Screen::reference().y + m_bg->size().y) / 2}).then(*this, [this] { close(); });
}

// ---------------------------------------------------------------- his command
m_changeMainSkill* m_changeMainSkill::showDialog(std::shared_ptr<CustomGeneral> general)
{
    auto* dialog = View::showDialog();
    if (dialog) dialog->cg = std::move(general);
    return dialog;
}

void m_changeMainSkill::onStart()
{
    View::onStart();
    if (!cg) cg = playersOwn();
    on(close_, [this] { close(); });
    if (cg) flushSkills();
}

void m_changeMainSkill::flushSkills()
{
    const auto& commands = GameConfigData::mGeneralDatas.at(cg->m_idx)->mMianSkillIdx;
    for (int i = 0; i < list_->childCount(); ++i) {
        Node& row = *list_->child(i);
        row.setShown(i < int(commands.size()));
        if (!row.shownSelf()) continue;
        const int id = commands[std::size_t(i)], level = cg->getMainSkillLevel(id);
        const BaseSkillData& command = *GameConfigData::m_skillData.at(id);
        row.the<Image>("img_skill").setPicture(command.m_icon);
        row.the<Text>("txt_name").setText(command.m_name);
        row.the<Text>("Text").setText(command.getDescribAndTerms(level));
        row.the<Text>("txt_lv").setText(fmt::format("Lv.{}", level + 1));
        const bool chosen = id == cg->getSkillIdxBySortIdx(0);
        row.at("btn_ture/gou").setShown(chosen);
        auto& button = row.the<Button>("bg");
        button.clicked.clear();
        if (chosen) continue;
        on(button, [this, id] {
            cg->setMainSkill(id);
            flushSkills();
            PlayerData::saveToFile();
        });
    }
}
