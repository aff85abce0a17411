#!/usr/bin/python3
"""Paints the ground of a battle board from a text that shows it.

    ground.py FILE OUT.png          FILE holds a <ground climate="summer" seed="1"> with a row of letters for each row of tiles;
                                    a third argument draws the places as well, in that style of building

A letter is what lies on a tile; ways join by themselves:
    .  open land     f  forest     h  hill      m  mountain    d  desert    s  snow     ~  sea      i  ice
    =  river         -  road       #  bridge (a road across a river)
    V  village  T  town  K  city  C  capital  H  harbour  D  depot, and every other capital letter: places, where roads lead
Odd rows have one letter less and begin half a tile further to the right; blanks don't count. The picture reaches EDGE beyond the outer tiles.

Everything is painted flat first, together with a map of heights; then the ground is lit from the upper left and seen
aslant, so that hills rise. Woods and farms stand on it.
"""
import json, math, os, random, re, sys
import xml.etree.ElementTree as ET
import cairo, numpy
from PIL import Image
import look, relief, staffage
from landscape import F, noise, ramp, read, rise
from relief import blur, rgb

PITCH, ROW, EDGE = 55, 48, 96          # units between columns and rows, and round the board
COARSE = 4                             # units for a pixel of the maps that say what lies where
LIFT = 1.1                              # how far a unit of height moves the ground up
WET, ROADS = "~=#i", "-#*"
CLIMATES = os.path.join(look.PARTS, "tiles", "climates.json")


class Board:
    def __init__(self, element):
        with open(CLIMATES, encoding="utf-8") as f:
            self.climate = json.load(f)[element.get("climate", "summer")]
        self.text = ["".join(line.split()) for line in element.text.strip().splitlines()]
        self.rows = [re.sub("[A-Z]", "*", row) for row in self.text]
        self.seed = int(element.get("seed", 1))
        self.w, self.h = PITCH * len(self.rows[0]) + 2 * EDGE, ROW * len(self.rows) + 16 + 2 * EDGE

    def inside(self, c, r):
        return 0 <= r < len(self.rows) and 0 <= c < len(self.rows[r])

    def letter(self, c, r):
        """What lies on a tile; beyond the edge the ground goes on as it is, but without ways and places."""
        row = self.rows[min(max(r, 0), len(self.rows) - 1)]
        letter = row[min(max(c, 0), len(row) - 1)]
        return letter if self.inside(c, r) or letter not in "=-#*" else "."

    def middle(self, c, r):
        return EDGE + PITCH * (c + .5 + (r % 2) / 2), EDGE + 32 + ROW * r

    def near(self, c, r):
        """The six tiles around one."""
        odd = r % 2
        return [(c - 1, r), (c + 1, r), *((c + d + odd, r + s) for s in (-1, 1) for d in (-1, 0))]

    def tiles(self, letters, beyond=2):
        for r in range(-beyond, len(self.rows) + beyond):
            for c in range(-beyond, len(self.rows[0]) + beyond):
                if self.letter(c, r) in letters:
                    yield c, r

    def chance(self, *what):
        """The same random numbers each time for the same thing."""
        return random.Random(repr((self.seed, *what)))


# ---------------------------------------------------------------- what lies where
def cells(board):
    """The letter of the tile that each point of a coarse map lies on."""
    y, x = numpy.mgrid[0:math.ceil(board.h / COARSE), 0:math.ceil(board.w / COARSE)].astype(F) * COARSE + COARSE / 2
    best, letters = numpy.full(x.shape, 1e9, F), numpy.zeros(x.shape, numpy.int32)
    first = numpy.floor((y - EDGE - 32) / ROW).astype(int)
    table = numpy.array([[ord(board.letter(c, r)) for c in range(-3, len(board.rows[0]) + 4)] for r in range(-4, len(board.rows) + 5)])
    for r in (first, first + 1):
        c = numpy.round((x - EDGE) / PITCH - .5 - (r % 2) / 2).astype(int)
        d = (x - EDGE - PITCH * (c + .5 + (r % 2) / 2)) ** 2 + (y - EDGE - 32 - ROW * r) ** 2
        letter = table[numpy.clip(r + 4, 0, table.shape[0] - 1), numpy.clip(c + 3, 0, table.shape[1] - 1)]
        letters, best = numpy.where(d < best, letter, letters), numpy.minimum(d, best)
    return letters


def fine(coarse, size):
    """A coarse map in pixels."""
    return numpy.asarray(Image.fromarray(coarse.astype(F)).resize(size, Image.BICUBIC))


