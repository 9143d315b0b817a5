#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The first tap starts the wheel, the second stops it at the party's next destination.
class CSRoulette : public BaseCsb {
public:
    explicit CSRoulette(engine::Node* layoutNode) : BaseCsb("roulette.csb", layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

    std::function<void()> onTapStart, onTapStop;
    void startRotation();
    void stopRotation();  // also sets the destination
    void stopSound();
    void highlightSelectedTown();

    // The sector at the pointer. `rotation`: of the wheel, clockwise in degrees.
    static int getSectorAt(float rotation);

private:
    void setDestination();
    void enableTaps();
    void onTapCenterBtn();
    void turnSteadily();

    engine::Node* _wheel = nullptr;
    std::vector<DestinationEntity> _towns;  // by sector
    SimpleCsb* _selectedLabel = nullptr;    // null until a town is chosen
    bool _isSpinning = false;               // true from the first tap to the second
    int _sound = 0;                         // of the turning wheel
};
