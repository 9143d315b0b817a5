#pragma once
#include "DataModel/DAO/DatabaseProtocol.h"
#include <mutex>
#include <source_location>

struct sqlite3;

namespace db {

class Table;

// The connection of one operation: that of the transaction which its thread has open, else one of its own. A failure is
// logged once, under the operation's name; after it the connection, and with it the transaction, writes nothing more.
// Those of other threads wait until this one is closed, so the game never finds the file locked by itself.
class Connection {
public:
    explicit Connection(const std::source_location& operation = std::source_location::current());
    // For writing to this table. When it is one of the player's, a failure ends all saving.
    explicit Connection(const Table& table, const std::source_location& operation = std::source_location::current());
    // To another file of this kind.
    explicit Connection(const std::string& file,
                        const std::source_location& operation = std::source_location::current());
    ~Connection();
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    int run(const std::string& sql, const Texts& values = {});     // one statement, with a value for each "?"
    int check(int code);                                           // notes a failure; gives the result so far
    int result() const { return _shared._result; }                 // 0, or the SQLite code of the failure
    sqlite3* handle() const { return _shared._handle; }            // null: the file did not open
    int attach(const std::string& file, const std::string& name);  // another one of this kind

    // For Transaction: lets the thread's other operations run here, unless this is itself part of a transaction; and
    // fails without a line in the log.
    bool share();
    void unshare();
    void cancel();

private:
    Connection& _shared;  // itself, unless it is part of a transaction
    sqlite3* _handle = nullptr;
    int _result = 0;
    std::source_location _operation;
    std::string _table;         // the last one written to
    bool _holdsPlayer = false;  // one of the player's was among them
    std::unique_lock<std::recursive_mutex> _turn;
};

}  // namespace db
