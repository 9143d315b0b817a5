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

// The items won in an event stay until it opens again, even if the master data changes its days. Each opening brings
// each reward once, for enough items. Doll tickets, which buy an event's prizes, never expire, and can be spent
// whenever their event is closed.
class EventLives : public Lives {
    enum Event { Weekly = 1, Past = 3, New = 4 };
    static constexpr std::array all{Weekly, Past, New};
    static constexpr int day = 24 * 3600;
    // The items that each square brings. `wonItems` includes the event's factor and the wallpaper's bonus.
    static constexpr int offeredItems = 10, wonItems = 55;

    // ---- The publisher changes the days of the weekly event and of the new one ----

    void begin() override {
        changeDays();
        changeMasterData();
    }
    void changeDays() {
        const auto dateIn = [](int days) {
            const std::string date = std::to_string(getDay(getNow() + days * day));
            return "'" + date.substr(0, 4) + "/" + date.substr(4, 2) + "/" + date.substr(6) + "'";
        };
        const int first = randomBelow(4), last = first + randomBelow(6);
        _weekly = "unlock_s_date = " + (chance(0.3) ? dateIn(randomBelow(10)) : "''") +
                  ", unlock_e_date = " + (chance(0.5) ? dateIn(first - 1) : "''");
        _new = "unlock_dow = '', unlock_s_date = " + dateIn(first) + ", unlock_e_date = " + dateIn(last);
        log("the weekly event gets " + _weekly + ", the new one " + _new);
    }
    void changeMasterData() override {
        changeRows<EventBaseEntity>(_weekly, "id = 1");
        changeRows<EventBaseEntity>(_new, "id = 4");
    }
    std::string _weekly = "unlock_s_date = ''", _new = _weekly;  // SQL that sets the days of the two events

    // ---- The player ----

    static GiftBoxService* box() { return game()->getGiftBoxSvc(); }
    static PlayerEventEntity progress(int event) {
        const PlayerEventEntity* progress = events()->getPlayerEventInfo(event);
        return progress ? *progress : PlayerEventEntity();
    }

    void play() override {
        const int choice = randomBelow(10);
        const auto exchange = events()->getEventInfoOnExchange();
        if (choice == 0) {
            changeDays();
        } else if (choice == 1) {
            addGift(GoodsCode::eventItem, randomOf(all));
        } else if (choice == 2) {
            addGift(GoodsCode::dollTicket, randomOf(std::array{Weekly, Past}));  // only these events give doll tickets
        } else if (choice == 3) {
            attempt([] { box()->receiveAllItem(box()->getGiftDTOList(), 0); });
        } else if (choice == 4 && !exchange.empty()) {
            attempt([&] { buyDoll(randomOf(exchange).id); });
        } else {
            travel(events()->getOpenEventId());
        }
    }

    void addGift(std::string_view kind, int event) {
        log("gets " + std::string(kind) + " of event " + std::to_string(event));
        attempt([=] { box()->addGift(tamberlink::GCoinID::EventReward, {std::string(kind), 30}, "", event); });
    }

    void buyDoll(int event) {
        const int items = progress(event).item_count;
        events()->cachePlayerEventInfo(event);
        if (!events()->isRunning(event)) { EXPECT_EQ(progress(event).item_count, items); }
        events()->recoverDollTicketIfNeeded(event);
        const EventExchangeItemDTO doll = randomOf(events()->getEventExchangeFurnitureList(event));
        if (events()->dolls.buyDoll(doll, DollExchange::DollSize(randomBelow(2)))) log("buys " + doll.furniture_title);
    }

    void travel(int event) {
        const bool isTested = std::ranges::count(all, event) > 0;
        if (!isTested || events()->isEventMaintenance(event)) return;
        const bool hasEntered = attempt([=] {
            events()->initPlayerEventCharaList();
            events()->cachePlayerEventInfo(event);
            sugoroku()->enterBoard(event);
        });
        const int turns = randomBelow(6);
        if (!hasEntered) return;
        for (int turn = 0; turn < turns; ++turn) {
            if (!events()->isEventMapOpen(event) || !events()->isPlaying(event)) return;
            if (!attempt([&] { playTurn(event); })) return;
        }
    }

