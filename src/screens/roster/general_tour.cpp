#include "screens/roster/general_tour.h"

#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/general_roster.h"
#include "profile/player_data.h"
#include "screens/roster/explanation.h"
#include "screens/roster/general_page.h"
#include "screens/roster/skill_training.h"
#include "screens/roster/skill_upgrade.h"
#include "ui/msg_dialog.h"

REGISTER_COMPONENT(GeneralTour)

namespace {
void done(bool& flag)
{
    flag = true;
    PlayerData::saveToFile();
}

int pupil()
{
    const auto all = generalsOnShow();
    const auto found = std::ranges::find_if(all, canLearn);
    return found == all.end() ? -1 : *found;
}
}

GeneralTour::Kind GeneralTour::due()
{
    if (!PlayerData::mIsTeachGeneralView) return Kind::view;
    if (!PlayerData::mIsteachCustomGeneral && PlayerData::hasCustomGeneral()) return Kind::own;
    return !PlayerData::mIsteachGeneralTrain && pupil() >= 0 ? Kind::training : Kind::none;
}

int GeneralTour::firstGeneral()
{
    switch (due()) {
    case Kind::view: {
        const auto all = generalsOnShow();
        return !all.empty() && PlayerData::hasGeneral(all.front()) ? all.front() : -1;
    }
    case Kind::own: return CustomGeneral::id;
    case Kind::training: return pupil();
    default: return -1;
    }
}

// ---------------------------------------------------------------- pointing
void GeneralTour::onFrame()
{
    if (spot_ && (!target_ || !target_->shown())) end();
}

void GeneralTour::point(Node& target, const std::string& text, Node* clear)
{
    end();
    if (!target.shown()) return;
    target_ = target;
    if (list_ = target.getAbove<ScrollView>(); list_) {
        list_->scrollTo(target);
        list_->setLocked(true);
    }
    spot_ = screen().spotlight(target, text);
    spot_->setMaskColor({0, 0, 0, 0});
    if (clear) spot_->keepClear(*clear);
}

void GeneralTour::end()
{
    if (spot_) destroy(spot_->node());
    spot_ = nullptr;
    if (list_) list_->setLocked(false);
    list_ = nullptr;
}

void GeneralTour::explain(Node& panel, const std::string& text, Callback<> next)
{
    end();
    target_ = panel;
    spot_ = ::explain(screen(), panel, text, std::move(next));
}

// ---------------------------------------------------------------- its steps
void GeneralTour::pageOpened(GeneralPage& page)
{
    const Kind kind = due();
    if (!PlayerData::hasGeneral(page.general())) return;
    if (kind == Kind::view)
        explain(*page.abilities, Msg::getMsgByKey("key_teachGeneralAttribute"), Callback<>(*this, [this, &page] { explainSkills(page); }));
    else if (kind == Kind::own && page.general() == CustomGeneral::id)
        point(page.infoButton.node(), Msg::getMsgByKey("key_teachCustomGeneral1"));
    else if (kind == Kind::training && canLearn(page.general()))
        point(page.skillButton.node());
}

void GeneralTour::explainSkills(GeneralPage& page)
{
    explain(*page.skills, Msg::getMsgByKey("key_teachGeneralSkill"), Callback<>(*this, [this, &page] { point(page.skillButton.node()); }));
}

void GeneralTour::skillsOpened(SkillUpgrade& skills)
{
    if (!points()) return;
    if (due() == Kind::training) return point(skills.toTraining.node());
    end();
    if (due() == Kind::view)
        explain(*skills.list->child(0), Msg::getMsgByKey("key_teachGeneralSkillUpgrade"),
                Callback<>([] { done(PlayerData::mIsTeachGeneralView); }));
}

void GeneralTour::aboutOwnRead(GeneralPage& page)
{
    if (due() == Kind::own) point(*page.skills->at("img_skillPart").child(0), Msg::getMsgByKey("key_teachCustomGeneral2"));
}

void GeneralTour::commandChosen(GeneralPage& page)
{
    if (PlayerData::mIsteachCustomGeneral) return;
    done(PlayerData::mIsteachCustomGeneral);
    if (due() == Kind::training && canLearn(page.general())) return point(page.skillButton.node());
    MsgDialog::tell(Msg::getMsgByKey("key_teachCustomGeneral3"));
}

void GeneralTour::trainingOpened(SkillTraining& training)
{
    if (due() == Kind::training && points()) point(training.trainerPlace.node(), Msg::getMsgByKey("key_trainSkill1"));
}

void GeneralTour::trainersListed(SkillTraining& training)
{
    if (due() != Kind::training) return;
    if (const Node* teacher = training.listedTeacher()) point(teacher->at("box_skill/btn_seclet"));
}

// However he came here.
void GeneralTour::trainerChosen(SkillTraining& training)
{
    if (training.isFirstLesson()) point(training.trainButton.node(), Msg::getMsgByKey("key_trainSkill2"));
}
