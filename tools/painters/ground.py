"""Paints the ground of a battle board from a text that shows it.

    <ground climate="summer" buildings="south" seed="1">        and in it a row of letters for each row of tiles
ships="9,1 12,0"    transports lie at anchor there, in that column and row
light="#e6c8c0"     that of the hour
hills="pyramid"     what stands there instead, a part of tiles/
flood="1.8"         how much wider its rivers are
dress="early"       who fights there looks as soldiers did until 1806 (figures with that word behind their names)
farmed=".3"         so much of the open land;    vines=".6"    on so many fields

A letter is what lies on a tile; ways join by themselves:
    .  open land     f  forest     h  hill      m  mountain    d  desert    s  snow     ~  sea      i  ice
    =  river         -  road       #  bridge (a road across a river)     :  ford
    V  village  T  town  K  city  C  capital  H  harbour  D  depot, and every other capital letter: places, where roads lead
The picture reaches EDGE beyond the outer tiles. It is a map that somebody inked and washed: the land is flat paper, and hills, mountains and
trees stand on it, those in front before those behind.
"""
import functools, json, math, os
import cairo, numpy
from PIL import Image
from painters import look, raster, relief, staffage
from painters.hexes import EDGE, PITCH, ROW, Board, crossings, ways
from painters.landscape import F, noise, ramp, rise
from painters.raster import over, sample, sheared, stamp
from painters.relief import blur, rgb

COARSE = 4                             # units for a pixel of the maps that say what lies where
RIVER = 10.5                           # units that a river is wide, when it isn't swollen
SHORE = .036                           # how much the map of the sea changes in a unit at the shore
RIVERS, ROADS, WET = "=#:", "-#:*", "~=#:i"
CLIMATES = os.path.join(look.PARTS, "tiles", "climates.json")


# ---------------------------------------------------------------- what lies where
def cells(board):
    """The letter of the tile that each point of a coarse map lies on. The edges of tiles wander, so that no shore or wood shows them."""
    y, x = numpy.mgrid[0:math.ceil(board.h / COARSE), 0:math.ceil(board.w / COARSE)].astype(F) * COARSE + COARSE / 2
    x, y = (a + 5.5 * sample(noise(s + board.seed, 1.9), x / 700, y / 700) + 3 * sample(noise(s + board.seed, 1.7), x / 160, y / 160) for a, s in ((x, 71), (y, 72)))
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


