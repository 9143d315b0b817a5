// The part of SugorokuService for the dice, the party and its position.
#include "Service/Board/SugorokuService.h"
#include "DataModel/Board/DiceSquareEntity.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/CollaboDiceSquareEntity.h"
#include "DataModel/Event/PlayerEventEntity.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Shop/Balance.h"
#include "Service/Shop/Goods.h"
#include "Utils/Random.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include <functional>

using namespace PWUtils;
using TimeUtil::getNow;

static const SugorokuParamEntity& sugorokuParam() { return game()->getSugorokuParam(); }

// ---- Dice ----

// One die recovers after each interval. The save only says when the player will have the maximum
// (dice_count_fully_recovered_at), from which the number of dice is calculated.

bool SugorokuService::canThrowDice() const { return player().dice_count > 0; }
bool SugorokuService::isMaxDiceCount() const { return player().dice_count >= sugorokuParam().dice_max_count; }

// `secondsLeft`: until the last of the missing dice recovers.
static std::int64_t getMissingCount(std::int64_t secondsLeft, std::int64_t interval) {
    if (secondsLeft < 0) return 0;
    return secondsLeft / interval + 1;  // + 1: the die that recovers next needs less than a whole interval
}

// The dice that the player has thrown come back one by one. This gives the player those that are back by now. The save
// only has the time when the last one will be back, so their number follows from that.
void SugorokuService::updateDiceCountRecoveryTime() {
    if (isMaxDiceCount() || !common()->hasServerTime()) return;  // the phone's own clock may be wrong
    const std::int64_t now = getNow();
    const std::int64_t interval = std::max<std::int64_t>(sugorokuParam().dice_recovery_interval, 1);
    const std::int64_t maxCount = sugorokuParam().dice_max_count;
    std::int64_t& maximumReachedAt = player().dice_count_fully_recovered_at;
    // New master data may have shortened the interval. Then the missing dice recover earlier than planned.
    maximumReachedAt = std::min(maximumReachedAt, now + (maxCount - player().dice_count) * interval);
    // If each die takes 5 minutes, and the last one will be there in 12 minutes, then 3 dice are still missing.
    const std::int64_t recoveredCount = maxCount - getMissingCount(maximumReachedAt - now, interval);
    player().dice_count = std::max(player().dice_count, static_cast<int>(recoveredCount));
}

static void reportLastDieUsed() {
    const int eventId = events()->getOpenEventId();
    if (!events()->getPlayerEventInfo(eventId)) return;
    PlayerEventEntity& progress = events()->getProgress(eventId);
    ++progress.dice_count_zero;
    CommonService::sendEventMetaps("diceCountZero", std::to_string(progress.id), progress.dice_count_zero);
}

// Called when the player throws a die. Thrown dice come back one by one, each after the same interval. The save does
// not have a time for each of them, but only the time when the last one will be back.
void SugorokuService::decreaseDiceCount() {
    if (!canThrowDice()) return;
    const std::int64_t interval = sugorokuParam().dice_recovery_interval;
    std::int64_t& maximumReachedAt = player().dice_count_fully_recovered_at;
    const bool wasRecovering = !isMaxDiceCount();
    --player().dice_count;
    if (wasRecovering) {
        maximumReachedAt += interval;  // the thrown die comes back after all others
    } else {
        // No die was missing, so the first interval begins now. Squares can give more dice than the maximum. While the
        // player has so many, missingCount is 0 or negative, and there is nothing to wait for.
        const int missingCount = sugorokuParam().dice_max_count - player().dice_count;
        maximumReachedAt = getNow() + missingCount * interval;
    }
    if (player().dice_count == 0) reportLastDieUsed();
}

void SugorokuService::increaseDiceCount(int count) {
    // The player may have more dice than new master data allows. These are not taken away.
    const int maxCount = std::max(sugorokuParam().dice_earn_max_count, player().dice_count);
    player().dice_count = std::min(player().dice_count + count, maxCount);
    recoverDiceCount(count);  // fewer dice are missing now, so the maximum is reached earlier
}

void SugorokuService::recoverDiceCount(int count) {
    player().dice_count_fully_recovered_at -= count * sugorokuParam().dice_recovery_interval;
}

void SugorokuService::recoverDiceCountMax() {
    player().dice_count_fully_recovered_at = getNow() - 1;
    game()->savePlayerData();
}

bool SugorokuService::grantDiceForVideo() {
    updateDiceCountRecoveryTime();  // the last missing die may have recovered during the video
    if (isMaxDiceCount()) return false;
    player().available_video_count = std::max(player().available_video_count - 1, 0);
    recoverDiceCount(game()->getCommonParam().recover_video_count);
    game()->savePlayerData();
    return true;
}

PlayerDiceEntity SugorokuService::getDice() const {
    return rowById<PlayerDiceEntity>(1).value_or(PlayerDiceEntity{.id = 1});
}

