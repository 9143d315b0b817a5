#include "ApiCenter.h"
#include "DataModel/Board/PlayerDiceEntity.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "DataModel/Shop/PlayerItemEntity.h"
#include "DatabaseFixture.h"
#include "engine/base/Frame.h"
#include "tests/PowerCut.h"
#include <chrono>
#include <fstream>
#include <thread>

namespace {

class DatabaseTest : public DatabaseFixture {
protected:
    DatabaseTest() { createPlayerTables(); }

    int goldDice() {
        PlayerDiceEntity dice;
        dice.gold_dice_count = -1;
        dices->getEntityDataById(1, dice);
        return dice.gold_dice_count;
    }
    int saveGoldDice(int count) {
        PlayerDiceEntity dice;
        dice.id = 1;
        dice.gold_dice_count = count;
        return dices->updateData(dice);
    }
    // What a query finds in the file itself.
    static int stored(const char* query) {
        Other file;
        sqlite3_stmt* rows = nullptr;
        sqlite3_prepare_v2(file.handle, query, -1, &rows, nullptr);
        sqlite3_step(rows);
        const int number = sqlite3_column_int(rows, 0);
        sqlite3_finalize(rows);
        return number;
    }

    PlayerDAO<PlayerDiceEntity>* dices = PlayerDAO<PlayerDiceEntity>::getInstance();
    PlayerDAO<PlayerItemEntity>* items = PlayerDAO<PlayerItemEntity>::getInstance();
};

}  // namespace

TEST_F(DatabaseTest, OnlyTheKeyOpensTheFile) {
    std::string start(15, '\0');
    std::ifstream(databasePath()).read(start.data(), 15);
    EXPECT_NE(start, "SQLite format 3");
    EXPECT_EQ(Other("").run("SELECT * FROM player_dice"), SQLITE_NOTADB);
    EXPECT_EQ(Other("tsrqponmlkjihgfedcba").run("SELECT * FROM player_dice"), SQLITE_NOTADB);
    EXPECT_EQ(Other().run("SELECT * FROM player_dice"), SQLITE_OK);

    setDatabaseKey("");
    EXPECT_NE(saveGoldDice(1), 0);
    EXPECT_EQ(takeErrors().size(), 1u);
    setDatabaseKey(testKey);
    EXPECT_EQ(goldDice(), 0);
}

TEST_F(DatabaseTest, AFileThatCannotBeReadIsNoEmptyFile) {
    const auto unreadable = [&](const char* what, int code) {
        SCOPED_TRACE(what);
        std::vector<PlayerDiceEntity> list;
        EXPECT_FALSE(dices->getAllEntityDataList(list));
        EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("function:getAllEntityDataList line:")));
        db::resumeSaving();
        EXPECT_EQ(saveGoldDice(1), code);
        db::resumeSaving();
        EXPECT_EQ(dices->countAlldata(), -1);
        db::resumeSaving();
        EXPECT_NE(createPlayerTables(), 0);
        EXPECT_EQ(takeErrors().size(), 3u);
        db::resumeSaving();
    };
    const std::string path = databasePath(), kept = path + ".kept";
    std::filesystem::copy(path, kept);

    setDatabaseKey("tsrqponmlkjihgfedcba");
    unreadable("another key", SQLITE_NOTADB);
    setDatabaseKey(testKey);
    std::fstream(path).seekp(20).write("damage", 6);
    unreadable("damage", SQLITE_NOTADB);
    std::ofstream(path) << std::string(5000, 'x');
    unreadable("a foreign file", SQLITE_NOTADB);
    std::filesystem::remove(path);
    std::filesystem::create_directory(path);
    unreadable("a folder", SQLITE_CANTOPEN);

    std::filesystem::remove(path);
    std::filesystem::rename(kept, path);
    EXPECT_EQ(goldDice(), 0);
}

