"""Workers, townspeople and pets: who they are, how they look, what they say and where they stroll."""
from equipment import DRESSED, all_drawings, drawing_id
from items import KIND_WORKER, item
from levels import cost, gems
from table import icon, same, table, text

# id: (names, profession, portrait, description, level, city building, model look, gold or how to get)
WORKERS = {
    101: ("威廉", "William", "铁匠", "Blacksmith", "man-beard", "左手拿锤，右手拿更大的锤。", "A hammer in the left hand, a larger one in the right.", 1, 3000, "man", 1),
    102: ("琳", "Lin", "裁缝", "Tailor", "woman-red-hair", "一眼就能看出您胖了几斤。", "She sees at a glance what you have gained.", 1, 3010, "woman", 2),
    104: ("玛莎", "Martha", "药剂师", "Herbalist", "old-woman", "她的茶包治百病，除了好奇心。", "Her tea cures all but curiosity.", 2, 3020, "woman", 3),
    103: ("奥托", "Otto", "木匠", "Woodworker", "man-curly-hair", "相信每块木头都想成为弓。", "He believes that all wood wants to be a bow.", 3, 3030, "man", 4),
    105: ("布鲁诺", "Bruno", "甲匠", "Armourer", "man-bald", "穿着自己做的盔甲睡觉。", "Sleeps in the armour that he makes.", 4, 3040, "man", 5),
    109: ("托比", "Toby", "工具匠", "Tinker", "boy", "拆开一切，装回大部分。", "Takes everything apart and puts most of it back.", 5, 3050, "man", 6),
    106: ("伊内丝", "Ines", "铳匠", "Gunsmith", "woman-curly-hair", "耳朵不太好，手很稳。", "Hard of hearing, steady of hand.", 6, 3060, "woman", 7),
    107: ("菲利普", "Philip", "炼金师", "Alchemist", "man-white-hair", "眉毛是假的，别告诉他。", "His eyebrows are false. Do not tell him.", 8, 3070, "man", 8),
    108: ("艾米", "Amy", "珠宝匠", "Jeweller", "woman-blonde-hair", "能听见宝石说悄悄话。", "She hears gems whisper.", 11, 3080, "woman", 9),
}

NPCS = {
    501: ("小梅", "May", "guide", "woman", "", "girl", "欢迎来到山城！", "Welcome to the crag!"),
    502: ("老市长", "The Old Mayor", "mayor", "man", "", "old-man", "这座城市需要一家好店。", "This city needs a good shop."),
    503: ("黑市商人", "Black Marketeer", "marketeer", "man", "", "ninja", "我什么都没看见，您呢？", "I have seen nothing. You?"),
    504: ("王家骑士", "Royal Knight", "knight", "man", "", "man-guard", "王国需要您的手艺。", "The kingdom needs your craft."),
    505: ("贵妇", "Noble Lady", "lady", "woman", "", "princess", "价钱不是问题。", "The price does not matter."),
    506: ("女冒险家", "Adventuress", "adventuress", "woman", "", "woman-mage", "我正要出发，快点！", "I am about to leave. Hurry!"),
    507: ("矿工", "Miner", "miner", "man", "", "man-construction-worker", "地下可没有商店。", "There are no shops below."),
    508: ("面包师", "Baker", "baker", "woman", "", "woman-cook", "用这把刀切面包，可以吗？", "May I cut bread with this sword?"),
}

SKINS = [("白皙", "Fair", "#ffe0c4"), ("暖色", "Warm", "#f6c79c"), ("小麦色", "Tan", "#dca070"), ("棕色", "Brown", "#a86c44"), ("深色", "Dark", "#74462e")]
HAIR_COLOURS = [("乌黑", "Black", "#3c3440"), ("栗色", "Chestnut", "#7a4a30"), ("金色", "Golden", "#f0b850"), ("火红", "Red", "#d4582c"),
                ("银白", "Silver", "#d8dce8"), ("海蓝", "Sea Blue", "#4a88b8")]
