"""content/layouts/TOPIC/NAME.xml becomes csb/NAME.csb: the same text with the palette's colours in place of their names,
and with pictures drawn for what stands in braces: image="{button text=OK}".
"""
import hashlib
import re
import shlex
import xml.parsers.expat

from . import palette
from .build import Job
from .pictures import drawing_of, picture
from .problem import Problem
from .template import Shapes


def plan(content, problems):
    folder, shapes = content / "layouts", Shapes(content / "shapes")
    colors = tuple((name, palette.hexadecimal(name)) for name in palette.names())
    drawn = {}

    def draw(path, line, order):
        """The name of the picture that a layout asks for."""
        words = shlex.split(order)
        try:
            svg = drawing_of(shapes, path, line, words).svg()
        except Problem as problem:
            problems.append(problem)
            return ""
        name = f"drawn/{words[0]}-{hashlib.sha1(svg.encode()).hexdigest()[:10]}.png"
        drawn[name] = Job(name, picture, (name, svg))
        return name

    def images(path, attribute):
        return re.sub(r"\{([^{}]+)\}", lambda order: draw(path, _line(attribute), order[1]), attribute[0])

    for path in sorted(folder.rglob("*.xml")):
        place = path.relative_to(folder).with_suffix(".csb").parts
        name = "/".join(("csb", *place[1:]))
        text = re.sub(r'\bimage="[^"]*"', lambda attribute: images(path, attribute), path.read_text())
        yield Job(name, layout, (name, str(path), text, colors))
    yield from drawn.values()


def layout(name, file, text, colors):
    try:
        xml.parsers.expat.ParserCreate().Parse(text.encode(), True)
    except xml.parsers.expat.ExpatError as error:
        raise Problem(file, error.lineno, xml.parsers.expat.errors.messages[error.code]) from None

    known = dict(colors)

    def colored(attribute):
        def value(word):
            if word[0] not in known:
                raise Problem(file, _line(attribute), f"no colour '{word[0]}' in the palette")
            return known[word[0]]
        # A colour stands at the start, after a blank or after a key's frame; the words between keys tell the way.
        return re.sub(r"(?<![\w#-])(?!(?:step|in|out|inout|back)\b)[a-z][\w-]*", value, attribute[0][len(attribute[1]):])

    return {name: re.sub(r'(\b(?:color|gradient|outline|shadow)=)"[^"]*"', lambda found: found[1] + colored(found), text).encode()}


def _line(match):
    return match.string.count("\n", 0, match.start()) + 1
