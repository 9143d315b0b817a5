"""Makes the archives of master data that the game downloads. The rows of a table NAME are in content/tables/TOPIC/NAME.txt.
"""
import difflib
import functools
import io
import json
import re
import zipfile
import zlib

from . import gachas, goods, needs, schedules
from .columns import Figure, Required, When, columns, flag, number, parts, timeless
from .problem import Problem
from .schema import Schema
from .wholes import whole


class Row(dict):
    """A row as written in its file: the texts by column, and the line of each for error messages."""

    def __init__(self, line=0):
        self.line, self.lines = line, {}

    def put(self, column, text, line):
        self[column], self.lines[column], self.line = text.replace("\\n", "\n"), line, self.line or line

    def copy_with(self, column, text, line):
        copy = Row(self.line)
        copy.update(self)
        copy.lines.update(self.lines)
        copy.put(column, text, line)
        return copy


def read(file, text, problems, known=()):
    """Yields the rows of a table file. Blank lines separate its blocks. A block can begin with lines such as "level: 3",
    which set a column for all its rows. Then come the names of the other columns, separated by "|", and a line for each row;
    without these, the block is a single row. "for level in 3 5 8" or "for level in 13..60 by 12" repeats the whole block for
    each value. `known` has the columns that the game reads."""
    common, columns, block, loop = Row(), None, [], None
    for number, line in enumerate([*text.splitlines(), ""], 1):
        cells = [cell.strip() for cell in line.split("|")]
        setting, repeat = re.match(r"\s*(\w+)\s*:(.*)$", line), re.match(r"for (\w+) in (.+)$", line)
        names = [(setting or repeat)[1]] if setting or repeat else cells
        torn = r"; columns are parted by '|', and a text goes on in the same line, after a \n" if names == [line.strip()] else ""
        if line.startswith("#"):
            continue
        if not line.strip():
            if columns and not block:
                problems.append(Problem(file, number - 1, "no rows follow these names of columns"))
            yield from _repeated([common] if common and columns is None else block, loop)
            common, columns, block, loop = Row(), None, [], None
        elif columns is None:
            if unknown := [name for name in names if known and name not in known]:
                hint = _similar(unknown[0], known) or torn or "; does a blank line part this row from those above?"
                problems.append(Problem(file, number, f"{', '.join(unknown)}: the game reads no such column here{hint}"))
                columns = []
            elif twice := [name for name in names if name in common]:
                problems.append(Problem(file, number, f"{twice[0]}: is there twice; is a blank line missing above?"))
                columns = []
            elif setting:
                common.put(setting[1], setting[2].strip(), number)
            elif repeat:
                loop = repeat[1], _listed(repeat[2].strip()), number
            else:
                columns = names
        elif columns and (setting or repeat) and names[0] in known:
            problems.append(Problem(file, number, f"{names[0]}: begins another row; is a blank line missing above?"))
            columns = []
        elif columns:  # without names, after a mistake in them, the block's rows are skipped
            if cells == columns:
                problems.append(Problem(file, number, "names the columns again"))
            if len(cells) != len(columns):
                problems.append(Problem(file, number, f"has {len(cells)} columns, and the line above them names {len(columns)}{torn}"))
            row = Row(number)
            for column, cell in [*common.items(), *zip(columns, cells)]:
                row.put(column, cell, common.lines.get(column, number))
            block.append(row)


def _listed(values):
    span = re.fullmatch(r"(\d+)\.\.(\d+) by ([1-9]\d*)", values)
    return map(str, range(int(span[1]), int(span[2]) + 1, int(span[3]))) if span else values.split()


def _repeated(block, loop):
    if not loop:
        return block
    column, values, line = loop
    return [row.copy_with(column, value, line) for value in values for row in block]


