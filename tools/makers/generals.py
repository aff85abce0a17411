"""Portraits of generals from the list content/art/generals.xml: a bust, the head on the strategic map, and the badge on the board."""
import random
import xml.etree.ElementTree as ET
import numpy
from PIL import Image
from painters import bust, look, palette, relief
from package import CONTENT, Job

LIST = CONTENT / "art" / "generals.xml"
PARTS = CONTENT / "art" / "parts" / "portraits"
TABLES = ("general", "Randomgeneral")
SIZE = 360                     # the bust's width and height, in pixels
ZOOM = 9, 8                    # pixels a centimetre: a bare head, one with a hat; less under a tall plume
CHEST = 23                     # centimetres below the eyes that are seen at least
MIDDLE = 1                     # where the picture's middle lies, in centimetres to the side to which the sitter does not look
GROUNDS = ("#d6c79c", "#93a896", "#8898a6", "#b5a24e", "#a08a9a")       # behind the heads on badges, by the general's number: neighbours of a list differ at a glance
CHANCE = dict(jaw=.6, wide=.5, eyes=.5, lids=.45, cheek=.5, sad=.15, mouth=.35, brow=.4, tall=.4, frown=.3, yaw=.07, pitch=.03, roll=.03, lean=.04, wry=.12, neck=.3)
WORN = "clothes", "head", "headgear", "light"
OWN = ("name", "map", "like", "masses", "crown", *WORN)


def listed():
    """The rows of the tables by the names of their portraits."""
    rows = [e for t in TABLES for e in ET.parse(CONTENT / "tables" / (t + ".xml")).getroot()]
    return {icon.rpartition("/")[2]: e for e in reversed(rows) for icon in e.get("icon").split(",")}


def facing():
    """Who looks to the right: in the tables faceto is 2 for them."""
    return {name for name, row in listed().items() if row.get("faceto") == "2"}


def valued(person, looks):
    """All values of a person: those of the looks that are shared, of what is worn, and the person's own."""
    shared = [looks[n].attrib for n in person.get("like", "").split()]
    both = {k: v for a in (*shared, person.attrib) for k, v in a.items()}
    worn = [looks[n].attrib for k in WORN for n in both.get(k, "").split() if n in looks]
    return {k: look.number(v) for a in (*shared, *worn, person.attrib) for k, v in a.items()}


def rows(text):
    """Numbers that belong together: "1,2,3 4,5,6"."""
    return [tuple(map(float, r.split(","))) for r in str(text).split()]


def sitting(person, looks, right):
    """What bust.portrait() needs to know of a person."""
    values = valued(person, looks)
    numbers = {k: float(values.get(k, v)) for k, v in bust.usual().items()}
    masses = rows(values.get("masses", ""))
    chance = random.Random(person.get("name"))       # what nobody has said is a little different for everybody
    for k, spread in CHANCE.items():
        numbers[k] += chance.uniform(-spread, spread) * (k not in values)
    if right:
        numbers.update({k: -numbers[k] for k in ("yaw", "turn", "roll", "lean", "wry", "across", "px")})
        numbers["sun"] *= .5                         # the light stays where it is, but still reaches his face
        masses = [(-x, *others) for x, *others in masses]
    said = {k: v for k, v in values.items() if k not in OWN}
    drawn = "".join(look.part("portraits/" + n, **said) for n in values["clothes"].split() if (PARTS / (n + ".svg")).exists())
    colours = {k: v for k, v in values.items() if k in bust.COLOURS}
    return numbers, colours, masses, rows(values.get("crown", "")), drawn


def jobs():
    root, rows, facing_right = ET.parse(LIST).getroot(), listed(), facing()
    looks = {e.get("name"): e for e in root.iter("look")}
    out = []
    for person in root.iter("person"):
        name = person.get("name")
        right = name in facing_right
        ground = GROUNDS[int(rows[name].get("ID") if name in rows else 0) % len(GROUNDS)]
        files = ["UI/common/pic_general/" + name, "UI/common/battle_mode/general/" + person.get("map", name), "UI/common/general_tiny/%s_skill" % name]
        how = sitting(person, looks, right), right, ground, relief.filters()
        out.append(Job([f + "@2x.png" for f in files], make, how, weight=1))
    return out


