#include "Service/Event/EventService.h"
#include "DataModel/Event/PlayerUnpaidPlaceEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "GameFixture.h"
#include "Native/LobiNativeBridge.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/RankAPIService.h"
#include "Service/Event/RankingAnswers.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/MasterUtil.h"
#include "Utils/TimeUtil.h"
#include "Visit.h"

using namespace PWUtils;
using NativeExt::LobiNativeBridge::cbGetRankingDetail;
using NativeExt::LobiNativeBridge::cbGetRankingList;
using NativeExt::LobiNativeBridge::cbSendRanking;
using NativeExt::LobiNativeBridge::cbUpdateUserName;
using testing::SizeIs;

namespace {

enum Event { Summer = 2, Mini = 3 };

// Event 2, "Summer", is open in January 2030. In February, its doll tickets can be exchanged for prizes. Event 3 is a
// small event on the same days. The test plays the ranking service, which is not the game's own server.
class EventServiceTest : public GameFixture {
protected:
    EventServiceTest() {
        const RowMap january{{"unlock_s_date", "2030/1/1"}, {"unlock_e_date", "2030/1/31"}};
        for (RowMap row :
             {RowMap{{"id", "2"}, {"lobi_id", "summer"}, {"start_area_id", "7"}, {"item_count_factor", "10"}},
              RowMap{{"id", "3"}, {"event_type", "1"}, {"item_count_factor", "1"}}}) {
            row.insert(january.begin(), january.end());
            master["event_base"].push_back(row);
        }
        master["receipt_info"] = {{{"id", "2"}, {"unlock_s_date", "2030/2/1"}, {"unlock_e_date", "2030/2/28"}}};
        master["event_common_param"] = {{{"id", "1"}, {"ranking_collection_interval", "60"}}};
        master["furniture"] = {{{"id", "1"}}, {{"id", "2"}}, {{"id", "3"}}};
        master["room"] = {{{"id", "1"}}};
        answerJavaCall("updateUserName", [this](auto& arguments) {
            userName = std::get<std::string>(arguments[0]);
            return engine::JavaValue();
        });
    }
    ~EventServiceTest() override { TimeUtil::_diffTimeFromServer = 0; }

    // In 2030, in Japan.
    static void setTime(const std::string& date, const std::string& hour = "12:00") {
        std::tm time{};
        MasterUtil::parseTime(time, "2030/" + date, hour);
        TimeUtil::_diffTimeFromServer += TimeUtil::timeUTC(time) - 9 * 3600 - TimeUtil::getNow();
    }
    void start(const std::string& date = "1/10") {
        setTime(date);
        GameManager::destroy();
        startGame();
    }
    static PlayerEventEntity& summer() { return visitEvent(Summer); }

    static std::string answerWithEntry(int rank, int score, const std::string& ranking = "summer") {
        return R"({"rankings":[{"ranking":{"id":"other"},"order":{}},{"ranking":{"id":")" + ranking +
               R"("},"order":{"rank":")" + std::to_string(rank) + R"(","name":"はな0-0a1b2c3d4e","score":")" +
               std::to_string(score) + R"(","uid":"u7"}}]})";
    }
    // Opens event 2 on `days`. While it is closed, its doll tickets can be exchanged for prizes, as the content tool
    // arranges it for each event.
    void setDays(RowMap days, const char* type) {
        RowMap receipt{{"id", "2"}};  // a row of receipt_info: when the tickets can be exchanged
        if (const std::string& runsOn = days["unlock_dow"]; !runsOn.empty()) {
            EXPECT_EQ(runsOn, "月,火");
            receipt.insert({{"unlock_dow", "水,木,金,土,日"}, {"unlock_s_date", days["unlock_s_date"]}});
        } else if (const std::string& end = days["unlock_e_date"]; end.find('*') == std::string::npos) {
            receipt.insert({{"unlock_s_date", end}, {"unlock_s_time", end.empty() ? "" : "23:59:59"}});
        }
        days.insert({{"id", "2"}, {"lobi_id", "summer"}, {"event_type", type}, {"item_count_factor", "1"}});
        // On 7 February, event 1 takes the place of event 2: the game shows only the first of the open events.
        master["event_base"] = {{{"id", "1"}, {"unlock_s_date", "2030/2/7"}, {"unlock_e_date", "2030/2/7"}}, days};
        master["receipt_info"] = {receipt};
    }
    // In doll tickets: {{50, 30}, {99, 5}} means 30 for the ranks 1 to 50, and 5 for the ranks 51 to 99.
    void rewardRanks(std::initializer_list<std::pair<int, int>> bands) {
        int start = 1;
        for (auto [end, amount] : bands) {
            master["event_rank_reward"].push_back({{"id", std::to_string(start)},
                                                   {"event_id", "2"},
                                                   {"item_type", "E"},
                                                   {"start", std::to_string(start)},
                                                   {"end", std::to_string(end)},
                                                   {"param", std::to_string(amount)}});
            start = end + 1;
        }
    }
    static bool requestRank(const std::string& answer) {
        bool isAccepted = false;
        events()->getRank(Summer, [&isAccepted](auto&) { isAccepted = true; });
        cbGetRankingList(answer);
        return isAccepted;
    }

    // Each phone has an account of its own.
    void playRankingService() {
        answerJavaCall("sendRanking", [this](auto& arguments) {
            if (network == Offline) return engine::JavaValue();
            scores[phone][std::get<std::string>(arguments[0])] = static_cast<int>(std::get<std::int64_t>(arguments[1]));
            if (network != AnswersLost) cbSendRanking("{}");
            return engine::JavaValue();
        });
        answerJavaCall("getRankingList", [this](auto&) { return listEntries(phone); });
        answerJavaCall("getUserRankingList", [this](auto& arguments) {
            const auto& account = std::get<std::string>(arguments[0]);
            return network == OwnEntriesOnly && account != phone ? engine::JavaValue() : listEntries(account);
        });
    }
    engine::JavaValue listEntries(const std::string& account) {
        if (network == AnswersLost || network == Offline) return {};
        const bool isRefused = network == OtherEntriesOnly && account == phone;
        std::string entries;
        if (network != EmptyList)
            for (auto& [ranking, score] : scores[account])
                entries += std::string(entries.empty() ? "" : ",") + R"({"ranking":{"id":")" + ranking +
                           R"("},"order":{"rank":")" + std::to_string(100 - score) + R"(","name":"はな-0","score":")" +
                           std::to_string(score) + R"(","uid":")" + account + R"("}})";
        cbGetRankingList(isRefused ? "" : R"({"rankings":[)" + entries + "]}");
        return {};
    }

    std::string phone = "u1";                                  // the account of the present phone
    std::map<std::string, std::map<std::string, int>> scores;  // by account and ranking
    enum Network {
        Online,
        AnswersLost,       // scores arrive, but no answer comes back
        EmptyList,         // the player has no rank
        OwnEntriesOnly,    // only requests for this phone's ranks are answered
        OtherEntriesOnly,  // only requests for other phones' ranks are answered
        Offline
    } network = Online;
    std::string userName;  // as last sent to the ranking service
};

}  // namespace

TEST_F(EventServiceTest, EachEventKeepsItsOwnProgress) {
    start();
    EXPECT_EQ(events()->getOpenEventId(), Summer);
    summer().item_count = 40;
    visitEvent(Mini).item_count = 5;
    EXPECT_EQ(summer().item_count, 40);
    game()->savePlayerData();
    start();
    EXPECT_EQ(summer().item_count, 40);
    EXPECT_EQ(visitEvent(Mini).item_count, 5);
    EXPECT_EQ(PlayerDAO<PlayerEventEntity>::getInstance()->countAlldata(), 2);
    EXPECT_EQ(events()->getPlayerEventInfo(0), nullptr);
}

