#include "screens/lobby/ui_general_active_skill.h"

REGISTER_COMPONENT(ui_generalActiveSkill)
