#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// The panel with the player's name, rank and score in an event, and with the bonus that furniture adds to event items.
// After the event, it opens a popup with the reward for the rank.
class CSEventRanking : public BaseCsb {
public:
    CSEventRanking(int eventId, engine::Node* layoutNode) : CSEventRanking(eventId, "eve_ranking.csb", layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateRank();                             // requests the player's rank from the ranking service, and shows it
    void updateUserName(const std::string& name);  // shows the name that the player has in the event
    // Shows which items the event has, and the bonus that furniture adds. `panel` is this panel's layout, or that of a
    // mini event, which has the same nodes.
    static void showItemAndBonus(engine::Node* panel, int eventId);

protected:
    CSEventRanking(int eventId, std::string layout, engine::Node* layoutNode = nullptr)
        : BaseCsb(std::move(layout), layoutNode), _eventId(eventId) {}
    virtual void updateParameter();  // shows all that the panel knows without the ranking service
    int getEventId() const { return _eventId; }

private:
    void showRank(const EventService::RankingList& entry);
    void showResult();          // opens a popup if the player's rank has earned a reward
    void onRankRewardClosed();  // called when the popup with the reward has closed

    int _eventId;
    bool _isRankRewardOpen = false;  // true while the popup with the reward is open
};
