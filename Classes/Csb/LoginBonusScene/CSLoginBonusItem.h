#pragma once
#include "Csb/Common/Room/CSRewardItem.h"
#include "DataModel/Login/LoginBonusItemDTO.h"

// One day in the login bonus calendar, with a stamp when the player has received its item.
class CSLoginBonusItem : public CSRewardItem {
public:
    explicit CSLoginBonusItem(LoginBonusItemDTO day, engine::Node* layoutNode = nullptr)
        : CSRewardItem(layoutNode), _day(std::move(day)) {}
    bool init() override;
    const LoginBonusItemDTO& getItemInfo() const { return _day; }
    // For the cell above the calendar, which shows the next special item: hides the day's number and all marks.
    void setLimitedItemState();

private:
    LoginBonusItemDTO _day;
};
