"""The tiles of a battle board, told by letters, and the lines of its roads and rivers.

A row of letters stands for each row of tiles; odd rows have one letter less and begin half a tile further to the right; blanks don't count.
ground.py tells what the letters mean.
"""
import itertools, math, random, re
from typing import NamedTuple

PITCH, ROW, EDGE = 55, 48, 96          # units between columns and rows, and round the board


class Board:
    def __init__(self, text, seed=1):
        self.text = ["".join(line.split()) for line in text.strip().splitlines()]
        self.rows = [re.sub("[A-Z]", "*", row) for row in self.text]
        self.seed = seed
        self.w, self.h = PITCH * len(self.rows[0]) + 2 * EDGE, ROW * len(self.rows) + 16 + 2 * EDGE

    def inside(self, c, r):
        return 0 <= r < len(self.rows) and 0 <= c < len(self.rows[r])

    def letter(self, c, r):
        """What lies on a tile; beyond the edge the ground goes on as it is, but without ways and places."""
        row = self.rows[min(max(r, 0), len(self.rows) - 1)]
        letter = row[min(max(c, 0), len(row) - 1)]
        return letter if self.inside(c, r) or letter not in "=-#:*" else "."

    def middle(self, c, r):
        return EDGE + PITCH * (c + .5 + (r % 2) / 2), EDGE + 32 + ROW * r

    def near(self, c, r):
        """The six tiles around one."""
        odd = r % 2
        return [(c - 1, r), (c + 1, r), *((c + d + odd, r + s) for s in (-1, 1) for d in (-1, 0))]

    def tiles(self, letters, beyond=2):
        for r in range(-beyond, len(self.rows) + beyond):
            for c in range(-beyond, len(self.rows[0]) + beyond):
                if self.letter(c, r) in letters:
                    yield c, r

    def chance(self, *what):
        """The same random numbers each time for the same thing."""
        return random.Random(repr((self.seed, *what)))


def joined(board, tile, letters):
    """The neighbours to which a way leads. Of three tiles that touch one another, two pairs are enough."""
    def way(*tiles):
        return all(board.letter(*t) in letters for t in tiles) and any(board.letter(*t) != "*" for t in tiles)

    def needless(other):
        thirds = [t for t in board.near(*tile) if t in board.near(*other) and way(t, tile) and way(t, other)]
        return any(sorted((tile, other)) == max(sorted((tile, other)), sorted((tile, t)), sorted((other, t))) for t in thirds)
    return [t for t in board.near(*tile) if way(tile, t) and not needless(t)]


# ---------------------------------------------------------------- ways
class End(NamedTuple):
    """Where a way leaves a tile, in which direction, and how wide it is there: 1 is its full width."""
    x: float
    y: float
    dx: float
    dy: float
    wide: float


class Piece(NamedTuple):
    """A curve with four points, and how wide the way is at its two ends."""
    points: tuple
    start: float
    end: float


def ways(board, letters, sea="", wander=5):
    """The pieces of all roads or rivers: from tile to tile they go through the middle of the edge, and wander a little.
    What ends at the board's edge goes on beyond it; what ends elsewhere is thin there. A river, which has a sea to flow into, widens at its mouth."""
    tiles = {t: joined(board, t, letters) for t in board.tiles(letters, 0)}
    out = {t: outlet(board, t, near, sea) for t, near in tiles.items()}
    wide = widths(tiles, [t for t, near in tiles.items() if len(near) < 2 and not out[t] and board.letter(*t) != "*"], *((.2, .27) if sea else (.4, .6)))
    for tile, near in tiles.items():
        ends = [leaves(board, tile, t, .5, (wide[tile] + wide[t]) / 2, wander) for t in near]
        ends += [leaves(board, tile, t, far, share, wander) for t, far, share in out[tile]]
        yield from course(board, tile, ends, wide[tile], wander)


