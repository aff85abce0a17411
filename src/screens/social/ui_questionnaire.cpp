// The officer's examination (view 87): every answer is right, and the first one who hands it in completely is paid for it. "action" in the
// bag follows when it was handed in.
#include "data/game_config_data.h"
#include "foundation/constant_data.h"
#include "profile/gifts.h"
#include "ui/ui_item_get.h"

// A question with two answers.
class QuestionnaireItemCell : public Cell {
public:
    void show(const Questionnaire& question)
    {
        node().setName(fmt::format("select{}", question.groupId));
        question_->setText(question.msg);
        for (std::size_t i = 0; i < answers_.size(); ++i) answers_[i].text->setText(question.list[i].msg);
    }
    [[nodiscard]] int chosen() const // -1: none
    {
        const auto on = std::ranges::find_if(answers_, [](const Answer& answer) { return answer.toggle->on(); });
        return on == answers_.end() ? -1 : int(on - answers_.begin());
    }

private:
    struct Answer {
        Child<Text> text;
        Child<Toggle> toggle;
    };
    Child<Text> question_{this, "question_title/Text"};
    std::array<Answer, 2> answers_{Answer{{this, "toggle1/Text"}, {this, "toggle1/Toggle"}},
                                   {{this, "toggle2/Text"}, {this, "toggle2/Toggle"}}};
};
REGISTER_COMPONENT(QuestionnaireItemCell)

class ui_questionnaire : public View<ui_questionnaire, View_Id::ui_questionnaire> {
public:
    void onStart() override
    {
        View::onStart();
        std::vector<Questionnaire> questions;
        for (const auto& [id, question] : GameConfigData::mQuestionnaireDatas) questions.push_back(question);
        fillList<QuestionnaireItemCell>(*content, "Prefabs/Item/questionnaireItem", questions,
                                        [](QuestionnaireItemCell& cell, const Questionnaire& question, int) { cell.show(question); });
        on(makeFrom("Prefabs/Item/question_enter", &*content).the<Button>("Button"), [this] { Commit(); });
        on(btn_close, [this] { close(); });
    }

    void Commit()
    {
        playerSelected.clear();
        for (const auto& [id, question] : GameConfigData::mQuestionnaireDatas) {
            const int answer = content->child(id)->the<QuestionnaireItemCell>().chosen();
            if (answer < 0) return toastKey("key_haveOptionNotSelected");
            playerSelected[id] = question.list[std::size_t(answer)].statistival;
        }
        addExitListener(Callback<BaseUI&>([gains = Gifts::examination.collect()](BaseUI&) { ui_itemGet::showGains(gains); }));
        m_paramSession.getValue("action", Callback<>())();
        BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
        close();
    }

private:
    std::map<int, std::string> playerSelected;
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, content{mRoot, "ScrollRect/Viewport/Content"};
    Child<Button> btn_close{mRoot, "ui_title/btn_close"};
};
REGISTER_COMPONENT(ui_questionnaire)
