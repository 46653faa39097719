"""What the player is asked to do, how the game leads there, and what it pays."""
from equipment import CLASSES, drawing_id
from heroes import AREAS, PROFESSIONS
from items import (FRAGMENT, GEM, GOLD, KIND_FRAGMENT, KIND_GEM, KIND_GOLD, KIND_TICKET, REPAIR_KIT, REST_ONE, STAR_STONE, TICKET, trophy)
from levels import cost
from people import WORKERS
from store import box_item, kind_of
from table import icon, smooth, table, text

SHOP, CITY = "IndoorScene", "CityScene"

# Single steps of the way to a task: kind of step (K_Operation_Type), view, what to point at there.
OPERATIONS = {
    1: (0, "mainUI", "城市按钮"), 2: (0, "CityUI", "店铺按钮"), 10: (0, "mainUI", "makeBtn"), 11: (11, "EquipMakeUI", ""), 12: (16, "EquipMakeUI", ""),
    20: (6, "", ""), 21: (0, "ShopperUI", "okBtn"), 30: (0, "mainUI", "设计按钮"), 31: (2, "FurnitureSelectionUI", ""), 32: (1, "", ""),
    33: (0, "ShopDesignUI", "btn_upgrade"), 34: (0, "ShopDesignUI", "btn_expand"), 40: (0, "mainUI", "heroBtn"), 41: (10, "RoleRecruitBarPanel", ""),
    42: (12, "RolePanelUIView", ""), 43: (5, "RolePanelUIView", ""), 44: (13, "RolePanelUIView", ""), 45: (3, "RolePanelUIView", ""), 46: (4, "RolePanelUIView", ""),
    50: (14, "ExplorePanelUI", ""), 51: (0, "CityUI", "exploreBtn"), 60: (8, "CityUI", ""), 61: (9, "CityUI", ""), 70: (7, "OpenBoxUI", "openBtn"),
    80: (0, "mainUI", "taskBtn"), 81: (0, "mainUI", "openBagBtn"), 82: (0, "RoleHeroInfoPanel", "equip1"),
}

# How the game leads to each kind of main task: scene, steps.
WAYS = {1: (SHOP, [10, 11, 12]), 2: (SHOP, [20]), 3: (SHOP, [30, 31]), 4: (SHOP, [30, 32, 33]), 5: (SHOP, [40, 42]), 6: (SHOP, [40, 45, 41]), 7: (CITY, [51, 50]),
        8: (CITY, [60]), 9: (SHOP, [30, 34]), 10: (SHOP, [70]), 11: (CITY, [51, 50]), 12: (SHOP, [40, 43, 82]), 13: (SHOP, [10, 11]), 14: (SHOP, [40, 43]),
        15: (SHOP, [20]), 16: (SHOP, [32])}

