#pragma once
#include "Module/UI/BasePopup.h"
#include <cstdint>

// Asks whether one of an item is to be used up, and tells what it does. Who has none is offered the shop instead.
class CSPopupUseItem : public BasePopup {
public:
    bool init() override;
    std::function<void()> onTapYes, onClose;  // when the popup has left

protected:
    struct Offer {
        std::int64_t owned;
        std::string picture;  // behind that number
        std::string question, explanation, lack;
    };
    explicit CSPopupUseItem(Offer offer) : BasePopup("popup_casino_02.csb"), _offer(std::move(offer)) {}
    void addBtnEvent() override;

private:
    Offer _offer;
};
