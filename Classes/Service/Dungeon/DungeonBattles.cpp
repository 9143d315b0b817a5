// The part of DungeonService that keeps the record of each battle, from the first sight of the boss to the result.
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

static DiceBattleDTO& bothSides() { return game()->getDiceBattleSvc()->diceBattleInfo; }

static bool isWon(const Battle& battle) { return battle.result == DiceBattleResult::Win; }
static bool isLost(const Battle& battle) {
    return battle.result >= DiceBattleResult::Lose;  // older versions stored a loss also as 3
}

static void storeHpOfBothSides(Battle& record) {
    record.last_boss_hp = bothSides().bossCurrHp;
    record.last_party_hp = bothSides().partyCurrHp;
}

static void spendItems(std::string_view item, int count) {
    game()->getItemSvc()->decreaseCount(item, count);
    Goods::of(item).logUse(count);
}

// ---- The last battle ----

const Battle* DungeonService::findLastBattle(int eventId) const {
    const Battle* last = nullptr;
    for (const auto& [id, battle] : _battles.rows())
        if (battle.event_id == eventId) last = &battle;
    return last;
}

const Battle* DungeonService::findLastBattleInCurrentDungeon() const {
    return isInDungeonMap() ? findLastBattle(events()->getPlayedEventId()) : _battles.last();
}

std::optional<Battle> DungeonService::getLastPlayerDiceBattleInfo() const {
    const Battle* battle = findLastBattleInCurrentDungeon();
    return battle ? std::optional(*battle) : std::nullopt;
}

const Battle* DungeonService::findLastBattleOnCurrentFloor(int eventId) const {
    const Battle* battle = findLastBattle(eventId);
    return battle && battle->floor_count == events()->getProgress(eventId).floor_count ? battle : nullptr;
}

bool DungeonService::hasSuspendDiceBattleInfo(int eventId) const {
    const Battle* battle = findLastBattleOnCurrentFloor(eventId);
    const bool isSuspended = battle && battle->isBossReached() && battle->state <= Battle::AfterStory;
    const bool hasBoss = getCurrMapInfo(eventId).dungeon_boss_chara_id >= 1;
    return isSuspended && hasBoss;
}

// Called when the board opens. If the party comes from a fight against the floor's boss, a win leads it to the next
// floor, and a loss back to the start of this one. Undecided: it does not come from a fight, and stays where it is.
DiceBattleResult DungeonService::applyBattleResult(int eventId) {
    const Battle* battle = findLastBattleOnCurrentFloor(eventId);
    if (!battle || battle->state != Battle::Finished) return DiceBattleResult::Undecided;
    if (isWon(*battle)) {
        Transaction transaction;
        updateLastDiceBattleToClose();
        increaseFloorCount(eventId);
        setNextMapInfo(eventId);
        transaction.commit();
        return DiceBattleResult::Win;
    }
    if (isLost(*battle)) {
        Transaction transaction;
        updateLastDiceBattleToClose();
        returnInitPosInCurrMap(eventId);
        transaction.commit();
        return DiceBattleResult::Lose;
    }
    // A finished battle must have a winner, so the record is damaged. In the state Fighting, the board goes on with the
    // battle.
    updateLastDiceBattle([](Battle& record) { record.state = Battle::Fighting; });
    return DiceBattleResult::Undecided;
}

int DungeonService::getNextBattleId(int eventId) const {
    const Battle* lastBattle = findLastBattle(eventId);
    const bool wasBossNeverReached = lastBattle && !lastBattle->isBossReached();
    return wasBossNeverReached ? lastBattle->id : _battles.nextId();
}

