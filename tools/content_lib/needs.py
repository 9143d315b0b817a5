"""Reports nodes, animations and pictures that the game's code uses, but the content lacks."""
import re

from .layouts import sources
from .problem import Problem
from .template import parse

# The code needs the nodes of need(root, "a/b") and of paths such as "//btn_close", and the animations that it plays.
# What it searches for with find(root, "a/b") may be missing.
found_nodes = r'\bfind\s*(?:<[\w:]+>)?\s*\((?:[^"();]|\([^"()]*\))*"[^"]*"'
asked_nodes = re.compile(found_nodes + r'|\bneed\s*(?:<[\w:]+>)?\s*\([^";]*"([^"]+)"|"(//[^"]+)"')
asked_animations = re.compile(r'\b(?:play|playAnimation|loopAnimation|jumpToFirstFrame|jumpToLastFrame|leave|gotoStartFrameAndPause|gotoEndFrameAndPause)\s*\(\s*"([^"]+)"')
# After a "+" comes only the end of a file's name. The game itself makes the files in the writable folder.
asked_pictures = re.compile(r'([wW]ritablePath\(\) *)?(\+\s*)?"([a-zA-Z][\w/%]*\.(?:png|plist|fnt))"')
layout_names = re.compile(r'(?<!\+ )"([^"\s]+\.csb)"')


class Layouts:
    def __init__(self, folder):
        self.files = {place.name: (path, text) for place, path, text in sources(folder, [])}
        self._held = {}

    def matching(self, name):
        """The layouts that a name in the code can mean: "chara_sd_%02d.csb" means those with any number."""
        return [file for file in self.files if re.fullmatch(_any_number(name.rpartition("/")[2]), file)]

    def held(self, file):
        """The names of nodes and animations in a layout, and in those that it contains or extends."""
        if file not in self._held:
            self._held[file] = nodes, animations = set(), set()
            for element in self._elements(parse(*self.files[file])) if file in self.files else ():
                (animations if element.tag == "animation" else nodes).add(element.attributes.get("name"))
                for attribute in ("like", "layout"):
                    other = element.attributes.get(attribute, "").partition("/")[0]
                    if other.endswith(".csb"):
                        nodes |= self.held(other)[0]
                        animations |= self.held(other)[1]
        return self._held[file]

    def _elements(self, element):
        yield element
        for child in element.children:
            if not isinstance(child, str):
                yield from self._elements(child)


def missing(classes, layouts):
    """Yields a line for each node and animation that a class needs, but none of its layouts has. These are the layouts that
    its header and source name. If they name none, the class works with those of others, and any will do."""
    code = dict(_sources(classes))
    classes = {path.stem for path in code}  # a path can also contain the name of a node's class
    for path, text in code.items():
        both = text + code.get(path.with_suffix(".h" if path.suffix == ".cpp" else ".cpp"), "")
        if layout_names.search(both):
            both += "".join(_heirs(path, code))
        files = sorted({file for name in layout_names.findall(both) for file in layouts.matching(name)})
        for name in layout_names.finditer(text):
            if not layouts.matching(name[1]):
                yield f"{path}:{_line(text, name)}: there is no layout {name[1]}"
        nodes, animations = (set().union(*(layouts.held(file)[i] for file in files or layouts.files)) for i in (0, 1))
        where = " or ".join(files[:3]) or "any layout"
        for asked in asked_nodes.finditer(text):
            for name in (asked[1] or asked[2] or "").strip("/").replace("//", "/").split("/"):
                if name and name not in classes and not _is_there(name, nodes, text[asked.end():]):
                    yield f"{path}:{_line(text, asked)}: no node '{name}' in {where}"
        for asked in asked_animations.finditer(text):
            if not _is_there(asked[1], animations, text[asked.end():]):
                yield f"{path}:{_line(text, asked)}: no animation '{asked[1]}' in {where}"


def lacking_pictures(classes, files):
    """Yields a problem for each missing picture, sprite sheet and font. The code may name a file without its folder, and
    only the end of a name that it puts together."""
    names = {part for file in files for part in (file, file.rpartition("/")[2])}
    for path, text in _sources(classes):
        for asked in asked_pictures.finditer(text):
            own, is_end, name = asked.groups()
            pattern = re.compile(("" if is_end else "^") + _any_number(name) + "$")
            if not own and name not in names and not any(map(pattern.search, names)):
                yield Problem(path, _line(text, asked), f"there is no {name} in content/, and the game asks for it here")


def words(classes):
    """All words in the code, and those in braces, such as {count}, which it replaces in texts. A column that is only
    declared is never read, and so is left out."""
    return {word for _, text in _sources(classes) for word in re.findall(r'\{\w+\}|\w+', re.sub(r"COLUMN\([^)]*\)", "", text))}


def _heirs(path, code):
    """The code of classes that derive from this file's class: they may name its layout."""
    for header, text in code.items():
        if f": public {path.stem} " in text:
            yield text + code.get(header.with_suffix(".cpp"), "")


def _is_there(name, names, following):
    """If the code appends something to the name, one that begins like this is enough."""
    if re.match(r"\)?\s*\+", following):
        return any(other and other.startswith(name) for other in names)
    return name in names


def _sources(classes):
    for path in sorted(classes.rglob("*.*")):
        if path.suffix in (".cpp", ".h"):
            yield path, _without_comments(path.read_text())


def _without_comments(code):
    return re.sub(r'("(?:\\.|[^"\\\n])*")|//.*', lambda found: found[1] or "", code)


def _any_number(name):
    """A pattern for a name with placeholders such as %02d and %s."""
    return re.sub(r"%0?\d*l*[du]", r"\\d+", re.escape(name)).replace("%s", ".+")


def _line(text, match):
    return text.count("\n", 0, match.start()) + 1
