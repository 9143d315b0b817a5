"""Plans a job for each file that the game loads, and carries out those with changed sources."""
import concurrent.futures
import functools
import hashlib
import json
import multiprocessing
import os
import pathlib
import re
import sys

from .problem import Problem
from .source import Source


def run(content, out, served):
    """`out` gets the files that are part of the app, `served` those that it downloads. Returns the exit status."""
    content, record = Source(content), out / ".record"
    last = json.loads(record.read_text()) if record.exists() else {"stamp": "", "jobs": {}, "served": []}
    classes = content.parent / "Classes"
    stamp = os.environ.get("SOUND_FONT", "") + "".join(map(_stamp, (content, pathlib.Path(__file__).parent, classes)))
    if (stamp == last["stamp"] and all((out / file).exists() for file in _files(last["jobs"]))
            and all((served / file).exists() for file in last["served"])):
        return 0

    # Only now: a run without changes should take no time.
    from . import boards, faults, fonts, layouts, needs, packs, palette, particles, pictures, plain_files, sounds, tables, voices
    if problems := [*faults.faults(content)]:
        return _tell(problems)
    jobs = {}
    palette.load(content, problems)
    for kind in (plain_files, packs, layouts, pictures, particles, fonts, boards, sounds, voices):
        for job in kind.plan(content, problems):
            other = jobs.setdefault(job.name, job)
            # A file in content/files, such as a painting, replaces what would be made under its name.
            if job != other and other.make is not plain_files.copy:
                problems.append(Problem(job.name, 0, "is made from two sources"))
            elif job != other and job.make is pictures.picture:
                jobs[job.name] = other._replace(arguments=(*other.arguments[:3], *job.arguments[1:]))
    keys = {name: _key(job, content) for name, job in jobs.items()}

    done = {name: old for name, old in last["jobs"].items()
            if keys.get(name) == old["key"] and all((out / file).exists() for file in old["files"])}
    due = [job for name, job in jobs.items() if name not in done]
    # Marked as still to be made: if this run is stopped and the change taken back, its new files would pass for the old
    # ones.
    for name in last["jobs"].keys() - done.keys():
        last["jobs"][name]["key"] = ""
    _write(record, json.dumps({**last, "stamp": ""}).encode())
    # Forked, so that the processes have the palette. The pool starts all of them at once, so it gets no more than there
    # are jobs.
    makers = max(1, min(len(due), os.cpu_count()))
    with concurrent.futures.ProcessPoolExecutor(makers, multiprocessing.get_context("fork")) as pool:
        for name, files, problem in pool.map(_make, due):
            if problem:
                problems.append(problem)
                continue
            for file, data in files.items():
                _write(out / file, data)
            done[name] = {"key": keys[name], "files": sorted(files)}
    for name in [name for name, job in done.items() if (jobs.keys() & job["files"]) - {name}]:
        problems.append(Problem(name, 0, "is drawn, but its picture lies in content/files: put both there"))
        del done[name]
    made = _files(done)
    # A stopped run leaves pictures that no record names. Those in drawn/ would stay for ever: their names are hashes.
    drawn = {f"drawn/{path.name}" for path in (out / "drawn").glob("*")}
    for file in (_files(last["jobs"]) | drawn) - made:
        (out / file).unlink(missing_ok=True)

    # After an error, these checks would report files that were not made.
    if not problems:
        frames = pictures.frames(out, made)
        problems += needs.lacking_pictures(classes, made | frames.keys())
        problems += plain_files.unseen(jobs.values(), frames)
    archives = {} if problems else tables.archives(content, made, problems)
    for file, data in archives.items():
        _write(served / file, data)

    _write(record, json.dumps({"stamp": "" if problems else stamp, "jobs": done, "served": [*archives]}).encode())
    return _tell(problems)


def _tell(problems):
    for problem in sorted(set(map(str, problems))):
        print(problem, file=sys.stderr)
    return 1 if problems else 0


def _make(job):
    try:
        return job.name, job.make(*job.arguments), None
    except Problem as problem:
        return job.name, {}, problem


def _files(jobs):
    return {file for job in jobs.values() for file in job["files"]}


def _write(path, data):
    path.parent.mkdir(parents=True, exist_ok=True)
    partial = path.with_name(path.name + ".part")
    partial.write_bytes(data)
    partial.replace(path)


def _key(job, content):
    """Changes with the job's sources or the tool's code. Leaves out the path of `content`, which the arguments contain for
    error messages: so another checkout has the same keys."""
    return hashlib.sha1((_code(job.make.__module__) + repr(job.arguments).replace(str(content), "")).encode()).hexdigest()


@functools.cache
def _code(module):
    """Of the module, and of the tool's modules that it imports."""
    text = pathlib.Path(sys.modules[module].__file__).read_text()
    words = re.findall(r"\w+", " ".join(re.findall(r"^from \.(.*)", text, re.M)))
    used = [name for word in words if (name := f"{__package__}.{word}") in sys.modules]
    return text + "".join(map(_code, used))


def _stamp(place):
    """Changes with the file, or with any file of the folder. To be quick, it reads only their times and sizes."""
    digest = hashlib.sha1()
    for root, folders, files in [(place.parent, [], [place.name])] if place.is_file() else os.walk(place):
        folders.sort()
        for name in sorted(files):
            path = os.path.join(root, name)
            status = os.stat(path)
            digest.update(f"{path} {status.st_mtime_ns} {status.st_size}\n".encode())
    return digest.hexdigest()
