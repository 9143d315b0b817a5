#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// The player's name, rank and score in an event, and how many percent more event items furniture brings. After the
// event, opens a popup with the reward for the rank.
class CSEventRanking : public BaseCsb {
public:
    CSEventRanking(int eventId, engine::Node* layoutNode) : CSEventRanking(eventId, "eve_ranking.csb", layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateRank();  // asks the ranking service
    void updateUserName(const std::string& name);

protected:
    CSEventRanking(int eventId, std::string layout, engine::Node* layoutNode = nullptr)
        : BaseCsb(std::move(layout), layoutNode), _eventId(eventId) {}
    virtual void updateParameter();  // all that does not come from the ranking service
    int getEventId() const { return _eventId; }

private:
    void showRank(const EventService::RankingList& entry);
    void showResult();
    void onRankRewardClosed();

    int _eventId;
    bool _isRankRewardOpen = false;
};

// The player's event items, and how many percent more of them furniture brings.
void showEventItem(engine::Node* panel, int eventId);
