#pragma once
// Plays the computer's units and producing buildings, one after the other; stands beside the board.
#include "board/board_logic.h"

namespace zem {

class AILogic : public Component {
public:
    void onCreate() override;
    void onFrame() override;
    void onDestroy() override;

    static inline Handle<AILogic> s_instance;
    [[nodiscard]] static Unit getCurrentActivePieces();

    void startControl(int countryId, float delay);
    void toNextAi(); // the acting unit's step has ended
    void recodeSkipAiState() { m_skipAIEftRecode = m_skipAIEft; }

    bool m_skipAIEft = false;           // what happens now is not shown
    bool m_skipAIEftRecode = false;     // and what follows the acting unit's step
    bool m_curPiecesAiIsEnding = false; // nobody acts
};

}
