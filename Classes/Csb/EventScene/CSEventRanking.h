#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// The player's plate in an event: name, rank and score, and the bonus that the rooms' furniture adds to event items.
// After the event it shows the rank's reward.
class CSEventRanking : public BaseCsb {
public:
    CSEventRanking(int eventId, engine::Node* drawn) : CSEventRanking(eventId, "eve_ranking.csb", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateRank();  // asks the ranking service
    void updateUserName(const std::string& name);
    // Fills a plate with the name of the event's items and the furniture bonus.
    static void describeItems(engine::Node* plate, int eventId);

protected:
    CSEventRanking(int eventId, std::string layout, engine::Node* drawn = nullptr)
        : BaseCsb(std::move(layout), drawn), _eventId(eventId) {}
    virtual void updateParameter();
    int getEventId() const { return _eventId; }

private:
    void showRank(const EventService::RankingList& place);
    void showResult();

    int _eventId;
    bool _isResultShown = false;
};
