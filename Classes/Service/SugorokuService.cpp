// Dice, the party and its place.
#include "Service/SugorokuService.h"
#include "DataModel/CollaboDiceSquareEntity.h"
#include "DataModel/DiceSquareEntity.h"
#include "DataModel/PlayerEventEntity.h"
#include "DataModel/Rows.h"
#include "Service/CollaborationService.h"
#include "Service/CommonService.h"
#include "Service/EventService.h"
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"

using namespace PWUtils;
using TimeUtil::getNow;

static GameManager* game() { return GameManager::getInstance(); }
static PlayerEntity& player() { return game()->_playerEntity; }
static const SugorokuParamEntity& limits() { return game()->getSugorokuParam(); }

// ---- Dice ----

// The clock is one instant: when the stock will be full. Each missing die is one interval before it.
static long& fullAt() { return player().dice_count_fully_recovered_at; }

bool SugorokuService::canThrowDice() const { return player().dice_count > 0; }
bool SugorokuService::isMaxDiceCount() const { return player().dice_count >= limits().dice_max_count; }

void SugorokuService::updateDiceCountRecoveryTime() {
    if (isMaxDiceCount()) return;
    long wait = fullAt() - getNow(), interval = std::max(limits().dice_recovery_interval, 1L),
         full = limits().dice_max_count;
    long count = wait < 0 ? full : full - 1 - wait / interval;
    if (count < 0) fullAt() = getNow() + full * interval;  // never further away than an empty stock
    player().dice_count = static_cast<int>(std::max(count, 0L));
}

void SugorokuService::decreaseDiceCount() {
    if (!canThrowDice()) return;
    long interval = limits().dice_recovery_interval;
    if (isMaxDiceCount())
        fullAt() = getNow() + (limits().dice_max_count - player().dice_count + 1) * interval;
    else
        fullAt() += interval;
    if (--player().dice_count > 0) return;

    EventService* events = game()->getEventSvc();
    if (!events->isLatestEventMapOpen()) return;
    PlayerEventEntity& progress = events->getPlayerEventInfo(events->getOpenEventId());
    if (progress.id == 0) return;
    ++progress.dice_count_zero;
    CommonService::sendEventMetaps("diceCountZero", std::to_string(progress.id), progress.dice_count_zero);
}

void SugorokuService::increaseDiceCount(int count) {
    player().dice_count = std::min(player().dice_count + count, limits().dice_earn_max_count);
    recoverDiceCount(count);
}

void SugorokuService::recoverDiceCount(int count) { fullAt() -= count * limits().dice_recovery_interval; }

void SugorokuService::recoverDiceCountMax() {
    fullAt() = getNow();
    game()->savePlayerData();
}

void SugorokuService::earnVideoDice() {
    player().available_video_count = std::max(player().available_video_count - 1, 0);
    recoverDiceCount(game()->getCommonParam().recover_video_count);
    game()->savePlayerData();
}

PlayerDiceEntity SugorokuService::getDice() const {
    PlayerDiceEntity dice;
    PlayerDAO<PlayerDiceEntity>::getInstance()->getEntityDataById(1, dice);
    return dice;
}

int SugorokuService::getUsableSilverDiceCount() const {
    return std::clamp(limits().dice_max_count - player().dice_count, 0, getDice().silver_dice_count);
}

template <class Change> static void changeDice(Change change) {
    auto* table = PlayerDAO<PlayerDiceEntity>::getInstance();
    PlayerDiceEntity dice;
    if (!table->getEntityDataById(1, dice)) return;
    change(dice);
    table->updateData(dice);
}

void SugorokuService::useGoldDice() {
    constexpr int goldDice = 1;
    changeDice([](PlayerDiceEntity& dice) { dice.gold_dice_count = std::max(dice.gold_dice_count - 1, 0); });
    recoverDiceCountMax();
    CommonService::addItemLog(goldDice, 1);
}

void SugorokuService::useSilverDice(int count) {
    constexpr int silverDice = 2;
    changeDice(
        [count](PlayerDiceEntity& dice) { dice.silver_dice_count = std::max(dice.silver_dice_count - count, 0); });
    recoverDiceCount(count * limits().silver_dice_recovery_count);
    game()->savePlayerData();
    CommonService::addItemLog(silverDice, count);
}

