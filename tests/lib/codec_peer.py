"""The other end of the codec test: what other people's libraries write and read.

  codec_peer.py give FOLDER     writes values and ciphered data
  codec_peer.py check FOLDER    reads what the test made of them; says what is wrong
"""
import hashlib
import hmac
import json
import pathlib
import random
import struct
import sys
import zlib

import msgpack
from cryptography.hazmat.primitives import padding
from cryptography.hazmat.primitives.ciphers import Cipher, algorithms, modes

EDGES = [0, 31, 32, 127, 128, 255, 256, 32767, 32768, 65535, 65536, 2**31 - 1, 2**31, 2**32 - 1, 2**32, 2**53 + 1, 2**63 - 1]
LENGTHS = [0, 1, 15, 16, 31, 32, 255, 256, 65535, 65536]


def values(pick):
    """What JSON and MessagePack both can say."""
    numbers = [sign * edge + step for edge in EDGES for sign in (1, -1) for step in (-1, 0, 1)]
    numbers = [number for number in numbers if -2**63 <= number < 2**63]
    ids = [pick.getrandbits(63) for _ in range(50)]
    reals = [0.0, -0.0, 0.1, -2.5, 1e300, 5e-324, 300.0] + [pick.getrandbits(40) / 8 for _ in range(50)]

    def tree(depth):
        kind = pick.randrange(7 if depth else 5)
        if kind < 5:
            return [None, pick.random() < 0.5, pick.choice(numbers), pick.choice(reals), "글" * pick.randrange(99)][kind]
        if kind == 5:
            return [tree(depth - 1) for _ in range(pick.randrange(20))]
        return {"키%d" % pick.randrange(10**6): tree(depth - 1) for _ in range(pick.randrange(20))}

    return {
        "numbers": numbers + ids,
        "reals": reals,
        "others": [None, False, True, "\"\\/\n\t\x01", "한글 😀"],
        "texts": ["x" * n for n in LENGTHS],
        "lists": [[n % 7] * n for n in (0, 15, 16, 65535, 65536)],
        "maps": [{str(i): i for i in range(n)} for n in (0, 15, 16, 65536)],
        "trees": [tree(4) for _ in range(40)],
    }


def foreign():
    """What only MessagePack can say, with the value that the game makes of it."""
    single = msgpack.Packer(use_single_float=True).pack
    pack = msgpack.packb
    yield from ((single(real), real) for real in (0.0, -1.5, 2.0**-149, 2.0**127))
    yield from ((pack(number), number - 2**64) for number in (2**63, 2**64 - 1))
    yield from ((pack(bytes(n)), None) for n in LENGTHS)
    yield from ((pack(msgpack.ExtType(5, bytes(n))), None) for n in LENGTHS + [2, 4, 8])
    yield pack(msgpack.Timestamp(1700000000, 5)), None
    yield pack({1: 2, "a": 3, None: [4], b"b": {}}), {"a": 3}


def derived(password, key_size):
    """Key and IV from a password, by MD5 once, without salt."""
    material = digest = b""
    while len(material) < key_size + 16:
        digest = hashlib.md5(digest + password).digest()
        material += digest
    return material[:key_size], material[key_size:key_size + 16]


def enciphered(plain, key, iv):
    padder = padding.PKCS7(128).padder()
    encryptor = Cipher(algorithms.AES(key), modes.CBC(iv)).encryptor()
    return encryptor.update(padder.update(plain) + padder.finalize()) + encryptor.finalize()


def secrets(pick):
    for size in [0, 1, 15, 16, 17, 31, 32, 1000, 70000]:
        plain = pick.randbytes(size // 2) + bytes(size - size // 2)
        password = "".join(pick.choice("abcXYZ019가") for _ in range(size % 40))
        key, iv = pick.randbytes(16), pick.randbytes(16)
        yield {
            "password": password, "key": key, "iv": iv, "plain": plain,
            "aes256": enciphered(plain, *derived(password.encode(), 32)),
            "aes128": enciphered(plain, key, iv),
            "hmac": hmac.digest(password.encode(), plain, "sha256"),
            "md5": hashlib.md5(plain).digest(),
            "blob": struct.pack("<I", size) + zlib.compress(plain, 5)[:-4],
        }


def in_hex(secret):
    return {name: value.hex() if isinstance(value, bytes) else value for name, value in secret.items()}


def same(one, other):
    """1, 1.0 and True are not the same here."""
    return json.dumps(one, sort_keys=True) == json.dumps(other, sort_keys=True)


def main(verb, folder):
    folder, pick = pathlib.Path(folder), random.Random(7)
    known, others, hidden = values(pick), list(foreign()), list(secrets(pick))
    if verb == "give":
        (folder / "values.json").write_text(json.dumps(known), encoding="utf-8")
        (folder / "values.msgpack").write_bytes(msgpack.packb(known))
        (folder / "foreign.msgpack").write_bytes(b"\xdc" + struct.pack(">H", len(others)) + b"".join(data for data, _ in others))
        (folder / "secrets.json").write_text(json.dumps([in_hex(secret) for secret in hidden]), encoding="utf-8")
        return None

    def text(name):
        return json.loads((folder / name).read_text(encoding="utf-8"))

    packed = msgpack.unpackb((folder / "packed.msgpack").read_bytes())
    wrong = [f"packed {name}" for name in known if not same(packed[name], known[name])]
    read = text("read.json")
    wrong += [f"read {name}" for name in known if not same(read[name], known[name])]
    wrong += [f"foreign {data[:20]}" for (data, value), got in zip(others, text("foreign.json"), strict=True) if not same(value, got)]
    for secret, blob in zip(hidden, text("blobs.json"), strict=True):
        blob = bytes.fromhex(blob)
        if blob[:4] != secret["blob"][:4] or zlib.decompressobj().decompress(blob[4:]) != secret["plain"]:
            wrong.append(f"blob of {len(secret['plain'])} bytes")
    return "; ".join(wrong) or None


sys.exit(main(*sys.argv[1:]))
