#pragma once
#include "DataModel/Room/PresentEntity.h"
#include "Module/UI/BasePopup.h"

// The animation of a present coming out of its box. Once the present is visible, a tap takes it.
class CSPopupRCPresent : public BasePopup {
public:
    explicit CSPopupRCPresent(const PresentEntity& present) : BasePopup("popup_RC_present.csb"), _present(present) {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    std::function<void()> onTap;  // called for the first tap only

private:
    void enableTap();  // lets the next tap take the present

    PresentEntity _present;
};
