#pragma once
#include <string>
#include <vector>

using Texts = std::vector<std::string>;

// The steps, in this order, that import a table from a master-data archive. `structure` has two rows, column names and
// SQL types; a data row has a text for each column. 0: success.
class DatabaseProtocol {
public:
    virtual void initParam(const std::string& table, const std::vector<Texts>& structure) = 0;
    virtual int dropTable() = 0;                                      // if it exists
    virtual int createTable() = 0;                                    // with the columns of initParam()
    virtual int insertParseData(const std::vector<Texts>& rows) = 0;  // all rows, or none

protected:
    ~DatabaseProtocol() = default;
};
