#include "Csb/EventScene/CSPopupEventRanking.h"
#include "Csb/EventScene/CSPopupEventRankingItem.h"
#include "GameManager.h"
#include "engine/base/Frame.h"
#include "engine/ui/ListView.h"

using namespace engine;

// The name of the timer that runs while the popup waits for a list.
static constexpr const char* answerTimeout = "no_answer";
// The animations that highlight a tab.
static constexpr const char *highlightTop = "01", *highlightOwnRank = "02";

// The popup opens with the list of the top players. If the ranking service does not answer, `_noAnswer` says so.
bool CSPopupEventRanking::init() {
    BasePopup::init();
    _list = need<ListView>(getCsb(), "//ListView");
    _tabs = addPart<SimpleCsb>(this, need(getCsb(), "//node_popup_eve_tab"), "popup_eve_tab.csb");
    _tabs->gotoEndFrameAndPause(highlightTop);
    _noAnswer = need(getCsb(), "//no_answer");
    setTab(ListType::Top);
    return true;
}

void CSPopupEventRanking::addBtnEvent() {
    addButton("//btn_01", [this] { onTapTab(ListType::Top); });
    addButton("//btn_02", [this] { onTapTab(ListType::Self); });
    addButton("//btn_close", [this] { hide(); });
}

// Called for a tap on a tab. Opens this tab, unless the popup still waits for the list of the current tab.
void CSPopupEventRanking::onTapTab(ListType type) {
    const bool isWaiting = isScheduled(this, answerTimeout);
    if (isWaiting || type == _type) return;
    _tabs->playAnimation(type == ListType::Top ? highlightTop : highlightOwnRank);
    setTab(type);
}

// Opens a tab: requests its list from the ranking service.
void CSPopupEventRanking::setTab(ListType type) {
    constexpr float secondsToWait = 5;
    _type = type;
    _list->removeAllItems();
    _noAnswer->setVisible(false);
    // If the service does not answer in time, a text says so. showList() cancels this.
    scheduleOnce(this, answerTimeout, secondsToWait, [this] { _noAnswer->setVisible(true); });
    const auto onList = whileAlive(this, [this](const std::vector<RankingEntry>& entries) { showList(entries); });
    if (type == ListType::Top)
        events()->getRankingListTop(_eventId, onList);
    else
        events()->getRankingListSelf(_eventId, onList);
}

// Called when the ranking service has sent the list for the open tab. RankAPIService ignores a list that comes only
// after the player has opened the other tab.
void CSPopupEventRanking::showList(const std::vector<RankingEntry>& entries) {
    unschedule(this, answerTimeout);
    _noAnswer->setVisible(false);
    for (const RankingEntry& entry : entries) _list->append(make<CSPopupEventRankingItem>(_eventId, entry));
}
