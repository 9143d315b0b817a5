#pragma once
#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/BaseCsb.h"

// The animation after a throw. Each traveller has a number of the die; the one whose number was thrown appears for a
// moment or, if that traveller is resting, the party's leader.
class CSDiceCutin : public BaseCsb {
public:
    explicit CSDiceCutin(int number);
    bool init() override;
    void show(Ended ended);

private:
    int _charaId;
    OutlineSimpleCsb* _figure = nullptr;
};
