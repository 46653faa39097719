"""Heroes, their talents and skills, and the places that they explore."""
from equipment import MOVES, STAT_WEIGHTS, action, power
from items import KIND_HERO, item, trophy
from table import icon, smooth, table, text

FIGHTER, ROGUE, SAGE = 1, 2, 3

# Base professions and those they rise to: names, type, grade, previous, equipment of the six slots, skills, growth, icon, level.
PROFESSIONS = {
    1001: ("佣兵", "Mercenary", FIGHTER, 1, 0, [[1, 2], [9, 10], [12, 13], [14], [17], []], (1, 4, 0), (1.2, 1, 1), "swordman", "iron", 1,
           "打过三场仗，赢了两场半。", "Three battles, two and a half of them won."),
    1002: ("猎人", "Hunter", ROGUE, 1, 0, [[3, 4], [9, 11], [13], [15], [17], []], (2, 5, 0), (0.9, 1.2, 0.8), "bowman", "green", 1,
           "能听见三里外的早餐。", "Hears breakfast from three miles away."),
    1003: ("学徒法师", "Apprentice", SAGE, 1, 0, [[7, 8], [11], [13], [18], [17], []], (3, 6, 0), (0.8, 1.3, 0.7), "wizard-staff", "purple", 1,
           "会两个法术，其中一个是故意的。", "Knows two spells, one of them on purpose."),
    1004: ("矿工", "Miner", FIGHTER, 1, 0, [[2, 6], [10, 9], [12], [16], [19], []], (1, 4, 0), (1.3, 0.9, 1.1), "miner", "bronze", 9,
           "墙？什么墙？", "A wall? What wall?"),
    1005: ("窃贼", "Thief", ROGUE, 1, 0, [[1, 4], [9], [13], [20], [17], []], (2, 5, 0), (0.8, 1.1, 0.8), "robber", "#6c6490", 13,
           "您的钱包？在这儿，刚捡到的。", "Your purse? Here. I just found it."),
    1006: ("草药师", "Healer", SAGE, 1, 0, [[2, 7], [11], [13], [18], [22], []], (3, 7, 0), (1.1, 0.8, 0.9), "caduceus", "green", 17,
           "药很苦，但笑话很甜。", "Bitter medicine, sweet jokes."),
    2001: ("骑士", "Knight", FIGHTER, 2, 1001, [[1, 2], [10], [12], [16], [14], [23]], (1, 4, 8), (1.5, 1.2, 1.4), "black-knight-helm", "steel", 1,
           "礼貌、可靠、哐当作响。", "Polite, reliable, and he rattles."),
    2002: ("神射手", "Marksman", ROGUE, 2, 1002, [[3, 5], [9], [13], [15], [17], [22]], (2, 5, 9), (1.1, 1.6, 0.9), "archer", "green", 1,
           "从不浪费一支箭。", "Never wastes an arrow."),
    2003: ("大法师", "Archmage", SAGE, 2, 1003, [[7, 8], [11], [13], [18], [17], [22]], (3, 6, 10), (1, 1.8, 0.9), "wizard-face", "purple", 1,
           "三百岁，看起来只有两百九。", "300 years old and looks 290."),
    2004: ("炮手", "Cannoneer", FIGHTER, 2, 1004, [[6, 5], [10], [12], [16], [19], [21]], (1, 4, 9), (1.6, 1.3, 1.2), "cannon-shot", "bronze", 1,
           "请大声说话。", "Please speak up."),
    2005: ("影舞者", "Shadow Dancer", ROGUE, 2, 1005, [[1, 4], [9], [13], [20], [17], [21]], (2, 5, 8), (1, 1.6, 0.9), "ninja-heroic-stance", "#6c6490", 1,
           "刚才还在这里。", "Was here a moment ago."),
    2006: ("圣贤", "High Priest", SAGE, 2, 1006, [[2, 7], [11], [13], [18], [22], [23]], (3, 7, 10), (1.4, 1, 1.2), "sun-priest", "gold", 1,
           "祝福免费，绷带另算。", "Blessings are free. Bandages are extra."),
}

