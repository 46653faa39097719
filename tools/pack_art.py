#!/usr/bin/python3
"""Draws the pictures of data/art into atlases: PNG pages, each with a JSON index of its sprites.

A folder of SVG files is an atlas and a file's name its sprite's; `icons*.txt` add icons from the installed icon
sets, and `always.txt` names what is always seen. The icon of a monster is its figure. A folder's `sprites.json` says
what drawing alone does not:

  scale          picture pixels drawn for one pixel of the SVG (1)
  sprites        settings by sprite name or pattern (`button_*`), later ones win:
    border         left, bottom, right, top: edges that keep their size when stretched
    pivot          x, y in the SVG's own coordinates (its viewBox); the middle if not given
    pixelsPerUnit  100 if not given
    bleed          true where colour reaches the edge and must go on beyond it
    trim           true: empty edges take no room on the page; not for windows, where they keep pictures apart
    colours        one sprite for each entry, named `sprite_entry`, with that colour as `currentColor`, a group of the
                 class `entry` that no other has, and behind the colour its wood, if that is not pine
    coat           true: holes where it is `currentColor`; below them the game draws `sprite_coat` in any colour
  woods          the tones of each, in the same order
  also           pictures of other folders, by name or pattern, that are drawn here too, each so many times as large;
                 those of several folders are called by these

The names of all sprites begin with their atlas: `ui/button_green`. `names*.txt` give some of them further names.
Wares are put together in `wares.txt`. Each is drawn a second time for windows that show one piece alone:
`large/equip_iron_sword`, on a page of its own.
Only what changed is drawn again.
"""
import argparse
import concurrent.futures
import ctypes
import fcntl
import fnmatch
import hashlib
import html
import json
import os
import re
import subprocess
import sys
import xml.etree.ElementTree as ElementTree
from itertools import chain
from pathlib import Path

from drawings import mix, part_of, settings_for
from signing import read_json, save
from wares import Workshop, Wrong

PAGE = 2048
ICON_PAGE = 1024  # a screen shows few of the icons
PADDING = 2
ICON = 128
CARD = 280  # people who fill a card
LARGE, LARGE_SCALE = "large", 3
SETTINGS = {"border", "pivot", "pixelsPerUnit", "bleed", "trim", "colours", "coat"}
RSVG, CAIRO, GOBJECT = map(ctypes.CDLL, ("librsvg-2.so.2", "libcairo.so.2", "libgobject-2.0.so.0"))
for function, result, *arguments in [
        (RSVG.rsvg_handle_new_from_file, ctypes.c_void_p, ctypes.c_char_p, ctypes.c_void_p),
        (RSVG.rsvg_handle_get_intrinsic_size_in_pixels, ctypes.c_int, *[ctypes.c_void_p] * 3),
        (RSVG.rsvg_handle_render_document, ctypes.c_int, *[ctypes.c_void_p] * 4),
        (CAIRO.cairo_image_surface_create, ctypes.c_void_p, *[ctypes.c_int] * 3),
        (CAIRO.cairo_create, ctypes.c_void_p, ctypes.c_void_p),
        (CAIRO.cairo_surface_write_to_png, ctypes.c_int, ctypes.c_void_p, ctypes.c_char_p),
        (CAIRO.cairo_image_surface_create_from_png, ctypes.c_void_p, ctypes.c_char_p),
        (CAIRO.cairo_image_surface_get_data, ctypes.c_void_p, ctypes.c_void_p),
        (CAIRO.cairo_destroy, None, ctypes.c_void_p),
        (CAIRO.cairo_surface_destroy, None, ctypes.c_void_p),
        (GOBJECT.g_object_unref, None, ctypes.c_void_p)]:
    function.restype, function.argtypes = result, arguments
SVG = 'xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"'


class Error(ctypes.Structure):
    _fields_ = [("domain", ctypes.c_uint32), ("code", ctypes.c_int), ("message", ctypes.c_char_p)]


