#pragma once
#include "Csb/Common/Room/CSRewardItem.h"
#include "DataModel/Login/LoginBonusItemDTO.h"

// One day in the login bonus calendar. This view shows the day's item, with a stamp when the player has received the
// item.
class CSLoginBonusItem : public CSRewardItem {
public:
    explicit CSLoginBonusItem(LoginBonusItemDTO day, engine::Node* layoutNode = nullptr)
        : CSRewardItem(layoutNode), _day(std::move(day)) {}
    bool init() override;
    const LoginBonusItemDTO& getItemInfo() const { return _day; }
    void setLimitedItemState();  // lets it look like the special item

private:
    LoginBonusItemDTO _day;
};