TEST_F(EventServiceTest, EachOpeningOfAWeeklyEventGivesItsRewards) {
    master["event_base"] = {{{"id", "2"}, {"lobi_id", "summer"}, {"unlock_dow", "月,火"}}};
    master["receipt_info"] = {{{"id", "2"}, {"unlock_dow", "水,木"}}};
    master["event_item_reward"] = {
        {{"id", "5"}, {"event_id", "2"}, {"reward_score", "40"}, {"item_type", "T"}, {"param", "3"}}};
    rewardRanks({{9, 20}});
    start("1/7");  // a Monday
    const struct {
        const char *first, *second, *after, *ranking;
    } openings[] = {{"1/7", "1/8", "1/9", "summer-20300107"}, {"1/14", "1/15", "1/16", "summer-20300114"}};
    std::size_t gifts = 0;
    for (auto& opening : openings) {
        setTime(opening.first);
        events()->cachePlayerEventInfo(Summer);
        EXPECT_EQ(summer().item_count, 0);
        events()->addItemCount(Summer, 40, 0);
        start(opening.second);
        events()->cachePlayerEventInfo(Summer);
        requestRank(answerWithEntry(1, 9999, "summer-20300101"));
        EXPECT_EQ(summer().item_count, 40);
        setTime(opening.after, "0:59");
        EXPECT_TRUE(events()->isRankingCollecting(Summer));
        setTime(opening.after);
        events()->cachePlayerEventInfo(Summer);
        for (int visit = 0; visit < 2; ++visit) requestRank(answerWithEntry(1, 40, opening.ranking));
        // The second week brings tickets, although those of the first are still in the gift box.
        EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(gifts += 2));
        events()->recieveRankRewardFromGift(Summer, 20);
    }
    EXPECT_EQ(summer().doll_ticket_count, 40);
}

TEST_F(EventServiceTest, APlayerWhoMissesTheEndGetsTheRewardAtTheNextOpening) {
    master["event_base"] = {{{"id", "2"}, {"lobi_id", "summer"}, {"unlock_dow", "月,火"}}};
    master["receipt_info"] = {{{"id", "2"}, {"unlock_dow", "水,木"}}};
    rewardRanks({{99, 20}});
    playRankingService();
    start("1/7");
    events()->cachePlayerEventInfo(Summer);
    events()->addItemCount(Summer, 40, 0);
    start("1/14");
    events()->cachePlayerEventInfo(Summer);
    for (auto [state, gifts] : {std::pair{EmptyList, 0}, {Online, 1}, {Online, 1}}) {
        network = state;
        events()->getRank(Summer, nullptr);
        EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(gifts));
    }
    EXPECT_FALSE(events()->ranking.popNewRankReward(Mini));
    EXPECT_TRUE(events()->ranking.popNewRankReward(Summer));
    // The event's second closing brings tickets, although those of the first are still in the gift box.
    events()->addItemCount(Summer, 9, 0);
    start("1/16");
    for (int visit = 0; visit < 2; ++visit) events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(2));
}

TEST_F(EventServiceTest, AScoreThatCouldNotBeSentIsNotSentDuringTheNextOpening) {
    master["event_base"] = {{{"id", "2"}, {"lobi_id", "summer"}, {"unlock_dow", "月,火"}}};
    playRankingService();
    start("1/7");
    events()->cachePlayerEventInfo(Summer);
    network = Offline;
    events()->addItemCount(Summer, 40, 0);
    setTime("1/9");
    // This request gets no answer, as the phone is offline. The next one asks for the same, so its answer is also taken
    // for this one. But by then, the event has begun again, and the score from its last run must not be sent.
    events()->getRank(Summer, nullptr);
    setTime("1/14");  // meanwhile, the app was in the background
    network = Online;
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(scores[phone], IsEmpty());
}

TEST_F(EventServiceTest, APlayerWhoChangesPhonesDuringTheEventIsRewardedForTheWholeScore) {
    rewardRanks({{50, 30}, {99, 5}});
    playRankingService();
    start();
    visitEvent(Summer);
    events()->addItemCount(Summer, 40, 0);
    phone = "u2";
    network = AnswersLost;  // so the game does not learn the new phone's account
    events()->addItemCount(Summer, 30, 0);
    EXPECT_EQ(summer().lobi_uid, "u1");
    start("2/2");
    // The game learns only the rank from the old phone. The reward has to wait, as the new phone's rank may be better.
    network = OtherEntriesOnly;
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, IsEmpty());
    network = Online;
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, ElementsAre(testing::Field(&PlayerGiftBoxEntity::amount, 30)));
}

TEST_F(EventServiceTest, APlayerBackOnTheFirstPhoneIsRewardedForTheSecondPhonesBetterRank) {
    rewardRanks({{50, 30}, {99, 5}});
    playRankingService();
    start();
    visitEvent(Summer);
    events()->addItemCount(Summer, 40, 0);
    phone = "u2";
    start();
    events()->addItemCount(Summer, 20, 0);
    answerJavaCall("sendRanking", [](auto&) { return engine::JavaValue(); });
    events()->addItemCount(Summer, 10, 0);
    phone = "u1";
    start();
    events()->getRank(Summer, nullptr);
    start("2/2");
    network = OwnEntriesOnly;
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, IsEmpty());
    network = Online;
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, ElementsAre(testing::Field(&PlayerGiftBoxEntity::amount, 30)));
}

TEST_F(EventServiceTest, TheBestRankIsRewardedAlsoWhenTheLastScoreWasNeverSent) {
    rewardRanks({{50, 30}, {99, 5}});
    playRankingService();
    start();
    visitEvent(Summer);
    events()->addItemCount(Summer, 40, 0);
    phone = "u2";
    start();
    for (Network state : {AnswersLost, Offline}) {
        network = state;
        events()->addItemCount(Summer, 30, 0);
    }
    network = Online;
    EventRanking::saveRankingAccount([] {});
    phone = "u1";
    start();
    network = AnswersLost;
    // The next request asks the same, so its answer counts for this one, too. Still, only one gift may come.
    events()->getRank(Summer, nullptr);
    setTime("2/2");
    for (auto [state, gifts] : {std::pair{OwnEntriesOnly, 0}, {Online, 1}}) {
        network = state;
        events()->getRank(Summer, nullptr);
        EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(gifts));
    }
    EXPECT_EQ(game()->_playerGiftBoxList.back().amount, 30);
}

TEST_F(EventServiceTest, TheNewPhonesRankIsRewardedAlsoWhenTheOldAccountGivesNoAnswer) {
    rewardRanks({{50, 30}});
    playRankingService();
    start();
    visitEvent(Summer);
    events()->addItemCount(Summer, 40, 0);
    phone = "u2";
    for (Network state : {AnswersLost, Offline}) {
        network = state;
        events()->addItemCount(Summer, 30, 0);
    }
    network = Online;
    setTime("2/1", "0:59");
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, IsEmpty());
    network = OwnEntriesOnly;
    start("2/2");
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(1));
}

TEST_F(EventServiceTest, TheAccountMovesToANewPhoneAlsoWhenNoScoreWasEverAnswered) {
    master["event_base"] = {{{"id", "2"}, {"lobi_id", "summer"}, {"unlock_dow", "月,火"}}};
    master["receipt_info"] = {{{"id", "2"}, {"unlock_dow", "水,木"}}};
    rewardRanks({{99, 30}});
    playRankingService();
    network = AnswersLost;
    for (const char* day : {"1/7", "1/14"}) {
        start(day);
        events()->cachePlayerEventInfo(Summer);
        events()->addItemCount(Summer, 40, 0);
    }
    start("1/16");
    network = Online;
    EventRanking::saveRankingAccount([] {});
    // The rewards come only after the move: a gift that was not taken would stay on the old phone.
    EXPECT_THAT(game()->_playerGiftBoxList, IsEmpty());
    phone = "u2";
    start("1/16");
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(2));
    for (bool isAnnounced : {true, true, false})
        EXPECT_EQ(events()->ranking.popNewRankReward(Summer).has_value(), isAnnounced);
}

