#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

// The view of the exchange, with two lists: what the casino's medals buy, and the events whose doll tickets are still
// valid.
class CSExchangeScene : public BaseCsb {
public:
    CSExchangeScene() : BaseCsb("ClearingHouse_scene2.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    std::function<void()> onTapReturn;

private:
    enum class Tab { Medal, Doll };
    void setTab(Tab tab);
    void initMedalExchange();
    void updateAd();
    void resumeBannerAd();

    engine::ListView *_medals = nullptr, *_dolls = nullptr;
    Tab _tab = Tab::Medal;
    bool _isSoldOut = false;
};
