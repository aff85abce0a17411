"""Pictures in few colours, in files a third as large. libimagequant chooses the colours."""
import ctypes
from ctypes import POINTER, byref, c_double, c_float, c_int, c_size_t, c_void_p
import numpy
from PIL import Image

SPEEDS = 5, 7                  # of 1 to 10, with and without dithering: from here on one would see it
CALLS = {"liq_attr_create": (c_void_p,), "liq_attr_destroy": (None, c_void_p), "liq_set_speed": (c_int, c_void_p, c_int),
         "liq_set_max_colors": (c_int, c_void_p, c_int), "liq_image_create_rgba": (c_void_p, c_void_p, c_void_p, c_int, c_int, c_double),
         "liq_image_destroy": (None, c_void_p), "liq_image_quantize": (c_int, c_void_p, c_void_p, POINTER(c_void_p)),
         "liq_set_dithering_level": (c_int, c_void_p, c_float), "liq_write_remapped_image": (c_int, c_void_p, c_void_p, c_void_p, c_size_t),
         "liq_get_palette": (c_void_p, c_void_p), "liq_result_destroy": (None, c_void_p)}
liq = ctypes.CDLL("libimagequant.so.0")
for _name, (_result, *_arguments) in CALLS.items():
    getattr(liq, _name).restype, getattr(liq, _name).argtypes = _result, _arguments


def save(pictures, colours=256, dither=1.0):
    """Writes pictures, {path: pixels (red, green, blue, alpha)}. They share the colours that suit the first of them."""
    maker, result = liq.liq_attr_create(), c_void_p()
    liq.liq_set_speed(maker, SPEEDS[not dither])
    liq.liq_set_max_colors(maker, colours)
    for path, pixels in pictures.items():
        pixels = numpy.ascontiguousarray(pixels, numpy.uint8)
        high, wide = pixels.shape[:2]
        image, places = liq.liq_image_create_rgba(maker, pixels.ctypes.data, wide, high, 0), numpy.empty((high, wide), numpy.uint8)
        if not result and liq.liq_image_quantize(image, maker, byref(result)):
            raise RuntimeError("no colours for %s" % path)
        liq.liq_set_dithering_level(result, dither)
        if liq.liq_write_remapped_image(result, image, places.ctypes.data, places.size):
            raise RuntimeError("%s could not be drawn in %d colours" % (path, colours))
        liq.liq_image_destroy(image)
        few = Image.fromarray(places, "P")
        few.putpalette(chosen(result), "RGBA")
        few.save(path, "PNG")
    liq.liq_result_destroy(result)
    liq.liq_attr_destroy(maker)


def chosen(result):
    """The colours: red, green, blue and alpha of each, behind their number."""
    start = liq.liq_get_palette(result)
    return ctypes.string_at(start + 4, 4 * ctypes.c_uint.from_address(start).value)
