#pragma once
// A general with his portrait, abilities and skills, as far as the player has brought him: the theme's part `general_sheet`.
#include "data/generals.h"
#include "engine/stage/image.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "ui/child.h"

class BaseUI;

class GeneralSheet : public Component, public HasChildren {
public:
    // Under the flag of this country. A finger on a skill shows the bubble. Who leads may have a higher level than the player has taught
    // him.
    void show(BaseUI& screen, int generalId, int country, Node& bubble, int leadsWith = 0);
    // In the war for Europe nobody commands a whole battle: his orders of the day, the first skill, are of no use.
    void hideOrders() { m_skills->child(0)->setShown(false); }

    // As he is called and looks, owned or not.
    [[nodiscard]] static std::string nameOf(int generalId);
    [[nodiscard]] static std::string iconOf(int generalId);

private:
    void showAbilities(const GeneralData& data, int level);

    Child<Node> m_photo{this, "ui_generalPhoto"};
    Child<Image> m_icon{m_photo, "img_general"}, m_frame{m_photo, "img_box"}, m_ground{m_photo, "ground"}, m_flag{m_photo, "img_flag"};
    Child<Text> m_name{m_photo, "txt"}, m_level{m_photo, "txt_level/Text"};
    Child<Node> m_radar{this, "ui_generalAbility/part_five"}, m_words{this, "ui_generalAbility/part_abilityWords"};
    Child<Node> m_skills{this, "ui_generalSkill/img_skillPart"};
};
