#include "Csb/ShopScene/CSPopupGachaHistory.h"
#include "Csb/ShopScene/CSGachaItemList.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "GameManager.h"
#include "Service/Shop/GachaService.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupGachaHistory::init() {
    BasePopup::init();
    const std::string limit = std::to_string(game()->getCommonParam().gacha_history_amount);
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* explanation = need<Text>(window, "Text_02");
    explanation->setText("ガチャで引いた最新" + limit + "個までの履歴が確認できます");

    _history = gachas()->getDrawHistory();
    need(window, "none")->setVisible(_history.empty());
    fillTable(need<TableView>(window, "ListView"));
    return true;
}

void CSPopupGachaHistory::fillTable(TableView* table) {
    constexpr Size rowSize{552, 180};
    table->cellCount = [this] { return static_cast<int>(_history.size()); };
    table->cellSize = [=](int) { return rowSize; };
    table->cellAt = [this, table](int index) { return updateOrCreateCell(table->reusableCell(), index); };
    table->reload();
}

// `cell`: one that has been scrolled out of view, or null.
Node* CSPopupGachaHistory::updateOrCreateCell(Node* cell, int index) {
    if (!cell) cell = make<Node>();
    cell->removeAllChildren();
    cell->addChild(make<CSGachaItemList>(_history[index]));
    return cell;
}

void CSPopupGachaHistory::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
