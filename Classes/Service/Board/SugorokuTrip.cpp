// The part of SugorokuService for steps, trip levels and destinations.
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/PlayerEventEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "GameEvents.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/News/NotiService.h"
#include "Service/Shop/Balance.h"
#include "Service/Shop/ShopService.h"
#include "Utils/Random.h"
#include "Utils/StringUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Value.h"
#include <set>

using namespace PWUtils;

// ---- Steps, experience and trip levels ----

void SugorokuService::saveStepCount(int steps) {
    const int eventId = events()->getPlayedEventId();
    if (eventId == 0)
        player().curr_steps += steps;
    else if (events()->kindOf(eventId).hasFloors)
        events()->getProgress(eventId).curr_steps += steps;
}

void SugorokuService::resetCurrSteps() { player().curr_steps = 0; }
int SugorokuService::getEarnedExp() const { return player().curr_steps * game()->getSugorokuParam().trip_exp_factor; }

// Raises the character by one level. Returns how the experience bar on the screen fills up meanwhile.
static ExpBarActionInfo reachNextLevel(CharaDTO& chara) {
    // What the character still needed for the next level. Negative if new master data asks for less than it already
    // had. The total then drops by this surplus, but updateCharaExp() adds it again, as experience in the new level.
    // The bar on the screen never moves back.
    const int addedExp = chara.nextLevelExp - chara.trip_exp;
    const ExpBarActionInfo fillBar{.level = chara.trip_level, .fill = 1, .amount = std::max(addedExp, 0)};
    chara.total_trip_exp += addedExp;
    chara.trip_exp = 0;  // only counts from one level to the next
    ++chara.trip_level;
    chara.nextLevelExp = game()->getExpForNextLevel(chara);
    const bool isAtMaxLevel = chara.trip_level == chara.maxLevel;
    if (isAtMaxLevel) CommonService::sendEvent("charaLevelMax", std::to_string(chara.id));
    return fillBar;
}

static ExpBarActionInfo raiseExpTo(CharaDTO& chara, int expInLevel) {
    const int addedExp = expInLevel - chara.trip_exp;
    chara.total_trip_exp += addedExp;
    chara.trip_exp = expInLevel;
    const float fill = static_cast<float>(expInLevel) / static_cast<float>(std::max(chara.nextLevelExp, 1));
    return {.level = chara.trip_level, .fill = fill, .amount = addedExp};
}

// At the highest level, the experience bar is always full.
static ExpBarActionInfo fillLastBar(CharaDTO& chara) {
    chara.trip_exp = chara.nextLevelExp;
    // `amount` decides how long this step of the animation takes: here, as long as a whole level.
    return {.level = chara.trip_level, .fill = 1, .amount = chara.nextLevelExp};
}

// Gives a character experience, which may bring it to higher levels. Returns how the experience bar on the screen
// fills: one step for each level.
std::vector<ExpBarActionInfo> SugorokuService::updateCharaExp(CharaType type, int exp) {
    CharaDTO* found = game()->findPlayerChara(type);
    if (!found) return {};
    CharaDTO& chara = *found;
    const int oldLevel = chara.trip_level;
    int expInLevel = chara.trip_exp + exp;  // trip_exp is the experience since the character reached this level
    std::vector<ExpBarActionInfo> bar;
    // Each round is one new level: reachNextLevel() raises trip_level, and sets nextLevelExp for the level after it.
    while (chara.trip_level < chara.maxLevel && expInLevel >= chara.nextLevelExp) {
        expInLevel -= chara.nextLevelExp;  // the rest counts for the next level
        const ExpBarActionInfo fillBar = reachNextLevel(chara);
        bar.push_back(fillBar);
    }
    const bool isAtMaxLevel = chara.trip_level >= chara.maxLevel;
    // What is left fills only a part of the bar. But at the highest level, the bar is always full. Both functions also
    // set trip_exp.
    const ExpBarActionInfo lastStep = isAtMaxLevel ? fillLastBar(chara) : raiseExpTo(chara, expInLevel);
    bar.push_back(lastStep);
    if (chara.trip_level > oldLevel) noteLevelUp(type, oldLevel, chara.trip_level);
    return bar;
}

// If the rewards for an earlier rise are still due, joins both rises: the earlier `oldLevel` stays.
void SugorokuService::noteLevelUp(CharaType chara, int oldLevel, int newLevel) {
    _levelUps.try_emplace(chara, LevelUp{.oldLevel = oldLevel, .newLevel = newLevel});
    _levelUps[chara].newLevel = newLevel;
}