def joined(board, tile, letters):
    """The neighbours to which a way leads. Of three tiles that touch one another, two pairs are enough."""
    def way(*tiles):
        return all(board.letter(*t) in letters for t in tiles) and any(board.letter(*t) != "*" for t in tiles)

    def needless(other):
        thirds = [t for t in board.near(*tile) if t in board.near(*other) and way(t, tile) and way(t, other)]
        return any(sorted((tile, other)) == max(sorted((tile, other)), sorted((tile, t)), sorted((other, t))) for t in thirds)
    return [t for t in board.near(*tile) if way(tile, t) and not needless(t)]


def ways(board, letters, sea, wander):
    """Lines from tile to tile: each goes through the middle of the edge between two tiles, and wanders a little.
    A river flows into the sea; what ends at the board's edge goes on beyond it."""
    for tile in board.tiles(letters, 0):
        ends = [(t, .5) for t in joined(board, tile, letters)]
        x, y = board.middle(*tile)
        if len(ends) < 2 and board.letter(*tile) != "*":
            out = [(t, 4) for t in board.near(*tile) if not board.inside(*t) and board.letter(*t) not in sea] \
                or [(t, .85) for t in board.near(*tile) if board.letter(*t) in sea]
            ends += sorted(out, key=lambda e: sum(-math.dist(board.middle(*e[0]), board.middle(*t)) for t, _ in ends) or abs(board.middle(*e[0])[0] - x))[:1]
        if board.letter(*tile) != "*":
            chance = board.chance(*tile)
            x, y = x + chance.uniform(-wander, wander), y + chance.uniform(-wander, wander)
        yield from bends(board, tile, (x, y), ends, wander)


def bends(board, tile, middle, ends, wander):
    """The curves across one tile: corners of curves with four points."""
    (x, y), spots = middle, []
    for there, far in ends:
        (x1, y1), (x2, y2) = board.middle(*tile), board.middle(*there)
        chance = board.chance(*sorted((tile, there)))                      # both tiles must find the same place
        spots.append((x1 + (x2 - x1) * far + chance.uniform(-wander, wander), y1 + (y2 - y1) * far + chance.uniform(-wander, wander), x2 - x1, y2 - y1))
    if len(spots) == 2:
        (ax, ay, adx, ady), (bx, by, bdx, bdy) = spots
        yield [(ax, ay), (ax - adx * .22 + (x - ax) * .3, ay - ady * .22 + (y - ay) * .3), (bx - bdx * .22 + (x - bx) * .3, by - bdy * .22 + (y - by) * .3), (bx, by)]
    else:
        for ax, ay, adx, ady in spots:
            yield [(ax, ay), (ax - adx * .2, ay - ady * .2), (x + adx * .1, y + ady * .1), (x, y)]


def strokes(board, lines, width, zoom, dash=()):
    """How much of each pixel lines of a width cover."""
    surface = cairo.ImageSurface(cairo.FORMAT_A8, round(board.w * zoom), round(board.h * zoom))
    pen = cairo.Context(surface)
    pen.scale(zoom, zoom)
    pen.set_line_width(width)
    pen.set_line_cap(cairo.LINE_CAP_BUTT if dash else cairo.LINE_CAP_ROUND)
    pen.set_dash(dash)
    for a, b, c, d in lines:
        pen.move_to(*a)
        pen.curve_to(*b, *c, *d)
        pen.stroke()
    surface.flush()
    return numpy.ndarray((surface.get_height(), surface.get_stride()), numpy.uint8, surface.get_data())[:, :surface.get_width()].astype(F) / 255


# ---------------------------------------------------------------- the flat picture and its heights
class Ground:
    """The maps of a board in pixels: colours, heights, and how much a place is wood or water."""

    def __init__(self, board, zoom):
        self.board, self.zoom = board, zoom
        self.size = round(board.w * zoom), round(board.h * zoom)
        self.y, self.x = (a / F(zoom) for a in numpy.mgrid[0:self.size[1], 0:self.size[0]].astype(F))
        letters = cells(board)
        self.parts = {k: fine(blur(numpy.isin(letters, [ord(c) for c in k]).astype(F), s / COARSE), self.size)
                      for k, s in (("~", 11), ("f", 9), ("m", 12), ("d", 15), ("s", 15), ("i", 7), ("*", 9))}
        self.deep = fine(blur(numpy.isin(letters, [ord("~")]).astype(F), 34 / COARSE), self.size)

    def wave(self, seed, slope, length):
        """A seamless field of noise with a repeat after so many units."""
        half = read(noise(seed + self.board.seed, slope), self.x[::2, ::2] / length, self.y[::2, ::2] / length)
        return fine(half, self.size)


