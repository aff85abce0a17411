"""The ground of the battle boards, painted from the texts in content/levels/grounds/, and what is known of it before anybody has seen it."""
import xml.etree.ElementTree as ET
import numpy
from PIL import Image
from painters import ground, hexes, landscape, look, relief, staffage, survey
from package import CONTENT, Job

TEXTS = CONTENT / "levels" / "grounds"
PARTS = [CONTENT / "art" / "parts" / f"{name}.svg" for name in ("materials/filters", "materials/parchment", "tiles/hill", "tiles/hump", "tiles/mesa", "tiles/mountain", "tiles/pyramid",
                                                               "tiles/transport")]
PICTURES = "Board/ground/%s@2x.jpg", "Board/survey/%s@2x.jpg", "Board/survey/%s.picture.xml"


def jobs():
    code = [m.__file__ for m in (ground, hexes, landscape, staffage, relief, look, survey)]
    return [Job([p % f.stem for p in PICTURES], make, (str(f),), [f, ground.CLIMATES, relief.WEATHER, *PARTS], code, 5) for f in sorted(TEXTS.glob("*.xml"))]


def make(paths, text):
    g = ground.read(ET.parse(text).getroot())
    painted = ground.paint(g)
    for path, picture in zip(paths, (painted, survey.draw(g, painted))):
        Image.fromarray((numpy.clip(picture, 0, 1) * 255 + .5).astype(numpy.uint8)).save(path, quality=74, optimize=True)
    paths[2].write_text(survey.frames(g.board))
