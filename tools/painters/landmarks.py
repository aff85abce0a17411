"""Buildings by which one knows a capital, each of them once. They are drawn as buildings.py draws the others, and have their rows there."""
import math
import cairo
from painters import relief

DARK = "#2a2020"
GOLD = "#dcae48"


# ---------------------------------------------------------------- what they are made of
def turned(p, x, w, colour, light=1.0):
    """What is drawn next is round: the light falls on it from the left."""
    one, paint = relief.rgb(colour), cairo.LinearGradient(x, 0, x + w, 0)
    for at, strength in ((0, .92), (.22, 1.22), (.55, .92), (1, .55)):
        paint.add_color_stop_rgb(at, *(min(1, float(v) * strength * light) for v in one))
    p.pen.set_source(paint)


def rod(p, x, top, foot, w, colour, light=1.0):
    turned(p, x, w, colour, light)
    p.pen.rectangle(x, top, w, foot - top)
    p.pen.fill()


def columns(p, x, top, foot, wide, n, colour, thick=.45):
    """In a row, with the shade behind them, what they bear and what they stand on."""
    p.box(x, top, wide, foot - top, colour, .5)
    step = wide / (n - 1 + thick)
    for i in range(n):
        rod(p, x + i * step, top, foot, step * thick, colour, 1.12)
    for y, reach in ((top - .008, .006), (foot - .006, .004)):
        p.box(x - reach, y, wide + 2 * reach, .012, colour, 1.16)


def pediment(p, x, y, wide, high, colour):
    p.shape([(x - .012, y), (x + wide / 2, y - high), (x + wide + .012, y)], colour, 1.2)
    p.shape([(x + .03, y - .008), (x + wide / 2, y - high + .014), (x + wide - .03, y - .008)], colour, .82)


def windows(p, x, y, wide, n, w, h, colour=DARK, light=1.3, arched=False):
    for i in range(n):
        left = x + (i + .5) * wide / n - w / 2
        p.box(left - w * .22, y - w * .22, w * 1.44, h + w * .3, "#efe6cc", .92)
        p.box(left, y, w, h, colour, light)
        if arched:
            p.disc(left + w / 2, y, w * .72, w * .6, "#efe6cc", .92)
            p.disc(left + w / 2, y, w / 2, w / 2, colour, light)


def dome(p, x, foot, w, high, colour, ribs=7, light=1.0):
    """Half an egg on its foot."""
    def half(part):
        p.pen.save()
        p.pen.translate(x + w / 2, foot)
        p.pen.scale(w / 2 * part, high)
        p.pen.arc(0, 0, 1, math.pi, 0)
        p.pen.restore()
    turned(p, x, w, colour, light)
    half(1)
    p.pen.fill()
    p.pen.set_line_width(.005)
    for i in range(1, ribs):
        p.colour(colour, .7 * light)
        half(math.cos(math.pi * i / ribs))
        p.pen.stroke()


def onion(p, x, foot, w, high, colour=GOLD):
    """On a slender neck, with its cross."""
    m, r = x + w / 2, w / 2
    rod(p, m - r * .55, foot - high * .16, foot, r * 1.1, "#f2ead4")
    y = foot - high * .16
    turned(p, x, w, colour)
    p.pen.move_to(m - r * .6, y)
    p.pen.curve_to(m - r * 1.5, y - high * .2, m - r * .9, y - high * .42, m - r * .22, y - high * .52)
    p.pen.curve_to(m - r * .08, y - high * .56, m, y - high * .6, m, y - high * .66)
    p.pen.curve_to(m, y - high * .6, m + r * .08, y - high * .56, m + r * .22, y - high * .52)
    p.pen.curve_to(m + r * .9, y - high * .42, m + r * 1.5, y - high * .2, m + r * .6, y)
    p.pen.fill()
    p.line([(m, y - high * .62), (m, y - high * .84)], .006, colour, 1.1)
    p.line([(m - r * .16, y - high * .76), (m + r * .16, y - high * .76)], .005, colour, 1.1)


