#include "DataModel/Casino/FeverTurnDetailEntity.h"
#include "DataModel/Casino/PictureEntity.h"
#include "DataModel/Casino/PictureProbDetailEntity.h"
#include "DataModel/Casino/PlayerCasinoStoryEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Lives.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Shop/GiftBoxService.h"

namespace {

// Tickets buy games of the slot machine, and each game pays what its reels show. When the casino closes, the player
// loses paid games and the rest of a fever (games with better odds), but keeps the medals.
class CasinoLives : public Lives {
    static constexpr int feverTurns = 5;
    // By the gift box's codes: "T" are tickets, "CH" medals, "UFT" tickets for an ultra fever.
    using Purse = std::map<std::string, std::int64_t>;

    static PlayerCasinoEntity& casinoPlayer() { return casino()->playerCasino; }
    static int currentTerm() { return casino()->getCurrTermInfoList().back().id; }

    void begin() override {
        player().ticket = 500;
        casinoPlayer().medal_count = 2'000;
        casinoPlayer().ultra_fever_ticket = 5;
        game()->savePlayerData();
        _purses = {readPurse()};
    }

    // The saved purse, without what came from the gift box.
    static Purse readPurse() {
        const auto row = rowOrBlank<PlayerCasinoEntity>(1);
        Purse purse{{"T", rowOrBlank<PlayerEntity>(1).ticket},
                    {"UFT", row.ultra_fever_ticket},
                    {"games", row.slot_count_left},
                    {"fever", row.fever_turn_left + (row.is_fever_owed ? feverTurns : 0)},
                    {"term", row.casino_ver},
                    {"CH", row.medal_count},
                    {"exchanges", 0},
                    {"goods", std::ssize(allRows<PlayerCasinoStoryEntity>())}};
        for (const auto& offer : allRows<PlayerCasinoExchangeItemEntity>()) purse["exchanges"] += offer.exchanged_count;
        for (const PlayerGiftBoxEntity& gift : allRows<PlayerGiftBoxEntity>()) {
            purse["goods"] += gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::CasinoExchange);
            if (gift.is_received && purse.contains(gift.type)) purse[gift.type] -= gift.amount;
        }
        return purse;
    }

    // `action` also changes the purse to what the player must then have. The save counts the actions, in a column that
    // only the slot machine's screen uses: after a kill, this number shows whether the last action was saved, and so
    // which purse to expect.
    bool act(const std::string& line, const std::function<void(Purse&)>& action) {
        log(line);
        int& actions = casinoPlayer().slot_count_after_interstital_displayed;
        _purses.resize(actions + 1);
        Purse& purse = _purses.emplace_back(_purses.back());
        return attempt([&] {
            ++actions;
            action(purse);
        });
    }
    void checkAlways() override {
        game()->savePlayerData();
        const int actions = rowOrBlank<PlayerCasinoEntity>(1).slot_count_after_interstital_displayed;
        EXPECT_EQ(readPurse(), _purses.at(actions));
    }

    void play() override {
        if (!casino()->isInCasinoTerm() || !enter()) return;
        for (int actions = randomBelow(8); actions > 0 && casino()->isInCasinoTerm(); --actions)
            if (!doSomething()) return;
    }
    // False: the game was killed or could not save.
    bool doSomething() {
        constexpr int day = 24 * 3600;
        switch (randomBelow(10)) {
        case 0: return lottery()->isFever() || startUltraFever();
        case 1: return exchange();
        case 2: return !casino()->canShowVideoInCasino() || watchVideo();
        case 3: engine::Driver().sendToBackground(randomBelow(day)); return true;
        default: return playGame();
        }
    }

    bool enter() {
        return act("enters", [](Purse& purse) {
            casino()->resetCasinoStatusIfNeeded();
            casino()->endInterruptedGame();
            const bool isNewTerm = purse["term"] != currentTerm();
            if (!isNewTerm) return;
            purse["term"] = currentTerm();
            purse["games"] = casino()->isAnyReelRotating();  // a game that has begun is played to its end
            purse["fever"] = 0;
        });
    }

    bool playGame() {
        if (!casino()->isAnyReelRotating()) {
            EXPECT_EQ(lottery()->isFever(), casinoPlayer().fever_turn_left > 0);
            const bool hasStarted = casino()->startSlot();
            if (!hasStarted) return buyGames();
        }
        const bool leavesReelsTurning = chance(0.1);
        if (leavesReelsTurning) return true;
        return act("stops the reels", [this](Purse& purse) {
            const int factor = casinoPlayer().is_in_ultra_fever ? 2 : 1;
            for (int reel = 0; reel < 3; ++reel) {
                casino()->stopReel(reel);
                if (chance(0.1)) game()->savePlayerData();  // as when the player leaves the app
            }
            const auto& [left, middle, right] = casino()->getReelInfoList();
            const bool isLine = left.picture == middle.picture && middle.picture == right.picture;
            const int prize = rowOrBlank<PictureEntity>(1 + static_cast<int>(left.picture)).medal_count;
            --purse["games"];
            if (isLine) purse["CH"] = std::max<std::int64_t>(purse["CH"] + factor * prize, 0);
            if (purse["fever"] > 0) --purse["fever"];
            if (isLine && left.picture == PicType::Triple6) purse["fever"] += feverTurns;
        });
    }
    bool buyGames() {
        return act("buys games", [](Purse& purse) {
            if (!casino()->fillSlotCountByTicket()) return;
            purse["T"] -= 10;
            purse["games"] += 30;
            purse["term"] = currentTerm();
        });
    }
    bool startUltraFever() {
        return act("starts an ultra fever", [](Purse& purse) {
            if (!casino()->startUltraFever()) return;
            --purse["UFT"];
            purse["fever"] += feverTurns;
            purse["term"] = currentTerm();
        });
    }
    bool exchange() {
        auto offer = randomOf(casino()->getExchangeItemList());
        return act("wants " + offer.itemName, [&offer](Purse& purse) {
            if (!casino()->exchangeItem(offer)) return;
            purse["CH"] -= offer.exchangeItem.price;
            ++purse["exchanges"];
            ++purse["goods"];
        });
    }
    bool watchVideo() {
        return act("watches a video", [](Purse& purse) {
            casino()->grantTicketsForVideo();
            purse["T"] += 10;
        });
    }

    std::vector<Purse> _purses;  // what the player must have after each action
};

}  // namespace

TEST_F(CasinoLives, GamesAndMedalsAreWorthTheirPrice) {
    changeRows<PictureProbDetailEntity>("hit_666 = 10", "1");
    changeRows<FeverTurnDetailEntity>("turn_lower = 5, turn_higher = 5", "1");
    // One term is from Monday to Thursday, another at the weekend. On Fridays the casino is closed.
    changeRows<CasinoTermEntity>("unlock_dow = '月,火,水,木'", "id = 3");
    changeRows<CasinoTermEntity>("id = 4, unlock_e_date = '', unlock_dow = '土,日'", "id = 1");
    playLives();
}