# Names, monsters with their pictures, boss, recommended power of one hero on easy, shopkeeper level, scene.
AREAS = [
    ("低语森林", "Whispering Woods", [("灰狼", "Grey Wolf", "wolf-head"), ("蘑菇怪", "Mushroom Man", "mushrooms"), ("树精", "Treant", "evil-tree")], ("狼王", "Wolf King", "wolf-howl"), "forest", "green"),
    ("废弃矿坑", "Old Mine", [("洞穴蝙蝠", "Cave Bat", "evil-bat"), ("齿轮傀儡", "Cog Golem", "robot-golem"), ("地精矿工", "Goblin Digger", "goblin-head")], ("地精工头", "Goblin Foreman", "goblin"), "mine-wagon", "bronze"),
    ("雾沼", "Misty Bog", [("沼泽蜥蜴", "Bog Lizard", "lizardman"), ("毒蛙", "Poison Frog", "frog"), ("鬼火", "Will-o'-the-Wisp", "burning-meteor")], ("三头水蛇", "Hydra", "hydra"), "swamp", "teal"),
    ("白牙山口", "Whitefang Pass", [("雪狐", "Snow Fox", "fox-head"), ("冰元素", "Ice Spirit", "ice-golem"), ("雪人", "Yeti", "troll")], ("霜巨人", "Frost Giant", "giant"), "peaks", "ice"),
    ("沉眠王陵", "Sleeping Kings", [("骷髅兵", "Skeleton", "skeleton"), ("木乃伊", "Mummy", "mummy-head"), ("游魂", "Wandering Soul", "ghost")], ("无冕之王", "Uncrowned King", "crowned-skull"), "egyptian-temple", "gold"),
    ("余烬火山", "Mount Ember", [("火蜥蜴", "Salamander", "salamander"), ("熔岩怪", "Lava Beast", "rock-golem"), ("小恶魔", "Imp", "imp")], ("炎魔", "Fire Demon", "daemon-skull"), "volcano", "fire"),
    ("碎星海湾", "Starbreak Bay", [("巨蟹", "Giant Crab", "crab"), ("海盗", "Pirate", "pirate-captain"), ("海妖", "Siren", "mermaid")], ("深海巨妖", "Kraken", "giant-squid"), "island", "blue"),
    ("龙脊天塔", "Dragonspine", [("幼龙", "Young Dragon", "wyvern"), ("石像鬼", "Gargoyle", "gargoyle"), ("风暴鹰", "Storm Eagle", "eagle-head")], ("古龙", "Ancient Dragon", "dragon-head"), "defense-satellite", "red"),
]
LEVEL_OF_AREA = [1, 5, 9, 13, 17, 21, 26, 31]

# id: names, kind of skill (1 plain; 2 anger), power in percent, description, its translation, icon.
SKILLS = {
    1: ("斩击", "Strike", 1, 100, "对一名敌人造成伤害。", "Hits one enemy.", "sword-slice", "steel"),
    2: ("射击", "Shot", 1, 100, "对一名敌人造成伤害。", "Hits one enemy.", "high-shot", "wood"),
    3: ("魔弹", "Magic Bolt", 1, 105, "对一名敌人造成魔法伤害。", "Hits one enemy with magic.", "bolt-spell-cast", "purple"),
    4: ("旋风斩", "Whirlwind", 2, 160, "怒气：对所有敌人造成伤害。", "Anger: hits all enemies.", "spinning-sword", "steel"),
    5: ("箭雨", "Rain of Arrows", 2, 150, "怒气：对所有敌人造成伤害。", "Anger: hits all enemies.", "arrow-cluster", "green"),
    6: ("陨石术", "Meteor", 2, 220, "怒气：重创一名敌人并使其燃烧。", "Anger: hits one enemy hard and burns him.", "burning-meteor", "fire"),
    7: ("治愈之光", "Healing Light", 2, 0, "怒气：恢复全队生命。", "Anger: heals the whole party.", "healing", "green"),
    8: ("坚守", "Stand Fast", 3, 0, "战斗开始时获得护盾。", "Begins the fight with a shield.", "vibrating-shield", "blue"),
    9: ("弱点洞察", "Keen Eye", 3, 0, "暴击时伤害更高。", "Critical hits do more harm.", "bullseye", "red"),
    10: ("奥术涌动", "Arcane Surge", 3, 0, "每三回合攻击提高。", "Attack rises every third round.", "magic-swirl", "purple"),
    20: ("撕咬", "Bite", 1, 100, "怪物的普通攻击。", "A monster's plain attack.", "sharp-smile", "bone"),
    21: ("怒吼", "Roar", 2, 170, "头目的怒气技能。", "The anger of a boss.", "sonic-shout", "red"),
}

