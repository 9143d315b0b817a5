#include "Csb/EventScene/CSPopupEventRanking.h"
#include "Csb/EventScene/CSPopupEventRankingItem.h"
#include "GameManager.h"
#include "engine/base/Frame.h"
#include "engine/ui/ListView.h"

using namespace engine;

static constexpr const char* answerTimeout = "no_answer";
static constexpr const char *highlightTop = "01", *highlightOwnRank = "02";

bool CSPopupEventRanking::init() {
    BasePopup::init();
    _list = need<ListView>(getCsb(), "//ListView");
    _tabs = addPart<SimpleCsb>(this, need(getCsb(), "//node_popup_eve_tab"), "popup_eve_tab.csb");
    _tabs->gotoEndFrameAndPause(highlightTop);
    _noAnswer = need(getCsb(), "//no_answer");  // says that the ranking service does not answer
    setTab(ListType::Top);
    return true;
}

void CSPopupEventRanking::addBtnEvent() {
    addButton("//btn_01", [this] { onTapTab(ListType::Top); });
    addButton("//btn_02", [this] { onTapTab(ListType::Self); });
    addButton("//btn_close", [this] { hide(); });
}

void CSPopupEventRanking::onTapTab(ListType type) {
    const bool isWaiting = isScheduled(this, answerTimeout);
    if (isWaiting || type == _type) return;
    _tabs->playAnimation(type == ListType::Top ? highlightTop : highlightOwnRank);
    setTab(type);
}

// The tab's list comes from the ranking service, which may not answer.
void CSPopupEventRanking::setTab(ListType type) {
    constexpr float secondsToWait = 5;
    _type = type;
    _list->removeAllItems();
    _noAnswer->setVisible(false);
    // showList() cancels this timer.
    scheduleOnce(this, answerTimeout, secondsToWait, [this] { _noAnswer->setVisible(true); });
    const auto onList = whileAlive(this, [this](const std::vector<RankingEntry>& entries) { showList(entries); });
    if (type == ListType::Top)
        events()->getRankingListTop(_eventId, onList);
    else
        events()->getRankingListSelf(_eventId, onList);
}

// `entries` always belong to the open tab: RankAPIService drops the answer for a tab that the player has left.
void CSPopupEventRanking::showList(const std::vector<RankingEntry>& entries) {
    unschedule(this, answerTimeout);
    _noAnswer->setVisible(false);
    for (const RankingEntry& entry : entries) _list->append(make<CSPopupEventRankingItem>(_eventId, entry));
}
