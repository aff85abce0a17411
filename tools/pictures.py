#!/usr/bin/python3
"""The pictures of the guide, put together from the parts.  Usage: pictures.py [battle title ...]"""
import random, sys
sys.dont_write_bytecode = True
from look import *

# ---------------------------------------------------------------- battle
PITCH, ROW = 55, 48
BIG = (-140, -140, 280, 280)
STEP = {"E": (1, 0), "W": (-1, 0), "NE": (0, -1), "NW": (-1, -1), "SE": (0, 1), "SW": (-1, 1)}
BOARD = ["~...ff..hh..f.mm..",
         "~~..f...hh.ff..mm.",
         "~~.....a..h..f..m.",
         "~~~.v..a..a..h....",
         "~~~........F......",
         "~~~~.ff....a......",
         "~~~...f.......f...",
         "~~~~....v..a.ff...",
         "~~~~.h..a..f..h...",
         "~~~~~hh...h..h....",
         "~~~~~~...ff....h..",
         "~~~~~~~ff........."]


def at(c, r):
    return 8 + c * PITCH + (r & 1) * PITCH / 2, 14 + r * ROW


def near(c, r, d):
    dx, dy = STEP[d]
    return c + dx + ((r & 1) if dy else 0), r + dy


def ways(c, r, steps):
    """Tiles on a river or road with the sides where it comes in and goes out."""
    back = {"E": "W", "W": "E", "NE": "SW", "SW": "NE", "NW": "SE", "SE": "NW"}
    steps = steps.split()
    for i, d in enumerate(steps):
        yield c, r, back[steps[i - 1]] if i else None, d
        c, r = near(c, r, d)
    yield c, r, back[steps[-1]], None


EDGE = {"E": (55, 0), "W": (-55, 0), "NE": (27.5, -48), "NW": (-27.5, -48), "SE": (27.5, 48), "SW": (-27.5, 48)}


def stream(path, layers, straight=()):
    out = ""
    for color, width, dash, alpha in layers:
        for c, r, a, b in path:
            (x1, y1), (x2, y2) = EDGE.get(a, (0, 0)), EDGE.get(b, (0, 0))
            out += sprite("tiles/stream", *at(c, r), (-72, -72, 144, 144), x1=x1, y1=y1, x2=x2, y2=y2,
                          bend=0 if (c, r) in straight else (-9, 7, -5, 10)[(c + r) % 4], color=color, width=width, dash=dash, alpha=alpha)
    return out


def board(tiles):
    cells = [(c, r, t) for r, row in enumerate(tiles) for c, t in enumerate(row)]
    land = [(c, r) for c, r, t in cells if t != "~"]
    land += [(len(tiles[0]), r) for r in range(len(tiles))] + [(c, -1) for c in range(1, 19)]

    def blobs(grow, color):
        return "".join(sprite("tiles/blob", *at(c, r), BIG, color=color, grow=grow) for c, r in land)
    out = '<rect width="960" height="540" fill="url(#tex-sea)"/>'
    out += "".join(sprite("tiles/waves", *at(c, r), BIG, v=(c * 2 + r) % 4) for c, r, t in cells if t == "~")
    for grow, color, alpha in ((46, "#9dbcb2", .28), (33, "#b6cdbd", .38), (20, "#dfe3c9", .75), (14, "#6a5030", .9), (12, "#dcc792", 1)):
        out += '<g opacity="%g">%s</g>' % (alpha, blobs(grow, color))
    out += '<mask id="land">%s</mask><g mask="url(#land)"><rect width="960" height="540" fill="url(#tex-grass)"/></g>' % blobs(7, "#ffffff")
    return out, cells


HIDDEN = [15, 14, 14, 14, 15, 14, 15, 14, 14, 15, 16, 15]      # first tile of each row that no scout sees


def piece(unit, c, r, nation, hp=1, rank=1, mirror=False, pose="stand", chosen=0):
    """A unit on its tile: the stand with the health ring, the figure, its flag and its rank."""
    x, y = at(c, r)
    y += 12
    rim = load("nations")[nation]["all"]["coat"]
    out = sprite("units/ring", x, y, (-70, -50, 140, 100), hp=hp, rim=rim, chosen=chosen, top="#4f7f88" if unit == "frigate" else "#77833f")
    out += soldier(unit, x, y + 1, pose, nation, mirror=mirror, base=False)
    out += sprite("flags/cloth", x - 25, y + 3, (-4, -4, 46, 34), .45, nation=nation)
    return out + sprite("units/rank", x + 18, y + 8, (-12, -12, 26, 26), .55, rank=rank)


def label(x, y, s, size=10.5):
    """A name written on the map: ink with a breath of paper round it."""
    return ('<text x="%g" y="%g" text-anchor="middle" font-family="%s" font-style="italic" font-weight="600" font-size="%g" fill="#2e1a10" '
            'stroke="#f0dfb5" stroke-opacity=".75" stroke-width="2.2" paint-order="stroke">%s</text>' % (x, y, TEXT, size, s))


