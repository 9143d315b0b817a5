#include "DataModel/DAO/Statement.h"
#include "DataModel/DAO/Connection.h"
#include <sqlite3.h>

namespace db {

Statement::Statement(const Connection& connection, const std::string& sql, const Texts& values)
    : _result(connection.result()) {
    if (!connection.handle()) return;
    _result = sqlite3_prepare_v2(connection.handle(), sql.c_str(), -1, &_handle, nullptr);
    int parameter = 1;  // SQLite counts from 1
    for (const std::string& value : values) {
        sqlite3_bind_text(_handle, parameter, value.data(), static_cast<int>(value.size()), SQLITE_TRANSIENT);
        ++parameter;
    }
}

Statement::~Statement() { sqlite3_finalize(_handle); }

int Statement::step() { return _result == SQLITE_OK ? sqlite3_step(_handle) : _result; }

int Statement::run() {
    int code = step();
    while (code == SQLITE_ROW) code = step();
    sqlite3_reset(_handle);
    return code == SQLITE_DONE ? SQLITE_OK : code;
}

}  // namespace db
