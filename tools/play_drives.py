#!/usr/bin/python3
"""Plays the drives of a list without a window, several at once, each with a server and accounts of its own.

A drive whose first lines hold "-- server: {...}" gets that as its server.json. With "-- friend: NAME" that drive is played
beside it by a second player on the same server. Ends with the names of what failed.
"""
import argparse
import os
import re
import subprocess
import sys
import tempfile
import time
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

ROOT = Path(__file__).resolve().parents[1]
DRIVES = ROOT / "tests/drives"
SERVER, FRIEND = "-- server: ", "-- friend: "
ADDRESS = re.compile(r"Playing at (http://\S+)")  # printed by a drive that has a friend
LAST_LINES = 12


def said(drive, what):
    """What stands behind these words in the first lines of a drive; None when they do not."""
    lines = drive.read_text().splitlines()[:5]
    return next((line[len(what):].strip() for line in lines if line.startswith(what)), None)


def run(command, drive, data, seconds):
    """Plays a drive to its end, and its friend's beside it; gives what went wrong, and what was printed last."""
    friend, logs = said(drive, FRIEND), [data / "log"]
    left = seconds

    def start(drive, data, *more):
        with logs[-1].open("wb") as log:
            return subprocess.Popen([*command, "--drive", drive, "--data", data, *more], cwd=ROOT, stdout=log, stderr=subprocess.STDOUT)

    players = [start(drive, data)]
    while players[0].poll() is None and left > 0:
        time.sleep(0.1)
        left -= 0.1 / max(1, os.getloadavg()[0] / (os.cpu_count() or 1))  # on a busy machine all takes longer
        if friend and len(players) == 1 and (address := ADDRESS.search(logs[0].read_text(errors="replace"))):
            logs.append(data / "friend.log")
            players.append(start(DRIVES / f"{friend}.lua", data / "friend", "--server", address[1]))
    status = players[0].poll()
    for player in players:
        player.kill()
        player.wait()
    lines = [line for log in logs for line in log.read_text(errors="replace").splitlines()[-LAST_LINES:]]
    return "" if status == 0 else f"ended with {status}" if status else f"did not end within {seconds} seconds", lines


def play(program, line, seconds):
    """Name, seconds that it took, and what went wrong: empty when nothing did."""
    name, times = (line.split() + ["1"])[:2]
    drive = DRIVES / f"{name}.lua"
    picture = ROOT / f"build/shots/failed/{name}.png"
    picture.unlink(missing_ok=True)
    begun = time.monotonic()
    with tempfile.TemporaryDirectory(prefix="drive.") as folder:
        data = Path(folder)
        (data / "server").mkdir()
        (data / "server/server.json").write_text(said(drive, SERVER) or '{"takesCommands": true}')
        for time_played in range(1, int(times) + 1):
            problem, lines = run([program, "--headless"], drive, data, seconds)
            if problem:
                problem += " the second time" if time_played > 1 else ""
                break
    if problem:
        seen = f"its last picture: {picture.relative_to(ROOT)}" if picture.exists() else "no picture"
        problem = "\n  ".join([f"{name} {problem}; {seen}", *lines])
    return name, time.monotonic() - begun, problem


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("program", help="the built game")
    parser.add_argument("part", nargs="?", default="", help="plays only those whose name contains it")
    parser.add_argument("--list", type=Path, default=DRIVES / "all.txt")
    parser.add_argument("--at-once", type=int, default=os.cpu_count() or 2)
    parser.add_argument("--seconds", type=int, default=300, help="the longest that one may take on a machine with nothing else to do")
    options = parser.parse_args()
    lines = (line.partition("#")[0].strip() for line in options.list.read_text().splitlines())
    names = [line for line in lines if line and options.part in line]
    if not names and (DRIVES / f"{options.part}.lua").exists():
        print(f"{options.part}.lua is not played: its name is missing in {options.list.relative_to(ROOT)}")
    failed = []
    with ThreadPoolExecutor(options.at_once) as threads:
        for line, played in zip(names, threads.map(lambda line: play(options.program, line, options.seconds), names)):
            name, seconds, problem = played
            print(f"drive {name}: {seconds:.0f} s", file=sys.stderr, flush=True)
            if problem:
                print(problem, flush=True)
                failed.append(line)
    # On a busy machine somebody may come too late: whoever fails is played once more, by himself.
    busy, failed = failed, []
    for line in busy:
        name, seconds, problem = play(options.program, line, options.seconds)
        print(f"drive {name} by itself: {seconds:.0f} s", file=sys.stderr, flush=True)
        if problem:
            print(problem, flush=True)
            failed.append(name)
    if failed:
        print(f"Drives that failed: {' '.join(failed)}")
        sys.exit(1)


if __name__ == "__main__":
    main()
