#pragma once
#include "Module/UI/BasePopup.h"

class CSBtnTV;
namespace engine {
class Text;
}

// The popup in which the casino's host offers more games on the slot machine. The popup opens when the player has no
// games left.
class CSPopupSlotPromotion : public BasePopup {
public:
    CSPopupSlotPromotion() : BasePopup("slot_SpeechBalloon2.csb") {}
    bool init() override;
    void show(std::function<void()> onShown = {}) override;

    std::function<void()> onBought;     // called when the player has bought more games
    std::function<void()> onCannotBuy;  // called when the player has too few tickets, or the casino has closed

protected:
    void addBtnEvent() override;

private:
    void onTapPlayMore();  // buys more games for tickets

    CSBtnTV* _videoButton = nullptr;
    engine::Text* _priceText = nullptr;
};
