"""Three tags for drawings, beside <part>:

    <relief name="scenery/marshal" x="0" y="0" scale="1" light="dawn" only="tail" phase=".5"/>
                                                                        a part that gets a body; see relief.py
    <landscape x="0" y="0" w="960" h="540" …> things in it </landscape>                 see landscape.py
    <chart x="0" y="0" w="960" h="540" middle="17.8,50" degree="35"/>                    a map of Europe; see atlas.py

They become pictures in the cache. expand() prepares a drawing's text, resolve() paints.
"""
import hashlib, importlib, os, re
import xml.etree.ElementTree as ET
from painters import look, sources

VIEWS = re.compile(r"<landscape .*?</landscape>|<chart [^>]*/>", re.S)
PAINTERS = {"<relief": ["relief"], "<landscape": ["landscape", "buildings", "elements", "staffage"], "<chart": ["atlas"]}
OWN = ("name", "x", "y", "scale", "light", "only", "without", "phase")


def expand(text):
    """Puts the shapes of parts into the text, so that it says all that the picture depends on."""
    def one(m):
        a = dict(re.findall(r'([\w-]+)="([^"]*)"', m.group(1)))
        shapes = look.part(a["name"], **{k: look.number(v) for k, v in a.items() if k not in OWN})
        return "<relief %s>%s</relief>" % (m.group(1).rstrip(" /"), shapes)
    return re.sub(r"<relief ([^>]*)/>", one, text)


def depends(text):
    """Texts that a painting is made from besides its own."""
    out = []
    for chart in re.findall(r"<chart [^>]*/>", text):
        from painters import atlas
        out += atlas.depends(ET.fromstring(chart).get("more", ""))
    if "<relief" not in text and "<landscape" not in text:
        return out
    from painters import relief, staffage
    lights = {"day", *re.findall(r'\b(?:light|weather)="(\w+)"', text)}
    lights |= {relief.weather(n).get("bodies", n) for n in lights}
    out += [relief.filters(), *(repr(relief.weather(n)) for n in sorted(lights))]
    out += [repr(relief.weather("seasons")[n]) for n in sorted({"summer", *re.findall(r'\bseason="(\w+)"', text)})]
    for scene in re.findall(r"<landscape.*?</landscape>", text, re.S):
        scene = ET.fromstring(scene)
        out += [look.part(e.get("name"), **{k: look.number(v) for k, v in e.attrib.items() if k not in ("name", "at", "high")}) for e in scene.iter("body")]
        names = {n for e in scene.iter("men") for n in [e.get("of"), *(w.partition(":")[0] for w in e.get("every", "").split())]}
        out += [repr((staffage.drawn(n).rig.data, staffage.drawn(n).shapes)) for n in sorted(names)]
    return out


def code(text):
    """The files that paint its tags. They are imported where they are needed: a drawing without them doesn't change with them."""
    return [sources.HERE / (name + ".py") for tag, names in PAINTERS.items() if tag in text for name in names]


def kept(key, paint, box):
    """An <image> of what paint() gives: pixels (premultiplied, 0 to 1), their place and pixels a unit."""
    import numpy
    from PIL import Image
    said = re.sub(r"__\d+", "", "\n".join(key))          # ids are numbered anew in each process
    name = "painting-%s.png" % hashlib.sha1("\n".join([said, *map(sources.text, sources.needed([__file__, *code(key[0])]))]).encode()).hexdigest()[:16]
    path = os.path.join(look.CACHE, name)
    pixels = None
    if not look.cached(path) or not box:
        pixels, x, y, zoom = paint()
        a = numpy.maximum(pixels[..., 3:], 1e-4)
        straight = numpy.concatenate((numpy.clip(pixels[..., :3] / a, 0, 1), numpy.clip(pixels[..., 3:], 0, 1)), -1)
        mine = "%s.%d" % (path, os.getpid())
        Image.fromarray((straight * 255 + .5).astype(numpy.uint8)).save(mine, "PNG", compress_level=1)
        os.replace(mine, path)
        box = box or (x / zoom, y / zoom, pixels.shape[1] / zoom, pixels.shape[0] / zoom)
    return look.image(name, *box)


def resolve(text, zoom):
    """The drawing's text with its paintings as pictures, at so many pixels a unit."""
    def body(m):
        from painters import relief
        a = dict(re.findall(r'([\w-]+)="([^"]*)"', m.group(1)))
        x, y, scale = (float(a.get(k, d)) for k, d in (("x", 0), ("y", 0), ("scale", 1)))
        seen = dict(light=a.get("light", "day"), only=a.get("only", ""), without=a.get("without", ""), phase=float(a["phase"]) if "phase" in a else None)
        shown = kept((m.group(0), str(zoom), *depends(m.group(0))), lambda: (*relief.picture(m.group(2), zoom * scale, **seen), zoom), None)
        return '<g transform="translate(%g %g)">%s</g>' % (x, y, shown)

    def view(m):
        painter = importlib.import_module("painters." + PAINTERS[m.group(0).split()[0]][0])
        x, y, w, h = (float(ET.fromstring(m.group(0)).get(k, 0)) for k in "xywh")
        return kept((m.group(0), str(zoom), *depends(m.group(0))), lambda: (painter.paint(m.group(0), round(w * zoom), round(h * zoom)), 0, 0, zoom), (x, y, w, h))
    text = VIEWS.sub(view, text)
    return re.sub(r"<relief ([^>]*)>(.*?)</relief>", body, text, flags=re.S)
