"""The shop's packs, each a painting of what it holds: generals or soldiers before the landscape of a story, or else a still life.

The table shop says what a pack holds, content/art/packs.xml where it is seen. There are two of each: UI/common/shop_gift/pack_NAME for its card
and UI/LANGUAGE/shop_gift/gift_NAME, larger, for its dialog. A round piece of the first is on the button that leads to some of them. The guests of
honour of the fairs come from here as well."""
import bisect, re, shutil
import xml.etree.ElementTree as ET
import numpy
from PIL import Image, ImageDraw, ImageFilter
from painters import bust, figure, look, painting, palette, rig
from makers import drawings, generals
from package import CONTENT, Job

CARD, OFFER, BUTTON = (192, 238), (360, 372), 52   # units; two pixels each
BUST, ABOVE = 540, 4                              # pixels of a general on the larger picture; centimetres above it, for plumes
GENERAL, TROOP = "2", "3"                         # types of rewards
HEAPS = ("0", "gold", (0, 2500, 4500, 7500, 9500)), ("1", "medal", (0, 80, 120, 250, 800))      # from how many on a heap is larger
TABLES = CONTENT / "tables"


# ---------------------------------------------------------------- what is in a pack
def rows(table, key="id"):
    return {e.get(key): e for e in ET.parse(TABLES / (table + ".xml")).getroot()}


def stories():
    """The text of each story's landscape."""
    lists = ET.parse(drawings.LISTS / "story.xml").getroot().iter("drawing")
    return {f.get("name").rpartition("/")[2]: ({**d.attrib, **f.attrib}, "".join(ET.tostring(e, "unicode") for e in d.find("draw")))
            for d in lists for f in d.iter("form")}


def held(item, kind, what="rewardIds"):
    return [i for t, i in zip(item.get("rewardTypes").split(","), item.get(what).split(",")) if t == kind]


def heaps(item):
    """Of coins and of medals: how large each of them is."""
    return [(sign, bisect.bisect(steps, int(n))) for kind, sign, steps in HEAPS for n in held(item, kind, "rewardNums")]


def jobs():
    people, looks = {e.get("name"): e for e in ET.parse(generals.LIST).getroot().iter("person")}, {e.get("name"): e for e in ET.parse(generals.LIST).getroot().iter("look")}
    known, right, landscapes = {"Figures/" + n: (b, figure.shapes(b, nation, n)) for n, b, nation in figure.listed()}, generals.facing(), stories()
    table, pieces, places = rows("general", "ID"), rows("pieces"), ET.parse(CONTENT / "art" / "packs.xml").getroot()
    own, nations = ({e.get(k): e.attrib for e in places.iter(tag)} for tag, k in (("pack", "name"), ("nation", "country")))
    out, done = [], set()
    gifts = [{"icon": "pack_" + p["name"], "gitfIcon": "gift_" + p["name"], "rewardTypes": GENERAL, "rewardIds": p["general"]} for p in own.values() if "general" in p]
    for item in [*rows("shop").values(), *gifts]:
        name = item.get("icon")[len("pack_"):] if item.get("icon").startswith("pack_") else None
        if not name or name in done:
            continue
        done.add(name)
        sitters = [table[i].get("icon").rpartition("/")[2] for i in held(item, GENERAL)]
        troops = [pieces[i] for i in held(item, TROOP)]
        nation = next((table[i].get("country") for i in held(item, GENERAL)), next((p.get("countryId") for p in troops), "0"))
        place = {**nations.get(nation, nations["0"]), **own.get(name, {})}
        text, _, w, h = drawings.compose(*landscapes[place["before"]])
        inside = [("bust", generals.sitting(people[s], looks, s in right), s in right) for s in sitters] + [("men", *known[p.get("Spine")]) for p in troops] \
            or [("still", still(place.get("shows", "pack coins=0 medals=0"), heaps(item)))]
        offers = [item.get("gitfIcon"), *place.get("also", "").split()]
        files = ["UI/common/shop_gift/pack_%s@2x.jpg" % name, *("UI/%s/shop_gift/%s@2x.jpg" % (language, o) for o in offers for language in drawings.LANGUAGES)]
        files += ["UI/common/battle/%s@2x.png" % place["button"]] if "button" in place else []
        bodies = [f for p in troops for f in rig.files(known[p.get("Spine")][0])]
        out.append(Job(files, make, (text, w, h, float(place["at"]), inside, painting.depends(text)), bodies,
                       [drawings.__file__, generals.__file__, *painting.code(text)], 2.5))
    for festival, name in (("ChristmasExchange", "guest"), ("easterExchange", "guest_spring")):
        host = table[rows(festival)["0"].get("itemId")].get("icon").rpartition("/")[2]
        out.append(Job(["UI/fair/%s@2x.png" % name], guest, (generals.sitting(people[host], looks, host in right), host in right, look.materials()),
                       code=[generals.__file__], weight=1.5))
    return out


