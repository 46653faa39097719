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
# The main line of tasks: the player's level, the kind (MainTaskType), what it is about, how much of it, and the minutes
# that it takes; its reward follows. What a level opens is asked for soon after, and never before. Players stand at a row
# by its number: what is put between others gets one of its own, from 208 on.
LINE = [
    (2, "make", 201020, 1, 2), (2, "sell", 0, 3, 3),  # what the first lesson has taught
    (2, "own", 18003, 1, 2), (2, "own", 16021, 1, 2), (2, "make", 209020, 2, 4),
    (2, "heroes", 0, 1, 3), (2, "wear", 0, 2, 4), (2, "explore", 40101, 1, 4),  # the town, on the first evening
    (2, "discount", 0, 1, 3), (2, "surcharge", 0, 2, 5), (2, "own", 14001, 1, 2),
    (2, "worker", 104, 1, 4), (2, "own", 18004, 1, 2), (2, "make", 218020, 3, 5), (2, "size", 0, 2, 6),
    (2, "slots", 0, 3, 3), (2, "level", 0, 3, 6),
    (3, "worker", 103, 1, 6), (3, "learn", 201040, 1, 6), (3, "make", 201040, 3, 6), (3, "suggest", 0, 2, 5),
    (3, "invest", 1200, 3, 6), (3, "own", 18005, 1, 4), (3, "make", 211020, 4, 7), (4, "worker", 105, 1, 7),
    (4, "size", 0, 3, 10), (4, "raise", 15001, 2, 8), (4, "level", 0, 5, 12),
    (5, "worker", 109, 1, 8), (5, "heroes", 0, 2, 8), (5, "wheel", 0, 1, 4), (5, "boxes", 0, 1, 6),
    (5, "level", 0, 6, 14), (6, "worker", 106, 1, 10), (6, "own", 16011, 1, 6), (6, "make", 204020, 3, 9),
    (6, "market", 0, 1, 6, 209), (6, "boss", 80104, 1, 15), (6, "boxes", 0, 1, 6), (7, "heroes", 0, 3, 12), (7, "size", 0, 4, 18),
    (8, "worker", 107, 1, 14), (8, "parties", 0, 2, 14), (8, "pet", 22001, 1, 12), (8, "level", 0, 9, 24),
    (8, "union", 0, 1, 24, 208),
    (9, "master", 0, 1, 25), (9, "explore", 40201, 5, 20), (10, "size", 0, 5, 28), (10, "area", 2, 4, 28),
    (11, "worker", 108, 1, 24), (11, "own", 16021, 2, 12), (12, "building", 3000, 3, 30), (12, "boss", 80204, 1, 25),
    (13, "building", 2000, 5, 30), (13, "heroLevel", 0, 12, 30), (14, "slots", 0, 5, 20), (14, "size", 0, 6, 30),
    (15, "level", 0, 16, 30)]
# From there on a chapter for each tier: its level, a drawing, the area of its time, and the next chapter's level.
CHAPTERS = [(16, 202040, 3, 20), (20, 204040, 4, 25), (25, 205040, 5, 32), (32, 201080, 6, 40), (40, 202060, 7, 50)]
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
# How each kind is done, and what the guide says when it cannot be done now.
HOW = {
    "make": "点“制作”，选一张图纸，工匠就会动手。", "sell": "点柜台前的顾客，看看他想要什么。",
    "own": "在装修里选好家具，放到空位上。", "raise": "点店里的家具，再点升级。", "pet": "在装修里点宠物，给它买个小家。",
    "worker": "工匠名单就在英雄名单旁边。", "heroes": "去酒馆看看谁想加入。",
    "explore": "派英雄出发，他们会带回材料。", "invest": "点城里的作坊，再点改造，它就会产出更多。",
    "size": "点装修里的扩建，店铺就会变大。", "boxes": "宝箱和钥匙来自头目、任务和转盘。",
    "area": "每次探索都让您更了解那里。", "wear": "好装备让英雄走得更远。",
    "learn": "多做前一种装备，就能学会新图纸。", "heroLevel": "英雄在冒险中成长。",
    "level": "每笔买卖都带来经验。", "discount": "打折能换来能量。",
    "surcharge": "用能量把价格翻倍。", "suggest": "用能量向顾客推荐更好的东西。",
    "wheel": "每天有免费的机会。", "boss": "头目出现时派出最强的队伍。",
    "class": "等级够高的英雄可以转职。", "slots": "栏位都在忙时，制作按钮上会有加号，点它购买。",
    "parties": "队伍都出发后，城里的探索按钮上会有加号，点它购买。", "master": "多做同一种装备，直到精通。",
    "building": "投资几次，建筑就会升级。", "union": "联盟里的人互相帮忙，还一起研究。",
    "market": "别人会来买您摆出的东西。"}
