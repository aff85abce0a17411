"""What people have built in a painted landscape: <build kind="house" at="-40,300" size="60,20" n="30" high="9"/>

at      where (metres, as in landscape.py); several places stand one each, a place with a size has n within it
high    metres; wall, roof: colours. The kinds are the functions that have a row in KINDS.
Several kinds, and heights as "40,62", belong to the places in their order.
"""
import functools, math, random
import cairo, numpy
from painters import landmarks, relief
from painters.landscape import F, numbers, pairs
from painters.staffage import coloured, rimmed, shadow

DARK = "#2a2020"


class Pen:
    """Draws in a box that is 1 high and as wide as its kind says; 0,0 is its upper left."""

    def __init__(self, w, h):
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, w, h)
        self.pen = cairo.Context(self.surface)
        self.pen.scale(h, h)
        self.pen.set_line_join(cairo.LINE_JOIN_ROUND)

    def colour(self, colour, light=1.0):
        self.pen.set_source_rgb(*(min(1, float(v) * light) for v in relief.rgb(colour)))

    def shape(self, points, colour, light=1.0):
        self.colour(colour, light)
        for p in points:
            self.pen.line_to(*p)
        self.pen.close_path()
        self.pen.fill()

    def box(self, x, y, w, h, colour, light=1.0):
        self.colour(colour, light)
        self.pen.rectangle(x, y, w, h)
        self.pen.fill()

    def disc(self, x, y, rx, ry, colour, light=1.0):
        self.colour(colour, light)
        self.pen.save()
        self.pen.translate(x, y)
        self.pen.scale(rx, ry)
        self.pen.arc(0, 0, 1, 0, 7)
        self.pen.restore()
        self.pen.fill()

    def line(self, points, wide, colour, light=1.0):
        self.colour(colour, light)
        self.pen.set_line_width(wide)
        for p in points:
            self.pen.line_to(*p)
        self.pen.stroke()


# ---------------------------------------------------------------- houses and churches
def house(p, rnd, wall, roof, x=0.0, foot=1.0, high=1.0, wide=1.5):
    """Its gable looks to the light."""
    gable, eaves = wide * rnd.uniform(.3, .42), foot - high * rnd.uniform(.42, .56)
    top, tone = eaves - high * .4, rnd.uniform(.9, 1.08)
    p.shape([(x + gable, foot), (x + gable, eaves), (x + wide, eaves), (x + wide, foot)], wall, .72 * tone)
    p.shape([(x, foot), (x, eaves), (x + gable / 2, top), (x + gable, eaves), (x + gable, foot)], wall, 1.08 * tone)
    p.shape([(x + gable / 2, top), (x + wide - gable / 2, top), (x + wide + .03, eaves + .02), (x + gable - .01, eaves + .02)], roof, tone)
    p.line([(x - .02, eaves + .03), (x + gable / 2, top), (x + gable, eaves + .03)], .03, roof, .7)
    for i in range(3):
        for y in (eaves + high * .1, eaves + high * .3)[:1 + (high > .8)]:
            p.box(x + gable + (i + .5) * (wide - gable) / 3.3, y, .05, high * .09, DARK)
    p.box(x + gable * .4, eaves + high * .12, .06, high * .1, DARK)
    p.box(x + wide * .66, top - .07, .07, .13, wall, .8)


def church(p, rnd, wall, roof, top="spire"):
    foot = 1.0
    house(p, rnd, wall, roof, .2, foot, .42, .62)
    x, w, y = .06, .17, {"spire": .46, "square": .2, "onion": .42}[top]
    p.box(x, y, w * .5, foot - y, wall, 1.08)
    p.box(x + w * .5, y, w * .5, foot - y, wall, .74)
    middle = x + w / 2
    if top == "onion":
        p.disc(middle, y - .045, w * .62, .07, roof)
        p.shape([(middle - w * .3, y - .09), (middle, y - .26), (middle + w * .3, y - .09)], roof, .9)
        p.disc(middle - .03, y - .06, w * .2, .035, roof, 1.5)
    else:
        peak = .02 if top == "spire" else y - .09
        p.shape([(x - .012, y), (middle, peak), (middle, y)], roof, 1.15)
        p.shape([(middle, y), (middle, peak), (x + w + .012, y)], roof, .75)
    for i in range(2):
        p.box(x + w * (.18 + .5 * i), y + .05, w * .18, .08, DARK)


