#include "Service/Shop/GiftBoxService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventStoryEntity.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/GiftBoxPhraseEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Game/DataUtil.h"
#include "Service/News/NotiService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/Balance.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/Goods.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include <algorithm>
#include <array>
#include <ranges>

using PWUtils::TimeUtil::getNow;

std::string GiftBoxService::getPhrase(Phrase phrase) {
    return rowOrBlank<GiftBoxPhraseEntity>(static_cast<int>(phrase)).phrase;
}

// ---- Giving ----

static PlayerGiftBoxEntity makeGift(const CommonItemEntity& item, int eventId) {
    PlayerGiftBoxEntity gift;
    gift.type = item.item_type;
    const bool isSingleItem = !Goods::of(item.item_type).isCounted;
    if (isSingleItem) {
        const int itemId = item.param;
        gift.param_1 = itemId;
        gift.amount = 1;
    } else {
        const int amount = item.param;
        gift.param_1 = eventId;  // some goods are valid only in one event
        gift.amount = amount;
    }
    return gift;
}

int GiftBoxService::addGift(tamberlink::GCoinID reason, const CommonItemEntity& item, const std::string& message,
                            int eventId, int eventItemRewardId) {
    auto& gifts = game()->_playerGiftBoxList;
    PlayerGiftBoxEntity gift = makeGift(item, eventId);
    gift.id = gifts.empty() ? 1 : gifts.back().id + 1;
    gift.message = message;
    gift.created_at = getNow();
    gift.gcoin_type = static_cast<int>(reason);  // the server wants to know it for gifts of coins
    gift.event_item_reward_id = eventItemRewardId;
    gifts.push_back(gift);
    PlayerDAO<PlayerGiftBoxEntity>::getInstance()->addRecord(gift);
    game()->getNotiSvc()->updateGiftNewStatus(true);
    return gift.id;
}

// The player may have got the same clothes elsewhere, as from a visitor. Then the gift becomes tickets.
static PlayerGiftBoxEntity replaceOwnedClothes(PlayerGiftBoxEntity gift) {
    const bool isUnreceivedClothes = gift.type == GoodsCode::clothes && !gift.is_received;
    if (!isUnreceivedClothes || !game()->_playerClothesMap.has(gift.param_1)) return gift;
    gift.message += "\n「" + rowOrBlank<ClothesEntity>(gift.param_1).name + "」のかわり";
    gift.type = GoodsCode::ticket;
    gift.param_1 = 0;
    gift.amount = GiftBoxService::ticketsInstead;
    return gift;
}

// ---- The list ----

namespace {

// The name and picture of some gifts depend on an event or its story, whose id is `param_1`.
void addEventName(GiftDTO& gift) {
    const bool isDollTicket = gift.type == GoodsCode::dollTicket || gift.type == GoodsCode::compensatedDollTicket;
    if (gift.type == GoodsCode::eventItem) {
        const auto event = rowOrBlank<EventBaseEntity>(gift.param_1);
        gift.item.displayName = event.eve_item_name + "×" + std::to_string(gift.amount) + "個";
        gift.eventImage = event.event_item_image;
    } else if (isDollTicket) {
        const auto event = rowOrBlank<EventBaseEntity>(gift.param_1);
        // The tickets are valid only in that event.
        gift.item.displayName = event.story_list_title + "\n" + gift.item.displayName;
        gift.eventImage = event.exchange_ticket_image;
    } else if (gift.type == GoodsCode::eventStory) {
        const int storyId = gift.param_1;
        const auto story = events()->getEventStoryInfo(storyId);
        gift.item.displayName = story ? "イベント特別ストーリー\n" + story->title : "";
        gift.eventImage = events()->getStoryPicture(storyId);
    }
}

// What the gift box shows for a gift. Clothes that the player already has appear as the tickets that replace them.
GiftDTO toGiftDTO(const PlayerGiftBoxEntity& row) {
    const PlayerGiftBoxEntity content = replaceOwnedClothes(row);
    CommonItemEntity item;
    item.item_type = content.type;
    // Depends on the type: the id of a single item, or how many there are.
    item.param = item.isRoomItemOrClothes() ? content.param_1 : content.amount;
    GiftDTO gift{content, {}};
    gift.item = ZutaUtils::DataUtil::getBonusItem(item);
    addEventName(gift);
    return gift;
}

// Items that were withdrawn, or need a newer app, have no name.
bool isKnown(const GiftDTO& gift) { return !gift.item.displayName.empty(); }

}  // namespace

