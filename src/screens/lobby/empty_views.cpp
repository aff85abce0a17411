// Views that have a number and a layout, and do nothing.
#include "ui/view.h"

class ui_GeneralTrainer : public View<ui_GeneralTrainer, View_Id::ui_GeneralTrainer> {};
class ui_InvestigateAndSurvey : public View<ui_InvestigateAndSurvey, View_Id::ui_InvestigateAndSurvey> {};
class ui_legionSelectedGeneral : public View<ui_legionSelectedGeneral, View_Id::ui_legionSelectedGeneral> {};

REGISTER_COMPONENT(ui_GeneralTrainer)
REGISTER_COMPONENT(ui_InvestigateAndSurvey)
REGISTER_COMPONENT(ui_legionSelectedGeneral)
