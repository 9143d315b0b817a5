#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/OutlineSimpleCsb.h"

// The number that was thrown calls its traveller, who shows up for a moment.
class CSDiceCutin : public BaseCsb {
public:
    explicit CSDiceCutin(int charaId);
    bool init() override;
    void show(Ended ended);

private:
    int _charaId;
    OutlineSimpleCsb* _figure = nullptr;
};
