"""The loops over pixels: right at the edges, where C++ would read or write beside a picture, and in the middle."""
import sys
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))
import cairo
import numpy
from painters import landscape, raster

F = numpy.float32


class Raster(unittest.TestCase):
    def close(self, found, wanted):
        numpy.testing.assert_allclose(found, wanted, atol=1e-5)

    def test_blur_goes_on_as_the_picture_ends(self):
        for shape in (7, 5), (3, 40), (1, 1), (6, 9, 4):
            picture = numpy.random.default_rng(1).random(shape).astype(F)
            for r in 1, 4:
                wide = numpy.pad(picture, [(r, r), (r, r)] + [(0, 0)] * (len(shape) - 2), mode="edge")
                mean = sum(wide[y:y + shape[0], x:x + shape[1]] for y in range(2 * r + 1) for x in range(2 * r + 1)) / (2 * r + 1) ** 2
                self.close(raster.blurred(picture, r, 1), mean)

    def test_a_field_has_no_seam(self):
        field = numpy.arange(16, dtype=F).reshape(4, 4)
        for (u, v), wanted in {(.25, .5): 9, (.375, 0): 1.5, (1.25, -.5): 9, (-.125, 0): 1.5, (0, .875): 6}.items():
            self.close(raster.sample(field, u, v), wanted)

    def test_a_stamp_ends_with_the_sheet(self):
        one = numpy.full((3, 4, 4), (.25, .25, .25, .5), F)
        for left, top in (0, 0), (-2, -1), (4, 3), (-9, 0), (0, 9), (6, 5):
            sheet, wanted = numpy.ones((5, 6, 3), F), numpy.ones((23, 24, 3), F)          # with room for all of it
            wanted[top + 9:top + 12, left + 9:left + 13] = .75
            raster.stamp(sheet, one, left, top)
            self.close(sheet, wanted[9:14, 9:15])

    def test_the_brush_leaves_a_slanting_edge_sharp_and_without_steps(self):
        y, x = numpy.mgrid[0:30, 0:60]
        away = x - 1.7 * y - 4
        painted = landscape.oiled(numpy.repeat(numpy.clip(away, 0, 1)[..., None], 4, 2).astype(F), 2)[..., 0]
        self.close(painted[abs(away) > 8], away[abs(away) > 8] > 0)
        self.assertLessEqual(((painted > .1) & (painted < .9)).sum(1).max(), 3)
        self.assertLessEqual(set(numpy.diff((painted > .5).argmax(1))), {1, 2})

    def test_near_land_hides_what_stands_behind_it(self):
        sheet, away = numpy.zeros((1, 3, 4), F), numpy.array([[0, 5, 50]], F)
        raster.stamp(sheet, numpy.ones((1, 3, 4), F), 0, 0, away, 20)
        self.close(sheet[0, :, 0], (1, 0, 1))

    def test_drawn_colours_lose_their_alpha(self):
        surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, 3, 1)
        pen = cairo.Context(surface)
        for x, colour in enumerate(((1, .5, 0, 1), (1, .5, 0, .5))):
            pen.set_source_rgba(*colour)
            pen.rectangle(x, 0, 1, 1)
            pen.fill()
        self.assertEqual(raster.straight(raster.drawn(surface)).tolist(), [[[255, 128, 0, 255], [255, 128, 0, 128], [0, 0, 0, 0]]])

    def test_a_wrong_sheet_is_refused(self):
        surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, 4, 4)
        for sheet in numpy.zeros((4, 4, 3)), numpy.zeros((4, 8, 3), F)[:, ::2], numpy.zeros((4, 3, 3), F):
            self.assertRaises(ValueError, raster.over, sheet, surface)


if __name__ == "__main__":
    unittest.main()
