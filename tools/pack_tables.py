#!/usr/bin/python3
"""Packs the rule tables as the game reads and downloads them: cfgs/CsvCatalog.txt and cfgs/<name><md5>.csv.

Besides data/tables it packs the translations, "translate_start" and "translate_<language>", from data/texts. Each
folder there is a language, each file in it maps Simplified Chinese source texts to translations. The texts in EN
are those of the game; a language that lacks one shows it in English. data/texts/README.md tells more.

With --missing [LANGUAGE] it writes nothing and lists what is without a translation, also in layouts, scripts, code and
tables, and translations that cannot be right; it fails when there is any.
"""
import argparse
import csv
import fcntl
import hashlib
import json
import re
import subprocess
import sys
from functools import cache
from pathlib import Path

from signing import is_signed, read_json, save, sign

ROOT = Path(__file__).resolve().parents[1]
LANGUAGES = ["CN", "TC", "EN", "JPN", "KOR", "GER", "FRE", "SPA", "POR"]
CHINESE = ["CN", "TC"]  # from the source texts themselves
LATIN = {"GER", "FRE", "SPA", "POR"}  # names of people are as in English, but for those that stand in their own files
SLOT = re.compile(r"\{\d\}")
MARK = re.compile(r"\{\d\}|<[^<>]+>|[{｛}｝<>]")  # values, tags, and what is left of broken ones
BETWEEN_FORMS = "\x1f"  # client/config/Wording.cpp takes them apart again
GROUP_SIGN = {"GER": ".", "SPA": ".", "POR": ".", "FRE": "\u00a0"}  # between thousands; "," elsewhere
NONE_IS_ONE = {"FRE", "POR"}  # "0 jour"
# Who is meant may be a man or a woman, besides the callings of heroes.
CALLINGS = {"店主", "成员", "管理员", "会长"}
PARTICLES = {"이(가)": ("이", "가"), "을(를)": ("을", "를"), "은(는)": ("은", "는"), "과(와)": ("과", "와"), "(으)로": ("으로", "로"), "(이)": ("이", "")}
QUOTED = r"""["']([^"'\n]*[\u4e00-\u9fff][^"'\n]*)["']"""
OWN_NAMES = {"简体中文", "繁體中文", "日本語"}  # a language is called by its own name everywhere
NEVER_SHOWN = {("equip_action", "name"), ("forbidenWords", "forbiden_words"), ("operations_database", "btn"),
               ("wheel_winners", "name")}
# Where texts of the game stand beside the tables.
PLACES = {"data/layouts/**/*.json": r'(?<!"name": )' + QUOTED, "data/lua/**/*.lua": QUOTED, "client/**/*.cpp": r"(?:LocalText|CallingText|ShowTip|ShowRefusal)\(" + QUOTED}


def read(language, name="*"):
    """The translations of one language, from all its files."""
    names = read("EN", "names") if language in LATIN else {}
    found = {}
    for path in sorted((ROOT / "data/texts" / language).glob(f"{name}.json")):
        for source, text in read_json(path).items():
            if found.setdefault(source, text) != text:
                sys.exit(f"pack_tables: {path}: {source} is translated otherwise elsewhere")
    return names | found


