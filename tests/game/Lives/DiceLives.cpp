#include "DataModel/Board/DiceSquareEntity.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/UpdateVideoLimitEntity.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "GameEvents.h"
#include "Lives.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/AdService.h"
#include "Utils/TimeUtil.h"

using PWUtils::TimeUtil::getNow;

namespace {

// Each throw costs a die, and dice recover one by one up to the maximum. Gold dice, silver dice and the day's videos
// bring dice, too, and are not used up when there is no room. Only squares of the board can exceed the maximum.
class DiceLives : public Lives {
    static const SugorokuParamEntity& rules() { return game()->getSugorokuParam(); }
    static std::int64_t interval() { return rules().dice_recovery_interval; }  // in seconds
    static int videosOfADay() { return game()->getCommonParam().max_video_count; }

    struct Stock {
        // The number of dice, times the seconds in which one die recovers. So this can include a part of the next die.
        std::int64_t dice = player().dice_count * interval();
        int gold = 0, silver = 0, videos = videosOfADay();
        std::int64_t at = getNow(), dayEnd = player().next_video_count_recover_at;

        bool isFull() const { return dice >= rules().dice_max_count * interval(); }
        void addDice(std::int64_t seconds, int maximum = rules().dice_max_count) {
            dice = std::max(dice, std::min(dice + seconds, maximum * interval()));
            if (isFull()) dice -= dice % interval();  // a full stock has no part of a next die
        }
    };
    // What the player must have, by the number of actions so far. The save has this number as the party's steps, and so
    // tells after a kill how many actions were saved.
    std::vector<Stock> _stocks;

    void begin() override { _stocks.assign(player().curr_steps + 1, Stock()); }

    Stock expectedStock() const {
        Stock stock = _stocks.at(player().curr_steps);
        stock.addDice(getNow() - stock.at);
        stock.at = getNow();
        const std::int64_t dayEnd = player().next_video_count_recover_at;
        const bool isNewDay = stock.dayEnd < dayEnd;
        if (isNewDay) stock.videos = videosOfADay();
        stock.dayEnd = dayEnd;
        return stock;
    }

    // Does what the board does each second.
    void recover() {
        common()->recoverVideoCountIfPossible();
        sugoroku()->updateDiceCountRecoveryTime();
        if (player().dice_count == expectedStock().dice / interval()) return;
        engine::shiftDeviceTime(1);  // in the second in which a die recovers, the game still counts it as missing
        sugoroku()->updateDiceCountRecoveryTime();
    }

    // `action` also changes the expected stock.
    bool act(const std::string& line, const std::function<void(Stock&)>& action) {
        log(line);
        recover();
        const Stock before = expectedStock();
        _stocks.resize(player().curr_steps + 1);
        _stocks.push_back(before);
        return attempt([&] {
            sugoroku()->saveStepCount(1);
            action(_stocks.back());
        });
    }

    bool throwDie() {
        return act("throws", [this](Stock& stock) {
            game()->setIsPreventingSave(true);
            sugoroku()->decreaseDiceCount();
            stock.dice -= interval();
            if (chance(0.2)) engine::Driver().sendToBackground(1);
            const bool reachesDiceSquare = chance(0.3);
            if (reachesDiceSquare) {
                sugoroku()->grantRandomDice();
                stock.addDice(rowById<DiceSquareEntity>(1)->recovery_count * interval(), rules().dice_earn_max_count);
            }
            game()->setIsPreventingSave(false);
            game()->savePlayerData();
        });
    }

    static void takeGifts(Stock& stock) {
        Transaction transaction;
        sugoroku()->earnGoldDice(1);
        sugoroku()->earnSilverDice(2);
        game()->savePlayerData();
        transaction.commit();
        stock.gold += 1;
        stock.silver += 2;
    }

    // Who keeps tapping may see another ad besides the video. Both report their end, but the dice come only once.
    static void watchVideo() {
        game()->getAdSvc()->playVideoAd(AdService::VideoRewardType::DiceRecovery);
        for (auto end : {GameEvent::adstirVideoOnReward, GameEvent::fullScreenInterstitialClosed}) dispatchEvent(end);
    }

    void play() override {
        const struct {
            std::string name;
            int Stock::* owned;
            int dice;
            std::function<void()> use;
        } helps[]{
            {"a gold die", &Stock::gold, rules().dice_max_count, [] { sugoroku()->useGoldDice(); }},
            {"a silver die", &Stock::silver, rules().silver_dice_recovery_count, [] { sugoroku()->useSilverDice(1); }},
            {"a video", &Stock::videos, game()->getCommonParam().recover_video_count, watchVideo},
        };
        const int choice = randomBelow(8);
        if (choice < 4) {
            for (int throws = 1 + randomBelow(9); throws > 0 && sugoroku()->canThrowDice(); --throws)
                if (!throwDie()) return;
        } else if (choice == 4) {
            act("gets a gold die and two silver ones", takeGifts);
        } else {
            const auto& help = randomOf(helps);
            if (expectedStock().*help.owned <= 0) return;
            act("uses " + help.name, [&help](Stock& stock) {
                help.use();
                if (stock.isFull()) return;  // then the item must not be used up
                --(stock.*help.owned);
                stock.addDice(help.dice * interval());
            });
        }
    }

    void checkAlways() override {
        recover();
        const Stock stock = expectedStock();
        EXPECT_EQ(player().dice_count, stock.dice / interval());
        EXPECT_EQ(sugoroku()->getDice().gold_dice_count, stock.gold);
        EXPECT_EQ(sugoroku()->getDice().silver_dice_count, stock.silver);
        EXPECT_EQ(player().available_video_count, stock.videos);
    }
};

}  // namespace

TEST_F(DiceLives, DiceRecoverAndNoneIsLostOrCountedTwice) {
    changeRows<SugorokuParamEntity>("dice_recovery_interval = 7200", "1");  // quick recovery would hide a lost die
    changeRows<DiceSquareEntity>("recovery_count = 3", "1");
    changeRows<UpdateVideoLimitEntity>("video_limit_count = 5", "1");  // the same number on each day
    changeRows<TotalCompEntity>("unlock_s_date = '2099/1/1'", "1");    // no gifts: the test expects no dice from them
    playLives();
}