class Area(ctypes.Structure):
    _fields_ = [(name, ctypes.c_double) for name in ("x", "y", "width", "height")]


class Piece:
    """One sprite: the SVG text that draws it, padding included, and what the index says of it."""

    def __init__(self, name, source, width, height, drawing, settings=None, scale=1, box=None):
        self.name, self.source, self.further_names = name, source, []
        self.left = self.top = 0  # where the part of the drawing begins that the page shows
        self.width, self.height = round(width * scale), round(height * scale)
        settings = settings or {}
        self.trim = settings.get("trim", False)
        left, top, across, down = box or (0, 0, width, height)
        pivot = settings.get("pivot", [left + across / 2, top + down / 2])
        self.entry = {
            "size": [width, height],
            "pivot": [round((pivot[0] - left) / across, 5), round(1 - (pivot[1] - top) / down, 5)],
            "border": settings.get("border", [0, 0, 0, 0]),
            "pixelsPerUnit": settings.get("pixelsPerUnit", 100),
        }
        full = (self.width + 2 * PADDING, self.height + 2 * PADDING)
        body = f'<g transform="translate({PADDING} {PADDING}) scale({scale})">{drawing}</g>'
        if settings.get("bleed"):
            ring = (f"M0 0H{full[0]}V{full[1]}H0zM{PADDING} {PADDING}V{full[1] - PADDING}"
                    f"H{full[0] - PADDING}V{PADDING}z")
            body = (f'<clipPath id="bleed"><path d="{ring}"/></clipPath><g clip-path="url(#bleed)">'
                    f'<g transform="scale({full[0] / width} {full[1] / height})">{drawing}</g></g>{body}')
        colour = html.escape(settings.get("colour", "#000"))
        self.svg = f'<svg {SVG} width="{full[0]}" height="{full[1]}" color="{colour}">{body}</svg>'
        self.key = hashlib.sha256(self.svg.encode()).hexdigest()[:24]

    def leave_out_edges(self, picture):
        """Keeps only what is seen of the drawn picture."""
        full, row = (self.width, self.height), self.width + 2 * PADDING
        surface = CAIRO.cairo_image_surface_create_from_png(os.fsencode(picture))
        pixels = ctypes.string_at(CAIRO.cairo_image_surface_get_data(surface), row * (self.height + 2 * PADDING) * 4)
        CAIRO.cairo_surface_destroy(surface)
        begins = range(PADDING * (row + 1), row * (self.height + PADDING), row)
        rows = [pixels[begin * 4 + 3:(begin + self.width) * 4:4] for begin in begins]  # of alpha
        seen = [number for number, alpha in enumerate(rows) if any(alpha)]
        if not seen:
            return
        self.top, self.height = seen[0], seen[-1] + 1 - seen[0]
        self.left = min(len(alpha) - len(alpha.lstrip(b"\0")) for alpha in rows)
        self.width = max(len(alpha.rstrip(b"\0")) for alpha in rows) - self.left
        (width, height), (x, y) = self.entry["size"], self.entry["pivot"]
        below = full[1] - self.top - self.height
        self.entry |= {
            "size": [round(width * self.width / full[0], 3), round(height * self.height / full[1], 3)],
            "pivot": [round((x * full[0] - self.left) / self.width, 5), round((y * full[1] - below) / self.height, 5)],
        }


def fail(text):
    sys.exit(f"pack_art: {text}")


