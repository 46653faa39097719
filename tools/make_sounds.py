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
  loop       true where the end must lead into the beginning
Notes are separated by blanks: `A4`, `C#5:2` two steps long, `G4+B4` together, `C4>C6` gliding, `r` a rest; `|` ends a
bar. Each bar of a part has a chord, and `1`, `3`, `5`, `8`, `10` are its steps above the track's `base` octave (3).
"""
import argparse
import array
import concurrent.futures
import fcntl
import hashlib
import json
import math
import operator
import os
import random
import re
import subprocess
import sys
from pathlib import Path

RATE = 44100
STEPS = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}  # from A, in half tones


def packed(samples):
    """A quarter of the memory that a list takes, and much quicker to walk through."""
    return array.array("d", samples)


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


def tone(instrument, start, end, seconds):
    """One note as a list of samples."""
    first, last = (440 * 2 ** (half / 12) for half in (start, end))
    held, attack = instrument.get("held"), instrument.get("attack", 0.003)
    if "noise" in instrument:
        samples = band_noise(first, last, instrument["noise"], seconds)
    elif held or first != last:
        samples = held_tone(first, last, instrument, seconds + (0.15 if held else 0))
    else:
        samples = struck_tone(first, instrument["partials"])
    rise = max(1, int(attack * RATE))
    samples[:rise] = [sample * (i / rise) ** 2 * (3 - 2 * i / rise) for i, sample in enumerate(samples[:rise])]
    if held or "noise" in instrument or first != last:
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
    samples, phase, count = [], 0.0, int(seconds * RATE)
    partials = [(multiple, strength) for multiple, strength, _ in instrument["partials"]]
    glide = (last / first) ** (1 / count)
    turn = 2 * math.pi * first / RATE
    vibrato = 0.004 if instrument.get("held") else 0
    for i in range(count):
        phase += turn * (1 + vibrato * math.sin(i * 33 / RATE))
        turn *= glide
        samples.append(sum(strength * math.sin(phase * multiple) for multiple, strength in partials))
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
        wet[i:i + delay] = packed([new + strength * old for new, old in zip(dry[i:i + delay], wet[i - delay:i])])
    return wet


def room(dry, side):
    """Reverberation: four echoes side by side, then two that blur them."""
    soft = packed((a + b) / 2 for a, b in zip(dry, packed([0]) + dry))
    wet = packed(sum(four) / 4 for four in zip(*(echo(soft, delay + side, 0.8) for delay in (1557, 1617, 1491, 1422))))
    for delay in (225, 556):
        delayed = packed([0]) * delay + wet[:-delay]
        wet = echo(packed(late - 0.5 * now for late, now in zip(delayed, wet)), delay, 0.5)
    return wet


def score_of(track, sound):
    """All notes of a track, part after part, and their length in steps."""
    notes, at = [], 0
    for part in sound.get("order", "-"):
        text = track["parts"].get(part) if "parts" in track else track["notes"]
        chords = sound.get("chords", {}).get(part, "").split()
        more, steps = notes_of(text, chords, track.get("base", 3)) if text else ([], 0)
        if text and steps != sound.get("steps", steps):
            raise ValueError(f"part {part} of {track['instrument']} has {steps} steps")
        notes += [(at + start, long, tones) for start, long, tones in more]
        at += sound.get("steps", steps)
    return notes, at


def add(line, begin, wave, loop):
    """Adds a note to a line; in a loop, what goes beyond the end sounds at the beginning."""
    line[begin:begin + len(wave)] = packed(map(operator.add, line[begin:begin + len(wave)], wave))
    if loop and begin + len(wave) > len(line):
        add(line, 0, wave[len(line) - begin:], loop)


def play(sound, instruments):
    """The samples of each channel: two for music, one for effects."""
    beat, loop, strength = sound["beat"], sound.get("loop"), sound.get("room", 0)
    scores = [score_of(track, sound) for track in sound["tracks"]]
    ring = 0 if loop else 1.2 if strength else 0.6
    total = int((max(steps for _, steps in scores) * beat + ring) * RATE)
    channels = [packed([0]) * total for _ in range(2 if loop else 1)]
    for track, (notes, _) in zip(sound["tracks"], scores):
        line, waves = packed([0]) * total, {}
        for start, long, tones in notes:
            for ends in tones:
                if (ends, long) not in waves:
                    waves[ends, long] = packed(tone(instruments[track["instrument"]], *ends, long * beat))
                add(line, int(start * beat * RATE), waves[ends, long], loop)
        for channel, side in zip(channels, (-1, 1) if loop else (0,)):
            volume = track.get("volume", 1) * (1 + side * track.get("pan", 0))
            channel[:] = packed(old + volume * new for old, new in zip(channel, line))
    if strength:
        for side, channel in enumerate(channels):
            # A loop's reverberation begins with that of its end.
            before = channel[-2 * RATE:] if loop else packed([])
            wet = room(before + channel, side * 23)[len(before):]
            channel[:] = packed(dry + strength * far for dry, far in zip(channel, wet))
    return channels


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
    samples = array.array("h", (int(sample * scale) for frame in zip(*channels) for sample in frame))
    part = out / f"{name}.{os.getpid()}"
    result = subprocess.run(
        ["oggenc", "--quiet", "--raw", "--raw-rate", str(RATE), "--raw-chan", str(len(channels)), "--quality", "4",
         "--serial", "1", "-", "-o", part], input=samples.tobytes(), capture_output=True)
    if result.returncode:
        raise RuntimeError(result.stderr.decode().strip())
    part.rename(out / f"{name}.ogg")
    mean = math.sqrt(sum(sample * sample for sample in samples) / len(samples)) / 32768
    return len(channels[0]) / RATE, sound.get("level", -6), 20 * math.log10(mean)


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("--sounds", type=Path, default=Path("data/sounds"))
    parser.add_argument("--out", type=Path, default=Path("build/sounds"))
    parser.add_argument("--levels", action="store_true", help="tell length, peak and mean level of what is made")
    arguments = parser.parse_args()
    arguments.out.mkdir(parents=True, exist_ok=True)
    lock = open(arguments.out / "lock", "w")
    fcntl.flock(lock, fcntl.LOCK_EX)
    scores = {file.stem: json.loads(file.read_text()) for file in sorted(arguments.sounds.glob("*.json"))}
    instruments = scores.pop("instruments")
    sounds = {name: sound for score in scores.values() for name, sound in score.items()}

    def key(sound):
        used = {track["instrument"]: instruments.get(track["instrument"]) for track in sound["tracks"]}
        return hashlib.sha256((json.dumps([sound, used]) + Path(__file__).read_text()).encode()).hexdigest()

    keys = {name: key(sound) for name, sound in sounds.items()}
    done_file = arguments.out / "done"
    done = json.loads(done_file.read_text()) if done_file.exists() else {}
    todo = [name for name in sounds if done.get(name) != keys[name] or not (arguments.out / f"{name}.ogg").exists()]
    for file in arguments.out.glob("*.ogg"):
        if file.stem not in sounds:
            file.unlink()
    if not todo:
        return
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
    done_file.write_text(json.dumps({name: done[name] for name in sounds if name in done}))
    if failed:
        sys.exit(1)
    print(f"Sounds: {len(todo)} made")


if __name__ == "__main__":
    main()
