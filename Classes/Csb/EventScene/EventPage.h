#pragma once
#include "DataModel/Event/EventItemRewardDTO.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

// What the pages of all events share: the banner with its term, a list, and the rewards for event items in it, those
// that are still ahead first.
class EventPage : public BaseCsb {
public:
    bool init() override;
    virtual void updateUserName(const std::string& name) = 0;

    std::function<void()> onTapBackBtn, onTapRuleBtn;
    std::function<void(int story)> onEventStory;  // the player wants to see it again

protected:
    EventPage(int eventId, std::string layout) : BaseCsb(std::move(layout)), _eventId(eventId) {}
    void addItemRewards();

    int _eventId;
    engine::ListView* _list = nullptr;

private:
    void initHeader();
    class CSEventInfoItemRewardRow* addItemReward(const EventItemRewardDTO& reward, bool isReceived);
    void showMakeOverItemPopup(const MakeOverItemDTO& item);
    void askForStory(int story);
};