def heights(g):
    """Hills are rounded, mountains pointed and furrowed, water is flat."""
    soft, furrow = g.wave(60, 2.2, 700), 1 - numpy.abs(g.wave(61, 2.1, 260))
    high = humps(g, "h") + humps(g, "m") * (.8 + .24 * furrow)
    high += g.parts["d"] * (3 + 2.4 * numpy.sin(g.x / 13 + g.y / 30 + 2.6 * soft)) + soft
    return numpy.maximum(high, 0) * (1 - rise(g.parts["~"], .2, .5))


def humps(g, kind):
    """One or two for each tile of a kind; where they touch they run together."""
    size, k = tuple(n // 4 for n in g.size), 4 / g.zoom                # they are smooth: a quarter of the pixels is enough
    y, x = numpy.mgrid[0:size[1], 0:size[0]].astype(F) * k
    out = numpy.zeros(y.shape, F)
    for tile in g.board.tiles(kind):
        chance, (mx, my) = g.board.chance(kind, *tile), g.board.middle(*tile)
        for i in range(1 + (chance.random() < .7)):
            cx, cy = mx + (-6, 14)[i] * chance.choice((-1, 1)) + chance.uniform(-6, 6), my + (2, 11)[i] + chance.uniform(-6, 6)
            rx, ry, top = (chance.uniform(32, 42), chance.uniform(17, 23), chance.uniform(13, 21) * (1, .8)[i]) if kind == "h" else \
                (chance.uniform(28, 37), chance.uniform(19, 25), chance.uniform(34, 52) * (1, .66)[i])
            l, t = max(0, int((cx - rx) / k)), max(0, int((cy - ry) / k))
            box = slice(t, int((cy + ry) / k) + 1), slice(l, int((cx + rx) / k) + 1)
            d = numpy.hypot((x[box] - cx) / rx, (y[box] - cy) / ry)
            one = top * (numpy.clip(1 - d * d, 0, 1) ** 1.7 if kind == "h" else numpy.clip(1 - d, 0, 1) ** 1.05)
            out[box] = numpy.maximum(out[box], one)
    return fine(blur(out, .6), g.size)


def hatched(g, out, high):
    """Ink strokes that run down the slopes, thicker on the side away from the light."""
    gy, gx = numpy.gradient(high[::4, ::4], 4 / g.zoom)
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, *g.size)
    pen = cairo.Context(surface)
    pen.scale(g.zoom, g.zoom)
    pen.set_line_cap(cairo.LINE_CAP_ROUND)
    ink = [float(v) for v in rgb(g.board.climate.get("ink", "#4a3620"))]
    for tile in g.board.tiles("hm"):
        chance, (mx, my) = g.board.chance("ink", *tile), g.board.middle(*tile)
        for _ in range(70):
            x, y = mx + chance.uniform(-32, 32), my + chance.uniform(-26, 28)
            way = [(x, y)]
            for _ in range(5):
                i, j = int(y * g.zoom / 4), int(x * g.zoom / 4)
                if not (0 <= i < gx.shape[0] and 0 <= j < gx.shape[1]):
                    break
                dx, dy = float(gx[i, j]), float(gy[i, j])
                steep = math.hypot(dx, dy)
                if steep < .45:
                    break
                x, y = x - dx / steep * 2.4, y - dy / steep * 2.4
                way.append((x, y))
            if len(way) > 3:
                away = .5 - .35 * (dx + dy) / (steep or 1)
                pen.set_source_rgba(*ink, .16 + .3 * max(0, away))
                pen.set_line_width(.4 + .3 * max(0, away))
                pen.move_to(*way[0])
                for spot in way[1:]:
                    pen.line_to(*spot)
                pen.stroke()
    return over(out, surface)


