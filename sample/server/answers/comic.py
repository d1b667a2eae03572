"""The comics."""

from answers.table import answers, page
from rules import refuse_if


@page("comic/tutorial/comic_tutorial.html")
def tutorial_comic(world, query):
    lines = (
        "세린: 수행은 어떻게 하는 거예요?",
        "도리로: 턴마다 특훈을 하나 골라 봐! 동료가 있는 특훈은 효과가 더 크다까악!",
        "세린: 그럼 쉬지 않고 특훈만 할래요!",
        "도리로: 스태미나가 떨어지면 실패하기 쉬워. 쉬는 것도 수행이라고!",
        "세린: 쿨…",
        "도리로: 배우는 게 빠르네까악…",
    )
    return "<h1>3분이면 안다! 수행 만화</h1>" + "".join(f"<p>{line}" for line in lines) + "<p><a href='endread://'>끝까지 읽었습니다</a>"


@answers("comic/top")
def comics(player, sent):
    return {"headerImagePath": "2d/home/comic/home_comic_header.png"}


@answers("comic/read/complete")
def read_comic(player, sent):
    comic = player.tables.first("mComic", comicId=sent["comicId"])
    refuse_if(not comic, "없는 만화입니다.")
    is_new = not player.find("iUserComic", comicId=sent["comicId"])
    player.note("iUserComic", {"comicId": sent["comicId"]}, rewardReceivedFlag=True)
    if is_new:
        player.send_rewards(comic["rewardGroupId"], "만화를 읽은 보상")
    return {"rewardGroupId": comic["rewardGroupId"] if is_new else 0}