# ---------------------------------------------------------------- painting
def pasted(picture, one, x, foot, shade=0):
    """Lays pixels (straight, 0 to 255) with their middle at x and their lowest row at foot; shade: how wide their shadow is."""
    if shade:
        w, h = round(one.width * shade), round(one.width * shade * .13)
        y, u = numpy.mgrid[-1:1:h * 1j, -1:1:w * 1j]
        dark = numpy.clip(1 - numpy.hypot(u, y), 0, 1) ** .8 * 150
        picture.paste("#1a0f14", (round(x - w * .46), round(foot - h * .6)), Image.fromarray(dark.astype(numpy.uint8)))
    picture.paste(one, (round(x - one.width / 2), round(foot - one.height)), one)


def straight(pixels):
    """An image of premultiplied pixels from 0 to 1."""
    a = numpy.maximum(pixels[..., 3:], 1e-4)
    return Image.fromarray((numpy.clip(numpy.concatenate((pixels[..., :3] / a, pixels[..., 3:]), -1), 0, 1) * 255 + .5).astype(numpy.uint8))


def general(sitter, right):
    zoom, left, top = generals.framed(sitter, right)
    zoom *= BUST / generals.SIZE
    return straight(bust.portrait(*sitter, round(BUST + ABOVE * zoom), zoom, left - ABOVE / 2, top + ABOVE))


def guest(paths, sitter, right, _):
    """Of a fair, by himself."""
    palette.save({paths[0]: numpy.asarray(general(sitter, right))}, dither=0)


def soldier(body, shapes, high):
    """One of a troop, so many pixels high at most, or 4/3 as wide."""
    drawn = figure.Figure(body, shapes)
    stance = drawn.rig.frames("standby")[0]
    small = drawn.picture(stance, 1)[0].shape
    return Image.fromarray(drawn.picture(stance, min(high / small[0], high * 1.16 / small[1]))[0])


def still(thing, heaps):
    """The text of a thing, and of what comes with it: coins at its left, medals at its right."""
    name, *values = thing.split()
    text = '<part name="items/%s" y="-4" scale="1.2" %s/>' % (name, " ".join('%s="%s"' % tuple(v.split("=")) for v in values))
    for what, n in heaps:
        text += '<part name="items/heap" x="%g" y="%g" scale="%g" what="%s" n="%d"/>' % ({"gold": (-38, 14, .9), "medal": (38, 15, .84)}[what] + (what, n))
    return re.sub(r"<part ([^>]*)/>", look.nested, text)


def cut(text, w):
    picture = look.drawn(text, 136, 100, w / 128, (-68, -66, 136, 100))
    return picture.crop(picture.getbbox())


