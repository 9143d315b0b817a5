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

// No count goes below 0.
void Cheats::addGoods(std::string_view code, int amount) {
    const Goods& goods = Goods::of(code);
    goods.grant(0, static_cast<int>(std::max<std::int64_t>(amount, -goods.getOwnedCount())));
    save();
}

void Cheats::addDice(int way) {
    way > 0 ? sugoroku()->recoverDiceCount(1) : sugoroku()->decreaseDiceCount();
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

// ---- The travellers ----

void Cheats::setLoveRate(CharaType chara, int rate) {
    CharaDTO* traveller = game()->findPlayerChara(chara);
    if (!traveller) return;
    traveller->love_rate = rate;
    save();
}

void Cheats::addLoveRate(CharaType chara, int amount) { game()->increaseLoveRate(idOf(chara), amount); }

static void putAtLevel(CharaDTO& traveller, int level) {
    traveller.trip_level = level;
    traveller.nextLevelExp = game()->getExpForNextLevel(traveller);
}

void Cheats::setTripLevel(CharaType chara, int level) {
    CharaDTO* traveller = game()->findPlayerChara(chara);
    if (!traveller) return;
    putAtLevel(*traveller, level);
    traveller->trip_exp = traveller->total_trip_exp = 0;
    save();
}

void Cheats::addTripLevels(CharaType chara, int amount) {
    CharaDTO* traveller = game()->findPlayerChara(chara);
    if (!traveller) return;
    putAtLevel(*traveller, std::clamp(traveller->trip_level + amount, 1, std::max(traveller->maxLevel, 1)));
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

void Cheats::takeNextDestination() {
    const int last = static_cast<int>(allRows<DestinationEntity>().size());
    int& id = player().dest_id;
    id = id < 1 || id >= last ? 1 : id + 1;
    save();
}

void Cheats::putPartyAtGoal(const DestinationEntity& destination) {
    auto map = engine::loadTileMap(sugoroku()->getTmxFileName(destination.area_id));
    if (!map) return;
    const SugorokuGrid grid(*map, destination.area_id, {});
    auto goal = grid.getGoalPos(destination.id);
    if (!goal) return;
    const auto& links = grid.square(*goal)->links;
    player().area_id = destination.area_id;
    player().caravan_pos = PWUtils::StringUtil::getStrFromIntPos(*goal);
    if (!links.empty()) player().caravan_direction = static_cast<int>(links.begin()->first);
    save();
}

void Cheats::releaseAllGoalStories() {
    auto* table = PlayerDAO<PlayerGoalStoryEntity>::getInstance();
    auto reached = allRows<PlayerGoalStoryEntity>();
    const auto& stories = allRows<GoalStoryEntity>();
    for (const auto& destination : allRows<DestinationEntity>()) {
        int lastPhase = 0;
        for (const auto& story : stories)
            if (story.destination_id == destination.id) lastPhase = story.phase;
        if (lastPhase == 0) continue;  // nothing is told there
        auto row = std::ranges::find(reached, destination.id, &PlayerGoalStoryEntity::destination_id);
        if (row == reached.end()) {
            table->addRecord(PlayerGoalStoryEntity{
                .destination_id = destination.id, .curr_phase = 1, .reached_phase = lastPhase, .max_phase = lastPhase});
        } else {
            row->reached_phase = row->max_phase = lastPhase;
            table->updateData(*row);
        }
    }
}

// ---- Rooms and shop ----

void Cheats::buyAndExtendAllRooms() {
    for (const RoomDTO& room : rooms()->getRoomSelectInfoList())
        if (auto purchase = shop()->purchaseRoom(room)) purchase->grant();
    for (const RoomDTO& room : rooms()->getRoomSelectInfoList())
        if (PlayerRoomEntity* owned = game()->_playerRoomList.find(room.id)) owned->hasRoomExtended = true;
    game()->savePlayerRoomData();
}

void Cheats::earnEventFurniture(int eventId) {
    for (const EventFurnitureEntity& row : openRows<EventFurnitureEntity>())
        if (row.event_id == eventId) shop()->addMakeOverItemForDebug(row.type, row.item_id);
}

void Cheats::resetGachaCounts() {
    game()->_playerGachaHistoryMap.forEach([](PlayerGachaHistoryEntity& history) {
        history.stepGachaCount = history.gacha10Count = 0;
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
    int& floor = events()->getProgress(eventId).floor_count;
    const int wanted = std::clamp(floor + amount, 1, std::max(game()->getDungeonParam().floor_max, 1));
    if (wanted == floor) return;
    floor = wanted;
    dungeon()->setNextMapInfo(eventId);
    save();
}

void Cheats::seeInvalidEventStories() {
    constexpr int event = 10, firstStory = 34, lastStory = 38;
    for (int story = firstStory; story <= lastStory; ++story) game()->addPlayerEventStory(story, event);
}

// ---- Resets: the start makes the tables anew ----

void Cheats::resetMigration() {
    game()->_playerDataMigrationEntity->migration_id = "";
    game()->savePlayerDataMigrationData();
}

static void drop(const std::vector<db::Table*>& tables) {
    for (db::Table* table : tables) table->dropTable();
    // What is still in memory must not be written back on the way out.
    game()->setIsPreventingSave(true);
}

void Cheats::resetEventData() {
    drop({PlayerDAO<PlayerEventEntity>::getInstance(), PlayerDAO<PlayerEventStoryEntity>::getInstance(),
          PlayerDAO<PlayerEventCharaEntity>::getInstance(), PlayerDAO<PlayerDungeonDiceBattleEntity>::getInstance(),
          PlayerDAO<PlayerDungeonHistoryEntity>::getInstance()});
}

void Cheats::resetAllData() {
    DataMigrationService::getInstance()->deleteBackup();
    drop(playerTables());
}
