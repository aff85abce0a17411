"""Hand-inked maps of Europe, for drawings (see painting.py) and for the strategic map.

    <chart x="0" y="0" w="1200" h="640" middle="17.8,50" degree="35" size="1.3" clear="4.6,50.5 11.6,51.1"/>

middle    longitude and latitude in its middle            degree   units for one degree of latitude
size      how large lines and signs are                   wash     0 leaves out the colours of the countries
clear     places where no wood or hill may stand          signs    0 leaves out woods, hills and mountains
more      signs of parts/tiles: "village 10.4,49.3 .5; fields …"

Its facts are parts/map/atlas.json. Borders run half-way between places that belong to different cities.
"""
import functools, json, math, os, random
import cairo, numpy
from PIL import Image
from painters import look
from painters.landscape import F, noise
from painters.raster import lay, over, sample, stamp
from painters.relief import blur, rgb

FACTS = os.path.join(look.PARTS, "map", "atlas.json")
NARROW = 2 / 3                 # a degree of longitude is so much shorter
EDGES = (-14, 47, 27.5, 66.5)  # longitudes and latitudes at which the known world ends
SEA = "#6a9dab"
SHALLOWS = ((34, "#bcd3cb", .25), (24, "#3f6873", .28), (22.8, "#97b9ba", .9), (15, "#3f6873", .4), (13.8, "#a9c6c0", .9), (7.4, "#3f6873", .55), (6, "#c3d6c6", .95))
INK = "#3f2818"


@functools.lru_cache(None)
def facts():
    with open(FACTS, encoding="utf-8") as f:
        return json.load(f)


def pairs(text):
    return [tuple(float(v) for v in p.split(",")) for p in text.split()]


# ---------------------------------------------------------------- lines
@functools.lru_cache(None)
def shaky(text, closed, rough):
    """A line of longitudes and latitudes, drawn by hand: each piece is bent a little at its middle, again and again.
    What runs straight along the edge of the known world stays so."""
    def bent(p, q):
        if math.dist(p, q) < .07 or p[0] == q[0] in EDGES or p[1] == q[1] in EDGES:
            return [p]
        k = random.Random("%g %g %g %g" % (*p, *q)).uniform(-rough, rough)
        m = ((p[0] + q[0]) / 2 - (q[1] - p[1]) * k / NARROW, (p[1] + q[1]) / 2 + (q[0] - p[0]) * k * NARROW)
        return bent(p, m) + bent(m, q)
    points = pairs(text)
    ends = zip(points, points[1:] + points[:1] * closed)
    return [p for a, b in ends for p in bent(a, b)] + ([] if closed else points[-1:])


def trace(labels):
    """The lines between fields of a map of numbers: (field on the left, on the right, points), from one meeting of
    three fields to the next, or rings. Points are corners of the fields' cells."""
    l = numpy.pad(labels, 1, constant_values=-9)
    ways = {}
    for down in (0, 1):
        a, b = (l[:-1, 1:-1], l[1:, 1:-1]) if not down else (l[1:-1, :-1], l[1:-1, 1:])
        for y, x in numpy.argwhere(a != b):
            p, q, one, two = ((x, y), (x + 1, y), a[y, x], b[y, x]) if not down else ((x, y + 1), (x, y), a[y, x], b[y, x])
            ways.setdefault(p, {})[q] = (int(one), int(two))
            ways.setdefault(q, {})[p] = (int(two), int(one))
    out, seen = [], set()

    def follow(p, q):
        line, sides = [p, q], ways[p][q]
        seen.update(((p, q), (q, p)))
        while len(ways[q]) == 2 and q != line[0]:
            p, q = q, next(n for n in ways[q] if n != p)
            seen.update(((p, q), (q, p)))
            line.append(q)
        out.append((*sides, line))
    knots = [p for p, n in ways.items() if len(n) != 2]
    for p in knots + list(ways):
        for q in ways[p]:
            if (p, q) not in seen:
                follow(p, q)
    return out


def eased(line, times=3):
    """Takes the steps out of a line; its ends stay."""
    p = numpy.array(line, float)
    ring = len(line) > 3 and line[0] == line[-1]
    for _ in range(times):
        if ring:
            body = p[:-1]
            body = (numpy.roll(body, 1, 0) + 2 * body + numpy.roll(body, -1, 0)) / 4
            p = numpy.concatenate((body, body[:1]))
        else:
            p[1:-1] = (p[:-2] + 2 * p[1:-1] + p[2:]) / 4
    return p


