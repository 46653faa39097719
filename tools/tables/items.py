"""Everything in the bag but equipment."""
from table import icon, table, text

GOLD, GEM, ENERGY, FRAGMENT = 10001, 10002, 10003, 10004
STAR_STONE, REPAIR_KIT, TICKET, REST_ALL, REST_ONE = 70001, 130400, 140001, 150001, 150002
UNION_COIN, UNION_FUNDS, UNION_FAME = 10006, 10007, 10008

# Kinds of items (ItemType).
(KIND_GOLD, KIND_GEM, KIND_ENERGY, KIND_FRAGMENT, KIND_MATERIAL, KIND_TROPHY, KIND_BAG, KIND_BOX, KIND_KEY,
 KIND_FUSION, KIND_ACTIVITY) = range(1, 12)
KIND_WORKER, KIND_DRAWING, KIND_TICKET, KIND_HERO_EXP, KIND_TRANSFER = 14, 16, 17, 18, 19
KIND_FASTER, KIND_LOOT, KIND_STRENGTH, KIND_RECOVER, KIND_MORE_EXP, KIND_REPAIR = 20, 21, 22, 23, 24, 25
KIND_EQUIP, KIND_COIN_SELF, KIND_COIN_UNION, KIND_FAME, KIND_FURNITURE, KIND_DRESS, KIND_HERO = 26, 29, 30, 31, 40, 41, 42
KIND_EVENT_COIN, KIND_STAR, KIND_GENE = 48, 49, 50

items = []


def item(id, kind, chinese, english, about, about_english, source, colours="", rarity=1, picture=None,
         atlas="icons", **more):
    """Translations and source are None where others have given them."""
    name = picture or "item_" + source.split(":")[1].replace("-", "_")
    items.append({"id": id, "name": text(chinese, english), "type": kind, "property": rarity,
                  "desc": text(about, about_english), **icon(name, source, colours, atlas), **more})
    return id


# What the shop's bins gather, from 30001 on: names, description, picture, the stage of the game that needs it.
MATERIALS = [
    ("木材", "Wood", "每一件好工具的开始。", "Where every good tool begins.", "wood", 1),
    ("铁矿石", "Iron Ore", "山城脚下最不缺的东西。", "The crag has plenty of it.", "iron_ore", 1),
    ("皮革", "Leather", "结实、耐磨，带着烟熏味。", "Tough, lasting, and it smells of smoke.", "leather", 1),
    ("草药", "Herbs", "清晨采摘的最好。", "Best when picked at dawn.", "herb", 1),
    ("布料", "Cloth", "由城里的织坊织成。", "Woven in the city's mill.", "cloth", 2),
    ("煤炭", "Coal", "没有它，铁就永远只是石头。", "Without it iron stays a stone.", "coal", 2),
    ("石料", "Stone", "沉默而可靠。", "Silent and reliable.", "stone", 2),
    ("羽毛", "Feathers", "来自住在塔顶的狮鹫，换毛季大量供应。", "From the griffins on the tower. Plenty in moulting season.", "feather", 3),
    ("龙骨", "Dragon Bone", "比钢还硬，比故事还老。", "Harder than steel, older than stories.", "bone", 3),
    ("水晶", "Crystal", "握在手里会轻轻嗡鸣。", "It hums softly in your hand.", "crystal", 3),
]
WOOD, IRON, LEATHER, HERBS, CLOTH, COAL, STONE, FEATHER, BONE, CRYSTAL = range(30001, 30011)
GRADE = {id: row[5] for id, row in enumerate(MATERIALS, WOOD)}

