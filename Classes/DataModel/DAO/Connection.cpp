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

static thread_local Connection* transaction = nullptr;  // the connection of this thread's open Transaction
static std::recursive_mutex access;  // locked by each connection to the save, so that threads wait for one another

// Writes are pending until the end of the frame or, during a turn on the board, until the end of the turn. They share
// one open SQLite transaction. Meanwhile, every connection to the save uses its handle. Lock `access` before you use
// these variables.
//
// The first two variables are never destroyed: when the process exits, this would close the file after SQLite has
// cleaned up.
static auto& pending = *new std::shared_ptr<sqlite3>;  // null: no writes are pending
static auto& whenPendingStored = *new std::vector<std::function<void()>>;
static bool isHeldBack = false;             // whether the pending writes are those of a turn
static bool (*shouldHoldBack)() = nullptr;  // whether a turn is going on

// Sets SQLCipher's defaults for every file that this process opens. They are part of the file format. One round of key
// derivation is enough: more would only protect a pass phrase, but the key is random. The usual 64,000 would take 26 ms
// each time the file is opened. Pages of 4 KB open a third faster than pages of 1 KB. The hash functions are the only
// ones of SQLCipher 3, which does not know these settings; later versions would choose others.
static int setUpCodec() {
    sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0);  // statistics that nobody reads, but that lock each allocation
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

// Opens an encrypted database file. Returns an SQLite code.
static int open(const std::string& file, std::shared_ptr<sqlite3>& handle) {
    static const int codecResult = setUpCodec();  // before the first file is opened
    if (codecResult != SQLITE_OK) return codecResult;
    if (databaseKey.empty()) return SQLITE_AUTH;

    sqlite3* opened = nullptr;
    const int code = sqlite3_open(file.c_str(), &opened);
    handle.reset(opened, sqlite3_close);  // a failed open also returns a handle
    if (code != SQLITE_OK) return code;   // sqlite3_key() would crash

    const int lockTimeout = isSaving() ? 2000 : 0;  // milliseconds; another program may have locked the file
    sqlite3_busy_timeout(opened, lockTimeout);
    return sqlite3_key(opened, databaseKey.data(), static_cast<int>(databaseKey.size()));
}

// Opens the save. But within a Transaction this uses the transaction's connection, and while writes are pending,
// theirs.
Connection::Connection(const std::source_location& operation)
    : _shared(transaction ? *transaction : *this), _operation(operation), _access(access) {
    const bool isWithinTransaction = &_shared != this;
    if (isWithinTransaction) return;

    _handle = pending;
    if (!_handle) openSave();
    if (result() == SQLITE_OK && !isSaving()) _result = SQLITE_READONLY;
    // The first operation of a frame begins the transaction that storeFrame() commits. Outside of frames there is none.
    if (result() == SQLITE_OK && !pending && engine::runAtFrameEnd(storeFrame)) beginPending();
}

// Opens the game's own database.
void Connection::openSave() {
    open(databasePath());
    if (!_handle) return;
    // SQLite commits by deleting the journal. With EXTRA, it waits until the disk has stored that too; otherwise a
    // power cut could undo the commit. On a drive that does not support it, every commit would fail. Other files are
    // opened without it, as this already reads the file, and some have to be checked first.
    static const bool canWait = engine::canSyncNames(engine::writablePath());
    if (canWait) sqlite3_exec(handle(), "PRAGMA synchronous = EXTRA", nullptr, nullptr, nullptr);
}

Connection::Connection(const Table& table, const std::source_location& operation) : Connection(operation) {
    holdBackIfNeeded();
    use(table);
}

void Connection::use(const Table& table) {
    _shared._table = table.name();
    if (table.name().starts_with("player")) _shared._usesPlayer = true;
    if (result() != SQLITE_OK) fail(result());
}