# Kind, of which, how many, player level, texts, reward besides gold.
SWORD, VEST, POTION, SHIRT, HAT, BOOTS = (drawing_id(kind, 1) for kind in (1, 9, 18, 11, 13, 17))
MACHETE, HOODIE, BOW, DAGGER = drawing_id(1, 2), drawing_id(11, 2), drawing_id(3, 1), drawing_id(20, 1)
MAIN = [
    (1, SWORD, 3, 1, "制作3把铁剑", "Make 3 Iron Swords", None), (2, 0, 3, 1, "售出3件装备", "Sell 3 pieces", None),
    (1, VEST, 2, 1, "制作2件皮背心", "Make 2 Leather Vests", (GEM, 10)), (3, 14001, 1, 1, "摆放1盆绿叶盆栽", "Place a plant of Potted Leaves", None),
    (15, 0, 2, 1, "店主达到2级", "Reach level 2", (FRAGMENT, 10)), (5, 104, 1, 2, "招募药剂师玛莎", "Recruit Martha the herbalist", None),
    (1, POTION, 5, 2, "制作5瓶治疗药水", "Make 5 Healing Potions", (GEM, 10)), (3, 16031, 1, 2, "购买1张杂货桌", "Buy a Sundries Table", None),
    (9, 0, 2, 2, "扩建店铺", "Extend the shop", (GEM, 20)), (6, 0, 1, 2, "招募1名英雄", "Recruit a hero", None), (12, 0, 2, 2, "为英雄穿戴2件装备", "Equip a hero with 2 pieces", (REST_ONE, 2)),
    (7, trophy(1, 1), 1, 2, "探索低语森林", "Explore the Whispering Woods", (FRAGMENT, 10)), (13, MACHETE, 1, 3, "学会制作砍刀", "Learn to make Machetes", None),
    (1, MACHETE, 5, 3, "制作5把砍刀", "Make 5 Machetes", (GEM, 10)), (5, 103, 1, 3, "招募木匠奥托", "Recruit Otto the woodworker", None), (1, BOW, 5, 3, "制作5张猎弓", "Make 5 Hunting Bows", None),
    (4, 15001, 2, 3, "柜台升到2级", "Counter at level 2", (GEM, 10)), (2, 0, 20, 3, "售出20件装备", "Sell 20 pieces", None), (8, 1200, 3, 4, "投资伐木场3次", "Invest in the Lumber Mill 3 times", None),
    (15, 0, 5, 4, "店主达到5级", "Reach level 5", (GEM, 30)), (5, 105, 1, 4, "招募甲匠布鲁诺", "Recruit Bruno the armourer", None), (1, HOODIE, 6, 5, "制作6件兜帽衫", "Make 6 Hoodies", (FRAGMENT, 15)),
    (11, 1, 4, 5, "低语森林探索度达到4级", "Whispering Woods at level 4", (TICKET, 2)), (10, 0, 1, 5, "打开一个宝箱", "Open a treasure chest", None), (3, 18005, 1, 5, "购买1个布料柜", "Buy a Cloth Bin", None),
    (14, 0, 5, 5, "1名英雄达到5级", "A hero at level 5", (REST_ONE, 3)), (4, 16001, 3, 6, "兵器架升到3级", "Weapon Rack at level 3", None), (5, 106, 1, 6, "招募铳匠伊内丝", "Recruit Ines the gunsmith", (GEM, 20)),
    (3, 16011, 1, 6, "购买1个火器柜", "Buy a Gun Case", None), (2, 0, 60, 7, "售出60件装备", "Sell 60 pieces", (FRAGMENT, 20)), (6, 0, 3, 7, "拥有3名英雄", "Have 3 heroes", None),
    (9, 0, 4, 7, "店铺扩建到4级", "Shop of size 4", (GEM, 20)), (7, trophy(2, 1), 3, 8, "探索废弃矿坑3次", "Explore the Old Mine 3 times", (TICKET, 3)), (5, 107, 1, 8, "招募炼金师菲利普", "Recruit Philip the alchemist", None),
    (15, 0, 10, 9, "店主达到10级", "Reach level 10", (GEM, 50)), (8, 2000, 10, 10, "投资英雄之家10次", "Invest in the Heroes' Home 10 times", None), (1, 0, 60, 10, "制作60件装备", "Make 60 pieces", (FRAGMENT, 30)),
    (5, 108, 1, 11, "招募珠宝匠艾米", "Recruit Amy the jeweller", None), (11, 2, 8, 11, "废弃矿坑探索度达到8级", "Old Mine at level 8", (STAR_STONE, 2)), (4, 15001, 5, 12, "柜台升到5级", "Counter at level 5", None),
    (14, 0, 12, 12, "1名英雄达到12级", "A hero at level 12", (REST_ONE, 4)), (7, trophy(3, 2), 5, 13, "探索雾沼5次", "Explore the Misty Bog 5 times", (box_item(2), 1)), (2, 0, 200, 14, "售出200件装备", "Sell 200 pieces", (GEM, 40)),
    (9, 0, 6, 14, "店铺扩建到6级", "Shop of size 6", None), (15, 0, 15, 14, "店主达到15级", "Reach level 15", (GEM, 60)), (13, drawing_id(2, 2), 1, 15, "学会制作战锤", "Learn to make Warhammers", (FRAGMENT, 40)),
    (10, 0, 10, 16, "打开10个宝箱", "Open 10 treasure chests", None), (7, trophy(4, 1), 6, 17, "探索白牙山口6次", "Explore Whitefang Pass 6 times", (STAR_STONE, 3)), (4, 17001, 7, 18, "储物箱升到7级", "Trunk at level 7", None),
    (14, 0, 18, 19, "1名英雄达到18级", "A hero at level 18", (GEM, 50)), (15, 0, 20, 19, "店主达到20级", "Reach level 20", (GEM, 80)), (1, 0, 400, 21, "制作400件装备", "Make 400 pieces", (FRAGMENT, 60)),
    (7, trophy(5, 1), 8, 21, "探索沉眠王陵8次", "Explore the Sleeping Kings 8 times", (box_item(3), 1)), (9, 0, 8, 23, "店铺扩建到8级", "Shop of size 8", None), (15, 0, 25, 24, "店主达到25级", "Reach level 25", (GEM, 100)),
    (7, trophy(6, 1), 10, 26, "探索余烬火山10次", "Explore Mount Ember 10 times", (STAR_STONE, 5)), (2, 0, 1500, 27, "售出1500件装备", "Sell 1500 pieces", None), (15, 0, 30, 29, "店主达到30级", "Reach level 30", (GEM, 150)),
    (7, trophy(8, 1), 1, 32, "踏上龙脊天塔", "Set foot on the Dragonspine", (box_item(5), 1)), (15, 0, 40, 35, "店主达到40级", "Reach level 40", (GEM, 300)),
]
PICTURES = {1: "hammer", 2: "gold", 3: "armchair", 4: "expand", 5: "tools", 6: "crown", 7: "map", 8: "house", 9: "shop", 10: "chest", 11: "map", 12: "sword", 13: "blueprint",
            14: "trophy", 15: "star", 16: "shelf"}


