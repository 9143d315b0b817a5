#pragma once
#include "DataModel/Casino/CasinoExchangeItemDTO.h"
#include "Module/UI/BaseCsb.h"

// In the exchange, the player pays for items with medals from the casino.
class CSExchangeItem : public BaseCsb {
public:
    explicit CSExchangeItem(CasinoExchangeItemDTO offer)
        : BaseCsb("ClearingHouse_list_02.csb"), _offer(std::move(offer)) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void addPicture();
    void addEndDate();
    void updateUI();

    CasinoExchangeItemDTO _offer;
    class CSItemPanel* _panel = nullptr;
};
