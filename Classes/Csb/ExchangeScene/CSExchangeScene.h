#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

// The view of the exchange. One tab has offers for the casino's medals. The other tab lists events: a good rank in an
// event brings tickets, which buy the event's prizes, called dolls.
class CSExchangeScene : public BaseCsb {
public:
    enum class Tab { Medal, Doll };

    explicit CSExchangeScene(Tab tab) : BaseCsb("ClearingHouse_scene2.csb"), _tab(tab) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    std::function<void()> onTapReturn;  // called when the player wants to leave the exchange
    std::function<void(Tab)> onTapTab;

private:
    void openTab(Tab tab);  // called for a tap; shows the tab's list and ad, and calls onTapTab
    void setTab(Tab tab);   // shows the tab's list
    void addMedalOffers();  // lists what the player can buy with medals
    void updateAd();        // shows the ad that fits the open tab: a small or a large one
    void showBannerAd();    // shows the usual small ad, and removes the large one

    engine::ListView *_medalOffers = nullptr, *_eventsWithDolls = nullptr;  // the lists of the two tabs
    Tab _tab;
    bool _isSoldOut = false;  // true if no medal offer is left
};
