"""Checks that words in pictures can be read: their letters must have enough contrast to what surrounds them.

    tests/content/WordsTest.py RECORD

The file RECORD lists the pictures that have passed, by their contents. Only new and changed ones are checked again.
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

min_contrast = 3  # enough for large or bold words
letters = re.compile(r'<text ([^>]*)fill="(#\w+)" stroke="\2"([^>]*)>([^<]*)</text>')


def brightness(colors):
    """From 0 for black to 1 for white, as the eye sees it."""
    parts = numpy.asarray(colors) / 255
    linear = numpy.where(parts <= 0.04045, parts / 12.92, ((parts + 0.055) / 1.055) ** 2.4)
    return linear @ (0.2126, 0.7152, 0.0722)


def pixels(svg):
    return numpy.array(Image.open(io.BytesIO(pictures.render(svg, 1)[0])).convert("RGBA")).astype(int)


def find_unreadable_words(job):
    """A line for each colour of letters with too little contrast. Draws the picture with and without its words, and compares
    the letters with the pixels around them."""
    name, svg = job
    # A word with an outline is there twice. Its letters come last, and replace the outline's entry.
    words = {match[4]: match for match in letters.finditer(svg)}
    svg_without_words = letters.sub(lambda match: "" if match.span() == words[match[4]].span() else match[0], svg)
    picture, background, found = pixels(svg), pixels(svg_without_words), []
    changed = (picture != background).any(axis=2)
    for fill in {match[2] for match in words.values()}:
        color = numpy.array([int(fill[i:i + 2], 16) for i in (1, 3, 5)])
        is_letter = changed & (numpy.abs(picture[..., :3] - color).max(axis=2) < 3)
        is_near_letter = numpy.zeros_like(is_letter)
        for y, x in (3, 0), (-3, 0), (0, 3), (0, -3):
            is_near_letter |= numpy.roll(is_letter, (y, x), (0, 1))
        is_opaque = background[..., 3] > 230
        surroundings = background[is_near_letter & ~is_letter & is_opaque][:, :3]
        if len(surroundings) <= is_near_letter.sum() / 8:
            continue  # mostly transparent: the game shows the picture in front of another one
        dark, light = numpy.sort([numpy.full(len(surroundings), brightness(color)), brightness(surroundings)], axis=0)
        contrast = numpy.quantile((light + 0.05) / (dark + 0.05), 0.25)
        if contrast < min_contrast:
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
        # Pictures with the same colours in the same order differ only in words and sizes: one is enough.
        by_colors = {tuple(re.findall(r"#\w{6}", svg)): (name, svg) for name, svg in drawn if letters.search(svg)}
        this_test = pathlib.Path(__file__).read_text()  # a change of the test checks all pictures again
        keys = {hashlib.sha1((this_test + svg).encode()).hexdigest(): (name, svg) for name, svg in by_colors.values()}
        passed = set(record.read_text().split()) if record.exists() else set()
        unchecked = [job for key, job in keys.items() if key not in passed]
        with multiprocessing.Pool() as pool:
            found = sum(pool.map(find_unreadable_words, unchecked, chunksize=4), [])
        self.assertFalse(problems + found, "\n" + "\n".join(sorted(found)))
        record.write_text("\n".join(keys))


if __name__ == "__main__":
    record = pathlib.Path(sys.argv.pop())
    unittest.main()
