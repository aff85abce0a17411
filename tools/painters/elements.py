"""Powder smoke, rain, snow, stars, lightning, ice, and bridges that lead away from the viewer, in a painted landscape.

    <powder at="4,152" size="26,8"/>                              after a volley or a cannonade: how wide and high

    <fall kind="snow" n="900" wind=".4" strength=".8"/>           or rain, or petals in these tones; before everything else
    <stars n="300"/>   <bolt at=".7,.1" to=".62,.5"/>             in the sky; places are shares of its width and height
    <ice at="0,90" size="120,30" n="80"/>                         floes on the water
    <lamps at="4,30 9,30" up="2.6" size=".12" reach="3"/>          how large the flame is and how far it shines, in metres; with spread and n: that many
                                                                  about the first place, as the windows of a town in the evening; pool: metres of lit ground
    <bridge from="-6,40" to="10,150" wide="5" up="2.4" tone="#8a6c4c"/>   up: above the water; who walks on it needs the same up
"""
import math, random
import cairo, numpy
from painters import relief
from painters.landscape import F, numbers, pairs
from painters.staffage import billows


def sheet(view):
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, view.w, view.h)
    pen = cairo.Context(surface)
    pen.set_line_cap(cairo.LINE_CAP_ROUND)
    pen.set_line_join(cairo.LINE_JOIN_ROUND)
    return surface, pen


def pixels(surface):
    surface.flush()
    return numpy.ndarray((surface.get_height(), surface.get_width(), 4), numpy.uint8, surface.get_data())[..., [2, 1, 0, 3]].astype(F) / 255


def cut(surface, points):
    """Only what was drawn around these points: pixels and where they start."""
    l, t = (max(0, math.floor(min(p[i] for p in points)) - 8) for i in (0, 1))
    r, b = (math.ceil(max(p[i] for p in points)) + 9 for i in (0, 1))
    surface.flush()
    part = numpy.ndarray((surface.get_height(), surface.get_width(), 4), numpy.uint8, surface.get_data())[t:b, l:r]
    return part[..., [2, 1, 0, 3]].astype(F) / 255, l, t


def ink(pen, colour, alpha=1.0):
    pen.set_source_rgba(*(float(v) for v in colour), alpha)


def fall(view, e):
    """Near drops are large and few."""
    surface, pen = sheet(view)
    rnd, wind, strength = random.Random(e.get("seed", "1")), float(e.get("wind", .3)), float(e.get("strength", .7))
    light, tones = relief.rgb(view.weather["figures"]["key"]) * .4 + .6, e.get("tones", "").split()
    for _ in range(int(e.get("n", 900))):
        x, y, near = rnd.uniform(-.1, 1.1) * view.w, rnd.uniform(-.05, 1) * view.h, rnd.random() ** 4
        size = view.w / 960 * (.7 + 3.2 * near)
        ink(pen, light, strength * (.75 - .4 * near))
        if e.get("kind") == "rain":
            pen.set_line_width(size * .4)
            pen.move_to(x, y)
            pen.line_to(x - wind * size * 13, y + size * 13)
            pen.stroke()
        elif tones:
            ink(pen, relief.rgb(rnd.choice(tones)) * light, strength)
            pen.save()
            pen.translate(x, y)
            pen.rotate(rnd.uniform(0, 3))
            pen.scale(size * 1.5, size * rnd.uniform(.5, 1.1))
            pen.arc(0, 0, 1, 0, 7)
            pen.restore()
            pen.fill()
        else:
            pen.arc(x, y, size * .8, 0, 7)
            pen.fill()
    yield 2.01, pixels(surface), 0, 0


def stars(view, e):
    surface, pen = sheet(view)
    rnd = random.Random(3)
    for _ in range(int(e.get("n", 300))):
        size = view.w / 960 * (.35 + .9 * rnd.random() ** 5)
        y = rnd.random() ** 1.3
        ink(pen, (.93, .94, 1), (.9 - .75 * y) * rnd.uniform(.4, 1))
        pen.arc(rnd.random() * view.w, y * view.horizon, size, 0, 7)
        pen.fill()
    yield 11999, pixels(surface), 0, 0


