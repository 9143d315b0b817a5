#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "bench/TimeOf.h"
#include <benchmark/benchmark.h>
#include <sqlite3.h>

namespace {

constexpr int rowsInATable = 200;

// Master data to import: an archive of each kind, with made-up rows for all its tables.
struct Data {
    Data() {
        setDatabaseKey("abcdefghijklmnopqrst");
        for (int type = 0; type <= static_cast<int>(kMasterType::Collaboration); ++type)
            for (db::Table* table : masterTables(static_cast<kMasterType>(type))) fill(archives[type], *table);
    }

    static void fill(ParsedArchive& archive, const db::Table& table) {
        std::vector<Texts>& structure = archive[table.name() + "Structure"] = std::vector<Texts>(2);
        std::vector<Texts>& rows = archive[table.name() + "Detail"] = std::vector<Texts>(rowsInATable);
        for (const db::Column& column : table.columns()) {
            const bool isKey = column.name == std::string("id"), isText = column.type == db::FieldType::Text;
            structure[0].push_back(column.name);
            structure[1].push_back(isKey                                ? "INTEGER PRIMARY KEY NOT NULL"
                                   : isText                             ? "TEXT NOT NULL"
                                   : column.type == db::FieldType::Real ? "REAL NOT NULL"
                                                                        : "INTEGER NOT NULL");
            for (int row = 0; row < rowsInATable; ++row)
                rows[row].push_back(isText ? "ひとこと、話す。" : std::to_string(row + 1) + ".000000");
        }
    }

    void import() {
        for (std::size_t type = 0; type < archives.size(); ++type)
            if (importMasterTables(static_cast<kMasterType>(type), archives[type]) != 0) std::abort();
    }

    std::array<ParsedArchive, 11> archives;
};

Data& data() {
    static Data data;
    return data;
}

// Writes the same rows with bare SQLite in one transaction, to compare the import with this.
void writePlainly(const std::array<ParsedArchive, 11>& archives) {
    sqlite3* db = nullptr;
    sqlite3_open(databasePath().c_str(), &db);
    sqlite3_key(db, "abcdefghijklmnopqrst", 20);
    const auto run = [db](const std::string& sql) { sqlite3_exec(db, sql.c_str(), nullptr, nullptr, nullptr); };
    run("BEGIN");
    for (const ParsedArchive& archive : archives)
        for (const auto& [name, rows] : archive) {
            constexpr std::string_view ending = "Detail";
            if (!name.ends_with(ending)) continue;
            const std::string table = name.substr(0, name.size() - ending.size());
            const std::vector<Texts>& structure = archive.at(table + "Structure");
            std::string columns, marks;
            for (std::size_t i = 0; i < structure[0].size(); ++i) {
                columns += (i ? "," : "") + structure[0][i] + " " + structure[1][i];
                marks += i ? ",?" : "?";
            }
            run("DROP TABLE IF EXISTS " + table);
            run("CREATE TABLE " + table + "(" + columns + ")");
            sqlite3_stmt* insert = nullptr;
            sqlite3_prepare_v2(db, ("INSERT INTO " + table + " VALUES (" + marks + ")").c_str(), -1, &insert, nullptr);
            for (const Texts& row : rows) {
                for (std::size_t i = 0; i < row.size(); ++i) {
                    const int place = static_cast<int>(i) + 1;
                    if (structure[1][i][0] == 'T')
                        sqlite3_bind_text(insert, place, row[i].c_str(), -1, SQLITE_STATIC);
                    else if (structure[1][i][0] == 'R')
                        sqlite3_bind_double(insert, place, std::strtod(row[i].c_str(), nullptr));
                    else
                        sqlite3_bind_int64(insert, place, std::strtoll(row[i].c_str(), nullptr, 10));
                }
                sqlite3_step(insert);
                sqlite3_reset(insert);
            }
            sqlite3_finalize(insert);
        }
    run("COMMIT");
    sqlite3_close(db);
}

}  // namespace

// Target: at most 1.5 times as long as bare SQLite takes.
static void ImportMasterTables(benchmark::State& state) {
    data().import();
    double imported = 0, plain = 0;
    for (auto _ : state) {
        plain += timeOf([] { writePlainly(data().archives); });
        imported += timeOf([] { data().import(); });
    }
    state.counters["ofPlainSQLite"] = imported / plain;
}
BENCHMARK(ImportMasterTables)->Unit(benchmark::kMillisecond);

// Target: under 300 ms.
static void StartOnAnExistingFile(benchmark::State& state) {
    data().import();
    createPlayerTables();
    for (auto _ : state) {
        createPlayerTables();
        cacheMasterData();
    }
}
BENCHMARK(StartOnAnExistingFile)->Unit(benchmark::kMillisecond);

// Target: under 3 ms.
static void SavePlayer(benchmark::State& state) {
    data();
    createPlayerTables();
    PlayerEntity player;
    for (auto _ : state) {
        ++player.yen;
        PlayerDAO<PlayerEntity>::getInstance()->updateData(player);
    }
}
BENCHMARK(SavePlayer)->Unit(benchmark::kMillisecond);

// A player owns many clothes: one changes, and all are saved.
static void SaveOneRowOfManyRows(benchmark::State& state) {
    data();
    createPlayerTables();
    std::vector<PlayerClothesEntity> clothes(500);
    for (int id = 0; PlayerClothesEntity& piece : clothes) piece.id = ++id;
    for (auto _ : state) {
        clothes.back().isNew = !clothes.back().isNew;
        PlayerDAO<PlayerClothesEntity>::getInstance()->insertMultipleRecords(clothes, true);
    }
}
BENCHMARK(SaveOneRowOfManyRows)->Unit(benchmark::kMillisecond);
