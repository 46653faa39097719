"""Pictures of the wares, as data/art/wares.txt says: put together from shapes, or as on somebody who wears them."""
import math
import re

import figures
from drawings import mix, part_of, settings_for
from signing import read_json

SIDE = 128
MARGIN = 3
OUTER, INNER = 4.6, 2.3  # how far outlines reach: around the whole, between its parts
BEVEL = 3.4
ROUND = 'stroke-linecap="round" stroke-linejoin="round"'
NUMBERS = {"M": 2, "L": 2, "H": 1, "V": 1, "C": 6, "S": 4, "Q": 4, "T": 2, "Z": 0}
NUMBER = r"-?[\d.]+"
PART = re.compile(rf"(?P<inside>/?)(?P<shape>\w+):(?P<material>#?\w+)(=(?P<width>{NUMBER}))?"
                  rf"(@(?P<x>{NUMBER}),(?P<y>{NUMBER}))?(\*(?P<across>{NUMBER})(,(?P<down>{NUMBER}))?)?"
                  rf"(\^(?P<turn>{NUMBER}))?")


class Wrong(Exception):
    """What is not understood, for whoever wrote it."""


def turned(x, y, degrees):
    sine, cosine = math.sin(math.radians(degrees)), math.cos(math.radians(degrees))
    return x * cosine - y * sine, x * sine + y * cosine


def segments(path):
    """[(command, [(x, y)])] of a path in absolute coordinates; level and upright lines become plain ones."""
    words = re.findall(rf"[A-Za-z]|{NUMBER}", path)
    found, command, x, y = [], "", 0, 0
    while words:
        command = words.pop(0) if words[0].isalpha() else "L" if command == "M" else command
        count = NUMBERS.get(command)
        if count is None or len(words) < count or (not count and command != "Z"):
            raise Wrong(f"this is no shape: {path}")
        numbers = [float(words.pop(0)) for _ in range(count)]
        if command in "HV":
            numbers = [numbers[0], y] if command == "H" else [x, numbers[0]]
            command = "L"
        found.append((command, list(zip(numbers[::2], numbers[1::2]))))
        if numbers:
            x, y = found[-1][1][-1]
    return found


class Part:
    """A shape in its place: a closed one is a body, an open one a line."""

    def __init__(self, word, shapes):
        found = PART.fullmatch(word)
        if not found or found["shape"] not in shapes:
            raise Wrong(f"{word} is no part" if not found else f"there is no shape {found['shape']}")
        self.material, self.inside = found["material"], bool(found["inside"])
        self.width = float(found["width"] or 5)
        self.segments = segments(shapes[found["shape"]])
        self.is_line = self.segments[-1][0] != "Z"
        across = float(found["across"] or 1)
        down = float(found["down"] or abs(across))
        left, top, turn = (float(found[name] or 0) for name in ("x", "y", "turn"))

        def where(x, y):
            x, y = turned(x * across, y * down, turn)
            return x + left, y + top
        self.move(where)

    def move(self, where):
        self.segments = [(command, [where(*point) for point in points]) for command, points in self.segments]

    def path(self, more=0):
        return "".join(command + " ".join(f"{x + more:.1f} {y + more:.1f}" for x, y in points)
                       for command, points in self.segments)

    def edge(self):
        """Points along its edge."""
        last = (0, 0)
        for command, points in self.segments:
            weights = {"C": (1, 3, 3, 1), "Q": (1, 2, 1)}.get(command, ())
            power = len(weights) - 1
            for t in (0.2, 0.4, 0.6, 0.8) if weights else ():
                shares = [weight * t ** i * (1 - t) ** (power - i) for i, weight in enumerate(weights)]
                yield tuple(sum(share * point[side] for share, point in zip(shares, [last, *points]))
                            for side in (0, 1))
            if points:
                last = points[-1]
                yield last


def box_of(points):
    xs, ys = zip(*points)
    return min(xs), min(ys), max(xs), max(ys)


def ink(tone):
    return mix(tone, "#1c0c22", 0.62)