def campanile(p, rnd, wall, roof):
    church(p, rnd, wall, roof, "square")


def onion(p, rnd, wall, roof):
    church(p, rnd, wall, roof, "onion")


def mosque(p, rnd, wall, roof):
    p.box(.3, .62, .9, .38, wall, .95)
    p.box(.86, .62, .34, .38, wall, .72)
    p.disc(.72, .62, .3, .27, roof)
    p.disc(.62, .54, .13, .14, roof, 1.2)
    p.box(.4, .62, .68, .05, wall, .8)
    for x in (.16, 1.28):
        p.box(x, .18, .035, .82, wall, 1.08)
        p.box(x + .035, .18, .03, .82, wall, .72)
        p.box(x - .02, .34, .105, .025, wall, .8)
        p.shape([(x - .01, .18), (x + .033, .03), (x + .075, .18)], roof, .85)
    for i in range(5):
        p.box(.42 + i * .15, .76, .06, .16, DARK)


def palace(p, rnd, wall, roof):
    """A long house with a dome in its middle."""
    p.box(0, .5, 3, .5, wall, .9)
    p.shape([(.03, .5), (.1, .38), (2.9, .38), (2.97, .5)], roof)
    p.box(1.2, .4, .6, .6, wall, 1.08)
    p.shape([(1.16, .42), (1.5, .28), (1.84, .42)], wall, .95)
    p.disc(1.5, .26, .17, .16, roof, 1.1)
    p.box(1.485, .02, .03, .12, roof, .8)
    for i in range(18):
        for y in (.58, .78):
            p.box(.08 + i * .163, y, .06, .11, DARK, 1.5)


def mill(p, rnd, wall, roof):
    p.shape([(.3, 1), (.37, .44), (.5, .44), (.5, 1)], wall, 1.08)
    p.shape([(.5, 1), (.5, .44), (.63, .44), (.7, 1)], wall, .72)
    p.shape([(.34, .45), (.5, .29), (.66, .45)], roof)
    p.box(.46, .82, .08, .18, DARK)
    for i in range(4):
        a = rnd.uniform(.2, .6) * (i == 0) + i * math.pi / 2 + .42
        dx, dy = math.cos(a), math.sin(a)
        p.line([(.5, .42), (.5 + .4 * dx, .42 + .4 * dy)], .014, "#4a3424")
        p.shape([(.5 + .1 * dx, .42 + .1 * dy), (.5 + .4 * dx, .42 + .4 * dy), (.5 + .4 * dx - .07 * dy, .42 + .4 * dy + .07 * dx), (.5 + .1 * dx - .07 * dy, .42 + .1 * dy + .07 * dx)], "#d8cbb0")


def pyramid(p, rnd, wall, roof):
    p.shape([(0, 1), (.72, .02), (1.02, 1)], wall, 1.05)
    p.shape([(1.02, 1), (.72, .02), (1.56, .97)], wall, .64)
    for i in range(1, 14):
        t = i / 14
        p.line([(.72 - .72 * t, .02 + .98 * t), (.72 + .3 * t, .02 + .98 * t)], .004, wall, .9)


def rampart(p, rnd, wall, roof):
    """A piece of a fortress wall."""
    p.shape([(0, 1), (.12, .3), (5.88, .3), (6, 1)], wall, .86)
    p.box(.1, .22, 5.8, .1, wall, 1.08)
    p.shape([(.1, .22), (.3, .02), (5.7, .02), (5.9, .22)], "#7d8450")
    for i in range(9):
        p.box(.45 + i * .62, .08, .16, .16, DARK, 1.3)
    for i in range(5):
        p.line([(.1, .42 + i * .13), (5.9, .42 + i * .13)], .008, wall, .72)


def redoubt(p, rnd, wall, roof):
    """An earthwork with wicker baskets on it."""
    p.shape([(0, 1), (.5, .32), (4.5, .32), (5, 1)], wall, .9)
    p.shape([(.5, .34), (.62, .26), (4.4, .26), (4.5, .34)], wall, 1.15)
    for i in range(13):
        if i % 4 != 2:
            p.box(.66 + i * .29, .04, .2, .26, "#8a6c42", 1.05)
            p.box(.78 + i * .29, .04, .08, .26, "#8a6c42", .7)


