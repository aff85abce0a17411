#pragma once
// What every view of the game is: a component at the root of its layout. It has a canvas, comes in and leaves with an animation, and
// offers what all screens do with the things on them.
//
//     <node name="ui_exitGame">
//       <ui_exitGame tweenType="sale" tweenTransform="Canvas/Panel/bg"/>
//       <node name="Canvas"><Canvas/><node name="Panel" …>…             the backdrop, which fades in, and all else below it
//
// While a view is closing, what is on it does nothing any more.
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/broadcast.h"
#include "foundation/types.h"
#include "ui/child.h"
#include "ui/countdown.h"
#include "ui/ui_param.h"

class CustomButton;
class GuidView;
class UIManager;

enum class dotweenType : int {
    dotweenType_none = -1,
    dotweenType_upTodown,
    dotweenType_sale,
    dotweenType_lTor,
    dotweenType_rTol,
    dotweenType_max
};

class BaseUI : public engine::Component, public engine::Grouping, public HasChildren {
public:
    using UIExitEvent = Event<BaseUI&>;
    static void fields(Fields& f);

    // ---- life: a view overrides them and calls its base
    void onStart() override; // the start-up: canvas, order, initView, then the enter animation
    void onStartFailed() override;
    void onDestroy() override; // tells the exit listeners
    virtual void setSortOrder(int orderId);
    virtual void initView(const uiParam&) {} // fills it from its bag
    virtual Steps initViewFinish();          // comes in
    virtual void showExitAnimation(Callback<> exitTweenCallback);
    virtual void onDisAppear() {} // lost the focus
    virtual void onReAppear() {}  // got it, for the first time before its start-up

    void requestFocus();
    void addExitListener(Callback<BaseUI&> listener) { m_exitListener.add(std::move(listener)); }
    void close(); // UIManager::DestoryView

    // ---- notes that rise and fade
    void ShowToast(Node& mCanvas, const std::string& str, Color c, int fontsize = 20);
    void ShowToast(Node& mCanvas, const std::string& str, Color c, const std::string& bgPath, int fontsize = 20,
                   bool heightWithText = false, bool showInTop = false, float addFadeTime = 0);
    static void toast(const std::string& text); // in front of everything, also when this view leaves: what screens use
    static void toastKey(const std::string& key);

    // ---- panels that come and go
    virtual void PopupWindowsAnimation(Node& targetTrans, bool isShow, Callback<> closeCallback = {});
    void enterAnim(Node& trs, Callback<> ua = {});
    void exitAnim(Node& trs, Callback<> ua = {});
    // Grows from nothing, and shrinks away: into the button that the view came from, where a place is given. On its way out nothing on
    // it answers.
    Tween popIn(Node& panel, double seconds = .3, Ease ease = Ease::OutQuad);
    Tween shrinkOut(Node& panel, double seconds = .3, Ease ease = Ease::OutQuad, Vec3 into = {});
    void fadeBackdrop(bool in, double seconds = .3); // of a dialog whose panel comes and goes by these two
    // What most dialogs do with both: it opens, and closes into the button whose place its opener gave it as "targetPos". `after`: behind
    // it.
    void comeIn(Node& panel);
    void leave(Node& panel, std::function<void()> after = {});
    // Between its place and one beside the screen; the same holds.
    Tween slideIn(Node& panel, Vec2 place, double seconds = .5, Ease ease = Ease::OutQuad);
    Tween slideOut(Node& panel, Vec2 place, double seconds = .5, Ease ease = Ease::OutQuad);

    // ---- objects by path or, with isConChild, by name anywhere below
    [[nodiscard]] static Node* Find(const Node& parent, std::string_view name, bool isConChild = false);
    template<class T> [[nodiscard]] static T* Find(const Node& parent, std::string_view name, bool isConChild = false)
    {
        const Node* there = isConChild ? nullptr : parent.find(name);
        if (T* found = there ? there->get<T>() : nullptr) return found;
        for (const Node* c : parent.children()) {
            T* found = c->name() == name ? c->get<T>() : nullptr;
            if (!found) found = Find<T>(*c, name, isConChild);
            if (found) return found;
        }
        return nullptr;
    }
    template<class T> [[nodiscard]] static T* FindCompontent(const Node& parent, std::string_view name, bool isConChild = false)
    {
        return Find<T>(parent, name, isConChild);
    }
    static void registButtonEvent(const Node& widgetRoot, std::string_view widgetName, Callback<> ua);
    static void registButtonEventByPath(const Node& widgetRoot, std::string_view widgetPath, Callback<> ua);
    template<class F> void on(Button& button, F does) { button.clicked.add(*this, std::move(does)); }
    template<class F> void on(const Child<Button>& button, F does) { on(*button, std::move(does)); }

