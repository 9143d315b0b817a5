// DungeonService: the record of each battle, which is registered, fought, decided and closed.
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "DataModel/Dungeon/DungeonPartyVoiceEntity.h"
#include "DataModel/Rows.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DiceBattleService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Server/ServerItem.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemService.h"
#include "Utils/TimeUtil.h"

using PWUtils::TimeUtil::getNow;
using Battle = PlayerDungeonDiceBattleEntity;

// Both sides of the current battle.
static DiceBattleDTO& sides() { return game()->getDiceBattleSvc()->diceBattleInfo; }

static bool isWon(const Battle& battle) { return battle.result == DiceBattleResult::Win; }
static bool isLost(const Battle& battle) { return battle.result >= DiceBattleResult::Lose; }

static void keepHp(Battle& record) {
    record.last_boss_hp = sides().bossCurrHp;
    record.last_party_hp = sides().partyCurrHp;
}

static void useItem(std::string_view item, int count) {
    game()->getItemSvc()->decreaseCount(item, count);
    Goods::of(item).logUse(count);
}

// ---- The last battle ----

const Battle* DungeonService::lastBattleIn(int eventId) const {
    const Battle* last = nullptr;
    for (const auto& [id, battle] : _battles.rows())
        if (battle.event_id == eventId) last = &battle;
    return last;
}

// In a dungeon, only its own battles count.
const Battle* DungeonService::currentBattle() const {
    return isInDungeonMap() ? lastBattleIn(events()->getPlayedEventId()) : _battles.last();
}

std::optional<Battle> DungeonService::getLastPlayerDiceBattleInfo() const {
    const Battle* battle = currentBattle();
    return battle ? std::optional(*battle) : std::nullopt;
}

const Battle* DungeonService::lastBattleOnFloor(int eventId) const {
    const Battle* battle = lastBattleIn(eventId);
    return battle && battle->floor_count == events()->getProgress(eventId).floor_count ? battle : nullptr;
}

bool DungeonService::hasSuspendDiceBattleInfo(int eventId) const {
    const Battle* battle = lastBattleOnFloor(eventId);
    return battle && battle->state >= Battle::Started && battle->state <= Battle::AfterStory &&
           getCurrMapInfo(eventId).dungeon_boss_chara_id >= 1;
}

DiceBattleResult DungeonService::applyBattleResult(int eventId) {
    const Battle* battle = lastBattleOnFloor(eventId);
    if (!battle || battle->state != Battle::Finished) return DiceBattleResult::Undecided;
    if (!isWon(*battle) && !isLost(*battle)) {  // the battle is not decided yet
        updateLastDiceBattleToActive();
        return DiceBattleResult::Undecided;
    }
    Transaction together;
    updateLastDiceBattleToClose();
    if (isWon(*battle)) {
        increaseFloorCount(eventId);
        setNextMapInfo(eventId);
    } else {
        returnInitPosInCurrMap(eventId);
    }
    together.commit();
    return isWon(*battle) ? DiceBattleResult::Win : DiceBattleResult::Lose;
}

void DungeonService::registerCurrFloorNewBossInfoIfNeeded(int eventId) {
    const Battle *last = lastBattleIn(eventId), *here = lastBattleOnFloor(eventId);
    if (here && here->state != Battle::Closed) return;

    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const bool wasNeverMet = last && last->state == Battle::Registered;
    Battle next;
    next.id = wasNeverMet ? last->id : _battles.nextId();
    next.event_id = eventId;
    next.floor_count = progress.floor_count;
    next.map_id = progress.curr_dungeon_map_id;
    if (here && isLost(*here)) {  // the boss keeps its damage and recovers from the battle's end
        next.last_boss_hp = here->last_boss_hp;
        next.battle_ended_at = here->battle_ended_at;
    }
    _battles.put(next);
}

void DungeonService::correctFutureTimes() {
    _battles.forEach(
        [now = getNow()](Battle& battle) { battle.battle_ended_at = std::min(battle.battle_ended_at, now); });
}

// Clears the results, too, as isConquered() would count an old win.
void DungeonService::closeDiceBattleByEventId(int eventId) {
    _battles.forEach([eventId](Battle& battle) {
        if (battle.event_id != eventId) return;
        battle.state = Battle::Closed;
        battle.result = DiceBattleResult::Undecided;
    });
    _battles.save();
}

bool DungeonService::isConquered(int eventId) const {
    const int lastFloor = game()->getDungeonParam().floor_max;
    return std::ranges::any_of(_battles.rows(), [=](auto& row) {
        const Battle& battle = row.second;
        return battle.event_id == eventId && battle.floor_count >= lastFloor && isWon(battle) &&
               battle.state >= Battle::Finished;
    });
}

// ---- Before the battle ----