def vault(p, x, w, top, wall):
    """A gate that one looks through: the land behind it is seen, and the inner side of its wall."""
    r = w / 2
    p.colour(wall, .58)
    p.pen.rectangle(x, top + r, w, 1 - top - r)
    p.pen.arc(x + r, top + r, r, math.pi, 0)
    p.pen.fill()
    p.pen.save()
    p.pen.set_operator(cairo.OPERATOR_CLEAR)
    p.pen.rectangle(x, top + r, w * .8, 1 - top - r)
    p.pen.arc(x + r * .8, top + r, r * .8, math.pi, 0)
    p.pen.fill()
    p.pen.restore()
    p.pen.set_line_width(.012)
    p.colour(wall, 1.25)
    p.pen.arc(x + r, top + r, r + .008, math.pi, 0)
    p.pen.stroke()


# ---------------------------------------------------------------- Paris
HORSE = [(-.52, -.02), (-.5, -.3), (-.56, -.5), (-.72, -.55), (-.84, -.48), (-.9, -.55), (-.7, -.74), (-.56, -.84), (-.52, -.92), (-.46, -.82), (-.3, -.6), (-.1, -.4),
         (.3, -.4), (.48, -.3), (.62, -.02), (.55, .02), (.44, -.16), (.4, .06), (.5, .3), (.46, .5), (.36, .5), (.4, .3), (.26, .08), (.1, 0), (-.2, .02), (-.26, .2), (-.22, .5), (-.32, .5),
         (-.36, .2), (-.44, .1), (-.62, .12), (-.66, .28), (-.74, .28), (-.72, .04)]


def arch(p, rnd, wall, roof):
    """A triumphal arch with a chariot on it."""
    front = .8
    p.pen.translate(.026, 0)
    p.pen.scale(.965, 1)
    p.box(0, .3, front, .7, wall, 1.05)
    p.box(front, .3, 1 - front, .7, wall, .72)
    p.box(.03, .19, front - .03, .12, wall, 1.02)          # the attic
    p.box(front, .19, .17, .12, wall, .7)
    p.box(.26, .215, .28, .065, wall, .9)
    for i in range(3):
        p.line([(.285, .23 + i * .017), (.515, .23 + i * .017)], .004, wall, .62)
    for y, wide, thick in ((.178, -.01, .018), (.3, .025, .022), (.4, .015, .014), (.955, .012, .045)):
        p.box(-wide, y, front + wide, thick, wall, 1.2)
        p.box(front, y, 1 - front + wide, thick, wall, .82)
        p.box(-wide, y + thick, front + wide, .008, wall, .7)
    vault(p, .27, .26, .47, wall)
    for x in (.075, .605):
        vault(p, x, .12, .64, wall)
        p.box(x - .005, .5, .13, .075, wall, .88)          # a relief over each small gate
        for i in range(4):
            p.disc(x + .02 + i * .027, .535 + i % 2 * .008, .011, .024, wall, 1.2)
    p.box(front + .05, .56, .1, .4, wall, .6)
    for x in (.03, .215, .555, .745):
        p.box(x - .012, .93, .05, .03, wall, 1.2)
        p.box(x, .44, .026, .49, "#b98f78", 1.1)           # marble columns
        p.box(x + .017, .44, .009, .49, "#b98f78", .7)
        p.box(x - .01, .42, .046, .022, wall, 1.25)
        p.disc(x + .013, .375, .016, .026, wall, 1.25)     # and a guardsman on each
        p.disc(x + .013, .344, .009, .011, wall, 1.3)
    for x, size, light in ((.24, .092, .62), (.3, .096, .8), (.36, .1, 1), (.43, .104, 1.25)):
        p.shape([(x + a * size, .126 + b * size) for a, b in HORSE], roof, light)
    p.shape([(.5, .165), (.51, .1), (.56, .085), (.6, .11), (.59, .165)], roof, .85)
    p.disc(.555, .15, .024, .026, roof, .5)
    p.disc(.555, .15, .016, .018, roof, 1.2)
    p.shape([(.53, .1), (.54, .035), (.575, .035), (.585, .1)], roof, 1.1)
    p.disc(.557, .022, .011, .013, roof, 1.2)
    p.line([(.55, .05), (.51, .02)], .012, roof, 1.2)


