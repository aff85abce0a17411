#include "screens/roster/skill_training.h"

#include "data/game_config_data.h"
#include "engine/stage/layout.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "ui/gains.h"
#include "ui/msg_dialog.h"
#include "ui/payment.h"
#include "ui/skill_slot.h"
#include "ui/ui_get_general.h"

REGISTER_COMPONENT(SkillTraining)

namespace {
constexpr const char* emptySkill = "UI/common/general/general_skill1";
const GeneralData& rowOf(int general) { return *GameConfigData::mGeneralDatas.at(general); }
const std::string& nameOf(const Lesson& lesson) { return GameConfigData::m_skillData.at(lesson.skill)->m_name; }
}

void SkillTraining::onCreate()
{
    toUpgrade_->clicked.add(*this, [this] { upgradeWanted(); });
    trainerPlace->clicked.add(*this, [this] { updateTrainSelect(); });
    trainButton->clicked.add(*this, [this] { keyTrain(); });
    cancel_->clicked.add(*this, [this] { hideRetryPanel(); });
    retry_->clicked.add(*this, [this] {
        if (const int price = rowOf(m_trainGeneralId).TrainPrice; PlayerData::Money < price)
            return void(pay(TYPE_MONEY, price)); // it tells
        m_retryPanel->setShown(false);
        train();
    });
}

void SkillTraining::open(int general)
{
    if (general_ != general) m_trainGeneralId = -1;
    general_ = general;
    m_choseTrainerPanel->setShown(true);
    updateChoseTrainer();
    if (const Lesson* waiting = PlayerData::mLessons.find(general)) showCompleteTrain(*waiting);
}

bool SkillTraining::back()
{
    if (!m_getSkillPanel->shownSelf()) return false;
    m_getSkillPanel->setShown(false);
    updateChoseTrainer(); // he knows more now
    return true;
}

void SkillTraining::close()
{
    m_trainGeneralId = -1;
    for (Node* panel : {&*m_choseTrainerPanel, &*m_getSkillPanel, &*m_retryPanel}) panel->setShown(false);
    bubble_->setShown(false);
}

bool SkillTraining::isFirstLesson() const { return !PlayerData::mIsteachGeneralTrain && canLearnFrom(m_trainGeneralId, general_); }

bool SkillTraining::isOpen() const { return m_choseTrainerPanel->shownSelf() || m_getSkillPanel->shownSelf(); }

// ---------------------------------------------------------------- the two of them
void SkillTraining::updateChoseTrainer()
{
    const bool found = m_trainGeneralId >= 0;
    pair_->setShown(true);
    chooseList_->setShown(false);
    showPupil(*learner_, general_);
    trainerPlace->node().at("sign").setShown(!found);
    for (const char* part : {"img_skills", "img_general/img_icon", "img_box", "ground"}) trainer_->at(part).setShown(found);
    if (found) showPupil(*trainer_, m_trainGeneralId);
    trainButton.node().setShown(found);
    showFree(isFirstLesson());
    if (found) price_->setText(std::to_string(rowOf(m_trainGeneralId).TrainPrice));
}

bool SkillTraining::knows(int skill) const
{
    const Lesson* waiting = PlayerData::mLessons.find(general_);
    return (waiting && waiting->skill == skill) || pupil().knows(skill);
}

// How often a pupil understands each of the skills. What he knows can be drawn as well, so it is marked before he pays.
void SkillTraining::showChances(bool sure)
{
    const auto trainer = m_trainGeneralId < 0 ? nullptr : PlayerData::getGeneralById(m_trainGeneralId);
    const auto skills = trainer ? trainer->getSkillIndex() : std::vector<int>();
    int taught = 0;
    for (std::size_t slot = 1; slot < skills.size(); ++slot) {
        if (skills[slot] < 0) continue;
        ++taught;
        trainer_->at(fmt::format("img_skills/img_skill{}", slot))
            .the<Text>("txt_rate")
            .setText(knows(skills[slot]) ? Msg::getMsgByKey("key_knownSkill")
                                         : fmt::format("{}%", chanceToLearn(*trainer, pupil(), slot, sure)));
    }
    chance_.node().setShown(taught > 0);
    chance_->flushTextKey(sure ? "key_lessonSure" : "key_lessonChance");
}

void SkillTraining::showFree(bool free)
{
    free_->setShown(free);
    line_->setShown(free);
    showChances(free);
}

