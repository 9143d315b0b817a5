#include "DataModel/DAO/Transaction.h"
#include "DataModel/DAO/Saving.h"

Transaction::Transaction(const std::source_location& operation)
    : _connection(operation), _isOuter(_connection.begin()) {}

Transaction::~Transaction() {
    if (!_isCommitted) _connection.cancel();
}

int Transaction::commit(std::function<void()> stored) {
    _isCommitted = true;
    const int code = _isOuter ? _connection.commit() : _connection.result();
    if (stored && code == 0) stored();
    if (stored && code == db::heldBack) db::whenStored(std::move(stored));
    return code;
}
