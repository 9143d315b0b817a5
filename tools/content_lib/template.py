"""Draws SVG files with parameters, so that one drawing can be used for many pictures.

An expression in `{...}`, in an attribute or a text, is replaced by its value; it can use the drawing's parameters.
`for="i in range(6)"` repeats an element, and `if="..."` draws it only under a condition. <let name="r" value="{width / 2}"/> defines
a name for the elements after it. <draw shape="button" x="10" y="20" width="200"/> draws content/shapes/button.svg with these parameters.
"""
import ast
import functools
import math
import random
import re
import xml.parsers.expat
from xml.sax.saxutils import escape, quoteattr

from . import palette
from .problem import Problem

_colored = {"fill", "stroke", "stop-color"}
_functions = {"mix": palette.mix, "light": palette.light, "dark": palette.dark, "random": random.Random, "range": range,
              "abs": abs, "min": min, "max": max, "round": round, "int": int, "str": str, "len": len, "enumerate": enumerate,
              "zip": zip, "sin": lambda degrees: math.sin(math.radians(degrees)),
              "has_kanji": lambda text: re.search("[一-鿿]", str(text)),
              "cos": lambda degrees: math.cos(math.radians(degrees))}
_methods = {"split", "join", "random", "uniform", "randint", "choice"}
_marks = re.compile(r"<(?:path|rect|circle|ellipse|line|polyline|polygon|text|use|image)\b")


@functools.cache
def _compiled(expression):
    """Allows only the harmless _methods: by others, such as __globals__, a drawing from elsewhere could run any program."""
    tree = ast.parse(expression.strip(), "<string>", "eval")
    for node in ast.walk(tree):
        if isinstance(node, ast.Attribute) and node.attr not in _methods:
            raise ValueError(f"a drawing cannot use '{node.attr}'")
    return compile(tree, "<string>", "eval")


def leaves_marks(svg):
    """Whether there is any visible element."""
    return bool(_marks.search(svg))


class Element:
    def __init__(self, tag, attributes, line):
        self.tag, self.attributes, self.line, self.children = tag, attributes, line, []


def parse(path, text=None):
    parser = xml.parsers.expat.ParserCreate()
    top = Element("", {}, 0)
    stack = [top]

    def begin(tag, attributes):
        element = Element(tag, attributes, parser.CurrentLineNumber)
        stack[-1].children.append(element)
        stack.append(element)

    parser.buffer_text = True
    parser.StartElementHandler = begin
    parser.EndElementHandler = lambda tag: stack.pop()
    parser.CharacterDataHandler = lambda text: stack[-1].children.append(text) if text.strip() else None
    try:
        parser.Parse(path.read_bytes() if text is None else text, True)
    except xml.parsers.expat.ExpatError as error:
        raise Problem(path, error.lineno, xml.parsers.expat.errors.messages[error.code]) from None
    return top.children[0]


class Shapes:
    """The drawings of content/shapes, read when they are first used."""

    def __init__(self, folder):
        self.folder, self._read = folder, {}

    def __getitem__(self, name):
        if name not in self._read:
            path = self.folder / f"{name}.svg"
            self._read[name] = (path, parse(path)) if path.exists() else None
        return self._read[name]


