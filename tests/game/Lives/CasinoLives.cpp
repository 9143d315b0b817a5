#include "DataModel/Casino/FeverTurnDetailEntity.h"
#include "DataModel/Casino/PictureEntity.h"
#include "DataModel/Casino/PictureProbDetailEntity.h"
#include "DataModel/Casino/PlayerCasinoStoryEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Lives.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Shop/GiftBoxService.h"

namespace {

// Tickets buy games, and each game pays what its reels have shown. Games and fevers last until the casino's next term,
// and medals until they have bought something.
class CasinoLives : public Lives {
    static constexpr int feverTurns = 5;
    using Purse = std::map<std::string, std::int64_t>;  // goods go by their letters, as in the gift box

    static PlayerCasinoEntity& casinoPlayer() { return casino()->playerCasino; }
    static int currentTerm() { return casino()->getCurrTermInfoList().back().id; }

    void begin() override {
        player().ticket = 500;
        casinoPlayer().medal_count = 2'000;
        casinoPlayer().ultra_fever_ticket = 5;
        game()->savePlayerData();
        _purses = {stored()};
    }

    // As the next start would find it, apart from what came out of the gift box.
    static Purse stored() {
        const auto row = rowOrBlank<PlayerCasinoEntity>(1);
        Purse purse{{"T", rowOrBlank<PlayerEntity>(1).ticket},
                    {"UFT", row.ultra_fever_ticket},
                    {"games", row.slot_count_left},
                    {"fever", row.fever_turn_left + (row.is_fever_owed ? feverTurns : 0)},
                    {"term", row.casino_ver},
                    {"CH", row.medal_count},
                    {"exchanges", 0},
                    {"things", std::ssize(allRows<PlayerCasinoStoryEntity>())}};
        for (const auto& offer : allRows<PlayerCasinoExchangeItemEntity>()) purse["exchanges"] += offer.exchanged_count;
        for (const PlayerGiftBoxEntity& gift : allRows<PlayerGiftBoxEntity>()) {
            purse["things"] += gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::CasinoExchange);
            if (gift.is_received && purse.contains(gift.type)) purse[gift.type] -= gift.amount;
        }
        return purse;
    }

    // The casino's row has a number that only the slot machine's screen needs. Here it tells how much she has done, and
    // so which purse must have been stored with it.
    bool act(const std::string& line, const std::function<void(Purse&)>& action) {
        say(line);
        int& done = casinoPlayer().slot_count_after_interstital_displayed;
        _purses.resize(done + 1);
        Purse& purse = _purses.emplace_back(_purses.back());
        return attempt([&] {
            ++done;
            action(purse);
        });
    }
    void checkNow() override {
        game()->savePlayerData();
        EXPECT_EQ(stored(), _purses.at(rowOrBlank<PlayerCasinoEntity>(1).slot_count_after_interstital_displayed));
    }

    void play() override {
        if (!casino()->isInCasinoTerm() || !enter()) return;
        for (int things = pick(8); things > 0 && casino()->isInCasinoTerm(); --things)
            if (!goOn()) return;
    }
    bool goOn() {
        constexpr int day = 24 * 3600;
        switch (pick(10)) {
        case 0: return lottery()->isFever() || startUltraFever();
        case 1: return exchange();
        case 2: return !casino()->canShowVideoInCasino() || watchVideo();
        case 3: engine::Driver().background(pick(day)); return true;
        default: return playGame();
        }
    }

    bool enter() {
        return act("enters", [](Purse& purse) {
            casino()->resetCasinoStatusIfNeeded();
            casino()->finishInterruptedGame();
            if (std::exchange(purse["term"], currentTerm()) == currentTerm()) return;
            purse["games"] = casino()->isRotatingSlot();  // that one is still played
            purse["fever"] = 0;
        });
    }

    bool playGame() {
        if (!casino()->isRotatingSlot()) { EXPECT_EQ(lottery()->isFever(), casinoPlayer().fever_turn_left > 0); }
        if (!casino()->isRotatingSlot() && !casino()->startSlot()) return buyGames();
        if (chance(0.1)) return true;  // she leaves the reels turning
        return act("stops the reels", [this](Purse& purse) {
            const int factor = casinoPlayer().is_in_ultra_fever ? 2 : 1;
            for (int reel = 0; reel < 3; ++reel) {
                casino()->stopReel(reel);
                if (chance(0.1)) game()->savePlayerData();  // as when she leaves the app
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
        auto offer = oneOf(casino()->getExchangeItemList());
        return act("wants " + offer.itemName, [&offer](Purse& purse) {
            if (!casino()->exchangeItem(offer)) return;
            purse["CH"] -= offer.exchangeItem.price;
            ++purse["exchanges"], ++purse["things"];
        });
    }
    bool watchVideo() {
        return act("watches a video", [](Purse& purse) {
            casino()->earnVideoTickets();
            purse["T"] += 10;
        });
    }

    std::vector<Purse> _purses;  // after each of the things that she has done
};

}  // namespace

TEST_F(CasinoLives, GamesAndMedalsAreWorthTheirPrice) {
    change<PictureProbDetailEntity>("hit_666 = 10", "1");
    change<FeverTurnDetailEntity>("turn_lower = 5, turn_higher = 5", "1");
    // At weekends another term takes over. On Fridays the casino is closed.
    change<CasinoTermEntity>("unlock_dow = '月,火,水,木'", "id = 3");
    change<CasinoTermEntity>("id = 4, unlock_e_date = '', unlock_dow = '土,日'", "id = 1");
    live();
}
