"""content/files holds what the game loads as it stands, such as shaders, recordings and painted pictures."""
import hashlib
import pathlib

import gi

gi.require_version("GdkPixbuf", "2.0")
from gi.repository import GdkPixbuf

from .job import Job
from .pictures import excess
from .problem import Problem


def plan(content, problems):
    folder = content / "files"
    for path in sorted(folder.rglob("*")):
        if path.is_file():
            name = path.relative_to(folder).as_posix()
            yield Job(name, copy, (name, str(path), hashlib.sha1(path.read_bytes()).hexdigest()))


def copy(name, path, _):
    _, width, height = GdkPixbuf.Pixbuf.get_file_info(path)  # -1 when it is no picture
    if complaint := excess(width, height):
        raise Problem(path, 0, complaint)
    return {name: pathlib.Path(path).read_bytes()}
