#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "Csb/LoginBonusScene/CSLoginBonusItem.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/ListView.h"

// The calendar of the login bonus, with the party's leader beside it. A tap anywhere gives today's item. To be opened
// only if LoginBonusService::canGetBonus(): otherwise, the player would get the next day's item, too.
class CSLoginBonusScene : public BaseCsb {
public:
    CSLoginBonusScene() : BaseCsb("loginbonus_scene.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    std::function<void()> onTapNext;

private:
    void showCalendarNumber();
    void initItemList();
    void addSpecialItem(const LoginBonusItemDTO& special);  // above the calendar
    void scrollToToday();
    void addLeader();
    void giveTodaysItem();
    void onReceiveAnimationEnded();
    void announceSpecialItem();
    void showSpecialItem();
    void setDaysLeft(int days);  // until the special item

    engine::ListView* _calendar = nullptr;
    CSLoginBonusItem *_today = nullptr, *_special = nullptr;
    SimpleCsb* _comment = nullptr;  // the leader's speech balloon
    CSBtnNext* _nextButton = nullptr;
    int _daysLeft = 0;
    bool _isReceived = false;  // today's item
};
