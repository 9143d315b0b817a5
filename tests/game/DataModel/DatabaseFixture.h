#pragma once
#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/PlayerTables.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/io/TemporaryFolder.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sqlite3.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

inline const std::string testKey = "abcdefghijklmnopqrst";

// An empty database for each test. Logged errors fail the test, unless it expects them and calls takeErrors().
class DatabaseFixture : public testing::Test {
protected:
    DatabaseFixture() {
        sqlite3_config(SQLITE_CONFIG_LOG, checkLogLine, nullptr);
        engine::setWritablePath(folder + "/game");
        setDatabaseKey(testKey);
        engine::setLogListener([this](engine::LogLevel level, const std::string& line) {
            if (level == engine::LogLevel::Error) errors.push_back(line);
        });
    }

    ~DatabaseFixture() override {
        EXPECT_THAT(takeErrors(), IsEmpty());
        engine::setLogListener(nullptr);
        engine::removeFolder(folder);
    }

    std::vector<std::string> takeErrors() { return std::exchange(errors, {}); }

    struct OtherProgram {
        explicit OtherProgram(const std::string& key = testKey) {
            sqlite3_open(databasePath().c_str(), &handle);
            if (!key.empty()) sqlite3_key(handle, key.data(), static_cast<int>(key.size()));
        }
        ~OtherProgram() { sqlite3_close(handle); }
        int run(const std::string& sql) { return sqlite3_exec(handle, sql.c_str(), nullptr, nullptr, nullptr); }
        sqlite3* handle = nullptr;
    };

    // Halves the time of tests that save often: while this exists, the file stays open in SQLite's shared cache, and
    // its schema is not read anew for each operation. Don't damage or replace the file meanwhile: a newer SQLCipher
    // would hang.
    class OpenSave {
        const int _isShared = sqlite3_enable_shared_cache(true);
        OtherProgram _file;

    public:
        OpenSave() { _file.run("SELECT 1 FROM player"); }
        ~OpenSave() { sqlite3_enable_shared_cache(false); }
    };

    // Changes one byte of the table's first page, so that the table cannot be read.
    static void damage(const std::string& table) {
        int page = 0;
        OtherProgram other;
        sqlite3_exec(
            other.handle, ("SELECT rootpage FROM sqlite_master WHERE name = '" + table + "'").c_str(),
            [](void* page, int, char** values, char**) {
                *static_cast<int*>(page) = std::atoi(values[0]);
                return 0;
            },
            &page, nullptr);
        engine::Bytes file = *engine::readPlainFile(databasePath());
        constexpr int pageSize = 4096;
        file.at((page - 1) * pageSize + 100) ^= 1;
        engine::writeFile(databasePath(), file);
    }

private:
    // Only SQLite's log tells that a connection was used after it had been closed.
    static void checkLogLine(void*, int, const char* text) {
        EXPECT_THAT(text, testing::Not(HasSubstr("database connection pointer")));
    }

    const std::string folder = engine::makeTemporaryFolder();
    std::vector<std::string> errors;
};
