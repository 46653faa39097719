"""What the table scripts share: columns taken from the rows' structs, texts with their translations, icons."""
import json
import re
from functools import cache
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]

tables = {}    # name -> CSV text
texts = {}     # Simplified Chinese source text -> English
pictures = {}  # "atlas/name" -> the icon and colours that draw it
aliases = {}   # "atlas/name" -> a picture that has this name as well


@cache
def structs():
    """The fields of every row struct in client/config, in their order: name -> [(type, field)]."""
    found = {}
    for header in sorted((ROOT / "client/config").glob("*.h")):
        text = re.sub(r"//.*", "", header.read_text())
        for match in re.finditer(r"^struct (\w+)(?: : (\w+))? \{\n(.*?)^\};", text, re.M | re.S):
            fields = list(found.get(match[2], []))
            for line in match[3].split(";"):
                line = " ".join(line.split())
                declared = re.fullmatch(r"((?:std::)?\w+(?:<\w+>)?) (\w+(?: = [^,(]+)?(?:, \w+(?: = [^,(]+)?)*)", line)
                if declared:
                    fields += [(declared[1], part.split(" = ")[0].strip()) for part in declared[2].split(",")]
            found[match[1]] = fields
    return found


def cell(value, kind, place):
    if value is None or value == "" or value == []:
        return ""
    if isinstance(value, (list, tuple)):
        return ":".join(cell(item, kind, place) for item in value)
    if isinstance(value, bool):
        return str(int(value))
    if isinstance(value, float):
        return f"{round(value, 4):.10g}"
    if isinstance(value, str) and ("," in value or "\n" in value):
        raise ValueError(f"{place}: a cell holds neither a comma nor a line end: {value!r}")
    return str(value)


def table(name, struct, rows, notes=None):
    """Writes a table. Each row is a dict; columns that it lacks stay empty. Notes explain columns to their authors."""
    fields = structs()[struct]
    names = [field for _, field in fields]
    notes = notes or {}
    lines = [",".join(names), ",".join(notes.get(field, "") for field in names),
             ",".join(kind.replace("std::", "").replace("vector<", "").replace(">", " list").replace("_t", "")
                      for kind, _ in fields)]
    for number, row in enumerate(rows, 1):
        unknown = set(row) - set(names)
        if unknown:
            raise ValueError(f"{name}, row {number}: {struct} has no field {', '.join(sorted(unknown))}")
        lines.append(",".join(cell(row.get(field), kind, f"{name}, row {number}, {field}") for kind, field in fields))
    if name in tables:
        raise ValueError(f"{name} is written twice")
    tables[name] = "\n".join(lines) + "\n"


def text(chinese, english=None):
    """A text of the game: the Chinese one is its key in every table. The translation may be given elsewhere."""
    if (texts.get(chinese) or english) != (english or texts.get(chinese)):
        raise ValueError(f"{chinese}: both {texts[chinese]!r} and {english!r}")
    texts[chinese] = texts.get(chinese) or english
    return chinese


@cache
def drawn():
    """The pictures that data/art has, each with the icon that it is drawn from, or None."""
    art = ROOT / "data/art"
    found = {}
    for path in art.glob("*/*.svg"):
        options = path.parent / "sprites.json"
        settings = json.loads(options.read_text())["sprites"] if options.exists() else {}
        for colour in settings.get(path.stem, {}).get("colours", {"": None}):
            found[f"{path.parent.name}/{path.stem}" + (f"_{colour}" if colour else "")] = None
    for line in (art / "icons.txt").read_text().splitlines():
        if line and not line.startswith("#"):
            name, source = line.split(None, 1)
            found[name if "/" in name else f"icons/{name}"] = " ".join(source.split())
    return found


def icon(name, source=None, colours="", atlas="icons"):
    """Names a picture, drawn from an icon of the installed sets. Gives the two columns that show it."""
    key, line = f"{atlas}/{name}", f"{source} {colours}".strip()
    known = pictures.get(key, drawn().get(key, line if source else ""))
    if source and known not in (None, line) or not source and known == "":
        raise ValueError(f"{key}: drawn from {known or 'nothing'}, not from {line}")
    if source and key not in drawn():
        pictures[key] = line
    return {"atlas": atlas, "icon": name}


def same(atlas, name, picture):
    """Gives a picture of data/art another name. Gives the two columns that show it."""
    if picture not in drawn() and picture not in pictures:
        raise ValueError(f"{atlas}/{name}: there is no picture {picture}")
    aliases[f"{atlas}/{name}"] = picture
    return {"atlas": atlas, "icon": name}


def smooth(value):
    """Rounds to a number that reads well: 2 digits, from 100 on steps of 5, 50, 500 ..."""
    if value < 20:
        return max(1, round(value))
    step = 5 * 10 ** max(0, len(str(int(value))) - 3)
    return max(1, int(value / step + 0.5) * step)


def listed(title, names):
    """A list for data/art: a name and what draws it on each line."""
    width = max(map(len, names), default=0)
    return f"# {title} Written by tools/make_tables.py.\n" + "".join(
        f"{name:{width}} {source}\n" for name, source in sorted(names.items()))
