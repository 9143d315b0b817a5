#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

// What the scene of the exchange shows, on two tabs: what the casino's medals can buy, and the events whose doll
// tickets can still buy something.
class CSExchangeScene : public BaseCsb {
public:
    enum class Tab { Medal, Doll };

    explicit CSExchangeScene(Tab tab) : BaseCsb("ClearingHouse_scene2.csb"), _tab(tab) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    std::function<void()> onTapReturn;
    std::function<void(Tab)> onTapTab;

private:
    void tapTab(Tab tab);
    void setTab(Tab tab);
    void initMedalExchange();
    void updateAd();
    void showBannerAd();

    engine::ListView *_medals = nullptr, *_dolls = nullptr;
    Tab _tab;
    bool _isSoldOut = false;
};
