#!/usr/bin/python3
"""Writes the numbers of the rule tables that follow from formulas: experience, prices, times, what areas ask for.

The knobs stand first. Turn one, run this, then see what it does to players: build/play/career. Texts, pictures and all
columns that are not named here are written by hand and stay as they are; running it twice changes nothing.
"""
import math
from pathlib import Path

TABLES = Path(__file__).resolve().parents[1] / "data"

# ---- The knobs

# Minutes at play from a level to the next.
MINUTES = {1: 2, 5: 10, 10: 28, 20: 160, 30: 420, 40: 900, 50: 1800}
# Pieces that a player sells in an hour at that level.
SALES = {1: 110, 10: 110, 20: 100, 26: 60, 34: 42, 50: 40}
# How much of their experience a level asks for: nobody sells the best pieces alone.
ASKED = {1: 0.9, 2: 0.65, 4: 0.7, 9: 1.05, 13: 0.95, 20: 0.58, 30: 0.54, 36: 0.4, 44: 0.28, 50: 0.28}
# By tier: the player's level that it is made for, the price of a plain piece, its experience, seconds to make one.
TIERS = [
    (1, 60, 5, 25),
    (3, 120, 9, 40),
    (6, 220, 17, 60),
    (9, 420, 30, 90),
    (12, 800, 55, 130),
    (16, 1600, 100, 190),
    (20, 3000, 180, 280),
    (25, 6000, 330, 400),
    (32, 11500, 600, 560),
    (40, 22000, 1100, 800),
]
# Better pieces are worth so many times as much, extraordinary ones once more.
QUALITIES, EXTRAORDINARY = [1, 1.25, 1.6, 2.2, 3.5], 1.8
# The fragments that a drawing of each tier takes: what making brings meanwhile, with a few left over.
FRAGMENTS = [0, 3, 12, 25, 50, 120, 300, 500, 1500, 4000]
# What it takes to suggest another piece, in shares of the energy that doubles its price.
SUGGESTING = 0.9
# Pieces to make for each step of mastery, by tier 1 to 10; the third step opens the next drawing.
MASTERY = {1: (2, 5, 10, 25, 50), 5: (2, 4, 8, 18, 36), 10: (2, 3, 6, 12, 24)}
# What the steps of mastery bring, by the kind of equipment. Whoever likes to sell dear, to make much or to make fine
# things masters another kind.
DEAR, MANY, FINE, THRIFTY = ("price", "material", "time", "price"), ("time", "price", "material", "time"), \
    ("quality", "material", "price", "quality"), ("material", "time", "price", "material")
STEPS = {1: DEAR, 2: THRIFTY, 3: MANY, 4: FINE, 5: DEAR, 6: THRIFTY, 7: MANY, 8: MANY, 9: FINE, 10: DEAR, 11: MANY,
         12: FINE, 13: DEAR, 14: THRIFTY, 15: MANY, 16: THRIFTY, 17: FINE, 18: MANY, 19: THRIFTY, 20: FINE, 21: MANY,
         22: DEAR, 23: THRIFTY}
# The level of the first worker that the drawings of the last tiers ask for; less of those who come later or have little
# to make.
MASTERS = {7: 15, 8: 18, 9: 23, 10: 28}
INDULGENCE = {103: 2, 104: 2, 105: 2, 106: 4, 107: 4, 109: 4, 108: 8}
# The levels at which more of a kind opens, in order.
HERO_PLACES = [5, 7, 9, 12, 15, 18, 21, 26, 30, 36, 44]
MAKING_SLOTS = [2, 5, 9, 14, 20, 28, 39]
PARTIES = [8, 14, 23, 33]
SHOP_SIZES = [2, 4, 7, 10, 14, 18, 24, 31, 42]
# And what famous heroes cost, in shares of what shops earn in that level: on the first days goals and tasks bring newcomers
# as much again.
FAMOUS_HEROES = {5: 2.5, 8: 2, 12: 1.7, 16: 1.2, 21: 1.1, 26: 1}
# One great wish after the other: levels without a larger shop and a famous hero have a piece of the wardrobe, by its id for
# either gender. The other clothes are for small change.
WARDROBE = {6: [3203], 9: [1066, 2066], 11: [3012], 13: [3204], 15: [1045, 2045], 17: [3013], 19: [1026, 2026], 20: [3205],
            22: [3014], 23: [3503], 25: [1046, 2046], 28: [3005], 29: [3105], 30: [3305]}
