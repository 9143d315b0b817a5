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
// The first two variables are never destroyed: their destructors would close the file when the process exits, after
// SQLite has cleaned up.
static auto& pendingFile = *new std::shared_ptr<sqlite3>;  // null: no writes are pending
static auto& whenPendingStored = *new std::vector<std::function<void()>>;
static bool isTurnHeldBack = false;         // whether the pending writes are those of a turn
static bool (*shouldHoldBack)() = nullptr;  // tells whether a turn is going on

// Sets the file format of SQLCipher, which encrypts the database, for every file that this process opens.
static int setUpCodec() {
    sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0);  // turns off unused statistics, which slow down allocations
    sqlite3* scratch = nullptr;                  // an empty database in memory, in which the SQL below can run
    int code = sqlite3_open(":memory:", &scratch);
    if (code == SQLITE_OK)
        // One round of key derivation is enough, since the key is random: the usual 64,000 rounds would take 26 ms.
        // Pages of 4 KB are read a third faster than those of 1 KB. The hash functions are those of SQLCipher 3: with
        // the defaults of later versions, existing saves could not be read.
        code = sqlite3_exec(scratch,
                            "PRAGMA cipher_default_kdf_iter = 1; PRAGMA cipher_default_page_size = 4096;"
                            "PRAGMA cipher_default_kdf_algorithm = PBKDF2_HMAC_SHA1;"
                            "PRAGMA cipher_default_hmac_algorithm = HMAC_SHA1",
                            nullptr, nullptr, nullptr);
    sqlite3_close(scratch);
    return code;
}

// Opens an encrypted database file, and sets `handle` to it. Returns an SQLite code.
static int open(const std::string& file, std::shared_ptr<sqlite3>& handle) {
    static const int codecResult = setUpCodec();  // called once, before the first file is opened
    if (codecResult != SQLITE_OK) return codecResult;
    if (databaseKey.empty()) return SQLITE_AUTH;  // setDatabaseKey() was not called

    sqlite3* opened = nullptr;
    const int code = sqlite3_open(file.c_str(), &opened);
    handle.reset(opened, sqlite3_close);  // a failed open also returns a handle
    if (code != SQLITE_OK) return code;   // sqlite3_key() would crash if the file is not open

    // How many milliseconds to wait if another program has locked the file. Once a failure has stopped saving, the game
    // does not wait any more: if the file stays locked, that would delay each operation.
    const int lockTimeout = isSaving() ? 2000 : 0;
    sqlite3_busy_timeout(opened, lockTimeout);
    return sqlite3_key(opened, databaseKey.data(), static_cast<int>(databaseKey.size()));
}

// Opens the save for one operation. Within a Transaction, opens nothing, since the Transaction has opened the save.
Connection::Connection(const std::source_location& operation)
    : _shared(transaction ? *transaction : *this), _operation(operation), _access(access) {
    const bool isWithinTransaction = &_shared != this;
    if (isWithinTransaction) return;

    _handle = pendingFile;  // the file that this frame's earlier operations have opened, if any
    if (!_handle) openSave();
    if (result() == SQLITE_OK && !isSaving()) _result = SQLITE_READONLY;  // makes run() refuse to write
    // The first operation of a frame begins the transaction that storeFrame() commits at the end of the frame. While no
    // frame is running, runAtFrameEnd() returns false, and each operation is stored by itself.
    if (result() == SQLITE_OK && !pendingFile && engine::runAtFrameEnd(storeFrame)) beginPending();
}

// Opens the game's own database.
void Connection::openSave() {
    open(databasePath());
    if (!_handle) return;
    // With EXTRA, each commit also waits until the disk has stored that the journal file is deleted; otherwise a power
    // cut could undo the commit. On drives that cannot wait for this, every commit would fail. This is not in open(),
    // since SQLite reads the file for it: a file from another device has to be checked first.
    static const bool canWait = engine::canSyncNames(engine::writablePath());
    if (canWait) sqlite3_exec(handle(), "PRAGMA synchronous = EXTRA", nullptr, nullptr, nullptr);
}

