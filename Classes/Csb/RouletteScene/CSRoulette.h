#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The wheel that chooses the party's next destination. The first tap starts the wheel, and the second stops it. The
// town to which the pointer points at the second tap is the destination.
class CSRoulette : public BaseCsb {
public:
    explicit CSRoulette(engine::Node* layoutNode) : BaseCsb("roulette.csb", layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

    std::function<void()> onTapStart, onTapStop;
    void startRotation();  // after a first turn, a tap can stop the wheel
    void stopRotation();   // also sets the destination
    void stopSound();
    void highlightSelectedTown();

    // Returns the index of the sector to which the pointer points when the wheel is turned by `rotation` degrees.
    static int getSectorAt(float rotation);

private:
    void setDestination();  // chooses the town to which the pointer points
    void enableTaps();
    void onTapCenterBtn();  // starts the wheel or stops it
    void turnSteadily();    // until stopRotation()

    engine::Node* _wheel = nullptr;
    std::vector<DestinationEntity> _towns;  // by sector
    SimpleCsb* _selected = nullptr;         // the label of the chosen town
    bool _isSpinning = false;               // from the first tap to the second
    int _sound = 0;                         // identifies the sound of the turning wheel
};