def outlet(board, tile, near, sea):
    """Where a way that ends on a tile goes on, how far, and how wide it is there: beyond the board or into the sea."""
    if len(near) > 1 or board.letter(*tile) == "*":
        return []
    found = [(t, 4, 1) for t in board.near(*tile) if not board.inside(*t) and board.letter(*t) not in sea] \
        or [(t, .8, 2.1) for t in board.near(*tile) if sea and board.letter(*t) in sea]
    x, y = board.middle(*tile)
    return sorted(found, key=lambda o: sum(-math.dist(board.middle(*o[0]), board.middle(*t)) for t in near) or abs(board.middle(*o[0])[0] - x))[:1]


def widths(tiles, ends, least, growth):
    """A way's share of its full width on each tile: it grows from tile to tile, from the nearest end."""
    wide, edge = dict.fromkeys(ends, least), list(ends)
    while edge:
        tile = edge.pop(0)
        for t in tiles[tile]:
            if t not in wide:
                wide[t] = min(1, wide[tile] + growth)
                edge.append(t)
    return {t: wide.get(t, 1) for t in tiles}


def leaves(board, tile, there, far, wide, wander):
    (x1, y1), (x2, y2) = board.middle(*tile), board.middle(*there)
    chance = board.chance(*sorted((tile, there)))                      # both tiles must find the same place
    dx, dy = x2 - x1, y2 - y1
    if far > 1:
        wander, turn = wander * 7, chance.choice((-1, 1)) * chance.uniform(2, 4)                # nobody sees its end, but a bend
        dx, dy = far * dx - turn * dy, far * dy + turn * dx
    return End(x1 + (x2 - x1) * far + chance.uniform(-wander, wander), y1 + (y2 - y1) * far + chance.uniform(-wander, wander), dx, dy, wide * chance.uniform(.9, 1.12))


def pair(ends):
    """The two ends that lie farthest from each other: the way goes straight on from one to the other."""
    return max(itertools.combinations(ends, 2), key=lambda p: math.dist(p[0][:2], p[1][:2]))


def course(board, tile, ends, wide, wander):
    """The pieces on one tile. Bridges and places lie in its middle, other bends are cut short."""
    x, y = board.middle(*tile)
    rest = ends
    if len(ends) > 1:
        a, b = pair(ends)
        if board.letter(*tile) not in "#:*":
            chance = board.chance("bend", *tile)
            x, y = x * .45 + (a.x + b.x) * .275 + chance.uniform(-wander, wander), y * .45 + (a.y + b.y) * .275 + chance.uniform(-wander, wander)
        straight = .4 if board.letter(*tile) == "#" else .2
        dx, dy = (b.x - a.x) * straight, (b.y - a.y) * straight
        yield Piece(((a.x, a.y), (a.x - a.dx * .18, a.y - a.dy * .18), (x - dx, y - dy), (x, y)), a.wide, wide)
        yield Piece(((x, y), (x + dx, y + dy), (b.x - b.dx * .18, b.y - b.dy * .18), (b.x, b.y)), wide, b.wide)
        rest = [e for e in ends if e not in (a, b)]
    for e in rest:
        yield Piece(((e.x, e.y), (e.x - e.dx * .2, e.y - e.dy * .2), (x + e.dx * .1, y + e.dy * .1), (x, y)), e.wide, wide)


def crossings(board, roads, wander=5):
    """Each bridge: its place, and the angle at which the road crosses the water."""
    for tile in board.tiles("#", 0):
        x, y = board.middle(*tile)
        ends = [leaves(board, tile, t, .5, 1, wander) for t in joined(board, tile, roads)] or [End(x - 1, y, 0, 0, 1)]
        a, b = pair(ends) if len(ends) > 1 else (ends[0], End(2 * x - ends[0].x, 2 * y - ends[0].y, 0, 0, 1))
        yield x, y, math.atan2(b.y - a.y, b.x - a.x)
