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

// A throw that is cut short has not happened: the die is spent together with what it leads to. A town on the way gives
// a slip. The goal gives its tickets and its next story, and experience for each step. Each level that this reaches
// gives its rewards, once.
class TripLives : public Lives {
    static constexpr int dice = 10'000;  // so many that none comes back
    static constexpr int steps = 3, towns = 4, tickets = 10;
    enum Way { Onward, ToSlip, ToGoal };

    void begin() override {
        player().dice_count = dice;
        player().dest_id = 1;
        player().yen = player().ticket = player().curr_steps = player().goal_count = 0;
        sugoroku()->setCaravanPos({});
        game()->savePlayerData();
    }

    static int thrown() { return dice - player().dice_count; }
    // The first town stands at 1,0, the second at 2,0 and so on.
    static int townHere() { return sugoroku()->getCaravanPos().x; }
    static bool isAtGoal() { return sugoroku()->isGoal(townHere()); }

    void play() override {
        if (sugoroku()->isDecidedDestId()) {
            const int town = 1 + (townHere() + pick(towns - 1)) % towns;
            say("the wheel says town " + std::to_string(town));
            attempt([=] { sugoroku()->setDestId(town); });
        } else if (isAtGoal()) {
            arrive();
        } else {
            for (int throws = 1 + pick(9); throws > 0 && !isAtGoal() && throwDie(); --throws) {}
        }
    }

    bool throwDie() {
        const Way way = oneOf(std::array{Onward, Onward, Onward, ToSlip, ToGoal});
        say(std::array{"goes on", "draws a slip", "reaches the goal"}[way]);
        _ways.resize(thrown());
        _ways.push_back(way);
        return attempt([=, this] {
            game()->setIsPreventingSave(true);
            sugoroku()->decreaseDiceCount();
            sugoroku()->saveStepCount(steps);
            sugoroku()->setCaravanPos({way == ToGoal ? player().dest_id : 0, 0});
            lookAway();
            if (way == ToSlip) drawSlip();
            game()->setIsPreventingSave(false);
            game()->savePlayerData();
        });
    }

    void lookAway() {
        if (chance(0.2)) engine::Driver().background(1);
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
        say("arrives");
        _goals.resize(player().goal_count);
        _goals.push_back(player().dest_id);
        attempt([this] {
            sugoroku()->reachGoal();
            lookAway();
            stories()->arriveAtGoal();
        });
    }

    // What her experience has paid for.
    static int levelOf(const CharaDTO& chara) {
        int level = 1, left = chara.total_trip_exp;
        for (const TripExpEntity& next : allRows<TripExpEntity>())
            if (next.level > 1 && (left -= next.exp) >= 0) level = next.level;
        return level;
    }

    // Of all levels that the travellers have reached.
    static std::vector<int> rewards(TripRewardEntity::Kind kind) {
        std::vector<int> values;
        for (const TripRewardEntity& reward : allRows<TripRewardEntity>())
            if (reward.type == kind && reward.level <= game()->getPlayerCharaInfo(reward.chara_id).trip_level)
                values.push_back(reward.reward_value);
        return values;
    }
    static int sum(const std::vector<int>& values) { return std::accumulate(values.begin(), values.end(), 0); }

    void checkNow() override {
        constexpr int travellers = 6;
        for (const CharaDTO& chara : game()->_playerCharaList) {
            EXPECT_EQ(travellers * chara.total_trip_exp / game()->getSugorokuParam().trip_exp_factor,
                      steps * thrown() - player().curr_steps);
            EXPECT_EQ(chara.trip_level, levelOf(chara));
        }
        const auto slips = std::count(_ways.begin(), _ways.begin() + thrown(), ToSlip);
        // The second town gives twice as many tickets as the first, and so on.
        const auto goals = std::accumulate(_goals.begin(), _goals.begin() + player().goal_count, 0);
        EXPECT_EQ(player().ticket, tickets * (slips + goals) + sum(rewards(TripRewardEntity::Ticket)));
        EXPECT_EQ(player().yen, sum(rewards(TripRewardEntity::Money)));
        for (const auto& [id, poster] : game()->_playerPosterMap.rows())
            EXPECT_EQ(poster.count, std::ranges::count(rewards(TripRewardEntity::Poster), id));
        EXPECT_EQ(game()->_playerPosterMap.rows().size(), rewards(TripRewardEntity::Poster).size());
        for (const PlayerGoalStoryEntity& town : allRows<PlayerGoalStoryEntity>()) {
            const auto visits = std::count(_goals.begin(), _goals.begin() + player().goal_count, town.destination_id);
            EXPECT_EQ(town.reached_phase, std::min<int>(visits, town.max_phase));
        }
    }

    std::vector<Way> _ways;   // of each die that was thrown
    std::vector<int> _goals;  // the towns in which she has arrived
};

}  // namespace

TEST_F(TripLives, EachDieLeadsToWhatItBringsOnce) {
    change<DestinationEntity>("ticket_count = 10 * id, reward_value_great = '10,0,0', reward_value_middle = '10,0,0', "
                              "reward_value_small = '10,0,0'",
                              "1");
    change<TotalCompEntity>("unlock_s_date = '2099/1/1'", "1");  // or gifts would bring some, too
    live();
}
