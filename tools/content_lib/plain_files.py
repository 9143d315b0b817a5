"""Copies content/files: files that the game loads without changes, such as shaders, recordings and painted pictures."""
import hashlib
import pathlib
import re

from PIL import Image

from .job import Job
from .pictures import excess, picture, shown_at, size_of
from .problem import Problem

Image.MAX_IMAGE_PIXELS = None  # too large pictures get a message of our own


def plan(content, problems):
    folder = content / "files"
    for path in sorted(folder.rglob("*")):
        if path.is_file():
            name = path.relative_to(folder).as_posix()
            yield Job(name, copy, (name, str(path), hashlib.sha1(path.read_bytes()).hexdigest()))


def copy(name, path, _, drawing="", resolution=1):
    """`drawing` and `resolution`: the SVG text that a painting replaces, and its pixels a point. Both must have the same
    size."""
    file = pathlib.Path(path).read_bytes()
    if name.endswith((".png", ".jpg")) and not name.startswith("tmp/"):  # sounds have these names, too
        try:
            if _is_fine(path, drawing, resolution):
                file = shown_at(size_of(drawing), file)
        except (OSError, SyntaxError):
            raise Problem(path, 0, "is no PNG or JPEG picture, or only a part of one") from None
    return {name: file}


def _is_fine(path, drawing, resolution):
    """Whether a painting has two pixels a point. Raises a problem if its size is not that of the drawing."""
    with Image.open(path, formats=("PNG", "JPEG")) as painting:
        if complaint := excess(*painting.size):
            raise Problem(path, 0, complaint)
        painting.load()
        if not drawing or painting.size == (size := size_of(drawing)):
            return False
        if resolution == 2 and painting.format == "PNG" and painting.size == (2 * size[0], 2 * size[1]):
            return True
        # The game would show the painting in its own size, and not in that of its place on the screen.
        raise Problem(path, 0, "has {} x {} pixels, and the drawing {} x {}".format(*painting.size, *size))


def unseen(jobs, frames):
    """Finds paintings that the game would never show: by a misspelt name, or because their picture is part of a sheet."""
    shown = {_spelled(frame): sheet for frame, sheet in frames.items()} | {_spelled(job.name): job.name for job in jobs if job.make is picture}
    for job in jobs:
        name = job.name.rpartition(".sheet/")[2]
        if job.make is copy and re.search(r"\.(png|jpe?g|webp|gif)$", name, re.I) and (instead := shown.get(_spelled(name))):
            yield Problem(job.arguments[1], 0, f"is never shown: the game shows {instead}")


def _spelled(name):
    return tuple(part.lstrip("0") for part in re.findall("[a-z/]+|[0-9]+", name.rpartition(".")[0].lower()))
