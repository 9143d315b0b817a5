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

// A connection to the database, for one operation; other threads wait until it is closed. Within a Transaction, it uses
// the Transaction's connection. After a failure, neither writes anything more. `operation`, the calling function, is
// for the log.
class Connection {
public:
    // To the game's own database.
    explicit Connection(const std::source_location& operation = std::source_location::current());
    // For writing to `table`.
    explicit Connection(const Table& table, const std::source_location& operation = std::source_location::current());
    // To any database file that is encrypted with the same key as the game's own.
    explicit Connection(const std::string& file,
                        const std::source_location& operation = std::source_location::current());
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    void use(const Table& table);                               // notes which table a failure would concern
    int run(const std::string& sql, const Texts& values = {});  // `values`: one for each "?"
    int fail(int code);                                         // returns `code`
    int result() const { return _shared._result; }              // 0, or the first failure's SQLite code
    sqlite3* handle() const { return _shared._handle.get(); }   // null: not opened
    // Lets SQL also use a second file, as `name`. Both files are encrypted with the same key.
    int attach(const std::string& file, const std::string& name);

    // For Transaction. From begin() until commit() or cancel(), all operations of this thread use this connection.
    // Within another Transaction, begin() and commit() do nothing, but cancel() makes the outer one fail, too.
    void begin();
    // An SQLite code, or heldBack if the changes are only stored at the end of a turn on the board.
    int commit();
    void cancel();
    void whenStored(std::function<void()> callback);

    void storePendingWrites();
    // Lets commit() store the turn's writes, too.
    void markTurnEnded() { _hasTurnEnded = true; }

private:
    // Reads nothing yet, so that the caller can first forbid unsafe functions to SQL in the file, such as triggers.
    void open(const std::string& file);
    void openSaveFile();
    void logFailure(int code) const;
    bool isWithinTransaction() const { return &_shared != this; }
    void failForMissingCommit();
    int commitToPendingWrites();  // returns the same as commit()
    void undoTransaction();
    bool leavesWritesPending() const;
    bool makeWritesPending();
    void makeWritesPendingUntilFrameEnd();
    void makeWritesPendingUntilTurnEnd();

    Connection& _shared;              // *this, or that of the enclosing Transaction
    std::source_location _operation;  // for the log
    // Keeps other threads from the save. Declared before _handle, so that the file is closed first.
    std::unique_lock<std::recursive_mutex> _access;
    std::shared_ptr<sqlite3> _handle;  // closing it undoes what was not committed
    int _result = 0;
    std::string _table;             // for the log
    bool _usesPlayerTable = false;  // if so, a failure ends all saving
    bool _hasTurnEnded = false;
    std::vector<std::function<void()>> _whenStored;
};

}  // namespace db
