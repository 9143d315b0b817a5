#pragma once
#include "Module/UI/BasePopup.h"
#include <cstdint>

// Explains an item and asks whether to use it. A player without the item is offered the shop instead.
class CSPopupUseItem : public BasePopup {
public:
    bool init() override;
    // Called when the popup has closed.
    std::function<void()> onTapYes, onClose;

protected:
    struct Offer {
        std::int64_t owned;
        std::string picture;                // of the plate behind the number of items
        std::string question, explanation;  // for a player who has the item
        std::string textWithoutItem;
    };
    explicit CSPopupUseItem(Offer offer) : BasePopup("popup_casino_02.csb"), _offer(std::move(offer)) {}
    void addBtnEvent() override;

private:
    Offer _offer;
};
