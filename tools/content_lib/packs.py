"""content/files/packs.txt names the resource packs. The game ships an empty manifest for each, which names the
newest one's URL, so it downloads them all at its first start."""
import json
import re

from .job import Job


def plan(content, problems):
    host = _read(content / "files/settings.txt").get("storage_host", "")
    for name in _read(content / "files/packs.txt"):
        yield Job(f"manifest/prd/{name}.manifest", empty, (name, f"https://{host}/prd/packs/"))


def fetched(content):
    """A function that tells whether a pack brings the asset of that name."""
    patterns = " ".join(_read(content / "files/packs.txt").values()).split()
    named = [re.escape(pattern).replace(r"\*", "[^/]*") for pattern in patterns]
    return re.compile("|".join(["download/.*", *named])).fullmatch


def empty(name, address):
    manifest = {"version": "0", "package": address, "manifest": f"{address}{name}.manifest", "files": {}}
    return {f"manifest/prd/{name}.manifest": json.dumps(manifest).encode()}


def _read(path):
    """The "name = value" lines of a file that need not exist."""
    lines = path.read_text().splitlines() if path.exists() else []
    pairs = [line.split("=", 1) for line in lines if "=" in line and not line.startswith("#")]
    return {name.strip(): value.strip() for name, value in pairs}
