"""Figures that need no file of their own: pieces of clothing, and monsters.

The clothes stand in data/clothes.json. It says:
  pieces  by name, what fills each slot: a sprite, or {"sprite", "tint", "at", "scale", "turn"}; "*" is front or back
  slots   names for several slots at once, for each side of a body
  grips   how the hand holds things; a grip in place of a sprite holds the piece's own icon
  places  where pictures lie on the bones of their slots
Each piece becomes two figures, NAME and NAME_back. Equipment is asked for with the wearer besides: NAMEman.

A monster is its icon, which jumps about. Every fourth one is large.
"""
import json
import re

# Never unloaded: everybody has one.
BODIES = [f"SkeletonData{sex}{side}" for sex in ("man", "woman") for side in ("", "_back")]


def slots_of(name, piece, side, clothes):
    for slot, what in piece.items():
        if not isinstance(what, dict) and what in clothes["grips"]:
            what = {"sprite": f"icons/{name}"} | clothes["grips"][what]
            if side == "back":
                what |= {"at": [-what["at"][0], what["at"][1]], "scale": [-what["scale"][0], what["scale"][1]]}
        what = {"sprite": what} if isinstance(what, str) else what
        sprite = what["sprite"].replace("*", side)
        place = {"at": clothes["places"][side][slot]} if slot in clothes["places"][side] else {}
        for one in clothes["slots"][side].get(slot, [slot]):
            yield {"name": one} | place | what | {"sprite": sprite if "/" in sprite else f"figures/{sprite}"}


def monsters(icons):
    for icon, number in re.findall(r"^(icons/monster_(\d+)) ", icons, re.M):
        size = 1.4 if number.endswith("4") else 1
        yield f"figures/monster_{number}.json", {
            "bones": [["root", "", [0, 0]], ["body", "root", [0, 4]]],
            "slots": [{"name": "shadow", "bone": "root", "sprite": "figures/shadow", "scale": [size, size]},
                      {"name": "body", "bone": "body", "sprite": icon, "at": [0, 62 * size], "scale": [size, size]}],
            "use": "monsters"}


def files(data):
    """Address -> text of all these figures, and what the game wants to know of the clothes beforehand."""
    clothes = json.loads((data / "clothes.json").read_text())
    found, known = dict(monsters((data / "art/icons-tables.txt").read_text())), []
    for name, piece in clothes["pieces"].items():
        for side, ending in (("front", ""), ("back", "_back")):
            slots = list(slots_of(name, piece, side, clothes))
            for wearer in ("man", "woman") if name.startswith("equip_") else ("",):
                address = name + ending + wearer
                found[f"figures/{address}.json"] = {"slots": slots}
                known.append({"address": address, "assetScale": 1, "slotsData": {
                    str(place): {"name": slot["name"], "attachmentName": slot["sprite"]} for place, slot in enumerate(slots)}})
    found |= {"spineDependency": known, "spineNeedCacheAddresses": BODIES}
    return {address: json.dumps(value).encode() for address, value in found.items()}
