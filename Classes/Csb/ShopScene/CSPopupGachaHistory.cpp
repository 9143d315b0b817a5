#include "Csb/ShopScene/CSPopupGachaHistory.h"
#include "Csb/Common/CSItemPanel.h"
#include "Csb/Common/CSMakeOverItem.h"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/GachaBaseEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/DataUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

bool CSPopupGachaHistory::init() {
    BasePopup::init();
    int limit = GameManager::getInstance()->getCommonParam().gacha_history_amount;
    Node* window = need(getCsb(), "Goal_popup_BG");
    need<Text>(window, "Text_02")->setText("ガチャで引いた最新" + std::to_string(limit) + "個までの履歴が確認できます");

    PlayerDAO<PlayerGachaItemHistoryEntity>::getInstance()->getAllEntityDataList(_history);
    std::ranges::reverse(_history);
    if (static_cast<int>(_history.size()) > limit) _history.resize(std::max(limit, 0));

    auto* table = need<TableView>(window, "ListView");
    table->cellCount = [this] { return static_cast<int>(_history.size()); };
    table->cellSize = [](int) { return Size{552, 180}; };
    table->cellAt = [this, table](int index) {
        Node* cell = table->reusableCell();
        if (!cell) cell = make<Node>();
        cell->removeAllChildren();
        cell->addChild(make<CSGachaItemList>(_history[index]));
        return cell;
    };
    table->reload();
    return true;
}

void CSPopupGachaHistory::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}

// ---- A draw ----

static std::string kindOf(const PlayerGachaItemHistoryEntity& draw) {
    if (draw.gacha_type == 1) return "10連";
    if (draw.gacha_type == 2) return "STEP" + std::to_string(draw.step_phase);
    return "";
}

bool CSGachaItemList::init() {
    BaseCsb::init();
    auto item = ZutaUtils::DataUtil::getMOItem(static_cast<MakeOverItemType>(_draw.item_type), _draw.item_id);
    auto* panel = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    panel->setDTO(item);
    panel->setTouchEnabled(false);
    auto gacha = rowById<GachaBaseEntity>(_draw.gacha_id).value_or(GachaBaseEntity());
    need<Text>(getCsb(), "Text_01")->setText(item.getCommonMakeOverItemEntity().name);
    need<Text>(getCsb(), "Text_02")->setText(gacha.name + " " + kindOf(_draw));
    need<Text>(getCsb(), "Text_03")->setText(PWUtils::TimeUtil::getJstDate(_draw.created_at));
    return true;
}
