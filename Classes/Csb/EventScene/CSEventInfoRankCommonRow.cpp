#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

using namespace engine;

bool CSEventInfoRankCommonRow::init() {
    BaseCsb::init();
    _ranking = initRankingUI(need(getCsb(), "node_eve_ranking"));
    _itemTab = addPart<SimpleCsb>(this, need(getCsb(), "node_menu_tab_01"), "menu_tab.csb");
    _rankTab = addPart<SimpleCsb>(this, need(getCsb(), "node_menu_tab_02"), "menu_tab.csb");
    addButton(0, getCsb(), "//btn_tab_01", [this] { onTapItemTab(); });
    addButton(1, getCsb(), "//btn_tab_02", [this] { onTapRankTab(); });
    return true;
}

CSEventRanking* CSEventInfoRankCommonRow::initRankingUI(Node* place) {
    return addPart<CSEventRanking>(this, place, _eventId);
}

void CSEventInfoRankCommonRow::setTab(bool isItemTab) {
    getButton(0)->setEnabled(!isItemTab);
    getButton(1)->setEnabled(isItemTab);
    _itemTab->playAnimation(isItemTab ? "on" : "off");
    _rankTab->playAnimation(isItemTab ? "off" : "on");
}