TEST_F(EventServiceTest, ALateAnswerAboutThisPhoneDoesNotCountAsOneAboutTheOldPhone) {
    master["event_base"] = {{{"id", "2"}, {"lobi_id", "summer"}, {"unlock_dow", "月,火"}}};
    rewardRanks({{60, 30}, {99, 5}});
    playRankingService();
    scores["u1"]["summer-20300107"] = 40;
    scores["u2"]["summer-20300107"] = 9;
    start("1/7");
    events()->cachePlayerEventInfo(Summer);
    summer().lobi_uid = "u1";
    summer().item_count = 40;
    game()->savePlayerData();
    phone = "u2";
    start("1/14");
    events()->cachePlayerEventInfo(Summer);
    answerJavaCall("getUserRankingList", [this](auto&) { return listEntries(phone); });
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, IsEmpty());
    answerJavaCall("getUserRankingList", [this](auto&) { return listEntries("u1"); });
    events()->getRank(Summer, nullptr);
    EXPECT_THAT(game()->_playerGiftBoxList, ElementsAre(testing::Field(&PlayerGiftBoxEntity::amount, 30)));
}

// The player has taken part in two weeks, on two phones with an account each, and was not rewarded yet. Of these, an
// older version of the game has stored only the first week and the first account.
TEST_F(EventServiceTest, OpeningsThatAnOlderVersionHasStoredAreRewarded) {
    master["event_base"] = {{{"id", "2"}, {"lobi_id", "summer"}, {"unlock_dow", "月,火"}}};
    rewardRanks({{60, 30}, {99, 5}});
    playRankingService();
    scores["u1"] = {{"summer-20300107", 40}, {"summer-20300114", 9}};
    scores["u2"] = {{"summer-20300107", 8}};
    phone = "u2";
    start("1/21");
    events()->cachePlayerEventInfo(Summer);
    summer().unpaid_opening = 20300107;
    summer().lobi_uid = "u1";
    game()->savePlayerData();
    start("1/22");
    for (int visit = 0; visit < 2; ++visit) events()->getRank(Summer, nullptr);
    constexpr auto amount = &PlayerGiftBoxEntity::amount;
    EXPECT_THAT(game()->_playerGiftBoxList, ElementsAre(testing::Field(amount, 30), testing::Field(amount, 5)));
}

TEST_F(EventServiceTest, AnEventWithoutARankingStoresNoOpeningsToReward) {
    master["event_base"] = {{{"id", "2"}, {"event_type", "1"}, {"unlock_dow", "月,火"}}};
    for (const char* day : {"1/7", "1/14", "1/21"}) {
        start(day);
        events()->cachePlayerEventInfo(Summer);
        summer().item_count = 5;
        game()->savePlayerData();
    }
    EXPECT_THAT(allRows<PlayerUnpaidPlaceEntity>(), IsEmpty());
}

TEST_F(EventServiceTest, ItemsStayUntilTheNextOpeningAlsoWhenTheEventsDaysChange) {
    master["event_base"] = {{{"id", "2"}, {"lobi_id", "summer"}}};
    // The player took part on Monday, 7 January, and returns on `date`, when the event has new `days`.
    const struct {
        const char *days, *date;
        bool isSameOpening;
    } cases[] = {{"月", "1/8", true},  {"月", "1/14", false}, {"日,月", "1/7", true}, {"水", "1/8", true},
                 {"水", "1/9", false}, {"火", "1/9", true},   {"", "1/20", true},     {"月,火,水", "1/9", true}};
    for (auto& change : cases) {
        start("1/7");
        summer().opened_on = 20300107;
        summer().item_count = 540;
        game()->savePlayerData();
        master["event_base"][0]["unlock_dow"] = change.days;
        start(change.date);
        events()->cachePlayerEventInfo(Summer);
        EXPECT_EQ(summer().item_count, change.isSameOpening ? 540 : 0) << change.days << change.date;
    }
}

