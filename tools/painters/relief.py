"""Flat shapes that get a body: each is rounded as if it were carved from wood, and lit.

The text is SVG in which every group with an id at the start of a line is one body, drawn over those before it:

    <g id="neck" depth=".6">…</g>         depth 1: as thick as it is wide
    <g id="cloak" wind="x,40,9,170">…</g>  waves along x from 40 on: 9 units in a hundred, a wave is 170 long
    <g id="neck.form">…</g>               behind it: white raises its surface, black sinks it; blur both (soft1 … soft8)

The light is a weather of parts/scenery/weather.json.
"""
import functools, json, math, os, re
import cairo, gi, numpy
from PIL import Image
from painters import look, raster
gi.require_version("Rsvg", "2.0")
from gi.repository import Rsvg

WEATHER = os.path.join(look.PARTS, "scenery", "weather.json")
BUMP = 10                      # units between the lowest and the highest form
MARGIN = 13                    # units around a body for its shadow
REACH = 1000                   # shapes lie within this distance of their origin


@functools.lru_cache(None)
def weather(name):
    with open(WEATHER, encoding="utf-8") as f:
        return json.load(f)[name]


def rgb(colour):
    return numpy.array([int(colour[i:i + 2], 16) / 255 for i in (1, 3, 5)], numpy.float32)


# ---------------------------------------------------------------- drawing
@functools.lru_cache(None)
def filters():
    return re.sub(r"<!--.*?-->", "", look.read("materials/filters"), flags=re.S)


def drawing(text, box=None, seen=(-REACH, -REACH, 2 * REACH, 2 * REACH)):
    """Shapes to be rendered. Blurs reach over a whole box, and no further, since the area of a filter ignores how wide strokes are.
    Each blur takes as much memory, and time, as is seen."""
    shared = filters() if "url(#" in text else ""
    if box:
        reach = 'filterUnits="userSpaceOnUse" x="%g" y="%g" width="%g" height="%g"' % box
        shared = re.sub(r'(id="soft\d") x="\S+" y="\S+" width="\S+" height="\S+"', r"\1 " + reach, shared)
    return Rsvg.Handle.new_from_data(('<svg xmlns="http://www.w3.org/2000/svg" viewBox="%.9g %.9g %.9g %.9g">%s%s</svg>'
                                      % (*seen, shared, text)).encode())


def area():
    box = Rsvg.Rectangle()
    box.x = box.y = -REACH
    box.width = box.height = 2 * REACH
    return box


def flat(handle, left, top, w, h, zoom):
    """Pixels (premultiplied red, green, blue, alpha from 0 to 1) of what lies in a box that starts at left, top."""
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, w, h)
    pen = cairo.Context(surface)
    pen.set_matrix(cairo.Matrix(zoom, 0, 0, zoom, -left * zoom, -top * zoom))
    handle.render_document(pen, handle.get_intrinsic_dimensions()[-1])
    return raster.floats(surface)


# ---------------------------------------------------------------- body
def blur(a, sigma, times=3):
    r = round(sigma * (3 / times) ** .5 * .9)
    return raster.blurred(a, r, times) if r else a


