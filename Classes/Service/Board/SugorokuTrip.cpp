// SugorokuService: steps, trip levels and destinations.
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
#include "Utils/Draw.h"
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
    else if (events()->kindOf(eventId).hasFloors)  // other events do not count steps
        events()->getProgress(eventId).curr_steps += steps;
}

void SugorokuService::resetCurrSteps() { player().curr_steps = 0; }
int SugorokuService::getEarnedExp() const { return player().curr_steps * game()->getSugorokuParam().trip_exp_factor; }

// Gives a character experience, which may bring it to higher levels. Returns the steps for the animation of its
// experience bar: one for each level. The `amount` of a step decides how long its animation takes.
std::vector<ExpBarActionInfo> SugorokuService::updateCharaExp(CharaType type, int exp) {
    constexpr float full = 1;
    CharaDTO* found = game()->findPlayerChara(type);
    if (!found) return {};
    CharaDTO& chara = *found;
    const int oldLevel = chara.trip_level;
    std::vector<ExpBarActionInfo> bar;

    auto reachesNextLevel = [&chara, &exp] {
        const bool hasNextLevel = chara.trip_level < chara.maxLevel;
        return hasNextLevel && chara.trip_exp + exp >= chara.nextLevelExp;
    };
    while (reachesNextLevel()) {
        // New master data may have made the level cheaper than what the character already has. Then this is negative,
        // and the surplus counts for the next level.
        const int missingExp = chara.nextLevelExp - chara.trip_exp;
        bar.push_back({.level = chara.trip_level, .fill = full, .amount = std::max(missingExp, 0)});
        exp -= missingExp;
        chara.total_trip_exp += missingExp;
        chara.trip_exp = 0;
        ++chara.trip_level;
        chara.nextLevelExp = game()->getExpForNextLevel(chara);
        if (chara.trip_level == chara.maxLevel) CommonService::sendEvent("charaLevelMax", std::to_string(idOf(type)));
    }

    const bool isAtMaxLevel = chara.trip_level >= chara.maxLevel;
    if (isAtMaxLevel) {  // the bar stays full, and the rest of the experience is lost
        chara.trip_exp = chara.nextLevelExp;
        bar.push_back({.level = chara.trip_level, .fill = full, .amount = chara.nextLevelExp});
    } else {
        chara.total_trip_exp += exp;
        chara.trip_exp += exp;
        const float fill = static_cast<float>(chara.trip_exp) / static_cast<float>(std::max(chara.nextLevelExp, 1));
        bar.push_back({.level = chara.trip_level, .fill = fill, .amount = exp});
    }

    if (chara.trip_level > oldLevel) {
        // If the rewards for an earlier level are still to be granted, its oldLevel stays.
        _levelUps.try_emplace(type, LevelUp{.oldLevel = oldLevel, .newLevel = chara.trip_level});
        _levelUps[type].newLevel = chara.trip_level;
    }
    return bar;
}

// Gives the player the rewards for all levels that the characters have reached since the last call, and returns them.
std::map<CharaType, std::vector<TripRewardEntity>> SugorokuService::getTripLvRewardTextList() {
    const std::map<CharaType, LevelUp> levelUps = std::exchange(_levelUps, {});
    std::map<CharaType, std::vector<TripRewardEntity>> granted;
    Transaction together;  // so that a reward is never stored without the new level
    for (const auto& [chara, levelUp] : levelUps) {
        std::vector<TripRewardEntity> rewards;
        for (const TripRewardEntity& reward : getCharaRewardList(chara))
            if (reward.level > levelUp.oldLevel && reward.level <= levelUp.newLevel) rewards.push_back(reward);
        if (rewards.empty()) continue;
        addTripLvReward(rewards);
        granted[chara] = rewards;
    }
    if (!granted.empty()) game()->savePlayerData();
    together.commit();
    return granted;
}

std::vector<TripRewardEntity> SugorokuService::getCharaRewardList(CharaType chara) const {
    return rowsWhere<TripRewardEntity>([charaId = idOf(chara)](const TripRewardEntity& reward) {
        return reward.chara_id == charaId && reward.type != TripRewardEntity::None;
    });
}

// Gives the player the rewards for reaching trip levels.
void SugorokuService::addTripLvReward(const std::vector<TripRewardEntity>& rewards) {
    using enum TripRewardEntity::Kind;
    for (const TripRewardEntity& reward : rewards) {
        if (reward.type == Story) game()->getNotiSvc()->updateCharaStoryNewStatus(true, reward.chara_id);
        if (reward.type == Ticket) increaseTicket(reward.reward_value);
        if (reward.type == Poster) shop()->earn(MakeOverItemType::Poster, reward.reward_value);
        if (reward.type == Money) game()->increaseYen(reward.reward_value, true);
    }
}

