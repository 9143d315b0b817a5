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
                 sugoroku()->earnGoalTickets();
                 for (int chara = 1; chara <= 6; ++chara) sugoroku()->updateCharaExp(charaOf(chara), 200);
                 sugoroku()->resetCurrSteps();
                 sugoroku()->getTripLvRewardTextList();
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
                                           "migration_id", "sub_chara_next_check_at"})
                    row.erase(column);
        }
        return save;
    }
    void beginElsewhere() {
        launch();  // ends the visits that are over
        game()->savePlayerData();
        const Save before = read();
        const int change = pick(3);
        say(std::array{"starts again", "gets a new phone", "finds the save damaged"}[static_cast<std::size_t>(change)]);
        if (change == 0) launch();
        if (change == 1) moveToOtherPhone();
        if (change == 2) engine::leaveScreen(), damageSave();
        engine::returnToScreen();
        for (auto& [table, rows] : read()) EXPECT_EQ(rows, before.at(table)) << table;
    }
};

}  // namespace

TEST_F(SaveLives, AllThatIsHersStaysHers) { live(); }
