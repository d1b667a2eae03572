"""What an author of content gets wrong: sample/check names each mistake with its place."""

import re
import shutil
import sys
import tempfile
from importlib.machinery import SourceFileLoader
from importlib.util import module_from_spec, spec_from_loader
from pathlib import Path

HOME = Path(__file__).resolve().parent.parent.parent
sys.dont_write_bytecode = True
loader = SourceFileLoader("check", str(HOME / "sample/check"))
check = module_from_spec(spec_from_loader("check", loader))
loader.exec_module(check)

# In a table: what is written in place of what (or the row that is left out), what is said, and what stands in the line named.
SLIPS = (
    ("mItem", "}\n]", "},\n]", "Expecting value", "]"),
    ("mItem", '"itemId": 1010011', '"itemId": 1010011,', "Expecting property name", "1010011"),
    ("mItem", '"maxCount": 99, ', "", "maxCount is left out", "1010011"),
    ("mQuestStage", '"questEnergy": 3', '"questEnergy": "3"', "questEnergy is not a number", "첫 등불"),
    ("mChallengeQuestLayerEnemy", 'LayerOrder": 3', 'LayerOrder": 1', "the same row stands in", '"challengeQuestLayerOrder": 1'),
    ("mSkill", '"skillId": 1001012', '"skillId": 1001011', "skillId 1001011 stands in sample/tables/mSkill.json:3 too", "1001011"),
    ("mStoryMission", '"rewardGroupId": 10010', '"rewardGroupId": 9', "rewardGroupId 9: no such row in mReward", '"storyMissionId": 1,'),
    ("mQuestStageEnemyGroup", '"questEnemyGroupId": 101111', None, "wave 1 has no row in mQuestStageEnemyGroup", "첫 등불"),
    ("mQuestStageEnemy", '"questEnemyGroupId": 101111', None, "questEnemyGroupId 101111 has no row in mQuestStageEnemy", "101111"),
    ("mChallengeQuestStageEnemyUnit", 'Order": 1, "wave": 2', None, "wave 2 has no row for unit 1", '"challengeQuestStageId": 1,'),
    ("mCharacterStatus", '"characterId": 100101, "battleStatusType": 3', None, "100101 has no row in mCharacterStatus", "100101"),
    ("mDefaultSkill", '"skillId": 1001011', None, "100101 has no skill in mDefaultSkill that is always ready", "100101"),
    ("mCharacterAwaken", '"awakenLimitCharacterId": 100101', None, "100101 has no row in mCharacterAwaken", "100101"),
    ("mQuestStageFirstClearReward", '"questAreaId": 101, "difficultyType": 1, "questStageId": 1,', None, "its first clear has no row", "첫 등불"),
    ("mQuestStageRewardGroup", '"questAreaId": 101, "difficultyType": 1, "questStageId": 1,', None, "its treasure has no row", "첫 등불"),
    ("mCharacter", "ch001002/ch001002_btn", "ch001001/ch001001_btn", "ch001001_btn.png stands in sample/tables/mCharacter.json:2 too", "100102"),
    ("mQuestStageEnemyGroup", '"locatorPath": ""', '"locatorPath": "loc_x"', "3d/loc/loc_x.c3b is not there", "101111"),
    ("mQuestStage", '"waveIndices": "11"', '"waveIndices": "19"', "bg_qst01_wave09_01.c3b is not there", "첫 등불"),
    ("mQuestStage", '"battleBgmPath": ""', '"battleBgmPath": "bgm_x"', "sound/bgm/bgm_x is not there", "첫 등불"),
    ("mQuestStage", '"slotCount": 3', '"slotCount": 1', "slotCount 1 is not between 2 and 5", "첫 등불"),
    ("mSkillCondition", '"skillId": 1001011', None, "skill 1001011 has no row in mSkillCondition", "1001011"),
    ("mReward", '"rewardGroupId": 50017', None, "there is no reward 50017", "goods(105,"),
)
SCRIPTS = (
    ("damage(target, = 1)", "unexpected symbol near '='"),
    ("damage(targt, 1.5)", 'there is no "targt"'),
    ("end", "<eof> expected near 'end'"),
    ("damge(target, 1.5)", 'there is no "damge"'),
)


def faults(tables):
    try:
        return check.problems(check.Tables(tables))
    except SystemExit as end:
        return [str(end)]


def slip(path, old, new):
    text = path.read_text(encoding="utf-8")
    assert old in text, f"{path.name} has no {old}"
    changed = re.sub(rf"^.*{re.escape(old)}.*\n", "", text, flags=re.M) if new is None else text.replace(old, new, 1)
    path.write_text(changed, encoding="utf-8")


def is_named(fault, words, line, tables):
    place = re.match(r"(\S+?):(\d+): ", fault)
    if not place or words not in fault:
        return False
    path = tables / Path(place[1]).name if place[1].endswith(".json") else HOME / place[1]
    return line in path.read_text(encoding="utf-8").splitlines()[int(place[2]) - 1]


missed = []
with tempfile.TemporaryDirectory() as folder:
    tables = Path(folder) / "tables"
    for table, old, new, words, line in SLIPS:
        shutil.copytree(HOME / "sample/tables", tables)
        slip(tables / f"{table}.json", old, new)
        found = faults(tables)
        if not any(is_named(fault, words, line, tables) for fault in found):
            missed.append(f"{table}: {words}\n  but: {found}")
        shutil.rmtree(tables)

    script = Path(folder) / "assets/script/slip.lua"
    script.parent.mkdir(parents=True)
    rules = check.Tables(HOME / "sample/tables")
    for text, words in SCRIPTS:
        script.write_text(f"wait(1)\n{text}\n", encoding="utf-8")
        found = list(check.misspelt(rules, Path(folder)))
        if len(found) != 1 or not found[0].startswith(f"assets/script/slip.lua:2: {words}"):
            missed.append(f"{text}\n  but: {found}")

    (Path(folder) / "sample/assets/new comics").mkdir(parents=True)
    if not any(fault.startswith("sample/assets/new comics: ") for fault in check.unreachable_folders(rules, Path(folder))):
        missed.append("a folder with a blank in its name")

    check.shop.GOODS.append(check.shop.GOODS[0])
    if not any("has the id of goods 104" in fault for fault in check.unfit_offers(rules)):
        missed.append("two goods with one id")

print("\n".join(missed) or "each mistake is named")
sys.exit(bool(missed))