# What furniture is good for.
GAINS = {14001: "什么都做得更快", 16011: "火器才有地方卖", 16021: "护甲才有地方卖", 18003: "皮革会越攒越多",
         18004: "药水要用草药", 18005: "衣服要用布料"}
EXCUSES = {"sell": "现在没有人排队，先做些装备上架吧。", "level": "现在没有人排队，先做些装备上架吧。",
           "discount": "现在没有人排队，先做些装备上架吧。", "surcharge": "现在没有人排队，先做些装备上架吧。",
           "suggest": "现在没有人排队，先做些装备上架吧。", "boxes": "您还没有宝箱。打头目、转转盘都能得到。",
           "heroes": "没有空位了，先买一个英雄栏位吧。", "boss": "头目现在不在，过些时候再来。",
           "wear": "先去酒馆招募一名英雄吧。", "heroLevel": "先去酒馆招募一名英雄吧。",
           "class": "先去酒馆招募一名英雄吧。"}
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


def chapter(level, drawing, area, end):
    """What a tier asks for: half an hour at most for one thing, from level 20 on three hours."""
    find, boss = 40000 + 100 * area + 1, 80000 + 100 * area + 4
    hour, share = between(SALES, level), 1 if level >= 20 else 1 / 3
    yield level, "learn", drawing, 1, 120 * share
    # The later ones are made of other pieces, fine ones.
    yield level, "make", drawing, short(hour / (4 if area < 5 else 12) * share), 60 * share
    yield level + 1, "explore", find, short(10 * share), 100 * share
    yield level + 1, "sell", 0, short(hour * 1.5 * share), 90 * share
    yield level + 2, "boss", boss, 2 if level >= 20 else 1, 120 * share
    yield level + 2, "heroLevel", 0, 15 + (level - 16) // 3, 120 * share
    if level == 16:
        yield level + 2, "class", 0, 1, 40, 210
    yield level + 3, "building", 2000, min(20, 2 + area * 2), 120 * share
    yield level + 3, "master", 0, 4 * area, 150 * share
    yield level + 4, "area", area, 8, 150 * share
    yield end - 1, "level", 0, end, 180 * share


def named(table, column="name"):
    with Table(f"tables/{table}.csv") as rows:
        return {row["id"]: row[column] for row in rows}


