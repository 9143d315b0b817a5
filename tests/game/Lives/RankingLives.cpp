#include "DataModel/Event/EventRankRewardEntity.h"
#include "Lives.h"
#include "Native/LobiNativeBridge.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Shop/GiftBoxService.h"
#include <map>
#include <ranges>
#include <sstream>

using namespace NativeExt::LobiNativeBridge;

namespace {

// Each time an event closes, the player gets the reward for the rank once, if the ranking has any score of theirs: also
// with a new phone, or after a long absence. The ranking never has a higher score than the save.
class RankingLives : public Lives {
    enum Event { Festival = 1, Dungeon = 2 };
    static constexpr std::array all{Festival, Dungeon};

protected:
    RankingLives() {
        using engine::setJavaStandIn;
        setJavaStandIn("sendRanking", [this](auto& arguments) {
            const std::string ranking = text(arguments[0]);
            // At the end of this session, a backup replaces the save. If it is older than the player's first score in
            // this ranking, the game forgets that the player took part, and gives no reward.
            if (isHappening(Restored) && !scores().contains(ranking)) _forgettable.insert(ranking);
            if (!hasFault("404")) saveScore(ranking, static_cast<int>(std::get<std::int64_t>(arguments[1])));
            return answer(cbSendRanking, "{}");
        });
        setJavaStandIn("updateUserName", [this](auto&) { return answer(cbUpdateUserName, ""); });
        setJavaStandIn("getRankingList", [this](auto&) { return answer(cbGetRankingList, entriesOf(account())); });
        setJavaStandIn("getUserRankingList", [this](auto& arguments) {
            const std::string account = text(arguments[0]);
            if (!_mayFail || chance(0.5)) return answer(cbGetRankingList, entriesOf(account));
            log("the entries of phone " + account + " are not told");
            const bool isEmptyAnswer = chance(0.5);  // otherwise there is no answer at all
            return isEmptyAnswer ? answer(cbGetRankingList, "") : engine::JavaValue();
        });
    }
    ~RankingLives() override {
        for (const char* method : {"sendRanking", "updateUserName", "getRankingList", "getUserRankingList"})
            engine::setJavaStandIn(method, nullptr);
    }

private:
    // ---- The ranking service. It has an account for each phone, and the same faults as the game's server ----

    using Scores = std::map<std::string, std::map<std::string, int>>;  // by ranking and account

    std::string account() const { return engine::writablePath() == first ? "1" : "2"; }
    std::string file() const { return server.state + "rankings.txt"; }

