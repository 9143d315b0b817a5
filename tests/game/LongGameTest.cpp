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

// The sample's own tables, and a player who comes back every day for months.
class LongGameTest : public SampleGame {
protected:
    LongGameTest() {
        api()->initUserData();  // who has finished the tutorial gets no account any more
        driver.wait(0.2);
        player().tutorial_phase = TutorialPhase::Finished;
        player().next_login_bonus_earned_at = 0;
        player().dest_id = 1;
        player().yen = 1000;
        shop()->earn(MakeOverItemType::Furniture, 1);
        furnish();
    }
    ~LongGameTest() override { setClockWrong(0); }

    // The device's clock is wrong by so much from now on. The servers go by their own.
    void setClockWrong(std::int64_t seconds, std::int64_t serversWrong = 0) {
        engine::setClockForward(static_cast<double>(seconds - _wrong));
        _wrong = seconds;
        server.control("clock = " + std::to_string(serversWrong - seconds));
    }
    void comeBackIn(std::int64_t seconds) {
        driver.background(static_cast<double>(seconds)).wait(0.2);
        ASSERT_TRUE(common()->hasServerTime());
        common()->recoverVideoCountIfPossible();
        sugoroku()->updateDiceCountRecoveryTime();
        rooms()->updateVisitPlan();
    }
    void startAnew() {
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

    // As tools/balance reckons: a throw goes on by some four squares and brings some 160 yen, and a town is six throws
    // away.
    void throwAllDice() {
        for (; sugoroku()->canThrowDice(); ++_throws) {
            sugoroku()->decreaseDiceCount();
            sugoroku()->saveStepCount(4);
            game()->increaseYen(160, true);
            if (_throws % 6 == 5) reachTown();
        }
        game()->savePlayerData();
    }

    void reachTown() {
        sugoroku()->reachGoal();
        stories()->arriveAtGoal();
        sugoroku()->setDestId(sugoroku()->getDestList(1).front().id);
    }

    void buyWhatTicketsBuy() {
        for (const MakeOverItemDTO& item : offers()) shop()->purchaseByTicket(item);
        for (const RoomDTO& room : rooms()->getRoomSelectInfoList()) shop()->purchaseRoomExtendByTicket(room);
        furnish();
    }
    static std::vector<MakeOverItemDTO> offers() {
        auto offers = shop()->getFurnitureListForPurchase(getNow());
        std::ranges::copy(shop()->getBgAndPosterListForPurchase(getNow()), std::back_inserter(offers));
        return offers;
    }
    // Everything comes into the first room.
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

    // At the server, where the gift box's coins arrive.
    long countCoins() const { return server::Players(server.state, "").all().at(0).freeCoins; }

    const OpenSave save;
    SampleServer server;
    engine::Driver driver;

private:
    std::int64_t _wrong = 0;
    int _throws = 0;
};

}  // namespace

TEST_F(LongGameTest, TwoMonthsLeaveSomethingToEarnToBuyAndToRead) {
    long coins = countCoins();
    for (int today = 1; today <= 62; ++today) {
        comeBackIn(day - 6 * hour);
        EXPECT_TRUE(game()->getLoginBonusSvc()->canGetBonus()) << today;
        takeGifts();
        throwAllDice();

        comeBackIn(6 * hour);
        throwAllDice();
        buyWhatTicketsBuy();
        EXPECT_GT(player().yen, 0) << today;
        EXPECT_FALSE(rooms()->getVisitCharaHistoryList(1).empty()) << today;
        if (today % 31 != 0) continue;
        EXPECT_GT(countCoins(), std::exchange(coins, countCoins())) << today;
        EXPECT_TRUE(hasMoreToEarn()) << today;
        EXPECT_TRUE(hasMoreToBuy()) << today;
        EXPECT_TRUE(hasMoreToRead()) << today;
    }
}

