#pragma once
#include "Csb/GachaScene/CSGachaComment.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/SimpleCsb.h"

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
    void rest();
    void sparkle();

    CSGachaComment* _comment = nullptr;
    SimpleCsb* _stars = nullptr;
    int _rarity = 0;
    bool _isNew = false;
};