class Tables:
    """Checks the rows of all tables, and replaces the names of other rows by their ids."""

    def __init__(self, content, schema, made, problems):
        self.schema, self.made, self.problems = schema, made, problems
        self.goods, self.words = goods.Goods(content.parent / "Classes", problems), needs.words(content.parent / "Classes")
        self.files, self.rows = {}, {table: {} for table in schema.tables}
        for path in sorted((content / "tables").rglob("*.txt")):
            if path.stem in self.rows:
                self.files[path.stem] = path
                self._number(path.stem, read(path, path.read_text(), problems, self._read(path.stem)))
            else:
                problems.append(Problem(path, 0, "is not the name of a table" + _similar(path.stem, self.rows)))
        # In stories, the numbers 1 to 6 are the characters of the party, and all other speakers follow.
        self.rows["speaker"] = self.rows.get("chara", {}) | {id + 6: row for id, row in self.rows.get("npc", {}).items()}
        self.rows["event_with_gacha"] = {id: row for id, row in self.rows.get("event_base", {}).items() if row.get("gacha_id")}
        self.rows["offer_for_newcomers"] = {id: row for table in ("furniture", "bg", "poster")
                                            for id, row in self.rows.get(table, {}).items() if _is_for_newcomers(row)}
        self.named = {table: {} for table in self.rows}
        for table, rows in self.rows.items():
            for id, row in rows.items():
                self.named[table].setdefault(row.get("name", row.get("title")), []).append(id)
        self.named["speaker"]["-1"] = [-1]  # nobody
        self._let_receipts_follow()

    def _read(self, table):
        """The table's columns that the game reads."""
        read = self.schema.tables[table].keys() & self.words
        return {column for column in read if table not in timeless or not column.startswith(("unlock_", "android_"))}

    def _number(self, table, rows):
        """A row without an id gets that of the row above plus 1."""
        last = 0
        for row in rows:
            try:
                last = int(row.get("id", last + 1))
            except ValueError:
                self._complain(table, row, "id", "is no number")
            if last in self.rows[table]:
                self._complain(table, row, "id", f"{last} is there twice")
            row["id"] = str(last)
            self.rows[table][last] = row

    def _let_receipts_follow(self):
        """An event's tickets can be received while it is closed: on the other days of the week, or after the last day. The
        prizes need a version of the app that has the event."""
        for id, receipt in self.rows.get("receipt_info", {}).items():
            event = self.rows["event_base"].get(id, {})
            receipt["android_ver"] = receipt.get("android_ver") or event.get("android_ver", "")
            days = event.get("unlock_dow")
            if days:
                before, last, after = "日月火水木金土".partition(days[-1])
                receipt["unlock_dow"] = ",".join(day for day in after + before if day not in days)
            begin, time = ("s", "") if days else ("e", "23:59:59")
            date = event.get(f"unlock_{begin}_date")
            if date and "*" not in date and not receipt.get("unlock_s_date"):
                receipt |= {"unlock_s_date": date, "unlock_s_time": event.get(f"unlock_{begin}_time") or time}

    @functools.cache
    def values(self, table):
        """The rows as the game gets them, each with its values by column."""
        rows = [row for _, row in sorted(self.rows[table].items())]
        values = [{column: self._value(table, row, column, sql) for column, sql in self.schema.tables[table].items()} for row in rows]
        for row, value in zip(rows, values):
            for column in value:
                if lack := self.goods.lack(table, column, value[column], self.rows):
                    self._complain(table, row, column, lack)
        schedules.keep_to_events(table, values, self.values)
        for row, column, message in whole(table, rows, values, self._read(table)):
            self._complain(table, row, column, message)
        for place in parts.get(table, ()):
            other, _, column = place.partition(".")
            named = {part.get(column) for part in self.rows[other].values()}
            for row in rows:
                if named.isdisjoint((row["id"], row.get("name", row.get("title")))):
                    self._complain(table, row, "id", f"no row of {other} belongs to this one")
        return values

    def _value(self, table, row, column, sql):
        text, kind = row.get(column, ""), self._kind(table, row, column, sql)
        if isinstance(kind, str):
            text = ",".join(self._one(table, row, column, kind, part) for part in text.split(","))
        elif text not in ("", "0") and (lack := kind(text)):
            self._complain(table, row, column, f"'{''.join(text.splitlines()[:1])}' {lack}")
            return "" if sql.startswith("TEXT") else 0
        if sql.startswith("TEXT"):
            return text
        try:
            return (float if sql.startswith("REAL") else int)(text or 0)
        except ValueError:
            self._complain(table, row, column, f"'{text}' is no whole number")
            return 0

    def _kind(self, table, row, column, sql):
        """As columns.py explains it."""
        kind = columns.get(f"{table}.{column}", columns.get(column))
        if isinstance(kind, When):
            kind = kind.kinds.get(row.get(kind.column) or "0")
        if isinstance(kind, Required):
            if not row.get(column) or (row[column] == "0" and isinstance(kind.kind, str)):  # there is no row 0
                self._complain(table, row, column, kind.lack)
            kind = kind.kind
        if isinstance(kind, Figure):
            who = int(self._one(table, row, kind.chara, "speaker", row.get(kind.chara) or "0"))
            kind = f"csb/real_{who:02}_{{:03}}.csb" if who <= 6 else f"csb/npc_{who - 6:02}_{{:03}}.csb"
            kind = kind if who > 0 else None
        return kind or (self._words if sql.startswith("TEXT") else flag if column in self.schema.flags else number)

    def _words(self, text):
        """Complains about a word in braces that the game would not replace."""
        if unknown := [word for word in re.findall(r"\{\w*\}?|\w*\}|％[ds]", text) if word not in self.words]:
            return f"has {unknown[0]}, for which the game fills in nothing" + _similar(unknown[0], filter("{".__le__, self.words))

    def _one(self, table, row, column, target, part):
        if part in ("", "0"):
            return part
        if "{" in target:
            file = target.format(int(part) if part.isdigit() else part)
            if file not in self.made:
                self._complain(table, row, column, f"there is no {file}")
            return part
        target, _, column_there = target.partition(".")
        if column_there:
            if part not in {there.get(column_there) for there in self.rows[target].values()}:
                self._complain(table, row, column, f"there is no {target} with the {column_there} {part}")
            return part
        if part.isdigit() and int(part) in self.rows[target]:
            if "id" not in self.rows[target][int(part)].lines:
                self._complain(table, row, column, f"{target} {part} writes no id, so a new row above would take its place")
            return part
        found = self.named[target].get(part, [])
        if len(found) != 1:
            self._complain(table, row, column, f"'{part}' may be {target} {' or '.join(map(str, found))}" if found else
                           f"there is no {target} '{part}'" + _similar(part, filter(None, self.named[target])))
        return str(found[0]) if found else "0"

    def check_gachas(self):
        for check in gachas.unkept, gachas.underpriced, gachas.unnamed, gachas.undated:
            for table, id, column, message in check(self.values):
                self._complain(table, self.rows[table][id], column, message)

    def _complain(self, table, row, column, message):
        self.problems.append(Problem(self.files[table], row.lines.get(column, row.line), f"{column}: {message}"))


