"""Treasure boxes, the prize wheel, VIP levels and what the app store sells."""
from equipment import all_drawings, equip_id
from items import (BONE, CRYSTAL, FEATHER, FRAGMENT, GEM, GOLD, KIND_BOX, KIND_EQUIP, KIND_KEY, REPAIR_KIT, REST_ALL, REST_ONE,
                   STAR_STONE, TICKET, item, items)
from table import icon, smooth, table, text

BOXES = [  # names, colour, the tier of its equipment, gems without a key
    ("旧木箱", "Old Chest", "wood", 2, 30), ("铁皮箱", "Iron Chest", "iron", 4, 60), ("银饰箱", "Silver Chest", "silver", 6, 110),
    ("黄金箱", "Golden Chest", "gold", 8, 180), ("龙纹箱", "Dragon Chest", "red", 10, 280),
]
# In hundredths of a percent: materials, fragments, tools, equipment, treasures.
CHANCES = [4500, 2500, 1500, 1200, 300]

VIP = [  # values of the eleven privileges by level
    [1, 5, 1, 5, 5, 5, 0, 0, 0, 0, 5], [1, 10, 1, 10, 5, 10, 1, 0, 0, 5, 5], [1, 15, 1, 15, 10, 15, 1, 1, 10, 5, 10],
    [1, 20, 1, 20, 10, 20, 1, 1, 10, 10, 15], [1, 30, 1, 30, 15, 30, 1, 1, 10, 15, 20],
]

PRODUCTS = [("gems_small", 0.99), ("gems_medium", 4.99), ("gems_large", 9.99), ("gems_chest", 19.99), ("gems_hoard", 49.99), ("vip_month", 4.99),
            ("seven_day_pass", 2.99), ("growth_fund", 7.99), ("money_box", 3.99), ("starter_pack", 1.99)]


def kind_of(id):
    return next((row["type"] for row in items if row["id"] == id), KIND_EQUIP)


def name_of(id):
    return next((row["name"] for row in items if row["id"] == id), "")


def box_item(number):
    return 50000 + number


def write():
    rows, drawings = [], list(all_drawings())
    for number, (chinese, english, colour, tier, gems) in enumerate(BOXES, 1):
        item(box_item(number), KIND_BOX, chinese, english, "英雄们从头目手里抢来的。", "Heroes took it from a boss.", "game-icons:chest", colour,
             rarity=number, picture=f"box_{number}")
        item(box_item(number) + 10000, KIND_KEY, f"{chinese}钥匙", f"Key to an {english}" if english[0] in "OI" else f"Key to a {english}",
             "只开一种箱子，只开一次。", "Opens one kind of chest, and only once.", "game-icons:skeleton-key", colour, rarity=number, picture=f"key_{number}")
        finest = [row for row in drawings if row[3][0] in (tier - 1, tier)]
        rewards = [(FRAGMENT, 2 * tier, 1, 2500), ([REST_ONE, REPAIR_KIT, TICKET, TICKET, REST_ALL][number - 1], number, 1, 1500),
                   (GOLD, smooth(200 * 2.4 ** number), 1, 2000), ([FEATHER, FEATHER, BONE, BONE, CRYSTAL][number - 1], 3 * number, 1, 2500),
                   (equip_id(finest[0][0], 3), 1, 2, 700), (equip_id(finest[-1][0], 3), 1, 2, 500), (STAR_STONE, 1, 3, 200), (GEM, 20 * number, 3, 100)]
        for place, (id, amount, rarity, chance) in enumerate(rewards, 1):
            rows.append({"id": number * 100 + place, "box_group": number, "box_name": text(chinese), "box_item_id": box_item(number),
                         "key_item_id": box_item(number) + 10000, "cost_num": gems, "rarity": rarity, "reward_type1": kind_of(id),
                         "reward_name1": name_of(id), "reward_item_id1": id, "reward_item_num1": amount, "probability": chance})
    table("box", "TreasureBoxConfigData", rows, {"cost_num": "gems without a key", "probability": "of 10000 in one box"})

    stages = []
    for group in (1, 2, 3):
        for place, turns in enumerate((5, 15, 30, 50, 80), 1):
            rewards = [(FRAGMENT, 5 * place * group), (TICKET, place) if place % 2 else (box_item(min(5, group + place // 2)), 1),
                       (STAR_STONE, group) if place == 5 else (-1, 0)]
            stages.append({"id": group * 10 + place, "reward_group": group, "reward_sequence": place, "cumulative_times": turns,
                           **{key: value for number, (id, amount) in enumerate(rewards, 1) for key, value in {
                               f"reward_type{number}": kind_of(id) if id > 0 else 0, f"reward_name{number}": name_of(id),
                               f"reward_item_id{number}": id, f"reward_item_num{number}": amount}.items()}})
    table("lucky_cumulative_reward", "CumulativeRewardConfig", stages, {"cumulative_times": "turns", "reward_item_id3": "-1: none"})
    table("vip_level", "VipLevelConfigData", [
        {"id": level, "level": level, **{f"type_{kind}": value for kind, value in enumerate(values, 1)}} for level, values in enumerate(VIP, 1)],
        {"type_2": "percent", "type_1": "1: granted"})
    table("price_list", "GamePayPricecConfig", [
        {"id": number, "type": 1, "monetary_unit": "$", "money": f"{price:.2f}", "order_info": f"cragholm.{name}", "ios_order_info": f"cragholm.{name}"}
        for number, (name, price) in enumerate(PRODUCTS, 1)], {"order_info": "product of the app store"})
    buffs = ["sell", "sell", "sell", "sell", "make", "make", "make", "explore", "hero", "explore", "hero", "hero", "box", "sell", "make"]
    sources = {"sell": "money_bag", "make": "hammer", "explore": "map", "hero": "heart", "box": "chest"}
    table("overall_buff", "GlobalBuffConfig", [
        {"id": id, "type": list(sources).index(kind) + 1, "type_atlas": "icons", "type_icon": icon(sources[kind])["icon"]}
        for id, kind in enumerate(buffs, 1)])


def chance_parameters():
    """What the box window shows: five chances for each kind of box."""
    return [(1600 + 5 * number + place, chance, f"chance {place + 1} of box {number + 1}: hundredths of a percent")
            for number in range(len(BOXES)) for place, chance in enumerate(CHANCES)]
