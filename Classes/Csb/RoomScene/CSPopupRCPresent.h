#pragma once
#include "DataModel/Room/PresentEntity.h"
#include "Module/UI/BasePopup.h"

// A present comes out of its box. Once it can be seen, a tap takes it.
class CSPopupRCPresent : public BasePopup {
public:
    explicit CSPopupRCPresent(const PresentEntity& present) : BasePopup("popup_RC_present.csb"), _present(present) {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    std::function<void()> onTap;  // once

private:
    PresentEntity _present;
};
