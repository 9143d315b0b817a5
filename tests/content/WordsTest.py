"""Words that are drawn in pictures can be read: their letters stand out from what surrounds them.

    tests/content/WordsTest.py RECORD

The record names the pictures that were fine, so that only others are drawn again.
"""
import hashlib
import io
import multiprocessing
import pathlib
import re
import sys
import unittest

import numpy
from PIL import Image

root = pathlib.Path(__file__).resolve().parents[2]
sys.dont_write_bytecode = True
sys.path.insert(0, str(root / "tools"))
from content_lib import layouts, palette, pictures

least = 3  # such words are large or bold
letters = re.compile(r'<text ([^>]*)fill="(#\w+)" stroke="\2"([^>]*)>([^<]*)</text>')


def brightness(colors):
    parts = numpy.asarray(colors) / 255
    linear = numpy.where(parts <= 0.04045, parts / 12.92, ((parts + 0.055) / 1.055) ** 2.4)
    return linear @ (0.2126, 0.7152, 0.0722)


def pixels(svg):
    return numpy.array(Image.open(io.BytesIO(pictures.render(svg, 1)[0])).convert("RGBA")).astype(int)


def faults(job):
    """The words of a picture that melt into it, each colour with its contrast."""
    name, svg = job
    # Of a word with an outline, the letters are drawn last.
    words = {match[4]: match for match in letters.finditer(svg)}
    bare_svg = letters.sub(lambda match: "" if match.span() == words[match[4]].span() else match[0], svg)
    whole, bare, found = pixels(svg), pixels(bare_svg), []
    changed = (whole != bare).any(axis=2)
    for fill in {match[2] for match in words.values()}:
        color = numpy.array([int(fill[i:i + 2], 16) for i in (1, 3, 5)])
        drawn = changed & (numpy.abs(whole[..., :3] - color).max(axis=2) < 3)
        near = numpy.zeros_like(drawn)
        for y, x in (3, 0), (-3, 0), (0, 3), (0, -3):
            near |= numpy.roll(drawn, (y, x), (0, 1))
        ring = bare[near & ~drawn & (bare[..., 3] > 230)][:, :3]
        if len(ring) <= near.sum() / 8:
            continue  # it lies on another picture
        dark, light = numpy.sort([numpy.full(len(ring), brightness(color)), brightness(ring)], axis=0)
        contrast = numpy.quantile((light + 0.05) / (dark + 0.05), 0.25)
        if contrast < least:
            found.append(f"{name}: {' '.join(word for word in words if words[word][2] == fill)} has {contrast:.1f}")
    return found


class Words(unittest.TestCase):
    def test_words_in_pictures_can_be_read(self):
        palette.load(root / "content", problems := [])
        jobs = [job for kind in (pictures, layouts) for job in kind.plan(root / "content", problems)]
        drawn = [job.arguments[:2] for job in jobs if job.make is pictures.picture]
        for job in jobs:
            if job.make is pictures.sheet:
                drawn += [(f"{job.name}/{frame.name}", f'<svg xmlns="http://www.w3.org/2000/svg" width="{frame.width}" '
                           f'height="{frame.height}">{frame.inside}</svg>') for frame in job.arguments[1]]
        # Pictures with the same colours in the same order differ only in words and measures: one stands for all.
        by_colors = {tuple(re.findall(r"#\w{6}", svg)): (name, svg) for name, svg in drawn if letters.search(svg)}
        check = pathlib.Path(__file__).read_text()
        keys = {hashlib.sha1((check + svg).encode()).hexdigest(): (name, svg) for name, svg in by_colors.values()}
        fine = set(record.read_text().split()) if record.exists() else set()
        with multiprocessing.Pool() as pool:
            found = sum(pool.map(faults, [job for key, job in keys.items() if key not in fine], chunksize=4), [])
        self.assertFalse(problems + found, "\n" + "\n".join(sorted(found)))
        record.write_text("\n".join(keys))


if __name__ == "__main__":
    record = pathlib.Path(sys.argv.pop())
    unittest.main()
