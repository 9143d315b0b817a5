#include "Service/Event/DollExchange.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/ReceiptInfoEntity.h"
#include "DataModel/Game/PlayerActionLogEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/Balance.h"
#include "Service/Shop/ShopService.h"
#include "Utils/MasterUtil.h"
#include "Utils/TimeUtil.h"
#include "Utils/ZutaUtils.h"
#include "engine/base/Events.h"
#include <algorithm>

// ---- Offers ----

// Also true for a final rank that will earn tickets.
static bool hasWonTickets(int eventId) {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    if (!progress) return false;
    const bool isRankFinal = !events()->wasPostponedAfterVisit(eventId);
    return progress->doll_ticket_count > 0 || (progress->item_count > 0 && isRankFinal);
}

// Open at once, on all days of the week.
static ExchangePeriod withoutStart(ExchangePeriod period) {
    period.unlock_dow = period.unlock_s_date = period.unlock_s_time = "";
    return period;
}

static ExchangePeriod closingAtStartOf(const EventBaseEntity& event, ExchangePeriod period) {
    period.unlock_e_date = event.unlock_s_date;
    period.unlock_e_time = event.unlock_s_time.empty() ? "0:00" : event.unlock_s_time;
    return period;
}

// After an event, its doll exchange is open on all days of the week. It opens at the event's end, unless the master
// data has another start for it.
static ExchangePeriod openingAtEndOf(const EventBaseEntity& event, ExchangePeriod period) {
    period.unlock_dow = "";
    // The master data may just repeat the event's first day. Nobody has tickets on that day, so the exchange then opens
    // at the event's end, too.
    const bool hasOwnStart = !period.unlock_s_date.empty() && period.unlock_s_date != event.unlock_s_date;
    if (hasOwnStart) return period;
    period.unlock_s_date = event.unlock_e_date;
    period.unlock_s_time = event.unlock_e_time.empty() ? "23:59:59" : event.unlock_e_time;
    return period;
}

// When the player can exchange an event's doll tickets. `period` is what the master data says about this. It holds
// during the event, but changes before and after:
//
//     Before the event:  open now, if the player has tickets from last time, but at most until the event starts.
//     After the event:   open from the event's end on.
static ExchangePeriod getPeriodForPlayer(const ExchangePeriod& period) {
    const EventBaseEntity event = events()->getEventInfo(period.eventId());
    const std::int64_t now = PWUtils::TimeUtil::getNow(), start = PWUtils::MasterUtil::getStart(now, event);
    if (now < start && hasWonTickets(period.eventId())) {
        const ExchangePeriod openPeriod = withoutStart(period);  // open now, until the end in the master data
        // That end only counts if it comes before the event. Otherwise, the exchange closes when the event starts.
        const bool closesBeforeStart = PWUtils::MasterUtil::isOver(start, openPeriod);
        return closesBeforeStart ? openPeriod : closingAtStartOf(event, openPeriod);
    }
    if (PWUtils::MasterUtil::isOver(now, event)) return openingAtEndOf(event, period);
    // An event on each weekend is never over: the master data opens its exchange on the days between.
    return period;
}

// Lists the exchanges for doll tickets that are open now. The master data has a period for each, but this also depends
// on the player: with tickets from last time, they can use an exchange before its event opens again.
std::vector<ExchangePeriod> DollExchange::getOpenExchangePeriods() const {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    std::vector<ExchangePeriod> openPeriods;
    for (const ExchangePeriod& row : allRows<ExchangePeriod>()) {
        const ExchangePeriod period = getPeriodForPlayer(row);
        if (game()->isUnlockedCommon(period, now)) openPeriods.push_back(period);
    }
    return openPeriods;
}

// The events on the screen of the doll exchange: those whose own exchange is open now, and those that the master data
// also wants there (show_on_exchange).
std::vector<EventBaseEntity> DollExchange::getEventInfoOnExchange() const {
    const std::vector<ExchangePeriod> openPeriods = getOpenExchangePeriods();
    if (openPeriods.empty()) return {};  // nothing can be exchanged now, so the screen lists no events
    auto events = rowsWhere<EventBaseEntity>([&openPeriods](const EventBaseEntity& event) {
        const bool isExchangeOpen = std::ranges::count(openPeriods, event.id, &ExchangePeriod::eventId) > 0;
        return event.show_on_exchange || isExchangeOpen;
    });
    std::reverse(events.begin(), events.end());  // the player sees the latest event first
    return events;
}

std::optional<ExchangePeriod> DollExchange::getExchangePeriod(int eventId) const {
    const auto period = rowById<ExchangePeriod>(eventId);
    return period ? std::optional(getPeriodForPlayer(*period)) : std::nullopt;
}

