"""A line to a server that breaks in the middle of answers: `breaking_line.py PORT STEP`.

The first connection carries STEP bytes of answers, each later one STEP more than the one before. Prints its own port; the
end of the input ends it.
"""

import asyncio
import os
import sys

port, step = map(int, sys.argv[1:])
length = 0


async def connect(reader, writer):
    global length
    length += step
    left = length
    server, to_server = await asyncio.open_connection("127.0.0.1", port)

    async def ask():
        while data := await reader.read(65536):
            to_server.write(data)

    asking = asyncio.create_task(ask())
    while left > 0 and (data := await server.read(min(left, 65536))):
        left -= len(data)
        writer.write(data)
        await writer.drain()
    asking.cancel()
    writer.close()
    to_server.close()


async def main():
    line = await asyncio.start_server(connect, "127.0.0.1", 0)
    print(line.sockets[0].getsockname()[1], flush=True)
    await asyncio.get_running_loop().run_in_executor(None, sys.stdin.read)
    os._exit(0)


asyncio.run(main())
