#pragma once
#include "DataModel/Casino/CasinoExchangeItemDTO.h"
#include "Scene/SceneWick.h"

// Where medals and doll tickets buy things.
class ExchangeScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void showPopupExchange(const CasinoExchangeItemDTO& offer);
    void showPopupStartStoryIfNeeded(const CasinoExchangeItemDTO& offer);
};
