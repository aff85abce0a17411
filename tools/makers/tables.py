"""The game's tables: the numbers of content/tables/ with the texts of content/texts/LANGUAGE/, and the text tables msg.txt.

An element of the texts belongs to the element of the table that has the same ids; where it names none, to the one at
the same place. Every element stays on its line, so that a complaint of the game names the line to mend.
"""
import re
from pathlib import Path
from xml.parsers import expat
from xml.sax.saxutils import quoteattr

from package import CONTENT, Job

TABLES, TEXTS = CONTENT / "tables", CONTENT / "texts"
LANGUAGES = sorted(p.name for p in TEXTS.iterdir() if p.is_dir())
IDS = ("id", "ID", "groupId", "scenarioID", "index")

# The elements of each table from the outside in. Those of the first list are the same in every language.
NEUTRAL = {
    "TypeGroup": "Types/item", "product": "Config/country/item/productType", "medal": "Medal/Item", "level_info": "Level/Item",
    "easterExchange": "exchange/Item", "scatterParam": "scatterParam/param", "easterPayStep": "pay/Item",
    "judge_value": "Judge/Info", "ChristmasExchange": "exchange/Item", "ChristmasPayStep": "pay/Item",
    "AiState": "AiState/Item", "AiAttack": "AiBehavior/Item", "AiDefent": "AiBehavior/Item", "AiBuild": "AiBehavior/Item",
    "AiDiplomacy": "AiBehavior/Item", "rebel": "rebel/Item", "view": "UIView/view", "release": "Release/Item",
    "offers": "Offers/Item",
    "ai/units": "Graphs/graph/do/if", "ai/products": "Graphs/graph/do/if", "ai/counters": "Counters/row",
}
LOCALISED = {
    "pieces": "Pieces/Item", "level": "Levels/Item", "levelTask": "Tasks/Item", "passiveSkill": "Skills/Item",
    "mainSkill": "Skills/Item", "general": "General/Item", "Randomgeneral": "General/Item", "cinema": "Cinemas/Cinema/frame",
    "country": "Countries/country", "Science": "Techs/Item", "help": "Help/Item", "shop": "Shop/Item", "shop_ios": "Shop/Item",
    "dailyReward": "Reward/Group/Item", "inset": "Inset/Group/Item", "giftCard": "Reward/Item", "starAward": "Reward/Item",
    "tips": "Tips/Tip/Item", "daily_task": "Task/Item", "Scenario": "Scenario/Item/Data", "city": "city/Item",
    "Legionlv": "Legionlv/Info", "namelegion": "Namelegion/Item", "Mapbuilding": "Mapbuilding/Info",
    "specialoffer": "SpecialOffer/Group", "questionnaire": "questionnaire/Group/Item", "DiplomacyFriend": "DiplomacyFriend/item",
    "TechReformData": "TechReformData/Info", "startGuid": "cinema/Item",
}

LIKE = {"shop_ios": "shop"}  # a table without files of its own is the same as another one


class Fault(RuntimeError):
    pass


class Element:
    def __init__(self, file, line, tag, values):
        self.place = f"{Path(file).relative_to(CONTENT)}:{line}"
        self.line, self.tag, self.values, self.children = line, tag, values, []

    def ids(self):
        return {k: v for k, v in self.values.items() if k in IDS}

    def __str__(self):
        return f"<{' '.join([self.tag, *(f'{k}={quoteattr(v)}' for k, v in self.ids().items())])}>"


def read(file, shape):
    """The root element of a file whose elements have the given shape."""
    tags, open_elements, root = shape.split("/"), [], []
    parser = expat.ParserCreate()

    def start(tag, values):
        e = Element(file, parser.CurrentLineNumber, tag, values)
        depth = len(open_elements)
        if depth >= len(tags) or tag != tags[depth]:
            raise Fault(f"{e.place}: {e} is unknown here" + (f", <{tags[depth]}> is expected" if depth < len(tags) else ""))
        (open_elements[-1].children if open_elements else root).append(e)
        open_elements.append(e)

    parser.StartElementHandler = start
    parser.EndElementHandler = lambda tag: open_elements.pop()
    try:
        parser.Parse(Path(file).read_bytes(), True)
    except expat.ExpatError as error:
        raise Fault(f"{Path(file).relative_to(CONTENT)}:{error.lineno}: {expat.errors.messages[error.code]}") from None
    return root[0]


def counterpart(text, place, numbers):
    """The child of `numbers` to which a text belongs that stands at the given place among its own."""
    ids = text.ids()
    if not ids:
        found = numbers.children[place:place + 1]
    else:
        found = [e for e in numbers.children if ids.items() <= e.values.items()]
    if len(found) != 1:
        raise Fault(f"{text.place}: {text} has {'no' if not found else 'more than one'} counterpart below {numbers.place}")
    return found[0]


