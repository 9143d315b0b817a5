#include "DataModel/DAO/Transaction.h"

// Takes the write lock at once: SQLite does not wait for it in a transaction that has already read.
Transaction::Transaction(const std::source_location& operation)
    : _connection(operation), _isOuter(_connection.share()) {
    if (_isOuter) _connection.run("BEGIN IMMEDIATE");
}

Transaction::~Transaction() {
    if (!_isCommitted) _connection.cancel();
    if (_isOuter) _connection.unshare();
}

int Transaction::commit() {
    _isCommitted = true;
    return _isOuter ? _connection.run("COMMIT") : _connection.result();
}
