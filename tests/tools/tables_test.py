"""The merging of numbers and texts, and what stops it."""
import sys
import tempfile
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))
from makers import tables


class Tables(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = tables.CONTENT = Path(folder.name)

    def file(self, name, text):
        path = self.folder / name
        path.write_text(text, encoding="utf-8")
        return str(path)

    def merged(self, numbers, *texts):
        out = [self.folder / f"out{i}" for i in range(len(texts))]
        files = [self.file(f"text{i}.xml", t) for i, t in enumerate(texts)]
        tables.localised(out, self.file("numbers.xml", numbers), "Cinemas/Cinema/frame", files)
        return [o.read_text(encoding="utf-8") for o in out]

    NUMBERS = '<Cinemas>\n<Cinema id="1">\n<frame pos="0"/>\n<frame pos="1"/></Cinema><Cinema id="2"/></Cinemas>'
    TEXTS = '<Cinemas><Cinema id="2" name="b"/><Cinema id="1" name="a"><frame text="x"/><frame text="é &amp; \'"/></Cinema></Cinemas>'

    def test_texts_find_their_numbers_by_id_or_by_order_and_lines_stay(self):
        out = self.merged(self.NUMBERS, self.TEXTS, self.TEXTS.replace("é", "中"))[1].split("\n")
        self.assertEqual(out[1], '<Cinema id="1" name="a">')
        self.assertEqual(out[3], '<frame pos="1" text="中 &amp; \'"/></Cinema><Cinema id="2" name="b"/></Cinemas>')

    def test_faults_name_file_line_and_element(self):
        for change, complaint in {
            ('id="2" name', 'id="3" name'): 'text1.xml:1: <Cinema id="3"> has no counterpart',
            (' name="b"', ""): 'text1.xml:1: <Cinema id="2"> lacks "name"',
            (' text="x"', ""): 'lacks "text"',
            ('<frame text="x"/>', ""): "numbers.xml:4: <frame> has no texts",
            ('text="x"', 'text="x" pos="1"'): 'has "pos", and so has numbers.xml:3',
            ("<frame text", "<fame text"): "<fame> is unknown here, <frame> is expected",
            ('<Cinema id="2" name="b"/>', '<Cinema id="1" name="b"/>'): "stands here twice",
            ("</Cinemas>", ""): "text1.xml:1: ",
        }.items():
            with self.subTest(complaint), self.assertRaises(tables.Fault) as raised:
                self.merged(self.NUMBERS, self.TEXTS, self.TEXTS.replace(*change, 1))
            self.assertIn(complaint, str(raised.exception))

    def test_text_tables_of_all_languages_agree(self):
        def check(one, other):
            files = [self.file("en.txt", one), self.file("zh.txt", other)]
            tables.text_tables([self.folder / "a", self.folder / "b"], *files)

        check("# note\n\na={0} of {1}\nb=\n", "a={1}={0}\nb=x\n")
        for other, complaint in {"a={0}\n": "zh.txt: b is missing; en.txt:2 has it", "a=\nb=\n": "a has other values to fill in than in",
                                 "a={0}\nb=\na=\n": "zh.txt:3: a stands in line 1 already", "a={0}\nb=\nc\n": "zh.txt:3: there is no ="}.items():
            with self.subTest(complaint), self.assertRaises(tables.Fault) as raised:
                check("a={0}\nb=\n", other)
            self.assertIn(complaint, str(raised.exception))


if __name__ == "__main__":
    unittest.main()
