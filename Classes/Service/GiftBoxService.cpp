#include "Service/GiftBoxService.h"
#include "GameManager.h"
#include "Service/NotiService.h"
#include "Utils/TimeUtil.h"

void GiftBoxService::addGift(tamberlink::GCoinID reason, const CommonItemEntity& item, const std::string& message,
                             int eventId) {
    auto* game = GameManager::getInstance();
    bool isThing = item.item_type == "F" || item.item_type == "B" || item.item_type == "P" || item.item_type == "C";
    PlayerGiftBoxEntity gift;
    gift.type = item.item_type;
    gift.param_1 = isThing ? item.param : eventId;
    gift.amount = isThing ? 1 : item.param;
    gift.message = message;
    gift.created_at = PWUtils::TimeUtil::getNow();
    gift.gcoin_type = static_cast<int>(reason);
    game->_playerGiftBoxList.push_back(gift);
    game->savePlayerGiftBoxData();
    game->getNotiSvc()->updateGiftNewStatus(true);
}
