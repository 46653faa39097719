#!/usr/bin/python3
"""Packs the rule tables as the game reads and downloads them: cfgs/CsvCatalog.txt and cfgs/<name><md5>.csv.

Besides data/tables it packs the translations, "translate_start" and "translate_<language>", from data/texts. Each
folder there is a language, each file in it maps Simplified Chinese source texts to translations. The texts in EN
are those of the game; a language that lacks one shows it in English. A translation may hold for many texts:
"图纸：{0}": "Blueprint: {0}" also gives "图纸：铁剑" when "铁剑" has a translation.

With --missing LANGUAGE it writes nothing and lists what is without a translation, also in layouts, scripts, code and
tables; it fails when there is any.
"""
import argparse
import csv
import hashlib
import json
import re
import subprocess
import sys
from functools import cache
from pathlib import Path

from signing import sign

ROOT = Path(__file__).resolve().parents[1]
LANGUAGES = ["CN", "TC", "EN", "JPN", "KOR", "GER", "FRE", "SPA", "POR"]
LATIN = {"GER", "FRE", "SPA", "POR"}  # names of people are as in English
SLOT = re.compile(r"\{\d\}")
QUOTED = r"""["']([^"'\n]*[\u4e00-\u9fff][^"'\n]*)["']"""
OWN_NAMES = {"简体中文", "繁體中文", "日本語"}  # a language is called by its own name everywhere
NEVER_SHOWN = {("equip_action", "name"), ("forbidenWords", "forbiden_words"), ("operations_database", "btn"),
               ("wheel_winners", "name")}
# Where texts of the game stand beside the tables.
PLACES = {"data/layouts/**/*.json": QUOTED, "data/lua/**/*.lua": QUOTED, "client/**/*.cpp": r"(?:LocalText|ShowTip|ShowRefusal)\(" + QUOTED}


def read(language, name="*"):
    """The translations of one language, from all its files."""
    found = read("EN", "names") if language in LATIN else {}
    for path in sorted((ROOT / "data/texts" / language).glob(f"{name}.json")):
        for source, text in json.loads(path.read_text()).items():
            if found.setdefault(source, text) != text:
                sys.exit(f"pack_tables: {path}: {source} is translated otherwise elsewhere")
    return found


class Translator:
    def __init__(self, texts):
        self.texts = texts
        self.patterns = [(SLOT.split(source), SLOT.findall(source), text) for source, text in texts.items()
                         if SLOT.search(source) and SLOT.sub("", source)]
        self.find = cache(self.find)

    def find(self, source):
        """The translation of a text or of one made of others; None when there is none."""
        if source in self.texts:
            return self.texts[source]
        if source.replace("\u00a0", "").isdigit() or SLOT.fullmatch(source):
            return source
        first, end, rest = source.partition(r"\n")
        if end and self.find(first) and self.find(rest):
            return self.find(first) + end + self.find(rest)
        for literals, slots, text in self.patterns:
            values = self.fit(source, literals)
            if values:
                return SLOT.sub(lambda slot: values[slots.index(slot[0])], text)
        return None

    def fit(self, source, literals):
        """Translations of what stands between the literals; None when the text does not consist of them so."""
        if not source.startswith(literals[0]):
            return None
        rest = source[len(literals[0]):]
        if len(literals) == 1:
            return None if rest else []
        for end in range(1, len(rest) + 1 - len("".join(literals[1:]))):
            if rest.startswith(literals[1], end) and (value := self.find(rest[:end])) is not None:
                more = self.fit(rest[end:], literals[1:])
                if more is not None:
                    return [value, *more]
        return None


def traditional(sources):
    run = subprocess.run(["opencc", "-c", "s2twp"], input="\n".join(sources), capture_output=True, text=True, check=True)
    return dict(zip(sources, run.stdout.split("\n")))


def cell(text):
    """Cells hold neither commas nor line ends; the game turns these back."""
    return text.replace(",", "，").replace("\n", "\\n")


