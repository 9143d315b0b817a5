#pragma once
#include "Csb/EventScene/ExchangePopup.h"
#include "DataModel/Event/EventExchangeItemDTO.h"

// A doll for tickets. It comes in two sizes, each with its own price.
class CSPopupExchangeFurniture : public ExchangePopup {
public:
    explicit CSPopupExchangeFurniture(EventExchangeItemDTO offer)
        : ExchangePopup("popup_event_Description.csb"), _offer(std::move(offer)) {}
    bool init() override;

private:
    const EventExchangeItemEntity& offer() const override { return _offer; }
    void updateButtons() override;
    void showDoll(const std::string& place, const MakeOverItemDTO& doll);

    EventExchangeItemDTO _offer;
    CSBtnDescription *_large = nullptr, *_small = nullptr;
};
