#pragma once
#include "Module/UI/BaseCsb.h"

// The icon that blinks while the room is being recorded.
class CSIconRecording : public BaseCsb {
public:
    explicit CSIconRecording(engine::Node* drawn) : BaseCsb("icon_recording.csb", drawn) {}
    bool init() override;
    void setAnimationVisible(bool visible);
};