def reward(prefix, number, id, amount):
    return {f"{prefix}_{number}_type": kind_of(id), f"{prefix}_{number}_id": id, f"{prefix}_{number}_num": amount}


def write_main():
    rows = []
    sorry = text("现在还做不到，先升级店铺吧。", "Not yet. Let the shop grow first.")
    for number, (kind, target, amount, level, chinese, english, extra) in enumerate(MAIN, 1):
        scene, steps = WAYS[kind]
        row = {"id": 100 + number, "pre_id": 100 + number - 1 if number > 1 else 0, "task_type": kind, **icon(PICTURES[kind]), "des": text(chinese, english),
               "des_2": text(chinese), "condition_id": target, "parameter_num": amount, **reward("award", 1, GOLD, cost(level, 0.25)), "task_scenes": scene, "dialog": sorry}
        row |= {f"task_guide_{place}": step for place, step in enumerate(steps, 1)}
        rows.append(row | (reward("award", 2, *extra) if extra else {}))
    table("task_main", "TaskMainConfigData", rows, {"task_type": "MainTaskType", "condition_id": "of which; 0 any", "task_guide_1": "operations_database"})
    table("operations_database", "OperationConfigData", [
        {"id": id, "group_type": 1, "type": kind, "main_interface": view, "btn": target} for id, (kind, view, target) in OPERATIONS.items()],
        {"type": "K_Operation_Type", "main_interface": "view", "btn": "a path of names joined by -"})


DAILY = [  # names with target and number, amounts by stage, points of liveness
    (1, "制作{1}件{0}", "Make {1}: {0}", (3, 5, 8), "hammer"), (2, "售出{1}件{0}", "Sell {1}: {0}", (2, 4, 6), "gold"), (3, "制作{1}件装备", "Make {1} pieces", (10, 20, 30), "hammer"),
    (4, "售出{1}件装备", "Sell {1} pieces", (10, 20, 30), "gold"), (5, "与顾客闲聊成功{1}次", "Chat well {1} times", (3, 6, 10), "chat"), (6, "赚取{1}新币", "Earn {1} gold", (1000, 20000, 200000), "money_bag"),
    (7, "制作{1}件{0}类装备", "Make {1} of class: {0}", (4, 8, 12), "anvil"), (8, "带回{1}个{0}", "Bring home {1}: {0}", (8, 15, 25), "backpack"), (9, "完成{1}次冒险", "Finish {1} expeditions", (2, 4, 6), "map"),
    (10, "投资城市{1}次", "Invest {1} times", (2, 4, 6), "house"), (11, "加价出售{1}次", "Sell {1} with a surcharge", (2, 5, 8), "energy"), (12, "打折出售{1}次", "Sell {1} with a discount", (2, 4, 6), "heart"),
    (13, "打开{1}个宝箱", "Open {1} chests", (1, 2, 3), "chest"), (14, "转动转盘{1}次", "Turn the wheel {1} times", (1, 2, 3), "ticket"), (15, "拾取{1}件街边掉落物", "Pick up {1} finds in the street", (3, 5, 8), "search"),
]


