#pragma once
#include "DataModel/Casino/CasinoExchangeItemDTO.h"
#include "Module/UI/BasePopup.h"

// Asks before medals are spent on an offer of the exchange.
class CSPopupExchange : public BasePopup {
public:
    explicit CSPopupExchange(CasinoExchangeItemDTO offer)
        : BasePopup("popup_ClearingHouse.csb"), _offer(std::move(offer)) {}
    bool init() override;
    std::function<void()> onExchanged;

protected:
    void addBtnEvent() override;

private:
    void onTapYes();

    CasinoExchangeItemDTO _offer;
};
