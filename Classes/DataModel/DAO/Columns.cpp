#include "DataModel/DAO/Columns.h"
#include "Utils/TimeUtil.h"
#include <cstdio>
#include <cstring>
#include <sqlite3.h>

namespace db {

// Called for each COLUMN() in a struct that declares a table.
void Columns::add(const char* name, Column::CppType cppType, std::ptrdiff_t offset, const Definition& more) {
    using enum Column::CppType;
    FieldType impliedType = FieldType::Integer;
    if (cppType == Text) impliedType = FieldType::Text;
    if (cppType == Float || cppType == Double) impliedType = FieldType::Real;
    if (name == std::string_view("id")) impliedType = FieldType::PrimaryKey;
    all.push_back({name, more.type.value_or(impliedType), more.defaultText, cppType, offset});
}

// The SQL type and the default value, such as "INTEGER NOT NULL DEFAULT 0".
std::string Column::definition() const {
    // The default `Now` stands for the time at which the table is created.
    const std::string value = defaultText == Now ? std::to_string(PWUtils::TimeUtil::getNow()) : defaultText;
    switch (type) {
    case FieldType::PrimaryKey: return "INTEGER PRIMARY KEY NOT NULL";
    case FieldType::AutoIncrement: return "INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL DEFAULT 1";
    case FieldType::Integer: return "INTEGER NOT NULL DEFAULT " + value;
    case FieldType::Real: return "REAL NOT NULL DEFAULT " + value;
    case FieldType::Text: return "TEXT NOT NULL DEFAULT " + value;
    }
    return "";
}

// Copies bytes, as the field may be an enum of the same size as F.
template <class F> static void set(void* field, F value) { std::memcpy(field, &value, sizeof value); }

template <class F> static F get(const void* field) {
    F value;
    std::memcpy(&value, field, sizeof value);
    return value;
}

// Copies this column's value from a query's result to its field in `row`, such as a PlayerDiceEntity.
void Column::read(void* row, sqlite3_stmt* result, int index) const {
    void* address = static_cast<char*>(row) + offset;
    // If the column has a text instead of a number, SQLite converts it: "12 km" to 12, and "km" to 0.
    switch (cppType) {
    // Read as an integer, 0.5 would be 0, and so false.
    case CppType::Flag: return set(address, sqlite3_column_double(result, index) != 0);
    case CppType::Int32: return set(address, static_cast<std::int32_t>(sqlite3_column_int64(result, index)));
    case CppType::Int64: return set(address, sqlite3_column_int64(result, index));
    case CppType::Float: return set(address, static_cast<float>(sqlite3_column_double(result, index)));
    case CppType::Double: return set(address, sqlite3_column_double(result, index));
    case CppType::Text:
        if (const unsigned char* text = sqlite3_column_text(result, index))
            static_cast<std::string*>(address)->assign(text, text + sqlite3_column_bytes(result, index));
        return;
    case CppType::Unused: return;
    }
}

// Copies this column's value from `row`, such as a PlayerDiceEntity, to a parameter of an SQL statement.
void Column::bind(const void* row, sqlite3_stmt* statement, int parameter) const {
    const void* address = static_cast<const char*>(row) + offset;
    switch (cppType) {
    case CppType::Flag: sqlite3_bind_int(statement, parameter, get<bool>(address)); return;
    case CppType::Int32: sqlite3_bind_int(statement, parameter, get<std::int32_t>(address)); return;
    case CppType::Int64: sqlite3_bind_int64(statement, parameter, get<std::int64_t>(address)); return;
    case CppType::Double: sqlite3_bind_double(statement, parameter, get<double>(address)); return;
    case CppType::Float: {
        // Stored as a text of at most six digits: as a double, 0.8f would be 0.800000011920929.
        char text[32];
        const int length = std::snprintf(text, sizeof text, "%g", get<float>(address));
        sqlite3_bind_text(statement, parameter, text, length, SQLITE_TRANSIENT);
        return;
    }
    case CppType::Text: {
        const auto* text = static_cast<const std::string*>(address);
        // SQLite does not copy the text (SQLITE_STATIC), as the row outlives the statement.
        sqlite3_bind_text(statement, parameter, text->data(), static_cast<int>(text->size()), SQLITE_STATIC);
        return;
    }
    case CppType::Unused: return;
    }
}

}  // namespace db
