"""Which rooms of src/ may know of which."""
import re
import unittest
from pathlib import Path

SOURCES = Path(__file__).resolve().parents[2] / "src"

SCENE, STAGE = {"engine/scene"}, {"engine/scene", "engine/stage"}
BASE = {"engine/scene", "engine/services", "foundation", "data"}
RULES = BASE | {"profile", "units", "board", "ai", "battlemode"}
UI = BASE | STAGE | {"profile", "ui"}
SCREENS = RULES | UI | {"screens"}
KNOWS = {"engine/scene": SCENE, "engine/services": SCENE, "engine/stage": STAGE, "driver": STAGE, "foundation": BASE, "data": BASE, "profile": BASE,
         "units": RULES, "board": RULES, "ai": RULES, "battlemode": RULES, "ui": UI, "screens": SCREENS, "start": SCREENS}


def room(path):
    """A folder's own screens/ belongs to the screens."""
    parts = path.relative_to(SOURCES).parts[:-1]
    return "screens" if "screens" in parts else "/".join(parts[:2 if parts[0] == "engine" else 1])


class Rooms(unittest.TestCase):
    def test_include_only_what_they_may_lean_on(self):
        for path in SOURCES.glob("*/**/*.*"):
            for name in re.findall(r'^#include "(.+)"', path.read_text(encoding="utf-8"), re.M):
                used = SOURCES / name if (SOURCES / name).exists() else path.parent / name
                if (other := room(used.resolve())) != (own := room(path)):
                    self.assertIn(other, KNOWS[own], f"{path.relative_to(SOURCES)} includes {name}")

    def test_name_what_the_compiler_would_free_twice(self):
        """GCC 12 does it without a warning: see engine/scene/steps.h. Of what is put together in braces, only the compiler knows whether it holds
        anything."""
        chosen, captures = r"(runOn)?\([^;]*\?", r"[^;]*[(,]\s*\[[^]]"
        for path in SOURCES.glob("**/*.*"):
            self.assertNotRegex(path.read_text(encoding="utf-8"), f"co_await ({chosen}|{captures})", path)


if __name__ == "__main__":
    unittest.main()
