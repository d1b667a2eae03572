"""The world chat: numbered channels over a WebSocket, and what operators send to everybody."""

import asyncio
import json

from aiohttp import WSMsgType, web

KEPT_MESSAGES = 20
OPERATIONS = {
    "announce": ("OPERATION_ANNOUNCE", lambda text: {"ml": [text]}),
    "send-to-title": ("FORCE_TOP_TRANSITION", lambda text: {"message": text}),
}


class Chat:
    def __init__(self, world, sessions, take_fault):
        self.world, self.sessions, self.take_fault = world, sessions, take_fault
        self.channels = {}  # the channel of each open connection, 0 for none yet
        self.history = {}  # the last messages of each channel

    async def connect(self, request):
        """The address ends with the player's number. Only somebody who is signed in can talk."""
        user_id = int(request.query_string) if request.query_string.isdecimal() else 0
        if user_id not in self.sessions:
            raise web.HTTPForbidden()
        connection = web.WebSocketResponse()
        await connection.prepare(request)
        self.channels[connection] = 0
        try:
            async for message in connection:
                if message.type == WSMsgType.TEXT:
                    await self.receive(connection, user_id, json.loads(message.data))
        finally:
            del self.channels[connection]
        return connection

    async def receive(self, connection, user_id, message):
        api, sent = message["api"], message["json"]
        if api == "WORLD_CHAT_CHANGE_CHANNEL":
            self.channels[connection] = int(sent["channel"])
            await send(connection, api, {})
        elif api == "WORLD_CHAT":
            welcome = {"message": "샘플 월드의 채팅입니다.", "fixingFlag": 0}
            for past in [{"cn": 5, "informations": [welcome]}, *self.history.get(self.channels[connection], [])]:
                await send(connection, api, past)
        elif api == "WORLD_CHAT_USER_MESSAGE":
            await send(connection, api, {})
            player = self.world.player(user_id)
            post = {"cn": 1, "um": {"uin": {"ui": user_id, "un": player.user["name"]}, "m": str(sent["m"])}}
            channel = self.channels[connection]
            self.history[channel] = [*self.history.get(channel, []), post][-KEPT_MESSAGES:]
            for other in [other for other, joined in self.channels.items() if joined == channel]:
                await send(other, "WORLD_CHAT", post)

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
