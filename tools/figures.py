"""Figures that need no file of their own: pieces of clothing.

The clothes stand in data/clothes.json. It says:
  pieces  by name, what fills each slot: a sprite, or {"sprite", "tint", "at", "scale", "turn"}; "*" is front or back
  slots   names for several slots at once, for each side of a body
  grips   how the hand holds things; a grip in place of a sprite holds the piece's own icon
  places  where pictures lie on the bones of their slots
Hair that a hat does not cover is drawn a second time, NAME_hat, as it looks below one. A wreath is no such hat.
Each piece becomes two figures, NAME and NAME_back. Equipment is asked for with the wearer besides: NAMEman.
"""
import json

from signing import read_json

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


def files(data):
    """Address -> text of all these figures, and what the game wants to know of the clothes beforehand."""
    clothes = read_json(data / "clothes.json")
    found, known = {}, []
    for name, piece in clothes["pieces"].items():
        for side, ending in (("front", ""), ("back", "_back")):
            slots = list(slots_of(name, piece, side, clothes))
            for slot in slots:
                if (data / f"art/{slot['sprite']}_hat.svg").exists():
                    slot["pictures"] = {"hat": f"{slot['sprite']}_hat"}
            for wearer in ("man", "woman") if name.startswith("equip_") else ("",):
                address = name + ending + wearer
                found[f"figures/{address}.json"] = {"slots": slots}
                known.append({"address": address, "assetScale": 1, "slotsData": {
                    str(place): {"name": slot["name"], "attachmentName": slot["sprite"]} for place, slot in enumerate(slots)}})
    found |= {"spineDependency": known, "spineNeedCacheAddresses": BODIES}
    return {address: json.dumps(value).encode() for address, value in found.items()}
