#pragma once
// What the game asks of the phone. The desktop has its own clipboard and browser, and its program ends as one does on Android.
#include <string>

namespace zem::Common {

struct mobileMethd {
    static void copyTextToClipboar(const std::string& txt);
    static void Rate();                              // opens the game's own page in the store
    static void openApp(const std::string& package); // another game's
    [[nodiscard]] static bool isInstallGame(const std::string& /*package*/) { return false; }
    static void showProgress(); // an iPhone's own sign that something is under way
    static void DisProgress();
    static void ExitGameImmediately(); // after this frame; not on an iPhone
};

}