Connection::Connection(const Table& table, const std::source_location& operation) : Connection(operation) {
    holdBackDuringTurn();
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

// Called when an operation has failed. Logs the connection's first failure, and returns the code.
int Connection::fail(int code) {
    const bool isFirstFailure = result() == SQLITE_OK;
    if (isFirstFailure) {
        engine::logFailedCheck(_operation);
        const char* subject = _shared._table.empty() ? "The database" : _shared._table.c_str();
        const bool hasDetails = handle() && sqlite3_errcode(handle()) == code;  // whether SQLite describes this failure
        engine::logWarning("%s: %s", subject, hasDetails ? sqlite3_errmsg(handle()) : sqlite3_errstr(code));
        _shared._result = code;  // makes run() refuse all further statements
    }
    // After a failure with player data, the game no longer saves: it could store incomplete data.
    if (_shared._usesPlayer) stopSaving(code == SQLITE_FULL ? diskFull : errorCode);
    return code;
}

// ---- Transactions ----

// Called when a Transaction begins. Returns false if it is within another Transaction, and so a part of that one.
bool Connection::begin() {
    const bool isWithinTransaction = &_shared != this;
    if (isWithinTransaction) return false;
    transaction = this;
    holdBackDuringTurn();  // during a turn on the board, all writes are pending until its end
    // During a frame, an SQLite transaction with the frame's writes is open already. A savepoint in it can be undone on
    // its own. Otherwise, IMMEDIATE locks the file now: at the first write, SQLite would fail instead of waiting for
    // another program.
    run(hasPendingWrites() ? "SAVEPOINT together" : "BEGIN IMMEDIATE");
    return true;
}

int Connection::commit() {
    transaction = nullptr;
    if (hasPendingWrites()) return commitPart();
    if (run("COMMIT") != SQLITE_OK) return result();
    for (const auto& callback : std::exchange(_whenStored, {})) callback();
    return SQLITE_OK;
}

// Called at the end of a Transaction within a frame. Its writes are stored together with all others, at the end of the
// frame or of a turn on the board.
int Connection::commitPart() {
    if (run("RELEASE together") != SQLITE_OK) {
        rollBackPart();
        return result();
    }
    std::ranges::move(_whenStored, std::back_inserter(whenPendingStored));
    if (_storesPending) {  // the turn has ended within the Transaction
        endPending(/*isStored=*/true);
        return result();
    }
    return isTurnHeldBack ? heldBack : SQLITE_OK;  // `heldBack`: stored at the end of the turn
}

// Called when a Transaction ends without a commit(). Undoes its writes.
void Connection::cancel() {
    const bool isFirstFailure = result() == SQLITE_OK;
    if (isFirstFailure) {
        engine::logFailedCheck(_operation);
        engine::logWarning("This Transaction has ended without a commit(), so nothing of it is stored");
        _shared._result = SQLITE_ABORT;
    }
    const bool isOutermost = transaction == this;
    if (!isOutermost) return;  // the outer Transaction fails as a whole when it ends
    transaction = nullptr;
    rollBackPart();
}

void Connection::whenStored(std::function<void()> callback) { _shared._whenStored.push_back(std::move(callback)); }

void Connection::rollBackPart() {
    if (!hasPendingWrites()) return;  // closing the connection then undoes the changes
    sqlite3_exec(handle(), "ROLLBACK TO together; RELEASE together", nullptr, nullptr, nullptr);
    if (_storesPending) endPending(/*isStored=*/false);
}

// ---- Pending writes ----

bool Connection::hasPendingWrites() const { return _handle && _handle == pendingFile; }

void Connection::beginPending() {
    // SQLite then writes nothing to the file before the commit, so the file can be copied meanwhile.
    run("PRAGMA cache_spill = OFF");
    if (run("BEGIN IMMEDIATE") == SQLITE_OK) pendingFile = _handle;
}

void Connection::holdBackDuringTurn() {
    const bool isWithinTransaction = &_shared != this;
    if (isTurnHeldBack || isWithinTransaction || !shouldHoldBack || !shouldHoldBack()) return;
    if (hasPendingWrites()) endPending(/*isStored=*/true);  // stores what the frame wrote before the turn began
    beginPending();
    isTurnHeldBack = hasPendingWrites();
}

// Called at the end of a frame, or of a turn on the board. Stores the pending writes, or undoes them if `isStored` is
// false.
void Connection::endPending(bool isStored) {
    const bool isWithinTransaction = &_shared != this;
    if (isWithinTransaction) {
        if (isStored) _shared._storesPending = true;  // commitPart() then calls this function again
        return;
    }
    if (!hasPendingWrites()) return;
    _usesPlayer = true;  // there may be player data among the writes: if the commit fails, the game stops saving
    if (isStored) run("COMMIT");
    pendingFile = nullptr;  // closes the file, which undoes what was not committed
    isTurnHeldBack = false;
    const bool isOnDisk = isStored && _result == SQLITE_OK;
    for (auto& callback : std::exchange(whenPendingStored, {}))
        if (isOnDisk) engine::post(std::move(callback));
}

void holdWritesWhile(bool (*isHeld)()) { shouldHoldBack = isHeld; }

bool storeFrame() {
    const std::lock_guard lock(access);
    const bool isFrameOpen = pendingFile && !isTurnHeldBack && !transaction;
    if (isFrameOpen) Connection().endPending(/*isStored=*/true);
    return isSaving();
}

void storeHeldWrites() {
    const std::lock_guard lock(access);
    if (isTurnHeldBack) Connection().endPending(/*isStored=*/true);
}

void undoHeldWrites() {
    const std::lock_guard lock(access);
    if (isTurnHeldBack) Connection().endPending(/*isStored=*/false);
}

}  // namespace db
