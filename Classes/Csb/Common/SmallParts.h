#pragma once
#include "Module/UI/BaseCsb.h"

// What lists and cells of several screens share.

class CSIconRarity : public BaseCsb {
public:
    explicit CSIconRarity(engine::Node* drawn) : BaseCsb("icon_rarity.csb", drawn) {}
    void setRarity(int rarity);  // 0 to 3; anything else shows none
};

// How many there are, in the corner of a cell. It grows to the left.
class CSFurnitureCount : public BaseCsb {
public:
    explicit CSFurnitureCount(engine::Node* drawn) : BaseCsb("interior_Text.csb", drawn) {}
    bool init() override;
    void setCount(int count);  // 0 shows none

private:
    float _left = 0, _timesLeft = 0, _numberLeft = 0;  // where the layout has them
};

// Tells the player to tap.
class CSIconTap : public BaseCsb {
public:
    explicit CSIconTap(engine::Node* drawn) : BaseCsb("icon_tap.csb", drawn) {}
    void show() { playAnimation("in"); }
    void hide() { playAnimation("out"); }
};

// The band that heads a part of a list.
class CSListTitleLine : public BaseCsb {
public:
    CSListTitleLine() : BaseCsb("shop_list_obi.csb") {}
    bool init() override;
    void setTitle(const std::string& title);
    void setLayoutRotation(float degrees);
};

// The arrows behind announcements on the board.
class CSCommonBG : public BaseCsb {
public:
    CSCommonBG() : BaseCsb("BG_arrow.csb") {}
};
