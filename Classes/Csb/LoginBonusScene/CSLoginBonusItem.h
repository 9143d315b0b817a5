#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Login/LoginBonusItemDTO.h"
#include "Module/UI/SimpleCsb.h"

// One day in the login bonus calendar: its item, and a stamp once that was received.
class CSLoginBonusItem : public CSMakeOverItem {
public:
    explicit CSLoginBonusItem(LoginBonusItemDTO day, engine::Node* drawn = nullptr)
        : CSMakeOverItem(drawn), _day(std::move(day)) {}
    bool init() override;
    const LoginBonusItemDTO& getItemInfo() const { return _day; }
    void playGetAnimation(Ended ended);
    void setLimitedItemState();  // the look of the featured item, outside the calendar

private:
    LoginBonusItemDTO _day;
    SimpleCsb* _label = nullptr;
};
