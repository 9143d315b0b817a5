#pragma once
#include "Module/UI/BasePopup.h"

class CSBtnTV;
namespace engine {
class Text;
}

// The popup in which the casino's host sells more games on the slot machine when none are left.
class CSPopupSlotPromotion : public BasePopup {
public:
    CSPopupSlotPromotion() : BasePopup("slot_SpeechBalloon2.csb") {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onBought;
    std::function<void()> onRefused;  // too few tickets, or the casino has closed; the popup stays open

protected:
    void addBtnEvent() override;

private:
    void onTapPlayMore();

    CSBtnTV* _video = nullptr;
    engine::Text* _price = nullptr;
};
