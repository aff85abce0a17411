#!/usr/bin/env python3
"""Makes missions as hard as they should be: tune.py NAME... [times=60 cores=3] plays content/levels/battles/NAME.xml with wargame (build it
first), and changes which of the enemy's units come at which difficulty, and their ranks, until the plain plan wins as often as it should. On
hard it also gives the player as much time as keeps the careful plan from winning too often: patience needs rounds.

Units join in the order in which they stand in the text, those of easier difficulties first; who is named by a task or an event, or stands
guard on a place that decides, stays. Harder never means fewer units or lower ranks. So to make a mission harder than it can get, add units
at the end; to make it easier, take some of the player's away."""
import re
import subprocess
import sys
from dataclasses import dataclass
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
DIFFICULTIES = ["easy", "normal", "hard"]
AIMS = {"easy": .77, "normal": .4, "hard": .1}
CAREFUL = .2, .4  # on hard
FIRST = "lodi"    # nobody should lose it on easy
NEAR = {"easy": .08, "normal": .06}
PURSE, PURSES = 60, 5
MOST_RANKS = 2
UNIT = re.compile(r' *<unit sign="(.)" is="([^"]*)"[^>]*/>\n')
TIME = re.compile(r'(?<=<tasks>)(\s*<(?:occupy|clear|movet)[^>]*) rounds="([^"]*)"')  # who has to hold out can't be hurried


def run(*command):
    return subprocess.run([str(c) for c in command], cwd=ROOT, capture_output=True, text=True)


def attribute(line, name):
    found = re.search(f' {name}="([^"]*)"', line)
    return found and found[1]


def for_each(text):
    """What an attribute says at each difficulty."""
    values = (text or "0").split("|")
    return [int(values[i if len(values) > 1 else 0]) for i in range(3)]


def written(values):
    return "|".join(map(str, values if len(set(values)) > 1 else values[:1]))


@dataclass(frozen=True)
class Enemy:
    """How strong he is at a difficulty."""
    units: int = 0   # of those that are free to come
    ranks: int = 0   # to share out
    money: int = 0   # more for the player
    rounds: int = 0  # that the player has; 0: as many as the text says


