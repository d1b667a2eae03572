"""The web pages on which a player takes an account along to another device."""

from answers.account import new_credentials
from answers.players import become_veteran
from answers.table import page
from world import secret

SAMPLE_CODE = "SAMPLE"
NETWORKS = {"google": "Google", "facebook": "Facebook", "twitter": "Twitter"}


@page("device_migration_regist.html")
def choose_network(world, query):
    links = "".join(f"<p><a href='app://migration/{path}'>{name} 계정으로 연동</a>" for path, name in NETWORKS.items())
    return f"<h1>SNS 연동</h1><p>처음 연동하면 데이터가 백업됩니다. 백업한 계정으로 연동하면 그 데이터를 가져옵니다.{links}"


@page("device_migration_code.html")
def enter_code(world, query):
    """The desktop's web view has no forms, so the one code that the sample world knows is a link."""
    link = f"<a href='device_migration_confirm.html?code={SAMPLE_CODE}'>샘플 코드 입력</a>"
    return f"<h1>연동 코드</h1><p>이전 기기에서 받은 연동 코드로 데이터를 가져옵니다.<p>{link}"


@page("device_migration_confirm.html")
def confirm_code(world, query):
    """The code belongs to a veteran who is made for it, so it opens nobody else's account."""
    if query.get("code") != SAMPLE_CODE:
        return "<p>연동 코드가 올바르지 않습니다."
    player = world.add_player("")
    become_veteran(player)
    player.user["name"] = "이사온베테랑"
    account = new_credentials(player) | {"userId": player.id, "deviceId": secret(), "callback": "onChanged"}
    parameters = "&".join(f"{key}={value}" for key, value in account.items())
    return (
        f"<h1>{player.user['name']}</h1><p>이 데이터를 가져오면 지금 기기의 데이터는 사라집니다."
        f"<p><a href='app://system/changeUser?{parameters}'>1. 데이터 가져오기</a><p><a href='app://restart'>2. 다시 시작</a>"
    )
