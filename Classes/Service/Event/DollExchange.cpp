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
#include <cmath>

// ---- Offers ----

// Whether the player has doll tickets of this event, or a place in its ranking that will earn tickets.
static bool hasWonTickets(int eventId) {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    if (!progress) return false;
    const bool isPlaceFinal = !events()->isPostponed(eventId);
    return progress->doll_ticket_count > 0 || (progress->item_count > 0 && isPlaceFinal);
}

// Changes the period so that the exchange is open now (an empty column sets no limit), and closes when the event starts
// again, or on the exchange's own last day if this day comes first.
static void openUntilNextStart(ReceiptInfoEntity& receipt, const EventBaseEntity& event, std::int64_t nextStart) {
    receipt.unlock_dow = receipt.unlock_s_date = receipt.unlock_s_time = "";
    const bool closesBefore = PWUtils::MasterUtil::isOver(nextStart, receipt);
    if (closesBefore) return;
    receipt.unlock_e_date = event.unlock_s_date;
    receipt.unlock_e_time = event.unlock_s_time.empty() ? "0:00" : event.unlock_s_time;
}

// Opens the exchange on all days of the week. If the exchange has no first day of its own, it opens when the event
// ends.
static void openAfterLastDay(ReceiptInfoEntity& receipt, const EventBaseEntity& event) {
    receipt.unlock_dow = "";
    const bool hasOwnStart = !receipt.unlock_s_date.empty() && receipt.unlock_s_date != event.unlock_s_date;
    if (hasOwnStart) return;
    receipt.unlock_s_date = event.unlock_e_date;
    receipt.unlock_s_time = event.unlock_e_time.empty() ? "23:59:59" : event.unlock_e_time;
}

// Returns the period in which an event's exchange for doll tickets is open. `receipt` is the period in the master data,
// which applies while the event runs. Before the event's next start and after its last day, the exchange opens daily.
static ReceiptInfoEntity adaptPeriod(ReceiptInfoEntity receipt) {
    const EventBaseEntity event = events()->getEventInfo(receipt.id);
    const std::int64_t now = PWUtils::TimeUtil::getNow(), start = PWUtils::MasterUtil::getStart(now, event);
    const bool isBeforeStart = start > now;
    if (isBeforeStart && hasWonTickets(receipt.id))
        openUntilNextStart(receipt, event, start);
    else if (PWUtils::MasterUtil::isOver(now, event))
        openAfterLastDay(receipt, event);
    return receipt;
}

// The events whose exchange for doll tickets is open now, each with its period (a "receipt").
std::vector<ReceiptInfoEntity> DollExchange::getOpenReceipts() const {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    std::vector<ReceiptInfoEntity> openReceipts;
    for (const ReceiptInfoEntity& row : allRows<ReceiptInfoEntity>()) {
        const ReceiptInfoEntity receipt = adaptPeriod(row);
        if (game()->isUnlockedCommon(receipt, now)) openReceipts.push_back(receipt);
    }
    return openReceipts;
}

// The events that the exchange for doll tickets lists, the latest first: the events whose exchange is open now and, if
// there are any, also all events with show_on_exchange.
std::vector<EventBaseEntity> DollExchange::getEventInfoOnExchange() const {
    const auto receipts = getOpenReceipts();
    if (receipts.empty()) return {};  // no exchange is open
    auto events = rowsWhere<EventBaseEntity>([&receipts](const EventBaseEntity& event) {
        return event.show_on_exchange || std::ranges::count(receipts, event.id, &ReceiptInfoEntity::id) > 0;
    });
    std::reverse(events.begin(), events.end());
    return events;
}

std::optional<ReceiptInfoEntity> DollExchange::getReceiptInfo(int eventId) const {
    auto receipt = rowById<ReceiptInfoEntity>(eventId);
    return receipt ? std::optional(adaptPeriod(*receipt)) : std::nullopt;
}

std::string DollExchange::getDollExchangeLimitTerm(int eventId) const {
    auto receipt = getReceiptInfo(eventId);
    if (!receipt || receipt->unlock_e_date.empty()) return "";
    return PWUtils::MasterUtil::getCurrentDate(receipt->unlock_e_date) + " " + receipt->unlock_e_time;
}

// The time at which a day of the master data begins. A day without a year, such as "*/12/28", is taken as a day of this
// year.
static std::int64_t midnightOf(const std::string& date) {
    return PWUtils::MasterUtil::parceDate(PWUtils::MasterUtil::getCurrentDate(date));
}

