#include "Service/Game/Cheats.h"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "DataModel/Dungeon/PlayerDungeonDiceBattleEntity.h"
#include "DataModel/Dungeon/PlayerDungeonHistoryEntity.h"
#include "DataModel/Event/PlayerEventCharaEntity.h"
#include "DataModel/Event/PlayerEventEntity.h"
#include "DataModel/Event/PlayerEventStoryEntity.h"
#include "DataModel/Game/PlayerDataMigrationEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "DataModel/Story/GoalStoryEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "Service/Board/SugorokuGrid.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/OpenRows.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Shop/ShopService.h"
#include "Service/Story/TutorialService.h"
#include "Utils/StringUtil.h"
#include <algorithm>

static void save() { game()->savePlayerData(); }

// ---- What the player has ----

void Cheats::setYen(std::int64_t yen) {
    player().yen = yen;
    save();
}

void Cheats::addGoods(std::string_view code, int amount) {
    constexpr int noId = 0;
    const Goods& goods = Goods::of(code);
    const std::int64_t change = std::max<std::int64_t>(amount, -goods.getOwnedCount());
    goods.grant(noId, static_cast<int>(change));
    save();
}

void Cheats::addDie() {
    sugoroku()->recoverDiceCount(1);
    sugoroku()->updateDiceCountRecoveryTime();  // adds the die: recoverDiceCount() has only made it due
    save();
}

void Cheats::removeDie() {
    sugoroku()->decreaseDiceCount();
    sugoroku()->updateDiceCountRecoveryTime();
    save();
}

void Cheats::addVideos(int amount) {
    player().available_video_count += amount;
    save();
}

void Cheats::addFailedVideos(int amount) {
    player().failed_adstir_video_count += amount;
    save();
}

void Cheats::recoverShareIncentive() {
    player().next_share_recover_at = 0;
    save();
}

// ---- The characters ----

void Cheats::setLoveRate(CharaType type, int rate) {
    CharaDTO* chara = game()->findPlayerChara(type);
    if (!chara) return;
    chara->love_rate = rate;
    save();
}

void Cheats::addLoveRate(CharaType chara, int amount) { game()->increaseLoveRate(idOf(chara), amount); }

static void setLevel(CharaDTO& chara, int level) {
    chara.trip_level = level;
    chara.nextLevelExp = game()->getExpForNextLevel(chara);
}

void Cheats::setTripLevel(CharaType type, int level) {
    CharaDTO* chara = game()->findPlayerChara(type);
    if (!chara) return;
    setLevel(*chara, level);
    chara->trip_exp = 0;
    chara->total_trip_exp = 0;
    save();
}

void Cheats::addTripLevels(CharaType type, int amount) {
    CharaDTO* chara = game()->findPlayerChara(type);
    if (!chara) return;
    const int maxLevel = std::max(chara->maxLevel, 1);
    setLevel(*chara, std::clamp(chara->trip_level + amount, 1, maxLevel));
    save();
}

// ---- The login bonus ----

void Cheats::shiftLoginBonus(int phases, int days) {
    player().login_bonus_phase += phases;
    player().login_bonus_day += days;
    game()->getLoginBonusSvc()->skipFinishedSeries();
    save();
}

void Cheats::makeLoginBonusDue() {
    player().next_login_bonus_earned_at = PWUtils::TimeUtil::getNow();
    save();
}

// ---- The board ----

void Cheats::skipTutorial() {
    player().tutorial_phase = TutorialPhase::Finished;
    save();
}

void Cheats::setNextDestination() {
    const int lastId = static_cast<int>(allRows<DestinationEntity>().size());
    const int id = player().dest_id;
    const bool hasNext = id >= 1 && id < lastId;
    player().dest_id = hasNext ? id + 1 : 1;
    save();
}

void Cheats::putPartyAtGoal(const DestinationEntity& destination) {
    const auto map = engine::loadTileMap(sugoroku()->getTmxFileName(destination.area_id));
    if (!map) return;
    const SugorokuGrid grid(*map, destination.area_id, /*rules=*/{});
    const std::optional<IntVec2> goal = grid.getGoalPos(destination.id);
    if (!goal) return;
    player().area_id = destination.area_id;
    player().caravan_pos = PWUtils::StringUtil::getStrFromIntPos(*goal);
    // The party has to face a road, else it could not walk on.
    const std::map<CaravanDirection, IntVec2>& links = grid.square(*goal)->links;
    if (!links.empty()) player().caravan_direction = static_cast<int>(links.begin()->first);
    save();
}

