#include "DataModel/Shop/GiftDTO.h"
#include "Lives.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"

namespace {

// What lies in the gift box is the player's once she takes it, and comes once. So do the support's gifts.
class GiftLives : public Lives {
    static constexpr std::array kinds{"M", "T", "G"};  // money, tickets, and the coins that the server keeps

    static GiftBoxService* box() { return game()->getGiftBoxSvc(); }

    void begin() override {
        _sent = 0;
        _yen = player().yen, _tickets = player().ticket, _coins = atServer().freeCoins;
    }

    void play() override {
        const int what = pick(8);
        if (what < 2) {
            const CommonItemEntity item{oneOf(kinds), 1 + pick(9)};
            say("gets " + std::to_string(item.param) + " " + item.item_type);
            attempt([=] { box()->addGift(tamberlink::GCoinID::Quiz, item, ""); });
        } else if (what == 2) {
            say("the support sends gift " + std::to_string(++_sent));
            server::Player player = atServer();
            player.compensations.push_back({_sent, Goods::of("T").number, 1, "Sorry " + std::to_string(_sent)});
            server::Players(server.state, "").save(player);
        } else if (const auto gifts = box()->getGiftDTOList(); what == 3 && !gifts.empty()) {
            const GiftDTO gift = oneOf(gifts);
            say("takes " + std::to_string(gift.id));
            attempt([=] { box()->receiveItem(gift, 0); });
        } else {
            say("takes all");
            attempt([=] { box()->receiveAllItem(gifts, 0); });
        }
    }

    static int taken(const std::string& kind) {
        int sum = 0;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == kind && gift.is_received) sum += gift.amount;
        return sum;
    }
    static long countOf(const std::string& message) {
        return std::ranges::count(game()->_playerGiftBoxList, message, &PlayerGiftBoxEntity::message);
    }

    void checkNow() override {
        EXPECT_EQ(player().yen, _yen + taken("M"));
        EXPECT_EQ(player().ticket, _tickets + taken("T"));
        EXPECT_GE(atServer().freeCoins, _coins + taken("G"));
        for (int gift = 1; gift <= _sent; ++gift) EXPECT_LE(countOf("Sorry " + std::to_string(gift)), 1);
    }
    void checkAtLast() override {
        if (hasSuffered(Restored)) return;  // the backup may be older than a gift, and the server knows that it came
        EXPECT_EQ(atServer().freeCoins, _coins + taken("G"));
        for (int gift = 1; gift <= _sent; ++gift) EXPECT_EQ(countOf("Sorry " + std::to_string(gift)), 1);
    }

    int _sent = 0;
    std::int64_t _yen = 0, _tickets = 0, _coins = 0;
};

}  // namespace

TEST_F(GiftLives, EachGiftComesOnce) { live(); }
