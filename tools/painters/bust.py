"""Paints a bust in oil: bust.cpp models and lights it, the rest of the work is done here with a brush.

A sitter is a set of numbers (0 is the middle, 1 is much, -1 the opposite) and colours. What is drawn on the coat is a vector part,
seen from the front: 10 units are a centimetre, 0,0 lies in the neck; from 320 on it is the collar, laid out flat, its front at 0.
"""
import ctypes, functools, os, re
import numpy
from PIL import Image
from painters import look, raster, relief

SOURCE = os.path.join(os.path.dirname(os.path.abspath(__file__)), "bust.cpp")
F = numpy.float32
COLOURS = dict(skin="#dcae90", hair="#3a2a20", eye="#6a5038", coat="#27406f", linen="#e9e0cc", lace="#cf9c42", felt="#120e10", trim="#120e10", cockade="#a5283a",
               ring="#e4dccb", core="#2a4374", fur="#4a3426", crest="#1c161a", plume="#e4dccb", key="#000000", sky="#000000", bounce="#000000", brows="")
KEY, SKY, BOUNCE = (2.05, 1.80, 1.44), (.085, .105, .13), (.15, .095, .06)       # window, room, what comes back from the floor
SHEET = 520, 427
TONES = 12
FINE = 1.25                    # it is painted larger, and then made smaller


@functools.lru_cache(None)
def library():
    found = raster.library(SOURCE)
    found.values.restype = ctypes.c_char_p
    return found


@functools.lru_cache(None)
def usual():
    """The names of all numbers in their order, and what they are when nothing is said."""
    with open(SOURCE, encoding="utf-8") as f:
        said = {n: float(v.rstrip("f")) for n, v in re.findall(r"V\((\w+), (-?[\d.]+f?)\)", f.read())}
    return {n: said[n] for n in library().values().decode().split()}


def call(name, *arguments):
    getattr(library(), name)(*(ctypes.c_void_p(a.ctypes.data) if isinstance(a, numpy.ndarray) else ctypes.c_float(a) if isinstance(a, float)
                               else ctypes.c_int(a) for a in arguments))


def linear(colour):
    return relief.rgb(colour) ** 2.2


def coat(drawn):
    """What is drawn on the coat: its colours, and how high they lie. Groups with the id raised do."""
    w, h = SHEET
    out = numpy.empty((h, w, 4), F)
    raised = "".join(re.findall(r'^<g id="raised.*?</g>$', drawn, re.S | re.M))
    out[..., :3] = relief.flat(relief.drawing(drawn), -w / 2, 0, w, h, 1)[..., :3] ** 2.2
    high = relief.flat(relief.drawing(raised), -w / 2, 0, w, h, 1)
    out[..., 3] = raster.blurred(high[..., 3] * (.35 + .65 * high[..., :3].max(2)), 1, 1)
    return out


