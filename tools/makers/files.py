"""Files that the game reads as people wrote them: layouts and scenes."""
import shutil
from pathlib import Path
from package import CONTENT, Job


def copy(out, source):
    shutil.copyfile(source, out[0])


def jobs():
    found = []
    for folder in ("layouts", "scenes"):
        root = CONTENT / folder
        for f in sorted(root.rglob("*.xml")):
            target = f.relative_to(root) if folder == "layouts" else Path(folder) / f.relative_to(root)
            found.append(Job([str(target)], copy, (str(f),), [f], weight=.01))
    return found
