// The part of DungeonService for floors, their maps, and bonus areas.
#include "Service/Dungeon/DungeonService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/Random.h"
#include "Utils/StringUtil.h"
#include <algorithm>
#include <cstdlib>

using namespace PWUtils;

static PlayerEventEntity& progressIn(int eventId) { return events()->getProgress(eventId); }

bool DungeonService::init() {
    _battles.load();
    _history.load();
    return true;
}

bool DungeonService::isInDungeonMap() const { return events()->kindOf(events()->getPlayedEventId()).hasFloors; }

// On the first visit to a dungeon, prepares its first floor, the party and the floor's boss.
void DungeonService::initEventInfoIfNeeded(int eventId) {
    const bool isDungeon = events()->kindOf(eventId).hasFloors;
    if (!isDungeon) return;
    const bool wasVisited = progressIn(eventId).curr_dungeon_map_id > 0;
    if (wasVisited) return;
    Transaction transaction;
    progressIn(eventId).is_area_unseen = true;  // the board then shows the floor's name
    setNextMapInfo(eventId);                    // moves the party to the first floor
    initPlayerEventCharaListInFirstDungeon(eventId);
    registerCurrFloorNewBossInfoIfNeeded(eventId);
    transaction.commit();
}

DiceBattleResult DungeonService::prepareFloor(int eventId) {
    fixCaravan(eventId);
    initMapInfoIfNeeded(eventId);
    DiceBattleResult result = applyBattleResult(eventId);
    registerCurrFloorNewBossInfoIfNeeded(eventId);
    return result;
}

std::optional<DungeonBaseEntity> DungeonService::getBaseInfo(int eventId) const {
    auto dungeons = rowsWhere<DungeonBaseEntity>([eventId](auto& dungeon) { return dungeon.event_id == eventId; });
    return dungeons.empty() ? std::nullopt : std::optional(dungeons.front());
}

std::vector<std::string> DungeonService::getRuleImagePaths(int eventId) const {
    std::vector<std::string> paths;
    const int pages = getBaseInfo(eventId).value_or(DungeonBaseEntity()).rule_image_count;
    for (int page = 1; page <= pages; ++page)
        paths.push_back(StringUtil::format("e%03d_popup_%02d.png", eventId, page));
    return paths;
}

// ---- The current map ----

DungeonMapEntity DungeonService::getCurrMapInfo(int eventId) const {
    return rowOrBlank<DungeonMapEntity>(progressIn(eventId).curr_dungeon_map_id);
}

std::optional<DungeonMapTmxEntity> DungeonService::getCurrMapTmxInfo(int eventId) const {
    return rowById<DungeonMapTmxEntity>(getCurrMapInfo(eventId).map_id);
}

std::string DungeonService::getCurrMapTmxPath(int eventId) const {
    auto tmx = getCurrMapTmxInfo(eventId);
    return tmx ? StringUtil::format("e%03d/tmx/e%03d_v2_%02d.tmx", eventId, eventId, tmx->tmx_id) : "";
}

engine::Color DungeonService::getMapGroundColor(int eventId) const {
    auto tmx = getCurrMapTmxInfo(eventId);
    return StringUtil::getColorFromString(tmx ? tmx->ground_color : "");
}

int DungeonService::getCurrStartSquareId(int eventId) const {
    auto tmx = getCurrMapTmxInfo(eventId);
    return tmx ? tmx->start_square_id : 1;
}

std::string DungeonService::getCurrAreaName(int eventId) const {
    const DungeonParamEntity& words = game()->getDungeonParam();
    if (isInBonusArea(eventId)) return words.bonus_area_name_text;
    return StringUtil::replaceWord(words.area_name_text, "{floor_count}",
                                   std::to_string(progressIn(eventId).floor_count));
}

// ---- From floor to floor ----

bool DungeonService::isInBonusArea(int eventId) const { return getCurrMapInfo(eventId).isBonusArea(); }

bool DungeonService::canGoBackFloor(int eventId) const { return progressIn(eventId).floor_count > 1; }