def along(a, ways, first, reach):
    """Strokes: see bust.cpp."""
    a = raster.plain(a)
    out = numpy.empty_like(a)
    call("along", a, ways[..., first:], ways.shape[-1], out, a.shape[0], a.shape[1], a.size // (a.shape[0] * a.shape[1]), reach)
    return out


@functools.lru_cache(16)
def grain(shape, size, seed):
    """Noise in blots of a size, its mean 0 and its spread 1."""
    a = numpy.random.default_rng(seed).standard_normal(shape, F)
    a = raster.blurred(a, size, 2) if size else a
    return a / a.std()


def even(a):
    return a / max(a.std(), 1e-6)


def model(values, colours, masses, crown, sheet, size, zoom, left, top):
    numbers = numpy.array([values.get(n, v) for n, v in usual().items()], F)
    colours = {**COLOURS, **colours}
    colours["brows"] = colours["brows"] or look.dark(colours["hair"], .3)
    paints = numpy.array([linear(c) for c in colours.values()], F)
    warm, dusk = values.get("warm", 0), 1 - .5 * values.get("dusk", 0)
    paints[list(COLOURS).index("key"):][:3] = numpy.array(KEY) * (1 + .07 * warm, 1, 1 - .22 * warm), numpy.array(SKY) * dusk, numpy.array(BOUNCE) * dusk
    blobs = numpy.zeros((13, 6), F)
    for i, m in enumerate(masses):
        blobs[i] = m
    rings = numpy.zeros((9, 2), F)
    for i, ring in enumerate(crown):
        rings[i] = ring
    out, hair, ways = (numpy.zeros((size, size, 4), F) for _ in range(3))
    call("bust", numbers, paints, blobs, rings, sheet, sheet.shape[0], sheet.shape[1], out, hair, ways, size, size, float(zoom), float(left), float(top))
    return out, hair, ways


def combed(out, hair, ways, zoom, seed, rough=1):
    """Lays the hair over the bust in locks and strands, ragged where it ends."""
    if not hair[..., 3].any():
        return out
    edge = round(zoom)                                       # the rest of the picture has none
    (t, b), (l, r) = ((max(0, v.min() - edge), v.max() + edge) for v in numpy.nonzero(hair[..., 3]))
    whole, (out, hair, ways) = out, (a[t:b, l:r] for a in (out, hair, ways))
    mask = hair[..., 3]
    reach = max(1, round(.4 * zoom))
    soft = raster.blurred(numpy.concatenate((hair[..., :3] * mask[..., None], ways[..., 2:] * mask[..., None], mask[..., None]), -1), reach, 3)
    colour = soft[..., :3] / numpy.maximum(soft[..., 5:], 1e-4)
    way = soft[..., 3:5] / numpy.maximum(numpy.hypot(soft[..., 3], soft[..., 4]), 1e-5)[..., None]
    colour = numpy.where(mask[..., None] > 0, hair[..., :3], colour)
    way = numpy.ascontiguousarray(way, F)
    locks = even(along(grain(mask.shape, round(.16 * zoom), seed), way, 0, round(2.6 * zoom)))
    strands = even(along(grain(mask.shape, 0, seed + 1), way, 0, round(1.7 * zoom)))
    tone = numpy.exp(.36 * locks + .34 * strands)[..., None]
    ragged = .2 * rough * numpy.minimum(1, 4 - 4 * soft[..., 5])                     # nothing shows through closed hair
    share = numpy.clip((soft[..., 5] - .56 + ragged * (locks + .8 * strands)) * 2.6 + .5, 0, 1)[..., None]
    share *= soft[..., 5:] > .03
    rgb = out[..., :3] * out[..., 3:] * (1 - share) + colour * tone * share
    whole[..., :3] *= whole[..., 3:]
    whole[t:b, l:r] = numpy.concatenate((rgb, numpy.maximum(out[..., 3:], share)), -1)
    return whole


def toned(rgb):
    """Light as paint shows it: nothing is quite white or black, and what is bright keeps its colour; old varnish takes some blue."""
    light = rgb.max(2, keepdims=True)
    kept, pale = rgb * (1.42 / (1 + .72 * light)), rgb * 1.42 / (1 + .72 * rgb)
    return numpy.clip(kept * .7 + pale * .3, 0, 1) ** (1 / 2.2) * numpy.array((1, .985, .94), F) + numpy.array((.010, .006, .003), F)


def forms(rgb, ways, r):
    """The way of the brush: along forms, where the tone stays the same; where it does everywhere, as the model says."""
    tone = raster.blurred(rgb.mean(2), 1, 2)
    gy, gx = numpy.gradient(tone)
    weak = 1.5e-4
    x, y = weak * ways[..., 0], ways[..., :2]
    a, b, c = (raster.blurred(v, r, 2) for v in (gx * gx + weak * y[..., 1] ** 2, gx * gy - x * y[..., 1], gy * gy + x * y[..., 0]))
    angle = .5 * numpy.arctan2(2 * b, a - c) + numpy.pi / 2
    return numpy.ascontiguousarray(numpy.stack((numpy.cos(angle), numpy.sin(angle)), -1), F)


def brushed(picture, ways, zoom, seed):
    """Premultiplied colours become strokes of a brush."""
    shape, alpha = picture.shape[:2], picture[..., 3:]
    coarse = numpy.hypot(ways[..., 0], ways[..., 1])[..., None]                      # eyes and mouth want a fine brush
    way = forms(picture[..., :3], ways, round(.4 * zoom))
    dabs = even(along(grain(shape, round(.14 * zoom), seed + 3), way, 0, round(1.8 * zoom)))
    bristles = even(along(grain(shape, 0, seed + 2), way, 0, round(1.2 * zoom)))
    tone = numpy.sqrt(picture[..., :3].max(2))
    planes = numpy.floor(tone * TONES + .4 * dabs + .5) / TONES                      # few tones, each laid on in dabs
    change = raster.blurred(numpy.clip(planes / numpy.maximum(tone, .1), .8, 1.25), 1, 1) - 1
    picture[..., :3] *= 1 + .55 * change[..., None] * coarse
    strokes = along(picture, way, 0, round(.4 * zoom))
    strokes[..., :3] += ((.009 * bristles + .004 * dabs)[..., None] + .005 * dabs[..., None] * numpy.array((1, .1, -.9), F)) * alpha     # some are warmer
    return picture + (strokes - picture) * coarse


def portrait(values, colours, masses, crown, drawn, size, zoom, left, top, seed=1):
    """A painted bust on an empty ground, premultiplied; zoom: pixels a centimetre."""
    n, zoom = round(size * FINE), zoom * FINE
    seen, hair, ways = model(values, colours, masses, crown, coat(drawn), n, zoom, left, top)
    seen = combed(seen, hair, ways, zoom, seed)
    seen[..., :3] = toned(seen[..., :3]) * seen[..., 3:]
    seen = brushed(seen, ways, zoom, seed)
    soft = raster.blurred(seen, 1, 1)
    edge = (soft[..., 3:] > .02) & (soft[..., 3:] < .98)                             # towards the ground
    planes = numpy.moveaxis(numpy.where(edge, soft, seen), -1, 0)
    return numpy.stack([Image.fromarray(p).resize((size, size), Image.LANCZOS) for p in planes], -1)
