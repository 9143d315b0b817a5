#pragma once
#include "DataModel/DAO/Connection.h"
#include <functional>

// Stores related changes atomically: a battle won and its rewards, a payment and its goods. While a Transaction lives,
// every write that its thread makes through the tables is part of it. commit() stores all of them, or none when one
// failed; without a commit nothing is stored, and the log tells so. A nested Transaction is part of the outer one.
// Other threads wait for it, so keep it short. A failure ends all saving (Saving.h), so only a caller that goes on to
// tell the server or to show a success has to check the result.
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

    // 0, or the SQLite code of what failed; db::heldBack while saving is held back (Saving.h). Whoever has to tell a
    // server or the store does it in `stored`, which is called as soon as the changes are stored for good: those of a
    // nested Transaction with the outer one.
    int commit(std::function<void()> stored = {});
    bool hasChanges() const;  // whether any row differs from the file so far

private:
    db::Connection _connection;
    bool _isOuter;
    bool _isCommitted = false;
};
