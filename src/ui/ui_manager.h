#pragma once
// Opens and closes the views of a scene and keeps those that are open on one stack, whose top has the focus. A view is a row of the
// table of views, a layout and a class; see view.h for how one is written.
//
// An opened view exists at once, so that the caller can still set its fields; its start-up follows in its first frame. A closed one
// leaves with its exit animation, and only then does the view below get the focus back.
#include "data/view_data.h"
#include "engine/scene/node.h"
#include "engine/scene/ordered_map.h"
#include "ui/ui_param.h"

class BaseUI;

class UIManager : public engine::Component {
public:
    // ---- a full view takes the place of all that are open. None: the number has no row or no view in its layout, or there is no
    // manager any more, as in the destroy hooks of a scene that ends.
    static void setNextView(int view);
    static BaseUI* loadView(const uiParam& param = {});
    // Behind the mask the screen turns black first; the view opens half a second later, and nothing is returned.
    static BaseUI* loadView(int vtype, const uiParam& param = {}, bool showMask = false);
    static void loadViewWithMask(int vtype, const uiParam& param = {});

    // ---- a dialog opens on top
    static void setNextDialg(int dialg);
    static BaseUI* LoadDialg(const uiParam& param = {});
    static BaseUI* LoadDialg(int vtype, const uiParam& param = {});

    // ---- a view that is closing already goes on closing, whoever asks
    static void DestoryCurActived();
    static void DestoryView(BaseUI& view);

    static void cheackResetMaxSortLayer();
    void clearAllViews();
    void setToTop(BaseUI& view);
    [[nodiscard]] BaseUI* top() const;
    [[nodiscard]] BaseUI* below(const BaseUI& view) const; // the top, when it has left the stack

    using ViewLoader = std::function<engine::Node*(int viewId)>;
    static engine::Node* loadViewFromViewLoader(int viewid);
    [[nodiscard]] static bool hasView(int viewId); // its layout and its class are there
    static engine::Node* InternalViewLoader(int viewId);

    void onCreate() override;
    void onDestroy() override;

    static inline engine::Handle<UIManager> instance;
    static engine::OrderedMap<int, ViewData> m_viewDatas; // read with the first manager
    static std::vector<ViewLoader> m_onViewLoadDelegate;
    static inline int m_maxCanvasSortLayer = 0; // the order of the next view's canvas

    int mNextView = -1, mNextDialg = -1;
    std::vector<engine::Handle<BaseUI>> m_views; // the top is the last one

private:
    [[nodiscard]] static UIManager* current();
    BaseUI* open(int number, const uiParam& param);
    void leave(BaseUI& view);
    static void end(BaseUI& view);
};