def scenery(story, at, w, h):
    """The part of a story's landscape that lies behind a pack's people: calm, and darker towards the edges."""
    high = round(story.height * .9)
    wide = round(high * w / h)
    left = round(min(max(at * story.width - wide / 2, 0), story.width - wide))
    part = story.crop((left, 0, left + wide, high)).resize((w, h), Image.LANCZOS).filter(ImageFilter.GaussianBlur(w / 240))
    y, x = numpy.mgrid[-1:1:h * 1j, -1:1:w * 1j]
    light = numpy.clip(1.06 - .34 * (x * x + (y + .15) ** 2) ** .8, .5, 1.06)[..., None]
    return Image.fromarray(numpy.clip(numpy.asarray(part, numpy.float32) * light, 0, 255).astype(numpy.uint8))


def darkened(picture):
    """Towards the lower edge, so that busts don't end suddenly."""
    h = picture.height
    shade = numpy.clip((numpy.arange(h) / h - .74) / .26, 0, 1) ** 1.4 * 190
    picture.paste("#1a0f14", (0, 0), Image.fromarray(numpy.repeat(shade[:, None], picture.width, 1).astype(numpy.uint8)))
    return picture


def composed(story, at, inside, size):
    w, h = (2 * v for v in size)
    picture = scenery(story, at, w, h)
    kind, n = inside[0][0], len(inside)
    if kind == "bust":
        for i, (_, one) in enumerate(inside):
            wide = round(min(w * (1.06 if n == 1 else .8), h * .94))
            pasted(picture, one.resize((wide, wide), Image.LANCZOS), w * (.5 if n == 1 else .3 + .4 * i), h)
        return darkened(picture)
    one = inside[0][1]
    if kind == "still":
        k = min(w * .94 / one.width, h * .6 / one.height)
        pasted(picture, one.resize((round(one.width * k), round(one.height * k)), Image.LANCZOS), w / 2, h * .9, 1)
        return picture
    k = min(h * .66 / one.height, w * .78 / one.width)
    for x, foot, small in ((.27, .8, .66), (.74, .78, .62), (.5, .94, 1)):        # two stand behind the first
        pasted(picture, one.resize((round(one.width * k * small), round(one.height * k * small)), Image.LANCZOS), w * x, h * foot, .9)
    return picture


def button(card, bust):
    """The head of who is in it, or the soldiers, in a ring of brass."""
    part, side = (.46, .54, .78) if bust else (.5, .6, .86), 2 * BUTTON
    half = part[2] * card.width / 2
    x, y = part[0] * card.width, max(half, part[1] * card.height)
    face = card.crop(tuple(round(v) for v in (x - half, y - half, x + half, y + half))).resize((side, side), Image.LANCZOS)
    disc = Image.new("L", (4 * side, 4 * side))
    ImageDraw.Draw(disc).ellipse((12, 12, 4 * side - 13, 4 * side - 13), 255)
    face.putalpha(disc.resize((side, side), Image.LANCZOS))
    r = BUTTON / 2
    ring = look.drawn('<circle cx="%g" cy="%g" r="%g" fill="none" stroke="url(#brass)" stroke-width="3"/><circle cx="%g" cy="%g" r="%g" fill="none" '
                      'stroke="#3a2014" stroke-opacity=".8" stroke-width=".9"/>' % (r, r, r - 2, r, r, r - 3.9), BUTTON, BUTTON, 2)
    return Image.alpha_composite(face, ring.convert("RGBA"))


def make(paths, text, w, h, at, inside, _):
    story = drawings.render(text, "", w, h, False, 2).convert("RGB")
    shown = [("bust", general(*rest)) if kind == "bust" else ("men", soldier(*rest, 560)) if kind == "men" else ("still", cut(*rest, 680)) for kind, *rest in inside]
    for path, size in zip(paths, (CARD, OFFER)):
        composed(story, at, shown, size).save(path, quality=84, optimize=True)
    for path in paths[2:]:
        if path.suffix == ".png":
            palette.save({path: numpy.asarray(button(Image.open(paths[0]).convert("RGB"), inside[0][0] == "bust"))})
        else:
            shutil.copyfile(paths[1], path)
