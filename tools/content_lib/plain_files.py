"""content/files holds what the game loads as it stands, such as shaders, recordings and painted pictures."""
import hashlib
import pathlib
import re

from PIL import Image

from .job import Job
from .pictures import excess, picture, shown_at, size_of
from .problem import Problem

Image.MAX_IMAGE_PIXELS = None  # what is too large is told below


def plan(content, problems):
    folder = content / "files"
    for path in sorted(folder.rglob("*")):
        if path.is_file():
            name = path.relative_to(folder).as_posix()
            yield Job(name, copy, (name, str(path), hashlib.sha1(path.read_bytes()).hexdigest()))


def copy(name, path, _, drawing="", resolution=1):
    """`drawing` is the one whose place a painting takes, and `resolution` how many pixels a point it has."""
    file = pathlib.Path(path).read_bytes()
    if name.endswith((".png", ".jpg")) and not name.startswith("tmp/"):  # sounds are called so, too
        try:
            if _is_fine(path, drawing, resolution):
                file = shown_at(size_of(drawing), file)
        except (OSError, SyntaxError):
            raise Problem(path, 0, "is no PNG or JPEG picture, or only a part of one") from None
    return {name: file}


def _is_fine(path, drawing, resolution):
    """Whether the painting has two pixels a point, as most drawings have."""
    with Image.open(path, formats=("PNG", "JPEG")) as painting:
        if complaint := excess(*painting.size):
            raise Problem(path, 0, complaint)
        painting.load()
        if not drawing or painting.size == (size := size_of(drawing)):
            return False
        if resolution == 2 and painting.format == "PNG" and painting.size == (2 * size[0], 2 * size[1]):
            return True
        # Screens show it as large as it is.
        raise Problem(path, 0, "has {} x {} pixels, and the drawing {} x {}".format(*painting.size, *size))


def unseen(jobs, frames):
    """Paintings that the game never shows: their name is almost a picture's, or that of a single frame in a sheet."""
    shown = {_spelled(frame): sheet for frame, sheet in frames.items()} | {_spelled(job.name): job.name for job in jobs if job.make is picture}
    for job in jobs:
        name = job.name.rpartition(".sheet/")[2]
        if job.make is copy and re.search(r"\.(png|jpe?g|webp|gif)$", name, re.I) and (instead := shown.get(_spelled(name))):
            yield Problem(job.arguments[1], 0, f"is never shown: the game shows {instead}")


def _spelled(name):
    return tuple(part.lstrip("0") for part in re.findall("[a-z/]+|[0-9]+", name.rpartition(".")[0].lower()))
