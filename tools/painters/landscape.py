"""Painted landscapes: sky, land, trees, troops and smoke, seen by somebody who stands in them.

    <landscape weather="dawn" season="summer" horizon=".6" eye="5" lens=".7" sun=".3,.55"> things in it </landscape>

Places are metres: to the right of the view's middle, and away from the viewer. Attributes of the landscape, which fills its drawing:
horizon   share of the height at which it lies       eye     metres above the ground from which it is seen
lens      width of the view: .6 wide, 1.2 narrow      sun     its place, as shares of the width and height; it may lie outside
clouds    0 is a clear sky, 1 a covered one           rough   how hilly it is without further hills
seed      another number gives another country        fields  0 for wild land
shade     how dark the nearest ground is, and after how many metres the light begins: ".5,40"
near, far only what lies between these distances; sky="0", land="0" leave out the sky or the land: a layer of a scene;
          land="hidden" isn't painted either, but things still vanish behind its hills

Things in it: hill (at, size, high, flat above, craggy: from 0 to 1), water (level), river and road (points, wide), and what staffage.py, buildings.py and elements.py paint.
"""
import functools, math
import xml.etree.ElementTree as ET
import numpy
from painters import raster, relief
from painters.raster import sample, stamp
from painters.relief import blur, rgb

F = numpy.float32


# ---------------------------------------------------------------- noise
@functools.lru_cache(None)
def strengths(slope, n):
    """Of the waves that make a field of clouds."""
    k = numpy.hypot(numpy.fft.fftfreq(n)[:, None], numpy.fft.rfftfreq(n)[None]) * n
    k[0, 0] = 1
    k **= -slope
    k[0, 0] = 0
    return k


@functools.lru_cache(40)
def noise(seed, slope, n=1024):
    """A seamless field of clouds, n x n, mean 0, spread 1. The steeper, the softer."""
    waves = numpy.fft.rfft2(numpy.random.default_rng(seed).standard_normal((n, n)))
    waves *= strengths(slope, n)
    field = numpy.fft.irfft2(waves, (n, n))
    out, spread = numpy.empty((n, n), F), math.sqrt(numpy.dot(field.ravel(), field.ravel())) / n
    return numpy.multiply(field, 1 / spread, out, casting="unsafe")


