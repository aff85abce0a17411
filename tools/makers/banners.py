"""The banner of towns and works, Figures/effect/qiganFlag: an empty pole ("kong"), and for each flag of
art/banners.json how it is raised ("shengqi_" and its code) and how it flies ("piaoyang_" and its code)."""
import json, math
import cairo, numpy
from painters import figure, look, palette, raster, tin
from makers.figures import PIXELS, laid
from package import CONTENT, Job

LIST = CONTENT / "art" / "banners.json"
WIDE, HIGH, POLE, FINE = 25, 17, 36, 3         # units; pixels drawn for each one kept
FLYING, RAISING = 8, 6                         # frames
BOX = (-4, -POLE - 6, 36, POLE + 8)            # what a frame covers around the pole's foot
STAFF = ('<path fill="#7a4c2a" d="M-1.1,0L-.9,-%d H.9L1.1,0Z"/><circle cy="-%d" r="2.1" fill="#e0aa48"/>' % (POLE, POLE + 1))


def jobs():
    with open(LIST, encoding="utf-8") as f:
        flags = [(code, look.part("flags/" + name)) for code, name in json.load(f).items() if code != "//"]
    path = "Figures/effect/qiganFlag"
    return [Job([path + ".figure.xml", path + "@2x.png"], make, (path, flags), [], [laid.__code__.co_filename], 1)]


def cloth(flag, size):
    """The flat flag, so many pixels a unit of the screen."""
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, round(WIDE * size), round(HIGH * size))
    pen = cairo.Context(surface)
    pen.scale(WIDE * size / 36, HIGH * size / 24)
    tin.drawing(flag)[0].render_document(pen, tin.viewport())
    surface.flush()
    return numpy.ndarray((surface.get_height(), surface.get_width(), 4), numpy.uint8, surface.get_data()).astype(numpy.float32)


def waved(flat, phase, open_):
    """The flag in the wind: columns rise and sink the more the further out, and shine where they face the light."""
    height, width = flat.shape[:2]
    shown, room = max(2, round(width * open_)), height // 3
    out = numpy.zeros((height + 2 * room, width, 4), numpy.float32)
    for x in range(shown):
        far = x / width
        turn = 2 * math.pi * (1.15 * far - phase)
        rise = room * (.25 + .6 * far) * far ** .5 * math.sin(turn) + height * .25 * (1 - open_) * far
        light = 1 + .34 * far ** .5 * math.cos(turn) * (1 if math.cos(turn) > 0 else .9)
        start, part = room + math.floor(rise), rise - math.floor(rise)
        column = flat[:, x * width // shown] * (light, light, light, 1)
        out[start:start + height, x] += column * (1 - part)
        out[start + 1:start + 1 + height, x] += column * part
    return numpy.minimum(out, 255)


def edged(flag):
    """A surface with the flag and a soft dark edge of four pixels around it."""
    room = numpy.zeros((flag.shape[0] + 8, flag.shape[1] + 8, 4), numpy.float32)
    room[4:-4, 4:-4] = flag
    a = room[..., 3:] / 255
    under = numpy.minimum(tin.blur(room[..., 3].astype(numpy.uint8), 1.6) / 127.5, 1)[..., None] * .8 * (1 - a)
    room += 255 * under * numpy.array((*tin.SHADOW, 1))
    pixels = numpy.ascontiguousarray(room.clip(0, 255).astype(numpy.uint8))
    return cairo.ImageSurface.create_for_data(pixels, cairo.FORMAT_ARGB32, pixels.shape[1], pixels.shape[0])


def frame(flat, phase, up, open_):
    """One picture: the pole, and on it the flag, so far up and so far unfolded."""
    size = PIXELS * FINE
    w, h = (round(v * size) for v in BOX[2:])
    sheet = cairo.ImageSurface(cairo.FORMAT_ARGB32, w, h)
    pen = cairo.Context(sheet)
    (staff, _, (left, top, *_)), = tin.pieces([(((STAFF, (1, 0, 0, 1, 0, 0)),), True)], size, {})
    pen.set_source_surface(staff, left - BOX[0] * size, top - BOX[1] * size)
    pen.paint()
    if flat is not None:
        y = 1 - POLE * up - HIGH * (1 - up)
        pen.set_source_surface(edged(waved(flat, phase, open_)), (.9 - BOX[0]) * size - 4, (y - BOX[1]) * size - 4 - flat.shape[0] // 3)
        pen.paint()
    fine = raster.drawn(sheet).reshape(h // FINE, FINE, w // FINE, FINE, 4)
    return figure.trimmed(raster.straight((fine.mean((1, 3), dtype=numpy.float32) + .5).astype(numpy.uint8)), *(round(v * PIXELS) for v in BOX[:2]))


def make(paths, path, flags):
    pictures, text = [frame(None, 0, 1, 1)], '  <animation name="kong" fps="1" frames="0"/>\n'
    for code, flag in flags:
        flat = cloth(flag, PIXELS * FINE)
        raised = [frame(flat, .8 * i / RAISING, i / RAISING, .35 + .65 * i / RAISING) for i in range(RAISING)]
        flown = [frame(flat, i / FLYING, 1, 1) for i in range(FLYING)]
        for name, new in (("shengqi_", raised), ("piaoyang_", flown)):
            numbers = " ".join(str(len(pictures) + i) for i in range(len(new)))
            text += '  <animation name="%s%s" fps="10" frames="%s"/>\n' % (name, code, numbers)
            pictures += new
    (sheet,), places = laid([((pixels,), x, y) for pixels, x, y in pictures])
    palette.save({paths[1]: sheet}, dither=0)
    paths[0].write_text('<figure picture="%s">\n%s%s</figure>\n' % (path, places, text))