def framed(sitter, right):
    """Pixels a centimetre, and where the picture's left upper corner lies."""
    numbers, crown = sitter[0], sitter[3]
    covered = numbers["hat"] > 0 and numbers["high"] < 2
    high = max([13.4, *(y + ry - .8 for _, y, _, _, ry, _ in sitter[2])])
    if covered:
        hat = crown[-1][0] if crown else 13.8 if numbers["hat"] == 1 else 9.2
        high = 3.7 + numbers["high"] + max(hat, 14.4 * (numbers["crested"] > 0), ((8.5 if numbers["hat"] == 1 else hat - 2.5) + 9.2 * numbers["plumed"]) * (numbers["plumed"] > 0))
    zoom = min(ZOOM[covered], SIZE / (high + 1.4 + CHEST))
    return zoom, (-MIDDLE if right else MIDDLE) - SIZE / zoom / 2, high + 1.4


def make(paths, sitter, right, ground, _):
    zoom, left, top = framed(sitter, right)
    pixels = bust.portrait(*sitter, SIZE, zoom, left, top)
    save(pixels, paths[0])
    hat = zoom != ZOOM[0]

    def square(x, y, wide, size):
        """A part of the bust: its middle and width in centimetres."""
        n = round(wide * zoom)
        x, y = (min(max(0, round(v * zoom - n / 2)), SIZE - n) for v in ((-x if right else x) - left, top - y))
        planes = numpy.moveaxis(numpy.clip(pixels[y:y + n, x:x + n], 0, 1), -1, 0)
        return numpy.stack([Image.fromarray(p).resize((size, size), Image.HAMMING) for p in planes], -1)
    save(medal(badge(square(.6, 2.6 if hat else -1, 32 if hat else 30, 94), ground), 112), paths[1])
    save(badge(square(.8, 3 if hat else -1, 29 if hat else 26.5, 40), ground), paths[2])                 # the collar tells people apart, too


def badge(head, ground):
    """A head in a disc."""
    n = head.shape[0]
    y, x = numpy.mgrid[0:n, 0:n] - (n - 1) / 2
    disc = numpy.clip(n / 2 - numpy.hypot(x, y), 0, 1)[..., None].astype(numpy.float32)
    ground = relief.rgb(ground) * (1.05 - .3 * (x + y)[..., None] / n)
    return numpy.concatenate((head[..., :3] + ground * (1 - head[..., 3:]), numpy.ones_like(disc)), -1) * disc


def medal(disc, n):
    """A disc in a brass ring that throws a shadow, n x n."""
    y, x = numpy.mgrid[0:n, 0:n] - (n - 2) / 2
    d = numpy.hypot(x, y)
    ring, wide = d - disc.shape[0] / 2 + 1, 5.5                                                          # how far outside the disc
    slope = numpy.clip((ring / wide - .5) * 2.4, -1, 1) * -(x + y) / (d + 1) / 1.4                        # outside it looks away, inside towards the middle
    dark, brass, light = (relief.rgb(c) for c in ("#80521f", "#d7aa55", "#f7e2a4"))
    t = slope[..., None]
    colours = brass + (light - brass) * numpy.clip(t, 0, 1) + (dark - brass) * numpy.clip(-t, 0, 1)
    colours = colours * (1 - .75 * numpy.clip(abs(ring / wide - .5) * wide - wide / 2 + 1.2, 0, 1))[..., None]   # a dark line on both sides
    metal = numpy.clip(numpy.minimum(ring + .5, wide + .5 - ring), 0, 1)
    out = numpy.zeros((n, n, 4), numpy.float32)
    out[..., 3] = .5 * numpy.clip((disc.shape[0] / 2 + wide + 1 - numpy.hypot(x - 2, y - 2.6)) / 4, 0, 1)      # the shadow
    at = (n - 2 - disc.shape[0]) // 2 + 1
    under = out[at:at + disc.shape[0], at:at + disc.shape[0]]
    under[:] = disc + under * (1 - disc[..., 3:])
    return numpy.concatenate((colours, numpy.ones((n, n, 1))), -1) * metal[..., None] + out * (1 - metal[..., None])


def save(pixels, path):
    """Premultiplied pixels from 0 to 1."""
    a = numpy.maximum(pixels[..., 3:], 1e-4)
    palette.save({path: numpy.clip(numpy.concatenate((pixels[..., :3] / a, pixels[..., 3:]), -1), 0, 1) * 255 + .5}, dither=0)
