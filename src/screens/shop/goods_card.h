#pragma once
// What lies on the shop's pages: packs, with who or what is in them, and heaps of medals or coins.
#include "data/rewards.h"
#include "engine/stage/animation_widget.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "ui/child.h"

// What both have: a picture, and what it costs.
class GoodsCard : public Cell {
public:
    Child<Button> picture{this, "img_icon"}, buy{this, "btn_buy"};

protected:
    void showPrice(const ShopData& product);                     // its button answers only while the product can be bought
    void showPicture(const char* path, const std::string& name); // none: the place stays empty
};

class PackCard : public GoodsCard {
public:
    void show(const ShopData& pack);

private:
    void showThing(const char* path, int number);
    Child<Text> about_{this, "txt_des"};
};

// Prefabs/Item/shopItem, and LittleshopItem of the small shop.
class HeapCard : public GoodsCard {
public:
    void show(const ShopData& heap);

private:
    Child<Text> name_{this, "txt_name"}, double_{this, "txt_name_double"}, more_{double_, "txt_add"};
    Child<Text> unit_{this, "txt_unit"}, extra_{this, "txt_extra"}, enough_{this, "txt_enough"};
    Child<AnimationWidget> shine_{this, "anima"};
};
