"""Makes PATH/NAME.fnt and PATH/NAME.png from each content/fonts/PATH/NAME.txt: a font of drawn letters for BitmapText.

Each line begins with some letters. Then come the name of a shape and its parameters, as in a list of pictures. The shape is drawn
once for each letter, which it gets as its parameter "text", and the letter's width as "wide".
"""
import shlex

from .job import Job
from .pictures import Frame, drawing_of, pack
from .problem import Problem
from .source import without_comment
from .template import Shapes


def plan(content, problems):
    folder, shapes = content / "fonts", Shapes(content / "shapes")
    for path in sorted(folder.rglob("*.txt")):
        name, letters = path.relative_to(folder).with_suffix("").as_posix(), []
        for number, line in enumerate(path.read_text().splitlines(), 1):
            words = shlex.split(without_comment(line))
            try:
                for letter in words[0] if words else "":
                    # Letters that are not Japanese are half as wide.
                    wide = 1 if ord(letter) > 0x2000 else 0.5
                    drawing = drawing_of(shapes, path, number, [*words[1:], f"text={letter}", f"wide={wide}"])
                    letters.append(Frame(letter, round(drawing.width), round(drawing.height), drawing.inside))
            except Problem as problem:
                problems.append(problem)
        if letters:
            yield Job(name + ".fnt", font, (name, tuple(letters)))


def font(name, letters):
    png, _, _, placed = pack(name, letters)
    picture = name + ".png"
    lines = [f"char id={ord(letter.name)} x={x} y={y} width={letter.width} height={letter.height}"
             f" xoffset=0 yoffset=0 xadvance={letter.width} page=0 chnl=0" for letter, x, y in placed]
    height = max(letter.height for letter in letters)
    head = [f'info face="{picture}" size={height}', f"common lineHeight={height} base={height} pages=1",
            f'page id=0 file="{picture}"', f"chars count={len(letters)}"]
    return {name + ".fnt": "\n".join(head + lines + [""]).encode(), name + ".png": png}
