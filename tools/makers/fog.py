"""What hides the land that no scout has seen: Board/fog is the shape of a sheet's soft edge, with which the surveyor's drawing covers a tile;
Board/mist drifts above it; Board/margin is the map's bare paper, for what lies around the board; Board/margin_snow around one in snow.
"""
import numpy
from PIL import Image
from painters import look, survey
from painters.survey import SOFT
from package import Job

MIST = 150, 120                                # size of a cloud
EDGES, PUFFS = 8, 6
BRIGHT, DULL = (246, 238, 218), (222, 206, 172)   # of the mist


def jobs():
    return [Job(["Board/fog.png", "Board/fog.picture.xml"], make, ("fog",)), Job(["Board/mist.png", "Board/mist.picture.xml"], make, ("mist",)),
            *(Job([f"Board/margin{snow}@2x.png"], margin, (bool(snow), look.materials("parchment"))) for snow in ("", "_snow"))]


def margin(paths, snowed, _):
    Image.fromarray(survey.grain(snowed)).save(paths[0])


def cloudy(random, width, height, grain):
    """Soft lumps of this size, from 0 to 1, which join at the edges."""
    far = numpy.hypot(numpy.fft.fftfreq(height)[:, None], numpy.fft.fftfreq(width))
    soft = numpy.fft.ifft2(numpy.fft.fft2(random.random((height, width))) * numpy.exp(-2 * (numpy.pi * grain * far) ** 2)).real
    return (soft - soft.min()) / (soft.max() - soft.min())


def faded(distance, first, last):
    t = numpy.clip((distance - first) / (last - first), 0, 1)
    return 1 - t * t * (3 - 2 * t)


def points(size):
    y, x = numpy.mgrid[0:size[1], 0:size[0]].astype(numpy.float32)
    return x + .5 - size[0] / 2, y + .5 - size[1] / 2


def coloured(colour, alpha):
    return numpy.dstack([numpy.broadcast_to(colour, (*alpha.shape, 3)), alpha * 255]).astype(numpy.uint8)


def edge(random):
    """A tile's corners are 32 from its middle."""
    x, y = points(SOFT)
    return coloured((0, 0, 0), faded(numpy.hypot(x, y) - 7 * cloudy(random, *SOFT, 8), 26, 48))


def puff(random):
    x, y = points(MIST)
    lumps = cloudy(random, *MIST, 11) * .7 + cloudy(random, *MIST, 4) * .3
    light = lumps[..., None]
    return coloured(numpy.array(BRIGHT) * light + numpy.array(DULL) * (1 - light),
                    faded(numpy.hypot(x / MIST[0], y / MIST[1]) * 2, .1, 1) * numpy.clip(lumps * 1.9 - .1, 0, 1))


def make(paths, name):
    random = numpy.random.default_rng(11)
    frames = [edge(random) for _ in range(EDGES)] if name == "fog" else [puff(random) for _ in range(PUFFS)]
    Image.fromarray(numpy.concatenate(frames, 1)).save(paths[0])
    high, wide = frames[0].shape[:2]
    paths[1].write_text("<picture>%s</picture>\n" % "".join('<frame rect="%d,0,%d,%d"/>' % (i * wide, wide, high) for i in range(len(frames))))
