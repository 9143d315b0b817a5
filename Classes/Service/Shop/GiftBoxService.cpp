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
#include <ranges>

using PWUtils::TimeUtil::getNow;

std::string GiftBoxService::getPhrase(Phrase phrase) {
    return rowOrBlank<GiftBoxPhraseEntity>(static_cast<int>(phrase)).phrase;
}

// ---- Giving ----

// Returns a gift that contains a single item, such as a piece of furniture, or an amount of goods, such as tickets.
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

// Puts a gift into the gift box, and returns the gift's id.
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
    game()->getNotiSvc()->updateGiftNewStatus(true);  // the menu shows a "new" badge at the gift box
    return gift.id;
}

// The player may already have got the same clothes elsewhere, for example from a visitor. Then the gift becomes
// tickets.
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

// Sets the displayed name and picture of a gift that belongs to an event: event items, doll tickets or an event story.
void addEventName(GiftDTO& gift) {
    const bool isDollTicket = gift.type == GoodsCode::dollTicket || gift.type == GoodsCode::compensatedDollTicket;
    if (gift.type == GoodsCode::eventItem) {
        const auto event = rowOrBlank<EventBaseEntity>(gift.param_1);
        gift.item.displayName = event.eve_item_name + "×" + std::to_string(gift.amount) + "個";
        gift.eventImage = event.event_item_image;
    } else if (isDollTicket) {
        const auto event = rowOrBlank<EventBaseEntity>(gift.param_1);
        // The event's title comes first, as the tickets are valid only in that event.
        gift.item.displayName = event.story_list_title + "\n" + gift.item.displayName;
        gift.eventImage = event.exchange_ticket_image;
    } else if (gift.type == GoodsCode::eventStory) {
        const int storyId = gift.param_1;
        const auto story = events()->getEventStoryInfo(storyId);
        gift.item.displayName = story ? "イベント特別ストーリー\n" + story->title : "";
        gift.eventImage = events()->getStoryPicture(storyId);
    }
}

// Returns the gift with the name and picture by which the gift box shows it. Clothes that the player owns already
// appear as the tickets that replace them.
GiftDTO toGiftDTO(const PlayerGiftBoxEntity& row) {
    const PlayerGiftBoxEntity content = replaceOwnedClothes(row);
    CommonItemEntity item;
    item.item_type = content.type;
    item.param = item.isRoomItemOrClothes() ? content.param_1 : content.amount;  // the item's id, or how many
    GiftDTO gift{content, {}};
    gift.item = ZutaUtils::DataUtil::getBonusItem(item);
    addEventName(gift);
    return gift;
}

// Whether this version of the app knows the gift's item. An item has no name if the master data has withdrawn it, or if
// only a newer version knows it.
bool isKnown(const GiftDTO& gift) { return !gift.item.displayName.empty(); }

}  // namespace

// Whether the gift cannot be received now, as its event is closed. The gift is kept in case the event opens again.
static bool isLockedByEvent(const PlayerGiftBoxEntity& gift) {
    return gift.type == GoodsCode::eventItem && !gift.is_received && !events()->isRunning(gift.param_1);
}

// Finds the gifts that the gift box can list, the latest first. Older gifts have disappeared.
static std::vector<PlayerGiftBoxEntity*> findRecentGifts() {
    constexpr std::int64_t day = 86'400;
    const std::int64_t oldest = getNow() - day * game()->getCommonParam().save_term;
    std::vector<PlayerGiftBoxEntity*> gifts;
    for (PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList | std::views::reverse)
        if (gift.created_at >= oldest && !gift.is_hide) gifts.push_back(&gift);
    return gifts;
}

static void hideForGood(const std::vector<PlayerGiftBoxEntity*>& gifts) {
    if (gifts.empty()) return;
    for (PlayerGiftBoxEntity* gift : gifts) gift->is_hide = true;
    game()->savePlayerGiftBoxData();
}

