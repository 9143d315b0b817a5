#pragma once
#include "Csb/GachaScene/CSGachaComment.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/SimpleCsb.h"

// The card of a drawn item. The rarer the item, the more its background shines.
class CSGacha : public BaseCsb {
public:
    CSGacha() : BaseCsb("gacha2.csb") {}
    bool init() override;

    void updateUI(const GachaItemDTO& item, const std::string& progress);  // "3/10"; "" for a single item
    void show(Ended shown);                // plays the animation in which the card appears
    void skipEffect();                     // ends the animation of show() at once
    void setTapHintVisible(bool visible);  // the hint says that a tap shows the next item
    CSGachaComment* getComment() const { return _comment; }

private:
    void showPicture(const GachaItemDTO& item);
    void showBackground();     // with more lights and confetti for a rare item
    void playWaitAnimation();  // a new item keeps glittering
    void playSparkles();       // celebrates an item that is new to the player

    CSGachaComment* _comment = nullptr;
    SimpleCsb* _stars = nullptr;
    int _rarity = 0;
    bool _isNew = false;
};
