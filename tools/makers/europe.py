"""The strategic map, below BattleMode/europe: the ground in tiles, a white form of every city's land to be tinted, and
BattleMode/europe.xml with the parts of a layout. The ground lies above the lands: they give it their colours, its sea covers what of them
reaches over the coast.

    <europe_ground/>                  the tiles
    <europe_lands>…</europe_lands>    for every city an object named by its id, where the level's file puts it, with the outline of its land to
                                      be touched, `labor1` and `labor2` (the same corners, moved inwards, for two lines along the border),
                                      `mask`, `legion1` where an army stands, and whatever is written inside

All are in world units, a hundred units of the screen each. BattleMode/europe_ways.txt has the roads and sea lanes between two cities, as they
are painted."""
import math
import xml.etree.ElementTree as ET
import cairo, numpy
from PIL import Image
from painters import atlas, palette
from package import CONTENT, Job

LEVEL = CONTENT / "levels" / "europe_1805.xml"
WIDE, HIGH = 33.6, 26.4                     # world units, its middle at 0,0
MIDDLE, DEGREE = (15, 49), .9               # longitude and latitude there; world units for a degree of latitude
COLUMNS, ROWS = 6, 6
GROUND, MASK, CELL = 150, 100, 1 / 36       # pixels a world unit; size of the cells that borders are found in
SIMPLE, INNER, OUTER = .02, .18, 0          # how far outlines may leave the border, and their lines run inside it
COAST, GAP = .08, .2                        # how far they reach into the sea; between two of their points
SIDES = (0, 1), (0, -1), (1, 0), (-1, 0)
GREYS = .85, .425                           # of the land, while it is drawn
LIGHT = 1.08                                # colours below the ground have to be so much brighter than they are to look
TILES = ["BattleMode/europe/ground_%d_%d" % (c, r) for r in range(ROWS) for c in range(COLUMNS)]


ASIDE = "-.5,.27"                          # where an army stands, seen from its city, unless the level's file says otherwise


def cities(value="at", usual=None):
    return {int(c.get("id")): tuple(float(v) for v in c.get(value, usual).split(",")) for c in ET.parse(LEVEL).getroot().iter("City")}


def jobs():
    inputs, parts = [LEVEL, atlas.FACTS], atlas.depends()
    masks = ["BattleMode/europe/area_%d.png" % c for c in sorted(cities())]
    return [Job([t + ".png" for t in TILES], ground, (parts,), inputs, weight=16),
            Job(["BattleMode/europe.xml", "BattleMode/europe_ways.txt", *masks], areas, (), inputs, weight=4)]


def chart(pixels):
    """Europe at so many pixels a world unit; every city lies in its own land."""
    return Europe(MIDDLE, DEGREE * pixels, round(WIDE * pixels), round(HIGH * pixels))


class Europe(atlas.Chart):
    def seeds(self):
        k = self.w / WIDE
        return super().seeds() + [(c, self.w / 2 + x * k, self.h / 2 - y * k) for c, (x, y) in cities().items()]

    def owners(self, step):
        """An island without two cities is one land."""
        owners, k = super().owners(step), self.w / WIDE
        spots = [(c, int((HIGH / 2 - y) * k / step), int((x + WIDE / 2) * k / step)) for c, (x, y) in cities().items()]
        for coast in atlas.coasts(self):
            pen = self.pen(cairo.FORMAT_A8, step)
            atlas.path(pen, [coast], True)
            pen.fill()
            island = atlas.covered(pen) > .5
            here = owners[:island.shape[0], :island.shape[1]]
            own = [c for c, y, x in spots if island[y, x]]
            if island.any() and len(own) < 2:
                here[island] = own[0] if own else numpy.bincount(here[island]).argmax()
        return owners


def ground(paths, _):
    """The land has no colour: it lets through that of its country, darker where the paper is, under rivers, woods and all that is drawn on it.
    Drawn on two greys, each pixel tells how much of the grey is seen."""
    map_ = chart(GROUND)
    clear = " ".join("%g,%g" % (MIDDLE[0] + x / DEGREE / atlas.NARROW, MIDDLE[1] + y / DEGREE) for x, y in cities().values())
    bright, dark = (atlas.drawn(map_, GROUND / 100 * 1.7, GROUND / 100, wash=False, clear=clear, provinces=True, scattered=900,
                                land_grey=g, ways=True) for g in GREYS)
    w, h = map_.w // COLUMNS, map_.h // ROWS
    for i, path in enumerate(paths):
        x, y = i % COLUMNS * w, i // COLUMNS * h
        palette.save({path: pierced(*(sheet[y:y + h, x:x + w] for sheet in (bright, dark)))}, 256, 0)


