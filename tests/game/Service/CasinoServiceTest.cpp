#include "Service/Casino/CasinoService.h"
#include "DataModel/Casino/PlayerCasinoStoryEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "GameFixture.h"

using SlotResult = SlotLotteryService::Result;
using FeverType = SlotLotteryService::FeverType;
using testing::SizeIs;

namespace {

class CasinoServiceTest : public GameFixture {
protected:
    CasinoServiceTest() {
        for (const char* id : {"1", "2", "3"}) master["casino_term"].push_back({{"id", id}});
        master["casino_cost"] = {{{"id", "1"}, {"type", "1"}, {"cost", "10"}, {"fill", "30"}}};
        master["casino_param"] = {{{"id", "1"},
                                   {"ultra_fever_factor", "1.3"},
                                   {"fever_turn_add_max", "2"},
                                   {"ultra_fever_turn_add_max", "2"}}};
        const char* prizes[] = {"100", "7", "7", "7", "7", "7", "7", "-50", "7"};
        for (int id = 1; id <= 9; ++id)
            master["picture"].push_back({{"id", std::to_string(id)}, {"medal_count", prizes[id - 1]}});
        // The kind of fever (0: none, 1: fever, 2: ultra fever) and its stage. Without a fever, the reels always show
        // three skulls, otherwise the first character.
        const char* stages[][2] = {{"0", "0"}, {"1", "1"}, {"1", "2"}, {"1", "3"}, {"2", "1"}};
        for (auto& [kind, stage] : stages) {
            std::string id = std::to_string(master["picture_prob"].size() + 1);
            master["picture_prob"].push_back({{"id", id}, {"fever_type", kind}, {"type", stage}});
            master["picture_prob_detail"].push_back(
                {{"id", id}, {"picture_prob_id", id}, {*kind == '0' ? "skull_all" : "hit_1", "1"}});
        }
        for (const char* kind : {"1", "2"}) {
            master["fever_turn"].push_back({{"id", kind}, {"fever_type", kind}});
            master["fever_turn_detail"].push_back(
                {{"id", kind}, {"fever_turn_id", kind}, {"turn_lower", "3"}, {"turn_higher", "5"}, {"prob", "1"}});
        }
    }
    static PlayerCasinoEntity& casinoPlayer() { return casino()->playerCasino; }
};

}  // namespace

TEST_F(CasinoServiceTest, TenTicketsBuyThirtyGames) {
    startGame();
    game()->_playerEntity->ticket = 19;
    EXPECT_FALSE(casino()->startSlot());
    EXPECT_TRUE(casino()->fillSlotCountByTicket());
    EXPECT_FALSE(casino()->fillSlotCountByTicket());
    EXPECT_EQ(game()->_playerEntity->ticket, 9);
    EXPECT_TRUE(casino()->startSlot());
    casino()->resetCasinoStatusIfNeeded();
    EXPECT_EQ(casinoPlayer().slot_count_left, 29) << "the games were bought in this term, so it must not end them";
}

TEST_F(CasinoServiceTest, AnUltraFeverLastsThroughTheTermInWhichItBegins) {
    startGame();
    casinoPlayer().ultra_fever_ticket = 1;
    EXPECT_TRUE(casino()->startUltraFever());
    casino()->resetCasinoStatusIfNeeded();
    EXPECT_TRUE(lottery()->isFever());
}

TEST_F(CasinoServiceTest, ANewTermEndsGamesAndFeversButKeepsTheMedals) {
    startGame();
    casino()->resetCasinoStatusIfNeeded();
    casinoPlayer().slot_count_left = 5;
    casinoPlayer().medal_count = 70;
    lottery()->setFeverState(FeverType::UltraFever);
    casino()->resetCasinoStatusIfNeeded();
    EXPECT_EQ(lottery()->determineResult(), SlotResult::Hit1);
    EXPECT_EQ(casinoPlayer().medal_count, 79);  // 9 medals more: the prize of 7, times 1.3
    EXPECT_EQ(lottery()->getPrize(SlotResult::Hit666), 130);
    casino()->savePlayerCasinoData();

    GameManager::destroy();
    master["casino_term"].push_back({{"id", "4"}});
    startGame();
    EXPECT_TRUE(casinoPlayer().is_in_ultra_fever);
    casino()->resetCasinoStatusIfNeeded();
    EXPECT_FALSE(casino()->isSlotHoldingOn() || lottery()->isFever() || casinoPlayer().is_in_ultra_fever);
    EXPECT_EQ(casinoPlayer().medal_count, 79);
    EXPECT_EQ(lottery()->determineResult(), SlotResult::SkullAll);
}

