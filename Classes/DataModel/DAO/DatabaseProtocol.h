#pragma once
#include <string>
#include <vector>

using Texts = std::vector<std::string>;

// What the import of a master-data archive asks of each table, in this order. The structure is two rows, the columns'
// names and their SQL types; a data row has one text for each column. 0 is success.
class DatabaseProtocol {
public:
    virtual void initParam(const std::string& table, const std::vector<Texts>& structure) = 0;
    virtual int dropTable() = 0;
    virtual int createTable() = 0;
    virtual int insertParseData(const std::vector<Texts>& rows) = 0;

protected:
    ~DatabaseProtocol() = default;
};
