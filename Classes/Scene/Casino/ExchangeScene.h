#pragma once
#include "Csb/ExchangeScene/CSExchangeScene.h"
#include "DataModel/Casino/CasinoExchangeItemDTO.h"
#include "Scene/SceneWick.h"

// The screen on which medals and doll tickets are exchanged for items.
class ExchangeScene : public SceneWick {
public:
    using Tab = CSExchangeScene::Tab;

    explicit ExchangeScene(Tab tab) : _tab(tab) {}
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void showPopupExchange(const CasinoExchangeItemDTO& offer);
    void showPopupStartStoryIfNeeded(const CasinoExchangeItemDTO& offer);

    Tab _tab;
};
