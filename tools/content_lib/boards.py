"""Makes a tile map PATH/NAME.tmx from each content/boards/PATH/NAME.txt. Boards in a folder called tmx belong to events, which
have their own pictures.

The text shows the board as rows of signs. Every second sign of every second row can be a square, and roads join neighbouring
squares automatically. A building between the roads takes two by two tiles. The signs in content/boards/signs.txt can be used on
all boards.
"""
import pathlib
import random
import re
from typing import NamedTuple

from . import tmx
from .job import Job
from .problem import Problem
from .source import without_comment
from .tmx import Object, TileSet

class Style(NamedTuple):
    sets: dict
    buildings: dict  # the first and the last tile of each kind


# Only ground and roads take the game's pictures from these sets. For squares and buildings, the numbers matter.
def numbered(building, road, buildings):
    return Style({"ground": TileSet(1, 7, 7, (104, 64), (-2, 2)), "square": TileSet(8, building - 8, 7, (200, 120)),
                  "building": TileSet(building, road - building, 13, (200, 200)),
                  "road": TileSet(road, 17, 5, (400, 240), (-50, 60))}, buildings)


land = numbered(22, 191, {"building": (22, 46), "facility": (47, 49), "label": (50, 89), "house": (90, 107), "plant": (108, 122),
                          "shop": (123, 127), "house_snow": (128, 143), "plant_snow": (144, 150), "shop_snow": (151, 155),
                          "symbol": (156, 190), "ad": (208, 300)})
# Change these numbers together with those in the table event_map_v2_param.
event = numbered(26, 301, {"stall": (26, 45), "plant": (46, 65), "symbol": (66, 85), "ad": (400, 402)})
most_tiles = 512  # the game refuses a wider or higher board
grounds = {"bare": 0, "grass": 1, "meadow": 4, "field": 5, "water": 6, "snow": 7}

def _squares():
    """The tile number of each kind, by its name on the boards."""
    kinds = (pathlib.Path(__file__).parents[2] / "Classes/Service/Board/Squares.h").read_text()
    numbers = dict(re.findall(r"^    (\w+) = (\d+),", kinds, re.M))
    return {sign: int(numbers[gid]) for gid, sign in re.findall(r'\.gid = GimmickGID::(\w+), \.sign = "(\w+)"', kinds)}


squares = _squares()

# Of signs, with the pattern for each value.
properties_of_signs = dict.fromkeys(("area_id", "dest_id", "earnings", "spot_id", "tunnel_id"), "[0-9]+") | {
    "bridge": "right|left", "category": "[01]", "reward_type": "[A-Z]+"}
needed_properties = {"goal": "dest_id", "tunnel": "tunnel_id", "lucky": "category", "item": "category", "category=0": "earnings",
                     "reward_type=I": "earnings"}

# Directions: 0 upper left (x - 1), 1 upper right (y - 1), 2 lower left (y + 1), 3 lower right (x + 1).
ways = ((-1, 0), (0, -1), (0, 1), (1, 0))
pieces = {"03": 191, "12": 192, "13": 193, "23": 194, "02": 195, "01": 196, "123": 197, "013": 198, "023": 199, "012": 200,
          "0123": 201}  # a piece of road, by the directions in which it leads on
straight = (191, 192)
mouths = {"^": (1, 204, "右上"), ">": (3, 205, "右下"), "<": (0, 206, "左上"), "v": (2, 207, "左下")}  # direction, tile, the direction's name for the game


class Sign(NamedTuple):
    kind: str
    numbers: tuple  # of a building's pictures, one of which is chosen at random
    properties: dict


