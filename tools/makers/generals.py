"""Portraits of generals from the list content/art/generals.xml: a bust, the head on the strategic map, and the badge on the board."""
import re
import xml.etree.ElementTree as ET
import numpy
from PIL import Image
import look, palette, relief
from package import CONTENT, Job

LIST = CONTENT / "art" / "generals.xml"
TABLES = ("general", "Randomgeneral")
SIZE, WIDE = 360, 256          # the bust's width and height, in pixels and in the drawing's units
UNIT = SIZE / WIDE
LEFT, TOP = -117, (-178, -130) # where its picture begins, in the drawing's units: with a hat, without
HEAD = (-90, -166, 190)        # what the map shows: left, top, width and height
FACE = (-72, -130, 150), (-80, -158, 166)      # what the badge shows: a bare head, one with a hat
GROUNDS = ("#d6c79c", "#93a896", "#8898a6", "#b5a24e", "#a08a9a")       # behind the heads on badges, in turn: neighbours of a list differ at a glance
STUDIO = ("studio", "studio_right")     # the light on those who look to the left, and to the right
OWN = ("name", "map", "like", "clothes", "head", "headgear", "lean", "stoop", "tall", "bulk")
BODY = r'^(<g id="[^"]+"[^>]*>)(.*?)</g>$(?=\s*(?:^<g id=|\Z))'            # each body of a text


def facing():
    """Who looks to the right: in the tables faceto is 2 for them."""
    rows = [e for t in TABLES for e in ET.parse(CONTENT / "tables" / (t + ".xml")).getroot()]
    return {icon.rpartition("/")[2] for e in rows if e.get("faceto") == "2" for icon in e.get("icon").split(",")}


def valued(person, looks):
    """All values of a person. A look is a set of values that several people share."""
    return {k: look.number(v) for e in [*(looks[n] for n in person.get("like", "").split()), person] for k, v in e.attrib.items()}


def shapes(values):
    """All bodies of a person, from the back to the front."""
    look._n[0] = 0                                   # the same text each time, so that it counts as unchanged
    out, poses = [], posed(values)
    worn = ["neck", *values["clothes"].split(), "face", *values.get("head", "").split(), *values.get("headgear", "").split()]
    for number, part in enumerate(worn):
        text = look.part("portraits/" + part, **{k: v for k, v in values.items() if k not in OWN}).strip()
        if covered(values) and part.startswith("hair_"):               # under a hat: what would stick out above the brim is gone
            text = wrapped(text, '<clipPath id="brim"><path d="M-200,-88H200V200H-200Z"/></clipPath><g clip-path="url(#brim)">')
        out.append(wrapped(text, '<g transform="%s">' % poses[number >= worn.index("face")]))
    return "\n".join(out)


def covered(values):
    return any(part.startswith("hat_") and part != "hat_skullcap" for part in values.get("headgear", "").split())


def posed(values):
    """How broad the shoulders are, and how the head sits on its neck."""
    lean, stoop, tall, bulk = (values.get(k, 0) for k in ("lean", "stoop", "tall", "bulk"))
    return ("translate(24 0) scale(%g 1) translate(-24 0)" % (1 + .07 * bulk),
            "translate(%g %g) rotate(%g 16 -8) translate(10 0) scale(%g %g) translate(-10 0)" % (-9 * stoop, 6 * stoop, -10 * lean, 1 - .05 * tall, 1 + .08 * tall))


def wrapped(text, group):
    """Puts a group around what each body of a text holds."""
    return re.sub(BODY, lambda m: m[1] + group + m[2] + "</g></g>", text, flags=re.S | re.M)


def jobs():
    root, right = ET.parse(LIST).getroot(), facing()
    looks = {e.get("name"): e for e in root.iter("look")}
    out, light = [], repr([relief.filters(), *map(relief.weather, STUDIO)])
    for number, person in enumerate(root.iter("person")):
        name, values = person.get("name"), valued(person, looks)
        files = ["UI/common/pic_general/" + name, "UI/common/battle_mode/general/" + person.get("map", name),
                 *(where + "/common/general_tiny/%s_skill" % name for where in ("UI", "battle"))]
        how = shapes(values), name in right, GROUNDS[number % len(GROUNDS)], covered(values), light
        out.append(Job([f + "@2x.png" for f in files], make, how, [], [palette.__file__, relief.__file__], .3))
    return out


def make(paths, text, right, ground, hat, _):
    pixels, x, y = relief.picture(text, UNIT, STUDIO[right], mirror=right)
    bust = numpy.zeros((SIZE, SIZE, 4), numpy.float32)
    top = min(max(TOP[0], y / UNIT - 4), TOP[1])
    paste(bust, pixels, round(x - LEFT * UNIT if not right else SIZE + LEFT * UNIT + x), round(y - top * UNIT))
    save(bust, paths[0])
    save(part(bust, HEAD, top, 112, right), paths[1])
    for path in paths[2:]:
        save(badge(part(bust, FACE[hat], top, 40, right), ground), path)


def paste(sheet, pixels, x, y):
    l, t, r, b = max(0, x), max(0, y), min(sheet.shape[1], x + pixels.shape[1]), min(sheet.shape[0], y + pixels.shape[0])
    sheet[t:b, l:r] = pixels[t - y:b - y, l - x:r - x]


def part(bust, box, begin, size, right):
    """A square of the bust, which begins at some height, at so many pixels."""
    left, top, wide = (round(v * UNIT) for v in (box[0] - LEFT, max(0, box[1] - begin), box[2]))
    if right:
        left = SIZE - left - wide
    planes = numpy.moveaxis(numpy.clip(bust[top:top + wide, max(0, left):left + wide], 0, 1), -1, 0)
    return numpy.stack([Image.fromarray(p).resize((size, size), Image.HAMMING) for p in planes], -1)


def badge(head, ground):
    """A head in a disc."""
    n = head.shape[0]
    y, x = numpy.mgrid[0:n, 0:n] - (n - 1) / 2
    disc = numpy.clip(n / 2 - numpy.hypot(x, y), 0, 1)[..., None].astype(numpy.float32)
    ground = relief.rgb(ground) * (1.05 - .3 * (x + y)[..., None] / n)
    return numpy.concatenate((head[..., :3] + ground * (1 - head[..., 3:]), numpy.ones_like(disc)), -1) * disc


def save(pixels, path):
    """Premultiplied pixels from 0 to 1."""
    a = numpy.maximum(pixels[..., 3:], 1e-4)
    palette.save({path: numpy.clip(numpy.concatenate((pixels[..., :3] / a, pixels[..., 3:]), -1), 0, 1) * 255 + .5}, dither=0)
