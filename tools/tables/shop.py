"""The shop: its sizes, slots and levels, furniture with upgrades, cameras and the street before the door."""
from items import (BONE, CLOTH, COAL, CRYSTAL, FEATHER, HERBS, IRON, KIND_FURNITURE, LEATHER, STONE, WOOD, item)
from equipment import all_drawings
from levels import LAST, TIERS, cost, experience_for, gems, wait
from table import icon, smooth, table, text

# Groups of furniture (kTileGroupType).
WALL, FLOOR, CARPET, WALL_DECORATION, DECORATION, COUNTER, SHELF, TRUNK, BIN, OUTDOOR, PET_HOUSE = range(1, 12)

# Levels at which something new can be bought, and the first of its kind is free: slots for making, heroes, expeditions.
MAKING_SLOTS = [(3, 2), (4, 5), (5, 9), (6, 14), (7, 20), (8, 27), (9, 35)]
HERO_SLOTS = [(2, 5), (3, 7), (4, 9), (5, 12), (6, 15), (7, 18), (8, 21), (9, 25), (10, 29), (11, 33), (12, 38)]
EXPLORE_SLOTS = [(2, 8), (3, 14), (4, 22), (5, 32)]
BOOTHS = [(3, 8), (4, 12), (5, 16), (6, 21), (7, 27), (8, 34)]

# Size level: the cells from (0, y) to (x, y), both inside. The door stands at (0, 20).
SIZES = [(7, 16, 25, 1), (9, 16, 25, 2), (9, 14, 25, 4), (11, 14, 25, 7), (11, 12, 27, 10), (13, 12, 27, 14),
         (13, 10, 29, 18), (15, 8, 29, 23), (17, 6, 31, 29), (17, 4, 33, 36)]

furniture = []
costs = []


def piece(id, group, kind, chinese, english, about, about_english, picture, size=(1, 1), level=1, gold=None, gem=0,
          limit=-1, buffs=(), shown=True, energy=0, icons=(), shown_as=None):
    """Pictures are those of data/art/shop."""
    price = {"cost_type": 2, "cost_num": gem} if gem else \
        {"cost_type": 1, "cost_num": cost(level, 0.4) if gold is None else gold}
    row = {"id": id, "name": text(chinese, english), **icon(shown_as or picture, atlas="shop"),
           "icon_big": shown_as or picture, "prefabnew": f"shop/{picture}", "prefab": f"shop/{picture}",
           "sprites": f"shop/{picture}", "des": text(about, about_english), "type_1": group, "type_2": kind,
           "placement_num": limit, "show_lv": max(1, level - 3), "unlock_lv": level, "is_show": int(shown), **price,
           "cost_times": 1, "length": size[0], "width": size[0], "height": size[1],
           "luxury": 0 if group == BIN else 5 * level * size[0] * size[1], "energy": energy, "buff_ids": list(buffs),
           "iconitem_id": list(icons)}
    furniture.append(row)
    return row


BUFFS = []


def buff(kind, about, about_english, value, classes=0):
    """A bonus of a decoration: kinds with a class of equipment have it first."""
    title, title_english, picture = {
        1: ("售价提升", "Better prices", "fluent-emoji-flat:label"), 2: ("全部售价提升", "Better prices for all", "fluent-emoji-flat:money-bag"),
        3: ("制作加速", "Faster work", "fluent-emoji-flat:hammer"), 4: ("全部制作加速", "Faster work on all", "fluent-emoji-flat:hammer-and-wrench"),
        10: ("装备更耐用", "Lasting equipment", "fluent-emoji-flat:shield")}[kind]
    shown = icon(f"buff_{kind}", picture)
    id = kind * 100 + sum(row["type"] == kind for row in BUFFS) + 1
    BUFFS.append({"id": id, "type": kind, "type_title": text(title, title_english), "buff_txt": text(about, about_english),
                  "parameter_1": classes if kind in (1, 3) else value, "parameter_2": value if kind in (1, 3) else 0,
                  "type_atlas": shown["atlas"], "type_icon": shown["icon"]})
    return id


