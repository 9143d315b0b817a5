#include "DataModel/Event/EventFurnitureEntity.h"
#include "DataModel/Event/EventSquareEntity.h"
#include "Lives.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/MasterUtil.h"
#include "Utils/TimeUtil.h"
#include <map>

using PWUtils::MasterUtil::getDay;
using PWUtils::TimeUtil::getNow;

namespace {

// What is won in an event is the player's until the event comes again by itself, whatever becomes of its days. Each
// reward comes when its number of items is reached, once in each opening. Doll tickets stay until they are spent, which
// they can be whenever their event rests.
class EventLives : public Lives {
    enum Event { Weekly = 1, Past = 3, New = 4 };
    static constexpr std::array all{Weekly, Past, New};
    static constexpr int day = 24 * 3600, base = 10, won = 55;  // event items

    // ---- The planners put the weekly event off, or let it make way for a new one, whose days change, too ----

    void begin() override {
        changeDays();
        fetchTables();
    }
    void changeDays() {
        const auto dateIn = [](int days) {
            const std::string date = std::to_string(getDay(getNow() + days * day));
            return "'" + date.substr(0, 4) + "/" + date.substr(4, 2) + "/" + date.substr(6) + "'";
        };
        const int first = pick(4), last = first + pick(6);
        _weekly = "unlock_s_date = " + (chance(0.3) ? dateIn(pick(10)) : "''") +
                  ", unlock_e_date = " + (chance(0.5) ? dateIn(first - 1) : "''");
        _new = "unlock_dow = '', unlock_s_date = " + dateIn(first) + ", unlock_e_date = " + dateIn(last);
        say("the weekly event gets " + _weekly + ", the new one " + _new);
    }
    void fetchTables() override {
        change<EventBaseEntity>(_weekly, "id = 1");
        change<EventBaseEntity>(_new, "id = 4");
    }
    std::string _weekly = "unlock_s_date = ''", _new = _weekly;

    // ---- The player ----

    static GiftBoxService* box() { return game()->getGiftBoxSvc(); }
    static PlayerEventEntity progress(int event) {
        const PlayerEventEntity* progress = events()->getPlayerEventInfo(event);
        return progress ? *progress : PlayerEventEntity();
    }

    void play() override {
        const int what = pick(10);
        const auto exchange = events()->getEventInfoOnExchange();
        if (what == 0) return changeDays();
        if (what == 1) return give(GoodsCode::eventItem, oneOf(all));
        if (what == 2) return give(GoodsCode::dollTicket, oneOf(std::array{Weekly, Past}));  // these have a ranking
        if (what == 3) return void(attempt([] { box()->receiveAllItem(box()->getGiftDTOList(), 0); }));
        if (what == 4 && !exchange.empty()) return void(attempt([&] { buy(oneOf(exchange).id); }));
        travel(events()->getOpenEventId());
    }

    void give(std::string_view kind, int event) {
        say("gets " + std::string(kind) + " of event " + std::to_string(event));
        attempt([=] { box()->addGift(tamberlink::GCoinID::EventReward, {std::string(kind), 30}, "", event); });
    }

    void buy(int event) {
        const int items = progress(event).item_count;
        events()->cachePlayerEventInfo(event);
        if (!events()->isRunning(event)) { EXPECT_EQ(progress(event).item_count, items); }
        events()->recoverDollTicketIfNeeded(event);
        const EventExchangeItemDTO doll = oneOf(events()->getEventExchangeFurnitureList(event));
        if (events()->dolls.exchangeDoll(doll, DollExchange::DollSize(pick(2)))) say("buys " + doll.furniture_title);
    }

    void travel(int event) {
        if (std::ranges::count(all, event) == 0 || events()->isEventMaintenance(event)) return;
        bool goesOn = attempt([=] {
            events()->initPlayerEventCharaList();
            events()->cachePlayerEventInfo(event);
            sugoroku()->enterBoard(event);
        });
        for (int turns = pick(6); goesOn && turns > 0; --turns)
            goesOn = events()->isEventMapOpen(event) && events()->isPlaying(event) && attempt([&] { takeTurn(event); });
    }

