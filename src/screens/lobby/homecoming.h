#pragma once
// What the player comes to his table with. The scene "UIScene" is loaded with it; title and lobby use it up.
//
//     loadScene("UIScene", Homecoming{.from = Homecoming::aMission, .won = true});

struct Homecoming {
    enum From { theStart, aMission, theWar } from = theStart; // the war for Europe: then the title opens
    bool won = false;                                         // this mission: it may close a part of the story
};