def bolt(view, e):
    surface, pen = sheet(view)
    rnd, (x1, y1), (x2, y2) = random.Random(e.get("at")), numbers(e.get("at")), numbers(e.get("to"))

    def forked(x1, y1, x2, y2, wide, depth):
        points = [(x1 + (x2 - x1) * i / 9 + rnd.uniform(-.012, .012) * (0 < i < 9), y1 + (y2 - y1) * i / 9) for i in range(10)]
        for glow, alpha in ((9, .1), (4, .25), (1, 1)):
            ink(pen, (.96, .95, 1), alpha)
            pen.set_line_width(wide * glow * view.w / 960)
            for p in points:
                pen.line_to(p[0] * view.w, p[1] * view.h)
            pen.stroke()
        for i in (3, 5, 6) if depth else ():
            x, y = points[i]
            forked(x, y, x + rnd.uniform(-.1, .1), y + (y2 - y1) * .3, wide * .5, depth - 1)
    forked(x1, y1, x2, y2, 1.6, 1)
    yield 11998, pixels(surface), 0, 0


def powder(view, e):
    """White clouds that roll over one another."""
    rnd, (x, z), (wide, high) = random.Random(e.get("at")), numbers(e.get("at")), numbers(e.get("size"))
    for i in range(max(2, round(wide / high * 1.6))):
        at, size = x + rnd.uniform(-.5, .5) * wide, high * rnd.uniform(.7, 1.25)
        px, py, unit = view.spot(at, z)
        w, h = round(size * 2.3 * unit), round(size * 1.25 * unit)
        if w < 4 or not -w < px < view.w + w:
            continue
        cloud = billows(view, w, h, rnd.randrange(99), lambda u, v: 1.25 - 1.5 * u * u - 5.2 * (v - .45) ** 2, e.get("tone", "#f4efe4"), .9)
        a, light = cloud[..., 3:], relief.rgb(view.weather["key"]) * .6 + relief.rgb(view.weather["ambient"]) * .75
        cloud[..., :3] = cloud[..., :3] * .42 + a * relief.rgb(e.get("tone", "#f4efe4")) * numpy.minimum(light + .2, 1) * .64
        cloud[..., :3] = view.hazed(numpy.minimum(cloud[..., :3], a), z, px, a)
        yield z + rnd.uniform(-.4, .4), cloud, px - w / 2, py - h * .9 - .3 * unit


def ice(view, e):
    """Floes, each with a pale top and a bluish edge."""
    rnd, (x, z), (rx, rz) = random.Random(e.get("at")), numbers(e.get("at")), numbers(e.get("size"))
    for _ in range(int(e.get("n", 80))):
        fx, fz, size = x + rnd.uniform(-rx, rx), z + rnd.uniform(-rz, rz), rnd.uniform(.6, 3.4)
        ring = [(i * math.pi / 4, size * rnd.uniform(.7, 1.1)) for i in range(8)]
        corners = [view.spot(fx + r * math.cos(a), max(3, fz + r * math.sin(a)))[:2] for a, r in ring]
        left, top = (math.floor(min(c[i] for c in corners)) - 1 for i in (0, 1))
        w, h = (math.ceil(max(c[i] for c in corners)) - start + 4 for i, start in ((0, left), (1, top)))
        if not -w < left < view.w:
            continue
        surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, w, h)
        pen, thick = cairo.Context(surface), max(1, .35 * view.lens / fz)
        for tone, down in ((.6, thick), (1, 0)):
            for px, py in corners:
                pen.line_to(px - left, py - top + down)
            ink(pen, view.hazed(numpy.array([.9, .93, .94], F) * tone * (relief.rgb(view.weather["haze"]) * .5 + .5), fz, corners[0][0]))
            pen.fill()
        yield fz - size, pixels(surface), left, top


