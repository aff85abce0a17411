#!/usr/bin/python3
"""Makes one sound, and a picture of its loudness, of what marshal-drive heard in a battle (its command "hear FILE").

    mix.py HEARD OUT [PACKAGE]    writes OUT.wav and OUT.png, and tells what was heard how often and how long

In the picture music lies below, and effects behind it in the colours of what they tell. A column is 0.2 seconds wide.
"""
import re, subprocess, sys, wave
from collections import defaultdict
from pathlib import Path

import numpy as np
from PIL import Image, ImageDraw, ImageFont
from makers.sounds import RATE, loudness

WINDOW = 0.2
FADE = 0.4              # seconds in which the mixer ends what loops
FLOOR, TOP = -50, -5    # decibels that the picture shows
KINDS = [("blows", "#b5482e", "atk_|attackBuild|mine_|ambushed"), ("falls", "#7a2d52", "die_"), ("marches", "#b08a3c", "move_"),
         ("signals", "#3f6f9f", "morale_|unit_|turn_|level_"), ("all else", "#8a8a8a", "")]
MUSIC = "#4c7a4f"


def clips(package):
    """By its name, (samples, 2)."""
    known = {}

    def clip(name):
        if name not in known:
            raw = subprocess.run(["sox", f"{package}/{name}.ogg", "-t", "raw", "-e", "float", "-b", "32", "-r", str(RATE), "-c", "2", "-"],
                                 capture_output=True, check=True).stdout
            known[name] = np.frombuffer(raw, "<f4").reshape(-1, 2)
        return known[name]
    return clip


def heard(lines, clip):
    """Everything that played: (name, its begin, its samples, whether it loops)."""
    voices, piece = {}, ("", 0)     # a piece that begins again before another goes on as if it had never paused

    def ended(number, at):
        name, loop, begin, since, turns = voices.pop(number)
        length = round((at + FADE * loop - begin) * RATE)
        whole = np.roll(clip(name), -round((begin - since) * RATE), 0)
        sound = np.resize(whole, (length, 2)) if loop else whole[:length].copy()
        ats = np.arange(len(sound)) / RATE + begin
        steps = np.array(turns)
        sound *= steps[np.searchsorted(steps[:, 0], ats, "right") - 1, 1][:, None].astype("f4")
        if loop:
            sound *= np.clip((at + FADE - ats) / FADE, 0, 1)[:, None].astype("f4")
        return name, begin, (sound, 1), loop

    for line in lines:
        at, what, *rest = line.split()
        at = float(at)
        if what == "once":
            yield rest[0], at, (clip(rest[0]), float(rest[1])), False
        elif what == "start":
            loop = rest[2] == "loop"
            if loop and rest[1] != piece[0]:
                piece = rest[1], at
            voices[rest[0]] = rest[1], loop, at, piece[1] if loop else at, [(at, float(rest[3]))]
        elif what == "turn" and rest[0] in voices:
            voices[rest[0]][-1].append((at, float(rest[2])))
        elif what == "stop" and rest[0] in voices:
            yield ended(rest[0], at)
        elif what == "end":
            yield from [ended(number, at) for number in list(voices)]


def laid(parts, length):
    track = np.zeros((length, 2), "f4")
    for begin, (sound, volume) in parts:
        start = round(begin * RATE)
        part = sound[:max(0, length - start)]
        track[start:start + len(part)] += part * np.float32(volume)
    return track


def levels_of(track):
    """Minute by minute: an hour of sound is large."""
    return np.concatenate([loudness(track[i:i + 60 * RATE], WINDOW) for i in range(0, len(track), 60 * RATE)])


def colour(name):
    return next(c for _, c, marks in KINDS if re.search(marks, name))


def picture(levels, music, path):
    """A column for each window: every effect where it is as loud as it is, the music before them."""
    wide, high, left, up = 4, 6, 46, 20
    rows = -(-len(music) // 300)
    tall = (TOP - FLOOR) * high // 2 + 34
    image = Image.new("RGB", (left + 300 * wide + 10, rows * tall + up), "#f4eedd")
    draw = ImageDraw.Draw(image)
    font = ImageFont.load_default()
    for i, (kind, fill, _) in enumerate([("music", MUSIC, ""), *KINDS]):
        draw.text((left + i * 90, 2), kind, fill, font)
    y = lambda row, level: up + row * tall + (TOP - max(FLOOR, min(TOP, level))) * high // 2
    for row in range(rows):
        for level in range(-50, TOP + 1, 10):
            draw.line([left, y(row, level), left + 300 * wide, y(row, level)], "#d8ceb4")
            draw.text((6, y(row, level) - 6), f"{level} dB", "#6b5a3c", font)
        for second in range(0, 61, 5):
            draw.text((left + second * 5 * wide - 4, y(row, FLOOR) + 4), str(row * 60 + second), "#6b5a3c", font)
    for i in range(len(music)):
        row, x = i // 300, left + i % 300 * wide
        for name, level in sorted(((n, l[i]) for n, l in levels.items() if l[i] > FLOOR), key=lambda e: -e[1]):
            draw.rectangle([x, y(row, level), x + wide - 2, y(row, FLOOR)], colour(name))
        draw.rectangle([x, y(row, music[i]), x + wide - 2, y(row, FLOOR)], MUSIC)
    image.save(path)


def main(source, out, package="build/package"):
    lines = Path(source).read_text().splitlines()
    length = int(float(lines[-1].split()[0]) * RATE) + 1
    parts = defaultdict(list)
    for name, begin, sound, loop in heard(lines, clips(package)):
        parts["music" if loop else re.sub("_[23]$", "", Path(name).name)].append((begin, sound))    # all takes together
    mix, levels = np.zeros((length, 2), "f4"), {}
    for name, sounds in parts.items():
        track = laid(sounds, length)
        mix += track
        levels[name] = levels_of(track)
    music = levels.pop("music", np.full(-(-length // int(WINDOW * RATE)), -120.))
    print(f"{length / RATE:.0f} s, peak {np.abs(mix).max():.2f}, {np.mean(np.abs(mix) > 1) * length / RATE * 1000:.1f} ms clip")
    above = {name: np.sum(level > np.maximum(music - 6, FLOOR)) * WINDOW for name, level in levels.items()}
    for name, long in sorted(above.items(), key=lambda e: -e[1]):
        print(f"{name:20}{len(parts[name]):5} times {long:7.1f} s beside the music, loudest {levels[name].max():6.1f} dB")
    with wave.open(f"{out}.wav", "wb") as file:
        file.setparams((2, 2, RATE, 0, "NONE", ""))
        file.writeframes(np.round(np.clip(mix, -1, 1) * 32767).astype("<i2").tobytes())
    picture(levels, music, f"{out}.png")


if __name__ == "__main__":
    main(*sys.argv[1:])
