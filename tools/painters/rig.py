"""Jointed figures: bones, poses and the movements between them.

A rig is parts/figures/NAME.json. It may stand on another one ("like") and then names only what differs.

    shapes   SVG files below figures/ whose groups are the shapes; later ones replace shapes of earlier ones
    bones    bone: [parent, x, y, shape]; the shape is named like the bone when it is left out, "" for none
    reach    bone at the end of a two-bone limb: the side to which its joint bends (1 or -1)
    joined   bones lit as one piece with the bone drawn before them, so that no joint shows
    unlit    bones drawn flat
    cuts     bones that take away what lies under them
    loose    bones that swing behind the movement: [how fast they return, how soon they rest]
    orders   what is drawn first; a pose names the order it needs
    poses    bone: angle, or [angle, x, y, size], from its place at the parent (size 0 hides it);
             or [space, x, y, angle]: held at a place of another bone. A limb's end held so bends the limb.
             "like" names the pose or poses it changes, "add" what is added to its places: in the same order
    ropes    bone: [from, to, length]: its shape, drawn to the right, is stretched between two bones
    clips    fps, keys [[frame, pose, how it is reached], …], events [[name, frame, text], …], loop,
             fade (frames in which it vanishes at the end), stiff (loose bones don't swing);
             or a gait: frames, pose and the paths along which bones run, {bone: [path, start]}
    paths    places, one a frame, that are added to the pose's; with "in", places in that space

Angles are degrees, clockwise; y grows downwards; the figure looks to the right.
"""
import functools, json, math, os
from painters import look

FOLDER = os.path.join(look.PARTS, "figures")
EASE = {"smooth": lambda t: t * t * (3 - 2 * t), "even": lambda t: t, "out": lambda t: 1 - (1 - t) ** 2.2, "in": lambda t: t ** 2.2}


@functools.lru_cache(None)
def raw(name):
    with open(os.path.join(FOLDER, name + ".json"), encoding="utf-8") as f:
        return json.load(f)


@functools.lru_cache(None)
def load(name):
    """The whole rig. Entries of its groups replace those of the rig that it stands on; shapes are added to them."""
    own = raw(name)
    if "like" not in own:
        return own
    out = dict(load(own["like"]))
    for key, value in own.items():
        out[key] = {**out.get(key, {}), **value} if isinstance(value, dict) else out.get(key, []) + value if key == "shapes" else value
    return out


def line(name):
    """The rigs that one stands on, and itself last."""
    return (line(raw(name)["like"]) if "like" in raw(name) else []) + [name]


def files(name):
    return [os.path.join(FOLDER, part + ".json") for part in line(name)]


# ---------------------------------------------------------------- places
def at(x, y, turn=0, size=1):
    size = size or 1e-4                                     # hidden, but still a place
    c, s = math.cos(math.radians(turn)) * size, math.sin(math.radians(turn)) * size
    return (c, s, -s, c, x, y)


def mul(m, n):
    """First n, then m. A place is a matrix: (a, b, c, d, x, y)."""
    return (m[0] * n[0] + m[2] * n[1], m[1] * n[0] + m[3] * n[1], m[0] * n[2] + m[2] * n[3],
            m[1] * n[2] + m[3] * n[3], m[0] * n[4] + m[2] * n[5] + m[4], m[1] * n[4] + m[3] * n[5] + m[5])


def undone(m):
    k = m[0] * m[3] - m[1] * m[2]
    a, b, c, d = m[3] / k, -m[1] / k, -m[2] / k, m[0] / k
    return (a, b, c, d, -a * m[4] - c * m[5], -b * m[4] - d * m[5])


def turn_of(m):
    return math.degrees(math.atan2(m[1], m[0]))


def own(value):
    """Turn, x, y and size of a bone that is not held."""
    value = value if isinstance(value, list) else [value]
    return (*value, *(0, 0, 0, 1)[len(value):])


def moved(value, more):
    """A place, turned and moved on from where it is."""
    if isinstance(value, list) and isinstance(value[0], str):
        return [value[0], *(a + b for a, b in zip((*value[1:], 0)[:3], (*more, 0, 0)))]
    return [a + b for a, b in zip(own(value), (*more, 0, 0, 0) if isinstance(more, list) else (more, 0, 0, 0))]


def near(angle, other):
    """The same direction, written so that the way from the other angle is the short one."""
    return angle - 360 * round((angle - other) / 360)