def battle():
    out, cells = board(BOARD)
    river = list(ways(11, -1, "SW SE SW SW W SW SE SW W SW W W W W"))[:-1]
    road = list(ways(4, 3, "E SE E E SE E E NE E NE E SE E E"))
    wet = {(c, r) for c, r, a, b in river + road}
    fords = {(c, r): EDGE[a][0] + EDGE[b][0] for c, r, a, b in river if (c, r) in {t[:2] for t in road} and a and b}
    # where the chosen unit can go, whom it can strike
    sel, reach = (7, 5), set()
    edge = {sel}
    for _ in range(2):
        edge = {near(c, r, d) for c, r in edge for d in STEP}
        reach |= edge
    foes = {(9, 4), (9, 6)}
    reach = {(c, r) for c, r in reach if BOARD[r][c] not in "~F"} - foes
    for c, r in reach:
        out += sprite("tiles/hex", *at(c, r), BIG, fill="#ffe88c", falpha=.34, alpha=.45, color="#fff3c0")
    for c, r in reach:
        for d in STEP:
            if near(c, r, d) not in reach:
                out += sprite("tiles/side", *at(c, r), BIG, d=d)
    for c, r in foes:
        out += sprite("tiles/target", *at(c, r), BIG)

    out += stream(river, [("#5b4a2c", 21, "none", .55), ("#dcc792", 18.5, "none", 1), ("#4d7880", 14, "none", 1), ("#7fa6a4", 9, "none", .75)], fords)
    out += sprite("tiles/mouth", at(4, 7)[0] - 27, at(4, 7)[1], BIG)
    out += stream(road, [("#5b4326", 10, "none", .6), ("#e3cc98", 7, "none", 1)], fords)
    for (c, r), dx in fords.items():
        out += sprite("tiles/bridge", at(c, r)[0] + dx * .143, at(c, r)[1], BIG)

    for c, r, t in cells:
        out += sprite("tiles/hex", *at(c, r), BIG, alpha=.22 if t == "~" else .34)
    names = {"f": "forest", "h": "hill", "m": "mountain", "v": "village", "F": "fortress", "a": "fields"}
    for c, r, t in cells:
        if t in "vF" or t in names and (c, r) not in wet:
            out += sprite("tiles/" + names[t], *at(c, r), BIG, **({"v": (c + r) % 6} if t in "fha" else {}))
        elif t == "." and (c, r) not in wet:
            out += sprite("tiles/tufts", *at(c, r), BIG, v=(c * 5 + r * 3) % 6)
            extra = {0: "copse", 3: "copse", 5: "farm", 8: "rocks"}.get((c * 7 + r * 5) % 11)
            if extra:                                  # plains are never quite empty
                out += sprite("tiles/" + extra, *at(c, r), BIG, v=(c + r) % 5)

    for name, c, r, dy in (("Vimeiro", 4, 3, -27), ("Torres", 8, 7, 26), ("Fort Peniche", 11, 4, 31)):
        out += label(at(c, r)[0], at(c, r)[1] + dy, name, 10.5)

    # what no scout has seen is still bare paper
    dark_tiles = [(c, r) for r, first in enumerate(HIDDEN) for c in range(first, 19)] + [(c, -1) for c in range(15, 19)]
    out += ('<mask id="fog">%s</mask><g mask="url(#fog)"><rect width="960" height="540" fill="url(#tex-parchment)"/>%s</g>'
            % ("".join(sprite("tiles/fog", *at(c, r), BIG) for c, r in dark_tiles),
               "".join(sprite("tiles/hex", *at(c, r), BIG, alpha=.13) for c, r in dark_tiles) + place("tiles/rose", 888, 250, .62)))
    for i, (c, r) in enumerate((f, r) for r, f in enumerate(HIDDEN)):
        x, y = at(c, r)
        out += sprite("tiles/mist", x - 14, y, (-150, -110, 300, 220), .5, seed=i % 5 + 1)

    out += place("frames/lamp", 0, 0)
    men = [("infantry", 5, 4, "france", .9, 2, 0), ("cuirassier", *sel, "france", 1, 3, 0), ("light", 6, 7, "france", .7, 1, 0),
           ("artillery", 5, 6, "france", .8, 2, 0), ("hussar", 6, 2, "france", .55, 1, 0),
           ("infantry", 9, 4, "britain", .45, 2, 1), ("light", 9, 6, "britain", .8, 1, 1), ("artillery", 12, 6, "britain", 1, 2, 1),
           ("infantry", 12, 3, "britain", 1, 1, 1), ("hussar", 11, 8, "britain", .25, 2, 1), ("frigate", 1, 7, "britain", .85, 2, 0)]
    for m in sorted(men, key=lambda m: m[2]):
        out += piece(*m[:6], mirror=bool(m[6]), chosen=int(m[1:3] == sel))
    return out + hud()


