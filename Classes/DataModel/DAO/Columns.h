#pragma once
// A table is declared once, as the struct of its row:
//
//     struct PlayerDiceEntity {
//         TABLE("player_dice")
//         COLUMN(int, id)
//         COLUMN(int, gold_dice_count)
//         COLUMN(int, silver_dice_count)
//     };
//
// This gives the table's schema, and how rows are read and written. An enum is stored as its number. COLUMNS_OF(Base)
// includes the columns that a base struct declares.
//
// The SQL types of master tables come with their data. Player tables are created from this declaration, so it may also
// name an SQL type that the field does not imply, or a default other than 0:
//
//     COLUMN(int, room_id, Text)
//     COLUMN(int, dest_id, "13")
//     COLUMN(std::int64_t, created_at, Now)
//
// Such a default is only SQL's: in a row that the code creates, the field still starts with 0. For new columns, use
// COLUMN_FROM(int, home_id, -1), which also sets the field's first value.
//
// The next start adds a column that a stored table lacks. So new ones may go anywhere in the struct, but none may be
// renamed.
#include <cstdint>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

struct sqlite3_stmt;

namespace db {

enum class FieldType { PrimaryKey, AutoIncrement, Integer, Real, Text };

// A default for COLUMN(): the time at which the table is created. Column::definition() replaces the null pointer by it.
[[maybe_unused]] inline constexpr const char* Now = nullptr;

// For a column that is still in the players' files, but no longer used.
struct Unused {};

struct Column {
    enum class CppType { Unused, Flag, Int32, Int64, Float, Double, Text };

    const char* name;
    FieldType type;           // in SQL
    const char* defaultText;  // as SQL
    CppType cppType;
    std::ptrdiff_t offset;  // in bytes, from the start of the row

    void read(void* row, sqlite3_stmt* result, int index) const;
    void bind(const void* row, sqlite3_stmt* statement, int parameter) const;
    std::string definition() const;  // for CREATE TABLE
};

struct Definition {
    std::optional<FieldType> type;
    const char* defaultText = "0";

    Definition() = default;
    Definition(FieldType type, const char* defaultText = "0") : type(type), defaultText(defaultText) {}
    Definition(const char* defaultText) : defaultText(defaultText) {}
};

// A table's columns, with their offsets from a sample row.
class Columns {
public:
    explicit Columns(const void* row) : _row(static_cast<const char*>(row)) {}

    template <class F> void add(const char* name, const F& field, const Definition& more) {
        using enum Column::CppType;
        constexpr Column::CppType cppType = std::is_same_v<F, std::string>      ? Text
                                            : std::is_same_v<F, bool>           ? Flag
                                            : std::is_same_v<F, float>          ? Float
                                            : std::is_same_v<F, double>         ? Double
                                            : std::is_same_v<F, db::Unused>     ? Unused
                                            : sizeof(F) == sizeof(std::int32_t) ? Int32
                                                                                : Int64;
        add(name, cppType, reinterpret_cast<const char*>(&field) - _row, more);
    }

    std::vector<Column> all;

private:
    void add(const char* name, Column::CppType cppType, std::ptrdiff_t offset, const Definition& more);

    const char* _row;
};

// The first row of a new player's table, as SQL lists of columns and values.
struct FirstRow {
    const char *columns, *values;
};

// Each COLUMN declares an overload of addColumns() for the Line<N> of its source line. As a Line converts to every
// lower one, a call chooses the nearest overload, which first calls the one above it. So the columns keep their order.
template <int N> struct Line : Line<N - 1> {};
template <> struct Line<0> {};
// A COLUMN below this line of its file does not compile.
inline constexpr int maxLineNumber = 200;

template <class Row> std::vector<Column> columnsOf(const Row& row = {}) {
    Columns columns(&row);
    row.addColumns(Line<maxLineNumber>(), columns);
    return columns.all;
}

}  // namespace db

#define TABLE(name)                                                                                                    \
    static constexpr const char* tableName = name;                                                                     \
    NO_TABLE
#define NO_TABLE                                                                                                       \
    void addColumns(db::Line<0>, db::Columns&) const {}
#define COLUMN(type, name, ...) COLUMN_WITH(type, name, {}, __VA_ARGS__)
#define COLUMN_FROM(type, name, start) COLUMN_WITH(type, name, {start}, #start)
#define COLUMN_WITH(type, name, initial, ...)                                                                          \
    type name initial;                                                                                                 \
    static_assert(__LINE__ < db::maxLineNumber, "This file is too long: raise db::maxLineNumber");                     \
    void addColumns(db::Line<__LINE__>, db::Columns& columns) const {                                                  \
        using enum db::FieldType; /* for the arguments */                                                              \
        using db::Now;                                                                                                 \
        addColumns(db::Line<__LINE__ - 1>(), columns); /* adds the columns declared above: see Line */                 \
        columns.add(#name, name, {__VA_ARGS__});                                                                       \
    }
#define COLUMNS_OF(Base)                                                                                               \
    void addColumns(db::Line<__LINE__>, db::Columns& columns) const {                                                  \
        addColumns(db::Line<__LINE__ - 1>(), columns); /* adds the columns declared above: see Line */                 \
        Base::addColumns(db::Line<db::maxLineNumber>(), columns);                                                      \
    }