// Each battle against a boss has a record in the save. This adds the one for the next battle on the floor, before the
// party reaches the boss.
void DungeonService::registerCurrFloorNewBossInfoIfNeeded(int eventId) {
    const Battle* lastBattle = findLastBattleOnCurrentFloor(eventId);
    if (lastBattle && lastBattle->state != Battle::Closed) return;  // it is prepared already, or still going on

    const PlayerEventEntity& progress = events()->getProgress(eventId);
    Battle nextBattle;
    nextBattle.id = getNextBattleId(eventId);
    nextBattle.event_id = eventId;
    nextBattle.floor_count = progress.floor_count;
    nextBattle.map_id = progress.curr_dungeon_map_id;
    if (lastBattle && isLost(*lastBattle)) {
        // The boss is still wounded, and has been recovering since the end of the lost battle. After a win, the party
        // meets a boss with all its HP.
        nextBattle.last_boss_hp = lastBattle->last_boss_hp;
        nextBattle.battle_ended_at = lastBattle->battle_ended_at;
    }
    _battles.put(nextBattle);
}

// Called when the server has told the time. If the phone's clock was ahead before, the stored end of a battle may be in
// the future, and its boss would recover too late.
void DungeonService::correctFutureTimes() {
    const std::int64_t now = getNow();
    _battles.forEach([now](Battle& battle) { battle.battle_ended_at = std::min(battle.battle_ended_at, now); });
}

// A dungeon that begins anew must not go on with its old battles.
void DungeonService::closeDiceBattleByEventId(int eventId) {
    _battles.forEach([eventId](Battle& battle) {
        if (battle.event_id != eventId) return;
        battle.state = Battle::Closed;
        battle.result = DiceBattleResult::Undecided;  // else isConquered() would count an old win
    });
    _battles.save();
}

// When an event opens again, a conquered dungeon begins anew. In any other dungeon, the party goes on where it was.
bool DungeonService::isConquered(int eventId) const {
    const int lastFloor = game()->getDungeonParam().floor_max;
    for (const auto& [id, battle] : _battles.rows()) {
        const bool isAgainstLastBoss = battle.event_id == eventId && battle.floor_count >= lastFloor;
        // Before this state, the player still has to see the rewards or the boss's last story.
        const bool wasAllShown = battle.state >= Battle::Finished;
        if (isAgainstLastBoss && isWon(battle) && wasAllShown) return true;
    }
    return false;
}

// ---- Before the battle ----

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

// The boss's HP when the battle's screen opens:
//
//     The party has never fought this boss:           all.
//     The battle goes on, as after a restart:         what the boss had left.
//     The party has lost, and now reaches it again:   what it had left, and what it has recovered since.
std::int64_t DungeonService::getRemainingBossHp(const Battle& record, std::int64_t maxHp) const {
    if (isWon(record)) return 0;                         // only the rewards are still to be shown
    const bool wasEverFought = record.last_boss_hp > 0;  // the HP is stored when a battle begins
    if (!wasEverFought) return maxHp;

    const std::int64_t lastHp = std::min(record.last_boss_hp, maxHp);  // new master data may have lowered the maximum
    // The party had already reached the boss, for example before the game was restarted: the battle goes on.
    if (record.isBossReached()) return lastHp;
    const std::int64_t recoveredHp = getBossRecoverInfo(record.event_id).hpAt(getNow());
    return std::clamp(recoveredHp, lastHp, maxHp);  // a clock that was set back must not weaken the boss
}

void DungeonService::loadBoss(DiceBattleDTO& battle, const Battle& record) const {
    const int eventId = record.event_id;
    battle.boss = getCurrBossCharaInfo(eventId);
    battle.bossBgImage = getCurrMapInfo(eventId).boss_bg_image;
    battle.bossLevel = events()->getProgress(eventId).floor_count;
    battle.bossMaxHp = battle.bossLevel * battle.boss.hp_base;
    battle.bossAtk = battle.bossLevel * battle.boss.atk_base;
    battle.bossCurrHp = getRemainingBossHp(record, battle.bossMaxHp);
}

