"""What a build makes again, and what it removes."""
import contextlib
import io
import os
import signal
import sys
import tempfile
import unittest
from pathlib import Path
from unittest import mock

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))
import package
from painters import sources


def copy(out, source):
    out[0].write_text(Path(source).read_text())


def killed(out):
    os.kill(os.getpid(), signal.SIGKILL)


def copy_edited(out, source):
    """Somebody edits the source in that moment, if there is a new text for it."""
    if (text := Path(source).with_suffix(".new")).exists():
        text.replace(source)
    copy(out, source)


class Package(unittest.TestCase):
    def build(self, *sources, make=copy):
        jobs = [package.Job([f"{s.stem}.made"], make, (str(s),), [s]) for s in sources]
        package._seen.clear()
        with mock.patch.object(package, "all_jobs", lambda: jobs), contextlib.redirect_stdout(io.StringIO()) as said:
            self.assertEqual(package.build(self.out, "", 1), 0)
        return said.getvalue().partition("made,")[0].split()[-1:]             # how many were made

    def test_makes_what_is_missing_or_changed_and_removes_the_rest(self):
        with tempfile.TemporaryDirectory() as folder:
            self.out = Path(folder, "out")
            one, two = Path(folder, "one.txt"), Path(folder, "two.txt")
            one.write_text("Jena"), two.write_text("Ulm")
            self.assertEqual(self.build(one, two), ["2"])
            self.assertEqual(self.build(one, two), [])
            one.write_text("Eylau")
            self.assertEqual(self.build(one, two), ["1"])
            self.assertEqual((self.out / "one.made").read_text(), "Eylau")
            (self.out / "two.made").unlink()
            self.assertEqual(self.build(one, two), ["1"])
            self.assertEqual(self.build(one), [])
            self.assertFalse((self.out / "two.made").exists())

    def test_tells_when_no_path_holds_the_text(self):
        with tempfile.TemporaryDirectory() as folder, mock.patch.object(package, "all_jobs", lambda: [package.Job(["en/pieces.xml"], copy)]), \
                self.assertRaisesRegex(SystemExit, "xmlData/pieces"):
            package.build(Path(folder), "xmlData/pieces", 1)

    def test_a_killed_painter_is_told_once(self):
        jobs = [package.Job([f"{i}.made"], killed) for i in range(2000)]      # the first ones fall before the last are handed out
        # The hook: a thread of Python's own may stumble over a job that is handed out in that moment.
        with tempfile.TemporaryDirectory() as folder, mock.patch.object(package, "all_jobs", lambda: jobs), \
                mock.patch("threading.excepthook"), contextlib.redirect_stdout(io.StringIO()), contextlib.redirect_stderr(io.StringIO()) as said:
            self.assertEqual(package.build(Path(folder), "", 2), len(jobs))
        self.assertEqual(said.getvalue().count("killed"), 1)
        self.assertNotIn("Traceback", said.getvalue())

    def test_makes_again_what_changed_meanwhile(self):
        with tempfile.TemporaryDirectory() as folder:
            self.out = Path(folder, "out")
            source = Path(folder, "battle.txt")
            source.write_text("Jena"), source.with_suffix(".new").write_text("Ulm")
            self.assertEqual(self.build(source, make=copy_edited), ["1"])
            source.write_text("Jena")                     # and takes it back
            self.assertEqual(self.build(source, make=copy_edited), ["1"])
            self.assertEqual((self.out / "battle.made").read_text(), "Jena")

    def test_fewer_paint_where_other_programs_hold_the_memory(self):
        for free, painters in (500_000, 1), (5_000_000, 2), (50_000_000, 8):
            memory = f"MemTotal: 60000000 kB\nMemFree: 400000 kB\nMemAvailable: {free} kB\nBuffers: 0 kB\n"
            with mock.patch.object(Path, "read_text", lambda _: memory), mock.patch("os.cpu_count", lambda: 8):
                self.assertEqual(package.hands(), painters)

    def test_pictures_are_made_again_when_a_painter_changes(self):
        jobs = package.all_jobs()
        code = sources.needed({file for job in jobs for file in (sys.modules[job.make.__module__].__file__, *job.code)})
        self.assertLessEqual({*sources.HERE.glob("*.*")}, {*code})

    def test_levels_are_made_again_when_a_record_changes(self):
        from makers import levels
        code = {str(path.relative_to(levels.PROJECT)) for path in levels.code()}
        self.assertLessEqual({"src/battlemode/legion.h", "src/battlemode/action_record.cpp", "src/units/army.h", "src/foundation/record_stream.h",
                              "src/board/climate.cpp", "tools/levels/rules.cpp"}, code)


if __name__ == "__main__":
    unittest.main()
