#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "Module/UI/BasePopup.h"

// Where doll tickets buy what an event has left behind. It asks before it sells, and stays open for more.
class ExchangePopup : public BasePopup {
public:
    bool init() override;

protected:
    using BasePopup::BasePopup;
    void addBtnEvent() override;
    virtual const EventExchangeItemEntity& offer() const = 0;
    virtual void updateButtons() = 0;  // to what the player has

    engine::Node* window() const { return engine::need(getCsb(), "Goal_popup_BG"); }
    CSBtnDescription* addExchangeButton(const std::string& node, int price, std::function<void()> exchange);
    bool canPay(int price) const;

private:
    void askFor(std::function<void()> exchange);
};
