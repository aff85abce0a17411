#!/usr/bin/env python3
"""Makes missions as hard as they should be: tune.py NAME... [times=40 cores=3 normal=40 hard=10] plays content/levels/battles/NAME.xml with wargame (build it and
play its careers first), and changes what the enemy has on normal and on hard until the plain plan wins so many of 100 there. Easy stays as
it is, and harder never means fewer or worse troops.

All his means grow together, so that no battle is hard by one of them alone: more units stand there and arrive, they are of better arms, have
higher ranks, generals and technologies. Those that easy lacks join in the order in which they stand in the text; who is named by a task or an
event stays. Where all of it is not enough, "more=6" first puts so many units round those that stand there, and lets half as many follow those that
arrive. Then look at what has come of it, and play it."""
import re
import subprocess
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
DIFFICULTIES = ["easy", "normal", "hard"]
NEAR = {"normal": .06, "hard": .03}
BETTER = {"militia": "line", "line": "grenadier", "grenadier": "guard", "hussar": "dragoon", "dragoon": "cuirassier", "lancer": "cuirassier",
          "cossack": "dragoon", "frigate": "liner"}
OTHER = {"line": ["grenadier", "dragoon", "horse_gun"]}  # so that not all become the same; whoever is named keeps his arm
COMMON = "cadence horses calibre ramrod flank_company sabres elevation kitchen vaccine spade academy".split()
TECHNOLOGIES = {"france": COMMON + "mixed_order gribeauval stud voltigeur musket larrey eagle cuirass metz reserve_cavalry".split(),
                "others": COMMON + "two_deep trakehner light_division krumper reverse_slope shrapnel iron_cross household block_trail".split(),
                "at sea": "copper toulon boulogne carronade blockade".split()}
GENERALS = {  # who was there, too
    "lodi": "melas", "arcole": "radetzky", "marengo": "radetzky", "austerlitz": "bagration liechtenstein yermolov", "auerstedt": "scharnhorst",
    "eylau": "bagration barclay platov", "wagram": "radetzky schwarzenberg", "borodino": "barclay", "berezina": "yermolov",
    "rivoli": "radetzky", "eylau_dusk": "davout soult", "leipzig": "ney drouot berthier", "laon": "napoleon drouot",
    "waterloo": "soult drouot"}
RECRUITS = {"on land": "line grenadier cannon dragoon line howitzer cuirassier grenadier".split(), "at sea": "frigate liner".split()}
SIGNS = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ@+$%!?;/^~_()[]{}"
ORDER = "sign is owner at from rank general level ai computer marks range wait".split()


def run(*command):
    return subprocess.run([str(c) for c in command], cwd=ROOT, capture_output=True, text=True)


def for_each(text):
    """What an attribute says at each difficulty."""
    values = text.split("|")
    return [values[i if len(values) > 1 else 0] for i in range(3)]


def written(values):
    return "|".join(values if len(set(values)) > 1 else values[:1])


class Enemy:
    """One of his units, or several alike, that stand in the text or arrive."""

    def __init__(self, element, named):
        self.text = element[0]
        self.kind = element[1]
        self.says = dict(re.findall(r' (\w+)="([^"]*)"', self.text))
        self.sign = self.says.get("sign")
        self.on = self.says.get("on", " ".join(DIFFICULTIES)).split()
        self.named = self.sign in named
        self.free = "easy" not in self.on and not self.named
        self.figure, self.general = (for_each(self.says.get(key, ""))[0] for key in ("is", "general"))
        self.rank, self.level = (int(for_each(self.says.get(key, "0"))[0] or 0) for key in ("rank", "level"))

    def write(self, states, on):
        """Its element, for what it is at each difficulty: figure, rank, general, level."""
        says = self.says | dict(zip(("is", "rank", "general", "level"), (written([str(s[i] or "") for s in states]) for i in range(4))))
        says["rank"] = written([str(s[1]) for s in states]) if any(s[1] for s in states) else ""
        says["on"] = " ".join(on) if len(on) < 3 else ""
        return f"<{self.kind}" + "".join(f' {key}="{says[key]}"' for key in [*ORDER, "on"] if says.get(key)) + "/>"


