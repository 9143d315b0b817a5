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

// Tickets, or a last place that earns some.
static bool hasWonTickets(int eventId) {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    return progress &&
           (progress->doll_ticket_count > 0 || (progress->item_count > 0 && !events()->isPostponed(eventId)));
}

// The exchange opens on the weekdays in receipt_info, on which the event itself is closed. After the event's last day
// it is open daily and, for players who have won tickets, also before its next first day.
static ReceiptInfoEntity periodOf(ReceiptInfoEntity receipt) {
    const EventBaseEntity event = events()->getEventInfo(receipt.id);
    const std::int64_t now = PWUtils::TimeUtil::getNow(), start = PWUtils::MasterUtil::getStart(now, event);
    auto timeOr = [](const std::string& time, const char* usual) { return time.empty() ? usual : time; };
    if (start > now && hasWonTickets(receipt.id)) {
        receipt.unlock_dow = receipt.unlock_s_date = receipt.unlock_s_time = "";
        if (PWUtils::MasterUtil::isOver(start, receipt)) return receipt;  // its own last day comes first
        receipt.unlock_e_date = event.unlock_s_date;
        receipt.unlock_e_time = timeOr(event.unlock_s_time, "0:00");
    } else if (PWUtils::MasterUtil::isOver(now, event)) {
        receipt.unlock_dow = "";
        if (receipt.unlock_s_date.empty() || receipt.unlock_s_date == event.unlock_s_date) {
            receipt.unlock_s_date = event.unlock_e_date;
            receipt.unlock_s_time = timeOr(event.unlock_e_time, "23:59:59");
        }
    }
    return receipt;
}

std::vector<ReceiptInfoEntity> DollExchange::getOpenReceipts() const {
    std::vector<ReceiptInfoEntity> receipts = allRows<ReceiptInfoEntity>();
    std::ranges::transform(receipts, receipts.begin(), periodOf);
    std::erase_if(receipts, [now = PWUtils::TimeUtil::getNow()](const ReceiptInfoEntity& receipt) {
        return !game()->isUnlockedCommon(receipt, now);
    });
    return receipts;
}

std::vector<EventBaseEntity> DollExchange::getEventInfoOnExchange() const {
    auto receipts = getOpenReceipts();
    if (receipts.empty()) return {};
    auto events = rowsWhere<EventBaseEntity>([&receipts](auto& event) {
        return event.show_on_exchange || std::any_of(receipts.begin(), receipts.end(),
                                                     [&event](auto& receipt) { return receipt.id == event.id; });
    });
    std::reverse(events.begin(), events.end());
    return events;
}

std::optional<ReceiptInfoEntity> DollExchange::getReceiptInfo(int eventId) const {
    auto receipt = rowById<ReceiptInfoEntity>(eventId);
    return receipt ? std::optional(periodOf(*receipt)) : std::nullopt;
}

std::string DollExchange::getDollExchangeLimitTerm(int eventId) const {
    auto receipt = getReceiptInfo(eventId);
    if (!receipt || receipt->unlock_e_date.empty()) return "";
    return PWUtils::MasterUtil::getCurrentDate(receipt->unlock_e_date) + " " + receipt->unlock_e_time;
}

std::optional<std::int64_t> DollExchange::getDollExchangeDays(int eventId) const {
    constexpr double day = 24 * 60 * 60;
    auto receipt = getReceiptInfo(eventId);
    std::string eventEnd = events()->getEventInfo(eventId).unlock_e_date;
    if (!receipt || receipt->unlock_e_date.empty() || eventEnd.empty()) return std::nullopt;
    auto midnight = [](const std::string& date) {
        return PWUtils::MasterUtil::parceDate(PWUtils::MasterUtil::getCurrentDate(date));
    };
    // Rounded, in case summer time begins or ends between the two dates.
    const std::int64_t days =
        std::lround(static_cast<double>(midnight(receipt->unlock_e_date) - midnight(eventEnd)) / day);
    return days < 0 ? std::nullopt : std::optional(days);  // that of a yearly event may close in the next year
}

static std::vector<EventExchangeItemEntity> offers(int eventId, std::string_view itemType) {
    return rowsWhere<EventExchangeItemEntity>(
        [=](auto& offer) { return offer.event_id == eventId && offer.item_type == itemType; });
}

