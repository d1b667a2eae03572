"""Quests and training runs."""

from answers import theme
from answers.missions import earn
from answers.table import answers, order, page, revokes, veteran
from world import STATUSES, refuse_if

WIN = 1
CONTINUE_PRICE = 30
DROPS = ("c", "sb", "fg", "fe")
STORY_AREA, RUNE_SLOTS = 1, 6
DAILY_AREA, POINT_OF_BATTLES = 5, 2
TREASURE_RANK, TREASURE_REWARD = 21, 70016  # from grade E on, a run brings a ticket for an automatic one
MASTER_ROLE = 2
# Settings of runs: what a trainee adds to a gauge, the share of it that are drops, and the rainbow's chances to last.
LOGIN_BONUS_RANK, RANK_LOGIN_BONUS = 31, 4


# What battles of all kinds share.


def prepare_battle(player, enemies, **about):
    """Decides the drops before the battle. `enemies` are (wave, place, rank)."""
    chance, marks = player.world.random, player.boost_marks()
    coins, balls = (2 if mark > 1 else 1 for mark in marks.values())
    drops = []
    for wave, place, rank in enemies:
        drop = {"c": coins * (chance.randint(10, 30) + 2 * rank), "sb": balls * chance.randint(0, 3)}
        drop |= {"fg": int(chance.random() < 0.05), "fe": 0}
        drops.append({"w": wave, "ii": place} | drop)
    exp = sum(player.tables.highest("mEnemyExp", "rank", rank).get("exp", 10) for _, _, rank in enemies)
    player.data["battle"] = about | {"exp": exp, "drops": {key: sum(drop[key] for drop in drops) for key in DROPS}}
    return {"drl": drops, "us": player.us()} | marks


def end_battle(player, result, drops=None, **about):
    """Pays for a battle that was begun, and for no more than it offered."""
    battle = player.data.pop("battle", None)
    refuse_if(not battle or any(battle.get(key) != value for key, value in about.items()), "시작하지 않은 배틀입니다.")
    if drops is not None:
        player.drop({key: max(0, min(drops.get(key, 0), battle["drops"][key])) for key in DROPS})
    if result == WIN:
        player.add_exp(battle["exp"])
    return battle


def credited(player, reward):
    """Gives a reward, and says so in the form of a battle's answer."""
    answer = {"gt": reward["giftType"], "gi": reward["giftId"], "c": reward["count"]}
    brought = player.give(*reward.values())
    if "pc" in brought:
        answer |= brought["pc"] | {"c": 1}
        answer["gi"] = answer["gi"] or answer["ci"]  # a result shows a new character by the gift's id
    return answer | ({"r": brought["rl"][0]} if "rl" in brought else {})


# Quests.


def stage_keys(area, difficulty, stage):
    return {"questAreaId": area, "difficultyType": difficulty, "questStageId": stage}


def left_today(player, area):
    """How often an area may still be cleared today; None for without end."""
    limit = player.tables.first("mQuestArea", questAreaId=area).get("dailyClearableCount", 0)
    return max(0, limit - player.today().get(f"area{area}", 0)) if limit else None


@answers("quest/start", "tutorial/quest/start")
def start_quest(player, sent):
    keys = stage_keys(sent["questAreaId"], sent["difficultyType"], sent["questStageId"])
    stage = player.tables.first("mQuestStage", **keys)
    refuse_if(not stage or left_today(player, sent["questAreaId"]) == 0, "지금은 도전할 수 없는 퀘스트입니다.")
    event_id = player.tables.first("mQuestArea", questAreaId=sent["questAreaId"]).get("eventId")
    refuse_if(event_id and not theme.is_open(player, event_id, "event"), "이벤트는 종료되었습니다.")
    energy = player.in_force("mQuestStageConsumeEnergy", **keys).get("questEnergy", stage["questEnergy"])
    player.add_energy(-energy)
    enemies = [(enemy["wave"], enemy["internalId"], enemy["rank"]) for enemy in sent["enemyBattleCharacters"]]
    return prepare_battle(player, enemies, stage=keys, energy=energy)