def curved(line):
    """Without corners; its ends stay."""
    p = numpy.array(line)
    for _ in range(2):
        near, far = p[:-1] * .75 + p[1:] * .25, p[:-1] * .25 + p[1:] * .75
        p = numpy.concatenate((p[:1], numpy.stack((near, far), 1).reshape(-1, 2)[1:-1], p[-1:]))
    return p


# ---------------------------------------------------------------- map
class Chart:
    """A part of Europe as w x h pixels."""

    def __init__(self, middle, degree, w, h):
        (self.lon, self.lat), self.degree, self.w, self.h = middle, degree, w, h

    def spot(self, lon, lat):
        return self.w / 2 + (lon - self.lon) * self.degree * NARROW, self.h / 2 - (lat - self.lat) * self.degree

    def line(self, text, closed=False, rough=.13):
        return [self.spot(*p) for p in shaky(text, closed, rough)]

    def pen(self, kind=cairo.FORMAT_ARGB32, scale=1):
        surface = cairo.ImageSurface(kind, round(self.w / scale), round(self.h / scale))
        pen = cairo.Context(surface)
        pen.scale(1 / scale, 1 / scale)
        pen.set_line_join(cairo.LINE_JOIN_ROUND)
        pen.set_line_cap(cairo.LINE_CAP_ROUND)
        return pen

    def seeds(self):
        """Places whose owner is known: the number of a city, and where it lies."""
        return [(int(c), *self.spot(*p)) for c, text in facts()["areas"].items() for p in pairs(text)]

    def owners(self, step):
        """To which city each place belongs, one number for step x step pixels."""
        city, sx, sy = (numpy.array(v, F) for v in zip(*self.seeds()))
        y, x = (numpy.mgrid[0:self.h:step, 0:self.w:step] + step / 2).astype(F)
        lon, lat = (x - self.w / 2) / self.degree / NARROW + self.lon, self.lat - (y - self.h / 2) / self.degree
        x = x + sample(noise(71, 1.5), lon / 40, lat / 40) * .16 * self.degree
        y = y + sample(noise(72, 1.5), lon / 40, lat / 40) * .16 * self.degree
        best, found = numpy.full(x.shape, 1e12, F), numpy.zeros(x.shape, numpy.int32)
        for c, px, py in zip(city, sx, sy):
            d = (x - px) ** 2 + (y - py) ** 2
            found[d < best] = c
            numpy.minimum(best, d, out=best)
        return found


def covered(pen):
    """How much of each pixel a form covers."""
    s = pen.get_target()
    s.flush()
    return numpy.ndarray((s.get_height(), s.get_stride()), numpy.uint8, s.get_data())[:, :s.get_width()].astype(F) / 255


def path(pen, lines, closed=False):
    for line in lines:
        pen.move_to(*line[0])
        for p in line[1:]:
            pen.line_to(*p)
        if closed:
            pen.close_path()


def ink(pen, colour, alpha=1.0, width=None):
    pen.set_source_rgba(*(float(v) for v in rgb(colour)), alpha)
    if width:
        pen.set_line_width(width)
        pen.stroke()
    else:
        pen.fill()


