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
#include "Utils/Random.h"
#include "Utils/StringUtil.h"
#include <algorithm>

using PWUtils::TimeUtil::getNow;
using Result = SlotLotteryService::Result;

static constexpr int onlyRow = 1;

bool CasinoService::init() {
    if (!PlayerDAO<PlayerCasinoEntity>::getInstance()->getEntityDataById(onlyRow, playerCasino)) return false;
    _param = rowOrBlank<CasinoParamEntity>(onlyRow);
    if (playerCasino.slot_state == 0) playerCasino.is_in_ultra_fever = false;
    return true;
}

void CasinoService::savePlayerCasinoData() {
    PlayerCasinoEntity stored = playerCasino;
    // A game's result is drawn when its first reel stops. Until then the game is stored as not yet played, else it
    // would be lost if the app is closed while all reels turn.
    const bool isGameWithoutResult = std::ranges::all_of(_reels, &ReelInfo::isRotating);
    if (isGameWithoutResult) {
        ++stored.slot_count_left;
        if (lottery()->isFever()) ++stored.fever_turn_left;
    }
    PlayerDAO<PlayerCasinoEntity>::getInstance()->updateData(stored);
}

// ---- Terms ----

std::vector<CasinoTermEntity> CasinoService::getCurrTermInfoList() const {
    constexpr int firstTerm = 3;  // rows 1 and 2 are other periods, such as that of the medal exchange
    return openRowsWhere<CasinoTermEntity>([](const CasinoTermEntity& term) { return term.id >= firstTerm; });
}

bool CasinoService::isInExchangeTerm() const {
    constexpr int exchangeTerm = 2;
    return std::ranges::count(openRows<CasinoTermEntity>(), exchangeTerm, &CasinoTermEntity::id) > 0;
}

// Called when the player comes to the casino, which is only open in certain periods, its terms. If a new one has begun,
// the games and the fever from the last one are lost. If two terms overlap, the later one counts.
void CasinoService::resetCasinoStatusIfNeeded() {
    const auto terms = getCurrTermInfoList();
    const bool hasNewTerm = !terms.empty() && terms.back().id != playerCasino.casino_ver;
    if (!hasNewTerm) return;
    playerCasino.casino_ver = terms.back().id;
    playerCasino.slot_count_left = 0;
    playerCasino.slot_nope_count_streak = 0;
    playerCasino.is_fever_owed = false;
    endFever();
    resetLtvParamPerDay();  // the day's counts for the analytics
    savePlayerCasinoData();
}

void CasinoService::assignGamesToCurrentTerm() {
    const auto terms = getCurrTermInfoList();
    if (!terms.empty()) playerCasino.casino_ver = terms.back().id;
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
    // If a game has several prices now, the first one counts.
    const auto repeatedGames = std::ranges::unique(games, {}, &CasinoCostEntity::type);
    games.erase(repeatedGames.begin(), repeatedGames.end());
    return games;
}

std::optional<CasinoCostEntity> CasinoService::getSlotCostInfo() const {
    for (const CasinoCostEntity& price : openRows<CasinoCostEntity>())
        if (price.type == slotGame) return price;
    return std::nullopt;
}

// The player buys games at the slot machine.
bool CasinoService::fillSlotCountByTicket() {
    const std::optional<CasinoCostEntity> offer = getSlotCostInfo();
    if (!isInCasinoTerm() || !offer) return false;
    const Price price{.tickets = offer->cost};
    if (!price.isAffordableInTickets()) return false;

    Transaction transaction;
    price.payInTickets();
    playerCasino.slot_count_left += offer->fill;
    assignGamesToCurrentTerm();  // else the games could be deleted as left over from an earlier opening of the casino
    playerCasino.slot_nope_count_streak = 0;  // the misses in a row; the host's comments depend on their number
    game()->savePlayerData();
    Goods::of(GoodsCode::ticket).logUse(price.tickets);  // for the support team
    transaction.commit();
    return true;
}

bool CasinoService::buyMoreSlotGames() {
    const bool isBought = fillSlotCountByTicket();
    if (!isBought) return false;
    ++playerCasino.slot_extend_count;
    CommonService::sendEvent("extendPlaySlot", std::to_string(playerCasino.slot_extend_count));
    return true;
}

void CasinoService::setSlotPlayedFlag() {
    const bool isFirstVisitToday = playerCasino.has_played_slot_today == 0;
    playerCasino.has_played_slot_today = 1;
    if (isFirstVisitToday) CommonService::sendEvent("playSlot", "");
}