@revokes("quest/start", "tutorial/quest/start", "challengequest/start")
def give_energy_back(player):
    player.add_energy(player.data.pop("battle", {}).get("energy", 0))


@page("kyokadamaquest.html")
def about_the_mine(world, query):
    return (
        "<h1>강화옥 광산</h1><p>수행 캐릭터의 레벨을 올리는 강화옥을 얻을 수 있는 퀘스트입니다. 어려운 스테이지일수록 많이 나옵니다."
        "<h2>하루 세 번</h2><p>모든 스테이지를 합쳐 하루에 세 번 클리어할 수 있습니다. 패배하면 횟수는 줄지 않습니다."
    )


def fit_to_stage(player, rune, stage):
    """In the story, a stage drops runes for the slot of its number; the seventh for any."""
    if stage <= RUNE_SLOTS:
        rune["pn"] = player.find("iUserRune", userRuneId=rune["uri"])["positionNo"] = stage


@answers("quest/finish")
def finish_quest(player, sent):
    keys, won = stage_keys(sent["qai"], sent["dt"], sent["qsi"]), sent["brt"] == WIN
    end_battle(player, sent["brt"], sent["dr"], stage=keys)
    if not won:
        return {"us": player.us(), "qla": {"t": "한 걸음 더!", "ad": "수행으로 더 강한 배틀 캐릭터를 키워 보세요."}}
    answer = {}
    is_first = not player.find("iUserQuestStage", **keys)
    best = (player.find("iUserQuestStage", **keys) or {}).get("clearTime", sent["ct"])
    player.note("iUserQuestStage", keys, clearTime=min(best, sent["ct"]))
    clears = (player.find("iUserQuestStageClearCount", **keys) or {}).get("clearCount", 0)
    player.note("iUserQuestStageClearCount", keys, clearCount=clears + 1)
    area = player.tables.first("mQuestArea", questAreaId=sent["qai"])
    today = player.today()
    today[f"area{sent['qai']}"] = today.get(f"area{sent['qai']}", 0) + 1

    if ordered := player.data.pop("nextDrop", None):
        answer["r"] = credited(player, player.rewards(ordered)[0])
    group = player.in_force("mQuestStageRewardGroup", **keys).get("questStageRewardGroupId")
    for chance in player.tables.all("mQuestStageReward", questStageRewardGroupId=group):
        if "r" not in answer and player.world.random.random() * 100 < chance["rate"] / 2:
            answer["r"] = credited(player, player.rewards(chance["rewardGroupId"])[0])
    if "r" in answer.get("r", {}) and area.get("areaType") == STORY_AREA:
        fit_to_stage(player, answer["r"]["r"], sent["qsi"])
    first = player.tables.first("mQuestStageFirstClearReward", **keys)
    if is_first and first:
        answer["fcr"] = credited(player, player.rewards(first["rewardGroupId"])[0])
    if points := player.add_event_points(POINT_OF_BATTLES, 10):
        answer["eventPoint"] = points
    if area.get("eventId"):
        answer |= theme.win(player, area["eventId"], keys, is_first, sent["ownBattleCharacters"])
    if area.get("areaType") == DAILY_AREA:
        answer["qlc"] = left_today(player, sent["qai"]) or 0
    return answer | player.progress("quest", stage=keys) | {"us": player.us()}


@order("drop")
def order_drop(player, group):
    """drop GROUP: the next quest that he wins drops the first reward of this group."""
    player.data["nextDrop"] = int(group)


@answers("quest/continue")
def continue_quest(player, sent):
    refuse_if(not player.data.get("battle"), "시작하지 않은 배틀입니다.")
    player.pay(3, CONTINUE_PRICE)
    return {"um": player.um()}


@answers("quest/supporter/list/get")
def fight_supporters(player, sent):
    leaders = [other.leaders() for other in player.strangers()]
    return {"efuil": player.data["follows"], "osl": [leader["lbc"] for leader in leaders if "lbc" in leader]}


# Training runs.


