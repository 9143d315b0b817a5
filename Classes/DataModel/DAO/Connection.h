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

// The database connection of one operation. It uses the connection of the thread's open Transaction, or else opens its
// own. The first failure is logged under the operation's name; after that the connection, and any transaction it is
// part of, writes nothing more. Other threads wait until this connection closes, so the game never finds the file
// locked by itself.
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

    void use(const Table& table);  // if this is a player table, any failure now ends all saving (Saving.h)
    int run(const std::string& sql, const Texts& values = {});     // one statement, with a value for each "?"
    int fail(int code);                                            // records a failure, and returns its code
    int result() const { return _shared._result; }                 // 0, or the SQLite code of the first failure
    sqlite3* handle() const { return _shared._handle.get(); }      // null: the file did not open
    int attach(const std::string& file, const std::string& name);  // attaches another database with the same key

    // For Transaction. From begin() on, the thread's operations use this connection; it returns false if this one is
    // already part of a transaction. The one for which it was true ends with commit() or cancel(). Any other may
    // cancel() too, which marks the whole transaction as failed.
    bool begin();
    int commit();
    void cancel();
    void whenStored(std::function<void()> tell);  // calls it once the whole transaction is stored for good, or never

    // Ends the transaction in which writes wait; within a Transaction, together with that.
    void endHold(bool stores);

private:
    void open(const std::string& file);
    bool isHeld() const;
    void hold();
    void holdIfNeeded();
    void rollBack();

    Connection& _shared;  // *this, or the connection of the enclosing transaction
    std::source_location _operation;
    std::unique_lock<std::recursive_mutex> _turn;  // ends after the handle
    std::shared_ptr<sqlite3> _handle;              // shared with the hold; closing it rolls back what was not committed
    int _result = 0;
    std::string _table;         // the table last used
    bool _holdsPlayer = false;  // a player table was used
    bool _endsHold = false;
    std::vector<std::function<void()>> _untold;  // until the transaction is stored
};

}  // namespace db