def pierced(bright, dark):
    """What is the same on both greys; the rest lets the colours below it through."""
    seen = (bright - dark) / (GREYS[0] - GREYS[1])
    own = bright - seen * GREYS[0]
    alpha = numpy.clip(1 - seen.mean(-1, keepdims=True) / LIGHT, 0, 1)
    sheet = numpy.concatenate((numpy.clip(own / numpy.maximum(alpha, .01), 0, 1), alpha), -1)
    return (sheet * 255 + .5).astype(numpy.uint8)


# ---------------------------------------------------------------- land of the cities
def simple(line, most):
    """Fewer points, none further than that from the line."""
    if len(line) < 3:
        return line
    (x1, y1), (x2, y2) = line[0], line[-1]
    length = math.hypot(x2 - x1, y2 - y1)
    off = abs((line[:, 0] - x1) * (y2 - y1) - (line[:, 1] - y1) * (x2 - x1)) / length if length > 1e-6 else numpy.hypot(line[:, 0] - x1, line[:, 1] - y1)
    k = int(off.argmax())
    return numpy.concatenate((simple(line[:k + 1], most)[:-1], simple(line[k:], most))) if off[k] > most else line[[0, -1]]


def rings(lines, city):
    """Closed outlines of a city's land, the land on their left."""
    ways = {}
    for a, b, line in lines:
        if city in (a, b):
            line = line if a == city else line[::-1]
            ways.setdefault(tuple(line[0]), []).append(line)
    while ways:
        start = at = next(iter(ways))
        ring = []
        while at in ways:
            line = ways[at].pop()
            if not ways[at]:
                del ways[at]
            ring += [tuple(p) for p in line[:-1]]
            at = tuple(line[-1])
            if at == start:
                break
        yield ring


def extent(ring):
    return abs(sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(ring, ring[1:] + ring[:1]))) / 2


def inwards(ring, far):
    """The same corners, moved into the land, but never across it."""
    p = numpy.array(ring)
    before, after = p - numpy.roll(p, 1, 0), numpy.roll(p, -1, 0) - p
    n = sum(numpy.stack((v[:, 1], -v[:, 0]), 1) / numpy.maximum(numpy.hypot(*v.T), 1e-6)[:, None] for v in (before, after))
    n /= numpy.maximum((n * n).sum(1, keepdims=True) / 2, .6)
    turn = sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(ring, ring[1:] + ring[:1]))
    return p - n * far * math.copysign(1, turn)


def moved(a, way):
    return numpy.roll(numpy.pad(a, 1, mode="edge"), way, (0, 1))[1:-1, 1:-1]


def flood(form, start):
    """The piece of a form that a cell lies in."""
    found, more = None, numpy.zeros_like(form)
    more[start] = True
    while found is None or (more != found).any():
        found = more
        for way in SIDES:
            more = more | moved(more, way)
        more &= form
    return found


