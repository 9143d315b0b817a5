#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

using namespace engine;

// Shows the player's rank in the event, and below it two tabs: one for the rewards for event items, and one for the
// rewards for ranks.
bool CSEventInfoRankCommonRow::init() {
    BaseCsb::init();
    _ranking = initRankingUI(need(getCsb(), "node_eve_ranking"));
    _itemTab = addPart<SimpleCsb>(this, need(getCsb(), "node_menu_tab_01"), "menu_tab.csb");
    _rankTab = addPart<SimpleCsb>(this, need(getCsb(), "node_menu_tab_02"), "menu_tab.csb");
    addButton("//btn_tab_01", [this] { onTapItemTab(); });
    addButton("//btn_tab_02", [this] { onTapRankTab(); });
    return true;
}

CSEventRanking* CSEventInfoRankCommonRow::initRankingUI(Node* usualPanel) {
    return addPart<CSEventRanking>(this, usualPanel, _eventId);
}

void CSEventInfoRankCommonRow::setTab(bool isItemTab) {
    getButton("//btn_tab_01")->setEnabled(!isItemTab);
    getButton("//btn_tab_02")->setEnabled(isItemTab);
    _itemTab->playAnimation(isItemTab ? "on" : "off");
    _rankTab->playAnimation(isItemTab ? "off" : "on");
}
