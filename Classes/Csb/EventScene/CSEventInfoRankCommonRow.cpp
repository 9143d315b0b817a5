#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

using namespace engine;

// initRankingUI() is virtual: a dungeon adds a larger panel than other events.
bool CSEventInfoRankCommonRow::init() {
    BaseCsb::init();
    _ranking = initRankingUI(need(getCsb(), "node_eve_ranking"));
    _itemTab = addPart<SimpleCsb>(this, need(getCsb(), "node_menu_tab_01"), "menu_tab.csb");
    _rankTab = addPart<SimpleCsb>(this, need(getCsb(), "node_menu_tab_02"), "menu_tab.csb");
    addButton("//btn_tab_01", [this] { onTapItemTab(); });
    addButton("//btn_tab_02", [this] { onTapRankTab(); });
    return true;
}

CSEventRanking* CSEventInfoRankCommonRow::initRankingUI(Node* drawn) {
    return addPart<CSEventRanking>(this, drawn, _eventId);
}

void CSEventInfoRankCommonRow::setTab(bool isItemTab) {
    getButton("//btn_tab_01")->setEnabled(!isItemTab);
    getButton("//btn_tab_02")->setEnabled(isItemTab);
    _itemTab->playAnimation(isItemTab ? "on" : "off");
    _rankTab->playAnimation(isItemTab ? "off" : "on");
}
