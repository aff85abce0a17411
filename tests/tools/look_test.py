"""The folder that copies of the project share."""
import os
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

TOOLS = Path(__file__).resolve().parents[2] / "tools"


def start(folder):
    return subprocess.run([sys.executable, "-c", "from painters import look"], cwd=TOOLS, env={**os.environ, "LOOK_CACHE": folder}, capture_output=True, text=True)


class SharedFolder(unittest.TestCase):
    def test_is_this_users_alone(self):
        with tempfile.TemporaryDirectory() as place:
            cache = Path(place, "look-cache-%d" % os.getuid())
            cache.mkdir(mode=0o777)
            self.assertEqual(start(place).returncode, 0)
            self.assertEqual(cache.stat().st_mode & 0o777, 0o700)

    def test_follows_no_link(self):
        with tempfile.TemporaryDirectory() as place, tempfile.TemporaryDirectory() as elsewhere:
            Path(place, "look-cache-%d" % os.getuid()).symlink_to(elsewhere)
            refused = start(place)
            self.assertNotEqual(refused.returncode, 0)
            self.assertIn("LOOK_CACHE", refused.stderr)
            self.assertEqual(os.listdir(elsewhere), [])


if __name__ == "__main__":
    unittest.main()
