#!/usr/bin/env python3
"""Makes missions as hard as they should be: tune.py NAME... [times=40 cores=3] plays content/levels/battles/NAME.xml with wargame (build it
first), and changes which of the enemy's units come at which difficulty, and their ranks, until the plain plan wins as often as it should.

Units join in the order in which they stand in the text, those of easier difficulties first; who is named by a task or an event, or stands
guard on a place that decides, stays. Harder never means fewer units or lower ranks. So to make a mission harder than it can get, add units
at the end; to make it easier, take some of the player's away."""
import re
import subprocess
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
DIFFICULTIES = ["easy", "normal", "hard"]
AIMS = {"easy": .77, "normal": .4, "hard": .11}
FIRST = "lodi"  # nobody should lose it on easy
NEAR = {"easy": .1, "normal": .08, "hard": .06}
PURSE, PURSES = 60, 5
UNIT = re.compile(r' *<unit sign="(.)" is="([^"]*)"[^>]*/>\n')


def run(*command):
    return subprocess.run([str(c) for c in command], cwd=ROOT, capture_output=True, text=True)


def attribute(line, name):
    found = re.search(f' {name}="([^"]*)"', line)
    return found and found[1]


class Battle:
    def __init__(self, name, times, cores):
        self.name, self.times, self.cores, self.played = name, times, cores, {}
        self.aims = AIMS | ({"easy": .97} if name == FIRST else {})
        self.file = ROOT / "content/levels/battles" / f"{name}.xml"
        self.text = self.file.read_text()
        self.level = re.search(r'<level name="([^"]*)"', self.text)[1]
        own = re.search(r'sides="([^",]*)', self.text)[1].split()
        named = "".join(re.findall(r'targets="([^"]*)"', self.text[self.text.index("<tasks"):]))
        tasks = re.search(r"<tasks>.*?</tasks>", self.text, re.S)[0]
        for target in "".join(re.findall(r'targets="([^"]*)"', tasks)):
            named += "".join(re.findall(rf"(?<=\S)\S*{re.escape(target)}\S*", re.search(r"<board>.*?</board>", self.text, re.S)[0]))
        self.enemies = [u for u in UNIT.finditer(self.text)
                        if "_" in u[2] and (attribute(u[0], "owner") or u[2].split("_")[0]) not in own]
        self.free = sorted((u for u in self.enemies if u[1] not in named), key=self.joins)

    def joins(self, unit):
        """The first difficulty at which it comes."""
        return min(DIFFICULTIES.index(d) for d in (attribute(unit[0], "on") or "easy").split())

    def with_enemies(self, wanted):
        """The text with so many of the free ones, so many ranks to share out, and so much more money for the player at each difficulty."""
        money = (attribute(self.text, "money") or "0").split("|")
        money = [int(money[i if len(money) > 1 else 0]) + wanted[d][2] for i, d in enumerate(DIFFICULTIES)]
        text = re.sub(' money="[^"]*"', f' money="{"|".join(map(str, money if len(set(money)) > 1 else money[:1]))}"', self.text, count=1)
        for place, unit in enumerate(self.enemies):
            line = re.sub(' rank="[^"]*"', "", unit[0])
            if unit in self.free:
                on = [d for d in DIFFICULTIES if self.free.index(unit) < wanted[d][0]]
                if not on:
                    board = re.search(r"(?<=<board>).*?(?=</board>)", text, re.S)[0]
                    without = re.sub(r"(?<=\S)" + re.escape(unit[1]) + r"(\S*)", r"\1 ", board)
                    text = text.replace(board, re.sub(" +\n", "\n", without)).replace(unit[0], "")
                    continue
                line = re.sub(' on="[^"]*"', "", line)
                if len(on) < 3:
                    line = line.replace("/>", f' on="{" ".join(on)}"/>')
            ranks = [(wanted[d][1] + len(self.enemies) - 1 - place) // len(self.enemies) for d in DIFFICULTIES]
            if any(ranks):
                line = line.replace(f'is="{unit[2]}"', f'is="{unit[2]}" rank="{"|".join(map(str, ranks if len(set(ranks)) > 1 else ranks[:1]))}"', 1)
            text = text.replace(unit[0], line)
        return text

    def write(self, wanted):
        self.file.write_text(self.with_enemies(wanted))
        made = run("build/play/marshal-levels", "content", "build/package", self.name)
        if made.returncode:
            print(made.stdout, end="")
        return made.returncode == 0

    def play(self, wanted, times, start=0):
        """The share of victories at each of the difficulties; None when the mission is not allowed to have such enemies."""
        full = {d: wanted.get(d, next(iter(wanted.values()))) for d in DIFFICULTIES}
        if not self.write(full):
            return None
        told = run("build/play/wargame", self.level, *wanted, f"times={times}", f"from={start}", "idle=0", f"cores={self.cores}").stdout
        rows = re.findall(rf"^{self.level} .*? (easy|normal|hard) +(\d+)%", told, re.M)
        return {d: int(share) / 100 for d, share in rows}

    def enemies_of(self, strength):
        """First more units come, then higher ranks; where the fewest are too many, the player has more money to raise troops."""
        return min(max(strength, 0), len(self.free)), 2 * max(0, strength - len(self.free)), PURSE * max(0, -strength)

    def tune(self):
        """Halves what is open at all difficulties at once."""
        low = dict.fromkeys(DIFFICULTIES, -PURSES)
        high = dict.fromkeys(DIFFICULTIES, len(self.free) + len(self.enemies))
        best, start = {}, 0
        open_ = set(DIFFICULTIES)
        while open_:
            now = {d: (low[d] + high[d]) // 2 for d in DIFFICULTIES if d in open_}
            shares = self.play({d: self.enemies_of(s) for d, s in now.items()}, self.times, start)
            start += self.times
            for d, strength in now.items():
                off = shares[d] - self.aims[d] if shares else 1
                if d not in best or abs(off) <= abs(best[d][0]):
                    best[d] = off, strength
                if off > 0:
                    low[d] = strength + 1
                else:
                    high[d] = strength - 1
                if abs(off) <= NEAR[d] or low[d] > high[d]:
                    open_.discard(d)
        strengths, least = {}, -PURSES
        for d in DIFFICULTIES:
            strengths[d] = least = max(least, best[d][1])
        self.write({d: self.enemies_of(s) for d, s in strengths.items()})
        print(self.name, {d: (self.enemies_of(strengths[d]), f"{self.aims[d] + best[d][0]:.0%}") for d in DIFFICULTIES}, flush=True)


if __name__ == "__main__":
    options = dict(a.split("=") for a in sys.argv[1:] if "=" in a)
    for battle in (a for a in sys.argv[1:] if "=" not in a):
        Battle(battle, int(options.get("times", 40)), int(options.get("cores", 3))).tune()
