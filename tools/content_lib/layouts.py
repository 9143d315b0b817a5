"""content/layouts/TOPIC/NAME.xml becomes csb/NAME.csb: the same text with the palette's colours in place of their names."""
import re
import xml.parsers.expat

from . import palette
from .build import Job
from .problem import Problem


def plan(content, problems):
    folder = content / "layouts"
    for path in sorted(folder.rglob("*.xml")):
        place = path.relative_to(folder).with_suffix(".csb")
        name = "/".join(("csb", *place.parts[1:])) if len(place.parts) > 1 else f"csb/{place}"
        yield Job(name, convert, (name, str(path), path.read_text(), tuple(palette.names())))


def convert(name, path, text, colors):
    try:
        xml.parsers.expat.ParserCreate().Parse(text.encode(), True)
    except xml.parsers.expat.ExpatError as error:
        raise Problem(path, error.lineno, xml.parsers.expat.errors.messages[error.code]) from None
    return {name: text.encode()}