class Battle:
    def __init__(self, name, times, cores):
        self.name, self.times, self.cores = name, times, cores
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
        time = TIME.search(self.text)
        self.rounds = for_each(time[2]) if time else None
        self.least = next(n for n in range(len(self.free) + 1) if self.write(dict.fromkeys(DIFFICULTIES, Enemy(n))))  # stars count enemies
        self.most = len(self.free) - self.least + MOST_RANKS * len(self.enemies) // 2

    def joins(self, unit):
        """The first difficulty at which it comes."""
        return min(DIFFICULTIES.index(d) for d in (attribute(unit[0], "on") or "easy").split())

    def with_enemies(self, wanted):
        money = [m + wanted[d].money for m, d in zip(for_each(attribute(self.text, "money")), DIFFICULTIES)]
        text = re.sub(' money="[^"]*"', f' money="{written(money)}"', self.text, count=1)
        if self.rounds:
            rounds = written([wanted[d].rounds or r for r, d in zip(self.rounds, DIFFICULTIES)])
            text = TIME.sub(lambda t: f'{t[1]} rounds="{rounds}"', text, count=1)
        for place, unit in enumerate(self.enemies):
            line = re.sub(' rank="[^"]*"', "", unit[0])
            if unit in self.free:
                on = [d for d in DIFFICULTIES if self.free.index(unit) < wanted[d].units]
                if not on:
                    board = re.search(r"(?<=<board>).*?(?=</board>)", text, re.S)[0]
                    without = re.sub(r"(?<=\S)" + re.escape(unit[1]) + r"(\S*)", r"\1 ", board)
                    text = text.replace(board, re.sub(" +\n", "\n", without)).replace(unit[0], "")
                    continue
                line = re.sub(' on="[^"]*"', "", line)
                if len(on) < 3:
                    line = line.replace("/>", f' on="{" ".join(on)}"/>')
            ranks = [(wanted[d].ranks + len(self.enemies) - 1 - place) // len(self.enemies) for d in DIFFICULTIES]
            if any(ranks):
                line = line.replace(f'is="{unit[2]}"', f'is="{unit[2]}" rank="{written(ranks)}"', 1)
            text = text.replace(unit[0], line)
        return text

    def write(self, wanted):
        self.file.write_text(self.with_enemies(wanted))
        made = run("build/play/marshal-levels", "content", "build/package", self.name)
        return made.returncode == 0

    def play(self, wanted, *plan):
        """The share of victories at each of the difficulties; None when the mission is not allowed to have such enemies."""
        full = {d: wanted.get(d, next(iter(wanted.values()))) for d in DIFFICULTIES}
        if not self.write(full):
            return None
        told = run("build/play/wargame", *plan, self.level, *wanted, f"times={self.times}", "idle=0", f"cores={self.cores}").stdout
        rows = re.findall(rf"^{self.level} .*? (easy|normal|hard) +(\d+)%", told, re.M)
        return {d: int(share) / 100 for d, share in rows}

    def enemy(self, strength, rounds=0):
        """First more units come, then higher ranks; where the fewest are too many, the player has more money to raise troops."""
        units = min(self.least + max(strength, 0), len(self.free))
        return Enemy(units, 2 * max(0, self.least + strength - units), PURSE * max(0, -strength), rounds)

    def tune_by_plain(self):
        """Halves what is open at easy and normal at once."""
        low, high = dict.fromkeys(NEAR, -PURSES), dict.fromkeys(NEAR, self.most)
        best, open_ = {}, set(NEAR)
        while open_:
            now = {d: (low[d] + high[d]) // 2 for d in NEAR if d in open_}
            shares = self.play({d: self.enemy(s) for d, s in now.items()})
            for d, strength in now.items():
                off = shares[d] - self.aims[d] if shares else 1
                if d not in best or abs(off) < abs(best[d][0]):
                    best[d] = off, strength
                if off > 0:
                    low[d] = strength + 1
                else:
                    high[d] = strength - 1
                if abs(off) <= NEAR[d] or low[d] > high[d]:
                    open_.discard(d)
        return {d: best[d][1] for d in NEAR}

    def tune_by_both(self, least):
        """How strong the enemy is on hard, and how much time there is: for each time the strength that the careful plan needs, then whichever
        suits the plain one best."""
        best = None
        times = [round(self.rounds[1] * share) for share in (1, .8, .9, .7, .6, 1.15)] if self.rounds else [0]
        for rounds in times:
            low, high, nearest = least, self.most, None
            while low <= high:
                strength = (low + high) // 2
                shares = self.play({"hard": self.enemy(strength, rounds)}, "careful")
                off = shares["hard"] - sum(CAREFUL) / 2 if shares else 1
                if shares and (not nearest or abs(off) < abs(nearest[0])):
                    nearest = off, strength
                if abs(off) < .05:
                    break
                if off > 0:
                    low = strength + 1
                else:
                    high = strength - 1
            if not nearest:
                continue
            plain = self.play({"hard": self.enemy(nearest[1], rounds)})["hard"]
            careful = sum(CAREFUL) / 2 + nearest[0]
            off = 2 * abs(plain - self.aims["hard"]) + max(CAREFUL[0] - careful, careful - CAREFUL[1], 0)
            best = min(best or (off + 1,), (off, nearest[1], rounds, plain, careful))
            if off < .1:
                break
        return best

    def tune(self):
        easier = self.tune_by_plain()
        easier["easy"] = min(easier.values())
        _, strength, rounds, plain, careful = self.tune_by_both(easier["normal"])
        wanted = {d: self.enemy(s) for d, s in easier.items()} | {"hard": self.enemy(strength, rounds)}
        shares = self.play({d: wanted[d] for d in easier})
        self.write(wanted)
        print(f"{self.name:12} easy {shares['easy']:4.0%}  normal {shares['normal']:4.0%}  hard {plain:4.0%} careful {careful:4.0%}   ",
              *(f"{w.units}+{w.ranks} {w.money} {w.rounds}" for w in wanted.values()), flush=True)


if __name__ == "__main__":
    options = dict(a.split("=") for a in sys.argv[1:] if "=" in a)
    for battle in (a for a in sys.argv[1:] if "=" not in a):
        Battle(battle, int(options.get("times", 60)), int(options.get("cores", 3))).tune()
