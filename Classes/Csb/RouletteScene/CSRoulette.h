#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The wheel that draws the next destination. The first tap turns it, the second stops it; what the pointer shows at
// that moment is where the party goes.
class CSRoulette : public BaseCsb {
public:
    explicit CSRoulette(engine::Node* drawn) : BaseCsb("roulette.csb", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

    std::function<void()> onTapStart, onTapStop;
    void startRotation();
    void stopRotation();
    void stopSound();
    void highlightSelectedTown();

    // Which of the twelve sectors lies under the pointer.
    static int sectorAt(float rotation);

private:
    void setDestination();
    void onTapCenterBtn();

    engine::Node* _wheel = nullptr;
    std::vector<DestinationEntity> _towns;
    SimpleCsb* _selected = nullptr;
    bool _isSpinning = false;
    int _sound = 0;
};
