"""The tuning numbers of the game, its sounds and effects, advice, words that nobody may write."""
from equipment import STAT_WEIGHTS
from store import chance_parameters
from table import table, text

# Player levels at which parts of the game open.
LEVELS = {"drops": 2, "main tasks": 2, "seven days": 3, "bench talk": 3, "chat": 4, "online gifts": 4, "prize wheel": 5,
          "market": 6, "buffs": 6, "luxury": 6, "clothing": 6, "money box": 7, "ranking": 7, "pets": 8,
          "union": 8, "refuge": 10, "union tasks": 10, "language": 1}

PARAMETERS = [
    ("Unlocking levels", [
        (100, LEVELS["prize wheel"], "player level: prize wheel"),
        (101, LEVELS["market"], "player level: market"),
        (117, 2, "player level: extension of the shop"),
        (118, 1, "player level: deals at the counter"),
        (126, LEVELS["online gifts"], "player level: gifts for time online"),
        (132, LEVELS["union"], "player level: unions"),
        (133, LEVELS["main tasks"], "player level: daily tasks"),
        (135, LEVELS["seven days"], "player level: goals of the first seven days"),
        (137, LEVELS["chat"], "player level: chat"),
        (138, LEVELS["money box"], "player level: money box"),
        (146, 3, "player level: stock button of the deal window"),
        (151, LEVELS["buffs"], "player level: global buffs on the main screen"),
        (162, 12, "drawings owned: the crafting list shows its tabs"),
        (163, 4, "player level: the crafting list shows its tabs"),
        (170, LEVELS["pets"], "player level: pets"),
        (175, 10, "player level: last one at which the city shows where to invest"),
        (180, LEVELS["luxury"], "player level: luxury"),
        (182, 15, "player level: ruins"),
        (330, LEVELS["refuge"], "player level: refuge"),
        (340, 5, "player level: growth fund in the achievements"),
        (341, LEVELS["ranking"], "player level: ranking"),
        (343, 3, "player level: welfare button"),
        (363, 5, "player level: free gems in the achievements"),
        (403, 3, "player level: treasure boxes"),
        (404, LEVELS["clothing"], "player level: the shopkeeper's clothes"),
        (1501, LEVELS["drops"], "player level: passers-by who drop something"),
        (2030, LEVELS["union tasks"], "player level: union tasks"),
    ]),
    ("Switches and counts", [
        (124, 10, "largest size level of the shop"),
        (127, 0, "1: new players create their character"),
        (128, 0, "1: character creation comes after the first login"),
        (129, 1, "0: no tutorial"),
        (148, 1, "1: the language can be changed in the settings"),
        (150, 100, "liveness points of a full day"),
        (154, 202, "achievement that opens gems on the market"),
        (160, 6, "player level: below it the task finger reminds"),
        (161, 15, "seconds without a touch before the task finger comes"),
        (164, 1, "0: the bar of main-line tasks is hidden"),
        (176, 1, "0: no workers who ask for a job in the shop"),
        (177, 12, "seconds between two lines of a worker who asks for a job"),
        (178, 5, "seconds that such a line shows"),
        (181, 60, "seconds between two rewarded adverts"),
        (305, 1, "0: the recruits do not change by themselves"),
        (701, 15, "rounds of a fight at most"),
        (3001, 1, "1: the union has its welfare button"),
        (8103, 103, "achievement whose reward asks for a rating of the game"),
        (8205, 1, "glow of bright things: 0 off; 1 in the shop; 2 in fights too"),
        (8206, 1.2, "glow: from which brightness"),
        (8207, 0.6, "glow: how strong"),
        (8208, 0.6, "glow: how wide"),
        (8400, 0, "1: exchange button in the top bar"),
        (8403, 30051, "item of the timed city event"),
        (8405, 8, "player level: timed city event"),
        (10000, 4, "picture of the login screen"),
    ]),
    ("Prices", [
        (111, 30, "gems: one turn of the prize wheel"),
        (112, 270, "gems: ten turns of the prize wheel"),
        (113, 10, "tickets: ten turns of the prize wheel"),
        (130, 20000, "gold: a new union"),
        (131, 100, "gems: a new union"),
        (190, 100, "gems: a new name"),
        (352, 300, "gems: voting out a union president"),
        # Of work that still takes m minutes: up to p420 minutes p424 + p425 m - p426 m^p427, then p421 m + p422 + p423.
        (420, 240, "gems for making: from this many minutes on the price is a line"),
        (421, 0.12, "gems for making: per minute of long work"),
        (422, 20, "gems for making: base of long work"),
        (423, 1.2, "gems for making: base of long work"),
        (424, 1, "gems for making: base of short work"),
        (425, 0.35, "gems for making: per minute of short work"),
        (426, 0.0006, "gems for making: rebate of short work"),
        (427, 2, "gems for making: power of the rebate"),
        (428, 1, "gems for making: least price"),
        (429, 1, "gems for furniture and the shop: base"),
        (430, 0.15, "gems for furniture and the shop: per minute"),
        (431, 2, "gems for furniture and the shop: least price"),
        (432, 1, "gems for a hero's rest: base"),
        (433, 0.5, "gems for a hero's rest: per minute to the power"),
        (434, 0.8, "gems for a hero's rest: power"),
        (435, 2, "gems for a hero's rest: least price"),
        (440, 0.25, "gems for missing materials: each"),
        (441, 1, "gems for missing materials: base"),
        (2023, 10, "gems: finishing an easy union task"),
        (2024, 25, "gems: finishing a normal union task"),
        (2025, 50, "gems: finishing a hard union task"),
        (3004, 2, "union coins for one investment"),
        (8100, 50, "gems for binding an account"),
    ]),
    ("Limits", [
        (114, 50, "world records of the prize wheel kept"),
        (115, 50, "own records of the prize wheel kept"),
        (120, 60, "seconds between two feedback messages"),
        (152, 20, "pieces of equipment in one offer of the market"),
        (153, 50, "materials in one offer of the market"),
        (304, 10, "changes of the recruits until an SR hero comes for certain"),
        (351, 259200, "seconds without a union president before he can be voted out"),
        (353, 15, "seconds between two lines in the world chat"),
        (8602, 15, "seconds that the game waits for a bought product"),
    ]),
    ("Movement in the shop", [
        (116, 24, "walking speed in tenths"),
        (1103, 4, "seconds that the shopkeeper stands still: least"),
        (1104, 10, "seconds that the shopkeeper stands still: most"),
        (1105, 2, "seconds that a customer looks at something"),
        (1301, 12, "seconds between two passers-by"),
        (1302, 4, "passers-by at the start"),
        (8101, 960, "camera height in hundredths: where nothing else is said"),
        (8102, 720, "camera height in hundredths: coming closer"),
        (8201, 6, "seconds between two customers who come in"),
        (8202, 2, "seconds between customers who come together: least"),
        (8203, 5, "seconds between customers who come together: most"),
        (8204, 1.6, "how far a drag moves the camera in landscape"),
        (8304, 5, "player level: below it customers choose among what stands on the shelves"),
        (8307, 150, "milliseconds without input after a window opens"),
    ]),
    # Break chances in hundredths of a percent: better pieces last longer.
    ("Equipment and heroes", [(139 + quality, 1200 - 200 * quality, f"break chance of quality {quality}")
                              for quality in range(1, 6)] +
     [(54 + 100 + quality, 800 - 150 * quality, f"break chance of extraordinary quality {quality}")
      for quality in range(1, 6)] +
     [(200 + place, weight, f"fighting power of one point of {name}")
      for place, (name, weight) in enumerate(STAT_WEIGHTS.items())] +
     # A hero's stats are those of the profession times p234.. + p230.. (aptitude - p238..) p242, by rarity.
     [(230 + place, value, f"aptitude factor of rarity {place + 1}") for place, value in enumerate([1, 1, 1, 1])] +
     [(234 + place, value, f"least factor of rarity {place + 1}") for place, value in enumerate([1, 1.15, 1.32, 1.52])] +
     [(238 + place, value, f"aptitude where rarity {place + 1} begins") for place, value in enumerate([1, 41, 61, 81])] +
     [(242, 0.004, "factor of one point of aptitude")] +
     [(265 + place, value, "aptitude ranges of the rarities") for place, value in
      enumerate([1, 40, 41, 60, 61, 80, 81, 100])] +
     [(405, 600, "per mille of the recommended power: a weak hero"),
      (406, 1000, "per mille of the recommended power: a middling hero"),
      (407, 1400, "per mille of the recommended power: a strong hero"),
      (408, 600, "per mille of the recommended power: a weak party"),
      (409, 1000, "per mille of the recommended power: a middling party"),
      (410, 1400, "per mille of the recommended power: a strong party")]),
]

