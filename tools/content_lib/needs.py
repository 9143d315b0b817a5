"""Finds out which nodes, animations and pictures the game's code uses, and reports those that the content lacks."""
import re

from .layouts import sources
from .problem import Problem
from .template import parse

# The code requires a node by need(root, "a/b"), or by a path such as "//btn_close" anywhere; and an animation by playing it. A node
# that it searches for with find(root, "a/b") may be missing.
found_nodes = r'\bfind\s*(?:<[\w:]+>)?\s*\((?:[^"();]|\([^"()]*\))*"[^"]*"'
asked_nodes = re.compile(found_nodes + r'|\bneed\s*(?:<[\w:]+>)?\s*\([^";]*"([^"]+)"|"(//[^"]+)"')
asked_animations = re.compile(r'\b(?:play|playAnimation|loopAnimation|jumpToFirstFrame|jumpToLastFrame|leave|gotoStartFrameAndPause|gotoEndFrameAndPause)\s*\(\s*"([^"]+)"')
# A text after a "+" is only the end of a file's name. Files in the writable folder are made by the game itself.
asked_pictures = re.compile(r'([wW]ritablePath\(\) *)?(\+\s*)?"([a-zA-Z][\w/%]*\.(?:png|plist|fnt))"')
layout_names = re.compile(r'(?<!\+ )"([^"\s]+\.csb)"')


class Layouts:
    def __init__(self, folder):
        self.files = {place.name: (path, text) for place, path, text in sources(folder, [])}
        self._held = {}

    def matching(self, name):
        """Returns the layouts that a name in the code can mean: "chara_sd_%02d.csb" means those with any number."""
        return [file for file in self.files if re.fullmatch(_any_number(name.rpartition("/")[2]), file)]

    def held(self, file):
        """Returns the names of all nodes and animations in a layout, and in those that it contains or extends."""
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
    """Yields a line for each node and animation that a class needs, but that none of its layouts has. Its layouts are those
    that its header and source name. If they name none, any layout will do, because the class works with the layouts of
    others."""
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
    """Yields a problem for each picture, sprite sheet and font that the code names, but that does not exist. The code may name
    a file without its folder, and only the end of a name that it puts together."""
    names = {part for file in files for part in (file, file.rpartition("/")[2])}
    for path, text in _sources(classes):
        for asked in asked_pictures.finditer(text):
            own, is_end, name = asked.groups()
            pattern = re.compile(("" if is_end else "^") + _any_number(name) + "$")
            if not own and name not in names and not any(map(pattern.search, names)):
                yield Problem(path, _line(text, asked), f"there is no {name} in content/, and the game asks for it here")


def words(classes):
    """Returns all words in the code, and those in braces, such as {count}, which it replaces in texts. A column whose name is not
    among them is never read: declarations of columns do not count."""
    return {word for _, text in _sources(classes) for word in re.findall(r'\{\w+\}|\w+', re.sub(r"COLUMN\([^)]*\)", "", text))}


def _heirs(path, code):
    """Yields the code of the classes that derive from this file's class. They may name its layout."""
    for header, text in code.items():
        if f": public {path.stem} " in text:
            yield text + code.get(header.with_suffix(".cpp"), "")


def _is_there(name, names, following):
    """Returns whether `names` contains the name. If the code appends something to it, a name that begins like this is enough."""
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
    """Returns a pattern for a name with placeholders such as %02d and %s."""
    return re.sub(r"%0?\d*l*[du]", r"\\d+", re.escape(name)).replace("%s", ".+")


def _line(text, match):
    return text.count("\n", 0, match.start()) + 1
