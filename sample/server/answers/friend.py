"""Who follows whom."""

from answers.mission import progress
from answers.table import answers, veteran
from answers.user import facts
from rules import refuse_if


@answers("follow/list/get", "follow/info/get")
def follows(player, sent):
    found = [facts(player.world.player(user_id)) for user_id in player.data["follows"]]
    return {"fdil": found, "fil": found, "ferc": len(player.followers())}


@answers("follower/list/get")
def followers(player, sent):
    start = 100 * max(0, sent["groupIndex"])
    return {"fil": [facts(other) for other in player.followers()[start : start + 100]]}


@answers("follow/follower/count/get")
def count_follows(player, sent):
    return {"followCount": len(player.data["follows"]), "followerCount": len(player.followers())}


@answers("follow/recommend/list/get")
def recommend(player, sent):
    found = [facts(other) for other in player.strangers()]
    return {"fril": [other for other in found if "lpc" in other]}


@answers("follow/add")
def follow(player, sent):
    other = player.world.player(sent["targetUserId"])
    refuse_if(
        other.id == player.id
        or other.id in player.data["follows"]
        or len(player.data["follows"]) >= player.status["maxFollowCount"],
        "팔로우할 수 없습니다.",
    )
    player.data["follows"].append(other.id)
    met = player.data.setdefault("met", [])
    if other.id in met:  # who is followed once more counts once
        return {"fdi": facts(other)}
    met.append(other.id)
    return {"fdi": facts(other)} | progress(player, "follow")


def unfollow(player, user_id):
    refuse_if(user_id not in player.data["follows"], "팔로우하지 않은 유저입니다.")
    player.data["follows"].remove(user_id)


@answers("follow/release")
def release_follow(player, sent):
    today = player.today()
    refuse_if(today.get("unfollows", 0) >= player.tables.config(110, 5), "오늘은 더 이상 해제할 수 없습니다.")
    unfollow(player, sent["targetUserId"])
    today["unfollows"] = today.get("unfollows", 0) + 1


@answers("follower/release")
def release_follower(player, sent):
    unfollow(player.world.player(sent["targetUserId"]), player.id)


@veteran
def gather_followers(player):
    """And something for their profiles to show."""
    for other in player.world.neighbours()[:4]:
        other.data["follows"].append(player.id)
    for other in player.world.neighbours():
        other.rows["iUserTrainerSkill"] = [
            {"trainerSkillId": row["trainerSkillId"]} for row in player.tables.all("mTrainerSkill", level=1)
        ]