std::string DollExchange::getDollExchangeLimitTerm(int eventId) const {
    const auto period = getExchangePeriod(eventId);
    if (!period || period->unlock_e_date.empty()) return "";
    return PWUtils::MasterUtil::formatDate(period->unlock_e_date) + " " + period->unlock_e_time;
}

// Counted from 1970. A "*" in the date, as in "*/12/28", stands for this year or month.
static std::int64_t dayNumberOf(const std::string& date) {
    std::tm day{};
    PWUtils::MasterUtil::parseTime(day, PWUtils::MasterUtil::formatDate(date), /*clock=*/"");
    constexpr int secondsPerDay = 24 * 60 * 60;
    return PWUtils::TimeUtil::timeUTC(day) / secondsPerDay;
}

// The event's page shows for how many days after the event its doll tickets can be exchanged.
std::optional<std::int64_t> DollExchange::getExchangeDaysAfterEvent(int eventId) const {
    const auto period = getExchangePeriod(eventId);
    const EventBaseEntity event = events()->getEventInfo(eventId);
    // If the exchange or the event has no last day, the days between them cannot be counted.
    if (!period || period->unlock_e_date.empty() || event.unlock_e_date.empty()) return std::nullopt;
    const std::int64_t lastExchangeDay = dayNumberOf(period->unlock_e_date);
    const std::int64_t lastEventDay = dayNumberOf(event.unlock_e_date);
    // If the exchange ends before the event does, it is for the tickets that the player won when the event was open
    // last time. How long the next exchange will be open is not known yet.
    if (lastExchangeDay < lastEventDay) return std::nullopt;
    return lastExchangeDay - lastEventDay;
}

static std::vector<EventExchangeItemEntity> getOffers(int eventId, std::string_view itemType) {
    return rowsWhere<EventExchangeItemEntity>(
        [=](auto& offer) { return offer.event_id == eventId && offer.item_type == itemType; });
}

// For clothes, this column has their id.
static int clothesIdOf(const EventExchangeItemEntity& offer) { return offer.furniture_L_id; }

// These clothes cost doll tickets, which the player wins by a rank in the event's ranking.
std::vector<EventExchangeClothesDTO> DollExchange::getEventExchangeClothesList(int eventId) const {
    std::vector<EventExchangeClothesDTO> list;
    for (const EventExchangeItemEntity& offer : getOffers(eventId, GoodsCode::clothes)) {
        const auto clothes = rowById<ClothesEntity>(clothesIdOf(offer));
        if (clothes && game()->isUnlockedAppVer(*clothes)) list.push_back({offer, *clothes});
    }
    return list;
}

// The dolls that the player can buy with an event's tickets. A doll is furniture, and there are two sizes of each.
std::vector<EventExchangeItemDTO> DollExchange::getEventExchangeFurnitureList(int eventId) const {
    auto getDoll = [](int id) { return ZutaUtils::DataUtil::getBonusItem({std::string(GoodsCode::furniture), id}); };
    std::vector<EventExchangeItemDTO> list;
    for (const EventExchangeItemEntity& offer : getOffers(eventId, GoodsCode::furniture)) {
        const MakeOverItemDTO largeDoll = getDoll(offer.furniture_L_id), smallDoll = getDoll(offer.furniture_S_id);
        // False for a doll that only a newer version of the app has.
        const bool areKnown = largeDoll.furniture.id != 0 && smallDoll.furniture.id != 0;
        if (areKnown) list.push_back({offer, largeDoll, smallDoll});
    }
    return list;
}

// ---- Buying with tickets ----

// The player pays with the event's doll tickets, and `give` has to grant the item. `itemName`: for the analytics.
template <class Give> bool DollExchange::buy(int eventId, int price, const std::string& itemName, Give give) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    if (progress.doll_ticket_count < price) return false;
    changeBalance(progress.doll_ticket_count, -price);
    progress.has_spent_doll_tickets = true;
    Transaction transaction;
    give();
    events()->savePlayerEventInfo();
    transaction.commit();
    CommonService::sendEvent("eventExchangeItem-" + std::to_string(eventId), itemName);
    return true;
}

bool DollExchange::buyClothes(const EventExchangeClothesDTO& offer) {
    const int clothesId = clothesIdOf(offer);
    if (game()->_playerClothesMap.has(clothesId)) return false;
    return buy(offer.event_id, offer.furniture_L_ticket, "clothes-" + std::to_string(clothesId),
               [clothesId] { game()->addPlayerClothes({clothesId}, /*isNew=*/true); });
}

bool DollExchange::buyDoll(const EventExchangeItemDTO& offer, DollSize size) {
    const bool isLarge = size == DollSize::Large;
    const int dollId = isLarge ? offer.furniture_L_id : offer.furniture_S_id;
    const int price = isLarge ? offer.furniture_L_ticket : offer.furniture_S_ticket;
    return buy(offer.event_id, price, "doll-" + std::to_string(dollId),
               [dollId] { shop()->earn(MakeOverItemType::Furniture, dollId); });
}

