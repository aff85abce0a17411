#pragma once
// The iPhone's side of the game. This build has none: what asks it runs on unchanged and gets nothing.
#include "foundation/singleton.h"

#include <functional>
#include <string>

namespace zem {

class IOSBrige : public Singleton<IOSBrige> {
public:
    void requestToWeb(const std::string& /*url*/) {}
    void requestRate() {}
    void requestshowProgress(const std::string& /*msg*/) {}
    void requestDisProgress() {}
    void requestCopyText(const std::string& /*txt*/) {}
    [[nodiscard]] bool isLoginGameCenter() const { return false; }
    [[nodiscard]] std::string getGameCenterLocalPlayerId() const { return "testmac"; }
    [[nodiscard]] std::string getGameCenterLocalPlayerName() const { return "testmac"; }
    void requestAuthenGamecenter(const std::function<void()>& /*done*/) {}
};

}