def rise(a, low, high):
    t = numpy.clip((a - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def ramp(t, stops):
    """Colours along t; stops are pairs of a place and a colour."""
    return raster.ramp(t, [p for p, _ in stops], [rgb(c) for _, c in stops])


def numbers(text):
    return [float(v) for v in text.split(",")]


def pairs(text):
    return [numbers(p) for p in text.split()]


# ---------------------------------------------------------------- view
class View:
    """Where the viewer stands, and the land before him."""

    def __init__(self, scene, w, h):
        a = scene.attrib
        self.w, self.h = w, h
        self.horizon, self.lens = float(a.get("horizon", .5)) * h, float(a.get("lens", .8)) * w
        self.eye, self.seed, self.rough = (float(a.get(k, d)) for k, d in (("eye", 5), ("seed", 1), ("rough", 1)))
        x, y = numbers(a.get("sun", ".3,.3"))
        self.sun = x * w, y * h
        self.weather = relief.weather(a.get("weather", "day"))
        self.season = relief.weather("seasons")[a.get("season", "summer")]
        self.hills = [(*numbers(e.get("at")), *numbers(e.get("size")), float(e.get("high")), 2 if e.get("flat") else 1, float(e.get("craggy", 0)))
                      for e in scene.iter("hill")]
        water = scene.find("water")
        self.level = None if water is None else float(water.get("level", 0))
        rivers = [(pairs(e.get("points")), float(e.get("wide", 12)), e.tag) for tag in ("river", "road") for e in scene.iter(tag)]
        self.rivers = [r for r in rivers if r[2] == "river"]
        self.roads = [r for r in rivers if r[2] == "road"]

    def ground(self, x, z):
        """Height of the land."""
        far = numpy.minimum(z / 60, 12)
        y = self.rough * (sample(noise(int(self.seed) + 11, 2.0), x / 1400 + .3, z / 1400 + .1) * far * 1.6
                          + sample(noise(int(self.seed) + 12, 1.8), x / 260, z / 260) * numpy.minimum(z / 60, 1.5) * .45)
        for hx, hz, rx, rz, high, steep, craggy in self.hills:
            if craggy:
                high = high * (1 - craggy * abs(sample(noise(int(self.seed) + 13, 1.95), x / rx / 5, z / rz / 5)))
            y = y + high * numpy.exp(-(((x - hx) / rx) ** 2 + ((z - hz) / rz) ** 2) ** steep)
        for points, wide, _ in self.rivers:
            d = away(points, x, z) / wide
            y = y * numpy.clip(d - .6, 0, 1) - 1.2 * rise(-d, -1, -.45)
        return y

    def surface(self, x, z):
        y = self.ground(x, z)
        level = -.7 if self.rivers else self.level
        return y if level is None else numpy.maximum(y, level)

    def spot(self, x, z, high=0):
        """Where a place is seen, and how many pixels a metre has there. Many places, as arrays, take hardly longer than one."""
        y = self.surface(numpy.array(x, F, ndmin=1), numpy.array(z, F, ndmin=1)) + high
        y = y if numpy.ndim(x) else float(y[0])
        return self.w / 2 + self.lens * x / z, self.horizon + self.lens * (self.eye - y) / z, self.lens / z

    def distances(self, near, far):
        """How far away the land is at each pixel; 0 where there is none."""
        steps = numpy.geomspace(near, far, 420).astype(F)
        x = (numpy.arange(self.w, dtype=F) - self.w / 2 + .5) / self.lens * steps[:, None]
        z = numpy.broadcast_to(steps[:, None], x.shape)
        top = numpy.minimum.accumulate(self.horizon + self.lens * (self.eye - self.surface(x, z)) / z, 0)
        rows = numpy.arange(self.h, dtype=F)[:, None] + .5
        last, columns = len(steps) - 1, numpy.arange(self.w)[None]
        ends = numpy.clip(numpy.ceil(top - .5), 0, self.h).astype(int)       # the row that each strip of land reaches up to
        ends = numpy.bincount((ends * self.w + columns).ravel(), minlength=(self.h + 1) * self.w).reshape(self.h + 1, self.w)
        seen = last + 1 - numpy.cumsum(ends, 0)[:-1]       # the first strip that reaches up to a pixel is seen there
        i = numpy.clip(seen, 1, last)
        below, above = top[i - 1, columns], top[i, columns]
        t = numpy.clip((below - rows) / numpy.maximum(below - above, 1e-4), 0, 1)
        return numpy.where((seen <= last) & (seen > 0), steps[i - 1] ** (1 - t) * steps[i] ** t, 0).astype(F)

    def hazed(self, colours, z, x, alpha=1):
        """Colours as the air between leaves them. Towards the sun it glows."""
        w = self.weather
        thick = (1 - numpy.exp(-z / w["clear"]))
        towards = numpy.exp(-((x - self.sun[0]) / self.w) ** 2 * 7)
        if numpy.ndim(z):
            thick, towards = thick[..., None], towards[..., None]
        return colours * (1 - thick) + (rgb(w["haze"]) * (1 - towards) + rgb(w["haze_sun"]) * towards) * thick * alpha


def away(points, x, z):
    """Distance to a line through points."""
    best = numpy.full(x.shape, 1e6, F)
    for (x1, z1), (x2, z2) in zip(points, points[1:]):
        dx, dz = x2 - x1, z2 - z1
        t = numpy.clip(((x - x1) * dx + (z - z1) * dz) / (dx * dx + dz * dz), 0, 1)
        best = numpy.minimum(best, numpy.hypot(x - x1 - t * dx, z - z1 - t * dz))
    return best


# ---------------------------------------------------------------- sky
def sky(view, cover, rows):
    """The sky with a deck of clouds that the sun lights from its side: its upper rows."""
    w, h, pal = view.w, view.h, view.weather
    y, x = numpy.mgrid[0:rows, 0:w].astype(F)
    up = numpy.clip((view.horizon - y) / max(view.horizon, h * .45), 0, 1)
    dx, dy = (x - view.sun[0]) / w, (y - view.sun[1]) / w
    d = numpy.hypot(dx, dy * 1.26)
    glow = numpy.exp(-d * 4.2)[..., None] * rgb(pal["glow"]) * .55 + numpy.exp(-d * 16)[..., None] * rgb(pal["sun"]) * .7
    colours = 1 - (1 - ramp(up, pal["sky"])) * (1 - numpy.clip(glow * pal.get("shine", 1), 0, 1))
    if cover > 0:
        colours = clouded(view, colours, up, x, y, d, 1.1 - 2.2 * cover)
    if pal.get("disc", 1):
        colours += (1 - colours) * numpy.clip(1.4 * numpy.exp(-(d / .018) ** 2), 0, 1)[..., None] * rgb("#fffbe8")
    return numpy.clip(colours, 0, 1)


def clouded(view, colours, up, x, y, d, start):
    pal, one, two = view.weather, noise(int(view.seed) + 1, 1.75), noise(int(view.seed) + 2, 1.6)
    steep = numpy.maximum((view.horizon - y) / view.lens, .012)
    v = 1 / steep
    u = (x - view.w / 2) / view.lens * v

    def thick(u, v):
        bent = sample(two, u * .05, v * .05) * .35
        return rise(sample(one, u * .045 + bent * .04, v * .075 + bent * .05) + .35 * sample(two, u * .21, v * .3), start, start + 1.5)
    alpha = thick(u, v)
    lx, lz = (view.sun[0] - view.w / 2) / view.lens * 40 - u, 40 - v
    n = numpy.hypot(lx, lz) + 1e-3
    lx, lz = lx / n * .9, lz / n * .9
    light = numpy.exp(-1.15 * (thick(u + lx, v + lz) + thick(u + 2.4 * lx, v + 2.4 * lz)))[..., None]
    near = numpy.exp(-d * 3)[..., None]
    dark = ramp(up, pal["shade"])
    c = dark + (ramp(up, pal["lit"]) - dark) * light * (.75 + .9 * near) + near * rgb(pal["glow"]) * .18 * pal.get("shine", 1)
    alpha = (alpha * (.25 + .75 * rise(steep, .015, .16)) * .94)[..., None]
    return colours * (1 - alpha) + numpy.clip(c, 0, 1.2) * alpha


# ---------------------------------------------------------------- land
def land(view, columns, z, fields):
    """Colours and height of the land at pixels of these columns, z away."""
    x = (columns + F(.5 - view.w / 2)) / view.lens * z
    e = numpy.maximum(z * .004, .25)
    high = view.ground(x, z)
    gx, gz = (view.ground(x + e, z) - high) / e, (view.ground(x, z + e) - high) / e
    sun = numpy.array([view.sun[0] - view.w / 2, .34 * abs(view.lens), view.lens])
    sun /= numpy.linalg.norm(sun)
    shine = numpy.clip((sun[1] - gx * sun[0] - gz * sun[2]) / numpy.sqrt(gx * gx + gz * gz + 1), 0, 1) / sun[1]
    colours = soil(view, x, z, high, numpy.hypot(gx, gz), fields)
    pal = view.weather
    colours *= rgb(pal["ambient"]) + rgb(pal["key"]) * shine[..., None]
    if pal.get("mist"):                                        # it lies in the valleys
        lying = pal["mist"] * numpy.exp(-numpy.maximum(high, 0) / 14) * rise(z, 60, 500)
        colours += (rgb(pal["haze_sun"]) * .5 + rgb(pal["haze"]) * .5 - colours) * lying[..., None]
    return view.hazed(colours, z, columns), high


def soil(view, x, z, high, steep, fields):
    seed, season = int(view.seed), view.season
    wide, fine = noise(seed + 23, 1.7), noise(seed + 22, 1.0)
    tone = sample(wide, x / 900, z / 900) * .9 + sample(noise(seed + 21, 1.2), x / 90, z / 90) * .5 + sample(fine, x / 9, z / 9) * .45 * numpy.exp(-z / 80)
    grass = season["grass"]
    colours = ramp(tone * .28 + .5, [(i / (len(grass) - 1), c) for i, c in enumerate(grass)])
    if fields and season.get("fields"):
        bent = sample(wide, x / 2500, z / 2500) * 1.2
        fx, fz = x / 130 + bent, z / 150 + bent
        cell = (numpy.floor(fx) * 7 + numpy.floor(fz) * 13 + numpy.floor(fx) * numpy.floor(fz) * 3) % 11
        where = rise(sample(wide, x / 5000 + .2, z / 5000 + .7), 0, .25) * rise(z, 60, 140) * (steep < .22)
        for i, c in enumerate(season["fields"]):
            colours += (rgb(c) - colours) * (.85 * where * (cell == 2 * i))[..., None]
        edge = numpy.minimum(numpy.minimum(fx % 1, 1 - fx % 1) * 130, numpy.minimum(fz % 1, 1 - fz % 1) * 150)
        colours *= 1 - (.3 * where * numpy.exp(-(edge / numpy.maximum(2.5, z * .0025)) ** 2))[..., None]
    if season.get("rock"):
        colours += (rgb(season["rock"]) - colours) * rise(steep * (.42 if season.get("snow") else 1) + (.3 if season.get("snow") else .1) * sample(fine, x / 300, z / 300), .5, .9)[..., None]
    for points, width, _ in view.roads:
        d = away(points, x, z) + sample(fine, x / 40, z / 40) * .25
        colours += (rgb(season["earth"]) * (1 + .1 * sample(fine, x / 12, z / 12))[..., None] - colours) * (.9 * rise(-d, -width / 2 - .5, -width / 2 + .6))[..., None]
    return colours


def wet(view, colours, above, y, x, far, high):
    """Water lies where the land is lower: it shows the sky upside down, broken by waves."""
    level = -.7 if view.rivers else view.level
    if level is None or not (low := high < level).any():
        return
    y, x, far, high = (v[low] for v in (y, x, far, high))
    wx = (x - view.w / 2) / view.lens * far
    waves = sample(noise(int(view.seed) + 31, 1.1), wx / 40, far / 26) * numpy.clip(30 / far, .12, 1)
    rows = numpy.clip(2 * view.horizon - y + (waves * .05 - .02) * view.h, 0, view.horizon - 1).astype(int)
    columns = numpy.clip(x + waves * 9, 0, view.w - 1).astype(int)
    pal = view.weather
    shown = above[rows, columns] * .74 + rgb(view.season["water"]) * rgb(pal["haze"]) * .42
    shown *= 1 + .09 * waves[..., None]
    shown = view.hazed(shown, far * .5, x)
    edge = rise(level - high, 0, .12 + numpy.minimum(.002 * far, .2))
    colours[low] += (shown - colours[low]) * edge[..., None]


# ---------------------------------------------------------------- painting
def laid(sheet, distances, things):
    """Paints things from far to near; nearer land hides them."""
    for z, one, left, top in sorted(things, key=lambda t: -t[0]):
        stamp(sheet, one, round(left), round(top), distances, z * .97)


def oiled(colours, r):
    """Brush marks: each pixel looks like the calmest of the patches around it."""
    far = raster.reach(r)
    colours = numpy.pad(colours, ((far, far), (far, far), (0, 0)), mode="edge")
    grey = colours[..., :3].mean(2)
    return raster.calmest(blur(colours, r, 1), blur(grey * grey, r, 1) - blur(grey, r, 1) ** 2, r)


def paint(text, w, h):
    """The picture of a landscape (premultiplied red, green, blue, alpha from 0 to 1) in w x h pixels."""
    from painters import buildings, elements, staffage
    staffage.lit.clear(), staffage.man.cache_clear()
    scene, kinds = ET.fromstring(text), {**staffage.KINDS, **elements.KINDS, "build": buildings.build}
    view, near, far = View(scene, w, h), float(scene.get("near", 2)), float(scene.get("far", 12000))
    sheet = numpy.zeros((h, w, 4), F)
    shown, painted = scene.get("land", "1"), scene.get("sky", "1") == "1"
    z = view.distances(near, far) if shown != "0" else numpy.zeros((h, w), F)
    y, x = numpy.nonzero(z if shown == "1" else numpy.zeros_like(z))
    above = None
    if painted or view.rivers or view.level is not None:
        free = numpy.flatnonzero((z == 0).any(1)) if shown == "1" else [h - 1]
        above = sky(view, float(scene.get("clouds", .5)), min(h, max(math.ceil(view.horizon), free[-1] + 1 if len(free) else 0)))
    if painted:
        sheet[:len(above), :, :3], sheet[..., 3] = above, 1
    if len(x):
        at = z[y, x]
        colours, high = land(view, x.astype(F), at, scene.get("fields", "1") == "1")
        wet(view, colours, above, y.astype(F), x.astype(F), at, high)
        dark, light = numbers(scene.get("shade", "0,40"))
        colours *= 1 - dark * (1 - rise(at, light * .3, light))[..., None]
        sheet[y, x, :3], sheet[y, x, 3] = colours, 1
    if stroke := int(scene.get("brush", 2)):
        sheet = oiled(sheet, stroke)
    things = (t for e in scene if e.tag in kinds for t in kinds[e.tag](view, e))
    laid(sheet, z, [t for t in things if near <= t[0] < far])
    return sheet