EYES = [("蓝眼睛", "Blue Eyes", "#4a80c0"), ("绿眼睛", "Green Eyes", "#4c9a5a"), ("棕眼睛", "Brown Eyes", "#7a4a28"), ("紫眼睛", "Violet Eyes", "#8a5cb8")]
HAIR_STYLES = {"man": [("利落短发", "Neat Hair"), ("蓬松卷发", "Tousled Hair"), ("浓密卷发", "Curls"), ("披肩直发", "Shoulder-Length Hair"),
                       ("冲天发", "Crest"), ("智者秃顶", "Sage's Crown")],
               "woman": [("披肩长发", "Long Hair"), ("丸子头", "Bun"), ("双辫", "Two Braids"), ("齐刘海短发", "Bob"), ("高马尾", "Ponytail"),
                         ("波浪长发", "Long Waves")]}
FACES = {"man": [("无胡须", "Clean-Shaven", ""), ("小胡子", "Moustache", "moustache"), ("大胡子", "Beard", "beard"), ("山羊胡", "Goatee", "goatee"),
                 ("圆眼镜", "Round Glasses", "glasses"), ("眼罩", "Eye Patch", "patch")],
         "woman": [("微笑", "Smile", "mouth_smile"), ("安静", "Calm", "mouth_flat"), ("活泼", "Lively", "mouth_open"), ("雀斑", "Freckles", "freckles"),
                   ("圆眼镜", "Round Glasses", "glasses"), ("眼罩", "Eye Patch", "patch")]}
CHEEKS = [("自然", "Natural", "#a04838"), ("樱桃红", "Cherry", "#c8303c"), ("桃色", "Peach", "#e07a6a")]
COLOURS = [("朱红", "Red", "#d8503c"), ("海蓝", "Blue", "#4a7cc0"), ("草绿", "Green", "#5a9a48"), ("米白", "Cream", "#ecdcb8"),
           ("紫罗兰", "Violet", "#9a6ac0"), ("炭黑", "Charcoal", "#544c5c"), ("金黄", "Golden", "#e8b040")]

# Slots of the figures that take one colour together.
SKIN = "head/hand_front/hand_behind"
HAIR = "hair/hair_behind/brows/beard/moustache"
SHIRT = "torso/skirt/upper_arm_front/upper_arm_behind/lower_arm_front/lower_arm_behind"
LEGS = "thigh_front/thigh_behind/shin_front/shin_behind"
FEET = "shoe_front/shoe_behind"

dresses = []


def dress(id, group, part, gender, chinese, english, slots="", val="", piece="", picture=None, **more):
    shown = picture or {"atlas": "ClotheIcon_atlas", "icon": "none"}
    dresses.append({"id": id, "name": text(chinese, english), "icon": shown["icon"], "atlas": piece, "is_show": int(group != 3),
                    "slot_man": slots, "slot_woman": slots, "type_1": group, "type_2": part, "gender": gender, "val": val, **more})
    return id


def priced(place):
    """The first ones belong to everybody; then gold; the finest cost gems."""
    if place < 2:
        return {"get_type": 1, "guide": 1}
    if place < 5:
        return {"get_type": 1, "price_money": cost(3 * place)}
    return {"get_type": 2, "price_diamond": 20 * place}


def shown(picture, name=None):
    return same("ClotheIcon_atlas", name or picture.split("/")[1], picture)


