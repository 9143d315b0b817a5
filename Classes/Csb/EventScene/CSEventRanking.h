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
    void updateRank();                             // requests the player's rank from the ranking service, and shows it
    void updateUserName(const std::string& name);  // shows the name that the player has in the event

protected:
    CSEventRanking(int eventId, std::string layout, engine::Node* layoutNode = nullptr)
        : BaseCsb(std::move(layout), layoutNode), _eventId(eventId) {}
    virtual void updateParameter();  // shows everything that does not come from the ranking service
    int getEventId() const { return _eventId; }

private:
    void showRank(const EventService::RankingList& entry);  // shows the player's name, event items and rank
    void showResult();          // opens a popup with the reward for the player's rank, if there is a new one
    void onRankRewardClosed();  // opens a popup with the next reward, if there is another one

    int _eventId;
    bool _isRankRewardOpen = false;  // true while the popup with the reward is open
};

// Shows the name and picture of the items that the player collects in an event, and how many percent more of them the
// player collects thanks to furniture. The panels of all events have nodes for this.
void showEventItem(engine::Node* panel, int eventId);
