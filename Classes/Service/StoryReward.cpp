#include "Service/StoryReward.h"
#include "DataModel/GiftBoxPhraseEntity.h"
#include "DataModel/Rows.h"
#include "Service/SugorokuService.h"
#include "Utils/StringUtil.h"

StoryReward::StoryReward(const std::string& text) {
    auto amounts = PWUtils::StringUtil::split_int(text, ",");
    amounts.resize(3);
    tickets = amounts[0], money = amounts[1], coins = amounts[2];
}

void StoryReward::give(tamberlink::GCoinID reason) const {
    auto* game = GameManager::getInstance();
    game->getSugorokuSvc()->increaseTicket(tickets);
    game->increaseYen(money, true);
    if (coins == 0) return;
    const int phrase = reason == tamberlink::GCoinID::Quiz ? 3 : 4;
    CommonItemEntity gift;
    gift.item_type = "G";
    gift.param = coins;
    game->getGiftBoxSvc()->addGift(reason, gift,
                                   rowById<GiftBoxPhraseEntity>(phrase).value_or(GiftBoxPhraseEntity()).phrase);
}