# What heroes bring home: three things from each of the eight areas, from 40101, 40201 ... on.
TROPHIES = [
    [("狼牙", "Wolf Fang", "game-icons:fangs", "bone"), ("蜂蜜", "Wild Honey", "fluent-emoji-flat:honey-pot", ""),
     ("松脂", "Pine Resin", "game-icons:drop", "orange")],
    [("蝙蝠翼", "Bat Wing", "game-icons:bat-wing", "purple"), ("荧光菇", "Glowcap", "game-icons:mushroom-gills", "teal"),
     ("铜齿轮", "Brass Cog", "game-icons:gears", "bronze")],
    [("蜥蜴鳞", "Lizard Scale", "game-icons:fish-scales", "green"), ("沼泽莲", "Bog Lotus", "game-icons:lotus-flower", "pink"),
     ("毒腺", "Venom Gland", "game-icons:poison-bottle", "green")],
    [("雪狐皮", "Snow Fox Fur", "game-icons:fox-tail", "ice"), ("永冻冰", "Everfrost", "game-icons:ice-cube", "ice"),
     ("巨人胡须", "Giant's Beard", "game-icons:beard", "silver")],
    [("古币", "Ancient Coin", "game-icons:two-coins", "gold"), ("裹尸布", "Shroud", "game-icons:ghost", "linen"),
     ("封印石", "Seal Stone", "game-icons:rune-stone", "purple")],
    [("火蜥蜴油", "Salamander Oil", "game-icons:fire-bottle", "fire"), ("黑曜石", "Obsidian", "game-icons:stone-pile", "#4c4458"),
     ("灰烬羽", "Ash Feather", "game-icons:feather", "#8c8494")],
    [("海怪触须", "Kraken Arm", "game-icons:tentacurl", "red"), ("黑珍珠", "Black Pearl", "game-icons:pearl-necklace", "#5c5470"),
     ("鲸歌贝", "Whalesong Shell", "game-icons:spiral-shell", "pink")],
    [("龙鳞", "Dragon Scale", "game-icons:dragon-spiral", "red"), ("风暴之心", "Storm Heart", "game-icons:lightning-storm", "blue"),
     ("星尘", "Stardust", "game-icons:star-swirl", "gold")],
]


def trophy(area, place):
    """The item id of one of an area's three things; both count from 1."""
    return 40000 + 100 * area + place


