#pragma once
#include "DataModel/GachaItemDTO.h"
#include "Module/UI/BaseCsb.h"

// What a thing is called and what it does, on the card of the draw, with the buttons to place and to sell it.
class CSGachaComment : public BaseCsb {
public:
    explicit CSGachaComment(engine::Node* drawn) : BaseCsb("eve_comment_2.csb", drawn) {}
    void updateUI(const MakeOverItemDTO& item);
    void showButtons(const MakeOverItemDTO& item);  // anew when the player's number of them has changed

    std::function<void()> onDeploy, onSell;

private:
    class CSBtnDescription* _buttons = nullptr;
};

// The card of a thing that was drawn, on a ground that shines the more the rarer it is.
class CSGacha : public BaseCsb {
public:
    CSGacha() : BaseCsb("gacha2.csb") {}
    bool init() override;

    void updateUI(const GachaItemDTO& item, const std::string& count);  // "3/10", or nothing
    void show(Ended shown);
    void skipEffect();
    void setTapVisible(bool visible);  // whether a tap shows the next one
    CSGachaComment* getComment() const { return _comment; }

private:
    void sparkle();

    CSGachaComment* _comment = nullptr;
    SimpleCsb* _stars = nullptr;
    int _rarity = 0;
    bool _isNew = false;
};
