#!/usr/bin/python3
"""Plays the drives of a list without a window, several at once, each with a server and accounts of its own.

A drive whose first lines hold "-- server: {...}" gets that as its server.json. Ends with the names of what failed.
"""
import argparse
import json
import os
import subprocess
import sys
import tempfile
import time
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

ROOT = Path(__file__).resolve().parents[1]
DRIVES = ROOT / "tests/drives"
SERVER = "-- server: "
LAST_LINES = 12


def house_rules(drive):
    for line in drive.read_text().splitlines()[:5]:
        if line.startswith(SERVER):
            return json.loads(line[len(SERVER):])
    return {"takesCommands": True}


def play(program, line, seconds):
    """Name, seconds that it took, and what went wrong: empty when nothing did."""
    name, times = (line.split() + ["1"])[:2]
    drive = DRIVES / f"{name}.lua"
    picture = ROOT / f"build/shots/failed/{name}.png"
    picture.unlink(missing_ok=True)
    begun = time.monotonic()
    with tempfile.TemporaryDirectory(prefix="drive.") as data:
        server = Path(data) / "server"
        server.mkdir()
        (server / "server.json").write_text(json.dumps(house_rules(drive)))
        command = [program, "--headless", "--drive", str(drive), "--data", data]
        for time_played in range(1, int(times) + 1):
            process = subprocess.Popen(command, cwd=ROOT, stdout=subprocess.PIPE, stderr=subprocess.STDOUT)
            try:
                output, _ = process.communicate(timeout=seconds)
                problem = f"ended with {process.returncode}" if process.returncode else ""
            except subprocess.TimeoutExpired:
                process.kill()
                output, _ = process.communicate()
                problem = f"did not end within {seconds} seconds"
            if problem:
                problem += " the second time" if time_played > 1 else ""
                break
    if problem:
        lines = output.decode(errors="replace").splitlines()[-LAST_LINES:]
        seen = f"its last picture: {picture.relative_to(ROOT)}" if picture.exists() else "no picture"
        problem = "\n  ".join([f"{name} {problem}; {seen}", *lines])
    return name, time.monotonic() - begun, problem


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("program", help="the built game")
    parser.add_argument("part", nargs="?", default="", help="plays only those whose name contains it")
    parser.add_argument("--list", type=Path, default=DRIVES / "all.txt")
    parser.add_argument("--at-once", type=int, default=os.cpu_count() or 2)
    parser.add_argument("--seconds", type=int, default=300, help="the longest that one may take")
    options = parser.parse_args()
    lines = (line.partition("#")[0].strip() for line in options.list.read_text().splitlines())
    names = [line for line in lines if line and options.part in line]
    failed = []
    with ThreadPoolExecutor(options.at_once) as threads:
        for name, seconds, problem in threads.map(lambda name: play(options.program, name, options.seconds), names):
            print(f"drive {name}: {seconds:.0f} s", flush=True)
            if problem:
                print(problem, flush=True)
                failed.append(name)
    if failed:
        sys.exit(f"Drives that failed: {' '.join(failed)}")


if __name__ == "__main__":
    main()