# ---------------------------------------------------------------- London
def saint_paul(p, rnd, wall, roof):
    """A great dome over a long church; two towers stand at its front."""
    columns(p, .585, .455, .62, .45, 15, wall)              # around the drum
    p.box(.6, .405, .42, .045, wall, .95)
    windows(p, .6, .418, .42, 13, .01, .018)
    dome(p, .612, .405, .396, .215, roof, 11)
    rod(p, .77, .1, .195, .08, wall)
    p.box(.758, .18, .104, .014, wall, 1.2)
    dome(p, .78, .1, .06, .035, roof, 3)
    p.disc(.81, .052, .013, .014, GOLD, 1.2)
    p.line([(.81, .05), (.81, .004)], .007, GOLD, 1.2)
    p.line([(.794, .02), (.826, .02)], .006, GOLD, 1.2)
    p.box(.42, .62, .87, .38, wall, .76)                    # the long side
    for x, wide in ((.46, .24), (.96, .3)):
        windows(p, x, .7, wide, 4, .022, .05, light=1.1, arched=True)
        windows(p, x, .88, wide, 4, .022, .06, light=1.1, arched=True)
    p.box(.71, .6, .22, .4, wall, .9)                       # the transept
    columns(p, .74, .845, .985, .16, 5, wall)
    columns(p, .74, .67, .8, .16, 5, wall)
    pediment(p, .72, .615, .2, .05, wall)
    for y in (.615, .81):
        p.box(.42, y, .88, .016, wall, .98)
    p.box(0, .62, .42, .38, wall, 1.04)                     # the front
    for x in (0, .33):
        tower(p, x, wall, roof)
    columns(p, .1, .83, .985, .22, 9, wall)
    columns(p, .12, .66, .8, .18, 7, wall)
    p.box(-.004, .805, .43, .016, wall, 1.2)
    p.box(-.004, .62, .43, .016, wall, 1.2)
    pediment(p, .105, .635, .21, .07, wall)
    for x in (.03, .355):
        windows(p, x, .7, .034, 1, .022, .06, arched=True)
        windows(p, x, .88, .034, 1, .022, .07, arched=True)
    p.box(-.01, .975, 1.32, .025, wall, .9)


def tower(p, x, wall, roof):
    w = .09
    p.box(x, .53, w, .1, wall, 1.05)
    p.disc(x + w / 2, .575, .023, .024, DARK, 1.3)
    p.disc(x + w / 2, .575, .018, .019, "#efe6cc")
    columns(p, x + .008, .435, .53, w - .016, 5, wall)
    p.box(x + .014, .4, w - .028, .03, wall, 1.05)
    dome(p, x + .016, .4, w - .032, .055, roof, 4)
    p.shape([(x + w / 2 - .012, .36), (x + w / 2, .3), (x + w / 2 + .012, .36)], GOLD)


def monument(p, rnd, wall, roof):
    """A column over the roofs, with fire in gold on top of it."""
    p.box(.0, .84, .2, .16, wall, 1.05)
    p.box(.13, .84, .07, .16, wall, .76)
    p.box(-.01, .83, .22, .02, wall, 1.2)
    rod(p, .055, .16, .83, .09, wall)
    p.box(.03, .14, .14, .024, wall, 1.2)
    rod(p, .075, .085, .14, .05, wall)
    for x, y, r in ((.1, .06, .032), (.085, .04, .018), (.112, .03, .018), (.1, .015, .012)):
        p.disc(x, y, r, r * .9, GOLD, 1.15)