SugorokuService::LevelRewards SugorokuService::findRewardsForNewLevels() const {
    LevelRewards rewards;
    for (const auto& [chara, levelUp] : _levelUps) {
        for (const TripRewardEntity& reward : getCharaRewardList(chara)) {
            const bool isForNewLevel = levelUp.oldLevel < reward.level && reward.level <= levelUp.newLevel;
            if (isForNewLevel) rewards[chara].push_back(reward);
        }
    }
    return rewards;
}

void SugorokuService::grantLevelRewards(const LevelRewards& rewards) {
    Transaction transaction;
    for (const auto& [chara, rewardsOfChara] : rewards) addTripLvReward(rewardsOfChara);
    game()->savePlayerData();
    transaction.commit();
}

SugorokuService::LevelRewards SugorokuService::getTripLvRewardTextList() {
    const LevelRewards rewards = findRewardsForNewLevels();
    _levelUps.clear();
    if (!rewards.empty()) grantLevelRewards(rewards);
    return rewards;
}

std::vector<TripRewardEntity> SugorokuService::getCharaRewardList(CharaType chara) const {
    return rowsWhere<TripRewardEntity>([charaId = idOf(chara)](const TripRewardEntity& reward) {
        return reward.chara_id == charaId && reward.type != TripRewardEntity::None;
    });
}

// Gives the player what the characters have earned by new trip levels. Stories are unlocked by the level itself: here,
// they only get a "new" badge.
void SugorokuService::addTripLvReward(const std::vector<TripRewardEntity>& rewards) {
    using enum TripRewardEntity::Kind;
    for (const TripRewardEntity& reward : rewards) {
        if (reward.type == Story) game()->getNotiSvc()->updateCharaStoryNewStatus(/*isNew=*/true, reward.chara_id);
        if (reward.type == Ticket) increaseTicket(reward.reward_value);
        if (reward.type == Poster) shop()->earn(MakeOverItemType::Poster, reward.reward_value);
        // Visits to the rooms cost the player money, so with more money, more visitors can come.
        if (reward.type == Money) game()->increaseYen(reward.reward_value, /*replanVisits=*/true);
    }
}

std::string SugorokuService::getLevelUpHintText(const CharaDTO& chara) const {
    if (chara.trip_level >= chara.maxLevel) return game()->getSugorokuParam().max_level_text;
    return "次のLvまであと" + std::to_string(std::max(chara.nextLevelExp - chara.trip_exp, 0)) + "Exp";
}

// ---- Destinations ----

void SugorokuService::setDestId(int id) {
    Transaction transaction;  // stores the destination together with what the listeners of onDecideDest store
    player().dest_id = id;
    game()->savePlayerData();
    engine::dispatchEvent(GameEvent::onDecideDest, getDestName());
    transaction.commit();
}

void SugorokuService::resetDestId() {
    player().dest_id = 0;
    ++player().goal_count;
    common()->showsReviewPopup = common()->canReview();
    game()->savePlayerData();
}

bool SugorokuService::isDecidedDestId() const { return getDestInfo(player().dest_id).id == 0; }
bool SugorokuService::isGoal(int destinationId) const { return destinationId == player().dest_id; }

DestinationEntity SugorokuService::getDestInfo(int destinationId) const {
    return rowOrBlank<DestinationEntity>(destinationId);
}
AreaEntity SugorokuService::getAreaInfo(int areaId) const { return rowOrBlank<AreaEntity>(areaId); }

int SugorokuService::getGoalAreaId() const {
    return game()->getSugorokuMapSvc()->getAreaOfDestination(player().dest_id);
}
std::string SugorokuService::getDestName() const { return getDestInfo(player().dest_id).name; }
int SugorokuService::getTicketCount() const { return getDestInfo(player().dest_id).ticket_count; }
void SugorokuService::increaseTicket(int count) { changeBalance(player().ticket, count); }

// Called when maintenance makes the player leave an event's board. A turn that has not ended is undone, and the player
// gets the die back.
void SugorokuService::undoTurn(int eventId) {
    const bool isTurnUnderWay = game()->getIsPreventingSave();  // from the throw to storeTurn(), nothing is saved
    if (!isTurnUnderWay) return;
    events()->reloadProgress(eventId);  // takes the party back to where it was before the throw
    // But if the party has come to the board's start square in this turn, the game has saved there, with the steps that
    // were left. The party then walks on from that square at the player's next visit, so the die stays used.
    const bool wasStoredAtStart = events()->getProgress(eventId).steps_left > 0;
    if (!wasStoredAtStart) increaseDiceCount(1);
    game()->storeTurn();  // stores the returned die, and lets savePlayerData() save again
}

