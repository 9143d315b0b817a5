"""Writes tile maps in the format TMX. They are square and isometric, with tiles of 100 x 60 points."""
from typing import NamedTuple
from xml.sax.saxutils import quoteattr


class TileSet(NamedTuple):
    first: int  # the first tile's number
    count: int
    columns: int
    size: tuple
    offset: tuple = (0, 0)


class Object(NamedTuple):
    gid: int
    x: int
    y: int
    properties: dict


def write(size, sets, layers, groups):
    """`layers`: rows of tile numbers by name; `groups`: lists of objects by name."""
    objects = iter(range(1, 1 << 20))
    return "\n".join([
        '<?xml version="1.0" encoding="UTF-8"?>',
        f'<map version="1.0" orientation="isometric" width="{size}" height="{size}" tilewidth="100" tileheight="60">',
        *(_set(name, tiles) for name, tiles in sets.items()),
        *(_layer(name, size, rows) for name, rows in layers.items()),
        *(f'<objectgroup name="{name}">{"".join(_object(next(objects), one) for one in group)}\n</objectgroup>'
          for name, group in groups.items()),
        "</map>", ""]).encode()


def _set(name, tiles):
    width, height = tiles.size
    rows = -(-tiles.count // tiles.columns)
    return (f'<tileset firstgid="{tiles.first}" name="{name}" tilewidth="{width}" tileheight="{height}"'
            f' tilecount="{tiles.count}" columns="{tiles.columns}">'
            f'<tileoffset x="{tiles.offset[0]}" y="{tiles.offset[1]}"/>'
            f'<image source="{name}.png" width="{tiles.columns * width}" height="{rows * height}"/></tileset>')


def _layer(name, size, rows):
    cells = ",\n".join(",".join(map(str, row)) for row in rows)
    return f'<layer name="{name}" width="{size}" height="{size}"><data encoding="csv">\n{cells}\n</data></layer>'


def _object(number, one):
    properties = "".join(f"<property name={quoteattr(name)} value={quoteattr(value)}/>"
                         for name, value in one.properties.items())
    return (f'\n<object id="{number}" gid="{one.gid}" x="{one.x}" y="{one.y}" width="200" height="120">'
            f"{properties and f'<properties>{properties}</properties>'}</object>")
