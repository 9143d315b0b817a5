#pragma once
#include "Csb/EventScene/ExchangePopup.h"
#include "DataModel/Event/EventExchangeClothesDTO.h"

// The popup that sells clothes for doll tickets, which the player has received for a good rank in an event. It shows
// the clothes on a character. The player can buy them only once.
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
