"""The world chat: numbered channels over a WebSocket, and what operators send to everybody."""

import asyncio
import hmac
import json

from aiohttp import WSMsgType, web
from answers.chat import chat_post, small_talk

KEPT_MESSAGES, LONGEST_POST = 20, 200
WELCOME = {"cn": 5, "informations": [{"message": "샘플 월드의 채팅입니다.", "fixingFlag": 1}]}
OPERATIONS = {
    "announce": ("OPERATION_ANNOUNCE", lambda text: {"ml": [text]}),
    "send-to-title": ("FORCE_TOP_TRANSITION", lambda text: {"message": text}),
}


class Chat:
    def __init__(self, world, sessions, take_fault):
        self.world, self.sessions, self.take_fault = world, sessions, take_fault
        self.channels = {}  # the channel of each open connection, 0 for none yet
        self.history = {}  # the last messages of each channel
        self.heard = {}  # by connection: the messages that its session has got, so that none comes twice after a drop
        self.speakers = {}  # by connection: whose it is
        world.broadcast, world.dismiss = self.broadcast, self.dismiss

    async def connect(self, request):
        """The address ends with the player's number. Only who has his session can talk."""
        user_id = int(request.query_string) if request.query_string.isdecimal() else 0
        key = self.sessions.get(user_id, {}).get("key", "")
        proof = hmac.new(key.encode(), str(user_id).encode(), "sha256").hexdigest()
        if not key or not hmac.compare_digest(proof.encode(), request.headers.get("X-Session-Proof", "").lower().encode()):
            raise web.HTTPForbidden()
        connection = web.WebSocketResponse()
        await connection.prepare(request)
        self.channels[connection] = 0
        self.heard[connection] = self.sessions[user_id].setdefault("heard", [])
        self.speakers[connection] = user_id
        try:
            async for message in connection:
                if message.type == WSMsgType.TEXT:
                    await self.receive(connection, user_id, json.loads(message.data))
        finally:
            del self.channels[connection], self.heard[connection], self.speakers[connection]
            if user_id not in self.speakers.values():
                self.world.channels.pop(user_id, None)
        return connection

    async def receive(self, connection, user_id, message):
        api, sent = message["api"], message["json"]
        if api == "WORLD_CHAT_CHANGE_CHANNEL":
            self.channels[connection] = self.world.channels[user_id] = int(sent["channel"])
            await send(connection, api, {})
        elif api == "WORLD_CHAT":
            # A device forgets the pinned lines with each change of the channel.
            await send(connection, api, WELCOME)
            channel = self.channels[connection]
            for past in self.history.setdefault(channel, small_talk(self.world) if channel == 1 else []):
                await self.tell(connection, past)
        elif api == "WORLD_CHAT_USER_MESSAGE":
            await send(connection, api, {})
            # Half an emoji could be sent to nobody.
            text = str(sent["m"]).encode(errors="replace").decode()[:LONGEST_POST]
            post = chat_post(self.world.player(user_id), text)
            channel = self.channels[connection]
            self.history[channel] = [*self.history.get(channel, []), post][-KEPT_MESSAGES:]
            for other in [other for other, joined in self.channels.items() if joined == channel]:
                await self.tell(other, post)

    async def tell(self, connection, message):
        heard = self.heard.get(connection, [message])
        if not any(message is known for known in heard):
            heard.append(message)
            await send(connection, "WORLD_CHAT", message)

    def broadcast(self, message):
        for connection in self.channels:
            asyncio.ensure_future(self.tell(connection, message))

    def dismiss(self, user_id, text):
        """Sends his connections to the title, and lets them say no more."""

        async def end(connection):
            await send(connection, "FORCE_TOP_TRANSITION", {"message": text})
            await connection.close()

        for connection in [connection for connection, speaker in self.speakers.items() if speaker == user_id]:
            asyncio.ensure_future(end(connection))

    def operate(self, name, text):
        api, form = OPERATIONS[name]
        for connection in self.channels:
            asyncio.ensure_future(send(connection, api, form(text)))

    def drop(self):
        if self.take_fault("chat-dropped"):
            for connection in self.channels:
                connection._req.transport.abort()


async def send(connection, api, content):
    await connection.send_str(json.dumps({"api": api, "json": content, "status": 200}, ensure_ascii=False))