// Each case has the player's visits before, during and after an event. In between, the event's days, the phone and the
// network can change.
TEST_F(EventServiceTest, EachRankIsRewardedOnceAndAllTicketsCanBeSpentWhateverHappens) {
    struct Visit {
        const char* date;
        int wins;     // items that the player wins during the visit
        int items;    // items after the visit
        int rewards;  // ranks that have been rewarded by then
        bool canExchange;
        RowMap newDays = {};  // of the event, from this visit on
        Network network = Online;
        const char* phone = "u1";
    };
    const RowMap weekly{{"unlock_dow", "月,火"}}, yearly{{"unlock_s_date", "*/*/5"}, {"unlock_e_date", "*/*/9"}},
        january{{"unlock_s_date", "2030/1/1"}, {"unlock_e_date", "2030/1/31"}},
        march{{"unlock_s_date", "2030/3/1"}, {"unlock_e_date", "2030/3/31"}};
    auto with = [](RowMap days, const char* column, const char* value) {
        days[column] = value;
        return days;
    };
    const RowMap fromApril = with(weekly, "unlock_s_date", "2030/4/1"),
                 ended = with(weekly, "unlock_e_date", "2030/1/8");
    const struct {
        const char* name;
        RowMap days;
        std::vector<Visit> visits;
        const char* type = "0";
    } stories[] = {
        {"weekly",
         weekly,
         {{"1/7", 40, 40, 0, false}, {"1/9", 0, 40, 1, true}, {"1/14", 9, 9, 1, false}, {"1/21", 0, 0, 2, false}}},
        {"weekly, without a network the next time",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/14", 9, 9, 0, false, {}, Offline},
          {"1/21", 5, 5, 1, false},
          {"1/23", 0, 5, 2, true}}},
        {"weekly, the last items without a network",
         weekly,
         {{"1/7", 40, 40, 0, false}, {"1/8", 5, 45, 0, false, {}, Offline}, {"1/9", 0, 45, 1, true}}},
        {"weekly, without an answer for two openings",
         weekly,
         {{"1/7", 40, 40, 0, false, {}, AnswersLost},
          {"1/14", 9, 9, 0, false, {}, AnswersLost},
          {"1/21", 0, 0, 2, false}}},
        {"weekly, while the ranking lists nothing",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/9", 0, 40, 0, true, {}, EmptyList},
          {"1/14", 9, 9, 0, false, {}, EmptyList},
          {"1/21", 0, 0, 2, false}}},
        {"weekly, with a new phone between two openings",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/9", 0, 40, 1, true, {}, Online, "u2"},
          {"1/14", 9, 9, 1, false, {}, Online, "u2"},
          {"1/16", 0, 9, 2, true, {}, Online, "u2"}}},
        {"weekly, with a new phone that is not logged in",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/9", 0, 40, 1, true, {}, OtherEntriesOnly, "u2"},
          {"1/14", 9, 9, 1, false, {}, OtherEntriesOnly, "u2"},
          {"1/16", 0, 9, 1, true, {}, OtherEntriesOnly, "u2"},
          {"1/21", 0, 0, 2, false, {}, Online, "u2"}}},
        {"weekly, the last items on a new phone that is never logged in",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/8", 5, 45, 0, false, {}, OtherEntriesOnly, "u2"},
          {"1/12", 0, 45, 0, true, {}, OtherEntriesOnly, "u2"},
          {"1/14", 0, 0, 0, false, {}, OtherEntriesOnly, "u2"},
          {"1/15", 0, 0, 1, false, {}, OtherEntriesOnly, "u2"},
          {"1/16", 0, 0, 1, true, {}, Online, "u2"}}},
        {"weekly, with a new phone each time",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/14", 9, 9, 1, false, {}, Online, "u2"},
          {"1/16", 0, 9, 2, true, {}, Online, "u3"}}},
        {"weekly, with a new phone, and at first no answer about the old one's entries",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/14", 9, 9, 0, false, {}, OwnEntriesOnly, "u2"},
          {"1/16", 0, 9, 1, true, {}, OwnEntriesOnly, "u2"},
          {"1/21", 5, 5, 1, false, {}, OwnEntriesOnly, "u2"},
          {"1/28", 5, 5, 2, false, {}, OwnEntriesOnly, "u2"},
          {"1/29", 5, 10, 3, false, {}, Online, "u2"},
          {"1/30", 0, 10, 4, true, {}, Online, "u2"}}},
        {"weekly, with two new phones, and no answer about the older ones' entries until the last",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/14", 9, 9, 0, false, {}, OwnEntriesOnly, "u2"},
          {"1/21", 5, 5, 0, false, {}, OwnEntriesOnly, "u3"},
          {"1/22", 0, 5, 2, false, {}, Online, "u3"},
          {"1/23", 0, 5, 3, true, {}, Online, "u3"}}},
        {"weekly, put off",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/9", 0, 40, 1, true, fromApril},
          {"1/14", 0, 40, 1, true},
          {"4/1", 0, 0, 1, false}}},
        {"weekly, put off, seen on its former day",
         weekly,
         {{"1/7", 40, 40, 0, false}, {"1/14", 0, 40, 1, true, fromApril}}},
        {"weekly, put off, seen when it is back",
         weekly,
         {{"1/7", 40, 40, 0, false}, {"4/1", 0, 0, 1, false, fromApril}}},
        {"weekly, begins a day later",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/7", 0, 40, 0, false, with(weekly, "unlock_s_date", "2030/1/8")},
          {"1/8", 5, 45, 0, false},
          {"1/9", 0, 45, 1, true}}},
        {"weekly, ended",
         weekly,
         {{"1/7", 40, 40, 0, false},
          {"1/14", 0, 40, 1, true, ended},
          {"1/15", 0, 40, 1, true},
          {"1/16", 0, 40, 1, true}}},
        {"weekly between two dates",
         with(fromApril, "unlock_e_date", "2030/4/8"),
         {{"3/25", 0, 0, 0, false},
          {"4/1", 40, 40, 0, false},
          {"4/3", 0, 40, 1, true},
          {"4/8", 9, 9, 1, false},
          {"4/15", 0, 9, 2, true}}},
        {"yearly",
         yearly,
         {{"1/6", 40, 40, 0, true},
          {"1/10", 0, 40, 1, true},
          {"2/1", 0, 40, 1, true},
          {"2/6", 9, 9, 1, true},
          {"2/7", 0, 9, 1, true},
          {"3/1", 0, 9, 2, true}}},
        {"with dates", january, {{"1/31", 40, 40, 0, false}, {"2/1", 0, 40, 1, true}, {"6/1", 0, 40, 1, true}}},
        {"with dates, the last items on a new phone that is never logged in",
         january,
         {{"1/30", 40, 40, 0, false},
          {"1/31", 5, 45, 0, false, {}, OtherEntriesOnly, "u2"},
          {"2/10", 0, 45, 0, true, {}, OtherEntriesOnly, "u2"},
          {"2/12", 0, 45, 0, true, {}, OtherEntriesOnly, "u2"},
          {"2/13", 0, 45, 1, true, {}, OtherEntriesOnly, "u2"},
          {"2/14", 0, 45, 1, true, {}, Online, "u2"}}},
        {"with dates, first day put right",
         january,
         {{"1/10", 40, 40, 0, false},
          {"1/11", 5, 45, 0, false, with(january, "unlock_s_date", "2030/1/5")},
          {"2/1", 0, 45, 1, true}}},
        {"with dates, put off",
         january,
         {{"1/10", 40, 40, 0, false},
          {"1/11", 0, 40, 0, false, march},
          {"3/1", 5, 45, 0, false},
          {"4/1", 0, 45, 1, true}}},
        {"with dates, longer after all",
         january,
         {{"1/10", 40, 40, 0, false},
          {"2/1", 0, 40, 1, true},
          {"2/2", 5, 45, 1, false, with(january, "unlock_e_date", "2030/2/9")},
          {"2/10", 0, 45, 2, true}}},
        {"with dates, comes back",
         january,
         {{"1/10", 40, 40, 0, false},
          {"2/1", 0, 40, 1, true},
          {"3/1", 0, 40, 1, false, march},
          {"4/1", 0, 40, 1, true}}},
        {"with dates, then weekly",
         january,
         {{"1/7", 40, 40, 0, false},
          {"1/8", 0, 40, 0, false, weekly},
          {"1/9", 0, 40, 1, true},
          {"1/14", 0, 0, 1, false}}},
        {"weekly, then with dates",
         weekly,
         {{"1/7", 40, 40, 0, false}, {"1/8", 0, 40, 0, false, january}, {"2/1", 0, 40, 1, true}}},
        {"always", {}, {{"1/7", 40, 40, 0, true}, {"6/1", 5, 45, 0, true}}},
        {"small", weekly, {{"1/7", 40, 40, 0, false}, {"1/9", 0, 40, 0, true}, {"1/14", 0, 0, 0, false}}, "1"},
        {"dungeon",
         weekly,
         {{"1/7", 40, 40, 0, false}, {"1/9", 0, 40, 1, true}, {"1/14", 9, 49, 1, false}, {"1/16", 0, 49, 2, true}},
         "2"},
    };
    master["common_param"] = {{{"id", "1"}, {"save_term", "999"}, {"save_amount", "99"}}};
    rewardRanks({{99, 20}});
    playRankingService();
    for (auto& story : stories) {
        scores.clear();
        setDays(story.days, story.type);
        start();
        PlayerDAO<PlayerEventEntity>::getInstance()->deleteAll();
        PlayerDAO<PlayerGiftBoxEntity>::getInstance()->deleteAll();
        for (const Visit& visit : story.visits) {
            SCOPED_TRACE(std::string(story.name) + " " + visit.date);
            if (!visit.newDays.empty()) setDays(visit.newDays, story.type);
            network = visit.network;
            phone = visit.phone;
            start(visit.date);
            events()->cachePlayerEventInfo(Summer);
            for (int requests = 0; requests < 2; ++requests) events()->getRank(Summer, nullptr);
            events()->addItemCount(Summer, visit.wins, 0);
            EXPECT_EQ(summer().item_count, visit.items);
            EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(visit.rewards));
            EXPECT_EQ(!events()->getEventInfoOnExchange().empty(), visit.canExchange);
            for (const GiftDTO& gift : game()->getGiftBoxSvc()->getGiftDTOList())
                if (!gift.is_received) game()->getGiftBoxSvc()->receiveItem(gift, 0);
            game()->savePlayerData();
        }
    }
}

// An older version added the first day to the names of all rankings, not only to those of weekly events. The app is
// updated on the day `update`.
TEST_F(EventServiceTest, AnEventThatBeganInAnOlderVersionContinuesAndIsRewardedOnce) {
    rewardRanks({{99, 20}});
    playRankingService();
    for (auto [update, isOnline] : {std::pair{"1/11", true}, {"1/31", true}, {"1/31", false}, {"2/1", true}}) {
        SCOPED_TRACE(update);
        start();
        PlayerDAO<PlayerEventEntity>::getInstance()->deleteAll();
        PlayerDAO<PlayerGiftBoxEntity>::getInstance()->deleteAll();
        start();
        summer().opened_on = 20300101;
        summer().item_count = 40;
        game()->savePlayerData();
        scores = {{phone, {{"summer-20300101", 40}}}};
        for (const char* day : {update, "2/2"}) {
            network = isOnline || day != update ? Online : Offline;
            start(day);
            events()->cachePlayerEventInfo(Summer);
            for (int visit = 0; visit < 2; ++visit) events()->getRank(Summer, nullptr);
            EXPECT_EQ(summer().item_count, 40);
            EXPECT_EQ(scores[phone].contains("summer"), isOnline && update != std::string("2/1"));
            game()->savePlayerData();
        }
        EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(1));
    }
}

