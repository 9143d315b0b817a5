"""Makes csb/NAME.csb from each content/layouts/TOPIC/NAME.xml. Replaces the names of colours by the palette's colours, and
draws the pictures that are described in braces: image="{button text=OK}". A file TOPIC/ANY.list makes several layouts from one
template.
"""
import re
import string

from . import palette
from .job import Job
from .pictures import Orders, entries
from .problem import Problem
from .template import parse


def plan(content, problems):
    folder, orders = content / "layouts", Orders(content, problems)
    for place, path, text in sources(folder, problems):
        name = "/".join(("csb", *place.parts[1:]))
        text = re.sub(r'\bimage="[^"]*"', lambda image: orders.fill(path, _line(image), image[0]), text)
        yield Job(name, layout, (name, str(path), text, palette.colors()))
    yield from orders.jobs.values()


def sources(folder, problems):
    """Each layout's path in the game, its source file and its text. A line in a list has the layout's name, a template in
    the same folder, and the values for the template's $words."""
    for path in sorted(folder.rglob("*.xml")):
        yield path.relative_to(folder).with_suffix(".csb"), path, path.read_text()
    for path in sorted(folder.rglob("*.list")):
        for number, line in enumerate(path.read_text().splitlines(), 1):
            try:
                for name, template, *words in entries(path, number, line):
                    source = path.with_name(template + ".template")
                    text = string.Template(source.read_text()).substitute(dict(word.split("=") for word in words))
                    yield path.relative_to(folder).with_name(name), source, text
            except Problem as problem:
                problems.append(problem)
            except (KeyError, ValueError, FileNotFoundError) as error:
                problems.append(Problem(path, number, f"expected NAME.csb TEMPLATE WORD=VALUE...: {error}"))


def layout(name, file, text, colors):
    parse(file, text)  # raises a problem if the text is no XML
    known = dict(colors)

    def colored(attribute):
        def value(word):
            if word[0] not in known:
                raise Problem(file, _line(attribute), f"no colour '{word[0]}' in the palette")
            return known[word[0]]
        # A colour is at the start, after a blank, or after a key's frame: "0:pink in 9:ink". Words between the keys,
        # such as "in", say how a value changes into the next.
        return re.sub(r"(?<![\w#-])(?!(?:step|in|out|inout|back)\b)[a-z][\w-]*", value, attribute[0][len(attribute[1]):])

    colors_written = r'(\b(?:color|gradient|outline|shadow)=)"[^"]*"'
    return {name: re.sub(colors_written, lambda found: found[1] + colored(found), text).encode()}


def _line(match):
    return match.string.count("\n", 0, match.start()) + 1