class Drawing:
    """One drawing with one set of parameters: its size, and the text inside its element <svg>."""

    def __init__(self, shapes, path, root, parameters, prefix="n"):
        self.shapes, self.path, self.prefix, self.count = shapes, path, prefix, 0
        scope = self._parameters(root, parameters)
        self.width, self.height = scope["width"], scope["height"]
        self.resolution = scope.get("resolution", 2)  # pixels a point; with one, phones would show a blurred picture
        self.inside = "".join(self._all(root.children, scope))

    def svg(self):
        return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{_text(self.width)}" height="{_text(self.height)}">'
                f"{self.inside}</svg>")

    def _parameters(self, root, given):
        """The root's attributes have the default values, which can be computed from the parameters before them."""
        scope = {"width": 100, "height": 100}
        for name in given:
            if name not in root.attributes:
                raise Problem(self.path, root.line, f"has no parameter '{name}'")
        for name, value in root.attributes.items():
            scope[name] = given[name] if name in given else self._value(value, scope, root)
        self.count += 1
        scope["id"] = f"{self.prefix}{self.count}"
        return scope

    def _all(self, nodes, scope):
        scope = dict(scope)
        for node in nodes:
            if isinstance(node, str):
                yield escape(_text(self._value(node.strip(), scope, None)))
            else:
                yield from self._repeated(node, scope)

    def _repeated(self, node, scope):
        loop = node.attributes.get("for")
        if not loop:
            return self._one(node, scope)
        names, found, values = loop.partition(" in ")
        if not found:
            raise Problem(self.path, node.line, f"for=\"{loop}\" should read like \"i in range(6)\"")
        parts = []
        for value in self._compute(values, scope, node):
            names_of = [name.strip() for name in names.split(",")]
            inner = dict(zip(names_of, value)) if len(names_of) > 1 else {names_of[0]: value}
            parts += self._one(node, scope | inner)
        return parts

    def _one(self, node, scope):
        if "if" in node.attributes and not self._compute(node.attributes["if"], scope, node):
            return []
        attributes = {name: self._value(value, scope, node) for name, value in node.attributes.items()
                      if name not in ("for", "if")}
        if node.tag == "let":
            scope[attributes["name"]] = attributes["value"]
            return []
        if node.tag == "draw":
            return self._shape(node, attributes)
        for name in _colored & attributes.keys():
            attributes[name] = self._color(attributes[name], node)
        written = "".join(f" {name}={quoteattr(_text(value))}" for name, value in attributes.items())
        return [f"<{node.tag}{written}>", *self._all(node.children, scope), f"</{node.tag}>"]

    def _shape(self, node, parameters):
        name = parameters.pop("shape", "")
        if not self.shapes[name]:
            raise Problem(self.path, node.line, f"there is no content/shapes/{name}.svg")
        path, root = self.shapes[name]
        place = {key: parameters.pop(key, default) for key, default in
                 (("x", 0), ("y", 0), ("scale", 1), ("turn", 0), ("flip", 0), ("opacity", 1))}
        outer, self.path = self.path, path
        scope = self._parameters(root, parameters)
        inside = "".join(self._all(root.children, scope))
        self.path = outer
        wanted = parameters.get("name", parameters.get("kind", "none"))
        if wanted != "none" and not leaves_marks(inside):
            raise Problem(self.path, node.line, f"{name}.svg has no '{wanted}'")
        width, height, scale = scope["width"], scope["height"], place["scale"]
        transform = f"translate({_text(place['x'])} {_text(place['y'])})"
        if place["turn"]:
            transform += f" rotate({_text(place['turn'])} {_text(width * scale / 2)} {_text(height * scale / 2)})"
        if scale != 1:
            transform += f" scale({_text(scale)})"
        if place["flip"]:
            transform += f" translate({_text(width)} 0) scale(-1 1)"
        faded = f" opacity=\"{_text(place['opacity'])}\"" if place["opacity"] != 1 else ""
        return [f'<g transform="{transform}"{faded}>{inside}</g>']

    def _color(self, value, node):
        if value in ("none", "inherit") or str(value).startswith("url("):
            return value
        color = palette.hexadecimal(str(value))
        if not color:
            raise Problem(self.path, node.line, f"no colour '{value}' in the palette")
        return color

    def _value(self, text, scope, node):
        """Replaces expressions in braces. Returns a number if the result is one, or else a text."""
        whole = re.fullmatch(r"\{([^{}]*)\}", text)
        if whole:
            return self._compute(whole[1], scope, node)
        return number(re.sub(r"\{([^{}]*)\}", lambda part: _text(self._compute(part[1], scope, node)), text))

    def _compute(self, expression, scope, node):
        try:
            return eval(_compiled(expression), {"__builtins__": {}, **_functions, **scope})
        except Exception as error:
            raise Problem(self.path, node.line if node else 0, f"{{{expression}}}: {error}") from None


def number(text):
    return float(text) if re.fullmatch(r"-?\d*\.\d+", text) else int(text) if re.fullmatch(r"-?\d+", text) else text


def _text(value):
    return f"{value:.2f}".rstrip("0").rstrip(".") if isinstance(value, float) else str(value)
