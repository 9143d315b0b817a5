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

// A gift waits in the box for thirty days, and is the player's once she takes it. Clothes that she has by then are
// tickets instead. What makes up for a fault comes once: to everybody with the master data, to her from the support.
class GiftLives : public Lives {
    static constexpr std::array kinds{"M", "T", "GD", "SD", "CH", "UFT", "DD", "OD", "F", "C"};
    static constexpr int term = 30 * 86'400;

    static GiftBoxService* box() { return game()->getGiftBoxSvc(); }

    void begin() override {
        _sent = 0;
        for (const std::string kind : kinds) _before[kind] = owned(kind) - taken(kind);
        _coinsBefore = atServer().freeCoins - taken("G");
    }

    void play() override {
        constexpr int coat = 11;  // the first of six
        if (const int what = pick(5); what == 0) {
            say("the support sends " + sorry(++_sent));
            server::Player player = atServer();
            const int item =
                oneOf(std::array{Goods::of("T").number, Goods::of("G").number, Goods::of("C").number + coat});
            player.compensations.push_back({_sent, item, 1, sorry(_sent)});
            server::Players(server.state, "").save(player);
        } else if (what == 1) {
            takeFromBox();
        } else {
            const std::string kind = pick(4) == 0 ? "G" : oneOf(kinds);
            const CommonItemEntity item{kind, kind == "C" ? coat + pick(6) : 1 + pick(9)};
            say("gets " + std::to_string(item.param) + " " + kind);
            attempt([=] { box()->addGift(tamberlink::GCoinID::Quiz, item, ""); });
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
        for (const std::string kind : kinds) EXPECT_EQ(owned(kind), _before[kind] + taken(kind)) << kind;
        EXPECT_GE(atServer().freeCoins, _coinsBefore + taken("G"));
        for (const auto& row : allRows<TotalCompEntity>()) EXPECT_LE(countOf(row.message), 1) << row.message;
        for (int gift = 1; gift <= _sent; ++gift) EXPECT_LE(countOf(sorry(gift)), 1) << gift;

        const auto shown = box()->getGiftDTOList();
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) {
            if (gift.is_received) continue;
            const bool isInTime = PWUtils::TimeUtil::getNow() <= gift.created_at + term;
            EXPECT_EQ(std::ranges::count(shown, gift.id, &GiftDTO::id), isInTime) << gift.id;
        }
    }

    void checkAtLast() override {
        for (const auto& row : openRows<TotalCompEntity>()) EXPECT_EQ(countOf(row.message), 1) << row.message;
        for (int gift = 1; gift <= _sent; ++gift) EXPECT_EQ(countOf(sorry(gift)), 1) << gift;
        // Who takes a gift again, since the first time looked failed, gets its coins twice when both requests are late.
        if (hasSuffered(Late)) return;
        EXPECT_EQ(atServer().freeCoins, _coinsBefore + taken("G"));
    }

    static std::int64_t owned(const std::string& kind) {
        if (kind == "F") return std::ssize(furnishings()->getPlayerFurnitureEntityList());
        if (kind == "C") return std::ssize(game()->_playerClothesMap.rows());
        return Goods::of(kind).getOwnedCount();
    }
    static int taken(const std::string& kind) {
        int sum = 0;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == kind && gift.is_received) sum += gift.amount;
        return sum;
    }

    static std::string sorry(int gift) { return "Sorry " + std::to_string(gift); }
    // One that turned into tickets says so in a second line.
    static long countOf(const std::string& message) {
        return std::ranges::count_if(game()->_playerGiftBoxList, [&](const PlayerGiftBoxEntity& gift) {
            return gift.message.substr(0, gift.message.find('\n')) == message;
        });
    }

    int _sent = 0;
    std::map<std::string, std::int64_t> _before;
    std::int64_t _coinsBefore = 0;
};

}  // namespace

TEST_F(GiftLives, EachGiftComesOnce) {
    change<CommonParamEntity>("save_amount = 10", "1");
    change<TotalCompEntity>("message = 'To all ' || id", "1");
    change<TotalCompEntity>("unlock_dow = '日'", "id > 3");
    live();
}
