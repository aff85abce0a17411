#pragma once
// The way into a battle: a general of the player's country, while the board is set up behind him. It makes the board, prepares what the
// battle will show, and enters "GameScene" with a tap. A board that can't be made is told, and the tap leads back.
#include "engine/scene/world.h"
#include "engine/stage/animation_widget.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "ui/child.h"

class LoadingView : public Component, public HasChildren {
public:
    void onCreate() override;
    void onStart() override;
    void onFrame() override;
    [[nodiscard]] static std::string campPicture(); // behind it: of the chosen battle

private:
    enum class State { map, scene, ready, entered, failed };
    void showCountry();
    Steps prepare();
    void begin();
    void showProgress(float bar, float percent);
    void beReady(State state);
    void tap();
    void goBack(); // there is no board

    State state_ = State::map;
    Loading req, screen_, operation; // what the battle shows; its screen; the scene
    float m_time = 0;                // since the scene is being loaded

    Child<Image> camp_{this, "bg/camp"};
    Child<Image> m_flagImg{this, "flag"}, m_generalImg{this, "general"};
    Child<Text> m_name{this, "txt_name"}, m_des{this, "txt_des"};
    Child<Image> m_progressImg{this, "progress/fill"};
    Child<Text> m_txtPecent{this, "progress/Text"};
    Child<Text> m_spLoading{this, "loading"};
    Child<AnimationWidget> m_spEnter{this, "taptocontinue"};
    Child<Button> m_bgBtn{this, "bg"};
};