class Translator:
    def __init__(self, language):
        self.language = language
        self.texts = read(language)
        self.patterns = [(SLOT.split(source), SLOT.findall(source), text) for source, text in self.texts.items()
                         if SLOT.search(source) and SLOT.sub("", source)]
        self.patterns.sort(key=lambda pattern: -len("".join(pattern[0])))  # the one that says most fits best
        self.find = cache(self.find)

    def find(self, source):
        """The translation of a text or of one made of others, perhaps a pair; None when there is none."""
        if source in self.texts:
            return self.texts[source]
        if SLOT.fullmatch(source):
            return source
        if (digits := source.replace("\u00a0", "")).isdigit():
            return f"{int(digits):,}".replace(",", GROUP_SIGN.get(self.language, ","))
        first, end, rest = source.partition(r"\n")
        if end and self.find(first) and self.find(rest):
            return first_form(self.find(first)) + end + first_form(self.find(rest))
        for literals, slots, text in self.patterns:
            values = self.fit(source, literals)
            if values:
                return self.fill_in(text, slots, values)
        return None

    def fill_in(self, text, slots, values):
        """A pair remains one only where its number is not known yet. Its second form speaks of many things."""
        if isinstance(text, list):
            counts = [value for value in map(first_form, values) if SLOT.fullmatch(value) or re.fullmatch(r"[\d.,\u00a0]+", value)]
            many = [value[1] if isinstance(value, list) else value for value in values]
            if counts and SLOT.fullmatch(counts[0]):
                return [self.fill_in(text[0], slots, values), self.fill_in(text[1], slots, many)]
            text, values = (text[0], values) if counts and counts[0] in self.ones() else (text[1], many)
        text = SLOT.sub(lambda slot: first_form(values[slots.index(slot[0])]) if slot[0] in slots else slot[0], text)
        return choose_particles(text) if self.language == "KOR" else text

    def ones(self):
        return {"0", "1"} if self.language in NONE_IS_ONE else {"1"}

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


def first_form(text):
    return text[0] if isinstance(text, list) else text


def choose_particles(text):
    """Korean particles behind a syllable, by its last sound. Those behind a slot wait for the game."""
    def choose(match):
        end = (ord(match[1]) - ord("가")) % 28  # 0: a vowel; 8: ㄹ
        after_consonant, after_vowel = PARTICLES[match[2]]
        return match[1] + (after_vowel if end == 0 or end == 8 and after_vowel == "로" else after_consonant)
    return re.sub("([가-힣])(" + "|".join(map(re.escape, PARTICLES)) + ")", choose, text)


def chinese(language, sources):
    """With the words that CN or TC has of its own. The converter, which writes the rest of TC, never sees them."""
    text, own = "\n".join(sources), read(language)
    if language == "TC":  # counts goods as CN does
        for part, word in read("CN").items():
            if part.startswith("件"):
                text = text.replace(part, word)
    marks = {chr(0xE000 + i): part for i, part in enumerate(sorted(own, key=len, reverse=True))}
    for mark, part in marks.items():
        text = text.replace(part, mark)
    if language == "TC":
        text = subprocess.run(["opencc", "-c", "s2twp"], input=text, capture_output=True, text=True, check=True).stdout
    for mark, part in marks.items():
        text = text.replace(mark, own[part])
    return text.split("\n")


def in_chinese(text):
    """Large numbers of a text are counted in 万 and 亿."""
    def write(match):
        number = int(match[0].replace("\u00a0", ""))
        size, word = next(unit for unit in ((10**8, "亿"), (10**4, "万"), (1, "")) if number >= unit[0])
        return f"{number / size:g}{word}"
    return re.sub("\\d+(\u00a0\\d{3})+", write, text)


def cell(text):
    """Cells hold neither commas nor line ends; the game turns these back."""
    if isinstance(text, list):
        text = BETWEEN_FORMS.join(text)
    return text.replace(",", "，").replace("\n", "\\n")


def table(columns, rows):
    return "\n".join([",".join(columns), "," * (len(columns) - 1), ",".join(["string"] * len(columns)),
                      *(",".join(map(cell, row)) for row in rows)]) + "\n"


def translations():
    """Table name -> its text."""
    english = read("EN")
    find = Translator("EN").find
    english |= {text: find(text) for text, path in texts_of_tables() if find(text)}
    sources = list(english)
    counted = [in_chinese(source) for source in sources]
    words = {language: dict(zip(sources, chinese(language, counted))) for language in CHINESE} | {"EN": english}
    for language in LANGUAGES[3:]:
        find = Translator(language).find
        words[language] = {source: find(source) or english[source] for source in sources}
    tables = {f"translate_{language}": table(["languages_game", "languages"], words[language].items()) for language in LANGUAGES}
    tables["translate_start"] = table(["languages_game", *(f"languages_{language}" for language in LANGUAGES)],
                                      ([source, *(words[language][source] for language in LANGUAGES)] for source in read("EN", "start")))
    return tables


