#pragma once
// A dialogue of cinema.xml (view 12): one speaker after the other, above or below. A tap shows the rest of a line, or the next one.
// Who would stand before what he speaks of takes the other place.
//
//     if (CinemaView* story = CinemaView::showDialog(9)) story->mEndCallBack.add(*this, [this](int) { goOn(); });
#include "board/battle_handles.h"
#include "data/missions.h"
#include "ui/view.h"

class CinemaView : public View<CinemaView, View_Id::CinemaView>, public Pressable {
public:
    static CinemaView* showDialog(int cinemaId, int viewid = int(View_Id::CinemaView));
    void onStart() override;
    void onClick(const Finger& finger) override;
    void setCinemaId(int id);
    void nextCinema();

    using CinemaEndCallback = Event<int>;
    CinemaEndCallback mEndCallBack; // once, with the dialogue's id

    Tiles mAbout; // to be seen meanwhile

private:
    struct Speech {
        Speech(HasChildren* view, const char* path) : panel{view, path} {}
        Child<Node> panel;
        Child<Image> portrait{panel, "Image"};
        Child<Text> name{panel, "Text_name"}, words{panel, "Text_content"};
    };
    [[nodiscard]] const Speech& speechFor(const CinameFrame& frame) const;
    [[nodiscard]] int hiddenBy(const Speech& speech) const; // how many of the places
    Steps speak(int number);
    void finishSpeech();

    static constexpr float mIconHeight = 160;
    Speech up_{this, "Canvas/Panel/Image_up"}, down_{this, "Canvas/Panel/Image_down"};
    Cinema mCurCinema;
    std::size_t mCinemaFrameIdx = 0;
    const Speech* present_ = &up_; // where the present line is spoken
    StepsId speaking_ = 0;
    bool mDoAction = false; // the present line is on its way
    bool ended_ = false;
};