def add_buffs():
    """Ids by a short name, for the decorations below."""
    found = {}
    for name, (kind, chinese, english) in {
            "blades": (1, "利刃", "Blades"), "bows": (3, "弓弩", "Bows"), "armour": (10, "重甲", "Heavy armour"),
            "clothes": (11, "外衣", "Clothes"), "potions": (18, "药剂", "Potions"), "jewels": (22, "首饰", "Jewellery")}.items():
        found["sell " + name] = buff(1, f"{chinese}售价提高{{0}}%", f"{english}: prices up by {{0}}%", 10, kind)
        found["make " + name] = buff(3, f"{chinese}制作速度提高{{0}}%", f"{english}: made {{0}}% faster", 10, kind)
    for value in (1, 2, 3, 5):
        found[f"sell {value}"] = buff(2, "所有装备售价提高{0}%", "All equipment: prices up by {0}%", value)
        found[f"make {value}"] = buff(4, "所有装备制作速度提高{0}%", "All equipment: made {0}% faster", value)
    for value in (3, 6):
        found[f"last {value}"] = buff(10, "装备损坏几率降低{0}%", "Equipment breaks {0}% less often", value)
    return found


FLOORS = [
    ("松木地板", "Pine Floor", "走起来会轻轻唱歌。", "It sings a little when you walk.", "floor_wood", 1, 0),
    ("石板地", "Flagstones", "掉下去的东西不会弹起来。", "What falls on it stays down.", "floor_stone", 3, 0),
    ("棋盘砖", "Chequered Tiles", "骑士们总是拐着弯走。", "Knights insist on walking in corners.", "floor_tiles", 7, 0),
    ("深色橡木地板", "Dark Oak Floor", "低调，但知道自己值多少钱。", "Modest, and aware of its price.", "floor_dark_wood", 12, 0),
    ("海蓝瓷砖", "Sea-Blue Tiles", "请勿下水。", "No swimming, please.", "floor_blue_tiles", 18, 150)]
WALLS = [
    ("白灰墙", "Plaster Wall", "干净得让人想写点什么。", "So clean that you want to write on it.", "wall_plaster", 1, 0),
    ("红砖墙", "Brick Wall", "一块砖，一个故事。", "Every brick has a story.", "wall_bricks", 3, 0),
    ("条纹墙纸", "Striped Wallpaper", "让店铺看起来高了三寸。", "Makes the shop look taller.", "wall_stripes", 7, 0),
    ("木镶板", "Wood Panels", "后面没有密门，我们找过了。", "No secret door behind it. We looked.", "wall_panels", 12, 0),
    ("星空墙纸", "Starry Wallpaper", "打烊以后，星星还亮着。", "Its stars shine after closing time.", "wall_stars", 18, 150)]