class Workshop:
    def __init__(self, art):
        self.file = art / "wares.txt"
        self.colours = read_json(art / "colours.json")
        self.shapes = dict(line.split(None, 1) for line in (art / "shapes.txt").read_text().splitlines()
                           if line and not line.startswith("#"))
        self.figures = art / "figures"
        self.sprites = read_json(self.figures / "sprites.json")["sprites"]
        self.clothes = read_json(art.parent / "clothes.json")
        self.body = read_json(art.parent / "figures/SkeletonDataman.json")

    def wares(self):
        """(place, name, drawing) of each line."""
        for number, line in enumerate(self.file.read_text().splitlines(), 1):
            words = line.split()
            if not words or line.startswith("#"):
                continue
            try:
                name, how, *rest = words
                drawing = self.worn(name, *rest) if how == "worn" else self.built(float(how), rest)
            except (Wrong, ValueError, KeyError, TypeError) as error:
                raise Wrong(f"{self.file}:{number}: {error!r}") from error
            yield f"{self.file}:{number}", name, drawing

    def tones(self, material):
        """Light and deep."""
        found = self.colours.get(material, [material])
        if not re.fullmatch("#[0-9a-f]{6}", found[0]):
            raise Wrong(f"there is no material {material}")
        return found if len(found) > 1 else (mix(found[0], "#ffffff", 0.2), mix(found[0], "#3a1430", 0.2))

    def built(self, turn, words):
        parts = [Part(word, self.shapes) for word in words]
        for part in parts:
            part.move(lambda x, y: turned(x, y, turn))
        boxes = [(*box_of(part.edge()), part.width / 2 * part.is_line) for part in parts if not part.inside]
        left, top = (min(box[side] - box[4] for box in boxes) for side in (0, 1))
        right, bottom = (max(box[side] + box[4] for box in boxes) for side in (2, 3))
        scale = (SIDE - 2 * (MARGIN + OUTER)) / max(right - left, bottom - top)
        for part in parts:
            part.move(lambda x, y: ((x - (left + right) / 2) * scale + SIDE / 2,
                                    (y - (top + bottom) / 2) * scale + SIDE / 2))
            part.width *= scale
        around, bodies, owner = "", "", None
        for number, part in enumerate(parts):
            if part.inside:
                if not owner:
                    raise Wrong("there is no body before what is inside it")
                bodies += self.inside(part, *owner)
                continue
            if not part.is_line:
                owner = f"c{number}", ink(self.tones(part.material)[1])
            rim, body = self.line(part) if part.is_line else self.solid(part, number)
            around += rim
            bodies += body
        return around + bodies

    def line(self, part):
        """Its share of the outline around the whole, and the line itself."""
        light, deep = self.tones(part.material)
        strokes = [(ink(deep), part.width + 2 * OUTER, 0), (ink(deep), part.width + 2 * INNER, 0),
                   (mix(light, deep, 0.6), part.width, 0),
                   (mix(light, "#ffffff", 0.3), part.width * 0.4, part.width * -0.14)]
        rim, *body = (f'<path d="{part.path(aside)}" fill="none" {ROUND} stroke="{colour}" stroke-width="{width:.1f}"/>'
                      for colour, width, aside in strokes)
        return rim, "".join(body)

    def inside(self, part, clip, dark):
        """What is seen on or in the body before it."""
        seen = {"shade": ("#1c0c32", 0.26), "light": ("#ffffff", 0.5), "ink": (dark, 1)}.get(part.material)
        colour, alpha = seen or (part.material if part.material[0] == "#" else self.tones(part.material)[1], 1)
        look = f'fill="{colour}"'
        if part.is_line:
            look = f'fill="none" stroke="{colour}" stroke-width="{part.width:.1f}" {ROUND}'
        return f'<path clip-path="url(#{clip})" d="{part.path()}" {look} opacity="{alpha}"/>'

    def solid(self, part, number):
        """The same of a body, with light from the upper left."""
        light, deep = self.tones(part.material)
        dark, path = ink(deep), part.path()
        left, top, right, bottom = box_of(part.edge())
        fine = min(1, min(right - left, bottom - top) / 16)  # small things have thinner lines
        everywhere = "M-99 -99H299V299H-99Z"
        rim, line = (f'<path d="{path}" stroke="{dark}" stroke-width="{2 * reach * max(fine, 0.6):.1f}" {ROUND}/>'
                     for reach in (OUTER, INNER))
        return rim, f'''<clipPath id="c{number}"><path d="{path}"/></clipPath>
            <linearGradient id="g{number}" gradientUnits="userSpaceOnUse" x1="{left:.0f}" y1="{top:.0f}"
              x2="{right:.0f}" y2="{bottom:.0f}"><stop stop-color="{light}"/>
              <stop offset="1" stop-color="{deep}"/></linearGradient>
            {line}<path d="{path}" fill="url(#g{number})"/><g clip-path="url(#c{number})" fill-rule="evenodd">
            <path d="{everywhere}{part.path(-BEVEL * fine)}" fill="{dark}" opacity=".34"/>
            <path d="{everywhere}{part.path(BEVEL * fine)}" fill="#fff" opacity=".55"/></g>'''

    def worn(self, name, spread, x, y, size, *wanted):
        """As it is worn: the arms this far apart, the middle and size of what is seen, the slots."""
        spread, x, y, size = map(float, (spread, x, y, size))
        piece = {slot: what for slot, what in self.clothes["pieces"][name].items() if slot in wanted}
        worn = {slot["name"]: slot for slot in figures.slots_of(name, piece, "front", self.clothes)}
        outline, body, cloth = "", "", None
        for number, slot in enumerate(slot for slot in self.body["slots"] if slot["name"] in worn):
            what = worn[slot["name"]]
            sprite = what["sprite"].removeprefix("figures/")
            if sprite.endswith("_coat"):
                cloth = what["tint"]  # what comes next has holes for it
                continue
            drawing = part_of(self.figures / f"{sprite}.svg", number, what.get("tint", cloth))
            place = f'<g transform="{self.place(slot["bone"], sprite, spread)}"'
            dark = re.search(r'stroke(?:="|:\s*)(#\w+)', drawing)[1]
            width = 3.2 + 2 * (OUTER - INNER) * size / SIDE
            around = re.sub(r'(id="|url\(#)', r"\g<1>o", drawing)
            outline += f'{place} stroke="{dark}" stroke-width="{width:.1f}" {ROUND}>{around}</g>'
            body += f"{place}>{drawing}</g>"
        view = f"{x - size / 2} {y - size / 2} {size} {size}"
        return f'<svg width="{SIDE}" height="{SIDE}" viewBox="{view}">{outline}{body}</svg>'

    def place(self, bone, sprite, spread):
        """Where a picture lies on its bone; arms turn around the shoulder."""
        bones = {name: (x, -y) for name, _, (x, y) in self.body["bones"]}
        pivot = settings_for(sprite, self.sprites)["pivot"]
        place = f"translate({bones[bone][0] - pivot[0]} {bones[bone][1] - pivot[1]})"
        if arm := re.fullmatch("(?:arm|elbow)_(front|behind)", bone):
            x, y = bones[f"arm_{arm[1]}"]
            place = f"rotate({spread if arm[1] == 'front' else -spread} {x} {y}) {place}"
        return place
