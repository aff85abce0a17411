"""Draws a jointed figure in the colours of a nation, lit from the upper left whichever way it looks."""
import functools, json, os, re
import cairo, numpy
from painters import look, rig, tin
from painters.raster import drawn, straight

LIST = os.path.join(look.HERE, "content", "art", "figures.json")
FINE = 2                       # steps in which a piece moves over a pixel


def listed():
    """Every figure: name, body, nation."""
    with open(LIST, encoding="utf-8") as f:
        nations = json.load(f)
    return [("%s_%s" % (nation, kind), body, nation) for nation, kinds in nations.items() if nation != "//"
            for kind, (_, body) in kinds.items()]


@functools.lru_cache(None)
def nations():
    with open(os.path.join(rig.FOLDER, "nations.json"), encoding="utf-8") as f:
        return json.load(f)


def colours(body, nation, name=""):
    """What all figures of this kind share, then what the nation gives all its soldiers, each kind that this one
    stands on, and this figure."""
    data, (first, *more) = nations()[nation], rig.line(body)
    groups = [{"flag": nation}, rig.raw(first).get("colours", {}), data.get("all", {}), data.get(first, {})]
    for kind in more:
        groups += [rig.raw(kind).get("colours", {}), data.get(kind, {})]
    return {k: v for group in [*groups, data.get(name, {})] for k, v in group.items()}


def shapes(body, nation, name=""):
    """The shapes of a figure as SVG texts, in its colours. Later files replace colours and shapes of earlier ones."""
    values, out = colours(body, nation, name), {}
    files = ["figures/" + f for f in [*rig.load(body)["shapes"], "hats/" + values["head"]]]
    heads = [re.match(r"\s*<!--(.*?)-->", look.read(f), re.S).group(1) for f in files]
    values = {**dict(pair for head in heads for pair in re.findall(r"(\w+)=(\S+)", head)), **values}
    for file in files:
        groups = re.findall(r'^<g id="(\w+)"(?:/>|>(.*?)</g>)$(?=\s*(?:^<g id=|\Z))', look.read(file).partition("-->")[2].strip(), re.S | re.M)
        out.update(groups)
    used = {(place + [bone])[3] for bone, place in rig.load(body)["bones"].items()}
    return {k: re.sub(r"<part ([^>]*)/>", look.nested, look.fill(v, values)) for k, v in out.items() if v and k in used}


class Figure:
    def __init__(self, body, shapes, lit=None):
        self.rig, self.shapes, self.lit = rig.Rig(body), shapes, {} if lit is None else lit

    def pieces(self, stance, mirror):
        """The shapes in drawing order, those that are lit together in one list."""
        data, out = self.rig.data, []
        for bone in data["orders"][stance.pose.get("order", "stand")]:
            shape = (data["bones"][bone] + [bone])[3]
            place = stance.place(bone)
            if not self.shapes.get(shape) or abs(place[0]) + abs(place[1]) < .02:
                continue
            item = (self.shapes[shape], rig.mul(mirror, place))
            if bone in data["joined"] and out:
                out[-1][0].append(item)
            else:
                out.append(([item], "cut" if bone in data.get("cuts", ()) else bone not in data["unlit"]))
        return out

    def corners(self, stance):
        """Which shapes are drawn, and where two corners of each lie: what tells one stance from another."""
        items = [i for group, _ in self.pieces(stance, (1, 0, 0, 1, 0, 0)) for i in group]
        spots = [rig.mul(m, (1, 0, 0, 1, *corner))[4:] for text, m in items for corner in (tin.drawing(text)[1][:2], tin.drawing(text)[1][2:])]
        return tuple(text for text, _ in items), numpy.array(spots or [(0, 0)])

    def picture(self, stance, size, left=False):
        """The stance at so many pixels a unit: pixels (red, green, blue, alpha) and where they start, from the origin."""
        wanted, spots = [], []
        for items, kind in self.pieces(stance, (-1 if left else 1, 0, 0, 1, 0, 0)):
            fine = [round(items[0][1][i] * size * FINE) for i in (4, 5)]
            x, y = (v // FINE for v in fine)             # whole pixels: a piece that has only moved is drawn once
            dx, dy = ((v % FINE / FINE - items[0][1][i] * size) / size for i, v in zip((4, 5), fine))
            local = tuple((t, tuple(round(v, 3) for v in (*m[:4], m[4] + dx, m[5] + dy))) for t, m in items)
            wanted.append((local, kind is True))
            spots.append((x, y, kind))
        if not wanted:                                   # all of it is hidden
            return numpy.zeros((1, 1, 4), numpy.uint8), 0, 0
        made = tin.pieces(wanted, size, self.lit)
        boxes = [(x + l, y + t, x + l + w, y + t + h) for (x, y, _), (*_, (l, t, w, h)) in zip(spots, made)]
        left, top, right, bottom = (f(b[i] for b in boxes) for i, f in enumerate((min, min, max, max)))
        sheet = cairo.ImageSurface(cairo.FORMAT_ARGB32, right - left, bottom - top)
        pen = cairo.Context(sheet)
        for (l, t, r, b), (surface, row, _), (*_, kind) in zip(boxes, made, spots):
            pen.set_operator(cairo.OPERATOR_DEST_OUT if kind == "cut" else cairo.OPERATOR_OVER)
            pen.set_source_surface(surface, l - left, t - top - row)
            pen.rectangle(l - left, t - top, r - l, b - t)
            pen.fill()
        return trimmed(straight(drawn(sheet)), left, top)


def trimmed(pixels, x, y):
    rows, columns = (numpy.flatnonzero((pixels[..., 3] > 7).any(axis)) for axis in (1, 0))
    if not len(rows):
        return pixels[:1, :1], x, y
    return pixels[rows[0]:rows[-1] + 1, columns[0]:columns[-1] + 1], x + int(columns[0]), y + int(rows[0])