def bridge(view, e):
    """Planks on piles, one piece after the other, so that people stand between them."""
    (x1, z1), (x2, z2) = numbers(e.get("from")), numbers(e.get("to"))
    wide, up, tone = float(e.get("wide", 5)) / 2, float(e.get("up", 2)), relief.rgb(e.get("tone", "#8a6c4c"))
    length = math.hypot(x2 - x1, z2 - z1)
    n, light = round(length / 4), relief.rgb(view.weather["ambient"]) * .8 + relief.rgb(view.weather["key"]) * .8
    nx, nz = (z2 - z1) / length * wide, -(x2 - x1) / length * wide

    def at(t, side, high):
        return view.spot(x1 + (x2 - x1) * t + nx * side, z1 + (z2 - z1) * t + nz * side, high)

    def piece(t, u, z, lines):
        """Lines (or a surface, when they have no width) of one piece."""
        surface, pen = sheet(view)
        for k, width, points in lines:
            spots = [at(*p) for p in points]
            for px, py, unit in spots:
                pen.line_to(px, py)
            ink(pen, view.hazed(tone * k * light * 1.2, z, spots[0][0]))
            if width:
                pen.set_line_width(max(.8, width * spots[0][2]))
                pen.stroke()
            else:
                pen.fill()
        return cut(surface, [at(a, side, high) for a in (t, u) for side in (-1.1, 1.1) for high in (-.6, up + 1.3)])
    for i in range(n):
        t, u = i / n, (i + 1) / n + .002
        z = z1 + (z2 - z1) * t
        deck = [(k * (1.06 - .12 * (i % 2)), 0, [(a, side, up - below) for a, side in ((t, -1), (t, 1), (u, 1), (u, -1))]) for k, below in ((.55, .4), (1, 0))]
        yield z + 4.5, *piece(t, u, z, [(.6, .32, [(t, side * .9, up), (t, side * 1.05, -.4)]) for side in (-1, 1)] + deck)
        if e.get("rail") != "0":
            yield z, *piece(t, u, z, [(.8, .12, [(t, side, up), (t, side, up + 1.1), (u, side, up + 1.1)]) for side in (-1, 1)])


def lamps(view, e):
    """Lanterns and windows: a bright point each, and its light on what is near."""
    spots, up, tone = pairs(e.get("at")), numbers(e.get("up", "2.6")), relief.rgb(e.get("tone", "#ffb45a"))
    size, reach, rnd = float(e.get("size", ".12")), float(e.get("reach", "3")), random.Random(e.get("at"))
    if e.get("n"):
        (x, z), (rx, rz) = spots[0], numbers(e.get("spread"))
        spots = [(x + rnd.uniform(-rx, rx), z + rnd.uniform(-rz, rz)) for _ in range(int(e.get("n")))]
    for x, z in spots:
        px, py, unit = view.spot(x, z, rnd.uniform(up[0], up[-1]))
        r = max(2, round(reach * unit))
        v, u = numpy.mgrid[-r:r + 1, -r:r + 1].astype(F)
        far = numpy.hypot(u, v)
        glow = numpy.clip(1 - far / r, 0, 1) ** 2.4 * float(e.get("strength", ".5"))
        flame = numpy.clip(max(.7, size * unit) + .5 - far, 0, 1)
        out = numpy.concatenate([tone * glow[..., None], glow[..., None] * .25], -1)          # light adds to what is there
        bright = numpy.array([1, .93, .7, 1], F) * flame[..., None]
        yield z - .05, bright + out * (1 - bright[..., 3:]), px - r, py - r
        if pool := float(e.get("pool", 0)):                                              # on the ground before it
            gx, gy, _ = view.spot(x, z - pool * .2)
            w, h = round(pool * unit), max(2, round(view.spot(x, z - pool * .55)[1] - gy))
            v, u = numpy.mgrid[-h:h + 1, -w:w + 1].astype(F)
            glow = numpy.clip(1 - numpy.hypot(u / w, v / h), 0, 1) ** 1.2 * float(e.get("strength", ".5")) * .6
            yield z - pool * .58, numpy.concatenate([tone * glow[..., None], glow[..., None] * .3], -1), gx - w, gy - h


KINDS = {"powder": powder, "fall": fall, "stars": stars, "bolt": bolt, "ice": ice, "bridge": bridge, "lamps": lamps}