def write_daily():
    rows = []
    for kind, chinese, english, amounts, picture in DAILY:
        for stage, amount in enumerate(amounts, 1):
            rows.append({"id": kind * 10 + stage, "name": text(chinese, english), **icon(picture), "type": kind, "parameter_1": [1, 8, 18][stage - 1], "parameter_2": amount,
                         "reward": FRAGMENT if kind % 3 == 0 else GOLD, "reward_number": 4 * stage if kind % 3 == 0 else cost([1, 8, 18][stage - 1], 0.15), "task_scenes": SHOP})
    table("task_item", "TaskItemConfig", rows, {"type": "DailyTaskType", "parameter_1": "from this player level on", "parameter_2": "how much"})
    table("active_task", "ActiveTaskConfig", [
        {"id": place, "need_point": points, **{f"{key}_point": value for key, value in icon(picture).items()}, "vip_on": int(place == 5), "reward1_type": kind_of(first),
         "reward1_id": first, "reward1_num": amount, "reward2_type": kind_of(second), "reward2_id": second, "reward2_num": more}
        for place, (points, picture, first, amount, second, more) in enumerate([
            (20, "gift", FRAGMENT, 5, REST_ONE, 1), (45, "gift", TICKET, 1, FRAGMENT, 8), (70, "chest", GEM, 15, REPAIR_KIT, 1), (100, "chest_open", box_item(1), 1, GEM, 25),
            (100, "crown", STAR_STONE, 1, GEM, 40)], 1)], {"need_point": "of a day"})


WEEK = [  # title, slogan, reward, tasks: kind, parameters, text
    ("新店开张", "Grand Opening", "万事开头不难！", "The beginning is easy!", (GEM, 50), [
        (3, [10], "制作{0}件装备", "Make {0} pieces"), (21, [10], "售出{0}件装备", "Sell {0} pieces"), (1, [1000], "赚取{0}新币", "Earn {0} gold"), (23, [3], "店主达到{0}级", "Reach level {0}")]),
    ("能工巧匠", "Skilled Hands", "好工匠，好生意。", "Good workers, good business.", (FRAGMENT, 60), [
        (2, [1, 15], "制作{1}件{0}", "Make {1}: {0}"), (4, [MACHETE], "学会制作{0}", "Learn to make: {0}"), (8, [15001, 3], "{0}升到{1}级", "{0} at level {1}"), (22, [10], "拾取{0}件街边掉落物", "Pick up {0} finds in the street")]),
    ("英雄集结", "Call of Heroes", "冒险需要伙伴。", "Adventures need friends.", (REST_ONE, 10), [
        (14, [2], "招募{0}名英雄", "Recruit {0} heroes"), (26, [5], "完成{0}次冒险", "Finish {0} expeditions"), (18, [1, 5], "探索{0}{1}次", "{0}: {1} expeditions"), (17, [1, 6], "{0}名英雄达到{1}级", "{0} heroes at level {1}")]),
    ("焕然一新", "A New Look", "让整条街都羡慕。", "Let the whole street envy you.", (box_item(2), 2), [
        (7, [14001, 3], "拥有{1}个{0}", "Own {1}: {0}"), (9, [3], "店铺扩建到{0}级", "Shop of size {0}"), (7, [12001, 1], "拥有{1}个{0}", "Own {1}: {0}"), (27, [15], "打折出售{0}次", "Sell {0} with a discount")]),
    ("城市之友", "Friend of the City", "一起点亮山城。", "Light up the crag together.", (TICKET, 10), [
        (13, [1200, 3], "{0}升到{1}级", "{0} at level {1}"), (11, [5], "投资研究{0}次", "Invest in science {0} times"), (10, [1], "加入一个联盟", "Join a union"), (12, [25], "与顾客闲聊成功{0}次", "Chat well {0} times")]),
    ("精益求精", "Ever Finer", "普通？那是昨天的事。", "Common? That was yesterday.", (STAR_STONE, 5), [
        (5, [5, 3], "制作{0}件品质{1}以上的装备", "Make {0} pieces of quality {1} or better"), (6, [SWORD], "精通{0}", "Master: {0}"), (25, [30], "加价出售{0}次", "Sell {0} with a surcharge"), (20, [4], "拥有{0}个制作栏位", "Have {0} making slots")]),
    ("传奇店主", "Legendary Shopkeeper", "七天，一段传奇。", "Seven days, one legend.", (GEM, 300), [
        (23, [10], "店主达到{0}级", "Reach level {0}"), (19, [1], "击败一名区域头目", "Defeat the boss of an area"), (24, [5], "在市场上架{0}次", "Offer {0} times on the market"), (1, [200000], "赚取{0}新币", "Earn {0} gold")]),
]
WAYS_OF_WEEK = {1: (SHOP, [20]), 2: (SHOP, [10, 11]), 3: (SHOP, [10]), 4: (SHOP, [10, 11]), 5: (SHOP, [10]), 6: (SHOP, [10, 11]), 7: (SHOP, [30, 31]), 8: (SHOP, [30, 32, 33]), 9: (SHOP, [30, 34]),
                11: (CITY, [61]), 13: (CITY, [60]), 14: (SHOP, [40, 45, 41]), 17: (SHOP, [40, 43]), 18: (CITY, [51]), 19: (CITY, [51]), 20: (SHOP, [10]), 21: (SHOP, [20]), 26: (CITY, [51])}


