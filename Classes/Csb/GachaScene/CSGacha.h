#pragma once
#include "Csb/GachaScene/CSGachaComment.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/SimpleCsb.h"

// The card of a drawn item. The rarer the item, the more its background shines.
class CSGacha : public BaseCsb {
public:
    CSGacha() : BaseCsb("gacha2.csb") {}
    bool init() override;

    void updateUI(const GachaItemDTO& item, const std::string& count);  // `count` is "3/10", or empty
    void show(Ended shown);
    void skipEffect();
    void setTapVisible(bool visible);  // the hint that a tap shows the next item
    CSGachaComment* getComment() const { return _comment; }

private:
    void playWaitAnimation();
    void playSparkles();

    CSGachaComment* _comment = nullptr;
    SimpleCsb* _stars = nullptr;
    int _rarity = 0;
    bool _isNew = false;
};
