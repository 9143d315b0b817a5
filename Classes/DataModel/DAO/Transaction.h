#pragma once
#include "DataModel/DAO/Connection.h"
#include <functional>

// Stores changes that belong together, such as a payment and its goods: all of them or none. While a Transaction
// exists, every write of its thread is part of it. commit() stores all of them, or none when one has failed. Without a
// commit(), nothing is stored, and the log has a warning. A nested Transaction is part of the outer one. Other threads
// wait for it, so keep it short. A failure ends all saving (Saving.h), so you only have to check the result before you
// tell the server or show a success.
//
//     Transaction purchase;
//     PlayerDAO<PlayerDiceEntity>::getInstance()->updateData(dice);
//     PlayerDAO<PlayerItemEntity>::getInstance()->updateData(item);
//     return purchase.commit() == 0;
class Transaction {
public:
    explicit Transaction(const std::source_location& operation = std::source_location::current());
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    // Stores all changes, or none. Returns 0, the SQLite code of the first failure, or db::heldBack while saving is
    // held back (Saving.h). `stored` is called when the changes are on the disk: for a nested Transaction, when the
    // outer one is. To tell a server or the app store of a change, do it there.
    int commit(std::function<void()> stored = {});
    bool hasChanges() const;  // whether any row has been changed so far

private:
    db::Connection _connection;
    bool _isOuter;
    bool _isCommitted = false;
};
