#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// The panel with the player's name, rank and score in an event. It also shows how many percent more event items the
// player collects thanks to furniture. After the event, it opens a popup with the reward for the rank.
class CSEventRanking : public BaseCsb {
public:
    CSEventRanking(int eventId, engine::Node* layoutNode) : CSEventRanking(eventId, "eve_ranking.csb", layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateRank();  // asks the ranking service for it
    void updateUserName(const std::string& name);

protected:
    CSEventRanking(int eventId, std::string layout, engine::Node* layoutNode = nullptr)
        : BaseCsb(std::move(layout), layoutNode), _eventId(eventId) {}
    virtual void updateParameter();  // shows everything that does not come from the ranking service
    int getEventId() const { return _eventId; }

private:
    void showRank(const EventService::RankingList& entry);
    void showResult();  // opens a popup with the reward for the player's rank, if there is a new one
    void onRankRewardClosed();

    int _eventId;
    bool _isRankRewardOpen = false;
};

// Shows the event's items, and how many percent more of them the player collects thanks to furniture. The panels of all
// events have nodes for this.
void showEventItem(engine::Node* panel, int eventId);
