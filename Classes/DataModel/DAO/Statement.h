#pragma once
#include "DataModel/DAO/DatabaseProtocol.h"

struct sqlite3_stmt;

namespace db {

class Connection;

// A prepared statement, with a value for each "?". Its functions return SQLite's codes.
class Statement {
public:
    Statement(const Connection& connection, const std::string& sql, const Texts& values = {});
    ~Statement();
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;

    int result() const { return _result; }  // of preparing the statement
    int step();
    int run();  // to the last row; 0: success
    sqlite3_stmt* handle() const { return _handle; }

private:
    sqlite3_stmt* _handle = nullptr;
    int _result;
};

}  // namespace db