def write_dresses():
    same("ClotheIcon_atlas", "none", "icons/none")
    for gender, sex, first in ((1, "man", 1000), (2, "woman", 2000)):
        for place, (chinese, english, colour) in enumerate(SKINS):
            dress(first + 1 + place, 1, 1, gender, chinese, english, SKIN, colour, get_type=1, guide=1)
        for place, (chinese, english) in enumerate(HAIR_STYLES[sex], 1):
            dress(first + 20 + place, 1, 2, gender, f"{chinese}·{'男' if gender == 1 else '女'}", english, piece=f"hair_{sex}_{place}",
                  picture=shown(f"figures/hair_{sex}_{place}_front"), **priced(max(0, place - 4)))
        for place, (chinese, english, colour) in enumerate(HAIR_COLOURS):
            dress(first + 41 + place, 1, 3, gender, chinese + "发色", f"{english} Hair", HAIR, colour, **priced(max(0, place - 2)))
        for place, (chinese, english, picture) in enumerate(FACES[sex], 1):
            dress(first + 60 + place, 1, 4, gender, chinese, english, piece=picture and f"face_{picture}",
                  picture=picture and shown(f"figures/{picture}") or None, **priced(max(0, place - 4)))
        for place, (chinese, english, colour) in enumerate(CHEEKS):
            dress(first + 71 + place, 1, 5, gender, chinese, english, "mouth", colour, get_type=1, guide=1)
        for place, (chinese, english, colour) in enumerate(EYES):
            dress(first + 81 + place, 1, 8, gender, chinese, english, "iris", colour, get_type=1, guide=1)
    for part, first, chinese, english, slots in ((20, 3000, "上衣", "Shirt", SHIRT), (21, 3100, "长裤", "Trousers", LEGS), (23, 3300, "鞋", "Shoes", FEET)):
        for place, (colour, colour_english, value) in enumerate(COLOURS):
            dress(first + 1 + place, 2, part, 0, colour + chinese, f"{colour_english} {english}", slots, value, **priced(place))
    coats = [("店主围裙", "Shopkeeper's Apron", "apron"), ("条纹毛衣", "Striped Jumper", "striped"), ("绅士马甲", "Gentleman's Waistcoat", "waistcoat"),
             ("碎花长衫", "Flowered Tunic", "flowers")]
    for place, (chinese, english, picture) in enumerate(coats, 1):
        drawing = f"{picture}_front" if picture == "apron" else f"coat_{picture}_front"
        dress(3010 + place, 2, 20, 0, chinese, english, piece=f"coat_{picture}", picture=shown(f"figures/{drawing}"), **priced(place))
    hats = [("无帽子", "No Hat", ""), ("便帽", "Cap", "hat_cap"), ("头巾", "Bandana", "hat_bandana"), ("草帽", "Straw Hat", "hat_straw"),
            ("尖帽", "Pointed Hat", "hat_pointed"), ("贝雷帽", "Beret", "hat_beret"), ("花环", "Flower Wreath", "hat_wreath"),
            ("厨师帽", "Chef's Hat", "hat_chef"), ("礼帽", "Top Hat", "hat_top")]
    for place, (chinese, english, picture) in enumerate(hats):
        dress(3201 + place, 2, 22, 0, chinese, english, piece=picture, picture=picture and shown(f"figures/{picture}") or None, **priced(place))
    held = [("无手持", "Empty Hands", ""), ("店主的扫帚", "Shopkeeper's Broom", "broom"), ("幸运账本", "Lucky Ledger", "book")]
    icon("broom", "fluent-emoji-flat:broom")
    for place, (chinese, english, picture) in enumerate(held):
        dress(3501 + place, 2, 25, 0, chinese, english, piece=picture and f"hold_{picture}", picture=picture and shown(f"icons/{picture}") or None, **priced(place))
    # Equipment as heroes wear it.
    for id, kind, _, (_, chinese, english, *_) in all_drawings():
        if kind in DRESSED:
            picture = f"equip_{english.lower().replace(' ', '_').replace(chr(39), '')}"
            dress(id, 3, DRESSED[kind], 0, chinese, english, piece=picture, picture=shown(f"icons/{picture}"))
    table("dress", "dressconfig", dresses,
          {"atlas": "piece of a figure", "slot_man": "slots that take the colour", "type_1": "1 appearance; 2 fashion; 3 equipment",
           "gender": "0 both", "val": "colour", "get_type": "1 gold; 2 gems; 3 offer; 4 elsewhere", "guide": "1 belongs to everybody"})


def look(sex, seed):
    """Dress ids of a townsperson; the same number always gives the same one."""
    first = 1000 if sex == "man" else 2000
    def pick(base, count, step):
        return base + 1 + seed * step % count
    return {"model_path": f"SkeletonData{sex}", "model_color": pick(first, 5, 3), "hair": pick(first + 20, 6, 5),
            "hair_color": pick(first + 40, 5, 2), "face": pick(first + 60, 5, 1), "face_color": first + 71,
            "eyes_color": pick(first + 80, 4, 3), "upper": pick(3010, 4, 1) if seed % 3 == 1 else pick(3000, 7, 3), "lower": pick(3100, 7, 5), "shoes": pick(3300, 7, 2),
            "head_hat": 0 if seed % 3 else pick(3201, 8, 1)}


PETS = [(1, "橘猫", "Ginger Cat", "pet_cat", 12), (2, "小狗", "Puppy", "pet_dog", 16), (3, "猫头鹰", "Owl", "pet_owl", 14),
        (4, "小龙", "Little Dragon", "pet_dragon", 18)]


