"""content/boards/PATH/NAME.txt becomes the tile map PATH/NAME.tmx.

The text shows the board as rows of signs. Squares stand on every second sign of every second row and join with their
neighbours by themselves; what stands between the roads fills two by two tiles. content/boards/signs.txt has the signs
that every board knows.
"""
import random
import re
from typing import NamedTuple
from xml.sax.saxutils import quoteattr

from .build import Job
from .problem import Problem



class TileSet(NamedTuple):
    """Tiles in rows of one picture. The game draws ground and roads from it; squares and buildings it only counts."""
    first: int
    count: int
    columns: int
    size: tuple
    offset: tuple = (0, 0)


sets = {"ground": TileSet(1, 7, 7, (104, 64), (-2, 2)), "square": TileSet(8, 14, 7, (200, 120)),
        "building": TileSet(22, 169, 13, (200, 200)), "road": TileSet(191, 17, 5, (400, 240), (-50, 60))}

squares = {"lucky": 0, "dice": 1, "quiz": 2, "plain": 3, "mystery1": 4, "mystery2": 5, "mystery3": 6, "mystery4": 7,
           "mystery5": 8, "mystery6": 9, "goal": 10, "mystery": 11, "tunnel": 12, "video": 13}
buildings = {"building": 0, "facility": 25, "label": 28, "house": 68, "plant": 86, "shop": 101, "house_snow": 106,
             "plant_snow": 122, "shop_snow": 129, "symbol": 134}
grounds = {"grass": 0, "meadow": 3, "field": 4, "water": 5, "snow": 6}
water = sets["ground"].first + grounds["water"]

# Directions: 0 upper left (x - 1), 1 upper right (y - 1), 2 lower left (y + 1), 3 lower right (x + 1).
ways = ((-1, 0), (0, -1), (0, 1), (1, 0))
pieces = ("03", "12", "13", "23", "02", "01", "123", "013", "023", "012", "0123")
mouths = {"^": (1, 13, "右上"), ">": (3, 14, "右下"), "<": (0, 15, "左上"), "v": (2, 16, "左下")}  # way, piece, its side


class Sign(NamedTuple):
    kind: str
    numbers: tuple  # of buildings: one of these pictures
    properties: dict


class Board:
    """What the text says, and where."""

    def __init__(self, file, text, signs):
        self.file, self.signs = file, dict(signs)
        self.size, self.origin, self.scatter, self.map = None, (15, 15), (0, None), []
        self.ground = (1, 2, 3)
        lines = text.splitlines()
        for number, line in enumerate(lines, 1):
            words = re.sub(r"(^|\s)#(\s.*|$)", "", line).split()
            if words == ["map"]:
                self.map, self.map_line = lines[number:], number + 1
                break
            if words:
                self._setting(number, words)
        if not self.map:
            raise Problem(file, len(lines), "has no map")

    def _setting(self, line, words):
        try:
            match words:
                case ["sign", sign, kind, *rest]:
                    self.signs[sign] = parse_sign(kind, rest)
                case ["size", size]:
                    self.size = int(size)
                case ["at", x, y]:
                    self.origin = int(x), int(y)
                case ["scatter", percent, kind, *rest]:
                    self.scatter = int(percent), parse_sign(kind, rest)
                case ["ground", kind]:
                    self.ground = (sets["ground"].first + grounds[kind],)
                case _:
                    raise ValueError(f"'{words[0]}' is none of sign, size, at, scatter, ground, map")
        except (ValueError, KeyError) as error:
            raise Problem(self.file, line, error) from None

    def problem(self, column, row, message):
        return Problem(self.file, self.map_line + row, f"column {column + 1}: {message}")


def parse_sign(kind, rest):
    if kind not in squares and kind not in buildings and kind not in grounds:
        raise ValueError(f"there is no '{kind}'; there are {', '.join([*squares, *buildings, *grounds])}")
    numbers, properties = [], {}
    for word in rest:
        name, found, value = word.partition("=")
        first_number, span, last = word.partition("..")
        if found:
            properties[name] = value
        else:
            numbers += range(int(first_number), int(last if span else first_number) + 1)
    return Sign(kind, tuple(numbers) or (1,), properties)


def plan(content, problems):
    folder = content / "boards"
    common = folder / "signs.txt"
    signs = {}
    if common.exists():
        try:
            signs = Board(common, common.read_text() + "\nmap\n ", {}).signs
        except Problem as problem:
            problems.append(problem)
    for path in sorted(folder.rglob("*.txt")):
        if path != common:
            name = path.relative_to(folder).with_suffix(".tmx").as_posix()
            yield Job(name, board, (name, str(path), path.read_text(), signs))


