"""Reads the game's colours and their names from content/palette.txt. Pictures and layouts may use only these."""
import functools
import re

from .problem import Problem
from .source import without_comment

_colors = {}


def load(content, problems):
    path = content / "palette.txt"
    for number, line in enumerate(path.read_text().splitlines(), 1):
        words = without_comment(line).split()
        if len(words) == 2 and re.fullmatch(r"#[0-9a-f]{6}", words[1]):
            _colors[words[0]] = words[1]
        elif words:
            problems.append(Problem(path, number, f"expected a name and a colour such as #ffcc00, not '{line}'"))


def colors():
    """All names with their colours, for the arguments of jobs that depend on them."""
    return tuple(_colors.items())


def hexadecimal(color):
    """The digits for a name or for digits, such as "#ffcc00"; None for an unknown name."""
    return color if color.startswith("#") else _colors.get(color)


def mix(a, b, part):
    """`part`: the share of b."""
    return "#" + "".join(f"{round(x + (y - x) * part):02x}" for x, y in zip(_channels(a), _channels(b)))


def light(color, part=0.35):
    return mix(color, "#ffffff", part)


def dark(color, part=0.2):
    return mix(color, "ink", part)


@functools.cache
def _channels(color):
    value = hexadecimal(color)
    if not value:
        raise NameError(f"no colour '{color}' in the palette")
    return bytes.fromhex(value[1:])