def write_looks(monsters):
    rows = [{"id": 10001, "type": 1, "name": text("店主", "Shopkeeper"), **look("man", 1), "model_color": 1002, "face": 1061,
             "hair": 1022, "hair_color": 1042, "eyes_color": 1081, "upper": 3011, "lower": 3102, "shoes": 3304},
            {"id": 20001, "type": 2, "name": text("店主"), **look("woman", 2), "face": 2061, "hair_color": 2044,
             "eyes_color": 2082, "upper": 3011, "lower": 3104, "shoes": 3301},
            {"id": 30001, "type": 3, "name": text("市民", "Citizen"), **look("man", 4)},
            {"id": 40001, "type": 4, "name": text("市民"), **look("woman", 5)},
            {"id": 60000, "type": 6, "name": text(NPCS[501][0], NPCS[501][1]), **look("woman", 7)}]
    for id, (chinese, english, *_, sex, seed) in WORKERS.items():
        rows.append({"id": 30000 + id, "type": 3 if sex == "man" else 4, "name": text(chinese, english), **look(sex, seed * 4 + 1)})
    for id, (chinese, english, _, sex, *_) in NPCS.items():
        rows.append({"id": 50000 + id, "type": 5 if sex == "man" else 6, "name": text(chinese, english), **look(sex, id * 3)})
    for id, chinese, english, path, _ in PETS:
        rows.append({"id": 70000 + id, "type": 7, "name": text(chinese, english), "model": 1, "model_path": path})
    for id, chinese, english, path in monsters:
        rows.append({"id": id, "type": 8, "name": text(chinese, english), "model": 1, "model_path": path, "monster_action": id})
    table("outward_database", "modelconfig", rows, {"type": "2 4 6 are women", "model": "1: cannot be dressed", "model_path": "figure"})
    table("pet", "PetConfig", [{"id": id, "model": 70000 + id, "pet_music_id": 301 if id == 1 else 302, "moveSpeed": float(speed)}
                               for id, _, _, _, speed in PETS], {"moveSpeed": "ten times the speed"})


def write_workers():
    rows = []
    for id, (chinese, english, profession, profession_english, portrait, about, about_english, level, building, _, place) in WORKERS.items():
        made = [drawing for drawing, kind, _, (at, *_) in all_drawings() if id in makers(kind, at)]
        face = icon(f"worker_{id}", f"fluent-emoji-flat:{portrait}", atlas="portrait_atlas")
        sign = {"铁匠": "hammer", "裁缝": "yarn", "药剂师": "potion_green", "木匠": "bow", "甲匠": "breastplate", "工具匠": "tools",
                "铳匠": "crossbow", "炼金师": "potion_red", "珠宝匠": "ring"}[profession]
        gold = 0 if level == 1 else cost(level, 0.8)
        rows.append({"id": id, "name": text(chinese, english), "profession": text(profession, profession_english), "type": place,
                     "icon": face["icon"], "profession_icon": same("worker_atlas", sign, f"icons/{sign}")["icon"],
                     "desc": text(about, about_english), "show_level": max(1, level - 2), "level": level, "cost_money": gold,
                     "cost_diamond": gems(gold) if gold else 0, "build_id": building, "build_level_id": 1, "equipment_id": made,
                     "locked": int(level > 1), "get_type": 3, "lock_des": text("升级店铺即可招募", "Rise in level to recruit"),
                     "connect_build_id": building, "model": 30000 + id})
        item(170000 + id, KIND_WORKER, f"推荐信：{chinese}", f"Letter of {english}", about, about_english, None, rarity=3,
             picture=face["icon"], atlas="portrait_atlas", effect=id)
    table("artisan_item", "WorkerConfig", rows,
          {"get_type": "1 prize wheel; 2 elsewhere; 3 gold or gems; 4 seven days; 5 building; 6 gift pack", "level": "shopkeeper level"})
    table("artisan_update", "WorkerUpConfig", [
        {"artisan_lv": level, "artisan_exp": round(30 * 1.24 ** (level - 1)) if level < 25 else round(30 * 1.24 ** 24 * 1.12 ** (level - 25)),
         "crafting_speed_bonus": float(100 * (level - 1) + 5 * (level - 1) ** 2)} for level in range(1, 41)],
        {"crafting_speed_bonus": "hundredths of a percent"})
    table("artisan_npc", "ArtisanNPCConfigData", [
        {"id": id, "name": text(chinese, english), "type": 1 if id == 501 else 2,
         "icon": icon(f"npc_{id}", f"fluent-emoji-flat:{portrait}", atlas="portrait_atlas")["icon"], "desc": text(line, line_english),
         "model": 60000 if id == 501 else 50000 + id, "union_task_desc": text(line)}
        for id, (chinese, english, _, _, _, portrait, line, line_english) in NPCS.items()])


