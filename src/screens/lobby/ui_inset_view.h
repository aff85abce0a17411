#pragma once
// A story in painted slides (view 24) between two black bars. It goes on by itself, slowly enough to be read, and can be turned by hand or
// skipped. "closeEvent" in its bag, or a listener of closeEvent, hears once that it is over and decides what follows; the last picture
// stays until then.
#include "data/missions.h"
#include "ui/view.h"

class ui_insetView : public View<ui_insetView, View_Id::ui_insetView> {
public:
    enum INSET_STATE : int { STATE_NORMAL = -1, STATE_FADE_IN = 1, STATE_FADE_OUT = 2 };
    static ui_insetView* showDialog(int insetId, const uiParam& param = {}, int viewid = int(View_Id::ui_insetView));
    static void tell(int insetId); // it closes by itself at its end
    void onStart() override;
    void initView(const uiParam& param) override; // "insetId", where it is opened by its number alone
    void setInsetId(int insetId);

    void changeInset(bool add);
    void keyNext() { turn(true); }
    void keyPre() { turn(false); }
    void keySkip();
    CloseEvent closeEvent;

private:
    void bind();
    void turn(bool forward);
    void fadeSlide(float alpha, double seconds);
    Steps startAnim();
    Steps play(bool fadesIn);
    [[nodiscard]] double readingTime() const;

    int mInsetFrameIdx = -1;
    bool over_ = false;
    const InsetGroupData* mCurGroup = nullptr;
    INSET_STATE m_curState = STATE_NORMAL;
    StepsId playing_ = 0;
    Tween fade_;

    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Node> m_topBanner{m_root, "topBanner"}, m_bottomBanner{m_root, "bottomBanner"};
    Child<Image> m_blackImg{m_root, "img_black"}, m_insetBgImg{m_root, "img_insetbg"}, m_insetImg{m_root, "img_inset"};
    Child<Text> m_desTxt{m_root, "txt_des"};
    Child<Button> m_skipBtn{m_root, "btn_skip"}, m_finishBtn{m_root, "img_finish/btn_finish"};
    Child<Button> m_preBtn{m_root, "btn_pre"}, m_nextBtn{m_root, "btn_next"};
    Child<Button> m_prePartBtn{m_root, "btn_pretPart"}, m_nextParBtn{m_root, "btn_nextPart"};
    Child<Node> finish_{m_root, "img_finish"};
};
