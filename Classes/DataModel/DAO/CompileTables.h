#pragma once
// Instantiates the DAO templates for some tables, once for the whole game, and defines a function that lists the
// tables:
//
//     MASTER_TABLES(squareTables, DiceSquareEntity, LuckySquareEntity)
#include "DataModel/DAO/PlayerDAO.inl"
#include "DataModel/DAO/SqliteDAOTmpl.inl"

template <template <class> class DAO, class... Rows> std::vector<db::Table*> instances() {
    return {DAO<Rows>::getInstance()...};
}

#define MASTER_TABLES(list, ...)                                                                                       \
    FOR_EACH(COMPILE_MASTER, __VA_ARGS__)                                                                              \
    std::vector<db::Table*> list() { return instances<SqliteDAOTmpl, __VA_ARGS__>(); }
#define COMPILE_MASTER(Row) template class SqliteDAOTmpl<Row>;

#define PLAYER_TABLES(list, ...)                                                                                       \
    FOR_EACH(COMPILE_PLAYER, __VA_ARGS__)                                                                              \
    std::vector<db::Table*> list() { return instances<PlayerDAO, __VA_ARGS__>(); }
#define COMPILE_PLAYER(Row) COMPILE_MASTER(Row) template class PlayerDAO<Row>;

// A macro cannot call itself, but it can leave a call for the preprocessor's next scan. REPEAT forces 64 scans.
#define FOR_EACH(macro, ...) REPEAT(EACH(macro, __VA_ARGS__))
#define EACH(macro, first, ...) macro(first) __VA_OPT__(EACH_LATER PARENTHESES(macro, __VA_ARGS__))
#define EACH_LATER() EACH
#define PARENTHESES ()
#define REPEAT(...) REPEAT16(REPEAT16(REPEAT16(REPEAT16(__VA_ARGS__))))
#define REPEAT16(...) REPEAT4(REPEAT4(REPEAT4(REPEAT4(__VA_ARGS__))))
#define REPEAT4(...) READ(READ(READ(READ(__VA_ARGS__))))
#define READ(...) __VA_ARGS__