def coat_of(drawing, width, height, scale):
    """Two drawings: the given one with holes where it has the current colour, and what fills these from below."""
    # Filters that use a drawing twice lose a part of it unless they count in pixels.
    width, height = width * scale, height * scale
    drawing = f'<g transform="scale({scale})">{drawing}</g>'
    black = f'<rect width="{width}" height="{height}"/>'
    seen = (f'<g id="seen" style="isolation:isolate">{black}<g color="#000">{drawing}</g>'
            f'<g style="mix-blend-mode:difference">{black}<g color="#fff">{drawing}</g></g></g>')
    begin = (f'<filter id="cut" filterUnits="userSpaceOnUse" x="0" y="0" width="{width}" height="{height}" '
             'color-interpolation-filters="sRGB">')
    holes = f'''<defs>{seen}</defs>{begin}<feImage xlink:href="#seen"/>
      <feColorMatrix type="luminanceToAlpha" result="coat"/>
      <feComposite in="SourceGraphic" in2="coat" operator="arithmetic" k2="1" k3="-1"/></filter>
      <g filter="url(#cut)" color="#000">{drawing}</g>'''
    # A little wider than the holes, so that half the pixels are enough for it.
    coat = f'''{begin}<feColorMatrix type="luminanceToAlpha"/><feMorphology operator="dilate" radius="{2 * scale}"/>
      <feComponentTransfer result="coat"><feFuncA type="linear" slope="8"/></feComponentTransfer>
      <feFlood flood-color="#fff"/><feComposite in2="coat" operator="in"/></filter><g filter="url(#cut)">{seen}</g>'''
    return [f'<g transform="scale({1 / scale})">{layer}</g>' for layer in (holes, coat)]


def without(drawing, classes):
    root = ElementTree.fromstring(f"<g {SVG}>{drawing}</g>")
    for part in root.iter():
        if part.get("class") in classes:
            part.clear()
    return ElementTree.tostring(root, "unicode")


def folder_pieces(folder):
    file = folder / "sprites.json"
    options = read_json(file) if file.exists() else {}
    table, woods = options.get("sprites", {}), options.get("woods")
    names = {path.stem for path in folder.glob("*.svg")}
    for pattern, settings in table.items():
        if not fnmatch.filter(names, pattern):
            fail(f"{file}: no picture is called {pattern}")
        for key in settings.keys() - SETTINGS:
            fail(f"{file}: {pattern} has an unknown setting {key}")
    pictures = [(path, settings_for(path.stem, table), 1, path.stem) for path in sorted(folder.glob("*.svg"))]
    for pattern, size in options.get("also", {}).items():
        others = sorted(folder.parent.glob(f"{pattern}.svg"))
        by_folder = "*" in pattern.split("/")[0]
        if not others:
            fail(f"{file}: no other folder has a picture {pattern}")
        theirs = read_json(others[0].parent / "sprites.json")["sprites"]
        for path in others:
            settings = settings_for(path.stem, theirs)
            settings["pixelsPerUnit"] = settings.get("pixelsPerUnit", 100) / size
            pictures.append((path, settings, size, path.parent.name if by_folder else path.stem))
    for path, settings, size, picture in pictures:
        try:
            root = ElementTree.parse(path).getroot()
            width, height = (float(root.attrib[side].removesuffix("px")) for side in ("width", "height"))
            box = [float(number) for number in root.get("viewBox", f"0 0 {width} {height}").split()]
        except (ElementTree.ParseError, KeyError, ValueError) as error:
            fail(f"{path}: {error!r}")
        text = ElementTree.tostring(root, "unicode")
        size *= options.get("scale", 1)
        if settings.get("coat"):
            text, coat = coat_of(text, width, height, size)
            yield Piece(f"{folder.name}/{picture}_coat", path, width, height, coat, settings, size / 2, box)
        colours = settings.get("colours", {"": ""})
        for entry, colour in colours.items():
            name = f"{folder.name}/{picture}" + (f"_{entry}" if entry else "")
            colour, _, wood = colour.partition(" ")
            more = {"colour": colour} if colour else {}
            drawing = without(text, colours.keys() - {entry})
            for plain, other in zip(*(woods[kind] for kind in ("pine", wood))) if wood else ():
                drawing = re.sub(plain, other, drawing, flags=re.I)
            yield Piece(name, path, width, height, drawing, settings | more, size, box)
            if name.startswith("icons/equip_"):
                yield Piece(f"{LARGE}/{picture}", path, width, height, drawing, settings, size * LARGE_SCALE, box)