class Board:
    """A parsed text: the settings, the signs, and the map's lines."""

    def __init__(self, file, text, signs):
        self.file, self.signs = file, dict(signs)
        self.taken = dict.fromkeys(mouths, "tunnel mouth") | dict.fromkeys("-|", "road")  # signs with a meaning on this board
        self.style = event if "/tmx/" in str(file) else land
        self.size, self.origin, self.scatter, self.map = None, (15, 15), (0, None), []
        self.ground, self.border = (1, 2, 3), 0
        lines = text.splitlines()
        for number, line in enumerate(lines, 1):
            words = without_comment(line).split()
            if words == ["map"]:
                self.map, self.map_line = lines[number:], number + 1
                break
            if words:
                self._setting(number, words)
        if not self.map:
            raise Problem(file, len(lines), "has no map")
        self.width, self.height = max(map(len, self.map)), len(self.map)
        self.size = self.size or max(self.origin[0] + 2 * self.width, self.origin[1] + 2 * self.height) + 15
        if self.size > most_tiles:
            raise Problem(file, 0, f"has {self.size} tiles each way; the game takes {most_tiles}")

    def tile(self, column, row):
        return self.origin[0] + 2 * column, self.origin[1] + 2 * row

    def _setting(self, line, words):
        try:
            match words:
                case ["sign", sign, kind, *rest]:
                    if sign in self.taken:
                        raise ValueError(f"'{sign}' already means {self.taken[sign]}")
                    self.signs[sign] = parse_sign(kind, rest)
                    self.taken[sign] = kind
                case ["size", size]:
                    self.size = int(size)
                case ["at", x, y]:
                    self.origin = int(x), int(y)
                case ["scatter", percent, kind, *rest]:
                    self.scatter = int(percent), parse_sign(kind, rest)
                case ["ground", kind, *_] if kind not in grounds:
                    raise ValueError(f"there is no ground '{kind}'; there are {', '.join(grounds)}")
                case ["ground", kind, *border]:
                    self.ground, self.border = (grounds[kind],), int(*border)
                case _:
                    raise ValueError(f"'{words[0]}' is none of sign, size, at, scatter, ground, map")
        except ValueError as error:
            raise Problem(self.file, line, error) from None

    def problem(self, column, row, message):
        return Problem(self.file, self.map_line + row, f"column {column + 1}: {message}")


def parse_sign(kind, rest):
    known = [*squares, *land.buildings, *event.buildings, *grounds]
    if kind not in known:
        raise ValueError(f"there is no '{kind}'; there are {', '.join(dict.fromkeys(known))}")
    numbers, properties = [], {}
    for word in rest:
        name, found, value = word.partition("=")
        first_number, span, last = word.partition("..")
        if found and not re.fullmatch(properties_of_signs.get(name, ""), value):
            raise ValueError(f"'{word}' is not written like dest_id=13 or bridge=left; there are {', '.join(properties_of_signs)}")
        elif found:
            properties[name] = value
        else:
            numbers += range(int(first_number), int(last if span else first_number) + 1)
    for word in kind, *rest:
        needed = needed_properties.get(word)
        if needed and needed not in properties:
            raise ValueError(f"'{word}' also needs {needed}, such as {needed}=1")
    return Sign(kind, tuple(numbers) or (1,), properties)


def common_signs(folder):
    """The signs of signs.txt, for all boards."""
    path = folder / "signs.txt"
    return Board(path, path.read_text() + "\nmap\n ", {}).signs if path.exists() else {}


def plan(content, problems):
    folder = content / "boards"
    try:
        signs = common_signs(folder)
    except Problem as problem:
        problems.append(problem)
        return  # without them, every board would seem wrong
    for path in sorted(folder.rglob("*.txt")):
        if path != folder / "signs.txt":
            name = path.relative_to(folder).with_suffix(".tmx").as_posix()
            yield Job(name, board, (name, str(path), path.read_text(), signs, squares))


def board(name, file, text, signs, squares=squares):
    plan = Board(file, text, signs)
    roads, others = read(plan)
    chance = random.Random(name)  # seeded, so that a board always comes out the same
    ground = _ground(plan, others, chance)
    road = [[0] * plan.size for _ in range(plan.size)]
    objects = []
    for (column, row), (sign, piece) in sorted(roads.items()):
        x, y = plan.tile(column, row)
        if not (15 <= x <= plan.size - 15 and 15 <= y <= plan.size - 15):
            raise plan.problem(column, row, f"a road at {x},{y} is nearer to the edge of {plan.size} tiles than 15")
        road[y][x] = piece - straight[0] + plan.style.sets["road"].first
        if sign:
            objects.append(_object(squares[sign.kind], x, y, sign))
    layers = {"ground": ground, "ground2": [[0] * plan.size] * plan.size, "road": road}
    groups = {"square": objects, "building": _buildings(plan, roads, others, ground, chance)}
    return {name: tmx.write(plan.size, plan.style.sets, layers, groups)}


def _ground(plan, others, chance):
    weights = (80, 15, 5)[:len(plan.ground)]
    ground = [[chance.choices(plan.ground, weights)[0] for _ in range(plan.size)] for _ in range(plan.size)]
    for y in range(plan.size):
        for x in range(plan.size):
            # Beyond the text, the ground at its edge goes on, such as the sea.
            column, row = (x - plan.origin[0]) // 2, (y - plan.origin[1] + 1) // 2
            sign = others.get((min(max(column, 0), plan.width - 1), min(max(row, 0), plan.height - 1)))
            if sign and sign.kind in grounds:
                ground[y][x] = grounds[sign.kind]
            # With a border, more and more tiles are bare towards the board's edge.
            elif plan.border and chance.random() * plan.border > min(x, y, plan.size - 1 - x, plan.size - 1 - y) + 1:
                ground[y][x] = grounds["bare"]
    return ground