def stone_bridge(p, rnd, wall, roof):
    p.box(0, .02, 9, .98, wall, .9)
    p.box(0, 0, 9, .12, wall, 1.12)
    p.pen.set_operator(cairo.OPERATOR_CLEAR)
    for i in range(6):
        p.disc(.75 + i * 1.5, 1, .58, .74, wall)
    p.pen.set_operator(cairo.OPERATOR_OVER)


def wooden_bridge(p, rnd, wall, roof):
    for i in range(24):
        x = .1 + i * .53
        p.line([(x, .2), (x - .05, 1)], .06, wall, .8)
        p.line([(x + .14, .2), (x + .2, 1)], .06, wall, .62)
        p.line([(x - .04, .7), (x + .4, .3)], .03, wall, .7)
    p.box(0, .14, 12.6, .12, wall, 1.1)
    for i in range(32):
        p.box(.05 + i * .4, 0, .03, .15, wall, .9)
    p.box(0, .0, 12.6, .03, wall)


def tent(p, rnd, wall, roof):
    p.shape([(0, 1), (.42, .08), (.84, 1)], wall, 1.05)
    p.shape([(.84, 1), (.42, .08), (1.3, .12), (1.6, .94)], wall, .78)
    p.shape([(.34, 1), (.42, .3), (.52, 1)], DARK, 1.5)


def stall(p, rnd, wall, roof):
    """A booth of a winter market: its awning carries snow, what lies on the counter shines in the light of its lamp."""
    p.box(.1, .3, 1.3, .52, "#5a3420")
    p.box(.16, .34, 1.18, .34, "#ffca78")
    p.box(.16, .56, 1.18, .12, "#f2a04c")
    for i in range(7):                                                        # sausages, hearts and toys hang there
        p.line([(.24 + i * .17, .34), (.24 + i * .17, .4)], .012, "#5a3420")
        p.disc(.24 + i * .17, .43, .035, rnd.uniform(.03, .05), ("#8a3a24", "#b8682e", "#7a2a30")[rnd.randrange(3)])
    for i in range(9):
        p.disc(.22 + i * .13, .68, .055, rnd.uniform(.04, .08), ("#a85a2a", "#c23a3a", "#d8a040", "#6a7a3a")[rnd.randrange(4)])
    p.box(.06, .7, 1.38, .3, "#7a5030")
    p.box(.06, .7, 1.38, .05, "#a87848")
    for i in range(5):
        p.box(.06 + i * .276, .75, .012, .25, "#4a2c1a")
    for x in (.05, 1.4):
        p.box(x, .2, .05, .8, "#5a3a24")
    stripes = 8
    for i in range(stripes):
        a, b = .75 + (i - stripes / 2) * .16, .75 + (i + 1 - stripes / 2) * .16
        c, d = .75 + (a - .75) * 1.16, .75 + (b - .75) * 1.16
        p.shape([(a, .08), (b, .08), (d, .3), (c, .3)], (wall, roof)[i % 2], 1.05)
        p.disc((c + d) / 2, .3, (d - c) / 2, .045, (wall, roof)[i % 2], .86)
    p.shape([(.08, .12), (.13, .03), (.5, .0), (1.0, .02), (1.38, .04), (1.42, .12), (1.2, .14), (1.0, .11), (.7, .15), (.4, .12), (.2, .15)], "#eef0f4")


def tall_fir(p, rnd, wall, roof):
    """Branches upon branches, snow on each: the tree in the middle of a market."""
    p.box(.35, .9, .05, .1, "#4a3020")
    for tier in range(7):
        foot, wide = .93 - tier * .125, .36 - tier * .046
        top = foot - .24
        tips = [(.375 + wide * (i / 5 - 1), foot + .02 * (i % 2) - abs(i - 5) * .006) for i in range(11)]
        p.shape([(.375, top), *reversed(tips)], wall, .82 + .05 * tier)
        p.shape([(.375, top), *reversed(tips[:6])], wall, 1.12 + .05 * tier)
        for i, (x, y) in enumerate(tips):
            if rnd.random() < .75:
                t = rnd.uniform(.1, .4)
                p.disc(x + (.375 - x) * t, y + (top - y) * t - .004, wide * .13, .007, roof, .96)


