"""Training runs."""

from answers.mission import FOR_RANK, earn, progress
from answers.table import answers, page, veteran
from forms import leaders
from kinds import Gift
from rules import STATUSES, refuse_if

TREASURE_RANK, TREASURE_REWARD = 21, 70016  # from grade E on, a run brings a ticket for an automatic one
MASTER_ROLE = 2
LEVELS_PER_RAISE = 5  # so often a trainee's level raises what a run starts with
LOGIN_BONUS_RANK = 31
FINE_RANK, CHARACTER_REWARDS = 31, (90201, 90601, 92801)  # from grade D on, it brings one of these as long as he lacks one


@answers("produce/start", "tutorial/produce/start")
def start_run(player, sent):
    trainee = player.own("iUserProduceCharacter", characterId=sent["characterId"])
    call_off_run(player)
    energy = player.in_force("mProduceConsumeEnergy", produceId=sent["produceId"]).get("consumeEnergy")
    energy = energy or player.tables.config(106, 20)
    player.add_energy(-energy)
    if sent["itemId"]:
        player.take_item(sent["itemId"], 1)
    key, today = f"run{sent['produceId']}", player.today()
    today[key] = today.get(key, 0) + 1
    price = {"energy": energy, "itemId": sent["itemId"]}
    player.data["run"] = {"produceId": sent["produceId"], "characterId": sent["characterId"]} | price
    companions = [member["characterId"] for member in sent["deck"] if member["userId"] == player.id]
    for row in player.rows["iUserProduceCharacter"]:
        if row["characterId"] in companions:
            row["lastUsedDatetime"] = player.world.now()
    trainee["lastUsedDatetime"] = player.world.now() + 1  # the one used last, as on the device
    start = player.statuses_at(sent["characterId"], max(1, trainee["level"] // LEVELS_PER_RAISE * LEVELS_PER_RAISE))
    return {"psct": today[key], "mainCharacter": start, "us": player.us()}


def call_off_run(player):
    """The device doesn't have it, as when the answer to its start was lost: its price comes back, and it is no longer one of
    the day's runs, the first of which has better chances."""
    run, today = player.data.pop("run", {}), player.today()
    key = f"run{run.get('produceId')}"
    if today.get(key):
        today[key] -= 1
    if run.get("energy"):
        player.add_energy(run["energy"])
    if run.get("itemId"):
        player.give(Gift.ITEM, run["itemId"], 1)


TRAINING_TIPS = (
    "<h1>특훈</h1><p>동료가 많이 모인 특훈일수록 포인트를 많이 얻습니다. 같은 특훈을 거듭하면 특훈 Lv.이 오릅니다."
    "<h2>스태미나</h2><p>스태미나가 적으면 특훈에 실패해 다칠 수 있습니다. 실패 확률이 오르면 휴식하세요."
    "<h2>인연</h2><p>인연이 깊은 동료가 자신의 특기 특훈에 오면 인연 부스터가 발생합니다."
    "<h2>능력 UP</h2><p>포인트는 써야 힘이 됩니다. 배틀 전에 스테이터스와 스킬을 올려 두세요."
    "<h2>대회</h2><p>1~3회전과 준결승은 져도 수행이 이어지지만, 준준결승이나 결승에서 지면 수행이 끝납니다."
)


@page("trainingTips/tipsList.html")
def about_runs(world, query):
    return f"{TRAINING_TIPS}<p><a href='open_comic'>만화로 배우기</a>"


@page("produce/trainingGroundTips/01/tips.html")
def about_the_first_course(world, query):
    return (
        f"{TRAINING_TIPS}<h2>태풍</h2><p>태풍이 부는 동안에는 산책과 스승 이벤트를 할 수 없습니다."
        "<p>그동안 찾아오는 손님과 함께 특훈해 보세요."
    )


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


def way_to_next_letter(player, rank, points):
    """How far the points have come from the rank's letter towards the next one, from 1 to 5, and the next one's first rank.
    The highest letter has none."""
    letters = {}
    for row in player.tables.all("mProduceTotalRank"):
        letters.setdefault(row["rankInitialId"], row)
    letter = player.tables.first("mProduceTotalRank", rank=rank)["rankInitialId"]
    if letter + 1 not in letters:
        return {"rankRatioType": 1}
    start, end = (letters[each]["minAssessmentPoint"] for each in (letter, letter + 1))
    ratio = max(1, min(5, 1 + 5 * (points - start) // (end - start)))
    return {"rankRatioType": ratio, "nextRank": letters[letter + 1]["rank"]}


def treasure_for(player, rank):
    for group in CHARACTER_REWARDS if rank >= FINE_RANK else ():
        reward = player.rewards(group)[0]
        if not player.find("iUserProduceCharacter", characterId=reward["giftId"]):
            return reward
    return player.rewards(TREASURE_REWARD)[0]


def rank_rewards(player, character_id, rank, best):
    """A treasure for a good fighter, and a row of presents that begins with the player's first very good one."""
    answer = {}
    if rank >= TREASURE_RANK:
        answer["rankReward"] = treasure = treasure_for(player, rank)
        player.give(treasure["giftType"], treasure["giftId"], treasure["count"])
    card = player.tables.first("mLoginBonus", loginBonusType=FOR_RANK)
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
    player.status["leaderUserBattleCharacterId"] = player.status["leaderUserBattleCharacterId"] or fighter["userBattleCharacterId"]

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
    answer |= way_to_next_letter(player, rank, player.points_of(statuses, skills))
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
    if points := player.add_event_points(1, 50):
        answer["eventPoint"] = points
    return answer | progress(player, "produce") | {"us": player.us()}


@answers("produce/giveup")
def give_up_run(player, sent):
    _, reward = end_run(player, sent, sent["totalExperiencePoint"] // 2)
    return {"experiencePointReward": reward, "us": player.us()}


@answers("produce/supporter/list/get")
def run_supporters(player, sent):
    shown = [leaders(other) for other in player.strangers()]
    return {"efuil": player.data["follows"], "osl": [leader["lpc"] for leader in shown if "lpc" in leader]}


@answers("produce/achieve/rewardinfo/get")
def run_rewards(player, sent):
    best = (player.find("iUserProduceRank", produceId=sent["produceId"]) or {"rank": 0})["rank"]
    return {"plrp": best, "calbl": []}


@veteran
def meet_masters(player):
    for character in player.tables.all("mCharacter"):
        if player.tables.first("mCharacterGroup", characterGroupId=character["characterId"] // 100).get("roleType") == MASTER_ROLE:
            player.draw(character["characterId"])