// A dungeon's party keeps its items from week to week. If all counted in the ranking, early players would always lead.
TEST_F(EventServiceTest, InADungeonsRankingOnlyTheItemsOfThisOpeningCount) {
    setDays({{"unlock_dow", "月,火"}}, /*type=*/"2");
    rewardRanks({{99, 20}});
    playRankingService();
    auto visit = [this](const char* date, int itemsToWin) {
        start(date);
        events()->cachePlayerEventInfo(Summer);
        for (int requests = 0; requests < 2; ++requests) events()->getRank(Summer, nullptr);
        if (itemsToWin > 0) events()->addItemCount(Summer, itemsToWin, 0);
        game()->savePlayerData();
    };
    std::map<std::string, int>& sent = scores[phone];
    visit("1/7", 40);
    visit("1/14", 0);
    // As if an older version of the app had begun this week: it does not store how many items are from earlier weeks.
    summer().old_item_count = summer().old_items_known_for = 0;
    game()->savePlayerData();
    visit("1/14", 0);
    EXPECT_FALSE(sent.contains("summer-20300114")) << "old items alone earn no rank";
    visit("1/14", 9);
    EXPECT_EQ(sent["summer-20300114"], 49) << "in this opening, they go on counting for those who had them";

    visit("1/21", 0);
    EXPECT_FALSE(sent.contains("summer-20300121"));
    visit("1/21", 5);
    EXPECT_EQ(sent["summer-20300121"], 5);
    summer().item_count -= 2;  // as if an older backup had replaced the save
    game()->savePlayerData();
    visit("1/22", 3);
    EXPECT_EQ(sent["summer-20300121"], 8);
    EXPECT_EQ(summer().item_count, 57) << "the party keeps its level";
    visit("1/23", 0);
    EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(3));  // a reward for each week in which the dungeon was open
}

TEST_F(EventServiceTest, ProgressWithoutAStoredOpeningBelongsToTheCurrentOne) {
    std::string sent;
    answerJavaCall("sendRanking", [&sent](auto& arguments) {
        sent += std::get<std::string>(arguments[0]) + " ";
        return engine::JavaValue();
    });
    const struct {
        RowMap days;
        const char *ranking, *nextDay, *nextOpening;
    } schedules[] = {{{{"unlock_dow", "月,火"}}, "summer-20300107 ", "1/8", "1/14"},
                     {{{"unlock_s_date", "*/*/2"}, {"unlock_e_date", "*/*/9"}}, "summer-20300102 ", "1/8", "2/2"}};
    for (auto& schedule : schedules) {
        master["event_base"] = {schedule.days};
        master["event_base"][0].insert({{"id", "2"}, {"lobi_id", "summer"}});
        start("1/7");
        summer().opened_on = 0;
        summer().item_count = 540;
        sent.clear();
        for (int visit = 0; visit < 2; ++visit) events()->cachePlayerEventInfo(Summer);
        EXPECT_EQ(sent, schedule.ranking);
        setTime(schedule.nextDay);
        events()->cachePlayerEventInfo(Summer);
        EXPECT_EQ(summer().item_count, 540);
        setTime(schedule.nextOpening);
        events()->cachePlayerEventInfo(Summer);
        EXPECT_EQ(summer().item_count, 0);
    }
}

TEST_F(EventServiceTest, AnEventBeginsWithTheTravellersOfTheUsualBoards) {
    start();
    events()->initPlayerEventCharaList();
    auto party = events()->getPlayerEventCharaInfo();
    for (auto& chara : party) chara.state = chara.id == 1;
    events()->setPlayerEventCharaInfo(party);
    game()->findPlayerChara(6)->state = false;
    visitEvent(Mini);  // only opens its page, and keeps the last event's party
    EXPECT_FALSE(events()->getPlayerEventCharaInfo()[1].state);
    visitEvent(Summer);
    start();
    for (auto& chara : events()->getPlayerEventCharaInfo()) EXPECT_EQ(chara.state, chara.id != 6);
}

TEST_F(EventServiceTest, ThePlayerHasOneNameInAllEvents) {
    start();
    visitEvent(Summer);
    events()->ranking.rename(Summer, "みなみ");
    master["event_base"].push_back({{"id", "4"}});
    start();
    events()->cachePlayerEventInfo(4);
    EXPECT_EQ(userName, "みなみ-");
    events()->ranking.storeNameAndScore(4, {1, "はな", 5, "u7"});
    EXPECT_EQ(summer().user_name, "はな");
}

TEST_F(EventServiceTest, AnAnswerToAnEarlierRequestDoesNotBringBackTheOldName) {
    start();
    visitEvent(Summer);
    auto openPage = [] { events()->getRank(Summer, nullptr); };
    openPage();
    events()->ranking.rename(Summer, "みなみ");
    cbGetRankingList(answerWithEntry(1, 500));
    EXPECT_EQ(summer().user_name, "みなみ");
    EXPECT_EQ(summer().item_count, 500);

    openPage();
    events()->ranking.rename(Summer, "みさき");
    openPage();
    cbGetRankingList(answerWithEntry(1, 500));
    EXPECT_EQ(summer().user_name, "みさき");
}

TEST_F(EventServiceTest, ANewNameStaysUntilTheRankingServiceHasAcceptedOrRefusedIt) {
    auto nameAfterVisit = [] {
        requestRank(answerWithEntry(1, 500));
        return summer().user_name;
    };
    start();
    events()->cachePlayerEventInfo(Summer);
    events()->ranking.rename(Summer, "みなみ");  // gets no answer
    EXPECT_EQ(nameAfterVisit(), "みなみ");
    start();
    EXPECT_EQ(nameAfterVisit(), "みなみ");
    events()->sendCurrUserName(Summer);
    cbUpdateUserName("no");
    EXPECT_EQ(nameAfterVisit(), "はな0");
    events()->ranking.rename(Summer, "みさき");
    cbUpdateUserName("");
    // After the event, the ranking may have an old phone's entry, whose name must not replace the new one.
    start("2/2");
    EXPECT_EQ(nameAfterVisit(), "みさき");
}

TEST_F(EventServiceTest, OfTheScoresInTheSaveAndInTheRankingTheHigherCounts) {
    start();
    visitEvent(Summer).item_count = 700;  // won without a network, so the ranking does not know all of these items
    std::vector<std::int64_t> sent;
    answerJavaCall("sendRanking", [&sent](auto& arguments) {
        sent.push_back(std::get<std::int64_t>(arguments[1]));
        return engine::JavaValue();
    });
    for (auto [rankingScore, expected] : {std::pair{500, 700}, {900, 900}}) {
        requestRank(answerWithEntry(1, rankingScore));
        EXPECT_EQ(summer().item_count, expected);
    }
    EXPECT_THAT(sent, ElementsAre(700));
}

TEST_F(EventServiceTest, AScoreIsSentToTheRankingOnlyOnceItIsStored) {
    start();
    playRankingService();
    events()->cachePlayerEventInfo(Summer);
    game()->setIsPreventingSave(true);  // as during a walk
    events()->addItemCount(Summer, 6, 0);
    events()->getRank(Summer, nullptr);  // as the board's banner does
    awaitAnswers();
    EXPECT_THAT(scores[phone], IsEmpty());
    game()->setIsPreventingSave(false);
    game()->savePlayerData();
    awaitAnswers();
    EXPECT_EQ(scores[phone]["summer"], 6);
    Transaction battle;
    events()->addItemCount(Summer, 5, 0);
    EXPECT_EQ(scores[phone]["summer"], 6);
    battle.commit();
    EXPECT_EQ(scores[phone]["summer"], 11);
}

TEST_F(EventServiceTest, APlayerWhoNeverTookPartHasNoRank) {
    start();
    EXPECT_FALSE(requestRank(answerWithEntry(1, 500)));
    EXPECT_EQ(events()->getPlayerEventInfo(Summer), nullptr);
}

TEST_F(EventServiceTest, ATurnThatEndsAfterTheEventStillBringsItsItems) {
    start();
    events()->cachePlayerEventInfo(Summer);
    events()->enterBoard(Summer);
    setTime("2/1", "0:01");
    EXPECT_TRUE(events()->addItemCount(Summer, 6, 0));
    EXPECT_EQ(summer().item_count, 6);
    events()->enterBoard(0);
    EXPECT_FALSE(events()->addItemCount(Summer, 6, 0));
}