def hud():
    out = place("frames/plank", 0, 0, w=960, h=32)
    out += purse((("gold", "1,250"), ("wood", "480"), ("iron", "365"), ("honour", "72")))
    out += place("frames/ribbon", 480, 5, w=150, h=29) + title(480, 25, "Round 7 / 24", 15)
    for i, icon in enumerate(("chat", "book", "gear", "menu")):
        out += place("widgets/round", 822 + i * 38, 17, r=14.5, icon=icon)
    out += place("frames/plank", 0, 486, w=960, h=54, edge="top")
    out += place("frames/inset", 12, 494, w=238, h=40, r=5)
    out += '<clipPath id="face"><circle cx="38" cy="512" r="24"/></clipPath><circle cx="38" cy="512" r="27" fill="url(#brass)"/><circle cx="38" cy="512" r="24" fill="#93a0a0"/><g clip-path="url(#face)"><circle cx="38" cy="512" r="24" fill="url(#tex-parchment)"/>%s</g>' % soldier("cuirassier", 38, 594, {**load("cuirassier")["poses"]["stand"], "arm_n": 20, "fore_n": -20, "sabre": 150}, scale=1.8)
    out += title(74, 509, "Cuirassiers", 14, anchor="start")
    for i, (icon, n) in enumerate((("attack", "46"), ("shield", "31"), ("march", "2/6"))):
        out += place("widgets/icon-" + icon, 82 + i * 56, 522, .46) + text(92 + i * 56, 526.5, n, 12.5)
    for i, (icon, label) in enumerate((("march", "March"), ("attack", "Attack"), ("fortify", "Dig in"), ("general", "General"), ("build", "Build"), ("scout", "Scout"), ("undo", "Undo"))):
        out += place("widgets/round", 300 + i * 62, 507, r=18, icon=icon, state="disabled" if icon == "build" else "normal")
        out += text(300 + i * 62, 536.5, label, 11, anchor="middle")
    return out + place("widgets/round", 908, 484, r=36, icon="next", tone="#8a2233") + title(908, 535, "End turn", 13)


# ---------------------------------------------------------------- title
def column(men):
    """Marching men against the light, those farther away first."""
    return '<g filter="url(#dawn)">%s</g>' % "".join(soldier(u, x, y, pose, base=False, scale=k) for u, x, y, k, pose in men)


def ridge(y, **k):
    """A hill line through the heights y, from the left edge to the right."""
    step = 1040 / (len(y) - 1)
    d = "M-40,%g" % y[0]
    for i in range(1, len(y)):
        x = -40 + i * step
        d += "C%g,%g %g,%g %g,%g" % (x - step * .6, y[i - 1], x - step * .4, y[i], x, y[i])
    return place("scenery/ridge", 0, 0, d=d + "V600H-40Z", **k)