def table(columns, rows):
    return "\n".join([",".join(columns), "," * (len(columns) - 1), ",".join(["string"] * len(columns)),
                      *(",".join(map(cell, row)) for row in rows)]) + "\n"


def translations():
    """Table name -> its text."""
    english = read("EN")
    find = Translator(english).find
    english |= {text: find(text) for text, path in texts_of_tables() if find(text)}
    sources = list(english)
    words = {"CN": dict(zip(sources, sources)), "TC": traditional(sources), "EN": english}
    for language in LANGUAGES[3:]:
        find = Translator(read(language)).find
        words[language] = {source: find(source) or english[source] for source in sources}
    words["TC"] |= read("TC")
    tables = {f"translate_{language}": table(["languages_game", "languages"], words[language].items()) for language in LANGUAGES}
    tables["translate_start"] = table(["languages_game", *(f"languages_{language}" for language in LANGUAGES)],
                                      ([source, *(words[language][source] for language in LANGUAGES)] for source in read("EN", "start")))
    return tables


def texts_of_tables():
    """Those of the server's own tables reach players too."""
    for path in sorted([*ROOT.glob("data/tables/*.csv"), *ROOT.glob("data/server/*.csv")]):
        names, *rows = csv.reader(path.read_text().splitlines())
        for row in rows:
            for name, text in zip(names, row):
                if re.search("[\u4e00-\u9fff]", text) and (path.stem, name) not in NEVER_SHOWN:
                    yield text, path


def missing(language):
    """Lists what has no translation; returns whether there is any."""
    find = Translator(read(language)).find
    english = Translator(read("EN"))
    lacking = [source for source in english.texts if find(source) is None]
    lacking += [f"{text}    ({path.relative_to(ROOT)})" for text, path in texts_of_tables() if find(text) is None]
    for places, text in PLACES.items():
        for path in sorted(ROOT.glob(places)):
            for match in re.finditer(text, path.read_text()):
                source = match[1].replace(r"\\", "\\")  # a backslash is written twice there
                if source not in OWN_NAMES and (source not in english.texts or find(source) is None):
                    lacking.append(f"{source}    ({path.relative_to(ROOT)})")
    print(*lacking, sep="\n", end="\n" if lacking else "")
    return bool(lacking)


def pack(folder, key):
    tables = {path.stem: path.read_text() for path in (ROOT / "data/tables").glob("*.csv")} | translations()
    folder.mkdir(parents=True, exist_ok=True)
    catalog, files = {}, {}
    before = folder / "CsvCatalog.txt"
    signed = json.loads(before.read_text())["csvFileList"] if before.exists() and key.exists() else {}
    for name, text in sorted(tables.items()):
        md5 = hashlib.md5(text.encode()).hexdigest()
        old = signed.get(name, {})
        signature = old.get("signature") if old.get("fileMd5") == md5 else None
        catalog[name] = {"fileName": name, "fileMd5": md5, "fileFullName": name + md5,
                         "signature": signature or sign((name + md5).encode(), key, folder.with_suffix(".unsigned"))}
        files[f"{name}{md5}.csv"] = text
    files["CsvCatalog.txt"] = json.dumps({"csvFileList": catalog}, indent=1)
    for name, text in files.items():
        path = folder / name
        if not path.exists() or path.read_text() != text:
            path.write_text(text)
    for path in folder.iterdir():
        if path.name not in files:
            path.unlink()


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("--out", type=Path, default=ROOT / "build/cfgs")
    parser.add_argument("--key", type=Path, default=ROOT / "build/content.private.pem", help="signs the tables")
    parser.add_argument("--missing", metavar="LANGUAGE", choices=LANGUAGES)
    options = parser.parse_args()
    if options.missing:
        sys.exit(missing(options.missing))
    else:
        pack(options.out, options.key)


if __name__ == "__main__":
    main()