// An offer whose clothes or dolls this player's master data does not know is not shown.
std::vector<EventExchangeClothesDTO> DollExchange::getEventExchangeClothesList(int eventId) const {
    std::vector<EventExchangeClothesDTO> list;
    for (const EventExchangeItemEntity& offer : offers(eventId, GoodsCode::clothes))
        if (auto clothes = rowById<ClothesEntity>(offer.furniture_L_id); clothes && game()->isUnlockedAppVer(*clothes))
            list.push_back({offer, *clothes});
    return list;
}

std::vector<EventExchangeItemDTO> DollExchange::getEventExchangeFurnitureList(int eventId) const {
    auto doll = [](int id) { return ZutaUtils::DataUtil::getBonusItem({std::string(GoodsCode::furniture), id}); };
    std::vector<EventExchangeItemDTO> list;
    for (const EventExchangeItemEntity& offer : offers(eventId, GoodsCode::furniture))
        list.push_back({offer, doll(offer.furniture_L_id), doll(offer.furniture_S_id)});
    std::erase_if(list, [](auto& offer) { return !offer.furnitureL.furniture.id || !offer.furnitureS.furniture.id; });
    return list;
}

// ---- Exchanging ----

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
    int clothes = offer.furniture_L_id;
    if (game()->_playerClothesMap.has(clothes)) return false;
    return exchange(offer.event_id, offer.furniture_L_ticket, "clothes-" + std::to_string(clothes),
                    [clothes] { game()->addPlayerClothes({clothes}, true); });
}

bool DollExchange::exchangeDoll(const EventExchangeItemDTO& offer, DollSize size) {
    bool isLarge = size == DollSize::Large;
    int doll = isLarge ? offer.furniture_L_id : offer.furniture_S_id;
    return exchange(offer.event_id, isLarge ? offer.furniture_L_ticket : offer.furniture_S_ticket,
                    "doll-" + std::to_string(doll), [doll] { shop()->earn(MakeOverItemType::Furniture, doll); });
}

// ---- Tickets out of the gift box ----

void DollExchange::addDollTickets(int eventId, int tickets, int compensation) {
    events()->cachePlayerEventInfo(eventId);  // the player may never have been there
    PlayerEventEntity& progress = events()->getProgress(eventId);
    CommonService::addActionLog(PlayerActionLogEntity::DollTicketsReceived, eventId, progress.event_id);
    changeBalance(progress.doll_ticket_count, tickets);
    progress.compensation_doll_ticket_count += compensation;
    events()->savePlayerEventInfo();
    CommonService::addActionLog(PlayerActionLogEntity::DollTicketsSaved, eventId, game()->getIsPreventingSave());
}

// Also true if it was sold since: older versions recorded a purchase only here.
static bool wasBought(int furniture) {
    auto kind = furnishings()->getFurnitureDTO(furniture);
    return kind && kind->purchasedAt != 0;
}

static bool isNeedRecoverDollTicket(const PlayerEventEntity& progress) {
    if (!progress.is_doll_ticket_received || progress.doll_ticket_count != 0 || progress.has_spent_doll_tickets)
        return false;
    for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
        if (gift.param_1 == progress.event_id && (gift.type == GoodsCode::compensatedDollTicket ||
                                                  (gift.type == GoodsCode::dollTicket && !gift.is_received)))
            return false;
    auto dolls = offers(progress.event_id, GoodsCode::furniture),
         clothes = offers(progress.event_id, GoodsCode::clothes);
    return !dolls.empty() && !clothes.empty() && std::none_of(dolls.begin(), dolls.end(), [](auto& offer) {
        return wasBought(offer.furniture_L_id) || wasBought(offer.furniture_S_id);
    }) && std::none_of(clothes.begin(), clothes.end(), [](auto& offer) {
        return game()->_playerClothesMap.has(offer.furniture_L_id);
    });
}

// Older builds could lose tickets received from the gift box. A player who has none and has bought nothing gets them
// again.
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

// No event is due for a recount at present, so there is nothing to tell.
void DollExchange::validateDollCount() {
    wereDollsRecounted = wereTicketsRestored = false;
    engine::dispatchEvent(GameEvent::validateDollTicketCount);
}

std::string DollExchange::popRecountNotice() {
    if (std::exchange(wereDollsRecounted, false)) return game()->getWordParam().doll_count_reset_text;
    if (std::exchange(wereTicketsRestored, false)) return game()->getWordParam().doll_ticket_count_recovery_text;
    return "";
}