// The gift is kept in case the event opens again.
static bool isLockedByEvent(const PlayerGiftBoxEntity& gift) {
    return gift.type == GoodsCode::eventItem && !gift.is_received && !events()->isRunning(gift.param_1);
}

static bool wasPaidFor(const PlayerGiftBoxEntity& gift) {
    using enum tamberlink::GCoinID;
    constexpr std::array reasons{Compensation, CoinPurchase, Gacha, StepGacha};
    return std::ranges::count(reasons, tamberlink::GCoinID(gift.gcoin_type)) > 0;
}

// Finds what the gift box can still list, the latest first. A gift disappears after some days (`save_term`), even if
// the player has not received it. Only what was paid for, such as a bonus for buying coins, and coins that make up for
// a fault of the game wait for the player.
static std::vector<PlayerGiftBoxEntity*> findListableGifts() {
    constexpr std::int64_t day = 86'400;
    const std::int64_t oldest = getNow() - day * game()->getCommonParam().save_term;
    std::vector<PlayerGiftBoxEntity*> gifts;
    for (PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList | std::views::reverse) {
        const bool isOwed = !gift.is_received && wasPaidFor(gift);
        const bool hasDisappeared = gift.created_at < oldest && !isOwed;
        if (!hasDisappeared && !gift.is_hide) gifts.push_back(&gift);
    }
    return gifts;
}

static void hideForGood(const std::vector<PlayerGiftBoxEntity*>& gifts) {
    if (gifts.empty()) return;
    for (PlayerGiftBoxEntity* gift : gifts) gift->is_hide = true;
    game()->savePlayerGiftBoxData();
}

// Chooses what the gift box lists, the newest first: all gifts that wait for the player, and received ones as long as
// there is room. Received ones that could later push a listed gift out are hidden for good.
static std::vector<PlayerGiftBoxEntity> chooseForList() {
    const std::vector<PlayerGiftBoxEntity*> gifts = findListableGifts();
    const auto waitingCount = std::ranges::count(gifts, false, &PlayerGiftBoxEntity::is_received);
    auto roomForReceived = game()->getCommonParam().save_amount - waitingCount;
    std::vector<PlayerGiftBoxEntity> chosen;
    std::vector<PlayerGiftBoxEntity*> surplus;  // received gifts that find no room
    for (PlayerGiftBoxEntity* gift : gifts) {
        const bool isChosen = !gift->is_received || roomForReceived > 0;
        if (!isChosen) {
            surplus.push_back(gift);
            continue;
        }
        chosen.push_back(*gift);
        if (gift->is_received) --roomForReceived;
    }
    // A listed gift should stay in the list when the player receives it. But only the newest received gifts find room:
    // a newer one that has found none so far would then push it out, and is therefore hidden for good. Those that are
    // older than the whole list, with lower ids, cannot do so, and are spared.
    std::erase_if(surplus, [&](auto* gift) { return chosen.empty() || gift->id < chosen.back().id; });
    hideForGood(surplus);
    return chosen;
}

std::vector<GiftDTO> GiftBoxService::getGiftDTOList() {
    std::vector<GiftDTO> gifts;
    for (const PlayerGiftBoxEntity& row : chooseForList()) {  // those to receive, and the latest received ones
        const GiftDTO gift = toGiftDTO(row);
        if (isKnown(gift) && !isLockedByEvent(row)) gifts.push_back(gift);
    }
    return gifts;
}

// Called when the player has received gifts, to update the open gift box: it goes on listing them, now as received.
std::vector<GiftDTO> GiftBoxService::getCurrentState(const std::vector<GiftDTO>& listed) {
    const std::vector<PlayerGiftBoxEntity>& rows = game()->_playerGiftBoxList;
    std::vector<GiftDTO> reloaded;
    for (const GiftDTO& gift : listed) {
        const auto row = std::ranges::find(rows, gift.id, &PlayerGiftBoxEntity::id);
        const bool isStillListed = row != rows.end() && !isLockedByEvent(*row);
        if (isStillListed) reloaded.push_back(toGiftDTO(*row));
    }
    return reloaded;
}

bool GiftBoxService::isAllReceived() { return std::ranges::all_of(getGiftDTOList(), &GiftDTO::is_received); }

// ---- Receiving ----

static constexpr float atOnce = 0;

