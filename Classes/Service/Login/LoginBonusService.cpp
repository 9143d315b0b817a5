#include "Service/Login/LoginBonusService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Login/LoginBonusPhraseEntity.h"
#include "DataModel/Login/PlayerExtraLoginBonusEntity.h"
#include "DataModel/Rows.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/OpenRows.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemUtil.h"
#include "Utils/StringUtil.h"
#include <algorithm>

using tamberlink::GCoinID;
using namespace PWUtils;

// ---- The daily bonus ----

static std::vector<LoginBonusEntity> daysOfSeries(int series) {
    return rowsWhere<LoginBonusEntity>([series](auto& day) { return day.login_bonus_id == series; });
}

static void beginNextSeries() {
    ++player().login_bonus_phase;
    player().login_bonus_day = 0;
}

void LoginBonusService::skipFinishedSeries() {
    int& day = player().login_bonus_day;
    day = std::max(day, 0);
    const bool isSeriesFinished = day > 0 && !hasDayLeft();
    if (isSeriesFinished) beginNextSeries();
}

bool LoginBonusService::init() {
    skipFinishedSeries();
    return true;
}

static bool isDue() { return TimeUtil::getNow() >= player().next_login_bonus_earned_at; }

void LoginBonusService::startDayIfNoBonusIsLeft() {
    const bool hasFinishedSeries = player().login_bonus_phase > 1;
    if (!isDue() || !hasFinishedSeries || hasDayLeft()) return;
    player().next_login_bonus_earned_at = common()->getTomorrowRecoverTime();
    common()->sendLogsInLoginBonusScene();
}

bool LoginBonusService::hasDayLeft() const {
    return player().login_bonus_day >= 0 &&
           player().login_bonus_day < std::ssize(daysOfSeries(player().login_bonus_phase));
}

bool LoginBonusService::canGetBonus() const { return isDue() && hasDayLeft(); }

static bool isWithdrawn(const CommonItemEntity& item) {
    const std::optional<MakeOverItemType> thing = Goods::of(item.item_type).roomItem;
    return thing && ZutaUtils::DataUtil::getMOItem(*thing, item.param).getCommonMakeOverItemEntity().is_invalid;
}

// Login bonuses come in series, with an item for each day. These are all days of the present series, even those that
// are over.
std::vector<LoginBonusItemDTO> LoginBonusService::getLoginBonusItems() const {
    std::vector<LoginBonusItemDTO> series;
    for (LoginBonusEntity& row : daysOfSeries(player().login_bonus_phase)) {
        if (isWithdrawn(row)) {  // the game no longer has this item, so the player gets tickets instead
            row.item_type = GoodsCode::ticket;
            row.param = GiftBoxService::ticketsInstead;
        }
        LoginBonusItemDTO entry{row, ZutaUtils::DataUtil::getBonusItem(row)};
        entry.day = static_cast<int>(series.size()) + 1;
        entry.isEarned = player().login_bonus_day >= entry.day;  // login_bonus_day: the last day that was earned
        // Room items and clothes are always special: the party's leader announces them some days before.
        if (entry.item.isRoomItemOrClothes()) entry.is_special_item = true;
        series.push_back(entry);
    }
    return series;
}

LoginBonusItemDTO LoginBonusService::getClosestLimitedItemInfo(const std::vector<LoginBonusItemDTO>& series) {
    for (const LoginBonusItemDTO& day : series)
        if (day.is_special_item && day.day > player().login_bonus_day) return day;
    return series.empty() ? LoginBonusItemDTO() : series.back();
}

std::string LoginBonusService::getItemName(const LoginBonusItemDTO& day) {
    const bool isKnown = !day.item.displayName.empty();  // false for an item that only a newer app has
    if (!isKnown) return "プレゼント";
    return day.item.isRoomItemOrClothes() ? day.item.displayName : ZutaUtils::ItemUtil::getItemName(day.item_type);
}

