#pragma once
#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/BaseCsb.h"

// After a throw, the character with that number appears for a moment or, if that one is resting, the party's leader.
class CSDiceCutin : public BaseCsb {
public:
    explicit CSDiceCutin(int thrownNumber);
    bool init() override;
    void show(std::function<void()> onEnded);

private:
    int _charaId;
    OutlineSimpleCsb* _figure = nullptr;
};