def painted(g, high):
    """The ground's colours before light falls on them."""
    c, tone = g.board.climate, g.wave(63, 1.6, 760) * .62 + g.wave(64, 1.25, 260) * .32
    out = ramp(tone * .26 + .5, [(i / (len(c["land"]) - 1), v) for i, v in enumerate(c["land"])])
    for key, name, low, top in (("f", "wood", .25, .75), ("d", "sand", .3, .7), ("s", "snow", .3, .7)):
        out += (rgb(c[name]) * (1 + .05 * tone[..., None]) - out) * (rise(g.parts[key] + .07 * tone, low, top) * .92)[..., None]
    out += (rgb(c["hill"]) * (1 + .04 * tone[..., None]) - out) * (rise(high, 2, 11) * .85)[..., None]
    bare = rise(g.parts["m"] * 1.4 + .05 * tone, .2, .6) * rise(high + 3 * tone, 5, 13)
    out += (ramp(high / 46 + .1 * tone, [(0, c["rock"][0]), (.5, c["rock"][1]), (1, c["rock"][2])]) - out) * bare[..., None]
    out += (rgb(c["peak"]) - out) * (rise(high + 2 * tone, 27, 33) * bare)[..., None]
    return out


def fields(g, out):
    """Strips of farm land near towns and here and there, drawn flat."""
    board, c = g.board, g.board.climate
    if not c.get("fields"):
        return out
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, *g.size)
    pen = cairo.Context(surface)
    pen.scale(g.zoom, g.zoom)
    for tile in board.tiles("."):
        chance = board.chance("field", *tile)
        town = any(board.letter(*n) == "*" for n in board.near(*tile))
        if chance.random() > (.75 if town else .2) or any(board.letter(*n) in WET for n in board.near(*tile)):
            continue
        x, y = board.middle(*tile)
        pen.save()
        pen.translate(x + chance.uniform(-6, 6), y + chance.uniform(-6, 6))
        pen.rotate(chance.uniform(-.5, .5))
        left = -chance.uniform(20, 26)
        while left < 18:
            wide, top, foot = chance.uniform(8, 15), -chance.uniform(13, 21), chance.uniform(13, 21)
            pen.set_source_rgba(*(float(v) for v in rgb(chance.choice(c["fields"]))), .8)
            pen.rectangle(left, top, wide - 1, foot - top)
            pen.fill()
            pen.set_source_rgba(.3, .22, .1, .22)
            pen.set_line_width(.6)
            for i in range(int(wide / 2.4)):
                pen.move_to(left + 1.4 + i * 2.4, top + 1)
                pen.line_to(left + 1.4 + i * 2.4, foot - 1)
                pen.stroke()
            left += wide
        pen.restore()
    return over(out, surface)


def tufts(g, out):
    """Grass and stones in ink, so that open land is never quite empty."""
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, *g.size)
    pen = cairo.Context(surface)
    pen.scale(g.zoom, g.zoom)
    pen.set_line_cap(cairo.LINE_CAP_ROUND)
    pen.set_line_width(.7)
    ink = [float(v) for v in rgb(g.board.climate["tufts"])]
    for tile in g.board.tiles(".h"):
        chance, (mx, my) = g.board.chance("tuft", *tile), g.board.middle(*tile)
        for _ in range(chance.randrange(2, 6)):
            x, y = mx + chance.uniform(-27, 27), my + chance.uniform(-27, 27)
            pen.set_source_rgba(*ink, chance.uniform(.3, .6))
            for lean in (-1.6, 0, 1.7):
                pen.move_to(x + lean * .7, y)
                pen.line_to(x + lean * 1.5, y - chance.uniform(2.6, 4.4))
            pen.stroke()
    return over(out, surface)