TEST_F(EventServiceTest, TheFirstStoryOfAnEventIsShownOnce) {
    master["event_base"][0]["first_event_story_id"] = "9";
    master["event_maintenance"] = {{{"id", "1"}}};
    start();
    EXPECT_FALSE(events()->prepareFirstStory(Summer, SceneType::EventSugoroku)) << "the event is in maintenance";
    master["event_maintenance"].clear();
    std::string shown;
    for (int visit = 0; visit < 2; ++visit) {
        start();
        events()->moveToEventStoryIfNeed(
            Summer, SceneType::EventSugoroku, [&shown] { shown += "story "; }, [&shown] { shown += "board"; });
    }
    EXPECT_EQ(shown, "story board");
    EXPECT_TRUE(game()->hasPlayerEventStory(9, Summer));
    master["event_base"][0]["unlock_dow"] = "火";
    for (auto [day, story] :
         {std::pair{"1/15", "9"}, {"1/22", "10"}}) {  // opens again with the same story, then with a new one
        master["event_base"][0]["first_event_story_id"] = story;
        start(day);
        EXPECT_EQ(events()->prepareFirstStory(Summer, SceneType::EventSugoroku), story == std::string("10"));
    }
}

// In an older version, event 13 had another board.
TEST_F(EventServiceTest, TheProgressOfAnEventMovesToItsNewBoard) {
    master["event_base"][0]["id"] = "13";
    start();
    PlayerEventEntity old = visitEvent(13);
    old.area_id = 6;
    old.item_count = 80;
    old.is_doll_ticket_received = true;
    PlayerDAO<PlayerEventEntity>::getInstance()->updateData(old);
    start();
    events()->cachePlayerEventInfo(13);
    const PlayerEventEntity& moved = visitEvent(13);
    EXPECT_EQ(moved.area_id, 7);
    EXPECT_EQ(moved.item_count, 80);
    EXPECT_FALSE(moved.is_doll_ticket_received);
}

TEST_F(EventServiceTest, SomeFurnitureBringsMoreEventItemsWhileItIsInARoom) {
    master["event_furniture"] = {{{"id", "1"}, {"item_id", "1"}, {"factor", "0.05"}},
                                 {{"id", "2"}, {"item_id", "2"}, {"factor", "0.1"}},
                                 {{"id", "3"}, {"item_id", "2"}, {"type", "1"}, {"factor", "9"}}};
    start();
    auto put = [](int furniture) {
        furnishings()->purchase(furniture);
        auto piece = *furnishings()->getUnusedPlayerFurnitureEntity(furniture);
        piece.room_id = 1;
        piece.isInUse = true;
        game()->getRoomSvc()->putFurniture(piece);
    };
    EXPECT_EQ(events()->getAddItemCountFactorString(), "");
    for (int furniture : {1, 1, 2}) put(furniture);
    furnishings()->purchase(2);  // in no room, so it brings nothing
    visitEvent(Summer);
    sugoroku()->grantEventItems(Summer, 3);
    EXPECT_EQ(summer().item_count, 36);
    EXPECT_EQ(events()->getAddItemCountFactorString(), "20");
    put(2);
    EXPECT_EQ(events()->getBonusEarnings(10), 3);
    EXPECT_EQ(events()->getBonusEarnings(7), 3);
}

TEST_F(EventServiceTest, EachLapBringsMoreItemsThanTheLastUpToALimit) {
    master["event_base"][0].insert({{"round_reward_factor", "2"}, {"round_count_limit", "3"}});
    start();
    visitEvent(Summer);
    std::vector<int> counts;
    for (int lap = 1; lap <= 5; ++lap) {
        events()->addRound(Summer);
        sugoroku()->grantRoundReward(Summer);
        counts.push_back(summer().item_count);
    }
    EXPECT_THAT(counts, ElementsAre(20, 60, 120, 180, 240));
}

TEST_F(EventServiceTest, RewardsForEventItemsComeInOrderAndOnce) {
    for (const char* id : {"5", "6", "8"})
        master["event_item_reward"].push_back(
            {{"id", id}, {"event_id", "2"}, {"reward_score", id}, {"item_type", "T"}, {"param", "3"}});
    master["event_item_reward"][1]["item_type"] = "S";
    start();
    visitEvent(Summer);
    EXPECT_TRUE(events()->addItemCount(Summer, 5, 0));
    EXPECT_EQ(summer().earned_item_reward_id, 5);
    events()->addItemCount(Summer, 50, 5);
    start();  // the game was killed before the last rewards
    events()->earnEventItemRewardIfNeeded(Summer);
    EXPECT_EQ(summer().earned_item_reward_id, 6);
    EXPECT_THAT(game()->_playerGiftBoxList, ElementsAre(testing::Field(&PlayerGiftBoxEntity::event_item_reward_id, 5)));
    // Some goods, such as doll tickets, are valid only in the gift's event.
    EXPECT_EQ(game()->_playerGiftBoxList.front().param_1, Summer);
    EXPECT_TRUE(game()->hasPlayerEventStory(3, Summer));
    EXPECT_THAT(events()->getUnshownEarnedEventItemRewardList(Summer), SizeIs(2));
    events()->updateLastShowneEarnedEventItemRewardId(Summer, 5);
    EXPECT_THAT(events()->getUnshownEarnedEventItemRewardList(Summer), SizeIs(1));
}

TEST_F(EventServiceTest, EventItemsStayInTheGiftBoxWhileTheirEventIsClosed) {
    master["common_param"] = {{{"id", "1"}, {"save_term", "99"}, {"save_amount", "9"}}};
    start();
    PlayerGiftBoxEntity gift;
    gift.id = 1;
    gift.type = "EI";
    gift.param_1 = Summer;
    gift.amount = 10;
    gift.created_at = TimeUtil::getNow();
    game()->_playerGiftBoxList = {gift};
    auto* gifts = game()->getGiftBoxSvc();
    auto listed = gifts->getGiftDTOList();
    ASSERT_THAT(listed, SizeIs(1));
    setTime("2/1");
    gifts->receiveAllItem(listed, 0);
    EXPECT_THAT(GiftBoxService::getCurrentState(listed), IsEmpty());
    EXPECT_THAT(gifts->getGiftDTOList(), IsEmpty());
    EXPECT_EQ(summer().item_count, 0);
    setTime("1/31");
    gifts->receiveAllItem(gifts->getGiftDTOList(), 0);
    EXPECT_EQ(summer().item_count, 10);
    EXPECT_TRUE(gifts->isAllReceived());
}

TEST_F(EventServiceTest, TheFinalRankBringsDollTicketsOnce) {
    master["event_rank_reward"] = {{{"id", "1"}, {"start", "1"}, {"end", "3"}, {"param", "30"}},
                                   {{"id", "2"}, {"start", "4"}, {"end", "10"}, {"param", "20"}},
                                   {{"id", "3"}, {"start", "10"}, {"end", "50"}, {"param", "5"}}};
    for (RowMap& reward : master["event_rank_reward"]) reward.insert({{"event_id", "2"}, {"item_type", "E"}});
    master["common_param"] = {{{"id", "1"}, {"save_term", "99"}, {"save_amount", "9"}}};
    start();
    summer().item_count = 300;
    EXPECT_TRUE(requestRank(answerWithEntry(10, 500)));
    EXPECT_EQ(summer().item_count, 500);
    EXPECT_EQ(summer().lobi_uid, "u7");
    EXPECT_TRUE(requestRank(answerWithEntry(10, 400)));
    EXPECT_EQ(summer().item_count, 500);
    setTime("2/1", "0:59");
    requestRank(answerWithEntry(10, 500));
    EXPECT_TRUE(events()->isRankingCollecting(Summer));
    EXPECT_THAT(game()->_playerGiftBoxList, IsEmpty());

    setTime("2/1", "1:01");
    for (int answer = 0; answer < 2; ++answer) requestRank(answerWithEntry(10, 500));
    start("2/2");
    requestRank(answerWithEntry(1, 500));
    summer().is_doll_ticket_received = false;  // an older version sometimes failed to store this
    requestRank(answerWithEntry(1, 500));
    ASSERT_THAT(game()->_playerGiftBoxList, SizeIs(1));
    const PlayerGiftBoxEntity& gift = game()->_playerGiftBoxList.front();
    EXPECT_EQ(gift.type + std::to_string(gift.param_1) + ":" + std::to_string(gift.amount), "E2:20");

    master["event_base"][0]["unlock_e_date"] = "2030/2/9";  // opens the event again
    start("2/3");
    events()->cachePlayerEventInfo(Summer);
    events()->addItemCount(Summer, 400, 0);
    EXPECT_EQ(summer().item_count, 900);
    start("2/10");
    for (int answer = 0; answer < 2; ++answer) requestRank(answerWithEntry(1, 900));
    EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(2));
}

