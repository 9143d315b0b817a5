"""Reads the text files in content/."""
import pathlib
import re

from .problem import Problem


class Source(type(pathlib.Path())):
    """A path in content/. Its text must be in UTF-8, with or without a byte order mark."""

    def read_text(self, *_):
        data = self.read_bytes()
        try:
            return data.decode("utf-8-sig")
        except UnicodeDecodeError as error:
            line = data.count(b"\n", 0, error.start) + 1
            raise Problem(self, line, "is not written in UTF-8; save the file in that encoding") from None


def without_comment(line):
    """A comment begins with a "#" between blanks, unlike the colour "#ffcc00"."""
    return re.sub(r"(^|\s)#(\s.*|$)", "", line)
