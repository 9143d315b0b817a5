#pragma once
#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/BaseCsb.h"

// The cut-in after a throw: the traveller whose number was thrown appears for a moment; the leader, if that one rests.
class CSDiceCutin : public BaseCsb {
public:
    explicit CSDiceCutin(int number);
    bool init() override;
    void show(Ended ended);

private:
    int _charaId;
    OutlineSimpleCsb* _figure = nullptr;
};