TEST_F(EventServiceTest, ARewardThatIsReceivedAtOnceIsNeitherAnnouncedNorLeftInTheGiftBox) {
    rewardRanks({{3, 30}});
    start("2/2");
    visitEvent(Summer);
    events()->ranking.earnDollTicket(Summer, 2, EventRanking::Receive::Now);
    EXPECT_FALSE(events()->ranking.popNewRankReward(Summer));
    start("2/2");
    EXPECT_EQ(summer().doll_ticket_count, 30);
    EXPECT_THAT(game()->_playerGiftBoxList, SizeIs(1));
    EXPECT_TRUE(game()->getGiftBoxSvc()->isAllReceived());
}

TEST_F(EventServiceTest, InvalidAnswersOfTheRankingServiceAreIgnored) {
    start();
    summer().item_count = 300;
    std::string good = answerWithEntry(1, 500), number = good, word = good;
    number.replace(number.find("\"500\""), 5, "500");
    word.replace(word.find("500"), 3, "many");
    for (const std::string& answer : {std::string(), good.substr(0, 60), number, word, std::string("[]"),
                                      std::string(R"({"rankings":[1,{"order":[]}]})")})
        EXPECT_FALSE(requestRank(answer)) << answer;
    EXPECT_EQ(summer().item_count, 300);
}

// The answers do not say whether they list the best players or those around the player's own rank: the game has to find
// out to which request each belongs.
TEST_F(EventServiceTest, ALateAnswerForOneListIsNotShownAsAnother) {
    start();
    visitEvent(Summer);
    std::string shown;
    auto listWith = [](const std::string& name, const std::string& ranking = "summer") {
        return R"({"ranking":{"id":")" + ranking + R"("},"orders":[{"rank":"1","name":")" + name +
               R"(-0123456789","score":"5","uid":"1"}]})";
    };
    auto requestTop = [&shown] {
        events()->getRankingListTop(Summer, [&shown](auto& list) { shown += "top " + list.at(0).name; });
    };
    auto requestSelf = [&shown] {
        events()->getRankingListSelf(Summer, [&shown](auto& list) { shown += "self " + list.at(0).name; });
    };
    int requests = 0;
    answerJavaCall("getRankingDetailSelf", [&requests](auto&) {
        ++requests;
        return engine::JavaValue();
    });
    // The first answer may be a late one for the other list. So the game repeats its request, and shows the second.
    requestTop();
    engine::shiftDeviceTime(16);
    requestSelf();
    cbGetRankingDetail(listWith("A"));
    EXPECT_EQ(requests, 2);
    cbGetRankingDetail(listWith("B-1"));
    EXPECT_EQ(std::exchange(shown, ""), "self B-1");

    // The game has sent this request twice, so a second answer comes: "B-2". After that, no answer is missing, and "C"
    // can only belong to the next request.
    cbGetRankingDetail(listWith("B-2"));
    requestTop();
    cbGetRankingDetail(listWith("C"));
    EXPECT_EQ(std::exchange(shown, ""), "top C");

    // After ten minutes, an answer is no longer expected.
    requestSelf();
    engine::shiftDeviceTime(600);
    requestTop();
    cbGetRankingDetail(listWith("C"));
    EXPECT_EQ(std::exchange(shown, ""), "top C");

    // After ten minutes of sleep, the phone gets the answer to an old request, and the game sends a new one.
    requestTop();
    engine::shiftDeviceTime(600);
    cbGetRankingDetail(listWith("C"));
    EXPECT_EQ(shown, "");
    cbGetRankingDetail(listWith("D"));
    EXPECT_EQ(std::exchange(shown, ""), "top D");

    requestTop();
    cbGetRankingDetail(listWith("C", "winter"));
    EXPECT_EQ(shown, "") << "this list is of another event";

    requestTop();
    events()->clearCB();
    cbGetRankingDetail(listWith("D"));
    EXPECT_EQ(shown, "");
}

TEST_F(EventServiceTest, NamesFromTheRankingAreCutToOneShortLine) {
    for (auto [sent, shown] : {std::pair{R"(ばか\nばか\nばか-0123456789)", "ばか"},
                               {"みえないみえないみえない-0123456789", "みえないみえない"},
                               {"A-B", "A"}}) {
        const std::string line = R"({"rank":"1","name":")" + std::string(sent) + R"(","score":"5","uid":"1"})";
        const auto list = RankingAnswers::readList(R"({"ranking":{"id":"s"},"orders":[)" + line + "]}", "s");
        EXPECT_EQ(list.value().at(0).name, shown);
    }
}

TEST_F(EventServiceTest, AScoreIsSentAlsoBeforeTheLastOneWasAnswered) {
    start();
    visitEvent(Summer);
    int sent = 0;
    answerJavaCall("sendRanking", [&sent](auto&) {
        ++sent;
        return engine::JavaValue();
    });
    for (int gain = 0; gain < 3; ++gain) events()->addItemCount(Summer, 10, 0);
    EXPECT_EQ(sent, 3);
}

TEST_F(EventServiceTest, ANewDeviceSendsTheRankingTheScoreOfTheOldOne) {
    start();
    summer().item_count = 300;
    summer().lobi_uid = "u5";
    userName.clear();
    bool isAnswered = false;
    events()->getRank(Summer, [&isAnswered](auto&) { isAnswered = true; });
    cbGetRankingList(R"({"rankings":[]})");
    cbSendRanking("{}");
    cbGetRankingList(answerWithEntry(9, 300));
    EXPECT_TRUE(isAnswered);
    EXPECT_EQ(summer().lobi_uid, "u5,u7");
    EXPECT_EQ(userName, "ころもん-");
}

TEST_F(EventServiceTest, ANameThatIsTooLongOrForbiddenIsReplacedOrRefused) {
    master["event_ng_user_name"] = {{{"id", "1"}, {"name", "神"}}, {{"id", "2"}, {"type", "1"}, {"name", "ばか"}}};
    start();
    for (auto [name, sent] : {std::pair{"いちにさんしごろく", "ころもん-"},
                              {"いちにさんしごろ", "いちにさんしごろ-"},
                              {"❤️いちにさんしご", "❤️いちにさんしご-"},
                              {"神", "ころもん-"}}) {  // chosen before it was forbidden
        summer().user_name = name;
        events()->sendCurrUserName(Summer);
        EXPECT_EQ(userName, sent);
    }
    EXPECT_FALSE(events()->validateEventUserName("神"));
    EXPECT_TRUE(events()->validateEventUserName("神さま"));
    EXPECT_FALSE(events()->validateEventUserName("おばかさん"));
}