// How many days the exchange for an event's doll tickets stays open after the event's last day. Nullopt: unknown.
std::optional<std::int64_t> DollExchange::getDollExchangeDays(int eventId) const {
    const auto receipt = getReceiptInfo(eventId);  // the exchange's period
    const std::string eventEnd = events()->getEventInfo(eventId).unlock_e_date;
    if (!receipt || receipt->unlock_e_date.empty() || eventEnd.empty()) return std::nullopt;
    const std::int64_t seconds = midnightOf(receipt->unlock_e_date) - midnightOf(eventEnd);
    constexpr double secondsPerDay = 24 * 60 * 60;
    // Rounded, as the change to or from summer time makes a day an hour shorter or longer.
    const std::int64_t days = std::lround(static_cast<double>(seconds) / secondsPerDay);
    // If the exchange of a yearly event ends in the next year, midnightOf() takes the end as a day of this year.
    const bool isEndBeforeEvent = days < 0;
    return isEndBeforeEvent ? std::nullopt : std::optional(days);
}

static std::vector<EventExchangeItemEntity> getOffers(int eventId, std::string_view itemType) {
    return rowsWhere<EventExchangeItemEntity>(
        [=](auto& offer) { return offer.event_id == eventId && offer.item_type == itemType; });
}

// The clothes that the player can buy with an event's tickets. Leaves out clothes that only a newer app knows.
std::vector<EventExchangeClothesDTO> DollExchange::getEventExchangeClothesList(int eventId) const {
    std::vector<EventExchangeClothesDTO> list;
    for (const EventExchangeItemEntity& offer : getOffers(eventId, GoodsCode::clothes)) {
        const auto clothes = rowById<ClothesEntity>(offer.furniture_L_id);  // despite its name, the clothes' id
        if (clothes && game()->isUnlockedAppVer(*clothes)) list.push_back({offer, *clothes});
    }
    return list;
}

// The dolls that the player can buy with an event's tickets, each in two sizes. Leaves out dolls that only a newer app
// knows.
std::vector<EventExchangeItemDTO> DollExchange::getEventExchangeFurnitureList(int eventId) const {
    auto getDoll = [](int id) { return ZutaUtils::DataUtil::getBonusItem({std::string(GoodsCode::furniture), id}); };
    std::vector<EventExchangeItemDTO> list;
    for (const EventExchangeItemEntity& offer : getOffers(eventId, GoodsCode::furniture)) {
        const MakeOverItemDTO largeDoll = getDoll(offer.furniture_L_id), smallDoll = getDoll(offer.furniture_S_id);
        const bool areKnown = largeDoll.furniture.id != 0 && smallDoll.furniture.id != 0;
        if (areKnown) list.push_back({offer, largeDoll, smallDoll});
    }
    return list;
}

// ---- Exchanging ----

