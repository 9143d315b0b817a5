#pragma once
#include "Csb/EventScene/ExchangePopup.h"
#include "DataModel/Event/EventExchangeClothesDTO.h"

// Sells clothes, once, for the doll tickets that a good rank in an event has brought.
class CSPopupExchangeClothes : public ExchangePopup {
public:
    explicit CSPopupExchangeClothes(EventExchangeClothesDTO offer)
        : ExchangePopup("popup_event_Description2.csb"), _offer(std::move(offer)) {}
    bool init() override;

private:
    const EventExchangeItemEntity& offer() const override { return _offer; }
    void updateButtons() override;

    EventExchangeClothesDTO _offer;
    CSBtnDescription* _buyButton = nullptr;
};
