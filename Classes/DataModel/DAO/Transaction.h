#pragma once
#include "DataModel/DAO/Connection.h"

// Stores together what belongs together: a battle won and its rewards, a payment and its goods. While a Transaction
// lives, everything that its thread writes through the tables is part of it. commit() stores all of that, or nothing
// when one of the writes failed; without a commit nothing is stored. One inside another is part of the outer one. Other
// threads wait for it: it should be short. A failure ends all saving (Saving.h), so only who goes on to tell the server
// or to show a success has to look at the result.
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

    int commit();  // 0, or the SQLite code of what failed

private:
    db::Connection _connection;
    bool _isOuter;
    bool _isCommitted = false;
};
