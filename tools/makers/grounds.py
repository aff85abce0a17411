"""The ground of the battle boards, painted from the texts in content/levels/grounds/, and what is known of it before anybody has seen it."""
import xml.etree.ElementTree as ET
import numpy
from PIL import Image
from painters import ground, survey
from package import CONTENT, Job

TEXTS = CONTENT / "levels" / "grounds"
PICTURES = "Board/ground/%s@2x.jpg", "Board/survey/%s@2x.jpg", "Board/survey/%s.picture.xml"


def jobs():
    return [Job([p % f.stem for p in PICTURES], make, (str(f), depends(f)), [f], weight=5) for f in sorted(TEXTS.glob("*.xml"))]


def depends(text):
    try:
        return ground.depends(ET.parse(text).getroot())
    except Exception:                              # what is wrong is told when it is painted; the other files are made
        return []


def make(paths, text, _):
    g = ground.read(ET.parse(text).getroot())
    painted = ground.paint(g)
    for path, picture in zip(paths, (painted, survey.draw(g, painted))):
        Image.fromarray((numpy.clip(picture, 0, 1) * 255 + .5).astype(numpy.uint8)).save(path, quality=74, optimize=True)
    paths[2].write_text(survey.frames(g.board))