# id, group, names, description with translation, picture, size, level, gems (0: gold), how many, bonuses
DECORATIONS = [
    (12001, CARPET, "红色编织毯", "Red Rug", "踩上去的每一步都很值钱。", "Every step on it feels expensive.", "carpet_red", (3, 2), 2, 0, 3, ()),
    (12002, CARPET, "蓝色圆毯", "Round Blue Rug", "没有起点，也没有终点，容易绕圈。", "No beginning and no end. People walk in circles.", "carpet_round_blue", (2, 2), 5, 0, 3, ()),
    (12003, CARPET, "绿色编织毯", "Green Rug", "像草地，但不用修剪。", "Like a meadow that needs no mowing.", "carpet_green", (3, 2), 9, 0, 3, ()),
    (12004, CARPET, "紫色圆毯", "Round Purple Rug", "占卜师说它会带来财运。", "Fortune-tellers swear by it.", "carpet_round_purple", (2, 2), 14, 0, 3, ()),
    (12005, CARPET, "皇家地毯", "Royal Carpet", "为国王准备，其实谁都可以踩。", "Made for kings. Anybody may step on it.", "carpet_purple", (3, 2), 19, 120, 2, ()),
    (13001, WALL_DECORATION, "山景画", "Mountain Painting", "画的就是窗外，但天气更好。", "The view from the window, in better weather.", "wall_picture", (1, 1), 2, 0, 4, ()),
    (13002, WALL_DECORATION, "摆钟", "Pendulum Clock", "准时得让人讨厌。", "Annoyingly exact.", "wall_clock", (1, 1), 4, 0, 2, ()),
    (13003, WALL_DECORATION, "小窗", "Little Window", "外面的人也能看见好东西。", "So that the street sees your best pieces.", "wall_window", (1, 1), 7, 0, 4, ()),
    (13004, WALL_DECORATION, "红色盾徽", "Red Coat of Arms", "谁家的纹章？现在是您的。", "Whose arms? Yours now.", "wall_shield_red", (1, 1), 10, 0, 2, ()),
    (13005, WALL_DECORATION, "节日花环", "Festive Garland", "每天都可以过节。", "Every day can be a holiday.", "wall_garland", (1, 1), 13, 0, 4, ()),
    (13006, WALL_DECORATION, "蓝色盾徽", "Blue Coat of Arms", "骑士们进门都会点点头。", "Knights nod to it when they come in.", "wall_shield_blue", (1, 1), 17, 90, 2, ()),
    (14001, DECORATION, "绿叶盆栽", "Potted Leaves", "记得浇水，别浇汤。", "Water it. Not with soup.", "plant_leaves", (1, 1), 1, 0, 6, ("make 1",)),
    (14002, DECORATION, "木桶", "Barrel", "里面是什么？主要是空气。", "What is inside? Mostly air.", "barrel", (1, 1), 2, 0, 4, ("sell 1",)),
    (14003, DECORATION, "开花的小树", "Flowering Tree", "蜜蜂也是顾客。", "Bees are customers, too.", "plant_flowers", (1, 1), 5, 0, 4, ("make potions",)),
    (14004, DECORATION, "长椅", "Bench", "等朋友，或者等打折。", "To wait for friends, or for a discount.", "bench", (2, 1), 6, 0, 3, ("sell clothes",)),
    (14005, DECORATION, "书柜", "Bookcase", "五金说明书全集。", "The collected manuals of hardware.", "bookcase", (2, 1), 8, 0, 3, ("make 2",)),
    (14006, DECORATION, "骑士铠甲", "Suit of Armour", "晚上会换一个姿势。", "At night it changes its pose.", "armour_stand", (1, 1), 11, 0, 2, ("sell armour", "sell blades")),
    (14007, DECORATION, "壁炉", "Fireplace", "冬天里最受欢迎的员工。", "In winter the most popular member of staff.", "fireplace", (2, 1), 15, 0, 1, ("make 3", "make blades")),
    (14008, DECORATION, "店内街灯", "Indoor Lamp", "亮得像发了工资。", "As bright as payday.", "lamp", (1, 1), 10, 180, 2, ("sell 3", "sell jewels")),
    (21001, OUTDOOR, "街灯", "Street Lamp", "给晚归的英雄留一盏。", "For heroes who come home late.", "lamp", (1, 1), 3, 0, 4, ("sell 1",)),
    (21002, OUTDOOR, "灌木丛", "Bush", "别往里面看，刺猬在睡觉。", "Do not look inside. The hedgehog sleeps.", "bush", (1, 1), 4, 0, 4, ("make 1",)),
    (21003, OUTDOOR, "花坛", "Flower Bed", "每一朵都有名字。", "Every flower has a name.", "flower_bed", (1, 2), 9, 0, 3, ("sell 2",)),
    (21004, OUTDOOR, "苹果树", "Apple Tree", "招牌产品：苹果和树荫。", "Our specials: apples and shade.", "tree", (1, 1), 14, 0, 2, ("last 3",)),
    (21005, OUTDOOR, "树下长椅", "Garden Bench", "坐下来，看看谁会走进店里。", "Sit down and see who comes in.", "bench", (1, 2), 18, 140, 2, ("last 6",)),
    (22001, PET_HOUSE, "红顶小屋", "Red-Roofed Pet House", "主人的名字写在门上，是宠物的。", "The owner's name is on the door. It is the pet's.", "pet_house_red", (2, 2), 8, 0, 1, ()),
    (22002, PET_HOUSE, "蓝顶小屋", "Blue-Roofed Pet House", "欢迎光临的专家住在这里。", "Here lives an expert in welcomes.", "pet_house_blue", (2, 2), 12, 0, 1, ()),
    (22003, PET_HOUSE, "紫顶小屋", "Purple-Roofed Pet House", "烟雾报警器已拆除。", "The smoke alarm had to go.", "pet_house_purple", (2, 2), 18, 450, 1, ()),
]