int SugorokuService::getUsableSilverDiceCount() const {
    const int missingCount = std::max(sugorokuParam().dice_max_count - player().dice_count, 0);
    const int recoveryCount = std::max(sugorokuParam().silver_dice_recovery_count, 1);  // for one silver die
    const int neededCount = (missingCount + recoveryCount - 1) / recoveryCount;
    return std::min(neededCount, getDice().silver_dice_count);
}

void SugorokuService::addGoldAndSilverDice(int gold, int silver) {
    PlayerDiceEntity dice = getDice();
    changeBalance(dice.gold_dice_count, gold);
    changeBalance(dice.silver_dice_count, silver);
    PlayerDAO<PlayerDiceEntity>::getInstance()->put(dice);
}

void SugorokuService::earnGoldDice(int count) { addGoldAndSilverDice(/*gold=*/count, /*silver=*/0); }
void SugorokuService::earnSilverDice(int count) { addGoldAndSilverDice(/*gold=*/0, /*silver=*/count); }

// A gold die brings back all missing dice. Only a player who has one gets the button for using it.
bool SugorokuService::useGoldDice() {
    updateDiceCountRecoveryTime();  // first, as the last missing die may have recovered by itself
    if (isMaxDiceCount()) return false;
    Transaction transaction;
    addGoldAndSilverDice(/*gold=*/-1, /*silver=*/0);
    recoverDiceCountMax();
    Goods::of(GoodsCode::goldDice).logUse(1);  // for the support team
    transaction.commit();
    return true;
}

// Each silver die brings back a few ordinary dice. False only if the player has the maximum of these already.
bool SugorokuService::useSilverDice(int count) {
    updateDiceCountRecoveryTime();
    if (isMaxDiceCount()) return false;
    const int spentCount = std::min(count, getUsableSilverDiceCount());  // no more than the player has, or needs
    Transaction transaction;
    addGoldAndSilverDice(/*gold=*/0, /*silver=*/-spentCount);
    recoverDiceCount(spentCount * sugorokuParam().silver_dice_recovery_count);
    game()->savePlayerData();
    Goods::of(GoodsCode::silverDice).logUse(spentCount);
    transaction.commit();
    return true;
}

// On some squares, the party finds dice. Each of the possible finds is a number of dice, and what the leader says then.
// A leader in clothes of the open collaboration can have finds of its own.
static std::vector<CommonDiceSquareEntity> getDiceFinds(int leaderId) {
    const bool wearsOpenCollabo = collaboration()->isCollaboCharaModeWithCharaIdInCollaboTerm(leaderId);
    if (wearsOpenCollabo) {
        const std::vector<CollaboDiceSquareEntity> finds = collaboration()->getCollaboDiceRecoveryInfoList();
        if (!finds.empty()) return {finds.begin(), finds.end()};
    }
    const std::vector<DiceSquareEntity>& finds = allRows<DiceSquareEntity>();
    return {finds.begin(), finds.end()};
}

CommonDiceSquareEntity SugorokuService::getDiceRecoveryInfoAtSquare() const {
    const std::vector<CommonDiceSquareEntity> finds = getDiceFinds(idOf(getLeadCharaType()));
    const CommonDiceSquareEntity* drawn = Random::oneByWeight(finds, [](auto& find) { return find.probability; });
    return drawn ? *drawn : CommonDiceSquareEntity();
}

// ---- The party ----

void SugorokuService::enterBoard(int eventId) {
    events()->enterBoard(eventId);
    player().is_in_event_sugoroku = eventId != 0;
    if (eventId != 0) return;
    game()->getSugorokuMapSvc()->initMapList();
    game()->getSugorokuMapSvc()->leaveAreaIfItHasNoBoard();
}

std::vector<CharaDTO> SugorokuService::getCharaListInCharaSelect() const {
    std::vector<CharaDTO> characters = game()->_playerCharaList;
    std::ranges::stable_sort(characters, std::less(), &CharaDTO::pos);
    return characters;
}

static constexpr auto travels = [](const auto& chara) { return chara.state; };

// Event boards have a party of their own, which the player arranges in the character selection.
std::vector<PlayerEventCharaEntity> SugorokuService::getEventCharaListInCharaSelect() const {
    std::vector<PlayerEventCharaEntity> characters = events()->getPlayerEventCharaInfo();
    // In a dungeon, the player does not choose who travels: all do whom the party has freed.
    if (dungeon()->isInDungeonMap()) {
        for (PlayerEventCharaEntity& chara : characters) {
            const bool isFree = dungeon()->canCharaJoinParty(events()->getPlayedEventId(), charaOf(chara.id));
            chara.state = isFree;  // `state` tells whether the character travels or rests
        }
    }
    std::ranges::stable_sort(characters, std::less(), &PlayerEventCharaEntity::pos);
    std::ranges::stable_partition(characters, travels);
    return characters;
}

