"""What the battle board expects of every figure, and hands that hold what they hold."""
import concurrent.futures
import math
import sys
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))
import numpy
from painters import figure, landscape, rig

ANIMATIONS = {"standby", "low_morale", "selected", "move", "attack", "besiege", "reload", "die", "capture"}


class Figures(unittest.TestCase):
    def test_every_body_can_play_a_battle(self):
        for body in sorted({body for _, body, _ in figure.listed()}):
            with self.subTest(body):
                one = rig.Rig(body)
                self.assertEqual(set(one.data["clips"]), ANIMATIONS)
                for clip in ("attack", "besiege"):        # a blow without its event never lands, and the battle stands still
                    (name, _, bones), = one.data["clips"][clip]["events"]
                    self.assertEqual(name, "damage")
                    self.assertLessEqual(set(bones.split(",")) - {""}, set(one.data["marks"]))
                for clip in ANIMATIONS - {"die"}:
                    for number, stance in enumerate(one.frames(clip)):
                        for hand in {"hand_n", "hand_f"} & set(one.data["reach"]):
                            self.assertLess(gap(stance, hand), 8, f"{clip} {number}: {hand} does not reach")


    def test_troops_look_the_same_whatever_was_painted_before(self):
        one, other = (f'<landscape sky="0" land="0" rough="0"><men of="france_line" clip="move" march="{n}" at="0,30"/></landscape>' for n in (2, 3))
        numpy.testing.assert_array_equal(painted(one), painted(other, one))


def painted(*texts):
    """The last of these landscapes, which a new process paints one after the other."""
    with concurrent.futures.ProcessPoolExecutor(1) as painter:
        return [painter.submit(landscape.paint, text, 320, 60).result() for text in texts][-1]


def gap(stance, hand):
    if not (held := stance.held(hand)):
        return 0
    goal, there = rig.mul(stance.place(held[0]), rig.at(*held[1:3])), stance.place(hand)
    return math.dist(goal[4:], there[4:])


if __name__ == "__main__":
    unittest.main()
