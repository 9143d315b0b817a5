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

static std::vector<LoginBonusEntity> daysOf(int series) {
    return rowsWhere<LoginBonusEntity>([series](auto& day) { return day.login_bonus_id == series; });
}

static void beginNextSeries() {
    ++player().login_bonus_phase;
    player().login_bonus_day = 0;
}

void LoginBonusService::skipFinishedSeries() {
    int& day = player().login_bonus_day;
    day = std::max(day, 0);
    if (day > 0 && day >= std::ssize(daysOf(player().login_bonus_phase))) beginNextSeries();
}

bool LoginBonusService::init() {
    skipFinishedSeries();
    return true;
}

static bool isDue() { return TimeUtil::getNow() >= player().next_login_bonus_earned_at; }

void LoginBonusService::startDayWithoutBonus() {
    if (!isDue() || player().login_bonus_phase <= 1 || hasDayLeft()) return;
    player().next_login_bonus_earned_at = common()->getTomorrowRecoverTime();
    common()->sendLogsInLoginBonusScene();
}

bool LoginBonusService::hasDayLeft() const {
    return player().login_bonus_day >= 0 && player().login_bonus_day < std::ssize(daysOf(player().login_bonus_phase));
}

bool LoginBonusService::canGetBonus() const { return isDue() && hasDayLeft(); }

static bool isWithdrawn(const CommonItemEntity& item) {
    const auto thing = Goods::of(item.item_type).thing;
    return thing && ZutaUtils::DataUtil::getMOItem(*thing, item.param).getCommonMakeOverItemEntity().is_invalid;
}

std::vector<LoginBonusItemDTO> LoginBonusService::getLoginBonusItemInfolist() const {
    std::vector<LoginBonusItemDTO> series;
    for (LoginBonusEntity& row : daysOf(player().login_bonus_phase)) {
        if (isWithdrawn(row))
            static_cast<CommonItemEntity&>(row) = {std::string(GoodsCode::ticket), GiftBoxService::ticketsInstead};
        LoginBonusItemDTO day{row, ZutaUtils::DataUtil::getBonusItem(row)};
        day.day = static_cast<int>(series.size()) + 1;
        day.isEarned = player().login_bonus_day >= day.day;
        day.is_special_item |= day.item.isThing();
        series.push_back(day);
    }
    return series;
}

LoginBonusItemDTO LoginBonusService::getClosestLimitedItemInfo(const std::vector<LoginBonusItemDTO>& series) {
    for (const LoginBonusItemDTO& day : series)
        if (day.is_special_item && day.day > player().login_bonus_day) return day;
    return series.empty() ? LoginBonusItemDTO() : series.back();
}

std::string LoginBonusService::getItemName(const LoginBonusItemDTO& day) {
    if (day.item.displayName.empty()) return "プレゼント";  // what only a newer app has
    return day.item.isThing() ? day.item.displayName : ZutaUtils::ItemUtil::getItemName(day.item_type);
}

void LoginBonusService::updateLoginStatus() {
    if (!hasDayLeft()) return;
    auto series = getLoginBonusItemInfolist();
    const LoginBonusItemDTO& today = series[player().login_bonus_day];
    if (today.day == static_cast<int>(series.size()))
        beginNextSeries();
    else
        ++player().login_bonus_day;
    player().next_login_bonus_earned_at = common()->getTomorrowRecoverTime();

    Transaction together;  // so that the item cannot be granted twice
    std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::LoginBonus);
    game()->getGiftBoxSvc()->addGift(GCoinID::LoginBonus, today,
                                     StringUtil::fill(message, {std::to_string(today.day)}));
    game()->savePlayerData();
    together.commit();
}

// ---- Extra bonuses ----

std::vector<ExtraLoginBonusDTO> LoginBonusService::getExtraLoginBonusList() {
    const auto before = allRows<PlayerExtraLoginBonusEntity>();
    auto bonuses = openRowsWhere<ExtraLoginBonusEntity>([&](auto& bonus) {
        return std::ranges::count(before, bonus.id, &PlayerExtraLoginBonusEntity::id) == 0 &&
               !ZutaUtils::DataUtil::getBonusItem(bonus).displayName.empty();  // else it waits for a newer app
    });
    std::ranges::stable_sort(bonuses, {}, &ExtraLoginBonusEntity::display_order);
    if (bonuses.empty()) return {};

    std::vector<ExtraLoginBonusDTO> news;
    Transaction together;
    for (const ExtraLoginBonusEntity& bonus : bonuses) {
        game()->getGiftBoxSvc()->addGift(GCoinID::ExtraLoginBonus, bonus, bonus.item_desc);
        PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->addRecord(bonus.id);
        news.push_back({bonus, ZutaUtils::DataUtil::getBonusItem(bonus)});
    }
    together.commit();
    return news;
}

// ---- What the party's leader says ----

CommonLoginBonusPhraseEntity LoginBonusService::getInfo(PhraseType type) {
    int speaker = idOf(sugoroku()->getLeadCharaType());
    auto find = [speaker, type](const auto& phrases) -> const CommonLoginBonusPhraseEntity* {
        for (const CommonLoginBonusPhraseEntity& phrase : phrases)
            if (phrase.chara_id == speaker && phrase.type == static_cast<int>(type)) return &phrase;
        return nullptr;
    };
    auto usual = allRows<LoginBonusPhraseEntity>();
    auto special = collaboration()->getCollaboLoginBonusPhraseInfoList();
    if (collaboration()->isCollaboCharaModeWithCharaIdInCollaboTerm(speaker))
        if (auto* phrase = find(special)) return *phrase;
    if (auto* phrase = find(usual)) return *phrase;
    return usual.empty() ? CommonLoginBonusPhraseEntity() : usual.front();
}

std::string LoginBonusService::getIntroPhrase() const {
    auto series = getLoginBonusItemInfolist();
    std::size_t today = player().login_bonus_day;
    return StringUtil::fill(getInfo(PhraseType::Intro).phrase,
                            {today < series.size() ? getItemName(series[today]) : ""});
}

std::string LoginBonusService::getGetPhrase(PhraseType type, int daysLeft) const {
    std::string phrase = StringUtil::replaceWord(getInfo(type).phrase, "%d", std::to_string(daysLeft));
    return StringUtil::replaceWord(phrase, "%s", getItemName(getClosestLimitedItemInfo(getLoginBonusItemInfolist())));
}