    Scores scores() const {
        Scores scores;
        std::istringstream lines(engine::readText(file()).value_or(""));
        std::string ranking, account;
        for (int score; lines >> ranking >> account >> score;) scores[ranking][account] = score;
        return scores;
    }
    void saveScore(const std::string& ranking, int score) const {
        Scores all = scores();
        int& best = all[ranking][account()];
        best = std::max(best, score);
        std::string lines;
        for (const auto& [ranking, entries] : all)
            for (const auto& [account, score] : entries)
                lines += ranking + " " + account + " " + std::to_string(score) + "\n";
        engine::writeFile(file(), lines);
    }
    static int rankOf(int score) { return std::max(1, 1000 / score); }
    // What the service answers when the game asks for an account's ranks.
    std::string entriesOf(const std::string& account) const {
        std::string entries;
        for (const auto& [ranking, scores] : scores())
            if (const auto score = scores.find(account); score != scores.end())
                entries += std::string(entries.empty() ? "" : ",") + R"({"ranking":{"id":")" + ranking +
                           R"("},"order":{"rank":")" + std::to_string(rankOf(score->second)) +
                           R"(","name":"はな-0","score":")" + std::to_string(score->second) + R"(","uid":")" + account +
                           R"("}})";
        return R"({"rankings":[)" + entries + "]}";
    }
    bool hasFault(const std::string& kind) const {
        return engine::readText(server.state + "control.txt").value_or("").find("\n/ = " + kind) != std::string::npos;
    }
    engine::JavaValue answer(void (*callback)(const std::string&), const std::string& text) const {
        constexpr int delay = 90;  // seconds
        if (hasFault("late"))
            engine::postAfter(delay, [=] { callback(text); });
        else if (!hasFault("404") && !hasFault("silent"))
            engine::post([=] { callback(text); });
        return {};
    }

    bool _mayFail = true;                // whether a request for the player's ranks from another phone may fail
    std::set<std::string> _forgettable;  // rankings whose score a restored backup may lack

    // ---- The player ----

    void begin() override {
        _mayFail = true;
        _forgettable.clear();
    }

    void play() override {
        const int open = events()->getOpenEventId(), items = 1 + randomBelow(30);
        if (chance(0.3) || std::ranges::count(all, open) == 0) return openEventPage(randomOf(all));
        const std::string source = randomOf(std::array{"a walk", "a battle"});
        log(source + " brings " + std::to_string(items) + " in event " + std::to_string(open));
        attempt([=] {
            events()->initPlayerEventCharaList();
            events()->cachePlayerEventInfo(open);
            sugoroku()->enterBoard(open);
            game()->setIsPreventingSave(source == "a walk");
            {
                Transaction transaction;
                events()->addItemCount(open, items, 0);
                game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::EventReward, {"M", 1}, "");
                transaction.commit();
            }
            game()->setIsPreventingSave(false);
            game()->savePlayerData();
        });
    }

    void openEventPage(int event) {
        log("looks at the page of event " + std::to_string(event));
        attempt([=] {
            events()->cachePlayerEventInfo(event);
            events()->getRank(event, {});
        });
    }

    // ---- The promise ----

    // In doll tickets: one number for each ranking of the event.
    static std::multiset<int> receivedRewards(int event) {
        std::multiset<int> tickets;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == GoodsCode::dollTicket && gift.param_1 == event && gift.event_item_reward_id == 0)
                tickets.insert(gift.amount);
        return tickets;
    }
    // In doll tickets, for the best rank in each of the event's rankings.
    std::multiset<int> earnedRewards(int event) const {
        std::multiset<int> tickets;
        for (const auto& [ranking, entries] : scores()) {
            if (!ranking.starts_with(events()->getEventInfo(event).lobi_id)) continue;
            const int rank = rankOf(std::ranges::max(entries | std::views::values));
            for (const auto& reward : allRows<EventRankRewardEntity>())
                if (reward.event_id == event && reward.start <= rank && rank <= reward.end)
                    tickets.insert(reward.param);
        }
        return tickets;
    }

    void checkAlways() override {
        for (int event : all) {
            EXPECT_LE(receivedRewards(event).size(), earnedRewards(event).size()) << "event " << event;
            const PlayerEventEntity* progress = events()->getPlayerEventInfo(event);
            if (!progress || hasHappened(Restored)) continue;
            const std::string ranking =
                events()->getEventInfo(event).lobi_id + "-" + std::to_string(progress->opened_on);
            const auto entries = scores()[ranking];
            for (const auto& [account, score] : entries) EXPECT_LE(score, progress->getScore()) << ranking;
        }
    }
    void checkAtEnd() override {
        _mayFail = false;
        for (int event : all) {
            constexpr int sixHours = 6 * 3600;
            while (events()->isRunning(event) || events()->isRankingCollecting(event))
                engine::shiftDeviceTime(sixHours);
            openEventPage(event);
            const std::string ranking = events()->getEventInfo(event).lobi_id;
            const auto received = receivedRewards(event), earned = earnedRewards(event);
            // A restored backup may be older than the player's first score in a ranking. The game then does not know
            // that the player took part, and gives no reward.
            const auto forgettable =
                std::ranges::count_if(_forgettable, [&](auto& id) { return id.starts_with(ranking); });
            if (!hasHappened(Restored)) { EXPECT_EQ(received, earned) << "event " << event; }
            EXPECT_GE(received.size() + forgettable, earned.size()) << "event " << event;
        }
    }
};

}  // namespace

TEST_F(RankingLives, EachRankIsRewardedOnce) { playLives(); }
