#pragma once
#include "Module/UI/BasePopup.h"
#include <cstdint>

// Asks whether the next throw is to be made with two dice.
class CSPopupDoubleDice : public BasePopup {
public:
    explicit CSPopupDoubleDice(std::int64_t owned) : BasePopup("popup_casino_02.csb"), _owned(owned) {}
    bool init() override;
    std::function<void()> onClose, onTapYes;

protected:
    void addBtnEvent() override;

private:
    std::int64_t _owned;
};
