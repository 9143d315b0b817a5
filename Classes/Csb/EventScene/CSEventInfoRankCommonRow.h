#pragma once
#include "Csb/EventScene/CSEventRanking.h"
#include "Module/UI/SimpleCsb.h"

// At the top of an event's page: the player's rank and score, and tabs for two kinds of rewards.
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