def merge(numbers, texts):
    """Adds the texts of one language to the numbers, from the outside in."""
    for name, value in texts.values.items():
        if name in IDS and numbers.values.get(name) == value:
            continue
        if name in numbers.values:
            raise Fault(f'{texts.place}: {texts} has "{name}", and so has {numbers.place}')
        numbers.values[name] = value
    having = set()
    for place, text in enumerate(texts.children):
        e = counterpart(text, place, numbers)
        if id(e) in having:
            raise Fault(f"{text.place}: {text} stands here twice")
        having.add(id(e))
        merge(e, text)
    if missing := [e for e in numbers.children if having and id(e) not in having]:
        raise Fault(f"{missing[0].place}: {missing[0]} has no texts below {texts.place}")
    numbers.place = texts.place                      # what is still missing is missing there


def same_texts(one, other):
    """Complains about a text that one language has and another lacks."""
    for a, b in ((one, other), (other, one)):
        if missing := a.values.keys() - b.values.keys():
            raise Fault(f'{b.place}: {b} lacks "{sorted(missing)[0]}", which {a.place} has')
    if len(one.children) != len(other.children):
        raise Fault(f"{other.place}: {other} has {len(other.children)} elements, {one.place} has {len(one.children)}")
    for a, b in zip(one.children, other.children):
        same_texts(a, b)


def written(root):
    out, line = ['<?xml version="1.0" encoding="UTF-8"?>'], 1

    def write(e):
        nonlocal line
        out.append("\n" * (e.line - line) + "".join([f"<{e.tag}", *(f" {k}={quoteattr(v)}" for k, v in e.values.items())]))
        line = max(line, e.line)
        out.append(">" if e.children else "/>")
        for child in e.children:
            write(child)
        if e.children:
            out.append(f"</{e.tag}>")

    write(root)
    return "".join(out) + "\n"


def neutral(out, table, shape):
    out[0].write_text(written(read(table, shape)), encoding="utf-8")


def localised(out, table, shape, texts):
    """One table for each language; `texts` is empty for a table without texts."""
    read_texts = [read(t, shape) for t in texts]
    tables = [read(table, shape) for _ in out]
    for numbers, text in zip(tables, read_texts):
        merge(numbers, text)
    for other in tables[1:]:
        same_texts(tables[0], other)
    for path, numbers in zip(out, tables):
        path.write_text(written(numbers), encoding="utf-8")


def messages(file):
    """Key to line number and text, of a text table."""
    found = {}
    for number, line in enumerate(Path(file).read_text(encoding="utf-8").split("\n"), 1):
        key, equals, text = line.partition("=")
        if not equals or line.startswith("#"):
            if line and not line.startswith("#"):
                raise Fault(f"{Path(file).relative_to(CONTENT)}:{number}: there is no = in this line")
            continue
        if key in found:
            raise Fault(f"{Path(file).relative_to(CONTENT)}:{number}: {key} stands in line {found[key][0]} already")
        found[key] = number, text
    return found


def text_tables(out, *files):
    """The text tables of all languages; they must have the same keys, and the same values to fill in."""
    all_texts = [messages(f) for f in files]
    names = [Path(f).relative_to(CONTENT) for f in files]
    every = {key: (name, number, text) for name, texts in zip(names, all_texts) for key, (number, text) in texts.items()}
    for name, texts in zip(names, all_texts):
        for key, (where, line, other) in every.items():
            if key not in texts:
                raise Fault(f"{name}: {key} is missing; {where}:{line} has it")
            number, text = texts[key]
            if set(re.findall(r"\{\d\}", text)) != set(re.findall(r"\{\d\}", other)):
                raise Fault(f"{name}:{number}: {key} has other values to fill in than in {where}:{line}")
    for path, file in zip(out, files):
        path.write_bytes(Path(file).read_bytes())


def fault(out, text):
    raise Fault(text)


def table_job(name, languages):
    source = name if name not in LIKE or (TABLES / f"{name}.xml").exists() else LIKE[name]
    table, texts = TABLES / f"{source}.xml", [TEXTS / l / f"{source}.xml" for l in languages]
    having = [t for t in texts if t.exists()]
    shape = NEUTRAL.get(name) or LOCALISED.get(name)
    out = [f"xmlData/{name}.xml"] if name in NEUTRAL else [f"xmlData/{l}/{name}.xml" for l in languages]
    wrong = ("the game has no such table" if not shape else
             "its numbers are missing in tables/" if not table.exists() else
             "it is the same in every language and has no texts of its own" if having and name in NEUTRAL else
             "not every language has its texts" if having and having != texts else "")
    if wrong:
        return Job(out, fault, (f"{name}.xml: {wrong}",))
    if name in NEUTRAL:
        return Job(out, neutral, (str(table), shape), [table], weight=.01)
    return Job(out, localised, (str(table), shape, tuple(map(str, having))), [table, *having], weight=.02)


def jobs():
    names = sorted({*LIKE} | {p.relative_to(folder).with_suffix("").as_posix()
                    for folder in (TABLES, *(TEXTS / l for l in LANGUAGES)) for p in folder.rglob("*.xml")})
    files = [TEXTS / l / "msg.txt" for l in LANGUAGES]
    messages_job = Job([f"xmlData/msg_{l}.txt" for l in LANGUAGES], text_tables, tuple(map(str, files)), files, weight=.01)
    return [messages_job, *(table_job(name, LANGUAGES) for name in names)]
