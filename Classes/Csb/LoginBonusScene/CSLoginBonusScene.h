#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "Csb/LoginBonusScene/CSLoginBonusItem.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/ListView.h"

// The calendar of the login bonus, with the party's leader beside it. A tap anywhere grants today's item, so open it
// only if LoginBonusService::canGetBonus().
class CSLoginBonusScene : public BaseCsb {
public:
    CSLoginBonusScene() : BaseCsb("loginbonus_scene.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    std::function<void()> onTapNext;

private:
    void initItemList();
    void scrollToToday();
    void greet();
    void receive();
    void announceSpecialItem(bool isForRoom);
    void showSpecialItem();
    void setDaysLeft(int days);

    engine::ListView* _calendar = nullptr;
    CSLoginBonusItem *_today = nullptr, *_special = nullptr;
    SimpleCsb* _comment = nullptr;
    CSBtnNext* _next = nullptr;
    int _daysLeft = 0;  // the number of days until the special item
    bool _isReceived = false;
};
