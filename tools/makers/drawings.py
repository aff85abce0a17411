"""Pictures put together from the vector parts by the lists in content/art/drawings/.

A list is XML. A <drawing> holds SVG text with {values}; each <form> in it is one picture:

    <drawing size="120,40" border="12" tone="#27406f">
      <form name="UI/theme/button"/>
      <form name="UI/theme/button_main" tone="#8a2233"/>
      <draw><part name="widgets/button" x="3" y="3" w="{w-6}" h="{h-6}" tone="{tone}"/></draw>
    </drawing>

Attributes of the drawing are values for all its forms, attributes of a form go before them. These have a meaning of their own:
name    the resource path; several names, parted by blanks, get the same picture
size    width and height in units of the 960 x 540 screen; the drawing sees them as w and h
border  what keeps its size when the picture is stretched: left, top, right, bottom, or one number for all
scale   makes the finished drawing larger or smaller, with its size
frames  a sheet of ordered pictures of the same size, from left to right: their number
colours 256 (the default) are enough for most; 0 keeps all of them, for slow gradients
table   "shop title name" makes one picture for each title in the table shop, named by it (at the ~ of the form's name), with the name
        from the table's texts
each    "widgets/icon-" makes one picture for each vector part whose path begins so; the rest of it is {each} and stands for the ~ of
        the form's name
trim    1 cuts off what is empty at the left and right
under   a part that lies under the drawing and gets the form's values; it is rendered once for all forms that share it
pixels  1 for a soft picture that need not have 2 pixels for each unit
photo   1 for a painting that covers its whole area: all colours in a small file

A name with * in it is that of a picture with words: it is made for each language, with the language's folder for * and the words as {text}.
They stand in content/texts/LANGUAGE/pictures.txt, or else in a table.

Besides <part> a drawing may hold <relief>, <landscape> and <chart>; see tools/painters/painting.py.

<same name="…" as="UI/theme/button"/> gives a picture of any list further names.
"""
import html, re, shutil
import xml.etree.ElementTree as ET
from makers import tables
from painters import look, painting, palette
from package import CONTENT, Job

LISTS = CONTENT / "art" / "drawings"
ZOOM = 2
MARGIN = 16
LANGUAGES = tables.LANGUAGES


def numbers(text):
    return [float(v) for v in text.split(",")]


def compose(form, draw):
    """The drawing's SVG text for one form, that of what lies under it, and its size."""
    w, h = numbers(form["size"])
    values = {**{k: look.number(v) for k, v in form.items()}, "w": w, "h": h}
    text = look.own_ids(look.fill(draw, values))
    text = painting.expand(re.sub(r"<part ([^>]*)/>", look.nested, text))
    under = look.part(form["under"], **{k: values[k] for k in ("w", "h", "scene") if k in values}) if "under" in form else ""
    scale = float(form.get("scale", 1))
    return ('<g transform="scale(%g)">%s</g>' % (scale, text) if scale != 1 else text), under, w * scale, h * scale


def sidecar(form, w, h):
    """What stands beside the picture: its border or its frames."""
    scale = float(form.get("scale", 1))
    if "border" in form:
        b = [v * scale for v in numbers(form["border"])]
        return '<picture border="%s"/>\n' % ",".join("%g" % v for v in (b * 4 if len(b) == 1 else b))
    if "frames" in form:
        n = int(form["frames"])
        return "<picture>%s</picture>\n" % "".join('<frame rect="%g,0,%g,%g"/>' % (i * w / n, w / n, h) for i in range(n))
    return ""


def render(text, under, w, h, trim, zoom):
    """The finished picture. Filters see nothing beyond the edge, so there is a margin that is cut off again."""
    box = (-MARGIN, -MARGIN, w + 2 * MARGIN, h + 2 * MARGIN)
    text = painting.resolve(text, zoom)
    if under:
        text = look.image(look.render(under, *box[2:], zoom, box, "under"), *box) + text
    picture = look.drawn(text, *box[2:], zoom, box)
    edge = [round(v * zoom) for v in (MARGIN, MARGIN, w + MARGIN, h + MARGIN)]
    if trim:
        edge[0::2] = picture.getbbox()[0::2]
    return picture.crop(edge)


