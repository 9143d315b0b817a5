#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// The panel with the player's name, rank and score in an event, and with the bonus that furniture adds to event items.
// After the event, it opens a popup with the reward for the rank.
class CSEventRanking : public BaseCsb {
public:
    CSEventRanking(int eventId, engine::Node* drawn) : CSEventRanking(eventId, "eve_ranking.csb", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateRank();  // requests the rank from the ranking service, and shows it
    void updateUserName(const std::string& name);
    // Shows the event's items and the furniture bonus on `plate`, a node of the same structure as this panel's.
    static void describeItems(engine::Node* plate, int eventId);

protected:
    CSEventRanking(int eventId, std::string layout, engine::Node* drawn = nullptr)
        : BaseCsb(std::move(layout), drawn), _eventId(eventId) {}
    virtual void updateParameter();
    int getEventId() const { return _eventId; }

private:
    void showRank(const EventService::RankingList& entry);
    void showResult();

    int _eventId;
    bool _isResultShown = false;
};
