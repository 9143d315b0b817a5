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
    const int event = events()->getPlayedEventId();
    if (event == 0)
        player().curr_steps += steps;
    else if (events()->kindOf(event).hasFloors)  // other events count no steps
        events()->getProgress(event).curr_steps += steps;
}

void SugorokuService::resetCurrSteps() { player().curr_steps = 0; }
int SugorokuService::getEarnedExp() const { return player().curr_steps * game()->getSugorokuParam().trip_exp_factor; }

std::vector<ExpBarActionInfo> SugorokuService::updateCharaExp(CharaType type, int exp) {
    CharaDTO* traveller = game()->findPlayerChara(type);
    if (!traveller) return {};
    CharaDTO& chara = *traveller;
    std::vector<ExpBarActionInfo> bar;
    int from = chara.trip_level;
    while (chara.trip_level < chara.maxLevel && chara.trip_exp + exp >= chara.nextLevelExp) {
        int missing = chara.nextLevelExp - chara.trip_exp;  // below 0 when new master data has made the level cheaper
        bar.push_back({chara.trip_level, 1, std::max(missing, 0)});
        exp -= missing;
        chara.total_trip_exp += missing;
        chara.trip_exp = 0;
        ++chara.trip_level;
        chara.nextLevelExp = game()->getExpForNextLevel(chara);
        if (chara.trip_level == chara.maxLevel) CommonService::sendEvent("charaLevelMax", std::to_string(idOf(type)));
    }
    if (chara.trip_level >= chara.maxLevel) {
        // At the highest level the bar stays full and surplus experience is dropped.
        chara.trip_exp = chara.nextLevelExp;
        bar.push_back({chara.trip_level, 1, chara.nextLevelExp});
    } else {
        chara.total_trip_exp += exp;
        chara.trip_exp += exp;
        bar.push_back({chara.trip_level,
                       static_cast<float>(chara.trip_exp) / static_cast<float>(std::max(chara.nextLevelExp, 1)), exp});
    }
    if (chara.trip_level > from)
        _levelUps[type] = {_levelUps.contains(type) ? _levelUps[type].first : from, chara.trip_level};
    return bar;
}

std::map<CharaType, std::vector<TripRewardEntity>> SugorokuService::getTripLvRewardTextList() {
    std::map<CharaType, std::vector<TripRewardEntity>> granted;
    Transaction together;  // a poster is stored with the level that brings it
    for (auto [chara, levels] : std::exchange(_levelUps, {})) {
        auto rewards = getCharaRewardList(chara);
        std::erase_if(rewards, [levels = levels](auto& reward) {
            return reward.level <= levels.first || reward.level > levels.second;
        });
        if (rewards.empty()) continue;
        addTripLvReward(rewards);
        granted[chara] = rewards;
    }
    if (!granted.empty()) game()->savePlayerData();
    together.commit();
    return granted;
}

std::vector<TripRewardEntity> SugorokuService::getCharaRewardList(CharaType chara) const {
    return rowsWhere<TripRewardEntity>(
        [id = idOf(chara)](auto& row) { return row.chara_id == id && row.type != TripRewardEntity::None; });
}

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
    Transaction together;  // includes what listeners store, such as the tutorial's phase
    player().dest_id = id;
    game()->savePlayerData();
    engine::dispatchEvent(GameEvent::onDecideDest, getDestName());
    together.commit();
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

int SugorokuService::getGoalAreaId() const { return game()->getSugorokuMapSvc()->getAreaOfTown(player().dest_id); }
std::string SugorokuService::getDestName() const { return getDestInfo(player().dest_id).name; }
int SugorokuService::getTicketCount() const { return getDestInfo(player().dest_id).ticket_count; }
void SugorokuService::increaseTicket(int count) { changeBalance(player().ticket, count); }

void SugorokuService::undoTurn(int eventId) {
    if (!game()->getIsPreventingSave()) return;
    events()->reloadProgress(eventId);
    // When a lap was paid and stored on the way, the party only has to walk the steps that are left.
    const bool hasLapStored = events()->getProgress(eventId).steps_left > 0;
    if (!hasLapStored) increaseDiceCount(1);
    game()->storeTurn();
}

GoalReport SugorokuService::reachGoal() {
    game()->setIsPreventingSave(true);
    GoalReport goal{.tickets = getTicketCount(), .experience = getEarnedExp(), .party = getCharaListInCharaSelect()};
    increaseTicket(goal.tickets);

    const auto travellers = getCharaListInSugoroku();
    for (const CharaDTO& chara : travellers) {
        const int share = goal.experience / static_cast<int>(travellers.size());
        if (share > 0) goal.bars[charaOf(chara.id)] = updateCharaExp(charaOf(chara.id), share);
    }
    resetCurrSteps();
    goal.levelRewards = getTripLvRewardTextList();
    return goal;
}

static void prefer(std::vector<DestinationEntity>& towns, const std::function<bool(const DestinationEntity&)>& wanted) {
    std::vector<DestinationEntity> preferred;
    std::ranges::copy_if(towns, std::back_inserter(preferred), wanted);
    if (!preferred.empty()) towns = std::move(preferred);
}

// `count` destinations for the roulette's sectors: unreached ones first, and from the neighbouring areas. When there
// are too few, they repeat evenly. The tutorial has a single one.
std::vector<DestinationEntity> SugorokuService::getDestList(std::size_t count) const {
    if (auto first = rowById<DestinationEntity>(tutorialDestination); first && !common()->isMainTutorialFinished())
        return std::vector(count, *first);

    auto* boards = game()->getSugorokuMapSvc();
    const int here = boards->getTownOfParty();
    auto places =
        rowsWhere<DestinationEntity>([=](auto& town) { return town.id != here && town.id != player().dest_id; });
    prefer(places, [=](auto& town) { return boards->getAreaOfTown(town.id) != 0; });  // else the trip would never end
    std::set<int> reached;
    for (const PlayerGoalStoryEntity& story : allRows<PlayerGoalStoryEntity>()) reached.insert(story.destination_id);
    prefer(places, [&](auto& town) { return !reached.contains(town.id); });
    const auto areas = StringUtil::split_int(getAreaInfo(player().area_id).lottery_target, ",");
    prefer(places, [&](auto& town) { return std::ranges::find(areas, town.area_id) != areas.end(); });

    const auto candidates = places;
    for (auto pool = candidates; !candidates.empty() && places.size() < count; pool.pop_back()) {
        if (pool.empty() || pool.size() == candidates.size()) Draw::shuffle(pool = candidates);
        places.push_back(pool.back());
    }
    Draw::shuffle(places);
    return places;
}

std::string SugorokuService::getTmxFileName(int areaId) const { return getAreaInfo(areaId).tmx_path_v2; }
std::string SugorokuService::getAreaName(int areaId) const { return getAreaInfo(areaId).name; }

bool SugorokuService::canStartGoalStory() const {
    const auto& party = game()->_playerCharaList;
    return std::ranges::all_of(party, &CharaDTO::state);
}

int SugorokuService::getReachedDestCount() const { return static_cast<int>(allRows<PlayerGoalStoryEntity>().size()); }

int SugorokuService::getAllStoryReleasedDestCount() const {
    return static_cast<int>(
        rowsWhere<PlayerGoalStoryEntity>([](auto& story) { return story.reached_phase == story.max_phase; }).size());
}
