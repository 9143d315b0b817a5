"""Makes a manifest for each resource pack in content/files/packs.txt. It is empty but for the URL of the newest one, so that
the game downloads all packs at its first start."""
import json
import re

from .job import Job


def plan(content, problems):
    host = _read(content / "files/settings.txt").get("storage_host", "")
    for name in _read(content / "files/packs.txt"):
        yield Job(f"manifest/prd/{name}.manifest", empty, (name, f"https://{host}/prd/packs/"))


def fetched(content):
    """Returns a function that tells whether an asset belongs to a pack."""
    patterns = " ".join(_read(content / "files/packs.txt").values()).split()
    named = [re.escape(pattern).replace(r"\*", "[^/]*") for pattern in patterns]
    return re.compile("|".join(["download/.*", *named])).fullmatch


def empty(name, address):
    manifest = {"version": "0", "package": address, "manifest": f"{address}{name}.manifest", "files": {}}
    return {f"manifest/prd/{name}.manifest": json.dumps(manifest).encode()}


def _read(path):
    """The values of lines "name = value" by name; none without such a file."""
    lines = path.read_text().splitlines() if path.exists() else []
    pairs = [line.split("=", 1) for line in lines if "=" in line and not line.startswith("#")]
    return {name.strip(): value.strip() for name, value in pairs}
