#include "toast.h"

#include "engine/scene/tween.h"
#include "engine/scene/world.h"
#include "engine/stage/image.h"
#include "engine/stage/text.h"
#include "foundation/text.h"

namespace {
constexpr const char* picture = "PiecesIcon/img_toastbg";
constexpr Color textOnDark = {.965f, .89f, .69f, 1};
constexpr float pitch = 34; // from one note to the next

Text& makeText(const std::string& str, Color color, int size)
{
    auto& text = Node::make("toastText").add<Text>();
    text.setText(str);
    text.setFontSize(float(size));
    text.setColor(color);
    text.setAlign(Text::Align::center, Text::Vertical::middle);
    text.setWrap(false);
    text.setShadow({.1f, .06f, .08f, .8f});
    return text;
}

// Once it can have been read. The object goes when it has faded.
Tween fadeAway(Node& part, const std::string& text, double time)
{
    return fadeTo(part, 0, time).delay(std::max(1.5, readingTime(text))).then(part, [&part] { destroy(part); });
}

// From the lower part of the canvas upwards.
void rise(Node& part, Node& canvas, const std::string& text, bool realTime, double fadeTime)
{
    part.setParent(&canvas, Node::Keep::local);
    const float low = 200 - canvas.size().y / 2;
    part.setLocalPosition({0, low});
    auto up = moveLocalYTo(part, low + 200, 1);
    auto fade = fadeAway(part, text, fadeTime);
    if (!realTime) return;
    up.inRealTime();
    fade.inRealTime();
}

// What lies behind it, and the text.
std::array<Node*, 2> makeNote(const std::string& str, Color color, const std::string& background, int fontSize, bool heightWithText)
{
    auto& back = Node::make("toastbg").add<Image>();
    back.setPicture(background);
    Text& text = makeText(str, color, fontSize);
    const Vec2 size{text.preferredWidth() + 10, heightWithText ? text.preferredHeight() - 10 : float(fontSize) + 10};
    const PictureInfo* info = pictureInfo(background);
    const float ends = info ? info->border.left + info->border.right : 0; // the text stands between them
    back.node().setSize({size.x + ends, size.y});
    text.node().setSize(size);
    return {&back.node(), &text.node()};
}
}

void riseText(Node& canvas, const std::string& str, Color color, int fontSize)
{
    Text& text = makeText(str, color, fontSize);
    text.node().setSize({text.preferredWidth() + 10, float(fontSize) + 10});
    rise(text.node(), canvas, str, false, .6);
}

void riseNote(Node& canvas, const std::string& str, Color color, const std::string& background, int fontSize, bool heightWithText,
              bool inTop, double addFadeTime)
{
    if (str.empty()) return;
    for (Node* part : makeNote(str, color, background, fontSize, heightWithText)) {
        if (inTop) part->add<Canvas>().setOrder(99);
        rise(*part, canvas, str, true, .6 + addFadeTime);
    }
}

void Toast::show(const std::string& text)
{
    if (text.empty()) return;
    std::vector<Toast*> earlier;
    for (Node* n : topNodes())
        if (auto* toast = n->get<Toast>()) earlier.push_back(toast);
    for (std::size_t i = earlier.size(); i-- > 0;) {
        Toast& toast = *earlier[i];
        const bool again = toast.text_ == text;
        if (again || strip_)
            destroy(toast.node());
        else
            toast.makeRoom();
        if (again && !strip_) break; // those above it have room already
    }

    Node& node = Node::make("toast");
    surviveScenes(node);
    auto& canvas = node.add<Canvas>();
    canvas.setMode(Canvas::Mode::overlay);
    canvas.setLayer("UI");
    canvas.setOrder(1000);
    auto& toast = node.add<Toast>();
    toast.text_ = text;
    Node& place = Node::make("place", &node);
    place.setBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
    toast.place_ = place;
    if (!popUp_) toast.begin();
}

void Toast::waitFor(Node& popUp) { popUp_ = popUp; }

void Toast::standOn(Group& strip) { strip_ = strip; }

void Toast::begin()
{
    constexpr int fontSize = 20;
    begun_ = true;
    if (!strip_) return riseNote(*place_, text_, textOnDark, picture, fontSize);
    fadeTo(*strip_, 0, .1).inRealTime();
    const Node& strip = strip_->node();
    for (Node* part : makeNote(text_, textOnDark, picture, fontSize, false)) {
        part->setParent(&*place_, Node::Keep::local);
        part->setLocalPosition(Screen::toCanvas(toScreen(strip, strip.area().centre())));
        fadeAway(*part, text_, .6).inRealTime();
    }
}

void Toast::makeRoom() { moveLocalYTo(*place_, pitch * float(++later_), .2).inRealTime(); }

void Toast::onFrame()
{
    if (!begun_ && !popUp_)
        begin();
    else if (begun_ && place_->childCount() == 0) {
        destroy(node());
        if (strip_) fadeTo(*strip_, 1, .2).inRealTime();
    }
}
