"""The web pages that explain the events. Banners and settings name them, and `sample/check` looks that they are here."""

from answers.table import page


@page("event/theme/10/howto.html")
def about_the_festival(world, query):
    return (
        "<h1>천 개의 등불 축제</h1><p>축제 퀘스트에서 등불을 모아 보상을 받으세요."
        "<h2>보너스</h2><p>축제에 어울리는 캐릭터는 보너스를 받습니다."
    )


@page("event/point/20/howto.html")
def about_the_star_shards(world, query):
    return (
        "<h1>떨어진 별조각을 모아라</h1><p>수행에서 별조각을, 퀘스트에서 달조각을 얻습니다."
        "<h2>교환</h2><p>모은 조각은 아이템과 교환할 수 있습니다."
    )


@page("event/campaign/30.html")
def about_the_campaign(world, query):
    return "<h1>강화옥이 쏟아지는 날</h1><p>매달 1일부터 7일까지는 배틀에서 얻는 강화옥이 늘어납니다."


@page("event/championship/howto.html")
@page("event/championship/help_top.html")
def about_the_championship(world, query):
    return (
        "<h1>탈베크 챔피언십</h1><p>두 개의 덱으로 두 라운드를 겨룹니다. 이긴 라운드가 더 많으면 승리입니다."
        "<p>승리하면 배틀 포인트가 오르고, 새 랭크에 오를 때마다 보상을 받습니다."
        "<h2>연승</h2><p>2연승부터는 30분 동안 HP와 공격력이 오르고 티켓을 더 받습니다. 티켓으로는 보물 상자를 열 수 있습니다."
        "<h2>최종 순위</h2><p>대회가 끝나면 순위에 따라 보상과 칭호를 받습니다."
    )
