"""How the packers read and write files, and the key that signs what the game downloads."""
import fcntl
import json
import subprocess
import sys


def openssl(*arguments, given=None):
    return subprocess.run(["openssl", *map(str, arguments)], input=given, capture_output=True, check=True).stdout


def read_json(path):
    try:
        return json.loads(path.read_text())
    except (OSError, ValueError) as error:
        sys.exit(f"{path}: {error}")


def save(path, content, mode=0o666):
    """Beside its place first: half a file, as a full disk leaves it, is never read."""
    new = path.with_name(f"{path.name}.new")
    new.touch(mode)
    new.write_bytes(content if isinstance(content, bytes) else content.encode())
    new.rename(path)


def make_key(key):
    """Once, whoever asks first."""
    with key.with_suffix(".lock").open("w") as lock:
        fcntl.flock(lock, fcntl.LOCK_EX)
        if not key.exists():
            save(key, openssl("genpkey", "-algorithm", "ed25519"), 0o600)


def is_signed(catalog, key):
    """Whether with this key: an older catalogue was signed with one that is lost."""
    return catalog.exists() and key.exists() and catalog.stat().st_ctime_ns >= key.stat().st_ctime_ns


def sign(text, key, scratch):
    """The Ed25519 signature in hexadecimal digits. `scratch` is a file that nobody else uses."""
    make_key(key)
    scratch.write_bytes(text)
    signature = openssl("pkeyutl", "-sign", "-inkey", key, "-rawin", "-in", scratch)
    scratch.unlink()
    return signature.hex()
