"""What the builder has to do for one of the things that the game loads."""
from typing import Callable, NamedTuple


class Job(NamedTuple):
    """A function and its arguments, which hold everything that its result depends on; the result is a table from file
    names to their bytes. So a job whose arguments are the same as last time has nothing to do."""
    name: str
    make: Callable
    arguments: tuple
