#pragma once
#include "Module/UI/BasePopup.h"
#include <cstdint>

// The popup that explains an item and asks whether to use it. A player without the item is offered the shop instead.
class CSPopupUseItem : public BasePopup {
public:
    bool init() override;
    std::function<void()> onTapYes, onClose;  // called when the popup has closed after a tap on "yes" or "close"

protected:
    struct Offer {
        std::int64_t owned;                 // how many of the item the player has
        std::string picture;                // the picture file of the plate behind the number of items
        std::string question, explanation;  // the texts for a player who has the item
        std::string textWithoutItem;        // the text for a player who does not have the item
    };
    explicit CSPopupUseItem(Offer offer) : BasePopup("popup_casino_02.csb"), _offer(std::move(offer)) {}
    void addBtnEvent() override;

private:
    Offer _offer;
};
