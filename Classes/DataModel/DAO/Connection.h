#pragma once
#include "DataModel/DAO/DatabaseProtocol.h"
#include <functional>
#include <memory>
#include <mutex>
#include <source_location>
#include <vector>

struct sqlite3;

namespace db {

class Table;

// A connection to the database, for one operation. Within a Transaction, it uses the Transaction's connection. After a
// failure, which is logged, this connection and its transaction write nothing more. Other threads wait until this
// connection is closed. `operation` is only needed for the log, which names the function that has opened the
// connection.
class Connection {
public:
    // A connection to the game's own database. `operation` is the calling function, which the log names after a
    // failure.
    explicit Connection(const std::source_location& operation = std::source_location::current());
    // A connection for writing to `table`.
    explicit Connection(const Table& table, const std::source_location& operation = std::source_location::current());
    // Opens another database file, which is encrypted with the same key.
    explicit Connection(const std::string& file,
                        const std::source_location& operation = std::source_location::current());
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    void use(const Table& table);  // names the table for the log, in case that the next operation fails
    int run(const std::string& sql, const Texts& values = {});     // runs an SQL statement, with a value for each "?"
    int fail(int code);                                            // records a failure, and returns its code
    int result() const { return _shared._result; }                 // returns 0, or the SQLite code of the first failure
    sqlite3* handle() const { return _shared._handle.get(); }      // returns null if the file could not be opened
    int attach(const std::string& file, const std::string& name);  // attaches another database with the same key

    // These functions are for the class Transaction. From begin() until commit() or cancel(), all operations of this
    // thread use this connection. Within another Transaction, begin() and commit() do nothing, as the outer Transaction
    // stores all changes. But cancel() makes the outer Transaction fail, too.
    void begin();
    // Stores the changes, or adds them to the pending writes. Returns 0 or an SQLite code, or heldBack if the changes
    // are only stored when the turn on the board ends.
    int commit();
    void cancel();                                    // undoes the changes
    void whenStored(std::function<void()> callback);  // calls `callback` once the whole transaction is on the disk

    // Writes are pending until the end of the frame or, during a turn on the board, until the end of the turn. The
    // functions that Saving.h declares use these two functions to store them.
    void storePendingWrites();
    // Call this when a turn on the board has ended while this connection's Transaction is open: commit() then also
    // stores the turn's writes.
    void markTurnEnded() { _hasTurnEnded = true; }

private:
    void open(const std::string& file);  // opens a database file, but reads nothing: the file may contain harmful SQL
    void openSaveFile();                 // opens the game's own database
    void logFailure(int code) const;
    bool isWithinTransaction() const { return &_shared != this; }  // true: uses an enclosing Transaction's connection
    // Called when a Transaction ends without a commit(). Logs this, and makes the Transaction fail, as well as the
    // outer one if there is one.
    void failForMissingCommit();
    int commitToPendingWrites();  // adds the Transaction's changes to the pending writes; returns the same as commit()
    void undoTransaction();
    bool leavesWritesPending() const;  // whether this connection's writes wait for storePendingWrites()
    bool makeWritesPending();          // makes all writes pending from now on; returns false after a failure
    void makeWritesPendingUntilFrameEnd();
    void makeWritesPendingUntilTurnEnd();  // called before each write; does nothing outside of a turn on the board

    Connection& _shared;              // *this, or the connection of the enclosing transaction
    std::source_location _operation;  // the function that opened the connection, for the log
    // Keeps other threads from using the save. This is declared before _handle, so that the file is closed before
    // another thread may open it.
    std::unique_lock<std::recursive_mutex> _access;
    std::shared_ptr<sqlite3> _handle;  // the open file; closing it undoes what was not committed
    int _result = 0;
    std::string _table;             // the name of the last table, for the log
    bool _usesPlayerTable = false;  // whether a player table was used; if so, a failure ends all saving
    bool _hasTurnEnded = false;     // true: commit() must also store the writes of a turn on the board
    std::vector<std::function<void()>> _whenStored;
};

}  // namespace db
