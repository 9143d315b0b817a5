#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "Module/UI/BasePopup.h"

// The base of the popups that sell dolls and clothes for doll tickets. Each purchase has to be confirmed. The popup
// stays open after it.
class ExchangePopup : public BasePopup {
public:
    bool init() override;

protected:
    using BasePopup::BasePopup;
    void addBtnEvent() override;
    virtual const EventExchangeItemEntity& offer() const = 0;
    virtual void updateButtons() = 0;  // called after each purchase

    engine::Node* window() const { return engine::need(getCsb(), "Goal_popup_BG"); }
    CSBtnDescription* addExchangeButton(const std::string& node, int price, std::function<void()> exchange);
    bool canPay(int price) const;

private:
    void confirm(std::function<void()> exchange);
};
