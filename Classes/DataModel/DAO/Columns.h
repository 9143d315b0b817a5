#pragma once
// A table is declared once, by the row that its columns fill:
//
//     struct PlayerDiceEntity {
//         TABLE("player_dice")
//         COLUMN(int, id)
//         COLUMN(int, gold_dice_count)
//         COLUMN(int, silver_dice_count)
//     };
//
// Schema, reading, inserts and updates follow from that. COLUMNS_OF(Base) takes in the columns that a base declares.
// Master tables get their SQL types from the archive that brings them. Player tables are made from the declaration, so
// a column may go on with its SQL type, where it does not follow from the field, and with its default, where that is
// not 0: COLUMN(int, room_id, Text), COLUMN(int, dest_id, "13"), COLUMN(long, created_at, Now). A stored table gains
// the columns that it lacks, by name; so a new one may stand anywhere, but none is renamed.
#include <cstdint>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

struct sqlite3_stmt;

namespace db {

enum class FieldType { PrimaryKey, AutoIncrement, Integer, Real, Text };

namespace words {  // of a declaration
using enum FieldType;
inline constexpr const char* Now = nullptr;  // as a default: the time at which the table is made
}  // namespace words

// The field of a column that stays in the stored tables although nothing reads or writes it any more.
struct Unused {};

struct Column {
    enum class Field { Unused, Flag, Int32, Int64, Float, Double, Text };

    const char* name;
    FieldType type;
    const char* defaultText;
    Field field;
    std::ptrdiff_t offset;  // of the field in its row

    void read(void* row, sqlite3_stmt* from, int index) const;
    void bind(const void* row, sqlite3_stmt* to, int index) const;
    std::string definition() const;  // what SQL creates it with
};

// What a declaration says of a column beyond its field.
struct Definition {
    std::optional<FieldType> type;
    const char* defaultText = "0";

    Definition() = default;
    Definition(FieldType type, const char* defaultText = "0") : type(type), defaultText(defaultText) {}
    Definition(const char* defaultText) : defaultText(defaultText) {}
};

// Gathers the columns of a table from a row of it.
class Columns {
public:
    explicit Columns(const void* row) : _row(static_cast<const char*>(row)) {}

    template <class F> void add(const char* name, const F& field, const Definition& more) {
        using enum Column::Field;
        constexpr Column::Field kind = std::is_same_v<F, std::string>      ? Text
                                       : std::is_same_v<F, bool>           ? Flag
                                       : std::is_same_v<F, float>          ? Float
                                       : std::is_same_v<F, double>         ? Double
                                       : std::is_same_v<F, db::Unused>     ? Unused
                                       : sizeof(F) == sizeof(std::int32_t) ? Int32
                                                                           : Int64;
        add(name, kind, reinterpret_cast<const char*>(&field) - _row, more);
    }

    std::vector<Column> all;

private:
    void add(const char* name, Column::Field field, std::ptrdiff_t offset, const Definition& more);

    const char* _row;
};

// The row that a table of the player's gets when it is found empty: some of its columns, and their values.
struct FirstRow {
    const char *columns, *values;
};

// How the columns find each other: a line converts to every line above it, so that a call with any line picks the
// nearest column at or above. Each column adds those above itself first.
template <int N> struct Line : Line<N - 1> {};
template <> struct Line<0> {};
inline constexpr int lastLine = 200;

template <class Row> std::vector<Column> columnsOf(const Row& row = {}) {
    Columns columns(&row);
    row.addColumns(Line<lastLine>(), columns);
    return columns.all;
}

}  // namespace db

#define TABLE(name)                                                                                                    \
    static constexpr const char* tableName = name;                                                                     \
    NO_TABLE
#define NO_TABLE                                                                                                       \
    void addColumns(db::Line<0>, db::Columns&) const {}
#define COLUMN(type, name, ...)                                                                                        \
    type name{};                                                                                                       \
    static_assert(__LINE__ < db::lastLine);                                                                            \
    void addColumns(db::Line<__LINE__>, db::Columns& columns) const {                                                  \
        using namespace db::words;                                                                                     \
        addColumns(db::Line<__LINE__ - 1>(), columns);                                                                 \
        columns.add(#name, name, {__VA_ARGS__});                                                                       \
    }
#define COLUMNS_OF(Base)                                                                                               \
    void addColumns(db::Line<__LINE__>, db::Columns& columns) const {                                                  \
        addColumns(db::Line<__LINE__ - 1>(), columns);                                                                 \
        Base::addColumns(db::Line<db::lastLine>(), columns);                                                           \
    }