CLOTHES = {6: [3003, 3103, 3303], 8: [3004, 3104, 3304]}
STALLS = [6, 6, 8, 12, 16, 21, 29, 38]
# What boxes are worth on the market: about the gold that they hold.
BOXES = {50001: 150, 50002: 400, 50003: 1100, 50004: 2900, 50005: 7600}
# Decorations that wait for the later levels.
LATE = {14008: 13, 13004: 17, 12005: 22, 10005: 27, 21005: 34, 11005: 35, 13006: 37, 14007: 41, 22003: 43, 12004: 45,
        21004: 46, 10004: 47, 11004: 48, 13005: 49, 14006: 50}
# The main line of tasks: by the player's level the numbers of its tasks, with the minutes that each takes. How much gold,
# gems or energy one pays follows; what it pays in, and all else, stands in the table. One that is not named here keeps its
# reward. Players stand at a task by its number: a new one gets one that was never used, wherever it is put. What a level
# opens is asked for soon after, and never before.
TASKS = {
    2: {101: 2, 102: 3, 106: 3, 108: 4, 103: 2, 104: 2, 105: 4, 109: 3, 110: 5, 111: 2, 112: 4, 113: 2, 114: 5, 107: 4,
        211: 5, 115: 6, 116: 3, 117: 6},
    3: {118: 6, 119: 6, 120: 6, 121: 5, 122: 6, 123: 4, 124: 7}, 4: {125: 7, 126: 10, 127: 8, 128: 12},
    5: {129: 8, 130: 8, 131: 4, 132: 6, 133: 14}, 6: {134: 10, 135: 6, 136: 9, 209: 6, 137: 15, 138: 6},
    7: {139: 12, 140: 18}, 8: {141: 14, 142: 14, 143: 12, 144: 24, 208: 24}, 9: {145: 25, 146: 20},
    10: {147: 28, 148: 28}, 11: {149: 24, 150: 12}, 12: {151: 30, 152: 25}, 13: {153: 30, 154: 30},
    14: {155: 20, 156: 30}, 15: {157: 30}, 16: {158: 40, 159: 20}, 17: {160: 33, 161: 30},
    18: {162: 40, 163: 40, 210: 40}, 19: {164: 40, 165: 50, 167: 60},
    20: {166: 50, 168: 120, 169: 60}, 21: {170: 100, 171: 90}, 22: {172: 120, 173: 120}, 23: {174: 120, 175: 150},
    24: {176: 150, 177: 180}, 25: {178: 120, 179: 60}, 26: {180: 100, 181: 90}, 27: {182: 120, 183: 120},
    28: {184: 120, 185: 150}, 29: {186: 150}, 31: {187: 180}, 32: {188: 120, 189: 60}, 33: {190: 100, 191: 90},
    34: {192: 120, 193: 120}, 35: {194: 120, 195: 150}, 36: {196: 150}, 39: {197: 180}, 40: {198: 120, 199: 60},
    41: {200: 100, 201: 90}, 42: {202: 120, 203: 120}, 43: {204: 120, 205: 150}, 44: {206: 150}, 49: {207: 180}}
