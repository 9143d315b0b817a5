#include "Service/Casino/CasinoService.h"
#include "DataModel/Casino/PlayerCasinoStoryEntity.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Rows.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"
#include "Service/OpenRows.h"
#include "Service/Shop/Balance.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/Price.h"
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"
#include <algorithm>

using PWUtils::TimeUtil::getNow;
using Result = SlotLotteryService::Result;

static constexpr int theOneRow = 1;

bool CasinoService::init() {
    if (!PlayerDAO<PlayerCasinoEntity>::getInstance()->getEntityDataById(theOneRow, playerCasino)) return false;
    _param = rowOrBlank<CasinoParamEntity>(theOneRow);
    if (playerCasino.slot_state == 0) playerCasino.is_in_ultra_fever = false;
    return true;
}

// While all reels turn, a game has no result yet, and is stored as one that is still to be played.
void CasinoService::savePlayerCasinoData() {
    PlayerCasinoEntity stored = playerCasino;
    if (std::ranges::all_of(_reels, &ReelInfo::isRotating)) {
        ++stored.slot_count_left;
        if (lottery()->isFever()) ++stored.fever_turn_left;
    }
    PlayerDAO<PlayerCasinoEntity>::getInstance()->updateData(stored);
}

// ---- Terms ----

std::vector<CasinoTermEntity> CasinoService::getCurrTermInfoList() const {
    constexpr int firstTerm = 3;
    return openRowsWhere<CasinoTermEntity>([](const CasinoTermEntity& term) { return term.id >= firstTerm; });
}

bool CasinoService::isInExchangeTerm() const {
    constexpr int exchangeTerm = 2;
    return std::ranges::count(openRows<CasinoTermEntity>(), exchangeTerm, &CasinoTermEntity::id) > 0;
}

void CasinoService::resetCasinoStatusIfNeeded() {
    auto terms = getCurrTermInfoList();
    if (terms.empty() || terms.back().id == playerCasino.casino_ver) return;
    playerCasino.casino_ver = terms.back().id;
    playerCasino.slot_count_left = playerCasino.slot_nope_count_streak = 0;
    playerCasino.slot_state = playerCasino.fever_turn_left = 0;
    playerCasino.is_in_ultra_fever = playerCasino.is_fever_owed = false;
    resetLtvParamPerDay();
    savePlayerCasinoData();
}

void CasinoService::joinTerm() {
    if (auto terms = getCurrTermInfoList(); !terms.empty()) playerCasino.casino_ver = terms.back().id;
}

void CasinoService::resetLtvParamPerDay() { playerCasino.has_played_slot_today = playerCasino.slot_extend_count = 0; }

// ---- Medals, and the tickets for ultra fevers ----

std::int64_t CasinoService::earnMedal(std::int64_t count) {
    std::int64_t before = playerCasino.medal_count;
    changeBalance(playerCasino.medal_count, count);
    return playerCasino.medal_count - before;
}

void CasinoService::consumeMedal(std::int64_t price) {
    earnMedal(-price);
    savePlayerCasinoData();
}

void CasinoService::incUltraFeverTicketCount(int count) {
    changeBalance(playerCasino.ultra_fever_ticket, count);
    savePlayerCasinoData();
}

bool CasinoService::decUltraFeverTicketCount() {
    if (playerCasino.ultra_fever_ticket < 1) return false;
    incUltraFeverTicketCount(-1);
    Goods::of(GoodsCode::ultraFeverTicket).logUse(1);
    return true;
}

// ---- Games ----

std::vector<CasinoCostEntity> CasinoService::getCasinoGameList() const {
    auto games = openRows<CasinoCostEntity>();
    std::ranges::stable_sort(games, {}, &CasinoCostEntity::type);
    const auto otherPrices = std::ranges::unique(games, {}, &CasinoCostEntity::type);  // the first open one counts
    games.erase(otherPrices.begin(), otherPrices.end());
    return games;
}

std::optional<CasinoCostEntity> CasinoService::getSlotCostInfo() const {
    for (const CasinoCostEntity& price : openRows<CasinoCostEntity>())
        if (price.type == slotGame) return price;
    return std::nullopt;
}

