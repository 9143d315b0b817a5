#include "DataModel/DAO/Columns.h"
#include "Utils/TimeUtil.h"
#include <cstdio>
#include <cstring>
#include <sqlite3.h>

namespace db {

void Columns::add(const char* name, Column::Field field, std::ptrdiff_t offset, const Definition& more) {
    using enum Column::Field;
    const FieldType type = !std::strcmp(name, "id")            ? FieldType::PrimaryKey
                           : field == Text                     ? FieldType::Text
                           : field == Float || field == Double ? FieldType::Real
                                                               : FieldType::Integer;
    all.push_back({name, more.type.value_or(type), more.defaultText, field, offset});
}

std::string Column::definition() const {
    const std::string value = defaultText ? defaultText : std::to_string(PWUtils::TimeUtil::getNow());
    switch (type) {
    case FieldType::PrimaryKey: return "INTEGER PRIMARY KEY NOT NULL";
    case FieldType::AutoIncrement: return "INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL DEFAULT 1";
    case FieldType::Integer: return "INTEGER NOT NULL DEFAULT " + value;
    case FieldType::Real: return "REAL NOT NULL DEFAULT " + value;
    case FieldType::Text: return "TEXT NOT NULL DEFAULT " + value;
    }
    return "";
}

template <class F> static void set(void* field, F value) { std::memcpy(field, &value, sizeof value); }

template <class F> static F get(const void* field) {
    F value;
    std::memcpy(&value, field, sizeof value);
    return value;
}

// SQLite converts text to a number leniently: it skips blanks, ignores what follows the number, and otherwise gives 0.
void Column::read(void* row, sqlite3_stmt* from, int index) const {
    void* at = static_cast<char*>(row) + offset;
    switch (field) {
    case Field::Flag: return set(at, sqlite3_column_double(from, index) != 0);
    case Field::Int32: return set(at, static_cast<std::int32_t>(sqlite3_column_int64(from, index)));
    case Field::Int64: return set(at, sqlite3_column_int64(from, index));
    case Field::Float: return set(at, static_cast<float>(sqlite3_column_double(from, index)));
    case Field::Double: return set(at, sqlite3_column_double(from, index));
    case Field::Text:
        if (const unsigned char* text = sqlite3_column_text(from, index))
            static_cast<std::string*>(at)->assign(text, text + sqlite3_column_bytes(from, index));
        return;
    case Field::Unused: return;
    }
}

void Column::bind(const void* row, sqlite3_stmt* to, int index) const {
    const void* at = static_cast<const char*>(row) + offset;
    switch (field) {
    case Field::Flag: sqlite3_bind_int(to, index, get<bool>(at)); return;
    case Field::Int32: sqlite3_bind_int(to, index, get<std::int32_t>(at)); return;
    case Field::Int64: sqlite3_bind_int64(to, index, get<std::int64_t>(at)); return;
    case Field::Double: sqlite3_bind_double(to, index, get<double>(at)); return;
    case Field::Float: {  // as a short text: 0.8f, made a double, would be stored as 0.800000011920929
        char text[32];
        const int length = std::snprintf(text, sizeof text, "%g", get<float>(at));
        sqlite3_bind_text(to, index, text, length, SQLITE_TRANSIENT);
        return;
    }
    case Field::Text: {
        const auto* text = static_cast<const std::string*>(at);
        sqlite3_bind_text(to, index, text->data(), static_cast<int>(text->size()), SQLITE_STATIC);
        return;
    }
    case Field::Unused: return;
    }
}

}  // namespace db
