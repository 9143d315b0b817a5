#include "DataModel/DAO/Connection.h"
#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Statement.h"
#include "DataModel/DAO/Table.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include <sqlite3.h>
#include <utility>

static std::string databaseKey;

std::string databasePath() { return engine::writablePath() + "zuta.db"; }

void setDatabaseKey(const std::string& key) { databaseKey = key; }

namespace db {

static thread_local Connection* transaction = nullptr;
static std::recursive_mutex turns;

// Sets the codec's defaults for every file that this process opens; they are part of the file format. The key is random
// letters, not a pass phrase, so stretching it protects nothing; but every operation opens the file anew, and the usual
// 64,000 rounds would take 26 ms each time. Pages of 4 KB open a third faster than pages of 1 KB.
static int setUpCodec() {
    sqlite3* scratch = nullptr;
    int code = sqlite3_open(":memory:", &scratch);
    if (code == SQLITE_OK)
        code = sqlite3_exec(scratch, "PRAGMA cipher_default_kdf_iter = 1; PRAGMA cipher_default_page_size = 4096",
                            nullptr, nullptr, nullptr);
    sqlite3_close(scratch);
    return code;
}

static int open(const std::string& file, sqlite3** handle) {
    static const int codec = setUpCodec();  // before the first file is opened
    if (codec != SQLITE_OK) return codec;
    if (databaseKey.empty()) return SQLITE_AUTH;

    const int code = sqlite3_open(file.c_str(), handle);
    if (code != SQLITE_OK) return code;                    // the codec crashes on a key for a file that did not open
    sqlite3_busy_timeout(*handle, isSaving() ? 2000 : 0);  // for another program's lock
    return sqlite3_key(*handle, databaseKey.data(), static_cast<int>(databaseKey.size()));
}

Connection::Connection(const std::source_location& operation)
    : _shared(transaction ? *transaction : *this), _operation(operation), _turn(turns) {
    if (&_shared != this) return;
    open(databasePath());
    if (result() == SQLITE_OK && !isSaving()) _result = SQLITE_READONLY;
}

Connection::Connection(const Table& table, const std::source_location& operation) : Connection(operation) {
    _shared._table = table.name();
    _shared._holdsPlayer |= table.name().starts_with("player");
    if (result() != SQLITE_OK) fail(result());
}

Connection::Connection(const std::string& file, const std::source_location& operation)
    : _shared(*this), _operation(operation) {
    open(file);
}

void Connection::open(const std::string& file) {
    const int code = db::open(file, &_handle);
    if (code == SQLITE_OK) return;
    fail(code);
    sqlite3_close(std::exchange(_handle, nullptr));  // a failed open also returns a handle
}

Connection::~Connection() { sqlite3_close(_handle); }  // rolls back what was not committed

int Connection::run(const std::string& sql, const Texts& values) {
    const int code = result() == SQLITE_OK ? Statement(*this, sql, values).run() : result();
    return code == SQLITE_OK ? code : fail(code);
}

int Connection::attach(const std::string& file, const std::string& name) {
    return run("ATTACH DATABASE ? AS ? KEY ?", {file, name, databaseKey});
}

int Connection::fail(int code) {
    if (result() == SQLITE_OK) {
        engine::logAssert(_operation);
        const bool isKnown = handle() && sqlite3_errcode(handle()) == code;
        engine::logWarning("%s: %s", _shared._table.empty() ? "The database" : _shared._table.c_str(),
                           isKnown ? sqlite3_errmsg(handle()) : sqlite3_errstr(code));
        _shared._result = code;
    }
    if (_shared._holdsPlayer) stopSaving();
    return code;
}

void Connection::cancel() {
    if (result() == SQLITE_OK) _shared._result = SQLITE_ABORT;
}

bool Connection::share() {
    if (&_shared != this) return false;
    transaction = this;
    return true;
}

void Connection::unshare() { transaction = nullptr; }

}  // namespace db
