#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"
#include "engine/ui/ListView.h"

// What the pages of all events share: the banner with its term, a list, and the rewards for event items in it, those
// that are still ahead first.
class EventPage : public BaseCsb {
public:
    bool init() override;
    std::function<void()> onTapBackBtn, onTapRuleBtn;
    std::function<void(int story)> onEventStory;  // the player wants to see it again

protected:
    EventPage(int eventId, std::string layout) : BaseCsb(std::move(layout)), _eventId(eventId) {}
    void addItemRewards();

    int _eventId;
    engine::ListView* _list = nullptr;

private:
    void initHeader();
    void askForStory(int story);
};

// A small event has no ranking.
class CSEventMiniInfoScene : public EventPage {
public:
    explicit CSEventMiniInfoScene(int eventId) : EventPage(eventId, "eve_scene_mini.csb") {}
    bool init() override;
};

// The others have two lists: one for the event items, and one for the place in the ranking and its doll tickets.
class CSEventInfoScene : public EventPage {
public:
    explicit CSEventInfoScene(int eventId) : EventPage(eventId, "eve_scene2.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateUserName(const std::string& name) { _ranking->getRanking()->updateUserName(name); }

private:
    enum class ListType { ItemReward, RankReward };
    void setTab(ListType type);
    void addTopic();
    void addRankRewards();
    void addCatalog();
    void addExchange();
    template <class Popup, class Offer> void showExchangePopup(const Offer& offer);

    CSEventInfoRankCommonRow* _ranking = nullptr;
};