void DungeonService::loadPartyStrength(DiceBattleDTO& battle, const Battle& record) const {
    const DungeonParamEntity& rules = game()->getDungeonParam();
    const PlayerEventEntity& progress = events()->getProgress(record.event_id);
    const DungeonPartyParameterDTO party = getPartyParameter(record.event_id, progress.item_count);
    battle.userName = progress.user_name;
    battle.partyLevel = party.level;
    battle.partyMaxHp = party.maxHpBase + party.hpBonus;
    battle.partyCurrHp = battle.partyMaxHp;
    // After a restart during the fight, the party keeps its HP. Other clothes may have lowered its maximum since.
    if (record.hasFightBegun()) battle.partyCurrHp = std::min(record.last_party_hp, battle.partyMaxHp);
    battle.partyAtk = party.atkBase;
    battle.atkBonusPer = party.atkBonusPer;
    battle.criticalRate = rules.dice_battle_critical_rate;
    battle.criticalDmgRate = rules.dice_battle_critical_dmg_rate;
}

// In a dungeon, the player does not choose the party: everyone whom it has freed takes part in the battle.
void DungeonService::loadMembers(DiceBattleDTO& battle, int eventId) const {
    for (const PlayerEventCharaEntity& chara : sugoroku()->getEventCharaListInCharaSelect()) {  // all six characters
        const bool isMember = canCharaJoinParty(eventId, charaOf(chara.id));
        if (!isMember) continue;
        const DungeonBonusParameter clothesBonus = getClothesBonusParameter(eventId, chara.clothes_id);
        battle.partyCharaList.push_back({clothesBonus, /*charaType=*/chara.id, /*clothesId=*/chara.clothes_id});
        addVoices(battle, chara.id);
    }
}

// Called when the party reaches the boss, and when the battle's screen opens. Loads the HP and strength of both sides,
// and notes in the battle's saved record that the party has reached the boss. What the player sees next depends on the
// record's state:
//
//     BossNotReached             a new battle
//     BossReached or Fighting    the battle goes on, also after a restart of the game
//     Decided or later           only its result, or what follows it
void DungeonService::setDiceBattleStartInfo(int eventId) {
    updateLastDiceBattle([this, eventId](Battle& record) {
        DiceBattleDTO battle;
        loadBoss(battle, record);
        loadPartyStrength(battle, record);
        loadMembers(battle, record.event_id);
        game()->getDiceBattleSvc()->diceBattleInfo = battle;

        if (!record.isBossReached()) {
            record.state = Battle::BossReached;
            sendEventWithBossInfo(eventId, "dungeonBattleStart");  // for the analytics
        }
        const bool isDecided = record.state >= Battle::Decided;
        if (!isDecided) {
            record.battle_started_at = getNow();
            // If the party has lost to this boss before, battle_ended_at still is the end of that battle, since which
            // the boss has been recovering. The new battle has not ended yet.
            record.battle_ended_at = 0;
            storeHpOfBothSides(record);
        }
    });
}

// ---- The battle ----

void DungeonService::updateLastDiceBattle(const std::function<void(Battle& record)>& change) {
    const Battle* current = findLastBattleInCurrentDungeon();
    if (!current) return;
    change(*_battles.find(current->id));
    _battles.save();
}

// `reward`: a list of what the party has got; "" after a loss.
static void storeResult(Battle& record, DiceBattleResult result, const std::string& reward) {
    storeHpOfBothSides(record);
    record.state = Battle::Decided;
    record.result = result;
    record.battle_ended_at = getNow();
    record.turnInfoJason = "";  // no turn is left to be shown after a restart
    record.rewardJson = reward;
}

// `storyId`: 0 if there is no story, or if the player saw it in an earlier battle.
static void markStorySeen(int storyId, int eventId) {
    if (storyId != 0) game()->addPlayerEventStory(storyId, eventId);
}

void DungeonService::updateLastDiceBattleToActive() {
    updateLastDiceBattle([this](Battle& record) {
        markStorySeen(getCurrDiceBattlePreStoryId(record.event_id), record.event_id);
        record.state = Battle::Fighting;
    });
}

