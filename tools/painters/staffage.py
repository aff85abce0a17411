"""What stands in a painted landscape: trees, troops, houses, smoke, fire and grass.

Each function takes the view and an element of the scene, and yields things to be painted: how far away they are, their
pixels (premultiplied red, green, blue, alpha from 0 to 1) and the pixel where they start.
"""
import functools, itertools, math, random
import cairo, numpy
from PIL import Image
from painters import figure, look, relief
from painters.landscape import F, noise, numbers, pairs, rise
from painters.raster import floats, sample, sheared


def resized(pixels, w, h):
    """A picture (premultiplied, 0 to 1) at another size. Bytes would be too coarse for the colours of its faint edge."""
    size = max(1, round(w)), max(1, round(h))
    return numpy.stack([Image.fromarray(plane).resize(size, Image.BILINEAR) for plane in numpy.ascontiguousarray(numpy.moveaxis(pixels, -1, 0), F)], -1)


def coloured(view, pixels, z, x):
    """What was painted in plain light, in the light and the air of the scene."""
    pal = view.weather
    light = relief.rgb(pal["ambient"]) * .8 + relief.rgb(pal["key"]) * .8
    out = pixels.copy()
    out[..., :3] = view.hazed(out[..., :3] * light, z, x, out[..., 3:])
    return out


def shadow(view, pixels, z, x, foot):
    """What a standing thing throws on the ground before it, when the sun is behind it."""
    long = view.weather.get("shadow", .3)
    flat = resized(pixels[::-1, :, 3:].repeat(4, 2), pixels.shape[1], max(1, pixels.shape[0] * long))[..., 3]
    slope = ((x - view.sun[0]) / view.w * 1.1 + .12) / long * .8
    colour = numpy.append(relief.rgb(view.weather["figures"]["above"]) * .22, 1) * .5 * math.exp(-z / view.weather["clear"] * 3)
    out = sheared(flat, slope, colour, .6)
    return z + .02, out, x + min(0, flat.shape[1] - out.shape[1] if slope < 0 else 0), foot


# ---------------------------------------------------------------- trees
# where the middle of the leaves lies, how wide and high they reach, how many tufts they are, and how large
TREES = {"oak": (.42, .33, .3, 130, .085), "poplar": (.44, .07, .4, 90, .05), "birch": (.38, .2, .28, 80, .055), "olive": (.56, .34, .22, 80, .07),
         "bush": (.76, .4, .18, 60, .08), "fir": (.46, .22, .42, 110, .055), "palm": (0, 0, 0, 0, 0), "bare": (0, 0, 0, 0, 0), "bare_birch": (0, 0, 0, 0, 0)}


@functools.lru_cache(None)
def tree(kind, number, size=128):
    """How light a tree is (red) and where its leaves (green) or its wood (blue) are; its foot stands at the middle below."""
    rnd = random.Random(number * 31 + len(kind))
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, size, size)
    pen = cairo.Context(surface)
    pen.scale(size, size)
    y, wide, high, n, r = TREES[kind]
    lumps = [(rnd.uniform(-.6, .6), rnd.uniform(-.6, .6)) for _ in range(5)]
    wood(pen, kind, rnd)
    for i in range(n):
        a, d = rnd.uniform(0, 2 * math.pi), math.sqrt(rnd.random())
        px, py = d * math.cos(a), d * math.sin(a)
        if kind == "fir":                                   # narrow above
            py = 1.8 * i / n - 1
            px *= (py + 1.1) / 1.9
        elif kind == "oak":                                 # boughs, with air between them
            lx, ly = lumps[i % 5]
            px, py = lx + px * .52, ly + py * .46
        light = min(1, max(0, .46 - .32 * px - .36 * py + rnd.uniform(-.16, .16)))
        cx, cy, cr = .5 + px * wide, y + py * high, r * rnd.uniform(.6, 1.2) * (1 if kind != "fir" else .5 + .3 * (py + 1))
        blob = cairo.RadialGradient(cx - cr * .4, cy - cr * .4, 0, cx, cy, cr)
        blob.add_color_stop_rgba(0, min(1, light + .16), 1, 0, 1)
        blob.add_color_stop_rgba(.75, light * .85, 1, 0, .95)
        blob.add_color_stop_rgba(1, light * .6, 1, 0, 0)
        pen.set_source(blob)
        pen.arc(cx, cy, cr, 0, 7)
        pen.fill()
    return floats(surface)


