"""A small game server for one machine: the whole sample world behind one port. `--help` tells how to start it.

It shares no code with the game, so that each side checks the other. `answers` has a function for each request, `world`
the state that they change, `chat` and `assets` the other two services.
"""

import argparse
import asyncio
import json
import os
import signal
import sys
import traceback
from collections import Counter, deque
from datetime import datetime
from pathlib import Path

import msgpack
from aiohttp import web
from cryptography.hazmat.primitives import padding
from cryptography.hazmat.primitives.ciphers import Cipher, algorithms, modes

import agreement
import answers
import pages
from answers.players import KINDS
from assets import Assets
from chat import Chat
from moments import Moments
from rules import Refusal, Tables
from world import World, secret

HERE = Path(__file__).parent
MSGPACK = "application/x-msgpack"
LONGEST_PRINT = 2000
VARYING = ("rd", "mdv", "rv")  # between a request and its repetition: the time, and versions
COUNTS_TO_AGREE = 4  # a screen may show a gain some time after its answer
SECRETS = {
    "sk",
    "sessionKey",
    "t",
    "uuid",
    "signature",
    "idToken",
    "accessToken",
    "authToken",
    "authTokenSecret",
    "purchaseData",
    "receipt",
}  # never printed

# What the next request suffers, once or as often as told. Those without an answer of their own are in `Server.suffer`.
NOTICE = {"title": "점검 안내", "message": "잠시 후 다시 접속해 주세요."}
ERROR = {"errorTitle": "통신 에러", "errorMessage": "시험용 에러입니다."}
FAULTS = {
    "cut": None,  # the request is carried out, and the connection breaks in the middle of the answer
    "silence": None,  # no answer ever comes
    "garbage": None,  # an answer that nobody understands
    "http-404": None,
    "http-500": None,
    "maintenance": NOTICE | {"status": 1000},
    "notice": NOTICE | {"status": 1001},
    "new-version": {"status": 1002, "title": "업데이트", "message": "새 버전이 있습니다."},
    "closed": NOTICE | {"status": 1003},
    "expired": ERROR | {"status": 1020},
    "wrong-token": ERROR | {"status": 1023},
    "back-to-title": ERROR | {"status": 2004},
    "contact-support": ERROR | {"status": 2005},
    "run-unknown": ERROR | {"status": 2305},
    "run-over": ERROR | {"status": 2308},
    "refused": ERROR | {"status": 3000, "errorPopupType": 1},
    "refused-retry": ERROR | {"status": 3000, "errorPopupType": 3},
    "refused-home": ERROR | {"status": 3000, "errorPopupType": 4},
    "refused-title": ERROR | {"status": 3000, "errorPopupType": 5},
    # Of the asset server and the chat.
    "damaged-asset": None,
    "missing-asset": None,
    "slow-asset": None,
    "chat-dropped": None,
}
ELSEWHERE = ("damaged-asset", "missing-asset", "slow-asset", "chat-dropped")


def describe_orders():
    lines = ["forward SECONDS", "announce TEXT", "send-to-title TEXT", "skip-tutorial: offers that to new players"]
    lines += ["asked REQUEST COUNT: fails unless it came so often", "FAULT at REQUEST...: the next of these suffers it"]
    lines += ["try REQUEST FAULT...: it suffers one after the other; others that are tried wait for its answer, or for `next`"]
    lines += ["recent: names the requests since it was asked last, with a ! behind those that were tried and failed"]
    lines += ["calm: takes back the faults that are due"]
    lines += ["holds NAME=COUNT... [home]: fails unless the player has just that, or away from home an answer was lost; soon-holds: is patient"]
    lines += [(function.__doc__ or word).splitlines()[0] for word, function in answers.orders.items()]
    return "\n  ".join(["orders:", *lines, f"a fault, with the number of its requests: {' '.join(FAULTS)}"])


