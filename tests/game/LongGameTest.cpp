#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Room/FurnitureEntity.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Shop/GachaBaseEntity.h"
#include "DataModel/Shop/GachaItemEntity.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/ShopService.h"
#include "Service/Story/StoryInvokeService.h"
#include "Service/Story/StoryListService.h"
#include "Service/Story/TutorialService.h"
#include "Utils/TimeUtil.h"
#include "engine/base/DeviceStart.h"
#include "tests/server/SampleServer.h"

using PWUtils::TimeUtil::getNow;

namespace {

constexpr std::int64_t hour = 3600, day = 24 * hour, year = 365 * day;

// Days and months with the real master data, played through the services, without screens.
class LongGameTest : public SampleGame {
protected:
    LongGameTest() {
        api()->initUserData();  // comes first, as only a player in the tutorial gets an account
        driver.wait(0.2);
        player().tutorial_phase = TutorialPhase::Finished;
        player().next_login_bonus_earned_at = 0;
        player().dest_id = 1;
        player().yen = 1000;
        shop()->earn(MakeOverItemType::Furniture, 1);
        furnish();
    }
    ~LongGameTest() override { setClockErrors(0, 0); }

    // In seconds.
    void setClockErrors(std::int64_t device, std::int64_t server) {
        engine::setClockForward(static_cast<double>(device - _deviceError));
        _deviceError = device;
        sample.writeControlFile("clock = " + std::to_string(server - device));  // relative to the device's clock
    }
    void comeBackIn(std::int64_t seconds) {
        driver.sendToBackground(static_cast<double>(seconds)).wait(0.2);
        ASSERT_TRUE(common()->hasServerTime());
        common()->recoverVideoCountIfPossible();
        sugoroku()->updateDiceCountRecoveryTime();
        rooms()->updateVisitPlan();
    }
    void restartGame() {
        game()->savePlayerData();
        GameManager::destroy();
        start();
        comeBackIn(1);
    }

    // ---- What the player does ----

    void takeGifts() {
        if (game()->getLoginBonusSvc()->canGetBonus()) {
            game()->getLoginBonusSvc()->updateLoginStatus();
            common()->sendLogsInLoginBonusScene();
        }
        game()->getGiftBoxSvc()->receiveAllItem(game()->getGiftBoxSvc()->getGiftDTOList(), 0);
        driver.wait(0.2);
    }

    // Without a board: brings what throws bring on average, according to tools/balance.
    void throwAllDice() {
        constexpr int stepsPerThrow = 4, yenPerThrow = 160, throwsToTown = 6;
        while (sugoroku()->canThrowDice()) {
            sugoroku()->decreaseDiceCount();
            sugoroku()->saveStepCount(stepsPerThrow);
            game()->increaseYen(yenPerThrow, /*replanVisits=*/true);
            ++_throws;
            if (_throws % throwsToTown == 0) reachTown();
        }
        game()->savePlayerData();
    }

    void reachTown() {
        sugoroku()->grantGoalRewards();
        stories()->arriveAtGoal();
        sugoroku()->setDestId(sugoroku()->getDestList(1).front().id);
    }

    void buyAllForTickets() {
        for (const MakeOverItemDTO& item : offers()) shop()->purchaseByTicket(item);
        for (const RoomDTO& room : rooms()->getRoomSelectInfoList()) shop()->purchaseRoomExtendByTicket(room);
        furnish();
    }
    static std::vector<MakeOverItemDTO> offers() {
        auto offers = shop()->getFurnitureListForPurchase(getNow());
        std::ranges::copy(shop()->getBgAndPosterListForPurchase(getNow()), std::back_inserter(offers));
        return offers;
    }
    static void furnish() {
        for (auto [id, piece] : furnishings()->getPlayerFurnitureEntityList()) {
            if (piece.isInUse) continue;
            piece.room_id = 1;
            rooms()->putFurniture(piece);
        }
    }

