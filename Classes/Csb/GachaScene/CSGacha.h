#pragma once
#include "Csb/GachaScene/CSGachaComment.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/SimpleCsb.h"

// A drawn item. The rarer it is, the more its background shines.
class CSGacha : public BaseCsb {
public:
    CSGacha() : BaseCsb("gacha2.csb") {}
    bool init() override;

    // Call this before show(). `progress`: "3/10" for the third of ten items; "" for a single one.
    void updateUI(const GachaItemDTO& item, const std::string& progress);
    void show(Ended shown);
    void skipEffect();
    void setTapHintVisible(bool visible);
    CSGachaComment* getComment() const { return _comment; }

private:
    void showPicture(const GachaItemDTO& item);
    void showRarityEffects();
    void playWaitAnimation();
    void playSparkles();

    CSGachaComment* _comment = nullptr;
    SimpleCsb* _stars = nullptr;
    int _rarity = 0;
    bool _isNew = false;
};
