#pragma once
#include "Csb/ExchangeScene/CSExchangeScene.h"
#include "DataModel/Casino/CasinoExchangeItemDTO.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// Items for casino medals, or for the doll tickets from events' rankings.
class ExchangeScene : public SceneWick {
public:
    using Tab = CSExchangeScene::Tab;

    explicit ExchangeScene(Tab tab) : _tab(tab) {}
    void onEnterTransitionDidFinish() override;

protected:
    const char* music() const override { return Sound::casinoMusic; }
    void initUI() override;

private:
    void showPopupExchange(const CasinoExchangeItemDTO& offer);
    void showPopupStartStoryIfNeeded(const CasinoExchangeItemDTO& offer);

    Tab _tab;
};