def rows_of(path):
    names, *rows = csv.reader(path.read_text().splitlines())
    return [dict(zip(names, row)) for row in rows]


def texts_of_tables():
    """Those of the server's own tables reach players too."""
    for path in sorted([*ROOT.glob("data/tables/*.csv"), *ROOT.glob("data/server/*.csv")]):
        for row in rows_of(path):
            for name, text in row.items():
                if re.search("[\u4e00-\u9fff]", text) and (path.stem, name) not in NEVER_SHOWN:
                    yield text, path


def missing(language):
    """Lists what has no translation; returns whether there is any."""
    lacking = [*(unused(language) if language in CHINESE else untranslated(language)), *wrong(language)]
    for text in lacking:
        print(f"{language}: {text}")
    return bool(lacking)


def unused(language):
    """What is corrected in Chinese, but stands in no text."""
    texts = "\n".join([*read("EN"), *(text for text, path in texts_of_tables())])
    return (f"{part}    (stands in no text)" for part in read(language) if part not in texts)


def untranslated(language):
    find = Translator(language).find
    english = Translator("EN")
    lacking = [source for source in english.texts if find(source) is None]
    lacking += [f"{text}    ({path.relative_to(ROOT)})" for text, path in texts_of_tables() if find(text) is None]
    for places, text in PLACES.items():
        for path in sorted(ROOT.glob(places)):
            for match in re.finditer(text, path.read_text()):
                source = match[1].replace(r"\\", "\\")  # a backslash is written twice there
                if source not in OWN_NAMES and (source not in english.texts or find(source) is None):
                    lacking.append(f"{source}    ({path.relative_to(ROOT)})")
    return lacking


def wrong(language):
    """Translations that are empty or have other values and tags than their source, and callings for men alone."""
    texts = read(language)
    for source, text in texts.items():
        for form in text if isinstance(text, list) else [text]:
            if not form.strip():
                yield f"{source}    (is empty)"
            elif unknown := set(MARK.findall(form)) - set(MARK.findall(source)):
                yield f"{source}    (has no {', '.join(sorted(unknown))})"
            elif twice := {slot for slot in SLOT.findall(form) if form.count(slot) > source.count(slot)}:
                yield f"{source}    (has no second {', '.join(sorted(twice))})"
            elif form.count("<") != 2 * form.count("</"):
                yield f"{source}    (has a colour or size that does not begin or end)"
    if language in LATIN:
        professions = rows_of(ROOT / "data/tables/hero_profession.csv")[2:]
        for calling in sorted(CALLINGS | {row["name"] for row in professions}):
            if not isinstance(texts.get(calling), list):
                yield f"{calling}    (is said of men and women)"


def pack(folder, key):
    tables = {path.stem: path.read_text() for path in (ROOT / "data/tables").glob("*.csv")} | translations()
    folder.mkdir(parents=True, exist_ok=True)
    lock = open(folder.with_suffix(".lock"), "w")
    fcntl.flock(lock, fcntl.LOCK_EX)
    catalog, files = {}, {}
    before = folder / "CsvCatalog.txt"
    signed = read_json(before)["csvFileList"] if is_signed(before, key) else {}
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
        if not signed or not path.exists() or path.read_text() != text:
            save(path, text)
    for path in folder.iterdir():
        if path.name not in files:
            path.unlink()


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("--out", type=Path, default=ROOT / "build/cfgs")
    parser.add_argument("--key", type=Path, default=ROOT / "build/content.private.pem", help="signs the tables")
    parser.add_argument("--missing", metavar="LANGUAGE", nargs="?", const="all", choices=["all", *LANGUAGES])
    options = parser.parse_args()
    if options.missing:
        languages = LANGUAGES if options.missing == "all" else [options.missing]
        sys.exit(any([missing(language) for language in languages]))
    else:
        pack(options.out, options.key)


if __name__ == "__main__":
    main()
