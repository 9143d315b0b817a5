"""What the rows of a table have to be together."""
import re

from .columns import needed, series, singles, spans


def whole(table, rows, values, columns):
    """What is wrong: a row, a column and a sentence. `values` are the rows as the game gets them, `columns` those that it
    reads."""
    if table in singles and len(rows) > 1:
        yield rows[1], "id", "the game reads a single row here; does a blank line part it?"
    filled = {column for row in rows for column in needed if row.get(column)}
    for row, value in zip(rows, values):
        for column in columns - row.keys() if table in singles else filter(lambda column: not row.get(column), filled):
            yield row, column, "is missing; does a blank line part this row from the one above?"
        for first, last in _pairs(value):
            start, end = (re.findall("[0-9]+", value[column]) if isinstance(value[column], str) else [value[column]] * bool(value[column])
                          for column in (first, last))
            if len(start) == len(end) and [*map(float, end)] < [*map(float, start)]:
                yield row, first, f"{value[first]} comes after {value[last]}, the end"
    yield from _twins(rows, values)
    if table in series:
        yield from _gaps(rows, values, *series[table])


def _pairs(columns):
    """Those that hold the start and the end of something."""
    for first, last in spans:
        for column in columns:
            other = column.removesuffix(first) + last
            if column.endswith(first) and other in columns:
                yield column, other


def _twins(rows, values):
    seen = {}
    for row, value in zip(rows, values):
        text = str({**value, "id": 0})
        if text in seen and "id" not in row.lines:
            yield row, "id", f"this row is the same as that in line {seen[text].line}; if it is meant, write its id"
        seen[text] = row


def _gaps(rows, values, first, last, group):
    """Each number has to be there once."""
    reached = {}
    for row, value in sorted(zip(rows, values), key=lambda pair: pair[1][first]):
        wanted = reached.get(value.get(group), 0) + 1
        if value[first] != wanted:
            yield row, first, f"{value[first]} is there twice" if value[first] < wanted else f"{wanted} is missing before {value[first]}"
        reached[value.get(group)] = value[last]
