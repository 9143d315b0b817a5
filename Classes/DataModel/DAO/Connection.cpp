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
#include <string_view>
#include <utility>

static std::string databaseKey;

std::string databasePath() { return engine::writablePath() + "zuta.db"; }

void setDatabaseKey(const std::string& key) { databaseKey = key; }

namespace db {

static thread_local Connection* openTransaction = nullptr;
static std::recursive_mutex access;  // locked by each connection to the save

// A frame's writes are stored together at its end, and those of a turn on the board at the turn's end. Until then, they
// are pending in one open SQLite transaction, on the handle `file`, which all operations on the save share. As SQLite
// allows only one transaction at a time, each Transaction of the game is a savepoint in it, and can be undone alone.
struct PendingWrites {
    std::shared_ptr<sqlite3> file;  // null: nothing is pending
    bool areOfTurn = false;         // of a turn on the board, not of a frame
    std::vector<std::function<void()>> whenStored;
};
// Lock `access` first. Never destroyed, as the destructor would close the file after SQLite has shut down.
static auto& pending = *new PendingWrites;
static void undoPending() { pending = {}; }  // closing the file undoes what was not committed
static bool (*isTurnRunning)() = nullptr;    // set by holdWritesWhile()

// For SQLCipher. One round of key derivation is enough for a random key: the usual 64,000 take 26 ms. Pages of 4 KB are
// read a third faster than those of 1 KB. Existing saves need the hash functions of SQLCipher 3.
static constexpr const char* encryptionSettings =
    "PRAGMA cipher_default_kdf_iter = 1; PRAGMA cipher_default_page_size = 4096;"
    "PRAGMA cipher_default_kdf_algorithm = PBKDF2_HMAC_SHA1;"
    "PRAGMA cipher_default_hmac_algorithm = HMAC_SHA1";

static int setUpSqlite() {
    sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0);  // unused statistics, which slow down allocations
    // SQLCipher takes these settings, which are for the whole process, only through an open database.
    sqlite3* scratch = nullptr;
    int code = sqlite3_open(":memory:", &scratch);
    if (code == SQLITE_OK) code = sqlite3_exec(scratch, encryptionSettings, nullptr, nullptr, nullptr);
    sqlite3_close(scratch);
    return code;
}

// If the journal names another file, SQLite would delete that one, which could be any file of whoever opens the save of
// a bug report. The game's own journals name none, as each transaction changes only one database.
static void removeForeignJournal(const std::string& file) {
    const engine::Bytes journal = engine::readPlainFile(file + "-journal").value_or(engine::Bytes());
    const std::string_view content(reinterpret_cast<const char*>(journal.data()), journal.size());
    // A journal that names another file ends with these bytes.
    const bool namesFile = content.ends_with("\xd9\xd5\x05\xf9\x20\xa1\x63\xd7");
    if (namesFile) engine::removeFile(file + "-journal");
}

// Opens the player's encrypted save or a copy.
static int open(const std::string& file, std::shared_ptr<sqlite3>& handle) {
    static const int setupResult = setUpSqlite();
    if (setupResult != SQLITE_OK) return setupResult;
    if (databaseKey.empty()) return SQLITE_AUTH;
    removeForeignJournal(file);  // with a manipulated journal, SQLite could delete any file

    sqlite3* opened = nullptr;
    const int code = sqlite3_open(file.c_str(), &opened);
    handle.reset(opened, sqlite3_close);  // a failed open also returns a handle
    if (code != SQLITE_OK) return code;   // sqlite3_key() would crash without an open file

    // In milliseconds, for a file that another program has locked. Once saving has stopped, waiting would only delay
    // each operation.
    const int lockTimeout = hasSavingStopped() ? 0 : 2000;
    sqlite3_busy_timeout(opened, lockTimeout);
    return sqlite3_key(opened, databaseKey.data(), static_cast<int>(databaseKey.size()));
}

// Connects one operation, such as the update of a table, to the save. The file is only opened if it is not open yet: a
// Transaction has it open for all its operations, and so have earlier writes that wait to be stored at the end of the
// frame, or of a turn on the board.
Connection::Connection(const std::source_location& operation)
    : _shared(openTransaction ? *openTransaction : *this), _operation(operation), _access(access) {
    if (isWithinTransaction()) return;  // `_shared` is the Transaction's connection, which does all the work
    const bool hasPendingWrites = pending.file != nullptr;
    if (hasPendingWrites)
        _handle = pending.file;  // what this connection writes is then stored together with them
    else
        openSaveFile();
    if (result() != SQLITE_OK) return;

    if (hasSavingStopped())
        _result = SQLITE_READONLY;  // makes run() refuse to write
    else if (!hasPendingWrites)
        makeWritesPendingUntilFrameEnd();  // within a frame, the save then stays open for the next operations
}

