#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"
#include "Csb/EventScene/EventPage.h"

// The page of an event with a ranking. It has two lists: the rewards for event items, and those for ranks. The ranking
// pays doll tickets; while the event rests, the second list sells dolls and clothes for them.
class CSEventInfoScene : public EventPage {
public:
    explicit CSEventInfoScene(int eventId) : EventPage(eventId, "eve_scene2.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateUserName(const std::string& name) override { _ranking->getRanking()->updateUserName(name); }
    void updateRank() override { _ranking->getRanking()->updateRank(); }

private:
    enum class ListType { ItemReward, RankReward };
    void setTab(ListType type);
    void addRankRewards();
    engine::Node* addPlainRow(std::string layout);
    void addCatalog();
    void addExchange();
    void addExchangeTitle(const char* title);
    void showExchangePopup(class BasePopup* popup);

    CSEventInfoRankCommonRow* _ranking = nullptr;
};