// Returns the gifts for the list in the gift box, the latest first: all gifts that the player has not received yet, and
// received ones until the list has its maximum length. Hides received gifts for good if they do not fit, but are newer
// than the oldest listed gift: otherwise they would take its place when the player receives it.
static std::vector<PlayerGiftBoxEntity> chooseForList() {
    const std::vector<PlayerGiftBoxEntity*> gifts = findRecentGifts();
    const auto waitingCount = std::ranges::count(gifts, false, &PlayerGiftBoxEntity::is_received);
    auto roomForReceived = game()->getCommonParam().save_amount - waitingCount;
    std::vector<PlayerGiftBoxEntity> chosen;
    std::vector<PlayerGiftBoxEntity*> surplus;
    for (PlayerGiftBoxEntity* gift : gifts) {
        const bool isChosen = !gift->is_received || roomForReceived > 0;
        if (!isChosen) {
            surplus.push_back(gift);
            continue;
        }
        chosen.push_back(*gift);
        if (gift->is_received) --roomForReceived;
    }
    // Gifts that are older than all listed gifts are not hidden, as they cannot take the place of a listed one. Older
    // gifts have lower ids.
    std::erase_if(surplus, [&](auto* gift) { return chosen.empty() || gift->id < chosen.back().id; });
    hideForGood(surplus);
    return chosen;
}

// The list in the gift box: the gifts that the player can receive now, and the latest received ones.
std::vector<GiftDTO> GiftBoxService::getGiftDTOList() {
    std::vector<GiftDTO> gifts;
    for (const PlayerGiftBoxEntity& row : chooseForList()) {
        const GiftDTO gift = toGiftDTO(row);
        if (isKnown(gift) && !isLockedByEvent(row)) gifts.push_back(gift);
    }
    return gifts;
}

// Reloads the gifts that the gift box shows. Leaves out those that are gone, or whose event has ended in the meantime.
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

static constexpr float atOnce = 0;  // a delay for dispatchUpdateUIEvent()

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
    const PlayerGiftBoxEntity content = gift;  // a copy, as grant() may add gifts, which invalidates the reference
    Goods::of(content.type).grant(content.param_1, content.amount);
}

// Gives the player what the gifts contain, except coins. Returns the ids of the gifts of coins.
static std::vector<int> grantAllButCoins(const std::vector<GiftDTO>& gifts) {
    std::vector<int> coinGiftIds;
    Transaction transaction;  // else a crash could leave the goods stored, but the gift not marked as received
    for (const GiftDTO& listed : gifts) {
        PlayerGiftBoxEntity* gift = findWaiting(listed.id);  // null if the player has received it already
        if (!gift || isLockedByEvent(*gift)) continue;       // some gifts can only be received during their event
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

// Gives the player what the gifts contain. Then GameEvent::updateGiftboxUi updates the gift box: after `uiDelay`
// seconds or, if there are coins among the gifts, when the server has answered.
void GiftBoxService::receiveAllItem(const std::vector<GiftDTO>& gifts, float uiDelay) {
    const std::vector<int> coinGiftIds = grantAllButCoins(gifts);
    removeBadgeOfEmptyBox();
    notifyBalanceChanged();
    if (coinGiftIds.empty())
        dispatchUpdateUIEvent(uiDelay);
    else
        claimCoinGifts(coinGiftIds);
}

// The menu marks the gift box as new until the player opens it. But some gifts are received without opening the box,
// such as tickets for a ranking. If no other gift is waiting, this function removes the mark.
void GiftBoxService::removeBadgeOfEmptyBox() {
    NotiService* badges = game()->getNotiSvc();
    if (badges->hasNewGiftBoxInfo() && isAllReceived()) badges->updateGiftNewStatus(false);
}

// Asks the server for the coins of these gifts. If an earlier request got no answer, the server may have added the
// coins already, so the game finds that out first.
void GiftBoxService::claimCoinGifts(const std::vector<int>& giftIds) {
    auto onChecked = [this, giftIds](Outcome outcome) {
        if (outcome == Outcome::Done)
            receiveAllGCoins(giftIds);
        else
            dispatchUpdateUIEvent(atOnce);  // the gift box waits for this event, also after a failure
    };
    coins()->checkPendingDeals(engine::whileAlive(this, onChecked));
}

// Asks the server to add the coins of all these gifts at once.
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
        // After a success, CoinService has called markGCoinsReceived(), which has sent this event.
        if (outcome != Outcome::Done) dispatchUpdateUIEvent(atOnce);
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