// After some games at the slot machine, chance decides whether an ad appears (true).
bool CasinoService::countGameTowardsAd() {
    int& gamesSinceAd = playerCasino.slot_count_after_interstital_displayed;
    const bool isAdPossible = gamesSinceAd >= _param.slot_count_to_show_ad;
    if (!isAdPossible) {
        ++gamesSinceAd;
        return false;
    }
    gamesSinceAd = 0;  // even if chance decides against the ad
    const double percent = PWUtils::MathUtil::getRandom_0_1() * 100;
    return percent <= _param.slot_interstitial_prob;
}

PictureEntity CasinoService::getPictureInfo(PicType picture) const {
    const auto& pictures = allRows<PictureEntity>();
    if (pictures.empty()) return {};
    const auto index = static_cast<std::size_t>(picture);
    return index < pictures.size() ? pictures[index] : pictures.front();
}

// ---- The video that earns tickets ----

int CasinoService::getTimeLeftToShowVideo() const {
    constexpr int minute = 60;
    const std::int64_t secondsLeft = playerCasino.next_video_ad_enabled_at - getNow();
    return static_cast<int>(secondsLeft / minute + 1);
}

void CasinoService::grantTicketsForVideo() {
    sugoroku()->increaseTicket(_param.video_reward_ticket);
    constexpr std::int64_t minute = 60;
    playerCasino.next_video_ad_enabled_at = getNow() + minute * _param.video_reward_interval;
    game()->savePlayerData();
}

// ---- The host ----

void CasinoService::setCasinoChara() {
    if (isSlotHoldingOn()) return;
    const auto hosts = openRows<CasinoCharaEntity>();
    const CasinoCharaEntity* host = Random::oneOf(hosts);
    if (host) playerCasino.casino_chara_id = host->id;
}

CasinoCharaEntity CasinoService::getCasinoCharaInfo() const {
    const auto host = rowById<CasinoCharaEntity>(playerCasino.casino_chara_id);
    if (host) return *host;
    // The stored host is no longer in the master data.
    const auto& hosts = allRows<CasinoCharaEntity>();
    return hosts.empty() ? CasinoCharaEntity() : hosts.front();
}

std::string CasinoService::fillInSlotOffer(const std::string& text) const {
    using PWUtils::StringUtil::replaceWord;
    const CasinoCostEntity price = getSlotCostInfo().value_or(CasinoCostEntity());
    const std::string withCost = replaceWord(text, "{cost}", std::to_string(price.cost));
    return replaceWord(withCost, "{fill}", std::to_string(price.fill));
}

// There may be a special reaction to the third miss in a row, for example. The one with the lowest number of misses is
// the usual one.
static SlotCharaEntity chooseReactionToMiss(const std::vector<SlotCharaEntity>& reactions, int missesInRow) {
    const auto specialReaction = std::ranges::find(reactions, missesInRow, &SlotCharaEntity::param);
    if (specialReaction != reactions.end()) return *specialReaction;
    return *std::ranges::min_element(reactions, {}, &SlotCharaEntity::param);
}

// How the character beside the slot machine reacts to a game. nullopt: not at all.
std::optional<SlotCharaEntity> CasinoService::getHostReaction(Result result) const {
    if (result == Result::Event) return std::nullopt;  // the master data has no reactions to an event's own picture
    const bool isMiss = SlotLotteryService::isMiss(result);
    const int type = isMiss ? 0 : static_cast<int>(result);  // as the master data numbers the reactions
    const auto reactions = rowsWhere<SlotCharaEntity>([type, hostId = getCasinoCharaInfo().chara_id](const auto& row) {
        return row.chara_id == hostId && row.type == type;
    });
    if (reactions.empty()) return std::nullopt;
    if (!isMiss) return reactions.front();
    const int missesInRow = playerCasino.slot_nope_count_streak;
    return chooseReactionToMiss(reactions, missesInRow);
}

// ---- Stories ----

// The way to the casino begins with its introduction until the player has been there once. From then on, the player
// finds this story in the list of stories.
void CasinoService::setCasinoPlayedFlagIfNeeded() {
    if (playerCasino.has_played_casino) return;
    playerCasino.has_played_casino = true;
    constexpr int introduction = 1;
    Transaction transaction;
    savePlayerCasinoData();
    earnCasinoStory(introduction);
    transaction.commit();
}

void CasinoService::earnCasinoStory(int storyId) {
    PlayerCasinoStoryEntity story;
    story.story_id = storyId;
    PlayerDAO<PlayerCasinoStoryEntity>::getInstance()->addRecord(story);
}
