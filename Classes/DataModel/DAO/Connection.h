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
// connection is closed. `operation` is the calling function, which the log names after a failure.
class Connection {
public:
    // To the game's own database.
    explicit Connection(const std::source_location& operation = std::source_location::current());
    // For writing to `table`.
    explicit Connection(const Table& table, const std::source_location& operation = std::source_location::current());
    // To another database file, which is encrypted with the same key.
    explicit Connection(const std::string& file,
                        const std::source_location& operation = std::source_location::current());
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    void use(const Table& table);  // names the table, in case that the next operation fails
    int run(const std::string& sql, const Texts& values = {});     // with a value for each "?"
    int fail(int code);                                            // logs the first failure; returns `code`
    int result() const { return _shared._result; }                 // 0, or the SQLite code of the first failure
    sqlite3* handle() const { return _shared._handle.get(); }      // null: the file could not be opened
    int attach(const std::string& file, const std::string& name);  // another database with the same key

    // These functions are for the class Transaction. From begin() until commit() or cancel(), all operations of this
    // thread use this connection. Within another Transaction, begin() and commit() do nothing, as the outer Transaction
    // stores all changes. But cancel() makes the outer Transaction fail, too.
    void begin();
    // Returns 0 or an SQLite code, or heldBack if the changes are only stored when the turn on the board ends.
    int commit();
    void cancel();
    void whenStored(std::function<void()> callback);  // once the whole transaction is on the disk

    // For the functions of Saving.h. Writes are pending until the end of the frame or, during a turn on the board, of
    // the turn.
    void storePendingWrites();
    // For a turn on the board that ends during this Transaction: commit() then also stores the turn's writes.
    void markTurnEnded() { _hasTurnEnded = true; }

private:
    void open(const std::string& file);  // reads nothing: the file may contain harmful SQL
    void openSaveFile();
    void logFailure(int code) const;
    bool isWithinTransaction() const { return &_shared != this; }
    void failForMissingCommit();
    int commitToPendingWrites();  // returns the same as commit()
    void undoTransaction();
    bool leavesWritesPending() const;
    bool makeWritesPending();  // false: failed
    void makeWritesPendingUntilFrameEnd();
    void makeWritesPendingUntilTurnEnd();

    Connection& _shared;              // *this, or the connection of the enclosing transaction
    std::source_location _operation;  // for the log
    // Keeps other threads from using the save. This is declared before _handle, so that the file is closed before
    // another thread may open it.
    std::unique_lock<std::recursive_mutex> _access;
    std::shared_ptr<sqlite3> _handle;  // closing it undoes what was not committed
    int _result = 0;
    std::string _table;             // the last one, for the log
    bool _usesPlayerTable = false;  // if so, a failure ends all saving
    bool _hasTurnEnded = false;
    std::vector<std::function<void()>> _whenStored;
};

}  // namespace db
