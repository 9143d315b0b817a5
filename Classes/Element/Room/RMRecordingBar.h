#pragma once
#include "Module/UI/BaseCsb.h"

// A progress bar for filming the room. It is full when the film has its maximum length.
class RMRecordingBar : public BaseCsb {
public:
    explicit RMRecordingBar(engine::Node* drawn) : BaseCsb("Goal_bar.csb", drawn) {}
    bool init() override;
    void setPercent(float part);  // from 0 to 1
};
