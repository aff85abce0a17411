#!/usr/bin/python3
"""Shows one thing while you draw it.

    sketch.py part tiles/forest OUT.png -70,-70,140,140 [v=2]   a vector part with its values; the box is what it covers
    sketch.py texture parchment OUT.png                         a seamless material
    sketch.py board lodi OUT.png                                the ground of a battle board, with its places from build/package
"""
import sys
import xml.etree.ElementTree as ET
from pathlib import Path
import numpy
from PIL import Image
from painters import ground, look
from painters.hexes import Board

PROJECT = Path(look.HERE)


def part(name, box, *values):
    l, t, w, h = map(float, box.split(","))
    return look.drawn(look.place(name, -l / 2, -t / 2, .5, **{k: look.number(v) for k, v in (a.split("=") for a in values)}), w / 2, h / 2)


def texture(name):
    return Image.open(Path(look.CACHE, look.texture(name)))


def board(name):
    root = ET.parse(PROJECT / "content" / "levels" / "grounds" / (name + ".xml")).getroot()
    painted = Image.fromarray((ground.paint(ground.read(root)) * 255 + .5).astype(numpy.uint8))
    with_places(Board(root.text), painted, root.get("buildings") + {"winter": "_snow", "night": "_night"}.get(root.get("climate"), ""))
    return painted


def with_places(board, picture, style, zoom=2):
    """As the game will show it."""
    names = {"V": "village", "T": "town", "K": "city", "C": "capital"}
    for r, row in enumerate(board.text):
        for c, letter in enumerate(row):
            if letter.isupper():
                name = "%s/%s" % (style, names[letter]) if letter in names else {"H": "harbour"}.get(letter, "depot")
                one = Image.open(PROJECT / "build" / "package" / "Board" / (name + "@2x.png")).convert("RGBA")
                if letter in names:
                    wide = one.width // 4
                    one = one.crop(((c + r) % 4 * wide, 0, ((c + r) % 4 + 1) * wide, one.height))
                x, y = board.middle(c, r)
                picture.paste(one, (round(x * zoom) - one.width // 2, round(y * zoom) - one.height // 2 - 8), one)


if __name__ == "__main__":
    kind, name, target, *rest = sys.argv[1:]
    {"part": part, "texture": texture, "board": board}[kind](name, *rest).save(target)