void DungeonService::increaseFloorCount(int eventId) {
    PlayerEventEntity& progress = progressIn(eventId);
    const bool isOnLastFloor = progress.floor_count >= game()->getDungeonParam().floor_max;
    if (isOnLastFloor) return;  // the party plays the last floor again
    ++progress.floor_count;
    progress.is_area_unseen = true;
}

void DungeonService::decreaseFloorCount(int eventId) {
    if (!canGoBackFloor(eventId)) return;
    --progressIn(eventId).floor_count;
    progressIn(eventId).is_area_unseen = true;
}

bool DungeonService::markAreaNameShown(int eventId) {
    PlayerEventEntity& progress = progressIn(eventId);
    if (!progress.is_area_unseen) return false;
    progress.is_area_unseen = false;
    events()->savePlayerEventInfo();
    return true;
}

static bool returnsOnFloor(const DungeonMapEntity& map, int floor) {
    const bool isUsedAtIntervals = !map.isForOneFloor() && map.interval_floor > 0;
    if (!isUsedAtIntervals) return false;
    if (floor < map.interval_start || floor > map.interval_end) return false;
    return (floor - map.interval_start) % map.interval_floor == 0;
}

// Prefers a map for this floor alone to one that returns every few floors.
static std::optional<DungeonMapEntity> findMapWithLargeBoss(const std::vector<DungeonMapEntity>& maps, int floor) {
    for (const DungeonMapEntity& map : maps)
        if (map.hasLargeBoss() && map.floor == floor) return map;
    for (const DungeonMapEntity& map : maps)
        if (map.hasLargeBoss() && map.isLarge() && returnsOnFloor(map, floor)) return map;
    return std::nullopt;
}

// Called at the party's first visit: the floor keeps its map from then on. Some floors have a large boss, and a map for
// it. All others get a random medium map with a medium boss.
static std::optional<DungeonMapEntity> chooseMapOfNewFloor(int eventId, int floor) {
    auto maps = rowsWhere<DungeonMapEntity>([eventId](auto& map) { return map.event_id == eventId; });
    const auto mapWithLargeBoss = findMapWithLargeBoss(maps, floor);
    if (mapWithLargeBoss) return mapWithLargeBoss;
    std::erase_if(maps, [](const DungeonMapEntity& map) { return !map.isMediumWithMediumBoss(); });
    const DungeonMapEntity* drawn = Random::oneOf(maps);
    return drawn ? std::optional(*drawn) : std::nullopt;
}

// Chooses the map of a floor, at whose end a boss waits. A floor that the party has visited before keeps its map,
// unless new master data lacks it.
std::optional<DungeonMapEntity> DungeonService::selectBossMapInfo(int eventId, int floor) const {
    for (const auto& [id, visited] : _history.rows()) {
        const bool isThisFloor = visited.event_id == eventId && visited.floor_count == floor;
        if (!isThisFloor) continue;
        const auto map = rowById<DungeonMapEntity>(visited.dungeon_map_id);
        if (map) return map;
    }
    return chooseMapOfNewFloor(eventId, floor);
}

// The party comes to a floor or a bonus area of the dungeon, and stands at its start. False: it stays where it is, as
// the master data lacks the board.
static bool moveToStart(PlayerEventEntity& progress, const DungeonMapEntity& map) {
    const auto board = rowById<DungeonMapTmxEntity>(map.map_id);  // several floors can have the same board
    if (!board) return false;
    progress.curr_dungeon_map_id = map.id;
    progress.curr_pos = board->start_pos;
    progress.caravan_direction = board->start_caravan_direction;
    progress.curr_steps = progress.steps_left = 0;
    return true;
}

static std::vector<int> getFloorsByDistance(int from) {
    const int lastFloor = std::max(from, game()->getDungeonParam().floor_max);
    std::vector<int> floors;
    for (int floor = lastFloor; floor >= 1; --floor) floors.push_back(floor);
    std::ranges::stable_sort(floors, {}, [from](int floor) { return std::abs(floor - from); });
    return floors;
}

