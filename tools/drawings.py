"""What pictures that are put together from others need."""
import fnmatch
import re
import xml.etree.ElementTree as ElementTree

ElementTree.register_namespace("", "http://www.w3.org/2000/svg")
ElementTree.register_namespace("xlink", "http://www.w3.org/1999/xlink")


def mix(colour, other, part):
    channels = [(int(colour[i:i + 2], 16), int(other[i:i + 2], 16)) for i in (1, 3, 5)]
    return "#" + "".join(f"{round(a + (b - a) * part):02x}" for a, b in channels)


def tinted(drawing, colour):
    """As the game draws it in a colour: all of its own are multiplied by that."""
    parts = [int(colour[i:i + 2], 16) / 255 for i in (1, 3, 5)]

    def tint(found):
        text = found[1] if len(found[1]) == 6 else "".join(digit * 2 for digit in found[1])
        return "#" + "".join(f"{round(int(text[2 * i:2 * i + 2], 16) * part):02x}" for i, part in enumerate(parts))
    return re.sub(r"#([0-9a-f]{6}|[0-9a-f]{3})\b(?!\))", tint, drawing, flags=re.I)


def part_of(path, number, colour=None):
    """What an SVG file draws, as a part of another one: what takes any colour has this one, else all is tinted."""
    root = ElementTree.parse(path).getroot()
    root.tag = "g"  # with the namespaces that a drawing program has declared there
    drawing = re.sub(r'(id="|url\(#|href="#)', rf"\g<1>part{number}_", ElementTree.tostring(root, "unicode"))
    if "currentColor" in drawing:
        return drawing.replace("currentColor", colour)
    return tinted(drawing, colour) if colour else drawing


def settings_for(name, table):
    """What a folder's sprites.json says of a picture."""
    settings = {}
    for pattern, values in table.items():
        if fnmatch.fnmatchcase(name, pattern):
            settings.update(values)
    return settings