def makers(kind, level):
    from equipment import CLASSES
    return CLASSES[kind][3] if level >= 5 else CLASSES[kind][3][:1]


MEN = [("阿尔宾", "Albin"), ("巴斯蒂安", "Bastian"), ("卡斯帕", "Caspar"), ("德里克", "Derrick"), ("埃利亚斯", "Elias"), ("芬恩", "Finn"),
       ("格雷戈", "Gregor"), ("亨里克", "Henrik"), ("伊万", "Ivan"), ("约纳斯", "Jonas"), ("科尔", "Kol"), ("莱夫", "Leif"), ("马格努斯", "Magnus"),
       ("尼尔斯", "Nils"), ("奥斯卡", "Oscar"), ("佩德罗", "Pedro"), ("昆汀", "Quentin"), ("鲁本", "Ruben"), ("斯文", "Sven"), ("提奥", "Theo"),
       ("乌尔里希", "Ulrich"), ("维克多", "Victor"), ("沃尔特", "Walter"), ("泽维尔", "Xavier"), ("约克", "York"), ("赞恩", "Zane"),
       ("安塞尔", "Ansel"), ("布拉姆", "Bram"), ("克莱", "Clay"), ("迪恩", "Dean")]
WOMEN = [("阿黛尔", "Adele"), ("碧安卡", "Bianca"), ("克拉拉", "Clara"), ("多拉", "Dora"), ("艾尔莎", "Elsa"), ("弗蕾雅", "Freya"), ("格蕾塔", "Greta"),
         ("海蒂", "Heidi"), ("伊索德", "Isolde"), ("朱诺", "Juno"), ("卡娅", "Kaja"), ("莉娜", "Lina"), ("米拉", "Mira"), ("诺拉", "Nora"),
         ("奥菲莉亚", "Ophelia"), ("佩特拉", "Petra"), ("奎因", "Quinn"), ("罗莎", "Rosa"), ("西尔维", "Sylvie"), ("蒂尔达", "Tilda"), ("乌娜", "Una"),
         ("薇拉", "Vera"), ("威尔玛", "Wilma"), ("仙妮", "Xenia"), ("伊尔莎", "Ylsa"), ("佐伊", "Zoe"), ("安雅", "Anya"), ("布丽塔", "Britta"),
         ("科拉", "Cora"), ("黛西", "Daisy")]

# What customers say: condition -> lines. Every role type of customers knows them.
CUSTOMERS = {
    1: [("空空的架子……我来早了？", "Empty shelves ... Am I too early?"), ("也许明天就有货了。", "Perhaps tomorrow there will be something.")],
    2: [("就是它！我要了！", "That is the one! I will take it!"), ("终于找到了！", "Found it at last!"), ("这手艺，真不错。", "Now that is craftsmanship.")],
    3: [("没有我想要的……", "Not what I am looking for ..."), ("我再去别家看看。", "I will try somewhere else.")],
    4: [("队伍太长了，我改天再来。", "What a queue. Another day, then."), ("排到我，天都黑了。", "It will be night before it is my turn.")],
    5: [("咦，这个真漂亮。", "Oh, this is pretty."), ("这家店布置得真用心。", "Somebody cares about this shop."), ("这要是在我家就好了。", "I wish I had that at home.")],
    6: [("哎哟，对不起！", "Oops, sorry!"), ("您先请。", "After you.")],
    7: [("听说这里有好东西。", "They say there are fine things here."), ("进去看看吧。", "Let us have a look inside.")],
    8: [("嗯？有事吗？", "Hm? Yes?"), ("别戳我，我在想价格。", "Do not poke me. I am thinking about prices.")],
    11: [("门在哪？", "Where is the door?"), ("怎么进不去？", "Why can I not get in?")],
    12: [("好可爱！它叫什么？", "How sweet! What is its name?"), ("我能带它回家吗？", "May I take it home?")],
    15: [("我走不到那个架子！", "I cannot get to that shelf!")],
    16: [("我走不到柜台啊", "I cannot get to the counter")],
}
FIGHTERS = {1: [("这把剑见过血吗？", "Has this blade seen battle?"), ("护甲越重，我越安心。", "The heavier the armour, the better I sleep.")],
            2: [("安静、轻便、锋利，有吗？", "Quiet, light and sharp. Do you have that?"), ("我从后门走，习惯了。", "I will take the back door. Old habit.")],
            3: [("这里有魔力的味道。", "It smells of magic in here."), ("别碰那瓶，它醒着。", "Do not touch that bottle. It is awake.")]}
