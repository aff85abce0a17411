#pragma once
// One general teaches another a skill: a trainer is chosen, the lesson is paid, and what was understood gets its place.
#include "profile/general_roster.h"
#include "profile/player_data.h"
#include "ui/base_ui.h"
#include "ui/custom_widgets.h"

class SkillTraining : public Component, public HasChildren {
public:
    void onCreate() override;
    void open(int general);
    void close();              // whatever of it is open; the trainer goes
    [[nodiscard]] bool back(); // from what was learnt to the trainers; it waits for its place. False when there is no such step
    [[nodiscard]] bool isOpen() const;
    [[nodiscard]] bool isFirstLesson() const;  // with this trainer: free and sure, until somebody has had it
    [[nodiscard]] Node* listedTeacher() const; // the first one in the list who knows something new; none when nobody does

    Event<> upgradeWanted, listOpened, trainerChosen, lessonBegun, learned;

    Child<Node> m_choseTrainerPanel{this, "panel_choseTrainer"}, m_getSkillPanel{this, "ui_getSkill"}, m_retryPanel{this, "panel_retry"};
    Child<Button> trainerPlace{m_choseTrainerPanel, "ui_leftPart/img_general2/img_general/img_icon1"};
    Child<Button> trainButton{m_choseTrainerPanel, "ui_rightPart/btn_train"};
    Child<Node> candidates{m_choseTrainerPanel, "ui_chooseList/Content"};

private:
    void showFree(bool free); // the next lesson costs nothing
    void updateChoseTrainer();
    void showPupil(const Node& place, int general);
    void showChances(bool sure);
    [[nodiscard]] const General& pupil() const { return *PlayerData::getGeneralById(general_); }
    [[nodiscard]] bool knows(int skill) const; // the pupil, also when it still waits for its place
    void showSkills(const Node& slots, const char* slot, const char* picture, int general);
    void updateTrainSelect();
    void selectTrainer(int general);
    void keyTrain();
    void askToForget(const Lesson& waiting);
    void train();
    void showCompleteTrain(const Lesson& lesson);
    void showBox(Node& box, int slot, const Lesson& lesson);
    void placeSkill(int slot, const Lesson& lesson);
    void showRetryPanel(int price);
    void hideRetryPanel();
    [[nodiscard]] BaseUI& screen() const { return *node().getAbove<BaseUI>(); }

    int general_ = -1, m_trainGeneralId = -1;
    std::vector<int> listed_; // who can teach him
    Child<Node> pair_{m_choseTrainerPanel, "ui_leftPart"}, chooseList_{m_choseTrainerPanel, "ui_chooseList"};
    Child<Node> learner_{pair_, "img_general1"}, trainer_{pair_, "img_general2"};
    Child<CustomText> chance_{pair_, "chance"};
    Child<Node> nobody_{chooseList_, "txt_noGeneral"}, bubble_{this, "skillPanel"};
    Child<Button> toUpgrade_{m_choseTrainerPanel, "img_secondTitle/btn_upgrade"};
    Child<Node> coin_{trainButton, "img_coin"}, free_{trainButton, "txt_free"}, line_{trainButton, "img_redline"};
    Child<Text> price_{trainButton, "txt_num"};
    Child<Node> gained_{m_getSkillPanel, "ui_topPart"}, gainedCard_{gained_, "img_bg"}, boxes_{m_getSkillPanel, "ui_downPart"};
    Child<Node> retryBg_{m_retryPanel, "Bg"};
    Child<Text> failed_{retryBg_, "txt"};
    Child<Button> cancel_{retryBg_, "btn_cancel"}, retry_{retryBg_, "btn_retry"};
};
