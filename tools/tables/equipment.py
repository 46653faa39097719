"""Drawings, their qualities and classes, and how weapons move in a fight."""
from items import (BONE, CLOTH, COAL, CRYSTAL, FEATHER, HERBS, IRON, KIND_DRAWING, LEATHER, STONE, WOOD, item,
                   trophy)
from table import icon, smooth, table, text

# The 18 stats in the order of the tables, with what one point adds to fighting power.
STAT_WEIGHTS = {
    "hp_basic": 0.1, "atk_basic": 1, "def_basic": 1, "spd_basic": 1.5, "acc_basic": 0.8, "dodge_basic": 0.8,
    "cri_basic": 1, "tough_basic": 0.8, "piercing_dmg": 0.6, "burn_dmg": 0.6, "ment_dmg": 0.6, "electricity_dmg": 0.6,
    "radiation_dmg": 0.6, "piercing_res": 0.5, "burn_res": 0.5, "ment_res": 0.5, "electricity_res": 0.5,
    "radiation_res": 0.5,
}

WEAPON, ARMOUR, OTHER = 1, 2, 3

# Each class: name, type, who makes it, materials (the first one most), how its power is spread over the stats.
CLASSES = {
    1: ("利刃", "Blades", WEAPON, [101], [IRON, WOOD, COAL, BONE], {"atk_basic": 7, "cri_basic": 2, "piercing_dmg": 1}, "broadsword", "steel"),
    2: ("钝器", "Maces", WEAPON, [101, 103], [WOOD, IRON, COAL, CRYSTAL], {"atk_basic": 6, "tough_basic": 3, "ment_dmg": 1}, "spiked-mace", "iron"),
    3: ("弓弩", "Bows", WEAPON, [103], [WOOD, LEATHER, CLOTH, CRYSTAL], {"atk_basic": 6, "acc_basic": 3, "piercing_dmg": 1}, "pocket-bow", "wood"),
    4: ("手铳", "Pistols", WEAPON, [106], [IRON, WOOD, STONE, FEATHER], {"atk_basic": 5, "spd_basic": 3, "burn_dmg": 2}, "blunderbuss", "bronze"),
    5: ("长铳", "Muskets", WEAPON, [106], [WOOD, IRON, STONE, COAL], {"atk_basic": 6, "acc_basic": 2, "piercing_dmg": 2}, "musket", "wood"),
    6: ("重炮", "Cannons", WEAPON, [106, 101], [IRON, STONE, COAL, FEATHER], {"atk_basic": 8, "burn_dmg": 2}, "cannon", "iron"),
    7: ("炼金武器", "Alchemical Weapons", WEAPON, [107, 104], [HERBS, IRON, STONE, CRYSTAL], {"atk_basic": 4, "radiation_dmg": 4, "ment_dmg": 2}, "spray", "green"),
    8: ("炸弹", "Bombs", WEAPON, [107], [STONE, CLOTH, IRON, FEATHER], {"atk_basic": 5, "burn_dmg": 5}, "unlit-bomb", "#6c6470"),
    9: ("轻甲", "Light Armour", ARMOUR, [102], [LEATHER, CLOTH, COAL, BONE], {"def_basic": 4, "dodge_basic": 3, "hp_basic": 3}, "leather-armor", "leather"),
    10: ("重甲", "Heavy Armour", ARMOUR, [105], [IRON, LEATHER, COAL, BONE], {"def_basic": 6, "hp_basic": 3, "piercing_res": 1}, "breastplate", "steel"),
    11: ("外衣", "Clothes", ARMOUR, [102], [CLOTH, LEATHER, HERBS, CRYSTAL], {"hp_basic": 5, "spd_basic": 2, "ment_res": 3}, "shirt", "linen"),
    12: ("头盔", "Helmets", ARMOUR, [105], [IRON, LEATHER, COAL, BONE], {"def_basic": 5, "tough_basic": 3, "hp_basic": 2}, "visored-helm", "steel"),
    13: ("帽子", "Hats", ARMOUR, [102], [CLOTH, LEATHER, HERBS, CRYSTAL], {"acc_basic": 3, "cri_basic": 3, "hp_basic": 4}, "pointy-hat", "purple"),
    14: ("护手", "Gloves", ARMOUR, [102, 105], [LEATHER, IRON, COAL, BONE], {"atk_basic": 3, "def_basic": 4, "cri_basic": 3}, "gauntlet", "steel"),
    15: ("轻装裤", "Trousers", ARMOUR, [102], [CLOTH, LEATHER, COAL, CRYSTAL], {"dodge_basic": 4, "spd_basic": 2, "hp_basic": 4}, "trousers", "blue"),
    16: ("护腿", "Greaves", ARMOUR, [105], [IRON, LEATHER, COAL, BONE], {"def_basic": 6, "hp_basic": 4}, "greaves", "steel"),
    17: ("鞋子", "Shoes", ARMOUR, [102], [LEATHER, CLOTH, COAL, FEATHER], {"spd_basic": 5, "dodge_basic": 5}, "leather-boot", "leather"),
    18: ("药剂", "Potions", OTHER, [104], [HERBS, WOOD, CRYSTAL, FEATHER], {"hp_basic": 10}, "round-potion", "red"),
    19: ("工具", "Tools", OTHER, [109], [IRON, WOOD, COAL, CRYSTAL], {"acc_basic": 6, "tough_basic": 4}, "toolbox", "bronze"),
    20: ("暗器", "Hidden Weapons", OTHER, [109, 101], [IRON, LEATHER, COAL, BONE], {"cri_basic": 6, "atk_basic": 3, "piercing_dmg": 1}, "star-shuriken", "iron"),
    21: ("投掷武器", "Throwing Weapons", OTHER, [103, 107], [WOOD, IRON, STONE, FEATHER], {"atk_basic": 5, "acc_basic": 4, "electricity_dmg": 1}, "boomerang", "wood"),
    22: ("首饰", "Jewellery", OTHER, [108], [IRON, CLOTH, CRYSTAL, BONE], {"ment_res": 2, "burn_res": 2, "electricity_res": 2, "radiation_res": 2, "cri_basic": 2}, "ring", "gold"),
    23: ("盾牌", "Shields", ARMOUR, [105, 103], [WOOD, IRON, COAL, FEATHER], {"def_basic": 7, "tough_basic": 3}, "round-shield", "bronze"),
}