class Server:
    def __init__(self, options):
        self.options, self.faults = options, Counter()
        self.faults_at, self.asked = [], Counter()  # the faults with the requests of which the first suffers it; by request
        self.tried, self.trial = {}, ""  # the faults that are left, by request; the one that suffers them now
        self.recent = deque(maxlen=1000)
        self.lost_answers = set()  # since the player signed in: the requests, with their tokens, that were carried out in vain
        self.disagreed = {}  # how often in a row, by what was counted
        self.world = World(Tables(options.tables), options.state, options.seed, options.date)
        self.world.skip_tutorial, self.world.player_kind = options.skip_tutorial, options.player
        self.moments = Moments(options.moments, options.state)
        self.cipher = Cipher(algorithms.AES(options.key.encode()), modes.CBC(options.iv.encode()))
        self.sessions = {}  # by user id: the session's key, the next request's token and the last answer
        self.chat = Chat(self.world, self.sessions, self.take_fault)
        assets = Assets(options.assets, self.take_fault)
        self.application = web.Application()
        self.application.add_routes(
            [
                web.post("/http/{api:.*}", self.answer),
                web.get("/ws/{group}/", self.chat.connect),
                web.get("/dl/prd/assets/{path:.*}", assets.answer),
                *(web.get(f"{pages.ADDRESS}/html/{name}", self.write_page) for name in answers.pages),
                web.get(pages.ADDRESS + "/{path:.*}", pages.send_picture),
                web.post("/control", self.control_by_request),
            ]
        )

    # Control: faults by name, the clock, and what operators send.

    def control(self, line):
        word, _, rest = line.strip().partition(" ")
        if word in FAULTS and rest.startswith("at "):
            fault = (word, {name.strip("/") for name in rest.split()[1:]})
            self.faults_at += [fault] * (fault not in self.faults_at)
        elif word == "try":
            name, *faults = rest.split()
            self.tried[name] = faults
        elif word == "next":
            self.trial = ""
        elif word == "recent":
            recent = " ".join(self.recent)
            self.recent.clear()
            return recent
        elif word in FAULTS:
            self.faults[word] = int(rest or 1)
            if word == "chat-dropped":
                self.chat.drop()
        elif word == "forward":
            self.world.data["forward"] += int(rest)
            self.world.keep()
        elif word in ("announce", "send-to-title"):
            self.chat.operate(word, rest)
        elif word == "skip-tutorial":
            self.world.skip_tutorial = True
        elif word == "asked":
            api, count = rest.split()
            if self.asked[api.strip("/")] != int(count):
                raise ValueError(f"it was asked {self.asked[api.strip('/')]} times")
        elif word == "calm":
            self.faults.clear()
            self.faults_at.clear()
            self.tried.clear()
        elif word in ("holds", "soon-holds"):
            self.compare(rest.split(), COUNTS_TO_AGREE if word == "soon-holds" else 1)
        elif word in answers.orders:
            self.change_player(word, rest.split())
        else:
            raise ValueError(f"unknown: {line}\n{describe_orders()}")
        return "done"

    def compare(self, words, patience):
        is_home = "home" in words  # where the game has brought up to date what a lost answer left behind
        found = {} if self.lost_answers and not is_home else agreement.differences(self.world, words)
        self.disagreed = {name: self.disagreed.get(name, 0) + 1 for name in found}
        if any(times >= patience for times in self.disagreed.values()):
            raise ValueError(f"device and server differ: {found}")

    def change_player(self, word, words):
        """The one who signed in last; if there is none yet, the next to register, and somebody else tries whether it works."""
        playing, chance = self.world.data.get("playing"), self.world.random.getstate()
        try:
            answers.orders[word](self.world.player(playing or self.world.data["neighbours"][0]), *words)
        except (Refusal, LookupError, TypeError, ValueError) as error:
            self.world.undo()
            raise ValueError(error) from error
        if not playing:
            self.world.undo()
            self.world.random.setstate(chance)
            self.world.data.setdefault("waitingOrders", []).append([word, words])
        self.world.keep()

    async def control_by_request(self, request):
        try:
            return web.Response(text=f"{self.control(await request.text())}\n")
        except ValueError as error:
            return web.Response(status=400, text=f"{error}\n")

    def take_fault(self, *names):
        """The fault among these that is due, if any."""
        for name in names:
            if self.faults[name] > 0:
                self.faults[name] -= 1
                return name
        return None

    def fault_of(self, api):
        """What this request suffers, if anything."""
        self.asked[api] += 1
        self.recent.append(api)
        due = next((fault for fault in self.faults_at if api in fault[1]), None)
        if due:
            self.faults_at.remove(due)
            return due[0]
        if api in self.tried and self.trial in ("", api):
            faults = self.tried[api]
            self.trial = api if faults else ""
            if faults:
                self.recent[-1] += "!"
                return faults.pop(0)
        return self.take_fault(*(name for name in FAULTS if name not in ELSEWHERE))

    async def write_page(self, request):
        write, head = answers.pages[request.path.partition("/html/")[2]]
        body = write(self.world, request.query)
        self.world.keep()
        return web.Response(text=pages.dress(body, head, "news" in request.query), content_type="text/html")

    # Requests.

    def unpack(self, body, content_type):
        decryptor, unpadder = self.cipher.decryptor(), padding.PKCS7(128).unpadder()
        plain = unpadder.update(decryptor.update(body)) + unpadder.finalize()
        return msgpack.unpackb(plain, strict_map_key=False) if content_type == MSGPACK else json.loads(plain)

    def pack(self, answer, content_type):
        plain = msgpack.packb(answer) if content_type == MSGPACK else json.dumps(answer).encode()
        encryptor, padder = self.cipher.encryptor(), padding.PKCS7(128).padder()
        return encryptor.update(padder.update(plain) + padder.finalize())

    async def answer(self, request):
        api, body = request.match_info["api"].strip("/"), await request.read()
        self.moments.before(api)
        fault, before = self.fault_of(api), self.world.kept
        if fault == "silence":
            await asyncio.Event().wait()
        if fault in ("http-404", "http-500"):
            return web.Response(status=int(fault[5:]), text="a page")
        if api not in answers.all:
            print(f"server: no function is marked @answers({api!r})", file=sys.stderr)
            return web.Response(status=404, text="not understood")
        try:
            sent = self.unpack(body, request.content_type)
            answer = FAULTS.get(fault) or self.carry_out(api, sent)
        except Refusal as refusal:
            answer = refusal.answer
        except Exception:  # a request without what its answer needs, or a mistake here: nothing of it stays
            traceback.print_exc()
            self.world.undo()
            return web.Response(status=400, text="not understood")
        if self.options.verbose:
            sides = ({key: value for key, value in side.items() if key not in SECRETS} for side in (sent, answer))
            print(api, *(str(side)[:LONGEST_PRINT] for side in sides), file=sys.stderr)
        self.moments.after(api, self.world.kept != before)
        if fault in ("cut", "garbage"):
            self.lost_answers.add((api, sent.get("t")))
        elif answer["status"] == 200:
            self.lost_answers.discard((api, sent.get("t")))
        packed = b"\xff" * 32 if fault == "garbage" else self.pack(answer, request.content_type)
        if fault == "cut":
            response = web.StreamResponse(headers={"Content-Length": str(len(packed))})
            await response.prepare(request)
            await response.write(packed[: len(packed) // 2])
            request.transport.close()
            return response
        return web.Response(body=packed, content_type=request.content_type)

    def revoke_lost(self, session, sent):
        """A request with the last one's token shows that its answer was lost. A battle that it began was never fought."""
        (api, fields), answer = session["last"] or ((None, {}), None)
        token = fields.get("t")
        if token != sent["t"] or api not in answers.revocations:
            return
        if answer["status"] == 200:
            answers.revocations[api](self.world.player(sent["ui"]))
            self.world.keep()
        session |= {"token": token, "last": None}

    def wealth(self, user_id):
        """What payments and gains change."""
        player = self.world.player(user_id)
        return json.dumps([player.money, player.rows["iUserItem"], player.data["gifts"]])

    def recall(self, session, player, wish):
        """The answer to the same wish that got lost before others came, and whether it told of a payment or a gain. It is
        forgotten with the next request of its kind, and with a download."""
        api, fields = wish
        lost, answer, was_paid = session["lost"].pop(api, ({}, {}, False))
        if lost | {"t": None} != fields | {"t": None}:
            return {}, False
        newer = {"um": player.um(), "us": player.us()}
        return {key: newer.get(key, value) for key, value in answer.items() if key != "t"}, was_paid

    def carry_out(self, api, sent):
        """Who asks is known by the session; each request has the token that the answer before it brought."""
        if api in answers.without_session:
            answer = {"status": 200} | answers.without_session[api](self.world, sent)
            if "sessionKey" in answer:
                answer["t"] = secret()
                self.lost_answers.clear()
                self.sessions[sent["ui"]] = {"key": answer["sessionKey"], "token": answer["t"], "last": None, "lost": {}}
            self.world.keep()
            return answer
        session = self.sessions.get(sent["ui"])
        if not session or session["key"] != sent["sk"]:
            raise Refusal("다시 로그인해 주세요.", 2004)
        self.revoke_lost(session, sent)
        wish = (api, {key: value for key, value in sent.items() if key not in VARYING})
        if session["last"] and session["last"][0] == wish:
            return session["last"][1]  # its answer was lost: what was done isn't done again
        if session["token"] != sent["t"]:
            if session["last"]:
                (lost, fields), answer = session["last"]
                session["lost"][lost] = fields, answer, session["wasPaid"]
                if lost in answers.reminders and answer["status"] == 200:
                    answers.reminders[lost](self.world.player(sent["ui"]))
                    self.world.keep()
            raise Refusal("다시 시도해 주세요.", 1023, t=session["token"])
        player, wealth = self.world.player(sent["ui"]), self.wealth(sent["ui"])
        told, was_paid = self.recall(session, player, wish)
        try:
            answer = told if was_paid else answers.all[api](player, sent) or {}
        except Refusal as refusal:
            self.world.undo()
            answer = told or refusal.answer  # it was done already
        self.world.keep()
        session |= {"token": secret(), "wasPaid": was_paid or self.wealth(sent["ui"]) != wealth}
        if api == "data/download":
            session["lost"].clear()
        answer = {"status": 200, "t": session["token"]} | answer
        session["last"] = (wish, answer)
        return answer


async def main():
    parser = argparse.ArgumentParser(
        prog="server",
        description="The sample world's game server.",
        epilog=describe_orders(),
        formatter_class=argparse.RawDescriptionHelpFormatter,
    )
    parser.add_argument("--port", type=int, default=0, help="0, as usual, takes a free one")
    parser.add_argument("--state", help="the file that keeps the world; without it each start is fresh")
    parser.add_argument("--tables", default=HERE.parent / "tables", help="the folder with the rules' tables")
    parser.add_argument("--assets", default=HERE.parent / "assets", help="the folder that the asset server offers")
    parser.add_argument("--key", default=os.environ.get("TALVEK_CIPHER_KEY", "0123456789012345"), help="16 characters")
    parser.add_argument("--iv", default=os.environ.get("TALVEK_CIPHER_IV"), help="16 characters; else the key")
    parser.add_argument("--seed", type=int, help="makes draws and drops repeatable")
    parser.add_argument("--skip-tutorial", action="store_true", help="new players start with a party, in the home")
    parser.add_argument("--player", choices=KINDS, default="new", help="what those who register start as")
    parser.add_argument("--date", type=datetime.fromisoformat, help="when a fresh world begins; else now")
    parser.add_argument("--do", action="append", default=[], metavar="ORDER", help="an order, at the start")
    parser.add_argument("--piped", action="store_true", help="takes orders from standard input, and ends with it")
    parser.add_argument("--moments", metavar="FOLDER", help="gets copies of device and world, as kills would leave them")
    parser.add_argument("--verbose", action="store_true", help="prints requests and answers")
    options = parser.parse_args()
    options.iv = options.iv or options.key

    server = Server(options)
    for order in options.do:
        server.control(order)
    runner = web.AppRunner(server.application)
    await runner.setup()
    await web.TCPSite(runner, "127.0.0.1", options.port).start()
    print(runner.addresses[0][1], flush=True)

    loop, end = asyncio.get_running_loop(), asyncio.Event()
    for number in (signal.SIGINT, signal.SIGTERM):
        loop.add_signal_handler(number, end.set)
    if not options.piped:
        await end.wait()
    while options.piped and (line := await loop.run_in_executor(None, sys.stdin.readline)):
        server.control(line)
        print("done", flush=True)
    os._exit(0)  # without waiting for open connections


asyncio.run(main())
