#include "DataModel/DAO/MasterTables.h"
#include "DataModel/Casino/PictureEntity.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Dungeon/DungeonBossCharaEntity.h"
#include "DataModel/Dungeon/DungeonClothesEffectEntity.h"
#include "DataModel/Event/EventCommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/VersionInfoEntity.h"
#include "DataModel/Room/RoomEntity.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "DatabaseFixture.h"

namespace {

const std::string key = "INTEGER PRIMARY KEY NOT NULL", integer = "INTEGER NOT NULL", real = "REAL NOT NULL",
                  text = "TEXT NOT NULL";

class MasterTablesTest : public DatabaseFixture {
protected:
    MasterTablesTest() { createPlayerTables(); }

    static ParsedArchive compensations(const std::vector<Texts>& rows, const Texts& names = {"id", "amount", "message"},
                                       const Texts& types = {key, integer, text}) {
        return {{"total_compStructure", {names, types}}, {"total_compDetail", rows}};
    }

    // `columns`: names and types.
    template <class T> T storeAndRead(const std::vector<Texts>& columns, const Texts& row) {
        auto* table = SqliteDAOTmpl<T>::getInstance();
        table->initParam(T::tableName, columns);
        table->dropTable();
        EXPECT_EQ(table->createTable(), 0);
        EXPECT_EQ(table->insertParseData({row}), 0);
        EXPECT_TRUE(table->createCache());
        T entity;
        EXPECT_TRUE(table->getEntityDataById(std::stoi(row[0]), entity));
        return entity;
    }

    SqliteDAOTmpl<TotalCompEntity>* table = SqliteDAOTmpl<TotalCompEntity>::getInstance();
};

}  // namespace

TEST_F(MasterTablesTest, EveryTableIsImportedCachedAndRead) {
    int tables = 0;
    for (int type = 0; type <= static_cast<int>(kMasterType::Collaboration); ++type) {
        ParsedArchive archive;
        const auto tablesOfType = masterTables(static_cast<kMasterType>(type));
        for (db::Table* table : tablesOfType) {
            std::vector<Texts> structure(2);
            for (const db::Column& column : table->columns()) {
                structure[0].push_back(column.name);
                structure[1].push_back(column.name == std::string("id") ? key : text);
            }
            archive[table->name() + "Structure"] = structure;
            archive[table->name() + "Detail"] = {Texts(structure[0].size(), "3.000000")};
            ++tables;
        }
        EXPECT_EQ(importMasterTables(static_cast<kMasterType>(type), archive), 0);
        for (db::Table* table : tablesOfType) EXPECT_EQ(table->getDataById(3).size(), table->columns().size());
    }
    EXPECT_GE(tables, 123) << "apps that have not been updated cannot read an archive that lacks one of their tables";
    EXPECT_TRUE(cacheMasterData());
}

TEST_F(MasterTablesTest, AnInvalidArchiveLeavesTheOldRowsAndTheOldVersion) {
    auto* players = PlayerDAO<PlayerEntity>::getInstance();
    const auto import = [&](const ParsedArchive& archive, int version) {
        Transaction transaction;
        PlayerEntity player;
        players->getEntityDataById(1, player);
        player.compensation_version = version;
        importMasterTables(kMasterType::Compensation, archive);
        players->updateData(player);
        return transaction.commit();
    };
    ASSERT_EQ(import(compensations({{"1.000000", "12.000000", "it's yours"}}), 1), 0);

    const struct {
        const char* what;
        ParsedArchive archive;
    } cases[] = {
        {"a repeated id", compensations({{"1", "5", "a"}, {"1", "6", "b"}})},
        {"a short row", compensations({{"1", "5", "a"}, {"2", "6"}})},
        {"a long row", compensations({{"1", "5", "a", "b"}})},
        {"a type that ends its column", compensations({}, {"id"}, {"INTEGER); DROP TABLE player; --"})},
        {"a name that ends its column", compensations({}, {"id INTEGER); DROP TABLE player; --"}, {key})},
        {"a name that is a number", compensations({}, {"id", "1"}, {key, text})},
        {"an unknown type", compensations({}, {"id", "amount"}, {key, "INTEGER"})},
        {"fewer types than names", compensations({}, {"id", "amount"}, {key})},
        {"no columns", compensations({}, {}, {})},
        {"no such table", {}},
    };
    for (const auto& [what, archive] : cases) {
        SCOPED_TRACE(what);
        EXPECT_NE(import(archive, 2), 0);
        db::resumeSaving();  // the failed transaction has ended all saving
        EXPECT_EQ(takeErrors().size(), 1u);
        EXPECT_EQ(table->getOneDataById(1, "message"), "it's yours");
        EXPECT_EQ(table->getOneDataById(1, "amount"), "12");
        EXPECT_EQ(players->getOneDataById(1, "compensation_version"), "1");
    }
}