TEST_F(CasinoServiceTest, TheCasinoIsClosedUntilItsThirdTerm) {
    master["casino_term"].pop_back();
    startGame();
    EXPECT_FALSE(casino()->isInCasinoTerm());
}

TEST_F(CasinoServiceTest, AFeverDuringAFeverRaisesItsStageAndItsTurnsUpToALimit) {
    startGame();
    for (int stage : {1, 2, 3, 3}) {
        const int turnsBefore = casinoPlayer().fever_turn_left;
        lottery()->setFeverState(FeverType::Fever);
        EXPECT_EQ(casinoPlayer().slot_state, stage);
        const int added = casinoPlayer().fever_turn_left - turnsBefore;
        if (stage <= 2)
            EXPECT_TRUE(added == 3 || added == 4) << added;
        else
            EXPECT_EQ(added, 0);
    }
    lottery()->setFeverState(FeverType::None);
    EXPECT_FALSE(lottery()->isFever());
}

TEST_F(CasinoServiceTest, SkullsTakeNoMoreMedalsThanThePlayerHas) {
    startGame();
    casinoPlayer().medal_count = 20;
    lottery()->determineResult();
    EXPECT_EQ(lottery()->getEarnedMedalCount(), -20);
    lottery()->determineResult();
    EXPECT_EQ(lottery()->getEarnedMedalCount(), 0);
    EXPECT_EQ(casinoPlayer().medal_count, 0);
    EXPECT_EQ(casinoPlayer().slot_nope_count_streak, 2);
}

TEST_F(CasinoServiceTest, ResultsComeAsOftenAsTheirWeightsSay) {
    master["picture_prob_detail"][0] = {
        {"id", "1"}, {"picture_prob_id", "1"}, {"hit_666", "1"}, {"nope_all", "3"}, {"event", "100"}};
    startGame();
    std::map<SlotResult, int> counts;
    Transaction transaction;  // saves time: stores the results only once
    for (int i = 0; i < 1000; ++i) ++counts[lottery()->determineResult()];
    transaction.commit();
    EXPECT_THAT(counts, SizeIs(2));
    EXPECT_NEAR(counts[SlotResult::Hit666], 250, 80);
}

TEST_F(CasinoServiceTest, EachFeverHasItsOwnWeightsAndLength) {
    for (const char* fever : {"1", "2"}) {
        const std::string id = std::string("9") + fever;
        master["picture_prob"].push_back({{"id", id}, {"type", "9"}, {"fever_type", fever}});
        master["picture_prob_detail"].push_back(
            {{"id", id}, {"picture_prob_id", id}, {std::string("hit_") + fever, "1"}});
        RowMap& length = master["fever_turn_detail"].at(*fever - '1');
        length["turn_lower"] = length["turn_higher"] = id;
    }
    startGame();
    for (auto [isUltra, result, turns] : {std::tuple{false, SlotResult::Hit1, 91}, {true, SlotResult::Hit2, 92}}) {
        casinoPlayer().slot_state = 9;
        casinoPlayer().is_in_ultra_fever = isUltra;
        EXPECT_EQ(lottery()->determineResult(), result);
        EXPECT_EQ(lottery()->pickRandomFeverTurns(), turns);
    }
}

