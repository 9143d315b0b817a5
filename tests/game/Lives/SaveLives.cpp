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

// All that is the player's stays hers: when the game starts again, when she goes on on another phone, and when a
// backup takes the place of a damaged save.
class SaveLives : public Lives {
    using Save = std::map<std::string, RowList>;

    void play() override {
        const bool canAskServers = !suffers(Offline) && !suffers(Unanswered) && !suffers(Late);
        if (canAskServers && !suffers(FullDisk) && chance(0.2)) return beginElsewhere();
        const std::pair<const char*, std::function<void()>> deeds[] = {
            {"travels",
             [] {
                 if (sugoroku()->isDecidedDestId()) sugoroku()->setDestId(sugoroku()->getDestList(1).front().id);
                 sugoroku()->saveStepCount(30);
                 sugoroku()->reachGoal();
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
        const auto& [name, deed] = oneOf(deeds);
        say(name);
        attempt(deed);
    }

    // Without what belongs to the phone or to this run of the game, and without the plans of visitors: whoever has not
    // decided yet thinks again at each start.
    static Save read() {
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

    void beginElsewhere() {
        launch();  // ends the visits that are over
        game()->savePlayerData();
        const Save before = read();
        const std::pair<const char*, std::function<void()>> changes[] = {
            {"starts again", [this] { launch(); }},
            {"gets a new phone", [this] { moveToOtherPhone(); }},
            {"finds the save damaged",
             [this] {
                 engine::enterBackground();
                 damageSave();
             }},
            {"updates the app", [this] { updateApp(); }}};
        const auto& [name, change] = oneOf(changes);
        say(name);
        change();
        engine::enterForeground();
        for (auto& [table, rows] : read()) EXPECT_EQ(rows, before.at(table)) << table;
    }
};

}  // namespace

TEST_F(SaveLives, AllThatIsHersStaysHers) { live(); }
