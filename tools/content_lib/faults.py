"""Finds sources that cannot be parsed, and mistakes in them that would otherwise go unnoticed."""
import difflib

from .pictures import entries
from .problem import Problem
from .template import parse

texts = (".txt", ".list", ".svg", ".template", ".xml")

# What drawings may use of SVG, which ignores unknown attributes and elements, such as misspelt ones.
everywhere = """id for if fill fill-opacity fill-rule opacity transform clip-path mask stroke stroke-width stroke-linejoin stroke-linecap
    stroke-dasharray stroke-opacity""".split()
elements = {"g": "", "svg": "x y width height", "let": "name value", "path": "d", "circle": "cx cy r", "ellipse": "cx cy rx ry",
            "rect": "x y width height rx ry", "line": "x1 y1 x2 y2", "polygon": "points", "polyline": "points",
            "text": "x y text-anchor font-family font-size font-weight", "defs": "", "clipPath": "", "mask": ""}


def faults(content):
    for path in sorted(path for path in content.rglob("*") if path.suffix in texts):
        try:
            text = path.read_text()
            if path.suffix == ".svg":
                yield from _unknown(path, parse(path))
            if path.suffix == ".xml":
                yield from _twice(path, parse(path))
            if path.suffix == ".list":
                yield from _unreadable(path, text)
        except Problem as problem:
            yield problem


def _twice(path, element):
    """Finds nodes with the same name and parent, and animations with the same name: the game would find only one."""
    seen = set()
    for child in element.children:
        if isinstance(child, str):
            continue
        yield from _twice(path, child)
        name = child.tag == "animation", child.attributes.get("name")
        if name[1] and name in seen:
            yield Problem(path, child.line, f"'{name[1]}' is there twice")
        seen.add(name)


def _unreadable(path, text):
    for number, line in enumerate(text.splitlines(), 1):
        try:
            entries(path, number, line)
        except ValueError:
            yield Problem(path, number, "has a quote or a brace without its partner")
        except (KeyError, IndexError) as error:
            yield Problem(path, number, f"what {{{error.args[0]}}} stands for has to be told at the end, as in 'for n in 1..6'")


def _unknown(path, element):
    for child in element.children:
        if isinstance(child, str):
            continue
        yield from _unknown(path, child)
        if child.tag == "draw":  # parameters of a shape, which template.py checks
            continue
        is_known = child.tag in elements
        known = [*elements[child.tag].split(), *everywhere] if is_known else [*elements, "draw"]
        for word in child.attributes if is_known else [child.tag]:
            if word not in known:
                near = difflib.get_close_matches(word, known, 1)
                yield Problem(path, child.line, f"a drawing has no '{word}' here" + (f"; do you mean '{near[0]}'?" if near else ""))