    static void visibleGameobject(Node& trs, bool isvisible) { trs.setShown(isvisible); }
    static void visibleChildObj(Node& trs, bool isvisible);
    static void visibleAllObj(Node& trs, bool isvisible);
    static void visibleChildByIdx(Node& trs, int idx, bool visible);
    static void destoryChildObj(Node& trs);
    static void exitToast(Node& go) { destroy(go); }
    static void fadeOut(float t, Node& trs);

    void excuteDelayTime(float delay, Callback<> ua); // silent when the view is gone before

    // ---- what many screens repeat
    // Hears a broadcast for as long as it lives.
    template<class F> void listen(const std::string& key, F heard)
    {
        BroadcastCenter::addListener(key, BroadcastListener(*this, std::move(heard)));
    }
    // One copy of a template for each row, in place of what was there: fill(cell, row, its number).
    template<class Rows, class Fill> static void fillList(Node& content, const std::string& cell, const Rows& rows, Fill fill)
    {
        destoryChildObj(content);
        int number = 0;
        for (auto&& row : rows) fill(makeFrom(cell, &content), row, number++);
    }
    // The same for a class of cells: fillList<TroopCell>(..., [this](TroopCell& cell, const Troop& troop, int number) { ... }).
    template<class C, class Rows, class Fill> static void fillList(Node& content, const std::string& cell, const Rows& rows, Fill fill)
    {
        fillList(content, cell, rows, [&](Node& made, auto&& row, int number) { fill(made.the<C>(), row, number); });
    }
    // The text counts down to the moment ("01:02:05", or as `form` writes the seconds that are left); then, at once when it has come
    // already, `over` runs.
    static Countdown& countDown(Text& text, DateTime end, Callback<> over = {}, Countdown::Form form = {});
    // Leads the player to something on this view; the step is over when the screen destroys what is returned. Without a text it only
    // points.
    GuidView& spotlight(Node& target, const std::string& text = {});
    // While a finger is on the button, the bubble stands beside it with this text in its child "txt"; after a mere tap long enough to read.
    void bubbleWhilePressed(CustomButton& button, Node& bubble, std::function<std::string()> text);
    // A tap on a toggle below the bar plays a click and tells its number.
    void useTabs(const Node& bar, Callback<int> chosen);
    static void showTab(const Node& bar, int number); // as the one that is on, without a word

    [[nodiscard]] GroupLook groupLook() const override { return {.answers = !closing_}; }

    // ---- set by the layout; openers may still change the mode before the first frame
    Canvas::Mode canvasRenderMode = Canvas::Mode::camera;
    Handle<Node> m_tweenTransform; // what comes in and leaves; none: no animation
    dotweenType m_tweenType = dotweenType::dotweenType_none;
    bool m_exitWithTweener = true;

    uiParam m_paramSession;
    Handle<Canvas> m_Canvas;
    Handle<UIManager> m_manager;
    bool m_hasFocus = false, m_initTweenCmpt = false;
    UIExitEvent m_exitListener;
    Color panelSrcColor{0, 0, 0, 0};
    Callback<> m_initTweenerCallback; // when it has come in

protected:
    // ---- for views that are opened from the campaign's map and at war
    void overlayAtWar();     // first in their start-up: there they lie on the screen itself
    static void backToMap(); // at war to the choice of a country

    [[nodiscard]] Node& canvas() const { return m_Canvas->node(); }
    [[nodiscard]] Image* backdrop() const; // "Panel" below the canvas

private:
    friend UIManager;
    Tween move(bool in);
    void comeToFront();
    bool closing_ = false;
    int bubbles_ = 0;   // that were shown so far
    bool held_ = false; // the finger stays on the button of the last one
};

template<> struct engine::EnumNames<dotweenType> {
    static constexpr std::pair<std::string_view, dotweenType> names[] = {{"none", dotweenType::dotweenType_none},
                                                                         {"upTodown", dotweenType::dotweenType_upTodown},
                                                                         {"sale", dotweenType::dotweenType_sale},
                                                                         {"lTor", dotweenType::dotweenType_lTor},
                                                                         {"rTol", dotweenType::dotweenType_rTol}};
};