TEST_F(MasterTablesTest, AnImportThatFailsAlsoLeavesTheRowsInMemory) {
    importMasterTables(kMasterType::Compensation, compensations({{"1", "5", "a"}}));
    const auto fail = [] { PlayerDAO<PlayerEntity>::getInstance()->updateBySentence("noSuchColumn = 1", "id = 1"); };
    EXPECT_NE(importMasterTables(kMasterType::Compensation, compensations({{"1", "6", "b"}}), fail), 0);
    db::resumeSaving();
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(table->cachedRows().at(0).message, "a");

    EXPECT_NE(importMasterTables(kMasterType::Compensation, compensations({{"1", "6", "b"}, {"1", "7", "c"}})), 0);
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(table->cachedRows().at(0).message, "a");
}

TEST_F(MasterTablesTest, EntitiesAreReadFromMemoryWhichOnlyAnImportChanges) {
    importMasterTables(kMasterType::Compensation, compensations({{"1", "5", "a"}}));
    table->createCache();
    table->insertDataBySentence("id, amount, message", "2, 6, 'b'");

    TotalCompEntity entity;
    entity.amount = -1;
    EXPECT_FALSE(table->getEntityDataById(2, entity));
    EXPECT_EQ(entity.amount, -1);
    EXPECT_EQ(table->getDataById(2)["amount"], "6");
    std::vector<TotalCompEntity> list(5);
    EXPECT_TRUE(table->getAllEntityDataList(list));
    EXPECT_EQ(list.size(), 1u);

    importMasterTables(kMasterType::Compensation, compensations({{"2", "7", "c"}}));
    EXPECT_TRUE(table->getEntityDataById(2, entity));
    EXPECT_EQ(entity.message, "c");
}

TEST_F(MasterTablesTest, TextsOfTheTableAreConvertedToTheTypesOfTheFields) {
    const auto boss = storeAndRead<DungeonBossCharaEntity>(
        {{"id", "hp_base", "dice_battle_miss_rate", "dice_battle_full_recover_duration", "real_chara_pos_y_in_battle",
          "clothes_id", "name", "not_known_yet"},
         {key, integer, real, real, real, text, text, text}},
        {"7.000000", "5000000000.000000", "0.123456789", "2.900000", "-12.500000", " 12abc", "%s", "x"});
    EXPECT_EQ(boss.hp_base, 5'000'000'000);
    EXPECT_EQ(boss.dice_battle_miss_rate, 0.123456789);
    EXPECT_EQ(boss.dice_battle_full_recover_duration, 2);
    EXPECT_EQ(boss.real_chara_pos_y_in_battle, -12.5f);
    EXPECT_EQ(boss.clothes_id, 12);
    EXPECT_EQ(boss.name, "%s");
    EXPECT_EQ(boss.atk_base, 0);  // the table lacks this column

    for (const auto& [value, flag] : std::map<std::string, bool>{{"2", true}, {"0.5", true}, {"0", false}, {"", false}})
        EXPECT_EQ(storeAndRead<EventCommonParamEntity>(
                      {{"id", "give_event_furniture_bonus_in_video_square"}, {key, text}}, {"1", value})
                      .give_event_furniture_bonus_in_video_square,
                  flag)
            << value;

    const auto room =
        storeAndRead<RoomEntity>({{"id", "name", "unlock_trip_level"}, {key, text, text}}, {"2", "B", "3"});
    EXPECT_EQ(room.id, 2);
    EXPECT_EQ(room.name, "B");
    EXPECT_EQ(room.unlock_trip_level, "3");
    EXPECT_EQ(room.CommonMakeOverItemEntity::name, "");

    EXPECT_EQ(storeAndRead<PictureEntity>({{"id", "medal_count"}, {key, text}}, {"1", ""}).medal_count, 0);
}
