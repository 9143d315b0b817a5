#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"
#include "Csb/EventScene/EventPage.h"

// An event with a ranking. One tab has the rewards for event items, the other those for ranks, such as doll tickets.
// After the event, it also sells clothes and dolls (a kind of furniture) for these tickets.
class CSEventInfoScene : public EventPage {
public:
    explicit CSEventInfoScene(int eventId) : EventPage(eventId, "eve_scene2.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateUserName(const std::string& name) override { _ranking->getRankingPanel()->updateUserName(name); }
    void updateRank() override { _ranking->getRankingPanel()->updateRank(); }

private:
    enum class ListType { ItemReward, RankReward };
    void setTab(ListType type);
    void addDollsAndClothes();
    void addRankRewards();
    engine::Node* addPlainRow(std::string layout);
    void addExchangePreview();
    void addExchangePeriod();
    void addExchangeOffers();
    void addExchangeTitle(const char* title);
    void showExchangePopup(class BasePopup* popup);

    CSEventInfoRankCommonRow* _ranking = nullptr;
};
