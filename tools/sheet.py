#!/usr/bin/python3
"""Contact sheets: all finished pictures of a group on one picture, for looking at them side by side.

    sheet.py GROUP OUT.png         a group of GROUPS, or what paths in the package begin with; more pages go to OUT-2.png …
    sheet.py stretch OUT.png       every stretchable picture of the theme at three sizes

Reads the package in build/package and brings what it shows up to date first.
"""
import re, sys
import xml.etree.ElementTree as ET
from pathlib import Path
from PIL import Image, ImageDraw, ImageFont
sys.dont_write_bytecode = True
import package

OUT = package.TOOLS.parent / "build" / "package"
GROUPS = {"theme": ["UI/theme/"],                # what the paths of a group begin with, or with - do not
          "flags": ["UI/common/flag/"],
          "board": ["UI/common/battle/", "UI/common/ui_snow/", "UI/common/zizoreded/321"],
          "skills": ["UI/skill/"],
          "science": ["UI/science/", "UI/techreform/", "UI/medal/", "UI/common/battle_mode/type/", "UI/common/battle_mode/pawn/"],
          "buildings": ["UI/common/battle_mode/building/", "UI/common/battle_mode/city/", "PiecesIcon/"],
          "shop": ["UI/common/shop_gift/", "UI/en/shop_gift/"],
          "words": ["UI/en/", "UI/zh_CN/", "-UI/en/shop_gift/gift_", "-UI/zh_CN/shop_gift/gift_"],
          "generals": ["UI/common/pic_general/"], "heads": ["UI/common/battle_mode/general/", "UI/common/general_tiny/"],
          "screens": ["UI/common/", "PiecesIcon/box", "texture/", "-UI/common/flag/", "-UI/common/battle/", "-UI/common/battle_mode/"]}
WIDE, HIGH, GAP = 1900, 1240, 12
GROUND, INK = "#8b8468", "#1c100a"


def pictures(group):
    """The group's pictures (path, picture), newly made where needed."""
    starts = GROUPS.get(group, [group])
    wanted = tuple(s for s in starts if s[0] != "-")
    unwanted = tuple(s[1:] for s in starts if s[0] == "-")
    for s in wanted:
        package.build(OUT, s, 3)
    paths = (str(p.relative_to(OUT)) for p in sorted(OUT.rglob("*")) if p.suffix in (".png", ".jpg"))
    return [(p[:-4].removesuffix("@2x"), Image.open(OUT / p).convert("RGBA"))
            for p in paths if p.startswith(wanted) and not p.startswith(unwanted)]


def fitted(picture):
    """Large pictures are shown smaller."""
    k = min(1, 620 / picture.width, 340 / picture.height)
    return picture.resize((round(picture.width * k), round(picture.height * k)), Image.LANCZOS) if k < 1 else picture


def pages(cells, font):
    """Lays (label, picture) cells out in lines, and yields one finished sheet after another."""
    while cells:
        x = y = GAP
        high, sheet = 0, Image.new("RGBA", (WIDE, HIGH), GROUND)
        draw = ImageDraw.Draw(sheet)
        while cells:
            label, picture = cells[0]
            w = max(picture.width, round(font.getlength(label)) + 4)
            if x + w > WIDE and x > GAP:
                x, y, high = GAP, y + high + GAP + 14, 0
            if y + picture.height + 20 > HIGH and y > GAP:
                break
            sheet.alpha_composite(picture, (x + (w - picture.width) // 2, y))
            draw.text((x + w // 2, y + picture.height + 1), label, INK, font, "mt")
            x, high = x + w + GAP, max(high, picture.height)
            cells.pop(0)
        yield sheet.crop((0, 0, WIDE, min(HIGH, y + high + GAP + 18)))


def stretched(picture, border, w, h):
    """The picture as the game stretches it to w x h pixels: its border (in pixels) keeps its size."""
    l, t, r, b = border
    xs, ys = ((0, l, picture.width - r, picture.width), (0, t, picture.height - b, picture.height))
    xd, yd = ((0, l, w - r, w), (0, t, h - b, h))
    out = Image.new("RGBA", (w, h))
    for i in range(3):
        for j in range(3):
            a, d = (xs[i], ys[j], xs[i + 1], ys[j + 1]), (xd[i + 1] - xd[i], yd[j + 1] - yd[j])
            if min(a[2] - a[0], a[3] - a[1], *d) > 0:
                out.paste(picture.crop(a).resize(d, Image.BILINEAR), (xd[i], yd[j]))
    return out


def stretch_test():
    cells, seen = [], set()
    for path, picture in pictures("theme"):
        beside = OUT / (path + ".picture.xml")
        if not beside.exists() or not (border := ET.parse(beside).getroot().get("border")) or (border, picture.size) in seen:
            continue                                  # one form of each drawing is enough
        seen.add((border, picture.size))
        l, t, r, b = (round(2 * float(v)) for v in border.split(","))
        high = not t and not b                        # made for one height
        for kx, ky in ((.5, .8), (1.3, 1), (2.2, 1.9)):
            w, h = max(l + r + 2, round(picture.width * kx)), picture.height if high else max(t + b + 2, round(picture.height * ky))
            if w < WIDE - 2 * GAP:
                cells.append((path.rsplit("/")[-1], stretched(picture, (l, t, r, b), w, h)))
    return cells


if __name__ == "__main__":
    group, target = sys.argv[1], Path(sys.argv[2])
    font = ImageFont.truetype("LinLibertine_R.otf", 17)
    cells = stretch_test() if group == "stretch" else [(re.sub(r".*/", "", p), fitted(i)) for p, i in pictures(group)]
    for n, sheet in enumerate(pages(cells, font), 1):
        path = target if n == 1 else target.with_stem(f"{target.stem}-{n}")
        sheet.convert("RGB").save(path)
        print(path)
