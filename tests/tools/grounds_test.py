"""The texts of the battle boards: whole rows, known letters, and bridges and fords that a road crosses from one bank to the other."""
import sys
import unittest
import xml.etree.ElementTree as ET
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))
from painters import hexes
from makers import grounds

RIVERS, ROADS = "=#:", "-#:*"


def around(c, r):
    """The six tiles around one, clockwise."""
    odd = r % 2
    return [(c + odd, r - 1), (c + 1, r), (c + odd, r + 1), (c - 1 + odd, r + 1), (c - 1, r), (c - 1 + odd, r - 1)]


class Grounds(unittest.TestCase):
    def boards(self, check):
        for file in sorted(grounds.TEXTS.glob("*.xml")):
            with self.subTest(file.stem):
                check(hexes.Board(ET.parse(file).getroot().text))

    def test_rows_are_whole(self):
        def check(board):
            self.assertLessEqual(set("".join(board.rows)), set(".fhmds~i=-#:*"))
            self.assertEqual([len(row) + r % 2 for r, row in enumerate(board.rows)], [len(board.rows[0])] * len(board.rows))
        self.boards(check)

    def test_roads_cross_their_river(self):
        def check(board):
            for tile in board.tiles("#:", 0):
                ring = around(*tile)
                river = sorted(ring.index(t) for t in hexes.joined(board, tile, RIVERS))
                self.assertEqual(len(river), 2, f"the river at {tile} does not go on")
                banks = {river[0] < ring.index(t) < river[1] for t in hexes.joined(board, tile, ROADS)}
                self.assertEqual(banks, {True, False}, f"the road at {tile} stays on its bank")
        self.boards(check)


class Ways(unittest.TestCase):
    def pieces(self, text, *how):
        return {tuple(round(v) for p in (piece.points[0], piece.points[-1]) for v in p): (piece.start, piece.end)
                for piece in hexes.ways(hexes.Board(text), *how, wander=0)}

    def test_rivers_rise_thin_and_widen_at_their_mouth(self):
        widths = [w for pair in self.pieces(". . . . . .\n . . . . .\n. . = = = ~\n . . . . .\n. . . . . .", RIVERS, "~").values() for w in pair]
        self.assertLess(min(widths), .3)
        self.assertGreater(max(widths), 1.5)

    def test_the_pieces_of_neighbours_meet(self):
        ends = [end for points in self.pieces(". . . . .\n . - - .\n. - . V .\n . . . .\n. . . . .", ROADS) for end in (points[:2], points[2:])]
        self.assertEqual(sum(ends.count(end) == 1 for end in set(ends)), 2)          # where the road begins, and the village


if __name__ == "__main__":
    unittest.main()
