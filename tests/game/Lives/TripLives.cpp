#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Board/TripExpEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "Lives.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Story/OmikujiService.h"
#include "Service/Story/StoryInvokeService.h"
#include <numeric>

namespace {

// A die and what its throw brings are stored together: after an interrupted throw, the player still has the die. A town
// on the way gives a fortune slip, the goal gives tickets, its next story, and experience for each step. Each new level
// of a character brings its rewards once.
class TripLives : public Lives {
    static constexpr int dice = 10'000;  // more than the maximum, so that none recovers
    static constexpr int steps = 3, towns = 4, tickets = 10;
    enum ThrowResult { Walks, DrawsSlip, ReachesGoal };

    void begin() override {
        player().dice_count = dice;
        player().dest_id = 1;
        player().yen = player().ticket = player().curr_steps = player().goal_count = 0;
        sugoroku()->setCaravanPos({});
        game()->savePlayerData();
    }

    static int countThrows() { return dice - player().dice_count; }
    // No board is shown, so the party's position only tells its town: 1,0 is the first, 2,0 the second and so on, and
    // 0,0 none.
    static int currentTown() { return sugoroku()->getCaravanPos().x; }
    static bool isAtGoal() { return sugoroku()->isGoal(currentTown()); }

    void play() override {
        if (sugoroku()->isDecidedDestId()) {
            const int town = 1 + (currentTown() + randomBelow(towns - 1)) % towns;  // any other town
            log("the wheel says town " + std::to_string(town));
            attempt([=] { sugoroku()->setDestId(town); });
        } else if (isAtGoal()) {
            arrive();
        } else {
            for (int throws = 1 + randomBelow(9); throws > 0 && !isAtGoal(); --throws)
                if (!throwDie()) return;
        }
    }

    // False: the game was killed or could not save.
    bool throwDie() {
        const ThrowResult result = randomOf(std::array{Walks, Walks, Walks, DrawsSlip, ReachesGoal});
        log(std::array{"goes on", "draws a slip", "reaches the goal"}[result]);
        _results.resize(countThrows());
        _results.push_back(result);
        return attempt([=, this] {
            game()->setIsPreventingSave(true);
            sugoroku()->decreaseDiceCount();
            sugoroku()->saveStepCount(steps);
            sugoroku()->setCaravanPos({result == ReachesGoal ? player().dest_id : 0, 0});
            maybeLeaveApp();
            if (result == DrawsSlip) drawSlip();
            game()->setIsPreventingSave(false);
            game()->savePlayerData();
        });
    }

    void maybeLeaveApp() {
        if (chance(0.2)) engine::Driver().sendToBackground(1);
    }

    static void drawSlip() {
        stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Omikuji,
                                           StorySceneOrigin::ParamType::DestinationId, towns, SceneType::Sugoroku);
        auto* slips = engine::make<OmikujiService>();
        slips->loadStoryData();
        slips->genRandomTypeList();
        slips->loadStoryDataAfterDraw();
    }

    void arrive() {
        log("arrives");
        _goals.resize(player().goal_count);
        _goals.push_back(player().dest_id);
        attempt([this] {
            sugoroku()->grantGoalRewards();
            maybeLeaveApp();
            stories()->arriveAtGoal();
        });
    }

    static int levelOf(const CharaDTO& chara) {
        int level = 1, experience = chara.total_trip_exp;
        for (const TripExpEntity& next : allRows<TripExpEntity>()) {
            if (next.level <= 1) continue;
            experience -= next.exp;
            if (experience >= 0) level = next.level;
        }
        return level;
    }

    static std::vector<int> rewards(TripRewardEntity::Kind kind) {
        std::vector<int> values;
        for (const TripRewardEntity& reward : allRows<TripRewardEntity>())
            if (reward.type == kind && reward.level <= game()->getPlayerCharaInfo(reward.chara_id).trip_level)
                values.push_back(reward.reward_value);
        return values;
    }
    static int sum(const std::vector<int>& values) { return std::accumulate(values.begin(), values.end(), 0); }

    void checkAlways() override {
        constexpr int characters = 6;
        for (const CharaDTO& chara : game()->_playerCharaList) {
            EXPECT_EQ(characters * chara.total_trip_exp / game()->getSugorokuParam().trip_exp_factor,
                      steps * countThrows() - player().curr_steps);
            EXPECT_EQ(chara.trip_level, levelOf(chara));
        }
        const auto slips = std::count(_results.begin(), _results.begin() + countThrows(), DrawsSlip);
        // The first town gives ten tickets, the second twenty, and so on.
        const auto sumOfGoals = std::accumulate(_goals.begin(), _goals.begin() + player().goal_count, 0);
        EXPECT_EQ(player().ticket, tickets * (slips + sumOfGoals) + sum(rewards(TripRewardEntity::Ticket)));
        EXPECT_EQ(player().yen, sum(rewards(TripRewardEntity::Money)));
        for (const auto& [id, poster] : game()->_playerPosterMap.rows())
            EXPECT_EQ(poster.count, std::ranges::count(rewards(TripRewardEntity::Poster), id));
        EXPECT_EQ(game()->_playerPosterMap.rows().size(), rewards(TripRewardEntity::Poster).size());
        for (const PlayerGoalStoryEntity& town : allRows<PlayerGoalStoryEntity>()) {
            const auto visits = std::count(_goals.begin(), _goals.begin() + player().goal_count, town.destination_id);
            EXPECT_EQ(town.reached_phase, std::min<int>(visits, town.max_phase));
        }
    }

    std::vector<ThrowResult> _results;
    std::vector<int> _goals;  // the towns at which the party has arrived
};

}  // namespace

TEST_F(TripLives, EachThrowIsPaidWithItsDieAndBringsItsRewardsOnce) {
    changeRows<DestinationEntity>(
        "ticket_count = 10 * id, reward_value_great = '10,0,0', reward_value_middle = '10,0,0', "
        "reward_value_small = '10,0,0'",
        "1");
    // No gifts: they could bring tickets, but the test counts only those from the trip.
    changeRows<TotalCompEntity>("unlock_s_date = '2099/1/1'", "1");
    playLives();
}