class Ground:
    """The maps of a board in pixels: how much a place is wood, water and so on."""

    def __init__(self, board, climate, zoom, ships=()):
        self.board, self.climate, self.zoom, self.river = board, climate, zoom, RIVER * climate.get("flood", 1)
        self.ships = ships
        self.size = round(board.w * zoom), round(board.h * zoom)
        self.letters = cells(board)
        self.rivers, self.roads = list(ways(board, RIVERS, "~i")), list(ways(board, ROADS))

    def part(self, letter, soft):
        return fine(blur((self.letters == ord(letter)).astype(F), soft / COARSE), self.size)

    def wave(self, seed, slope, length, high=1):
        """A seamless field of noise with a repeat after so many units."""
        w, h = (n // 4 for n in self.size)
        y, x = (a * F(4 / self.zoom / length) for a in numpy.mgrid[0:h, 0:w].astype(F))
        return fine(sample(noise(seed + self.board.seed, slope), x, y / high), self.size)

    def pen(self, kind=cairo.FORMAT_ARGB32):
        surface = cairo.ImageSurface(kind, *self.size)
        pen = cairo.Context(surface)
        pen.scale(self.zoom, self.zoom)
        pen.set_line_cap(cairo.LINE_CAP_ROUND)
        return surface, pen


def strokes(g, pieces, full, more=0):
    """How much of each pixel ways cover: so wide where they have their full width, and that much more, which only their thin ends lack."""
    surface, pen = g.pen(cairo.FORMAT_A8)
    for (a, b, c, d), start, end in pieces:
        steps = 1 if start == end else 7
        for i in range(steps):
            share = start + (end - start) * (i + .5) / steps
            pen.set_line_width(max(.01, more * min(1, share * 1.8) + full * share))
            if steps == 1:
                pen.move_to(*a)
                pen.curve_to(*b, *c, *d)
            else:
                pen.move_to(*on(a, b, c, d, i / steps))
                pen.line_to(*on(a, b, c, d, (i + 1) / steps))
            pen.stroke()
    surface.flush()
    return numpy.ndarray((surface.get_height(), surface.get_stride()), numpy.uint8, surface.get_data())[:, :surface.get_width()].astype(F) / 255


def on(a, b, c, d, t):
    s = 1 - t
    return tuple(s * s * s * p + 3 * s * s * t * q + 3 * s * t * t * r + t * t * t * v for p, q, r, v in zip(a, b, c, d))


def laid(out, colour, share):
    """Lays a colour, or a picture, over the ground where it has a share."""
    raster.lay(out, rgb(colour) if isinstance(colour, str) else colour, share)


# ---------------------------------------------------------------- land
def land(g):
    """The washes of the open land, and what woods, hills, sand and snow do to them."""
    c, tone = g.climate, g.wave(63, 1.6, 760) * .62 + g.wave(64, 1.25, 260) * .32
    out = ramp(tone * .26 + .5, [(i / (len(c["land"]) - 1), v) for i, v in enumerate(c["land"])])
    for letter, name, soft, share in (("d", "sand", 15, .92), ("s", "snow", 15, .92), ("h", "hill", 12, .5), ("m", "hill", 12, .8), ("f", "wood", 8, .75)):
        if (g.letters == ord(letter)).any():
            laid(out, c[name], rise(g.part(letter, soft) + .07 * tone, .3, .85) * share)
    if (g.letters == ord("d")).any():
        out *= dunes(g)[..., None]
    return out


def dunes(g):
    """How light the slopes of sand are: long ridges where there is much of it, single dunes elsewhere."""
    y, x = (a / F(g.zoom) for a in numpy.mgrid[0:g.size[1], 0:g.size[0]].astype(F))
    crest = numpy.abs(((x / 62 + y / 150 + .7 * g.wave(60, 2.8, 900)) % 1) * 2 - 1)         # from valley to ridge
    slope = numpy.gradient(blur(crest ** 1.6, 1.5 * g.zoom, 2), axis=1) * g.zoom
    ridges = (numpy.clip(2.5 * slope, -.14, .12) - .13 * numpy.exp(-((crest - 1) / .035) ** 2)) * rise(g.part("d", 24), .6, .9)
    height = numpy.zeros_like(x)
    for tile in g.board.tiles("d"):
        if sum(g.board.letter(*t) in "dh" for t in g.board.near(*tile)) < 3:
            single_dunes(g, height, x, y, tile)
    down, right = numpy.gradient(blur(height, 1.2 * g.zoom, 2))
    return 1 + ridges + numpy.clip(2.2 * g.zoom * (right + .45 * down), -.2, .1)


def single_dunes(g, height, x, y, tile):
    """A crescent and a smaller one beside it: gentle where the wind comes from, at the left, and steep between the horns."""
    chance, (left, top) = g.board.chance("dune", *tile), g.board.middle(*tile)
    side = chance.choice((-1, 1))
    for dx, dy, size in ((-3, -5 * side, 1), (chance.uniform(4, 9), 15 * side, chance.uniform(.45, .6))):
        size *= chance.uniform(.9, 1.08)
        l, t = (max(0, round((v - 30) * g.zoom)) for v in (left + dx, top + dy))
        here = slice(t, t + 60 * g.zoom), slice(l, l + 60 * g.zoom)
        u, v = (x[here] - left - dx) / size, (y[here] - top - dy) / size / 17
        wide = numpy.clip(1 - v * v, 0, 1)
        brow, foot = 14 * v * v - 1, 8 * v * v - 21 * numpy.sqrt(wide)
        up = rise((u - foot) / numpy.maximum(brow - foot, .1), 0, 1)
        numpy.maximum(height[here], size * wide ** .7 * up * numpy.clip(1 - (u - brow) / 8, 0, 1), out=height[here])


def fields(g, out):
    """Farm land near places and here and there: plots that no two farmers laid out alike. In winter only furrows and hedges look out of the snow."""
    board, (surface, pen) = g.board, g.pen()
    for tile in board.tiles("."):
        chance, near = board.chance("field", *tile), [board.letter(*n) for n in board.near(*tile)]
        if chance.random() < (.85 if "*" in near else g.climate.get("farmed", .16)) and not set(near) & set(WET):
            x, y = board.middle(*tile)
            w, h, lean = chance.uniform(17, 25), chance.uniform(11, 18), chance.uniform(-.5, .5)
            at = [(x + chance.uniform(-5, 5) + sx * w * math.cos(lean) - sy * h * math.sin(lean) + chance.uniform(-4, 4),
                   y + chance.uniform(-5, 5) + sx * w * math.sin(lean) + sy * h * math.cos(lean) + chance.uniform(-3, 3)) for sx, sy in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
            plots(g, pen, chance, at, 2)
    return over(out, surface)


def plots(g, pen, chance, corners, parts):
    """Halves a field, and its halves, until they are plots; paints those."""
    a, b, c, d = corners
    if parts and chance.random() < .92:
        if chance.random() < .35:
            a, b, c, d = b, c, d, a
        s, t = chance.uniform(.35, .65), chance.uniform(.35, .65)
        m, n = [tuple(p + (q - p) * k for p, q in zip(*side)) for side, k in (((a, b), s), ((d, c), t))]
        plots(g, pen, chance, (a, m, n, d), parts - 1)
        plots(g, pen, chance, (m, b, c, n), parts - 1)
        return
    colours, snow = g.climate["fields"], g.climate.get("snowed", 0)
    pen.move_to(*a)
    for spot in (b, c, d):
        pen.line_to(*spot)
    pen.close_path()
    ink(pen, chance.choice(colours), .85)
    pen.fill()
    if "vines" in g.climate and chance.random() < g.climate["vines"]:
        return vines(g, pen, chance, a, b, c, d)
    ink(pen, g.climate["furrow"], .3 - .1 * snow)
    pen.set_line_width(.6)
    if chance.random() < .5:
        a, b, c, d = b, c, d, a
    n = max(2, round(math.dist(a, b) / chance.choice((2.2, 2.6, 3.4))))
    for i in range(1, n):
        (x1, y1), (x2, y2) = (tuple(p + (q - p) * i / n for p, q in zip(*side)) for side in ((a, b), (d, c)))
        first, last = (chance.uniform(0, .5), chance.uniform(.5, 1)) if snow else (.04, .96)
        pen.move_to(x1 + (x2 - x1) * first, y1 + (y2 - y1) * first)
        pen.line_to(x1 + (x2 - x1) * last, y1 + (y2 - y1) * last)
    pen.stroke()
    if chance.random() < .45 * (1 - .6 * snow):
        hedge(g, pen, chance, *chance.choice(((a, b), (b, c), (c, d), (d, a))))


def vines(g, pen, chance, a, b, c, d):
    """Rows of them across a plot."""
    rows = max(2, round(math.dist(a, b) / 3.4))
    tones = ("#b5aca2", "#84705b", "#a38e77") if g.climate.get("snowed") else ("#4a3c22", "#5f7a35", "#86a04c")
    for i in range(rows):
        (x1, y1), (x2, y2) = (tuple(p + (q - p) * (i + .5) / rows for p, q in zip(*side)) for side in ((a, b), (d, c)))
        many = max(2, round(math.dist((x1, y1), (x2, y2)) / 2.1))
        for k in range(many):
            x, y = x1 + (x2 - x1) * (k + .5) / many, y1 + (y2 - y1) * (k + .5) / many
            for colour, dx, dy, r in zip(tones, (.45, 0, -.25), (.5, 0, -.3), (.85, .95, .5)):
                ink(pen, colour, .9)
                pen.arc(x + dx, y + dy, r * chance.uniform(.85, 1.15), 0, 7)
                pen.fill()


def hedge(g, pen, chance, a, b):
    n = round(math.dist(a, b) / 2.5)
    for i in range(n + 1):
        x, y = (p + (q - p) * i / max(1, n) + chance.uniform(-.4, .4) for p, q in zip(a, b))
        for colour, dx, r in ((look.dark(g.climate["hedge"], .3), .35, 1.25), (g.climate["hedge"], 0, 1)):
            ink(pen, colour, .85)
            pen.arc(x + dx, y + dx, r * chance.uniform(.8, 1.2), 0, 7)
            pen.fill()


def tufts(g, out):
    """Grass in ink, so that open land is never quite empty."""
    surface, pen = g.pen()
    pen.set_line_width(.7)
    for tile in g.board.tiles(".h"):
        chance, (mx, my) = g.board.chance("tuft", *tile), g.board.middle(*tile)
        for _ in range(chance.choice((0, 1, 2, 3))):
            x, y = mx + chance.uniform(-27, 27), my + chance.uniform(-27, 27)
            ink(pen, g.climate["tufts"], chance.uniform(.3, .55))
            for lean in (-1.6, 0, 1.7):
                pen.move_to(x + lean * .7, y)
                pen.line_to(x + lean * 1.5, y - chance.uniform(2.2, 4))
            pen.stroke()
    return over(out, surface)


def puddles(g, out):
    """What is left of the rain in hollows, pale as the sky."""
    surface, pen = g.pen()
    for tile in g.board.tiles(".-" if "puddles" in g.climate else ""):
        chance, (mx, my) = g.board.chance("puddle", *tile), g.board.middle(*tile)
        for _ in range(chance.choice((0, 1, 1, 2, 3))):
            x, y, wide = mx + chance.uniform(-24, 24), my + chance.uniform(-20, 20), chance.uniform(3, 7.5)
            for dy, colour, alpha in ((-.5, "#4a4632", .5), (0, g.climate["puddles"], .75), (.35, "#dfe6de", .35)):
                pen.save()
                pen.translate(x, y + dy)
                pen.scale(wide * (1 - .3 * (dy > .3)), wide * .3 * (1 - .3 * (dy > .3)))
                pen.arc(0, 0, 1, 0, 7)
                pen.restore()
                ink(pen, colour, alpha)
                pen.fill()
    return over(out, surface)


def ink(pen, colour, alpha=1):
    pen.set_source_rgba(*(float(v) for v in rgb(colour)), alpha)


@functools.lru_cache(1)
def paper():
    """How much lighter or darker the fibres of the paper are: a seamless piece of 1024 units at two pixels each."""
    n = blur(noise(90, 1.75, 2048), 1.2, 2)
    grain = numpy.roll(n, (-1, -1), (0, 1)) - numpy.roll(n, (1, 1), (0, 1))
    return numpy.clip(grain / grain.std() * .015, -.04, .04)


# ---------------------------------------------------------------- water
def water(g, out):
    """Sea, rivers and ice with their banks. Returns how wet each pixel is."""
    c, sea, ice = g.climate, *shores(g)
    for reach, colour, alpha in ((3.4, look.dark(c["sand"], .6), .42), (2.4, c["sand"], 1), (.5, look.dark(c["water"][2], .35), .75)):
        laid(out, colour, numpy.maximum(within(g, numpy.maximum(sea, ice) + reach), strokes(g, g.rivers, g.river, 2 * reach)) * alpha)
    wet = strokes(g, g.rivers, g.river)
    laid(out, look.mix(*c["water"][1:], .75), wet)
    laid(out, c["water"][1], strokes(g, g.rivers, g.river, -3.4) * .8)
    laid(out, c["sand"], .55 * shallows(g))
    if (open_sea := within(g, sea)).any():
        mouth = blur(strokes(g, [r for r in g.rivers if max(r.start, r.end) > 1.5], g.river, 6), 4 * g.zoom, 2)
        depth = numpy.maximum((rise(sea, 3.6, 4.8) + rise(sea, 8.4, 10.4)) * .5, .62 * mouth)
        colours = ramp(depth, [(0, c["water"][0]), (.5, c["water"][1]), (1, c["water"][2])])
        laid(out, colours * (1 + .022 * g.wave(67, 1.3, 1300, .3)[..., None]), open_sea)
    if ice.max() > 0:
        frozen = within(g, ice)
        laid(out, rgb(c["ice"]) * (1 + .035 * g.wave(69, 1.8, 300)[..., None]), frozen)
        laid(out, look.dark(c["ice"], .45), frozen * .5 * numpy.exp(-(g.wave(68, 2.1, 300) / .014) ** 2))              # cracks
        wet = numpy.maximum(wet, frozen)
    return waves(g, out, depth * open_sea) if open_sea.any() else out, numpy.maximum(wet, open_sea)


@functools.lru_cache(1)
def shores(g):
    """How many units each pixel lies from the shore of the sea and from that of the ice; right only near them, and below 0 on land."""
    tide, wander = g.part("~", 11), g.wave(65, 1.35, 330) * .06 + g.wave(66, 1.0, 120) * .015
    sea = tide + wander * rise(tide, .1, .35) * (1 - rise(tide, .8, .95))
    ice = g.part("i", 9) * (1 + 2 * wander + .2 * g.wave(70, 1.9, 130))
    return (sea - .5) / SHORE, (ice - .5) / SHORE


def shallows(g):
    """How much of each pixel lies under the water of a ford."""
    return rise(g.part(":", 8), .15, .5) * strokes(g, g.rivers, g.river)


def within(g, units):
    """How much of each pixel lies within a shore."""
    return numpy.clip(units * g.zoom + .5, 0, 1)


def waves(g, out, depth):
    """Short waves in pale and dark ink on the open sea, each where chance puts it."""
    surface, pen = g.pen()
    for tile in g.board.tiles("~", 3):
        chance, (mx, my) = g.board.chance("wave", *tile), g.board.middle(*tile)
        for _ in range(chance.choice((0, 1, 1, 2))):
            x, y, n, size = mx + chance.uniform(-27, 27), my + chance.uniform(-24, 24), chance.choice((1, 2, 2, 3)), chance.uniform(.75, 1.15)
            px, py = round(x * g.zoom), round(y * g.zoom)
            if not (0 <= px < g.size[0] and 0 <= py < g.size[1]) or depth[py, px] < .96:
                continue
            for colour, alpha, dy, wide in (("#2f5058", .34, .9, .65), ("#e8efe0", .42, 0, .8)):
                ink(pen, colour, alpha)
                pen.set_line_width(wide)
                pen.move_to(x, y + dy)
                for i in range(n):
                    pen.rel_curve_to(2.4 * size, -1.9 * size, 4.4 * size, -1.9 * size, 6.6 * size, 0)
                pen.stroke()
    return over(out, surface)


def floes(g, out):
    """Ice that drifts down the rivers."""
    surface, pen = g.pen()
    for (a, b, c, d), start, end in g.rivers if "floes" in g.climate else ():
        chance = g.board.chance("floe", round(a[0]), round(a[1]))
        for _ in range(round(math.dist(a, d) / 4.5)):
            t, size = chance.random(), chance.uniform(1.1, 2.6)
            (x, y), (u, v) = on(a, b, c, d, t), on(a, b, c, d, min(1, t + .05))
            aside = chance.uniform(-.34, .34) * g.river * min(1, start + (end - start) * t) / (math.hypot(u - x, v - y) or 1)
            x, y, turn = x - (v - y) * aside, y + (u - x) * aside, chance.uniform(0, 6)
            edge = [(x + size * k * math.cos(turn + i * 1.257), y + .7 * size * k * math.sin(turn + i * 1.257)) for i in range(5) for k in [chance.uniform(.75, 1.2)]]
            for dy, colour in ((.55, look.dark(g.climate["water"][2], .35)), (0, g.climate["floes"])):
                pen.move_to(edge[0][0], edge[0][1] + dy)
                for px, py in edge[1:]:
                    pen.line_to(px, py + dy)
                pen.close_path()
                ink(pen, colour, .9)
                pen.fill()
    return over(out, surface)


def reeds(g, out):
    """They stand in the shallow water of a marsh, and in what is left of it on the land, those in front before those behind."""
    surface, pen = g.pen()
    sea, spots = shores(g)[0], []
    for tile in g.board.tiles("~.-" if "reeds" in g.climate else "", 3):
        chance, (mx, my) = g.board.chance("reed", *tile), g.board.middle(*tile)
        spots += [(my + chance.uniform(-30, 30), mx + chance.uniform(-32, 32), chance.random()) for _ in range(110)]
    for y, x, luck in sorted(spots):
        px, py = round(x * g.zoom), round(y * g.zoom)
        if not (0 <= px < g.size[0] and 0 <= py < g.size[1]) or luck > .9 * math.exp(-((float(sea[py, px]) - 2) / 4.5) ** 2) + .035 * (sea[py, px] > 6):
            continue
        for i, lean in enumerate((-1.8, -.7, .5, 1.6)):
            high = 5.5 + 4.5 * ((luck * 97 + i * .37) % 1)
            ink(pen, g.climate["reeds"][i % len(g.climate["reeds"])], .9)
            pen.set_line_width(.75)
            pen.move_to(x + lean * .6, y)
            pen.curve_to(x + lean * .7, y - high * .5, x + lean, y - high * .8, x + lean * 1.8, y - high)
            pen.stroke()
            if i == 1:
                ink(pen, "#5a3d22", .95)
                pen.set_line_width(1.3)
                pen.move_to(x + lean * 1.5, y - high * .86)
                pen.line_to(x + lean * 1.8, y - high - .8)
                pen.stroke()
    return over(out, surface)


# ---------------------------------------------------------------- roads
def roads(g, out):
    """Two ruts of carts in trodden earth. They end at the water of a ford."""
    colour, dry = g.climate["road"], 1 - shallows(g)
    for wide, tone, alpha in ((7.4, look.dark(colour, .5), .42), (5.8, colour, 1)):
        laid(out, tone, blur(strokes(g, g.roads, wide), .45 * g.zoom, 1) * alpha * dry)
    ruts = (strokes(g, g.roads, 3.5) - strokes(g, g.roads, 2.1)) * dry
    out *= 1 - (.17 * numpy.clip(ruts, 0, 1) * (1 + .25 * g.wave(73, 1.2, 90)))[..., None]
    return bridges(g, stones(g, out, 1 - dry))


def stones(g, out, ford):
    """The water breaks on them where it is shallow."""
    surface, pen = g.pen()
    for tile in g.board.tiles(":", 0):
        (mx, my), chance = g.board.middle(*tile), g.board.chance("ford", *tile)
        for _ in range(70):
            x, y, size = mx + chance.uniform(-20, 20), my + chance.uniform(-18, 18), chance.uniform(.7, 1.7)
            if ford[round(y * g.zoom), round(x * g.zoom)] > .6:
                for dy, colour, alpha in ((1.1, "#f7f5ea", .8), (.4, "#4f4a40", .7), (-.2, "#c2b79f", 1)):
                    ink(pen, colour, alpha)
                    pen.arc(x, y + dy, size, 0, 7)
                    pen.fill()
    return over(out, surface)


def bridges(g, out):
    """Stone arches: a deck along the road between two walls, and its shadow on the water."""
    half, (surface, pen) = max(9, g.river / 2 + 3.75), g.pen()
    for x, y, angle in crossings(g.board, ROADS):
        pen.save()
        pen.translate(x, y)
        pen.rotate(angle)
        for left, top, wide, high, colour, alpha in ((2 - half, -3, 2 * half, 10.5, "#1c130c", .4), (-half, -5.4, 2 * half, 10.8, "#7b6a4e", 1), (-half, -4.2, 2 * half, 8.4, "#dccaa2", 1)):
            ink(pen, colour, alpha)
            pen.rectangle(left, top, wide, high)
            pen.fill()
        for top, colour in ((-5.2, "#efe0bd"), (4.1, "#b09a74")):
            ink(pen, colour)
            pen.rectangle(-half - .4, top, 2 * half + .8, 1.2)
            pen.fill()
        ink(pen, "#6f5d42", .5)
        pen.set_line_width(.5)
        for i in numpy.arange(3 - half, half - .9, 3):
            pen.move_to(i, -4)
            pen.line_to(i, 4)
        pen.stroke()
        pen.restore()
    return over(out, surface)


# ---------------------------------------------------------------- what stands on the land
def grown(g):
    """Trees: y, x, what to draw. Woods are full of them, open land has single ones."""
    board, kinds = g.board, g.climate["trees"]
    for tile in board.tiles("f", 3):
        chance, (x, y) = board.chance("wood", *tile), board.middle(*tile)
        for i in range(14):
            a, d = i * 2.4 + chance.random(), 30 * math.sqrt((i + .5) / 14)
            yield (y + d * math.sin(a) * .95 + chance.uniform(-3, 3), x + d * math.cos(a) + chance.uniform(-3, 3),
                   "tree", chance.choice(kinds), chance.randrange(9), chance.uniform(20, 29))
    for tile in board.tiles("."):
        chance, (x, y) = board.chance("tree", *tile), board.middle(*tile)
        for _ in range(chance.choice((0, 0, 0, 1, 2, 4))):
            yield y + chance.uniform(-24, 24), x + chance.uniform(-26, 26), "tree", chance.choice(kinds + ["bush"]), chance.randrange(9), chance.uniform(11, 18)


def raised(g):
    """Hills and mountains: one to a tile, smaller hills at the feet of mountains."""
    for letter, name in ("h", "hills"), ("m", "mountains"):
        name, forms = g.climate[name]
        for tile in g.board.tiles(letter, 3):
            chance, (x, y) = g.board.chance(letter, *tile), g.board.middle(*tile)
            big = letter == "m"
            yield y + 15 + chance.uniform(-4, 4), x + chance.uniform(-6, 6), name, chance.randrange(forms), chance.choice((1, 1.1, 1.2) if big else (.9, 1, 1.1))
            if big and chance.random() < .5:
                yield y + 22 + chance.uniform(-3, 4), x + chance.choice((-1, 1)) * chance.uniform(15, 24), g.climate["hills"][0], chance.randrange(g.climate["hills"][1]), .6


@functools.lru_cache(200)
def sign(name, v, size, values):
    """An inked hill or mountain, premultiplied."""
    drawing = relief.drawing(look.part("tiles/" + name, v=v, **dict(values)))
    return relief.flat(drawing, -80, -70, math.ceil(160 * size), math.ceil(130 * size), size)


@functools.lru_cache(4000)
def tree(season, kind, number, size):
    """A tree, and the shadow that it throws to the lower right, both premultiplied; its foot stands at the middle below."""
    one = staffage.leafy(season, kind, number, size, False)
    high = size // 4 * 4
    rows = one[::-1, :, 3][:high].reshape(-1, 4, size).mean(1)          # from the foot up: what is higher falls farther away
    return one, sheared(rows, 2, (.021, .021, .021, .3))


def planted(g, out, wet):
    """Stands all of it on dry ground, from back to front, and off the roads."""
    taken = numpy.maximum(numpy.maximum(wet, strokes(g, g.roads, 7)), strokes(g, g.rivers, g.river, 7))[::4, ::4]
    for y, x, what, *how in sorted([*grown(g), *raised(g)], key=lambda t: t[:2]):
        if what == "tree":
            kind, number, size = how
            px, py = round(x * g.zoom), round(y * g.zoom)
            if covered(taken, px, py, 4, 4) < .28:
                one, thrown = tree(g.climate["season"], kind, number, round(size * g.zoom))
                stamp(out, thrown, px - one.shape[1] // 2, py - 2)
                stamp(out, one, px - one.shape[1] // 2, py - round(one.shape[0] * .97))
        else:
            one = sign(what, how[0], how[1] * g.zoom / 2, tuple(sorted(g.climate["signs"].get(what, {}).items())))
            py, half = round(y * g.zoom), 24 * how[1] * g.zoom
            px = min((round((x + d) * g.zoom) for d in (0, -6, 6, -12, 12, -18, 18)), key=lambda px: covered(taken, px, py, half, 1.2 * half))
            if covered(taken, px, py, half, half) < .07:
                stamp(out, one, px - one.shape[1] // 2, py - round(one.shape[0] * .78))
    return out


def anchored(g, out):
    """Transports with furled sails. No unit, so they are smaller than one."""
    for c, r in g.ships:
        (x, y), one = g.board.middle(c, r), sign("transport", (c + r) % 2, .58 * g.zoom, ())
        stamp(out, one, round(x * g.zoom) - one.shape[1] // 2, round((y + 8) * g.zoom) - round(one.shape[0] * 7 / 13))
    return out


def covered(taken, x, y, half, high):
    """How much of a box above a place is taken; the map has a quarter of the pixels in each direction."""
    l, r, t, b = (max(0, int(v / 4)) for v in (x - half, x + half + 4, y - high, y + 4))
    part = taken[t:b, l:r]
    return part.mean() if part.size else 0


def climate(element):
    """What a ground's own values and its climate say."""
    with open(CLIMATES, encoding="utf-8") as f:
        climates = json.load(f)
    named = climates.get(element.get("climate", "summer"))
    if named is None:
        raise RuntimeError(f'there is no climate "{element.get("climate")}"; art/parts/tiles/climates.json has them')
    own = {"light": element.get("light")} if element.get("light") else {}
    if element.get("hills"):
        own["hills"] = [element.get("hills"), 3]
    own.update((name, float(element.get(name))) for name in ("flood", "farmed", "vines") if element.get(name))
    return {**climates.get(named.get("like"), {}), **named, **own}


def depends(element):
    """Texts that a ground is made from besides its own."""
    c = climate(element)
    forms = c["hills"], c["mountains"], ("transport", 2 * bool(element.get("ships")))
    signs = [look.part("tiles/" + name, v=v, **c["signs"].get(name, {})) for name, n in forms for v in range(n)]
    return [repr(c), repr(relief.weather("seasons")[c["season"]]), *look.materials("parchment"), *signs]


def read(element, zoom=2):
    ships = [tuple(int(n) for n in tile.split(",")) for tile in element.get("ships", "").split()]
    return Ground(Board(element.text, int(element.get("seed", 1))), climate(element), zoom, ships)


def paint(g):
    """The finished ground: red, green, blue from 0 to 1."""
    out, wet = water(g, puddles(g, tufts(g, fields(g, land(g)))))
    out = roads(g, reeds(g, floes(g, out)))
    h, w = out.shape[:2]
    out *= 1 + (numpy.tile(paper(), (h // 2048 + 1, w // 2048 + 1))[:h, :w] * (1 - .5 * wet))[..., None]
    return numpy.clip(planted(g, anchored(g, out), wet) * rgb(g.climate.get("light", "#ffffff")), 0, 1)
