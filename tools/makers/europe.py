"""The strategic map, below BattleMode/europe: the ground in tiles, a white form of every city's land to be tinted, and
BattleMode/europe.xml with the parts of a layout:

    <europe_ground/>          the tiles
    <area_48>…</area_48>      the land of city 48: its outline to be touched, `labor1` and `labor2` (the same corners, moved inwards, for
                              two lines along the border) and `mask`
    <europe_places/>          one object a city, named by its id, where the level's file puts it

All are in world units, a hundred units of the screen each. BattleMode/europe.links.txt tells of every area whether it touches the sea
or foreign land (1), and its neighbours."""
import math
import xml.etree.ElementTree as ET
import cairo, numpy
from PIL import Image
import atlas, landscape, look, palette, relief
from package import CONTENT, Job

LEVEL = CONTENT / "levels" / "europe_1805.xml"
WIDE, HIGH = 33.6, 26.4                     # world units, its middle at 0,0
MIDDLE, DEGREE = (15, 49), .9               # longitude and latitude there; world units for a degree of latitude
COLUMNS, ROWS = 6, 6
GROUND, MASK, CELL = 150, 60, 1 / 36        # pixels a world unit; size of the cells that borders are found in
SIMPLE, INNER, OUTER = .035, .1, .035       # how far outlines may leave the border, and their lines run inside it
TILES = ["BattleMode/europe/ground_%d_%d" % (c, r) for r in range(ROWS) for c in range(COLUMNS)]


def cities():
    return {int(c.get("id")): tuple(float(v) for v in c.get("at").split(",")) for c in ET.parse(LEVEL).getroot().iter("City")}


def jobs():
    code = [m.__file__ for m in (atlas, landscape, look, palette, relief)]
    inputs, parts = [LEVEL, atlas.FACTS], atlas.depends()
    masks = ["BattleMode/europe/area_%d.png" % c for c in sorted(cities())]
    return [Job([t + ".png" for t in TILES], ground, (parts,), inputs, code, 16),
            Job(["BattleMode/europe.xml", "BattleMode/europe.links.txt", *masks], areas, (), inputs, code, 4)]


def chart(pixels):
    """Europe at so many pixels a world unit; every city lies in its own land."""
    return Europe(MIDDLE, DEGREE * pixels, round(WIDE * pixels), round(HIGH * pixels))


class Europe(atlas.Chart):
    def seeds(self):
        k = self.w / WIDE
        return super().seeds() + [(c, self.w / 2 + x * k, self.h / 2 - y * k) for c, (x, y) in cities().items()]


def ground(paths, _):
    map_ = chart(GROUND)
    clear = " ".join("%g,%g" % (MIDDLE[0] + x / DEGREE / atlas.NARROW, MIDDLE[1] + y / DEGREE) for x, y in cities().values())
    sheet = atlas.drawn(map_, GROUND / 100 * 1.7, GROUND / 100, wash=False, clear=clear, provinces=True, scattered=900)
    sheet = numpy.dstack((sheet * 255 + .5, numpy.full(sheet.shape[:2], 255)))
    w, h = map_.w // COLUMNS, map_.h // ROWS
    for i, path in enumerate(paths):
        x, y = i % COLUMNS * w, i // COLUMNS * h
        palette.save({path: sheet[y:y + h, x:x + w]}, 64, 0)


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


def fields():
    """The number of the city that each cell belongs to: 0 foreign land, -1 the sea; and its borders in world units."""
    map_ = chart(1 / CELL)
    land = map_.pen(cairo.FORMAT_A8)
    atlas.path(land, atlas.coasts(map_), True)
    land.fill()
    cells = numpy.where(atlas.covered(land) > .5, map_.owners(1), -1)
    out = []
    for a, b, line in atlas.trace(cells):
        line = atlas.eased(line) * CELL
        line = numpy.stack((line[:, 0] - WIDE / 2, HIGH / 2 - line[:, 1]), 1)
        half = len(line) // 2                    # a ring is two lines, so that it keeps its form
        line = numpy.concatenate((simple(line[:half + 1], SIMPLE)[:-1], simple(line[half:], SIMPLE))) if len(line) > 3 else line
        out.append((a, b, line.round(3) + 0.0))
    return out


def areas(paths, *_):
    borders, places = fields(), cities()
    owner, text, links = chart(MASK).owners(1), "", ""
    coast = chart(MASK).pen(cairo.FORMAT_A8)
    atlas.path(coast, atlas.coasts(chart(MASK)), True)
    coast.fill()
    land = atlas.covered(coast)
    for city, path in zip(sorted(places), paths[2:]):
        x, y, w, h = form(numpy.where(owner == city, land, 0), path)
        ring = max(rings(borders, city), key=extent)
        others = {b if a == city else a for a, b, _ in borders if city in (a, b)}
        links += "%d %d %s\n" % (city, min(others) < 1, " ".join(str(c) for c in sorted(others) if c > 0))
        text += area(city, ring, (x, y, w, h))
    tiles = "".join('<node at="%g,%g"><Sprite picture="%s" size="%g,%g" layer="Background"/></node>\n' % (
        -WIDE / 2 + (i % COLUMNS + .5) * WIDE / COLUMNS, HIGH / 2 - (i // COLUMNS + .5) * HIGH / ROWS, t, WIDE / COLUMNS, HIGH / ROWS) for i, t in enumerate(TILES))
    spots = "".join('<node name="%d" at="%g,%g"/>\n' % (c, *at) for c, at in sorted(places.items()))
    paths[0].write_text('<template>\n<part name="europe_ground"><node name="ground">\n%s</node></part>\n<part name="europe_places"><node name="places">\n%s</node></part>\n%s</template>\n'
                        % (tiles, spots, text))
    paths[1].write_text(links)


def form(shape, path):
    """A white picture of a land, fainter inside; returns where it lies in world units: its middle and size."""
    rows, columns = numpy.flatnonzero(shape.any(1)), numpy.flatnonzero(shape.any(0))
    t, b, l, r = rows[0], rows[-1] + 1, columns[0], columns[-1] + 1
    shape = shape[t:b, l:r]
    inner = relief.blur(numpy.pad(shape, 12), 4)[12:-12, 12:-12]
    alpha = shape * (1 - .42 * landscape.rise(inner, .5, 1))
    grey = numpy.stack((numpy.full(alpha.shape, 255), (alpha * 255).round()), -1).astype(numpy.uint8)
    Image.fromarray(grey, "LA").convert("RGBA").quantize(64, method=Image.FASTOCTREE, dither=Image.NONE).save(path)
    return (l + r) / 2 / MASK - WIDE / 2, HIGH / 2 - (t + b) / 2 / MASK, (r - l) / MASK, (b - t) / MASK


def area(city, ring, box):
    def corners(points):
        return " ".join("%.2f,%.2f" % (x, y) for x, y in points)
    return ('<part name="area_%d"><node name="%d"><PolygonCollider points="%s"/>\n'
            '<node name="labor1" shown="false"><PolygonCollider points="%s"/></node>\n<node name="labor2" shown="false"><PolygonCollider points="%s"/></node>\n'
            '<node name="mask" at="%.4g,%.4g"><Sprite picture="BattleMode/europe/area_%d" size="%.4g,%.4g"/></node><children/></node></part>\n'
            % (city, city, corners(ring), corners(inwards(ring, INNER)), corners(inwards(ring, OUTER)), *box[:2], city, *box[2:]))
