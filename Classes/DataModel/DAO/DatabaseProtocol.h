#pragma once
#include <string>
#include <vector>

using Texts = std::vector<std::string>;

// The steps by which a table is imported from a master-data archive, in the order in which they are called. `structure`
// has two rows, the column names and their SQL types; a data row has one text for each column. A result of 0 is
// success.
class DatabaseProtocol {
public:
    virtual void initParam(const std::string& table, const std::vector<Texts>& structure) = 0;  // sets name and columns
    virtual int dropTable() = 0;                                                                // if it exists
    virtual int createTable() = 0;                                    // with the columns that initParam() has set
    virtual int insertParseData(const std::vector<Texts>& rows) = 0;  // adds all rows, or none if one fails

protected:
    ~DatabaseProtocol() = default;
};
