"""What stands on the boards, and how the war for Europe begins: tools/levels compiles the texts in content/levels/. It writes with the game's
own records, so it is a program of the game's build, which is built here when something is to be compiled."""
import os, subprocess, sys
import xml.etree.ElementTree as ET
from pathlib import Path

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
    code = [TOOLS / "levels.cpp", *(TOOLS / "levels").glob("*"), *(PROJECT / "src").glob("board/battle_records.*"), *(PROJECT / "src").glob("board/climate.*"), *(PROJECT / "src").glob("units/pieces_data.*"),
            *(PROJECT / "src").glob("battlemode/*_data.*")]
    return [Job(outputs, make, (), sorted(inputs), sorted(code), 10, True)]


def make(paths):
    package = os.path.commonpath(paths)
    start = ["cmake", "--preset", "play"], ["flock", "build/lock", "cmake", "--build", "--preset", "play", "--target", "marshal-levels"]    # play may build, too
    for command in start[(PROJECT / "build/play/build.ninja").exists():] + ([str(PROJECT / "build/play/marshal-levels"), str(CONTENT), package],):
        done = subprocess.run(command, cwd=PROJECT, stdout=subprocess.PIPE, stderr=subprocess.STDOUT, text=True)
        if done.returncode:
            raise RuntimeError(done.stdout.strip())
