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

// Each opening of an event pays its last place once, if a score reached the ranking while it was open: also when the
// player gets a new phone, or stays away for long. And the ranking never knows of more than the save.
class PlaceLives : public Lives {
    enum Event { Festival = 1, Dungeon = 2 };
    static constexpr std::array all{Festival, Dungeon};

protected:
    PlaceLives() {
        using engine::setJavaStandIn;
        setJavaStandIn("sendRanking", [this](auto& arguments) {
            const std::string ranking = text(arguments[0]);
            if (suffers(Restored) && !scores().contains(ranking)) _forgotten.insert(ranking);
            if (!hasFault("404")) keep(ranking, static_cast<int>(std::get<std::int64_t>(arguments[1])));
            return answer(cbSendRanking, "{}");
        });
        setJavaStandIn("updateUserName", [this](auto&) { return answer(cbUpdateUserName, ""); });
        setJavaStandIn("getRankingList", [this](auto&) { return answer(cbGetRankingList, placesOf(account())); });
        setJavaStandIn("getUserRankingList", [this](auto& arguments) {
            const std::string account = text(arguments[0]);
            if (!_mayLose || chance(0.5)) return answer(cbGetRankingList, placesOf(account));
            say("the places of phone " + account + " are not told");
            return chance(0.5) ? answer(cbGetRankingList, "") : engine::JavaValue();
        });
    }
    ~PlaceLives() override {
        for (const char* method : {"sendRanking", "updateUserName", "getRankingList", "getUserRankingList"})
            engine::setJavaStandIn(method, nullptr);
    }

private:
    // ---- The ranking service. It has an account for each phone, and shares the servers' faults ----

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
    void keep(const std::string& ranking, int score) const {
        Scores all = scores();
        int& best = all[ranking][account()];
        best = std::max(best, score);
        std::string lines;
        for (const auto& [ranking, places] : all)
            for (const auto& [account, score] : places)
                lines += ranking + " " + account + " " + std::to_string(score) + "\n";
        engine::writeFile(file(), lines);
    }
    static int rankOf(int score) { return std::max(1, 1000 / score); }
    std::string placesOf(const std::string& account) const {
        std::string places;
        for (const auto& [ranking, scores] : scores())
            if (const auto score = scores.find(account); score != scores.end())
                places += std::string(places.empty() ? "" : ",") + R"({"ranking":{"id":")" + ranking +
                          R"("},"order":{"rank":")" + std::to_string(rankOf(score->second)) +
                          R"(","name":"はな-0","score":")" + std::to_string(score->second) + R"(","uid":")" + account +
                          R"("}})";
        return R"({"rankings":[)" + places + "]}";
    }
    bool hasFault(const std::string& kind) const {
        return engine::readText(server.state + "control.txt").value_or("").find("\n/ = " + kind) != std::string::npos;
    }
    engine::JavaValue answer(void (*tell)(const std::string&), const std::string& text) const {
        constexpr int late = 90;
        if (hasFault("late"))
            engine::postAfter(late, [=] { tell(text); });
        else if (!hasFault("404") && !hasFault("silent"))
            engine::post([=] { tell(text); });
        return {};
    }

    bool _mayLose = true;              // answers about another phone's places
    std::set<std::string> _forgotten;  // the rankings of which a backup may not know

    // ---- The player ----

    void begin() override {
        _mayLose = true;
        _forgotten.clear();
    }

    void play() override {
        const int open = events()->getOpenEventId(), items = 1 + pick(30);
        if (chance(0.3) || std::ranges::count(all, open) == 0) return look(oneOf(all));
        const std::string how = oneOf(std::array{"a walk", "a battle"});
        say(how + " brings " + std::to_string(items) + " in event " + std::to_string(open));
        attempt([=] {
            events()->initPlayerEventCharaList();
            events()->cachePlayerEventInfo(open);
            sugoroku()->enterBoard(open);
            game()->setIsPreventingSave(how == "a walk");
            {
                Transaction together;
                events()->addItemCount(open, items, 0);
                game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::EventReward, {"M", 1}, "");
                together.commit();
            }
            game()->setIsPreventingSave(false);
            game()->savePlayerData();
        });
    }

    void look(int event) {
        say("looks at the page of event " + std::to_string(event));
        attempt([=] {
            events()->cachePlayerEventInfo(event);
            events()->getRank(event, {});
        });
    }

    // ---- The promise ----

    static std::multiset<int> paid(int event) {
        std::multiset<int> tickets;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == GoodsCode::dollTicket && gift.param_1 == event && gift.event_item_reward_id == 0)
                tickets.insert(gift.amount);
        return tickets;
    }
    std::multiset<int> earned(int event) const {
        std::multiset<int> tickets;
        for (const auto& [ranking, places] : scores()) {
            if (!ranking.starts_with(events()->getEventInfo(event).lobi_id)) continue;
            const int rank = rankOf(std::ranges::max(places | std::views::values));
            for (const auto& reward : allRows<EventRankRewardEntity>())
                if (reward.event_id == event && reward.start <= rank && rank <= reward.end)
                    tickets.insert(reward.param);
        }
        return tickets;
    }

    void checkNow() override {
        for (int event : all) {
            EXPECT_LE(paid(event).size(), earned(event).size()) << "event " << event;
            const PlayerEventEntity* progress = events()->getPlayerEventInfo(event);
            if (!progress || hasSuffered(Restored)) continue;
            const std::string ranking =
                events()->getEventInfo(event).lobi_id + "-" + std::to_string(progress->opened_on);
            const auto places = scores()[ranking];
            for (const auto& [account, score] : places) EXPECT_LE(score, progress->item_count) << ranking;
        }
    }
    // A backup may know of a lower score, or not that the player was there at all.
    void checkAtLast() override {
        _mayLose = false;
        for (int event : all) {
            constexpr int hours = 6 * 3600;
            while (events()->isRunning(event) || events()->isRankingCollecting(event)) engine::shiftDeviceTime(hours);
            look(event);
            const std::string ranking = events()->getEventInfo(event).lobi_id;
            const auto forgotten = std::ranges::count_if(_forgotten, [&](auto& id) { return id.starts_with(ranking); });
            if (!hasSuffered(Restored)) { EXPECT_EQ(paid(event), earned(event)) << "event " << event; }
            EXPECT_GE(paid(event).size() + forgotten, earned(event).size()) << "event " << event;
        }
    }
};

}  // namespace

TEST_F(PlaceLives, EachPlaceIsPaidOnce) { live(); }
