#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

// One tab has offers for the casino's medals. The other lists events: a good rank brings tickets, which buy the event's
// prizes, called dolls.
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
    void openTab(Tab tab);
    void setTab(Tab tab);
    void addMedalOffers();
    void updateAd();
    void showBannerAd();

    engine::ListView *_medalOffers = nullptr, *_eventsWithDolls = nullptr;
    Tab _tab;
    bool _isSoldOut = false;  // no medal offer is left
};
