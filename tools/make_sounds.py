#!/usr/bin/python3
"""Plays the scores of data/sounds into sound files (OGG), those that changed since the last time.

`instruments.json` holds the instruments by name:
  partials   [multiple of the pitch, strength, seconds until it has faded (at A4, less above)]
  noise      width of the band of noise around the pitch, 0 to 1, in place of partials
  attack     seconds until full strength (0.003)
  held       true where a note keeps its strength for its length, as a flute does

Each other file holds sounds by name:
  beat       seconds of one step
  tracks     instrument, volume (1), pan (-1 left to 1 right), and notes
  parts      in place of notes: notes for each letter of `order`; a part's chords stand in `chords`, and a line with
             fewer bars than chords begins again
  steps      length of every part
  room       strength of the reverberation (0)
  level      loudest sample in decibels below the highest possible (-6)
  loop       true where the end must lead into the beginning; notes are played as people do, not all alike
  tune       half tones that all notes are raised by (0)
  tunes      half tones of variants, called NAME_1, NAME_2 ...: the game plays them and NAME in turns
  like       a sound that gives all that is not said here; `swap` changes its tracks by instrument, null drops one
Notes are separated by blanks: `A4`, `C#5:2` two steps long, `G4+B4` together, `C4>C6` gliding, `r` a rest; `|` ends a
bar. Each bar of a part has a chord, and `1`, `3`, `5`, `8`, `10` are its steps above the track's `base` octave (3).
"""
import argparse
import array
import concurrent.futures
import fcntl
import hashlib
import itertools
import json
import math
import operator
import os
import random
import re
import subprocess
import sys
from pathlib import Path

from signing import read_json, save

RATE = 32000  # no instrument has anything above 15 kHz
STEPS = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}  # from A, in half tones


def packed(samples):
    """A quarter of the memory that a list takes, for what is kept; lists are reckoned with twice as fast."""
    return array.array("d", samples)


def plus(first, second, strength=1.0):
    """Both together, as long as the shorter one."""
    if strength != 1:
        second = map(operator.mul, itertools.repeat(strength), second)
    return list(map(operator.add, first, second))


def pitch(name):
    """Half tones above A4."""
    found = re.fullmatch(r"([A-G])(#|b)?(\d)", name)
    if not found:
        raise ValueError(f"{name} is no note")
    letter, sign, octave = found.groups()
    return STEPS[letter] + {"#": 1, "b": -1, None: 0}[sign] + 12 * (int(octave) - 4)


def chord_step(step, chord, base):
    """Step `3` of chord `Em` above octave `base`."""
    root, minor = re.fullmatch(r"([A-G][#b]?)(m?)7?", chord).groups()
    third = 3 if minor else 4
    return pitch(f"{root}{base}") + {"1": 0, "3": third, "5": 7, "8": 12, "10": 12 + third}[step]


def notes_of(text, chords, base):
    """[(start, length, [(pitch, pitch at the end)])] in steps, and the length of it all."""
    notes, at, bars = [], 0, text.split("|")
    for number, bar in enumerate(bars if not chords else [bars[i % len(bars)] for i in range(len(chords))]):
        for token in bar.split():
            name, _, length = token.partition(":")
            length = float(length or 1)
            if name != "r":
                tones = []
                for tone in name.split("+"):
                    ends = [chord_step(end, chords[number], base) if end.isdigit() else pitch(end)
                            for end in tone.split(">")]
                    tones.append((ends[0], ends[-1]))
                notes.append((at, length, tones))
            at += length
    return notes, at


def rings(instrument, start, end):
    """Whether a note fades by itself, however long it is."""
    return "partials" in instrument and not instrument.get("held") and start == end


