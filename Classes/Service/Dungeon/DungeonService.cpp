// DungeonService: floors, their maps, and bonus areas.
#include "Service/Dungeon/DungeonService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"
#include <algorithm>

using namespace PWUtils;

static PlayerEventEntity& progressIn(int eventId) { return events()->getProgress(eventId); }

bool DungeonService::init() {
    _battles.load();
    _history.load();
    return true;
}

bool DungeonService::isInDungeonMap() const { return events()->kindOf(events()->getPlayedEventId()).hasFloors; }

void DungeonService::initEventInfoIfNeeded(int eventId) {
    if (!events()->kindOf(eventId).hasFloors || progressIn(eventId).curr_dungeon_map_id > 0) return;
    Transaction together;  // so that a floor is never stored without a party
    progressIn(eventId).is_area_unseen = true;
    setNextMapInfo(eventId);
    initPlayerEventCharaListInFirstDungeon(eventId);
    registerCurrFloorNewBossInfoIfNeeded(eventId);
    together.commit();
}

DiceBattleResult DungeonService::enterFloor(int eventId) {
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
    int count = getBaseInfo(eventId).value_or(DungeonBaseEntity()).rule_image_count;
    for (int page = 1; page <= count; ++page)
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
    if (progress.floor_count >= game()->getDungeonParam().floor_max) return;  // the last floor can be replayed
    ++progress.floor_count;
    progress.is_area_unseen = true;
}

void DungeonService::decreaseFloorCount(int eventId) {
    if (!canGoBackFloor(eventId)) return;
    --progressIn(eventId).floor_count;
    progressIn(eventId).is_area_unseen = true;
}

bool DungeonService::markAreaSeen(int eventId) {
    if (!std::exchange(progressIn(eventId).is_area_unseen, false)) return false;
    events()->savePlayerEventInfo();
    return true;
}

// A floor gets its own map if it has one, else a map that recurs at intervals, else any map with a middle boss.
std::optional<DungeonMapEntity> DungeonService::selectBossMapInfo(int eventId, int floor) const {
    for (const auto& [id, seen] : _history.rows())
        if (seen.event_id == eventId && seen.floor_count == floor)
            if (auto map = rowById<DungeonMapEntity>(seen.dungeon_map_id)) return map;

    auto maps = rowsWhere<DungeonMapEntity>([eventId](auto& map) { return map.event_id == eventId; });
    for (const DungeonMapEntity& map : maps)
        if (map.floor == floor && map.hasLargeBoss()) return map;
    for (const DungeonMapEntity& map : maps)
        if (map.floor == 0 && map.map_type == map.largeMap && map.hasLargeBoss() && map.interval_floor > 0 &&
            map.interval_start <= floor && floor <= map.interval_end &&
            (floor - map.interval_start) % map.interval_floor == 0)
            return map;
    std::erase_if(maps, [](auto& map) { return map.map_type != map.middleMap || map.boss_type != map.middleBoss; });
    const DungeonMapEntity* drawn = Draw::any(maps);
    return drawn ? std::optional(*drawn) : std::nullopt;
}

// Puts the party on the start of a map. Returns false, and changes nothing, when the map has no board.
static bool moveTo(PlayerEventEntity& progress, const DungeonMapEntity& map) {
    auto tmx = rowById<DungeonMapTmxEntity>(map.map_id);
    if (!tmx) return false;
    progress.curr_dungeon_map_id = map.id;
    progress.curr_pos = tmx->start_pos;
    progress.caravan_direction = tmx->start_caravan_direction;
    progress.curr_steps = progress.steps_left = 0;
    return true;
}

// A floor may have lost its map since the party came there. Then the nearest one that has a map takes its place.
void DungeonService::setNextMapInfo(int eventId) {
    PlayerEventEntity& progress = progressIn(eventId);
    const int wanted = progress.floor_count, last = std::max(wanted, game()->getDungeonParam().floor_max);
    for (int distance = 0; distance < last; ++distance)
        for (int floor : {wanted + distance, wanted - distance}) {
            if (floor < 1 || floor > last) continue;
            auto map = selectBossMapInfo(eventId, floor);
            if (!map || !moveTo(progress, *map)) continue;
            progress.floor_count = floor;
            addPlayerDungeonHistoryIfNeeded(*map, floor);
            return game()->savePlayerData();
        }
}

void DungeonService::initMapInfoIfNeeded(int eventId) {
    if (!getCurrMapTmxInfo(eventId)) setNextMapInfo(eventId);
}

void DungeonService::returnInitPosInCurrMap(int eventId) {
    if (moveTo(progressIn(eventId), getCurrMapInfo(eventId))) game()->savePlayerData();
}

void DungeonService::resetCurrSteps(int eventId) { progressIn(eventId).curr_steps = 0; }

void DungeonService::addPlayerDungeonHistoryIfNeeded(const DungeonMapEntity& map, int floor) {
    int id = _history.nextId();
    for (const auto& [seenId, seen] : _history.rows()) {
        if (seen.event_id != map.event_id || seen.floor_count != floor) continue;
        if (seen.dungeon_map_id == map.id) return;
        id = seenId;  // overwrite the floor's earlier map
    }
    _history.put({id, map.event_id, map.id, map.map_id, map.dungeon_boss_chara_id, floor});
}

// ---- Bonus areas ----

bool DungeonService::selectBonusMapInfo(int eventId) {
    auto areas =
        rowsWhere<DungeonMapEntity>([eventId](auto& map) { return map.event_id == eventId && map.isBonusArea(); });
    const DungeonMapEntity* area = Draw::any(areas);
    bool isOnTheWay = isInBonusArea(eventId);
    PlayerEventEntity& progress = progressIn(eventId);
    PlayerEventEntity before = progress;
    if (!area || !moveTo(progress, *area)) return false;
    if (!isOnTheWay) {  // from one bonus area to another, keep the first return point
        progress.bonus_return_dungeon_map_id = before.curr_dungeon_map_id;
        progress.bonus_return_caravan_pos = before.curr_pos;
        progress.bonus_return_caravan_direction = before.caravan_direction;
    }
    progress.is_area_unseen = true;
    game()->savePlayerData();
    return true;
}

void DungeonService::setReturnMapInfo(int eventId) {
    PlayerEventEntity& progress = progressIn(eventId);
    progress.curr_dungeon_map_id = progress.bonus_return_dungeon_map_id;
    progress.curr_pos = progress.bonus_return_caravan_pos;
    progress.caravan_direction = progress.bonus_return_caravan_direction;
    progress.steps_left = 0;
    game()->savePlayerData();
}
