#include "Service/Story/StoryReward.h"
#include "DataModel/DAO/Transaction.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/StringUtil.h"

StoryReward::StoryReward(const std::string& text) {
    auto amounts = PWUtils::StringUtil::split_int(text, ",");
    amounts.resize(3);
    tickets = amounts[0];
    money = amounts[1];
    coins = amounts[2];
}

void StoryReward::give(tamberlink::GCoinID reason) const {
    Transaction together;
    sugoroku()->increaseTicket(tickets);
    game()->increaseYen(money, true);
    if (coins != 0) {
        CommonItemEntity gift;
        gift.item_type = GoodsCode::coin;
        gift.param = coins;
        using enum GiftBoxService::Phrase;
        const auto phrase = reason == tamberlink::GCoinID::Quiz ? Quiz : Omikuji;
        game()->getGiftBoxSvc()->addGift(reason, gift, GiftBoxService::getPhrase(phrase));
    }
    game()->storeTurn();  // which led here
    together.commit();
}
