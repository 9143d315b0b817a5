#include "Service/Shop/ItemService.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerItemEntity.h"
#include "Service/Shop/Balance.h"
#include "Utils/DEBUG_TRACE_LOG.h"
#include <algorithm>

std::int64_t ItemService::getCount(std::string_view item) const {
    DEBUG_TRACE_LOG trace;
    for (const auto& row : allRows<PlayerItemEntity>())
        if (row.type == item) return row.count;
    return 0;
}

void ItemService::setCount(std::string_view item, std::int64_t count) {
    DEBUG_TRACE_LOG trace;
    const std::int64_t newCount = std::max<std::int64_t>(count, 0);
    auto* table = PlayerDAO<PlayerItemEntity>::getInstance();
    std::vector<PlayerItemEntity> rows = allRows<PlayerItemEntity>();
    const auto row = std::ranges::find(rows, item, &PlayerItemEntity::type);
    if (row != rows.end()) {
        row->count = newCount;
        table->updateData(*row);
    } else {
        const int newId = rows.empty() ? 1 : rows.back().id + 1;
        table->addRecord({newId, std::string(item), newCount});
    }
    notifyBalanceChanged();
}