TEST_F(LongGameTest, EveryOpeningOfAnEventCanBeWonAnew) {
    std::map<int, std::size_t> rewards;  // in the first week
    for (int today = 1, before = 0; today <= 21; ++today) {
        comeBackIn(day);
        const int event = events()->getOpenEventId();
        if (event == std::exchange(before, event) || event == 0) continue;
        if (events()->kindOf(event).hasFloors) continue;  // goes on from week to week
        events()->cachePlayerEventInfo(event);
        const std::size_t gifts = game()->_playerGiftBoxList.size();
        events()->addItemCount(event, 20'000, 0);
        const std::size_t won = game()->_playerGiftBoxList.size() - gifts;
        EXPECT_GT(won, 0u) << "event " << event << " on day " << today;
        EXPECT_EQ(won, rewards.emplace(event, won).first->second) << "event " << event << " on day " << today;
    }
    EXPECT_GE(rewards.size(), 2u);
}

TEST_F(LongGameTest, ADayAfterAnyClockIsRightAgainItMightNeverHaveBeenWrong) {
    enum class Way { WhileAway, WhilePlaying, AtTheServer };
    constexpr int slow = 60;  // seconds that a busy machine may take in between
    for (Way way : {Way::WhileAway, Way::WhilePlaying, Way::AtTheServer}) {
        for (std::int64_t wrong : {-year, -day, -hour, hour, day, year}) {
            SCOPED_TRACE(std::to_string(static_cast<int>(way)) + " by " + std::to_string(wrong));
            comeBackIn(1);
            takeGifts();
            player().yen = 5000;
            player().available_video_count = 0;
            player().dice_count = 10;
            sugoroku()->recoverDiceCountMax();
            const std::int64_t now = getNow();
            if (way == Way::AtTheServer) {
                setClockWrong(0, wrong);
                comeBackIn(60);
                startAnew();
                takeGifts();
            } else {
                setClockWrong(wrong);
                EXPECT_NEAR(getNow(), now, slow);
                if (way == Way::WhilePlaying) common()->recoverVideoCountIfPossible();
                comeBackIn(60);
                EXPECT_EQ(player().available_video_count, 0);  // it does not pay either
            }
            setClockWrong(0);
            comeBackIn(60);
            EXPECT_NEAR(getNow(), now + 120, slow);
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

// Whoever comes back finds the phone where it is 3 o'clock. An hour later a new day begins there, and so on.
TEST_F(LongGameTest, WhoFollowsFourOClockRoundTheWorldHasNoMoreDays) {
    constexpr int days = 4, hours = 24;
    int bonuses = 0, videos = 0;
    comeBackIn(hour - getNow() % hour);
    for (int passed = 0; passed < days * hours; ++passed) {
        const auto hourInGreenwich = (getNow() / hour + 1) % hours;
        goToTimeZone("XXX" + std::to_string((hourInGreenwich + hours - 3) % hours));
        player().available_video_count = 0;
        comeBackIn(hour);
        videos += player().available_video_count > 0;
        bonuses += game()->getLoginBonusSvc()->canGetBonus();
        takeGifts();
    }
    EXPECT_LE(bonuses, days + 1);
    EXPECT_LE(videos, days + 1);
}

TEST_F(LongGameTest, WhoTravelsHasANewDayEachDay) {
    for (const char* zone : {"JST-9", "GMT0", "JST-9", "HST10", "JST-9", "PST8", "NZDT-13", "GMT0", "GMT0", "JST-9"}) {
        goToTimeZone(zone);
        player().available_video_count = 0;
        comeBackIn(day);
        EXPECT_GT(player().available_video_count, 0) << zone;
        EXPECT_TRUE(game()->getLoginBonusSvc()->canGetBonus()) << zone;
        takeGifts();
    }
}

// Things that tickets buy are reckoned in the coins that buy the tickets.
TEST_F(LongGameTest, NothingSellsForAsManyCoinsAsItCosts) {
    const CasinoParamEntity& rules = casino()->getCasinoParam();
    double coinsForTicket = static_cast<double>(rules.coin_for_ticket) / rules.coin_ticket;
    for (const ShopItemDTO& offer : shop()->getShopItemDetailList())
        if (offer.code == "T")
            coinsForTicket = std::min(coinsForTicket, static_cast<double>(offer.detail.cost) / offer.detail.amount);
    auto check = [=](const CommonMakeOverItemEntity& thing) {
        const bool isForTickets = thing.ticket > 0, isForCoins = thing.coin > 0;
        EXPECT_TRUE(!isForTickets || thing.earnings < thing.ticket * coinsForTicket) << thing.name;
        EXPECT_TRUE(!isForCoins || thing.earnings < thing.coin) << thing.name;
    };
    for (const auto& thing : allRows<FurnitureEntity>()) check(thing);
    for (const auto& thing : allRows<BgEntity>()) check(thing);
    for (const auto& thing : allRows<PosterEntity>()) check(thing);

    for (const GachaBaseEntity& gacha : allRows<GachaBaseEntity>()) {
        double earnings = 0, weights = 0;
        for (const GachaItemEntity& prize : allRows<GachaItemEntity>()) {
            if (prize.gacha_id != gacha.id) continue;
            const auto thing = ZutaUtils::DataUtil::getMOItem(MakeOverItemType(prize.item_type), prize.item_id);
            earnings += prize.prob * thing.getCommonMakeOverItemEntity().earnings;
            weights += prize.prob;
        }
        const int cheapest = gacha.daily_coin > 0 ? std::min(gacha.daily_coin, gacha.coin) : gacha.coin;
        EXPECT_LT(earnings / weights, cheapest) << gacha.name;
    }
}
