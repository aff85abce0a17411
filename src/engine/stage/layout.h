#pragma once
// What puts widgets in order by itself: rows, columns, grids, and rectangles that grow with their text. It happens between
// the world's frame and drawing, whenever sizes, the number or the visibility of the children have changed; in between a
// child may be moved freely. Hidden children and those that stretch with their parent on both axes take no part.
#include "engine/stage/widget.h"

namespace engine {

class Arranged : public Component {
public:
    void onCreate() override;
    virtual void arrange() {}        // now, for code that needs sizes and places at once
    virtual void afterArranging() {} // everything has its place
    static void arrangeAll();
    static void afterFrame(); // for the stage, between the world's frame and drawing: arranges, then tells

private:
    std::pair<std::uint64_t, Vec2> seen_; // its version and size; the window gives it another one without a word
};

// Sizes a child by its own rectangle; its scale does not count.
class Layout : public Arranged {
public:
    static void fields(Fields& f);
    void arrange() override;

protected:
    struct Place {
        Vec2 at, size; // of the lower left corner, from the upper left of what is inside the padding
    };
    // Where children of these sizes go, and how much room all take, given the room there is.
    virtual std::vector<Place> places(const std::vector<Vec2>& sizes, Vec2 room, Vec2& needed) const = 0;
    [[nodiscard]] virtual Vec2 growing() const = 0; // 1 on the axes on which it grows with its children
    Vec2 align_{0, 1};                              // where the children stand in room that is left: 0,1 is the upper left
    Vec2 spacing_;

private:
    Edges padding_;
    bool grows_ = true;
    struct Child {
        Handle<Node> node;
        Vec2 size, pivot;
        bool operator==(const Child&) const = default;
    };
    std::vector<Child> arranged_; // as it was last time
    Vec2 arrangedSize_;
    bool again_ = true;
};

class VerticalLayout : public Layout {
public:
    static void fields(Fields& f);

protected:
    std::vector<Place> places(const std::vector<Vec2>& sizes, Vec2 room, Vec2& needed) const override;
    Vec2 growing() const override { return {0, 1}; }

private:
    bool stretch_ = false; // children become as wide as the layout
};

class HorizontalLayout : public Layout {
public:
    static void fields(Fields& f);

protected:
    std::vector<Place> places(const std::vector<Vec2>& sizes, Vec2 room, Vec2& needed) const override;
    Vec2 growing() const override { return {1, 0}; }

private:
    bool stretch_ = false; // children become as high as the layout
    bool squeeze_ = false; // too many of them overlap; for one that doesn't grow
};

// Cells of one size, row by row; with a number of rows, column by column and growing to the right.
class GridLayout : public Layout {
public:
    static void fields(Fields& f);

protected:
    std::vector<Place> places(const std::vector<Vec2>& sizes, Vec2 room, Vec2& needed) const override;
    Vec2 growing() const override { return rows_ > 0 ? Vec2{1, 0} : Vec2{0, 1}; }

private:
    Vec2 cell_{100, 100};
    int columns_ = 0, rows_ = 0; // none: as many columns as there is room for
};

// Keeps an object as large as its own text, or as that of a child.
class FitText : public Arranged {
public:
    static void fields(Fields& f);
    void arrange() override;

private:
    bool width_ = false, height_ = true;
    Vec2 extra_, least_;
    float most_ = 0;    // a text wider than this is wrapped; 0: never
    Handle<Node> text_; // none: its own
};

}