template <class Chara> static std::vector<Chara> withoutResting(std::vector<Chara> characters) {
    std::erase_if(characters, std::not_fn(travels));
    return characters;
}

std::vector<CharaDTO> SugorokuService::getCharaListInSugoroku() const {
    return withoutResting(getCharaListInCharaSelect());
}
std::vector<PlayerEventCharaEntity> SugorokuService::getCharaListInEventSugoroku() const {
    return withoutResting(getEventCharaListInCharaSelect());
}

template <class Chara> static std::vector<int> getIds(const std::vector<Chara>& party) {
    std::vector<int> ids;
    for (const Chara& chara : party) ids.push_back(chara.id);
    return ids;
}

std::vector<int> SugorokuService::getTravellingIds() const {
    return events()->getIsEventMapMode() ? getIds(getCharaListInEventSugoroku()) : getIds(getCharaListInSugoroku());
}

bool SugorokuService::isResting(int charaId) const {
    return game()->findPlayerChara(charaId) && std::ranges::count(getTravellingIds(), charaId) == 0;
}

CharaType SugorokuService::getLeadCharaType() const {
    const std::vector<int> ids = getTravellingIds();
    return ids.empty() ? CharaType::First : charaOf(ids.front());
}

int SugorokuService::getSelectedClothesId(CharaType chara) const {
    if (!events()->getIsEventMapMode()) return game()->getPlayerCharaInfo(chara).clothes_id;
    for (const auto& member : events()->getPlayerEventCharaInfo())
        if (member.id == idOf(chara)) return member.clothes_id;
    return 0;
}

void SugorokuService::keepPrevPlayerInfo() {
    _previousParties.push_back({game()->_playerCharaList, events()->getPlayerEventCharaInfo()});
}

void SugorokuService::acceptPartyChanges() {
    if (!_previousParties.empty()) _previousParties.pop_back();
    std::ranges::fill(_previousParties, Parties{game()->_playerCharaList, events()->getPlayerEventCharaInfo()});
}

template <class Chara> static void setClothes(std::vector<Chara>& party, CharaType chara, int clothesId) {
    for (Chara& member : party)
        if (member.id == idOf(chara)) member.clothes_id = clothesId;
}

// The character selection keeps copies of the party, to undo changes. If the player chooses clothes in the album
// meanwhile, an undo must not bring the old ones back.
void SugorokuService::setClothesInUndoCopies(CharaType chara, int clothesId) {
    const bool isOnEventBoard = events()->getIsEventMapMode();  // event boards have a party of their own
    for (Parties& copy : _previousParties) {
        if (isOnEventBoard)
            setClothes(copy.eventParty, chara, clothesId);
        else
            setClothes(copy.mainParty, chara, clothesId);
    }
}

// Called when the player leaves the character selection without accepting the changes to the party.
void SugorokuService::rewindPrevPlayerInfo() {
    if (_previousParties.empty()) return;
    const Parties previous = std::move(_previousParties.back());
    _previousParties.pop_back();
    // Restores only what the player can change in the character selection. Other things, such as a character's love,
    // may have grown meanwhile.
    for (const CharaDTO& before : previous.mainParty) {
        CharaDTO* chara = game()->findPlayerChara(before.id);
        if (!chara) continue;
        chara->state = before.state;
        chara->pos = before.pos;
        chara->clothes_id = before.clothes_id;
    }
    if (!previous.eventParty.empty()) events()->setPlayerEventCharaInfo(previous.eventParty);
}

IntVec2 SugorokuService::getCaravanPos() const { return StringUtil::getIntPosFromString(player().caravan_pos); }
CaravanDirection SugorokuService::getCaravanDir() const { return Road::directionOf(player().caravan_direction); }
void SugorokuService::setCaravanPos(IntVec2 position) { player().caravan_pos = StringUtil::getStrFromIntPos(position); }

void SugorokuService::saveCaravanInfo(IntVec2 position, CaravanDirection direction) {
    setCaravanPos(position);
    player().caravan_direction = static_cast<int>(direction);
}

void SugorokuService::saveCaravanInfo(int areaId, IntVec2 position, CaravanDirection direction) {
    player().area_id = areaId;
    saveCaravanInfo(position, direction);
}

IntVec2 SugorokuService::getEventCaravanPos(int eventId) const {
    return StringUtil::getIntPosFromString(events()->getProgress(eventId).curr_pos);
}

CaravanDirection SugorokuService::getEventCaravanDir(int eventId) const {
    return Road::directionOf(events()->getProgress(eventId).caravan_direction);
}

void SugorokuService::saveEventCaravanInfo(int eventId, IntVec2 position, CaravanDirection direction) {
    setEventCaravanPos(eventId, position);
    events()->getProgress(eventId).caravan_direction = static_cast<int>(direction);
}

void SugorokuService::setEventCaravanPos(int eventId, IntVec2 position) {
    events()->getProgress(eventId).curr_pos = StringUtil::getStrFromIntPos(position);
}