# The first seven days: the level that an hour a day leads to, and what is asked for: the kind, what it is about, how much
# of it. A goal pays so many minutes at play in gold, and the fragments of so many pieces.
DAYS = [
    (5, [("make", 0, 30), ("sell", 0, 25), ("earn", 0, 20), ("level", 0, 5)]),
    (10, [("class", 1, 30), ("learn", 201060, 1), ("raise", 15001, 3), ("find", 0, 10)]),
    (11, [("hire", 0, 4), ("journeys", 0, 50), ("area", 2, 10), ("heroes", 8, 3)]),
    (12, [("own", 14001, 3), ("size", 0, 5), ("own", 12002, 1), ("discount", 0, 20)]),
    (13, [("building", 1200, 6), ("science", 0, 100), ("union", 0, 1), ("chat", 0, 150)]),
    (14, [("quality", 3, 50), ("master", 201060, 1), ("surcharge", 0, 150), ("slots", 0, 6)]),
    (15, [("level", 0, 15), ("boss", 0, 1), ("market", 0, 10), ("earn", 0, 220)])]
GOAL_MINUTES, GOAL_PIECES = 2, 8
# Achievements: the player's level from which on a group of them is open, and those at which its goals are reached as a
# rule. What has a formula behind it follows from them; all other amounts are written by hand.
GOALS = {1: (1, [3, 6, 10, 15, 20, 25, 30, 40]), 2: (1, [3, 8, 15, 23, 43]), 3: (1, [3, 8, 15, 23, 43]),
         4: (2, [4, 9, 17, 30]), 5: (8, [10, 18, 30]), 6: (2, [4, 12, 24, 42]), 7: (5, [14]), 8: (5, [8, 18, 34]),
         9: (4, [12, 22, 32, 43]), 10: (12, [15, 23, 35]), 11: (2, []), 16: (2, [4, 10, 21]), 17: (6, [7, 18, 32]),
         18: (9, [11, 20, 33]), 19: (8, [9, 17, 27, 44]), 20: (2, [4, 14, 42]), 24: (3, [6, 18, 34]),
         26: (2, [7, 18, 32, 45]), 29: (3, [5, 12, 28])}
# The gems for one that is reached at that level; special ones bring twice as many. Newcomers shall not buy with them what others save for.
GEMS = {1: 4, 10: 8, 20: 15, 30: 24, 50: 50}
# The levels at which the stages of their road are reached, and how much of the points that there are by then.
ROAD, ROAD_SHARE = [3, 5, 7, 10, 13, 16, 20, 24, 29, 34, 40, 46], 0.8
# What one thing costs in shares of the gold that a player earns in the level in which it opens, and how long it takes
# to build in shares of the time that he stays in that level.
COSTS = {"worker": 0.15, "slot": 0.2, "first shop": 0.25, "shop": 1, "furniture": 0.06, "counter": 0.1, "shelf": 0.06,
         "trunk": 0.08, "bin": 0.05, "area": 0.25, "hero": 0.1, "wardrobe": 1, "clothes": 0.2, "town": 0.05, "road": 0.05}
TIMES = {"shop": 0.4, "counter": 0.12, "shelf": 0.1, "trunk": 0.1, "bin": 0.08}
# Journeys that it takes until the next area opens.
JOURNEYS = 14
# Seconds of an easy journey, by area; harder ones take longer and bring more. How much they bring, by difficulty.
JOURNEY = [60, 150, 300, 600, 1200, 2100, 3000, 4200]
FINDS = [(4, 7), (8, 11), (13, 17)]
# Nothing costs less than this.
LEAST = 40


# ---- The formulas

def between(knots, level):
    """The value at a level, growing evenly in per cent between the knots."""
    last = max(at for at in knots if at <= level)
    later = [at for at in knots if at > level]
    if not later:
        return knots[last]
    share = (level - last) / (later[0] - last)
    return knots[last] * (knots[later[0]] / knots[last]) ** share


def nice(number):
    """A price that is easily said: 25, 40, 120, 3500."""
    steps = [1, 1.2, 1.5, 1.8, 2, 2.5, 3, 3.5, 4, 4.5, 5, 6, 7, 8, 9, 10]
    size = 10 ** math.floor(math.log10(max(number, 1)))
    return round(min(steps, key=lambda step: abs(step - number / size)) * size)


