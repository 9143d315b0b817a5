#include "Service/Shop/GiftBoxService.h"
#include "DataModel/Board/PlayerDiceEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "GameEvents.h"
#include "GameFixture.h"
#include "Service/Casino/CasinoService.h"
#include "Service/News/NotiService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Shop/ItemService.h"
#include "Utils/TimeUtil.h"
#include "server/Cipher.h"

using PWUtils::TimeUtil::getNow;
using tamberlink::GCoinID;
using testing::SizeIs;

namespace {

class GiftBoxServiceTest : public GameFixture {
protected:
    GiftBoxServiceTest() {
        master["common_param"] = {{{"id", "1"}, {"save_term", "30"}, {"save_amount", "10"}}};
        master["bg"] = master["poster"] = {{{"id", "1"}, {"name", "one"}}, {{"id", "2"}, {"name", "two"}}};
        master["furniture"] = {{{"id", "1"}, {"name", "one"}}};
        for (RowMap& clothes : master["clothes"]) clothes["name"] = "some";
    }
    static GiftBoxService* box() { return game()->getGiftBoxSvc(); }
    static std::vector<PlayerGiftBoxEntity>& rows() { return game()->_playerGiftBoxList; }

    static int addGift(const std::string& code, int param, GCoinID reason = GCoinID::LoginBonus) {
        CommonItemEntity item;
        item.item_type = code;
        item.param = param;
        return box()->addGift(reason, item, "");
    }
    static std::vector<int> listedIds() {
        std::vector<int> ids;
        for (const GiftDTO& gift : box()->getGiftDTOList()) ids.push_back(gift.id);
        return ids;
    }
};

}  // namespace

TEST_F(GiftBoxServiceTest, AllWaitingGiftsAreListedButReceivedOnesOnlyWhileThereIsRoom) {
    startGame();
    for (int i = 1; i <= 15; ++i) addGift("M", i);
    for (int received : {3, 8, 15}) rows()[received - 1].is_received = true;
    EXPECT_THAT(listedIds(), ElementsAre(14, 13, 12, 11, 10, 9, 7, 6, 5, 4, 2, 1));
    GameManager::destroy();
    startGame();
    for (int received : {3, 8, 15}) EXPECT_TRUE(rows()[received - 1].is_hide) << received;

    for (auto& gift : rows()) gift.is_received = true;
    EXPECT_THAT(listedIds(), SizeIs(10));
}

TEST_F(GiftBoxServiceTest, GiftsDisappearAfterThirtyDays) {
    startGame();
    constexpr long term = 30 * 86400;
    for (int i = 0; i < 12; ++i) {
        addGift("M", 1);
        rows()[i].created_at = getNow() - term + (i < 10 ? -1 : 60);
    }
    rows()[10].is_received = true;
    EXPECT_THAT(listedIds(), ElementsAre(12, 11));
}

