#!/usr/bin/python3
"""Writes the tables of the game from tools/tables: data/tables/*.csv, the pictures that they name and their texts.

With --check nothing is written; it fails when a file is not what the scripts give.
"""
import argparse
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).parent / "tables"))
import city, equipment, guide, heroes, items, language, people, shop, store, table, tasks, union, world  # noqa: E401, E402


def write_tables():
    items.add_common()
    equipment.write(heroes.monster_actions())
    shop.write(heroes.LEVELS, people.LEVELS)
    people.write(heroes.monster_looks())
    for part in (heroes, city, store, union, tasks, guide, world, items):
        part.write()


def files():
    """What the scripts give: path -> text."""
    found = {f"data/tables/{name}.csv": text for name, text in table.tables.items()}
    found["data/art/icons-tables.txt"] = table.listed("Icons that the tables name.", table.pictures)
    found["data/art/names-tables.txt"] = table.listed("Further names that the tables use.", table.aliases)
    return {table.ROOT / name: text for name, text in found.items()} | language.files()


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("--check", action="store_true", help="write nothing, compare")
    check = parser.parse_args().check
    try:
        write_tables()
    except ValueError as error:
        sys.exit(f"make_tables: {error}")
    wanted = files()
    extra = set((table.ROOT / "data/tables").glob("*.csv")) - wanted.keys()
    changed = [path for path, text in wanted.items() if not path.exists() or path.read_text() != text]
    if check and (changed or extra):
        sys.exit("make_tables: run tools/make_tables.py, these are out of step: "
                 + " ".join(str(path.relative_to(table.ROOT)) for path in [*changed, *extra]))
    for path in extra:
        path.unlink()
    for path in changed:
        path.parent.mkdir(exist_ok=True)
        path.write_text(wanted[path])
    print(f"Tables: {len(table.tables)}, {len(changed)} files changed")


if __name__ == "__main__":
    main()
