#include "DataModel/Album/PlayerCaptureCharaEntity.h"
#include "DataModel/Board/PlayerDiceEntity.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/Event/PlayerEventEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerPresentEntity.h"
#include "DataModel/Rows.h"
#include "DatabaseFixture.h"
#include "engine/base/Clock.h"
#include <random>
#include <signal.h>
#include <sys/wait.h>

namespace {

class PlayerTablesTest : public DatabaseFixture {
protected:
    PlayerDAO<PlayerEntity>* players = PlayerDAO<PlayerEntity>::getInstance();
    PlayerDAO<PlayerCaptureCharaEntity>* photos = PlayerDAO<PlayerCaptureCharaEntity>::getInstance();

    static std::vector<PlayerCaptureCharaEntity> photosOf(int chara, std::initializer_list<int> ids) {
        std::vector<PlayerCaptureCharaEntity> list;
        for (int id : ids) {
            list.emplace_back().id = id;
            list.back().chara_id = chara;
        }
        return list;
    }
};

}  // namespace

TEST_F(PlayerTablesTest, ANewPlayersTablesHaveTheirFirstRows) {
    engine::holdDeviceTime(1'700'000'000);
    ASSERT_EQ(createPlayerTables(), 0);
    ASSERT_EQ(createPlayerTables(), 0);  // a restart adds nothing

    std::map<std::string, int> filled;
    for (db::Table* table : playerTables())
        if (const int rows = table->countAlldata()) filled[table->name()] = rows;
    EXPECT_THAT(filled, testing::Each(testing::Pair(testing::_, 1)));
    for (const char* table :
         {"player", "player_noti", "player_dice", "player_casino", "player_room", "player_bg", "player_data_migration"})
        EXPECT_TRUE(filled.contains(table)) << table;

    PlayerEntity player;
    ASSERT_TRUE(players->getEntityDataById(1, player));
    EXPECT_EQ(player.yen, 0);
    EXPECT_EQ(player.dest_id, 13);
    EXPECT_EQ(player.area_id, 3);
    EXPECT_EQ(player.caravan_pos, "67,68");
    EXPECT_EQ(player.dice_count, 3);
    EXPECT_EQ(player.bgm_volume, -1.0f);
    for (std::int64_t time : {player.first_played_at, player.last_played_at, player.last_interstitial_ad_displayed_at,
                              player.last_purchase_appeal_displayed_at})
        EXPECT_EQ(time, 1'700'000'000);
    EXPECT_EQ(player.next_login_bonus_earned_at, 0) << "the device's clock may be ahead";

    RowMap bg = PlayerDAO<PlayerBgEntity>::getInstance()->getDataById(1);
    EXPECT_EQ(bg["isPurchased"] + bg["isNew"] + bg["count"], "101");
}

TEST_F(PlayerTablesTest, ASavedPlayerIsReadBackUnchanged) {
    createPlayerTables();
    PlayerEntity player;
    players->getEntityDataById(1, player);
    player.yen = 5'000'000'000;
    player.se_volume = 0.8f;
    player.app_ver = "it's me\", ('x";
    EXPECT_EQ(players->updateData(player), 0);

    RowMap row = players->getDataById(1);
    EXPECT_EQ(row["yen"], "5000000000");
    EXPECT_EQ(row["se_volume"], "0.8");
    EXPECT_EQ(row["app_ver"], "it's me\", ('x");
    EXPECT_EQ(row["is_review"], "0");

    player.id = 2;  // no row has this id
    EXPECT_NE(players->updateData(player), 0);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("function:updateData line:")));
}

TEST_F(PlayerTablesTest, ATableOfAnOlderVersionGetsTheNewColumns) {
    createPlayerTables();
    const std::vector<db::Column>& columns = players->columns();
    std::string oldColumns;
    for (std::size_t i = 0; i + 2 < columns.size(); ++i)
        if (columns[i].name != std::string("tutorial_phase"))
            oldColumns += (i ? ", " : "") + std::string(columns[i].name);
    OtherProgram().run("CREATE TABLE old AS SELECT " + oldColumns +
                       " FROM player; DROP TABLE player; ALTER TABLE old RENAME TO "
                       "player; UPDATE player SET yen = 77");

    EXPECT_EQ(createPlayerTables(), 0);
    RowMap row = players->getDataById(1);
    EXPECT_EQ(row.size(), columns.size());
    EXPECT_EQ(row["yen"], "77");
    EXPECT_EQ(row["is_auto_dice_mode"] + row["is_auto_battle_dice_mode"], "00");
}

