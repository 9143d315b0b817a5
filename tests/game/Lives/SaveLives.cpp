#include "Lives.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Event/EventService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/ShopService.h"
#include "Service/Story/StoryInvokeService.h"
#include "Utils/TimeUtil.h"

namespace {

// Plays at random, and checks that the player keeps everything when the game or an update of it starts, on a move to
// another phone, and when a backup replaces a damaged save.
class SaveLives : public Lives {
    using Save = std::map<std::string, RowList>;

    void play() override {
        const bool canAskServers = !isHappening(Offline) && !isHappening(Unanswered) && !isHappening(Late);
        if (canAskServers && !isHappening(FullDisk) && chance(0.2)) return compareAfterNewStart();
        const std::pair<const char*, std::function<void()>> actions[] = {
            {"travels",
             [] {
                 if (sugoroku()->isDecidedDestId()) sugoroku()->setDestId(sugoroku()->getDestList(1).front().id);
                 sugoroku()->saveStepCount(30);
                 sugoroku()->grantGoalRewards();
                 stories()->arriveAtGoal();
             }},
            {"takes gifts",
             [] { game()->getGiftBoxSvc()->receiveAllItem(game()->getGiftBoxSvc()->getGiftDTOList(), 0); }},
            {"buys",
             [] {
                 for (const auto& item : shop()->getFurnitureListForPurchase(PWUtils::TimeUtil::getNow()))
                     shop()->purchaseByTicket(item);
             }},
            {"furnishes",
             [] {
                 for (auto [id, piece] : furnishings()->getPlayerFurnitureEntityList()) {
                     piece.room_id = 1;
                     if (!piece.isInUse) rooms()->putFurniture(piece);
                 }
             }},
            {"wins medals", [] { casino()->earnMedal(100); }},
            {"is fond of them", [] { game()->increaseLoveRate(3, 5); }},
            {"visits the event", [] {
                 if (const int event = events()->getOpenEventId()) {
                     events()->cachePlayerEventInfo(event);
                     events()->addItemCount(event, 300, 0);
                 }
             }}};
        const auto& [name, action] = randomOf(actions);
        log(name);
        attempt(action);
    }

    // Without planned visits, which each start may change, and without columns that are only about the phone or this
    // run of the game.
    static Save readSave() {
        Save save;
        for (const db::Table* table : playerTables()) {
            if (table->name() == PlayerVisitCharaEntity::tableName) continue;
            save[table->name()] = table->getAllData();
            for (RowMap& row : save[table->name()])
                for (const char* column : {"last_launched_at", "last_master_loaded_at", "last_played_at",
                                           "migration_id", "sub_chara_next_check_at", "app_ver"})
                    row.erase(column);
        }
        return save;
    }

    void updateApp() {
        const std::string next = std::to_string(std::atoi(player().app_ver.c_str()) + 1);
        engine::setJavaStandIn("getVerString", [next](auto&) { return next; });
        launch();
        EXPECT_EQ(player().app_ver, next);
    }

    void compareAfterNewStart() {
        launch();  // counts the visits that have ended; otherwise the next start would change the player's yen
        game()->savePlayerData();
        const Save before = readSave();
        const std::pair<const char*, std::function<void()>> starts[] = {
            {"starts again", [this] { launch(); }},
            {"gets a new phone", [this] { moveToOtherPhone(); }},
            {"finds the save damaged",
             [this] {
                 engine::enterBackground();
                 damageSave();
             }},
            {"updates the app", [this] { updateApp(); }}};
        const auto& [name, start] = randomOf(starts);
        log(name);
        start();
        engine::enterForeground();
        for (auto& [table, rows] : readSave()) EXPECT_EQ(rows, before.at(table)) << table;
    }
};

}  // namespace

TEST_F(SaveLives, ThePlayerKeepsEverythingAfterAnyNewStart) { playLives(); }
