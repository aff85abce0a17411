"""What one hears without listening: wrong notes in a chord, and heavy guns that sound lighter than light ones."""
import sys
import tempfile
import unittest
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))
from makers import sounds

HELD = 1.6                     # beats; shorter ones lead on to the next chord
DRUMS = 9


def held(midi):
    """(start, end, note) of all long notes, in ticks."""
    for track in midi.tracks:
        now, begun = 0, {}
        for m in track:
            now += m.time
            if m.type not in ("note_on", "note_off") or m.channel == DRUMS:
                continue
            start = begun.pop(m.note, now)
            if now - start >= HELD * midi.ticks_per_beat:
                yield start, now, m.note
            if m.type == "note_on" and m.velocity:
                begun[m.note] = now


def heard(name):
    """Loudness of an effect on a small speaker, which has no bass."""
    sound, level = sounds.recipe(sounds.SOUNDS / f"{name}.sound")
    sound = sounds.at_level(sounds.trimmed(sound[:, None]), level, 0.2)[:, 0]
    waves = np.fft.rfft(sound)
    waves[np.fft.rfftfreq(len(sound), 1 / sounds.RATE) < 350] = 0
    return sounds.loudness(np.fft.irfft(waves, len(sound))[:, None], 0.125).max()


class Sounds(unittest.TestCase):
    def test_the_heavier_the_gun_the_louder(self):
        for guns in ("atk_gun_light", "atk_gun", "atk_gun_heavy"), ("atk_ship", "atk_ship_large"):
            levels = [heard(g) for g in guns]
            self.assertTrue(all(b > a + 0.7 for a, b in zip(levels, levels[1:])), f"{guns}: {levels}")

    def test_no_wrong_note_is_held(self):
        """Two instruments that stay on neighbouring half tones."""
        for score in sorted(sounds.MUSIC.glob("*.abc")):
            with self.subTest(score.stem), tempfile.TemporaryDirectory() as folder:
                midi = sounds.to_midi(score, folder)
                notes, beat = list(held(midi)), midi.ticks_per_beat
                wrong = {max(s, t) // beat for s, e, n in notes for t, u, m in notes if (m - n) % 12 == 1 and min(e, u) - max(s, t) >= HELD * beat}
                self.assertTrue(notes)
                self.assertEqual(wrong, set(), "beats")


if __name__ == "__main__":
    unittest.main()