TEST_F(PlayerTablesTest, ADroppedTableIsCreatedAgainWithItsFirstRow) {
    createPlayerTables();
    auto* bgs = PlayerDAO<PlayerBgEntity>::getInstance();
    bgs->addRecord(2);
    EXPECT_EQ(bgs->dropTable(), 0);
    EXPECT_EQ(bgs->dropTable(), 0);
    EXPECT_FALSE(bgs->existTable());
    EXPECT_EQ(bgs->countAlldata(), 0);
    createPlayerTables();
    EXPECT_EQ(bgs->countAlldata(), 1);
}

TEST_F(PlayerTablesTest, RowsAreAddedAndFound) {
    createPlayerTables();
    auto* presents = PlayerDAO<PlayerPresentEntity>::getInstance();
    PlayerPresentEntity present;
    present.id = 99;  // ignored: this table numbers its rows itself
    present.chara_id = 3;
    EXPECT_EQ(presents->addRecord(present), 0);
    EXPECT_EQ(presents->addRecord(present), 0);
    std::vector<PlayerPresentEntity> found(1);
    presents->getEntityDataListByCondition(found, {{"chara_id", "3"}, {"present_id", "0"}});
    ASSERT_EQ(found.size(), 3u);  // the rows are appended to the list's one element
    EXPECT_EQ(found[1].id, 1);
    EXPECT_EQ(found[2].id, 2);

    photos->insertMultipleRecords(photosOf(12, {4, 2}), true);
    found.clear();
    std::vector<PlayerCaptureCharaEntity> list;
    // Rows are found whatever type the column has: the presents above store chara_id as a number, the photos as a text.
    photos->getEntityDataListByCondition(list, {{"chara_id", "12"}});
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[0].id, 2);

    EXPECT_EQ(photos->addRecord(4), SQLITE_CONSTRAINT);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("function:insertDataBySentence line:")));
    db::resumeSaving();
    EXPECT_EQ(photos->deleteBySentence("id IN (?, ?)", {"4", "2"}), 0);
    EXPECT_EQ(photos->countAlldata(), 0);
}

TEST_F(PlayerTablesTest, RowsAreImportedFromAPropertyList) {
    createPlayerTables();
    const std::string file = engine::writablePath() + "rows.plist";
    engine::writeFile(file, "<plist><dict><key>dataNum</key><string>3</string><key>dict</key><dict>"
                            "<key>data1</key><array><string>8</string><string>4</string><string>0</string></array>"
                            "<key>data2</key><array><string>9</string><string>it's</string><string>1</string></array>"
                            "</dict></dict></plist>");
    auto* presents = PlayerDAO<PlayerPresentEntity>::getInstance();
    presents->insertFromPlist(file);
    EXPECT_EQ(takeErrors().size(), 1u);  // the file promises three rows, but has two
    EXPECT_EQ(presents->getOneDataById(8, "chara_id"), "4");
    EXPECT_EQ(presents->getOneDataById(9, "chara_id"), "it's");
}

TEST_F(PlayerTablesTest, AListThatCannotBeSavedLeavesTheOldRows) {
    createPlayerTables();
    ASSERT_EQ(photos->insertMultipleRecords(photosOf(1, {1, 2, 3}), true), 0);
    EXPECT_EQ(photos->insertMultipleRecords(photosOf(2, {1, 2, 2}), true), 1);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("function:insertMultipleRecords line:")));

    std::vector<PlayerCaptureCharaEntity> stored;
    EXPECT_TRUE(photos->getAllEntityDataList(stored));
    ASSERT_EQ(stored.size(), 3u);
    EXPECT_EQ(stored[0].chara_id, 1);
}

TEST_F(PlayerTablesTest, AListThatCouldNotBeReadDoesNotReplaceTheStoredRows) {
    createPlayerTables();
    photos->insertMultipleRecords(photosOf(1, {1, 2, 3}), true);
    setDatabaseKey("tsrqponmlkjihgfedcba");
    auto list = allRows<PlayerCaptureCharaEntity>();
    setDatabaseKey(testKey);
    list.emplace_back().id = 4;
    EXPECT_EQ(photos->insertMultipleRecords(list, /*isDeleteAll=*/true), 1);
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(photos->countAlldata(), 3);
}

