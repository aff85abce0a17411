"""Loops over pixels, in C++: numpy would go over a picture again and again. raster.cpp is compiled when it is first needed, into build/.

Colours are premultiplied by their alpha and go from 0 to 1, red first, unless something else is said.
"""
import ctypes, functools, math, os, subprocess
from pathlib import Path
import numpy

SOURCE = os.path.join(os.path.dirname(os.path.abspath(__file__)), "raster.cpp")
BUILD = str(Path(SOURCE).parents[2] / "build")
F = numpy.float32


@functools.lru_cache(None)
def library(source=SOURCE):
    """What a file in C++ becomes. Not for the processor at hand alone: build/ may be taken to another one."""
    made = os.path.join(BUILD, Path(source).stem + ".so")
    if not os.path.exists(made) or os.path.getmtime(made) < max(map(os.path.getmtime, (source, __file__))):
        os.makedirs(BUILD, exist_ok=True)
        mine = "%s.%d" % (made, os.getpid())                 # others may compile it, too
        subprocess.run(["c++", "-std=c++20", "-O3", "-shared", "-fPIC", "-o", mine, source], check=True)
        os.replace(mine, made)
    return ctypes.CDLL(made)


def call(name, *arguments):
    """Numbers, and arrays as they lie in memory."""
    getattr(library(), name)(*(ctypes.c_void_p(a.ctypes.data) if isinstance(a, numpy.ndarray) else ctypes.c_float(a) if isinstance(a, float)
                               else ctypes.c_ssize_t(a) if a is not None else None for a in arguments))


def sheet(a, *others):
    """What C++ writes to must lie in memory as it thinks, and be as large as the others."""
    if a.dtype != F or not a.flags.c_contiguous or any(o.shape[:2] != a.shape[:2] for o in others):
        raise ValueError("no sheet of floats of the right size")
    return a


def plain(a, shape=None):
    """The same values as floats, one behind the other."""
    return numpy.ascontiguousarray(a if shape is None else numpy.broadcast_to(a, shape), F)


def sample(field, u, v):
    """A seamless square field (its side a power of two) at places given in its widths."""
    shape = numpy.broadcast_shapes(numpy.shape(u), numpy.shape(v))
    out = numpy.empty(shape, F)
    call("sample", field, field.shape[0], plain(u, shape), plain(v, shape), out, out.size)
    return out


def blurred(a, r, times):
    """Each value becomes the mean of those up to r pixels around it, so many times. Beyond the edge a picture goes on as it ends."""
    a = numpy.array(a, F, order="C")
    call("blur", a, a.shape[0], a.shape[1], a.size // (a.shape[0] * a.shape[1]), r, times)
    return a


def calmest(colours, restless, r):
    """Each pixel becomes a mean of the eight colours that lie r pixels from it across and down, or as far straight away: the calmer, the more of it.
    To take the calmest one alone leaves steps along every edge. The picture's own edge, reach(r) wide, is cut off."""
    far = reach(r)
    h, w = colours.shape[0] - 2 * far, colours.shape[1] - 2 * far
    out = numpy.empty((h, w, 4), F)
    call("calmest", plain(colours), plain(restless), out, h, w, r, far)
    return out


def reach(r):
    return math.ceil(r * 2 ** .5)


def sheared(form, step, colour, fading=0.0):
    """A form in one colour whose rows lie by so many pixels farther to the right (or left) than the one above, and become fainter."""
    h, w = form.shape
    reach = math.ceil(abs(step) * h)
    out = numpy.zeros((h, w + reach, 4), F)
    call("shear", plain(form), out, h, w, w + reach, float(reach if step < 0 else 0), float(step), plain(colour), float(fading))
    return out


def relaxed(skin, inside, times):
    """Pulls a skin that lies over a form even, and blows it up: `inside` is a quarter there, and 0 around it."""
    skin, inside = (numpy.ascontiguousarray(numpy.pad(a, 1), F) for a in (skin, inside))
    call("relax", skin, inside, skin.shape[0] - 2, skin.shape[1] - 2, times)
    return skin[1:-1, 1:-1]


def drawn(surface):
    """What cairo has drawn: its bytes, rows of pixels."""
    surface.flush()
    return numpy.ndarray((surface.get_height(), surface.get_width(), 4), numpy.uint8, surface.get_data())


def floats(surface):
    """The colours of a surface."""
    top = drawn(surface)
    out = numpy.empty(top.shape, F)
    call("floats", top, out, out.size // 4)
    return out


def straight(top):
    """The colours of a drawn surface in bytes, without their alpha in them."""
    out = numpy.empty(top.shape, numpy.uint8)
    call("straight", top, out, out.size // 4)
    return out


def tin(flat, form, edge, thrown, zoom, lamps):
    """Gives a drawn picture the light of tin.py, in place: how high it stands is its soft form; a dark edge and a shadow lie under it."""
    call("tin", flat, *map(numpy.ascontiguousarray, (form, edge, thrown)), flat.shape[0], flat.shape[1], float(zoom), lamps)


def over(out, surface):
    """Lays a surface on a sheet of red, green and blue of the same size."""
    top = drawn(surface)
    call("over", sheet(out, top), top, out.size // 3)
    return out


def stamp(out, one, left, top, away=None, z=0.0):
    """Lays a small picture on a sheet, with or without alpha, as far as it lies on it. With `away`, which says how far the land is at each
    pixel of the sheet (0: there is none), only where nothing is nearer than z."""
    l, t, r, b = max(0, left), max(0, top), min(out.shape[1], left + one.shape[1]), min(out.shape[0], top + one.shape[0])
    if l < r and t < b:
        one = plain(one)
        call("stamp", sheet(out)[t:, l:], out.shape[1], out.shape[2], one[t - top:, l - left:], one.shape[1], b - t, r - l,
             None if away is None else sheet(away, out)[t:, l:], float(z))


def lay(out, colour, share):
    """Moves the colours of a sheet towards a colour, or those of a picture, by a share of the way."""
    call("lay", sheet(out), plain(colour), 0 if numpy.ndim(colour) == 1 else 3, plain(share, out.shape[:2]), out.size // 3)


def ramp(t, places, colours):
    """Colours along t: one at each place, and what lies between them."""
    t = plain(t)
    out = numpy.empty((*t.shape, 3), F)
    call("ramp", t, out, t.size, plain(places), plain(colours), len(places))
    return out
