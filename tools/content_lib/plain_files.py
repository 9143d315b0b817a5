"""content/files holds what the game loads as it stands, such as shaders, recordings and painted pictures."""
import hashlib
import pathlib

from .job import Job


def plan(content, problems):
    folder = content / "files"
    for path in sorted(folder.rglob("*")):
        if path.is_file():
            name = path.relative_to(folder).as_posix()
            yield Job(name, copy, (name, str(path), hashlib.sha1(path.read_bytes()).hexdigest()))


def copy(name, path, _):
    return {name: pathlib.Path(path).read_bytes()}