def wood(pen, kind, rnd):
    pen.set_line_cap(cairo.LINE_CAP_ROUND)

    def branch(x, y, angle, length, wide, left):
        x2, y2 = x + math.sin(angle) * length, y - math.cos(angle) * length
        pen.set_source_rgba(.45 - .1 * math.sin(angle), 0, 1, 1)
        pen.set_line_width(wide)
        pen.move_to(x, y)
        pen.line_to(x2, y2)
        pen.stroke()
        for _ in range(3 if left else 0):
            branch(x2, y2, angle + rnd.uniform(-.75, .75), length * rnd.uniform(.62, .84), wide * .6, left - 1)
    if kind == "palm":
        branch(.5, 1, rnd.uniform(-.1, .1), .7, .035, 0)
        for i in range(15):
            a = -math.pi * i / 14
            pen.set_source_rgba(.5 - .35 * math.cos(a + 2.4), 1, 0, 1)
            pen.set_line_width(.034)
            pen.move_to(.5, .3)
            pen.curve_to(.5 + .16 * math.cos(a), .3 + .2 * math.sin(a), .5 + .3 * math.cos(a), .3 + .18 * math.sin(a), .5 + .36 * math.cos(a), .42 + .2 * math.sin(a))
            pen.stroke()
    else:
        bare = {"bare": .25, "bare_birch": .3}.get(kind)
        branch(.5, 1, rnd.uniform(-.08, .08), bare or .5, {"bush": .02, "birch": .025, "bare_birch": .026, "poplar": .03}.get(kind, .05), 5 if bare else 0)


@functools.lru_cache(4000)
def leafy(season, kind, number, w, flipped):
    """A tree in the season's colours at one size."""
    t = resized(tree(kind, number), w, w)
    if flipped:
        t = t[:, ::-1]
    a = numpy.maximum(t[..., 3:], 1e-4)
    light, leaf = t[..., :1] / a, numpy.clip(t[..., 1:2] / a, 0, 1)
    colours = relief.weather("seasons")[season]
    shade, shine = (relief.rgb(c) for c in colours.get(kind, colours["leaf"]))
    bark = relief.rgb("#d8d2c4" if "birch" in kind else "#5a4636")
    c = (shade + (shine - shade) * light) * leaf + bark * (.5 + light * .8) * (1 - leaf)
    if colours.get("snow"):
        c += (1 - c) * (rise(light, .45, .7) * .85)
    return numpy.concatenate((c, numpy.ones_like(a)), -1) * t[..., 3:]


def trees(view, e):
    rnd = random.Random(e.get("at") + e.get("kind", "oak"))
    (x, z), (rx, rz), high = numbers(e.get("at")), numbers(e.get("size", "0,0")), float(e.get("high", 12))
    season = next(k for k, v in relief.weather("seasons").items() if v is view.season)
    for i in range(int(e.get("n", 1))):
        a, d = rnd.uniform(0, 2 * math.pi), math.sqrt(rnd.random())
        tx, tz = x + rx * d * math.cos(a), z + rz * d * math.sin(a)
        if tz < 2:
            continue
        px, py, unit = view.spot(tx, tz)
        size = high * rnd.uniform(.7, 1.15) * unit
        if size < 2 or not -size < px < view.w + size:
            continue
        size = round(size) if size < 24 else round(size / 4) * 4
        one = leafy(season, e.get("kind", "oak"), i % 9, size, view.sun[0] > view.w * .5 + px * .3)
        if size > 12:
            yield shadow(view, one, tz, px - size / 2, py - 1)
        yield tz, coloured(view, one, tz, px), px - size / 2, py - size * .98