// Gives today's login bonus to the player.
void LoginBonusService::updateLoginStatus() {
    if (!hasDayLeft()) return;
    const auto series = getLoginBonusItems();
    const int receivedCount = player().login_bonus_day;  // also today's index, as the days count from 1
    const LoginBonusItemDTO& today = series[receivedCount];
    const bool isLastDay = today.day == std::ssize(series);

    Transaction transaction;
    if (isLastDay)
        beginNextSeries();
    else
        ++player().login_bonus_day;
    player().next_login_bonus_earned_at = common()->getTomorrowRecoverTime();
    std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::LoginBonus);
    game()->getGiftBoxSvc()->addGift(GCoinID::LoginBonus, today,
                                     StringUtil::fill(message, {std::to_string(today.day)}));
    game()->savePlayerData();
    transaction.commit();
}

// ---- Extra bonuses ----

static std::vector<ExtraLoginBonusEntity> findNewExtraBonuses() {
    const auto granted = allRows<PlayerExtraLoginBonusEntity>();
    auto bonuses = openRowsWhere<ExtraLoginBonusEntity>([&](const ExtraLoginBonusEntity& bonus) {
        const bool isGranted = std::ranges::count(granted, bonus.id, &PlayerExtraLoginBonusEntity::id) > 0;
        if (isGranted) return false;
        // An item that only a newer app knows is granted after the update.
        const bool isKnown = !ZutaUtils::DataUtil::getBonusItem(bonus).displayName.empty();
        return isKnown;
    });
    std::ranges::stable_sort(bonuses, {}, &ExtraLoginBonusEntity::display_order);
    return bonuses;
}

// Each player gets each extra bonus once. Despite its name, this function gives those that are due, by way of the gift
// box. The result is for the screen that shows them.
std::vector<ExtraLoginBonusDTO> LoginBonusService::getExtraLoginBonusList() {
    const auto bonuses = findNewExtraBonuses();
    if (bonuses.empty()) return {};

    std::vector<ExtraLoginBonusDTO> newBonuses;
    Transaction transaction;
    for (const ExtraLoginBonusEntity& bonus : bonuses) {
        game()->getGiftBoxSvc()->addGift(GCoinID::ExtraLoginBonus, bonus, bonus.item_desc);
        PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->addRecord(bonus.id);
        newBonuses.push_back({bonus, ZutaUtils::DataUtil::getBonusItem(bonus)});
    }
    transaction.commit();
    return newBonuses;
}

// ---- What the party's leader says ----

template <class Row>
static std::optional<CommonLoginBonusPhraseEntity> findPhrase(const std::vector<Row>& phrases, int charaId, int type) {
    for (const Row& phrase : phrases)
        if (phrase.chara_id == charaId && phrase.type == type) return phrase;
    return std::nullopt;
}

// What the party's leader says about the login bonus: in clothes of the open collaboration, sometimes a special phrase.
CommonLoginBonusPhraseEntity LoginBonusService::getInfo(PhraseType phraseType) {
    const int leaderId = idOf(sugoroku()->getLeadCharaType()), type = static_cast<int>(phraseType);
    const bool wearsOpenCollabo = collaboration()->isCollaboCharaModeWithCharaIdInCollaboTerm(leaderId);
    if (wearsOpenCollabo) {
        const auto phrase = findPhrase(collaboration()->getCollaboLoginBonusPhraseInfoList(), leaderId, type);
        if (phrase) return *phrase;
    }
    const auto usualPhrases = allRows<LoginBonusPhraseEntity>();
    if (usualPhrases.empty()) return {};
    // A leader without a phrase borrows the first one, to say anything at all.
    return findPhrase(usualPhrases, leaderId, type).value_or(usualPhrases.front());
}

std::string LoginBonusService::getIntroPhrase() const {
    const auto series = getLoginBonusItems();
    const std::size_t today = player().login_bonus_day;
    const std::string itemName = today < series.size() ? getItemName(series[today]) : "";
    return StringUtil::fill(getInfo(PhraseType::Intro).phrase, {itemName});
}

std::string LoginBonusService::getGetPhrase(PhraseType type, int daysLeft) const {
    const std::string phrase = StringUtil::replaceWord(getInfo(type).phrase, "%d", std::to_string(daysLeft));
    const LoginBonusItemDTO specialItem = getClosestLimitedItemInfo(getLoginBonusItems());
    return StringUtil::replaceWord(phrase, "%s", getItemName(specialItem));
}