// ---- Tickets from the gift box ----

// Called when the player takes doll tickets from the gift box.
void DollExchange::addDollTickets(int eventId, int tickets, int replacements) {
    events()->cachePlayerEventInfo(eventId);  // creates the progress if the player has never visited the event
    PlayerEventEntity& progress = events()->getProgress(eventId);
    // The log is for the support team, in case the player misses tickets later. The two ids in this entry are usually
    // the same. But if progress.event_id is 0, the event's progress could not be created, and the tickets are lost.
    CommonService::addActionLog(PlayerActionLogEntity::DollTicketsReceived, eventId, progress.event_id);
    changeBalance(progress.doll_ticket_count, tickets);
    progress.compensation_doll_ticket_count += replacements;  // only counts how many of `tickets` replace lost ones
    events()->savePlayerEventInfo();
    const bool isHeldBack = game()->getIsPreventingSave();  // true: only stored at the end of the turn on the board
    CommonService::addActionLog(PlayerActionLogEntity::DollTicketsSaved, eventId, isHeldBack);
}

// Also true for furniture that was sold again.
static bool wasBought(int furnitureId) {
    const auto furniture = furnishings()->getFurnitureDTO(furnitureId);
    return furniture && furniture->purchasedAt != 0;
}

// Older versions did not store whether tickets were spent. In their saves, only the things that the player has bought
// can tell.
static bool mayHaveSpentTickets(const PlayerEventEntity& progress) {
    if (progress.has_spent_doll_tickets) return true;
    const auto dolls = getOffers(progress.event_id, GoodsCode::furniture);
    const auto clothes = getOffers(progress.event_id, GoodsCode::clothes);
    for (const EventExchangeItemEntity& doll : dolls)
        if (wasBought(doll.furniture_L_id) || wasBought(doll.furniture_S_id)) return true;
    for (const EventExchangeItemEntity& offer : clothes)
        if (game()->_playerClothesMap.has(clothesIdOf(offer))) return true;
    // If the event offers no dolls or no clothes now, the player may have spent tickets on some that it offered before.
    return dolls.empty() || clothes.empty();
}

static bool hasGiftOfDollTickets(int eventId) {
    return std::ranges::any_of(game()->_playerGiftBoxList, [eventId](const PlayerGiftBoxEntity& gift) {
        const bool isStillInBox = gift.type == GoodsCode::dollTicket && !gift.is_received;
        const bool isCompensation = gift.type == GoodsCode::compensatedDollTicket;
        return gift.param_1 == eventId && (isStillInBox || isCompensation);
    });
}

// Whether an older version has lost the tickets for the final rank.
static bool isNeedRecoverDollTicket(const PlayerEventEntity& progress) {
    const bool wasRewarded = progress.is_doll_ticket_received, hasTickets = progress.doll_ticket_count != 0;
    if (!wasRewarded || hasTickets) return false;
    // The tickets are still in the gift box, or the player was already sent new ones.
    if (hasGiftOfDollTickets(progress.event_id)) return false;
    return !mayHaveSpentTickets(progress);
}

static std::int64_t countTicketsFromGiftBox(int eventId) {
    std::int64_t tickets = 0;
    for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
        if (gift.type == GoodsCode::dollTicket && gift.param_1 == eventId && gift.is_received) tickets += gift.amount;
    return tickets;
}

// Older versions sometimes lost the doll tickets that the player took from the gift box. This gives them back when the
// player looks at the event's rewards for ranks.
void DollExchange::recoverDollTicketIfNeeded(int eventId) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    if (!isNeedRecoverDollTicket(progress)) return;
    // The player has spent no tickets, but has none. So all tickets from the gift box were lost.
    const std::int64_t lostTickets = countTicketsFromGiftBox(eventId);
    if (lostTickets == 0) return;
    changeBalance(progress.doll_ticket_count, lostTickets);
    events()->savePlayerEventInfo();
    wereTicketsRestored = true;
    constexpr int restored = 1;  // the log's field "rt", which is always 1
    api()->requestActionLog(ServerService::LogType::DollTicketsRestored, eventId, {restored});
}

// Despite its name, this counts nothing. But the start of the game waits for the event that it sends.
void DollExchange::validateDollCount() {
    wereDollsRecounted = wereTicketsRestored = false;
    engine::dispatchEvent(GameEvent::dollTicketsChecked);
}

// Tells the player when the game has restored doll tickets that an older version had lost. wereDollsRecounted is never
// true at present.
std::string DollExchange::popRecountNotice() {
    if (wereDollsRecounted) {
        wereDollsRecounted = false;
        return game()->getWordParam().doll_count_reset_text;
    }
    if (wereTicketsRestored) {
        wereTicketsRestored = false;
        return game()->getWordParam().doll_ticket_count_recovery_text;
    }
    return "";
}