def add_common():
    item(GOLD, KIND_GOLD, "新币", "Gold", "新币是店长手头的主要货币，能通过向顾客售卖物品获得。",
         "What a shop is all about. Customers pay with it.", None, picture="gold")
    item(GEM, KIND_GEM, "金条", "Gems", "能让时间加快、让奇迹发生的硬通货。", "They make time fly and wonders happen.",
         None, rarity=3, picture="gem")
    item(ENERGY, KIND_ENERGY, "能量", "Energy", "用于加价、推荐和加速制作，闲聊和打折会恢复它。",
         "For surcharges, suggestions and faster work. Chats and discounts restore it.",
         None, rarity=2, picture="energy")
    item(FRAGMENT, KIND_FRAGMENT, "图纸碎片", "Blueprint Fragments", "集齐足够的碎片，就能学会新的图纸。",
         "With enough of them you learn a new blueprint.", None, rarity=2, picture="blueprint")
    item(UNION_COIN, KIND_COIN_SELF, "联盟币", "Union Coins", "为联盟出力的报酬。", "Pay for helping your union.",
         "game-icons:token", "gold", rarity=2)
    item(UNION_FUNDS, KIND_COIN_UNION, "联盟资金", "Union Funds", "属于全体成员的金库。", "The treasury of all members.",
         "game-icons:swap-bag", "gold", rarity=2)
    item(UNION_FAME, KIND_FAME, "联盟声望", "Union Fame", "全城都在谈论你们。", "The whole city talks about you.",
         "game-icons:laurel-crown", "gold", rarity=2)
    item(10009, KIND_EVENT_COIN, "节庆徽章", "Festival Badge", "节庆期间可以兑换礼物。", "Worth presents while the festival lasts.",
         "fluent-emoji-flat:sports-medal", rarity=2)
    for id, (chinese, english, about, about_english, picture, grade) in enumerate(MATERIALS, WOOD):
        item(id, KIND_MATERIAL, chinese, english, about, about_english, None, rarity=grade, picture=picture,
             low_price_m=5 * 4 ** (grade - 1), price=4 * 4 ** (grade - 1))
    item(30051, KIND_TROPHY, "庆典彩带", "Festival Ribbon", "城市庆典的特殊材料。", "A special material of the city's festival.",
         "game-icons:ribbon", "red", picture="festival_ribbon")
    areas = ["低语森林", "废弃矿坑", "雾沼", "白牙山口", "沉眠王陵", "余烬火山", "碎星海湾", "龙脊天塔"]
    areas_english = ["the Whispering Woods", "the Old Mine", "the Misty Bog", "Whitefang Pass", "the Sleeping Kings",
                     "Mount Ember", "Starbreak Bay", "the Dragonspine"]
    for area, things in enumerate(TROPHIES, 1):
        for place, (chinese, english, source, colours) in enumerate(things, 1):
            item(trophy(area, place), KIND_TROPHY, chinese, english, f"英雄们从{areas[area - 1]}带回的材料。",
                 f"Heroes bring it home from {areas_english[area - 1]}.", source, colours, rarity=min(5, 1 + area // 2),
                 low_price_m=60 * area * area, price=40 * area * area)
    item(STAR_STONE, KIND_STAR, "星辉石", "Star Stone", "为图纸升星，让工匠的手艺更上一层楼。",
         "Adds a star to a blueprint and wings to its makers.", "game-icons:star-formation", "gold", rarity=4)
    item(REPAIR_KIT, KIND_REPAIR, "修复工具箱", "Repair Kit", "让损坏的装备完好如初。", "Makes broken equipment as good as new.",
         "fluent-emoji-flat:toolbox", rarity=2)
    item(TICKET, KIND_TICKET, "转盘券", "Wheel Ticket", "转动一次幸运转盘。", "One turn of the prize wheel.",
         "fluent-emoji-flat:admission-tickets", rarity=2)
    item(REST_ALL, KIND_RECOVER, "丰盛大餐", "Great Feast", "让所有休息中的英雄立刻恢复。", "All resting heroes are fit at once.",
         "fluent-emoji-flat:pot-of-food", rarity=3)
    item(REST_ONE, KIND_RECOVER, "热汤", "Hot Soup", "让一名休息中的英雄立刻恢复。", "One resting hero is fit at once.",
         "fluent-emoji-flat:steaming-bowl", rarity=2)
    for place, (chinese, english, amount) in enumerate(
            [("训练笔记", "Training Notes", 200), ("战术手册", "Book of Tactics", 1000), ("英雄史诗", "Heroic Epic", 5000)], 1):
        item(100000 + place, KIND_HERO_EXP, chinese, english, f"英雄经验增加{amount}点。", f"A hero gains {amount} experience.",
             ["fluent-emoji-flat:memo", "fluent-emoji-flat:open-book", "fluent-emoji-flat:scroll"][place - 1],
             rarity=place + 1, effect=amount, effect_val=amount)
    for kind, rarity, chinese, english, source, colours in [
            (1, 2, "勇气徽章", "Badge of Courage", "game-icons:medal", "bronze"),
            (2, 3, "荣誉徽章", "Badge of Honour", "game-icons:star-medal", "silver"),
            (3, 4, "传奇徽章", "Badge of Legends", "game-icons:ribbon-medal", "gold")]:
        item(110000 + kind, KIND_TRANSFER, chinese, english, "英雄转职所需的凭证。", "A hero needs it to rise to a new profession.",
             source, colours, rarity=rarity)
    boosts = [
        (120001, KIND_FASTER, "疾行靴油", "Boot Grease", 20, "探险时间缩短{}%。", "Expeditions take {}% less time.", "game-icons:boots", "leather"),
        (120002, KIND_LOOT, "大号背包", "Large Backpack", 25, "带回的材料增加{}%。", "Heroes bring home {}% more.", "fluent-emoji-flat:backpack", ""),
        (120003, KIND_STRENGTH, "战吼号角", "War Horn", 15, "队伍战力提高{}%。", "The party is {}% stronger.", "game-icons:hunting-horn", "bronze"),
        (120004, KIND_MORE_EXP, "冒险日志", "Travel Journal", 50, "英雄获得的经验增加{}%。", "Heroes learn {}% more.", "fluent-emoji-flat:notebook", ""),
    ]
    for id, kind, chinese, english, percent, about, about_english, source, colours in boosts:
        item(id, kind, chinese, english, about.format(percent), about_english.format(percent), source, colours, rarity=2,
             effect=percent, effect_val=percent)
    for kind, (chinese, english, what, what_english, colours) in enumerate(
            [("生命之种", "Seed of Life", "生命", "health", "green"), ("守护之种", "Seed of Guarding", "防御", "defence", "blue"),
             ("力量之种", "Seed of Strength", "攻击", "attack", "red")], 1):
        item(160000 + kind, KIND_GENE, chinese, english, f"永久提高英雄的{what}。", f"Raises a hero's {what_english} for good.",
             "game-icons:plant-seed", colours, rarity=4, picture=f"seed_{colours}", effect=kind, effect_val=kind == 1 and 20 or 5)


def write():
    table("item", "itemConfig", sorted(items, key=lambda row: row["id"]),
          {"type": "ItemType", "property": "rarity", "effect": "what it stands for by type"})
