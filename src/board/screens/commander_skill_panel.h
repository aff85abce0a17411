#pragma once
// The commander's skill is announced (view 14): his portrait and flag sweep in, the skill lights up, and all goes by itself. Nobody waits.
#include "ui/view.h"

class CommanderSkillPanel : public View<CommanderSkillPanel, View_Id::CommanderSkillPanel> {
public:
    static CommanderSkillPanel* showDialog(int generalId, const uiParam& param = {}, int viewid = int(View_Id::CommanderSkillPanel));
    void initView(const uiParam& param) override;

private:
    void hideAll();
    void flushData();
    Steps play(bool isNewGeneral);
    void startAnima(bool isNewGeneral);
    Steps exitAnimation();

    int mGeneralId = -1;
    Child<Node> mRootView{this, "Canvas/Panel/bg"};
    Child<Image> shade_{mRootView, "shade"}, m_flagBg{mRootView, "img_flagbg"}, m_skillIcon{mRootView, "img_skill"},
        m_generalIconBg{mRootView, "band/img_general_0"};
    Child<Node> flagText_{m_flagBg, "Text"};
    Child<Text> m_skillName{m_skillIcon, "txt_skillName"};
    Child<Image> m_generalIcon{mRootView, "img_general_1"};
    Child<Image> m_GeneralNameBg{m_generalIcon, "img_bg_name"}, m_countryIcon{m_generalIcon, "img_flag"};
    Child<Text> m_generalName{m_generalIcon, "txt_name"};
};