// If new master data lacks the floor's map, the party comes to the nearest floor that has one.
void DungeonService::setNextMapInfo(int eventId) {
    const int wantedFloor = progressIn(eventId).floor_count;
    for (int floor : getFloorsByDistance(wantedFloor)) {
        const bool hasMoved = moveToFloor(eventId, floor);
        if (hasMoved) return;
    }
}

// Every floor has a map with a boss at its end. False: the master data lacks it, and the party stays where it is.
bool DungeonService::moveToFloor(int eventId, int floor) {
    PlayerEventEntity& progress = progressIn(eventId);
    const auto map = selectBossMapInfo(eventId, floor);
    const bool hasMoved = map && moveToStart(progress, *map);
    if (!hasMoved) return false;
    progress.floor_count = floor;
    addPlayerDungeonHistoryIfNeeded(*map, floor);
    game()->savePlayerData();
    return true;
}

void DungeonService::initMapInfoIfNeeded(int eventId) {
    if (!getCurrMapTmxInfo(eventId)) setNextMapInfo(eventId);
}

void DungeonService::returnInitPosInCurrMap(int eventId) {
    const bool hasMoved = moveToStart(progressIn(eventId), getCurrMapInfo(eventId));
    if (hasMoved) game()->savePlayerData();
}

void DungeonService::resetCurrSteps(int eventId) { progressIn(eventId).curr_steps = 0; }

// Stores which map the floor has, so that the party finds the same map when it returns.
void DungeonService::addPlayerDungeonHistoryIfNeeded(const DungeonMapEntity& map, int floor) {
    int rowId = _history.nextId();
    for (const auto& [id, visited] : _history.rows()) {
        const bool isThisFloor = visited.event_id == map.event_id && visited.floor_count == floor;
        if (!isThisFloor) continue;
        const bool isStored = visited.dungeon_map_id == map.id;
        if (isStored) return;
        rowId = id;  // the new map replaces the floor's old one
    }
    _history.put({.id = rowId,
                  .event_id = map.event_id,
                  .dungeon_map_id = map.id,
                  .map_id = map.map_id,
                  .boss_id = map.dungeon_boss_chara_id,
                  .floor_count = floor});
}

// ---- Bonus areas ----

static void storeWayBack(PlayerEventEntity& progress) {
    progress.bonus_return_dungeon_map_id = progress.curr_dungeon_map_id;
    progress.bonus_return_caravan_pos = progress.curr_pos;
    progress.bonus_return_caravan_direction = progress.caravan_direction;
}

// Despite its name, moves the party to a random bonus area, an extra map from which it later returns to this place.
// That is the effect of a mystery square. False: the party stays here.
bool DungeonService::selectBonusMapInfo(int eventId) {
    const auto areas =
        rowsWhere<DungeonMapEntity>([eventId](auto& map) { return map.event_id == eventId && map.isBonusArea(); });
    const DungeonMapEntity* area = Random::oneOf(areas);
    if (!area) return false;
    PlayerEventEntity& progress = progressIn(eventId);
    // If the party comes from another bonus area, its way back to the floor is stored already.
    const bool comesFromFloor = !isInBonusArea(eventId);
    if (comesFromFloor) storeWayBack(progress);  // before moveToStart() changes the party's position
    const bool hasMoved = moveToStart(progress, *area);
    if (!hasMoved) return false;     // the stored way back does no harm, as only a bonus area uses it
    progress.is_area_unseen = true;  // the board then shows the bonus area's name
    game()->savePlayerData();
    return true;
}

// The party leaves a bonus area, and returns to its floor.
void DungeonService::setReturnMapInfo(int eventId) {
    PlayerEventEntity& progress = progressIn(eventId);
    progress.curr_dungeon_map_id = progress.bonus_return_dungeon_map_id;
    progress.curr_pos = progress.bonus_return_caravan_pos;
    progress.caravan_direction = progress.bonus_return_caravan_direction;
    progress.steps_left = 0;
    game()->savePlayerData();
}
