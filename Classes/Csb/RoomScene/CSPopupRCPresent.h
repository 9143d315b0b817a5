#pragma once
#include "DataModel/Room/PresentEntity.h"
#include "Module/UI/BasePopup.h"

// The animation in which a present comes out of its box. When the present is visible, the player accepts the present by
// a tap.
class CSPopupRCPresent : public BasePopup {
public:
    explicit CSPopupRCPresent(const PresentEntity& present) : BasePopup("popup_RC_present.csb"), _present(present) {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    std::function<void()> onTap;  // called once, when the player accepts the present

private:
    void enableTap();

    PresentEntity _present;
};
