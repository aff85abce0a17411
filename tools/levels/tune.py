#!/usr/bin/env python3
"""Makes missions as hard as they should be: tune.py NAME... [times=100 cores=3] plays content/levels/battles/NAME.xml with wargame (build it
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
TRIES = 8 # of numbers of units and ranks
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
        """The text with so many of the free ones, and so many ranks to share out, at each difficulty."""
        text = self.text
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

    def won(self, difficulty, enemies):
        """The share of victories; all of them when the mission is not allowed to have so few enemies. The nearer it is to what is wanted,
        the more battles are played."""
        key = difficulty, enemies
        if key not in self.played:
            won = battles = 0
            aim, step = self.aims[difficulty], 20
            allowed = self.write(dict.fromkeys(DIFFICULTIES, enemies))
            while allowed and battles < self.times and abs(won - aim * battles) <= 2 * (aim * (1 - aim) * battles) ** .5:
                told = run("build/play/wargame", self.level, difficulty, f"times={step}", f"from={battles}", f"cores={self.cores}").stdout
                won += round(int(re.search(rf"^{self.level} .*?(\d+)%", told, re.M)[1]) * step / 100)
                battles += step
            self.played[key] = won / battles if allowed else 1
        return self.played[key]

    def most(self, difficulty, ranks):
        """The largest number of units with which he still wins often enough."""
        low, high = 0, len(self.free) + 1
        while high - low > 1:
            middle = (low + high) // 2
            if self.won(difficulty, (middle, ranks)) >= self.aims[difficulty]:
                low = middle
            else:
                high = middle
        return low

    def best(self, difficulty, fewest, lowest):
        """One unit or rank can turn a whole battle, both ways, so all that are near are tried until one does."""
        most = max(fewest, self.most(difficulty, lowest))
        tried = [(units, ranks) for ranks in range(lowest, lowest + 2 * len(self.enemies) + 1, 2)
                 for units in (most, most + 1, most - 1) if fewest <= units <= len(self.free)]
        tried.sort(key=lambda e: e[1] - lowest + 3 * abs(e[0] - most))
        off = lambda e: abs(self.won(difficulty, e) - self.aims[difficulty])
        return next((e for e in tried[:TRIES] if off(e) <= NEAR[difficulty]), None) or min(tried[:TRIES], key=off)

    def tune(self):
        wanted, fewest, lowest = {}, 0, 0
        for d in DIFFICULTIES:
            wanted[d] = self.best(d, fewest, lowest)
            fewest, lowest = wanted[d]
            print(self.name, d, wanted[d], f"{self.won(d, wanted[d]):.0%}", flush=True)
        self.write(wanted)
        print(run("build/play/wargame", self.level, "times=100", "idle=0", f"cores={self.cores}").stdout, flush=True)


if __name__ == "__main__":
    options = dict(a.split("=") for a in sys.argv[1:] if "=" in a)
    for battle in (a for a in sys.argv[1:] if "=" not in a):
        Battle(battle, int(options.get("times", 100)), int(options.get("cores", 3))).tune()
