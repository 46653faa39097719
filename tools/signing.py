"""The key that signs what the game downloads."""
import fcntl
import subprocess


def openssl(*arguments, given=None):
    return subprocess.run(["openssl", *map(str, arguments)], input=given, capture_output=True, check=True).stdout


def make_key(key):
    """Once, whoever asks first."""
    with key.with_suffix(".lock").open("w") as lock:
        fcntl.flock(lock, fcntl.LOCK_EX)
        if not key.exists():
            openssl("genpkey", "-algorithm", "ed25519", "-out", key)
            key.chmod(0o600)


def sign(text, key, scratch):
    """The Ed25519 signature in hexadecimal digits. `scratch` is a file that nobody else uses."""
    make_key(key)
    scratch.write_bytes(text)
    signature = openssl("pkeyutl", "-sign", "-inkey", key, "-rawin", "-in", scratch)
    scratch.unlink()
    return signature.hex()