def painted(body, size, colours):
    """A one-colour glyph as a painted thing: light from above, darker outline of the same hue."""
    light, dark = colours if len(colours) > 1 else (mix(colours[0], "#fff6d8", 0.35), mix(colours[0], "#3a1430", 0.25))
    outline = mix(mix(colours[-1], "#2a1020", 0.72), dark, 0.1)
    inner = size * 0.9
    return f'''<defs><linearGradient id="fill" x1="0" y1="0" x2="0.35" y2="1"><stop stop-color="{light}"/>
      <stop offset="1" stop-color="{dark}"/></linearGradient>
    <filter id="light" x="0" y="0" width="1" height="1"><feGaussianBlur in="SourceAlpha" stdDeviation="{size / 60}"/>
      <feSpecularLighting surfaceScale="{size / 50}" specularConstant="0.75" specularExponent="14"
        lighting-color="#fff3d0"><feDistantLight azimuth="235" elevation="48"/></feSpecularLighting>
      <feComposite in2="SourceAlpha" operator="in" result="shine"/>
      <feComposite in="SourceGraphic" in2="shine" operator="arithmetic" k2="1" k3="0.8"/></filter></defs>
    <g transform="translate({(size - inner) / 2} {(size - inner) / 2}) scale({inner / size})">
      <g color="{outline}" stroke="{outline}" stroke-width="{size / 15}" stroke-linejoin="round">{body}</g>
      <g filter="url(#light)">{body.replace("currentColor", "url(#fill)")}</g></g>'''


def outlined(body, size):
    """A coloured flat icon with the dark outline that all things of the game have."""
    inner = size * 0.91
    return f'''<filter id="edge" x="-0.1" y="-0.1" width="1.2" height="1.2"><feMorphology in="SourceAlpha"
        operator="dilate" radius="{size / 30}"/><feComponentTransfer result="wide"><feFuncA type="linear"
        slope="1"/></feComponentTransfer><feFlood flood-color="#4a2412"/><feComposite in2="wide" operator="in"/>
      <feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/></feMerge></filter>
    <g transform="translate({(size - inner) / 2} {(size - inner) / 2}) scale({inner / size})"
      filter="url(#edge)">{body}</g>'''


def lines_of(file):
    """The words of each line that has some, after the line's place."""
    for number, line in enumerate(file.read_text().splitlines() if file.exists() else [], 1):
        words = line.split()
        if words and not line.startswith("#"):
            if len(words) < 2:
                fail(f"{file}:{number}: two names are needed")
            yield f"{file}:{number}", *words


def icon_pieces(file, sets_folder):
    colours = read_json(file.parent / "colours.json")
    sets = {}
    for place, name, icon, *wanted in lines_of(file):
        family, _, icon = icon.partition(":")
        if family not in sets:
            path = sets_folder / family / "icons.json"
            if not path.exists():
                fail(f"{place}: the icon set {family} is not installed")
            sets[family] = read_json(path)
        found = sets[family]["icons"].get(icon)
        if not found:
            fail(f"{place}: {family} has no icon {icon}")
        size = found.get("width", sets[family].get("width", 16))
        tones = []
        for colour in wanted:
            tones += colours.get(colour, [colour])
        if any(not re.fullmatch("#[0-9a-f]{6}", tone) for tone in tones):
            fail(f"{place}: a colour is a name from colours.json or like #ffcc00")
        if "currentColor" in found["body"]:
            body = painted(found["body"], size, tones or ["#c89a5a"])
        else:
            body = outlined(found["body"], size)
        drawing = f'<svg width="{ICON}" height="{ICON}" viewBox="0 0 {size} {size}">{body}</svg>'
        yield Piece(name if "/" in name else f"icons/{name}", place, ICON, ICON, drawing)


def ware_pieces(art):
    try:
        for place, name, drawing in Workshop(art).wares():
            yield Piece(f"icons/{name}", place, ICON, ICON, drawing)
            if name.startswith("equip_"):
                yield Piece(f"{LARGE}/{name}", place, ICON, ICON, drawing, scale=LARGE_SCALE)
    except Wrong as error:
        fail(error)