# ---------------------------------------------------------------- Vienna
def saint_charles(p, rnd, wall, roof):
    """A high oval dome between two columns that tell a story, and a temple's front before it."""
    for x in (.12, 1.1):                                    # the wings, with their gates
        p.box(x, .66, .26, .34, wall, .98 if x < .5 else .86)
        p.box(x - .01, .65, .28, .018, wall, 1.18)
        p.shape([(x - .005, .65), (x + .05, .57), (x + .21, .57), (x + .265, .65)], roof, 1.05 if x < .5 else .8)
        p.shape([(x + .07, .57), (x + .13, .51), (x + .19, .57)], roof, .9)
        vault(p, x + .08, .1, .76, wall)
    p.box(.36, .62, .76, .38, wall, .95)
    windows(p, .38, .7, .72, 8, .026, .06, arched=True)
    p.box(.46, .36, .56, .27, wall, 1.0)                    # the drum
    rod(p, .46, .36, .63, .56, wall)
    windows(p, .48, .44, .52, 6, .036, .1, arched=True)
    for i in range(7):
        rod(p, .47 + i * .086, .385, .62, .02, "#efe4c8")
    for y in (.36, .6):
        p.box(.45, y, .58, .018, wall, 1.2)
    dome(p, .475, .362, .53, .235, roof, 9)
    for x, y in ((.6, .27), (.735, .25), (.87, .27)):
        p.disc(x, y, .016, .022, GOLD, 1.1)
        p.disc(x, y, .01, .015, DARK)
    rod(p, .7, .06, .135, .08, wall)
    dome(p, .694, .066, .092, .04, roof, 3)
    p.line([(.74, .03), (.74, .002)], .007, GOLD, 1.2)
    columns(p, .57, .72, .95, .34, 6, wall)                 # the temple's front
    p.box(.55, .695, .38, .026, wall, 1.15)
    pediment(p, .555, .7, .37, .1, wall)
    for i in range(4):
        p.box(.55 - i * .008, .945 + i * .0135, .38 + i * .016, .0135, wall, 1.16 - .07 * i)
    for x in (.4, 1.0):                                     # the columns
        p.box(x - .015, .9, .11, .1, wall, 1.08)
        rod(p, x, .27, .9, .08, wall, 1.06)
        p.pen.save()
        p.pen.rectangle(x, .27, .08, .63)
        p.pen.clip()
        for i in range(15):                                 # what happened winds around them
            p.line([(x - .01, .28 + i * .044), (x + .09, .305 + i * .044)], .008, wall, .66)
        p.pen.restore()
        p.box(x - .012, .255, .104, .022, wall, 1.2)
        rod(p, x + .014, .2, .255, .052, wall)
        dome(p, x + .01, .2, .06, .04, roof, 3)
        for side in (-.006, .074):
            p.disc(x + side + .006, .243, .014, .014, GOLD, 1.2)
        p.line([(x + .04, .165), (x + .04, .13)], .006, GOLD, 1.2)


def saint_stephen(p, rnd, wall, roof):
    """A steep roof of coloured tiles, and one tower that is higher than everything."""
    ridge, eaves = .5, .74
    p.shape([(.3, eaves), (.34, ridge), (.92, ridge), (.97, eaves)], "#d8c486")
    p.pen.save()
    for x, y in ((.3, eaves), (.34, ridge), (.92, ridge), (.97, eaves)):
        p.pen.line_to(x, y)
    p.pen.close_path()
    p.pen.clip()
    for row, tone in enumerate(("#4f7a5c", "#3a3434", "#b98a3a", "#4f7a5c", "#3a3434")):
        line = [(.26 + i * .04, eaves - .012 - row * .05 - (i % 2) * .034) for i in range(20)]
        p.line(line, .017, tone)
    p.pen.restore()
    p.line([(.34, ridge), (.92, ridge)], .01, GOLD, .9)
    p.box(.3, eaves, .67, 1 - eaves, wall, .84)
    for i in range(5):                                      # gables along the side, a window under each
        x = .33 + i * .128
        p.shape([(x, .76), (x + .055, .655), (x + .11, .76)], wall, 1.0)
        p.disc(x + .055, .73, .014, .016, DARK, 1.2)
        p.shape([(x + .028, .95), (x + .028, .82), (x + .055, .775), (x + .082, .82), (x + .082, .95)], DARK, 1.3)
        p.line([(x + .055, .79), (x + .055, .95)], .006, wall)
        p.box(x - .014, .72, .018, .28, wall, 1.1)
        p.shape([(x - .014, .72), (x - .005, .66), (x + .004, .72)], wall, 1.1)
    spire(p, .04, .26, wall)


