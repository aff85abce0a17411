"""What the player knows of land that no scout has seen: the surveyor's drawing, in brown ink on the map's bare paper.

It shows the same ground as the painting, with two frames for each tile of the board, row by row, and then for those around it, where the
drawing ends: one for a sheet that lies among others, one for a sheet with a soft edge.
"""
import functools
from pathlib import Path
import numpy
from PIL import Image
from painters import ground, look
from painters.ground import F, blur, laid, strokes, within
from painters.hexes import EDGE, PITCH, ROW
from painters.landscape import rise

INK, WATER = "#5b3d28", "#8fa9a6"
PALE = 203, 204, 201                    # of the paper where snow lies: the usual one would be sand beside it
BLOCK = 4                               # tiles of a block of paper, across and down
CLOSE, SOFT = (57, 50), (112, 112)      # sizes of a sheet among others, and of one with a soft edge


def frames(board):
    """Where the drawing of each tile is: what stands beside the picture."""
    rows, columns = len(board.rows), len(board.rows[0])
    tiles = [(c, r) for r in range(-1, rows + 1) for c in range(-1, columns - r % 2 + 1)]
    tiles.sort(key=lambda tile: not board.inside(*tile))
    middles = [board.middle(*tile) for tile in tiles]
    return "<picture>%s</picture>\n" % "".join('<frame rect="%g,%g,%d,%d"/>' % (x - w / 2, y - h / 2, w, h) for x, y in middles for w, h in (CLOSE, SOFT))


def draw(g, painted):
    """Water in a thin wash, everything else in ink. What stands on the land is darker than the land around it."""
    bare = paper(*painted.shape[:2], g.climate.get("snowed", 0))
    out = bare.copy()
    light = painted @ numpy.array([.3, .59, .11], F)
    things = numpy.clip((blur(light, 7 * g.zoom) - light - .03) * 3, 0, 1)
    sea = ground.shores(g)[0]
    wet = numpy.maximum(strokes(g, g.rivers, g.river), within(g, sea))
    banks = numpy.clip(numpy.maximum(strokes(g, g.rivers, g.river, 1.6), within(g, sea + .8)) - wet, 0, 1)
    ruts = numpy.clip(strokes(g, g.roads, 5.6) - strokes(g, g.roads, 3.8), 0, 1)
    shallow, far = g.climate.get("chart", (WATER, g.climate["water"][2]))
    laid(out, shallow, wet * .42)
    deep = rise(sea, 1, 13)
    laid(out, far, deep * .45)                                    # farther out it is no pond
    out = ground.waves(g, out, deep)
    laid(out, INK, banks * .5)
    laid(out, INK, ruts * (1 - numpy.maximum(wet, banks)) * .4)
    laid(out, INK, things * (1 - wet) * (1 - strokes(g, g.roads, 5)) * .42)
    out = (out + ground.bridges(g, ground.stones(g, out.copy(), ground.shallows(g)))) / 2
    return bare + (out - bare) * drawn(g)[..., None]


def drawn(g):
    """1 on the board, and less and less beyond its edge."""
    reach = 27 * g.zoom
    out = [numpy.clip(numpy.abs(numpy.arange(n, dtype=F) - n / 2) - n / 2 + EDGE * g.zoom, 0, None) for n in g.size]
    return 1 - rise(numpy.hypot(*numpy.meshgrid(*out)) / reach, 0, 1)


def grain(snowed):
    """The paper of a block, two pixels a unit, joining itself on all sides."""
    sheet = Image.open(Path(look.CACHE, look.texture("parchment"))).convert("RGB").resize((2 * PITCH * BLOCK, 2 * ROW * BLOCK), Image.LANCZOS)
    if not snowed:
        return numpy.asarray(sheet)
    light = numpy.asarray(sheet.convert("L"), F)[..., None]
    return (light / light.mean() * PALE).clip(0, 255).astype(numpy.uint8)


@functools.lru_cache(2)
def block(snowed):
    return grain(snowed).astype(F) / 255


def paper(height, width, snowed):
    """The same sheet that covers the tiles along the edge, so that no seam shows."""
    grain = block(snowed)
    rows = (numpy.arange(height) - 2 * (EDGE + 32)) % grain.shape[0]
    columns = (numpy.arange(width) - 2 * EDGE - PITCH) % grain.shape[1]
    return grain[rows][:, columns]
