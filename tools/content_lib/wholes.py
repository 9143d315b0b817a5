"""Finds errors that no single value shows, by comparing the rows of a table and the columns of a row."""
import math
import re
import unicodedata

from .columns import answers, climbs, keys, needed, series, singles, spans, unique, windows


def whole(table, rows, values, columns):
    """Yields the row, the column and a message for each error. `values`: the rows as the game gets them; `columns`: those
    that it reads."""
    yield from _pieces(table, rows, columns)
    for row, value in zip(rows, values):
        yield from _reversed(row, value)
        yield from _unexplained(row, value)
        yield from _offered_twice(row, value)
        yield from _overlong(table, row, value)
    yield from _twins(rows, values)
    yield from _shared(rows, values)
    if table in keys:
        yield from _hidden(rows, values, keys[table])
    if table in series:
        yield from _gaps(rows, values, *series[table])
    if table in climbs:
        yield from _falls(rows, values, *climbs[table])


def _pieces(table, rows, columns):
    """Finds rows that a blank line has split in two by mistake."""
    if table in singles and len(rows) > 1:
        yield rows[1], "id", "the game reads a single row here; does a blank line part it?"
    filled = {column for row in rows for column in needed if row.get(column)}
    for row in rows:
        for column in columns - row.keys() if table in singles else {column for column in filled if not row.get(column)}:
            yield row, column, "is missing; does a blank line part this row from the one above?"


def _reversed(row, value):
    """Finds ranges and periods that end before they begin, and periods with a last time but no last day, which would end
    every day."""
    for first, last in spans:
        for column in value:
            other = column.removesuffix(first) + last
            from_event = [name for name in (column, other) if value.get(name) and not row.get(name)]  # by schedules.py
            if column.endswith(first) and other in value and column not in from_event:
                start, end = _moment(value, column), _moment(value, other)
                begins, ends = ([float(part) for part in re.findall("[0-9.]+", text)] for text in (start, end))
                both = min(len(begins), len(ends))
                are_dates = both >= 3 and "*" not in start + end  # else the one comes every year, and the other once
                if (are_dates or len(begins) == len(ends)) and ends[:both] < begins[:both]:
                    yield row, column, f"{start} comes after the end{' of its event' if from_event else ''}, {end}"
                if re.search("/.*:", start) and re.match("[0-9]+:", end) and not value.get("unlock_dow"):
                    yield row, other, f"is missing beside {start}, so every day ends at {end}"


def _moment(value, column):
    """A number as text, or a date with the time from the column beside it."""
    return " ".join(str(value[name]) for name in dict.fromkeys((column, column.replace("date", "time"))) if value.get(name, "") != "")


def _unexplained(row, value):
    """Finds items that the shop shows as locked, without a hint how to unlock them."""
    locks = [column for column in value if column.startswith("unlock_") and value[column] not in ("", "0")]
    if locks and value.get("unlock_hint") == "" and value.get("type", 1) == 1:
        yield row, locks[0], "players go on seeing this, with a lock, so unlock_hint has to say why"


def _offered_twice(row, value):
    """Finds a quiz with two equal answers, of which only one would count as right."""
    first = {}
    for column in answers:
        if (text := value.get(column)) and first.setdefault(text, column) != column:
            yield row, column, f"'{text}' is offered twice, and one of the two counts as wrong"


def _overlong(table, row, value):
    """Finds texts that are too long for their space on the screen."""
    for name, (width, height) in windows.items():
        column = name.removeprefix(f"{table}.")
        lines = [sum(1 if unicodedata.east_asian_width(sign) in "AFW" else 0.5 for sign in line) for line in value.get(column, "").split("\n")]
        if (taken := sum(math.ceil(line / width) or 1 for line in lines)) > height:
            yield row, column, f"takes {taken} lines of {width} signs, and the window has {height}"


def _twins(rows, values):
    """Finds rows like the one above, probably copied by mistake."""
    for row, value, above in zip(rows[1:], values[1:], values):
        if {**value, "id": 0} == {**above, "id": 0} and "id" not in row.lines:
            yield row, "id", "this row is the same as the one above; if it is meant, write its id"


def _shared(rows, values):
    """Finds values that must be unique, but are not."""
    for column, (kind, harm) in unique.items():
        owners = {}
        for row, value in zip(rows, values):
            text = value.get(column)
            if text and (owner := owners.setdefault((value.get(kind), text), row)) is not row:
                yield row, column, f"'{text}' belongs to line {owner.lines[column]}, {harm}"


def _hidden(rows, values, columns):
    """Finds rows that are never used: on each of their days, the game finds an earlier one first."""
    taken = {}  # the line of the row that the game finds, by the searched values and the day of the week
    for row, value in zip(rows, values):
        if not value.get("is_open", True):
            continue
        days = (value.get("unlock_dow") or "日,月,火,水,木,金,土").split(",")
        wanted = [(*(value[column] for column in columns), day) for day in days]
        if taken.keys() >= {*wanted}:
            first = "the lower id" if "id" in row.lines else "what stands above"
            lines = " or ".join(dict.fromkeys(str(taken[day]) for day in wanted))
            yield row, ("id", *columns)[-1], f"the game never comes to this row: {first} comes first, and line {lines} is open on its days"
        elif not any(value[column] for column in value if column.startswith(("unlock_", "android_")) and column != "unlock_dow"):
            taken = dict.fromkeys(wanted, row.line) | taken


def _falls(rows, values, column, group):
    """Finds rows that need less than the one above, which a player has to reach first."""
    for row, value, above in zip(rows[1:], values[1:], values):
        if value.get(group) == above.get(group) and value[column] < above[column]:
            yield row, column, f"is less than the {above[column]} above it, which has to be reached first"


def _gaps(rows, values, first, last, group, has_many=False):
    """Finds numbers that are missing or there twice in a series, which begins with 1, except for the ids of a group.
    `has_many`: several rows may have the same number."""
    reached = {}
    for row, value in sorted(zip(rows, values), key=lambda pair: pair[1][first]):
        begin, of = value[first], value.get(group)
        wanted = reached[of] + 1 if of in reached else begin if of and first == "id" else 1
        if begin != wanted and not (has_many and begin == reached.get(of)):
            yield row, first, f"{begin} is there twice" if begin < wanted else f"{wanted} is missing before {begin}"
        reached[of] = value[last]