def write_week():
    tasks, days = [], []
    for day, (title, title_english, slogan, slogan_english, (prize, amount), goals) in enumerate(WEEK, 1):
        days.append({"id": day, "day": day, "title": text(title, title_english), "slogan": text(slogan, slogan_english), "pic": "gift", "type": kind_of(prize),
                     "reward": prize, "reward_number": amount})
        for number, (kind, parameters, chinese, english) in enumerate(goals, 1):
            row = {"id": day * 100 + number, "day": day, "type": kind, "type_des": text(chinese, english), "type_atlas": "icons",
                   "type_icon": icon({1: "gold", 2: "hammer", 3: "hammer", 4: "blueprint", 10: "friends", 13: "house", 14: "crown", 18: "map", 19: "skull", 26: "map"}.get(kind, "star"))["icon"]}
            row |= {f"parameter_{place}": [value] for place, value in enumerate(parameters, 1)}
            for place, (id, count) in enumerate([(GOLD, cost(2 + day, 0.3)), (FRAGMENT, 4 * day), (GEM, 10 * day)], 1):
                row |= {f"type_reward{place}": kind_of(id), f"reward{place}": id, f"reward{place}_number": count}
            tasks.append(row)
    table("seven_day_task", "SevenDayTaskConfigData", tasks, {"type": "SevenDayTaskType", "reward3": "with the pass"})
    table("seven_day_award", "SevenDayAwardConfigData", days)
    table("seven_task_list", "SevenDayTaskListConfigData", [
        {"id": kind, "task_scenes": WAYS_OF_WEEK.get(kind, (SHOP, []))[0], **{f"task_guide_{place}": step for place, step in enumerate(WAYS_OF_WEEK.get(kind, (SHOP, []))[1], 1)},
         "dialog": text("现在还做不到，先升级店铺吧。")} for kind in range(1, 31)], {"id": "SevenDayTaskType"})


