#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Login/LoginBonusItemDTO.h"
#include "Module/UI/SimpleCsb.h"

// A day of the login bonus: what it brings, and the stamp once that was taken.
class CSLoginBonusItem : public CSMakeOverItem {
public:
    explicit CSLoginBonusItem(LoginBonusItemDTO day, engine::Node* drawn = nullptr)
        : CSMakeOverItem(drawn), _day(std::move(day)) {}
    bool init() override;
    const LoginBonusItemDTO& getItemInfo() const { return _day; }
    void playGetAnimation(Ended ended);
    void setLimitedItemState();  // as the item that everybody waits for, outside the calendar

private:
    LoginBonusItemDTO _day;
    SimpleCsb* _label = nullptr;
};
