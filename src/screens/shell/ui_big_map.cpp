#include "screens/shell/ui_big_map.h"

#include "foundation/audio_manager.h"
#include "screens/shell/main_view.h"

REGISTER_COMPONENT(ui_BigMap)

void ui_BigMap::onStart()
{
    View::onStart();
    AudioManager::playMusic(AudioManager::m_defaultPlayer, "Level_campaign", true);
    on(m_return, [] {
        AudioManager::playAudio("Click_negative");
        MainView::showView();
    });
}
