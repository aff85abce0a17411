"""The animated pieces of the board: one sheet for those that look to the right, one for the left, and how they move.
Also the still portraits of the units, in lists, large (_lh) and their heads alone (_head)."""
import xml.etree.ElementTree as ET
import numpy
from painters import figure, palette, rig
from package import CONTENT, Job

UNITS = CONTENT / "tables" / "pieces.xml"
PIXELS = 2                     # for each unit of the 960 x 540 screen


def jobs():
    known = {"Figures/" + name: (body, figure.shapes(body, nation, name)) for name, body, nation in figure.listed()}
    out = [Job([icon + end + "@2x.png" for end in PORTRAITS], portraits, known[look], rig.files(known[look][0]), weight=.1)
           for icon, look in pictured() if look in known]
    for path, (body, shapes) in known.items():
        views = [path + "@2x.png"] + [path + "_left@2x.png"] * (not rig.load(body).get("fixed"))
        out.append(Job([path + ".figure.xml", *views], make, (path, body, shapes), rig.files(body), weight=.7))
    return out


def pictured():
    """Portrait and figure of everything that moves."""
    return [(i.get("Icon"), i.get("Spine")) for i in ET.parse(UNITS).getroot() if i.get("Spine")]


# ---------------------------------------------------------------- portraits
PORTRAITS = {"": (84, 72), "_lh": (220, 170), "_head": (44, 44)}


def portraits(paths, body, shapes):
    drawn = figure.Figure(body, shapes)
    stance = drawn.rig.frames("standby")[0]
    for path, (kind, (w, h)) in zip(paths, PORTRAITS.items()):
        place = fitted(drawn, stance, w, h) if kind != "_head" or "head" not in drawn.rig.data["marks"] else bust(stance, w, h)
        palette.save({path: framed(drawn, stance, *place, w * PIXELS, h * PIXELS)}, dither=0)


def fitted(drawn, stance, w, h):
    """Pixels a unit, and where the origin lies, for the whole figure."""
    pixels, x, y = drawn.picture(stance, 1)
    size = PIXELS * min((w - 4) / pixels.shape[1], (h - 4) / pixels.shape[0])
    return size, w * PIXELS / 2 - size * (x + pixels.shape[1] / 2), (h - 2) * PIXELS - size * (y + pixels.shape[0])


def bust(stance, w, h):
    x, y = stance.place("head")[4:]
    size = PIXELS * h / 62
    return size, w * PIXELS / 2 - size * (x + 1), h * PIXELS * .66 - size * y


def framed(drawn, stance, size, x, y, w, h):
    pixels, l, t = drawn.picture(stance, size)
    out = numpy.zeros((h, w, 4), numpy.uint8)
    l, t = l + round(x), t + round(y)
    part = pixels[max(0, -t):h - t, max(0, -l):w - l]
    out[max(0, t):max(0, t) + part.shape[0], max(0, l):max(0, l) + part.shape[1]] = part
    return out


# ---------------------------------------------------------------- frames
def shared_box(right, left):
    """Crops or widens both views of a frame to one box, so that one list of frames serves both sheets."""
    (p, x, y), (q, qx, qy) = right, left
    qx = -(qx + q.shape[1])                                     # where the left view would lie if it looked right
    l, t = min(x, qx), min(y, qy)
    r, b = (max(u, v) for u, v in ((x + p.shape[1], qx + q.shape[1]), (y + p.shape[0], qy + q.shape[0])))
    out = []
    for pixels, start in ((p, x - l), (q, r - qx - q.shape[1])):
        box = numpy.zeros((b - t, r - l, 4), numpy.uint8)
        top = (y if pixels is p else qy) - t
        box[top:top + pixels.shape[0], start:start + pixels.shape[1]] = pixels
        out.append(box)
    return out, l, t


def faded(pixels, t):
    out = pixels.copy()
    out[..., 3] = out[..., 3] * t
    return out


