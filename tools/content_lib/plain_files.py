"""content/files holds what the game loads as it stands, such as shaders."""
from .job import Job


def plan(content, problems):
    folder = content / "files"
    for path in sorted(folder.rglob("*")):
        if path.is_file():
            name = path.relative_to(folder).as_posix()
            yield Job(name, copy, (name, path.read_bytes()))


def copy(name, data):
    return {name: data}
