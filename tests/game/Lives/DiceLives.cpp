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

// A throw takes a die out of the cup, and time brings one after another back until it is full. Gold and silver dice and
// the day's videos fill it too, and are kept when it is full. Only what lies on the board comes on top.
class DiceLives : public Lives {
    static const SugorokuParamEntity& rules() { return game()->getSugorokuParam(); }
    static std::int64_t interval() { return rules().dice_recovery_interval; }
    static int videosOfADay() { return game()->getCommonParam().max_video_count; }

    struct Stock {
        std::int64_t cup = player().dice_count * interval();  // in the seconds that fill it
        int gold = 0, silver = 0, videos = videosOfADay();
        std::int64_t at = getNow(), dayEnd = player().next_video_count_recover_at;

        bool isFull() const { return cup >= rules().dice_max_count * interval(); }
        void fill(std::int64_t seconds, int most = rules().dice_max_count) {
            cup = std::max(cup, std::min(cup + seconds, most * interval()));
            if (isFull()) cup -= cup % interval();
        }
    };
    std::vector<Stock> _stocks;  // after each thing that she did: her steps number them, and are stored with them

    void begin() override { _stocks.assign(player().curr_steps + 1, Stock()); }

    // What she must have by now.
    Stock now() const {
        Stock stock = _stocks.at(player().curr_steps);
        stock.fill(getNow() - std::exchange(stock.at, getNow()));
        const std::int64_t dayEnd = player().next_video_count_recover_at;
        if (std::exchange(stock.dayEnd, dayEnd) < dayEnd) stock.videos = videosOfADay();
        return stock;
    }

    // As the board does each second, and the offer of a video.
    void look() {
        common()->recoverVideoCountIfPossible();
        sugoroku()->updateDiceCountRecoveryTime();
        if (player().dice_count == now().cup / interval()) return;
        engine::shiftDeviceTime(1);  // a die is there in the second after its time
        sugoroku()->updateDiceCountRecoveryTime();
    }

    bool act(const std::string& line, const std::function<void(Stock&)>& action) {
        say(line);
        look();
        const Stock before = now();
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
            stock.cup -= interval();
            if (chance(0.2)) engine::Driver().background(1);
            if (chance(0.3)) {
                sugoroku()->earnDiceAtSquare();
                stock.fill(rowById<DiceSquareEntity>(1)->recovery_count * interval(), rules().dice_earn_max_count);
            }
            game()->setIsPreventingSave(false);
            game()->savePlayerData();
        });
    }

    static void takeGifts(Stock& stock) {
        Transaction together;
        sugoroku()->earnGoldDice(1);
        sugoroku()->earnSilverDice(2);
        game()->savePlayerData();
        together.commit();
        stock.gold += 1;
        stock.silver += 2;
    }

    // Who taps on until it comes sees the ad in its place as well.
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
        if (const int what = pick(8); what < 4) {
            for (int throws = 1 + pick(9); throws > 0 && sugoroku()->canThrowDice() && throwDie(); --throws) {}
        } else if (what == 4) {
            act("gets a gold die and two silver ones", takeGifts);
        } else if (const auto& help = oneOf(helps); now().*help.owned > 0) {
            act("uses " + help.name, [&help](Stock& stock) {
                help.use();
                if (stock.isFull()) return;
                --(stock.*help.owned);
                stock.fill(help.dice * interval());
            });
        }
    }

    void checkNow() override {
        look();
        const Stock stock = now();
        EXPECT_EQ(player().dice_count, stock.cup / interval());
        EXPECT_EQ(sugoroku()->getDice().gold_dice_count, stock.gold);
        EXPECT_EQ(sugoroku()->getDice().silver_dice_count, stock.silver);
        EXPECT_EQ(player().available_video_count, stock.videos);
    }
};

}  // namespace

TEST_F(DiceLives, TheCupFillsByItself) {
    change<SugorokuParamEntity>("dice_recovery_interval = 7200", "1");  // or time would hide what goes wrong
    change<DiceSquareEntity>("recovery_count = 3", "1");
    change<UpdateVideoLimitEntity>("video_limit_count = 5", "1");  // as on other days
    change<TotalCompEntity>("unlock_s_date = '2099/1/1'", "1");    // or gifts would bring some, too
    live();
}