std::string SugorokuService::getLevelUpHintText(const CharaDTO& chara) const {
    if (chara.trip_level >= chara.maxLevel) return game()->getSugorokuParam().max_level_text;
    return "次のLvまであと" + std::to_string(std::max(chara.nextLevelExp - chara.trip_exp, 0)) + "Exp";
}

// ---- Destinations ----

void SugorokuService::setDestId(int id) {
    Transaction together;  // includes what the listeners of the event store, such as the tutorial's phase
    player().dest_id = id;
    game()->savePlayerData();
    engine::dispatchEvent(GameEvent::onDecideDest, getDestName());
    together.commit();
}

// Called when the party has reached its destination. The next board may then ask the player for a review of the game.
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

int SugorokuService::getGoalAreaId() const { return game()->getSugorokuMapSvc()->getAreaOfTown(player().dest_id); }
std::string SugorokuService::getDestName() const { return getDestInfo(player().dest_id).name; }
int SugorokuService::getTicketCount() const { return getDestInfo(player().dest_id).ticket_count; }
void SugorokuService::increaseTicket(int count) { changeBalance(player().ticket, count); }

// Called when the player leaves an event's board in the middle of a turn. The turn is undone, as if the game had been
// killed.
void SugorokuService::undoTurn(int eventId) {
    const bool isTurnUnfinished = game()->getIsPreventingSave();
    if (!isTurnUnfinished) return;
    events()->reloadProgress(eventId);
    // A turn is also stored when the party passes the start and earns the reward for a round. Then it goes on from
    // there with the steps that are left. Otherwise the whole turn is undone, and the player gets the die back.
    const bool continuesFromStart = events()->getProgress(eventId).steps_left > 0;
    if (!continuesFromStart) increaseDiceCount(1);
    game()->storeTurn();
}

// Gives the party the rewards of the trip, and returns them for the screen. The travellers share the experience.
GoalReport SugorokuService::reachGoal() {
    game()->setIsPreventingSave(true);  // until the player has seen all rewards
    GoalReport report{.tickets = getTicketCount(), .experience = getEarnedExp(), .party = getCharaListInCharaSelect()};
    increaseTicket(report.tickets);

    const std::vector<CharaDTO> travellers = getCharaListInSugoroku();
    for (const CharaDTO& chara : travellers) {
        const int share = report.experience / static_cast<int>(travellers.size());
        const CharaType type = charaOf(chara.id);
        if (share > 0) report.bars[type] = updateCharaExp(type, share);
    }
    resetCurrSteps();
    report.levelRewards = getTripLvRewardTextList();
    return report;
}

// ---- The roulette, which draws the next destination ----

// Removes all other towns if there are preferred ones.
static void keepPreferred(std::vector<DestinationEntity>& towns,
                          const std::function<bool(const DestinationEntity&)>& isPreferred) {
    std::vector<DestinationEntity> preferred;
    std::ranges::copy_if(towns, std::back_inserter(preferred), isPreferred);
    if (!preferred.empty()) towns = std::move(preferred);
}

// Adds copies of the towns until there are `count`. All towns appear equally often, or once more than others.
static void repeatTowns(std::vector<DestinationEntity>& towns, std::size_t count) {
    if (towns.empty()) return;
    const std::vector<DestinationEntity> originals = towns;
    std::vector<DestinationEntity> pool;
    while (towns.size() < count) {
        if (pool.empty()) {
            pool = originals;
            Draw::shuffle(pool);
        }
        towns.push_back(pool.back());
        pool.pop_back();
    }
}

// Draws the towns for the `count` sectors of the roulette. If possible, they are towns that the player has never
// reached, in areas near the party.
std::vector<DestinationEntity> SugorokuService::getDestList(std::size_t count) const {
    const auto tutorialTown = rowById<DestinationEntity>(tutorialDestination);
    const bool isTutorial = !common()->isMainTutorialFinished();
    if (isTutorial && tutorialTown) return std::vector(count, *tutorialTown);

    SugorokuMapService* boards = game()->getSugorokuMapSvc();
    const int currentTown = boards->getTownOfParty();
    auto towns = rowsWhere<DestinationEntity>([currentTown](const DestinationEntity& town) {
        const bool isPartyThere = town.id == currentTown || town.id == player().dest_id;
        return !isPartyThere;
    });
    // A town that is on no board could never be reached.
    keepPreferred(towns, [boards](auto& town) { return boards->getAreaOfTown(town.id) != 0; });
    std::set<int> reachedIds;
    for (const PlayerGoalStoryEntity& story : allRows<PlayerGoalStoryEntity>()) reachedIds.insert(story.destination_id);
    keepPreferred(towns, [&reachedIds](auto& town) { return !reachedIds.contains(town.id); });
    const std::vector<int> nearAreas = StringUtil::split_int(getAreaInfo(player().area_id).lottery_target, ",");
    keepPreferred(towns, [&nearAreas](auto& town) { return std::ranges::count(nearAreas, town.area_id) > 0; });

    repeatTowns(towns, count);
    Draw::shuffle(towns);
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
