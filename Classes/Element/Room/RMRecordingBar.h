#pragma once
#include "Module/UI/BaseCsb.h"

// The progress bar of a recording: full when the maximum length is reached.
class RMRecordingBar : public BaseCsb {
public:
    explicit RMRecordingBar(engine::Node* drawn) : BaseCsb("Goal_bar.csb", drawn) {}
    bool init() override;
    void setPercent(float part);  // 0 to 1
};