    // Walks to a square that brings event items. The player may leave the phone alone until the event has closed. If
    // events are in maintenance then, the turn is undone.
    void playTurn(int event) {
        game()->setIsPreventingSave(true);
        const std::string square = randomOf(std::array{"lap", "video", "find"});
        sugoroku()->offerItemsForVideo(event, offeredItems);
        engine::shiftDeviceTime(randomBelow(chance(0.2) ? 2 * day : 60));
        if (square == "lap") {
            events()->addRound(event);
            sugoroku()->grantRoundReward(event);
        }
        if (square == "video") sugoroku()->grantItemsForVideo();
        if (square == "find") sugoroku()->grantRandomEventItems(event);
        if (events()->isEventMaintenance(event))
            events()->reloadProgress(event);
        else
            recordWin(square, event);
        game()->setIsPreventingSave(false);
        game()->savePlayerData();
    }

    // Recorded as a gift that the player has taken, and stored together with the items: after a kill, the save has both
    // or neither.
    void recordWin(const std::string& square, int event) {
        log("a " + square + " in event " + std::to_string(event));
        box()->addGift(tamberlink::GCoinID::None, {std::string(GoodsCode::eventItem), wonItems}, square, event);
        PlayerGiftBoxEntity& gift = game()->_playerGiftBoxList.back();
        gift.is_received = true;
        gift.received_at = getNow();
        game()->savePlayerGiftBoxData();
    }

    // ---- The promise ----

    void checkAlways() override {
        for (int event : all) {
            SCOPED_TRACE("event " + std::to_string(event));
            std::map<int, int> items, laps;  // by openingAt()
            int tickets = 0;
            for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) {
                if (gift.param_1 != event || !gift.is_received) continue;
                const int opening = openingAt(gift.received_at, event);
                if (gift.type == GoodsCode::eventItem) items[opening] += gift.amount;
                // Tickets that compensate for something have a code with the same ending.
                if (gift.type.ends_with(GoodsCode::dollTicket)) tickets += gift.amount;
                laps[opening] += gift.message == "lap";
            }
            for (const EventExchangeItemDTO& doll : events()->getEventExchangeFurnitureList(event))
                tickets -= rooms()->getTotalCount(doll.furnitureL) * doll.furniture_L_ticket +
                           rooms()->getTotalCount(doll.furnitureS) * doll.furniture_S_ticket;
            const PlayerEventEntity current = progress(event);
            EXPECT_EQ(current.item_count, items[current.opened_on]);
            EXPECT_EQ(current.round_count, laps[current.opened_on]);
            EXPECT_EQ(current.doll_ticket_count, tickets);
            if (tickets > 0 && !events()->isRunning(event)) {
                EXPECT_EQ(std::ranges::count(events()->getEventInfoOnExchange(), event, &EventBaseEntity::id), 1);
            }
            checkRewards(event, items);
        }
    }

    // The opening's first day, a Saturday; 0 for events that open only once.
    static int openingAt(std::int64_t time, int event) {
        const int daysSinceSaturday = (PWUtils::TimeUtil::jstTime(time).tm_wday + 1) % 7;
        return event == Weekly ? getDay(time - daysSinceSaturday * day) : 0;
    }

    static void checkRewards(int event, const std::map<int, int>& items) {
        for (const EventItemRewardDTO& dto : events()->getEventItemRewardList(event)) {
            const EventItemRewardEntity& reward = dto.reward;
            if (reward.item_type == GoodsCode::story) continue;  // stories do not come by the gift box
            const auto received =
                std::ranges::count(game()->_playerGiftBoxList, reward.id, &PlayerGiftBoxEntity::event_item_reward_id);
            const auto openingsWithEnoughItems =
                std::ranges::count_if(items, [&](auto& won) { return won.second >= reward.reward_score; });
            EXPECT_EQ(received, openingsWithEnoughItems) << "reward " << reward.id;
        }
    }
};

}  // namespace

TEST_F(EventLives, EventItemsStayUntilTheEventOpensAgain) {
    // All squares bring the same number of items. The room's wallpaper adds 10 %.
    changeRows<EventBaseEntity>("item_count_factor = 5, round_reward_factor = 10, round_count_limit = 1", "1");
    changeRows<EventSquareEntity>("earnings = 10", "1");
    changeRows<EventFurnitureEntity>("type = 1, item_id = 1, factor = 0.1, unlock_dow = ''", "id = 1");
    playLives();
}
