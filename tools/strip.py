#!/usr/bin/python3
"""Shows animated figures while you draw them.

    strip.py france_line OUT.png [move attack ...]   every frame of its animations, larger than life
    strip.py effect/musket OUT.png                   moments of a motion, from the package in build/package
    strip.py all OUT.png [TEXT]                      how all figures (whose name holds TEXT) stand, as large as on a big screen
    strip.py small OUT.png [TEXT]                    the same 48 pixels high: their outlines must tell them apart
"""
import math, sys
import xml.etree.ElementTree as ET
from pathlib import Path
import numpy
from PIL import Image, ImageDraw
from painters import figure, rig

GROUND, INK, WIDTH = (176, 170, 112), (46, 26, 16), 1800


def drawn(name):
    for known, body, nation in figure.listed():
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
    for name, body, nation in figure.listed():
        if text in name:
            one = figure.Figure(body, figure.shapes(body, nation, name))
            size = one.rig.data["scale"] * (2 if not height else height / 53)
            lines.setdefault(nation, []).append(one.picture(one.rig.frames("standby")[0], size))
    return [row(nation, pictures) for nation, pictures in lines.items()]


# ---------------------------------------------------------------- motions
PACKAGE = Path(__file__).resolve().parent.parent / "build" / "package"
EASES = {"Linear": lambda t: t, "InQuad": lambda t: t * t, "OutQuad": lambda t: t * (2 - t), "InOutSine": lambda t: .5 - math.cos(math.pi * t) / 2}


def value(keys, name, time, otherwise):
    if name not in keys.attrib:
        return otherwise
    at, values = ([float(v) for v in keys.get(k).split()] for k in ("at", name))
    after = sum(t <= time for t in at)
    if after in (0, len(at)):
        return values[0] if after == 0 else values[-1]
    t = EASES[keys.get("ease", "Linear")]((time - at[after - 1]) / (at[after] - at[after - 1]))
    return values[after - 1] + (values[after] - values[after - 1]) * t


def picture(path):
    """A picture of the package at two pixels a unit."""
    if (fine := PACKAGE / (path + "@2x.png")).exists():
        return Image.open(fine).convert("RGBA")
    coarse = Image.open(PACKAGE / (path + ".png")).convert("RGBA")
    return coarse.resize((coarse.width * 2, coarse.height * 2))


def moment(root, animation, time, size=360, middle=(150, 230)):
    """What a motion shows at a time, at two pixels a unit."""
    out, places = Image.new("RGBA", (size, size), (*GROUND, 255)), {}
    for part in root.iter("part"):
        x, y = (float(v) for v in part.get("at", "0,0").split(","))
        keys = [k for k in animation.iter("keys") if k.get("part") == part.get("name")]
        x, y = (v + sum(value(k, n, time, 0) for k in keys) for v, n in ((x, "x"), (y, "y")))
        wide, high, alpha = (math.prod(value(k, n, time, value(k, "scale", time, 1) if n != "alpha" else 1) for k in keys) for n in ("scaleX", "scaleY", "alpha"))
        turn = sum(value(k, "turn", time, 0) for k in keys)
        place = rig.mul(rig.at(x, y, turn), (wide or 1e-3, 0, 0, high or 1e-3, 0, 0))
        places[part.get("name")] = place = rig.mul(places[part.get("parent")], place) if part.get("parent") else place
        if not part.get("picture") or alpha <= 0 or (part.get("shown") == "false" and not keys):
            continue
        view = picture(part.get("picture"))
        back = rig.undone(rig.mul((1, 0, 0, 1, *middle), (*place[:4], place[4] * 2, place[5] * 2)))
        w, h = view.size
        seen = view.transform((size, size), Image.AFFINE, (back[0], back[2], back[4] + w / 2, back[1], back[3], back[5] + h / 2), Image.BILINEAR)
        seen.putalpha(seen.getchannel("A").point(lambda a: int(a * alpha)))
        out.alpha_composite(seen)
    return out


def motion(name):
    root = ET.parse(PACKAGE / "Figures" / (name + ".motion.xml")).getroot()
    rows = []
    for animation in root.iter("animation"):
        length = float(animation.get("length"))
        shots = [moment(root, animation, length * i / 9) for i in range(10)]
        rows.append(row("%s %s" % (name, animation.get("name")), [(numpy.asarray(s.resize((170, 170))), 0, 0) for s in shots]))
    return rows


if __name__ == "__main__":
    what, target, *rest = sys.argv[1:]
    if what in ("all", "small"):
        rows = standing(rest[0] if rest else "", 48 if what == "small" else 0)
    else:
        rows = [r for name in what.split(",") for r in (motion(name) if "/" in name else movements(name, rest))]
    sheet = Image.new("RGB", (WIDTH, sum(r.height + 3 for r in rows)))
    y = 0
    for r in rows:
        sheet.paste(r, (0, y))
        y += r.height + 3
    sheet.save(target)