def board(name, file, text, signs):
    plan = Board(file, text, signs)
    roads, others = _read(plan)
    width, height = max(map(len, plan.map)), len(plan.map)
    size = plan.size or max(plan.origin[0] + 2 * width, plan.origin[1] + 2 * height) + 15
    place = lambda column, row: (plan.origin[0] + 2 * column, plan.origin[1] + 2 * row)
    dice = random.Random(name)

    ground = [[dice.choices(plan.ground, (80, 15, 5)[:len(plan.ground)])[0] for _ in range(size)] for _ in range(size)]
    road = [[0] * size for _ in range(size)]
    square_objects, building_objects = [], []
    for (column, row), (sign, piece) in sorted(roads.items()):
        x, y = place(column, row)
        if not (15 <= x <= size - 15 and 15 <= y <= size - 15):
            raise plan.problem(column, row, f"a road at {x},{y} is nearer to the edge of {size} tiles than 15")
        road[y][x] = sets["road"].first + piece
        if sign:
            square_objects.append((sets["square"].first + squares[sign.kind], 60 * (x + 3) + 30, 60 * (y + 1) + 30, sign.properties))
    for y in range(size):
        for x in range(size):
            # What lies at the edge of the text, such as the sea, goes on to the edge of the board.
            column, row = (x - plan.origin[0]) // 2, (y - plan.origin[1] + 1) // 2
            sign = others.get((min(max(column, 0), width - 1), min(max(row, 0), height - 1)))
            if sign and sign.kind in grounds:
                ground[y][x] = sets["ground"].first + grounds[sign.kind]
    for (column, row), sign in others.items():
        if sign.kind not in grounds:
            building_objects.append(_building(sign, *place(column, row), dice))
    percent, sign = plan.scatter
    for y in range(2, size - 2, 2):
        for x in range(2, size - 2, 2):
            column, row = (x - plan.origin[0]) // 2, (y - plan.origin[1]) // 2
            free = ground[y][x] != water and not any((column + i, row + j) in taken for taken in (roads, others)
                                                     for i in (-1, 0, 1) for j in (-1, 0, 1))
            if free and dice.random() * 100 < percent:
                building_objects.append(_building(sign, plan.origin[0] + 2 * column, plan.origin[1] + 2 * row, dice))
    return {name: _tmx(size, ground, road, square_objects, building_objects).encode()}


def _building(sign, x, y, dice):
    number = sets["building"].first + buildings[sign.kind] + dice.choice(sign.numbers) - 1
    return number, 60 * (x + 3) + 30, 60 * (y + 1) + 30, sign.properties


def _read(plan):
    """The road pieces with their squares, and what else stands on the board, by column and row of the text."""
    found, others = {}, {}
    for row, line in enumerate(plan.map):
        for column, sign in enumerate(line):
            on_square = row % 2 == 0 and column % 2 == 0
            if sign in " -|":
                continue
            if sign in mouths and on_square:
                found[column, row] = sign
            elif sign not in plan.signs:
                raise plan.problem(column, row, f"the sign '{sign}' is not known here")
            elif plan.signs[sign].kind in squares:
                if not on_square:
                    raise plan.problem(column, row, "a square stands on every second sign of every second row")
                found[column, row] = sign
            else:
                others[column, row] = plan.signs[sign]
    return {at: _piece(plan, found, others, *at) for at in found}, others


def _piece(plan, found, others, column, row):
    """The square on a road cell, with the road piece that joins it to its neighbours."""
    arms = [way for way, (dx, dy) in enumerate(ways) if (column + 2 * dx, row + 2 * dy) in found]
    for way in arms:
        between = column + ways[way][0], row + ways[way][1]
        if between in others:
            raise plan.problem(*between, "something stands on the road between two squares")
    sign = found[column, row]
    if sign in mouths:
        way, piece, _ = mouths[sign]
        before = found.get((column - 2 * ways[way][0], row - 2 * ways[way][1]))
        if len(arms) != 1 or before in mouths or before is None or plan.signs[before].kind != "tunnel":
            raise plan.problem(column, row, f"the tunnel mouth '{sign}' needs one neighbour, a tunnel square before it")
        return None, piece
    if len(arms) < 2:
        raise plan.problem(column, row, "a road ends here; it ends only in a tunnel")
    piece, sign = pieces.index("".join(map(str, arms))), plan.signs[sign]
    if sign.kind in ("tunnel", "goal") and piece > 1:
        raise plan.problem(column, row, f"a {sign.kind} stands on a straight road")
    if sign.kind == "tunnel":
        ahead = [found[column + 2 * ways[way][0], row + 2 * ways[way][1]] for way in arms]
        side = [mouths[mouth][2] for mouth in ahead if mouth in mouths]
        if not side:
            raise plan.problem(column, row, "a tunnel square needs a mouth beside it: one of ^ > < v")
        sign = sign._replace(properties={**sign.properties, "direction": side[0]})
    return sign, piece


def _tmx(size, ground, road, square_objects, building_objects):
    lines = ['<?xml version="1.0" encoding="UTF-8"?>',
             f'<map version="1.0" orientation="isometric" width="{size}" height="{size}" tilewidth="100" tileheight="60">']
    for name, (first, count, columns, (width, height), (x, y)) in sets.items():
        lines += [f'<tileset firstgid="{first}" name="{name}" tilewidth="{width}" tileheight="{height}" tilecount="{count}" columns="{columns}">',
                  f'<tileoffset x="{x}" y="{y}"/>',
                  f'<image source="{name}.png" width="{columns * width}" height="{-(-count // columns) * height}"/>',
                  "</tileset>"]
    for name, cells in (("ground", ground), ("ground2", [[0] * size] * size), ("road", road)):
        rows = ",\n".join(",".join(map(str, row)) for row in cells)
        lines.append(f'<layer name="{name}" width="{size}" height="{size}"><data encoding="csv">\n{rows}\n</data></layer>')
    number = 0
    for name, objects in (("square", square_objects), ("building", building_objects)):
        lines.append(f'<objectgroup name="{name}">')
        for gid, x, y, properties in objects:
            number += 1
            lines.append(f'<object id="{number}" gid="{gid}" x="{x}" y="{y}" width="200" height="120">')
            if properties:
                inside = "".join(f"<property name={quoteattr(key)} value={quoteattr(value)}/>" for key, value in properties.items())
                lines.append(f"<properties>{inside}</properties>")
            lines.append("</object>")
        lines.append("</objectgroup>")
    return "\n".join(lines + ["</map>", ""])