    static bool hasMoreToRead() {
        auto* stories = game()->getStoryListSvc();
        auto isUnread = [](const GoalStoryPopupInfo& group) { return group.readCount < group.totalCount; };
        return std::ranges::any_of(stories->getCharaStoryInfoList(), isUnread) ||
               std::ranges::any_of(stories->getNormalStoryInfoList(), isUnread);
    }
    static bool hasMoreToBuy() {
        auto isForSale = [](const RoomDTO& room) { return shop()->purchaseRoom(room).has_value(); };
        return !offers().empty() || std::ranges::any_of(rooms()->getRoomSelectInfoList(), isForSale);
    }
    static bool hasMoreToEarn() {
        return std::ranges::any_of(game()->_playerCharaList,
                                   [](const CharaDTO& chara) { return chara.trip_level < chara.maxLevel; });
    }

    long countCoins() const { return server::Players(sample.state, "").all().at(0).freeCoins; }

    const OpenSave save;
    SampleServer sample;
    engine::Driver driver;

private:
    std::int64_t _deviceError = 0;  // seconds that the device's clock is ahead
    int _throws = 0;
};

}  // namespace

TEST_F(LongGameTest, AfterTwoMonthsThereIsStillSomethingToEarnToBuyAndToRead) {
    long coins = countCoins();  // at the beginning of the month
    for (int today = 1; today <= 62; ++today) {
        comeBackIn(day - 6 * hour);
        EXPECT_TRUE(game()->getLoginBonusSvc()->canGetBonus()) << today;
        takeGifts();
        throwAllDice();

        comeBackIn(6 * hour);
        throwAllDice();
        buyAllForTickets();
        EXPECT_GT(player().yen, 0) << today;
        EXPECT_FALSE(rooms()->getVisitCharaHistoryList(1).empty()) << today;
        const bool isEndOfMonth = today % 31 == 0;
        if (!isEndOfMonth) continue;
        EXPECT_GT(countCoins(), coins) << today;
        coins = countCoins();
        EXPECT_TRUE(hasMoreToEarn()) << today;
        EXPECT_TRUE(hasMoreToBuy()) << today;
        EXPECT_TRUE(hasMoreToRead()) << today;
    }
}

