#include "Service/Story/StoryReward.h"
#include "DataModel/DAO/Transaction.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/StringUtil.h"

StoryReward::StoryReward(const std::string& amounts) {
    std::vector<int> numbers = PWUtils::StringUtil::split_int(amounts, ",");
    numbers.resize(3);
    tickets = numbers[0];
    money = numbers[1];
    coins = numbers[2];
}

// Gives the player the reward of a quiz or a fortune slip (omikuji).
void StoryReward::give(tamberlink::GCoinID reason) const {
    Transaction transaction;
    sugoroku()->increaseTicket(tickets);
    game()->increaseYen(money, /*replanVisits=*/true);  // visitors cost money, so more of them can come now
    if (coins != 0) {
        CommonItemEntity gift;
        gift.item_type = GoodsCode::coin;
        gift.param = coins;
        using enum GiftBoxService::Phrase;
        const auto phrase = reason == tamberlink::GCoinID::Quiz ? Quiz : Omikuji;  // there is no other reason
        game()->getGiftBoxSvc()->addGift(reason, gift, GiftBoxService::getPhrase(phrase));
    }
    // During a turn on the board, nothing is saved. This ends that, so that the commit below saves the reward at once.
    game()->storeTurn();
    transaction.commit();
}
