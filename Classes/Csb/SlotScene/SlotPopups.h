#pragma once
#include "Csb/Common/CSPopupInterstitialAd.h"

// What opens over the slot machine.

// Starts an ultra fever, in which everything pays more, for a ticket of its own.
class CSPopupUltraFever : public BasePopup {
public:
    CSPopupUltraFever() : BasePopup("popup_casino_02.csb") {}
    bool init() override;
    std::function<void()> onStart;

protected:
    void addBtnEvent() override;
};

// The host asks, when no games are left, whether the player wants more of them.
class CSPopupSlotPromotion : public BasePopup {
public:
    CSPopupSlotPromotion() : BasePopup("slot_SpeechBalloon2.csb") {}
    bool init() override;
    void updateCurrTicketCount();

    std::function<void()> onBought;
    std::function<void()> onTooFewTickets;  // it stays open

protected:
    void addBtnEvent() override;

private:
    void onTapPlayMore();
};

// An ad between two games.
class CSPopupSlotInterstitialAd : public CSPopupInterstitialAd {
public:
    void show(std::function<void()> shown = {}) override;
    void hide(std::function<void()> hidden = {}) override;
};