def portrait_pieces(file):
    for place, name, skin, hair, eyes, *parts in lines_of(file):
        face = [f"head_front:{skin}", "eyes_open", f"iris:{eyes}", "eye_shine", f"brows:{hair}", "mouth_smile:#a04838"]
        heads = {"head": face, "shade": [f"head_shade:{skin}"]}
        parts = list(chain.from_iterable(heads.get(part, [part]) for part in parts))
        body, size = "", 154
        for number, part in enumerate(parts):
            part, _, colour = part.partition(":")
            path = file.parent / "figures" / f"{part}.svg"
            if not path.exists():
                fail(f"{place}: there is no {path}")
            if re.match("hair|beard|goatee|moustache", part):
                colour = hair
            body += part_of(path, number, colour)
            if part.startswith("hat"):  # horns and plumes make all of it smaller
                left, top, width, _ = map(float, re.search('viewBox="([^"]*)"', path.read_text())[1].split())
                size = max(size, 2 * (2 - left), 2 * (left + width - 2), -82 - top)
        side = CARD if name.startswith("recruits/") else ICON
        yield Piece(name, place, side, side, f'''<svg width="{side}" height="{side}"
            viewBox="{2 - size / 2} {-82 - size} {size} {size}">
            <clipPath id="bust"><path d="M-120 -300H124V-108H82Q60 -84 2 -84T-80 -108H-120Z"/></clipPath>
            <g clip-path="url(#bust)">{body}</g></svg>''')


def figure_icon(file, pieces):
    """The icon of a figure that is not dressed, such as a monster: put together from its sprites as it stands."""
    figure, body, corners = read_json(file), "", []
    bones = {name: at for name, _, at in figure["bones"]}
    for number, slot in enumerate(slot for slot in figure["slots"] if slot["name"] != "shadow"):
        piece = pieces[slot["sprite"]]
        width, height = piece.entry["size"]
        left, top = -piece.entry["pivot"][0] * width, (piece.entry["pivot"][1] - 1) * height
        (x, y), (more_x, more_y), scale = bones[slot["bone"]], slot.get("at", [0, 0]), slot.get("scale", [1, 1])
        x, y = x + more_x, -y - more_y
        corners += [(x + scale[0] * side, y + scale[1] * edge)
                    for side, edge in ((left, top), (left + width, top + height))]
        full = f'width="{piece.width + 2 * PADDING}" height="{piece.height + 2 * PADDING}"'
        seen = f'{PADDING} {PADDING} {piece.width} {piece.height}'
        drawing = piece.svg.replace(full, f'x="{left}" y="{top}" width="{width}" height="{height}" viewBox="{seen}"', 1)
        drawing = re.sub(r'(id="|url\(#|href="#)', rf"\g<1>part{number}_", drawing)
        body += f'<g transform="translate({x} {y}) scale({scale[0]} {scale[1]})">{drawing}</g>'
    (left, right), (top, bottom) = ((min(side), max(side)) for side in zip(*corners))
    size = max(right - left, bottom - top)
    return Piece(f"icons/{file.stem}", file, ICON, ICON, f'''<svg width="{ICON}" height="{ICON}"
        viewBox="{(left + right - size) / 2} {(top + bottom - size) / 2} {size} {size}">{body}</svg>''')


