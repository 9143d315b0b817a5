#pragma once
#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/BaseCsb.h"

// The animation after a throw. Each of the six characters has a number from 1 to 6. The character whose number was
// thrown appears for a moment. If that character is resting, the party's leader appears instead.
class CSDiceCutin : public BaseCsb {
public:
    explicit CSDiceCutin(int thrownNumber);
    bool init() override;
    void show(std::function<void()> onEnded);

private:
    int _charaId;
    OutlineSimpleCsb* _figure = nullptr;
};
