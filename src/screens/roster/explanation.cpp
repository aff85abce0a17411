#include "screens/roster/explanation.h"

#include "foundation/audio_manager.h"

GuidView& explain(BaseUI& screen, Node& part, const std::string& text, Callback<> next)
{
    GuidView& guide = screen.spotlight(part, text);
    Node& over = Node::make("over", &guide.node());
    over.setBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
    auto& ground = over.add<Image>();
    ground.setPicture("UI/theme/white");
    ground.setColor({0, 0, 0, 0});
    ground.setCatches(true);
    auto& everywhere = over.add<Button>();
    everywhere.setSound("none"); // until it can have been read
    everywhere.clicked.add(screen, [&guide, next] {
        if (guide.mTxtPanel->shownSelf() && guide.mTxtPanel->scale().y < 1) return; // nobody can have read it yet
        AudioManager::playAudio("Click_normal");
        destroy(guide.node());
        next();
    });
    return guide;
}