// The player has thrown the dice. What they do to both sides is decided and stored before the player sees it.
// Otherwise, the player could restart the game for a better throw.
const DiceBattleTurnInfoDTO& DungeonService::decideTurn(const std::vector<int>& dice) {
    const DiceBattleTurnInfoDTO& turn = game()->getDiceBattleSvc()->getNextTurnInfo(dice);
    const bool usesSecondDie = turn.diceNumList.size() == 2;  // which costs an item
    Transaction transaction;
    updateLastDiceBattle([=, this, &turn](Battle& record) {
        record.turnInfoJason = turn.serialize();
        if (usesSecondDie) sendEventWithBossInfo(record.event_id, "useDoubleDice");  // for the analytics
    });
    if (usesSecondDie) spendItems(GoodsCode::doubleDice, 1);
    transaction.commit();
    return turn;
}

bool DungeonService::resumeTurn() {
    const Battle* record = findLastBattleInCurrentDungeon();
    if (!record || record->state != Battle::Fighting) return false;
    const bool hasUnplayedTurn = game()->getDiceBattleSvc()->turnInfo.parse(record->turnInfoJason);
    return hasUnplayedTurn;
}

// When the player has seen a turn, both sides lose the HP that it has cost them, and the battle goes on or is decided.
DiceBattleResult DungeonService::endTurn() {
    DiceBattleService* battle = game()->getDiceBattleSvc();
    battle->commitTurnInfo();  // changes the HP in memory, but not in the saved record
    const DiceBattleResult result = battle->turnInfo.result;
    // The turn that decides the battle stays in the record, with the HP from before it, until the result is stored. If
    // the game restarts before that, the player sees this turn again.
    const bool isDecided = result != DiceBattleResult::Undecided;
    if (isDecided) return result;
    updateLastDiceBattle([](Battle& record) {
        storeHpOfBothSides(record);
        record.turnInfoJason = "";  // the player has seen this turn, so a restart of the game must not show it again
    });
    return result;
}

void DungeonService::updateLastDiceBattleToLose() {
    updateLastDiceBattle([](Battle& record) { storeResult(record, DiceBattleResult::Lose, /*reward=*/""); });
}

// ---- Another try ----

static bool canRetry(const Battle* battle) {
    const bool hasJustLost = battle && battle->state == Battle::Decided && isLost(*battle);
    // The dungeon may close while the player decides, or while the server confirms a payment.
    return hasJustLost && events()->isEventMapOpen(battle->event_id);
}

// After a loss, the player can pay with oden, a dish: the party then has all its HP again, and fights on.
bool DungeonService::payOdenToFightOn() {
    const int price = game()->getDungeonParam().retry_cost_oden;
    const bool canPay = game()->getItemSvc()->getCount(GoodsCode::oden) >= price;
    if (!canRetry(findLastBattleInCurrentDungeon()) || !canPay) return false;
    Transaction transaction;
    spendItems(GoodsCode::oden, price);
    updateLastDiceBattleToRetry();
    return transaction.commit() == 0;  // 0: stored
}

std::optional<CoinPurchase> DungeonService::getRetryPurchase() const {
    return canRetry(findLastBattleInCurrentDungeon()) ? std::optional(CoinPurchase{ItemCode::BattleRetry})
                                                      : std::nullopt;
}

// If the party can no longer fight on when the payment is confirmed, the player gets oden instead: as much as one retry
// costs.
void DungeonService::grantPaidRetry() {
    const bool isBattleLoaded = bothSides().partyMaxHp > 0;  // false after a restart, until the battle's screen opens
    if (canRetry(findLastBattleInCurrentDungeon()) && isBattleLoaded)
        updateLastDiceBattleToRetry();
    else
        game()->getItemSvc()->increaseCount(GoodsCode::oden, game()->getDungeonParam().retry_cost_oden);
}

// Called when the player has paid for another try. The boss stays wounded.
void DungeonService::updateLastDiceBattleToRetry() {
    game()->getDiceBattleSvc()->setRetry();  // gives the party all its HP again
    updateLastDiceBattle([this](Battle& record) {
        storeHpOfBothSides(record);
        record.state = Battle::Fighting;
        record.result = DiceBattleResult::Undecided;
        record.battle_ended_at = 0;
        sendEventWithBossInfo(record.event_id, "dungeonBattleRetry");  // for the analytics
    });
}

// ---- A win ----

