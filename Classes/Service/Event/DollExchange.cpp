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

// Whether the player has doll tickets of this event, or a place in its ranking that will earn some.
static bool hasWonTickets(int eventId) {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    if (!progress) return false;
    const bool isPlaceFinal = !events()->isPostponed(eventId);
    return progress->doll_ticket_count > 0 || (progress->item_count > 0 && isPlaceFinal);
}

static std::string timeOr(const std::string& time, const char* usualTime) { return time.empty() ? usualTime : time; }

// Leaves the exchange open until the event's next first day, unless its own last day comes before.
static void keepOpenUntilNextStart(ReceiptInfoEntity& receipt, const EventBaseEntity& event, std::int64_t nextStart) {
    receipt.unlock_dow = receipt.unlock_s_date = receipt.unlock_s_time = "";
    if (PWUtils::MasterUtil::isOver(nextStart, receipt)) return;
    receipt.unlock_e_date = event.unlock_s_date;
    receipt.unlock_e_time = timeOr(event.unlock_s_time, "0:00");
}

// Opens the exchange daily. If it has no first day of its own, this is the event's last one.
static void openAfterLastDay(ReceiptInfoEntity& receipt, const EventBaseEntity& event) {
    receipt.unlock_dow = "";
    const bool hasOwnStart = !receipt.unlock_s_date.empty() && receipt.unlock_s_date != event.unlock_s_date;
    if (hasOwnStart) return;
    receipt.unlock_s_date = event.unlock_e_date;
    receipt.unlock_s_time = timeOr(event.unlock_e_time, "23:59:59");
}

// Adapts an exchange's period to its event:
//     while the event recurs:         the weekdays in receipt_info, on which the event itself is closed
//     before its next first day:      daily, for players who have won tickets
//     after its last day:             daily
static ReceiptInfoEntity adaptPeriod(ReceiptInfoEntity receipt) {
    const EventBaseEntity event = events()->getEventInfo(receipt.id);
    const std::int64_t now = PWUtils::TimeUtil::getNow(), start = PWUtils::MasterUtil::getStart(now, event);
    const bool isBeforeStart = start > now;
    if (isBeforeStart && hasWonTickets(receipt.id))
        keepOpenUntilNextStart(receipt, event, start);
    else if (PWUtils::MasterUtil::isOver(now, event))
        openAfterLastDay(receipt, event);
    return receipt;
}

std::vector<ReceiptInfoEntity> DollExchange::getOpenReceipts() const {
    std::vector<ReceiptInfoEntity> receipts = allRows<ReceiptInfoEntity>();
    std::ranges::transform(receipts, receipts.begin(), adaptPeriod);
    std::erase_if(receipts, [now = PWUtils::TimeUtil::getNow()](const ReceiptInfoEntity& receipt) {
        return !game()->isUnlockedCommon(receipt, now);
    });
    return receipts;
}

std::vector<EventBaseEntity> DollExchange::getEventInfoOnExchange() const {
    const auto receipts = getOpenReceipts();
    if (receipts.empty()) return {};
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

std::optional<std::int64_t> DollExchange::getDollExchangeDays(int eventId) const {
    constexpr double day = 24 * 60 * 60;
    const auto receipt = getReceiptInfo(eventId);
    const std::string eventEnd = events()->getEventInfo(eventId).unlock_e_date;
    if (!receipt || receipt->unlock_e_date.empty() || eventEnd.empty()) return std::nullopt;
    auto midnightOf = [](const std::string& date) {
        return PWUtils::MasterUtil::parceDate(PWUtils::MasterUtil::getCurrentDate(date));
    };
    const std::int64_t seconds = midnightOf(receipt->unlock_e_date) - midnightOf(eventEnd);
    const std::int64_t days = std::lround(static_cast<double>(seconds) / day);  // summer time may add or take an hour
    // The exchange of a yearly event may end in the next year, but both dates are read as of this year.
    const bool isEndKnown = days >= 0;
    return isEndKnown ? std::optional(days) : std::nullopt;
}

static std::vector<EventExchangeItemEntity> getOffers(int eventId, std::string_view itemType) {
    return rowsWhere<EventExchangeItemEntity>(
        [=](auto& offer) { return offer.event_id == eventId && offer.item_type == itemType; });
}

// Leaves out clothes that this player's master data lacks, or that only a newer app has.
std::vector<EventExchangeClothesDTO> DollExchange::getEventExchangeClothesList(int eventId) const {
    std::vector<EventExchangeClothesDTO> list;
    for (const EventExchangeItemEntity& offer : getOffers(eventId, GoodsCode::clothes)) {
        const auto clothes = rowById<ClothesEntity>(offer.furniture_L_id);
        if (clothes && game()->isUnlockedAppVer(*clothes)) list.push_back({offer, *clothes});
    }
    return list;
}

// Leaves out offers with a doll that this player's master data lacks.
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

// Pays the price in tickets, and calls `give` to grant the item. `item` names it in the analytics.
template <class Give> bool DollExchange::exchange(int eventId, int price, const std::string& item, Give give) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    if (progress.doll_ticket_count < price) return false;
    changeBalance(progress.doll_ticket_count, -price);
    progress.has_spent_doll_tickets = true;
    Transaction together;
    give();
    events()->savePlayerEventInfo();
    together.commit();
    CommonService::sendEvent("eventExchangeItem-" + std::to_string(eventId), item);
    return true;
}