# class: [(level, Chinese, English, description, its translation, icon, colours)], from simple to famous.
DRAWINGS = {
    1: [(1, "铁剑", "Iron Sword", "朴实无华，但剑刃是真的。", "Plain, but the edge is real.", "gladius", "iron"),
        (2, "砍刀", "Machete", "劈开灌木，也劈开麻烦。", "Cuts brushwood, and trouble.", "machete", "steel"),
        (4, "军刀", "Sabre", "优雅地结束争论。", "Ends an argument with elegance.", "sparkling-sabre", "silver"),
        (8, "符文巨剑", "Rune Sword", "剑身上的字没人看得懂，剑自己懂。", "Nobody can read its runes. The sword can.", "rune-sword", "blue")],
    2: [(1, "橡木棒", "Oak Club", "最古老的谈判工具。", "The oldest tool of negotiation.", "wood-club", "wood"),
        (5, "战锤", "Warhammer", "对它来说，一切都是钉子。", "To it everything is a nail.", "warhammer", "bronze"),
        (9, "风暴之锤", "Storm Hammer", "挥动时记得离大树远一点。", "Keep away from trees when you swing it.", "thor-hammer", "blue")],
    3: [(2, "猎弓", "Hunting Bow", "晚餐就指望它了。", "Supper depends on it.", "pocket-bow", "wood"),
        (5, "十字弩", "Crossbow", "扣动扳机，其余交给弹力。", "Pull the trigger. The rest is spring.", "crossbow", "wood"),
        (9, "雷鸣长弓", "Thunder Bow", "弓弦一响，天就阴了。", "One twang, and the sky turns dark.", "lightning-bow", "blue")],
    4: [(3, "燧发手铳", "Flintlock Pistol", "响声比威力大，但够用了。", "More noise than harm, but enough of both.", "blunderbuss", "bronze"),
        (6, "左轮手铳", "Revolver", "六次改变主意的机会。", "Six chances to change your mind.", "revolver", "steel"),
        (10, "以太手铳", "Ether Pistol", "不用装弹，只需要一点信念。", "Needs no bullets, only some faith.", "ray-gun", "teal")],
    5: [(4, "火绳长铳", "Musket", "下雨天请改用短剑。", "In the rain better take a sword.", "musket", "wood"),
        (7, "猎狼铳", "Wolf Rifle", "山口的牧羊人人手一支。", "Every shepherd of the pass has one.", "winchester-rifle", "wood"),
        (9, "鹰眼长铳", "Hawkeye Rifle", "能数清对面山上的羊。", "You can count the sheep on the next hill.", "rifle", "steel")],
    6: [(5, "手炮", "Hand Cannon", "双手、双脚，最好再加一堵墙。", "Two hands, two feet, and better a wall behind you.", "pirate-cannon", "iron"),
        (7, "臼炮", "Mortar", "先听见落地声的就是赢家。", "Whoever hears it land has won.", "mortar", "bronze"),
        (10, "喷火炮", "Flame Cannon", "龙看了都要让三分。", "Even dragons make room for it.", "flamethrower", "fire")],
    7: [(3, "酸液喷瓶", "Acid Sprayer", "除锈、除草、除怪物。", "Against rust, weeds and monsters.", "spray", "green"),
        (6, "迷雾瓶", "Mist Flask", "打开之前先想好往哪跑。", "Know where to run before you open it.", "poison-gas", "purple"),
        (9, "炼金喷射器", "Alchemical Thrower", "说明书有三百页，都是警告。", "Its manual has 300 pages. All are warnings.", "chemical-tank", "teal")],
    8: [(2, "火药包", "Powder Bag", "点燃，然后离开。", "Light it, then leave.", "powder-bag", "leather"),
        (6, "炸药捆", "Dynamite", "矿工们的最爱。", "The miners' darling.", "dynamite", "red"),
        (8, "寒冰弹", "Frost Bomb", "夏天最受欢迎的炸弹。", "The most popular bomb in summer.", "ice-bomb", "ice")],
    9: [(1, "皮背心", "Leather Vest", "带一点牛的倔强。", "With a touch of the cow's stubbornness.", "leather-vest", "leather"),
        (4, "游侠轻甲", "Ranger Armour", "穿过树林不发出一点声音。", "Through the woods without a sound.", "leather-armor", "green"),
        (8, "暗影轻甲", "Shadow Armour", "我们有货，只是您看不见。", "It is in stock. You just cannot see it.", "ninja-armor", "#6c6490")],
    10: [(3, "锁子甲", "Chain Mail", "一万个铁环，一个都不能少。", "Ten thousand rings, and it needs every one.", "chain-mail", "iron"),
         (6, "板甲", "Plate Armour", "摔倒时请呼叫两名助手。", "If you fall, call for two helpers.", "breastplate", "steel"),
         (10, "龙鳞甲", "Dragon Scale Mail", "原主人对此表示遗憾。", "Its first owner regrets the loss.", "scale-mail", "red")],
    11: [(1, "亚麻衬衫", "Linen Shirt", "每个人的第一件行头。", "Everybody's first outfit.", "shirt", "linen"),
         (2, "兜帽衫", "Hoodie", "口袋很深，秘密也很深。", "Deep pockets for deep secrets.", "hoodie", "red"),
         (5, "学者长袍", "Scholar's Robe", "让人显得至少读过三本书。", "Makes you look like three books at least.", "robe", "purple"),
         (7, "船长大衣", "Captain's Coat", "海风的味道洗不掉。", "The smell of the sea does not wash out.", "pirate-coat", "blue")],
    12: [(2, "轻便铁盔", "Light Helmet", "保护您最喜欢的脑袋。", "Protects your favourite head.", "light-helm", "iron"),
         (5, "北境角盔", "Northern Helmet", "进门时请低头。", "Mind the doorway.", "viking-helmet", "bronze"),
         (9, "王者羽盔", "Crested Helmet", "让队伍后排也看得见您。", "So that the last row can see you too.", "crested-helmet", "gold")],
    13: [(1, "毡帽", "Felt Hat", "遮阳、挡雨、装苹果。", "For sun, for rain, for apples.", "robin-hood-hat", "green"),
         (4, "尖顶法帽", "Wizard Hat", "帽尖越高，脾气越大。", "The higher the tip, the shorter the temper.", "pointy-hat", "purple"),
         (7, "船长帽", "Captain's Hat", "戴上它，路人都想向您敬礼。", "Strangers will want to salute you.", "pirate-hat", "#5c5470")],
    14: [(2, "皮护腕", "Leather Bracers", "写字时也不会弄脏袖口。", "Keeps your cuffs clean when you write.", "bracers", "leather"),
         (5, "铁手套", "Iron Gauntlets", "握手时请手下留情。", "Please shake hands gently.", "gauntlet", "steel"),
         (8, "龙爪手套", "Dragon Claws", "挠痒效果一流。", "Wonderful for scratching, too.", "steel-claws", "red")],
    15: [(1, "亚麻裤", "Linen Trousers", "透气，适合炎热的锻炉边。", "Airy. Good beside a hot forge.", "trousers", "linen"),
         (3, "旅行皮裤", "Travel Trousers", "坐过一百辆马车也不破。", "Survives a hundred coach rides.", "trousers", "leather"),
         (7, "夜行裤", "Night Trousers", "连影子都跟不上。", "Your shadow cannot keep up.", "trousers", "#6c6490")],
    16: [(3, "铁护腿", "Iron Greaves", "踢到桌角的人会感谢它。", "Ask anybody who has met a table corner.", "greaves", "iron"),
         (6, "重装护腿", "Plated Trousers", "走起路来像一支乐队。", "Walking sounds like a brass band.", "armored-pants", "steel"),
         (9, "守卫者护腿", "Guardian Greaves", "站住了，就没人能推动。", "Once it stands, nobody moves it.", "leg-armor", "gold")],
    17: [(1, "皮靴", "Leather Boots", "第一千步才开始舒服。", "Comfortable from the thousandth step on.", "leather-boot", "leather"),
         (4, "钢头靴", "Steel Boots", "门不开？现在开了。", "The door is locked? Not any more.", "metal-boot", "steel"),
         (8, "疾风靴", "Windrunners", "记得系好鞋带，真的。", "Tie your laces. Seriously.", "winged-leg", "teal")],
    18: [(1, "治疗药水", "Healing Potion", "味道像草莓，大概吧。", "Tastes of strawberries. Probably.", "round-potion", "red"),
         (4, "活力药剂", "Potion of Vigour", "一瓶顶三杯咖啡。", "One bottle, three coffees.", "standing-potion", "orange"),
         (7, "凤凰灵药", "Phoenix Elixir", "包治百病，包括懒。", "Cures everything, laziness included.", "magic-potion", "fire")],
    19: [(2, "提灯", "Lantern", "黑暗最讨厌的东西。", "Darkness hates it.", "lantern", "gold"),
         (5, "望远镜", "Telescope", "把麻烦提前看清楚。", "See trouble before it sees you.", "telescope", "bronze"),
         (8, "星辰罗盘", "Star Compass", "永远指向您想去的地方。", "Always points where you want to go.", "compass", "blue")],
    20: [(2, "匕首", "Dagger", "藏在靴子里刚刚好。", "Fits into any boot.", "plain-dagger", "iron"),
         (6, "袖剑", "Stiletto", "握手礼仪的反面教材。", "The opposite of a handshake.", "stiletto", "silver"),
         (9, "四角飞星", "Throwing Star", "出手之后就别找了。", "Do not look for it afterwards.", "star-shuriken", "steel")],
    21: [(3, "飞刀", "Throwing Knife", "练习时请移开果盘。", "Remove the fruit bowl before practice.", "thrown-knife", "steel"),
         (6, "回旋镖", "Boomerang", "自带退货服务。", "Returns included.", "boomerang", "wood"),
         (10, "雷光飞枪", "Lightning Spear", "比声音先到。", "Arrives before its sound.", "thrown-spear", "blue")],
    22: [(3, "骨项链", "Bone Necklace", "谁的骨头？别问。", "Whose bones? Do not ask.", "primitive-necklace", "bone"),
         (6, "银戒指", "Silver Ring", "刻着一句祝福，或一句价格。", "Engraved with a blessing, or a price.", "ring", "silver"),
         (8, "翡翠项链", "Emerald Necklace", "舞会上的第二个月亮。", "The second moon of every ball.", "emerald-necklace", "green"),
         (10, "龙心吊坠", "Dragonheart Pendant", "贴近耳边，能听见心跳。", "Hold it to your ear and hear it beat.", "gem-pendant", "fire")],
    23: [(2, "圆木盾", "Wooden Shield", "也可以当托盘。", "Also a tray.", "round-shield", "wood"),
         (5, "骑士盾", "Knight's Shield", "背后刻着前主人的购物清单。", "Its first owner's shopping list is on the back.", "templar-shield", "blue"),
         (10, "龙纹盾", "Dragon Shield", "龙会尊敬它，有时候。", "Dragons respect it. Sometimes.", "dragon-shield", "red")],
}