TEST_F(GiftBoxServiceTest, WhatWasPaidForDoesNotDisappear) {
    startGame();
    addGift("G", 50, GCoinID::Compensation);  // as after a second payment for the same room
    addGift("T", 30, GCoinID::CoinPurchase);
    addGift("T", 30);
    engine::shiftDeviceTime(31 * 86'400);
    EXPECT_THAT(listedIds(), ElementsAre(2, 1));
    for (auto& gift : rows()) gift.is_received = true;
    EXPECT_THAT(listedIds(), SizeIs(0));
}

TEST_F(GiftBoxServiceTest, EachKindOfGiftReachesThePlayerOnce) {
    startGame();
    auto dice = [] { return rowOrBlank<PlayerDiceEntity>(1); };
    const struct {
        const char* code;
        int param;
        std::function<std::int64_t()> owned;
        std::int64_t gain;
    } cases[] = {
        {"M", 500, [] { return game()->_playerEntity->yen; }, 500},
        {"T", 7, [] { return game()->_playerEntity->ticket; }, 7},
        {"GD", 2, [&] { return dice().gold_dice_count; }, 2},
        {"SD", 3, [&] { return dice().silver_dice_count; }, 3},
        {"DD", 2, [] { return game()->getItemSvc()->getCount("DD"); }, 2},
        {"OD", 4, [] { return game()->getItemSvc()->getCount("OD"); }, 4},
        {"CH", 50, [] { return game()->getCasinoSvc()->playerCasino.medal_count; }, 50},
        {"UFT", 2, [] { return game()->getCasinoSvc()->getUltraFeverTicketCount(); }, 2},
        {"F", 1, [] { return furnishings()->getPlayerFurnitureEntityList().size(); }, 1},
        {"B", 2, [] { return game()->_playerBgMap.has(2); }, 1},
        {"P", 2, [] { return game()->_playerPosterMap.has(2); }, 1},
        {"C", 4, [] { return game()->_playerClothesMap.has(4); }, 1},
    };
    std::vector<std::int64_t> before;
    for (auto& [code, param, owned, gain] : cases) {
        before.push_back(owned());
        addGift(code, param);
        EXPECT_EQ(owned(), before.back()) << code;
        auto list = box()->getGiftDTOList();
        box()->receiveItem(list.front(), 0);
        // Brings nothing more: only the list still has the gift.
        box()->receiveItem(list.front(), 0);
    }
    GameManager::destroy();
    startGame();
    for (std::size_t i = 0; i < before.size(); ++i)
        EXPECT_EQ(cases[i].owned(), before[i] + cases[i].gain) << cases[i].code;
    EXPECT_TRUE(box()->isAllReceived());
}

TEST_F(GiftBoxServiceTest, TheBoxIsMarkedAsNewUntilItsLastGiftIsReceived) {
    startGame();
    for (int amount : {1, 2}) addGift("M", amount);
    const auto gifts = box()->getGiftDTOList();
    for (const GiftDTO& gift : gifts) {
        EXPECT_TRUE(game()->getNotiSvc()->hasNewGiftBoxInfo());
        box()->receiveItem(gift, 0);
    }
    EXPECT_FALSE(game()->getNotiSvc()->hasNewGiftBoxInfo());
}

TEST_F(GiftBoxServiceTest, CountsStopAtTheirMaximumInsteadOfOverflowing) {
    startGame();
    constexpr int maximum = std::numeric_limits<int>::max();
    for (int gifts = 0; gifts < 2; ++gifts)
        for (const char* code : {"T", "GD", "SD", "UFT"}) addGift(code, maximum);
    box()->receiveAllItem(box()->getGiftDTOList(), 0);
    const PlayerDiceEntity dice = rowOrBlank<PlayerDiceEntity>(1);
    EXPECT_THAT((std::vector{player().ticket, dice.gold_dice_count, dice.silver_dice_count,
                             casino()->playerCasino.ultra_fever_ticket}),
                testing::Each(maximum));
}

TEST_F(GiftBoxServiceTest, ClothesThatThePlayerAlreadyHasTurnIntoTickets) {
    master["clothes"][3]["name"] = "coat";
    startGame();
    for (int gifts = 0; gifts < 2; ++gifts) addGift("C", 4);
    const auto shown = box()->getGiftDTOList();
    EXPECT_EQ(shown[1].item.displayName, "coat");
    box()->receiveItem(shown[0], 0);
    EXPECT_THAT(GiftBoxService::getCurrentState(shown)[1].item.displayName, testing::HasSubstr("10"));
    box()->receiveAllItem(shown, 0);
    EXPECT_TRUE(game()->_playerClothesMap.has(4));
    EXPECT_EQ(player().ticket, 10);
    addGift("C", 4);
    const GiftDTO gift = box()->getGiftDTOList()[0];
    EXPECT_THAT(gift.item.displayName, testing::HasSubstr("10"));
    EXPECT_THAT(gift.message, testing::HasSubstr("coat"));
    box()->receiveItem(gift, 0);
    EXPECT_EQ(player().ticket, 20);
    EXPECT_EQ(box()->getGiftDTOList()[0].item.displayName, gift.item.displayName);
}

TEST_F(GiftBoxServiceTest, GiftsThatThisAppLacksStayInTheBoxUnseen) {
    startGame();
    for (const char* code : {"F", "B", "P", "C", "ES", "of a newer app"}) addGift(code, 99);
    EXPECT_THAT(listedIds(), SizeIs(0));
    EXPECT_TRUE(box()->isAllReceived());
    box()->receiveAllItem(box()->getGiftDTOList(), 0);
    EXPECT_FALSE(rows().front().is_received);
}

TEST_F(GiftBoxServiceTest, CoinsStayInTheBoxUntilTheServerHasAddedThem) {
    startGame();
    PlayerPurchaseEntity credentials;
    credentials.user_id = "u1";
    credentials.token = "tok1";
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->addRecord(credentials);
    const server::Cipher cipher(settings().apiAesKey, settings().apiAesIv);
    int updates = 0;
    bool isReceivedBeforeUpdate = true;
    engine::EventListener screen(GameEvent::updateGiftboxUi, [&] {
        ++updates;
        isReceivedBeforeUpdate = isReceivedBeforeUpdate && box()->isAllReceived();
    });
    const std::string none = cipher.encryptNumber(0, credentials.token);
    replies["/api/gtu"] =
        reply({{"td", "u1"}, {"sid", ""}, {"tn", cipher.encrypt(credentials.token)}, {"cn", none}, {"fcn", none}});
    addGift("G", 100);
    addGift("M", 500);
    addGift("G", 50, GCoinID::Omikuji);

    box()->receiveAllItem(box()->getGiftDTOList(), 0);
    EXPECT_EQ(game()->_playerEntity->yen, 500);
    EXPECT_THAT(takeRequests(), testing::Contains(testing::EndsWith("&type=3,1")));
    EXPECT_FALSE(rows()[0].is_received || rows()[2].is_received);
    EXPECT_EQ(updates, 1) << "otherwise the screen would stay blocked";
    updates = 0;
    isReceivedBeforeUpdate = true;

    replies["/api/fc"] = reply({{"fcn", cipher.encryptNumber(150, credentials.token)}});
    auto list = box()->getGiftDTOList();
    for (int frame = 0; frame < 20 && updates == 0; ++frame) {  // an impatient player taps every frame
        box()->receiveAllItem(list, 0);
        engine::step(0);
    }
    EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr("/api/gtu"), HasSubstr("/api/fc")));
    EXPECT_EQ(game()->_playerEntity->yen, 500);
    EXPECT_EQ(updates, 1);
    EXPECT_TRUE(isReceivedBeforeUpdate);
}