def make(out, text, under, w, h, beside, colours, trim, zoom, materials):
    picture = render(text, under, w, h, trim, zoom)
    names = [p for p in out if p.suffix in (".png", ".jpg")]
    if names[0].suffix == ".jpg":
        picture.convert("RGB").save(names[0], quality=82, optimize=True)
    elif colours:
        palette.save({names[0]: picture}, colours)
    else:
        picture.save(names[0])
    for p in names[1:]:
        shutil.copyfile(names[0], p)
    for p in out:
        if p.suffix == ".xml":
            p.write_text(beside)


def written(language):
    """The words on pictures of one language, by picture."""
    return {key: text for key, (_, text) in tables.messages(tables.TEXTS / language / "pictures.txt").items()}


def words(form, said):
    """The form itself, or one for each language when it has words."""
    if "*" not in form["name"]:
        return [form]
    if "table" not in form:
        picture = form["name"].split()[0].partition("*/")[2]
        if silent := [l for l in LANGUAGES if picture not in said[l]]:
            raise SystemExit(f"texts/{silent[0]}/pictures.txt: {picture} is missing")
        rows = [(form["name"], {l: said[l][picture] for l in LANGUAGES})]
    else:
        table, picture, text = form["table"].split()
        named = {e.get("id"): e.get(picture) for e in ET.parse(CONTENT / "tables" / (table + ".xml")).getroot()}
        texts = {l: {e.get("id"): e.get(text) for e in ET.parse(tables.TEXTS / l / (table + ".xml")).getroot()} for l in LANGUAGES}
        first = {name: i for i, name in reversed(named.items()) if name}
        rows = [(form["name"].replace("~", name), {l: t[i] for l, t in texts.items()}) for name, i in sorted(first.items())]
    return [{**form, "name": name.replace("*", l), "text": html.escape(text)} for name, texts in rows for l, text in texts.items()]


def each(form):
    """The form itself, or one for each vector part that it asks for."""
    if "each" not in form:
        return [form]
    parts = CONTENT / "art" / "parts"
    rests = sorted(str(p.relative_to(parts))[len(form["each"]):-4] for p in parts.glob(form["each"] + "*.svg"))
    return [{**form, "each": rest, "name": form["name"].replace("~", rest)} for rest in rests]


def forms():
    """Every (form, draw) of all lists: the form's values over the drawing's, and the SVG text."""
    roots = [ET.parse(path).getroot() for path in sorted(LISTS.glob("*.xml"))]
    same, said = {}, {l: written(l) for l in LANGUAGES}
    for s in (s for root in roots for s in root.iter("same")):
        same.setdefault(s.get("as"), []).append(s.get("name"))
    for drawing in (d for root in roots for d in root.iter("drawing")):
        draw = "".join(ET.tostring(e, "unicode") for e in drawing.find("draw"))
        for one in drawing.iter("form"):
            for form in (f for e in each({**drawing.attrib, **one.attrib}) for f in words(e, said)):
                more = [m for name in form["name"].split() for m in same.pop(name, [])]
                yield {**form, "name": " ".join([form["name"], *more])}, draw
    if same:
        raise SystemExit("no list draws " + ", ".join(same))


def seconds(text, under, w, h, begun):
    """How long a picture takes. What several pictures share is in the cache when the later ones come to it, as they begin later, too."""
    shared = {under, *painting.VIEWS.findall(text)} - {""}
    new = len(shared - begun)
    begun |= shared
    return w * h * (new / 110000 + 1 / 700000)


def job(form, draw, begun):
    text, under, w, h = compose(form, draw)
    beside, zoom = sidecar(form, w, h), int(form.get("pixels", ZOOM))
    ending = "@2x" * (zoom == 2) + (".jpg" if "photo" in form else ".png")
    out = [name + end for name in form["name"].split() for end in (ending, ".picture.xml")[:1 + bool(beside)]]
    materials = look.materials(*sorted(set(re.findall(r"url\(#tex-(\w+)\)", text + under))))
    return Job(out, make, (text, under, w, h, beside, int(form.get("colours", 256)), "trim" in form, zoom, materials + painting.depends(text)),
               code=painting.code(text), weight=seconds(text, under, w, h, begun))


def jobs():
    begun = set()
    return [job(*f, begun) for f in forms()]