KEEPER = {9: [("把架子擦一擦。", "Let us dust the shelves."), ("今天会是好日子。", "This will be a good day."), ("这个该摆在哪呢？", "Now where should this go?")],
          10: [("欢迎光临！", "Welcome!"), ("请随便看看。", "Please look around."), ("新货刚到！", "Fresh from the forge!")],
          13: [("架子空了，快开工！", "The shelves are empty. To work!"), ("得让威廉加加班了。", "William will have to stay longer.")],
          14: [("好了，回柜台去。", "Right, back to the counter."), ("检查完毕！", "All in order!")]}


def write_talk():
    rows = []

    def say(role, condition, lines):
        for chinese, english in lines:
            rows.append({"id": len(rows) + 1, "hero_type": role, "level_min": 1, "level_max": 999, "conditions": condition,
                         "talk": text(chinese, english), "wight": 10})
    for role in (1, 2, 3, 5):
        for condition, lines in CUSTOMERS.items():
            say(role, condition, lines)
    for role, lines in FIGHTERS.items():
        say(role, 5, lines)
    for condition, lines in KEEPER.items():
        say(4, condition, lines)
    say(5, 99, [("王国正在招募勇士，我需要最好的装备。", "The kingdom calls for heroes. I need your best."), ("战场可不等人！", "Battles do not wait!")])
    say(5, 100, [("价钱随您开，东西要好。", "Name your price, if the piece is fine."), ("我听说您有一件珍品……", "I have heard that you own a rarity ...")])
    for id, (*_, about, about_english, _, _, _, _) in WORKERS.items():
        say(6, 100 + id, [("这里需要帮手吗？", "Could you use a hand here?"), ("看看我的手艺吧！", "Let me show you what I can do!")])
    table("aiTalk", "AITalkConfig", rows,
          {"hero_type": "1 to 3 heroes by type; 4 shopkeeper; 5 customers; 6 workers", "conditions": "TalkConditionType"})

    strolls = []
    for family, count, talk in ((1000, 4, 5), (2000, 4, 2), (3000, 4, 3), (4000, 2, 12), (5000, 5, 14)):
        for number in range(1, count + 1):
            strolls.append({"id": family + number, "weight_1_lv": [1, 10], "weight_1": [50, 30, 15, 5, 5][number - 1],
                            "weight_2_lv": [11, 99], "weight_2": [30, 30, 25, 15, 10][number - 1], "aitalk_times": min(3, number),
                            "furniture1_probability": 30, "furniture2_probability": 25, "pets_probability": 40,
                            "end_probability": 50, "talk_type": talk})
    table("aistroll", "AITalkProbConfig", strolls,
          {"id": "from 1001 decorations; 2001 finds; 3001 does not find; 4001 pets; 5001 shopkeeper; one after another"})
    names = zip(MEN, WOMEN)
    table("name", "NameConfig", [{"id": id, "male_name": text(*man), "female_name": text(*woman)} for id, (man, woman) in enumerate(names, 1)])
    moves = [("idle", "look_around", "walk", "refuse", "cheer", "admire", "admire", "pet", "talk"),
             ("idle", "stretch", "walk", "refuse", "nod", "think", "think", "pet", "bargain")]
    columns = ["normal_standby", "special_standby", "normal_walking", "rejected", "successful_transaction", "ornamental_furniture",
               "ornamental_shelves", "ornamental_pets", "haggle"]
    table("action_shop", "IndoorRoleActionConfig", [
        {"id": 10 * gender + number, "gender": gender, **dict(zip(columns, row))} for gender in (1, 2) for number, row in enumerate(moves, 1)],
        {"normal_standby": "movements of data/figures"})


def write(monsters):
    write_dresses()
    write_looks(monsters)
    write_workers()
    write_talk()


# The shopkeeper level at which each worker comes.
LEVELS = {id: row[7] for id, row in WORKERS.items()}