TEST_F(LongGameTest, AnEventGivesItsRewardsAgainEachTimeItOpens) {
    std::map<int, std::size_t> firstRewards;  // gifts at each event's first opening
    int lastEvent = 0;
    for (int today = 1; today <= 21; ++today) {
        comeBackIn(day);
        const int event = events()->getOpenEventId();
        const bool hasOpened = event != 0 && event != lastEvent;
        lastEvent = event;
        if (!hasOpened) continue;
        if (events()->kindOf(event).hasFloors) continue;  // dungeons keep their progress from week to week
        events()->cachePlayerEventInfo(event);
        const std::size_t gifts = game()->_playerGiftBoxList.size();
        events()->addItemCount(event, 20'000, 0);
        const std::size_t rewards = game()->_playerGiftBoxList.size() - gifts;
        EXPECT_GT(rewards, 0u) << "event " << event << " on day " << today;
        firstRewards.emplace(event, rewards);  // does nothing at a later opening
        EXPECT_EQ(rewards, firstRewards.at(event)) << "event " << event << " on day " << today;
    }
    EXPECT_GE(firstRewards.size(), 2u);
}

TEST_F(LongGameTest, ADayAfterAWrongClockWasCorrectedNothingIsLateOrLocked) {
    enum class Clock { DevicesWhileAway, DevicesWhilePlaying, Servers };
    constexpr int tolerance = 60;  // seconds, as a busy machine may need so long for this test
    for (Clock clock : {Clock::DevicesWhileAway, Clock::DevicesWhilePlaying, Clock::Servers}) {
        for (std::int64_t error : {-year, -day, -hour, hour, day, year}) {
            SCOPED_TRACE("clock " + std::to_string(static_cast<int>(clock)) + ", error " + std::to_string(error));
            comeBackIn(1);
            takeGifts();
            player().yen = 5000;
            player().available_video_count = 0;
            player().dice_count = 10;
            sugoroku()->recoverDiceCountMax();
            const std::int64_t now = getNow();
            if (clock == Clock::Servers) {
                setClockErrors(0, error);
                comeBackIn(60);
                restartGame();
                takeGifts();
            } else {
                setClockErrors(error, 0);
                EXPECT_NEAR(getNow(), now, tolerance);
                if (clock == Clock::DevicesWhilePlaying) common()->recoverVideoCountIfPossible();
                comeBackIn(60);
                EXPECT_EQ(player().available_video_count, 0) << "the player gains nothing by setting the clock";
            }
            setClockErrors(0, 0);
            comeBackIn(60);
            EXPECT_NEAR(getNow(), now + 120, tolerance);
            rooms()->getVisitCharaHistoryList(1);

            comeBackIn(12 * hour);
            comeBackIn(12 * hour);
            EXPECT_GE(player().available_video_count, game()->getCommonParam().max_video_count);
            EXPECT_EQ(player().dice_count, game()->getSugorokuParam().dice_max_count);
            EXPECT_TRUE(game()->getLoginBonusSvc()->canGetBonus());
            EXPECT_FALSE(rooms()->getVisitCharaHistoryList(1).empty());
            EXPECT_TRUE(game()->canShareIncentive());
        }
    }
}

// A day begins at 4 o'clock in the device's time zone. Each hour, the player moves to a zone where it is 3 o'clock.
TEST_F(LongGameTest, ChangingTheTimeZoneEveryHourBringsNoMoreNewDays) {
    constexpr int days = 4, hours = 24;
    int bonuses = 0, videos = 0;
    comeBackIn(hour - getNow() % hour);
    for (int passed = 0; passed < days * hours; ++passed) {
        const auto hourInGreenwich = (getNow() / hour + 1) % hours;
        // On each return to the game, it is 3 o'clock in the new time zone. So the next day, which begins at 4, always
        // seems to be an hour away.
        setTimeZone("XXX" + std::to_string((hourInGreenwich + hours - 3) % hours));
        player().available_video_count = 0;
        comeBackIn(hour);
        videos += player().available_video_count > 0;
        bonuses += game()->getLoginBonusSvc()->canGetBonus();
        takeGifts();
    }
    EXPECT_LE(bonuses, days + 1);
    EXPECT_LE(videos, days + 1);
}

TEST_F(LongGameTest, APlayerWhoTravelsRoundTheWorldHasANewDayEachDay) {
    for (const char* zone : {"JST-9", "GMT0", "JST-9", "HST10", "JST-9", "PST8", "NZDT-13", "GMT0", "GMT0", "JST-9"}) {
        setTimeZone(zone);
        player().available_video_count = 0;
        comeBackIn(day);
        EXPECT_GT(player().available_video_count, 0) << zone;
        EXPECT_TRUE(game()->getLoginBonusSvc()->canGetBonus()) << zone;
        takeGifts();
    }
}

// Otherwise buying and selling again and again would bring any number of coins.
TEST_F(LongGameTest, EveryItemCostsMoreCoinsThanItSellsFor) {
    const CasinoParamEntity& rules = casino()->getCasinoParam();
    double coinsForTicket = static_cast<double>(rules.coin_for_ticket) / rules.coin_ticket;
    for (const ShopItemDTO& offer : shop()->getShopItemDetailList()) {
        const bool isTickets = offer.code == "T";
        if (isTickets)
            coinsForTicket = std::min(coinsForTicket, static_cast<double>(offer.detail.cost) / offer.detail.amount);
    }
    auto check = [=](const CommonMakeOverItemEntity& item) {
        const bool isForTickets = item.ticket > 0, isForCoins = item.coin > 0;
        EXPECT_TRUE(!isForTickets || item.earnings < item.ticket * coinsForTicket) << item.name;
        EXPECT_TRUE(!isForCoins || item.earnings < item.coin) << item.name;
    };
    for (const auto& item : allRows<FurnitureEntity>()) check(item);
    for (const auto& item : allRows<BgEntity>()) check(item);
    for (const auto& item : allRows<PosterEntity>()) check(item);

    for (const GachaBaseEntity& gacha : allRows<GachaBaseEntity>()) {
        double earnings = 0, weights = 0;  // earnings / weights: what a drawn item sells for on average
        for (const GachaItemEntity& prize : allRows<GachaItemEntity>()) {
            if (prize.gacha_id != gacha.id) continue;
            const auto item = ZutaUtils::DataUtil::getMOItem(MakeOverItemType(prize.item_type), prize.item_id);
            earnings += prize.prob * item.getCommonMakeOverItemEntity().earnings;
            weights += prize.prob;
        }
        const int lowestPrice = gacha.daily_coin > 0 ? std::min(gacha.daily_coin, gacha.coin) : gacha.coin;
        EXPECT_LT(earnings / weights, lowestPrice) << gacha.name;
    }
}