@answers("produce/start", "tutorial/produce/start")
def start_run(player, sent):
    player.own("iUserProduceCharacter", characterId=sent["characterId"])
    energy = player.in_force("mProduceConsumeEnergy", produceId=sent["produceId"]).get("consumeEnergy")
    player.add_energy(-(energy or player.tables.config(106, 20)))
    if sent["itemId"]:
        player.take_item(sent["itemId"], 1)
    key, today = f"run{sent['produceId']}", player.today()
    today[key] = today.get(key, 0) + 1
    player.data["run"] = {"produceId": sent["produceId"], "characterId": sent["characterId"]}
    return {"psct": today[key], "mainCharacter": player.statuses_at(sent["characterId"], 1), "us": player.us()}


@page("trainingTips/tipsList.html")
def about_runs(world, query):
    return (
        "<h1>특훈</h1><p>동료가 많이 모인 특훈일수록 포인트를 많이 얻습니다. 같은 특훈을 거듭하면 특훈 Lv.이 오릅니다."
        "<h2>스태미나</h2><p>스태미나가 적으면 특훈에 실패해 다칠 수 있습니다. 실패 확률이 오르면 휴식하세요."
        "<h2>인연</h2><p>인연이 깊은 동료가 자신의 특기 특훈에 오면 인연 부스터가 발생합니다."
        "<h2>능력 UP</h2><p>포인트는 써야 힘이 됩니다. 배틀 전에 스테이터스와 스킬을 올려 두세요."
    )


@page("produce/trainingGroundTips/01/tips.html")
def about_the_storm(world, query):
    return "<h1>태풍</h1><p>태풍이 부는 동안에는 산책과 스승 이벤트를 할 수 없습니다.<p>그동안 찾아오는 손님과 함께 특훈해 보세요."


@page("produce/trainingGroundTips/02/tips.html")
def about_limit_training(world, query):
    return (
        "<h1>극한특훈</h1><p>특훈을 하면 난이도가 오릅니다. 50부터 극한특훈을 발동할 수 있고, 100이 되면 버스트가 발생합니다."
        "<h2>케가레</h2><p>케가레가 나타난 특훈에서는 쓰러뜨린 수에 따라 난이도가 더 오릅니다."
    )


@page("produce/trainingGroundTips/03/tips.html")
def about_the_weather(world, query):
    return (
        "<h1>날씨</h1><p>함께 특훈한 동료의 속성에 따라 날씨 게이지가 찹니다."
        "<h2>무지개의 기적</h2><p>네 게이지가 모두 차면 무지개를 부를 수 있습니다. 모은 물방울은 포인트로 바뀝니다."
    )


