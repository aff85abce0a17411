"""Whose code a picture is painted by."""
import functools, re
from pathlib import Path

HERE = Path(__file__).parent


@functools.lru_cache(None)
def text(file):
    """As it was when the program started: somebody may edit it meanwhile."""
    return file.read_text(encoding="utf-8")


@functools.lru_cache(None)
def imported(file):
    """The painters that a file imports at its top, and the C++ beside them."""
    names = re.findall(r"^from painters(?:\.(\w+) import .+| import (.+))", text(file), re.M)
    files = [HERE / (name + ending) for one, more in names for name in (one or more).split(", ") for ending in (".py", ".cpp")]
    return [f for f in files if f.exists()]


def needed(files):
    """These files, and all painters that they import, directly or not."""
    found, waiting = set(), [*map(Path, files)]
    while waiting:
        if (file := waiting.pop()) not in found:
            found.add(file)
            waiting += imported(file)
    return sorted(found)