def dawn():
    foot = ("march", "step")
    out = sprite("scenery/sky", 0, 0, (-30, -30, 1020, 600), 1)
    out += ridge((318, 306, 312, 298, 304, 288, 296, 276, 284, 272), color="#b3959a", low="#f6c992", y0=285, y1=345)
    out += sprite("scenery/smoke", 548, 306, (-160, -350, 340, 380), .36) + sprite("scenery/smoke", 884, 290, (-160, -350, 340, 380), .56)
    out += place("scenery/band", 0, 296, h=50, alpha=.7)
    out += ridge((350, 338, 346, 332, 338, 322, 330, 312, 318, 306), color="#8a707a", low="#e2a878", y0=318, y1=400)
    out += '<g opacity=".75">%s</g>' % column([("standard" if i % 13 == 6 else "infantry", 330 + i * 9.5, 341 - 11 * math.sin(i / 15) - i * .18 + i % 3 * 1.2, .27, foot[i // 3 % 2]) for i in range(58)])
    out += place("scenery/band", 0, 336, h=54, alpha=.55, color="#f8c48c")
    out += ridge((402, 392, 398, 384, 388, 372, 380, 362, 366, 352), color="#5d4852", low="#a87658", y0=352, y1=470)
    out += '<g opacity=".93">%s</g>' % column([("standard" if i in (13, 34) else "infantry", -14 + i * 15 + i % 3 * 3, 404 - i * .55 + i % 3 * 4, .72, foot[i // 3 % 2]) for i in range(48)])
    out += place("scenery/band", 0, 380, h=60, alpha=.4, color="#e09a68")
    out += ridge((452, 446, 450, 442, 446, 440, 438, 430, 428, 424), color="#33272f", low="#170f16", y0=424, y1=520)
    out += column([("standard" if i == 10 else "infantry", -26 + i * 34 + i % 2 * 4, 455 + i % 2 * 9 - i * .5, 1.42, foot[i // 2 % 2]) for i in range(17)])
    out += place("scenery/band", 0, 418, h=58, alpha=.34, color="#e0925c")
    out += column([("general", 770, 446, 2.9, "lead")])
    out += ridge((474, 466, 470, 464, 468, 458, 454, 446, 444, 436), color="#1b1319", low="#0c070b", y0=440, y1=540)
    rnd = random.Random(3)
    for i in range(60):
        x = i * 16.5 + rnd.uniform(-6, 6)
        out += place("scenery/grass", x, 474 - x * .035 + rnd.uniform(-1, 8), rnd.uniform(.4, .95), v=i % 6)
    return out


def opening():
    out = dawn() + '<g style="mix-blend-mode:multiply" opacity=".38"><rect width="960" height="540" fill="url(#tex-canvas)"/></g>' + place("frames/lamp", 0, 0)
    out += place("frames/ribbon", 480, 44, scale=1.7, w=250, h=36) + title(480, 82.5, "Campaigns", 35)
    out += title(480, 479, "Tap to start", 16, color="#ffe9b8", extra='letter-spacing="2"')
    for i, (label, tone) in enumerate((("New campaign", "#27406f"), ("Continue", "#8a2233"), ("Settings", "#27406f"))):
        out += place("widgets/button", 238 + i * 168, 490, w=148, h=36, tone=tone) + title(312 + i * 168, 513.5, label, 15)
    return out


# ---------------------------------------------------------------- strategy
VIEW = [-2.5, 55.0, 45.6, 34]            # longitude at the left, latitude at y, reference units for a degree, y


def spot(lon, lat):
    return (lon - VIEW[0]) * VIEW[2] * .636, VIEW[3] + (VIEW[1] - lat) * VIEW[2]


def shore(points, seed, rough=.11, depth=3):
    """A line drawn by hand: every piece is bent a little at its middle, again and again."""
    rnd, p = random.Random(seed), [spot(*q) for q in points]
    for _ in range(depth):
        q = [p[0]]
        for (x1, y1), (x2, y2) in zip(p, p[1:]):
            k = rnd.uniform(-rough, rough)
            q += [((x1 + x2) / 2 - (y2 - y1) * k, (y1 + y2) / 2 + (x2 - x1) * k), (x2, y2)]
        p = q
    return p


def europe(view, size=1, bend=3, towns=True, signs=()):
    """The hand-inked map; size makes its lines and signs larger when the view is closer."""
    VIEW[:] = view
    with open(os.path.join(PARTS, "map/europe.json"), encoding="utf-8") as f:
        m = json.load(f)
    line = {k: shore(v, k, depth=bend, rough=0 if k[:2] == "e_" and k != "e_england" else .2 if k[:2] == "c_" else .13) for k, v in m["lines"].items()}

    def path(names, close=True):
        p = [q for n in names for q in (line[n[1:]][::-1] if n[0] == "-" else line[n])]
        return "M" + "L".join("%.1f,%.1f" % q for q in p) + ("Z" if close else "")
    rings = [path(v["ring"]) for v in m["lands"].values()] + [path(v) for v in m["neutral"].values()]
    every = "".join(rings)
    coast = "".join(path([n], False) for n in line if n[:2] == "c_" or n in ("e_england", "zealand", "funen", "lolland", "skane"))
    out = '<rect width="960" height="540" fill="url(#tex-parchment)"/><rect width="960" height="540" fill="#6a9dab" opacity=".74"/>'
    for w, c, a in ((34, "#bcd3cb", .25), (24, "#3f6873", .28), (22.8, "#97b9ba", .9), (15, "#3f6873", .4), (13.8, "#a9c6c0", .9), (7.4, "#3f6873", .55), (6, "#c3d6c6", .95)):
        out += '<path fill="none" stroke="%s" stroke-opacity="%g" stroke-width="%g" stroke-linejoin="round" d="%s"/>' % (c, a, w * size, coast)
    out += '<path fill="url(#tex-parchment)" d="%s"/>' % every
    for k, v in m["lands"].items():                       # soft wash, stronger along the border
        d = path(v["ring"])
        out += ('<clipPath id="in-{0}"><path d="{1}"/></clipPath><path fill="{2}" fill-opacity=".46" d="{1}"/>'
                '<g clip-path="url(#in-{0})"><path fill="none" stroke="{3}" stroke-opacity=".62" stroke-width="12" filter="url(#soft2)" d="{1}"/></g>').format(k, d, v["color"], mix(v["color"], "#5a2c1c", .2))
    for r in m["rivers"].values():
        d = "M" + "L".join("%.1f,%.1f" % q for q in shore(r, str(r[0]), .16, bend))
        out += '<path fill="none" stroke="#3f6673" stroke-width="{1}" stroke-linecap="round" stroke-opacity=".85" d="{0}"/><path fill="none" stroke="#9fc0c0" stroke-width="{2}" d="{0}"/>'.format(d, 2.2 * size, .9 * size)
    for lon, lat in sorted(m["mountains"], key=lambda q: -q[1]):
        out += sprite("tiles/mountain", *spot(lon, lat), BIG, (.25 if int(lon * 10) % 3 else .2) * size)
    for i, (lon, lat) in enumerate(m["woods"]):
        out += sprite("tiles/forest", *spot(lon, lat), BIG, .26 * size, v=i)
    for kind, lon, lat, k in sorted(signs, key=lambda q: -q[2]):
        out += sprite("tiles/" + kind, *spot(lon, lat), BIG, k, **({"v": int(lon * 10)} if kind != "village" and kind != "tufts" else {}))
    inner = "".join(path([n], False) for n in line if n[:2] not in ("c_", "e_") and "_" in n)
    out += '<path fill="none" stroke="#f2e3bd" stroke-opacity=".5" stroke-width="3.4" d="{0}"/><path fill="none" stroke="#4a2a18" stroke-width="1.5" stroke-dasharray="6 2.4 1.4 2.4" d="{0}"/>'.format(inner)
    out += '<path fill="none" stroke="#3f2818" stroke-width="1.6" stroke-linejoin="round" d="%s"/>' % coast
    for v in m["lands"].values() if towns else ():
        x, y = spot(*v["at"])
        n = v["name"].upper()
        out += '<text x="%g" y="%g" text-anchor="middle" font-family="%s" font-weight="bold" font-size="%g" letter-spacing="%g" fill="#3f2415" fill-opacity=".82" stroke="#f0dfb5" stroke-opacity=".55" stroke-width="2.4" paint-order="stroke">%s</text>' \
            % (x, y, TITLE, v.get("size", 14), 1 if "size" in v else 2, n)
    for name, lon, lat, big in m["cities"] if towns else ():
        x, y = spot(lon, lat)
        out += sprite("map/city", x, y, (-20, -30, 44, 44), .62, big=big)
        out += label(x, y + 10.5, name, 10.5 if big else 9.5)
    return out


def strategy():
    out = europe((-2.5, 55.0, 45.6, 34))
    out += place("tiles/rose", 132, 84, .42, ink="#3d5a60") + soldier("frigate", 200, 112, nation="britain", scale=.62)
    out += march([(7.3, 48.15), (10.2, 47.1), (13.2, 49.6), (15.7, 48.4)])
    for unit, nation, n, lon, lat, flip in (("cuirassier", "france", 36, 6.2, 48.2, 0), ("infantry", "france", 18, 3.0, 49.75, 0), ("infantry", "austria", 24, 17.5, 47.75, 1),
                                            ("hussar", "austria", 12, 22.4, 49.35, 1), ("infantry", "prussia", 22, 12.0, 52.5, 1), ("artillery", "russia", 30, 25.3, 52.7, 1), ("light", "france", 9, 8.0, 45.75, 0)):
        x, y = spot(lon, lat)
        out += soldier(unit, x, y - 3, nation=nation, mirror=bool(flip), scale=.92)
        out += sprite("map/legion", x, y, (-40, -10, 84, 52), .62, nation=nation, n=n, tone=load("nations")[nation]["all"]["cloth"], chosen=int(n == 36))
    return out + place("frames/lamp", 0, 0) + strategy_hud()


def march(points, wide=11, color="#9c2436"):
    """A tapering arrow in red wash and ink along a curve through four map points."""
    p = [spot(*q) for q in points]

    def on(t):
        a, b, c, d = (1 - t) ** 3, 3 * t * (1 - t) ** 2, 3 * t * t * (1 - t), t ** 3
        return tuple(a * p[0][i] + b * p[1][i] + c * p[2][i] + d * p[3][i] for i in (0, 1))
    left, right, n = [], [], 40
    for i in range(n + 1):
        t = i / n * .86
        (x1, y1), (x2, y2) = on(t), on(t + .01)
        s = math.hypot(x2 - x1, y2 - y1)
        w = wide * (.28 + .42 * t)
        left.append((x1 + (y2 - y1) / s * w, y1 - (x2 - x1) / s * w))
        right.append((x1 - (y2 - y1) / s * w, y1 + (x2 - x1) / s * w))
    ux, uy = (x2 - x1) / s, (y2 - y1) / s
    head = [(x1 + uy * wide * 1.35 - ux * 4, y1 - ux * wide * 1.35 - uy * 4), on(1), (x1 - uy * wide * 1.35 - ux * 4, y1 + ux * wide * 1.35 - uy * 4)]
    d = "M" + "L".join("%.1f,%.1f" % q for q in left + head + right[::-1]) + "Z"
    return ('<path fill="#20140c" opacity=".4" filter="url(#soft2)" transform="translate(2.5 3.5)" d="{0}"/><path fill="{1}" fill-opacity=".86" d="{0}"/>'
            '<path fill="none" stroke="#f6e0b0" stroke-width="2.4" stroke-linejoin="round" d="{0}"/><path fill="none" stroke="#4a0f18" stroke-width="1" stroke-linejoin="round" d="{0}"/>').format(d, color)


def purse(items, x=14, gap=92):
    return "".join(place("frames/inset", x + i * gap + 8, 6, w=gap - 20, h=18) + place("widgets/icon-" + icon, x + i * gap + 8, 15, .78)
                   + text(x + i * gap + gap - 18, 19.6, n, 13, anchor="end") for i, (icon, n) in enumerate(items))


def strategy_hud():
    out = place("frames/plank", 0, 0, w=960, h=32) + purse((("gold", "8,420"), ("wood", "1,960"), ("iron", "1,115"), ("people", "64 k")))
    out += place("frames/ribbon", 480, 5, w=170, h=29) + title(480, 25, "October 1805", 15)
    for i, icon in enumerate(("chat", "book", "gear", "menu")):
        out += place("widgets/round", 822 + i * 38, 17, r=14.5, icon=icon)
    out += place("frames/plank", 0, 486, w=960, h=54, edge="top") + place("frames/inset", 12, 494, w=250, h=40, r=5)
    out += place("flags/cloth", 22, 501, .98, nation="france") + title(66, 509, "I. Legion, Strasbourg", 13.5, anchor="start")
    for i, (icon, n) in enumerate((("attack", "36"), ("horse", "12"), ("cannon", "8"), ("march", "3"))):
        out += place("widgets/icon-" + icon, 74 + i * 46, 522.5, .44) + text(83 + i * 46, 526.6, n, 12.5)
    for i, (icon, label) in enumerate((("march", "March"), ("general", "Generals"), ("drum", "Recruit"), ("fortify", "Fortify"), ("book", "Research"), ("chat", "Envoys"))):
        out += place("widgets/round", 318 + i * 66, 507, r=18, icon=icon, tone="#8a2233" if i == 0 else "#27406f") + text(318 + i * 66, 536.5, label, 11, anchor="middle")
    out += place("widgets/badge", 464, 493, n=3)
    return out + place("widgets/round", 908, 484, r=36, icon="next", tone="#8a2233") + title(908, 535, "End month", 13)


# ---------------------------------------------------------------- lobby
LEVELS = [("Strasbourg", 7.75, 48.58, "done", 3, "march"), ("Ulm", 9.98, 48.25, "done", 3, "fortify"), ("Munich", 11.6, 48.12, "done", 2, "attack"),
          ("Braunau", 13.05, 48.42, "done", 3, "cannon"), ("Amstetten", 14.5, 47.92, "done", 1, "attack"), ("Dürnstein", 15.35, 48.62, "now", 0, "attack"),
          ("Vienna", 16.55, 48.1, "locked", 0, "fortify"), ("Hollabrunn", 16.0, 49.28, "locked", 0, "attack"), ("Austerlitz", 17.45, 49.2, "locked", 0, "general")]


COUNTRY = [("hill", 8.1, 49.25, .5), ("hill", 8.75, 48.85, .46), ("forest", 9.1, 49.5, .46), ("forest", 9.6, 49.42, .4), ("village", 10.45, 49.35, .42), ("hill", 10.7, 48.95, .4), ("fields", 11.15, 49.3, .46),
           ("forest", 11.9, 49.35, .44), ("forest", 12.4, 48.75, .42), ("fields", 12.25, 48.38, .42), ("village", 9.2, 48.75, .36), ("fields", 9.25, 48.2, .42), ("forest", 10.6, 47.85, .42), ("hill", 9.0, 47.95, .42),
           ("hill", 13.6, 49.5, .5), ("village", 13.9, 49.9, .4), ("fields", 14.5, 49.9, .46), ("forest", 13.3, 49.05, .46), ("hill", 14.0, 48.95, .46), ("hill", 14.75, 49.0, .44), ("fields", 15.5, 49.85, .44), ("hill", 15.3, 49.35, .46),
           ("village", 16.6, 49.75, .42), ("fields", 16.95, 49.55, .4), ("forest", 17.6, 49.75, .44), ("forest", 13.95, 47.85, .44), ("forest", 15.6, 47.95, .44), ("hill", 15.2, 47.6, .5), ("village", 14.15, 48.42, .34), ("hill", 16.3, 47.55, .4),
           ("village", 17.9, 48.55, .36), ("fields", 17.9, 48.0, .44), ("fields", 18.3, 47.75, .4), ("hill", 18.2, 48.6, .46), ("forest", 17.35, 47.75, .4), ("hill", 7.25, 49.35, .42), ("village", 7.15, 48.9, .34), ("hill", 8.2, 47.4, .5)]


def lobby():
    out = '<rect width="960" height="540" fill="url(#tex-walnut)"/>'
    chart = render('<g transform="translate(-66 -76)">%s</g>' % europe((6.3, 50.35, 110, 92), 1.9, 4, towns=False, signs=COUNTRY), 828, 372, name="chart")
    out += place("frames/sheet", 58, 68, w=844, h=388) + image(chart, 66, 76, 828, 372)
    out += '<rect x="66" y="76" width="828" height="372" fill="none" stroke="#3f2818" stroke-width="1.4"/><rect x="62.5" y="72.5" width="835" height="379" fill="none" stroke="#3f2818" stroke-width=".7"/>'
    out += place("frames/lamp", 0, 0)
    at_ = [spot(lon, lat) for _, lon, lat, *_ in LEVELS]
    for i, ((x1, y1), (x2, y2)) in enumerate(zip(at_, at_[1:])):
        bend, ahead = (-1) ** i * 16, i >= 5
        out += ('<path fill="none" stroke="#f3e2b8" stroke-opacity=".7" stroke-width="5" d="{0}"/><path fill="none" stroke="{1}" stroke-width="2.8" stroke-linecap="round" stroke-dasharray="{2}" d="{0}"/>'
                ).format("M%g,%gQ%g,%g %g,%g" % (x1, y1, (x1 + x2) / 2, (y1 + y2) / 2 + bend, x2, y2), "#7a5a40" if ahead else "#a3202f", "1 6" if ahead else "8 5")
    for (name, lon, lat, state, stars, icon), (x, y) in zip(LEVELS, at_):
        big = name == "Austerlitz"
        out += place("widgets/node", x, y, state=state, stars=stars, icon=icon, r=20 if big or state == "now" else 16)
        out += title(x, y + (42 if big or state == "now" else 37 if state == "done" else 30), name, 12.5, color="#2e1a10", shade=False, extra='stroke="#f0dfb5" stroke-opacity=".8" stroke-width="2.4" paint-order="stroke"')
    out += soldier("general", at_[5][0] - 44, at_[5][1] + 12, scale=.95)
    # over the table: tabs, counters, title, buttons
    for i, label in enumerate(("Recruit", "Veteran", "Marshal")):
        out += place("widgets/tab", 70 + i * 108, 43, w=106, h=28, on=int(i == 1), tone="#8a2233") + title(123 + i * 108, 62, label, 13.5, color="#f8e6b8" if i == 1 else "#c9ac80")
    out += place("widgets/round", 28, 26, r=18, icon="undo") + place("frames/ribbon", 480, 8, w=230, h=32) + title(480, 29.5, "The Danube 1805", 17)
    out += purse((("gold", "12,400"), ("medal", "86")), 716, 118)
    for i, (icon, label) in enumerate((("general", "Generals"), ("musket", "Army"), ("book", "Academy"), ("shop", "Stores"), ("medal", "Honours"), ("people", "Friends"), ("gear", "Settings"))):
        x = 120 + i * 92
        out += place("widgets/round", x, 492, r=23, icon=icon) + title(x, 531, label, 11.5)
        if i in (1, 4):
            out += place("widgets/badge", x + 17, 475, n=2 if i == 1 else 0)
    return out + place("widgets/button", 764, 474, w=166, h=44, tone="#8a2233", r=7) + title(847, 502, "To battle", 18)


# ---------------------------------------------------------------- dialog, general's card, widgets
INK = "#2e1a10"


def ink(x, y, s, size=12.5, **k):
    return text(x, y, s, size, INK, shade=False, **k)


def panel(x, y, w, h):
    """Walnut board in a brass frame with screws in its corners."""
    out = '<rect x="%g" y="%g" width="%g" height="%g" fill="#0e0706" opacity=".7" filter="url(#soft8)"/>' % (x + 2, y + 6, w, h)
    out += '<rect x="%g" y="%g" width="%g" height="%g" fill="url(#tex-walnut)"/>' % (x, y, w, h) + place("frames/brass", x, y, w=w, h=h, t=5)
    return out + "".join(place("frames/screw", a, b, turn=t) for a, b, t in ((x + 9, y + 9, 20), (x + w - 9, y + 9, 70), (x + 9, y + h - 9, 130), (x + w - 9, y + h - 9, 160)))


def card(x, y):
    """A general's card, 286 x 494."""
    out = panel(x, y, 286, 494) + place("frames/sheet", x + 16, y + 232, w=254, h=192)
    out += '<clipPath id="oval"><ellipse cx="%g" cy="%g" rx="70" ry="84"/></clipPath>' % (x + 92, y + 102)
    out += '<ellipse cx="%g" cy="%g" rx="80" ry="94" fill="#0e0706" opacity=".6" filter="url(#soft4)"/>' % (x + 95, y + 107)
    out += '<ellipse cx="%g" cy="%g" rx="78" ry="92" fill="url(#brass)"/><ellipse cx="%g" cy="%g" rx="72" ry="86" fill="#2a1710"/>' % ((x + 92, y + 102) * 2)
    out += '<g clip-path="url(#oval)">%s</g>' % place("portraits/profile", x + 11, y + 4, .84, facing="#263c74")
    out += '<ellipse cx="%g" cy="%g" rx="74.5" ry="88.5" fill="none" stroke="#5c3814" stroke-width="1.2"/>' % (x + 92, y + 102)
    out += title(x + 226, y + 42, "Marshal", 13, color="#d9b979") + title(x + 226, y + 64, "Lannes", 22)
    for i in range(5):
        out += place("widgets/icon-star", x + 190 + i * 18, y + 82, .62, color="url(#brass)" if i < 4 else "#4a3426")
    out += place("flags/cloth", x + 201, y + 100, 1.4, nation="france")
    out += title(x + 226, y + 164, "Level 12", 13) + place("widgets/progress", x + 180, y + 172, w=92, v=.62)
    out += place("frames/ribbon", x + 143, y + 200, w=200, h=26, tone="#27406f") + title(x + 143, y + 217.6, "Abilities", 14.5)
    cx, cy, v = x + 143, y + 335, (.95, .6, .82, .5, .74)
    out += place("widgets/radar", cx, cy, r=62, **dict(zip("abcde", v)))
    for i, (label, dx, dy) in enumerate((("Attack", 0, -8), ("Defence", 32, 4), ("March", 22, 16), ("Supply", -22, 16), ("Fortune", -32, 4))):
        a = i * 2 * math.pi / 5
        px, py = cx + 62 * math.sin(a) + dx, cy - 62 * math.cos(a) + dy
        out += ink(px, py, label, 11.5, anchor="middle") + ("" if i == 0 else title(px, py + 12.5, str(round(v[i] * 100)), 12, color="#8a2233", shade=False))
    out += title(cx + 34, cy - 70, "95", 12, color="#8a2233", shade=False)
    for i, (icon, tone) in enumerate((("attack", "#8a2233"), ("march", "#27406f"), ("drum", "#27406f"), ("fortify", "#27406f"), ("lock", "#5a4a40"))):
        out += place("widgets/skill", x + 39 + i * 52, y + 458, icon=icon, tone=tone)
        if icon != "lock":
            out += place("widgets/badge", x + 54 + i * 52, y + 473, .72, n=(3, 2, 2, 1)[i])
    return out


def widgets(x, y):
    """The sheet of controls, 588 x 262."""
    out = place("frames/sheet", x, y, w=588, h=262)
    for i, state in enumerate(("normal", "hover", "pressed", "disabled")):
        out += place("widgets/button", x + 16 + i * 140, y + 16, w=128, h=34, state=state, tone="#8a2233" if i % 2 else "#27406f")
        out += title(x + 80 + i * 140, y + 38 + (1.4 if state == "pressed" else 0), ("Attack", "Attack", "Attack", "Attack")[i], 14.5, color="#f6e3b0" if i < 3 else "#b5a794")
        out += ink(x + 80 + i * 140, y + 64, ("normal", "under the finger", "pressed", "disabled")[i], 11, anchor="middle", weight="400")
    for i, label in enumerate(("Infantry", "Cavalry", "Guns")):
        out += place("widgets/tab", x + 14 + i * 94, y + 76, w=92, h=27, on=int(i == 0), tone="#8a2233") + title(x + 60 + i * 94, y + 95, label, 12.5, color="#f8e6b8" if i == 0 else "#c9ac80")
    out += '<rect x="%g" y="%g" width="284" height="3" fill="url(#brass-down)"/>' % (x + 14, y + 103)
    for i, (unit, name, n, on) in enumerate((("infantry", "Line infantry", "120", 1), ("light", "Voltigeurs", "150", 0), ("artillery", "Foot artillery", "310", 0))):
        ry = y + 112 + i * 47
        out += place("widgets/row", x + 16, ry, w=280, h=42, on=on) + soldier(unit, x + 42, ry + 36, scale=.7, base=False)
        out += title(x + 72, ry + 18, name, 13, color=INK, anchor="start", shade=False) + ink(x + 72, ry + 33, ("Steady in squares", "Shoots from cover", "Breaks walls")[i], 11, weight="400")
        out += place("widgets/icon-gold", x + 236, ry + 21, .66) + title(x + 288, ry + 26, n, 13.5, color=INK, anchor="end", shade=False)
    r = x + 322
    out += ink(r, y + 94, "Music", 12.5) + place("widgets/slider", r + 62, y + 90, w=168, v=.7)
    out += ink(r, y + 124, "Sound", 12.5) + place("widgets/slider", r + 62, y + 120, w=168, v=.35)
    out += ink(r, y + 156, "Hints", 12.5) + place("widgets/toggle", r + 58, y + 152, on=1) + ink(r + 126, y + 156, "Grid", 12.5) + place("widgets/toggle", r + 180, y + 152, on=0)
    out += ink(r, y + 188, "Siege", 12.5) + place("widgets/progress", r + 58, y + 177, w=174, v=.68) + ink(r + 145, y + 187.5, "68 %", 9.5, anchor="middle").replace(INK, "#fff4d6")
    for i, (icon, n) in enumerate((("general", 3), ("drum", 0), ("medal", None), ("lock", None))):
        out += place("widgets/round", r + 20 + i * 58, y + 226, r=20, icon=icon, state="disabled" if icon == "lock" else "normal")
        if n is not None:
            out += place("widgets/badge", r + 35 + i * 58, y + 212, n=n, scale=1 if n else .7)
    return out


def dialog():
    out = image(render(battle(), 960, 540, name="battle"), 0, 0, 960, 540) + '<rect width="960" height="540" fill="#140b10" opacity=".7"/>'
    x, y = 96, 34
    out += place("frames/sheet", x, y, w=444, h=196) + place("frames/brass", x + 7, y + 7, w=430, h=182, t=2)
    out += place("frames/ribbon", x + 222, y - 16, w=300, h=36) + title(x + 222, y + 8.5, "An envoy from Vienna", 18.5)
    out += soldier("general", x + 62, y + 128, nation="austria", scale=1.55, coat="#ece5d3", facing="#a83238", cloth="#a83238")
    for i, s in enumerate(("Austria asks for a truce of three months", "and offers the province of Venetia.", "If you refuse, the war goes on at once.")):
        out += ink(x + 128, y + 58 + i * 21, s, 15.5, weight="400")
    out += place("widgets/button", x + 126, y + 136, w=136, h=38, r=6) + title(x + 194, y + 160.5, "Refuse", 16)
    out += place("widgets/button", x + 282, y + 136, w=136, h=38, r=6, tone="#8a2233") + title(x + 350, y + 160.5, "Accept", 16)
    out += place("widgets/round", x + 440, y + 4, r=16, icon="close", tone="#8a2233")
    return out + widgets(24, 262) + card(650, 23)


# ---------------------------------------------------------------- units
def units():
    """Every nation in one row: the same line infantryman in four poses, then the other arms."""
    out = '<rect width="960" height="540" fill="url(#tex-parchment)"/>' + place("frames/lamp", 0, 0)
    heads = (("Stand", 92), ("March", 168), ("Fire", 252), ("Fall", 372), ("Light", 462), ("Cuirassier", 556), ("Hussar", 652), ("Artillery", 754), ("Frigate", 872))
    for name, x in heads:
        out += title(x, 22, name, 14, color=INK, shade=False)
    for i, nation in enumerate(("france", "prussia", "britain", "russia", "austria", "ottoman")):
        y = 104 + i * 85
        out += '<path stroke="#7a5a34" stroke-opacity=".4" stroke-width="1" d="M14,%gH946"/>' % (y + 8)
        out += place("flags/cloth", 10, y - 48, 1.05, nation=nation) + text(29, y - 10, nation.capitalize(), 11.5, INK, "middle", shade=False)
        for (name, x), (unit, pose, k) in zip(heads, (("infantry", "stand", 1.25), ("infantry", "march", 1.25), ("infantry", "fire", 1.25), ("infantry", "fall", 1.2), ("light", "stand", 1.2),
                                                     ("cuirassier", "stand", 1.16), ("hussar", "stand", 1.1), ("artillery", "stand", 1.3), ("frigate", "stand", 1.06))):
            out += soldier(unit, x, y, pose, nation, k)
    return out


PICTURES = {"battle": battle, "title": opening, "lobby": lobby, "strategy": strategy, "dialog": dialog, "units": units}

if __name__ == "__main__":
    import time
    for name in sys.argv[1:] or PICTURES:
        t = time.time()
        save(PICTURES[name](), os.path.join(HERE, name + ".png"))
        print("%s %.1f s, %d kB" % (name, time.time() - t, os.path.getsize(os.path.join(HERE, name + ".png")) / 1000))
