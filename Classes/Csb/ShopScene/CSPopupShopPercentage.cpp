#include "Csb/ShopScene/CSPopupShopPercentage.h"
#include "Csb/ShopScene/CSPopupShopGacha.h"
#include "Csb/ShopScene/CSShopPercentageList.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TableView.h"

using namespace engine;

bool CSPopupShopPercentage::init() {
    BasePopup::init();
    auto* table = need<TableView>(getCsb(), "Goal_popup_BG/ListView");
    auto show = [this](const MakeOverItemDTO& item) {
        auto* popup = make<CSPopupShopGacha>(_gacha, item);
        openPopup(this, popup);
    };
    table->cellCount = [this] { return static_cast<int>(_items.size()); };
    table->cellSize = [](int) { return Size{552, 180}; };
    table->cellAt = [this, table, show](int index) {
        Node* cell = table->reusableCell();
        if (!cell) cell = make<Node>();
        cell->removeAllChildren();
        auto* row = make<CSShopPercentageList>(_items[index]);
        row->onSelect = show;
        cell->addChild(row);
        return cell;
    };
    table->reload();
    return true;
}

void CSPopupShopPercentage::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
