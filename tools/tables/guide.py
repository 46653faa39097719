"""What helps the player along: the tutorial, guides that open by themselves, ways to get what is missing, and
what the windows keep locked at first."""
from equipment import drawing_id, equip_id
from items import FRAGMENT, GEM, GOLD, IRON
from people import WORKERS
from shop import BINS, SHELVES, STAGES
from table import icon, table, text
from tasks import CITY, SHOP
from world import LEVELS

MAY, WILLIAM, LIN = 501, 101, 102

# Kinds of steps (K_Guide_Type) and what ends them (K_Guide_End).
DIALOG, TIP, WORKER, CLEAN, LEARN, CUSTOMER, END, POINT = 1, 2, 5, 9, 13, 17, 20, 24
NOTHING, CLICK, READ, TAPS = 1, 2, 5, 8
END_OF = {DIALOG: READ, TIP: CLICK, WORKER: NOTHING, CLEAN: TAPS, LEARN: CLICK, CUSTOMER: CLICK, END: NOTHING, POINT: CLICK}

# The furniture that a new shop has, by the numbers that its server gives it.
COUNTER, SHELF, ORE_BIN = 60001, 70001, 90001

SWORD, MACHETE, HOODIE = drawing_id(1, 1), drawing_id(1, 2), drawing_id(11, 2)


def say(chinese, english):
    """Pages are parted by a bar."""
    return {"guide_type": DIALOG, "conditon_param_1": 0, "conditon_param_5": text(chinese, english)}


def point(view, button, chinese, english):
    return {"guide_type": POINT, "mask_color": 60, "btn_view": view, "btn_name": button, "conditon_param_5": text(chinese, english)}


def clean(furniture, chinese, english):
    return {"guide_type": CLEAN, "btn_name": 0, "conditon_param_1": furniture, "end_param": 3, "conditon_param_5": text(chinese, english)}


def learn(drawing):
    return {"guide_type": LEARN, "conditon_param_1": drawing}


def meet(worker):
    return {"guide_type": WORKER, "character_id": worker}



# Step id (group and place) -> what happens. Some ids are milestones that the statistics count.
TUTORIAL = {
    101: say("欢迎来到山城！我是小梅，您的新邻居。|这间店空了三年，钥匙终于等到了主人。", "Welcome to the crag! I am May, your new neighbour.|This shop stood empty for three years. At last its key has an owner."),
    103: say("灰尘比我想的多……先从柜台开始吧！", "More dust than I thought ... Let us begin with the counter!"),
    108: clean(COUNTER, "点一点柜台，把灰尘拍掉！", "Tap the counter to dust it off!"),
    201: say("客人要看得见好东西，架子也得干净。", "Customers want to see fine things, on a clean rack."),
    206: clean(SHELF, "兵器架也来一下！", "Now the weapon rack!"),
    501: say("您听见锤子声了吗？那是威廉，全城最好的铁匠。|他说，只要炉子是热的，他就是您的人。", "Do you hear that hammer? It is William, the best blacksmith in town.|He says that he is yours as long as the forge is hot."),
    504: meet(WILLIAM),
    601: point("mainUI", "makeBtn", "让威廉打一把铁剑吧！", "Let William make an Iron Sword!"),
    602: point("EquipMakeUI", SWORD, "就是这张图纸。", "This is the blueprint."),
    603: {"guide_type": POINT, "mask_color": 60, "btn_view": "mainUI", "btn_name": 1, "conditon_param_5": text("做好了！点一下收进仓库。", "It is done! Tap to store it.")},
    701: say("威廉翻出了一张旧图纸，他想试试。", "William has found an old blueprint. He wants to try it."),
    704: learn(MACHETE),
    1001: say("铁剑要用铁矿石。矿筐就在墙边，只是蜘蛛先住进去了。", "Swords need iron ore. The bin is by the wall. Only the spiders got there first."),
    1004: clean(ORE_BIN, "请蜘蛛搬个家！", "Ask the spiders to move out!"),
    1701: {"guide_type": CUSTOMER, "trigger_type": 8, "conditon_param_1": equip_id(SWORD, 1), "conditon_param_5": text("第一位客人！点一点他头上的气泡。", "Your first customer! Tap the bubble over his head.")},
    1704: point("ShopperUI", "checkoutBtn", "收钱，微笑，说谢谢。", "Take the gold, smile, say thank you."),
    2201: say("琳路过橱窗，说您的客人穿得太寒酸。|于是她留下来了。", "Lin passed the window and said that your customers dress poorly.|So she stayed."),
    2204: meet(LIN),
    2801: say("一位工匠在忙，另一位在发呆？多开一个制作栏位吧。", "One worker busy, the other one dreaming? Open another making slot."),
    2802: point("mainUI", "makeBtn", "点这里，添一个制作栏位。", "Tap here for another slot."),
    2905: point("BuyMakingSlotUI", "gem_BuyBtn", "这一个算城里送的。", "This one is a gift of the city."),
    3304: say("有时候作品会比图纸更好：高级、无暇、史诗、传奇。|遇到了先别急着卖，英雄会感谢您。", "Now and then a piece turns out better than its blueprint: superior, flawless, epic, legendary.|Do not sell it at once. Heroes will thank you."),
    3501: say("琳画了一张新图：很大的口袋，很大的帽子。", "Lin has drawn something new: large pockets, a large hood."),
    3504: learn(HOODIE),
    4001: say("好材料在城外。自己去？不，您有店要看。请英雄去！", "The best materials lie outside the walls. Go yourself? No, you have a shop to mind. Hire heroes!"),
    4010: point("mainUI", "heroBtn", "看看谁在找工作。", "See who is looking for work."),
    4201: point("RolePanelUIView", "recruitHero", "选一位合您眼缘的。", "Choose one whom you like."),
    4401: point("mainUI", "cityBtn", "城门在城市那一边。", "The gate is on the city side."),
    4402: point("CityUI", "exploreBtn", "低语森林离这里不远。", "The Whispering Woods are not far."),
    4405: say("英雄们上路了。材料会跟着他们回来，故事也会。", "The heroes are on their way. They will bring home materials, and stories."),
    4601: say("冒险之后要休息。一碗热汤能让他们马上恢复。", "After an adventure heroes rest. Hot soup gets them going at once."),
    4605: say("剩下的您都会了。祝生意兴隆，店主！", "You know the rest. Good business, shopkeeper!"),
    99999: {"guide_type": END},
}