bool DollExchange::exchangeClothes(const EventExchangeClothesDTO& offer) {
    const int clothesId = offer.furniture_L_id;
    if (game()->_playerClothesMap.has(clothesId)) return false;
    return exchange(offer.event_id, offer.furniture_L_ticket, "clothes-" + std::to_string(clothesId),
                    [clothesId] { game()->addPlayerClothes({clothesId}, true); });
}

bool DollExchange::exchangeDoll(const EventExchangeItemDTO& offer, DollSize size) {
    const bool isLarge = size == DollSize::Large;
    const int dollId = isLarge ? offer.furniture_L_id : offer.furniture_S_id;
    const int price = isLarge ? offer.furniture_L_ticket : offer.furniture_S_ticket;
    return exchange(offer.event_id, price, "doll-" + std::to_string(dollId),
                    [dollId] { shop()->earn(MakeOverItemType::Furniture, dollId); });
}

// ---- Tickets from the gift box ----

void DollExchange::addDollTickets(int eventId, int tickets, int compensation) {
    events()->cachePlayerEventInfo(eventId);  // the player may never have been there
    PlayerEventEntity& progress = events()->getProgress(eventId);
    CommonService::addActionLog(PlayerActionLogEntity::DollTicketsReceived, eventId, progress.event_id);
    changeBalance(progress.doll_ticket_count, tickets);
    progress.compensation_doll_ticket_count += compensation;
    events()->savePlayerEventInfo();
    CommonService::addActionLog(PlayerActionLogEntity::DollTicketsSaved, eventId, game()->getIsPreventingSave());
}

// Also true if the furniture was sold since: older versions recorded a purchase only here.
static bool wasBought(int furnitureId) {
    const auto furniture = furnishings()->getFurnitureDTO(furnitureId);
    return furniture && furniture->purchasedAt != 0;
}

static bool hasBoughtFromExchange(int eventId) {
    for (const EventExchangeItemEntity& dolls : getOffers(eventId, GoodsCode::furniture))
        if (wasBought(dolls.furniture_L_id) || wasBought(dolls.furniture_S_id)) return true;
    for (const EventExchangeItemEntity& clothes : getOffers(eventId, GoodsCode::clothes))
        if (game()->_playerClothesMap.has(clothes.furniture_L_id)) return true;
    return false;
}

// Whether the player received tickets, and has none now without ever having spent any.
static bool isNeedRecoverDollTicket(const PlayerEventEntity& progress) {
    if (!progress.is_doll_ticket_received || progress.doll_ticket_count != 0 || progress.has_spent_doll_tickets)
        return false;
    for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) {
        if (gift.param_1 != progress.event_id) continue;
        const bool isStillInBox = gift.type == GoodsCode::dollTicket && !gift.is_received;
        const bool isCompensated = gift.type == GoodsCode::compensatedDollTicket;
        if (isStillInBox || isCompensated) return false;
    }
    const bool offersBoth = !getOffers(progress.event_id, GoodsCode::furniture).empty() &&
                            !getOffers(progress.event_id, GoodsCode::clothes).empty();
    return offersBoth && !hasBoughtFromExchange(progress.event_id);
}

// Older versions could lose tickets that were received from the gift box. This gives them back.
void DollExchange::recoverDollTicketIfNeeded(int eventId) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    if (!isNeedRecoverDollTicket(progress)) return;
    for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
        if (gift.type == GoodsCode::dollTicket && gift.param_1 == eventId && gift.is_received)
            changeBalance(progress.doll_ticket_count, gift.amount);
    if (progress.doll_ticket_count == 0) return;
    events()->savePlayerEventInfo();
    api()->requestActionLog(ServerService::LogType::DollTicketsRestored, eventId, {1});
}

// At present no event needs a recount, so this only sends the event for which the game's start waits.
void DollExchange::validateDollCount() {
    wereDollsRecounted = wereTicketsRestored = false;
    engine::dispatchEvent(GameEvent::validateDollTicketCount);
}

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
