#include "ApiCenter.h"
#include "DataModel/Board/PlayerDiceEntity.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "DataModel/Shop/PlayerItemEntity.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "DatabaseFixture.h"
#include "Disk.h"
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
    static int queryFile(const char* query) {
        OtherProgram file;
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

TEST_F(DatabaseTest, TheFileIsEncryptedAndOpensOnlyWithItsKey) {
    std::string start(15, '\0');
    std::ifstream(databasePath()).read(start.data(), 15);
    EXPECT_NE(start, "SQLite format 3");
    EXPECT_EQ(OtherProgram("").run("SELECT * FROM player_dice"), SQLITE_NOTADB);
    EXPECT_EQ(OtherProgram("tsrqponmlkjihgfedcba").run("SELECT * FROM player_dice"), SQLITE_NOTADB);
    EXPECT_EQ(OtherProgram().run("SELECT * FROM player_dice"), SQLITE_OK);

    setDatabaseKey("");
    EXPECT_NE(saveGoldDice(1), 0);
    EXPECT_EQ(takeErrors().size(), 1u);
    setDatabaseKey(testKey);
    EXPECT_EQ(goldDice(), 0);
}

TEST_F(DatabaseTest, AFileThatCannotBeReadFailsInsteadOfLookingEmpty) {
    const auto expectUnreadable = [&](const char* situation, int error) {
        SCOPED_TRACE(situation);
        std::vector<PlayerDiceEntity> list;
        EXPECT_FALSE(dices->getAllEntityDataList(list));
        EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("function:getAllEntityDataList line:")));
        db::resumeSaving();
        EXPECT_EQ(saveGoldDice(1), error);
        db::resumeSaving();
        EXPECT_EQ(dices->countAlldata(), -1);
        db::resumeSaving();
        EXPECT_NE(createPlayerTables(), 0);
        EXPECT_EQ(takeErrors().size(), 3u);
        db::resumeSaving();
    };
    const std::string path = databasePath(), copy = path + ".copy";
    std::filesystem::copy(path, copy);

    setDatabaseKey("tsrqponmlkjihgfedcba");
    expectUnreadable("another key", SQLITE_NOTADB);
    setDatabaseKey(testKey);
    std::fstream(path).seekp(20).write("damage", 6);
    expectUnreadable("damage", SQLITE_NOTADB);
    std::ofstream(path) << std::string(5000, 'x');
    expectUnreadable("no database", SQLITE_NOTADB);
    std::filesystem::remove(path);
    std::filesystem::create_directory(path);
    expectUnreadable("a folder", SQLITE_CANTOPEN);

    std::filesystem::remove(path);
    std::filesystem::rename(copy, path);
    EXPECT_EQ(goldDice(), 0);
}

TEST_F(DatabaseTest, AJournalCannotDeleteAnotherFile) {
    const std::string other = engine::writablePath() + "other.txt";
    engine::writeFile(other, "Somebody needs this.");
    const auto bigEndian = [](std::size_t number) { return std::string(3, '\0') + static_cast<char>(number); };
    std::size_t sum = 0;
    for (const char letter : other) sum += static_cast<std::size_t>(letter);
    const std::string checksum = std::string(2, '\0') + static_cast<char>(sum >> 8) + static_cast<char>(sum);
    // A journal that ends with the name of a file: SQLite would delete that file.
    engine::writeFile(databasePath() + "-journal",
                      "journal" + other + bigEndian(other.size()) + checksum + "\xd9\xd5\x05\xf9\x20\xa1\x63\xd7");
    EXPECT_EQ(goldDice(), 0);
    EXPECT_TRUE(engine::fileExists(other));
}

TEST_F(DatabaseTest, ADamagedTableMakesItsTransactionFail) {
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
    EXPECT_TRUE(db::hasSavingStopped());
    db::resumeSaving();
    EXPECT_EQ(goldDice(), 0);
}

TEST_F(DatabaseTest, TheLogTellsWhenTheSupportsCopyLacksTables) {
    EXPECT_TRUE(readUnencryptedDatabase());
    damage("player_item");
    EXPECT_TRUE(readUnencryptedDatabase());
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("lacks tables")));
}