def halved(a):
    h, w = (n + n % 2 for n in a.shape)
    return numpy.pad(a, ((0, h - a.shape[0]), (0, w - a.shape[1]))).reshape(h // 2, 2, w // 2, 2).mean((1, 3))


def body(mask):
    """How high a body with this outline rises, in pixels: a strip becomes a rod, a disc a loaf.
    A skin under even pressure does that; it is found on a small picture first and refined on larger ones."""
    masks = [mask]
    while min(masks[-1].shape) > 20:
        masks.append(halved(masks[-1]))
    skin = numpy.zeros_like(masks[-1])
    for m in reversed(masks):
        if skin.shape != m.shape:
            skin = numpy.repeat(numpy.repeat(skin * 4, 2, 0), 2, 1)[:m.shape[0], :m.shape[1]]
        inside = (m > .5) / numpy.float32(4)
        skin = raster.relaxed(skin, inside, 20)
    return numpy.sqrt(2 * skin)


def lit(colours, height, light):
    """Colours on a surface of this height (both in pixels) under a light."""
    gy, gx = numpy.gradient(height)
    n = 1 / numpy.sqrt(gx * gx + gy * gy + 1)
    x, y, z = light["from"]
    shine = numpy.clip((-gx * x - gy * y + z) * n / math.sqrt(x * x + y * y + z * z), 0, 1)
    up = (1 + gy * n) / 2
    edge = numpy.clip((math.copysign(.95, -x) * gx + .25 * gy) * n - .5, 0, 1) ** 2
    alpha, out = colours[..., 3], numpy.empty_like(colours)
    key, above, below, rim = (rgb(light[k]) * strength for k, strength in (("key", 1.42), ("above", 1), ("below", 1), ("rim", .8)))
    for i in range(3):
        out[..., i] = colours[..., i] * (key[i] * shine + above[i] * up + below[i] * (1 - up)) + alpha * edge * rim[i]
    over = numpy.maximum(out[..., :3].max(2) / numpy.maximum(alpha, 1e-4), 1)       # too bright: keeps its hue, grows pale
    pale = numpy.minimum((over - 1) * .8, .75)
    for i in range(3):
        out[..., i] = out[..., i] / over * (1 - pale) + alpha * pale * (1, .97, .9)[i]
    out[..., 3] = alpha
    return out


def groups(text):
    """The bodies in order: name, depth, shapes, form."""
    found = re.findall(r'^<g id="([^"]+?)(?:__\d+)?"([^>]*)>(.*?)</g>$(?=\s*(?:^<g id=|\Z))', text.strip(), re.S | re.M)
    for (name, attributes, inner), (after, _, form) in zip(found, found[1:] + [("", "", "")]):
        if not name.endswith(".form"):
            a = dict(re.findall(r'(\w+)="([^"]*)"', attributes))
            yield name, float(a.get("depth", 1)), inner, form if after == name + ".form" else "", a.get("wind", "")


def blown(pixels, wind, phase, zoom, corner):
    """Pixels that wave, the more the farther they are from where they are held."""
    axis, *numbers = wind.split(",")
    held, reach, length = map(float, numbers)
    if axis == "y":
        return blown(pixels.swapaxes(0, 1), "x," + ",".join(numbers), phase, zoom, corner[::-1]).swapaxes(0, 1)
    away = numpy.maximum((numpy.arange(pixels.shape[1]) + corner[0]) / zoom - held, 0)
    rows = numpy.arange(pixels.shape[0])[:, None] - reach * away / 100 * numpy.sin(2 * math.pi * (phase - away / length)) * zoom
    rows = numpy.clip(rows, 0, pixels.shape[0] - 1.001)
    first, part = rows.astype(int), (rows % 1).astype(numpy.float32)
    if pixels.ndim == 3:
        first, part = first[..., None], part[..., None]
    return numpy.take_along_axis(pixels, first, 0) * (1 - part) + numpy.take_along_axis(pixels, first + 1, 0) * part


@functools.lru_cache(64)
def piece(shapes, form, depth, zoom, light, mirror, wind, phase):
    """One lit body, and where it starts, in pixels."""
    if mirror:
        shapes, form = ('<g transform="scale(-1 1)">%s</g>' % s if s else s for s in (shapes, form))
    handle = drawing(re.sub(r' filter="[^"]*"', "", shapes))
    _, ink, _ = handle.get_geometry_for_layer(None, area())
    margin = MARGIN + 20 * bool(wind)
    left, top = (math.floor((v - margin) * zoom) for v in (ink.x, ink.y))
    w, h = (math.ceil((v + 2 * margin) * zoom) + 1 for v in (ink.width, ink.height))
    l, t, wide, high = left / zoom, top / zoom, w / zoom, h / zoom
    reach = (-l - wide if mirror else l, t, wide, high)
    seen = l, t, wide, high
    colours = flat(drawing(shapes, reach, seen) if "filter=" in shapes else handle, l, t, w, h, zoom)
    if wind:
        colours = blown(colours, wind, phase, zoom, (left, top))
    height = body(colours[..., 3]) * depth
    if form:                                               # it is soft: half the pixels are enough
        f = flat(drawing(form, reach, seen), l, t, math.ceil(w / 2), math.ceil(h / 2), zoom / 2)
        f = Image.fromarray((2 * f[..., 0] - f[..., 3]) * BUMP * zoom)
        f = numpy.asarray(f.resize((f.width * 2, f.height * 2), Image.BILINEAR))[:h, :w]
        height += blown(f, wind, phase, zoom, (left, top)) if wind else f
    return lit(colours, blur(height, 1.2 * zoom), weather(light)["figures"]), left, top


def picture(text, zoom, light="day", only="", without="", mirror=False, phase=None):
    """All bodies of a text (or only some of them) at so many pixels a unit, and where the picture starts, in pixels.
    Mirrored bodies are lit from the same side as others. Phase, from 0 to 1, is the moment in which the wind is seen; none is calm."""
    parts = []
    for name, depth, shapes, form, wind in groups(text):
        if (not only or name in only.split()) and name not in without.split():
            windy = wind if phase is not None else ""
            parts.append(piece(shapes, form, depth, zoom, light, mirror, windy, phase if windy else None))
    left, top = (min(p[i] for p in parts) for i in (1, 2))
    right, bottom = (max(p[i] + p[0].shape[2 - i] for p in parts) for i in (1, 2))
    sheet = numpy.zeros((bottom - top, right - left, 4), numpy.float32)
    for colours, x, y in parts:
        place = sheet[y - top:y - top + colours.shape[0], x - left:x - left + colours.shape[1]]
        dx, dy = (math.ceil(v * zoom) for v in (4, 3))
        thrown = numpy.zeros(colours.shape[:2], numpy.float32)
        thrown[dy:, dx:] = colours[:-dy, :-dx, 3]                # onto what lies under it
        place[..., :3] *= (1 - .5 * blur(thrown, 3 * zoom) * (1 - colours[..., 3]))[..., None]
        place *= 1 - colours[..., 3:]
        place += colours
    return sheet, left, top