// Adds what the character says on each occasion. On some it may say nothing.
static void addVoices(DiceBattleDTO& battle, int charaId) {
    auto add = [&battle](PartyVoiceType occasion, const std::string& voice) {
        if (!voice.empty()) battle.partyVoiceMap[occasion].push_back(voice);
    };
    const DungeonPartyVoiceEntity voices = rowOrBlank<DungeonPartyVoiceEntity>(charaId);
    add(PartyVoiceType::OneDie, voices.dice_battle_dice1);
    add(PartyVoiceType::TwoDice, voices.dice_battle_dice2);
    add(PartyVoiceType::Win, voices.win);
    add(PartyVoiceType::Lose, voices.lose);
    add(PartyVoiceType::Retry, voices.retry);
    add(PartyVoiceType::GiveUp, voices.give_up);
}

// The maximum counts too: new master data may have lowered it.
std::int64_t DungeonService::getBossHp(const Battle& record, std::int64_t maximum) const {
    const bool isUnhurt = record.last_boss_hp <= 0 && !isWon(record);
    if (isUnhurt) return maximum;
    const bool hasWonBefore = record.state == Battle::Registered;
    const std::int64_t recovered = hasWonBefore ? getBossRecoverInfo(record.event_id).hpAt(getNow()) : 0;
    return std::min(std::max(record.last_boss_hp, recovered), maximum);
}

void DungeonService::fillBoss(DiceBattleDTO& battle, const Battle& record) const {
    int eventId = record.event_id;
    battle.boss = getCurrBossCharaInfo(eventId);
    battle.bossBgImage = getCurrMapInfo(eventId).boss_bg_image;
    battle.bossLevel = events()->getProgress(eventId).floor_count;
    battle.bossMaxHp = battle.bossLevel * battle.boss.hp_base;
    battle.bossAtk = battle.bossLevel * battle.boss.atk_base;
    battle.bossCurrHp = getBossHp(record, battle.bossMaxHp);
}

void DungeonService::fillParty(DiceBattleDTO& battle, const Battle& record) const {
    int eventId = record.event_id;
    const DungeonParamEntity& rules = game()->getDungeonParam();
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    DungeonPartyParameterDTO party = getPartyParameter(eventId, progress.item_count);
    battle.userName = progress.user_name;
    battle.partyLevel = party.level;
    battle.partyMaxHp = party.maxHpBase + party.hpBonus;
    battle.partyCurrHp = battle.partyMaxHp;
    // The party may have changed into clothes that give it less.
    if (record.state > Battle::Started) battle.partyCurrHp = std::min(record.last_party_hp, battle.partyMaxHp);
    battle.partyAtk = party.atkBase;
    battle.atkBonusPer = party.atkBonusPer;
    battle.criticalRate = rules.dice_battle_critical_rate;
    battle.criticalDmgRate = rules.dice_battle_critical_dmg_rate;
    for (const PlayerEventCharaEntity& chara : sugoroku()->getEventCharaListInCharaSelect()) {
        if (!canCharaJoinParty(eventId, charaOf(chara.id))) continue;
        battle.partyCharaList.push_back(
            {getClothesBonusParameter(eventId, chara.clothes_id), chara.id, chara.clothes_id});
        addVoices(battle, chara.id);
    }
}

void DungeonService::setDiceBattleStartInfo(int eventId) {
    updateLastDiceBattle([this, eventId](Battle& record) {
        sides() = {};
        fillBoss(sides(), record);
        fillParty(sides(), record);
        if (record.state == Battle::Registered) {
            record.state = Battle::Started;
            sendEventWithBossInfo(eventId, "dungeonBattleStart");
        }
        const bool isUndecided = record.state <= Battle::Active;
        if (!isUndecided) return;
        record.battle_started_at = getNow();
        record.battle_ended_at = 0;
        keepHp(record);
    });
}

// ---- The battle ----

void DungeonService::updateLastDiceBattle(const std::function<void(Battle& record)>& change) {
    const Battle* last = currentBattle();
    if (!last) return;
    change(*_battles.find(last->id));
    _battles.save();
}

static void settle(Battle& record, Battle::State state, DiceBattleResult result) {
    keepHp(record);
    record.state = state;
    record.result = result;
    record.battle_ended_at = result == DiceBattleResult::Undecided ? 0 : getNow();
    record.turnInfoJason = record.rewardJson = "";
}

void DungeonService::updateLastDiceBattleToActive() {
    updateLastDiceBattle([this](Battle& record) {
        int story = getCurrDiceBattlePreStoryId(record.event_id);
        if (record.state == Battle::Started && story > 0) game()->addPlayerEventStory(story, record.event_id);
        record.state = Battle::Active;
    });
}

const DiceBattleTurnInfoDTO& DungeonService::decideTurn(const std::vector<int>& dice) {
    const DiceBattleTurnInfoDTO& turn = game()->getDiceBattleSvc()->getNextTurnInfo(dice);
    Transaction together;  // so that the item is never spent without the throw
    updateLastDiceBattle([this, &turn](Battle& record) {
        record.turnInfoJason = turn.serialize();
        if (turn.diceNumList.size() == 2) sendEventWithBossInfo(record.event_id, "useDoubleDice");
    });
    if (turn.diceNumList.size() == 2) useItem(GoodsCode::doubleDice, 1);
    together.commit();
    return turn;
}

