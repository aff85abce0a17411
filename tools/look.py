#!/usr/bin/python3
"""Composes the game's pictures from the vector parts and renders them with librsvg.

A part is an SVG file under parts/. Its first line names the values it takes:
    <!-- w=120 h=36 tone=#23355a -->
and {any Python expression of them} is replaced when the part is used, so one
drawing serves every size, state and nation. Only the standard library is used.
"""
import hashlib, json, math, os, random, re, shutil, subprocess, sys, tempfile

HERE = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
PARTS = os.path.join(HERE, "content", "art", "parts")
CACHE = os.environ.get("LOOK_CACHE", os.path.join(tempfile.gettempdir(), "look-cache"))
ZOOM = 2                      # pixels for one unit of the 960 x 540 reference
os.makedirs(CACHE, exist_ok=True)


# ---------------------------------------------------------------- colours
def mix(a, b, t):
    """Colour a moved towards colour b by t (0..1)."""
    p = [int(a[i:i + 2], 16) for i in (1, 3, 5)]
    q = [int(b[i:i + 2], 16) for i in (1, 3, 5)]
    return "#%02x%02x%02x" % tuple(round(x + (y - x) * t) for x, y in zip(p, q))


def dark(c, t=.35):           # shadow tone: towards warm black, never grey
    return mix(c, "#1a0f14", t)


def light(c, t=.3):           # light tone: towards candle light, never white
    return mix(c, "#fff1cf", t)


# ---------------------------------------------------------------- parts
_text, _n = {}, [0]


def read(name):
    if name not in _text:
        with open(os.path.join(PARTS, name + ".svg"), encoding="utf-8") as f:
            _text[name] = f.read()
    return _text[name]


def arc(rx, ry, a, b, n=40):
    """Path of an elliptic arc from angle a to b (degrees, clockwise from the right)."""
    p = [math.radians(a + (b - a) * i / n) for i in range(n + 1)]
    return "M" + "L".join("%.2f,%.2f" % (rx * math.cos(t), ry * math.sin(t)) for t in p)


def iso(a, b, z=0):
    """A point of a building on the map: a along its front to the left, b along its side to the back, z up."""
    return "%.1f,%.1f" % (b - a, -.27 * a - .5 * b - z)


def smooth(points, closed=True):
    """Curve through points "x,y x,y …"; ! behind a point makes it a corner. Or through a list of numbers, x, y, x, y …"""
    p = [(*map(float, w.rstrip("!").split(",")), w[-1] == "!") for w in points.split()] if isinstance(points, str) \
        else [(x, y, False) for x, y in zip(points[::2], points[1::2])]
    n, d = len(p), "M%g,%g" % p[0][:2]

    def handle(i, length):
        """From a point, along the way between its neighbours."""
        if p[i % n][2] or not closed and i in (0, n - 1):
            return 0, 0
        (x1, y1, _), (x2, y2, _) = p[(i - 1) % n], p[(i + 1) % n]
        k = length / 3 / (math.hypot(x2 - x1, y2 - y1) or 1)
        return (x2 - x1) * k, (y2 - y1) * k
    for i in range(n if closed else n - 1):
        (x1, y1, _), (x2, y2, _) = p[i], p[(i + 1) % n]
        length = math.hypot(x2 - x1, y2 - y1)
        (ax, ay), (bx, by) = handle(i, length), handle((i + 1) % n if closed else i + 1, length)
        d += "C%.2f,%.2f %.2f,%.2f %g,%g" % (x1 + ax, y1 + ay, x2 - bx, y2 - by, x2, y2)
    return d + "Z" * closed


