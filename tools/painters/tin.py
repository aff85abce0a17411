"""Painted tin: turns a flat vector shape into a rounded, lit piece of metal.

This is the filter `tin` of parts/materials/filters.svg on one limb at a time: the picture that the light is
reckoned for is then as small as the limb, and a limb that stands the same way in two frames is lit once.
"""
import functools, math
import cairo, gi, numpy
from PIL import Image, ImageFilter
from painters import raster
gi.require_version("Rsvg", "2.0")
from gi.repository import Rsvg

REACH = 600                    # shapes lie within this distance of their origin
SHADOW, WARM, BRIGHT = (.071, .059, .114), (.863, .957, 1), (.784, .933, 1)      # blue, green, red, as cairo keeps them


def ray(azimuth, elevation):
    a, e = math.radians(azimuth), math.radians(elevation)
    return numpy.array((math.cos(a) * math.cos(e), math.sin(a) * math.cos(e), math.sin(e)))


HALF = ray(225, 40) + (0, 0, 1)
LAMPS = numpy.array([*ray(228, 50), *(HALF / numpy.linalg.norm(HALF)), *WARM, *BRIGHT, *SHADOW], numpy.float32)


@functools.lru_cache(4096)
def drawing(text):
    """The shape and the box that its ink covers: left, top, right, bottom."""
    svg = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="%d %d %d %d">%s</svg>' % (-REACH, -REACH, 2 * REACH, 2 * REACH, text)
    handle = Rsvg.Handle.new_from_data(svg.encode())
    _, ink, _ = handle.get_geometry_for_layer(None, viewport())
    return handle, (ink.x, ink.y, ink.x + ink.width, ink.y + ink.height)


@functools.lru_cache(None)
def viewport():
    area = Rsvg.Rectangle()
    area.x = area.y = -REACH
    area.width = area.height = 2 * REACH
    return area


def blur(alpha, sigma):
    return numpy.asarray(Image.fromarray(alpha).filter(ImageFilter.GaussianBlur(sigma)))


def light(flat, zoom):
    """Lights a flat picture (premultiplied, 8 bit) that was drawn at zoom pixels a unit, and lays a thin dark edge and a shadow around it."""
    alpha = numpy.ascontiguousarray(flat[..., 3])
    thrown = numpy.zeros_like(alpha)
    dx, dy = max(1, round(zoom)), max(1, round(1.3 * zoom))
    thrown[dy:, dx:] = alpha[:-dy, :-dx]
    raster.tin(flat, blur(alpha, 2 * zoom), blur(alpha, .5 * zoom), blur(thrown, .9 * zoom), zoom, LAMPS)


def place(shapes, zoom):
    """The pixels that shapes, each a text with the matrix (a, b, c, d, x, y) that places it, cover with their shadow: left, top, width, height."""
    corners = [(m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5]) for text, m in shapes
               for l, t, r, b in (drawing(text)[1],) for x in (l, r) for y in (t, b)]
    left, top = (math.floor((min(c[i] for c in corners) - 4) * zoom) for i in (0, 1))
    right, bottom = (math.ceil((max(c[i] for c in corners) + 5) * zoom) for i in (0, 1))
    return left, top, right - left, bottom - top


def pieces(wanted, zoom, lit):
    """Draws every (shapes, glossy) as one piece and returns for each the sheet that has it, where on the sheet it is, and its place.
    What is new is lit together: numpy takes longer to begin with a small picture than to finish it. It is kept in `lit`. Each piece
    bears a trace of those beside it, so every picture begins with an empty `lit`: what was painted before it must not show."""
    for glossy in (True, False):
        new = [key for key in dict.fromkeys((*w, zoom) for w in wanted) if key[1] == glossy and key not in lit]
        boxes = [place(key[0], zoom) for key in new]
        if not new:
            continue
        surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, max(b[2] for b in boxes), sum(b[3] for b in boxes))
        pen, y = cairo.Context(surface), 0
        for key, (left, top, w, h) in zip(new, boxes):
            for text, m in key[0]:
                pen.set_matrix(cairo.Matrix(*(v * zoom for v in m[:4]), m[4] * zoom - left, m[5] * zoom - top + y))
                drawing(text)[0].render_document(pen, viewport())
            lit[key] = surface, y, (left, top, w, h)
            y += h
        surface.flush()
        if glossy:
            light(raster.drawn(surface), zoom)
            surface.mark_dirty()
    return [lit[(*w, zoom)] for w in wanted]
