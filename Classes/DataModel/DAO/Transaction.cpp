#include "DataModel/DAO/Transaction.h"
#include <sqlite3.h>

Transaction::Transaction(const std::source_location& operation) : _connection(operation) { _connection.begin(); }

Transaction::~Transaction() {
    if (!_isCommitted) _connection.cancel();
}

int Transaction::commit(std::function<void()> stored) {
    _isCommitted = true;
    if (stored) _connection.whenStored(std::move(stored));
    return _connection.commit();
}

bool Transaction::hasChanges() const {
    sqlite3* save = _connection.handle();
    return save && sqlite3_total_changes(save) > 0;
}
