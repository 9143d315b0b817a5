#pragma once
#include "Module/UI/BasePopup.h"
#include <cstdint>

// The popup that explains an item and asks whether to use it. A player without the item is offered the shop instead.
class CSPopupUseItem : public BasePopup {
public:
    bool init() override;
    std::function<void()> onTapYes, onClose;  // called after the popup has closed

protected:
    struct Offer {
        std::int64_t owned;                 // how many the player has
        std::string picture;                // the plate behind that number
        std::string question, explanation;  // for a player who has the item
        std::string textWithoutItem;        // for a player who has none
    };
    explicit CSPopupUseItem(Offer offer) : BasePopup("popup_casino_02.csb"), _offer(std::move(offer)) {}
    void addBtnEvent() override;

private:
    Offer _offer;
};