GUIDE_TASKS = {  # first step -> task
    103: ("打扫店铺", "Clean the shop", GOLD, 50), 601: ("制作第一把铁剑", "Make your first Iron Sword", GOLD, 100), 1701: ("卖出第一件装备", "Sell your first piece", GEM, 5),
    2201: ("认识琳", "Meet Lin", FRAGMENT, 3), 4001: ("派出第一支队伍", "Send out your first party", GEM, 10),
}


def write_tutorial():
    ids = list(TUTORIAL)
    tasks = {step: number for number, step in enumerate(GUIDE_TASKS, 1)}
    task, rows = 0, []
    for place, (id, step) in enumerate(TUTORIAL.items()):
        group = id // 100
        task = tasks.get(id, task if place and ids[place - 1] // 100 == group else 0)
        kind = step["guide_type"]
        rows.append({"id": id, "sort": group, "index": 1 + sum(other // 100 == group for other in ids[:place]), "task_id": task, "trigger_type": 1,
                     "end_type": END_OF[kind], "character_id": MAY, "next_id": ids[place + 1] if place + 1 < len(ids) else 0,
                     "last_id": ids[place - 1] if place else 0, **step})
    table("guide", "GuideConfigData", rows,
          {"sort": "group", "guide_type": "K_Guide_Type", "trigger_type": "K_Guide_Trigger", "end_type": "K_Guide_End", "btn_view": "view",
           "btn_name": "1: the finished making slot", "character_id": "artisan_npc; of workers artisan_item"})
    table("guide_task", "GuideTaskConfigData", [
        {"id": number, "type": 1, "unlock_num": 1, "desc": text(chinese, english), "guide_id": step, "reward_type": item, "reward_value": amount}
        for number, (step, (chinese, english, item, amount)) in enumerate(GUIDE_TASKS.items(), 1)],
        {"guide_id": "its first step", "reward_type": "item"})


# Guides that open once at a player level: speaker, what he says, scene, view, button.
OPENINGS = [
    (LEVELS["prize wheel"], LIN, "福利里有个转盘，转一下又不会少块肉！", "There is a prize wheel among the gifts. One turn cannot hurt!", SHOP, "mainUI", "btn_welfare"),
    (LEVELS["market"], WILLIAM, "交易市场开门了。别人的剩货，可能正是咱们缺的。", "The market is open. What others have too much of may be just what we lack.", CITY, "CityUI", "marketBtn"),
    (LEVELS["clothing"], LIN, "店主也要有店主的样子！点头像，换身衣服吧。", "A shopkeeper should look like one! Tap your picture and change your clothes.", SHOP, "TopPlayerInfoPanel", "shopkeeperBtn"),
    (LEVELS["pets"], LIN, "门口蹲着一只小家伙。给它一间小屋，它就不走了。", "A little fellow sits at the door. Give it a house and it will stay.", SHOP, "mainUI", "btn_design"),
    (LEVELS["union"] + 1, WILLIAM, "一个人打铁是手艺，一群人打铁是联盟。", "One smith is a craft. Many smiths are a union.", CITY, "CityUI", "unionBtn"),
]


def write_openings():
    conditions, results, dialogues, operations = [], [], [], []
    for id, (level, speaker, chinese, english, scene, view, button) in enumerate(OPENINGS, 1):
        line = text(chinese, english)
        conditions.append({"id": id, "unlock_type": 2, "unlock_value": level, "end_level": level + 3, "type": 1, "child_type": 1, "index": 1, "condition_type": 2,
                           "condition_value": level, "result_id": id * 10 + 1})
        dialogues.append({"id": id, "artisan_item_id": speaker, "pos": id % 2, "desc": line})
        operations.append({"id": id, "type": 1, "group": id, "index": 1, "scene": scene, "main_interface": view, "if_btn": 1, "btn": button})
        results += [{"id": id * 10 + 1, "group": id, "index": 1, "type": 1, "dialogue_id": id, "next_id": id * 10 + 2},
                    {"id": id * 10 + 2, "group": id, "index": 2, "type": 2, "view_name": view, "operation_id": id}]
    table("guide_trigger_conditions", "GuideTriggerConditionConfigData", conditions,
          {"unlock_type": "2 player level", "condition_type": "2 player level", "result_id": "guide_trigger_result"})
    table("guide_trigger_result", "GuideTriggerResultConfigData", results, {"type": "1 dialogue; 2 operation", "operation_id": "seven_day_operations"})
    table("guide_trigger_dialogue", "GuideTriggerDialogConfigData", dialogues, {"artisan_item_id": "speaker", "pos": "0 left; 1 right"})
    table("seven_day_operations", "GuideTriggerOperationConfigData", operations)


NO_BUILDING, NO_BIN, NO_SHELF = 1, 2, 3


def write_help():
    """Each situation has a group of links of its own, since a link leads to one certain thing."""
    helps, links = [], []

    def situation(kind, of, missing, tip, link, goal, scene, steps, level):
        number = len(helps) + 1
        helps.append({"id": number, "help_type": kind, "triggered_val_1": of, "triggered_val_2": missing, "help_tips": tip, "link_type": 1, "link_group_id": number})
        links.append({"id": number, "link_group": number, **link, "task_scenes": scene, "jump_val": goal, **{f"jump_id_{place}": step for place, step in enumerate(steps, 1)},
                      "unlock_txt": text("店主达到{0}级解锁", "Opens at level {0}"), "unlock_lv": level})

    for id, chinese, _, resource, picture, level, building in BINS.values():
        situation(NO_BUILDING, [resource], [building], text("城里还没有出产这种材料的地方。", "Nothing in the city makes this material yet."),
                  {"help_dec": text("投资城市建筑", "Invest in the city"), **icon("house"), "btn_txt": text("前往", "Go there")}, building, CITY, [60], level)
    for id, chinese, _, resource, picture, level, _ in BINS.values():
        situation(NO_BIN, [resource], [id], text("店里没有存放这种材料的地方。", "The shop has no bin for this material."),
                  {"help_dec": text("摆放资源篮", "Place a bin"), **icon(f"bin_{picture}_03", atlas="shop"), "btn_txt": text("前往")}, id, SHOP, [30, 31], level)
    for kind, (_, _, _, _, picture, accepted, level) in SHELVES.items():
        first = 16001 + 10 * kind
        situation(NO_SHELF, accepted, [first + stage for stage in range(len(STAGES))], text("没有货架可以展示这件装备。", "No shelf of yours can show this piece."),
                  {"help_dec": text("购买货架", "Buy a shelf"), **icon(f"{picture}_red", atlas="shop"), "btn_txt": text("前往")}, first, SHOP, [30, 31], level)
    table("help", "helpConfig", helps, {"help_type": "1 no building makes it; 2 no bin; 3 no shelf", "triggered_val_1": "materials; 3: kinds of equipment",
                                        "triggered_val_2": "buildings; furniture"})
    table("help_link", "helpLinkConfig", links, {"jump_val": "building; furniture", "jump_id_1": "operations_database"})


HIDDEN, GREY = 1, 2

LOCKS = [  # view, element, player level, how it looks until then
    ("mainUI", "cityBtn", 2, GREY), ("mainUI", "btn_mall", 3, HIDDEN), ("mainUI", "btn_welfare", 3, HIDDEN), ("mainUI", "btn_totalRank", LEVELS["ranking"], HIDDEN),
    ("mainUI", "refugeBtn", LEVELS["refuge"], HIDDEN), ("CityUI", "marketBtn", LEVELS["market"], GREY), ("CityUI", "unionBtn", LEVELS["union"], GREY),
    ("ShopperUI", "chatBtn", 1, GREY), ("ShopperUI", "discountBtn", 2, GREY),
    ("ShopperUI", "doubleBtn", 2, GREY), ("ShopperUI", "SuggestBtn", 3, GREY), ("WelfareUI", "toggle_lottery", LEVELS["prize wheel"], GREY),
]


def write():
    write_tutorial()
    write_openings()
    write_help()
    table("ui_unlock", "UIUnLockConfig", [
        {"id": id, "type": 2, "unlock_num": level, "showtype": how, "ui_prefab": view, "ui_btn": element} for id, (view, element, level, how) in enumerate(LOCKS, 1)],
        {"type": "1 tutorial step; 2 player level; 3 main task group", "showtype": "1 hidden; 2 grey"})