// At the trip's destination, the player gets tickets, and the characters who have travelled share the experience.
GoalReport SugorokuService::grantGoalRewards() {
    // Nothing is saved until arriveAtGoal(), when the player has seen all rewards. If the game is killed before, the
    // party arrives again.
    game()->setIsPreventingSave(true);
    // The screen shows all six characters, and begins with their old levels. So they are copied first.
    GoalReport report{.tickets = getTicketCount(), .experience = getEarnedExp(), .party = getCharaListInCharaSelect()};
    increaseTicket(report.tickets);

    const std::vector<CharaDTO> travelled = getCharaListInSugoroku();  // without those who rest
    for (const CharaDTO& chara : travelled) {
        const int share = report.experience / static_cast<int>(travelled.size());
        const CharaType type = charaOf(chara.id);
        if (share > 0) report.bars[type] = updateCharaExp(type, share);  // how the experience bar fills on the screen
    }
    resetCurrSteps();  // the experience for these steps is given now
    // Despite its name, this also gives the player the rewards for the levels that the characters have just reached. So
    // it comes last.
    report.levelRewards = getTripLvRewardTextList();
    return report;
}

// ---- The roulette, which draws the next destination ----

static void keepPreferred(std::vector<DestinationEntity>& towns,
                          const std::function<bool(const DestinationEntity&)>& isPreferred) {
    std::vector<DestinationEntity> preferred;
    std::ranges::copy_if(towns, std::back_inserter(preferred), isPreferred);
    if (!preferred.empty()) towns = std::move(preferred);
}

// If there are fewer towns than sectors on the roulette (`count`), some towns appear several times.
static void repeatTowns(std::vector<DestinationEntity>& towns, std::size_t count) {
    if (towns.empty()) return;
    const std::vector<DestinationEntity> originals = towns;
    std::vector<DestinationEntity> pool;
    while (towns.size() < count) {
        if (pool.empty()) {
            pool = originals;
            Random::shuffle(pool);
        }
        towns.push_back(pool.back());
        pool.pop_back();
    }
}

static std::set<int> getReachedTownIds() {
    std::set<int> ids;
    for (const PlayerGoalStoryEntity& story : allRows<PlayerGoalStoryEntity>()) ids.insert(story.destination_id);
    return ids;
}

// The towns where the next trip may lead: if possible new ones, in areas near the party.
static std::vector<DestinationEntity> findTownsForRoulette() {
    SugorokuMapService* boards = game()->getSugorokuMapSvc();
    const int currentTown = boards->getTownOfParty();
    auto towns = rowsWhere<DestinationEntity>([currentTown](const DestinationEntity& town) {
        const bool isPartyThere = town.id == currentTown || town.id == player().dest_id;
        return !isPartyThere;
    });
    const std::set<int> reachedIds = getReachedTownIds();
    const AreaEntity area = sugoroku()->getAreaInfo(player().area_id);
    const std::vector<int> nearAreas = StringUtil::split_int(area.lottery_target, ",");
    // Each keepPreferred() removes the towns that do not fit, unless none would be left. So the first one counts most.
    keepPreferred(towns, [boards](auto& town) { return boards->getAreaOfDestination(town.id) != 0; });  // 0: no board
    keepPreferred(towns, [&reachedIds](auto& town) { return !reachedIds.contains(town.id); });
    keepPreferred(towns, [&nearAreas](auto& town) { return std::ranges::count(nearAreas, town.area_id) > 0; });
    return towns;
}

// At least `count` towns, in random order, for the roulette that draws the party's next destination.
std::vector<DestinationEntity> SugorokuService::getDestList(std::size_t count) const {
    const auto tutorialTown = rowById<DestinationEntity>(tutorialDestination);
    const bool isTutorial = !common()->isMainTutorialFinished();
    if (isTutorial && tutorialTown) return std::vector(count, *tutorialTown);

    std::vector<DestinationEntity> towns = findTownsForRoulette();
    repeatTowns(towns, count);
    Random::shuffle(towns);
    return towns;
}

std::string SugorokuService::getTmxFileName(int areaId) const { return getAreaInfo(areaId).tmx_path_v2; }
std::string SugorokuService::getAreaName(int areaId) const { return getAreaInfo(areaId).name; }

bool SugorokuService::canStartGoalStory() const {
    const auto& party = game()->_playerCharaList;
    return std::ranges::all_of(party, &CharaDTO::state);  // true: the character travels
}

int SugorokuService::getReachedDestCount() const { return static_cast<int>(allRows<PlayerGoalStoryEntity>().size()); }

int SugorokuService::getAllStoryReleasedDestCount() const {
    auto isComplete = [](const PlayerGoalStoryEntity& town) { return town.reached_phase == town.max_phase; };
    return static_cast<int>(rowsWhere<PlayerGoalStoryEntity>(isComplete).size());
}