// The party has won: the player gets the rewards, and the boss's captives are free. Returns what the screen shows.
DungeonDiceBattleResultDTO DungeonService::updateLastDiceBattleToWin() {
    DungeonDiceBattleResultDTO result;
    Transaction transaction;
    updateLastDiceBattle([this, &result](Battle& record) {
        // True if the game was restarted after the win: the player then sees the same rewards again.
        const bool areRewardsGranted = record.state >= Battle::Decided && isWon(record);
        result = areRewardsGranted ? readGrantedRewards(record) : grantRewardsAndStoreWin(record);
    });
    transaction.commit();
    return result;
}

DungeonDiceBattleResultDTO DungeonService::readGrantedRewards(const Battle& record) const {
    DungeonDiceBattleResultDTO result;
    result.parse(record.rewardJson);
    result.bossRewardList = getBossRewardList(record.event_id, result.rewardGroupId, result.rewardDetailGroupId);
    return result;
}

DungeonDiceBattleResultDTO DungeonService::grantRewardsAndStoreWin(Battle& record) {
    const int eventId = record.event_id;
    DungeonDiceBattleResultDTO result = grantEventItems(eventId);
    earnBossReward(eventId, result);
    // The boss has held these characters captive. Now they join the party.
    for (CharaType captive : parseCharas(getCurrMapInfo(eventId).rescue_chara_id))
        setCharaJoinPartyFlags(eventId, captive, /*isInParty=*/true);
    storeResult(record, DiceBattleResult::Win, result.serialize());
    return result;
}

// A win against a boss brings event items, which also raise the party's level. Returns what the battle's screen shows.
DungeonDiceBattleResultDTO DungeonService::grantEventItems(int eventId) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    const DungeonPartyParameterDTO partyBefore = getPartyParameter(eventId, progress.item_count);
    const int count = getItemCountForWin(eventId);
    const int bonus = events()->getBonusEarnings(count);
    const bool isEventOpen = events()->addItemCount(eventId, count, bonus);  // gives nothing once the event is over
    // The battle's result already shows a new level. Without prev_item_count, the board does not announce it again.
    progress.prev_item_count.reset();

    const int newItemCount = progress.item_count;
    DungeonDiceBattleResultDTO result;
    result.earnedItemCount = isEventOpen ? count : 0;
    result.earnedBonusItemCount = isEventOpen ? bonus : 0;
    result.nextTotalItemCount = newItemCount;
    result.prevPartyParamInfo = partyBefore;
    result.currPartyParamInfo = getPartyParameter(eventId, newItemCount);
    return result;
}

// ---- After the battle ----

void DungeonService::updateLastDiceBattleToAfterStory() {
    updateLastDiceBattle([this](Battle& record) {
        const bool hasJustWon = record.state == Battle::Decided && isWon(record);
        const bool hasStory = getCurrDiceBattleAfterStoryId(record.event_id) > 0;
        if (hasJustWon && hasStory) record.state = Battle::AfterStory;
    });
}

// Called when the player has seen all of a battle: after a win, its rewards and the boss's last story, or after a loss,
// if the player does not pay for another try.
void DungeonService::updateLastDiceBattleToFinish() {
    updateLastDiceBattle([this](Battle& record) {
        // After a loss, the boss recovers from now on: the time in which the player could try again does not count.
        const bool hasGivenUp = record.state == Battle::Decided && isLost(record);
        if (hasGivenUp) record.battle_ended_at = getNow();
        // After a win, some bosses have a story. The state then changes from Decided to AfterStory, and only now to
        // Finished.
        const bool hasJustSeenStory = record.state == Battle::AfterStory;
        if (hasJustSeenStory) markStorySeen(getCurrDiceBattleAfterStoryId(record.event_id), record.event_id);
        // This state tells the board to move the party when it opens: to the next floor after a win, or back to the
        // start of this one after a loss.
        record.state = Battle::Finished;
    });
}

void DungeonService::updateLastDiceBattleToClose() {
    updateLastDiceBattle([](Battle& record) { record.state = Battle::Closed; });
}
