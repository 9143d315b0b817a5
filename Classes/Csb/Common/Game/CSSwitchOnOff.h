#pragma once
#include "Module/UI/BaseCsb.h"

// The on/off switch for auto dice or for battle speed-up. A tap turns it over, and then it reports its new state.
class CSSwitchOnOff : public BaseCsb {
public:
    enum class SwitchType { Auto, SpeedUp };

    explicit CSSwitchOnOff(engine::Node* drawn = nullptr) : BaseCsb("switch_onoff.csb", drawn) {}
    bool init() override;
    void setTextSprite(SwitchType type);

    std::function<void(bool)> onTap;
    void initOnOff(bool on);  // sets the state without calling back
    // `ended` is called in the frame after the switch has turned. Calls during the animation are ignored.
    void setOnOff(bool on, bool animate, Ended ended = {});

private:
    bool _on = false, _turning = false;
};