    // She may put the phone away on the way, until the event is over. Nothing is stored before the party stops, and
    // nothing at all when a maintenance has begun.
    void takeTurn(int event) {
        game()->setIsPreventingSave(true);
        const std::string square = oneOf(std::array{"lap", "video", "find"});
        sugoroku()->offerVideoItems(event, base);
        engine::shiftDeviceTime(pick(chance(0.2) ? 2 * day : 60));
        if (square == "lap") events()->countRound(event), sugoroku()->earnRoundReward(event);
        if (square == "video") sugoroku()->earnVideoItems();
        if (square == "find") sugoroku()->earnEventFind(event);
        if (events()->isEventMaintenance(event))
            events()->reloadProgress(event);
        else
            note(square, event);
        game()->setIsPreventingSave(false);
        game()->savePlayerData();
    }

    // Notes what was won in the save itself, as a received gift, so that a game that is killed loses both together.
    void note(const std::string& square, int event) {
        say("a " + square + " in event " + std::to_string(event));
        box()->addGift(tamberlink::GCoinID::None, {std::string(GoodsCode::eventItem), won}, square, event);
        PlayerGiftBoxEntity& gift = game()->_playerGiftBoxList.back();
        gift.is_received = true;
        gift.received_at = getNow();
        game()->savePlayerGiftBoxData();
    }

    // ---- The promise ----

    void checkNow() override {
        for (int event : all) {
            SCOPED_TRACE("event " + std::to_string(event));
            std::map<int, int> items, laps;  // by opening
            int tickets = 0;
            for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) {
                if (gift.param_1 != event || !gift.is_received) continue;
                const int opening = openingAt(gift.received_at, event);
                if (gift.type == GoodsCode::eventItem) items[opening] += gift.amount;
                if (gift.type.ends_with(GoodsCode::dollTicket)) tickets += gift.amount;  // also as compensation
                laps[opening] += gift.message == "lap";
            }
            for (const EventExchangeItemDTO& doll : events()->getEventExchangeFurnitureList(event))
                tickets -= rooms()->getTotalCount(doll.furnitureL) * doll.furniture_L_ticket +
                           rooms()->getTotalCount(doll.furnitureS) * doll.furniture_S_ticket;
            const PlayerEventEntity present = progress(event);
            EXPECT_EQ(present.item_count, items[present.opened_on]);
            EXPECT_EQ(present.round_count, laps[present.opened_on]);
            EXPECT_EQ(present.doll_ticket_count, tickets);
            if (tickets > 0 && !events()->isRunning(event)) {
                EXPECT_EQ(std::ranges::count(events()->getEventInfoOnExchange(), event, &EventBaseEntity::id), 1);
            }
            checkRewards(event, items);
        }
    }

    // The first day of the weekly one. The others have a single opening.
    static int openingAt(std::int64_t time, int event) {
        const int daysSinceSaturday = (PWUtils::TimeUtil::jstTime(time).tm_wday + 1) % 7;
        return event == Weekly ? getDay(time - daysSinceSaturday * day) : 0;
    }

    static void checkRewards(int event, const std::map<int, int>& items) {
        for (const EventItemRewardDTO& dto : events()->getEventItemRewardList(event)) {
            const EventItemRewardEntity& reward = dto.reward;
            if (reward.item_type == GoodsCode::story) continue;  // which does not come by the gift box
            EXPECT_EQ(
                std::ranges::count(game()->_playerGiftBoxList, reward.id, &PlayerGiftBoxEntity::event_item_reward_id),
                std::ranges::count_if(items, [&](auto& won) { return won.second >= reward.reward_score; }))
                << "reward " << reward.id;
        }
    }
};

}  // namespace

TEST_F(EventLives, WhatIsWonStaysUntilTheEventComesAgain) {
    // Each square brings as much, and the wallpaper a tenth more.
    change<EventBaseEntity>("item_count_factor = 5, round_reward_factor = 10, round_count_limit = 1", "1");
    change<EventSquareEntity>("earnings = 10", "1");
    change<EventFurnitureEntity>("type = 1, item_id = 1, factor = 0.1, unlock_dow = ''", "id = 1");
    live();
}