Connection::Connection(const std::string& file, const std::source_location& operation)
    : _shared(*this), _operation(operation) {
    storeFrame();  // `file` may be the save itself, or be about to replace it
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

// Called when an operation has failed. Logs the first failure of this connection. If the player's tables are concerned,
// the game stops saving.
int Connection::fail(int code) {
    const bool isFirstFailure = result() == SQLITE_OK;
    if (isFirstFailure) {
        engine::logAssert(_operation);
        const char* subject = _shared._table.empty() ? "The database" : _shared._table.c_str();
        const bool hasDetails = handle() && sqlite3_errcode(handle()) == code;
        engine::logWarning("%s: %s", subject, hasDetails ? sqlite3_errmsg(handle()) : sqlite3_errstr(code));
        _shared._result = code;
    }
    if (_shared._usesPlayer) stopSaving(code == SQLITE_FULL ? diskFull : errorCode);
    return code;
}

// ---- Transactions ----

// While writes are pending, an SQLite transaction is open already. So a Transaction of the game is a savepoint in it,
// which can be rolled back on its own.
bool Connection::begin() {
    const bool isWithinTransaction = &_shared != this;
    if (isWithinTransaction) return false;
    transaction = this;
    holdBackIfNeeded();
    // IMMEDIATE locks the file now. After a first read, SQLite would fail instead of waiting for another program's
    // lock.
    run(isPending() ? "SAVEPOINT together" : "BEGIN IMMEDIATE");
    return true;
}

int Connection::commit() {
    transaction = nullptr;
    if (isPending()) return commitPart();
    if (run("COMMIT") != SQLITE_OK) return result();
    for (const auto& callback : std::exchange(_whenStored, {})) callback();
    return SQLITE_OK;
}

// Called at the end of a Transaction while writes are pending. Its writes become a part of these, and are stored with
// them.
int Connection::commitPart() {
    if (run("RELEASE together") != SQLITE_OK) {
        rollBackPart();
        return result();
    }
    std::ranges::move(_whenStored, std::back_inserter(whenPendingStored));
    if (_storesPending) {
        endPending(/*isStored=*/true);
        return result();
    }
    return isHeldBack ? heldBack : SQLITE_OK;
}

// Called when a Transaction ends without a commit(). Its writes are undone.
void Connection::cancel() {
    if (result() == SQLITE_OK) {
        engine::logAssert(_operation);
        engine::logWarning("This Transaction has ended without a commit(), so nothing of it is stored");
        _shared._result = SQLITE_ABORT;
    }
    const bool isOuter = transaction == this;
    if (!isOuter) return;
    transaction = nullptr;
    rollBackPart();
}

void Connection::whenStored(std::function<void()> callback) { _shared._whenStored.push_back(std::move(callback)); }

void Connection::rollBackPart() {
    if (!isPending()) return;  // then closing the connection rolls back
    sqlite3_exec(handle(), "ROLLBACK TO together; RELEASE together", nullptr, nullptr, nullptr);
    if (_storesPending) endPending(/*isStored=*/false);
}

// ---- Pending writes ----

bool Connection::isPending() const { return _handle && _handle == pending; }

void Connection::beginPending() {
    run("PRAGMA cache_spill = OFF");  // writes nothing to the file before the commit, so that it can be copied
                                      // meanwhile
    if (run("BEGIN IMMEDIATE") == SQLITE_OK) pending = _handle;
}

void Connection::holdBackIfNeeded() {
    const bool isWithinTransaction = &_shared != this;
    if (isHeldBack || isWithinTransaction || !shouldHoldBack || !shouldHoldBack()) return;
    if (isPending()) endPending(/*isStored=*/true);  // what the frame wrote before the turn began
    beginPending();
    isHeldBack = isPending();
}

// Called at the end of a frame or turn. Stores the pending writes, or drops them if `isStored` is false.
void Connection::endPending(bool isStored) {
    const bool isWithinTransaction = &_shared != this;
    if (isWithinTransaction) {
        if (isStored) _shared._storesPending = true;
        return;
    }
    if (!isPending()) return;
    _usesPlayer = true;
    if (isStored) run("COMMIT");
    pending = nullptr;
    isHeldBack = false;
    const bool isDone = isStored && _result == SQLITE_OK;
    for (auto& callback : std::exchange(whenPendingStored, {}))
        if (isDone) engine::post(std::move(callback));
}

void holdSavingWhile(bool (*isHeld)()) { shouldHoldBack = isHeld; }

bool storeFrame() {
    const std::lock_guard lock(access);
    const bool isFrameOpen = pending && !isHeldBack && !transaction;
    if (isFrameOpen) Connection().endPending(/*isStored=*/true);
    return isSaving();
}

void storeHeld() {
    const std::lock_guard lock(access);
    if (isHeldBack) Connection().endPending(/*isStored=*/true);
}

void dropHeld() {
    const std::lock_guard lock(access);
    if (isHeldBack) Connection().endPending(/*isStored=*/false);
}

}  // namespace db
