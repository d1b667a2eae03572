"""The gachas. No table of the rules has them."""

from answers.table import answers, page
from kinds import Price
from rules import FIRST_OF_OTHERS, refuse_if
from seasons import season_at

RARE_GACHA = 1
GEMS_FOR_ONE, PAID_DRAW, ELEVEN_DRAWS = 50, 20, 300  # prices
# A gacha keeps its id for good, for the players' draws are counted by it. A new one takes the next.
ALWAYS, DAWN, WELCOME = 1, 2, 3
WELCOME_DRAWS, CHARACTER_TICKET = 3, 6
RARITY_CHANCES = {5: 3, 4: 12, 3: 85}
LOWEST_RARITY, CERTAIN_RARITY = 3, 4  # the lowest stands for those below it too; of ten draws one is certain


def draws_of(player, gacha_id):
    return player.data["bought"].get(f"gacha{gacha_id}", 0)


def daily_button(player, gacha_id):
    is_left = f"paidDraw{gacha_id}" not in player.today()
    return {"bdi": 3, "dlt": 2, "af": is_left, "pt": Price.PAID_GEM, "p": PAID_DRAW, "dc": 1, "dbc": "하루 한 번"}


def rare_gachas(player):
    """For everybody, which shows all of the best; one that raises a few of them for a while; and one with a few cheap draws of
    eleven, which shows whom they bring."""
    best = [row["characterId"] for row in player.tables.all("mCharacter", rarityType=5) if row["characterId"] < FIRST_OF_OTHERS]
    usual = [
        {"bdi": 1, "dlt": 1, "af": True, "pt": Price.GEM, "p": GEMS_FOR_ONE, "dc": 1},
        {"bdi": 2, "dlt": 1, "af": True, "pt": Price.GEM, "p": 10 * GEMS_FOR_ONE, "dc": 10, "dbc": f"★{CERTAIN_RARITY} 이상 1명 확정"},
    ]
    eleven = [{"bdi": 1, "dlt": 1, "af": True, "pt": Price.GEM, "p": ELEVEN_DRAWS, "dc": 11, "db": "2d/gacha/badge_bargain.png"}]
    left = WELCOME_DRAWS - draws_of(player, WELCOME)
    offers = [(ALWAYS, "always", best, [daily_button(player, ALWAYS), *usual], {})]
    offers += [(DAWN, "dawn", best[:2], [daily_button(player, DAWN), *usual], {"gct": 4, "ed": season_at(player.world.now())[1]})]
    offers += [(WELCOME, "welcome", [100701], eleven, {"gct": 2, "rc": left})] * (left > 0)
    for place, (gacha_id, name, featured, buttons, more) in enumerate(offers, 1):
        banner = f"2d/gacha/banner_{name}.png"
        seal = "2d/gacha/featured.png" if gacha_id == DAWN else ""
        lineup = [{"ci": character_id, "pusi": 0, "iip": seal} for character_id in featured]
        keys = {"rgi": gacha_id, "ii": 1, "di": place, "gt": RARE_GACHA, "rl": lineup, "bl": buttons}
        yield keys | {"gip": banner, "hip": banner, "du": f"assets/html/gacha/{name}.html"} | more


@page("gacharate.html")
def rates(world, query):
    """Only what holds for this gacha."""
    gacha_id = int(query.get("rareGachaId", ALWAYS))
    lines = "".join(f"<li>★{rarity}{' 이하' * (rarity == 3)}: {chance}%" for rarity, chance in RARITY_CHANCES.items())
    if gacha_id != WELCOME:
        certain = {rarity: chance for rarity, chance in RARITY_CHANCES.items() if rarity >= CERTAIN_RARITY}
        last = ", ".join(f"★{rarity} {100 * chance // sum(certain.values())}%" for rarity, chance in certain.items())
        lines += f"<p>10회 뽑기의 마지막 한 명: {last}"
    if gacha_id == DAWN:
        lines += "<p>소개된 캐릭터는 같은 등급의 다른 캐릭터보다 3배 잘 나옵니다."
    return f"<h1>뽑기 확률</h1>{lines}"