ACHIEVEMENTS = {  # group: names, condition, picture, amounts
    1: ("步步高升", "Rising Star", "店主达到{0}级", "Reach level {0}", "star", (3, 6, 10, 15, 20, 25, 30, 40)), 2: ("生意兴隆", "Roaring Trade", "售出{0}件装备", "Sell {0} pieces", "gold", (10, 100, 500, 2000, 10000)),
    3: ("叮叮当当", "Clink and Clang", "制作{0}件装备", "Make {0} pieces", "hammer", (10, 100, 500, 2000, 10000)), 4: ("路在脚下", "On the Road", "完成{0}次冒险", "Finish {0} expeditions", "map", (5, 30, 150, 600)),
    5: ("邻里互助", "Good Neighbour", "帮助联盟成员{0}次", "Help union members {0} times", "helping_hands", (5, 50, 300)), 6: ("一掷千金", "One Big Deal", "单笔交易赚取{0}新币", "Earn {0} gold in one deal", "money_bag", (500, 5000, 50000, 500000)),
    7: ("慧眼识人", "Keen Eye", "招募一名SSR英雄", "Recruit an SSR hero", "crown", (1,)), 8: ("天天好运", "Lucky Days", "转动转盘{0}次", "Turn the wheel {0} times", "ticket", (10, 50, 200)),
    9: ("名师高徒", "Great Teacher", "一名英雄达到{0}级", "A hero at level {0}", "trophy", (10, 20, 30, 40)), 10: ("脱胎换骨", "New Calling", "{0}名英雄转职", "Heroes in a new profession: {0}", "book", (1, 5, 12)),
    12: None, 16: ("满载而归", "Heavy Bags", "带回{0}件材料", "Bring home {0} things", "backpack", (50, 500, 3000)), 17: ("头目克星", "Bane of Bosses", "击败{0}名头目", "Bosses defeated: {0}", "skull", (1, 20, 100)),
    18: ("群星璀璨", "Full of Stars", "图纸升星{0}次", "Stars on blueprints: {0}", "star", (1, 15, 60)), 19: ("登峰造极", "Mastery", "精通{0}张图纸", "Blueprints mastered: {0}", "blueprint", (1, 10, 30, 72)),
    20: ("越做越大", "Bigger and Bigger", "店铺扩建到{0}级", "Shop of size {0}", "shop", (3, 6, 10)), 24: ("开箱时刻", "What Is Inside?", "打开{0}个宝箱", "Chests opened: {0}", "chest", (1, 20, 100)),
    26: ("腰缠万贯", "Made of Gold", "累计赚取{0}新币", "Earn {0} gold in all", "gold", (10000, 500000, 20000000, 3000000000)), 29: ("城市建设者", "Builder", "投资城市{0}次", "Invest {0} times", "house", (10, 100, 600)),
}


def write_achievements():
    rows = []
    for group, found in ACHIEVEMENTS.items():
        if not found:
            continue
        chinese, english, condition, condition_english, picture, amounts = found
        for index, amount in enumerate(amounts, 1):
            number = f"{amount:d}"
            rows.append({"id": group * 100 + index, "type": 1, "group": group, "index": index, "next_id": group * 100 + index + 1 if index < len(amounts) else 0,
                         "name": text(chinese, english), "desc": text("{0}"), "condition_des": text(condition.replace("{0}", number), condition_english.replace("{0}", number)),
                         "condition_type": group, "condition_num": amount, "item_type": KIND_GEM, "reward_type": GEM, "reward_num": 5 + 10 * index, "reward_points": 5 * index, **icon(picture), "frame": "star"})
    for index, (id, (chinese, *_)) in enumerate(WORKERS.items(), 1):
        rows.append({"id": 1100 + index, "type": 1, "group": 11, "index": index, "next_id": 1100 + index + 1 if index < len(WORKERS) else 0, "name": text("招贤纳士", "New Faces"), "desc": text("招募{0}"),
                     "condition_des": text(chinese), "condition_type": id, "condition_num": 1, "item_type": KIND_GEM, "reward_type": GEM, "reward_num": 10, "reward_points": 5, **icon("tools"), "frame": "star"})
    table("achievement", "AcheivementConfigData", rows, {"group": "EAchievementType", "reward_type": "item"})
    total = sum(row["reward_points"] for row in rows)
    prizes = [(GEM, 50), (box_item(1), 2), (FRAGMENT, 60), (TICKET, 10), (box_item(2), 2), (STAR_STONE, 5), (GEM, 150), (box_item(3), 2), (FRAGMENT, 150), (box_item(4), 2), (STAR_STONE, 15), (GEM, 500)]
    table("achievement_road", "AcheivementRoadConfigData", [
        {"id": index, "need_point": round(total * (0.04 + 0.8 * ((index - 1) / (len(prizes) - 1)) ** 1.3)), "index": index, "item1_type": kind_of(id), "reward1_type": id, "reward1_num": amount,
         "item2_type": KIND_GOLD, "reward2_type": GOLD, "reward2_num": cost(2 + 2 * index, 0.5), "next_id": index + 1 if index < len(prizes) else 0,
         "name": text(f"大亨之路·{index}", f"Tycoon's Road {index}"), "altas": "icons", "frame": icon("trophy")["icon"], "level_color": 1 + index // 3} for index, (id, amount) in enumerate(prizes, 1)],
        {"reward1_type": "item"})


def write():
    write_main()
    write_daily()
    write_week()
    write_achievements()
