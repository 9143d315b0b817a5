#pragma once
#include "Module/UI/BaseCsb.h"

// Blinks while the room is being recorded.
class CSIconRecording : public BaseCsb {
public:
    explicit CSIconRecording(engine::Node* layoutNode) : BaseCsb("icon_recording.csb", layoutNode) {}
    bool init() override;
    void setAnimationVisible(bool visible);
};
