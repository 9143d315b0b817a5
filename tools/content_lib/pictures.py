"""Draws the pictures of content/pictures.

A file NAME.svg is one picture. A file NAME.list has a picture in each line: its name, a shape and the shape's parameters. The
pictures in a folder NAME.sheet are put together in a sprite sheet, NAME.png with its list NAME.plist.
"""
import hashlib
import math
import pathlib
import plistlib
import re
import shlex
import struct
import zlib
from functools import partial
from typing import NamedTuple

import cairo
import gi
import numpy

gi.require_version("Rsvg", "2.0")
from gi.repository import GLib, Rsvg

from . import packs
from .job import Job
from .problem import Problem
from .source import without_comment
from .template import Drawing, Shapes, leaves_marks, number, parse

most_side = 2048  # pixels: some phones cannot show more
gap = 6  # pixels between a sheet's pictures: else the edge of one would show its neighbour


class Frame(NamedTuple):
    name: str
    width: int
    height: int
    inside: str  # SVG


def plan(content, problems):
    shapes, folder = Shapes(content / "shapes"), content / "pictures"
    jobs, sheets, is_fetched = [], {}, packs.fetched(content)
    for name, draw in _pictures(shapes, folder, problems):
        try:
            drawing = draw()
        except Problem as problem:
            problems.append(problem)
            continue
        sheet_name, found, frame = name.rpartition(".sheet/")
        if found:
            size = round(drawing.width), round(drawing.height)
            frames = sheets.setdefault(sheet_name, [])
            if any(frame == other.name for other in frames):
                problems.append(Problem(name, 0, "is made from two sources"))
            frames.append(Frame(frame, *size, drawing.inside))
        else:
            # Older apps download packs, too, and would show pictures with more than one pixel a point too large.
            jobs.append(Job(name, picture, (name, drawing.svg(), 1 if is_fetched(name) else drawing.resolution)))
    return jobs + [Job(name + ".plist", sheet, (name, tuple(frames))) for name, frames in sheets.items()]


def _pictures(shapes, folder, problems):
    for path in sorted(folder.rglob("*.svg")):
        name = path.relative_to(folder).with_suffix(".png").as_posix()
        yield name, partial(_own_drawing, shapes, path, _prefix(name))
    for path in sorted(folder.rglob("*.list")):
        for line_number, line in enumerate(path.read_text().splitlines(), 1):
            try:
                for words in entries(path, line_number, line):
                    name = (path.parent.relative_to(folder) / words[0]).as_posix()
                    yield name, partial(_listed_drawing, shapes, path, line_number, words[1:], _prefix(name))
            except Problem as problem:
                problems.append(problem)


def _own_drawing(shapes, path, prefix):
    return Drawing(shapes, path, parse(path), {}, prefix)


def _listed_drawing(shapes, path, line, words, prefix):
    drawing = drawing_of(shapes, path, line, words, prefix)
    if not leaves_marks(drawing.inside):
        raise Problem(path, line, f"'{' '.join(words)}' draws nothing")
    return drawing


def entries(path, line_number, line):
    """The words of the line, several times if it ends in "for n in 1..6", with {n} or {n:02} replaced; none for a
    comment."""
    line, _, loop = without_comment(line).partition(" for ")
    if not line.strip():
        return []
    if not loop:
        return [shlex.split(line)]
    match = re.fullmatch(r"(\w+) in (?:(\d+)\.\.(\d+)|(.+))", loop.strip())
    if not match:
        raise Problem(path, line_number, f"'for {loop}' should read like 'for n in 1..6' or 'for n in red blue'")
    name, first, last, words = match.groups()
    values = range(int(first), int(last) + 1) if first else map(number, words.split())
    return [[word.format(**{name: value}) for word in shlex.split(line)] for value in values]


def drawing_of(shapes, path, line, words, prefix="n"):
    """`words`: a shape's name, then NAME=VALUE for its parameters."""
    shape = shapes[words[0]] if words else None
    if not shape:
        raise Problem(path, line, f"expected the name of a shape, not '{' '.join(words[:1])}'")
    parameters = {}
    for word in words[1:]:
        name, found, value = word.partition("=")
        if not found:
            raise Problem(path, line, f"expected NAME=VALUE, not '{word}'")
        parameters[name] = number(value)
    try:
        return Drawing(shapes, *shape, parameters, prefix)
    except Problem as problem:
        raise Problem(path, line, f"{pathlib.Path(problem.file).name}:{problem.line}: {problem.message}") from None


def _prefix(name):
    """Begins all ids in a drawing: the drawings of a sheet are one SVG file, in which no id may be there twice."""
    return f"n{zlib.crc32(name.encode()):x}-"


class Orders:
    """Jobs for the pictures that layouts and particles describe themselves, such as {button text=OK}."""

    def __init__(self, content, problems):
        self.shapes, self.problems, self.jobs = Shapes(content / "shapes"), problems, {}

    def fill(self, path, line, text):
        """Replaces each description of a picture by the picture's file name."""
        return re.sub(r"\{([^{}]+)\}", lambda order: self._draw(path, line, shlex.split(order[1])), text)

    def _draw(self, path, line, words):
        try:
            drawing = drawing_of(self.shapes, path, line, words)
            svg = drawing.svg()
        except Problem as problem:
            self.problems.append(problem)
            return ""
        name = f"drawn/{words[0]}-{hashlib.sha1(svg.encode()).hexdigest()[:10]}.png"
        self.jobs[name] = Job(name, picture, (name, svg, drawing.resolution))
        return name