# id: names, kind (1 good; 2 bad), icon, colours, effect
BUFFS = {
    1: ("护盾", "Shield", 1, "vibrating-shield", "blue", 4008), 2: ("勇气", "Courage", 1, "sword-brandish", "red", 4012),
    3: ("再生", "Regeneration", 1, "healing", "green", 0), 4: ("疾风", "Haste", 1, "wind-hole", "teal", 0),
    11: ("中毒", "Poison", 2, "poison-bottle", "green", 4009), 12: ("燃烧", "Burning", 2, "flame", "fire", 4010),
    13: ("眩晕", "Stunned", 2, "knocked-out-stars", "gold", 4011), 14: ("破甲", "Broken Armour", 2, "cracked-shield", "iron", 0),
}

# Talent effects by type: text with a place for the value, description.
EFFECTS = {
    1: ("生命+{0}%", "Health +{0}%"), 2: ("攻击+{0}%", "Attack +{0}%"), 3: ("防御+{0}%", "Defence +{0}%"), 4: ("速度+{0}%", "Speed +{0}%"),
    5: ("命中+{0}%", "Accuracy +{0}%"), 6: ("闪避+{0}%", "Dodge +{0}%"), 7: ("暴击+{0}%", "Critical +{0}%"), 8: ("韧性+{0}%", "Toughness +{0}%"),
    12: ("探险时间-{0}%", "Expeditions take {0}% less time"), 13: ("休息时间-{0}%", "Rests {0}% less"), 14: ("获得经验+{0}%", "Experience +{0}%"),
    15: ("带回材料+{0}%", "Brings home {0}% more"),
    19: ("三名战士同行：攻击+{0}%", "With three fighters: attack +{0}%"), 20: ("三名游侠同行：暴击+{0}%", "With three rogues: critical +{0}%"),
    21: ("三名智者同行：生命+{0}%", "With three sages: health +{0}%"),
}
KINDS = ["利刃", "钝器", "弓弩", "手铳", "长铳", "重炮", "炼金武器", "炸弹", "轻甲", "重甲", "外衣", "头盔", "帽子", "护手", "轻装裤", "护腿", "鞋子",
         "药剂", "工具", "暗器", "投掷武器", "首饰", "盾牌"]

TALENTS = [  # names, quality, effects (type, percent)
    ("强壮", "Strong", 1, [(1, 10)]), ("勇猛", "Bold", 1, [(2, 8)]), ("坚韧", "Sturdy", 1, [(3, 10)]), ("敏捷", "Nimble", 1, [(4, 8)]),
    ("早起的人", "Early Riser", 1, [(13, 15)]), ("好学", "Quick Learner", 1, [(14, 15)]),
    ("剑术家", "Swordsman", 2, [(26, 20), (2, 5)]), ("弓箭大师", "Master Archer", 2, [(28, 20), (5, 10)]), ("爆破专家", "Demolitionist", 2, [(33, 25), (2, 5)]),
    ("铁布衫", "Iron Skin", 2, [(35, 20), (3, 8)]), ("拾荒者", "Scavenger", 2, [(15, 20)]), ("探路者", "Pathfinder", 2, [(12, 15), (4, 5)]),
    ("武器专精", "Weapon Master", 3, [(51, 15), (2, 10), (7, 8)]), ("铠甲专精", "Armour Master", 3, [(52, 15), (3, 10), (1, 8)]),
    ("幸运儿", "Lucky One", 3, [(7, 15), (6, 10), (15, 15)]),
    ("战团领袖", "Warband Leader", 4, [(2, 15), (1, 12), (51, 15), (19, 12)]), ("暗影议会", "Shadow Council", 4, [(7, 20), (4, 12), (46, 25), (20, 12)]),
    ("贤者之环", "Circle of Sages", 4, [(1, 20), (8, 15), (43, 25), (21, 15)]),
]

HERO_LEVELS = 40


