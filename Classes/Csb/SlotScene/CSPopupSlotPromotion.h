#pragma once
#include "Module/UI/BasePopup.h"

class CSBtnTV;
namespace engine {
class Text;
}

// The casino's host offers more games on the slot machine, when the player has none left.
class CSPopupSlotPromotion : public BasePopup {
public:
    CSPopupSlotPromotion() : BasePopup("slot_SpeechBalloon2.csb") {}
    bool init() override;
    void show(std::function<void()> onShown = {}) override;

    std::function<void()> onBought;
    std::function<void()> onCannotBuy;  // too few tickets, or the casino has closed

protected:
    void addBtnEvent() override;

private:
    void onTapPlayMore();

    CSBtnTV* _videoButton = nullptr;
    engine::Text* _priceText = nullptr;
};