TEST_F(DatabaseTest, ASaveWaitsForAnotherProgramsLockUpToALimit) {
    OtherProgram other;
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
    EXPECT_EQ(takeErrors().size(), 1u);  // only one: the first failure ends all saving
    EXPECT_EQ(goldDice(), 5);
}

TEST_F(DatabaseTest, ATransactionStoresAllOrNothing) {
    PlayerItemEntity oden;
    oden.id = 1;
    {
        Transaction reward;
        saveGoldDice(1);
        items->addRecord(oden);
        EXPECT_EQ(goldDice(), 1);  // the transaction's own thread sees its changes
        EXPECT_EQ(reward.commit(), 0);
    }
    EXPECT_EQ(items->countAlldata(), 1);
    {
        Transaction reward;
        saveGoldDice(2);
        EXPECT_NE(items->addRecord(oden), 0);  // this id exists already
        EXPECT_NE(saveGoldDice(3), 0);         // a failed transaction stores nothing more
        EXPECT_NE(reward.commit(), 0);
    }
    EXPECT_EQ(goldDice(), 1);
    EXPECT_EQ(takeErrors().size(), 1u);
    // A failed commit ends all saving: the game's memory may have some of the transaction's changes, and another save
    // would store these without the others.
    EXPECT_NE(saveGoldDice(3), 0);
    db::resumeSaving();
    {
        Transaction reward;
        saveGoldDice(4);
    }
    EXPECT_EQ(goldDice(), 1);  // nothing is stored without a commit()
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("DatabaseTest.cpp")));
    {
        Transaction battle;
        saveGoldDice(5);
        {
            Transaction reward;
            items->deleteAll();
            EXPECT_EQ(reward.commit([] { ADD_FAILURE() << "called, although the battle is never committed"; }), 0);
        }
        EXPECT_EQ(items->countAlldata(), 0);
    }
    // The row is back: the battle, of whose transaction the reward was a part, was not committed.
    EXPECT_EQ(items->countAlldata(), 1);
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

TEST_F(DatabaseTest, APowerCutLosesNothingThatWasStored) {
    saveGoldDice(1);
    const auto cuts = powerCutsDuring(engine::writablePath(), [this] { saveGoldDice(2); });
    int dice = 1;
    for (const Files& left : cuts) {
        restoreAfterPowerCut(engine::writablePath(), left);
        const int stored = goldDice();
        EXPECT_GE(stored, dice);
        dice = stored;
    }
    EXPECT_EQ(dice, 2);
}

TEST_F(DatabaseFixture, ASaveMayLieOnADriveThatCannotSyncFolders) {
    folderSyncError = EINVAL;
    EXPECT_EQ(createPlayerTables(), 0);
}

TEST_F(DatabaseFixture, AnErrorWhileSyncingTheFolderMakesTheSaveFail) {
    folderSyncError = EIO;
    EXPECT_NE(createPlayerTables(), 0);
    EXPECT_THAT(takeErrors(), Not(IsEmpty()));
}

