"""What hides the land that no scout has seen: the map's bare paper, laid on tile by tile, and mist along its edge.

Board/paper covers a tile among hidden ones, Board/fog one at their edge, softly; Board/mist drifts above the edge. Paper and fog are sheets
of ordered pictures, one for each place in a block of four by four tiles, so that the grain runs on from tile to tile. Board/margin is the
paper of such a block as a whole, for what lies around the board.
"""
from pathlib import Path
import numpy
from PIL import Image
import look
from package import Job

WIDE, HIGH, BLOCK = 55, 48, 4                  # from tile to tile, in units; tiles of a block
SIZES = {"paper": (57, 50), "fog": (112, 112), "mist": (150, 120)}
PUFFS = 6
BRIGHT, DULL = (246, 238, 218), (222, 206, 172)   # of the mist


def jobs():
    sheets = [Job([picture, "Board/%s.picture.xml" % name], make, (name,)) for name, picture in
              (("paper", "Board/paper@2x.png"), ("fog", "Board/fog@2x.png"), ("mist", "Board/mist.png"))]
    return sheets + [Job(["Board/margin@2x.png"], margin)]


def margin(paths):
    Image.fromarray(grain()).save(paths[0])


def cloudy(random, width, height, grain):
    """Soft lumps of this size, from 0 to 1, which join at the edges."""
    far = numpy.hypot(numpy.fft.fftfreq(height)[:, None], numpy.fft.fftfreq(width))
    soft = numpy.fft.ifft2(numpy.fft.fft2(random.random((height, width))) * numpy.exp(-2 * (numpy.pi * grain * far) ** 2)).real
    return (soft - soft.min()) / (soft.max() - soft.min())


def grain():
    """The paper of a block, two pixels a unit, joining itself on all sides."""
    sheet = Image.open(Path(look.CACHE, look.texture("parchment"))).convert("RGB").resize((2 * WIDE * BLOCK, 2 * HIGH * BLOCK), Image.LANCZOS)
    return numpy.asarray(sheet)


def faded(distance, first, last):
    t = numpy.clip((distance - first) / (last - first), 0, 1)
    return 1 - t * t * (3 - 2 * t)


def points(size, density):
    y, x = numpy.mgrid[0:size[1] * density, 0:size[0] * density].astype(numpy.float32)
    return (x + .5) / density - size[0] / 2, (y + .5) / density - size[1] / 2


def tile(name, size, number, paper, random):
    column, row = number % BLOCK, number // BLOCK
    x, y = points(size, 2)
    at = (((y + row * HIGH) * 2).astype(int) % paper.shape[0], ((x + column * WIDE + row % 2 * WIDE / 2) * 2).astype(int) % paper.shape[1])
    alpha = numpy.ones_like(x)
    if name == "fog":
        alpha = faded(numpy.hypot(x, y) - 11 * cloudy(random, x.shape[1], x.shape[0], 13), 33, 46)   # a tile's corners are 32 from its middle
    return numpy.dstack([paper[at], (alpha * 255).astype(numpy.uint8)])


def puff(size, random):
    x, y = points(size, 1)
    lumps = cloudy(random, size[0], size[1], 11) * .7 + cloudy(random, size[0], size[1], 4) * .3
    alpha = faded(numpy.hypot(x / size[0], y / size[1]) * 2, .1, 1) * numpy.clip(lumps * 1.9 - .1, 0, 1)
    light = lumps[..., None]
    return numpy.dstack([(numpy.array(BRIGHT) * light + numpy.array(DULL) * (1 - light)).astype(numpy.uint8), (alpha * 255).astype(numpy.uint8)])


def make(paths, name):
    random, paper, size = numpy.random.default_rng(11), grain(), SIZES[name]
    frames = [puff(size, random) for _ in range(PUFFS)] if name == "mist" else [tile(name, size, i, paper, random) for i in range(BLOCK * BLOCK)]
    across = PUFFS if name == "mist" else BLOCK
    rows = [numpy.concatenate(frames[i:i + across], 1) for i in range(0, len(frames), across)]
    Image.fromarray(numpy.concatenate(rows)).save(paths[0])
    places = "".join('<frame rect="%d,%d,%d,%d"/>' % (i % across * size[0], i // across * size[1], *size) for i in range(len(frames)))
    paths[1].write_text("<picture>%s</picture>\n" % places)
