"""A server for the tests: answers HTTP and WebSocket on free ports of this machine, plain and encrypted.

Prints the two ports and the path of its certificate. Each line on standard input then names a fault, which the next
request suffers, and is answered by a line. The end of the input ends the server.
"""

import asyncio
import datetime
import hashlib
import ipaddress
import json
import os
import ssl
import struct
import sys
import tempfile
import zlib

import msgpack
from aiohttp import WSMsgType, web
from cryptography import x509
from cryptography.hazmat.primitives import hashes, padding, serialization
from cryptography.hazmat.primitives.asymmetric import ec
from cryptography.hazmat.primitives.ciphers import Cipher, algorithms, modes

routes = web.RouteTableDef()
faults = []


async def cut(request):
    """The connection breaks in the middle of a good answer."""
    response = web.StreamResponse(headers={"Content-Length": "1000"})
    await response.prepare(request)
    await response.write(b"only the beginning")
    request.transport.close()
    return response


async def silence(request):
    """No answer ever comes."""
    await asyncio.Event().wait()


async def garbage(request):
    """What no client understands."""
    return web.Response(body=b"\xff" * 32, content_type="application/x-msgpack")


async def endless(request):
    """The answer never ends."""
    response = web.StreamResponse()
    await response.prepare(request)
    while request.transport:
        await response.write(bytes(1 << 20))
        await asyncio.sleep(0.01)
    return response


FAULTS = {"cut": cut, "endless": endless, "garbage": garbage, "silence": silence}


@web.middleware
async def suffer(request, handler):
    return await (faults.pop(0) if faults else handler)(request)


@routes.route("*", "/echo")
async def echo(request):
    """The request's body, packed if the client can unpack it; the headers show what arrived."""
    response = web.Response(body=await request.read(), headers={"X-Method": request.method})
    response.headers["X-Order"] = ",".join(name for name in request.headers if name.startswith("X-"))
    if "gzip" in request.headers.get("Accept-Encoding", ""):
        response.enable_compression(web.ContentCoding.gzip)
    return response


@routes.get("/status/{code}")
async def status(request):
    return web.Response(status=int(request.match_info["code"]), text="a page")


@routes.get("/redirect/{times}")
async def redirect(request):
    times = int(request.match_info["times"])
    raise web.HTTPFound(f"/redirect/{times - 1}" if times > 1 else "/status/200")


@routes.get("/picture/{number}")
async def picture(request):
    """A page of a comic, 60 x 90 pixels: the higher its number, the more red."""
    row = b"\0" + bytes((20 + 20 * int(request.match_info["number"]), 60, 90)) * 60
    chunks = {b"IHDR": struct.pack(">IIBBBBB", 60, 90, 8, 2, 0, 0, 0), b"IDAT": zlib.compress(row * 90), b"IEND": b""}
    packed = [struct.pack(">I", len(d)) + t + d + struct.pack(">I", zlib.crc32(t + d)) for t, d in chunks.items()]
    return web.Response(body=b"\x89PNG\r\n\x1a\n" + b"".join(packed), content_type="image/png")


@routes.get("/packed/{megabytes}/{missing}")
async def packed_zeros(request):
    """A whole answer, whose gzip stream lacks its last bytes."""
    packer = zlib.compressobj(1, wbits=31)
    body = b"".join(packer.compress(bytes(1 << 20)) for _ in range(int(request.match_info["megabytes"]))) + packer.flush()
    return web.Response(body=body[:len(body) - int(request.match_info["missing"])], headers={"Content-Encoding": "gzip"})


@routes.get("/elsewhere")
async def elsewhere(request):
    raise web.HTTPFound("file:///etc/hostname")


GAME_CIPHER = Cipher(algorithms.AES(b"0123456789012345"), modes.CBC(b"5432109876543210"))


