"""Reads the columns of the game's master tables from the declarations of their rows in Classes/DataModel."""
import re

declared = re.compile(r'struct (\w+)|TABLE\("(\w+)"\)|COLUMN\((\S+), (\w+)|COLUMNS_OF\((\w+)\)')
sql_types = {"std::string": "TEXT NOT NULL", "float": "REAL NOT NULL", "double": "REAL NOT NULL"}


class Schema:
    """`tables`: the columns of each table with their SQL types; `archives`: the tables of each archive; `flags`: the names
    of all columns of the type bool."""

    def __init__(self, classes):
        self._names, self._parts, self.flags = {}, {}, set()
        for path in sorted((classes / "DataModel").rglob("*Entity.h")):
            self._read(path.read_text())
        self.tables = {name: dict(self._columns(row)) for row, name in self._names.items()}
        self.archives = {}
        for path in sorted((classes / "DataModel/DAO/tables").glob("*.cpp")):
            for archive, row in re.findall(r"MASTER_TABLE\((\w+), (\w+)\)", path.read_text()):
                snake = re.sub("(?<!^)[A-Z]", lambda capital: "_" + capital[0], archive).lower()
                self.archives.setdefault(snake, []).append(self._names[row])

    def _read(self, text):
        row = ""
        for struct, table, kind, column, part in declared.findall(text):
            if struct:
                row = struct
                self._parts[row] = []
            elif table:
                self._names[row] = table
            else:
                self.flags |= {column} if kind == "bool" else set()
                self._parts[row].append((part, None) if part else (column, sql_types.get(kind, "INTEGER NOT NULL")))

    def _columns(self, row):
        for name, sql in self._parts[row]:
            if sql:
                yield name, "INTEGER PRIMARY KEY NOT NULL" if name == "id" else sql
            else:
                yield from self._columns(name)