@page("gacha/always.html", "2d/gacha/banner_always.png")
@page("gacha/dawn.html", "2d/gacha/banner_dawn.png")
def description(world, query):
    return (
        f"<h1>새로운 동료를 만나세요</h1><p>10회 뽑기에서는 ★{CERTAIN_RARITY} 이상이 1명 확정!"
        f"<p>하루 한 번, 유료 무지개석 {PAID_DRAW}개로 뽑을 수 있습니다."
    )


@page("gacha/welcome.html", "2d/gacha/banner_welcome.png")
def welcome(world, query):
    return f"<h1>새내기 11연 뽑기</h1><p>무지개석 {ELEVEN_DRAWS}개로 열한 명을 만납니다. {WELCOME_DRAWS}번까지 뽑을 수 있고, 뽑을 때마다 뽑기 티켓을 덤으로 받습니다."


@page("GachaCautions.html")
def cautions(world, query):
    return "<h1>주의 사항</h1><p>이미 있는 캐릭터를 뽑으면 각성이 오르고 해방석을 받습니다.<p>무지개석은 무료로 받은 것부터 사용됩니다."


@answers("gacha/top")
def gachas(player, sent):
    return {"rgl": list(rare_gachas(player))}


def pick(player, lowest=LOWEST_RARITY, featured=()):
    """Rolls a rarity from the lowest on, and then a character of it."""
    chance, rarities = player.world.random, [rarity for rarity in RARITY_CHANCES if rarity >= lowest]
    rarity = chance.choices(rarities, [RARITY_CHANCES[rarity] for rarity in rarities])[0]
    known = [row for row in player.tables.all("mCharacter") if row["characterId"] < FIRST_OF_OTHERS]
    ids = [row["characterId"] for row in known if max(row["rarityType"], LOWEST_RARITY) == rarity]
    return chance.choice([*ids, *(2 * [character_id for character_id in featured if character_id in ids])])


@answers("gacha/rare/draw")
def draw_rare(player, sent):
    gacha = next((row for row in rare_gachas(player) if row["rgi"] == sent["rareGachaId"]), {"bl": []})
    button = next((row for row in gacha["bl"] if row["bdi"] == sent["buttonDisplayId"]), None)
    refuse_if(not button or not button["af"], "지금은 뽑을 수 없습니다.")
    player.pay(button["pt"], button["p"])
    if button["dlt"] == 2:
        player.today()[f"paidDraw{gacha['rgi']}"] = 1
    featured = [row["ci"] for row in gacha["rl"] if row["iip"]]  # the seal tells of the raised chance
    results = [player.draw(pick(player, featured=featured)) for _ in range(button["dc"] - 1)]
    results.append(player.draw(pick(player, CERTAIN_RARITY if button["dc"] == 10 else LOWEST_RARITY, featured)))
    if "rc" not in gacha:
        return {"rl": results, "um": player.um()}
    player.data["bought"][f"gacha{gacha['rgi']}"] = draws_of(player, gacha["rgi"]) + 1
    player.send_rewards(70001, "새내기 뽑기 덤")
    return {"rl": results, "um": player.um(), "bl": player.rewards(70001)}


@answers("gacha/other/draw")
def draw_other(player, sent):
    gacha, count = player.tables.first("mOtherGacha", priceItemId=sent["priceItemId"]), sent["drawCount"]
    refuse_if(not gacha or not 1 <= count <= 10, "지금은 뽑을 수 없습니다.")
    player.take_item(sent["priceItemId"], gacha["price"] * count)
    is_certain = gacha["gachaType"] == CHARACTER_TICKET
    return {"rl": [player.draw(gacha["characterId"] if is_certain else pick(player)) for _ in range(count)], "um": player.um()}