def arrow(x, y, bend, gap, wide):
    """A tapering arrow from x,y along a curve to 0,0; it ends so far before that."""
    length = math.hypot(x, y)
    mx, my = x / 2 - y / length * bend, y / 2 + x / length * bend

    def on(t):
        return tuple(a * (1 - t) ** 2 + 2 * b * t * (1 - t) for a, b in ((x, mx), (y, my)))
    end, left, right = 1 - gap / length, [], []
    for i in range(25):
        t = i / 24 * (end - 10 / length)
        (x1, y1), (x2, y2) = on(t), on(t + .01)
        ux, uy = (v / math.hypot(x2 - x1, y2 - y1) for v in (x2 - x1, y2 - y1))
        w = wide * (.3 + .5 * t)
        left.append((x1 + uy * w, y1 - ux * w))
        right.append((x1 - uy * w, y1 + ux * w))
    head = [(x1 + uy * wide * 1.5 - ux * 3, y1 - ux * wide * 1.5 - uy * 3), on(end), (x1 - uy * wide * 1.5 - ux * 3, y1 + ux * wide * 1.5 - uy * 3)]
    return "M" + "L".join("%.1f,%.1f" % p for p in left + head + right[::-1]) + "Z"


TOOLS = dict(arrow=arrow, arc=arc, iso=iso, smooth=smooth, enumerate=enumerate, mix=mix, dark=dark, light=light, sin=math.sin, cos=math.cos, pi=math.pi,
             min=min, max=max, round=round, int=int, range=range, random=random, len=len, str=str)


def fill(text, values):
    """Replaces every {expression} in a part's text."""
    def one(m):
        v = eval(m.group(1), {**TOOLS, **values})
        return ("%.2f" % v).rstrip("0").rstrip(".") if isinstance(v, float) else str(v)
    return re.sub(r"\{([^{}]+)\}", one, text)


def own_ids(text):
    """Makes a part's ids unique, so that it can stand in one picture many times."""
    ids = set(re.findall(r'\bid="([^"]+)"', text))
    _n[0] += 1
    for i in ids:
        text = re.sub(r'(id="|url\(#|href="#)%s(?=["\)])' % re.escape(i), r"\g<1>%s__%d" % (i, _n[0]), text)
    return text


def number(v):
    try:
        return float(v) if "." in v else int(v)
    except ValueError:
        return v


def part(name, **values):
    """The part's inner SVG text with its values filled in."""
    text = read(name)
    head = re.match(r"\s*<!--(.*?)-->", text, re.S)
    defaults = {}
    for k, v in re.findall(r"(\w+)=(\S+)", head.group(1)) if head else ():
        defaults[k] = number(v)
    defaults.update(values)
    text = own_ids(fill(re.sub(r"<!--.*?-->", "", text, flags=re.S), defaults))
    return re.sub(r"<part ([^>]*)/>", nested, text)         # a part may be built from other parts


def nested(m):
    a = dict(re.findall(r'([\w-]+)="([^"]*)"', m.group(1)))
    a = {k: number(v) for k, v in a.items()}
    return place(a.pop("name"), a.pop("x", 0), a.pop("y", 0), a.pop("scale", 1), **a)


def place(name, x, y, scale=1, **values):
    return '<g transform="translate(%g %g) scale(%g)">%s</g>' % (x, y, scale, part(name, **values))


# ---------------------------------------------------------------- rendering
def texture(name, size=512):
    """A seamless PNG of a material: its edges are covered by a copy moved by half its size,
    first from side to side, then from top to bottom."""
    png = render(place("materials/" + name, 0, 0), size, size, 1, name=name)
    for down in (0, 1):
        moved = "".join(image(png, 0 if down else d, d if down else 0, size, size) for d in (-size / 2, size / 2))
        png = render('<linearGradient id="u" x2="%d" y2="%d"><stop offset="0" stop-color="#fff"/><stop offset=".2" stop-color="#000"/>'
                     '<stop offset=".8" stop-color="#000"/><stop offset="1" stop-color="#fff"/></linearGradient>'
                     '<mask id="m"><rect width="100%%" height="100%%" fill="url(#u)"/></mask>%s<g mask="url(#m)">%s</g>'
                     % (not down, down, image(png, 0, 0, size, size), moved), size, size, 1, name=name + "-tile")
    return png


def svg(inner, w, h, zoom=1, box=None):
    """A whole SVG file: shared filters and gradients, the textures that are used, and the picture."""
    defs = re.sub(r"<!--.*?-->", "", read("materials/filters"), flags=re.S)
    for name in sorted(set(re.findall(r"url\(#tex-(\w+)\)", inner))):
        defs += ('<pattern id="tex-%s" patternUnits="userSpaceOnUse" width="256" height="256">%s</pattern>'
                 % (name, image(texture(name), 0, 0, 256, 256)))
    return ('<svg xmlns="http://www.w3.org/2000/svg" width="%g" height="%g" viewBox="%g %g %g %g">%s%s</svg>'
            % (w * zoom, h * zoom, *(box or (0, 0, w, h)), defs, inner))