# ---------------------------------------------------------------- troops
SMALL = .35                    # pixels a unit below which figures are drawn larger and made smaller
lit = {}                       # what tin.pieces() keeps for the troops of one landscape


@functools.lru_cache(None)
def drawn(name):
    body, nation = next((b, n) for known, b, n in figure.listed() if known == name)
    return figure.Figure(body, figure.shapes(body, nation, name), lit)


@functools.lru_cache(None)
def stances(name, clip):
    return drawn(name).rig.frames(clip)


@functools.lru_cache(3000)
def man(name, clip, frame, size, left):
    """A figure at so many pixels a unit, premultiplied, and where it starts from its feet."""
    if size < SMALL:
        pixels, x, y = man(name, clip, frame, SMALL, left)
        k = size / SMALL
        return resized(pixels, pixels.shape[1] * k, pixels.shape[0] * k), x * k, y * k
    clip = stances(name, clip)
    pixels, x, y = drawn(name).picture(clip[frame % len(clip)], size, left)
    pixels = pixels.astype(F) / 255
    pixels[..., :3] *= pixels[..., 3:]
    return pixels, x, y


def rimmed(view, pixels, strength):
    """The edge towards the sun glows: one soft pixel, two on large figures."""
    a, side = pixels[..., 3], 1 if view.sun[0] < view.w / 2 else -1
    room = numpy.pad(a, ((0, 0), (2, 2)))
    near, far = (room[:, 2 - n * side:room.shape[1] - 2 - n * side] for n in (1, 2))
    glow = numpy.clip(a - (near if a.shape[0] < 80 else (near + far) / 2), 0, 1)[..., None] * strength
    pixels[..., :3] += (relief.rgb(view.weather["figures"]["rim"]) * a[..., None] - pixels[..., :3]) * glow
    return pixels


def places(e):
    """Of troops in ranks: n from one another by step, rows of them by back. Or of a column along a way: step apart, rows abreast.
    With them whether they look to the left."""
    rows, (bx, bz) = int(e.get("rows", 1)), numbers(e.get("back", "0,1.2"))
    if not e.get("along"):
        (x, z), (dx, dz), n = numbers(e.get("at")), numbers(e.get("step", ".9,0")), int(e.get("n", 1))
        for row, col in itertools.product(range(rows), range(n)):
            yield col, row, x + col * dx + row * bx, z + col * dz + row * bz, e.get("left") == "1"
        return
    way, gap, col = pairs(e.get("along")), float(e.get("step", 1.1)), 0
    left = gap * float(e.get("march", 0)) / 8
    for (x1, z1), (x2, z2) in zip(way, way[1:]):
        length = math.hypot(x2 - x1, z2 - z1)
        while left < length:
            x, z = (a + (b - a) * left / length for a, b in ((x1, x2), (z1, z2)))
            for row in range(rows):
                yield col, row, x + row * bx, z + row * bz, x2 < x1 if e.get("left") == "auto" else e.get("left") == "1"
            col, left = col + 1, left + gap
        left -= length