def spire(p, x, w, wall):
    """It grows narrow from storey to storey; small towers stand around it."""
    middle = x + w / 2
    for top, foot, wide in ((.62, 1, w), (.44, .64, w * .8), (.32, .46, w * .56)):
        left = middle - wide / 2
        p.box(left, top, wide * .58, foot - top, wall, 1.1)
        p.box(left + wide * .58, top, wide * .42, foot - top, wall, .74)
        for i in (0, 1):
            one = left + wide * (.1 + .46 * i)
            p.shape([(one, foot - .03), (one, top + .07), (one + wide * .15, top + .025), (one + wide * .3, top + .07), (one + wide * .3, foot - .03)], DARK, 1.25)
            p.line([(one + wide * .15, top + .04), (one + wide * .15, foot - .03)], .006, wall)
            p.shape([(one - wide * .06, top + .02), (one + wide * .15, top - .07), (one + wide * .36, top + .02)], wall, (1.15, .82)[i])
        for side in (left - .008, left + wide * .54, left + wide - .008):
            p.box(side, top - .02, .018, foot - top, wall, 1.0)
            p.shape([(side - .002, top - .02), (side + .009, top - .1), (side + .02, top - .02)], wall, 1.05)
    p.shape([(middle - w * .22, .33), (middle, .02), (middle + .01, .33)], wall, 1.14)
    p.shape([(middle, .02), (middle + w * .22, .33), (middle, .33)], wall, .74)
    for i in range(9):                                      # stone leaves climb up its edges
        t = i / 9
        for side in (-1, 1):
            p.disc(middle + side * w * .22 * (1 - t), .33 - .31 * t, .008 * (1.2 - t), .007, wall, 1.0 + .14 * -side)
    p.disc(middle, .016, .008, .009, GOLD, 1.2)


# ---------------------------------------------------------------- Saint Petersburg
def admiralty(p, rnd, wall, roof):
    """A gate with a hall of columns on it, and a golden needle that carries a ship."""
    white = "#f2ead4"
    p.box(0, .66, .62, .34, wall, 1.04)
    p.box(.62, .66, .18, .34, wall, .74)
    for x in (.05, .46):
        columns(p, x, .74, .95, .11, 3, white)
    vault(p, .22, .2, .74, wall)
    p.disc(.32, .72, .05, .022, white, 1.02)
    for y, thick in ((.65, .02), (.96, .04)):
        p.box(-.012, y, .64, thick, white, 1.05)
        p.box(.62, y, .19, thick, white, .76)
    p.box(.1, .47, .44, .18, wall, .8)
    columns(p, .09, .5, .65, .46, 9, white)
    p.box(.075, .475, .49, .022, white, 1.08)
    for i in range(9):                                      # a statue over each column
        p.disc(.105 + i * .0535, .452, .008, .022, white, 1.0)
    p.box(.2, .385, .24, .09, wall, 1.0)
    windows(p, .2, .405, .24, 4, .022, .035, arched=True)
    dome(p, .2, .385, .24, .085, GOLD, 9, .86)
    p.box(.29, .27, .06, .035, white, 1.05)
    p.shape([(.296, .27), (.3195, .045), (.32, .27)], GOLD, 1.3)
    p.shape([(.32, .045), (.344, .27), (.32, .27)], GOLD, .8)
    p.disc(.32, .04, .008, .008, GOLD, 1.2)
    p.shape([(.3, .022), (.345, .022), (.338, .034), (.307, .034)], GOLD, 1.2)
    p.shape([(.306, .02), (.32, .0), (.338, .02)], GOLD, 1.3)