class Stance:
    """A pose with every bone in its place."""

    def __init__(self, rig, pose):
        self.rig, self.pose, self.places = rig, pose, {}

    def held(self, bone):
        value = self.pose.get(bone)
        return value if isinstance(value, list) and isinstance(value[0], str) else None

    def place(self, bone):
        if bone not in self.places:
            self.places[bone] = self.find(bone)
        return self.places[bone]

    def find(self, bone):
        if rope := self.rig.get("ropes", {}).get(bone):
            size = own(self.pose.get(bone, 0))[3]
            return mul(self.span(*rope), at(0, 0, 0, size))
        parent, x, y = self.rig["bones"][bone][:3]
        if held := self.held(bone):
            space, hx, hy, turn = (*held, 0)[:4]
            spot = mul(self.place(space), at(hx, hy, turn))
            if bone not in self.rig["reach"]:
                return spot
            end = mul(self.place(parent), at(x, y))
            return (*spot[:4], end[4], end[5])               # a limb that is too short does not tear
        for end in self.rig["reach"]:
            lower = self.rig["bones"][end][0]
            if self.held(end) and bone in (lower, self.rig["bones"][lower][0]):
                return self.bend(end, lower)[bone]
        turn, dx, dy, size = own(self.pose.get(bone, 0))
        return mul(self.place(parent) if parent else at(0, 0), at(x + dx, y + dy, turn, size))

    def bend(self, end, lower):
        """Both bones of a limb whose end is held."""
        bones, upper = self.rig["bones"], self.rig["bones"][lower][0]
        parent, ux, uy = bones[upper][:3]
        (lx, ly), (ex, ey) = bones[lower][1:3], bones[end][1:3]
        body = self.place(parent)
        space, hx, hy = self.held(end)[:3]
        goal = mul(undone(body), mul(self.place(space), at(hx, hy)))
        first, second = math.hypot(lx, ly), math.hypot(ex, ey)
        dx, dy = goal[4] - ux, goal[5] - uy
        far = min(max(math.hypot(dx, dy), abs(first - second) + .01), first + second - .01)
        side = self.pose.get("bend", {}).get(end, self.rig["reach"][end])
        lift = side * math.acos((first * first + far * far - second * second) / (2 * first * far))
        to = math.atan2(dy, dx)
        joint = (ux + first * math.cos(to + lift), uy + first * math.sin(to + lift))
        tip = (ux + far * math.cos(to), uy + far * math.sin(to))
        on = math.atan2(tip[1] - joint[1], tip[0] - joint[0])
        return {upper: mul(body, at(ux, uy, math.degrees(to + lift - math.atan2(ly, lx)))),
                lower: mul(body, at(*joint, math.degrees(on - math.atan2(ey, ex))))}

    def span(self, start, end, length):
        """A rope: a shape of some length, stretched from one bone to another."""
        (x1, y1), (x2, y2) = self.place(start)[4:], self.place(end)[4:]
        return ((x2 - x1) / length, (y2 - y1) / length, *at(0, 0, math.degrees(math.atan2(y2 - y1, x2 - x1)))[2:4], x1, y1)


# ---------------------------------------------------------------- movements
class Rig:
    def __init__(self, name):
        self.name, self.data = name, load(name)
        self.stances = {}

    def pose(self, name):
        own_part, pose = self.data["poses"][name], {}
        like = own_part.get("like", [])
        for base in [like] if isinstance(like, str) else like:
            pose.update(self.pose(base))
        pose.update(own_part)
        for bone, more in pose.pop("add", {}).items():
            pose[bone] = moved(pose.get(bone, 0), more)
        return pose

    def stance(self, name):
        if name not in self.stances:
            self.stances[name] = Stance(self.data, self.pose(name))
        return self.stances[name]

    def between(self, a, b, t):
        """The stance on the way from one named pose to another."""
        p, q = self.stance(a), self.stance(b)
        if t <= 0 or a == b:
            return p
        leading = (p if t < .5 else q).pose
        pose = {k: leading[k] for k in ("order", "bend") if k in leading}
        for bone in (set(p.pose) | set(q.pose)) & set(self.data["bones"]):
            if space := (q.held(bone) or p.held(bone) or [None])[0]:
                (x1, y1, a1), (x2, y2, a2) = (seen(s, bone, space) for s in (p, q))
                pose[bone] = [space, x1 + (x2 - x1) * t, y1 + (y2 - y1) * t, a1 + (near(a2, a1) - a1) * t]
            else:
                pose[bone] = [i + (j - i) * t for i, j in zip(own(p.pose.get(bone, 0)), own(q.pose.get(bone, 0)))]
        return Stance(self.data, pose)

    def cycle(self, data):
        """A gait: bones run along paths, each with its own start."""
        out, paths = [], self.data["paths"]
        for i in range(data["frames"]):
            pose = self.pose(data["pose"])
            for bone, (name, start) in data["along"].items():
                path = paths[name]
                place = path["places"][(i + start) % len(path["places"])]
                pose[bone] = [path["in"], *place] if "in" in path else moved(pose.get(bone, 0), place)
            out.append(Stance(self.data, pose))
        return out

    def frames(self, clip):
        """The stances of a clip, one a frame."""
        data = self.data["clips"][clip]
        if "along" in data:
            return self.swing(self.cycle(data), True)
        keys, out = data["keys"], []
        for (start, a, *_), (end, b, *how) in zip(keys, keys[1:]):
            ease = EASE[how[0] if how else "smooth"]
            out += [self.between(a, b, ease((i - start) / (end - start))) for i in range(start, end)]
        if not data.get("loop"):
            out.append(self.stance(keys[-1][1]))
        return out if data.get("stiff") else self.swing(out, data.get("loop"))

    def swing(self, stances, loop):
        """Lets the loose bones follow late and run on."""
        loose = self.data.get("loose", {})
        poses = [dict(s.pose) for s in stances]
        for bone, (pull, rest) in loose.items():
            spots = [s.place(bone) for s in stances]
            angle = aim = turn_of(spots[0])
            speed = 0
            for lap in range(3 if loop else 1):
                for i, spot in enumerate(spots):
                    before, after = spots[i - 1 if i or loop else 0], spots[(i + 1) % len(spots) if loop or i + 1 < len(spots) else i]
                    aim = near(turn_of(spot), aim)
                    drift = (before[4] + after[4] - 2 * spot[4]) * spot[0] + (before[5] + after[5] - 2 * spot[5]) * spot[1]
                    for _ in range(4):
                        speed = (speed + (aim - angle) * pull / 4 + drift * rest / 8) * (1 - rest / 4)
                        angle += speed / 4
                    turn, dx, dy, size = own(stances[i].pose.get(bone, 0))
                    poses[i][bone] = [turn + angle - aim, dx, dy, size]
        return [Stance(self.data, p) for p in poses] if loose else stances


def seen(stance, bone, space):
    """Where a bone is, as seen from another."""
    m = mul(undone(stance.place(space)), stance.place(bone))
    return m[4], m[5], turn_of(m)