// Commits then wait until the journal file's deletion is on the disk: after a power cut, SQLite would undo the commit
// if the journal came back.
static void makeCommitsDurable(sqlite3* save) {
    static const bool canWait = engine::canSyncNames(engine::writablePath());
    if (!canWait) return;  // on drives that cannot sync a folder, every commit would fail
    sqlite3_exec(save, "PRAGMA synchronous = EXTRA", nullptr, nullptr, nullptr);
}

void Connection::openSaveFile() {
    open(databasePath());
    if (_handle) makeCommitsDurable(handle());
}

Connection::Connection(const Table& table, const std::source_location& operation) : Connection(operation) {
    makeWritesPendingUntilTurnEnd();
    use(table);
}

void Connection::use(const Table& table) {
    _shared._table = table.name();
    if (table.name().starts_with("player")) _shared._usesPlayerTable = true;
    if (result() != SQLITE_OK) fail(result());
}

Connection::Connection(const std::string& file, const std::source_location& operation)
    : _shared(*this), _operation(operation) {
    // Stores the frame's changes before `file` is opened, which may be the save, or a file that will replace it.
    storeFrame();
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

// After a failure, the game's memory may differ from the save. So nothing more is saved, and the player is told why.
static void stopSavingAfter(int code) {
    const bool isDiskFull = code == SQLITE_FULL;
    stopSaving(isDiskFull ? diskFull : errorCode);
}

// Called when an operation has failed. From the first failure on, this connection writes nothing more. In a
// Transaction, this holds for all of it, as its operations share one connection (`_shared`). If player data may be
// lost, the game even stops all saving.
int Connection::fail(int code) {
    const bool isFirstFailure = _shared._result == SQLITE_OK;
    if (isFirstFailure) {
        logFailure(code);
        _shared._result = code;
    }
    if (code == SQLITE_FULL) noteDiskFull();
    // Writes that are stored only at the end of the frame, or of a turn on the board, wait in an open SQLite
    // transaction. After some errors, such as a full disk, SQLite undoes them and closes the transaction:
    // sqlite3_get_autocommit() tells that none is open. Later writes must not be stored without the lost ones.
    const bool arePendingWritesLost = _shared.leavesWritesPending() && sqlite3_get_autocommit(handle());
    if (_shared._usesPlayerTable || arePendingWritesLost) stopSavingAfter(code);
    return code;
}

void Connection::logFailure(int code) const {
    engine::logFailedCheck(_operation);
    const char* subject = _shared._table.empty() ? "The database" : _shared._table.c_str();
    const bool hasDetails = handle() && sqlite3_errcode(handle()) == code;  // only the last failure has details
    engine::logWarning("%s: %s", subject, hasDetails ? sqlite3_errmsg(handle()) : sqlite3_errstr(code));
}

// ---- Transactions ----

// Begins a Transaction: of its changes, either all are stored or none.
void Connection::begin() {
    if (isWithinTransaction()) return;  // this one is only a part of the outer Transaction
    openTransaction = this;
    // If a turn on the board is going on, all writes wait for its end, so that it is stored as a whole. Otherwise, this
    // call does nothing.
    makeWritesPendingUntilTurnEnd();
    if (leavesWritesPending()) {
        // During a turn or a frame, all writes wait for its end in one SQLite transaction. SQLite allows no second one,
        // but a savepoint in it can be undone alone.
        run("SAVEPOINT game_transaction");
    } else {
        // Outside of a frame, the changes are stored at the end of this Transaction. If another program has locked the
        // file, IMMEDIATE waits for it now. After a plain BEGIN, a later write could fail.
        run("BEGIN IMMEDIATE");
    }
}

// Ends a Transaction. When its changes are on the disk, the callbacks that wait for this are called (`_whenStored`).
int Connection::commit() {
    if (isWithinTransaction()) return result();  // the outer Transaction does all this at its end
    openTransaction = nullptr;
    // During a frame, or a turn on the board, the changes are stored at its end, together with all others.
    if (leavesWritesPending()) return commitToPendingWrites();
    if (run("COMMIT") != SQLITE_OK) return result();  // nothing is stored, so no callback is called
    for (const auto& callback : std::exchange(_whenStored, {})) callback();
    return SQLITE_OK;
}

// Ends a Transaction whose changes are stored later, together with all others: at the end of the frame or, if the
// player has thrown the dice on the board, at the end of this turn, which takes many frames.
int Connection::commitToPendingWrites() {
    // All these changes wait in one SQLite transaction, in which this Transaction is a savepoint. RELEASE ends the
    // savepoint, but stores nothing yet: storePendingWrites() does that for all of them.
    if (run("RELEASE game_transaction") != SQLITE_OK) {
        undoTransaction();
        return result();
    }
    std::ranges::move(_whenStored, std::back_inserter(pending.whenStored));  // these callbacks wait, too
    if (_hasTurnEnded) {  // during this Transaction, so the whole turn can be stored now
        storePendingWrites();
        return result();
    }
    // Both results mean success. After heldBack, the caller must not tell a server of the changes yet: if the game is
    // closed before the turn on the board ends, they are lost.
    return pending.areOfTurn ? heldBack : SQLITE_OK;
}

// A Transaction without a commit() also makes the one around it fail.
void Connection::failForMissingCommit() {
    const bool hasFailedBefore = result() != SQLITE_OK;
    if (hasFailedBefore) return;  // already logged
    engine::logFailedCheck(_operation);
    engine::logWarning("This Transaction has ended without a commit(), so nothing of it is stored");
    _shared._result = SQLITE_ABORT;
}

void Connection::cancel() {
    failForMissingCommit();
    if (isWithinTransaction()) return;
    openTransaction = nullptr;
    undoTransaction();
}

// Undoes the changes of a Transaction. If a turn on the board has ended during it, the whole turn is undone, as a turn
// is stored completely or not at all.
void Connection::undoTransaction() {
    // Without pending writes, closing this connection undoes the changes.
    if (!leavesWritesPending()) return;
    sqlite3_exec(handle(), "ROLLBACK TO game_transaction; RELEASE game_transaction", nullptr, nullptr, nullptr);
    if (_hasTurnEnded) undoPending();
}

void Connection::whenStored(std::function<void()> callback) { _shared._whenStored.push_back(std::move(callback)); }

// ---- Pending writes ----

bool Connection::leavesWritesPending() const { return _handle && _handle == pending.file; }

// All writes then belong to one SQLite transaction, until storePendingWrites().
bool Connection::makeWritesPending() {
    // Keeps SQLite from writing to the file before the commit, so that the file can be copied meanwhile.
    run("PRAGMA cache_spill = OFF");
    const bool hasBegun = run("BEGIN IMMEDIATE") == SQLITE_OK;
    if (hasBegun) pending.file = _handle;
    return hasBegun;
}

// The operations of a frame are stored together, since storing waits for the disk, and opening the file takes a
// millisecond. Outside of a frame, each operation stores its changes at once.
void Connection::makeWritesPendingUntilFrameEnd() {
    const bool isFrameRunning = engine::runAtFrameEnd(storeFrame);
    if (isFrameRunning) makeWritesPending();
}

// Called before each write: the first one of a turn on the board makes all of them pending.
void Connection::makeWritesPendingUntilTurnEnd() {
    if (isWithinTransaction() || pending.areOfTurn) return;
    const bool isTurn = isTurnRunning && isTurnRunning();
    if (!isTurn) return;
    if (leavesWritesPending()) storePendingWrites();  // what was written before the turn
    pending.areOfTurn = makeWritesPending();
}

// Stores the writes that have waited for the end of the frame or, on the board, of the turn.
void Connection::storePendingWrites() {
    _usesPlayerTable = true;  // lets run() stop all saving if it fails, as player data may be lost
    const bool isStored = run("COMMIT") == SQLITE_OK;
    const PendingWrites finished = std::exchange(pending, {});
    if (!isStored) return;  // closing the connection undoes the writes
    for (const auto& callback : finished.whenStored) engine::post(callback);
}

bool storeFrame() {
    const std::lock_guard lock(access);
    const bool isFrameOpen = pending.file && !pending.areOfTurn && !openTransaction;
    if (isFrameOpen) Connection().storePendingWrites();
    const bool mustWait = pending.file || openTransaction;  // for the end of the turn or of the Transaction
    return !mustWait && !hasSavingStopped();
}

// ---- The pending writes of a turn on the board, which Saving.h calls held writes ----

void holdWritesWhile(bool (*isHeld)()) { isTurnRunning = isHeld; }

// Called at the end of a turn on the board. All that the game has written since the throw of the dice was held back
// until now, so that a turn is stored completely or not at all.
void storeHeldWrites() {
    const std::lock_guard lock(access);
    if (!pending.areOfTurn) return;  // the turn has written nothing
    // An open Transaction also belongs to this turn on the board. So its commit() then stores the whole turn.
    if (openTransaction)
        openTransaction->markTurnEnded();
    else
        Connection().storePendingWrites();
}

void undoHeldWrites() {
    const std::lock_guard lock(access);
    if (pending.areOfTurn && !openTransaction) undoPending();
}

}  // namespace db
