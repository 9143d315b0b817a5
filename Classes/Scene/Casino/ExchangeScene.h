#pragma once
#include "DataModel/Casino/CasinoExchangeItemDTO.h"
#include "Scene/SceneWick.h"

// The screen on which medals and doll tickets are exchanged for items.
class ExchangeScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void showPopupExchange(const CasinoExchangeItemDTO& offer);
    void showPopupStartStoryIfNeeded(const CasinoExchangeItemDTO& offer);
};