# What the client plays: the files of data/sounds by the numbers that it uses.
SOUNDS = {
    1: "login_bgm", 2: "shop", 66: "battle",
    8: "click", 10: "open", 11: "tab", 12: "page", 13: "success", 14: "take_off", 15: "close", 18: "level_up",
    19: "equip", 20: "take_off", 21: "pick_up", 22: "turn", 24: "error", 25: "pop", 28: "message", 29: "page",
    31: "energy", 34: "coins", 38: "hammer", 39: "error", 40: "craft_done", 41: "pick_up", 42: "reward", 60: "success",
    61: "error", 62: "click", 64: "hammer", 67: "success", 68: "success", 69: "level_up", 100: "chest", 101: "chest",
    102: "whoosh", 104: "reward", 105: "whoosh", 106: "magic", 107: "reward", 108: "tick", 109: "whoosh",
    111: "success", 112: "reward", 113: "level_up", 123: "lock", 125: "tick", 126: "level_up", 127: "take_off",
    129: "equip", 131: "reward", 132: "message", 136: "talk_good", 137: "talk_bad", 139: "gem", 140: "open",
    143: "whoosh", 144: "coin", 149: "door_bell", 151: "coins",
    # Fights and pets.
    201: "slash", 202: "hit", 203: "shot", 204: "magic", 205: "heal", 301: "purr", 302: "pop",
}

