#pragma once
#include "Module/UI/BaseCsb.h"

// The on/off switch for auto dice or for battle speed-up. A tap switches it, and onTap receives its new state.
class CSSwitchOnOff : public BaseCsb {
public:
    enum class SwitchType { Auto, SpeedUp };

    explicit CSSwitchOnOff(engine::Node* drawn = nullptr) : BaseCsb("switch_onoff.csb", drawn) {}
    bool init() override;
    void setTextSprite(SwitchType type);

    std::function<void(bool)> onTap;
    void initOnOff(bool on);  // sets the state without calling back
    // `ended` is called in the frame after the animation has ended. During the animation, a call is ignored.
    void setOnOff(bool on, bool animate, Ended ended = {});

private:
    bool _isOn = false, _isAnimating = false;
};