TEST_F(DatabaseTest, ADamagedTableIsNoEmptyOneInATransactionEither) {
    damage("player_item");
    damage("player_gift_box");
    {
        Transaction reward;
        std::vector<PlayerItemEntity> list;
        EXPECT_FALSE(items->getAllEntityDataList(list));
        EXPECT_EQ(PlayerDAO<PlayerGiftBoxEntity>::getInstance()->countAlldata(), -1);
        EXPECT_NE(saveGoldDice(1), 0);
        EXPECT_NE(reward.commit(), 0);
    }
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_FALSE(db::isSaving());
    db::resumeSaving();
    EXPECT_EQ(goldDice(), 0);
}

TEST_F(DatabaseTest, ALockIsWaitedFor) {
    Other other;
    other.run("BEGIN EXCLUSIVE");
    std::thread release([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        other.run("COMMIT");
    });
    EXPECT_EQ(saveGoldDice(5), 0);
    release.join();

    other.run("BEGIN EXCLUSIVE");
    EXPECT_EQ(saveGoldDice(6), SQLITE_BUSY);
    std::vector<PlayerDiceEntity> list;
    EXPECT_FALSE(dices->getAllEntityDataList(list));
    other.run("COMMIT");
    EXPECT_EQ(takeErrors().size(), 1u);  // the first failure ends saving, and tells all
    EXPECT_EQ(goldDice(), 5);
}

TEST_F(DatabaseTest, ATransactionStoresAllOrNothing) {
    PlayerItemEntity oden;
    oden.id = 1;
    {
        Transaction reward;
        saveGoldDice(1);
        items->addRecord(oden);
        EXPECT_EQ(goldDice(), 1);  // its own thread sees what it wrote
        EXPECT_EQ(reward.commit(), 0);
    }
    EXPECT_EQ(items->countAlldata(), 1);
    {
        Transaction reward;
        saveGoldDice(2);
        EXPECT_NE(items->addRecord(oden), 0);  // there is one already
        EXPECT_NE(saveGoldDice(3), 0);         // and so nothing else is stored
        EXPECT_NE(reward.commit(), 0);
    }
    EXPECT_EQ(goldDice(), 1);
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_NE(saveGoldDice(3), 0);  // nor any later write: memory may hold half of the reward
    db::resumeSaving();
    {
        Transaction reward;
        saveGoldDice(4);
    }
    EXPECT_EQ(goldDice(), 1);  // nobody committed
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("DatabaseTest.cpp")));
    {
        Transaction battle;
        saveGoldDice(5);
        {
            Transaction reward;
            items->deleteAll();
            EXPECT_EQ(reward.commit([] { ADD_FAILURE() << "a server is told of what is never stored"; }), 0);
        }
        EXPECT_EQ(items->countAlldata(), 0);
    }
    EXPECT_EQ(items->countAlldata(), 1);  // the reward was part of the battle
    EXPECT_EQ(takeErrors().size(), 1u);
    {
        Transaction battle;
        saveGoldDice(6);
        { Transaction reward; }
        EXPECT_NE(battle.commit(), 0);
    }
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(goldDice(), 1);
}

TEST_F(DatabaseTest, WhatIsStoredOutlivesAPowerCut) {
    saveGoldDice(1);
    const auto cuts = powerCutsDuring(engine::writablePath(), [this] { saveGoldDice(2); });
    int dice = 1;
    for (const Files& left : cuts) {
        leave(engine::writablePath(), left);
        const int stored = goldDice();
        EXPECT_GE(stored, dice);
        dice = stored;
    }
    EXPECT_EQ(dice, 2);
}

TEST_F(DatabaseFixture, ADriveThatCannotSyncAFolderHoldsTheSaveToo) {
    folderSyncError = EINVAL;
    EXPECT_EQ(createPlayerTables(), 0);
}

TEST_F(DatabaseFixture, ADriveThatFailsToSyncAFolderIsAnError) {
    folderSyncError = EIO;
    EXPECT_NE(createPlayerTables(), 0);
    EXPECT_THAT(takeErrors(), Not(IsEmpty()));
}