def wagon(p, rnd, wall, roof):
    """A covered wagon."""
    p.box(.2, .52, 1.3, .2, "#6a4a30")
    p.disc(.85, .46, .66, .36, wall, 1.02)
    p.disc(1.1, .5, .38, .28, wall, .84)
    p.box(.15, .5, 1.4, .2, "#6a4a30")
    for x in (.42, 1.3):
        p.disc(x, .78, .22, .22, "#3a261a")
        p.disc(x, .78, .16, .16, "#8a6c4c", .8)
        p.line([(x - .2, .78), (x + .2, .78)], .03, "#3a261a")
        p.line([(x, .58), (x, .98)], .03, "#3a261a")


def coach(p, rnd, wall, roof):
    p.disc(.9, .56, .56, .24, wall)
    p.box(.42, .12, .96, .46, wall)
    p.box(.4, .08, 1.0, .07, wall, .7)
    p.box(.52, .2, .24, .2, "#e8c070")
    p.box(1.02, .2, .24, .2, "#e8c070")
    p.box(.86, .18, .03, .46, "#c9a050")
    for x, r in ((.42, .2), (1.44, .25)):
        p.disc(x, 1 - r, r, r, "#2a1c16")
        p.disc(x, 1 - r, r * .74, r * .74, "#7a5a3c")
        p.line([(x - r, 1 - r), (x + r, 1 - r)], .028, "#2a1c16")
        p.line([(x, 1 - 2 * r), (x, 1)], .028, "#2a1c16")


def boat(p, rnd, wall, roof):
    p.shape([(0, .62), (2.6, .56), (2.3, 1), (.3, 1)], wall, .85)
    p.line([(0, .62), (2.6, .56)], .07, wall, 1.25)


def anchored(p, rnd, wall, roof):
    """A French ship of the line with her sails furled."""
    for x, top in ((.3, .2), (.62, .02), (.92, .1)):
        p.line([(x, top), (x, .8)], .016, "#5a3a24")
        for share, half in ((.16, .09), (.4, .13), (.68, .16)):
            y = top + (.76 - top) * share
            p.line([(x - half, y), (x + half, y)], .03, roof, rnd.uniform(.8, .95))
        p.line([(x - .16, .78), (x, top + .1), (x + .14, .78)], .006, "#3a2a20")
    p.line([(1.1, .8), (1.36, .66)], .02, "#5a3a24")
    p.shape([(.04, .7), (.16, .77), (1.14, .79), (1.06, 1), (.12, 1)], wall)
    for y in (.84, .92):
        p.line([(.08, y - .01), (1.11, y)], .026, "#d8a848", .9)
    p.line([(.12, .5), (.12, .74)], .012, "#5a3a24")
    for i, colour in enumerate(("#bb2a33", "#f3ecda", "#2b4384")):
        p.box(i * .04, .5, .04, .09, colour)


def gun(p, rnd, wall, roof):
    """A fortress gun, nobody near it."""
    p.shape([(.3, .9), (.4, .5), (1.2, .6), (1.4, .9)], "#6a4428")
    p.line([(.3, .5), (1.9, .3)], .2, wall)
    p.line([(.3, .46), (1.9, .26)], .05, wall, 1.6)
    p.disc(.27, .5, .08, .09, wall)
    for x in (.5, 1.2):
        p.disc(x, .88, .12, .12, "#3a261a")


def logs(p, rnd, wall, roof):
    """Under a camp fire."""
    for x1, y1, x2, y2, light in ((.1, .5, 2.6, .9, .7), (2.9, .5, .5, .95, 1.1), (.3, .86, 2.8, .74, .9)):
        p.line([(x1, y1), (x2, y2)], .2, wall, light)


def cross(p, rnd, wall, roof):
    p.box(.2, 0, .1, 1, wall)
    p.box(.02, .22, .46, .1, wall, .9)


def flames(p, rnd, wall, roof):
    """A house that burns: nothing but its walls."""
    p.shape([(0, 1), (0, .5), (.14, .42), (.22, .6), (.4, .5), (.4, 1)], wall, .6)
    p.shape([(.4, 1), (.4, .5), (.7, .66), (.9, .46), (1.2, .62), (1.5, .44), (1.5, 1)], wall, .4)
    for i in range(4):
        p.box(.5 + i * .25, .72, .08, .12, "#ffb040")


