#pragma once
#include "DataModel/DAO/DatabaseProtocol.h"

struct sqlite3_stmt;

namespace db {

class Connection;

// A prepared SQL statement, with a value for each "?". Its functions return SQLite's result codes.
class Statement {
public:
    Statement(const Connection& connection, const std::string& sql, const Texts& values = {});
    ~Statement();
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;

    int result() const { return _result; }  // of preparing the statement
    int step();                             // up to the next row of the result
    int run();                              // the whole statement, and resets it; 0: success
    sqlite3_stmt* handle() const { return _handle; }

private:
    sqlite3_stmt* _handle = nullptr;
    int _result;
};

}  // namespace db