TEST_F(PlayerTablesTest, ASaveWritesOnlyTheRowsThatHaveChanged) {
    createPlayerTables();
    PlayerEntity player;
    players->getEntityDataById(1, player);
    std::vector<PlayerCaptureCharaEntity> list(300);
    for (int id = 0; auto& photo : list) {
        photo.id = ++id;
        photo.filePath = std::string(200, 'x');
    }
    // The database is written page by page, so the number of changed pages shows what a save costs.
    const auto saveAndCountPages = [&] {
        constexpr std::size_t pageSize = 4096;
        const engine::Bytes before = *engine::readPlainFile(databasePath());
        EXPECT_EQ(players->updateData(player), 0);
        EXPECT_EQ(photos->insertMultipleRecords(list, /*isDeleteAll=*/true), 0);
        const engine::Bytes after = *engine::readPlainFile(databasePath());
        std::size_t pages = 0;
        for (std::size_t at = 0; at < after.size(); at += pageSize) {
            const bool isNew = at >= before.size();
            pages += isNew || !std::equal(&after[at], &after[at] + pageSize, &before[at]);
        }
        return pages;
    };
    saveAndCountPages();
    EXPECT_EQ(saveAndCountPages(), 0u);
    player.bgm_volume = 0.7f;
    EXPECT_EQ(saveAndCountPages(), 2u);  // the first page always changes: it counts the changes
    list[99].chara_id = 4;
    EXPECT_EQ(saveAndCountPages(), 2u);
    list.erase(list.begin() + 199);
    EXPECT_EQ(saveAndCountPages(), 2u);

    const auto stored = allRows<PlayerCaptureCharaEntity>();
    ASSERT_EQ(stored.size(), 299u);
    EXPECT_EQ(stored[99].chara_id, 4);
    EXPECT_EQ(stored[199].id, 201);
}

TEST_F(PlayerTablesTest, AProcessThatIsKilledWhileSavingLeavesTheOldListOrTheNewOne) {
    createPlayerTables();
    std::vector<PlayerCaptureCharaEntity> lists[2];
    const int lengths[] = {300, 200};
    for (int which : {0, 1})
        for (int id = 1; id <= lengths[which]; ++id) {
            lists[which].emplace_back().id = id;
            lists[which].back().chara_id = which;
            lists[which].back().filePath = std::string(200, 'x');
        }
    ASSERT_EQ(photos->insertMultipleRecords(lists[0], /*isDeleteAll=*/true), 0);

    std::mt19937 random(1);
    for (int round = 0; round < 25; ++round) {
        const pid_t saver = fork();
        if (saver == 0)
            for (int which = 1;; which = 1 - which) photos->insertMultipleRecords(lists[which], /*isDeleteAll=*/true);
        usleep(2000 + random() % 20000);
        kill(saver, SIGKILL);
        waitpid(saver, nullptr, 0);

        std::vector<PlayerCaptureCharaEntity> stored;
        ASSERT_TRUE(photos->getAllEntityDataList(stored));
        ASSERT_FALSE(stored.empty());
        const int which = stored[0].chara_id;
        ASSERT_EQ(stored.size(), lists[which].size());
        for (const auto& photo : stored) ASSERT_EQ(photo.chara_id, which);
    }
}

TEST_F(PlayerTablesTest, ATravellerWithoutAFlagCannotJoinTheDungeonsParty) {
    createPlayerTables();
    auto* events = PlayerDAO<PlayerEventEntity>::getInstance();
    events->addRecord(7);  // has one digit in can_join_party_flags, as in older versions
    PlayerEventEntity event;
    ASSERT_TRUE(events->getEntityDataById(7, event));
    EXPECT_EQ(event.user_name, "ころもん");
    EXPECT_FALSE(event.isInParty(CharaType::First));
    EXPECT_FALSE(event.isInParty(CharaType::Sixth));
    event.can_join_party_flags = "100001";
    EXPECT_TRUE(event.isInParty(CharaType::First));
    EXPECT_FALSE(event.isInParty(CharaType::Second));
    EXPECT_TRUE(event.isInParty(CharaType::Sixth));
}