def tasks():
    """Text, type, picture, scene and the steps that lead there (operations_database), by kind."""
    things = {"drawing": named("equip_property"), "furniture": named("furniture"), "worker": named("artisan_npc"),
              "building": named("architecture")}
    with Table("tables/instance.csv") as rows:
        areas_by = {row["instance_group"]: row["instance_name"] for row in rows}
    shop, town = "IndoorScene", "CityScene"
    kinds = {
        "make": (1, "制作{n}件{drawing}", "hammer", shop, (10, 11, 12)),
        "sell": (2, "售出{n}件装备", "gold", shop, (20,)),
        "own": (3, "在店里摆放{furniture}", "house", shop, (30, 31)),
        "pet": (3, "在店里摆放{furniture}", "house", shop, (30, 35, 36)),
        "raise": (4, "{furniture}升到{n}级", "house", shop, (32, 33)),
        "worker": (5, "招募{worker}", "hammer", shop, (40, 42)),
        "heroes": (6, "拥有{n}名英雄", "shield", shop, (40, 45, 41)),
        "explore": (7, "探索{find}{n}次", "map", town, (51, 50)),
        "invest": (8, "投资{building}{n}次", "house", town, (60,)),
        "size": (9, "店铺扩建到{n}级", "house", shop, (30, 34)),
        "boxes": (10, "打开{n}个宝箱", "chest", town, (70,)),
        "area": (11, "{area}探索度达到{n}级", "map", town, (51,)),
        "wear": (12, "为英雄穿戴{n}件装备", "leather_armour", shop, (40, 43, 82)),
        "learn": (13, "学会制作{drawing}", "blueprint", shop, (10, 11)),
        "heroLevel": (14, "1名英雄达到{n}级", "shield", shop, (40, 43)),
        "level": (15, "店主达到{n}级", "crown", shop, (20,)),
        "discount": (17, "打折出售{n}次", "heart", shop, (20,)),
        "surcharge": (18, "加价出售{n}次", "energy", shop, (20,)),
        "suggest": (19, "向顾客推荐{n}次", "chat", shop, (20,)),
        "wheel": (20, "转动转盘{n}次", "ticket", shop, (83, 84)),
        "boss": (21, "击败{find}的头目{n}次", "sword", town, (51, 50)),
        "class": (22, "让{n}名英雄转职", "shield", shop, (40, 43)),
        "slots": (23, "拥有{n}个制作栏位", "anvil", shop, (10,)),
        "parties": (24, "拥有{n}支队伍", "map", town, (51,)),
        "master": (25, "精通{n}张图纸", "star", shop, (10,)),
        "building": (26, "{building}达到{n}级", "house", town, (60,)),
        "union": (27, "加入一个联盟", "friends", town, (71,)),
        "market": (28, "在市场上架{n}次", "scales", town, (86, 87)),
    }
    schools, in_laboratory = 3000, (61, 62)
    line = LINE + [row for part in CHAPTERS for row in chapter(*part)]
    with Table("tables/task_main.csv") as table:
        head, width = table.lines[:3], len(table.lines[0])
        table.lines = head + [[""] * width for _ in line] + [[""]]
        usual = before = 0
        for cells, (level, kind, about, count, minutes, *own), after in zip(table.lines[3:], line, line[1:] + [None]):
            number, text, icon, scene, steps = kinds[kind]
            if kind == "building" and about >= schools:
                steps = in_laboratory
            row, place = Row(table, cells), usual
            usual += not own
            where = areas_by.get(about if kind == "area" else about // 100 % 100, "")
            names = {name: found.get(about, "") for name, found in things.items()}
            gold = gold_in(level) * minutes / between(MINUTES, min(level, 49)) / 10
            row["id"], row["pre_id"] = own[0] if own else 101 + place, before
            before = row["id"]
            row["task_type"], row["condition_id"], row["parameter_num"] = number, about, count
            row["atlas"], row["icon"] = "icons", icon
            row["des"] = text.format(n=count, find=where, area=where, **names)
            if about in GAINS:
                row["des"] += "，" + GAINS[about]
            row["des_2"] = row["des"] + "\\n" + HOW[kind]
            row["award_1_type"], row["award_1_id"], row["award_1_num"] = 1, 10001, max(LEAST, nice(gold))
            if kind in ("level", "boss", "master"):
                row["award_2_type"], row["award_2_id"], row["award_2_num"] = 2, 10002, 10 + 2 * level
            elif kind == "boxes":
                row["award_2_type"], row["award_2_id"], row["award_2_num"] = 49, 70001, 1  # a star stone
            elif place % 3 == 2 and not own:
                row["award_2_type"], row["award_2_id"], row["award_2_num"] = 4, 10004, 5 + 2 * level
            if after and after[1] == "boxes":  # bosses leave a box, but no key
                row["award_1_type"], row["award_1_id"], row["award_1_num"] = 9, 60001, 1
                if kind != "boss":
                    row["award_2_type"], row["award_2_id"], row["award_2_num"] = 8, 50001, 1
            row["task_scenes"] = scene
            for step, operation in enumerate(steps, 1):
                row[f"task_guide_{step}"] = operation
            row["dialog"] = EXCUSES.get(kind, "它不在这里。再选一次任务，我带您去。")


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
        "building": (13, "{0}升到{1}级", "building_1200", of_amount), "hire": (14, "招募{0}名英雄", "shield", amount),
        "heroes": (17, "{0}名英雄达到{1}级", "medal_1", amount_of), "area": (18, "探索{0}{1}次", "compass", of_amount),
        "boss": (19, "击败一名区域头目", "skull", amount), "slots": (20, "拥有{0}个制作栏位", "anvil", amount),
        "sell": (21, "售出{0}件装备", "gold", amount), "find": (22, "拾取{0}件街边掉落物", "broom", amount),
        "level": (23, "店主达到{0}级", "crown", amount), "market": (24, "在市场上架{0}次", "scales", amount),
        "surcharge": (25, "加价出售{0}次", "energy", amount), "journeys": (26, "完成{0}次冒险", "map", amount),
        "discount": (27, "打折出售{0}次", "heart", amount)}
    pictures = named("furniture", "icon")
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