@routes.post("/game/{api:.*}")
async def game(request):
    """A game server: the answer is what the request itself holds under "answer", with the request under "sent"."""
    decryptor, unpadder = GAME_CIPHER.decryptor(), padding.PKCS7(128).unpadder()
    packed = unpadder.update(decryptor.update(await request.read())) + unpadder.finalize()
    sent = msgpack.unpackb(packed) if request.content_type == "application/x-msgpack" else json.loads(packed)
    answer = sent.pop("answer", {})
    answer["sent"] = sent | {"path": request.path}
    as_json, status = answer.pop("asJson", False), answer.pop("httpStatus", 200)
    plain = json.dumps(answer).encode() if as_json else msgpack.packb(answer)
    encryptor, padder = GAME_CIPHER.encryptor(), padding.PKCS7(128).padder()
    return web.Response(
        body=encryptor.update(padder.update(plain) + padder.finalize()),
        content_type="application/json" if as_json else "application/x-msgpack",
        status=status,
    )


@routes.get("/assets/{files}/{path:.*}")
async def asset(request):
    """An asset server whose address names its files, with "|" between them. Each file holds its own name."""
    files = request.match_info["files"].split("|")
    assets = {name: {"md5": hashlib.md5(name.encode()).hexdigest(), "size": len(name)} for name in files}
    lists = {
        "version.manifest": json.dumps({"version": "1", "projectFileSize": 100}).encode(),
        "project.manifest": zlib.compress(json.dumps({"assets": assets}).encode()),
    }
    path = request.match_info["path"]
    return web.Response(body=lists.get(path) or path.encode())


@routes.get("/socket")
async def socket(request):
    """Sends back each message; the texts "close" and "abort" end the connection, well or badly."""
    connection = web.WebSocketResponse()
    await connection.prepare(request)
    if "X-Greeting" in request.headers:
        await connection.send_str(request.headers["X-Greeting"])
    async for message in connection:
        if message.type == WSMsgType.BINARY:
            await connection.send_bytes(message.data)
        elif message.data == "close":
            await connection.close()
        elif message.data == "abort":
            request.transport.abort()
        else:
            await connection.send_str(message.data)
    return connection


def make_certificate(folder):
    """A fresh certificate for this machine, signed by itself."""
    key = ec.generate_private_key(ec.SECP256R1())
    name = x509.Name([x509.NameAttribute(x509.NameOID.COMMON_NAME, "test server")])
    now = datetime.datetime.utcnow()
    address = x509.IPAddress(ipaddress.ip_address("127.0.0.1"))
    certificate = (
        x509.CertificateBuilder(name, name, key.public_key(), x509.random_serial_number())
        .not_valid_before(now - datetime.timedelta(days=1))
        .not_valid_after(now + datetime.timedelta(days=1))
        .add_extension(x509.SubjectAlternativeName([address]), critical=False)
        .sign(key, hashes.SHA256())
    )
    path = os.path.join(folder, "certificate.pem")
    with open(path, "wb") as file:
        file.write(certificate.public_bytes(serialization.Encoding.PEM))
        file.write(
            key.private_bytes(
                serialization.Encoding.PEM, serialization.PrivateFormat.PKCS8, serialization.NoEncryption()
            )
        )
    return path


async def main():
    application = web.Application(middlewares=[suffer])
    application.add_routes(routes)
    runner = web.AppRunner(application)
    await runner.setup()
    with tempfile.TemporaryDirectory() as folder:
        certificate = make_certificate(folder)
        security = ssl.create_default_context(ssl.Purpose.CLIENT_AUTH)
        security.load_cert_chain(certificate)
        await web.TCPSite(runner, "127.0.0.1", 0).start()
        await web.TCPSite(runner, "127.0.0.1", 0, ssl_context=security).start()
        print(*(address[1] for address in runner.addresses), certificate, flush=True)
        loop = asyncio.get_running_loop()
        while line := await loop.run_in_executor(None, sys.stdin.readline):
            faults.append(FAULTS[line.strip()])
            print("ready", flush=True)
    os._exit(0)  # without waiting for open connections


asyncio.run(main())
