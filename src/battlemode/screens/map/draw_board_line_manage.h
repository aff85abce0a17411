#pragma once
// Who owns which land: its colour, and the border around what belongs together. Stands on the map, whose children "1", "2" and so on are
// the lands of the cities with these numbers.
#include "battlemode/screens/map/country_colors.h"
#include "battlemode/screens/map/territories.h"
#include "engine/scene/drawable.h"

class DrawBoardLineManage : public Component {
public:
    using Owners = std::map<int, int>; // country by city
    void onCreate() override;
    void onFrame() override;

    // ---- owners. Borders are drawn anew only where lands have changed hands.
    void refreshCountryData(const Owners& owners);
    void refreshAllDrawAreaColor(const Owners& owners, bool veryDeep = false); // without borders
    void refreshOneDrawAreaColor(int city, int country);
    void removeAllLine();
    [[nodiscard]] static int coutryIdToOriginalLineIndex(int country);
    [[nodiscard]] bool UseDeepMaskClr() const { return mUseDeepMaskClr; }
    void setUseDeepMaskClr(bool deep); // the lands follow in the next frames, a few in each

    // ---- lights
    void blinkCity(int city);
    void closeBlink();
    // Lines inside the borders of these countries, red for enemies, blue for allies, on top of those that blink already.
    void beginBlinkInnerBoardLineEntity(const std::vector<int>& lineIndexes, bool red);
    void endBlinkInnerBoardLineEntity();
    Sprite& cover(int city, Color color); // a sheet over its land, which belongs to the caller
    void shine(Node& parent, int city);   // a light within its border

    [[nodiscard]] const Territories& lands() const { return lands_; }
    [[nodiscard]] Color colorOf(int city) { return mask(city).color(); }
    [[nodiscard]] int cityAt(Vec2 place) const; // whose land it is; 0 at sea

private:
    // From back to front, on the layer "Background". The ground comes late: its sea, woods and mountains cover the colours.
    enum Order { landOrder, lightOrder, glowOrder, inkOrder, groundOrder };
    struct BoardLineEntity {
        Handle<Line> mLine;
        Color mInnerLineBlinkClr;
    };
    [[nodiscard]] Sprite& mask(int city) const { return node().the<Sprite>(std::to_string(city) + "/mask"); }
    [[nodiscard]] CountryColors::Depth depth() const { return mUseDeepMaskClr ? CountryColors::Depth::deep : CountryColors::Depth::normal; }
    [[nodiscard]] int lineOf(int city) const { return lines_.at(city); }
    void addInk(int land, int corner);
    void updateInk();
    void drawPiece(const Territories::Piece& piece);
    void drawGlow(Node& parent, const std::vector<Territories::Edge>& ring, Color color, Order order) const;
    void drawInnerLine(const std::vector<Territories::Edge>& ring, Color color);
    void blink();
    void blinkLines();
    void recolorSome();

    Territories lands_;
    std::map<int, Handle<PolygonCollider>> grounds_; // by city
    std::map<int, int> lines_;                       // by city: its owner's place in the table of colours
    std::map<std::pair<int, Territories::Piece>, Handle<Node>> pieces_;
    std::map<std::pair<int, int>, Handle<Node>> ink_; // between two lands
    std::vector<BoardLineEntity> mInnerBleBlinkChange;
    Handle<Node> mBlinkNode;
    Handle<Sprite> blinking_;
    std::vector<int> faded_; // cities that still have the colours from before
    double blinkBegan_ = 0, lineBlinkBegan_ = 0;
    bool mUseDeepMaskClr = false;
};
