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

// A database of its own for each test. An error in the log fails the test, unless takeErrors() has taken it.
class DatabaseFixture : public testing::Test {
protected:
    DatabaseFixture() {
        sqlite3_config(SQLITE_CONFIG_LOG, complain, nullptr);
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

    // Another program's view of the file.
    struct Other {
        explicit Other(const std::string& key = testKey) {
            sqlite3_open(databasePath().c_str(), &handle);
            if (!key.empty()) sqlite3_key(handle, key.data(), static_cast<int>(key.size()));
        }
        ~Other() { sqlite3_close(handle); }
        int run(const std::string& sql) { return sqlite3_exec(handle, sql.c_str(), nullptr, nullptr, nullptr); }
        sqlite3* handle = nullptr;
    };

    // Keeps the file open in SQLite's shared cache. Each operation of the game opens it anew, and need not read the
    // schema then, which halves the time of tests that save much. The file must not be damaged or replaced meanwhile: a
    // newer SQLCipher would hang.
    class OpenSave {
        const int _isShared = sqlite3_enable_shared_cache(true);
        Other _file;

    public:
        OpenSave() { _file.run("SELECT 1 FROM player"); }
        ~OpenSave() { sqlite3_enable_shared_cache(false); }
    };

    // Damages one byte of the table's first page.
    static void damage(const std::string& table) {
        int page = 0;
        Other other;
        sqlite3_exec(
            other.handle, ("SELECT rootpage FROM sqlite_master WHERE name = '" + table + "'").c_str(),
            [](void* page, int, char** values, char**) {
                *static_cast<int*>(page) = std::atoi(values[0]);
                return 0;
            },
            &page, nullptr);
        engine::Bytes file = *engine::readPlainFile(databasePath());
        file.at((page - 1) * 4096 + 100) ^= 1;
        engine::writeFile(databasePath(), file);
    }

private:
    // Fails the test when a connection is used after it was closed, which SQLite only logs.
    static void complain(void*, int, const char* text) {
        EXPECT_THAT(text, testing::Not(HasSubstr("database connection pointer")));
    }

    const std::string folder = engine::makeTemporaryFolder();
    std::vector<std::string> errors;
};
