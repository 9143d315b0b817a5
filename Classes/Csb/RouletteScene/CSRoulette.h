#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The wheel that chooses the party's next destination. The first tap starts it, and the second stops it. The town under
// the pointer at the second tap is the destination.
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

    // The index of the sector under the pointer, when the wheel is turned by so many degrees.
    static int sectorAt(float rotation);

private:
    void setDestination();
    void onTapCenterBtn();

    engine::Node* _wheel = nullptr;
    std::vector<DestinationEntity> _towns;  // by sector
    SimpleCsb* _selected = nullptr;         // the label of the chosen town
    bool _isSpinning = false;
    int _sound = 0;
};