def tone(instrument, start, end, seconds):
    """One note as a list of samples."""
    first, last = (440 * 2 ** (half / 12) for half in (start, end))
    held, attack = instrument.get("held"), instrument.get("attack", 0.003)
    if "noise" in instrument:
        samples = band_noise(first, last, instrument["noise"], seconds)
    elif rings(instrument, start, end):
        samples = struck_tone(first, instrument["partials"])
    else:
        samples = held_tone(first, last, instrument, seconds + (0.15 if held else 0))
    rise = max(1, int(attack * RATE))
    samples[:rise] = [sample * (i / rise) ** 2 * (3 - 2 * i / rise) for i, sample in enumerate(samples[:rise])]
    if not rings(instrument, start, end):
        fall = min(len(samples) // 2, int(0.15 * RATE)) if held else len(samples) * 3 // 4
        samples[-fall:] = [sample * (i / fall) ** 2 for i, sample in zip(range(fall, 0, -1), samples[-fall:])]
    return samples


def struck_tone(frequency, partials):
    samples = []
    for multiple, strength, fade in partials:
        if frequency * multiple > 15000:
            continue
        fade *= min(1.6, math.sqrt(440 / frequency))
        turn, shrink = 2 * math.pi * frequency * multiple / RATE, math.exp(-6.9 / (fade * RATE))
        # A decaying sine, each sample from the two before.
        a, b = 2 * shrink * math.cos(turn), -shrink * shrink
        before, now, wave = 0.0, strength * shrink * math.sin(turn), []
        for _ in range(int(fade * RATE)):
            wave.append(now)
            before, now = now, a * now + b * before
        short, long = sorted((samples, wave), key=len)
        long[:len(short)] = map(operator.add, short, long)
        samples = long
    return samples


def held_tone(first, last, instrument, seconds):
    phases, phase, count = [], 0.0, int(seconds * RATE)
    glide = (last / first) ** (1 / count)
    turn = 2 * math.pi * first / RATE
    vibrato = 0.004 if instrument.get("held") else 0
    for i in range(count):
        phase += turn * (1 + vibrato * math.sin(i * 33 / RATE))
        turn *= glide
        phases.append(phase)
    samples = [0.0] * count
    for multiple, strength, _ in instrument["partials"]:
        samples = plus(samples, map(math.sin, map(operator.mul, itertools.repeat(multiple), phases)), strength)
    return samples


def band_noise(first, last, width, seconds):
    chance = random.Random(1)
    low = band = 0.0
    samples, count = [], int(seconds * RATE)
    for i in range(count):
        edge = 2 * math.sin(math.pi * min(first * (last / first) ** (i / count), RATE / 7) / RATE)
        low += edge * band
        band += edge * (chance.uniform(-1, 1) - low - width * band)
        samples.append(band * math.sqrt(width))
    return samples


def echo(dry, delay, strength):
    wet = dry[:]
    for i in range(delay, len(dry), delay):
        wet[i:i + delay] = plus(dry[i:i + delay], wet[i - delay:i], strength)
    return wet


def room(dry):
    """Reverberation, its middle and its sides: two echoes that blur, then two of four side by side for each."""
    wet = plus(dry, [0.0] + dry)
    for delay in (163, 403):
        wet = echo(plus([0.0] * delay + wet, wet, -0.5), delay, 0.5)
    return plus(echo(wet, 1173, 0.8), echo(wet, 1082, 0.8)), plus(echo(wet, 1130, 0.8), echo(wet, 1032, 0.8), -1)


def score_of(track, sound, part):
    """The notes that a track has in a part, and the part's length in steps."""
    text = track["parts"].get(part) if "parts" in track else track["notes"]
    if not text:
        return [], 0
    notes, steps = notes_of(text, sound.get("chords", {}).get(part, "").split(), track.get("base", 3))
    if steps != sound.get("steps", steps):
        raise ValueError(f"part {part} of {track['instrument']} has {steps} steps")
    return notes, steps


def play_track(track, notes, sound, instrument, line, waves):
    """Adds the notes to the line; `waves` keeps what has been played before."""
    beat, tune, volume, bar = sound["beat"], sound.get("tune", 0), track.get("volume", 1), 0
    if sound.get("loop"):
        bar = sound["steps"] // len(next(iter(sound["chords"].values())).split())
    chance = random.Random(1)
    for start, long, tones in notes:
        force, late = volume, 0
        if bar:
            force *= (1 if start % bar == 0 else 0.85 if start % 2 == 0 else 0.72) * chance.uniform(0.88, 1.12)
            late = chance.uniform(0, 0.012)
        for ends in tones:
            key = track["instrument"], ends, 0 if rings(instrument, *ends) else long
            if key not in waves:
                waves[key] = packed(tone(instrument, *(end + tune for end in ends), long * beat))
            begin = int((start * beat + late) * RATE)
            line[begin:begin + len(waves[key])] = plus(line[begin:begin + len(waves[key])], waves[key], force)


def play_part(sound, instruments, scores, seconds, waves):
    """The samples of left and right, with all that rings on after the end; effects are the same on both sides."""
    middle = [0.0] * int(seconds * RATE)
    edge = middle
    for track, (notes, _) in zip(sound["tracks"], scores):
        if not notes:
            continue
        line = [0.0] * len(middle)
        play_track(track, notes, sound, instruments[track["instrument"]], line, waves)
        middle = plus(middle, line)
        if track.get("pan"):
            edge = plus(edge, line, track["pan"])
    if "room" in sound:
        middle, edge = (plus(dry, wet, sound["room"] / 8) for dry, wet in zip((middle, edge), room(middle)))
    return [packed(plus(middle, edge, side)) for side in (-1, 1)]


def play(sound, instruments):
    """The samples of each channel: two for music, one for effects."""
    order, loop, waves = sound.get("order", "-"), sound.get("loop"), {}
    # Each part is played once, however often it comes.
    scores = {part: [score_of(track, sound, part) for track in sound["tracks"]] for part in sorted(set(order))}
    seconds = max(steps for score in scores.values() for _, steps in score) * sound["beat"]
    ring = 3 if loop else 1.2 if "room" in sound else 0.6
    parts = {part: play_part(sound, instruments, score, seconds + ring, waves) for part, score in scores.items()}
    if not loop:
        return parts[order][:1]
    length, whole = int(seconds * RATE), [packed([]), packed([])]
    for side, channel in enumerate(whole):
        # The first begins in what rings on from the last.
        before = parts[order[-1]][side][length:]
        for part in order:
            now = parts[part][side]
            channel.extend(plus(before, now))
            channel.extend(now[len(before):length])
            before = now[length:]
    return whole


def make(name, sound, instruments, out):
    """Writes the file; its length, peak and mean level."""
    channels = play(sound, instruments)
    loudest = max(max(map(abs, channel)) for channel in channels)
    scale = 32767 * 10 ** (sound.get("level", -6) / 20) / loudest
    if not sound.get("loop"):
        while len(channels[0]) > 1 and abs(channels[0][-1]) * scale < 8:
            channels[0].pop()
        fade = min(len(channels[0]), 400)
        channels[0][-fade:] = packed(sample * i / fade for i, sample in zip(range(fade, 0, -1), channels[0][-fade:]))
    samples = array.array("h", bytes(2 * len(channels) * len(channels[0])))
    for side, channel in enumerate(channels):
        samples[side::len(channels)] = array.array("h", map(int, map(operator.mul, itertools.repeat(scale), channel)))
    part = out / f"{name}.{os.getpid()}"
    result = subprocess.run(
        ["oggenc", "--quiet", "--raw", "--raw-rate", str(RATE), "--raw-chan", str(len(channels)), "--quality", "4",
         "--serial", "1", "-", "-o", part], input=samples.tobytes(), capture_output=True)
    if result.returncode:
        raise RuntimeError(result.stderr.decode().strip())
    part.rename(out / f"{name}.ogg")
    mean = math.sqrt(sum(map(operator.mul, samples, samples)) / len(samples)) / 32768
    return len(channels[0]) / RATE, sound.get("level", -6), 20 * math.log10(mean)


def complete(sounds):
    """Those that are like others with all that they take from them, and the variants."""
    for name, sound in list(sounds.items()):
        if "like" in sound:
            model, swap = sounds[sound["like"]], sound["swap"]
            tracks = [{**track, **(swap.get(track["instrument"]) or {})} for track in model["tracks"]
                      if swap.get(track["instrument"], True)]
            sounds[name] = {**model, **sound, "tracks": tracks}
    for name, sound in list(sounds.items()):
        for number, tune in enumerate(sound.get("tunes", []), 1):
            sounds[f"{name}_{number}"] = {**sound, "tune": sound.get("tune", 0) + tune}
    return sounds


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("--sounds", type=Path, default=Path("data/sounds"))
    parser.add_argument("--out", type=Path, default=Path("build/sounds"))
    parser.add_argument("--levels", action="store_true", help="tell length, peak and mean level of what is made")
    arguments = parser.parse_args()
    arguments.out.mkdir(parents=True, exist_ok=True)
    lock = open(arguments.out / "lock", "w")
    fcntl.flock(lock, fcntl.LOCK_EX)
    scores = {file.stem: read_json(file) for file in sorted(arguments.sounds.glob("*.json"))}
    instruments = scores.pop("instruments")
    sounds = complete({name: sound for score in scores.values() for name, sound in score.items()})

    def key(sound):
        used = {track["instrument"]: instruments.get(track["instrument"]) for track in sound["tracks"]}
        return hashlib.sha256((json.dumps([sound, used]) + Path(__file__).read_text()).encode()).hexdigest()

    keys = {name: key(sound) for name, sound in sounds.items()}
    done_file = arguments.out / "done"
    done = read_json(done_file) if done_file.exists() else {}
    todo = [name for name in sounds if done.get(name) != keys[name] or not (arguments.out / f"{name}.ogg").exists()]
    for file in arguments.out.glob("*.ogg"):
        if file.stem not in sounds:
            file.unlink()
    if not todo:
        return
    done_file.unlink(missing_ok=True)  # should this be cut off, nobody knows which are new
    failed = False
    with concurrent.futures.ProcessPoolExecutor(os.cpu_count()) as pool:
        # The longest first.
        todo.sort(key=lambda name: -len(json.dumps(sounds[name])))
        made = {name: pool.submit(make, name, sounds[name], instruments, arguments.out) for name in todo}
        for name, result in made.items():
            try:
                seconds, peak, mean = result.result()
                done[name] = keys[name]
                if arguments.levels:
                    print(f"{name:16} {seconds:6.2f} s  peak {peak:6.1f} dB  mean {mean:6.1f} dB")
            except (ValueError, KeyError, AttributeError, RuntimeError) as error:
                failed = True
                print(f"make_sounds: {name}: {error!r}", file=sys.stderr)
    save(done_file, json.dumps({name: done[name] for name in sounds if name in done}))
    if failed:
        sys.exit(1)
    print(f"Sounds: {len(todo)} made")


if __name__ == "__main__":
    main()
