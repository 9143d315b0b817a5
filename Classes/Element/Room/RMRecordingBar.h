#pragma once
#include "Module/UI/BaseCsb.h"

// The bar that shows how much of the maximum length has been recorded.
class RMRecordingBar : public BaseCsb {
public:
    explicit RMRecordingBar(engine::Node* drawn) : BaseCsb("Goal_bar.csb", drawn) {}
    bool init() override;
    void setPercent(float part);  // 0 to 1
};
