#!/usr/bin/env python3
"""Makes missions as hard as they should be: tune.py NAME... [times=40] plays content/levels/battles/NAME.xml with wargame (build it first),
and changes which of the enemy's units come at which difficulty, and their ranks, until the plain plan wins as often as it should.

Units join in the order in which they stand in the text, those of easier difficulties first; who is named by a task or an event stays
as it is. So to make a mission harder than it can get, add units at the end; to make it easier, take some of the player's away."""
import re
import subprocess
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
DIFFICULTIES = ["easy", "normal", "hard"]
AIMS = {"easy": .75, "normal": .4, "hard": .12}
UNIT = re.compile(r' *<unit sign="(.)" is="([^"]*)"[^>]*/>\n')


def run(*command):
    return subprocess.run([str(c) for c in command], cwd=ROOT, capture_output=True, text=True)


def attribute(line, name):
    found = re.search(f' {name}="([^"]*)"', line)
    return found and found[1]


class Battle:
    def __init__(self, name, times):
        self.name, self.times, self.played = name, times, {}
        self.file = ROOT / "content/levels/battles" / f"{name}.xml"
        self.text = self.file.read_text()
        self.level = re.search(r'<level name="([^"]*)"', self.text)[1]
        own = re.search(r'sides="([^",]*)', self.text)[1].split()
        named = "".join(re.findall(r'targets="([^"]*)"', self.text[self.text.index("<tasks"):]))
        self.enemies = [u for u in UNIT.finditer(self.text)
                        if "_" in u[2] and (attribute(u[0], "owner") or u[2].split("_")[0]) not in own]
        self.free = sorted((u for u in self.enemies if u[1] not in named), key=self.joins)

    def joins(self, unit):
        """The first difficulty at which it comes."""
        return min(DIFFICULTIES.index(d) for d in (attribute(unit[0], "on") or "easy").split())

    def with_enemies(self, wanted):
        """The text with so many of the free ones, and so many ranks to share out, at each difficulty."""
        text = self.text
        for place, unit in enumerate(self.enemies):
            line = re.sub(' rank="[^"]*"', "", unit[0])
            if unit in self.free:
                on = [d for d in DIFFICULTIES if self.free.index(unit) < wanted[d][0]]
                if not on:
                    board = re.search(r"(?<=<board>).*?(?=</board>)", text, re.S)[0]
                    without = re.sub(r"(?<=\S)" + re.escape(unit[1]) + r"(\S*)", r"\1 ", board)
                    text = text.replace(board, re.sub(" +$", "", without, flags=re.M)).replace(unit[0], "")
                    continue
                line = re.sub(' on="[^"]*"', "", line)
                if len(on) < 3:
                    line = line.replace("/>", f' on="{" ".join(on)}"/>')
            ranks = [(wanted[d][1] + len(self.enemies) - 1 - place) // len(self.enemies) for d in DIFFICULTIES]
            if any(ranks):
                line = line.replace(f'is="{unit[2]}"', f'is="{unit[2]}" rank="{"|".join(map(str, ranks))}"', 1)
            text = text.replace(unit[0], line)
        return text

    def write(self, wanted):
        self.file.write_text(self.with_enemies(wanted))
        made = run("build/play/marshal-levels", "content", "build/package", self.name)
        if made.returncode:
            print(made.stdout, end="")
        return made.returncode == 0

    def won(self, difficulty, enemies):
        """The share of victories; all of them when the mission is not allowed to have so few enemies."""
        key = difficulty, enemies
        if key not in self.played:
            share = 1
            if self.write(dict.fromkeys(DIFFICULTIES, enemies)):
                told = run("build/play/wargame", self.level, difficulty, f"times={self.times}").stdout
                share = int(re.search(rf"^{self.level} .*?(\d+)%", told, re.M)[1]) / 100
            self.played[key] = share
        return self.played[key]

    def most(self, difficulty, low, high, enemies):
        """The largest number below `high` with which he still wins often enough; `low` when there is none."""
        while high - low > 1:
            middle = (low + high) // 2
            if self.won(difficulty, enemies(middle)) >= AIMS[difficulty]:
                low = middle
            else:
                high = middle
        return low

    def tune(self):
        units = {d: self.most(d, 0, len(self.free) + 1, lambda n: (n, 0)) for d in DIFFICULTIES}
        units["normal"] = min(units["normal"], units["hard"])
        units["easy"] = min(units["easy"], units["normal"])
        wanted = {"easy": (units["easy"], 0)}
        for d in "normal", "hard":
            ranks = self.most(d, 0, 3 * len(self.enemies) + 1, lambda r: (units[d], r))
            wanted[d] = min([(units[d], ranks), (units[d], ranks + 1)], key=lambda e: abs(self.won(d, e) - AIMS[d]))
        self.write(wanted)
        print(run("build/play/wargame", self.level, "times=100", "idle=0").stdout, flush=True)


if __name__ == "__main__":
    options = dict(a.split("=") for a in sys.argv[1:] if "=" in a)
    for battle in (a for a in sys.argv[1:] if "=" not in a):
        Battle(battle, int(options.get("times", 40))).tune()
