#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The wheel that chooses the party's next destination. The first tap starts the wheel, and the second tap stops the
// wheel. The town to which the pointer points at the second tap is the destination.
class CSRoulette : public BaseCsb {
public:
    explicit CSRoulette(engine::Node* layoutNode) : BaseCsb("roulette.csb", layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

    std::function<void()> onTapStart, onTapStop;  // called for the first tap and for the second tap
    void startRotation();                         // starts the wheel, which a tap can stop after its first turn
    void stopRotation();                          // lets the wheel slow down, and sets the destination
    void stopSound();                             // ends the sound of the turning wheel
    void highlightSelectedTown();                 // lets the chosen town shine on the wheel

    // Returns the index of the sector to which the pointer points when the wheel is turned by `rotation` degrees.
    static int getSectorAt(float rotation);

private:
    void setDestination();  // chooses the town to which the pointer points
    void enableTaps();      // lets taps start and stop the wheel
    void onTapCenterBtn();  // starts the wheel or stops it
    void turnSteadily();    // turns the wheel until stopRotation()

    engine::Node* _wheel = nullptr;
    std::vector<DestinationEntity> _towns;  // the town of each sector
    SimpleCsb* _selectedLabel = nullptr;    // null until a town is chosen
    bool _isSpinning = false;               // true from the first tap to the second
    int _sound = 0;                         // identifies the sound of the turning wheel
};
