#pragma once
// What the buttons do that lead to the game's pages, on whatever screen they stand.

struct SocialButtons {
    static void follow();                      // not in Chinese: opens the page that tells news, and a daily task may ask for it
    static void joinChatGroup();               // medals, once in a profile
    [[nodiscard]] static bool leadSomewhere(); // a release may have no pages: then nothing that shows them opens by itself
};