class Frames:
    """The frames of a figure. Stances that nobody could tell apart share one."""

    ALIKE = 1.6                # pixels that no corner of a shape is further away

    def __init__(self, drawn, size):
        self.drawn, self.size, self.kept, self.known = drawn, size, [], {}
        self.both = not drawn.rig.data.get("fixed")

    def add(self, stance, strength=1.0):
        shapes, corners = self.drawn.corners(stance)
        group = self.known.setdefault((shapes, strength), [])
        for number, others in group:
            if abs(others - corners).max() * self.size < self.ALIKE:
                return number
        group.append((len(self.kept), corners))
        view, x, y = self.drawn.picture(stance, self.size)
        views = [view]
        if self.both:
            views, x, y = shared_box((view, x, y), self.drawn.picture(stance, self.size, True))
        self.kept.append(([faded(v, strength) for v in views], x, y))
        return len(self.kept) - 1


def packed(sizes):
    """Places boxes in rows, the tallest first; returns their corners and the size of the sheet."""
    width = max(max(w for w, _ in sizes) + 1, int((sum(w * h for w, h in sizes) * 1.1) ** .5))
    spots, x, y, row = [None] * len(sizes), 0, 0, 0
    for i in sorted(range(len(sizes)), key=lambda i: (-sizes[i][1], -sizes[i][0])):
        w, h = sizes[i]
        if x + w > width:
            x, y, row = 0, y + row, 0
        spots[i] = (x, y)
        x, row = x + w + 2, max(row, h + 2)
    return spots, width, y + row


def laid(frames):
    """Frames (their views, and where they start) laid out on one sheet a view, and the text that tells where."""
    sizes = [views[0].shape[1::-1] for views, *_ in frames]
    spots, width, height = packed(sizes)
    sheets, places = [numpy.zeros((height, width, 4), numpy.uint8) for _ in frames[0][0]], ""
    for (x, y), (w, h), (views, l, t) in zip(spots, sizes, frames):
        for sheet, view in zip(sheets, views):
            sheet[y:y + h, x:x + w] = view
        places += '  <frame rect="%g,%g,%g,%g" at="%g,%g"/>\n' % tuple(v / PIXELS for v in (x, y, w, h, l, t))
    return sheets, places


# ---------------------------------------------------------------- figure
def make(paths, path, body, shapes):
    drawn = figure.Figure(body, shapes)
    data = drawn.rig.data
    frames = Frames(drawn, data["scale"] * PIXELS)
    text = "".join(clip(drawn, frames, name) for name in data["clips"])
    sheets, places = laid(frames.kept)
    palette.save(dict(zip(paths[1:], sheets)), 160, 0)
    left = ' left="%s_left"' % path if len(sheets) > 1 else ""
    paths[0].write_text('<figure picture="%s"%s>\n%s%s</figure>\n' % (path, left, places, text))


def clip(drawn, frames, name):
    """One animation as text; its frames join the others."""
    data = drawn.rig.data["clips"][name]
    stances = drawn.rig.frames(name)
    fade = data.get("fade", 0)
    numbers = [frames.add(s) for s in stances]
    numbers += [frames.add(stances[-1], 1 - (i + 1) / (fade + 1)) for i in range(fade)]
    stances += stances[-1:] * fade
    size = drawn.rig.data["scale"]
    text = '  <animation name="%s" fps="%g" frames="%s">\n' % (name, data["fps"], " ".join(map(str, numbers)))
    for event, frame, words in data.get("events", ()):
        text += '    <event name="%s" at="%.3g" text="%s"/>\n' % (event, frame / data["fps"], words)
    for bone in drawn.rig.data["marks"]:
        places = " ".join("%.3g,%.3g" % tuple(v * size for v in s.place(bone)[4:]) for s in stances)
        text += '    <bone name="%s" at="%s"/>\n' % (bone, places)
    return text + "  </animation>\n"