def end_run(player, sent, points):
    """What each run brings, finished or not."""
    run = player.data.pop("run", None)
    refuse_if(not run or run["produceId"] != sent["produceId"], "진행 중인 수행이 없습니다.", 2305)
    points = max(0, min(points, 100000))
    marks = player.boost_marks()
    coins, balls = (2 if mark > 1 else 1 for mark in marks.values())
    reward = {"exp": 20 + points // 100, "firstEnergy": 0}
    reward |= {"coin": coins * (500 + points // 10), "strengthBall": balls * (5 + points // 500)}
    reward |= {"freeGem": 0, "trainerPoint": 1 + points // 5000}
    player.drop({"c": reward["coin"], "sb": reward["strengthBall"], "fg": 0, "fe": 0})
    player.money["trainerPoint"] += reward["trainerPoint"]
    player.add_exp(reward["exp"])
    return run, reward | marks


def rank_ratio(player, points):
    """How far the points have come from their rank towards the next, from 1 to 5."""
    steps = [row["minAssessmentPoint"] for row in player.tables.all("mProduceTotalRank")]
    below = max((step for step in steps if step < points), default=0)
    above = min((step for step in steps if step >= max(points, 1)), default=points)
    return max(1, min(5, 1 + 5 * (points - below) // max(1, above - below)))


def rank_rewards(player, character_id, rank, best):
    """A treasure for a good fighter, and a row of presents that begins with the player's first very good one."""
    answer = {}
    if rank >= TREASURE_RANK:
        answer["rankReward"] = treasure = player.rewards(TREASURE_REWARD)[0]
        player.give(treasure["giftType"], treasure["giftId"], treasure["count"])
    card = player.tables.first("mLoginBonus", loginBonusType=RANK_LOGIN_BONUS)
    if card and best < LOGIN_BONUS_RANK <= rank:
        answer["firstTimeRankLoginBonuses"] = earn(player, card, character_id)
    return answer


@answers("produce/finish")
def finish_run(player, sent):
    run, reward = end_run(player, sent, sent["totalExperiencePoint"])
    refuse_if(sent["characterId"] != run["characterId"], "진행 중인 수행이 없습니다.", 2305)
    character = player.tables.first("mCharacter", characterId=run["characterId"])
    skills = [{"skillId": skill["si"], "skillLevel": skill["sl"], "skillSlotType": skill["sst"]} for skill in sent["skills"]]
    statuses, name = {key: sent[key] for key in STATUSES}, sent.get("name", character.get("name", ""))
    fighter = player.add_fighter(run["characterId"], name, statuses, skills, experiencePoint=sent["totalExperiencePoint"])
    player.status["totalProduceCompleteCount"] += 1
    player.set_leaders()

    members = {}
    for slot, member in enumerate(sent["deck"][:6], 1):
        owner = player.world.player(member["userId"]) if member["userId"] else player
        row = owner.find("iUserProduceCharacter", characterId=member["characterId"]) or {
            "rarityType": 1,
            "level": 1,
            "awakenCount": 0,
        }
        values = (member["characterId"], row["rarityType"], row["level"], member["userId"], row["awakenCount"])
        members[f"produceCharacter{slot}"] = ",".join(map(str, values))
    fighter_id, rank = fighter["userBattleCharacterId"], fighter["rank"]
    player.note("iUserBattleCharacterLog", {"userBattleCharacterId": fighter_id}, produceId=run["produceId"], **members)
    count = (player.find("iUserBattleCharacterRankCount", rank=rank) or {"count": 0})["count"]
    player.note("iUserBattleCharacterRankCount", {"rank": rank}, count=count + 1)

    answer = {"userBattleCharacterId": fighter_id, "rank": rank, "experiencePointReward": reward}
    answer["rankRatioType"] = rank_ratio(player, player.points_of(statuses, skills))
    best_anywhere = max((row["rank"] for row in player.rows["iUserProduceRank"]), default=0)
    answer |= rank_rewards(player, run["characterId"], rank, best_anywhere)
    best = (player.find("iUserProduceRank", produceId=run["produceId"]) or {"rank": 0})["rank"]
    reached = [
        row
        for row in player.tables.all("mProduceRankFirstTimeReward", produceId=run["produceId"])
        if best < row["rank"] <= rank
    ]
    if reached:
        answer["firstTimeRankRewards"] = [{"produceId": row["produceId"], "rank": row["rank"]} for row in reached]
    for row in reached:
        player.send_rewards(row["rewardGroupId"], "첫 랭크 달성 보상")
    player.note("iUserProduceRank", {"produceId": run["produceId"]}, rank=max(best, rank))
    if higher := [row["rank"] for row in player.tables.all("mProduceTotalRank") if row["rank"] > rank]:
        answer["nextRank"] = min(higher)
    if points := player.add_event_points(1, 50):
        answer["eventPoint"] = points
    return answer | player.progress("produce") | {"us": player.us()}


@veteran
def meet_masters(player):
    for character in player.tables.all("mCharacter"):
        if player.tables.first("mCharacterGroup", characterGroupId=character["characterId"] // 100).get("roleType") == MASTER_ROLE:
            player.draw(character["characterId"])


@answers("produce/giveup")
def give_up_run(player, sent):
    _, reward = end_run(player, sent, sent["totalExperiencePoint"] // 2)
    return {"experiencePointReward": reward, "us": player.us()}


@answers("produce/supporter/list/get")
def run_supporters(player, sent):
    leaders = [other.leaders() for other in player.strangers()]
    return {"efuil": player.data["follows"], "osl": [leader["lpc"] for leader in leaders if "lpc" in leader]}


@answers("produce/achieve/rewardinfo/get")
def run_rewards(player, sent):
    best = (player.find("iUserProduceRank", produceId=sent["produceId"]) or {"rank": 0})["rank"]
    return {"plrp": best, "calbl": []}
