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
    // him. Only whom the player sends from his own roster lifts the morale of those whom he leads.
    void show(BaseUI& screen, int generalId, int country, Node& bubble, int leadsWith = 0, bool liftsMorale = true);
    // In the war for Europe nobody commands a whole battle: his orders of the day, the first skill, are of no use.
    void hideOrders() { skills_->child(0)->setShown(false); }

    // As he is called and looks, owned or not.
    [[nodiscard]] static std::string nameOf(int generalId);
    [[nodiscard]] static std::string iconOf(int generalId);

private:
    void showAbilities(const GeneralData& data, int level, bool liftsMorale);

    Child<Node> photo_{this, "ui_generalPhoto"};
    Child<Image> m_icon{photo_, "img_general"}, frame_{photo_, "img_box"}, ground_{photo_, "ground"}, m_flag{photo_, "img_flag"};
    Child<Text> m_name{photo_, "txt"}, m_level{photo_, "txt_level/Text"};
    Child<Node> radar_{this, "ui_generalAbility/part_five"}, words_{this, "ui_generalAbility/part_abilityWords"};
    Child<Node> skills_{this, "ui_generalSkill/img_skillPart"};
};
