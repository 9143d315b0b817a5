#pragma once
#include "Csb/GachaScene/CSGachaComment.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/SimpleCsb.h"

// The card of a drawn item. The rarer the item, the more its background shines.
class CSGacha : public BaseCsb {
public:
    CSGacha() : BaseCsb("gacha2.csb") {}
    bool init() override;

    // Puts the next item on the card. `progress`: "3/10" for the third item of ten; "" for a single item.
    void updateUI(const GachaItemDTO& item, const std::string& progress);
    void show(Ended shown);                                  // lets the card appear, then calls `shown`
    void skipEffect();                                       // shows the card as it looks at the end of its animation
    void setTapHintVisible(bool visible);                    // shows or hides the hint that a tap shows the next item
    CSGachaComment* getComment() const { return _comment; }  // returns the part with the item's description

private:
    void showPicture(const GachaItemDTO& item);  // puts the item's picture on the card
    void showRarityEffects();                    // surrounds rarer items with more lights and confetti
    void playWaitAnimation();                    // plays an animation until the player taps
    void playSparkles();                         // plays sparkles, for an item that is new to the player

    CSGachaComment* _comment = nullptr;
    SimpleCsb* _stars = nullptr;
    int _rarity = 0;
    bool _isNew = false;
};