TEST_F(CasinoServiceTest, StoppingTheLastReelEndsTheGameAndBeginsOrEndsAFever) {
    master["picture_prob_detail"][0] = {{"id", "1"}, {"picture_prob_id", "1"}, {"hit_666", "1"}};
    master["picture_prob_detail"][2] = {{"id", "3"}, {"picture_prob_id", "3"}, {"hit_666", "1"}};
    startGame();
    auto play = [] {
        EXPECT_TRUE(casino()->startSlot());
        EXPECT_EQ(casino()->stopReel(1), ReelStop::OthersRotating);
        EXPECT_EQ(casino()->stopReel(1), ReelStop::Refused);
        EXPECT_EQ(casino()->stopReel(0), ReelStop::OthersRotating);
        return casino()->stopReel(2);
    };
    casinoPlayer().slot_count_left = 10;
    EXPECT_EQ(play(), ReelStop::FeverBegan);
    const int turns = casinoPlayer().fever_turn_left;
    for (int turn = 1; turn < turns; ++turn) EXPECT_EQ(play(), ReelStop::GameOver);
    EXPECT_EQ(play(), ReelStop::FeverEnded);
    GameManager::destroy();
    startGame();
    EXPECT_FALSE(lottery()->isFever());
    EXPECT_EQ(casinoPlayer().medal_count, 100 + 7 * turns);

    casinoPlayer().slot_state = 2;
    casinoPlayer().fever_turn_left = 1;
    EXPECT_EQ(play(), ReelStop::FeverBegan) << "a jackpot in the last turn of a fever begins another one";
    EXPECT_EQ(casinoPlayer().slot_state, 1);
}

TEST_F(CasinoServiceTest, ARestartKeepsTheFeverAndRepeatsOnlyAGameWithoutAResult) {
    startGame();
    casinoPlayer().slot_count_left = 10;
    casinoPlayer().ultra_fever_ticket = 1;
    EXPECT_TRUE(casino()->startUltraFever());
    const int turns = casinoPlayer().fever_turn_left;
    GameManager::destroy();
    startGame();
    auto endAppDuringGame = [this](int stoppedReels) {
        EXPECT_TRUE(casino()->startSlot());
        for (int reel = 0; reel < stoppedReels; ++reel) casino()->stopReel(reel);
        game()->savePlayerData();
        GameManager::destroy();
        startGame();
    };
    endAppDuringGame(0);
    EXPECT_EQ(casinoPlayer().slot_count_left, 10);
    EXPECT_EQ(casinoPlayer().fever_turn_left, turns);
    endAppDuringGame(1);
    EXPECT_EQ(casinoPlayer().slot_count_left, 9);
    EXPECT_EQ(casinoPlayer().fever_turn_left, turns - 1);
    casinoPlayer().fever_turn_left = 1;
    endAppDuringGame(1);
    casino()->endInterruptedGame();
    EXPECT_FALSE(lottery()->isFever()) << "otherwise the last game of the fever could be repeated";
}

TEST_F(CasinoServiceTest, WithoutWeightsAFeverHasTheLengthOfItsFirstRow) {
    master["fever_turn_detail"][0]["prob"] = "0";
    startGame();
    lottery()->setFeverState(FeverType::Fever);
    EXPECT_THAT(casinoPlayer().fever_turn_left, testing::AnyOf(3, 4));
}

TEST_F(CasinoServiceTest, WithoutProbabilitiesEveryGameIsLost) {
    master["picture_prob"].clear();
    startGame();
    lottery()->result = SlotResult::Hit666;
    EXPECT_EQ(lottery()->determineResult(), SlotResult::NopeAll);
}

