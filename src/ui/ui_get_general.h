#pragma once
// The card of a newly gained general: "generalId" in its bag, and "closeEvent" for what follows.
#include "data/generals.h"
#include "ui/view.h"

class ui_getGeneral : public View<ui_getGeneral, View_Id::ui_getGeneral> {
public:
    void onCreate() override;
    void onStart() override;
    [[nodiscard]] static std::string getGeneralBox(const GeneralData& gd);    // his portrait's frame, by the highest rank he can reach
    [[nodiscard]] static std::string getGeneralGround(const GeneralData& gd); // what is behind him, by his country

private:
    void showGeneral(const GeneralData& general);
    Steps open();
    void keyClose();

    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Node> m_imgBg{m_root, "bg"};
    Child<Image> m_borderBg{m_imgBg, "img_borderBg"}, m_border{m_borderBg, "img_border"};
    Child<Image> m_icon{m_imgBg, "img_icon"};
    Child<Text> m_name{m_icon, "txt_name"};
    Child<Node> m_skillPanel{m_root, "img_skillPart"};
    Child<Text> m_skillDesTxt{m_root, "txt_skillDes"};
    Child<Group> description_{m_root, "txt_skillDes"};
    Child<Button> close_{m_root, "btn_close"};
};
