"""The heads of web pages. The sample server hands them out with the pages, so they cost the game and its download nothing; only
that of the account's pages is in the game, too."""
from draw import ASSETS, BLUE, GREY
from gacha import banner
from home import paint

PAGES = ASSETS.parent / "sample/pages"
HEADS = {
    PAGES / "news.png": (BLUE, "탈베크 소식", ("ch001001", "ch002001")),
    PAGES / "help.png": ("#4a9e5c", "도리로의 도움말", ("np004001",)),
    PAGES / "office.png": (GREY, "탈베크 안내소", ("np010001",)),
    "2d/menu/account.png": ("#8a5bb5", "데이터 연동", ("ch028001", "ch003001")),
}

for path, look in HEADS.items():
    paint(path, 300, 86, banner, *look)
