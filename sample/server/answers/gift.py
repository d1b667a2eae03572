"""The gift box."""

from answers.table import answers
from rules import refuse_if


@answers("gift/list/get")
def gifts(player, sent):
    """Those that came since the last look. Its date and the time are both the server's."""
    now = player.world.now()
    player.data["gifts"] = [gift for gift in player.data["gifts"] if gift["until"] > now]
    new = [gift for gift in player.data["gifts"] if gift["sent"] >= sent["lastReceiptDatetime"]]
    keys = ("ugi", "gt", "gi", "cou", "com")
    return {"gl": [{key: gift[key] for key in keys} | {"rt": gift["until"] - now} for gift in new], "nd": now}


@answers("gift/receive")
def receive(player, sent):
    answer = {}
    for gift_id in dict.fromkeys(sent["userGiftIds"]):
        gift = next((gift for gift in player.data["gifts"] if gift["ugi"] == gift_id), None)
        refuse_if(not gift, "이미 받은 선물입니다.")
        answer |= player.give(gift["gt"], gift["gi"], gift["cou"])
        player.data["gifts"].remove(gift)
    return answer
