#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"
#include "Csb/EventScene/EventPage.h"

// The page of an event with a ranking. One tab lists the rewards for event items, the other the rewards for ranks. For
// a good rank the player receives doll tickets. After the event, the second tab also sells clothes and dolls (a kind of
// furniture) for these tickets.
class CSEventInfoScene : public EventPage {
public:
    explicit CSEventInfoScene(int eventId) : EventPage(eventId, "eve_scene2.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateUserName(const std::string& name) override { _ranking->getRankingPanel()->updateUserName(name); }
    void updateRank() override { _ranking->getRankingPanel()->updateRank(); }

private:
    enum class ListType { ItemReward, RankReward };
    void setTab(ListType type);                      // highlights this tab, and fills the list for it
    void addDollsAndClothes();                       // lists what doll tickets buy
    void addRankRewards();                           // lists what the player receives for a good rank
    engine::Node* addPlainRow(std::string layout);   // adds a row with this layout, and returns the layout's node
    void addExchangePreview();                       // shows some dolls and clothes that will be sold after the event
    void addExchangePeriod();                        // adds a row that says when dolls will be sold
    void addExchangeOffers();                        // lists the dolls and clothes that are sold for doll tickets
    void addExchangeTitle(const char* title);        // adds a heading above the clothes or dolls
    void showExchangePopup(class BasePopup* popup);  // opens this popup, which sells a doll or clothes

    CSEventInfoRankCommonRow* _ranking = nullptr;
};
