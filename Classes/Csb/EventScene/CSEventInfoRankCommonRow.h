#pragma once
#include "Csb/EventScene/CSEventRanking.h"
#include "Module/UI/SimpleCsb.h"

// The first row of an event's page: the panel with the player's rank and score, and below it two tabs, for the rewards
// for event items and for those for ranks.
class CSEventInfoRankCommonRow : public BaseCsb {
public:
    explicit CSEventInfoRankCommonRow(int eventId) : BaseCsb("eve_list_8.csb"), _eventId(eventId) {}
    bool init() override;
    std::function<void()> onTapItemTab, onTapRankTab;
    void setItemTab() { setTab(/*isItemTab=*/true); }
    void setRankTab() { setTab(/*isItemTab=*/false); }
    CSEventRanking* getRankingPanel() const { return _ranking; }

protected:
    // `usualPanel` is the panel that the layout contains. A dungeon replaces it by another panel.
    virtual CSEventRanking* initRankingUI(engine::Node* usualPanel);
    int getEventId() const { return _eventId; }

private:
    void setTab(bool isItemTab);

    int _eventId;
    CSEventRanking* _ranking = nullptr;
    SimpleCsb *_itemTab = nullptr, *_rankTab = nullptr;
};