TEST_F(DatabaseTest, AllChangesOfAFrameAreStoredTogetherBeforeItsRequestsAreSent) {
    const std::string& folder = engine::writablePath();
    const std::size_t syncs = powerCutsDuring(folder, [this] { saveGoldDice(1); }).size();
    int storedAtRequest = 0;
    engine::setHttpTransport([&](auto&) {
        storedAtRequest = queryFile("SELECT gold_dice_count FROM player_dice");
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
    EXPECT_EQ(storedAtRequest, 3);
    EXPECT_EQ(cuts.size(), syncs) << "the frame must wait for the disk as often as for a single change";
    for (const Files& cut : cuts) {
        restoreAfterPowerCut(folder, cut);
        EXPECT_EQ(goldDice(), items->countAlldata() == 1 ? 3 : 1);
    }
    EXPECT_EQ(goldDice(), 3);
}

TEST_F(DatabaseTest, CommitCallbacksOfInnerTransactionsWaitForTheOuterOne) {
    std::string called;
    Transaction battle;
    {
        Transaction reward;
        saveGoldDice(5);
        EXPECT_EQ(reward.commit([&] { called += "reward "; }), 0);
    }
    EXPECT_EQ(called, "");
    battle.commit([&] { called += "battle"; });
    EXPECT_EQ(called, "reward battle");
}

TEST_F(DatabaseTest, AReceiptThatArrivesDuringAnImportIsStored) {
    PlayerItemEntity receipt;
    std::thread store;
    {
        Transaction import;
        saveGoldDice(7);
        store = std::thread([&] { EXPECT_EQ(items->addRecord(receipt), 0); });
        std::this_thread::sleep_for(std::chrono::milliseconds(2300));  // longer than the game waits for a locked file
        EXPECT_EQ(import.commit(), 0);
    }
    store.join();
    EXPECT_EQ(items->countAlldata(), 1);
    EXPECT_EQ(goldDice(), 7);
}

TEST_F(DatabaseTest, ChangesDuringAWalkAreStoredTogetherOrNever) {
    static bool isWalking;
    db::holdWritesWhile([] { return isWalking; });
    const auto storedItems = [] { return queryFile("SELECT count(*) FROM player_item"); };
    enum class End { Killed, StoredWithinTransaction, StoredAfterTransaction };
    for (const End end : {End::Killed, End::StoredWithinTransaction, End::StoredAfterTransaction}) {
        SCOPED_TRACE(static_cast<int>(end));
        items->deleteAll();
        saveGoldDice(0);
        isWalking = true;
        int callbacks = 0;
        {
            Transaction reward;
            saveGoldDice(3);
            EXPECT_EQ(reward.commit([&] { ++callbacks; }), db::heldBack);
        }
        {
            Transaction uncommitted;
            saveGoldDice(9);
        }
        EXPECT_EQ(takeErrors().size(), 1u);
        // While the party walks on the board, no change is stored, not even another thread's: only the game sees it.
        std::thread([this] { items->addRecord(PlayerItemEntity()); }).join();
        EXPECT_EQ(items->countAlldata(), 1);
        EXPECT_EQ(goldDice(), 3);
        EXPECT_FALSE(db::storeFrame());
        EXPECT_TRUE(readDatabase());  // changes that are not stored yet do not lock the file
        EXPECT_EQ(storedItems(), 0);
        engine::step(0);
        EXPECT_EQ(callbacks, 0);
        isWalking = false;
        if (end == End::Killed) {
            db::undoHeldWrites();
        } else {
            Transaction arrival;
            saveGoldDice(4);
            if (end == End::StoredWithinTransaction) db::storeHeldWrites();
            EXPECT_EQ(arrival.commit(), end == End::StoredWithinTransaction ? 0 : db::heldBack);
            db::storeHeldWrites();
        }
        engine::step(0);
        const bool isStored = end != End::Killed;
        EXPECT_EQ(storedItems(), isStored ? 1 : 0);
        EXPECT_EQ(goldDice(), isStored ? 4 : 0);
        EXPECT_EQ(callbacks, isStored ? 1 : 0);
    }
}

// The writes of a frame, or of a turn on the board, are one transaction. If the disk reports an error (EIO), SQLite
// undoes all of it, even if only a write of master data has failed.
TEST_F(DatabaseTest, AfterAnErrorOfTheDiskNothingOfTheFrameOrTheTurnIsStored) {
    static bool isWalking;
    db::holdWritesWhile([] { return isWalking; });
    auto* gifts = SqliteDAOTmpl<TotalCompEntity>::getInstance();
    gifts->initParam("total_comp", {{"id"}, {"INTEGER PRIMARY KEY NOT NULL"}});
    gifts->createTable();
    for (const bool isTurn : {false, true}) {
        engine::post([&] {
            isWalking = isTurn;
            saveGoldDice(3);
            {
                Disk disk([](auto) { return false; }, EIO);
                EXPECT_NE(gifts->insertDataBySentence("id", "1"), 0);
            }
            items->addRecord(PlayerItemEntity());
            isWalking = false;
            db::storeHeldWrites();
        });
        engine::step(0);
        EXPECT_EQ(takeErrors().size(), 1u);
        EXPECT_TRUE(db::hasSavingStopped());
        db::resumeSaving();
        EXPECT_EQ(goldDice(), 0);
        EXPECT_EQ(items->countAlldata(), 0);
    }
}
