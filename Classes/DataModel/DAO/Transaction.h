#pragma once
#include "DataModel/DAO/Connection.h"
#include <functional>

// Stores changes that belong together, such as a payment and its goods: all of them or none. Until commit(), every
// write of the thread belongs to it. Without a commit(), nothing is stored, and the log has a warning. A Transaction
// within another one becomes part of it. Other threads wait meanwhile, so keep it short. A failure ends all saving
// (Saving.h), so only check the result before you tell the server or show a success.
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

    // Returns 0, the SQLite code of the first failure, or db::heldBack if the changes are only stored at the end of a
    // turn (Saving.h). A server or the app store may only be told from `stored`, when the changes are on the disk.
    int commit(std::function<void()> stored = {});
    bool hasChanges() const;

private:
    db::Connection _connection;
    bool _isCommitted = false;
};
