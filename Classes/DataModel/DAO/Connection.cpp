#include "DataModel/DAO/Connection.h"
#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Statement.h"
#include "DataModel/DAO/Table.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include <algorithm>
#include <iterator>
#include <sqlite3.h>
#include <utility>

static std::string databaseKey;

std::string databasePath() { return engine::writablePath() + "zuta.db"; }

void setDatabaseKey(const std::string& key) { databaseKey = key; }

namespace db {

static thread_local Connection* transaction = nullptr;
static std::recursive_mutex turns;

// While writes wait, until the frame's end or because saving is held back, all connections are this one. It is changed
// only in turn, and never destroyed: when the process exits, the file's codec ends before it.
static auto& held = *new std::shared_ptr<sqlite3>;
static bool isHeldBack = false;  // by the game; storing at the frame's end leaves it alone
static auto& waiting = *new std::vector<std::function<void()>>;  // until what is held back is stored
static bool (*shouldHold)() = nullptr;

// Sets the codec's defaults for every file that this process opens; they are part of the file format. The key is random
// letters, not a pass phrase, so stretching it protects nothing; but every operation opens the file anew, and the usual
// 64,000 rounds would take 26 ms each time. Pages of 4 KB open a third faster than pages of 1 KB. SQLCipher 3 knows
// only these hash functions, and no names for them; later versions would choose others.
static int setUpCodec() {
    sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0);  // nobody asks for a count that takes a lock at each allocation
    sqlite3* scratch = nullptr;
    int code = sqlite3_open(":memory:", &scratch);
    if (code == SQLITE_OK)
        code = sqlite3_exec(scratch,
                            "PRAGMA cipher_default_kdf_iter = 1; PRAGMA cipher_default_page_size = 4096;"
                            "PRAGMA cipher_default_kdf_algorithm = PBKDF2_HMAC_SHA1;"
                            "PRAGMA cipher_default_hmac_algorithm = HMAC_SHA1",
                            nullptr, nullptr, nullptr);
    sqlite3_close(scratch);
    return code;
}

static int open(const std::string& file, std::shared_ptr<sqlite3>& handle) {
    static const int codec = setUpCodec();  // before the first file is opened
    if (codec != SQLITE_OK) return codec;
    if (databaseKey.empty()) return SQLITE_AUTH;

    sqlite3* opened = nullptr;
    const int code = sqlite3_open(file.c_str(), &opened);
    handle.reset(opened, sqlite3_close);                  // a failed open also returns a handle
    if (code != SQLITE_OK) return code;                   // the codec crashes on a key for a file that did not open
    sqlite3_busy_timeout(opened, isSaving() ? 2000 : 0);  // for another program's lock
    return sqlite3_key(opened, databaseKey.data(), static_cast<int>(databaseKey.size()));
}

Connection::Connection(const std::source_location& operation)
    : _shared(transaction ? *transaction : *this), _operation(operation), _turn(turns) {
    if (&_shared != this) return;
    _handle = held;
    if (!_handle) {
        open(databasePath());
        // A commit ends with the removal of its journal. Unless the disk has that too, a power cut undoes the commit.
        // Where the drive knows no wait for that, each commit would fail.
        // This reads the file, so it is no setting for those that have to be checked first.
        static const bool canWait = engine::canSyncNames(engine::writablePath());
        if (_handle && canWait) sqlite3_exec(handle(), "PRAGMA synchronous = EXTRA", nullptr, nullptr, nullptr);
    }
    if (result() == SQLITE_OK && !isSaving()) _result = SQLITE_READONLY;
    if (result() == SQLITE_OK && !held && engine::runAtFrameEnd(storeFrame)) hold();
}

Connection::Connection(const Table& table, const std::source_location& operation) : Connection(operation) {
    holdIfNeeded();
    use(table);
}

void Connection::use(const Table& table) {
    _shared._table = table.name();
    _shared._holdsPlayer |= table.name().starts_with("player");
    if (result() != SQLITE_OK) fail(result());
}

Connection::Connection(const std::string& file, const std::source_location& operation)
    : _shared(*this), _operation(operation) {
    storeFrame();  // the file may be the save, or about to replace it
    open(file);
}

void Connection::open(const std::string& file) {
    const int code = db::open(file, _handle);
    if (code == SQLITE_OK) return;
    fail(code);
    _handle = nullptr;
}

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
    if (_shared._holdsPlayer) stopSaving(code == SQLITE_FULL ? diskFull : errorCode);
    return code;
}

// ---- Transactions: while writes wait, each is a part that can be undone ----

// Takes the write lock at once: SQLite does not wait for it in a transaction that has already read.
bool Connection::begin() {
    if (&_shared != this) return false;
    transaction = this;
    holdIfNeeded();
    run(isHeld() ? "SAVEPOINT together" : "BEGIN IMMEDIATE");
    return true;
}

int Connection::commit() {
    transaction = nullptr;
    if (!isHeld()) {
        if (run("COMMIT") != SQLITE_OK) return result();
        for (auto& tell : std::exchange(_untold, {})) tell();
        return SQLITE_OK;
    }
    if (run("RELEASE together") != SQLITE_OK) {
        rollBack();
        return result();
    }
    std::ranges::move(_untold, std::back_inserter(waiting));
    if (!_endsHold) return isHeldBack ? heldBack : SQLITE_OK;
    endHold(true);
    return result();
}

void Connection::cancel() {
    if (result() == SQLITE_OK) {
        engine::logAssert(_operation);
        engine::logWarning("This Transaction has ended without a commit(), so nothing of it is stored");
        _shared._result = SQLITE_ABORT;
    }
    if (transaction != this) return;
    transaction = nullptr;
    rollBack();
}

void Connection::whenStored(std::function<void()> tell) { _shared._untold.push_back(std::move(tell)); }

void Connection::rollBack() {
    if (!isHeld()) return;  // closing it rolls back
    sqlite3_exec(handle(), "ROLLBACK TO together; RELEASE together", nullptr, nullptr, nullptr);
    if (_endsHold) endHold(false);
}

// ---- Writes that wait ----

bool Connection::isHeld() const { return _handle && _handle == held; }

void Connection::hold() {
    run("PRAGMA cache_spill = OFF");  // the file stays as it is, so that a copy of it is whole
    if (run("BEGIN IMMEDIATE") == SQLITE_OK) held = _handle;
}

void Connection::holdIfNeeded() {
    if (isHeldBack || &_shared != this || !shouldHold || !shouldHold()) return;
    if (isHeld()) endHold(true);  // what the frame has written before
    hold();
    isHeldBack = isHeld();
}

void Connection::endHold(bool stores) {
    if (&_shared != this) return void(_shared._endsHold |= stores);
    if (!isHeld()) return;
    _holdsPlayer = true;
    if (stores) run("COMMIT");
    held = nullptr;
    isHeldBack = false;
    for (auto& tell : std::exchange(waiting, {}))
        if (stores && _result == SQLITE_OK) engine::post(std::move(tell));
}

void holdSavingWhile(bool (*isHeld)()) { shouldHold = isHeld; }

static void endHold(bool stores) {
    const std::lock_guard turn(turns);
    if (isHeldBack) Connection().endHold(stores);
}

bool storeFrame() {
    const std::lock_guard turn(turns);
    if (held && !isHeldBack && !transaction) Connection().endHold(true);
    return isSaving();
}

void storeHeld() { endHold(true); }
void dropHeld() { endHold(false); }

}  // namespace db
