"""Composes the game's pictures from the vector parts and renders them with librsvg.

A part is an SVG file under parts/. Its first line names the values it takes:
    <!-- w=120 h=36 tone=#23355a -->
and {any Python expression of them} is replaced when the part is used, so one
drawing serves every size, state and nation.
"""
import functools, hashlib, itertools, math, os, random, re, stat, sys, tempfile
import cairo, gi
from pathlib import Path
from PIL import Image
from painters import raster
gi.require_version("Rsvg", "2.0")
from gi.repository import Gio, GLib, Rsvg

HERE = str(Path(__file__).resolve().parents[2])
PARTS = os.path.join(HERE, "content", "art", "parts")
CACHE = os.path.join(os.environ.get("LOOK_CACHE") or tempfile.gettempdir(), "look-cache-%d" % os.getuid())    # all of it can be made again
ZOOM = 2                      # pixels for one unit of the 960 x 540 reference


def private(folder):
    """Makes a folder for this user alone. What others could put there would end in the game."""
    os.makedirs(folder, mode=0o700, exist_ok=True)
    there = os.lstat(folder)
    if not stat.S_ISDIR(there.st_mode) or there.st_uid != os.getuid():
        sys.exit(f"{folder} belongs to somebody else; let LOOK_CACHE name another place")
    os.chmod(folder, 0o700)


private(CACHE)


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
_text, _numbers = {}, itertools.count(1)


def read(name):
    if name not in _text:
        with open(os.path.join(PARTS, name + ".svg"), encoding="utf-8") as f:
            _text[name] = f.read()
    return _text[name]


def materials(*names):
    """Texts that everything with these materials is made from."""
    return [read("materials/" + name) for name in ("filters", *names)]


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


@functools.lru_cache(None)
def compiled(expression):
    return compile(expression.strip(), "part", "eval")


def fill(text, values):
    """Replaces every {expression} in a part's text."""
    def one(m):
        v = eval(compiled(m.group(1)), {**TOOLS, **values})
        return ("%.2f" % v).rstrip("0").rstrip(".") if isinstance(v, float) else str(v)
    return re.sub(r"\{([^{}]+)\}", one, text)


def own_ids(text):
    """Makes a part's ids unique, so that it can stand in one picture many times."""
    ids, n = set(re.findall(r'\bid="([^"]+)"', text)), next(_numbers)
    for i in ids:
        text = re.sub(r'(id="|url\(#|href="#)%s(?=["\)])' % re.escape(i), r"\g<1>%s__%d" % (i, n), text)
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


def cached(png):
    """Whether the cache has a file. What nobody asks for in days is removed from it."""
    try:
        os.utime(png)
        return True
    except FileNotFoundError:
        return False


def drawn(inner, w, h, zoom=ZOOM, box=None):
    """The picture that SVG text shows."""
    return shown(svg(inner, w, h, zoom, box))


def shown(text):
    stream, there = Gio.MemoryInputStream.new_from_bytes(GLib.Bytes.new(text.encode())), Gio.File.new_for_path(os.path.join(CACHE, "drawing.svg"))
    handle = Rsvg.Handle.new_from_stream_sync(stream, there, Rsvg.HandleFlags.FLAG_UNLIMITED, None)    # there: beside the pictures that it names
    area = Rsvg.Rectangle()
    _, area.width, area.height = handle.get_intrinsic_size_in_pixels()
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, math.ceil(area.width), math.ceil(area.height))
    handle.render_document(cairo.Context(surface), area)
    return Image.fromarray(raster.straight(raster.drawn(surface)))


def render(inner, w, h, zoom=ZOOM, box=None, name="part"):
    """Renders SVG text to a PNG in the cache (once for the same text) and returns its file name."""
    text = svg(inner, w, h, zoom, box)
    key = name.replace("/", "-") + "-" + hashlib.sha1(re.sub(r"__\d+", "", text).encode()).hexdigest()[:14]
    png = os.path.join(CACHE, key + ".png")
    if not cached(png):
        mine = "%s.%d" % (png, os.getpid())                             # other processes may render the same part
        shown(text).save(mine, "PNG", compress_level=1)
        os.replace(mine, png)
    return key + ".png"


def image(png, x, y, w, h, extra=""):
    return '<image href="%s" x="%g" y="%g" width="%g" height="%g" %s/>' % (png, x, y, w, h, extra)