void SkillTraining::showPupil(const Node& place, int general)
{
    General& own = *PlayerData::getGeneralById(general);
    place.the<Image>("img_general/img_icon").setPicture(own.getIcon());
    place.the<Text>("img_general/img_icon/txt_name").setText(own.getGeneralName());
    place.the<Image>("img_box").setPicture(ui_getGeneral::getGeneralBox(rowOf(general)));
    place.the<Image>("ground").setPicture(ui_getGeneral::getGeneralGround(rowOf(general)));
    showSkills(place.at("img_skills"), "img_skill", "", general);
}

// What he knows besides his command.
void SkillTraining::showSkills(const Node& slots, const char* slot, const char* picture, int general)
{
    const General& own = *PlayerData::getGeneralById(general);
    const auto skills = own.getSkillIndex();
    for (int i = 1; i < int(skills.size()); ++i) {
        Node& place = slots.at(slot + std::to_string(i));
        const int id = skills[std::size_t(i)];
        place.setShown(id >= 0);
        if (id < 0) continue;
        const auto skill = GameConfigData::m_skillData.at(id);
        place.the<Image>(picture).setPicture(skill->m_icon);
        place.the<Image>(picture).setGrey(general != general_ && knows(id));
        auto& button = place.the<CustomButton>();
        button.onPointDown.clear();
        button.onPointUp.clear();
        const int level = own.getSkillLevelBySortIdx(i);
        screen().bubbleWhilePressed(button, *bubble_, [skill, level] { return SkillSlot::tell(*skill, level); });
    }
}

// ---------------------------------------------------------------- who teaches
void SkillTraining::updateTrainSelect()
{
    pair_->setShown(false);
    trainButton.node().setShown(false);
    chooseList_->setShown(true);
    listed_ = trainersOf(general_);
    std::erase(listed_, m_trainGeneralId);
    nobody_->setShown(listed_.empty());
    BaseUI::fillList(*candidates, "Prefabs/Item/ui_GeneralTrainer", listed_, [this](Node& row, int id, int) {
        General& own = *PlayerData::getGeneralById(id);
        row.the<Image>("img_generalIcon").setPicture(own.getIcon());
        row.the<Text>("img_generalIcon/Text").setText(own.getGeneralName());
        row.the<Image>("Image").setPicture(ui_getGeneral::getGeneralBox(rowOf(id)));
        row.the<Image>("ground").setPicture(ui_getGeneral::getGeneralGround(rowOf(id)));
        showSkills(row.at("box_skill"), "bg_skill", "img_skill", id);
        for (const char* button : {"box_skill/btn_seclet", "Image"})
            row.the<Button>(button).clicked.add(*this, [this, id] { selectTrainer(id); });
    });
    listOpened();
}

Node* SkillTraining::listedTeacher() const
{
    const auto found = std::ranges::find_if(listed_, [this](int id) { return canLearnFrom(id, general_); });
    return found == listed_.end() ? nullptr : candidates->child(int(found - listed_.begin()));
}

void SkillTraining::selectTrainer(int general)
{
    m_trainGeneralId = general;
    updateChoseTrainer();
    trainerChosen();
}

// ---------------------------------------------------------------- the lesson
void SkillTraining::keyTrain()
{
    lessonBegun();
    if (m_trainGeneralId < 0) return AudioManager::playAudio("Click_normal");
    if (!hasRoomToLearn(*PlayerData::getGeneralById(general_))) {
        AudioManager::playAudio("Click_negative");
        return BaseUI::toastKey("key_generalSkillNumLimit");
    }
    if (const Lesson* waiting = PlayerData::mLessons.find(general_)) return askToForget(*waiting);
    train();
}

// Only one skill waits for its place: the next one pushes it out.
void SkillTraining::askToForget(const Lesson& waiting)
{
    const std::string name = PlayerData::getGeneralById(general_)->getGeneralName();
    auto* dialog = MsgDialog::ask(
        *this, Msg::getMsgByKey("key_lessonWaits", nameOf(waiting), name), [this] { train(); }, true);
    if (!dialog) return;
    dialog->m_btnOk->setDear();
    dialog->m_ClickOk = Callback<>(*this, [this, waiting] { showCompleteTrain(waiting); });
}