void SugorokuService::earnGoldDice(int count) {
    changeDice([count](PlayerDiceEntity& dice) { dice.gold_dice_count += count; });
}

void SugorokuService::earnSilverDice(int count) {
    changeDice([count](PlayerDiceEntity& dice) { dice.silver_dice_count += count; });
}

CommonDiceSquareEntity SugorokuService::getDiceRecoveryInfoAtSquare() const {
    CollaborationService* collaborations = game()->getCollaborationSvc();
    std::vector<CommonDiceSquareEntity> gains;
    if (collaborations->isCollaboCharaModeWithCharaIdInCollaboTerm(static_cast<int>(getLeadCharaType()) + 1))
        for (const auto& gain : collaborations->getCollaboDiceRecoveryInfoList()) gains.push_back(gain);
    else
        for (const auto& gain : allRows<DiceSquareEntity>()) gains.push_back(gain);
    const auto* drawn = Draw::weighted(gains, [](const auto& gain) { return gain.probability; });
    return drawn ? *drawn : CommonDiceSquareEntity();
}

// ---- The party ----

std::vector<CharaDTO> SugorokuService::getCharaListInCharaSelect() const {
    auto party = game()->_playerCharaList;
    std::stable_sort(party.begin(), party.end(), [](auto& a, auto& b) { return a.pos < b.pos; });
    return party;
}

std::vector<PlayerEventCharaEntity> SugorokuService::getEventCharaListInCharaSelect() const {
    auto party = game()->getEventSvc()->getPlayerEventCharaInfo();
    std::stable_sort(party.begin(), party.end(),
                     [](auto& a, auto& b) { return a.state != b.state ? a.state > b.state : a.pos < b.pos; });
    return party;
}

template <class Chara> static std::vector<Chara> travelling(std::vector<Chara> party) {
    std::erase_if(party, [](const Chara& chara) { return chara.state == 0; });
    return party;
}

std::vector<CharaDTO> SugorokuService::getCharaListInSugoroku() const {
    return travelling(getCharaListInCharaSelect());
}
std::vector<PlayerEventCharaEntity> SugorokuService::getCharaListInEventSugoroku() const {
    return travelling(getEventCharaListInCharaSelect());
}

CharaType SugorokuService::getLeadCharaType() const {
    auto leader = [](const auto& party) { return party.empty() ? CharaType::First : CharaType(party.front().id - 1); };
    return game()->getEventSvc()->getIsEventMapMode() ? leader(getCharaListInEventSugoroku())
                                                      : leader(getCharaListInSugoroku());
}

int SugorokuService::getSelectedClothesId(CharaType chara) const {
    if (!game()->getEventSvc()->getIsEventMapMode()) return game()->getPlayerCharaInfo(chara).clothes_id;
    for (const auto& member : game()->getEventSvc()->getPlayerEventCharaInfo())
        if (member.id == static_cast<int>(chara) + 1) return member.clothes_id;
    return 0;
}

void SugorokuService::keepPrevPlayerInfo() {
    _previousParty = game()->_playerCharaList;
    _previousEventParty = game()->getEventSvc()->getPlayerEventCharaInfo();
}

void SugorokuService::rewindPrevPlayerInfo() {
    if (!_previousParty.empty()) game()->_playerCharaList = std::exchange(_previousParty, {});
    if (!_previousEventParty.empty())
        game()->getEventSvc()->setPlayerEventCharaInfo(std::exchange(_previousEventParty, {}));
}

IntVec2 SugorokuService::getCaravanPos() const { return StringUtil::getIntPosFromString(player().caravan_pos); }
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
    return StringUtil::getIntPosFromString(game()->getEventSvc()->getPlayerEventInfo(eventId).curr_pos);
}

void SugorokuService::setEventCaravanPos(int eventId, IntVec2 position) {
    game()->getEventSvc()->getPlayerEventInfo(eventId).curr_pos = StringUtil::getStrFromIntPos(position);
}
