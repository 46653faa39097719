#!/usr/bin/python3
"""Plays the tables: a shop that always works, from level 1 on, and what it has made, earned and could buy.

For each shopkeeper level: pieces made so far, hours at the anvil, gold earned by this level, gold asked for what the
level opens, the best tier that can be made of those that are open, drawings known, levels of the workers. A good
curve makes every tier as it opens, and asks for about what it gives.
"""
import argparse
import random
from collections import Counter
from functools import cache
from pathlib import Path

ROOT = Path(__file__).resolve().parents[1]


@cache
def rows(name):
    names, _, _, *lines = (ROOT / f"data/tables/{name}.csv").read_text().splitlines()
    return [dict(zip(names.split(","), line.split(","))) for line in lines]


def numbers(cell):
    return [int(value) for value in cell.split(":")]


def asked_for():
    """Gold by the level at which something can first be bought."""
    asked = Counter()
    for name, level, price in [("furniture_shelf_update", "shopkeeper_level", "money"), ("furniture_counter_upgrade", "shopkeeper_level", "money"),
                               ("furniture_trunk_upgrade", "shopkeeper_level", "money"), ("furniture_res_upgrade", "shopkeeper_level", "money"),
                               ("shop_size", "shopkeeper_level", "money"), ("field_cost", "level", "money"), ("artisan_item", "level", "cost_money")]:
        for row in rows(name):
            asked[int(row[level])] += int(row[price])
    for row in rows("furniture"):
        asked[int(row["unlock_lv"])] += int(row["cost_num"]) if row["cost_type"] == "1" else 0
    return asked


def play(last):
    drawings = {int(row["id"]): row for row in rows("equip_property")}
    plain = {int(row["equip_id"]): row for row in rows("equip") if row["quality"] == "1"}
    worker_steps = [int(row["artisan_exp"]) for row in rows("artisan_update")]
    hired = {int(row["id"]): int(row["level"]) for row in rows("artisan_item")}
    made, skill, practice = Counter(), {}, Counter()
    tiers = [int(row["shopper_level"]) for row in rows("auction_equiplevel")]
    slots = [int(row["level"]) for row in rows("field_cost") if row["type"] == "3"]
    keeper_steps = [int(row["experience"]) for row in rows("shopkeeper_update")]
    asked, level, experience, seconds, earned = asked_for(), 1, 0, 0, 0
    print("level   made   hours      earned       asked  tier  drawings  workers")
    while level <= last:
        skill |= {worker: 1 for worker, at in hired.items() if at <= level and worker not in skill}
        known = [id for id, row in drawings.items() if row["unlock_type"] == "1" and int(row["unlock_val_01"]) in skill
                 or row["unlock_type"] == "2" and made[int(row["unlock_val_01"])] >= int(row["unlock_val_02"])]
        able = []
        for id in known:
            row = drawings[id]
            makers = [worker for worker, needed in zip(numbers(row["artisan_id"]), numbers(row["artisan_lv"])) if skill.get(worker, 0) >= needed]
            if makers and tiers[int(row["level"]) - 1] <= level:
                able.append((int(row["level"]), id, makers[0]))
        best = max(able)[0]
        # Half of the time for gold, half of the time for what leads to new drawings.
        leads = [choice for choice in able if any(int(row["unlock_val_01"]) == choice[1] and id not in known for id, row in drawings.items())]
        _, id, worker = random.choice(leads if leads and random.random() < 0.5 else [choice for choice in able if choice[0] >= best - 1])
        made[id] += 1
        practice[worker] += int(plain[id]["artisan_exp"])
        while skill[worker] < len(worker_steps) and practice[worker] >= worker_steps[skill[worker] - 1]:
            practice[worker] -= worker_steps[skill[worker] - 1]
            skill[worker] += 1
        seconds += int(drawings[id]["production_time"]) / (2 + sum(at <= level for at in slots))
        earned += int(plain[id]["price_gold"])
        experience += int(plain[id]["exp"])
        if experience >= keeper_steps[level - 1]:
            print(f"{level:5} {made.total():6} {seconds / 3600:7.1f} {earned:11} {asked[level]:11}  {best}/{sum(at <= level for at in tiers)}"
                  f" {len(known):9}  {' '.join(map(str, sorted(skill.values())))}")
            experience -= keeper_steps[level - 1]
            level, earned = level + 1, 0


def main():
    parser = argparse.ArgumentParser(description=__doc__.split("\n")[0])
    parser.add_argument("--last", type=int, default=30, help="level at which to stop")
    options = parser.parse_args()
    play(options.last)


if __name__ == "__main__":
    main()
