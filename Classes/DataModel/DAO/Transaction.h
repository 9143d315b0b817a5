#pragma once
#include "DataModel/DAO/Connection.h"
#include <functional>

// Stores changes that belong together, such as a payment and its goods: all of them or none. While a Transaction
// exists, every write of its thread belongs to it. commit() stores all writes, or none when one has failed. Without a
// commit(), nothing is stored, and the log has a warning. A Transaction within another one is a part of the outer one.
// Other threads wait until the Transaction ends, so keep it short. A failure ends all saving (Saving.h), so you only
// have to check the result before you tell the server or show a success.
//
//     Transaction purchase;
//     PlayerDAO<PlayerDiceEntity>::getInstance()->updateData(dice);
//     PlayerDAO<PlayerItemEntity>::getInstance()->updateData(item);
//     return purchase.commit() == 0;
class Transaction {
public:
    explicit Transaction(const std::source_location& operation = std::source_location::current());  // for the log
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    // commit() returns 0, the SQLite code of the first failure, or db::heldBack if the changes are only stored at the
    // end of a turn (Saving.h). `stored` is called when the changes are on the disk. Only then, a server or the app
    // store may be told of a change.
    int commit(std::function<void()> stored = {});
    bool hasChanges() const;

private:
    db::Connection _connection;
    bool _isCommitted = false;
};