def equipment_level(hero_level):
    return min(10, 1 + hero_level // 4)


def area_power(area, difficulty):
    """Recommended power of one hero: what the equipment and level of that part of the game give."""
    tier = min(10, 1 + 1.25 * (area - 1) + 0.6 * (difficulty - 1))
    return smooth(60 + 4.2 * power(tier))


def monster_id(area, place):
    """The nth monster of an area; the boss is the fourth."""
    return 80000 + 100 * area + place


def monsters():
    for area, (*_, common, boss, _, colours) in enumerate(AREAS, 1):
        for place, (chinese, english, source) in enumerate([*common, boss], 1):
            yield monster_id(area, place), area, place, chinese, english, source, colours


def write_professions():
    rows = []
    for id, (chinese, english, kind, grade, before, slots, skills, growth, source, colours, _, about, about_english) in PROFESSIONS.items():
        shown = icon(f"profession_{id}", f"game-icons:{source}", colours)
        costs = {"cost_item1_id": 110000 + kind, "cost_item1_num": 3, "cost_item2_id": trophy(3, kind), "cost_item2_num": 20,
                 "cost_item3_id": trophy(4, kind), "cost_item3_num": 10} if before else {}
        rows.append({"id": id, "name": text(chinese, english), "position": 1 if kind == FIGHTER else 2 if kind == ROGUE else 3,
                     "initSex": 1 + id % 2, "dress_b": [1001, 1021, 1041, 1061, 1071, 1081], "dress_g": [2001, 2021, 2041, 2061, 2071, 2081],
                     "ocp_story": text(about, about_english), "atlas": shown["atlas"], "ocp_icon": shown["icon"], "type": kind,
                     "hero_grade": grade, "pre_profession": before, "aptitude_need": 30 if before else 0, "level_need": 15 if before else 1,
                     **costs, **{f"equip{number}": slot for number, slot in enumerate(slots, 1)},
                     **{f"id_skill{number}": skill for number, skill in enumerate(skills, 1)},
                     **{f"grew_{stat}": float(value) for stat, value in zip(("hp", "atk", "def"), growth)}, "gene_num": 5 * grade})
        item(180000 + id, KIND_HERO, f"英雄契约：{chinese}", f"Hero's Contract: {english}", about, about_english, None, rarity=2 + grade,
             picture=shown["icon"], effect=id)
    table("hero_profession", "HeroProfessionConfigData", rows,
          {"type": "1 fighters; 2 rogues; 3 sages", "equip1": "kinds of equipment", "level_need": "hero level of the change"})

    attributes = []
    for id, (chinese, _, kind, grade, _, _, _, (health, attack, defence), *_) in PROFESSIONS.items():
        for level in range(1, HERO_LEVELS + 1):
            base = 6 * (1 + 0.16 * (level - 1)) * (1 + 0.0035 * (level - 1) ** 2) * (1 + 0.2 * (grade - 1))
            stats = {"hp_basic": 20 * base * health, "atk_basic": base * attack, "def_basic": base * 0.8 * defence, "spd_basic": base * (0.4, 0.7, 0.5)[kind - 1],
                     "acc_basic": base * (0.5, 0.7, 0.6)[kind - 1], "dodge_basic": base * (0.3, 0.7, 0.4)[kind - 1], "cri_basic": base * (0.3, 0.5, 0.3)[kind - 1],
                     "tough_basic": base * (0.6, 0.3, 0.4)[kind - 1], "ment_dmg": base * 0.5 if kind == SAGE else 0}
            attributes.append({"id": id * 100 + level, "lv": level, "profession_id": id, "name": text(chinese),
                               **{stat: round(stats.get(stat, 0)) for stat in STAT_WEIGHTS}})
    table("hero_attributes", "HeroAttributeConfigeData", attributes)
    table("hero_upgrade", "heroupgradeconfig", [
        {"level": level, "exp": (exp := smooth(40 * 1.22 ** (level - 1))), "exp_r": smooth(exp * 1.15), "exp_sr": smooth(exp * 1.35), "exp_ssr": smooth(exp * 1.6),
         "equip_lv": equipment_level(level), "dismissal_cost": 2 + level // 4} for level in range(1, HERO_LEVELS + 1)],
        {"exp_r": "by rarity", "equip_lv": "highest equipment", "dismissal_cost": "gems"})
    table("hero_occupation", "HeroOccupationDataConfig", [
        {"id": id, "name": text(chinese), "order": order, "ocp_style": kind, "ocp_story": text(about), "atlas": "icons", "ocp_icon": f"profession_{id}",
         "level_skill1": 1, "level_skill2": 5, "level_skill3": 15, "eqiup6_unlock": 15,
         "up_list": [other for other, row in PROFESSIONS.items() if row[4] == id], "level_need": 15 if grade > 1 else 1,
         "hp_basic": round(120 * growth[0]), "hp_grow": 12.0 * growth[0], "atk_basic": round(6 * growth[1]), "atk_grow": 1.2 * growth[1],
         "arm_basic": round(5 * growth[2]), "arm_grow": 1.0 * growth[2], "spd_basic": 3, "spd_grow": 0.4, "evd_basic": 2, "evd_grow": 0.3,
         "cri_basic": 2, "cri_grow": 0.3, "res_basic": 2, "res_gorw": 0.3, "cost_item1_id": 110000 + kind if grade > 1 else 0, "cost_item1_num": 3 if grade > 1 else 0,
         **{f"equip{number}": slot for number, slot in enumerate(slots, 1)}, **{f"id_skill{number}": skill for number, skill in enumerate(skills, 1)}}
        for order, (id, (chinese, _, kind, grade, _, slots, skills, growth, _, _, _, about, _)) in enumerate(PROFESSIONS.items(), 1)])


def write_talents():
    effects = dict(EFFECTS)
    for number, kind in enumerate(KINDS, 1):
        effects[25 + number] = (f"{kind}属性+{{0}}%", None)
    for number, (chinese, english) in {51: ("武器属性+{0}%", "Weapons count {0}% more"), 52: ("护甲属性+{0}%", "Armour counts {0}% more")}.items():
        effects[number] = (chinese, english)
    from equipment import CLASSES
    for number in range(1, 24):
        effects[25 + number] = (effects[25 + number][0], f"{CLASSES[number][1]} count {{0}}% more")
    table("hero_talent_buff", "HeroBuffConfigData", [
        {"type": kind, "name": text(chinese, english), "desc": text(chinese)} for kind, (chinese, english) in sorted(effects.items())])
    rows = []
    for id, (chinese, english, quality, entries) in enumerate(TALENTS, 1):
        shown = icon(f"talent_{id}", "game-icons:" + ["biceps", "sword-brandish", "shield", "sprint", "sunrise", "open-book", "crossed-swords", "high-shot", "unlit-bomb",
                     "breastplate", "swap-bag", "treasure-map", "axe-sword", "armor-upgrade", "clover", "knight-banner", "hooded-assassin", "magic-swirl"][id - 1],
                     ["green", "blue", "purple", "gold"][quality - 1])
        row = {"id": id, "sort": id, "name": text(chinese, english), "skill_id": 100 + id, "type": 1, "quality": quality,
               "talent_skill_atlas": shown["atlas"], "talent_skill_icon": shown["icon"]}
        for number, (kind, value) in enumerate(entries, 1):
            row |= {f"entry{number}_type": kind, f"entry{number}_value_type": 1, f"entry{number}_value": value,
                    f"easy_txt_{number}": text(effects[kind][0])}
        rows.append(row)
    table("hero_talent_database", "HeroTalentDataBase", rows, {"entry1_value_type": "1: hundredths"})
    return rows


def write_skills(talents):
    shown = [{"id": id, "skill_name": text(chinese, english), "skill_dec": text(about, about_english),
              **{f"skill_{key}": value for key, value in icon(f"skill_{id}", f"game-icons:{source}", colours).items()}}
             for id, (chinese, english, _, _, about, about_english, source, colours) in SKILLS.items()]
    shown += [{"id": row["skill_id"], "skill_name": row["name"], "skill_dec": row["easy_txt_1"], "skill_atlas": row["talent_skill_atlas"],
               "skill_icon": row["talent_skill_icon"]} for row in talents]
    table("hero_skills_show", "HeroSkillShowConfig", shown)
    given = {4: None, 6: ("enemy", 12, 15, 3), 7: ("my", 3, 20, 2), 8: ("my", 1, 20, 2), 9: ("my", 2, 10, 99), 10: ("my", 2, 15, 3), 21: ("enemy", 14, 20, 2)}
    rows = []
    for id, (_, _, kind, percent, *_) in SKILLS.items():
        row = {"id": id, "priority": kind, "if_miss": int(kind == 1), "if_crit": int(kind != 3), "classification": kind, "trigger_percent": 100,
               "skill_object": 2 if id in (4, 5, 21) else 3 if id == 7 else 1, "attack_percent": percent, "cd": 0 if kind == 1 else 3}
        if given.get(id):
            side, buff, value, rounds = given[id]
            row |= {f"{side}_buff_id": [buff], f"{side}_buff_trigger_type": [1], f"{side}_buff_target": [1], f"{side}_buff_value_type": [1],
                    f"{side}_buff_value": [value], f"{side}_buff_max": [3], f"{side}_buff_times": [rounds]}
        rows.append(row)
    table("hero_skills", "HeroSkillConfig", rows,
          {"classification": "1 plain; 2 anger; 3 always", "skill_object": "1 one enemy; 2 all enemies; 3 own party", "attack_percent": "of attack"})
    shows = []
    for id, (chinese, _, kind, *_) in SKILLS.items():
        if kind == 3:
            continue
        for equip in (0, *range(1, 9)):
            moves = MOVES.get(equip, "punch")
            effect, sound, bullet = {"slash": (4001, 201, 0), "shoot": (4003, 203, 4004), "throw": (4003, 201, 4004), "punch": (4001, 202, 0)}[moves]
            if equip in (7, 8):
                bullet = 4013
            anger = {"anger_skill_prepare_effect_id": 4006, "anger_skill_prepare_life_time": 900, "anger_skill_prepare_audio_id": 204,
                     "anger_skill_prepare_next_time": 700} if kind == 2 else {}
            shows.append({"index": len(shows) + 1, "id": id, "equip_type": equip, "skill_name": text(chinese), "display_type": kind, **anger,
                          "skill_attack_effect_id": effect, "effect_trigger_time": 200, "skill_attack_audio": sound, "skill_attack_bullet": bullet,
                          "skill_attack_bullet_next_time": 250 if bullet else 0, "skill_attack_trigger_effect_id": 4005 if kind == 2 else 0,
                          "skill_attack_trigger_audio": 204 if kind == 2 else 0, "skill_attack_trigger_next_time": 200 if kind == 2 else 0,
                          "skill_attack_hit_effect_id": 4007 if id == 7 else 4002, "skill_attack_hit_audio": 205 if id == 7 else 202})
    table("hero_equip_skills_show", "CombatSkillsConfig", shows, {"equip_type": "kind of weapon; 0 none and monsters", "effect_trigger_time": "milliseconds"})
    table("buff", "BuffConfig", [
        {"id": id, "name": text(chinese, english), "type": kind, "num": 3, "priority": id,
         **{f"icon_{key}".replace("icon_icon", "icon"): value for key, value in icon(f"status_{id}", f"game-icons:{source}", colours).items()},
         "effect": effect, "flow_atlas": "icons", "flow_name": f"status_{id}"} for id, (chinese, english, kind, source, colours, effect) in BUFFS.items()],
        {"type": "1 good; 2 bad", "effect": "visual effect"})


def write_areas():
    instances, levels = [], []
    for area, (chinese, english, *_, source, colours) in enumerate(AREAS, 1):
        icon(f"area_{area}", f"game-icons:{source}", colours, atlas="Explore_atlas")
        common = [monster_id(area, place) for place in (1, 2, 3)]
        for kind in (1, 2):
            for difficulty in (1, 2, 3):
                strength = area_power(area, difficulty) * (1.25 if kind == 2 else 1)
                people = [3, 4, 5][difficulty - 1]
                minutes = [1, 4, 10, 20, 40, 75, 120, 180][area - 1] * [1, 1.6, 2.4][difficulty - 1] * (1.5 if kind == 2 else 1)
                amount = [4, 7, 11][difficulty - 1]
                row = {"id": area * 100 + kind * 10 + difficulty, "instance_name": text(chinese, english), "instance_group": area, "instance_type": kind,
                       "difficulty": difficulty, "scenes": f"battle_{area}", "instance_icon": f"area_{area}", "explore_time": smooth(60 * minutes),
                       "rest_time": smooth(20 * minutes), "treatment_time": smooth(40 * minutes), "refresh_interval": smooth(240 * minutes) if kind == 2 else 0,
                       "monster1_id": common[:1 + difficulty], "monster2_id": common[::-1][:1 + difficulty], "monster3_id": common, "boss_id": monster_id(area, 4),
                       "random_drop_id": 50000 + min(5, 1 + area // 2), "random_drop_times": difficulty, "subscription_drop_id": 10004, "subscription_drop_times": 1,
                       "team_strength": smooth(strength * people), "recommend_power": smooth(strength), "hero_exp": smooth(18 * 1.75 ** (area - 1) * (1 + 0.5 * (difficulty - 1)) * kind),
                       "instance_exp": 5 * difficulty * kind, "people_number": people, "position_open": list(range(1, people + 1)), "decreas_formula": 5}
                for place in (1, 2, 3):
                    row |= {f"drop{place}_id": trophy(area, place), f"drop{place}_num_min": amount - place, f"drop{place}_num_max": amount + 3 - place}
                instances.append(row)
        # Three things to bring home, two more difficulties, the boss and the way to the next area.
        effects = [(4, [1], 1, "可以寻找第一种材料", "The first material can be found"), (1, [1], 1, "第一种材料+{0}", "First material +{0}"),
                   (4, [2], 1, "可以寻找第二种材料", "The second material can be found"), (5, [area * 100 + 21], 1, "头目出现", "The boss appears"),
                   (3, [0], 10, "探险时间-{0}%", None), (4, [3], 1, "可以寻找第三种材料", "The third material can be found"),
                   (5, [(area + 1) * 100 + 21], 1, "通往下一个区域", "The way to the next area") if area < len(AREAS) else (6, [0], 10, "英雄经验+{0}%", "Hero experience +{0}%"),
                   (5, [area * 100 + 12, area * 100 + 22], 2, "解锁正常难度", "Normal difficulty"), (1, [2], 2, "第二种材料+{0}", "Second material +{0}"),
                   (2, [0], 15, "休息时间-{0}%", None), (5, [area * 100 + 13, area * 100 + 23], 3, "解锁困难难度", "Hard difficulty"),
                   (1, [3], 3, "第三种材料+{0}", "Third material +{0}"), (6, [0], 20, "英雄经验+{0}%", None)]
        gold = 0 if area == 1 else smooth(900 * 3.4 ** (area - 2))
        for level, (kind, targets, value, about, about_english) in enumerate(effects, 1):
            levels.append({"id": area * 100 + level, "instance_id": area, "instance_name": text(chinese), "unlock_gold": gold,
                           "unlock_diamond": 0 if area == 1 else round(8 * 1.9 ** (area - 1)), "instance_lv": level, "need_instance_exp": 10 * level + 15 * (level - 1) * area // 2,
                           "effect_type": kind, "effect_id": targets, "effect_num": value, "effect_atlas": "icons",
                           "effect_icon": {1: "crate", 2: "clock", 3: "hourglass", 4: "search", 5: "map", 6: "book"}[kind],
                           "effect_dec1": text(about, about_english), "effect_dec2": text(about)})
    table("instance", "ExploreInstanceConfigData", instances, {"instance_type": "1 materials; 2 boss", "explore_time": "seconds"})
    table("instance_lv", "ExploreInstanceLvConfigData", levels,
          {"instance_id": "area", "effect_type": "1 more; 2 rest; 3 time; 4 material; 5 expedition; 6 experience"})


def write_monsters():
    rows = []
    for id, area, place, chinese, english, source, colours in monsters():
        shown = icon(f"monster_{id}", f"game-icons:{source}", colours)
        rows.append({"id": id, "monster_name": text(chinese, english), "action_id": id, "equip_type": 0, "monster_lv": LEVEL_OF_AREA[area - 1] + (3 if place == 4 else 0),
                     "monster_type": 2 if place == 4 else 1, "monster_ethnicity": area, "monster_story": text(AREAS[area - 1][0]), "monster_atlas": shown["atlas"],
                     "monster_icon": shown["icon"], "monster_model": id})
    table("monster", "MonsterConfigData", rows, {"monster_type": "1 common; 2 boss"})


def monster_actions():
    return [action(id, chinese, 0, "bite", True) for id, _, _, chinese, *_ in monsters()]


def monster_looks():
    return [(id, chinese, english, f"monster_{id}") for id, _, _, chinese, english, *_ in monsters()]


def write():
    write_professions()
    write_skills(write_talents())
    write_areas()
    write_monsters()


# The shopkeeper level at which each profession can be recruited.
LEVELS = {id: row[10] for id, row in PROFESSIONS.items() if row[4] == 0}
