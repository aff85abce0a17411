#!/usr/bin/python3
"""Finds a way for every pair of neighbours in the level's file and writes it to atlas.json: over land that belongs to the two or, where that is
parted by water, also over the sea. Started by hand when a city has moved or has got another neighbour; single ways may then be edited."""
import heapq, json, math, re
import xml.etree.ElementTree as ET
import cairo, numpy
from painters import atlas
from makers import europe

FINE = 14                      # cells a world unit
STEPS = [(x, y) for x in range(-2, 3) for y in range(-2, 3) if x % 2 or y % 2]
chart = europe.chart(FINE)
owners = chart.owners(1)


def filled(lines):
    pen = chart.pen(cairo.FORMAT_A8)
    atlas.path(pen, lines, True)
    pen.fill()
    return atlas.covered(pen) > .4


def near(form, most):
    """How many cells it is to the form, at most so many."""
    far = numpy.where(form, 0, most)
    for _ in range(most):
        far = numpy.minimum.reduce([far, *(europe.moved(far, way) + 1 for way in europe.SIDES)])
    return far


land = filled(atlas.coasts(chart))
lakes = filled([chart.line(r, True) for r in atlas.facts()["lakes"].values()])
pen = chart.pen(cairo.FORMAT_A8)
atlas.path(pen, [chart.line(r) for r in atlas.facts()["ranges"].values()])
atlas.ink(pen, "#000000", 1, .6 * FINE)
high, coast, inland = atlas.covered(pen) > .5, near(land, 8), near(~land, 3)
isles = numpy.zeros(land.shape, int)
for number, ring in enumerate(atlas.coasts(chart)):
    isles[filled([ring])] = number + 1


def costs(a, b, isle):
    """Around mountains and a little off the coast; at sea far off it. On one island, or on all of them and at sea."""
    own = land & ~lakes & ((owners == a) | (owners == b))
    ground = 1 + 2.2 * high + .8 * (inland < 3)
    if isle:
        return numpy.where(own & (isles == isle), ground, numpy.inf)
    return numpy.where(own, ground, numpy.where(land, numpy.inf, 1.1 + 3 * (1 - coast / 8) ** 2))


def cheapest(cost, start, goal):
    best, came, heap = {start: 0}, {}, [(0, start)]
    while heap:
        spent, p = heapq.heappop(heap)
        if p == goal:
            way = [p]
            while way[-1] != start:
                way.append(came[way[-1]])
            return numpy.array(way[::-1], float)
        for x, y in STEPS:
            q = p[0] + x, p[1] + y
            if 0 <= q[0] < chart.w and 0 <= q[1] < chart.h:
                price = spent + math.hypot(x, y) * max(cost[q[1], q[0]], cost[p[1] + int(y / 2), p[0] + int(x / 2)])
                if price < best.get(q, math.inf):
                    best[q], came[q] = price, p
                    heapq.heappush(heap, (price, q))


def text(way):
    for _ in range(6):
        way[1:-1] = (way[:-2] + 2 * way[1:-1] + way[2:]) / 4
    return " ".join("%.2f,%.2f" % (chart.lon + (x - chart.w / 2) / chart.degree / atlas.NARROW, chart.lat - (y - chart.h / 2) / chart.degree)
                    for x, y in europe.simple(way, .35))


def main():
    spots = {c: (int((x + europe.WIDE / 2) * FINE), int((europe.HIGH / 2 - y) * FINE)) for c, (x, y) in europe.cities().items()}
    found = {}
    for city in ET.parse(europe.LEVEL).getroot().iter("City"):
        a = int(city.get("id"))
        for b in (int(n) for n in city.get("neighbours").split(",") if int(n) < a):
            isle = isles[spots[a][::-1]]
            way = cheapest(costs(a, b, isle), spots[a], spots[b])
            found["%d-%d" % (a, b)] = text(cheapest(costs(a, b, 0), spots[a], spots[b]) if way is None else way)
    with open(atlas.FACTS, encoding="utf-8") as f:
        facts = f.read()
    lines = ",\n".join('  "%s": "%s"' % way for way in found.items())
    facts = re.sub(r'"ways": \{.*?\n\}', lambda _: '"ways": {\n%s\n}' % lines, facts, flags=re.S)
    json.loads(facts)
    with open(atlas.FACTS, "w", encoding="utf-8") as f:
        f.write(facts)
    print(len(found), "ways")


main()
