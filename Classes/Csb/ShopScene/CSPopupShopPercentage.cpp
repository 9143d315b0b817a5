#include "Csb/ShopScene/CSPopupShopPercentage.h"
#include "Csb/Common/CSItemPanel.h"
#include "Csb/Common/CSMakeOverItem.h"
#include "Csb/ShopScene/CSPopupShopGacha.h"
#include "GameManager.h"
#include "Service/EventService.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Text.h"
#include <cstdio>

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
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}

bool CSShopPercentageList::init() {
    BaseCsb::init();
    auto* panel = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    panel->setDTO(_item);
    panel->onSelect = [this](const MakeOverItemDTO& item) { onSelect(item); };

    const CommonMakeOverItemEntity& thing = _item.getCommonMakeOverItemEntity();
    auto* events = GameManager::getInstance()->getEventSvc();
    char percent[16];
    std::snprintf(percent, sizeof percent, "%.1f%%", _item.percent);
    need<Text>(getCsb(), "Text_01")->setText(thing.name);
    need<Text>(getCsb(), "Text_02")->setText(percent);
    need<Text>(getCsb(), "Text_03")->setText(events->getEventFactorComment(_item.type, thing.id, thing.comment));
    return true;
}