void SkillTraining::train()
{
    const int price = rowOf(m_trainGeneralId).TrainPrice;
    const bool sure = isFirstLesson();
    if (!sure && !pay(TYPE_MONEY, price)) return;
    PlayerData::mIsteachGeneralTrain |= sure; // kept with what it brings
    const auto lesson = learnFrom(*PlayerData::getGeneralById(m_trainGeneralId), pupil(), sure, Random::game());
    if (lesson) PlayerData::mLessons[general_] = *lesson;
    PlayerData::saveToFile();
    if (sure) showFree(false); // he may come back to this trainer
    AudioManager::playAudio(lesson ? "skill_succeed" : "skill_fail");
    if (lesson)
        showCompleteTrain(*lesson);
    else
        showRetryPanel(price);
}

void SkillTraining::showCompleteTrain(const Lesson& lesson)
{
    const BaseSkillData& skill = *GameConfigData::m_skillData.at(lesson.skill);
    gainedCard_->the<Text>("txt_GeneralName")
        .setText(PlayerData::getGeneralById(general_)->getGeneralName() + Msg::getMsgByKey("key_GetTheSkill"));
    gainedCard_->the<Image>("img_icon").setPicture(skill.m_icon);
    gainedCard_->the<Text>("txt_SkillName").setText(skill.m_name);
    gainedCard_->the<Text>("txt_detail").setText(skill.getDescrib(lesson.level));
    m_getSkillPanel->setShown(true);
    const auto comeFrom = [](Node& part, Vec2 away, double delay) {
        finishTweens(part);
        const Vec2 home = part.anchoredPosition();
        part.setAnchoredPosition(home + away);
        moveAnchoredTo(part, home, .5).ease(Ease::OutBack).delay(delay);
    };
    comeFrom(*gained_, {-1200, 0}, 0);
    const auto box = [this](int slot) -> Node& { return boxes_->at("box_" + std::to_string(slot)); };
    for (int slot = 1; slot <= 4; ++slot) showBox(box(slot), slot, lesson);
    boxes_->the<HorizontalLayout>().arrange(); // they come to where it puts them
    for (int slot = 1; slot <= 4; ++slot) comeFrom(box(slot), {0, -300}, .1 * (slot - 1));
}

void SkillTraining::showBox(Node& box, int slot, const Lesson& lesson)
{
    const General& own = *PlayerData::getGeneralById(general_);
    box.setShown(slot <= own.maxSkillNum());
    const int id = own.getSkillIndex()[std::size_t(slot)];
    const BaseSkillData* skill = id < 0 ? nullptr : GameConfigData::m_skillData.at(id).get();
    box.the<Text>("txt_title").setText(skill ? skill->m_name : Msg::getMsgByKey("key_empty_skill"));
    box.the<Text>("txt_detail").setText(skill ? skill->getDescrib(own.getSkillLevelBySortIdx(slot)) : "");
    box.the<Image>("img_icon").setPicture(skill ? skill->m_icon : emptySkill);
    auto& change = box.the<Button>("btn_change");
    const bool inborn = skill && rowOf(general_).skillidx[std::size_t(slot)] == id; // it stays
    change.node().setShown(!inborn);
    box.at("own").setShown(inborn);
    change.clicked.clear();
    change.clicked.add(*this, [this, slot, lesson] { placeSkill(slot, lesson); });
}

void SkillTraining::placeSkill(int slot, const Lesson& lesson)
{
    PlayerData::getGeneralById(general_)->changeSkill(slot, lesson.skill, lesson.level);
    PlayerData::mLessons.erase(general_);
    PlayerData::saveToFile();
    m_trainGeneralId = -1;
    m_getSkillPanel->setShown(false);
    updateChoseTrainer();
    Node& place = learner_->at(fmt::format("img_skills/img_skill{}", slot));
    destroyAfter(makeFrom("Prefabs/uiEffect/skillUp", &place), .6);
    pop(place, 2);
    learned();
}

void SkillTraining::showRetryPanel(int price)
{
    m_retryPanel->setShown(true);
    const Lesson* waiting = PlayerData::mLessons.find(general_);
    failed_->setText(waiting ? Msg::getMsgByKey("key_notLearnedWaits", nameOf(*waiting)) : Msg::getMsgByKey("key_notLearned"));
    retry_->node().the<Text>("txt_num").setText(std::to_string(price));
    screen().popIn(*retryBg_, .5, Ease::OutBack);
}

void SkillTraining::hideRetryPanel()
{
    screen().shrinkOut(*retryBg_, .5, Ease::InBack).then(*this, [this] { m_retryPanel->setShown(false); });
}
