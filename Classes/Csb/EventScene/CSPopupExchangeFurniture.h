#pragma once
#include "Csb/EventScene/ExchangePopup.h"
#include "DataModel/Event/EventExchangeItemDTO.h"

// Sells a doll, a piece of furniture, for the doll tickets that a good rank in an event has brought. Its two sizes have
// different prices.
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
