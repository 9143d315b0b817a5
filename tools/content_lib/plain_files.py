"""content/files holds what the game loads as it stands, such as shaders, recordings and painted pictures."""
import hashlib
import pathlib

from PIL import Image

from .job import Job
from .pictures import excess, size_of
from .problem import Problem

Image.MAX_IMAGE_PIXELS = None  # what is too large is told below


def plan(content, problems):
    folder = content / "files"
    for path in sorted(folder.rglob("*")):
        if path.is_file():
            name = path.relative_to(folder).as_posix()
            yield Job(name, copy, (name, str(path), hashlib.sha1(path.read_bytes()).hexdigest()))


def copy(name, path, _, drawing=""):
    """`drawing` is the one whose place a painting takes."""
    if name.endswith((".png", ".jpg")) and not name.startswith("tmp/"):  # sounds are called so, too
        try:
            _check(path, drawing)
        except (OSError, SyntaxError):
            raise Problem(path, 0, "is no PNG or JPEG picture, or only a part of one") from None
    return {name: pathlib.Path(path).read_bytes()}


def _check(path, drawing):
    with Image.open(path, formats=("PNG", "JPEG")) as picture:
        if complaint := excess(*picture.size):
            raise Problem(path, 0, complaint)
        if drawing and picture.size != size_of(drawing):  # screens show it as large as it is
            raise Problem(path, 0, "has {} x {} pixels, and the drawing {} x {}".format(*picture.size, *size_of(drawing)))
        picture.load()
