#!/usr/bin/python3
"""Packs pictures, sounds, layouts, figures and scripts into bundles with a signed catalogue, as the game reads and
downloads them. Only bundles that changed are written.

A bundle is its files one after another. `catalog` begins with a line that holds its Ed25519 signature; JSON follows:
  version   grows with every change
  bundles   size, SHA-256 and labels by file name
  files     bundle, place in it (`at`), size and SHA-256 by address
Beside the folder stand `<folder>.key`, the public key, and `ResVersion.txt`. The private key is made at the first time.
To give a server something newer than the game was shipped with, pack changed data into its folder with the same --key.
"""
import argparse
import fcntl
import hashlib
import json
import time
from fnmatch import fnmatch
from pathlib import Path

import figures
from signing import is_signed, openssl, save, sign

ROOT = Path(__file__).resolve().parents[1]
SCRIPTS = "Assets/GameAssets/lua/"
SCRIPT_LIST = "Assets/GameAssets/settings/lua_filelist.json"

# Bundle, its labels, and the addresses in it; the first that fits takes a file. "preload" is fetched before the login,
# "loginAs" makes the login's own looks.
BUNDLES = [
    ("scripts", ["lua", "preload"], [SCRIPTS + "*"]),
    ("settings", ["preload"], [SCRIPT_LIST]),
    ("login", ["loginAs", "preload"], ["art/title*", "layouts/title*", "sounds/login_bgm.ogg"]),
    ("music", [], [f"sounds/{piece}.ogg" for piece in ["shop", "evening", "town", "hall", "market", "ruins", "battle"]]),
    ("sounds", ["preload"], ["sounds/*"]),
    ("pictures", ["preload"], ["art/*"]),
    ("layouts", ["preload"], ["*"]),
]


def collect(data, build):
    """Address -> bytes of every file."""
    files = {}
    for folder, pattern in [(build / "art", "*.json"), (build / "art", "*.png"), (build / "sounds", "*.ogg")]:
        files |= {f"{folder.name}/{path.name}": path.read_bytes() for path in folder.glob(pattern)}
    for name in ["layouts", "figures", "animators", "effects", "scenes", "fonts"]:
        folder = data / name
        files |= {f"{name}/{path.relative_to(folder)}": path.read_bytes() for path in folder.rglob("*.json")}
    lua = data / "lua"
    scripts = {f"{SCRIPTS}{path.relative_to(lua)}.txt": path.read_bytes() for path in lua.rglob("*.lua")}
    files |= figures.files(data)
    return files | scripts | {SCRIPT_LIST: json.dumps(sorted(scripts), indent=1).encode()}


def pack(out, data, build, key):
    packed = {name: [] for name, _, _ in BUNDLES}
    contents = collect(data, build)
    for address in sorted(contents):
        name = next(name for name, _, patterns in BUNDLES if any(fnmatch(address, pattern) for pattern in patterns))
        packed[name].append(address)
    bundles, files = {}, {}
    for name, labels, _ in BUNDLES:
        whole = b"".join(contents[address] for address in packed[name])
        digest = hashlib.sha256(whole).hexdigest()
        file, at = f"{name}-{digest[:16]}", 0
        bundles[file] = {"size": len(whole), "sha256": digest, "labels": labels}
        for address in packed[name]:
            size = len(contents[address])
            files[address] = {"bundle": file, "at": at, "size": size,
                              "sha256": hashlib.sha256(contents[address]).hexdigest()}
            at += size
        if not (out / file).exists() or (out / file).stat().st_size != len(whole):
            save(out / file, whole)
    catalog = out / "catalog"
    before = json.loads(catalog.read_bytes().partition(b"\n")[2]) if is_signed(catalog, key) else {}
    version = before.get("version", 0)
    if before.get("bundles") != bundles or before.get("files") != files:
        version = max(version + 1, int(time.time()))
        text = json.dumps({"version": version, "bundles": bundles, "files": files}).encode()
        signature = sign(text, key, out.with_suffix(".unsigned"))
        save(catalog, f"{signature}\n".encode() + text)
    save(out.with_name("ResVersion.txt"), str(version))
    save(out.with_suffix(".key"), openssl("pkey", "-in", key, "-pubout", "-outform", "DER")[-32:].hex())
    for path in out.iterdir():
        if path.name not in bundles and path.name != "catalog":
            path.unlink()


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("--out", type=Path, default=ROOT / "build/content")
    parser.add_argument("--build", type=Path, default=ROOT / "build", help="where pictures and sounds lie")
    parser.add_argument("--data", type=Path, default=ROOT / "data", help="a whole copy of data, with what is new")
    parser.add_argument("--key", type=Path, default=ROOT / "build/content.private.pem", help="signs the catalogue")
    options = parser.parse_args()
    options.out.mkdir(parents=True, exist_ok=True)
    with options.out.with_suffix(".lock").open("w") as lock:
        fcntl.flock(lock, fcntl.LOCK_EX)
        pack(options.out, options.data, options.build, options.key)


if __name__ == "__main__":
    main()
