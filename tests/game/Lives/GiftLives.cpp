#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Shop/GiftDTO.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "Lives.h"
#include "Service/OpenRows.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "Utils/TimeUtil.h"
#include <map>

namespace {

// A gift waits in the box for thirty days, and is the player's once she takes it. Clothes that she has by then are
// tickets instead. What makes up for a fault comes once: to everybody with the master data, to her from the support.
class GiftLives : public Lives {
    static constexpr std::array counted{"M", "T", "GD", "SD", "CH", "UFT", "DD", "OD"};
    static constexpr int firstCoat = 11, coats = 6, term = 30 * 86'400;

    static GiftBoxService* box() { return game()->getGiftBoxSvc(); }

    void begin() override {
        _sent = 0;
        for (const char* kind : counted) _owned[kind] = Goods::of(kind).getOwnedCount() - taken(kind);
        _clothes = game()->_playerClothesMap.rows().size() - taken("C");
        _coins = atServer().freeCoins - taken("G");
    }

    void play() override {
        switch (pick(5)) {
        case 0: {
            say("the support sends gift " + std::to_string(++_sent));
            server::Player player = atServer();
            const int item = oneOf(std::array{Goods::of("T").number, Goods::of("G").number, coatNumber()});
            player.compensations.push_back({_sent, item, 1, "Sorry " + std::to_string(_sent)});
            server::Players(server.state, "").save(player);
            break;
        }
        case 1: return takeFromBox();
        default:
            const CommonItemEntity item = pick(4) == 0   ? CommonItemEntity{"G", 1 + pick(9)}
                                          : pick(4) == 0 ? CommonItemEntity{"C", firstCoat + pick(coats)}
                                                         : CommonItemEntity{oneOf(counted), 1 + pick(9)};
            say("gets " + std::to_string(item.param) + " " + item.item_type);
            ++_given;
            attempt([=, this] { box()->addGift(tamberlink::GCoinID::Quiz, item, "Quiz " + std::to_string(_given)); });
        }
    }

    void takeFromBox() {
        const auto shown = box()->getGiftDTOList();
        if (pick(3) == 0) {
            say("takes all");
            attempt([=] { box()->receiveAllItem(shown, 0); });
            return;
        }
        for (int taps = pick(4); taps > 0 && !shown.empty(); --taps) {
            const GiftDTO& gift = oneOf(shown);
            say("takes " + std::to_string(gift.id));
            if (!attempt([=] { box()->receiveItem(gift, 0); })) return;
        }
    }

    void checkNow() override {
        for (const char* kind : counted) EXPECT_EQ(Goods::of(kind).getOwnedCount(), _owned[kind] + taken(kind)) << kind;
        EXPECT_EQ(game()->_playerClothesMap.rows().size(), _clothes + taken("C"));
        EXPECT_GE(atServer().freeCoins, _coins + taken("G"));
        for (const auto& [message, count] : madeUp()) EXPECT_LE(count, 1) << message;

        const auto shown = box()->getGiftDTOList();
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) {
            if (gift.is_received) continue;
            const bool isInTime = PWUtils::TimeUtil::getNow() <= gift.created_at + term;
            EXPECT_EQ(std::ranges::count(shown, gift.id, &GiftDTO::id), isInTime) << gift.id;
        }
    }

    void checkAtLast() override {
        for (const auto& row : openRows<TotalCompEntity>()) EXPECT_EQ(madeUp()[row.message], 1) << row.message;
        if (hasSuffered(Restored)) return;  // the backup may be older than a gift, and the server knows that it came
        EXPECT_EQ(atServer().freeCoins, _coins + taken("G"));
        for (int gift = 1; gift <= _sent; ++gift) EXPECT_EQ(madeUp()["Sorry " + std::to_string(gift)], 1) << gift;
    }

    int coatNumber() { return Goods::of("C").number + firstCoat + pick(coats); }

    static int taken(const std::string& kind) {
        int sum = 0;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == kind && gift.is_received) sum += gift.amount;
        return sum;
    }

    // How often each has come. One that turned into tickets says so in a second line.
    static std::map<std::string, int> madeUp() {
        std::map<std::string, int> counts;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            ++counts[gift.message.substr(0, gift.message.find('\n'))];
        return counts;
    }

    int _sent = 0, _given = 0;
    std::map<std::string, std::int64_t> _owned;
    std::size_t _clothes = 0;
    std::int64_t _coins = 0;
};

}  // namespace

TEST_F(GiftLives, EachGiftComesOnce) {
    change<CommonParamEntity>("save_amount = 10", "1");
    change<TotalCompEntity>("message = 'To all ' || id", "1");
    change<TotalCompEntity>("unlock_dow = '日'", "id > 3");
    live();
}