QUALITIES = [("普通", "Common", 1), ("高级", "Superior", 1.25), ("无暇", "Flawless", 1.6), ("史诗", "Epic", 2.2),
             ("传奇", "Legendary", 3.5)]
CHANCES = [7600, 1600, 600, 180, 20]  # of 10000
EXTRAORDINARY = 1.8                   # times the price and power of its quality

# How a weapon class moves, and what flies and sounds.
MOVES = {1: "slash", 2: "slash", 3: "shoot", 4: "shoot", 5: "shoot", 6: "shoot", 7: "throw", 8: "throw"}


def drawing_id(kind, place):
    """The nth drawing of a class, from 1 on. The equipment ids of its qualities follow it."""
    return 200000 + 1000 * kind + 20 * place


def equip_id(drawing, quality, extraordinary=False):
    return drawing + quality + (5 if extraordinary else 0)


def price(level):
    return smooth(60 * 1.93 ** (level - 1))


def seconds(level):
    return smooth(24 * 1.78 ** (level - 1))


def power(level):
    return 14 * 1.42 ** (level - 1)


def experience(level):
    return smooth(5 * 1.82 ** (level - 1))


def all_drawings():
    for kind, rows in DRAWINGS.items():
        for place, row in enumerate(rows, 1):
            yield drawing_id(kind, place), kind, place, row