def men(view, e):
    """Troops: of what figure, in which frame of which clip; every: another figure for each so many; up: metres above the ground.
    march, from 0 to 7, is a column's moment between two steps; after eight each man stands where the one before him stood."""
    rnd = random.Random(e.get("at", e.get("along")) + e.get("of"))
    clip, start = e.get("clip", "standby"), e.get("march", e.get("frame", "any"))
    others = dict((int(n), name) for name, n in (o.split(":") for o in e.get("every", "").split()))
    loose = float(e.get("loose", 0 if e.get("march") else .1))
    for col, row, mx, mz, left in places(e):
        mx, mz = mx + rnd.uniform(-loose, loose), mz + rnd.uniform(-loose, loose)
        name = next((other for every, other in others.items() if (col + row * 5) % every == every // 2), e.get("of"))
        px, py, unit = view.spot(mx, mz, float(e.get("up", 0)))
        size = 1.78 * unit / 92 * float(e.get("high", 1))     # a soldier is 92 of his rig's units high
        if not -60 * size < px < view.w + 60 * size or size < .02:
            continue
        size = float("%.2g" % size) if size < .4 else round(size, 2)
        frame = rnd.randrange(30) if start == "any" else int(start) + (col % 2) * 4 * (clip == "move" and not e.get("march"))
        pixels, l, t = man(name, clip, frame, size, left)
        if size > .1:
            yield shadow(view, pixels, mz, px + l, py)
        pixels = coloured(view, pixels, mz, px)
        if size > .12:
            pixels = rimmed(view, pixels, view.weather.get("rim", .5))
        yield mz, pixels, px + l, py + t


# ---------------------------------------------------------------- drawings
@functools.lru_cache(200)
def body(name, values, size, light):
    """A part with a body, premultiplied, at so many pixels a unit, and where it starts."""
    drawn_at = max(size, .6)
    pixels, x, y = relief.picture(look.part(name, **dict(values)), drawn_at, light)
    k = size / drawn_at
    return (resized(numpy.clip(pixels, 0, 1), pixels.shape[1] * k, pixels.shape[0] * k) if k < 1 else pixels), x * k, y * k


def bodies(view, e):
    """A part that gets a body; 100 of its units are so many metres. It may stand at several places, its foot at its origin."""
    values = tuple((k, look.number(v)) for k, v in e.attrib.items() if k not in ("at", "high", "name"))
    for x, z in pairs(e.get("at")):
        px, py, unit = view.spot(x, z)
        pixels, l, t = body(e.get("name"), values, float("%.2g" % (float(e.get("high", 10)) * unit / 100)), view.weather["bodies"])
        pixels = pixels.copy()
        pixels[..., :3] = view.hazed(pixels[..., :3], z, px, pixels[..., 3:])
        yield z, pixels, px + l, py + t


# ---------------------------------------------------------------- smoke and fire
def billows(view, w, h, seed, shape, tone, strength):
    """A cloud in a box of pixels: shape(x, y) says how thick it is where, from -1 to 1 across and 0 to 1 up."""
    y, x = numpy.mgrid[0:h, 0:w].astype(F)
    u, v = x / w * 2 - 1, 1 - y / h
    rough = noise(40 + seed % 5, 1.55)
    k = .16 * w / max(w, h), .16 * h / max(w, h)
    n = sample(rough, u * k[0] + seed * .37, v * 2 * k[1] + seed * .61)
    thick = shape(u + .1 * sample(rough, v * .3 + seed, u * .2), v) * 1.5 + n * .34 - .45
    alpha = rise(thick, 0, .8) * strength
    side = -1 if view.sun[0] < view.w / 2 else 1
    lift = numpy.roll(thick, -side * max(1, w // 24), 1) * .6 + numpy.roll(thick, max(1, h // 24), 0) * .4
    light = numpy.clip(.5 + (thick - lift) * 1.7, 0, 1)[..., None]
    fig = view.weather["figures"]
    bright, dark = relief.rgb(tone) * (relief.rgb(fig["key"]) * .62 + .38), relief.rgb(tone) * (relief.rgb(fig["above"]) * .9 + .12)
    return numpy.concatenate((dark + (bright - dark) * light, numpy.ones_like(light)), -1) * alpha[..., None]


def smoke(view, e):
    """A column that leans with the wind, or a bank that lies along the ground (lying="1")."""
    (x, z), (wide, high) = numbers(e.get("at")), numbers(e.get("size", "12,40"))
    px, py, unit = view.spot(x, z)
    w, h, lean = round(wide * 3 * unit), round(high * unit), float(e.get("lean", .5))
    if w < 3 or h < 3:
        return

    def column(u, v):
        thin = .12 + .5 * v
        return (1 - (u + .45 * lean - lean * v ** 1.5) ** 2 / thin ** 2) * rise(1 - v, 0, .35) * rise(v, -.05, .06)

    def bank(u, v):
        return (1 - u * u * 1.1 - (v * 1.5 - .3) ** 2 * 1.3)
    cloud = billows(view, w, h, int(e.get("seed", 1)), bank if e.get("lying") else column, e.get("tone", "#d9d2c8"), float(e.get("strength", .85)))
    cloud[..., :3] = view.hazed(cloud[..., :3], z, px, cloud[..., 3:])
    yield z, cloud, px - w / 2, py - h * (.8 if e.get("lying") else .99)


def fire(view, e):
    """Flames, and their light on what is near; at several places."""
    wide, high = numbers(e.get("size", "6,8"))
    for i, (x, z) in enumerate(pairs(e.get("at"))):
        px, py, unit = view.spot(x, z)
        w, h, seed = max(3, round(wide * unit)), max(3, round(high * unit)), int(e.get("seed", 1)) + i
        y, u = numpy.mgrid[0:h, 0:w].astype(F)
        u, v = u / w * 2 - 1, 1 - y / h
        n = sample(noise(45, 1.4), u * .12 + seed * .3, v * .1 + seed * .7)
        tongue = .5 + .3 * numpy.sin(u * 7 + seed * 1.7) + .2 * numpy.sin(u * 15 + seed)      # each reaches up by itself
        heat = (1 - u * u) * (1.2 - v / (.45 + .5 * tongue)) + n * .2 * (v + .3) - .12 - 9 * numpy.clip(.16 * u * u + .01 - v, 0, 1)
        c = numpy.stack([rise(heat, 0, .2), rise(heat, .12, .6) * .86, rise(heat, .42, .95) * .6, rise(heat, 0, .3) * (1 - v) ** .3], -1)
        c[..., :3] *= c[..., 3:]
        g = round(max(w, h) * 2.2)
        gy, gx = numpy.mgrid[-g:g:8, -g:g:8].astype(F) / g
        glow = numpy.clip(1 - numpy.hypot(gx, gy), 0, 1)[..., None] ** 2 * numpy.array([1, .5, .18, 0], F) * .55
        yield z + 1, resized(glow, 2 * g, 2 * g), px - g, py - h * .4 - g
        yield z, c, px - w / 2, py - h * .97


# ---------------------------------------------------------------- grass
def grass(view, e):
    """Blades in front of the viewer, from near to far, as one sheet."""
    rnd, near, far = random.Random(int(e.get("seed", 5))), float(e.get("near", 3)), float(e.get("far", 14))
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, view.w, view.h)
    pen = cairo.Context(surface)
    pen.set_line_cap(cairo.LINE_CAP_ROUND)
    tones = [relief.rgb(c) for c in view.season["grass"]]
    fig = view.weather["figures"]
    light, dark = relief.rgb(fig["key"]) * .8 + relief.rgb(fig["above"]) * .4, relief.rgb(fig["above"]) * .7
    spots = sorted(((rnd.uniform(near ** -1, far ** -1) ** -1, rnd.random()) for _ in range(int(e.get("n", 3000)))), reverse=True)
    far, share = numpy.array(spots).T
    for px, py, unit in zip(*(v.tolist() for v in view.spot((share - .5) * view.w / view.lens * far * 1.1, far))):
        high = unit * float(e.get("high", .35)) * rnd.uniform(.4, 1)
        lean = rnd.gauss(.25, .3) * high
        c = tones[rnd.randrange(len(tones))] * (dark + (light - dark) * rnd.random())
        if rnd.random() < .3:                               # the sun shines through some
            c = c * .35 + relief.rgb(fig["rim"]) * .6
        pen.set_source_rgba(*(float(v) for v in c), .95)
        pen.set_line_width(max(.8, unit * .012))
        pen.move_to(px, py + 2)
        pen.curve_to(px, py - high * .5, px + lean * .4, py - high * .8, px + lean, py - high)
        pen.stroke()
    surface.flush()
    yield near, numpy.ndarray((view.h, view.w, 4), numpy.uint8, surface.get_data())[..., [2, 1, 0, 3]].astype(F) / 255, 0, 0


KINDS = {"trees": trees, "men": men, "body": bodies, "smoke": smoke, "fire": fire, "grass": grass}