TEST_F(EventServiceTest, ARefusedNameShowsItsMessageOnceAlthoughEachVisitSendsIt) {
    int messages = 0;
    answerJavaCall("showMsg", [&messages](auto&) {
        ++messages;
        return engine::JavaValue();
    });
    start();
    const struct {
        const char *name, *refusal;
        int messages;  // shown so far
    } visits[] = {{"みなみ", "no", 1}, {"みなみ", "no", 1}, {"みさき", "", 1}, {"みなみ", "no", 2}};
    for (auto& visit : visits) {
        summer().user_name = visit.name;
        events()->sendCurrUserName(Summer);
        cbUpdateUserName(visit.refusal);
        EXPECT_EQ(messages, visit.messages) << visit.name;
    }
}

TEST_F(EventServiceTest, DollTicketsBuyDollsAndClothesOnce) {
    master["clothes"].push_back({{"id", "20"}, {"chara_id", "1"}});
    master["event_exchange_item"] = {
        {{"id", "1"},
         {"event_id", "2"},
         {"item_type", "F"},
         {"furniture_L_id", "2"},
         {"furniture_S_id", "3"},
         {"furniture_L_ticket", "10"},
         {"furniture_S_ticket", "3"}},
        {{"id", "2"}, {"event_id", "2"}, {"item_type", "C"}, {"furniture_L_id", "20"}, {"furniture_L_ticket", "2"}},
        {{"id", "3"}, {"event_id", "2"}, {"item_type", "F"}, {"furniture_L_id", "2"}, {"furniture_S_id", "98"}},
        {{"id", "4"}, {"event_id", "2"}, {"item_type", "C"}, {"furniture_L_id", "98"}}};
    start("2/10");
    // The lists leave out furniture and clothes that the master data lacks.
    EXPECT_THAT(events()->getEventExchangeFurnitureList(Summer), SizeIs(1));
    EXPECT_THAT(events()->getEventExchangeClothesList(Summer), SizeIs(1));
    events()->recieveRankRewardFromGift(Summer, 15);
    auto doll = events()->getEventExchangeFurnitureList(Summer).at(0);
    auto clothes = events()->getEventExchangeClothesList(Summer).at(0);
    using enum DollExchange::DollSize;
    EXPECT_TRUE(events()->dolls.buyDoll(doll, Large));
    EXPECT_FALSE(events()->dolls.buyDoll(doll, Large));
    EXPECT_TRUE(events()->dolls.buyClothes(clothes));
    EXPECT_FALSE(events()->dolls.buyClothes(clothes));
    EXPECT_TRUE(events()->dolls.buyDoll(doll, Small));
    EXPECT_FALSE(events()->dolls.buyDoll(doll, Small));
    start("2/10");
    EXPECT_EQ(summer().doll_ticket_count, 0);
    EXPECT_TRUE(furnishings()->hasFurniture(2));
    EXPECT_TRUE(game()->_playerClothesMap.has(20));
}

TEST_F(EventServiceTest, DollTicketsCanBeSpentUntilTheEventOpensAgain) {
    start();
    summer().doll_ticket_count = 7;
    game()->savePlayerData();
    auto countExchanges = [](const char* date) {
        setTime(date);
        return events()->getEventInfoOnExchange().size();
    };
    EXPECT_EQ(countExchanges("2/10"), 1u);
    master["event_base"][0]["unlock_s_date"] = "2030/6/1";
    master["event_base"][0]["unlock_e_date"] = "2030/6/30";
    master["receipt_info"] = {{{"id", "2"}, {"unlock_s_date", "2030/7/1"}}};
    start("2/11");
    EXPECT_EQ(countExchanges("5/31"), 1u);
    EXPECT_EQ(countExchanges("6/1"), 0u);
    EXPECT_EQ(countExchanges("7/1"), 1u);
    summer().doll_ticket_count = 0;
    EXPECT_EQ(countExchanges("5/31"), 0u);

    master["event_base"][0]["unlock_s_date"] = "*/*/20";  // now, the event opens each month
    master["event_base"][0]["unlock_e_date"] = "*/*/25";
    master["receipt_info"] = {{{"id", "2"}, {"unlock_e_date", "*/*/10"}}};
    start("6/1");
    summer().doll_ticket_count = 7;
    EXPECT_EQ(countExchanges("6/10"), 1u);
    EXPECT_EQ(events()->getDollExchangeLimitTerm(Summer), "2030/6/10 ");
    EXPECT_EQ(countExchanges("6/11"), 0u);
    setTime("6/20");
    EXPECT_EQ(events()->dolls.getExchangeDaysAfterEvent(Summer), std::nullopt);
}

TEST_F(EventServiceTest, FurnitureWithTheIdOfOfferedClothesIsNotMarkedAsADoll) {
    master["event_exchange_item"] = {{{"id", "1"}, {"event_id", "2"}, {"item_type", "C"}, {"furniture_L_id", "1"}},
                                     {{"id", "2"}, {"event_id", "2"}, {"item_type", "F"}, {"furniture_L_id", "2"}}};
    start();
    auto kinds = furnishings()->getFurnitureDtoList();
    EXPECT_FALSE(kinds.at(0).isExchangeFurnitureL);
    EXPECT_TRUE(kinds.at(1).isExchangeFurnitureL);
}

// A fault in an older version has lost doll tickets.
TEST_F(EventServiceTest, LostDollTicketsComeBackOnceUnlessTheyWereSpent) {
    for (const char* type : {"F", "C"})
        master["event_exchange_item"].push_back({{"id", type == std::string("F") ? "1" : "2"},
                                                 {"event_id", "2"},
                                                 {"item_type", type},
                                                 {"furniture_L_id", "99"}});
    master["event_exchange_item"][0]["furniture_L_id"] = "1";
    master["event_exchange_item"][0]["furniture_S_id"] = "2";
    start("2/10");
    PlayerGiftBoxEntity gift;
    gift.type = "E";
    gift.param_1 = Summer;
    gift.amount = 20;
    gift.id = 1;
    game()->_playerGiftBoxList = {gift, gift};
    game()->_playerGiftBoxList.back().id = 2;
    summer().is_doll_ticket_received = true;
    for (PlayerGiftBoxEntity& ticketGift : game()->_playerGiftBoxList) {
        events()->recoverDollTicketIfNeeded(Summer);
        EXPECT_EQ(summer().doll_ticket_count, 0);  // not lost: they are still in the gift box
        ticketGift.is_received = true;
    }
    for (int visit = 0; visit < 2; ++visit) events()->recoverDollTicketIfNeeded(Summer);
    EXPECT_EQ(summer().doll_ticket_count, 40);
    EXPECT_TRUE(events()->dolls.wereTicketsRestored) << "the board tells the player";

    events()->dolls.buyDoll(events()->getEventExchangeFurnitureList(Summer).at(0), DollExchange::DollSize::Large);
    furnishings()->sell(1);
    summer().doll_ticket_count = 0;
    for (bool isSpendingStored : {false, true}) {  // older versions did not store that tickets were spent
        summer().has_spent_doll_tickets = isSpendingStored;
        events()->recoverDollTicketIfNeeded(Summer);
        EXPECT_EQ(summer().doll_ticket_count, 0);
    }
    game()->savePlayerData();
    game()->savePlayerGiftBoxData();
    // The event now offers another doll than the one that the player has bought. The tickets for that stay spent.
    for (const char* doll : {"furniture_L_id", "furniture_S_id"}) master["event_exchange_item"][0][doll] = "3";
    start("2/11");
    events()->recoverDollTicketIfNeeded(Summer);
    EXPECT_EQ(summer().doll_ticket_count, 0);
}

TEST_F(EventServiceTest, TakingPartInAnEventIsLoggedUntilTheServerConfirmsIt) {
    start();
    for (const char* reply : {R"({"sc":1})", R"({"sc":0})", R"({"sc":0})"}) {
        replies["/api/act"] = reply;
        events()->cachePlayerEventInfo(Summer);
        awaitAnswers();
    }
    EXPECT_THAT(takeRequests(), testing::Contains(testing::HasSubstr("lid=1&")).Times(2));
    EXPECT_TRUE(summer().has_sent_event_participation_log);
}