def winter_palace(p, rnd, wall, roof):
    """Two rows of white columns, and a people of statues on the roof."""
    white, wide = "#f2ead4", 3.4
    p.box(0, .2, wide, .8, wall, .98)
    for part in range(5):
        x, w = part * wide / 5, wide / 5
        front = part % 2 == 0
        if front:
            p.box(x, .16, w, .84, wall, 1.06)
            pediment(p, x + w * .2, .17, w * .6, .12, white)
        n = 7
        for top, foot, h in ((.24, .56, .17), (.62, .97, .2)):
            windows(p, x + .02, top + .07, w - .04, n, .036, h, arched=True)
            for i in range(n + 1):
                rod(p, x + .012 + i * (w - .045) / n, top, foot, .021, white, 1.06 if front else .95)
        for y in (.19, .585):
            p.box(x - .004, y, w + .008, .024, white, 1.1 if front else .98)
        for i in range(8):
            p.disc(x + .03 + i * (w - .06) / 7, .145, .01, .034, white, .95)
            p.disc(x + .03 + i * (w - .06) / 7, .108, .007, .01, white, .95)
    p.box(0, .96, wide, .04, white, .86)


def saint_nicholas(p, rnd, wall, roof):
    """Five golden domes on a blue church."""
    white = "#f4ecd8"
    for x, foot, w, h in ((.16, .43, .15, .36), (.6, .43, .15, .36)):
        onion(p, x, foot, w, h)
    p.box(.06, .42, .8, .58, wall, 1.02)
    p.box(.68, .42, .18, .58, wall, .76)
    for top, foot in ((.47, .68), (.74, .97)):
        windows(p, .1, top + .07, .56, 5, .045, .11, arched=True)
        for i in range(6):
            rod(p, .085 + i * .113, top, foot, .018, white)
            rod(p, .108 + i * .113, top, foot, .018, white)
    for y in (.41, .69, .965):
        p.box(.045, y, .64, .026, white, 1.08)
        p.box(.685, y, .185, .026, white, .8)
    rod(p, .34, .32, .42, .24, wall)
    windows(p, .345, .345, .22, 4, .026, .05, arched=True)
    p.box(.33, .305, .26, .02, white, 1.05)
    onion(p, .34, .31, .24, .38)
    for x in (.07, .69):
        onion(p, x, .42, .15, .33)


RIDER = [(-.5, .42), (-.4, .2), (-.3, -.02), (-.12, -.16), (.06, -.26), (.2, -.44), (.26, -.62), (.36, -.74), (.4, -.86), (.46, -.76), (.6, -.6), (.64, -.52), (.56, -.48), (.44, -.52), (.38, -.36),
         (.42, -.24), (.6, -.3), (.7, -.16), (.64, -.12), (.56, -.2), (.42, -.12), (.56, -.02), (.54, .12), (.48, .1), (.46, 0), (.28, -.04), (.12, .06), (0, .12), (.04, .3), (-.08, .48), (-.18, .48), (-.08, .3), (-.16, .16),
         (-.24, .24), (-.22, .38), (-.32, .5), (-.42, .5), (-.32, .36), (-.34, .22), (-.42, .34)]


def horseman(p, rnd, wall, roof):
    """A tsar in bronze, on a rock like a wave."""
    p.shape([(0, 1), (.06, .82), (.3, .7), (.7, .6), (1.02, .53), (1.14, .57), (1.2, 1)], wall)
    p.shape([(.3, 1), (.4, .8), (.8, .7), (1.14, .57), (1.2, 1)], wall, .72)
    p.shape([(.06, .82), (.3, .7), (.7, .6), (1.02, .53), (.7, .66), (.3, .77)], wall, 1.25)
    p.shape([(.6 + x * .56, .41 + y * .5) for x, y in RIDER], roof)
    p.shape([(.46, .36), (.5, .16), (.56, .1), (.64, .15), (.68, .3), (.62, .4), (.54, .42)], roof, 1.25)     # the tsar
    p.disc(.585, .065, .03, .038, roof, 1.3)
    p.line([(.62, .17), (.74, .15), (.84, .11)], .03, roof, 1.3)