static int getLastPhase(int townId) {
    int lastPhase = 0;
    for (const GoalStoryEntity& story : allRows<GoalStoryEntity>())
        if (story.destination_id == townId) lastPhase = story.phase;
    return lastPhase;
}

// Also unlocks the stories of towns that the player has never reached.
void Cheats::releaseAllGoalStories() {
    auto* table = PlayerDAO<PlayerGoalStoryEntity>::getInstance();
    const std::vector<PlayerGoalStoryEntity> visitedTowns = allRows<PlayerGoalStoryEntity>();
    for (const DestinationEntity& town : allRows<DestinationEntity>()) {
        const int lastPhase = getLastPhase(town.id);  // a phase is the number of a town's story
        const bool hasStories = lastPhase > 0;
        if (!hasStories) continue;
        const auto visited = std::ranges::find(visitedTowns, town.id, &PlayerGoalStoryEntity::destination_id);
        PlayerGoalStoryEntity progress{.destination_id = town.id, .curr_phase = 1};  // for a town not reached yet
        if (visited != visitedTowns.end()) progress = *visited;
        progress.reached_phase = lastPhase;  // the last unlocked story
        progress.max_phase = lastPhase;      // the last story that exists
        table->put(progress);
    }
}

// ---- Rooms and shop ----

void Cheats::buyAndExtendAllRooms() {
    for (const RoomDTO& room : rooms()->getRoomSelectInfoList()) {
        const auto purchase = shop()->purchaseRoom(room);
        if (purchase) purchase->grant();  // gives the room without a payment
    }
    for (const RoomDTO& room : rooms()->getRoomSelectInfoList()) {
        PlayerRoomEntity* owned = game()->_playerRoomList.find(room.id);
        if (owned) owned->hasRoomExtended = true;
    }
    game()->savePlayerRoomData();
}

void Cheats::earnEventFurniture(int eventId) {
    for (const EventFurnitureEntity& row : openRows<EventFurnitureEntity>())
        if (row.event_id == eventId) shop()->addMakeOverItemForDebug(row.type, row.item_id);
}

void Cheats::resetGachaCounts() {
    game()->_playerGachaHistoryMap.forEach([](PlayerGachaHistoryEntity& history) {
        history.stepGachaCount = 0;
        history.gacha10Count = 0;
        history.has_purchased_daily_gacha = false;
    });
    game()->_playerGachaHistoryMap.save();
}

// ---- Events ----

void Cheats::addRounds(int eventId, int amount) {
    int& rounds = events()->getProgress(eventId).round_count;
    rounds = std::max(rounds + amount, 0);
    save();
}

void Cheats::addFloors(int eventId, int amount) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    const int maxFloor = std::max(game()->getDungeonParam().floor_max, 1);
    const int floor = std::clamp(progress.floor_count + amount, 1, maxFloor);
    if (floor == progress.floor_count) return;
    progress.floor_count = floor;
    dungeon()->setNextMapInfo(eventId);  // puts the party at the start of that floor
    save();
}

void Cheats::unlockInvalidEventStories() {
    constexpr int invalidEvent = 10, firstStory = 34, lastStory = 38;
    for (int story = firstStory; story <= lastStory; ++story) game()->addPlayerEventStory(story, invalidEvent);
}

// ---- Resets ----

void Cheats::resetMigration() {
    game()->_playerDataMigrationEntity->migration_id = "";
    game()->savePlayerDataMigrationData();
}

// The next start of the game creates the tables again. Until then, nothing may be saved: memory still has the old data.
static void dropTables(const std::vector<db::Table*>& tables) {
    for (db::Table* table : tables) table->dropTable();
    game()->setIsPreventingSave(true);
}

void Cheats::resetEventData() {
    dropTables({PlayerDAO<PlayerEventEntity>::getInstance(), PlayerDAO<PlayerEventStoryEntity>::getInstance(),
                PlayerDAO<PlayerEventCharaEntity>::getInstance(),
                PlayerDAO<PlayerDungeonDiceBattleEntity>::getInstance(),
                PlayerDAO<PlayerDungeonHistoryEntity>::getInstance()});
}

void Cheats::resetAllData() {
    DataMigrationService::getInstance()->deleteBackup();
    dropTables(playerTables());
}
