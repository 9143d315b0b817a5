#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "Module/UI/BasePopup.h"

// The base of the popups that sell clothes and dolls (a kind of furniture) for the doll tickets that a good rank in an
// event has brought. The player has to confirm each purchase.
class ExchangePopup : public BasePopup {
public:
    bool init() override;

protected:
    using BasePopup::BasePopup;
    void addBtnEvent() override;
    virtual const EventExchangeItemEntity& offer() const = 0;
    virtual void updateButtons() = 0;  // locks the buttons whose price the player cannot pay

    engine::Node* window() const { return engine::need(getCsb(), "Goal_popup_BG"); }
    // `nodeName`: the button's place in the window. `buy` is called when the player has confirmed.
    CSBtnDescription* addExchangeButton(const std::string& nodeName, int price, std::function<void()> buy);
    bool canPay(int price) const;  // in doll tickets

private:
    void askToBuy(std::function<void()> buy);
};
