#pragma once
#include "Module/UI/BaseCsb.h"

// Blinks while the room is being filmed.
class CSIconRecording : public BaseCsb {
public:
    explicit CSIconRecording(engine::Node* drawn) : BaseCsb("icon_recording.csb", drawn) {}
    bool init() override;
    void setAnimationVisible(bool visible);
};