def over(colours, surface):
    surface.flush()
    h, w = colours.shape[:2]
    a = numpy.ndarray((h, surface.get_stride() // 4, 4), numpy.uint8, surface.get_data())[:, :w].astype(F) / 255
    return colours * (1 - a[..., 3:]) + a[..., 2::-1]


def water(g, out, high):
    """Sea, rivers and ice with their banks. Returns how wet each pixel is."""
    board, c = g.board, g.board.climate
    lines = list(ways(board, "=#", "~i", 5))
    river = blur(strokes(board, lines, 13, g.zoom), 2.2 * g.zoom)
    shore = (g.wave(65, 1.35, 330) * .075 + g.wave(66, 1.0, 120) * .02) * rise(numpy.maximum(g.parts["~"], river), .05, .3)
    wet = numpy.maximum(g.parts["~"] + shore * 1.3, river * 1.1 + shore * .5)
    bank = rise(wet, .30, .40)
    out += (rgb(c["sand"]) - out) * (bank * .9)[..., None]
    out *= 1 - (.34 * numpy.exp(-((wet - .33) / .03) ** 2))[..., None]
    deep = numpy.maximum(numpy.clip((g.deep - .42) / .5, 0, 1), rise(river, .3, .95) * .62)
    sea = ramp(deep, [(0, c["water"][0]), (.35, c["water"][1]), (1, c["water"][2])])
    wave = read(noise(67, 1.15), g.x / 420, g.y / 150)
    sea *= 1 + .045 * wave[..., None]
    sea += (1 - sea) * (.3 * rise(wave - 1.6 * deep + .7, 1.5, 2.4))[..., None]
    out += (sea - out) * rise(wet, .47, .53)[..., None]
    out += (rgb("#f6f2e2") - out) * (.75 * numpy.exp(-((wet - .52 - .012 * wave) / .018) ** 2))[..., None]
    ice = rise(g.parts["i"] + .07 * g.wave(65, 1.35, 330) * (g.parts["i"] > .1), .42, .5)
    if ice.any():
        crack = numpy.exp(-(g.wave(68, 2.1, 300) / .02) ** 2)
        frozen = rgb("#cddfe2") * (1 + .05 * g.wave(69, 1.8, 300)[..., None]) * (1 - .16 * crack[..., None])
        out += (frozen - out) * ice[..., None]
    high *= 1 - rise(numpy.maximum(river, g.parts["~"]), .04, .4)
    return numpy.maximum(wet, ice)


def roads(g, out):
    lines, c = list(ways(g.board, ROADS, "", 5)), g.board.climate
    for width, colour, alpha in ((9, look.dark(c["road"], .5), .5), (6.6, c["road"], 1)):
        out += (rgb(colour) - out) * (blur(strokes(g.board, lines, width, g.zoom), .5 * g.zoom, 1) * alpha)[..., None]
    out *= 1 - (.12 * strokes(g.board, lines, 1, g.zoom, (7, 3)))[..., None]
    return bridges(g, out)


def bridges(g, out):
    """A deck of planks or stone along the road, with a rail and a shadow on the water."""
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, *g.size)
    pen = cairo.Context(surface)
    pen.scale(g.zoom, g.zoom)
    for tile in g.board.tiles("#"):
        (x, y), ends = g.board.middle(*tile), [g.board.middle(*n) for n in g.board.near(*tile) if g.board.letter(*n) in "-*"]
        far = max(((a, b) for a in ends for b in ends), key=lambda p: math.dist(*p), default=None)
        (ax, ay), (bx, by) = far if far and far[0] != far[1] else ((x - 10, y), (x + 10, y)) if not ends else (ends[0], (2 * x - ends[0][0], 2 * y - ends[0][1]))
        pen.save()
        pen.translate(x, y)
        pen.rotate(math.atan2(by - ay, bx - ax))
        for left, top, wide, high, colour, alpha in ((-15, -4, 33, 13, "#1c130c", .45), (-17, -6, 34, 12, "#6f5a40", 1), (-17, -4.4, 34, 8.8, "#d9c49a", 1)):
            pen.set_source_rgba(*(float(v) for v in rgb(colour)), alpha)
            pen.rectangle(left, top, wide, high)
            pen.fill()
        pen.set_source_rgba(.35, .26, .16, .7)
        pen.set_line_width(.7)
        for i in range(-15, 17, 4):
            pen.move_to(i, -4.4)
            pen.line_to(i, 4.4)
        pen.stroke()
        pen.restore()
    return over(out, surface)


def lit(g, out, high):
    """Light from the upper left, and the shadows that heights throw."""
    gy, gx = numpy.gradient(high)
    gx, gy = gx * g.zoom * 1.15, gy * g.zoom * 1.15
    shine = (.52 * gx + .52 * gy + .68) / numpy.sqrt(gx * gx + gy * gy + 1)
    shade = numpy.zeros_like(high)
    for step in (3, 6, 10, 15, 22):
        n = round(step * g.zoom * .7)
        shade[n:, n:] = numpy.maximum(shade[n:, n:], rise(high[:-n, :-n] - high[n:, n:] - step * .62, 0, 5))
    light = numpy.clip(shine / .68, .54, 1.4) * (1 - .34 * blur(shade, 1.2 * g.zoom, 1))
    warm = numpy.clip(light - 1, 0, 1)[..., None]
    out *= 1 + (light - 1)[..., None] * numpy.array((.66, .7, .62), F)
    out += warm * rgb("#fff1cf") * .1
    return out


def aslant(g, out, high):
    """Heights move what lies on them up; what is nearer covers what lies behind."""
    rows = numpy.arange(g.size[1], dtype=F)[:, None]
    top = rows - high * LIFT * g.zoom
    top = numpy.minimum.accumulate(top[::-1], 0)[::-1]
    seen, h = numpy.zeros(top.shape, numpy.int32), g.size[1]
    for i in range(0, g.size[0], 64):                      # by columns: the last line that begins above a pixel is seen there
        for x in range(i, min(i + 64, g.size[0])):
            seen[:, x] = numpy.searchsorted(top[:, x], rows[:, 0] + .5) - 1
    return numpy.take_along_axis(out, numpy.clip(seen, 0, h - 1)[..., None], 0)


# ---------------------------------------------------------------- woods
def grown(board):
    """Where trees stand: y, x, height, kind and number. Woods are full of them, open land has single ones."""
    kinds = board.climate["trees"]
    for tile in board.tiles("f"):
        chance, (x, y) = board.chance("wood", *tile), board.middle(*tile)
        for i in range(14):
            a, d = i * 2.4 + chance.random(), 30 * math.sqrt((i + .5) / 14)
            yield (y + d * math.sin(a) * .95 + chance.uniform(-3, 3), x + d * math.cos(a) + chance.uniform(-3, 3),
                   chance.uniform(20, 29), chance.choice(kinds), chance.randrange(9))
    for tile in board.tiles("."):
        chance, (x, y) = board.chance("tree", *tile), board.middle(*tile)
        for _ in range(chance.choice((0, 0, 0, 1, 2, 4))):
            yield (y + chance.uniform(-24, 24), x + chance.uniform(-26, 26), chance.uniform(11, 18), chance.choice(kinds + ["bush"]), chance.randrange(9))


def planted(g, out, high, wet):
    """Paints the trees from back to front, on dry ground."""
    for y, x, size, kind, number in sorted(grown(g.board)):
        px, py = round(x * g.zoom), round(y * g.zoom)
        if not (0 < px < g.size[0] and 0 < py < g.size[1]) or wet[py, px] > .28:
            continue
        one = staffage.leafy(g.board.climate["season"], kind, number, round(size * g.zoom), False)
        n = one.shape[0]
        left, top = px - n // 2, py - round(high[py, px] * LIFT * g.zoom) - round(n * .97)
        shadow(out, one[..., 3], left + round(n * .24), top + round(n * .62))
        put(out, one, left, top)
    return out


def put(out, one, left, top):
    l, t, r, b = max(0, left), max(0, top), min(out.shape[1], left + one.shape[1]), min(out.shape[0], top + one.shape[0])
    if l < r and t < b:
        one = one[t - top:b - top, l - left:r - left]
        out[t:b, l:r] *= 1 - one[..., 3:]
        out[t:b, l:r] += one[..., :3]


def shadow(out, alpha, left, top):
    """A tree's shadow lies to the lower right."""
    low = alpha[::3]
    put(out, numpy.concatenate((numpy.zeros((*low.shape, 3), F) + .05, numpy.ones((*low.shape, 1), F)), -1) * (low * .34)[..., None], left, top)


def paint(element, zoom=2):
    """The finished ground: red, green, blue from 0 to 1."""
    g = Ground(Board(element), zoom)
    high = heights(g)
    out = hatched(g, tufts(g, fields(g, painted(g, high))), high)
    wet = water(g, out, high)
    out = roads(g, out)
    out = aslant(g, lit(g, out, high), high)
    return numpy.clip(planted(g, out, high, wet), 0, 1)


def with_places(board, picture, style, zoom=2):
    """A preview of how the game will show it: pictures of places from the package."""
    names = {"V": "village", "T": "town", "K": "city", "C": "capital"}
    for r, row in enumerate(board.text):
        for c, letter in enumerate(row):
            if letter.isupper():
                name = "%s/%s" % (style, names[letter]) if letter in names else {"H": "harbour"}.get(letter, "depot")
                one = Image.open(os.path.join(look.HERE, "build/package/Board", name + "@2x.png")).convert("RGBA")
                if letter in names:
                    wide = one.width // 4
                    one = one.crop(((c + r) % 4 * wide, 0, ((c + r) % 4 + 1) * wide, one.height))
                x, y = board.middle(c, r)
                picture.paste(one, (round(x * zoom) - one.width // 2, round(y * zoom) - one.height // 2 - 8), one)


if __name__ == "__main__":
    root = ET.parse(sys.argv[1]).getroot()
    finished = Image.fromarray((paint(root) * 255 + .5).astype(numpy.uint8))
    if len(sys.argv) > 3:
        with_places(Board(root), finished, sys.argv[3])
    finished.save(sys.argv[2])