# how wide it is for its height, its wall, its roof
KINDS = {"house": (house, 1.54, "#cbb894", "#a4523a"), "church": (church, .84, "#cfc0a0", "#5a6470"), "campanile": (campanile, .84, "#d8b98c", "#a4523a"), "onion": (onion, .84, "#e2d6bc", "#4a7a62"),
         "mosque": (mosque, 1.4, "#dcc9a0", "#b9a888"), "palace": (palace, 3, "#d6c8a6", "#5c6674"), "mill": (mill, 1, "#d2c3a2", "#6a5040"), "pyramid": (pyramid, 1.56, "#d9bd84", ""),
         "rampart": (rampart, 6, "#bfae90", ""), "redoubt": (redoubt, 5, "#8a7650", ""), "stone_bridge": (stone_bridge, 9, "#c4b390", ""), "wooden_bridge": (wooden_bridge, 12.6, "#8a6c4c", ""), "tent": (tent, 1.6, "#e4dac2", ""), "stall": (stall, 1.5, "#efe2c4", "#a8303a"), "tall_fir": (tall_fir, .75, "#3f6a46", "#eef0f4"),
         "wagon": (wagon, 1.7, "#ddd0b4", ""), "coach": (coach, 1.7, "#3a2a3c", ""), "boat": (boat, 2.6, "#7a5638", ""), "anchored": (anchored, 1.4, "#2a2226", "#efe3c6"), "gun": (gun, 2, "#4a4640", ""), "logs": (logs, 3, "#4a3020", ""), "cross": (cross, .5, "#5a4230", ""), "ruin": (flames, 1.5, "#8a7a68", ""),
         "arch": (landmarks.arch, 1.02, "#d8c9a4", "#5a7a68"), "saint_paul": (landmarks.saint_paul, 1.32, "#d2cab4", "#7c8890"), "monument": (landmarks.monument, .22, "#cfc4a8", ""),
         "saint_charles": (landmarks.saint_charles, 1.48, "#e0d2ae", "#6f9a80"), "saint_stephen": (landmarks.saint_stephen, 1, "#c8b694", ""),
         "admiralty": (landmarks.admiralty, .82, "#e2c068", ""), "winter_palace": (landmarks.winter_palace, 3.4, "#dcc07a", ""),
         "saint_nicholas": (landmarks.saint_nicholas, .92, "#7fa6bc", ""), "horseman": (landmarks.horseman, 1.2, "#9a8c80", "#4a5f52")}


@functools.lru_cache(600)
def drawn(kind, number, high, wall, roof, mirror):
    draw, wide, own_wall, own_roof = KINDS[kind]
    p = Pen(max(1, round(high * wide)), high)
    draw(p, random.Random(number * 7 + 3), wall or own_wall, roof or own_roof)
    p.surface.flush()
    pixels = numpy.ndarray((high, p.surface.get_stride() // 4, 4), numpy.uint8, p.surface.get_data())[:, :p.surface.get_width(), [2, 1, 0, 3]].astype(F) / 255
    return pixels[:, ::-1] if mirror else pixels


def build(view, e):
    rnd, places, kinds, highs = random.Random(e.get("at") + e.get("kind")), pairs(e.get("at")), e.get("kind").split(), numbers(e.get("high", "9"))
    rx, rz = numbers(e.get("size", "0,0"))
    if e.get("n"):
        (x, z), places = places[0], []
        for _ in range(int(e.get("n"))):
            a, d = rnd.uniform(0, 2 * math.pi), math.sqrt(rnd.random())
            places.append((x + rx * d * math.cos(a), z + rz * d * math.sin(a)))
    for i, (x, z) in enumerate(places):
        kind = kinds[i % len(kinds)]
        px, py, unit = view.spot(x, z)
        high = round(highs[i % len(highs)] * unit * (rnd.uniform(.8, 1.2) if e.get("n") else 1))
        if high < 2:
            continue
        one = drawn(kind, i % 7, high, e.get("wall"), e.get("roof"), view.sun[0] > px and "bridge" not in kind)
        left = px - one.shape[1] / 2
        if not -one.shape[1] < left < view.w:
            continue
        if high > 14 and "bridge" not in kind:
            yield shadow(view, one, z, left, py - 1)
        one = coloured(view, one, z, px)
        yield z, rimmed(view, one, view.weather.get("rim", .5) * .5) if high > 12 else one, left, py - high + 1