static PlayerGiftBoxEntity* findWaiting(int id) {
    for (PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
        if (gift.id == id && !gift.is_received) return &gift;
    return nullptr;
}

static void markReceived(PlayerGiftBoxEntity& gift) {
    gift.is_received = true;
    gift.received_at = getNow();
    gift.received_date = PWUtils::TimeUtil::getJstDate(gift.received_at);
}

static void receive(PlayerGiftBoxEntity& gift) {
    gift = replaceOwnedClothes(gift);
    markReceived(gift);
    const PlayerGiftBoxEntity content = gift;  // grant() may add gifts, which invalidates the reference
    Goods::of(content.type).grant(content.param_1, content.amount);
}

// Gives the player what the gifts contain, except coins, which only the server can add. The caller asks it to do so for
// the gifts whose ids this returns.
static std::vector<int> grantAllButCoins(const std::vector<GiftDTO>& gifts) {
    std::vector<int> coinGiftIds;
    Transaction transaction;  // else the gifts could come again after a crash
    for (const GiftDTO& listed : gifts) {
        PlayerGiftBoxEntity* gift = findWaiting(listed.id);
        if (!gift || isLockedByEvent(*gift)) continue;
        if (listed.isGCoin())
            coinGiftIds.push_back(gift->id);
        else
            receive(*gift);
    }
    game()->savePlayerData();
    game()->savePlayerGiftBoxData();
    transaction.commit();
    return coinGiftIds;
}

// The player receives these gifts, and the open gift box then shows them as received: after `uiDelay` seconds or, if
// there are coins, when the server has answered.
void GiftBoxService::receiveAllItem(const std::vector<GiftDTO>& gifts, float uiDelay) {
    const std::vector<int> coinGiftIds = grantAllButCoins(gifts);  // not received yet: only the server can add coins
    removeBadgeOfEmptyBox();
    notifyBalanceChanged();
    if (coinGiftIds.empty())
        dispatchUpdateUIEvent(uiDelay);
    else
        claimCoinGifts(coinGiftIds);
}

// For gifts that are received without opening the box, such as tickets for a ranking.
void GiftBoxService::removeBadgeOfEmptyBox() {
    NotiService* badges = game()->getNotiSvc();
    if (badges->hasNewGiftBoxInfo() && isAllReceived()) badges->updateGiftNewStatus(false);
}

// The player receives gifts of coins, which only the server can add. It may have done so at an earlier try, whose
// answer was lost. So checkPendingDeals() first finds that out, and marks such gifts as received. receiveAllGCoins()
// then asks only for the coins of the others.
void GiftBoxService::claimCoinGifts(const std::vector<int>& giftIds) {
    auto onChecked = [this, giftIds](Outcome outcome) {
        if (outcome == Outcome::Done)
            receiveAllGCoins(giftIds);
        else
            dispatchUpdateUIEvent(atOnce);  // the gift box waits for this event
    };
    coins()->checkPendingDeals(engine::whileAlive(this, onChecked));
}

// Asks the server for these gifts' coins. When they are added, markGCoinsReceived() updates the gift box.
void GiftBoxService::receiveAllGCoins(const std::vector<int>& giftIds) {
    int amount = 0;
    std::vector<int> reasons, waitingIds;
    for (int id : giftIds) {
        const PlayerGiftBoxEntity* gift = findWaiting(id);
        if (!gift) continue;  // an earlier request has brought the gift's coins
        amount += gift->amount;
        reasons.push_back(gift->gcoin_type);
        waitingIds.push_back(id);
    }
    if (waitingIds.empty()) return;
    const std::string reasonList = PWUtils::StringUtil::join_int(reasons, ",");
    auto onAnswer = [this](Outcome outcome) {
        if (outcome != Outcome::Done) dispatchUpdateUIEvent(atOnce);  // the gift box waits for this event
    };
    coins()->earnGCoin(amount, reasonList, waitingIds, engine::whileAlive(this, onAnswer));
}

void GiftBoxService::markGCoinsReceived(const std::vector<int>& ids) {
    for (int id : ids)
        if (PlayerGiftBoxEntity* gift = findWaiting(id)) markReceived(*gift);
    game()->savePlayerGiftBoxData();
    dispatchUpdateUIEvent(atOnce);
}

void GiftBoxService::dispatchUpdateUIEvent(float delay) {
    auto sendEvent = [] { engine::dispatchEvent(GameEvent::updateGiftboxUi); };
    if (delay > 0)
        engine::scheduleOnce(this, "delay_update_giftbox_ui", delay, sendEvent);
    else
        sendEvent();
}