def render(inner, w, h, zoom=ZOOM, box=None, name="part"):
    """Renders SVG text to a PNG in the cache (once for the same text) and returns its file name."""
    text = svg(inner, w, h, zoom, box)
    key = name.replace("/", "-") + "-" + hashlib.sha1(re.sub(r"__\d+", "", text).encode()).hexdigest()[:14]
    png = os.path.join(CACHE, key + ".png")
    if not os.path.exists(png):
        mine = os.path.join(CACHE, "%s.%d" % (key, os.getpid()))        # other processes may render the same part
        with open(mine + ".svg", "w", encoding="utf-8") as f:
            f.write(text)
        subprocess.run(["rsvg-convert", "--unlimited", "-o", mine, mine + ".svg"], check=True)
        os.replace(mine, png)
        os.remove(mine + ".svg")
    return key + ".png"


def image(png, x, y, w, h, extra=""):
    return '<image href="%s" x="%g" y="%g" width="%g" height="%g" %s/>' % (png, x, y, w, h, extra)


def sprite(name, x, y, box, scale=.5, inner=None, extra="", zoom=None, **values):
    """A part as a picture of its own, as the game will load it. box = what it covers around its
    origin, in its own units: left, top, width, height; scale = reference units for one of them."""
    l, t, w, h = box
    png = render(inner or part(name, **values), w, h, zoom or ZOOM * scale, box, name)
    return image(png, x + l * scale, y + t * scale, w * scale, h * scale, extra)


def save(inner, target, w=960, h=540):
    png = os.path.join(CACHE, render(inner, w, h, name=os.path.basename(target)))
    small = subprocess.run(["pngquant", "--speed", "1", "--quality", "70-100", "--force", "-o", target, "256", png]).returncode \
        if shutil.which("pngquant") else 1
    if small:
        shutil.copy(png, target)


# ---------------------------------------------------------------- units
def load(name):
    with open(os.path.join(PARTS, "units", name + ".json"), encoding="utf-8") as f:
        return json.load(f)


def mul(m, n):
    return (m[0] * n[0] + m[2] * n[1], m[1] * n[0] + m[3] * n[1], m[0] * n[2] + m[2] * n[3],
            m[1] * n[2] + m[3] * n[3], m[0] * n[4] + m[2] * n[5] + m[4], m[1] * n[4] + m[3] * n[5] + m[5])


LOWER = {"shin", "hock", "cannon", "fore"}


def tween(unit, a, b, t):
    """The pose between two poses, t from 0 to 1: the frames of an animation."""
    def three(v):
        return v if isinstance(v, list) else [v, 0, 0]
    p, q = (load(unit)["poses"][k] for k in (a, b))
    bones = (set(p) | set(q)) - {"order"}
    mid = {k: [x + (y - x) * t for x, y in zip(three(p.get(k, 0)), three(q.get(k, 0)))] for k in bones}
    return {**mid, **{k: p[k] for k in ("order",) if k in p}}


