#pragma once
#include "DataModel/Event/EventItemRewardDTO.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

// The base of all event pages: the banner with the event's period, and the list of the rewards for event items.
class EventPage : public BaseCsb {
public:
    bool init() override;
    virtual void updateUserName(const std::string& name) = 0;
    virtual void updateRank() {}  // for events with a ranking

    std::function<void()> onTapBackBtn, onTapRuleBtn;
    std::function<void(int story)> onReplayStory;

protected:
    EventPage(int eventId, std::string layout) : BaseCsb(std::move(layout)), _eventId(eventId) {}
    void addItemRewards();

    int _eventId;
    engine::ListView* _list = nullptr;

private:
    void initHeader();
    void showPeriod(engine::Text* title, engine::Text* period);
    void addRemainingRewards(const std::vector<EventItemRewardDTO>& remaining);
    class CSEventInfoItemRewardRow* addItemReward(const EventItemRewardDTO& reward, bool isReceived);
    void showMakeOverItemPopup(const MakeOverItemDTO& item);
    void askToReplayStory(int story);
};