def short(number):
    """Two digits and zeros, with halves between 10 and 20; below 100 a multiple of 5."""
    size = 5 if number < 100 else 10 ** (math.floor(math.log10(number)) - 1)
    if 100 <= number < size * 20:
        size //= 2
    return round(number / size) * size


def grouped(number):
    """For texts: 20 000 000, on one line."""
    return f"{number:,}".replace(",", "\u00a0")


def by_tier(column, level):
    """What a piece brings at a level: those of a new tier take their time to fill the shelves."""
    lag = 4
    return between({1: TIERS[0][column]} | {opens + lag: row[column - 1] for opens, *row in TIERS[1:]}, level)


def gold_in(level):
    level = min(level, 49)
    return between(MINUTES, level) / 60 * between(SALES, level) * by_tier(1, level)


def price(level, kind):
    return max(LEAST, nice(gold_in(max(1, level)) * COSTS[kind]))


def seconds(level, kind):
    return nice(between(MINUTES, level) * 60 * TIMES[kind])


def experience_in(level):
    number = between(MINUTES, level) / 60 * between(SALES, level) * by_tier(2, level) * between(ASKED, level)
    return short(number)


def gems(gold):
    return max(3, nice(1.2 * gold ** 0.44)) if gold else 0


def gems_for_room(gold):
    """They save the waiting too, and need no level: what all save their gold for is no bargain."""
    return nice(4 * gold ** 0.44)


# ---- The tables

class Table:
    """Lines of cells; the first names the columns, the next two are for people and for the compiler."""

    def __init__(self, path):
        self.path = TABLES / path
        self.lines = [line.split(",") for line in self.path.read_text().split("\n")]
        self.columns = {name: place for place, name in enumerate(self.lines[0])}

    def __iter__(self):
        return (Row(self, line) for line in self.lines[3:] if line[0])

    def __enter__(self):
        return self

    def __exit__(self, failure, *_):
        if not failure:
            self.path.write_text("\n".join(",".join(line) for line in self.lines))


class Row:
    def __init__(self, table, cells):
        self.table, self.cells = table, cells

    def __getitem__(self, column):
        cell = self.cells[self.table.columns[column]]
        return int(cell) if cell.lstrip("-").isdigit() else cell

    def __setitem__(self, column, value):
        self.cells[self.table.columns[column]] = str(value)


def levels():
    with Table("tables/shopkeeper_update.csv") as table:
        for row in table:
            row["experience"] = experience_in(row["level"] - 1) if row["level"] > 1 else 10


def pieces():
    with Table("tables/equip_property.csv") as table:
        tiers = {row["id"]: row["level"] for row in table}
    with Table("tables/equip.csv") as table:
        for row in table:
            tier, quality = tiers[row["equip_id"]], row["quality"]
            _, gold, experience, _ = TIERS[tier - 1]
            times = QUALITIES[quality % 100 - 1]
            row["exp"] = round(experience * times) if experience * times < 100 else short(experience * times)
            gold *= times * (EXTRAORDINARY if quality > 100 else 1)
            for column, share in [("price_gold", 1), ("purchase_price", 0.7), ("auction_price", 1.2)]:
                row[column] = short(gold * share)
            row["price_diamond"] = gems(row["auction_price"])
            row["artisan_exp"] = 6 + 3 * tier
            row["recommend_energy"] = round(row["double_energy"] * SUGGESTING)
        # To make it the next better one costs what as much gold costs in pieces from the market.
        rows = {(row["equip_id"], row["quality"]): row for row in table}
        for (drawing, quality), row in rows.items():
            better = rows.get((drawing, quality + 1))
            if better:
                added = 1 - row["auction_price"] / better["auction_price"]
                row["improve_quality_diamond"] = max(1, round(better["price_diamond"] * added))


def things():
    """What materials and boxes cost on the market."""
    with Table("tables/item.csv") as table:
        for row in table:
            if row["id"] in BOXES:
                row["low_price_m"] = BOXES[row["id"]]
            if row["low_price_m"]:
                row["low_price_d"] = gems(row["low_price_m"])