def add_decorations():
    buffs = add_buffs()
    for group, rows, first in (FLOOR, FLOORS, 10001), (WALL, WALLS, 11001):
        for place, (chinese, english, about, about_english, picture, level, gem) in enumerate(rows):
            piece(first + place, group, place + 1, chinese, english, about, about_english, picture,
                  (2, 2) if group == FLOOR else (2, 1), level, gem=gem, gold=0 if place == 0 else None,
                  shown_as=picture if group == FLOOR else picture + "_1")
    for id, group, chinese, english, about, about_english, picture, size, level, gem, limit, bonus in DECORATIONS:
        piece(id, group, id % 100, chinese, english, about, about_english, picture, size, level, gem=gem, limit=limit,
              buffs=[buffs[name] for name in bonus])


# Shelves by kind: names, description, picture, the equipment that they take, the shopkeeper level that opens them.
SHELVES = {
    0: ("兵器架", "Weapon Rack", "利刃朝里，笑脸朝外。", "Edges in, smiles out.", "shelf_rack", [1, 2, 3, 20], 1),
    1: ("火器柜", "Gun Case", "展示品均未装弹，大概。", "Nothing on display is loaded. Probably.", "shelf_case", [4, 5, 6, 7, 8], 6),
    2: ("护甲架", "Armour Shelf", "站得比谁都直。", "It stands straighter than anybody.", "shelf_boards", [9, 10, 11, 12, 13, 14, 15, 16, 17, 23], 1),
    3: ("杂货桌", "Sundries Table", "找不到的东西都在这。", "Whatever you cannot find is here.", "shelf_table", [18, 19, 21, 22], 2),
}

# Bins by kind: furniture, names, what they gather, its picture, the shopkeeper level and the city building that open them.
BINS = {
    1: (18001, "木材架", "Wood Bin", WOOD, "wood", 1, 1200), 2: (18002, "铁矿筐", "Ore Bin", IRON, "iron_ore", 1, 1300),
    3: (18003, "皮革架", "Leather Bin", LEATHER, "leather", 1, 1400), 4: (18004, "草药篮", "Herb Bin", HERBS, "herb", 1, 1500),
    5: (18005, "布料柜", "Cloth Bin", CLOTH, "cloth", 3, 1600), 6: (18006, "煤炭箱", "Coal Bin", COAL, "coal", 7, 1700),
    7: (18007, "石料筐", "Stone Bin", STONE, "stone", 9, 1800), 8: (18008, "羽毛篮", "Feather Bin", FEATHER, "feather", 15, 1900),
    9: (18009, "龙骨箱", "Bone Bin", BONE, "bone", 19, 1950), 10: (20001, "水晶匣", "Crystal Bin", CRYSTAL, "crystal", 23, 1980),
}
PLACES = [2, 3, 4, 5, 6, 6, 7, 8, 9, 10, 11, 12]  # of a shelf by its level


def step(id, furniture_id, level, last, first, weight):
    """One upgrade: level 1 is what the shop is bought with, the last one is for shopkeepers near the top."""
    needed = 1 if level == 1 else min(LAST, round(first + (level - 1) * (40 - first) / (last - 1)))
    gold = 0 if level == 1 else cost(needed, weight)
    return {"id": id, "furniture_id": furniture_id, "time": 0 if level == 1 else wait(needed, weight), "level": level,
            "shopkeeper_level": needed, "money": gold, "diamond": gems(gold) if gold else 0,
            "start_diamond": gems(gold) if gold else 0, "rate": 100}