def _is_for_newcomers(thing):
    """Whether every new player can buy this furniture for tickets: the tutorial goes on only after such a purchase."""
    filled = {column for column, text in thing.items() if text not in ("", "0")} - {"unlock_hint"}
    return thing.get("type") == "1" and "ticket" in filled and not any(column.startswith(("unlock_", "is_invalid")) for column in filled)


def _similar(word, words):
    found = difflib.get_close_matches(word, words, 1)
    return f"; do you mean '{found[0]}'?" if found else ""


def archives(content, made, problems):
    """By file name; none if a table has errors. `made`: the names of all files that are part of the app."""
    if not (content / "tables").exists():
        return {}
    schema = Schema(content.parent / "Classes")
    tables = Tables(content, schema, made, problems)
    if problems:  # rows that refer to unreadable ones would get misleading messages
        return {}
    texts = {archive: _json({table: _table(tables, table) for table in names})
             for archive, names in schema.archives.items() if archive != "version"}
    if not problems and "gacha_base" in schema.tables:
        tables.check_gachas()
    # A new version makes the game download the archive again.
    versions = {f"{archive}_version": str(zlib.crc32(text) >> 1 or 1) for archive, text in texts.items()}
    for row in tables.rows.get("version_info", {}).values():
        row.update(versions)
    texts["version"] = _json({"version_info": _table(tables, "version_info")})
    key = int(re.search(r"(?m)^master_scramble_byte = (\d+)", (content / "files/settings.txt").read_text())[1])
    return {} if problems else {f"{name}.json.encrypted.zip": pack(name, text, key) for name, text in texts.items()}


def _table(tables, name):
    """In the form of the archives: the names of the columns, their types, and then the rows."""
    columns = tables.schema.tables[name]
    cells = lambda values: {f"key_{i}": value for i, value in enumerate(values)}
    return [{"num": len(columns), **cells(columns)}, {"num": len(columns), **cells(columns.values())},
            *(cells(row.values()) for row in tables.values(name))]


def _json(tables):
    return json.dumps({"gameMaster": tables}, ensure_ascii=False).encode()


def pack(name, text, key):
    packed = io.BytesIO()
    with zipfile.ZipFile(packed, "w", zipfile.ZIP_DEFLATED) as archive:
        archive.writestr(zipfile.ZipInfo(f"{name}.json"), text.translate(bytes(byte ^ key for byte in range(256))),
                         zipfile.ZIP_DEFLATED)
    return packed.getvalue()
