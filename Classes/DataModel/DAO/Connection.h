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

// A connection to the database, for one operation. Within a Transaction, it is part of that transaction's connection.
// After a failure, which is logged, nothing more is written by this connection or its transaction. Other threads wait
// until this connection is closed.
class Connection {
public:
    explicit Connection(const std::source_location& operation = std::source_location::current());
    // A connection for writing to `table`.
    explicit Connection(const Table& table, const std::source_location& operation = std::source_location::current());
    // A connection to another database file with the same key.
    explicit Connection(const std::string& file,
                        const std::source_location& operation = std::source_location::current());
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    void use(const Table& table);  // after a failure with a player table, the game stops saving
    int run(const std::string& sql, const Texts& values = {});     // one statement, with a value for each "?"
    int fail(int code);                                            // records a failure, and returns its code
    int result() const { return _shared._result; }                 // 0, or the SQLite code of the first failure
    sqlite3* handle() const { return _shared._handle.get(); }      // null: the file did not open
    int attach(const std::string& file, const std::string& name);  // attaches another database with the same key

    // For Transaction. After begin(), all operations of this thread use this connection. Returns false, and does
    // nothing, within another transaction. Where begin() has returned true, the transaction must end with commit() or
    // cancel(). Within another one, cancel() makes that fail as a whole.
    bool begin();                                     // begins a transaction; false: there is one already
    int commit();                                     // stores the transaction, or adds it to the pending writes
    void cancel();                                    // undoes the transaction
    void whenStored(std::function<void()> callback);  // called when the whole transaction is on the disk, or never

    // Connection.cpp tells which writes are pending. Within a Transaction, endPending() waits until the Transaction
    // ends.
    void endPending(bool isStored);  // stores the pending writes, or undoes them

private:
    void open(const std::string& file);  // any database file of the game
    void openSave();                     // the game's own database
    bool hasPendingWrites() const;       // whether it is the connection with the pending writes
    void beginPending();                 // from now on, all writes are pending
    void holdBackDuringTurn();           // from now on, a turn's writes are pending until its end
    int commitPart();                    // adds the transaction to the pending writes
    void rollBackPart();                 // undoes the transaction, and keeps the other pending writes

    Connection& _shared;  // *this, or the connection of the enclosing transaction
    std::source_location _operation;
    std::unique_lock<std::recursive_mutex> _access;  // before _handle, which has to be closed first
    std::shared_ptr<sqlite3> _handle;                // closing it rolls back what was not committed
    int _result = 0;
    std::string _table;           // the name of the last table, for the log
    bool _usesPlayer = false;     // whether a player table was used: then a failure ends all saving
    bool _storesPending = false;  // whether endPending() was called within this transaction
    std::vector<std::function<void()>> _whenStored;
};

}  // namespace db