def materials(kind, level):
    """Simple things take one or two materials, famous ones four of the finest."""
    used = CLASSES[kind][4]
    amounts = [4 + 2 * level, 2 + level, max(1, level - 2), max(1, level - 6)]
    count = 1 + (level >= 2) + (level >= 4) + (level >= 7)
    return used[:count], amounts[:count]


def repetitions(level):
    """How many pieces lead to each of the five milestones."""
    return [max(2, round(count * 1.1 ** (1 - level))) for count in (3, 8, 15, 30, 60)]


def milestones(kind, level, next_drawing):
    """What making the same thing over and over gives."""
    first, amount = (part[0] for part in materials(kind, level))
    less = max(1, amount // 5)
    cheaper = text("材料消耗减少", "Needs less material")
    rewards = [(1, first, less, cheaper), (5, 0, 115, text("售价提高", "Sells for more")),
               (7, next_drawing, 0, text("解锁新图纸", "A new blueprint")) if next_drawing else (1, first, less, cheaper),
               (4, 0, 20, text("制作时间缩短", "Faster to make")), (8, 0, 2, text("高品质概率提升", "Finer pieces more often"))]
    row = {}
    for number, ((reward, target, value, about), made) in enumerate(zip(rewards, repetitions(level)), 1):
        row |= {f"progress{number}_reward_type": reward, f"progress{number}_reward_id": target,
                f"progress{number}_reward_val": float(value), f"progress{number}_exp": made,
                f"progress{number}_dec": about}
    return row


def stars(level):
    steps = [(1, 10, text("节俭|制作时有几率返还材料", "Thrift|Material may come back after making")),
             (2, 8, text("灵巧|有几率一次做出两件", "Deftness|Two pieces may come of one")),
             (3, 5, text("天才|有几率做出超凡装备", "Genius|Extraordinary pieces come more often"))]
    row = {}
    for number, (reward, value, about) in enumerate(steps, 1):
        row |= {f"star{number}_reward_type": reward, f"star{number}_reward_val": float(value),
                f"star{number}_item_num": number * (1 + level // 2), f"star{number}__dec": about}
    return row


def how_to_get(kind, place, level):
    """Simple things come with their makers; each next one is learnt by making the one before."""
    workers = CLASSES[kind][3]
    if place > 1:
        before = drawing_id(kind, place - 1)
        return {"unlock_type": 2, "unlock_val_01": before, "unlock_val_02": repetitions(DRAWINGS[kind][place - 2][0])[2],
                "unlock_dec": text("多次制作前一种装备即可学会", "Make the one before often enough to learn it")}
    return {"unlock_type": 1, "unlock_val_01": workers[0], "unlock_val_02": 1,
            "unlock_dec": text("招募工匠后即可学会", "Comes with the worker who makes it")}


def needed_level(worker, level, place):
    """Whoever is new can make the simplest thing of the craft; helpers of a class need less than its master."""
    simplest = min(row[0] for kind, rows in DRAWINGS.items() if CLASSES[kind][3][0] == worker for row in rows)
    return max(1, 1 + 2 * (level - simplest) - 4 * place)


def write_drawings():
    rows = []
    for id, kind, place, (level, chinese, english, about, about_english, source, colours) in all_drawings():
        _, _, group, workers, *_ = CLASSES[kind]
        used, amounts = materials(kind, level)
        next_drawing = drawing_id(kind, place + 1) if place < len(DRAWINGS[kind]) else 0
        picture = icon(f"equip_{english.lower().replace(' ', '_').replace(chr(39), '')}", f"game-icons:{source}", colours)
        row = {"id": id, "name": text(chinese, english), **picture, "big_icon": picture["icon"],
               "icon_shelf": picture["icon"], "type": group, "sub_type": kind, "desc": text(about, about_english),
               "sort": level * 100 + kind, "level": level, **how_to_get(kind, place, level),
               "activate_drawing": 0 if level == 1 else smooth(3 * 1.55 ** (level - 1)),
               "artisan_id": workers if level >= 5 else workers[:1],
               "artisan_lv": [needed_level(worker, level, number) for number, worker in enumerate(workers if level >= 5 else workers[:1])],
               "speed_up_energy": smooth(8 + 6 * level ** 1.5), "speed_up_diamond": level * 3,
               "production_time": seconds(level), "material_id": used, "material_num": amounts,
               "delete_material_id": used[:2], "delete_material_num": [amount // 2 for amount in amounts[:2]],
               **milestones(kind, level, next_drawing), **stars(level)}
        if level >= 3:
            row |= {"component1_type": 2, "component1_id": trophy(level - 2, 1 + kind % 3), "component1_num": 1 + level // 4}
        if level >= 6 and place > 1 and group != OTHER:
            before = drawing_id(kind, place - 1)
            row |= {"component2_type": 1, "component2_id": equip_id(before, 2), "component2_num": 1}
        rows.append(row)
        item(id + 100000, KIND_DRAWING, f"图纸：{chinese}", f"Blueprint: {english}", about, about_english,
             f"game-icons:{source}", colours, rarity=1 + level // 3, picture=picture["icon"], effect=id)
    table("equip_property", "EquipDrawingsConfig", sorted(rows, key=lambda row: (row["level"], row["sub_type"])),
          {"level": "tier", "unlock_type": "1 worker; 2 makings of another; 3 elsewhere",
           "activate_drawing": "fragments", "production_time": "seconds"})


def spread(kind, budget):
    """Turns power into stats by the class's shares."""
    shares = CLASSES[kind][5]
    return {stat: max(1, round(budget * share / sum(shares.values()) / STAT_WEIGHTS[stat])) for stat, share in shares.items()}


def write_qualities():
    rows = []
    for id, kind, place, (level, chinese, english, *_) in all_drawings():
        for extraordinary in (False, True):
            for number, (adjective, adjective_english, factor) in enumerate(QUALITIES, 1):
                worth = price(level) * factor * (EXTRAORDINARY if extraordinary else 1)
                strength = power(level) * (0.8 + 0.2 * number) * (1.3 if extraordinary else 1)
                plain = number == 1
                energy = 6 + 5 * level + 2 * number
                rows.append({
                    "id": equip_id(id, number, extraordinary),
                    "name": text(chinese if plain else adjective + chinese, english if plain else f"{adjective_english} {english}"),
                    "quality": number + (100 if extraordinary else 0), "equip_id": id,
                    "dressId": id if kind in DRESSED else 0,
                    "extraordinary_equip_id": 0 if extraordinary else equip_id(id, number, True),
                    "exp": smooth(experience(level) * factor), "price_gold": smooth(worth),
                    "purchase_price": smooth(worth * 0.7), "auction_price": smooth(worth * 1.2),
                    "price_diamond": max(1, round(worth ** 0.42 / 2)), **spread(kind, strength),
                    "artisan_exp": 4 + 3 * level, "discount_energy": round(energy * 0.5), "double_energy": energy,
                    "recommend_energy": round(energy * 0.6), "probability_make": CHANCES[number - 1] // (100 if extraordinary else 1),
                    "improve_quality_diamond": 0 if number == 5 else round((4 + 3 * level) * 2.2 ** (number - 1)),
                    "talk_success_energy": 6 + level, "talk_failure_energy": 3 + level // 2,
                    "fixGem": round(2 + level * number * 0.8)})
    table("equip", "EquipQualityConfig", rows,
          {"quality": "1 to 5; extraordinary 101 to 105", "extraordinary_equip_id": "0: is extraordinary itself",
           "probability_make": "of 10000"})


# Classes that show on a figure, and the part that they cover.
DRESSED = {**{kind: 25 for kind in range(1, 9)}, 9: 20, 10: 20, 11: 20, 12: 22, 13: 22, 15: 21, 16: 21, 17: 23, 23: 24}


# How people carry a weapon that they do not hold, seen from the front: its turn and its place above the hips. Blades and
# pistols hang at the side, all else is slung across the back.
STOWED = {1: (160, 14, 14), 2: (-90, -26, 2), 3: (-90, 0, 28), 4: (120, 16, 8), 5: (-90, -9, 19), 6: (-90, 0, 24), 7: (0, 0, 24), 8: (0, 0, 20)}


def write_classes():
    rows = []
    for kind, (chinese, english, group, _, _, _, source, colours) in CLASSES.items():
        picture = icon("class_" + english.lower().replace(" ", "_"), f"game-icons:{source}", colours)
        turn, x, y = STOWED.get(kind, (0, 0, 24))
        row = {"id": kind, "name": text(chinese, english), "Atlas": picture["atlas"], "icon": picture["icon"], "type": group}
        for sex in "mg":
            for side, mirror in (("", 1), ("_back", -1)):
                row |= {f"{sex}_rotation_angle{side}": float(turn * mirror), f"{sex}_coordinate{side}": [float(x * mirror), float(y)],
                        f"{sex}_size{side}": [1.0, 1.0]}
        rows.append(row)
    table("equipment_classification", "EquipClassification", rows,
          {"m_rotation_angle": "how a customer carries it: degrees", "m_coordinate": "x:y", "m_size": "x:y"})


def action(id, name, kind, moves, close):
    """Movements by the names of data/figures; times in milliseconds."""
    return {"id": id, "name": name, "sub_type": kind, "act_combat_standby": "ready", "act_combat_standby_show": "idle",
            "act_run": "run", "if_close_combat": int(close), "act_attack": moves, "common_attack_time": 350,
            "act_hit": "hurt", "act_victory": "cheer", "act_failed": "fall", "act_failed_standby": "lie",
            "act_resurrection": "rise", "act_skill": moves, "skill_attack_time": 450}


def write_actions(monsters):
    rows = [action(id, chinese, kind, MOVES[kind], kind <= 2)
            for id, kind, _, (_, chinese, *_) in all_drawings() if kind in MOVES]
    rows += monsters + [action(999999, "空手", 0, "punch", True)]
    table("equip_action", "EquipAction", rows, {"id": "drawing of a weapon; action of a monster; 999999 bare hands"})


def write(monster_actions):
    write_drawings()
    write_qualities()
    write_classes()
    write_actions(monster_actions)