def bridge(cells, city, main, island):
    """A strip of sea from the land to the nearest point of an island."""
    ours, its = (numpy.argwhere(f).astype(float)[::3] for f in (main, island))
    its = its[::len(its) // 200 + 1]
    far = ((ours[:, None] - its[None]) ** 2).sum(-1)
    i, j = numpy.unravel_index(far.argmin(), far.shape)
    for t in numpy.linspace(0, 1, int(far.min() ** .5) + 2):
        y, x = (ours[i] + (its[j] - ours[i]) * t).round().astype(int)
        strip = cells[max(0, y - 2):y + 3, max(0, x - 2):x + 3]
        strip[strip < 0] = city


def joined(cells):
    """Every city's land in one piece, which reaches a little over the coast: the sea is painted over it. Lands meet on land only."""
    sea = cells < 0
    for _ in range(round(COAST / CELL)):
        for way in SIDES:
            cells = numpy.where(cells < 0, moved(cells, way), cells)
    for city, (x, y) in cities().items():
        rows, columns = numpy.flatnonzero((cells == city).any(1)), numpy.flatnonzero((cells == city).any(0))
        part = cells[rows[0]:rows[-1] + 1, columns[0]:columns[-1] + 1]
        main = flood(part == city, (round((HIGH / 2 - y) / CELL) - rows[0], round((x + WIDE / 2) / CELL) - columns[0]))
        while (islands := (part == city) & ~main).any():
            island = flood(part == city, tuple(numpy.argwhere(islands)[0]))
            bridge(part, city, main, island)
            main |= island
    others = [moved(cells, way) for way in (*SIDES, (1, 1), (1, -1), (-1, 1), (-1, -1))]
    return numpy.where(sea & numpy.any([(o >= 0) & (o != cells) for o in others], 0), -1, cells)


def fields():
    """The lines between the lands of the cities, in world units: land on the left, on the right (0 foreign, -1 the sea), points."""
    map_ = chart(1 / CELL)
    land = map_.pen(cairo.FORMAT_A8)
    atlas.path(land, atlas.coasts(map_), True)
    land.fill()
    cells = joined(numpy.where(atlas.covered(land) > .5, map_.owners(1), -1))
    out = []
    for a, b, line in atlas.trace(cells):
        line = atlas.eased(line) * CELL
        line = numpy.stack((line[:, 0] - WIDE / 2, HIGH / 2 - line[:, 1]), 1)
        half = len(line) // 2                    # a ring is two lines, so that it keeps its form
        line = numpy.concatenate((simple(line[:half + 1], SIMPLE)[:-1], simple(line[half:], SIMPLE))) if len(line) > 3 else line
        out.append((a, b, dense(line).round(3) + 0.0))
    return out


def dense(line):
    """Points at most a GAP apart: territories are put together from the points that two lands share."""
    out = [line[:1]]
    for p, q in zip(line, line[1:]):
        n = math.ceil(math.dist(p, q) / GAP)
        out.append(p + (q - p) * (numpy.arange(1, n + 1) / n)[:, None])
    return numpy.concatenate(out)


def areas(paths, *_):
    borders, places, armies, text = fields(), cities(), cities("army", ASIDE), ""
    for city, path in zip(sorted(places), paths[2:]):
        ring = max(rings(borders, city), key=extent)
        text += area(city, places[city], armies[city], ring, form(ring, path))
    tiles = "".join('<node at="%g,%g"><Sprite picture="%s" size="%g,%g" layer="Background" order="4"/></node>\n' % (
        -WIDE / 2 + (i % COLUMNS + .5) * WIDE / COLUMNS, HIGH / 2 - (i // COLUMNS + .5) * HIGH / ROWS, t, WIDE / COLUMNS, HIGH / ROWS) for i, t in enumerate(TILES))
    paths[0].write_text('<template>\n<part name="europe_ground"><node name="ground">\n%s</node></part>\n<part name="europe_lands">\n%s</part>\n</template>\n' % (tiles, text))
    paths[1].write_text("".join("%s %s\n" % (cities.replace("-", " "), " ".join("%.3f,%.3f" % tuple(p) for p in line)) for cities, line in ways()))


def ways():
    """Roads and sea lanes as they are painted: the two cities, points in world units."""
    for cities, line in atlas.roads(chart(GROUND)).items():
        yield cities, simple(numpy.stack((line[:, 0] / GROUND - WIDE / 2, HIGH / 2 - line[:, 1] / GROUND), 1), .01)


def form(ring, path):
    """A white picture of a land, a little larger so that no gap is seen between two; returns where it lies in world units: its middle and size."""
    x, y = numpy.array(ring).T
    l, b = math.floor(x.min() * MASK) - 2, math.floor(y.min() * MASK) - 2
    w, h = math.ceil(x.max() * MASK) + 2 - l, math.ceil(y.max() * MASK) + 2 - b
    pen = cairo.Context(cairo.ImageSurface(cairo.FORMAT_A8, w, h))
    atlas.path(pen, [[(x * MASK - l, h - (y * MASK - b)) for x, y in ring]], True)
    pen.fill_preserve()
    pen.set_line_width(2)
    pen.stroke()
    alpha = (atlas.covered(pen) * 255).astype(numpy.uint8)
    grey = numpy.stack((numpy.full(alpha.shape, 255, numpy.uint8), alpha), -1)
    Image.fromarray(grey, "LA").convert("RGBA").quantize(64, method=Image.FASTOCTREE, dither=Image.NONE).save(path)
    return (l + w / 2) / MASK, (b + h / 2) / MASK, w / MASK, h / MASK


def area(city, at, army, ring, box):
    def corners(points):
        return " ".join("%.3f,%.3f" % (x - at[0], y - at[1]) for x, y in points)
    return ('<node name="%d" tag="getzi" at="%g,%g"><PolygonCollider points="%s"/><CityLogic city="%d"/>\n'
            '<node name="labor1" shown="false"><PolygonCollider points="%s"/></node>\n<node name="labor2" shown="false"><PolygonCollider points="%s"/></node>\n'
            '<node name="mask" at="%.4g,%.4g"><Sprite picture="BattleMode/europe/area_%d" size="%.4g,%.4g" layer="Background"/></node>\n<node name="legion1" at="%g,%g"/><children/></node>\n'
            % (city, *at, corners(ring), city, corners(inwards(ring, INNER)), corners(inwards(ring, OUTER)),
               box[0] - at[0], box[1] - at[1], city, *box[2:], *army))