def steps_of(tier):
    """How many pieces each step of mastery takes."""
    low, high = (1, 5) if tier <= 5 else (5, 10)
    share = (tier - low) / (high - low)
    return [round(first + (last - first) * share) for first, last in zip(MASTERY[low], MASTERY[high])]


def drawings():
    kinds = {"material": (1, "材料消耗减少"), "time": (4, "制作时间缩短"), "price": (5, "售价提高"),
             "quality": (8, "高品质概率提升")}
    with Table("tables/equip_property.csv") as table:
        rows = list(table)
        steps = {row["id"]: steps_of(row["level"]) for row in rows}
        following = {row["unlock_val_01"]: row["id"] for row in rows if row["unlock_type"] == 2}
        for row in rows:
            tier = row["level"]
            row["production_time"] = TIERS[tier - 1][3]
            if tier in MASTERS:
                worker = int(str(row["artisan_id"]).split(":")[0])
                others = str(row["artisan_lv"]).split(":")[1:]
                row["artisan_lv"] = ":".join([str(MASTERS[tier] - INDULGENCE.get(worker, 0)), *others])
            row["activate_drawing"] = FRAGMENTS[tier - 1]
            counts = [2 + tier, (1 + tier) // 2, (tier - 1) // 2, (tier - 4) // 2]
            materials = str(row["material_id"]).split(":")
            row["material_num"] = ":".join(str(max(1, count)) for _, count in zip(materials, counts))
            # Taken apart it gives a third back: less than it ever takes.
            row["delete_material_num"] = max(1, counts[0] // 3)
            if row["unlock_type"] == 2:
                row["unlock_val_02"] = steps[row["unlock_val_01"]][2]
            favourites = list(STEPS[row["sub_type"]])
            favourites.insert(2, "next" if row["id"] in following else favourites[0])
            for place, kind in enumerate(favourites, 1):
                step = f"progress{place}_"
                row[step + "exp"] = steps[row["id"]][place - 1]
                if kind == "next":
                    row[step + "reward_type"], row[step + "dec"] = 7, "解锁新图纸"
                    row[step + "reward_id"], row[step + "reward_val"] = following[row["id"]], 0
                    continue
                row[step + "reward_type"], row[step + "dec"] = kinds[kind]
                row[step + "reward_id"] = materials[0] if kind == "material" else 0
                row[step + "reward_val"] = {"material": 1 + tier // 7, "time": 20, "price": 115, "quality": 1.5}[kind]


def areas():
    with Table("tables/instance_lv.csv") as table:
        for row in table:
            area, level = row["instance_id"], row["instance_lv"]
            # Five from an easy journey; each level takes a little more than the one before. The first one is there already.
            row["need_instance_exp"] = max(5, round(JOURNEYS * 5 * (level - 1) / 21)) if level > 1 else 0
            opens = TIERS[min(area + 1, 9)][0]
            row["unlock_gold"] = price(opens, "area") if area > 1 else 0
            row["unlock_diamond"] = gems(row["unlock_gold"])


def journeys():
    with Table("tables/instance.csv") as table:
        for row in table:
            hard, is_boss = row["difficulty"], row["instance_type"] == 2
            time = JOURNEY[row["instance_group"] - 1] * [1, 1.6, 2.4][hard - 1] * (1.5 if is_boss else 1)
            row["explore_time"], row["rest_time"] = short(time), short(time / 3)
            row["treatment_time"] = short(time * 2 / 3)
            row["refresh_interval"] = short(time * 4) if is_boss else 0
            low, high = FINDS[hard - 1]
            for kind in (1, 2, 3):
                row[f"drop{kind}_num_min"], row[f"drop{kind}_num_max"] = low + 1 - kind, high + 1 - kind


def put_price(row, level, kind, gold="money", diamond="diamond"):
    row[gold] = price(level, kind)
    row[diamond] = gems(row[gold])


def workers_and_slots():
    with Table("tables/artisan_item.csv") as table:
        for row in table:
            if row["cost_money"]:
                put_price(row, row["level"], "worker", "cost_money", "cost_diamond")
    with Table("tables/field_cost.csv") as table:
        first = {1: (HERO_PLACES, 2), 3: (MAKING_SLOTS, 3), 4: (PARTIES, 2)}
        for row in table:
            opening, sequence = first[row["type"]]
            row["level"] = opening[row["sequence"] - sequence]
            put_price(row, row["level"], "slot")
    with Table("tables/auction_fieldnum.csv") as table:
        for row in table:
            row["level_demand"] = STALLS[row["field_number"] - 1]
            if row["coin_demand"]:
                put_price(row, row["level_demand"], "slot", "coin_demand", "diamond_demand")
    with Table("tables/auction_equiplevel.csv") as table:
        for row in table:
            row["shopper_level"] = TIERS[row["equipment_level"] - 1][0]


def works():
    """What is built in the shop, and grows."""
    for name, kind in [("shop_size", "shop"), ("furniture_counter_upgrade", "counter"),
                       ("furniture_shelf_update", "shelf"), ("furniture_trunk_upgrade", "trunk"),
                       ("furniture_res_upgrade", "bin")]:
        with Table(f"tables/{name}.csv") as table:
            for row in table:
                if kind == "shop" and row["sequence"] > 1:
                    row["shopkeeper_level"] = SHOP_SIZES[row["sequence"] - 2]
                if row["money"]:
                    is_first = kind == "shop" and row["shopkeeper_level"] == SHOP_SIZES[0]
                    put_price(row, row["shopkeeper_level"], "first shop" if is_first else kind)
                    if kind == "shop":
                        row["diamond"] = gems_for_room(row["money"])
                    row["start_diamond"] = row["diamond"]
                    row["time"] = seconds(row["shopkeeper_level"], kind)


def furniture():
    opens = {}
    with Table("tables/furniture.csv") as table:
        for row in table:
            if row["id"] in LATE:
                row["unlock_lv"], row["show_lv"] = LATE[row["id"]], LATE[row["id"]] - 5
                row["luxury"] = 5 * row["unlock_lv"] * row["width"] * row["height"]
            opens[row["id"]] = row["unlock_lv"]
            if row["cost_type"] == 1 and row["cost_num"]:
                row["cost_num"] = price(row["unlock_lv"], "furniture")
    # Each further one is for later.
    with Table("tables/furniture_unlock_cost.csv") as table:
        for row in table:
            row["cost_num"] = price(min(49, opens[row["furniture_id"]] + 4 * (row["purchase_times"] - 1)), "furniture")


def tasks():
    known = {number: (level, minutes) for level, asked in TASKS.items() for number, minutes in asked.items()}
    with Table("tables/task_main.csv") as table:
        for row in table:
            if row["id"] in known:
                level, minutes = known[row["id"]]
                gold = max(LEAST, nice(gold_in(level) / between(MINUTES, level) * minutes / 10))
                pay = {10001: gold, 10002: 10 + 2 * level, 10004: 5 + 2 * level}
                for award in ("award_1_", "award_2_"):
                    row[award + "num"] = pay.get(row[award + "id"], row[award + "num"])


def seven_days():
    """Type, text and picture by kind; "earn" names the minutes that it takes."""
    amount, of_amount, amount_of = (lambda of, n: (n, "")), (lambda of, n: (of, n)), (lambda of, n: (n, of))
    only = lambda of, n: (of, "")
    kinds = {
        "earn": (1, "赚取{0}新币", "money_bag", amount), "class": (2, "制作{1}件{0}类装备", "class_blades", of_amount),
        "make": (3, "制作{0}件装备", "hammer", amount), "learn": (4, "学会制作{0}", "blueprint", only),
        "quality": (5, "制作{0}件无暇以上品质的装备", "crystal", amount_of), "master": (6, "精通{0}", "trophy", only),
        "own": (7, "拥有{1}个{0}", None, of_amount), "raise": (8, "{0}升到{1}级", "shop", of_amount),
        "size": (9, "店铺扩建到{0}级", "expand", amount), "union": (10, "加入一个联盟", "friends", amount),
        "science": (11, "投资研究{0}次", "science", amount), "chat": (12, "与顾客闲聊成功{0}次", "chat", amount),
        "building": (13, "{0}升到{1}级", "building_1200", of_amount), "hire": (14, "招募{0}名英雄", "viking_helmet", amount),
        "heroes": (17, "{0}名英雄达到{1}级", "medal_1", amount_of), "area": (18, "探索{0}{1}次", "compass", of_amount),
        "boss": (19, "击败一名区域头目", "skull", amount), "slots": (20, "拥有{0}个制作栏位", "anvil", amount),
        "sell": (21, "售出{0}件装备", "gold", amount), "find": (22, "拾取{0}件街边掉落物", "broom", amount),
        "level": (23, "店主达到{0}级", "crown", amount), "market": (24, "在市场上架{0}次", "scales", amount),
        "surcharge": (25, "加价出售{0}次", "energy", amount), "journeys": (26, "完成{0}次冒险", "map", amount),
        "discount": (27, "打折出售{0}次", "heart", amount)}
    with Table("tables/furniture.csv") as table:
        pictures = {row["id"]: row["icon"] for row in table}
    with Table("server/fragments.csv") as table:
        fragments = {row["tier"]: row["fragments"] / row["every"] for row in table}
    goals = {100 * day + place: (level, *goal) for day, (level, asked) in enumerate(DAYS, 1)
             for place, goal in enumerate(asked, 1)}
    paid = {}
    with Table("tables/seven_day_task.csv") as table:
        for row in table:
            level, kind, about, count = goals[row["id"]]
            row["type"], row["type_des"], icon, order = kinds[kind]
            minute = gold_in(level) / between(MINUTES, level)
            if kind == "earn":
                count = short(minute * count)
            row["type_atlas"], row["type_icon"] = ("icons", icon) if icon else ("shop", pictures[about].split("/")[-1])
            row["parameter_1"], row["parameter_2"] = order(about, count)
            row["reward1_number"] = nice(minute * GOAL_MINUTES)
            tier = sum(opens <= level for opens, *_ in TIERS)
            row["reward2_number"] = max(5, round(fragments[tier] * GOAL_PIECES))
            row["reward3_number"] = round(between(GEMS, level) / 2)  # everybody may have the pass
            paid[row["day"]] = row["reward2_number"]
    with Table("tables/seven_day_award.csv") as table:
        for row in table:
            if row["reward"] == 10004:
                row["reward_number"] = 5 * paid[row["day"]]


def achievements():
    deals, earnings = 6, 26
    with Table("tables/artisan_item.csv") as table:
        workers = {row["id"]: row["level"] for row in table}
    points = {}
    with Table("tables/achievement.csv") as table:
        for row in table:
            group, place = row["group"], row["index"]
            opens, levels = GOALS[group]
            level = levels[place - 1] if levels else workers[row["condition_type"]]
            if group == deals:
                # A fine piece for twice its price.
                row["condition_num"] = nice(by_tier(1, level) * QUALITIES[3] * 2)
                row["condition_des"] = f"单笔交易赚取{grouped(row['condition_num'])}新币"
            elif group == earnings:
                row["condition_num"] = nice(sum(map(gold_in, range(1, level))))
                row["condition_des"] = f"累计赚取{grouped(row['condition_num'])}新币"
            row["unlock_num"] = opens
            row["reward_num"] = round(between(GEMS, level)) * (2 if row["if_special"] else 1)
            points[level] = points.get(level, 0) + row["reward_points"]
    with Table("tables/achievement_road.csv") as table:
        for row in table:
            level = ROAD[row["index"] - 1]
            there = sum(number for reached, number in points.items() if reached <= level)
            row["need_point"] = 5 * round(there * ROAD_SHARE / 5)
            row["reward2_num"] = price(level, "road")
            if row["reward1_type"] == 10002:
                row["reward1_num"] = nice(3 * between(GEMS, level))


def heroes():
    with Table("server/recruits.csv") as table:
        for row in table:
            for column, times in [("gold_n", 1), ("gold_r", 2), ("gold_sr", 6), ("gold_ssr", 15)]:
                row[column] = nice(max(100, price(row["level"], "hero")) * times)
    with Table("server/exchange_heroes.csv") as table:
        for row in table:
            row["level"], share = list(FAMOUS_HEROES.items())[row["id"] - 1]
            row["gold"] = nice(gold_in(row["level"]) * share)


def clothes():
    prices = {piece: price(level, kind) for wishes, kind in [(WARDROBE, "wardrobe"), (CLOTHES, "clothes")]
              for level, ids in wishes.items() for piece in ids}
    with Table("tables/dress.csv") as table:
        for row in table:
            if row["id"] in prices:
                row["price_money"] = prices[row["id"]]


def town():
    """A click costs so much that a building grows when the bins do that need it; the neighbours pay for half of it."""
    with Table("tables/furniture_res_upgrade.csv") as table:
        wanted = [row["shopkeeper_level"] for row in table if row["furniture_id"] == 18001]
    wanted += range(42, 51, 2)
    with Table("tables/architecture_update.csv") as table:
        ends = [row["click_num"] for row in table if row["architecture_id"] == 1200]
    with Table("tables/architecture_cost.csv") as table:
        for row in table:
            clicks = min(row["click_interval_min"] + row["click_interval_max"], ends[-1] - 1)
            level = max(1, sum(end <= clicks for end in ends))
            mine = (ends[level] - ends[level - 1]) / 2
            gold = gold_in(wanted[level]) * COSTS["town"] / mine
            for grade, times in [("A", 1), ("B", 2), ("C", 4)]:
                row[f"grade_{grade}_gold"] = max(10, nice(gold * times))
                row[f"grade_{grade}_diamond"] = max(1, round(gems(row[f"grade_{grade}_gold"]) / 3))


def openings():
    """What the notice of a new level names."""
    news = {}

    def open_at(level, column, value):
        news.setdefault((level, column), []).append(str(value))

    for tier, row in enumerate(TIERS, 1):
        if row[0] >= STALLS[0]:
            open_at(row[0], "market_level", tier)
    for column, first, opening in [("hero_slot", 2, HERO_PLACES), ("maker_slot", 3, MAKING_SLOTS), ("trade", 1, STALLS),
                                   ("adventur_slot", 2, PARTIES), ("shopSize_slot", 2, SHOP_SIZES)]:
        for number, level in enumerate(opening, first):
            if column != "trade" or number > 2:
                open_at(level, column, number)
    with Table("tables/artisan_item.csv") as table:
        for row in table:
            if row["level"] > 1:
                open_at(row["level"], "worker_id", row["id"])
    with Table("tables/furniture.csv") as table:
        for row in table:
            if row["unlock_lv"] > 1 and row["is_show"]:
                open_at(row["unlock_lv"], "furniture" if 7 <= row["type_1"] <= 9 else "decoration", row["id"])
    # Recruits are of all classes from the start.
    columns = ["market_level", "hero_slot", "trade", "maker_slot", "shopSize_slot", "adventur_slot", "worker_id",
               "hero_occupation", "furniture", "decoration"]
    with Table("tables/shopkeeper_update.csv") as table:
        for row in table:
            for column in columns:
                row[column] = ":".join(news.get((row["level"], column), ["-1"]))


if __name__ == "__main__":
    levels()
    pieces()
    things()
    drawings()
    areas()
    journeys()
    workers_and_slots()
    works()
    furniture()
    tasks()
    seven_days()
    achievements()
    heroes()
    clothes()
    town()
    openings()