def figure(unit, pose="stand", nation="france", base=True, mirror=False, **tint):
    """A unit put together from its parts. A pose gives an angle (or angle, x, y) for each bone it
    moves; animation frames are poses in between. The nation gives the colours of cloth, not shapes."""
    rig, nations = load(unit), load("nations")
    colours = {**nations[nation]["all"], **nations[nation].get(unit, {}), **tint}
    sources = list(rig.get("from", [unit]))
    if colours.get("head") and unit not in ("cuirassier", "frigate"):
        sources.append(colours["head"])
    shapes, values = {}, {}
    for s in sources:                             # later files replace values and shapes of earlier ones
        values.update(re.findall(r"(\w+)=(\S+)", re.match(r"\s*<!--(.*?)-->", read("units/" + s), re.S).group(1)))
    values.update(colours)
    for s in sources:
        text = fill(re.sub(r"<!--.*?-->", "", read("units/" + s), flags=re.S), values).strip()
        shapes.update(re.findall(r'^<g id="(\w+)"(?:/>|>(.*?)</g>)$(?=\s*(?:^<g id=|\Z))', text, re.S | re.M))
    p, world = rig["poses"][pose] if isinstance(pose, str) else pose, {}

    def matrix(bone):
        if bone not in world:
            parent, x, y = rig["bones"][bone][:3]
            turn = p.get(bone, 0)
            a, dx, dy = turn if isinstance(turn, list) else (turn, 0, 0)
            c, s = math.cos(math.radians(a)), math.sin(math.radians(a))
            world[bone] = mul(matrix(parent) if parent else (-1 if mirror else 1, 0, 0, 1, 0, 0), (c, s, -s, c, x + dx, y + dy))
        return world[bone]
    out, last = [], None
    for bone in p.get("order", rig["order"]):
        if bone == "base" and not base:
            continue
        shape = (rig["bones"][bone] + [bone])[3]
        inner = '<g transform="matrix(%s)">%s</g>' % (" ".join("%.4f" % v for v in matrix(bone)), shapes[shape])
        if last and rig["bones"][bone][0] == last and shape in LOWER:
            out[-1] = out[-1][:-4] + inner + "</g>"        # a limb is lit as one piece, so no joint shows
        else:
            out.append("<g%s>%s</g>" % ("" if shape in rig.get("unlit", ()) else ' filter="url(#tin)"', inner))
        last = bone
    return re.sub(r"<part ([^>]*)/>", nested, "".join(out))


def soldier(unit, x, y, pose="stand", nation="france", scale=1, mirror=False, **tint):
    """A unit as one sprite with its feet at x, y. It is always drawn at 3 pixels a unit and then made
    smaller, because the lighting filters measure slopes in pixels. Mirrored figures keep the light."""
    rig = load(unit)
    l, t, w, h = rig["box"]
    if mirror:
        l = -l - w
    return sprite("units/" + unit, x, y - 48 * rig["scale"] * scale, (l, t, w, h), rig["scale"] * scale,
                  figure(unit, pose, nation, mirror=mirror, **tint), zoom=3)


# ---------------------------------------------------------------- text
TITLE, TEXT = "Baskervald ADF Std, Noto Serif CJK SC", "Linux Libertine O, Noto Serif CJK SC"


def text(x, y, s, size=12, color="#f3e4bd", anchor="start", font=TEXT, weight="600", shade=True, extra=""):
    t = '<text x="%g" y="%g" font-family="%s" font-size="%g" font-weight="%s" text-anchor="%s" %s' % (x, y, font, size, weight, anchor, extra)
    return (t.replace('y="%g"' % y, 'y="%g"' % (y + max(.7, size / 18)), 1) + ' fill="#140a08" fill-opacity=".75">%s</text>' % s if shade else "") \
        + t + ' fill="%s">%s</text>' % (color, s)


def title(x, y, s, size=18, color="#f6e3b0", anchor="middle", **k):
    return text(x, y, s, size, color, anchor, TITLE, "bold", **k)


if __name__ == "__main__":
    # look.py unit hussar russia charge OUT.png [left]          a unit as the game loads it, 2 x reference
    # look.py part tiles/forest -70,-70,140,140 OUT.png [v=2]   any part; the box is what it covers
    # look.py texture parchment OUT.png                         a seamless 512 x 512 material
    kind, name, *rest = sys.argv[1:]
    if kind == "unit":
        rig = load(name)
        (l, t, w, h), k, left = rig["box"], rig["scale"], rest[3:] == ["left"]
        save(soldier(name, (l + w if left else -l) * k, (48 - t) * k, rest[1], rest[0], mirror=left, base=False), rest[2], w * k, h * k)
    elif kind == "part":
        l, t, w, h = map(float, rest[0].split(","))
        save(place(name, -l / 2, -t / 2, .5, **{k: number(v) for k, v in (a.split("=") for a in rest[2:])}), rest[1], w / 2, h / 2)
    else:
        shutil.copy(os.path.join(CACHE, texture(name)), rest[0])
