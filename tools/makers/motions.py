"""Effects put together from moving pictures: content/art/motions/PATH.xml becomes PATH.motion.xml.

A file is a motion as content/README.md tells, with one thing more. Smoke, sparks and splinters stand in an
animation as
    <drift picture="UI/effect/puff1" start=".05" life="1.1" from="8,0" to="44,-12" grow=".2 1" turn="0 40" alpha=".9" fall="0"/>
A picture that fades in, drifts ever slower from one place to the other, and thins out; fall pulls it down again
by so many units. With steady="true" it keeps its speed and is seen all the way. In an animation with loop="true" drifts run on over its end, so that it repeats without a seam. many="40" spread="480,0" makes so many of it, one after
the other through the whole animation, each begun up to so far from the place that is told; vary=".3" makes their life, size and turn different, too.
"""
import random
import xml.etree.ElementTree as ET
from package import CONTENT, Job

SOURCES = CONTENT / "art" / "motions"
STEPS = 7                      # keys of a drift


def pair(text):
    return [float(v) for v in text.replace(",", " ").split()]


def drifting(d, age):
    """Where a drift is at a share of its life: x, y, scale, turn, alpha."""
    steady = d.get("steady") == "true"
    out = age if steady else 1 - (1 - age) ** 2.2
    (x1, y1), (x2, y2) = pair(d.get("from", "0,0")), pair(d.get("to", d.get("from", "0,0")))
    grow, turn = pair(d.get("grow", "1 1")), pair(d.get("turn", "0 0"))
    seen = min(age / .08, 1) * (min((1 - age) / .08, 1) if steady else (1 - max(0, age - .35) / .65) ** 1.3)
    return (x1 + (x2 - x1) * out, y1 + (y2 - y1) * out + float(d.get("fall", 0)) * age * age, grow[0] + (grow[1] - grow[0]) * out,
            turn[0] + (turn[1] - turn[0]) * out, seen * float(d.get("alpha", 1)))


def keys(d, part, length, shift):
    """The keys of a drift that starts so much later; only what lies within the animation."""
    start, life = float(d.get("start", 0)) + shift, float(d.get("life"))
    ages = [i / STEPS for i in range(STEPS + 1)]
    ages[1:1] = [.08, .92]
    times = sorted({min(max(start + a * life, 0), length) for a in ages})
    if len(times) < 2:
        return None
    rows = [drifting(d, min(max((t - start) / life, 0), 1)) for t in times]
    lists = dict(zip(("x", "y", "scale", "turn", "alpha"), zip(*rows)))
    text = {k: " ".join("%.3g" % v for v in values) for k, values in lists.items() if len(set(values)) > 1 or values[0] != (k in ("scale", "alpha"))}
    return ET.Element("keys", {"part": part, "at": " ".join("%.3f" % t for t in times), **text})


def each(animation, length):
    """All drifts of an animation."""
    for d in animation.findall("drift"):
        chance, many = random.Random(d.get("picture")), int(d.get("many", 1))
        (x1, y1), (x2, y2), (dx, dy) = (pair(d.get(k, "0,0")) for k in ("from", "to", "spread"))
        vary = float(d.get("vary", 0))
        for i in range(many if many > 1 else 0):
            x, y = chance.uniform(-dx, dx), chance.uniform(-dy, dy)
            life, size, turn = (1 + chance.uniform(-vary, vary) for _ in range(3))
            yield ET.Element("drift", {
                **d.attrib, "start": str(i * length / many), "life": str(float(d.get("life")) * life), "from": f"{x1 + x},{y1 + y}", "to": f"{x2 + x},{y2 + y}",
                "grow": " ".join(str(v * size) for v in pair(d.get("grow", "1 1"))), "turn": " ".join(str(v * turn * (-1) ** i) for v in pair(d.get("turn", "0 0")))})
        if many == 1:
            yield d
        animation.remove(d)


def expand(root):
    """Turns every drift into a part and its keys."""
    last = len(root.findall("part"))
    for animation in root.findall("animation"):
        length = float(animation.get("length"))
        for i, d in enumerate(list(each(animation, length))):
            late = animation.get("loop") == "true" and float(d.get("start", 0)) + float(d.get("life")) > length
            for shift in (0, -length) if late else (0,):
                name = "%s %d%s" % (animation.get("name"), i, "b" if shift else "")
                if (k := keys(d, name, length, shift)) is not None:
                    root.insert(last, ET.Element("part", name=name, picture=d.get("picture"), shown="false"))
                    last += 1
                    animation.append(k)
        animation.attrib.pop("loop", None)
    return root


def make(out, source):
    root = expand(ET.parse(source).getroot())
    ET.indent(root)
    out[0].write_text(ET.tostring(root, "unicode") + "\n")


def jobs():
    return [Job([str(f.relative_to(SOURCES))[:-4] + ".motion.xml"], make, (str(f),), [f], weight=.01) for f in sorted(SOURCES.rglob("*.xml"))]