bool CasinoService::fillSlotCountByTicket() {
    auto price = getSlotCostInfo();
    if (!isInCasinoTerm() || !price || !Price{price->cost}.payInTickets()) return false;
    joinTerm();
    playerCasino.slot_count_left += price->fill;
    playerCasino.slot_nope_count_streak = 0;
    Transaction together;
    game()->savePlayerData();
    Goods::of(GoodsCode::ticket).logUse(price->cost);
    together.commit();
    return true;
}

bool CasinoService::extendSlotCountByTicket() {
    if (!fillSlotCountByTicket()) return false;
    CommonService::sendEvent("extendPlaySlot", std::to_string(++playerCasino.slot_extend_count));
    return true;
}

void CasinoService::setSlotPlayedFlag() {
    if (std::exchange(playerCasino.has_played_slot_today, 1) == 0) CommonService::sendEvent("playSlot", "");
}

bool CasinoService::countGameTowardsAd() {
    int& games = playerCasino.slot_count_after_interstital_displayed;
    if (games++ < _param.slot_count_to_show_ad) return false;
    games = 0;
    return PWUtils::MathUtil::getRandom_0_1() * 100 <= _param.slot_interstitial_prob;
}

PictureEntity CasinoService::getPictureInfo(PicType picture) const {
    const auto& pictures = allRows<PictureEntity>();
    if (pictures.empty()) return {};
    auto index = static_cast<std::size_t>(picture);
    return pictures[index < pictures.size() ? index : 0];
}

// ---- The video that earns tickets ----

int CasinoService::getTimeLeftToShowVideo() const {
    return static_cast<int>((playerCasino.next_video_ad_enabled_at - getNow()) / 60 + 1);
}

void CasinoService::earnVideoTickets() {
    sugoroku()->increaseTicket(_param.video_reward_ticket);
    playerCasino.next_video_ad_enabled_at = getNow() + 60L * _param.video_reward_interval;
    game()->savePlayerData();
}

// ---- The host ----

void CasinoService::setCasinoChara() {
    if (isSlotHoldingOn()) return;
    auto hosts = openRows<CasinoCharaEntity>();
    if (const CasinoCharaEntity* host = Draw::any(hosts)) playerCasino.casino_chara_id = host->id;
}

CasinoCharaEntity CasinoService::getCasinoCharaInfo() const {
    if (auto host = rowById<CasinoCharaEntity>(playerCasino.casino_chara_id)) return *host;
    const auto& hosts = allRows<CasinoCharaEntity>();  // the stored host is no longer in the master data
    return hosts.empty() ? CasinoCharaEntity() : hosts.front();
}

std::string CasinoService::fillInSlotPrice(const std::string& text) const {
    using PWUtils::StringUtil::replaceWord;
    auto price = getSlotCostInfo().value_or(CasinoCostEntity());
    return replaceWord(replaceWord(text, "{cost}", std::to_string(price.cost)), "{fill}", std::to_string(price.fill));
}

std::optional<SlotCharaEntity> CasinoService::getSlotCharaAnim(Result result) const {
    if (result == Result::Event) return std::nullopt;
    bool isMiss = result > Result::SkullAll;
    int type = isMiss ? 0 : static_cast<int>(result);
    auto reactions = rowsWhere<SlotCharaEntity>([type, host = getCasinoCharaInfo().chara_id](auto& reaction) {
        return reaction.chara_id == host && reaction.type == type;
    });
    if (reactions.empty()) return std::nullopt;
    if (!isMiss) return reactions.front();
    // Certain lengths of a losing streak have their own reaction.
    auto ofStreak = std::ranges::find(reactions, playerCasino.slot_nope_count_streak, &SlotCharaEntity::param);
    return ofStreak == reactions.end() ? *std::ranges::min_element(reactions, {}, &SlotCharaEntity::param) : *ofStreak;
}

// ---- Stories ----

void CasinoService::setCasinoPlayedFlagIfNeeded() {
    if (std::exchange(playerCasino.has_played_casino, true)) return;
    constexpr int introduction = 1;
    Transaction together;
    savePlayerCasinoData();
    earnCasinoStory(introduction);
    together.commit();
}

void CasinoService::earnCasinoStory(int storyId) {
    PlayerCasinoStoryEntity story;
    story.story_id = storyId;
    PlayerDAO<PlayerCasinoStoryEntity>::getInstance()->addRecord(story);
}
