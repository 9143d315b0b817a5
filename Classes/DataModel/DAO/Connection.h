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
    explicit Connection(const std::source_location& operation = std::source_location::current());  // for the log
    // A connection for writing to `table`.
    explicit Connection(const Table& table, const std::source_location& operation = std::source_location::current());
    // A connection to another database file that has the same key.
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

    // These functions are for the class Transaction. After begin(), all operations of this thread use this connection.
    // If the thread already has a transaction, begin() returns false and does nothing. If begin() has returned true,
    // the transaction must end with commit() or cancel(). If cancel() is called for a transaction within another one,
    // the outer transaction fails, too.
    bool begin();   // begins a transaction; returns false if this thread is already within one
    int commit();   // stores the transaction's changes, or leaves them pending until the frame or turn ends
    void cancel();  // undoes the transaction's changes
    void whenStored(std::function<void()> callback);  // calls `callback` once the whole transaction is on the disk

    // A pending write is made in an open SQLite transaction, and only stored at the end of the frame or of a turn on
    // the board: see Connection.cpp. Within a Transaction, endPending() waits until the Transaction ends.
    void endPending(bool isStored);  // stores the pending writes, or undoes them

private:
    void open(const std::string& file);  // opens any database file of the game
    void openSave();                     // opens the game's own database
    bool hasPendingWrites() const;       // whether the pending writes were made by this connection
    void beginPending();                 // lets all writes from now on wait until endPending() stores them
    void holdBackDuringTurn();           // during a turn on the board, lets all writes wait until the turn ends
    int commitPart();                    // adds the changes of the transaction to the pending writes
    void rollBackPart();                 // undoes the changes of the transaction, but keeps the other pending writes

    Connection& _shared;              // *this, or the connection of the enclosing transaction
    std::source_location _operation;  // the function that opened the connection, for the log
    // Keeps other threads from using the save. This is declared before _handle, so that the file is closed before
    // another thread may open it.
    std::unique_lock<std::recursive_mutex> _access;
    std::shared_ptr<sqlite3> _handle;  // the open file; closing it undoes what was not committed
    int _result = 0;
    std::string _table;           // the name of the last table, for the log
    bool _usesPlayer = false;     // whether a player table was used: if so, a failure ends all saving
    bool _storesPending = false;  // whether endPending() was called within this transaction
    std::vector<std::function<void()>> _whenStored;
};

}  // namespace db