def _buildings(plan, roads, others, ground, chance):
    """Those in the text, and the random ones that the setting "scatter" adds in free places."""
    found = [_building(plan, sign, at, chance) for at, sign in others.items() if sign.kind not in grounds]
    percent, sign = plan.scatter
    for y in range(2, plan.size - 2, 2):
        for x in range(2, plan.size - 2, 2):
            column, row = (x - plan.origin[0]) // 2, (y - plan.origin[1]) // 2
            near = {(column + i, row + j) for i in (-1, 0, 1) for j in (-1, 0, 1)}
            is_free = ground[y][x] != grounds["water"] and near.isdisjoint(roads) and near.isdisjoint(others)
            if is_free and chance.random() * 100 < percent:
                found.append(_building(plan, sign, (column, row), chance))
    return found


def _building(plan, sign, at, chance):
    if sign.kind not in plan.style.buildings:
        raise plan.problem(*at, f"no '{sign.kind}' on such a board, but {', '.join(plan.style.buildings)}")
    first, last = plan.style.buildings[sign.kind]
    most = last - first + 1
    if min(sign.numbers) < 1 or max(sign.numbers) > most:  # else it would be another kind of building
        raise plan.problem(*at, f"the numbers of a {sign.kind} go from 1 to {most}")
    return _object(first + chance.choice(sign.numbers) - 1, *plan.tile(*at), sign)


def _object(gid, x, y, sign):
    """The game counts in points, 60 for each tile, and expects an object three tiles to the right and one below."""
    return Object(gid, 60 * (x + 3) + 30, 60 * (y + 1) + 30, sign.properties)


def read(plan):
    """The squares with their pieces of road, and everything else, both by column and row of the text."""
    found, others = {}, {}
    for row, line in enumerate(plan.map):
        for column, sign in enumerate(line):
            on_square = row % 2 == 0 and column % 2 == 0
            if sign in " -|":
                continue
            if sign not in mouths and sign not in plan.signs:
                raise plan.problem(column, row, f"the sign '{sign}' is not known here")
            if sign in mouths or plan.signs[sign].kind in squares:
                if not on_square:
                    raise plan.problem(column, row, "a square stands on every second sign of every second row")
                found[column, row] = sign
            else:
                others[column, row] = plan.signs[sign]
    return {at: _piece(plan, found, others, *at) for at in found}, others


def _piece(plan, found, others, column, row):
    """The square with the piece of road that joins it to its neighbours."""
    arms = [way for way, (dx, dy) in enumerate(ways) if (column + 2 * dx, row + 2 * dy) in found]
    for way in arms:
        between = column + ways[way][0], row + ways[way][1]
        if between in others:
            raise plan.problem(*between, "something stands on the road between two squares")
    for dx, dy in (ways[way] for way in arms):
        for x, y in (column, row), (column + dx, row + dy):
            beside = x + abs(dy), y + abs(dx)
            if beside in others and others[beside].kind not in grounds:
                raise plan.problem(*beside, "the party walks on this side of the road; leave a place free between them")
    sign = found[column, row]
    if sign in mouths:
        way, piece, _ = mouths[sign]
        before = found.get((column - 2 * ways[way][0], row - 2 * ways[way][1]))
        if len(arms) != 1 or before in mouths or before is None or plan.signs[before].kind != "tunnel":
            raise plan.problem(column, row, f"the tunnel mouth '{sign}' needs one neighbour, a tunnel square before it")
        return None, piece
    if len(arms) < 2:
        raise plan.problem(column, row, "a road ends here; it ends only in a tunnel")
    piece, sign = pieces["".join(map(str, arms))], plan.signs[sign]
    if sign.kind in ("tunnel", "goal", "start", "boss", "largeboss") and piece not in straight:
        raise plan.problem(column, row, f"a {sign.kind} stands on a straight road")
    if sign.kind == "tunnel":
        ahead = [found[column + 2 * ways[way][0], row + 2 * ways[way][1]] for way in arms]
        side = [mouths[mouth][2] for mouth in ahead if mouth in mouths]
        if not side:
            raise plan.problem(column, row, "a tunnel square needs a mouth beside it: one of ^ > < v")
        sign = sign._replace(properties={**sign.properties, "direction": side[0]})
    return sign, piece