TEST_F(CasinoServiceTest, MedalsBuyOffersUntilTheirStockIsSold) {
    for (const char* id : {"1", "2", "3"})
        master["casino_exchange_item"].push_back({{"id", id},
                                                  {"item_type", "T"},
                                                  {"param", "5"},
                                                  {"price", "40"},
                                                  {"available_count", "1"},
                                                  {"display_order", id}});
    master["casino_exchange_item"][0]["item_type"] = "S";
    master["casino_exchange_item"][0]["story_title"] = "Luck";
    master["casino_exchange_item"][2]["unlock_e_date"] = "2999/1/1";
    startGame();
    casinoPlayer().medal_count = 130;
    auto offers = casino()->getExchangeItemList();
    ASSERT_THAT(offers, SizeIs(3));
    EXPECT_EQ(offers[0].itemName, "ep.4 Luck");
    for (auto& offer : offers) {
        auto sameOffer = offer;
        EXPECT_TRUE(casino()->exchangeItem(offer));
        EXPECT_FALSE(casino()->exchangeItem(sameOffer));  // sold out
    }
    EXPECT_EQ(casinoPlayer().medal_count, 10);
    EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(2));
    EXPECT_EQ(PlayerDAO<PlayerCasinoStoryEntity>::getInstance()->countAlldata(), 1);

    // Exchanges are counted by the offer's id, so the order of the list may change.
    GameManager::destroy();
    master["casino_exchange_item"].erase(master["casino_exchange_item"].begin());
    master["casino_exchange_item"].push_back(
        {{"id", "9"}, {"item_type", "T"}, {"price", "40"}, {"available_count", "1"}, {"display_order", "9"}});
    master["casino_exchange_item"].push_back(
        {{"id", "10"}, {"item_type", "S"}, {"param", "5"}, {"available_count", "1"}, {"display_order", "10"}});
    startGame();
    offers = casino()->getExchangeItemList();
    ASSERT_THAT(offers, SizeIs(3));
    EXPECT_FALSE(casino()->exchangeItem(offers[2]));  // the player has this story
    EXPECT_EQ(offers[0].exchangeItem.id, 3);          // sold out, but shown until its last day
    EXPECT_FALSE(casino()->exchangeItem(offers[0]));
    EXPECT_FALSE(casino()->exchangeItem(offers[1]));  // too few medals
    EXPECT_EQ(offers[1].playerExchangeItem.available_count_left, 1);
}

TEST_F(CasinoServiceTest, ALargerStockIsForSaleAlsoToAPlayerWhoHasBoughtTheOldOne) {
    master["casino_exchange_item"] = {{{"id", "1"}, {"item_type", "T"}, {"param", "5"}, {"available_count", "3"}}};
    startGame();
    auto offer = [] {
        const auto offers = casino()->getExchangeItemList();
        return offers.empty() ? CasinoExchangeItemDTO() : offers.front();
    };
    auto publish = [this](const char* count) {
        GameManager::destroy();
        master["casino_exchange_item"][0]["available_count"] = count;
        startGame();
    };
    auto buyAll = [offer] {
        int bought = 0;
        for (auto current = offer(); casino()->exchangeItem(current); current = offer()) ++bought;
        return bought;
    };
    auto left = [offer] { return offer().playerExchangeItem.available_count_left; };
    EXPECT_EQ(buyAll(), 3);
    publish("5");
    EXPECT_EQ(left(), 2);
    publish("1");  // a mistake, which is corrected next
    EXPECT_EQ(left(), 0);
    publish("5");
    EXPECT_EQ(buyAll(), 2);

    // Older versions stored how many were left, but not how many the player had bought.
    PlayerDAO<PlayerCasinoExchangeItemEntity>::getInstance()->updateBySentence(
        "available_count_left = 1, exchanged_count = -1", "id > 0");
    EXPECT_EQ(left(), 1);
    publish("6");
    EXPECT_EQ(left(), 2);
}

TEST_F(CasinoServiceTest, ThePicturesOfTheReelsMatchTheResult) {
    startGame();
    constexpr int skull = static_cast<int>(PicType::Skull);
    struct {
        SlotResult result;
        std::size_t differentPictures;
        int skulls;
    } cases[] = {{SlotResult::Hit3, 1, 0},    {SlotResult::Hit666, 1, 0},   {SlotResult::SkullAll, 1, 3},
                 {SlotResult::NopeAll, 3, 0}, {SlotResult::NopePart, 2, 0}, {SlotResult::Skull1, 3, 1},
                 {SlotResult::Skull2, 2, 2}};
    for (auto& [result, differentPictures, skulls] : cases) {
        lottery()->result = result;
        casino()->chooseReelPictures();
        std::multiset<int> line;
        for (auto& reel : casino()->getReelInfoList()) line.insert(static_cast<int>(reel.picture));
        EXPECT_EQ(std::set<int>(line.begin(), line.end()).size(), differentPictures) << static_cast<int>(result);
        EXPECT_EQ(line.count(skull), skulls) << static_cast<int>(result);
    }
}
