#include "Csb/ShopScene/CSPopupShopPercentage.h"
#include "Csb/ShopScene/CSPopupShopGacha.h"
#include "Csb/ShopScene/CSShopPercentageList.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TableView.h"

using namespace engine;

// Tells the player the odds before a gacha draw.
bool CSPopupShopPercentage::init() {
    BasePopup::init();
    constexpr Size rowSize{552, 180};
    auto* table = need<TableView>(getCsb(), "Goal_popup_BG/ListView");
    table->cellCount = [this] { return static_cast<int>(_items.size()); };
    table->cellSize = [=](int) { return rowSize; };
    table->cellAt = [this, table](int index) { return updateOrCreateCell(table->reusableCell(), index); };
    table->reload();
    return true;
}

// `cell`: one that has been scrolled out of view, or null.
Node* CSPopupShopPercentage::updateOrCreateCell(Node* cell, int index) {
    if (!cell) cell = make<Node>();
    cell->removeAllChildren();
    auto* row = make<CSShopPercentageList>(_items[index]);
    row->onSelect = [this](const MakeOverItemDTO& item) { onTapItem(item); };
    cell->addChild(row);
    return cell;
}

void CSPopupShopPercentage::onTapItem(const MakeOverItemDTO& item) {
    auto* popup = make<CSPopupShopGacha>(_gacha, item);
    openPopup(this, popup);
}

void CSPopupShopPercentage::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
