#pragma once
#include "Module/UI/BaseCsb.h"

// Fills while a room is filmed, up to the longest possible film.
class RMRecordingBar : public BaseCsb {
public:
    explicit RMRecordingBar(engine::Node* drawn) : BaseCsb("Goal_bar.csb", drawn) {}
    bool init() override;
    void setPercent(float part);  // from 0 to 1
};
