#pragma once
#include "DataModel/Event/EventItemRewardDTO.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

// The base of all event pages: the banner with the event's period, and the list of the rewards for event items.
class EventPage : public BaseCsb {
public:
    bool init() override;
    virtual void updateUserName(const std::string& name) = 0;  // shows the player's new name
    virtual void updateRank() {}  // shows the player's current rank, if the event has a ranking

    std::function<void()> onTapBackBtn, onTapRuleBtn;
    std::function<void(int story)> onReplayStory;  // called when the player wants to play a received story again

protected:
    EventPage(int eventId, std::string layout) : BaseCsb(std::move(layout)), _eventId(eventId) {}
    void addItemRewards();  // lists the rewards that the player can still earn, and then the received ones

    int _eventId;
    engine::ListView* _list = nullptr;

private:
    void initHeader();                                           // shows the banner and the period of the event
    void showPeriod(engine::Text* title, engine::Text* period);  // shows until when the event is open
    void addRemainingRewards(const std::vector<EventItemRewardDTO>& remaining);  // lists what can still be earned
    class CSEventInfoItemRewardRow* addItemReward(const EventItemRewardDTO& reward, bool isReceived);
    void showMakeOverItemPopup(const MakeOverItemDTO& item);  // opens a popup with this room item
    void askToReplayStory(int story);  // asks whether to play the story again, and then calls onReplayStory
};