def draw(svg_file, png_file):
    """What was wrong, if anything. Called directly, as starting rsvg-convert takes longer than most drawings."""
    error = ctypes.POINTER(Error)()
    handle = RSVG.rsvg_handle_new_from_file(os.fsencode(svg_file), ctypes.byref(error))
    if not handle:
        return error[0].message.decode()
    width, height = ctypes.c_double(), ctypes.c_double()
    RSVG.rsvg_handle_get_intrinsic_size_in_pixels(handle, ctypes.byref(width), ctypes.byref(height))
    surface = CAIRO.cairo_image_surface_create(0, round(width.value), round(height.value))
    context = CAIRO.cairo_create(surface)
    seen = Area(0, 0, width, height)
    made = png_file.with_suffix(".part")
    if not RSVG.rsvg_handle_render_document(handle, context, ctypes.byref(seen), ctypes.byref(error)):
        wrong = error[0].message.decode()
    else:
        wrong = CAIRO.cairo_surface_write_to_png(surface, os.fsencode(made)) and f"{png_file} cannot be written"
        if not wrong:
            made.rename(png_file)
    CAIRO.cairo_destroy(context)
    CAIRO.cairo_surface_destroy(surface)
    GOBJECT.g_object_unref(handle)
    return wrong


def place(tops, width, height, side):
    """The highest free place on a page, whose columns are taken down to `tops`: [(x, y)] from left to right."""
    best = None
    for x, _ in tops:
        y = max(top for begin, top in tops if x <= begin < x + width)
        if x + width <= side and y + height <= side and (best is None or y < best[1]):
            best = x, y
    if best:
        x, y = best
        behind = [top for begin, top in tops if begin <= x + width][-1]
        tops[:] = ([top for top in tops if top[0] < x] + [(x, y + height), (x + width, behind)]
                   + [top for top in tops if top[0] > x + width])
    return best


def pages(atlas, pieces):
    """Largest first, page after page: (width, height, [(piece, x, y)])."""
    sheets, side = [], ICON_PAGE if atlas == "icons" else PAGE
    for piece in sorted(pieces, key=lambda piece: (-piece.height, -piece.width, piece.name)):
        width, height = piece.width + 2 * PADDING, piece.height + 2 * PADDING
        for tops, placed in [] if atlas == LARGE else sheets:
            if found := place(tops, width, height, side):
                break
        else:
            tops, placed = [(0, 0)], []
            sheets.append((tops, placed))
            found = place(tops, width, height, side)
        placed.append((piece, *found))
    for _, placed in sheets:
        yield (max(x + piece.width for piece, x, _ in placed) + 2 * PADDING,
               max(y + piece.height for piece, _, y in placed) + 2 * PADDING, placed)


def write_page(out, cache, name, page):
    """Puts the drawn pieces of a page together, if it is not the one that lies there."""
    width, height, placed = page
    images = "".join(f'<svg x="{x}" y="{y}" width="{piece.width + 2 * PADDING}" height="{piece.height + 2 * PADDING}">'
                     f'<image x="{-piece.left}" y="{-piece.top}" xlink:href="{piece.key}.png"'
                     ' image-rendering="optimizeSpeed"/></svg>' for piece, x, y in placed)
    sheet = f'<svg {SVG} width="{width}" height="{height}">{images}</svg>'
    file = cache / f"{name}.svg"
    picture = out / f"{name}.png"
    if not picture.exists() or not file.exists() or file.read_text() != sheet:
        picture.unlink(missing_ok=True)  # it would pass for the new one, should this be cut off
        save(file, sheet)
        error = draw(file, picture)
        if error:
            file.unlink()
            return error
    sprites = [{"name": name, "rect": [x + PADDING, y + PADDING, piece.width, piece.height]} | piece.entry
               for piece, x, y in placed for name in [piece.name, *piece.further_names]]
    lines = ",\n".join(json.dumps(sprite) for sprite in sorted(sprites, key=lambda sprite: sprite["name"]))
    text = f'{{"page": "{name}.png", "width": {width}, "height": {height}, "sprites": [\n{lines}\n]}}\n'
    index = out / f"{name}.json"
    if not index.exists() or index.read_text() != text:
        save(index, text)


