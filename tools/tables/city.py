"""The city's buildings, what their levels give and what an investment costs."""
from heroes import AREAS
from items import GRADE, trophy
from people import WORKERS
from shop import BINS
from table import icon, smooth, table, text

RESOURCE, FUNCTIONAL, SCIENCE = 1, 2, 3
LEVELS = 20

# All investments that lead through a level.
CLICKS = [5, 12, 22, 35, 52, 75, 105, 140, 185, 240, 305, 380, 465, 560, 665, 780, 900, 1010, 1120, 1235]
# Each tier of prices ends at this number of the player's own investments.
TIERS = [10, 20, 30, 50, 80, 100, 140, 180, 250, 310, 400, 500, 630, 750, 850, 950, 1040, 1140, 1235]

MAKERS = {1200: ("伐木场", "Lumber Mill", "axe-in-log"), 1300: ("铁矿场", "Iron Mine", "mine-wagon"), 1400: ("制革坊", "Tannery", "animal-hide"),
          1500: ("药草园", "Herb Garden", "herbs-bundle"), 1600: ("织布坊", "Weaving Mill", "rolled-cloth"), 1700: ("煤窑", "Coal Kiln", "coal-wagon"),
          1800: ("采石场", "Quarry", "stone-crafting"), 1900: ("狮鹫塔", "Griffin Tower", "griffin-symbol"), 1950: ("龙骨谷", "Dragon Graveyard", "dinosaur-bones"),
          1980: ("水晶洞", "Crystal Cave", "crystal-growth")}

SCHOOLS = {101: "anvil", 102: "sewing-machine", 103: "hand-saw", 104: "pestle-mortar", 105: "breastplate", 106: "musket",
           107: "bubbling-flask", 108: "cut-diamond", 109: "monkey-wrench"}

buildings, upgrades = [], []


def building(id, kind, chinese, english, about, about_english, use, use_english, source, unlock, grade, effect, value, levels=LEVELS,
             target=lambda level: 0, caption=None):
    shown = icon(f"building_{id}", f"game-icons:{source}", ["wood", "bronze", "blue"][kind - 1])
    kind_of_lock, lock_id, lock_value = unlock
    buildings.append({"id": id, "name": text(chinese, english), "architecture_type": kind, "cost_grade": grade, **shown,
                      "big_icon": shown["icon"], "unlock_type": kind_of_lock, "unlock_id": lock_id, "unlock_val": lock_value,
                      "introduction_dec": text(about, about_english), "functional_dec": text(use, use_english),
                      "shared_dec": text("联盟成员共同投资", "Union members invest together")})
    for level in range(1, levels + 1):
        upgrades.append({"id": id * 100 + level, "architecture_id": id, "name": text(chinese), "architecture_lv": level,
                         "architecture_type": kind, "click_num": CLICKS[level - 1], "effect_type": effect, "effect_id": target(level),
                         "effect_val": float(value(level)), "effect_dec": text(*(caption or (use, use_english)))})


def write():
    for kind, (_, chinese, english, resource, _, level, id) in BINS.items():
        name, name_english, source = MAKERS[id]
        rate = [0, 240, 90, 30][GRADE[resource]]
        building(id, RESOURCE, name, name_english, "城市的财富从这里开始。", "Here the city's wealth begins.", "提高资源产量", "More resources",
                 source, (0, 0, 0) if level == 1 else (2, 0, level), GRADE[resource], 1, lambda level, rate=rate: rate * (1 + 0.2 * (level - 1)))
    building(2000, FUNCTIONAL, "英雄之家", "Heroes' Home", "壁炉、热汤和讲不完的故事。", "A fire, hot soup and endless stories.", "英雄等级上限",
             "Highest level of heroes", "wooden-door", (0, 0, 0), 2, 2, lambda level: min(40, 6 + 2 * (level - 1)))
    building(2100, FUNCTIONAL, "交易市场", "Market", "全世界的商人都在这里讨价还价。", "Traders of the whole world haggle here.", "降低交易税", "Lower taxes",
             "trade", (2, 0, 6), 2, 3, lambda level: 0.005 * level)
    building(2200, FUNCTIONAL, "联盟大厅", "Union Hall", "门口的旗子每天都擦得很亮。", "Its banners are polished every day.", "联盟人数上限", "Members of the union",
             "castle", (2, 0, 8), 3, 6, lambda level: 10 + level)
    building(2300, FUNCTIONAL, "研究所", "Science Lab", "偶尔冒烟，属于正常现象。", "Smoke now and then is quite normal.", "工匠们在这里进修", "Workers study here",
             "microscope", (0, 0, 0), 1, 3, lambda level: 0, levels=1)
    for id, (chinese, english, profession, profession_english, _, _, _, _, study, _, _) in WORKERS.items():
        building(study, SCIENCE, f"{profession}学堂", f"{profession_english}'s School", f"{chinese}每周二在这里讲课。", f"{english} teaches here on Tuesdays.",
                 "工匠等级上限", "Highest level of the worker", SCHOOLS[id], (3, id, 1), 1, 5,
                 lambda level: min(40, 5 + 2 * (level - 1)))
    for id, chinese, english, use, use_english, source in [
            (3400, "贸易学院", "School of Trade", "提高售价", "Better prices", "trade"), (3500, "工程学院", "School of Engineering", "加快制作", "Faster work", "gears"),
            (3600, "魔力学院", "School of Magic", "提高能量上限", "More energy", "magic-swirl")]:
        building(id, SCIENCE, chinese, english, "录取考试：数到一百新币。", "The entrance examination: count to 100 gold.", use, use_english, source,
                 (2, 0, 10 + (id - 3400) // 50), 3, 7, lambda level: 0.01 * level)
    areas = len(AREAS)
    building(3700, SCIENCE, "向导公会", "Guides' Guild", "迷路也要迷得有风格。", "If you get lost, do it with style.", "冒险后恢复更快", "Heroes rest less", "treasure-map",
             (2, 0, 12), 2, 8, lambda level: 0.05 * (1 + (level - 1) // areas), target=lambda level: 1 + (level - 1) % areas,
             caption=("{0}：恢复加快", "{0}: heroes rest less"))
    building(3800, SCIENCE, "采集者公会", "Gatherers' Guild", "口袋越多，朋友越多。", "The more pockets, the more friends.", "带回更多材料", "Heroes bring home more", "basket",
             (2, 0, 14), 2, 9, lambda level: 0.1 * (1 + (level - 1) // areas), target=lambda level: trophy(1 + (level - 1) % areas, 1),
             caption=("{0}：产量提高", "{0}: more of it"))
    table("architecture", "BuildingConfig", buildings,
          {"architecture_type": "1 resource; 2 functional; 3 science", "unlock_type": "0 open; 1 building level; 2 shopkeeper level; 3 worker"})
    table("architecture_update", "BuildingUpgradeConfig", upgrades,
          {"click_num": "investments since level 1", "effect_type": "1 an hour; 2 hero level; 5 worker level; 6 people; others parts of 1"})
    costs = []
    for number, last in enumerate(TIERS, 1):
        gold = [smooth(60 * grade * 1.52 ** (number - 1)) for grade in (1, 2, 4)]
        costs.append({"id": number, "click_interval_min": TIERS[number - 2] if number > 1 else 0, "click_interval_max": last,
                      **{f"grade_{grade}_gold": value for grade, value in zip("ABC", gold)},
                      **{f"grade_{grade}_diamond": max(1, round(0.3 * value ** 0.5)) for grade, value in zip("ABC", gold)}})
    table("architecture_cost", "BuildingCostConfig", costs, {"click_interval_min": "own investments so far"})
