"""A step of the build, which makes one or more files for the game."""
from typing import Callable, NamedTuple


class Job(NamedTuple):
    """`make` returns the content of each file by name. It depends only on `arguments`: if they are the same as last time,
    nothing has to be made."""
    name: str
    make: Callable
    arguments: tuple
