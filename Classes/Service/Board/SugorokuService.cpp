// SugorokuService: the dice, the party and its position.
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
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"

using namespace PWUtils;
using TimeUtil::getNow;

static const SugorokuParamEntity& sugorokuParam() { return game()->getSugorokuParam(); }

// ---- Dice ----

// Only the time at which the dice will be full is stored; each missing die is one recovery interval before it.
static std::int64_t& fullAt() { return player().dice_count_fully_recovered_at; }

bool SugorokuService::canThrowDice() const { return player().dice_count > 0; }
bool SugorokuService::isMaxDiceCount() const { return player().dice_count >= sugorokuParam().dice_max_count; }

void SugorokuService::updateDiceCountRecoveryTime() {
    if (isMaxDiceCount() || !common()->hasServerTime()) return;
    const std::int64_t interval = std::max<std::int64_t>(sugorokuParam().dice_recovery_interval, 1),
                       full = sugorokuParam().dice_max_count;
    // No missing die takes longer than one interval, which new master data may have shortened.
    fullAt() = std::min(fullAt(), getNow() + (full - player().dice_count) * interval);
    const std::int64_t wait = fullAt() - getNow(), count = wait < 0 ? full : full - 1 - wait / interval;
    player().dice_count = std::max(player().dice_count, static_cast<int>(count));
}

void SugorokuService::decreaseDiceCount() {
    if (!canThrowDice()) return;
    std::int64_t interval = sugorokuParam().dice_recovery_interval;
    if (isMaxDiceCount())
        fullAt() = getNow() + (sugorokuParam().dice_max_count - player().dice_count + 1) * interval;
    else
        fullAt() += interval;
    if (--player().dice_count > 0) return;

    const int event = events()->getOpenEventId();
    if (!events()->getPlayerEventInfo(event)) return;
    PlayerEventEntity& progress = events()->getProgress(event);
    ++progress.dice_count_zero;
    CommonService::sendEventMetaps("diceCountZero", std::to_string(progress.id), progress.dice_count_zero);
}

void SugorokuService::increaseDiceCount(int count) {
    // New master data may allow fewer than she has.
    const int most = std::max(sugorokuParam().dice_earn_max_count, player().dice_count);
    player().dice_count = std::min(player().dice_count + count, most);
    recoverDiceCount(count);
}

void SugorokuService::recoverDiceCount(int count) { fullAt() -= count * sugorokuParam().dice_recovery_interval; }

void SugorokuService::recoverDiceCountMax() {
    fullAt() = getNow() - 1;
    game()->savePlayerData();
}

// The stock may have filled up by itself since the player was asked.
bool SugorokuService::hasRoomForDice() {
    updateDiceCountRecoveryTime();
    return !isMaxDiceCount();
}

bool SugorokuService::earnVideoDice() {
    if (!hasRoomForDice()) return false;
    player().available_video_count = std::max(player().available_video_count - 1, 0);
    recoverDiceCount(game()->getCommonParam().recover_video_count);
    game()->savePlayerData();
    return true;
}

PlayerDiceEntity SugorokuService::getDice() const {
    return rowById<PlayerDiceEntity>(1).value_or(PlayerDiceEntity{.id = 1});
}

int SugorokuService::getUsableSilverDiceCount() const {
    const int missing = std::max(sugorokuParam().dice_max_count - player().dice_count, 0),
              each = std::max(sugorokuParam().silver_dice_recovery_count, 1);
    return std::min((missing + each - 1) / each, getDice().silver_dice_count);
}

template <class Change> static void changeDice(Change change) {
    PlayerDiceEntity dice = sugoroku()->getDice();
    change(dice);
    PlayerDAO<PlayerDiceEntity>::getInstance()->put(dice);
}

bool SugorokuService::useGoldDice() {
    if (!hasRoomForDice()) return false;
    Transaction together;  // so that the item is never spent without the dice
    changeDice([](PlayerDiceEntity& dice) { changeBalance(dice.gold_dice_count, -1); });
    recoverDiceCountMax();
    Goods::of(GoodsCode::goldDice).logUse(1);
    together.commit();
    return true;
}

bool SugorokuService::useSilverDice(int count) {
    if (!hasRoomForDice()) return false;
    count = std::min(count, getUsableSilverDiceCount());
    Transaction together;
    changeDice([count](PlayerDiceEntity& dice) { changeBalance(dice.silver_dice_count, -count); });
    recoverDiceCount(count * sugorokuParam().silver_dice_recovery_count);
    game()->savePlayerData();
    Goods::of(GoodsCode::silverDice).logUse(count);
    together.commit();
    return true;
}