bool DungeonService::resumeTurn() {
    auto record = getLastPlayerDiceBattleInfo();
    return record && record->state == Battle::Active &&
           game()->getDiceBattleSvc()->turnInfo.parse(record->turnInfoJason);
}

DiceBattleResult DungeonService::endTurn() {
    DiceBattleService* battle = game()->getDiceBattleSvc();
    battle->commitTurnInfo();
    // The deciding turn stays in the record until its outcome is stored, so that a restart in between replays it.
    if (battle->turnInfo.result == DiceBattleResult::Undecided)
        updateLastDiceBattle([](Battle& record) {
            keepHp(record);
            record.turnInfoJason = "";
        });
    return battle->turnInfo.result;
}

void DungeonService::updateLastDiceBattleToLose() {
    updateLastDiceBattle([](Battle& record) { settle(record, Battle::Decided, DiceBattleResult::Lose); });
}

// ---- Another try ----

// The dungeon may close while the player makes up her mind, or while the server answers.
static bool canRetry(const Battle* last) {
    return last && last->state == Battle::Decided && isLost(*last) && events()->isEventMapOpen(last->event_id);
}

bool DungeonService::retryByOden() {
    int price = game()->getDungeonParam().retry_cost_oden;
    if (!canRetry(currentBattle()) || game()->getItemSvc()->getCount(GoodsCode::oden) < price) return false;
    Transaction together;
    useItem(GoodsCode::oden, price);
    updateLastDiceBattleToRetry();
    return together.commit() == 0;
}

std::optional<CoinPurchase> DungeonService::getRetryPurchase() const {
    return canRetry(currentBattle()) ? std::optional(CoinPurchase{ItemCode::BattleRetry}) : std::nullopt;
}

// Grants a paid retry. If the payment is confirmed too late for that, the player gets oden for one.
void DungeonService::grantRetry() {
    if (canRetry(currentBattle()) && sides().partyMaxHp > 0) return updateLastDiceBattleToRetry();
    game()->getItemSvc()->increaseCount(GoodsCode::oden, game()->getDungeonParam().retry_cost_oden);
}

void DungeonService::updateLastDiceBattleToRetry() {
    game()->getDiceBattleSvc()->setRetry();
    updateLastDiceBattle([this](Battle& record) {
        settle(record, Battle::Active, DiceBattleResult::Undecided);
        sendEventWithBossInfo(record.event_id, "dungeonBattleRetry");
    });
}

// ---- A win ----

DungeonDiceBattleResultDTO DungeonService::updateLastDiceBattleToWin() {
    DungeonDiceBattleResultDTO result;
    Transaction together;  // so that the rewards cannot be granted twice
    updateLastDiceBattle([this, &result](Battle& record) {
        int eventId = record.event_id;
        if (record.state >= Battle::Decided && isWon(record)) {  // the rewards were already granted
            result.parse(record.rewardJson);
            result.bossRewardList = getBossRewardList(eventId, result.rewardGroupId, result.rewardDetailGroupId);
            return;
        }
        earnEventItems(eventId, result);
        earnBossReward(eventId, result);
        for (CharaType chara : parseCharas(getCurrMapInfo(eventId).rescue_chara_id))
            setCharaJoinPartyFlags(eventId, chara, true);
        settle(record, Battle::Decided, DiceBattleResult::Win);
        record.rewardJson = result.serialize();
    });
    together.commit();
    return result;
}

// Grants the boss's event items, which also count as the party's experience.
void DungeonService::earnEventItems(int eventId, DungeonDiceBattleResultDTO& result) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    result.prevPartyParamInfo = getPartyParameter(eventId, progress.item_count);
    int count = getBossItemCount(eventId), bonus = events()->getBonusEarnings(count);
    if (events()->addItemCount(eventId, count, bonus)) {
        result.earnedItemCount = count;
        result.earnedBonusItemCount = bonus;
    }
    result.nextTotalItemCount = progress.item_count;
    result.currPartyParamInfo = getPartyParameter(eventId, progress.item_count);
    progress.prev_item_count.reset();  // the battle itself tells of a new level
}

// ---- After the battle ----

void DungeonService::updateLastDiceBattleToAfterStory() {
    updateLastDiceBattle([this](Battle& record) {
        if (record.state == Battle::Decided && isWon(record) && getCurrDiceBattleAfterStoryId(record.event_id) > 0)
            record.state = Battle::AfterStory;
    });
}

void DungeonService::updateLastDiceBattleToFinish() {
    updateLastDiceBattle([this](Battle& record) {
        const bool isGivenUp = record.state == Battle::Decided && isLost(record);
        if (isGivenUp) record.battle_ended_at = getNow();  // the boss recovers from now on
        int story = getCurrDiceBattleAfterStoryId(record.event_id);
        if (record.state == Battle::AfterStory && story > 0) game()->addPlayerEventStory(story, record.event_id);
        record.state = Battle::Finished;
    });
}

void DungeonService::updateLastDiceBattleToClose() {
    updateLastDiceBattle([](Battle& record) { record.state = Battle::Closed; });
}
