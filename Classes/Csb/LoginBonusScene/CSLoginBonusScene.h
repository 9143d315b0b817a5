#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "Csb/LoginBonusScene/CSLoginBonusItem.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/ListView.h"

// The calendar of the login bonus, with the party's leader beside it. A tap anywhere gives the player today's item. So
// open this view only if LoginBonusService::canGetBonus(), else the player would receive another day's item, too.
class CSLoginBonusScene : public BaseCsb {
public:
    CSLoginBonusScene() : BaseCsb("loginbonus_scene.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    std::function<void()> onTapNext;  // called when the player wants to leave the view

private:
    void showCalendarNumber();  // shows whether this is the first, second or a later calendar
    void initItemList();        // fills the calendar
    void addSpecialItem(const LoginBonusItemDTO& special);  // shows the next special item above the calendar
    void scrollToToday();
    void addLeader();                // adds the party's leader, who greets the player
    void giveTodaysItem();           // puts today's item into the gift box
    void onReceiveAnimationEnded();  // shows the special item, or says when it comes
    void announceSpecialItem();      // makes the leader say when the special item comes
    void showSpecialItem();          // shows today's special item on a large card
    void setDaysLeft(int days);      // shows how many days are left until the special item

    engine::ListView* _calendar = nullptr;
    CSLoginBonusItem *_today = nullptr, *_special = nullptr;
    SimpleCsb* _comment = nullptr;  // the leader's speech balloon
    CSBtnNext* _nextButton = nullptr;
    int _daysLeft = 0;
    bool _isReceived = false;  // true when the player has received today's item
};
