"""The ground of the battle boards, painted from the texts in content/levels/grounds/."""
import xml.etree.ElementTree as ET
import numpy
from PIL import Image
import ground, hexes, landscape, look, relief, staffage
from package import CONTENT, Job

TEXTS = CONTENT / "levels" / "grounds"
SIGNS = [CONTENT / "art" / "parts" / "tiles" / f"{name}.svg" for name in ("hill", "hump", "mesa", "mountain")]


def jobs():
    code = [m.__file__ for m in (ground, hexes, landscape, staffage, relief, look)]
    return [Job(["Board/ground/%s@2x.jpg" % f.stem], make, (str(f),), [f, ground.CLIMATES, relief.WEATHER, *SIGNS], code, 9) for f in sorted(TEXTS.glob("*.xml"))]


def make(paths, text):
    picture = ground.paint(ET.parse(text).getroot())
    Image.fromarray((picture * 255 + .5).astype(numpy.uint8)).save(paths[0], quality=74, optimize=True)