def excess(width, height):
    """A complaint about a picture that is too large for phones, or ""."""
    if max(width, height) > most_side:
        return f"has {width:.0f} x {height:.0f} pixels; phones take {most_side} each way"
    return ""


def size_of(svg):
    """In pixels."""
    _, width, height = Rsvg.Handle.new_from_data(svg.encode()).get_intrinsic_size_in_pixels()
    return math.ceil(width), math.ceil(height)


def render(svg, resolution):
    """Returns a PNG file and "", or an empty file and an error message. `resolution`: pixels a point; only one if the
    picture would be too large for phones."""
    try:
        drawing = Rsvg.Handle.new_from_data(svg.encode())
    except GLib.Error as error:
        return b"", error.message
    _, width, height = drawing.get_intrinsic_size_in_pixels()
    if complaint := excess(width, height):
        return b"", complaint
    points = math.ceil(width), math.ceil(height)
    fine = resolution if resolution * max(points) <= most_side else 1
    canvas = cairo.ImageSurface(cairo.FORMAT_ARGB32, *(side * fine for side in points))
    area = Rsvg.Rectangle()
    area.width, area.height = width * fine, height * fine
    drawing.render_document(cairo.Context(canvas), area)
    file = _png(_pixels(canvas))
    return file if fine == 1 else shown_at(points, file), ""


def shown_at(points, png):
    """Notes the size on the screen directly after the PNG file's header, where Image.cpp expects it."""
    header = 33
    return png[:header] + _chunk(b"ptSz", struct.pack(">II", *points)) + png[header:]


def _chunk(name, data):
    return struct.pack(">I", len(data)) + name + data + struct.pack(">I", zlib.crc32(name + data))


def _pixels(canvas):
    """Red, green, blue and, unless the picture is opaque, alpha. Cairo has another order, and colours that are multiplied by
    alpha."""
    shape = canvas.get_height(), canvas.get_width(), 4
    pixels = numpy.ndarray(shape, "uint8", canvas.get_data(), strides=(canvas.get_stride(), 4, 1))[..., [2, 1, 0, 3]]
    alpha = pixels[..., 3]
    if alpha.min() == 255:
        return pixels[..., :3]
    translucent = (alpha > 0) & (alpha < 255)
    share = alpha[translucent, None].astype("uint16")
    pixels[translucent, :3] = (pixels[translucent, :3].astype("uint16") * 255 + share // 2) // share
    return pixels


def _png(pixels):
    """Without filters: with the flat colours of our drawings, the file is a quarter smaller, and a phone decodes it in
    little more than half the time. zlib's level 9 would take twice as long as 8, and save only one percent."""
    height, width, channels = pixels.shape
    rows = numpy.insert(pixels.reshape(height, -1), 0, 0, axis=1).tobytes()  # 0: no filter
    head = struct.pack(">IIBBBBB", width, height, 8, {3: 2, 4: 6}[channels], 0, 0, 0)
    return b"\x89PNG\r\n\x1a\n" + _chunk(b"IHDR", head) + _chunk(b"IDAT", zlib.compress(rows, 8)) + _chunk(b"IEND", b"")


def picture(name, svg, resolution):
    png, complaint = render(svg, resolution)
    if not png:
        raise Problem(name, 0, complaint)
    return {name: png}


def pack(name, frames):
    """Puts all frames into one picture, in rows. Returns it with its width and height, and each frame with its position."""
    x, y, row, places = gap, gap, 0, {}
    for frame in frames:
        if frame[1:] in places:  # identical to an earlier one
            continue
        if x + frame.width + gap > most_side:
            x, y, row = gap, y + row + gap, 0
        places[frame[1:]] = x, y
        x, row = x + frame.width + gap, max(row, frame.height)
    placed = [(frame, *places[frame[1:]]) for frame in frames]
    width, height = max(x + frame.width for frame, x, _ in placed) + gap, y + row + gap
    if height > most_side:
        raise Problem(name, 0, f"is {height} pixels high; phones take {most_side}: part it in two")
    svg = "".join(f'<svg x="{x}" y="{y}" width="{frame_width}" height="{frame_height}">{inside}</svg>'
                  for (frame_width, frame_height, inside), (x, y) in places.items())
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}">{svg}</svg>'
    # Sheets are large, and artists may paint them anew: one pixel a point.
    return picture(name, svg, 1)[name], width, height, placed


def sheet(name, frames):
    tallest_first = sorted(frames, key=lambda frame: (-frame.height, frame.name))
    png, width, height, placed = pack(name + ".sheet", tallest_first)
    image = pathlib.PurePath(name).name + ".png"
    size = f"{{{width},{height}}}"
    table = {
        "frames": {frame.name: {
            "frame": f"{{{{{x},{y}}},{{{frame.width},{frame.height}}}}}",
            "offset": "{0,0}",
            "rotated": False,
            "sourceColorRect": f"{{{{0,0}},{{{frame.width},{frame.height}}}}}",
            "sourceSize": f"{{{frame.width},{frame.height}}}",
        } for frame, x, y in placed},
        "metadata": {"format": 2, "size": size, "textureFileName": image, "realTextureFileName": image},
    }
    return {name + ".plist": plistlib.dumps(table), name + ".png": png}


def frames(folder, files):
    """The names of all pictures in sheets, each with its sheet's file."""
    return {name: file.removesuffix(".plist") + ".png" for file in files if file.endswith(".plist")
            for name in plistlib.loads((folder / file).read_bytes()).get("frames", ())}
