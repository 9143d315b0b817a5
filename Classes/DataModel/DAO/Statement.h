#pragma once
#include "DataModel/DAO/DatabaseProtocol.h"

struct sqlite3_stmt;

namespace db {

class Connection;

// One prepared statement, with a text for each "?". Results are SQLite's codes.
class Statement {
public:
    Statement(const Connection& connection, const std::string& sql, const Texts& values = {});
    ~Statement();
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;

    int result() const { return _result; }  // of its preparation
    int step();
    int run();  // to its end, after which it is ready to run again; 0 for success
    sqlite3_stmt* handle() const { return _handle; }

private:
    sqlite3_stmt* _handle = nullptr;
    int _result;
};

}  // namespace db
