#!/usr/bin/python3
"""Shows animated figures while you draw them.

    strip.py france_line OUT.png [move attack ...]   every frame of its animations, larger than life
    strip.py all OUT.png [TEXT]                      how all figures (whose name holds TEXT) stand, as large as on a big screen
    strip.py small OUT.png [TEXT]                    the same 48 pixels high: their outlines must tell them apart
"""
import sys
from PIL import Image, ImageDraw
import figure, makers.figures as maker

GROUND, INK, WIDTH = (176, 170, 112), (46, 26, 16), 1800


def drawn(name):
    for known, body, nation in maker.listed():
        if known == name:
            return figure.Figure(body, figure.shapes(body, nation, name))
    sys.exit("no figure " + name)


def row(label, pictures):
    """Pictures side by side in lines of one width, each on its own ground."""
    l, t = (min(p[i] for p in pictures) for i in (1, 2))
    w = max(p[1] + p[0].shape[1] for p in pictures) - l + 8
    h = max(p[2] + p[0].shape[0] for p in pictures) - t + 18
    a_line = max(1, WIDTH // w)
    out = Image.new("RGB", (WIDTH, h * -(-len(pictures) // a_line)), GROUND)
    pen = ImageDraw.Draw(out)
    for i, (pixels, x, y) in enumerate(pictures):
        left, top = i % a_line * w, i // a_line * h
        view = Image.fromarray(pixels)
        out.paste(view, (left + 4 + x - l, top + 14 + y - t), view)
        pen.text((left + 3, top + 1), "%s %d" % (label, i) if i % a_line == 0 else str(i), INK)
        pen.line((left + w - 1, top, left + w - 1, top + h), (150, 144, 92))
    return out


def movements(name, clips):
    one = drawn(name)
    return [row(c, [one.picture(s, one.rig.data["scale"] * 3) for s in one.rig.frames(c)]) for c in clips or one.rig.data["clips"]]


def standing(text, height):
    """All figures whose name holds a text, a line for each nation."""
    lines = {}
    for name, body, nation in maker.listed():
        if text in name:
            one = figure.Figure(body, figure.shapes(body, nation, name))
            size = one.rig.data["scale"] * (2 if not height else height / 53)
            lines.setdefault(nation, []).append(one.picture(one.rig.frames("standby")[0], size))
    return [row(nation, pictures) for nation, pictures in lines.items()]


if __name__ == "__main__":
    what, target, *rest = sys.argv[1:]
    rows = standing(rest[0] if rest else "", 48 if what == "small" else 0) if what in ("all", "small") else movements(what, rest)
    sheet = Image.new("RGB", (WIDTH, sum(r.height + 3 for r in rows)))
    y = 0
    for r in rows:
        sheet.paste(r, (0, y))
        y += r.height + 3
    sheet.save(target)
