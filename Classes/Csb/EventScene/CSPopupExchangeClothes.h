#pragma once
#include "Csb/EventScene/ExchangePopup.h"
#include "DataModel/Event/EventExchangeClothesDTO.h"

// The popup that sells clothes for doll tickets. It shows them on a character. The player can buy them only once.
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
