"""What stands on the boards, and how the war for Europe begins: tools/levels compiles the texts in content/levels/. It writes with the game's
own records, so it is a program of the game's build, which is built here when something is to be compiled."""
import os, re, subprocess
import xml.etree.ElementTree as ET

from package import CONTENT, TOOLS, Job

PROJECT, TEXTS = TOOLS.parent, CONTENT / "levels" / "battles"
VARIANTS = {True: ("1", "2", "3"), False: ("attack", "defend")}    # difficulties of missions; battlefields


def jobs():
    texts, outputs = sorted(TEXTS.glob("*.xml")), []
    for text in texts:
        name = ET.parse(text).getroot().get("name")
        mission = name.startswith("Level_")
        outputs += ["MissionLevel/%s%s.xml" % ("" if mission else "battleMode/", name)] + ["%s_%s.assets" % (name, v) for v in VARIANTS[mission]]
    outputs.append("battlemode_map_01.assets")
    inputs = [*texts, CONTENT / "levels" / "europe_1805.xml", *(CONTENT / "levels" / "grounds").glob("*.xml"), *(CONTENT / "tables").rglob("*.xml"), CONTENT / "texts" / "en" / "msg.txt"]
    return [Job(outputs, make, (), sorted(inputs), sorted(code()), 10, True)]


def code():
    """The sources that decide what stands in the files: the program's own, all headers that they read, directly or not, and the code beside those
    that they name themselves or that say how a record is written."""
    found, waiting = set(), [TOOLS / "levels.cpp", *(TOOLS / "levels").glob("*.cpp")]
    while waiting:
        file = waiting.pop()
        if file in found:
            continue
        found.add(file)
        text = file.read_text(encoding="utf-8")
        headers = [header for name in re.findall(r'^#include "(.+)"', text, re.M) if (header := find(name, file.parent))]
        beside = [header.with_suffix(".cpp") for header in headers if TOOLS in file.parents or "fields(S" in header.read_text(encoding="utf-8")]
        waiting += headers + [source for source in beside if source.exists()]
    return found


def find(header, folder):
    return next((place for base in (folder, PROJECT / "src", TOOLS) if (place := (base / header).resolve()).exists()), None)


def make(paths):
    package = os.path.commonpath(paths)
    start = ["cmake", "--preset", "play"], ["flock", "build/lock", "cmake", "--build", "--preset", "play", "--target", "marshal-levels"]    # play may build, too
    for command in start[(PROJECT / "build/play/build.ninja").exists():] + ([str(PROJECT / "build/play/marshal-levels"), str(CONTENT), package],):
        done = subprocess.run(command, cwd=PROJECT, stdout=subprocess.PIPE, stderr=subprocess.STDOUT, text=True)
        if done.returncode:
            raise RuntimeError(done.stdout.strip())