# Visual effects: address, whether it goes on for ever, milliseconds.
EFFECTS = {
    3001: ("sparkle", False, 1000), 3002: ("confetti", False, 2500), 3003: ("smoke", False, 1200),
    3010: ("tap", False, 500), 3011: ("coins", False, 1200), 3012: ("stars", False, 1500), 3020: ("glow", True, 0),
    3025: ("trail", False, 900), 3030: ("level_up", False, 2000),
    4001: ("slash", False, 500), 4002: ("hit", False, 400), 4003: ("shot", False, 400), 4004: ("arrow", False, 700),
    4005: ("blast", False, 800), 4006: ("charge", False, 900), 4007: ("heal", False, 900), 4008: ("shield", True, 0),
    4009: ("poison", True, 0), 4010: ("burning", True, 0), 4011: ("stunned", True, 0), 4012: ("courage", True, 0),
    4013: ("cloud", False, 900),
}

TIPS = [
    (1, "闲聊成功会让顾客心情更好，为您带来能量。", "A good chat cheers your customers up and fills your energy."),
    (1, "用能量加价出售，是赚取金币最快的方法。", "Spending energy on a surcharge is the fastest way to earn gold."),
    (1, "反复制作同一件装备，图纸会越来越省料。", "The more often you make a thing, the less material it takes."),
    (1, "资源篮装满后就不再增加，记得经常制作。", "Full bins gain nothing, so keep your workers busy."),
    (1, "装饰品不仅好看，还能提高售价和制作速度。", "Decorations look good, and they raise prices and speed as well."),
    (1, "城里的建筑越繁荣，您的工匠等级上限越高。", "The richer the city's buildings, the further your workers can rise."),
    (1, "英雄带回的材料是制作高级装备的关键。", "Advanced equipment needs what your heroes bring home."),
    (1, "把最贵的装备摆上货架，总会有人停下脚步。", "Put your finest piece on the shelf. Somebody will stop."),
    (1, "超凡装备极为罕见，千万别随手卖掉！", "Extraordinary pieces are very rare. Do not sell one by accident!"),
    (1, "宠物喜欢客人，客人也喜欢宠物。", "Pets love customers, and customers love pets."),
    (1, "联盟成员的投资会让整座城市受益。", "What union members invest helps the whole city."),
    (1, "山城的雾再浓，也遮不住一盏亮着的橱窗。", "No mist on the crag is thick enough to hide a lit shop window."),
    (2, "英雄越多，能同时进行的冒险就越多。", "More heroes means more expeditions at the same time."),
    (2, "不同职业的英雄一起出发，胜算更大。", "Heroes of different professions win more often together."),
    (2, "休息中的英雄不能冒险，多一个栏位就多一份保障。", "Resting heroes cannot set out, so a spare slot is worth having."),
]

FORBIDDEN = ["傻逼", "操你", "妈的", "他妈", "去死", "婊子", "狗屎", "官方客服", "代充", "外挂",
             "fuck", "shit", "bitch", "cunt", "nigger", "faggot", "hitler", "gamemaster"]


def write():
    table("world_par", "WorldParConfig", [
        {"id": id, "parameters": float(value), "name": name} for _, rows in [*PARAMETERS, ("", chance_parameters())]
        for id, value, name in rows])
    table("url_update_android", "UrlUpdateConfigData", [
        {"id": 1, "url_update": "http://127.0.0.1:8080/update"}, {"id": 2, "url_update": "http://127.0.0.1:8080/update"}],
        {"id": "distribution channel", "url_update": "page that offers the newer version"})
    table("music_req", "MusicConfig", [{"ID": id, "name": name} for id, name in sorted(SOUNDS.items())],
          {"name": "file in data/sounds"})
    table("vfx_mobile", "VFXConfig", [
        {"id": id, "vfxname": f"effects/{name}", "isLoop": loops, "speed": 1.0, "time": time}
        for id, (name, loops, time) in EFFECTS.items()], {"time": "milliseconds"})
    table("tips", "GameTipsConfig", [
        {"id": number, "tips": text(chinese, english), "type": kind}
        for number, (kind, chinese, english) in enumerate(TIPS, 1)], {"type": "1 while loading; 2 buying a hero slot"})
    table("forbidenWords", "cfgb", [{"id": id, "forbiden_words": word} for id, word in enumerate(FORBIDDEN, 1)])
