#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "Lives.h"
#include "Service/OpenRows.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "Utils/TimeUtil.h"
#include <map>

namespace {

// A gift stays in the box for thirty days, and comes once. Clothes that the player has turn into tickets. Compensations
// for a fault also come once, from the master data for all players as well as from the support team for one.
class GiftLives : public Lives {
    static constexpr std::array kinds{"M", "T", "GD", "SD", "CH", "UFT", "DD", "OD", "F", "C"};  // codes of goods
    static constexpr int thirtyDays = 30 * 86'400;

    static GiftBoxService* box() { return game()->getGiftBoxSvc(); }

    void begin() override {
        _compensations = 0;
        for (const std::string kind : kinds) _ownedAtStart[kind] = ownedCount(kind) - receivedCount(kind);
        _coinsAtStart = playerAtServer().freeCoins - receivedCount("G");
    }

    void play() override {
        constexpr int firstClothes = 11, clothes = 6;  // the clothes 11 to 16 come as gifts
        const int choice = randomBelow(5);
        if (choice == 0) {
            ++_compensations;
            log("the support sends " + compensationText(_compensations));
            server::Player player = playerAtServer();
            const int item = randomOf(
                std::array{Goods::of("T").number, Goods::of("G").number, Goods::of("C").number + firstClothes});
            player.compensations.push_back({_compensations, item, 1, compensationText(_compensations)});
            server::Players(server.state, "").save(player);
        } else if (choice == 1) {
            takeFromBox();
        } else {
            const std::string kind = randomBelow(4) == 0 ? "G" : randomOf(kinds);
            const int idOrAmount = kind == "C" ? firstClothes + randomBelow(clothes) : 1 + randomBelow(9);
            const CommonItemEntity item{kind, idOrAmount};
            log("gets " + std::to_string(item.param) + " " + kind);
            attempt([=] { box()->addGift(tamberlink::GCoinID::Quiz, item, ""); });
        }
    }

    void takeFromBox() {
        const auto shown = box()->getGiftDTOList();
        if (randomBelow(3) == 0) {
            log("takes all");
            attempt([=] { box()->receiveAllItem(shown, 0); });
            return;
        }
        for (int taps = randomBelow(4); taps > 0 && !shown.empty(); --taps) {
            const GiftDTO& gift = randomOf(shown);
            log("takes " + std::to_string(gift.id));
            if (!attempt([=] { box()->receiveItem(gift, 0); })) return;
        }
    }

    void checkAlways() override {
        for (const std::string kind : kinds)
            EXPECT_EQ(ownedCount(kind), _ownedAtStart[kind] + receivedCount(kind)) << kind;
        EXPECT_GE(playerAtServer().freeCoins, _coinsAtStart + receivedCount("G"));
        for (const auto& row : allRows<TotalCompEntity>()) EXPECT_LE(countGifts(row.message), 1) << row.message;
        for (int number = 1; number <= _compensations; ++number)
            EXPECT_LE(countGifts(compensationText(number)), 1) << number;

        const auto shown = box()->getGiftDTOList();
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) {
            if (gift.is_received) continue;
            const bool isInTime = PWUtils::TimeUtil::getNow() <= gift.created_at + thirtyDays;
            const bool isOwed = gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::Compensation);
            EXPECT_EQ(std::ranges::count(shown, gift.id, &GiftDTO::id), isInTime || isOwed) << gift.id;
        }
    }

    void checkAtEnd() override {
        for (const auto& row : openRows<TotalCompEntity>()) EXPECT_EQ(countGifts(row.message), 1) << row.message;
        for (int number = 1; number <= _compensations; ++number)
            EXPECT_EQ(countGifts(compensationText(number)), 1) << number;
        // A gift of coins whose first try seemed to fail can be taken again. If both requests take effect late, the
        // coins come twice.
        if (hasHappened(Late)) return;
        EXPECT_EQ(playerAtServer().freeCoins, _coinsAtStart + receivedCount("G"));
    }

    static std::int64_t ownedCount(const std::string& kind) {
        if (kind == "F") return std::ssize(furnishings()->getPlayerFurnitureEntityList());
        if (kind == "C") return std::ssize(game()->_playerClothesMap.rows());
        return Goods::of(kind).getOwnedCount();
    }
    static int receivedCount(const std::string& kind) {
        int sum = 0;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == kind && gift.is_received) sum += gift.amount;
        return sum;
    }

    static std::string compensationText(int number) { return "Sorry " + std::to_string(number); }
    // Compares only the first line of a gift's text: a second one says if clothes have turned into tickets.
    static long countGifts(const std::string& message) {
        return std::ranges::count_if(game()->_playerGiftBoxList, [&](const PlayerGiftBoxEntity& gift) {
            return gift.message.substr(0, gift.message.find('\n')) == message;
        });
    }

    int _compensations = 0;  // sent by the support team
    std::map<std::string, std::int64_t> _ownedAtStart;
    std::int64_t _coinsAtStart = 0;
};

}  // namespace

TEST_F(GiftLives, EachGiftComesOnce) {
    changeRows<CommonParamEntity>("save_amount = 10", "1");
    changeRows<TotalCompEntity>("message = 'To all ' || id", "1");
    changeRows<TotalCompEntity>("unlock_dow = '日'", "id > 3");
    playLives();
}