def state_of(paths):
    stats = [(str(path), path.stat()) for path in sorted(paths)]
    return repr([(path, stat.st_size, stat.st_mtime_ns) for path, stat in stats])


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("--art", type=Path, default=Path("data/art"))
    parser.add_argument("--icon-sets", type=Path, default=Path("node_modules/@iconify-json"))
    parser.add_argument("--out", type=Path, default=Path("build/art"))
    arguments = parser.parse_args()
    out, cache = arguments.out, arguments.out / "pieces"
    cache.mkdir(parents=True, exist_ok=True)
    lock = open(cache / "lock", "w")
    fcntl.flock(lock, fcntl.LOCK_EX)

    data = arguments.art.parent
    monsters = sorted(data.glob("figures/monster_*.json"))
    inputs = [*Path(__file__).parent.glob("*.py"), *arguments.art.rglob("*.*"), *data.glob("figures/*.json"),
              data / "clothes.json", *arguments.icon_sets.glob("*/icons.json")]
    state, done = state_of(inputs), cache / "done"
    if done.exists() and done.read_text() == state:
        return
    done.unlink(missing_ok=True)

    pieces = []
    for folder in sorted(path for path in arguments.art.iterdir() if path.is_dir()):
        pieces += folder_pieces(folder)
    for file in sorted(arguments.art.glob("icons*.txt")):
        pieces += icon_pieces(file, arguments.icon_sets)
    pieces += ware_pieces(arguments.art)
    pieces += portrait_pieces(arguments.art / "portraits.txt")
    drawn = {piece.name: piece for piece in pieces}
    pieces += [figure_icon(file, drawn) for file in monsters]
    atlases, names = {}, {}
    for piece in pieces:
        if piece.name in names:
            fail(f"{piece.source}: {piece.name} is already drawn by {names[piece.name].source}")
        if max(piece.width, piece.height) + 2 * PADDING > PAGE:
            fail(f"{piece.source}: larger than a page of {PAGE} pixels")
        names[piece.name] = piece
        atlases.setdefault(piece.name.split("/")[0], []).append(piece)
    for place, name, picture in chain.from_iterable(map(lines_of, sorted(arguments.art.glob("names*.txt")))):
        if name in names or picture not in names:
            fail(f"{place}: {name} is taken" if name in names else f"{place}: there is no picture {picture}")
        names[picture].further_names.append(name)
        names[name] = names[picture]
    always = set()
    for pattern in (arguments.art / "always.txt").read_text().splitlines():
        found = [] if pattern.startswith("#") else fnmatch.filter([piece.name for piece in pieces], pattern)
        if not found and not pattern.startswith("#"):
            fail(f"always.txt: no picture is called {pattern}")
        always.update(found)

    def pages_of(atlas, members):
        for often in (True, False):
            yield from pages(atlas, [piece for piece in members if (piece.name in always) == often])

    def draw_piece(piece):
        picture = cache / f"{piece.key}.png"
        if not picture.exists():
            source = cache / f"{piece.key}.svg"
            source.write_text(piece.svg)
            error = draw(source, picture)
            source.unlink()
            return error and f"{piece.source}: {error}"

    with concurrent.futures.ThreadPoolExecutor(os.cpu_count()) as pool:
        errors = list(pool.map(draw_piece, {piece.key: piece for piece in pieces}.values()))
        for piece in () if any(errors) else pieces:
            if piece.trim:
                piece.leave_out_edges(cache / f"{piece.key}.png")
        work = [] if any(errors) else [(f"{atlas}-{number}" if number else atlas, page)
                                       for atlas, members in atlases.items()
                                       for number, page in enumerate(pages_of(atlas, members))]
        errors += pool.map(lambda item: write_page(out, cache, *item), work)
    if any(errors):
        fail("\n".join(error for error in errors if error))

    made = {name for name, _ in work}
    keep = {piece.key for piece in pieces} | made
    for file in [*out.glob("*.png"), *out.glob("*.json")]:
        if file.stem not in made:
            file.unlink()
    for file in [*cache.glob("*.png"), *cache.glob("*.svg")]:
        if file.stem not in keep:
            file.unlink()
    save(done, state)
    print(f"Art: {len(pieces)} sprites on {len(work)} pages")


if __name__ == "__main__":
    main()
