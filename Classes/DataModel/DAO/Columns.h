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
// The game derives the table's schema, and how rows are read and written, from this declaration. A field of an enum
// type is stored as its number. COLUMNS_OF(Base) includes the columns that a base struct declares.
//
// The SQL types of master tables come from the archive with their data. Player tables are created from the declaration.
// So their COLUMNs may also name an SQL type, where the field does not imply it, or a default other than 0:
//
//     COLUMN(int, room_id, Text)
//     COLUMN(int, dest_id, "13")
//     COLUMN(std::int64_t, created_at, Now)
//
// Such a default is only that of SQL: in a row that the code creates, the field still starts with 0. For new columns,
// use COLUMN_FROM(int, home_id, -1), which also sets the value with which the field starts.
//
// When a stored table lacks a column, the next start adds it. So a new column may go anywhere in the struct, but a
// column must never be renamed.
#include <cstdint>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

struct sqlite3_stmt;

namespace db {

enum class FieldType { PrimaryKey, AutoIncrement, Integer, Real, Text };

// For COLUMN(): the default is the time at which the table is created.
[[maybe_unused]] inline constexpr const char* Now = nullptr;

// The type of a field whose column is still in the players' files, but is not used any more.
struct Unused {};

struct Column {
    enum class CppType { Unused, Flag, Int32, Int64, Float, Double, Text };

    const char* name;
    FieldType type;           // in SQL
    const char* defaultText;  // as SQL
    CppType cppType;
    std::ptrdiff_t offset;  // in bytes, from the start of the row

    void read(void* row, sqlite3_stmt* result, int index) const;               // from a query's result to the row
    void bind(const void* row, sqlite3_stmt* statement, int parameter) const;  // from the row to an SQL parameter
    std::string definition() const;                                            // for CREATE TABLE
};

// The optional arguments of COLUMN.
struct Definition {
    std::optional<FieldType> type;
    const char* defaultText = "0";

    Definition() = default;
    Definition(FieldType type, const char* defaultText = "0") : type(type), defaultText(defaultText) {}
    Definition(const char* defaultText) : defaultText(defaultText) {}
};

// Collects the Columns of a table from a sample row, which gives each field's offset.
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

// The row that a new player gets in an empty table: column names and their values, as SQL lists.
struct FirstRow {
    const char *columns, *values;
};

// Each COLUMN declares an overload of addColumns() for Line<N>, where N is the number of its source line. Line<N> can
// be converted to every lower Line, and a call chooses the nearest one that has an overload. For example, with COLUMNs
// in lines 12 and 15, a call with Line<200> chooses the overload of line 15, which first calls that of line 12. So all
// columns are added in their order.
template <int N> struct Line : Line<N - 1> {};
template <> struct Line<0> {};
// columnsOf() finds only COLUMNs above this line of their file; a COLUMN below it does not compile.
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