def look(first, level, last):
    """Furniture changes its look twice on its way up."""
    return first + (level > last // 3) + (level > last * 2 // 3)


STAGES = [("", "", "red"), ("精致", "Fine ", "blue"), ("豪华", "Grand ", "purple")]


def add_working_furniture():
    for stage, (chinese, english, colour) in enumerate(STAGES):
        piece(15001 + stage, COUNTER, 1, f"{chinese}柜台", f"{english}Counter", "所有故事都从这里开始。",
              "Every story starts here.", f"counter_{colour}", (1, 3), gold=0, limit=1, shown=False, energy=10, icons=[1])
        piece(17001 + stage, TRUNK, 1, f"{chinese}储物箱", f"{english}Trunk", "装得下今天，也装得下昨天。",
              "Holds today, and yesterday too.", f"trunk_{colour}", limit=5, shown=stage == 0, icons=[2, 3])
        for kind, (name, name_english, about, about_english, picture, _, level) in SHELVES.items():
            piece(16001 + 10 * kind + stage, SHELF, kind, f"{chinese}{name}", f"{english}{name_english}", about,
                  about_english, f"{picture}_{colour}", (2, 1), level, limit=8, shown=stage == 0, energy=5, icons=[1, 2])
    for kind, (id, chinese, english, _, picture, level, _) in BINS.items():
        piece(id, BIN, kind, chinese, english, "每分钟都会多一点点。", "A little more every minute.", f"bin_{picture}", level=level,
              limit=5, icons=[4], shown_as=f"bin_{picture}_03")


def write_upgrades():
    shelves = []
    for kind, (*_, accepted, first) in SHELVES.items():
        for level, open_places in enumerate(PLACES, 1):
            row = {**step(1000 * (kind + 1) + level, look(16001 + 10 * kind, level, 12), level, 12, first, 0.5),
                   "type": kind, "energy": 5 + 2 * level, "store": open_places}
            for place in range(1, 13):
                row[f"field_{place}"] = accepted if place <= open_places else [0]
            shelves.append(row)
    table("furniture_shelf_update", "ShelfUpgradeConfig", shelves,
          {"time": "seconds", "field_1": "kinds of equipment; -1 no place; 0 not open yet"})
    table("furniture_counter_upgrade", "CounterUpgradeConfig", [
        {**step(level, look(15001, level, 15), level, 15, 1, 0.8), "energy": 30 + 12 * (level - 1)} for level in range(1, 16)])
    table("furniture_trunk_upgrade", "TrunkUpgradeConfig", [
        {**step(level, look(17001, level, 15), level, 15, 1, 0.6), "space": 20 + 12 * (level - 1), "pile_space": 8 + 4 * (level - 1)}
        for level in range(1, 16)])
    bins = []
    for kind, (id, _, _, resource, _, first, building) in BINS.items():
        for level in range(1, 16):
            bins.append({**step(100 * kind + level, id, level, 15, first, 0.4), "type": kind, "store": 40 + 20 * (level - 1),
                         "build_id": building, "build_level": 1 if level == 1 else min(20, level), "item_id": resource})
    table("furniture_res_upgrade", "ResourceBinUpgradeConfig", bins, {"build_id": "city building that the level needs"})


def write_furniture():
    add_decorations()
    add_working_furniture()
    table("furniture", "FurnitureConfig", sorted(furniture, key=lambda row: row["id"]),
          {"type_1": "group: 1 wall; 2 floor; 3 carpet ... 11 pet house", "cost_type": "1 gold; 2 gems; 3 VIP level; 4 offer"})
    table("furniture_buff", "FurnitureBuffConfigData", BUFFS)
    for row in furniture:
        if row["type_1"] in (SHELF, TRUNK, BIN) and row["is_show"]:
            for time in range(2, row["placement_num"] + 1):
                costs.append({"id": len(costs) + 1, "furniture_id": row["id"], "furniture_name": row["name"],
                              "type_1": row["type_1"], "type_2": row["type_2"], "purchase_times": time, "cost_type": 1,
                              "cost_num": smooth(max(80, row["cost_num"]) * 3.2 ** (time - 1))})
        if row["cost_type"] == 2 and row["type_1"] not in (WALL, FLOOR):
            item(100000 + row["id"], KIND_FURNITURE, row["name"], None, row["des"], None, None, rarity=3,
                 picture=row["icon"], atlas="shop", effect=row["id"])
    table("furniture_unlock_cost", "FurnitureBuyCostConfig", costs)
    groups = ["其他", "墙壁", "地板", "地毯", "墙壁装饰", "室内地面装饰", "柜台", "货架", "储物箱", "资源篮", "室外装饰", "宠物小家"]
    shown = ["barrel", "wall_plaster_1", "floor_wood", "carpet_red", "wall_picture", "plant_leaves", "counter_red",
             "shelf_boards_red", "trunk_brown", "bin_wood_03", "lamp", "pet_house_red"]
    table("funiture_classification", "FurnitureClassificationConfig", [
        {"id": id, "name": text(name), **icon(picture, atlas="shop")} for id, (name, picture) in enumerate(zip(groups, shown))])
    table("funiture_itemicon", "FurnitureItemiconConfig", [
        {"id": 1, "name": text("能量"), **icon("energy")}, {"id": 2, "name": text("容量"), **icon("crate")},
        {"id": 3, "name": text("堆叠上限"), **icon("stack")}, {"id": 4, "name": text("资源"), **icon("wood")}])


def write_levels():
    sizes = []
    for sequence, (x, low, high, level) in enumerate(SIZES, 1):
        gold = 0 if sequence == 1 else cost(level, 2)
        sizes.append({"sequence": sequence, "shopkeeper_level": level, "icon": "shop", "money": gold,
                      "diamond": gems(gold) if gold else 0, "start_diamond": gems(gold) if gold else 0, "rate": 100,
                      "time": 0 if sequence == 1 else wait(level, 2), "size_x": x + 1, "size_y": high - low + 1,
                      "furniture": 7 + 3 * sequence, "cell_minx": 0, "cell_maxx": x, "cell_miny": low, "cell_maxy": high})
    table("shop_size", "ExtensionConfig", sizes, {"furniture": "shelves; trunks and bins at most", "time": "seconds"})

    fields = []
    for kind, slots, weight in ((1, HERO_SLOTS, 1.5), (3, MAKING_SLOTS, 1.5), (4, EXPLORE_SLOTS, 2.5)):
        for sequence, level in slots:
            gold = cost(level, weight)
            fields.append({"id": 100 * kind + sequence, "type": kind, "sequence": sequence, "level": level, "money": gold,
                           "diamond": gems(gold)})
    table("field_cost", "FieldCostConfig", fields, {"type": "1 hero; 3 making; 4 expedition"})
    table("auction_fieldnum", "BoothDataConfig", [
        {"field_number": number, "coin_demand": 0, "diamond_demand": 0, "level_demand": 6} for number in (1, 2)] + [
        {"field_number": number, "coin_demand": cost(level, 1.5), "diamond_demand": gems(cost(level, 1.5)), "level_demand": level}
        for number, level in BOOTHS])
    table("auction_equiplevel", "MarketItemLevelConfig", [
        {"id": tier, "shopper_level": level, "equipment_level": tier} for tier, level in enumerate(TIERS, 1)])


def write_keeper(professions, workers):
    """What each shopkeeper level opens; -1 for nothing."""
    def new(slots, level):
        return next((number for number, at in slots if at == level), -1)
    rows = []
    for level in range(1, LAST + 1):
        opened = [row["id"] for row in furniture if row["unlock_lv"] == level and row["is_show"] and level > 1]
        working = [id for id in opened if 15000 < id < 21000]
        rows.append({
            "level": level, "experience": experience_for(level),
            "market_level": TIERS.index(level) + 1 if level in TIERS else -1, "hero_slot": new(HERO_SLOTS, level),
            "trade": new(BOOTHS, level), "maker_slot": new(MAKING_SLOTS, level),
            "shopSize_slot": next((size for size, row in enumerate(SIZES, 1) if row[3] == level and size > 1), -1),
            "adventur_slot": new(EXPLORE_SLOTS, level), "warrior_id": -1,
            "worker_id": next((id for id, at in workers.items() if at == level and level > 1), -1),
            "hero_occupation": [id for id, at in professions.items() if at == level and level > 1] or [-1],
            "furniture": working or [-1], "decoration": [id for id in opened if id not in working] or [-1]})
    table("shopkeeper_update", "ShopkeeperUpconfig", rows, {"experience": "to the next level", "market_level": "-1: nothing new"})


def write_scene():
    table("camera_height_change", "CameraMoveConfig", [
        {"id": size, "type": 1, "level": size, "zoom1": 760.0 + 70 * size, "zoom2": 620.0 + 40 * size} for size in range(1, 11)] + [
        {"id": 21, "type": 2, "zoom1": 620.0, "zoom2": 460.0, "y_revise": 1.6, "x_revise_landscape": 2.4},
        {"id": 31, "type": 3, "zoom1": 620.0, "zoom2": 480.0, "y_revise": 1.8, "x_revise_landscape": 2.6},
        {"id": 41, "type": 4, "zoom1": 900.0, "zoom2": 700.0}],
        {"type": "1 shop by size; 2 furniture; 3 deal; 4 city", "zoom1": "height in hundredths"})
    # The street runs before the door, five cells wide; things can stand along the wall, but not before the door.
    free = [[0 if column in (3, 4) and not 17 <= y <= 27 else 1 for y in range(34)] for column in range(6)]
    lines = ["id" + "".join(f",{y}" for y in range(36)), "column" + ",value of row y" + "," * 35, "int" + ",int" * 36]
    lines += [f"{x}" + ",0" * 34 for x in range(18)] + [f"{101 + x}," + ",".join(map(str, column)) for x, column in enumerate(free)]
    from table import tables
    tables["indoormap"] = "\n".join(lines) + "\n"
    # The paths that people may take there are those of data/scenes/IndoorScene.json.
    walks = [{"id": 1 + 2 * lane + way, "direction": way, "pos_x": lane - 3, "pos_y": -10 if way else 38, "probablity": 10}
             for lane in range(5) for way in (0, 1)]
    droppers = [{"id": 21 + way, "direction": way, "pos_x": -1, "pos_y": -10 if way else 38, "probablity": 10, "if_rubbish": 1}
                for way in (0, 1)]
    table("ai_pos", "StreetRoleOriPosConfig", walks + droppers, {"direction": "0 to the left; 1 to the right"})
    table("collect_rubbish_pos", "StreetDropPosConfig", [
        {"id": number, "pos_x": 1 + number % 4, "pos_y": 3 + 3 * number, "probability": 10} for number in range(1, 10)])


def write_display(drawings):
    """Where equipment shows on a shelf: one picture for each place, in two rows."""
    rows = []
    for id, kind, _, (_, chinese, *_) in drawings:
        for shelf, (*_, accepted, _) in SHELVES.items():
            if kind not in accepted:
                continue
            for level, places in enumerate(PLACES, 1):
                row = {"id": len(rows) + 1, "equipment_id": id, "equipment_name": chinese, "type": shelf, "level": level}
                columns = (places + 1) // 2
                for place in range(places):
                    x = (place // 2 - (columns - 1) / 2) * 1.6 / columns
                    row[f"slot{place + 1}_data"] = [round(0.62 - 0.025 * places, 3), round(x, 3), 0.95 if place % 2 else 0.45,
                                                    20.0 if kind <= 6 else 0.0]
                rows.append(row)
    table("shelf_dress", "equipDisplayConfig", rows, {"slot1_data": "scale:x:y:degrees"})


def write(professions, workers):
    write_furniture()
    write_upgrades()
    write_levels()
    write_keeper(professions, workers)
    write_scene()
    write_display(all_drawings())
