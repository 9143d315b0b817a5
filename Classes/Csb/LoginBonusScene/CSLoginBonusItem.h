#pragma once
#include "Csb/Common/Room/CSRewardItem.h"
#include "DataModel/Login/LoginBonusItemDTO.h"

// One day in the login bonus calendar. It shows the day's item, and a stamp when the player has received it.
class CSLoginBonusItem : public CSRewardItem {
public:
    explicit CSLoginBonusItem(LoginBonusItemDTO day, engine::Node* layoutNode = nullptr)
        : CSRewardItem(layoutNode), _day(std::move(day)) {}
    bool init() override;
    const LoginBonusItemDTO& getItemInfo() const { return _day; }
    void setLimitedItemState();  // hides the day, and gives the item a special frame

private:
    LoginBonusItemDTO _day;
};
