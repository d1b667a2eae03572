"""Who looks how. A character of the sample tables without an entry here gets a look by its number and element."""
import json
from dataclasses import replace

from . import monsters
from .faces import Face
from .files import ROOT
from .monsters import Monster
from .people import Person

TABLES = ROOT.parent / "sample/tables"
WHITE, GOLD, NIGHT = "#fbf6ea", "#f2c14e", "#3a3550"
TAN, BROWN = "#f3c79e", "#cf9468"
ELEMENT_COLORS = {1: "#d8432f", 2: "#3b82c4", 3: "#4a9e5c", 4: "#e0aa26", 5: "#8b98a5"}


def trainee(belt, hair, head, eyes):
    return Person(hair, "#8a5a3a", head + " headband", "sleeves trousers tunic lapels sash", WHITE, "#d9d2c2", WHITE, belt, "gm003001",
                  eyes=eyes, fringe="short" if eyes == "keen" else "full", size=0.96)


SERIN = Person("#e8583a", "#f0a028", "ponytail ribbon cowlick", "puffs gloves skirt stockings boots belt bow", WHITE, GOLD, "#cf3a32", "#cf3a32",
               "wp001001", "wp001002", tips="#ffb052")
LOOKS = {
    100101: SERIN,
    100102: replace(SERIN, head="long circlet cowlick", clothes="sleeves gloves skirt stockings boots belt breastplate pauldrons cape", bottom=WHITE,
                    boots="#b8322c", left="", trophy="wp001003"),
    100201: Person("#2f4f8f", "#4aa8e0", "spiky", "sleeves gloves trousers boots tunic belt breastplate pauldrons", "#3b74b8", WHITE, NIGHT, "#5fd0e8",
                   "wp000005", "wp002001", "guard", "short", "keen", TAN, build=1.25, size=1.08),
    100301: Person("#8fcf62", "#3aa878", "twintails flower", "puffs skirt boots mantle bow", WHITE, "#fff0b0", "#4fa866", "#f58aa0", "wp003001",
                   stance="staff", tips="#e4f08a", size=0.94),
    100401: Person("#5a3c28", "#b07a2a", "spiky headband", "gloves baggy lapels sash beads", "#d9a032", "#7a4e2a", "#6e5a48", "#b8502e", "wp004001", "wp004001",
                   "guard", "short", "keen", BROWN, build=1.42, size=1.12),
    100501: Person("#c98a3e", "#4fb060", "crop post_cap", "puffs gloves shorts boots buttons satchel scarf", "#3f9c68", WHITE, "#38584a", "#f5d04a", "wp005001",
                   fringe="swept", eyes="keen", size=0.95),
    100601: Person("#9fd2f0", "#3f7fd8", "bob beret", "wide_sleeves shorts boots tunic buttons satchel", "#4f8fd8", WHITE, "#33507e", "#8fe0b8", "wp006001",
                   stance="staff", size=0.92),
    100701: Person("#3c2a44", "#e8a820", "long circlet", "bangles baggy sash beads scarf", "#f2b632", GOLD, "#fff0d0", "#c8407a", "wp007001", "wp007001",
                   fringe="parted", skin=BROWN, tips="#8a4a9a", boots=GOLD, size=1.02),
    102501: Person("#b8743a", "#6aa83c", "braids straw_hat", "puffs gloves skirt boots apron bow", "#f2c64a", WHITE, "#8a9a48", "#e0583c", "wp025001",
                   stance="staff", fringe="swept", skin="#fbd8b4"),
    102801: Person("#b8302c", "#f08a28", "spiky goggles", "puffs gloves trousers boots belt scarf", "#4a4458", "#f0a040", "#8a5c3c", "#f07030", "wp012001",
                   fringe="short", eyes="keen", skin=TAN, tips="#f07030", build=1.08),
    103802: Person("#3458b8", "#48d8e0", "long fins glasses", "wide_sleeves robe mantle bow", WHITE, "#8fe8f0", "#27407f", "#48c0d8", "wp038001", "wp038002",
                   fringe="swept", tips="#6fe8e0", boots=NIGHT, size=1.03),
    103902: Person("#d8342c", "#ffc428", "mane beast_ears", "gloves baggy boots belt breastplate fur cape tail", NIGHT, GOLD, "#4a3a44", "#a82428", "wp039001", "",
                   "guard", "swept", "keen", TAN, "#40222c", "#33283a", 1.3, 1.12),
    104002: Person("#eef4ee", "#38c098", "long wings cowlick", "wide_sleeves skirt boots sash cape bow", WHITE, GOLD, "#7fd8b8", "#48b8a0", "wp040001",
                   stance="staff", tips="#8fe8c8", boots=WHITE),
    200401: Person("#f0b848", "#7a5ac8", "bob tall_hat glasses", "wide_sleeves shorts boots tunic buttons bow", "#7a58b8", GOLD, NIGHT, "#f0604a", "wp038002",
                   stance="staff", fringe="swept", size=0.86),
    200601: trainee("#d8432f", "#4a3028", "spiky", "keen"),
    200602: trainee("#3b82c4", "#2c3448", "crop", "keen"),
    200701: trainee("#4a9e5c", "#6b4630", "buns", "round"),
    200702: trainee("#e8b828", "#3a2c34", "bob", "round"),
    200801: Person("#f08a3a", "#3a88c8", "spiky moustache", "sleeves trousers tunic buttons bow", "#d83a4a", WHITE, WHITE, GOLD, "wp008001",
                   stance="staff", fringe="none", eyes="keen", build=1.15),
    201001: Person("#d5dbe4", "#4a78b0", "topknot beard", "wide_sleeves baggy tunic lapels sash", "#35558a", WHITE, NIGHT, "#22283c", "gm003001",
                   fringe="none", eyes="keen", skin=TAN, build=1.25, size=1.06),
    201101: Person("#b8a0dc", "#58a878", "long buns", "wide_sleeves robe lapels sash beads", "#e8f4dc", "#6ab080", "#5a9c78", "#e8a048", "wp040001",
                   stance="staff", fringe="parted", eyes="calm"),
    201201: Person("#58c8b8", "#f0d838", "mane", "sleeves baggy boots belt scarf cape", "#4a5878", "#c8f0e8", NIGHT, "#2f7f78", "wp012002",
                   fringe="swept", eyes="keen", tips="#f0f8a0", build=1.1, size=1.05),
    201401: Person("#33303c", "#7a9a48", "ponytail cone_hat", "wide_sleeves baggy lapels sash scarf", "#5c8458", "#e0d8b8", "#4a4a52", "#a8483a", "wp014001",
                   fringe="parted", eyes="keen", skin=TAN, build=1.1, size=1.04),
    201501: Person("#e4e2e0", "#a87828", "crop tall_hat beard", "wide_sleeves robe mantle", NIGHT, GOLD, "#4a4466", GOLD, "wp015001",
                   stance="staff", fringe="none", eyes="keen", build=1.2, size=1.04),
    300101: Monster(monsters.ember, Face("#a8401c", kind="bead"), "hop", 0.85),
    300201: Monster(monsters.dewdrop, Face("#2858b8", kind="bead"), "hop", 0.85),
    300301: Monster(monsters.bird, Face("#28784c", kind="bead"), "fly", 0.75),
    300401: Monster(monsters.turtle, Face("#7a5420", kind="bead"), "trot", 1.25),
    300501: Monster(monsters.wolf, Face("#28b0e0", "#33406a", "fierce"), "trot", 1.1),
    302801: Monster(monsters.colossus, Face("#ff4a1c", "#241c28", "fierce"), "stomp", 1.9),
    302901: Monster(monsters.old_tree, Face("#58a828", "#5fa048", "fierce"), "stomp", 1.8),
}
KEGARE = Monster(monsters.kegare, Face("#e03868", "#1c1428", "fierce"), "hop")


def code_of(character_id):
    kind = {1: "ch", 2: "np", 3: "mt"}[character_id // 100000]
    return f"{kind}{character_id // 100 % 1000:03}{character_id % 100:03}"


def look_of(row):
    number = row["characterId"]
    if number in LOOKS:
        return LOOKS[number]
    kin = [look for other, look in LOOKS.items() if other // 100 == number // 100]
    kin = kin or [look for other, look in LOOKS.items() if (other >= 300000) == (number >= 300000)]
    look = kin[number // 100 % len(kin)]
    color = ELEMENT_COLORS[row["elementType"]]
    return look if isinstance(look, Monster) else replace(look, top=color, iris=color)


def characters():
    return json.loads((TABLES / "mCharacter.json").read_text())