void SugorokuService::earnGoldDice(int count) {
    changeDice([count](PlayerDiceEntity& dice) { changeBalance(dice.gold_dice_count, count); });
}

void SugorokuService::earnSilverDice(int count) {
    changeDice([count](PlayerDiceEntity& dice) { changeBalance(dice.silver_dice_count, count); });
}

CommonDiceSquareEntity SugorokuService::getDiceRecoveryInfoAtSquare() const {
    CollaborationService* collaborations = collaboration();
    std::vector<CommonDiceSquareEntity> gains;
    if (collaborations->isCollaboCharaModeWithCharaIdInCollaboTerm(idOf(getLeadCharaType())))
        for (const auto& gain : collaborations->getCollaboDiceRecoveryInfoList()) gains.push_back(gain);
    if (gains.empty())
        for (const auto& gain : allRows<DiceSquareEntity>()) gains.push_back(gain);
    const auto* drawn = Draw::weighted(gains, [](const auto& gain) { return gain.probability; });
    return drawn ? *drawn : CommonDiceSquareEntity();
}

// ---- The party ----

void SugorokuService::enterBoard(int eventId) {
    events()->enterBoard(eventId);
    player().is_in_event_sugoroku = eventId != 0;
    if (eventId != 0) return;
    game()->getSugorokuMapSvc()->initMapList();
    game()->getSugorokuMapSvc()->leaveMissingArea();
}

std::vector<CharaDTO> SugorokuService::getCharaListInCharaSelect() const {
    auto party = game()->_playerCharaList;
    std::stable_sort(party.begin(), party.end(), [](auto& a, auto& b) { return a.pos < b.pos; });
    return party;
}

std::vector<PlayerEventCharaEntity> SugorokuService::getEventCharaListInCharaSelect() const {
    auto party = events()->getPlayerEventCharaInfo();
    if (dungeon()->isInDungeonMap())  // there all freed characters travel, and no others
        for (auto& chara : party)
            chara.state = dungeon()->canCharaJoinParty(events()->getPlayedEventId(), charaOf(chara.id));
    std::stable_sort(party.begin(), party.end(),
                     [](auto& a, auto& b) { return a.state != b.state ? a.state > b.state : a.pos < b.pos; });
    return party;
}

template <class Chara> static std::vector<Chara> travelling(std::vector<Chara> party) {
    std::erase_if(party, [](const Chara& chara) { return !chara.state; });
    return party;
}

std::vector<CharaDTO> SugorokuService::getCharaListInSugoroku() const {
    return travelling(getCharaListInCharaSelect());
}
std::vector<PlayerEventCharaEntity> SugorokuService::getCharaListInEventSugoroku() const {
    return travelling(getEventCharaListInCharaSelect());
}

std::vector<int> SugorokuService::getTravellers() const {
    std::vector<int> ids;
    auto add = [&ids](const auto& party) {
        for (const auto& chara : party) ids.push_back(chara.id);
    };
    events()->getIsEventMapMode() ? add(getCharaListInEventSugoroku()) : add(getCharaListInSugoroku());
    return ids;
}

bool SugorokuService::isResting(int charaId) const {
    return game()->findPlayerChara(charaId) && std::ranges::count(getTravellers(), charaId) == 0;
}

CharaType SugorokuService::getLeadCharaType() const {
    const auto travellers = getTravellers();
    return travellers.empty() ? CharaType::First : charaOf(travellers.front());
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

void SugorokuService::acceptPlayerInfo() {
    std::ranges::fill(_previousParties, Parties{game()->_playerCharaList, events()->getPlayerEventCharaInfo()});
}

void SugorokuService::acceptClothes(CharaType chara, int clothesId) {
    auto dress = [=](auto& party) {
        for (auto& member : party)
            if (member.id == idOf(chara)) member.clothes_id = clothesId;
    };
    for (auto& [own, ofEvent] : _previousParties) events()->getIsEventMapMode() ? dress(ofEvent) : dress(own);
}

// Takes back only what the player chose there: meanwhile a visit may have ended and raised somebody's love.
void SugorokuService::rewindPrevPlayerInfo() {
    if (_previousParties.empty()) return;
    const Parties previous = std::move(_previousParties.back());
    _previousParties.pop_back();
    for (const CharaDTO& before : previous.own) {
        CharaDTO* chara = game()->findPlayerChara(before.id);
        if (!chara) continue;
        chara->state = before.state;
        chara->pos = before.pos;
        chara->clothes_id = before.clothes_id;
    }
    if (!previous.ofEvent.empty()) events()->setPlayerEventCharaInfo(previous.ofEvent);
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
