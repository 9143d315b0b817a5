#pragma once
#include "Csb/EventScene/ExchangePopup.h"
#include "DataModel/Event/EventExchangeItemDTO.h"

// The popup that sells a doll, a piece of furniture, for doll tickets. The player has received these tickets for a good
// rank in an event. The doll has two sizes, each at its own price.
class CSPopupExchangeFurniture : public ExchangePopup {
public:
    explicit CSPopupExchangeFurniture(EventExchangeItemDTO offer)
        : ExchangePopup("popup_event_Description.csb"), _offer(std::move(offer)) {}
    bool init() override;

private:
    const EventExchangeItemEntity& offer() const override { return _offer; }
    void updateButtons() override;
    void showDoll(const std::string& nodeName, const MakeOverItemDTO& doll);

    EventExchangeItemDTO _offer;
    CSBtnDescription *_buyLargeButton = nullptr, *_buySmallButton = nullptr;
};
