"""Paths in content/, and comments in its text files."""
import pathlib
import re

from .problem import Problem


class Source(type(pathlib.Path())):
    """Its texts are UTF-8, with a byte order mark or without."""

    def read_text(self, *_):
        data = self.read_bytes()
        try:
            return data.decode("utf-8-sig")
        except UnicodeDecodeError as error:
            line = data.count(b"\n", 0, error.start) + 1
            raise Problem(self, line, "is not written in UTF-8; save the file in that encoding") from None


def without_comment(line):
    """A comment begins with a "#" between blanks: "#ffcc00" is none."""
    return re.sub(r"(^|\s)#(\s.*|$)", "", line)