// Pays the price in doll tickets, and calls `give`, which has to grant the item. Returns false if the player has too
// few tickets. `itemName` is for the analytics.
template <class Give> bool DollExchange::exchange(int eventId, int price, const std::string& itemName, Give give) {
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

bool DollExchange::exchangeClothes(const EventExchangeClothesDTO& offer) {
    const int clothesId = offer.furniture_L_id;
    if (game()->_playerClothesMap.has(clothesId)) return false;
    return exchange(offer.event_id, offer.furniture_L_ticket, "clothes-" + std::to_string(clothesId),
                    [clothesId] { game()->addPlayerClothes({clothesId}, /*isNew=*/true); });
}

bool DollExchange::exchangeDoll(const EventExchangeItemDTO& offer, DollSize size) {
    const bool isLarge = size == DollSize::Large;
    const int dollId = isLarge ? offer.furniture_L_id : offer.furniture_S_id;
    const int price = isLarge ? offer.furniture_L_ticket : offer.furniture_S_ticket;
    return exchange(offer.event_id, price, "doll-" + std::to_string(dollId),
                    [dollId] { shop()->earn(MakeOverItemType::Furniture, dollId); });
}

// ---- Tickets from the gift box ----

// Called when the player takes doll tickets from the gift box. `compensation` tells how many of these tickets replace
// lost tickets.
void DollExchange::addDollTickets(int eventId, int tickets, int compensation) {
    events()->cachePlayerEventInfo(eventId);  // creates the progress if the player has never visited the event
    PlayerEventEntity& progress = events()->getProgress(eventId);
    const int changedEventId = progress.event_id;  // differs from eventId if there is no progress
    // This log on the device helps if the player misses tickets later.
    CommonService::addActionLog(PlayerActionLogEntity::DollTicketsReceived, eventId, changedEventId);
    changeBalance(progress.doll_ticket_count, tickets);
    progress.compensation_doll_ticket_count += compensation;
    events()->savePlayerEventInfo();
    const bool isHeldBack = game()->getIsPreventingSave();  // then the tickets are not stored yet
    CommonService::addActionLog(PlayerActionLogEntity::DollTicketsSaved, eventId, isHeldBack);
}

// Whether the player has ever bought this furniture, even if it was sold again.
static bool wasBought(int furnitureId) {
    const auto furniture = furnishings()->getFurnitureDTO(furnitureId);
    return furniture && furniture->purchasedAt != 0;
}

// Whether the player owns, or has owned, anything that the event's exchange offers. Older versions did not store how
// many tickets were spent, so only the bought things tell whether any were spent.
static bool hasBoughtFromExchange(int eventId) {
    for (const EventExchangeItemEntity& dolls : getOffers(eventId, GoodsCode::furniture))
        if (wasBought(dolls.furniture_L_id) || wasBought(dolls.furniture_S_id)) return true;
    for (const EventExchangeItemEntity& clothes : getOffers(eventId, GoodsCode::clothes))
        if (game()->_playerClothesMap.has(clothes.furniture_L_id)) return true;
    return false;
}

// Whether the gift box still contains the event's doll tickets, or has ever contained tickets that replaced lost
// tickets.
static bool hasGiftOfDollTickets(int eventId) {
    return std::ranges::any_of(game()->_playerGiftBoxList, [eventId](const PlayerGiftBoxEntity& gift) {
        const bool isStillInBox = gift.type == GoodsCode::dollTicket && !gift.is_received;
        const bool isCompensation = gift.type == GoodsCode::compensatedDollTicket;
        return gift.param_1 == eventId && (isStillInBox || isCompensation);
    });
}

// Whether an older version has lost the player's doll tickets: the reward for the final rank was granted, but the
// player has no tickets, and has spent none. Only events whose exchange has both dolls and clothes are checked.
static bool isNeedRecoverDollTicket(const PlayerEventEntity& progress) {
    const bool hasTickets = progress.doll_ticket_count != 0;
    const bool areTicketsMissing = progress.is_doll_ticket_received && !hasTickets && !progress.has_spent_doll_tickets;
    if (!areTicketsMissing) return false;
    if (hasGiftOfDollTickets(progress.event_id)) return false;  // still in the gift box, or replaced already
    const bool offersBoth = !getOffers(progress.event_id, GoodsCode::furniture).empty() &&
                            !getOffers(progress.event_id, GoodsCode::clothes).empty();
    return offersBoth && !hasBoughtFromExchange(progress.event_id);
}

// Called when the player looks at the event's rewards for ranks. Gives back tickets that older versions have lost after
// the player had taken them from the gift box.
void DollExchange::recoverDollTicketIfNeeded(int eventId) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    if (!isNeedRecoverDollTicket(progress)) return;
    // The player has no tickets now. Adds up again all tickets that the player has taken from the gift box.
    for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) {
        const bool isTicketOfEvent = gift.type == GoodsCode::dollTicket && gift.param_1 == eventId;
        if (isTicketOfEvent && gift.is_received) changeBalance(progress.doll_ticket_count, gift.amount);
    }
    const bool wereTicketsFound = progress.doll_ticket_count != 0;
    if (!wereTicketsFound) return;
    events()->savePlayerEventInfo();
    constexpr int restored = 1;  // the server's log has only this value for restored tickets
    api()->requestActionLog(ServerService::LogType::DollTicketsRestored, eventId, {restored});
}

// At present no event needs a recount, so this only dispatches the event for which the game's start waits.
void DollExchange::validateDollCount() {
    wereDollsRecounted = wereTicketsRestored = false;
    engine::dispatchEvent(GameEvent::validateDollTicketCount);
}

// Returns a text that tells the player of recounted dolls or, if there are none, of restored tickets. Each text is
// returned once. Returns "" if nothing is left to tell.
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
