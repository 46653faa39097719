"""Unions: their levels, science, tasks and shop."""
from items import GRADE, MATERIALS, UNION_COIN, UNION_FAME, UNION_FUNDS, WOOD
from people import NPCS
from table import icon, smooth, table, text

TASK_LIMIT, LEVEL_UP = 1, 21

# Each line of science: names, picture, value of a level, whether it is a skill that is used, unit.
SCIENCE = {
    1: ("悬赏栏", "Notice Board", "scroll", 1, False, ""), 3: ("普通材料储备", "Common Stores", "wood", 5, False, "%"),
    4: ("精良材料储备", "Fine Stores", "cloth", 5, False, "%"), 5: ("珍贵材料储备", "Precious Stores", "crystal", 5, False, "%"),
    6: ("火器展示", "Gun Displays", "crossbow", 1, False, ""), 7: ("护甲展示", "Armour Displays", "breastplate", 1, False, ""),
    8: ("兵器展示", "Weapon Displays", "sword", 1, False, ""), 9: ("杂货展示", "Sundries Displays", "potion_red", 1, False, ""),
    10: ("仓库扩建", "Larger Stores", "crate", 5, False, ""), 11: ("整理有方", "Tidy Shelves", "stack", 2, False, ""),
    12: ("齐心协力", "Many Hands", "hammer", 5, True, "%"), 13: ("顺风旗", "Fair Winds", "map", 5, True, "%"),
    14: ("讲故事大会", "Night of Tales", "book", 10, True, "%"), 15: ("丰收祭", "Harvest Feast", "herb", 10, True, "%"),
    16: ("采购许可", "Buying Licence", "money_bag", 2, False, ""), 17: ("出售许可", "Selling Licence", "scales", 2, False, ""),
    18: ("普通材料增产", "More Common Goods", "wood", 3, False, "%"), 19: ("精良材料增产", "More Fine Goods", "cloth", 3, False, "%"),
    20: ("珍贵材料增产", "More Precious Goods", "crystal", 3, False, "%"), 21: ("联盟等级", "Union Level", "crown", 1, False, ""),
}
# The columns of "union_level" and the science that each shows.
BONUSES = {"add_task_num": 1, "common_material": 3, "unreal_material": 4, "precious_material": 5, "hot_shelf": 6, "define_shelf": 7, "cold_shelf": 8,
           "other_shelf": 9, "ware_house_add": 10, "stack_add": 11, "make_add": 12, "adv_add": 13, "exp_add": 14, "material_add": 15, "buy_add": 16,
           "sell_add": 17, "common_material_recover": 18, "unreal_material_recover": 19, "precious_material_recover": 20}
LEVELS = 10


def science_id(line, level):
    return line * 100 + level


def opens_at(line):
    """The union level that opens a line: two new ones each level."""
    order = [number for number in SCIENCE if number != LEVEL_UP]
    return 1 if line == LEVEL_UP else 1 + order.index(line) // 2


TASKS = [  # kind, names, help, what it asks for by difficulty, picture
    (1, "制作{0}", "Make {0}", "让工匠们忙起来。", "Keep your workers busy.", (10, 20, 40), "hammer"),
    (2, "接待顾客", "Serve customers", "微笑是免费的。", "Smiles are free.", (15, 30, 60), "friends"),
    (3, "收集{0}", "Gather {0}", "资源篮里就有。", "Look into your bins.", (100, 250, 500), "basket"),
    (4, "寻找{0}", "Find {0}", "派英雄们去冒险。", "Send your heroes out.", (10, 25, 50), "backpack"),
    (5, "赚取新币", "Earn gold", "卖得越贵越好。", "The dearer the better.", (5000, 40000, 200000), "gold"),
    (6, "投资城市", "Invest in the city", "路灯不会自己亮。", "Street lamps do not light themselves.", (5, 12, 25), "house"),
    (7, "征服{0}", "Conquer {0}", "头目也要交租。", "Bosses pay rent, too.", (3, 6, 10), "swords_hard"),
]


