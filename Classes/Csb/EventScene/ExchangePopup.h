#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "Module/UI/BasePopup.h"

// The base of the popups that sell an event's prizes for doll tickets. It asks before it sells, and stays open for
// more.
class ExchangePopup : public BasePopup {
public:
    bool init() override;

protected:
    using BasePopup::BasePopup;
    void addBtnEvent() override;
    virtual const EventExchangeItemEntity& offer() const = 0;
    virtual void updateButtons() = 0;  // after the player's tickets or items have changed

    engine::Node* window() const { return engine::need(getCsb(), "Goal_popup_BG"); }
    CSBtnDescription* addExchangeButton(const std::string& node, int price, std::function<void()> exchange);
    bool canPay(int price) const;

private:
    void askFor(std::function<void()> exchange);
};
