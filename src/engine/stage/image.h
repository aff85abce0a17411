#pragma once
// A picture in a widget's rectangle.
#include "engine/stage/widget.h"

namespace engine {

class Image : public Widget {
public:
    using Fill = PictureStyle::Fill;
    static void fields(Fields& f);
    void onCreate() override;
    void paint(Painter& painter, Area area) const override;

    [[nodiscard]] const std::string& picture() const { return picture_; }
    virtual void setPicture(std::string path, int frame = 0); // by resource path; "" and a missing one show nothing
    void setNativeSize();                                     // makes the rectangle as large as the picture
    void setGrey(bool grey);
    // Shows a share of the picture, 0 to 1, that begins at one side (or, radial, clockwise from the top).
    [[nodiscard]] float share() const { return share_; }
    void setShare(float share);

    // What a control makes of its picture: "PATH_down" and "PATH_off" are shown where the theme has them.
    enum class State { normal, lit, pressed, off };
    void setState(State state);

protected:
    std::string picture_;
    int frame_ = 0;

private:
    [[nodiscard]] std::string pictureOfState() const;
    bool native_ = false; // as large as its picture from the start
    bool stretchParts_ = true, keepShape_ = false, grey_ = false;
    Fill fill_ = Fill::all;
    float share_ = 1, from_ = 0;
    State state_ = State::normal;
};
template<> struct EnumNames<PictureStyle::Fill> {
    using Fill = PictureStyle::Fill;
    static constexpr std::pair<std::string_view, Fill> names[] = {{"all", Fill::all},       {"left", Fill::left}, {"right", Fill::right},
                                                                  {"bottom", Fill::bottom}, {"top", Fill::top},   {"radial", Fill::radial}};
};

}