def write():
    rows = []
    for line, (chinese, english, picture, value, is_skill, unit) in SCIENCE.items():
        count = LEVELS if line == LEVEL_UP else 5
        for level in range(1, count + 1):
            about = text(f"{chinese}：+{{0}}{unit}", f"{english}: +{{0}}{unit}")
            rows.append({"id": science_id(line, level), "type_group": 2 if is_skill else 1, "big_type": line, "technology_level": level,
                         "need_level": opens_at(line) + (level - 1 if line != LEVEL_UP else 0), "need_point": smooth(300 * 1.9 ** (level + opens_at(line) // 2 - 1)),
                         "type": 1, "skill_time": 60 + 30 * level if is_skill else 0, "skill_desc": about, "behind_skill_time": 90 + 30 * level if is_skill else 0,
                         "now_level": level, "behind_level": min(count, level + 1), "add_num": value * level, "add2_num": value * level, "name": text(chinese, english),
                         "desc": about, "next_id": science_id(line, level + 1) if level < count else 0, "next_desc": about,
                         "next_union_level_desc": text("联盟达到{0}级可继续研究", "Goes on at union level {0}"), **icon(picture),
                         "item_des": text(chinese), "item_compare_des": about})
    table("union_technology", "UnionTechnologyConfig", rows, {"big_type": "EUnionScienceType", "skill_time": "minutes"})
    table("union_level", "UnionLevelConfig", [
        {"level": level, "type": 1, "item_des": text("联盟等级"), "item_compare_des": text("联盟等级：+{0}"), "need_level": level,
         "need_point": smooth(500 * 2.1 ** (level - 1)), "next_level_point": smooth(500 * 2.1 ** level) if level < LEVELS else 0,
         **{column: science_id(line, 1) for column, line in BONUSES.items() if opens_at(line) == level},
         "name": text("联盟等级"), "desc": text("升级联盟，解锁更多研究", "A higher level opens more science"), **icon("crown")} for level in range(1, LEVELS + 1)],
        {"add_task_num": "science that the level opens"})
    tasks = []
    guests = [id for id in NPCS if id != 501]
    for kind, chinese, english, hint, hint_english, amounts, picture in TASKS:
        for difficulty, amount in enumerate(amounts, 1):
            tasks.append({"id": kind * 10 + difficulty, "name": text(chinese, english), "desc": text(hint, hint_english), "if_special": 0, "difficulty": difficulty,
                          "big_type": kind, "type": kind, "type_desc": text(chinese), "desc_help": text(hint), "parameter_2": amount, "reward_type": UNION_COIN,
                          "reward_number": [20, 50, 110][difficulty - 1], "union_reward_type": UNION_FUNDS if kind % 2 else UNION_FAME,
                          "union_reward_num": [50, 130, 300][difficulty - 1], "level": 2 * difficulty - 1, **icon(picture), "npc_id": guests[kind % len(guests)]})
    table("union_task", "UnoinTaskConfig", tasks,
          {"big_type": "1 make; 2 sell; 3 gather; 4 find; 5 earn; 6 invest; 7 explore", "parameter_2": "how much", "level": "task level of the union"})
    table("union_task_popularity", "UnoinTaskPopularityConfig", [
        {"id": level, "need_point_num": smooth(200 * 1.7 ** (level - 1)), "reward_point_num": 50 * level} for level in range(1, 11)])
    table("union_resource", "UnionResourceConfig", [
        {"item_id": WOOD + place, "item_type": 5, "item_num": 2500, "next_time": 28800, "buy_times": 3, "price": [8, 20, 45][GRADE[WOOD + place] - 1]}
        for place in range(len(MATERIALS))], {"item_num": "ten-thousandths of what a bin holds", "next_time": "seconds", "price": "union coins"})