class Battle:
    def __init__(self, name, times, cores, more, normal, hard):
        self.name, self.times, self.cores = name, times, cores
        self.aims = {"normal": normal / 100, "hard": hard / 100}
        self.file = ROOT / "content/levels/battles" / f"{name}.xml"
        self.figures = {path.split("/")[-1] for path in re.findall(r'Spine="([^"]*)"', (ROOT / "content/tables/pieces.xml").read_text())}
        self.text = self.file.read_text()
        self.level = re.search(r'<level name="([^"]*)"', self.text)[1]
        self.own = re.search(r'sides="([^",]*)', self.text)[1].split()
        self.at_sea = "britain_liner" in self.text
        self.read()
        if more:
            self.reinforce(more)
            self.read()

    def read(self):
        self.text = re.sub(r"(<roundNum [^>]*)( on=[^>]*)>(<AddTroop [^>]*)/>(?=</roundNum>)", self.tell_who_comes, self.text)
        named = set("".join(re.findall(r'targets="([^"]*)"', self.text)))
        elements = [e for e in re.finditer(r"<(unit|AddTroop)\b[^>]*/>", self.text) if self.is_enemy(e[0])]
        self.enemies = [Enemy(e, named) for e in elements]
        self.known = for_each(re.search(r'technologies="([^"]*)"', self.text)[1])[0].split()
        all_ = TECHNOLOGIES["at sea" if self.at_sea else "others" if "france" in self.own else "france"]
        self.unknown = [t for t in all_ if t not in self.known]
        self.steps = self.ladder()

    def tell_who_comes(self, event):
        """Moves an event's difficulties to the unit that it brings, which may join on others as well."""
        when, on, who = event.groups()
        return f"{when}>{who}{on}/>" if self.is_enemy(who) else event[0]

    def is_enemy(self, element):
        country = re.search(r' is="([^"_|]*)_', element)
        return bool(country) and (re.search(r' owner="([^"]*)"', element) or country)[1] not in self.own

    # ------------------------------------------------------------ his means, one after the other
    def ladder(self):
        """Steps of all kinds, each kind spread evenly over the whole."""
        kinds = {"joins": [e for e in self.enemies if e.free], "arm": range(5), "rank": range(9), "level": range(3),
                 "technologies": range(0, len(self.unknown), 2), "general": GENERALS.get(self.name, "").split()}
        steps = [((i + .5) / len(steps), kind, step) for kind, steps in kinds.items() for i, step in enumerate(steps)]
        return [step[1:] for step in sorted(steps, key=lambda step: step[0])]

    def better(self, figure, place):
        country, arm = figure.split("_", 1)
        if place is not None and f"{country}_{OTHER.get(arm, [None])[place % len(OTHER.get(arm, [0]))]}" in self.figures:
            return f"{country}_{OTHER[arm][place % len(OTHER[arm])]}"
        while arm := BETTER.get(arm):
            if f"{country}_{arm}" in self.figures:
                return f"{country}_{arm}"
        return figure

    def after(self, steps):
        """Who is there then, and as what."""
        joined, levels = [s for kind, s in steps if kind == "joins"], sum(kind == "level" for kind, _ in steps)
        army = {}
        for place, e in enumerate(self.enemies):
            figure, rank = e.figure, e.rank
            for kind, step in steps:
                if kind == "arm" and (place + 3 * step) % 8 == 0:
                    figure = self.better(figure, None if e.named else place // 2)
                rank += kind == "rank" and (place + step) % 3 == 0
            if not e.free or e in joined:
                army[e] = [figure, min(rank, 5), e.general, e.level + levels if e.general else 0]
        for name in (s for kind, s in steps if kind == "general"):
            unled = [e for e in army if not army[e][2] and e.sign and "easy" in e.on]
            army[unled[len(unled) // 2]][2:] = name, 1 + levels
        return army

    def write(self, strengths):
        """The text with so many steps at each difficulty."""
        steps = [self.steps[:strengths.get(d, 0)] for d in DIFFICULTIES]
        armies, text = [self.after(s) for s in steps], self.text
        for e in self.enemies:
            on = [d for d, army in zip(DIFFICULTIES, armies) if e in army and (e.free or d in e.on)]
            if on:
                states = [army.get(e) or next(a[e] for a in armies if e in a) for army in armies]
                text = text.replace(e.text, e.write(states, on), 1)
            else:
                text = self.without(e, text)
        known = [" ".join(self.known + self.unknown[:2 * sum(kind == "technologies" for kind, _ in s)]) for s in steps]
        self.file.write_text(re.sub(r'technologies="[^"]*"', f'technologies="{written(known)}"', text, count=1))
        made = run("build/play/marshal-levels", "content", "build/package", self.name)
        if made.returncode:
            sys.exit(made.stderr)

    @staticmethod
    def without(enemy, text):
        text = re.sub(r"\n *(<roundNum [^>]*>)?" + re.escape(enemy.text) + r"(</roundNum>)?(?=\n)", "", text, count=1)
        if not enemy.sign:
            return text
        board = re.search(r"(?<=<board>).*?(?=</board>)", text, re.S)[0]
        cleared = re.sub(r"(?<=\S)" + re.escape(enemy.sign) + r"(\S*)", r"\1 ", board)
        return text.replace(board, re.sub(" +\n", "\n", cleared))

    # ------------------------------------------------------------ more of them
    def reinforce(self, number):
        """Puts units on free ground near those that stand there, out of reach of the player's, to join on hard."""
        board = re.search(r"(?<=<board>).*?(?=</board>)", self.text, re.S)[0]
        tiles = {}  # by place, twice as wide as a tile: the word, and where it stands in the text
        for row, line in enumerate(re.finditer(r"[^\n]*\S[^\n]*", board)):
            for column, word in enumerate(re.finditer(r"\S+", line[0])):
                tiles[2 * column + row % 2, row] = word[0], line.start() + word.start()
        signs = {e.sign for e in self.enemies if e.sign}
        players = set(re.findall(r'<(?:troops|unit) sign="(.)"', self.text)) - signs
        theirs, ours = ([at for at, (word, _) in tiles.items() if set(word[1:]) & who] for who in (signs, players))

        def apart(a, b):
            rows = abs(a[1] - b[1])
            return rows + max(0, abs(a[0] - b[0]) - rows) // 2
        ground = "~" if self.at_sea else ".-"
        free = [at for at, (word, place) in tiles.items()
                if word in ground and board[place + 1] == " " and min(apart(at, o) for o in ours) > 4]
        free.sort(key=lambda at: sorted(apart(at, t) for t in theirs)[:4])
        unused = [s for s in SIGNS if s not in board]
        kinds = RECRUITS["at sea" if self.at_sea else "on land"]
        country = max((e.figure.split("_")[0] for e in self.enemies), key=[e.figure.split("_")[0] for e in self.enemies].count)
        kinds = [f"{country}_{kind}" for kind in kinds if f"{country}_{kind}" in self.figures]
        lines = ""
        for i, (at, sign) in enumerate(zip(free[::2][:number], unused)):
            place = tiles[at][1] + 1
            board = board[:place] + sign + board[place + 1:]
            lines += f'  <unit sign="{sign}" is="{kinds[i % len(kinds)]}" on="hard"/>\n'
        last = max(self.text.index(e.text) for e in self.enemies if e.sign)
        end = self.text.index("\n", last) + 1
        text = self.text[:end] + lines + self.text[end:]
        text = text.replace("  </events>", self.waves(number // 2, kinds) + "  </events>")
        self.text = re.sub(r"(?<=<board>).*?(?=</board>)", lambda _: board, text, count=1, flags=re.S)

    def waves(self, number, kinds):
        """Where somebody arrives, others follow him three rounds later."""
        events = re.findall(r'<roundNum round="([^"]*)"(?:(?!</roundNum>).)*?(<AddTroop [^>]*>)', self.text, re.S)
        ends = int(for_each(re.search(r'<tasks>.*? rounds="([^"]*)"', self.text, re.S)[1])[2])
        waves = {re.search(r' at="(.)', arrival)[1]: int(for_each(round_)[2]) + 3 for round_, arrival in events if self.is_enemy(arrival)}
        return "".join(f'    <roundNum round="{round_}"><AddTroop is="{kinds[-1 - i % len(kinds)]}" at="{at}" on="hard"/></roundNum>\n'
                       for i, (at, round_) in enumerate(list(waves.items())[:number]) if round_ + 2 <= ends)

    # ------------------------------------------------------------ how hard it is
    def play(self, strengths, times=0):
        """The share of victories at each of the difficulties."""
        self.write(strengths)
        told = run("build/play/wargame", self.level, *strengths, f"times={times or self.times}", "idle=0", f"cores={self.cores}").stdout
        return {d: int(share) / 100 for d, share in re.findall(rf"^{self.level} .*? (easy|normal|hard) +(\d+)%", told, re.M)}

    def tune(self):
        """Halves what is open of both difficulties at once, then goes on in small steps with more battles."""
        low, high = dict.fromkeys(NEAR, 0), dict.fromkeys(NEAR, len(self.steps))
        for _ in range(5):
            now = {d: (low[d] + high[d]) // 2 for d in NEAR}
            shares = self.play(now)
            for d, strength in now.items():
                low[d], high[d] = (strength, high[d]) if shares[d] > self.aims[d] else (low[d], strength)
        best = {}
        for _ in range(4):
            now["hard"] = max(now.values())
            shares = self.play(now, 3 * self.times)
            off = {d: shares[d] - self.aims[d] for d in NEAR}
            best = min([best, dict(off=sum(map(abs, off.values())), now=dict(now), shares=shares)], key=lambda b: b.get("off", 9))
            if all(abs(off[d]) <= NEAR[d] for d in NEAR):
                break
            now = {d: min(max(now[d] + round(off[d] * 12 + (.5 if off[d] > 0 else -.5)) * (abs(off[d]) > NEAR[d]), 0), len(self.steps)) for d in NEAR}
        self.write(best["now"])
        print(f"{self.name:12}", *(f"{d} {best['shares'][d]:4.0%} with {best['now'][d]} of {len(self.steps)}  " for d in NEAR), flush=True)


if __name__ == "__main__":
    defaults = {"times": 40, "cores": 3, "more": 0, "normal": 40, "hard": 10}
    options = defaults | {key: int(value) for key, value in (a.split("=") for a in sys.argv[1:] if "=" in a)}
    for battle in (a for a in sys.argv[1:] if "=" not in a):
        Battle(battle, *options.values()).tune()
