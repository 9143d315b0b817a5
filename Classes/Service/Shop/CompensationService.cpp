#include "Service/Shop/CompensationService.h"
#include "DataModel/DAO/SqliteDAOTmpl.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "GameManager.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/TimeUtil.h"
#include <algorithm>

using PWUtils::TimeUtil::getNow;
using tamberlink::GCoinID;

namespace {

// What the server's numbers stand for. Within a kind they count its items, from 0.
struct Kind {
    int first, last;
    const char* code;
    bool isCounted = true;  // of the others a gift holds one
};
constexpr Kind kinds[] = {
    {1, 1, "G"},
    {2, 2, "T"},
    {3, 3, "M"},
    {100'000, 199'999, "F", false},
    {200'000, 299'999, "B", false},
    {300'000, 399'998, "P", false},
    {600'000, 699'999, "CE"},
    {700'000, 799'999, "EI"},
    {800'001, 800'001, "GD"},
    {800'002, 800'002, "SD"},
    {800'003, 800'003, "CH"},
    {800'004, 800'004, "UFT"},
    {800'007, 800'007, "DD"},
    {800'009, 800'009, "OD"},
    {900'000, 999'999, "ES", false},
    {1'000'000, 1'099'999, "C", false},
};

}  // namespace

void CompensationService::addItem(int itemNumber, int amount, const std::string& message) {
    auto kind = std::find_if(std::begin(kinds), std::end(kinds), [itemNumber](const Kind& kind) {
        return itemNumber >= kind.first && itemNumber <= kind.last;
    });
    if (kind == std::end(kinds)) return;
    int id = itemNumber - kind->first;
    CommonItemEntity item;
    item.item_type = kind->code;
    item.param = kind->isCounted ? amount : id;
    auto reason = item.item_type == "G" ? GCoinID::Compensation : GCoinID::None;
    game()->getGiftBoxSvc()->addGift(reason, item, message, id);
}

void CompensationService::checkTotalCompensation() {
    std::vector<TotalCompEntity> rows;
    SqliteDAOTmpl<TotalCompEntity>::getInstance()->getAllEntityDataList(rows);
    int& last = player().curr_total_comp_id;
    std::erase_if(rows, [last, now = getNow()](const TotalCompEntity& row) {
        return row.id <= last || !game()->isUnlockedCommon(row, now);
    });
    if (rows.empty()) return;
    Transaction together;  // or a gift could come twice
    for (const TotalCompEntity& row : rows) addItem(row.item_id, row.amount, row.message);
    last = rows.back().id;
    game()->savePlayerData();
    together.commit();
}
