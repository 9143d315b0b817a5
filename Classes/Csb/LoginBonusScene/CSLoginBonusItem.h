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
    void setLimitedItemState();  // gives the cell the look of the special item

private:
    LoginBonusItemDTO _day;
};
