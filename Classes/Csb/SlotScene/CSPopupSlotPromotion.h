#pragma once
#include "Module/UI/BasePopup.h"

class CSBtnTV;

// The host asks, when no games are left, whether the player wants more of them.
class CSPopupSlotPromotion : public BasePopup {
public:
    CSPopupSlotPromotion() : BasePopup("slot_SpeechBalloon2.csb") {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void updateCurrTicketCount();

    std::function<void()> onBought;
    std::function<void()> onTooFewTickets;  // it stays open

protected:
    void addBtnEvent() override;

private:
    void onTapPlayMore();

    CSBtnTV* _video = nullptr;
};
