#include "Csb/ShopScene/CSPopupShopPercentage.h"
#include "Csb/ShopScene/CSPopupShopGacha.h"
#include "Csb/ShopScene/CSShopPercentageList.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TableView.h"

using namespace engine;

// Lists the gacha's items with their odds. A tap on an item opens a popup that shows it in detail.
bool CSPopupShopPercentage::init() {
    BasePopup::init();
    constexpr Size rowSize{552, 180};
    auto openDetails = [this](const MakeOverItemDTO& item) {
        auto* popup = make<CSPopupShopGacha>(_gacha, item);
        openPopup(this, popup);
    };
    // A gacha may have hundreds of items, so the table creates rows only where they are visible.
    auto* table = need<TableView>(getCsb(), "Goal_popup_BG/ListView");
    table->cellCount = [this] { return static_cast<int>(_items.size()); };
    table->cellSize = [=](int) { return rowSize; };
    table->cellAt = [this, table, openDetails](int index) {
        Node* cell = table->reusableCell();
        if (!cell) cell = make<Node>();
        cell->removeAllChildren();
        auto* row = make<CSShopPercentageList>(_items[index]);
        row->onSelect = openDetails;
        cell->addChild(row);
        return cell;
    };
    table->reload();
    return true;
}

void CSPopupShopPercentage::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
