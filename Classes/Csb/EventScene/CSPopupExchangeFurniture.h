#pragma once
#include "Csb/EventScene/ExchangePopup.h"
#include "DataModel/Event/EventExchangeItemDTO.h"

// The popup that sells a doll for tickets, in two sizes with a price each.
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