TEST_F(DatabaseTest, WhatAFrameChangesIsStoredTogetherBeforeAServerHearsOfIt) {
    const std::string& folder = engine::writablePath();
    const std::size_t syncs = powerCutsDuring(folder, [this] { saveGoldDice(1); }).size();
    int known = 0;
    engine::setHttpTransport([&](auto&) {
        known = stored("SELECT gold_dice_count FROM player_dice");
        return engine::HttpResponse();
    });
    engine::post([&] {
        saveGoldDice(2);
        ApiCenter::getData("https://localhost", {});
        items->addRecord(PlayerItemEntity());
        saveGoldDice(3);
    });
    const auto cuts = powerCutsDuring(folder, [] { engine::step(0); });
    engine::step(0);
    engine::setHttpTransport({});
    EXPECT_EQ(known, 3);
    EXPECT_EQ(cuts.size(), syncs);
    for (const Files& cut : cuts) {
        leave(folder, cut);
        EXPECT_EQ(goldDice(), items->countAlldata() == 1 ? 3 : 1);
    }
    EXPECT_EQ(goldDice(), 3);
}

TEST_F(DatabaseTest, APartOfATransactionIsToldOnceAllOfItIsStored) {
    std::string told;
    Transaction battle;
    {
        Transaction reward;
        saveGoldDice(5);
        EXPECT_EQ(reward.commit([&] { told += "reward "; }), 0);
    }
    EXPECT_EQ(told, "");
    battle.commit([&] { told += "battle"; });
    EXPECT_EQ(told, "reward battle");
}

TEST_F(DatabaseTest, AReceiptThatArrivesDuringAnImportIsStored) {
    PlayerItemEntity receipt;
    std::thread store;
    {
        Transaction import;
        saveGoldDice(7);
        store = std::thread([&] { EXPECT_EQ(items->addRecord(receipt), 0); });
        std::this_thread::sleep_for(std::chrono::milliseconds(2300));  // longer than a lock is waited for
        EXPECT_EQ(import.commit(), 0);
    }
    store.join();
    EXPECT_EQ(items->countAlldata(), 1);
    EXPECT_EQ(goldDice(), 7);
}

TEST_F(DatabaseTest, WhatIsHeldBackIsStoredTogetherOrNever) {
    static bool isWalking;
    db::holdSavingWhile([] { return isWalking; });
    const auto storedItems = [] { return stored("SELECT count(*) FROM player_item"); };
    enum class End { Killed, StoredWithin, StoredAfter };
    for (const End end : {End::Killed, End::StoredWithin, End::StoredAfter}) {
        SCOPED_TRACE(static_cast<int>(end));
        items->deleteAll();
        saveGoldDice(0);
        isWalking = true;
        int told = 0;
        {
            Transaction reward;
            saveGoldDice(3);
            EXPECT_EQ(reward.commit([&] { ++told; }), db::heldBack);  // nobody may tell a server yet
        }
        {
            Transaction simulation;
            saveGoldDice(9);
        }
        EXPECT_EQ(takeErrors().size(), 1u);
        std::thread([this] { items->addRecord(PlayerItemEntity()); }).join();  // by whichever thread
        EXPECT_EQ(items->countAlldata(), 1);
        EXPECT_EQ(goldDice(), 3);
        EXPECT_TRUE(readDatabase());  // a copy can be made meanwhile
        EXPECT_EQ(storedItems(), 0);
        engine::step(0);
        EXPECT_EQ(told, 0);
        isWalking = false;
        if (end == End::Killed) {
            db::dropHeld();
        } else {
            Transaction arrival;
            saveGoldDice(4);
            if (end == End::StoredWithin) db::storeHeld();
            EXPECT_EQ(arrival.commit(), end == End::StoredWithin ? 0 : db::heldBack);
            db::storeHeld();
        }
        engine::step(0);
        const bool isStored = end != End::Killed;
        EXPECT_EQ(storedItems(), isStored ? 1 : 0);
        EXPECT_EQ(goldDice(), isStored ? 4 : 0);
        EXPECT_EQ(told, isStored ? 1 : 0);
    }
}