def paper(w, h, zoom):
    """Parchment whose pattern does not repeat visibly."""
    with Image.open(os.path.join(look.CACHE, look.texture("parchment"))) as tile:
        size = round(256 * zoom)
        tile = numpy.asarray(tile.convert("RGB").resize((size, size), Image.LANCZOS), F) / 255
    mean, out = tile.mean((0, 1)), numpy.empty((h, w, 3), F)
    for rows in numpy.array_split(numpy.arange(h), h // 200 + 1):      # all at once take more than a gigabyte
        one, two = (tile[(rows + size * a // 7) % size][:, (numpy.arange(w) + size * b // 5) % size] for a, b in ((0, 0), (3, 2)))
        y, x = (v.astype(F) / zoom for v in numpy.meshgrid(rows, numpy.arange(w), indexing="ij"))
        t = numpy.clip(.5 + sample(noise(61, 1.8), x / 900, y / 900) * .6, 0, 1)[..., None]
        stain = 1 + .022 * sample(noise(62, 1.6), x / 1100, y / 1100)[..., None]
        out[rows] = (mean + ((one - mean) * t + (two - mean) * (1 - t)) / numpy.sqrt(t * t + (1 - t) ** 2)) * stain
    return out


# ---------------------------------------------------------------- signs
@functools.lru_cache(None)
def sign(name, scale, v):
    """A part of parts/tiles, premultiplied, its origin in the middle."""
    values = {"v": v} if name in ("forest", "hill", "mountain", "fields", "copse", "farm", "tufts") else {}
    png = look.render(look.part("tiles/" + name, **values), 280, 280, scale, (-140, -140, 280, 280), name)
    with Image.open(os.path.join(look.CACHE, png)) as picture:
        p = numpy.asarray(picture.convert("RGBA"), F) / 255
    return numpy.concatenate((p[..., :3] * p[..., 3:], p[..., 3:]), -1)


def aside(signs, lines, room):
    """Signs that lie nearer to a line make room for it."""
    p = numpy.concatenate(lines)
    for name, x, y, k in signs:
        away = (x, y) - p
        far = numpy.hypot(*away.T)
        i = far.argmin()
        if far[i] < room:
            x, y = p[i] + away[i] / max(far[i], 1e-3) * room
        yield name, float(x), float(y), k


def signs(chart, size, clear, more, scattered, ways):
    """Mountains, woods and hills of the atlas, and further ones: name, place, scale."""
    out, rnd = [], random.Random(4)
    for line in facts()["ranges"].values():
        p = [chart.spot(*q) for q in pairs(line)]
        gap, left = 25 * size, 0.0
        for a, b in zip(p, p[1:] + [p[-1]] * (len(p) == 1)):
            length = math.dist(a, b) or 1
            while left < length:
                t = left / length
                out.append(("mountain", a[0] + (b[0] - a[0]) * t + rnd.uniform(-4, 4) * size, a[1] + (b[1] - a[1]) * t + rnd.uniform(-4, 4) * size, rnd.choice((.31, .22, .26))))
                left += gap
            left -= length
    out += [(kind, *chart.spot(*p), k) for kind, k, text in (("forest", .28, "woods"), ("hill", .3, "hills")) for p in pairs(facts()[text])]
    more = [one.split() for one in more.split(";") if one.strip()]
    for _ in range(scattered):
        x, y = rnd.uniform(0, chart.w), rnd.uniform(0, chart.h)
        if all(math.hypot(x - a, y - b) > 34 * size for _, a, b, _ in out):
            out.append((rnd.choice(("copse", "farm", "copse", "tufts")), x, y, .3))
    if ways:
        out = list(aside(out, ways, 15 * size))
    spots = [chart.spot(*p) for p in pairs(" ".join([clear, *(place for _, place, _ in more)]))]
    out = [(n, x, y, k * size) for n, x, y, k in out if all(math.hypot((x - a) / 1.3, y - b) > 24 * size for a, b in spots)]
    out += [(name, *chart.spot(*pairs(place)[0]), float(k) * size) for name, place, k in more]
    return sorted(out, key=lambda s: s[2])


# ---------------------------------------------------------------- painting
def coasts(chart):
    return [chart.line(r, True) for r in facts()["coast"]]


def roads(chart):
    """By the two cities that they join; at sea they are lanes."""
    return {cities: curved(chart.line(way, False, .05)) for cities, way in facts()["ways"].items()}


def washed(chart, sheet, size, coast):
    """Soft colours of the countries, stronger along their borders; and the borders."""
    step = 3
    labels, country = chart.owners(step), {0: 0}
    for i, cities in enumerate(facts()["lands"].values()):
        country.update({int(c): i + 1 for c in cities.split()})
    table = numpy.zeros(200, numpy.int32)
    table[list(country)] = list(country.values())
    lines = trace(table[labels])
    borders = [eased(line, 5) * step for a, b, line in lines if min(a, b) >= 0]
    colours = numpy.array([rgb("#d9c08c"), *(rgb(c) for c in facts()["lands"])])
    alpha = numpy.array([0] + [1] * len(facts()["lands"]), F)
    fields, edge = table[labels], chart.pen(cairo.FORMAT_A8, 4)
    flat = numpy.concatenate((colours[fields] * 255, alpha[fields][..., None] * 255), -1).astype(numpy.uint8)
    flat = numpy.asarray(Image.fromarray(flat).resize((chart.w, chart.h), Image.BICUBIC), F) / 255
    path(edge, borders)
    path(edge, coast, True)
    ink(edge, INK, 1, 12 * size)
    near = Image.fromarray((blur(covered(edge), 1.6 * size) * 255).astype(numpy.uint8)).resize((chart.w, chart.h), Image.BILINEAR)
    near = numpy.asarray(near, F)[..., None] / 255
    share = flat[..., 3:] * (.46 + .3 * near)
    sheet += (flat[..., :3] * (1 - .12 * near) - sheet) * share
    return borders


def drawn(chart, size, zoom, wash=True, clear="", more="", hills=True, provinces=False, scattered=0, land_grey=0, ways=False):
    """The map's colours. size: of lines and signs, in pixels for one unit. land_grey: the land is of this grey, not of parchment. ways: roads and
    sea lanes between the cities of the strategic map are seen."""
    ways = list(roads(chart).values()) if ways else []
    coast = coasts(chart)
    lakes = [chart.line(r, True) for r in facts()["lakes"].values()]
    sheet = paper(chart.w, chart.h, zoom)
    sea = sheet * .26 + rgb(SEA) * .74
    if land_grey:
        sheet *= land_grey / sheet.mean((0, 1))
    land, band = chart.pen(cairo.FORMAT_A8), chart.pen()
    path(land, coast, True)
    land.set_source_rgba(0, 0, 0, 1)
    land.fill()
    path(land, lakes, True)
    land.set_operator(cairo.OPERATOR_DEST_OUT)
    land.fill()
    for width, colour, alpha in SHALLOWS:
        path(band, coast, True)
        ink(band, colour, alpha, width * size)
    if ways:                                       # a dotted course
        path(band, ways)
        band.set_dash([0, 5.2 * size])
        ink(band, "#f4ecd2", .85, 1.9 * size)
    over(sea, band.get_target())
    borders = washed(chart, sheet, size, coast) if wash else []
    top = chart.pen()
    if provinces:                                  # the land of each city, in a faint line
        path(top, [eased(line, 5) * 3 for a, b, line in trace(chart.owners(3)) if min(a, b) >= 0])
        ink(top, "#4a2a18", .34, .8 * size)
    if ways:
        for width, colour, alpha in ((2.5, "#5a3a20", .5), (1.2, "#f6e6bd", .9)):
            path(top, ways)
            ink(top, colour, alpha, width * size)
    for river in facts()["rivers"].values():
        course = chart.line(river, False, .16)
        pieces = max(1, min(8, len(course) // 3))      # thin at its source
        for width, colour in ((2.2, "#56777f"), (.9, "#9fc0c0")):
            for i in range(pieces):
                path(top, [course[i * (len(course) - 1) // pieces:(i + 1) * (len(course) - 1) // pieces + 1]])
                ink(top, colour, 1, width * size * (.45 + .55 * min(1, (i + 1) / 5)))
    path(top, borders)
    ink(top, "#f2e3bd", .5, 3.4 * size)
    top.set_dash([v * size for v in (6, 2.4, 1.4, 2.4)])
    top.set_line_cap(cairo.LINE_CAP_BUTT)
    path(top, borders)
    ink(top, "#4a2a18", 1, 1.4 * size)
    over(sheet, top.get_target())
    land = covered(land)[..., None]
    lay(sea, sheet, land[..., 0])
    sheet = sea
    rim = chart.pen()
    for lines, colour, width in ((coast, INK, 1.5), (lakes, "#3f6673", 1)):
        path(rim, lines, True)
        ink(rim, colour, 1, width * size)
    over(sheet, rim.get_target())
    if hills:
        for name, x, y, k in signs(chart, size, clear, more, scattered, ways):
            if land[min(max(int(y), 0), chart.h - 1), min(max(int(x), 0), chart.w - 1), 0] > .5:
                one = sign(name, round(k, 2), int(x) % 5)
                stamp(sheet, one, round(x - one.shape[1] / 2), round(y - one.shape[0] / 2))
    return numpy.clip(sheet, 0, 1)


def depends(more=""):
    """Texts that a map with these further signs is made from besides its own."""
    names = {"mountain", "forest", "hill", "copse", "farm", "tufts", *(one.split()[0] for one in more.split(";") if one.strip())}
    with open(FACTS, encoding="utf-8") as f:
        return [f.read(), *look.materials("parchment"), *(look.part("tiles/" + name, v=v) for name in sorted(names) for v in range(5))]


def paint(text, w, h):
    """The picture of a <chart> in w x h pixels (premultiplied red, green, blue, alpha from 0 to 1)."""
    import xml.etree.ElementTree as ET
    e = ET.fromstring(text)
    zoom = w / float(e.get("w"))
    chart = Chart(pairs(e.get("middle"))[0], float(e.get("degree")) * zoom, w, h)
    sheet = drawn(chart, float(e.get("size", 1)) * zoom, zoom, e.get("wash") != "0", e.get("clear", ""), e.get("more", ""), e.get("signs") != "0")
    return numpy.concatenate((sheet, numpy.ones((h, w, 1), F)), -1)
