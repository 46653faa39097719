/*
 * Gathers fixed numbers, texts and picture names, and gives each table a second form for scripts.
 * C++ reads the tables through small wrappers, which turn an index, a quality or an entry into a
 * place and settle what an unknown one yields. For scripts ForScript asks a wrapper for its
 * ForScripts, and the tables of values call ForScript again for their elements, until plain
 * strings, numbers and vectors are left. shopMap_MaxLevel and moveSpeed can change while the game
 * runs, so read them when they are needed instead of keeping a copy.
 */
#pragma once
#include "client/Client.h"
#include "engine/base/Math.h"

namespace game {

// How a script holds one of the values below.
template <class T>
auto ForScript(const T& value) {
  // Text becomes a string of its own, a wrapper gives its own form, and the rest, such as numbers
  // and Vec2, goes as it is. The branches return different types, which works because if constexpr
  // drops those not taken for T.
  if constexpr (std::is_same_v<T, const char*>)
    return std::string(value);
  else if constexpr (requires { value.ForScripts(); })
    return value.ForScripts();
  else
    return value;
}

// Fixed values by index. Beyond their end stand empty texts and zeros, so an index may come from the server.
template <class T, size_t N>
struct Values {
  // Public and without a constructor, so that braces fill it and the whole table can be constexpr.
  T values[N];

  auto ForScripts() const {
    // The element type is what ForScript makes of a value: strings for texts, and for
    // time_taxRates a list of lists.
    std::vector<decltype(ForScript(values[0]))> list;
    for (const T& value : values) list.push_back(ForScript(value));
    return list;
  }

  // Returns a copy. time_times[2] is 48, while time_times[3] and time_times[-1] are 0.
  constexpr T operator[](int index) const {
    if (index >= 0 && size_t(index) < N) return values[index];
    // T{} would be a null pointer here, which a caller could not turn into a string.
    if constexpr (std::is_same_v<T, const char*>) return "";
    // A nested table comes back filled with zeros, so time_taxRates[5][1] is 0 as well.
    return T{};
  }
  constexpr int size() const { return int(N); }
  constexpr const T* begin() const { return values; }
  constexpr const T* end() const { return values + N; }
};
// Lets Values{12, 24, 48} become Values<int, 3>: the type is that of the first value, the count 1
// + 2. The parameters are taken by value, so texts of different lengths all arrive as const char*.
template <class T, class... More>
Values(T, More...) -> Values<T, 1 + sizeof...(More)>;

// Qualities of equipment, as the server and the tables count them: 1 to 5, super 101 to 105.
constexpr bool IsSuper(int quality) { return quality > 100; }
// 103 gives 3 and 4 stays 4. 100 gives 0, which PerQuality::Of then counts as 1.
constexpr int PlainQuality(int quality) { return quality % 100; }

// One value for each quality of equipment; super equipment shares that of the normal one.
template <class T, size_t N = 5>
struct PerQuality {
  // Give all N values. With fewer, the places at the end hold zeros or, for texts, null pointers,
  // and as these lie within the range, operator[] does not put an empty text in their stead.
  Values<T, N> values;

  // An unknown 0 counts as 1.
  constexpr T Of(int quality) const { return values[std::max(PlainQuality(quality), 1) - 1]; }
  // Scripts count from 0, and from 100 for super equipment.
  auto ForScripts() const {
    std::map<int, decltype(ForScript(values[0]))> table;
    // Quality 3 stands at 2, and its super form 103 at 102, with the same value.
    for (int i = 0; i < values.size(); ++i) table[i] = table[i + 100] = ForScript(values[i]);
    return table;
  }
};

// What the gems for a piece grow by with its quality.
struct GemCoefficient {
  // Quality 2 gives 1.75 and 102 three times that, 5.25. A quality of 0 counts as 1; 6 lies beyond
  // the table and gives 0.
  constexpr float operator()(int quality) const {
    constexpr PerQuality<float> normal{1, 1.75f, 4, 9, 17.5f};
    return normal.Of(quality) * (IsSuper(quality) ? 3 : 1);
  }
  auto ForScripts() const {
    std::map<int, float> table;
    // The keys start at 0 and the qualities at 1: key 1 holds 1.75 and key 101 holds 5.25. Unlike
    // in PerQuality, the super half has values of its own.
    for (int i = 0; i < 5; ++i) table[i] = (*this)(i + 1), table[i + 100] = (*this)(i + 101);
    return table;
  }
};

// The place of a talent's entry among the hero's attributes; 0 when it has none.
struct TalentPlace {
  // Entries 26 to 48 take the places 1 to 23. Of 51 to 56 the odd ones share place 1 and the even
  // ones place 2, so different entries may lead to one place and the way back is not unique.
  constexpr int operator()(int entry) const {
    if (entry >= 26 && entry <= 48) return entry - 25;
    return entry >= 51 && entry <= 56 ? 2 - entry % 2 : 0;
  }
  auto ForScripts() const {
    // Entry 0 is put in by hand. Other entries without a place, such as 49, are left out instead
    // of standing there with a 0.
    std::map<int, int> table{{0, 0}};
    // 56 is the last entry that has a place; the bound has to grow with the ranges above.
    for (int entry = 1; entry <= 56; ++entry)
      if (int place = (*this)(entry)) table[entry] = place;
    return table;
  }
};

// Names for the numbers from the first one on; an empty one has none.
template <int kFirst, size_t N>
struct NamesFrom {
  // Each of the N needs a text, if only an empty one, as ForScripts reads its first character.
  const char* names[N];

  auto ForScripts() const {
    // With kFirst 20 the sixth name gets the key 25. An empty name leaves a gap and does not move
    // those after it.
    std::map<int, std::string> table;
    for (size_t i = 0; i < N; ++i)
      if (*names[i]) table[kFirst + int(i)] = names[i];
    return table;
  }
};

// For scripts places have a depth, and a square two sides.
struct FlatPlace : Vec2 {
  // In braces the base comes first, so {{-2, -2}, 2} sets x and y, then z. Where a Vec2 is taken,
  // z is dropped.
  float z = 0;
  Vec3 ForScripts() const { return {x, y, z}; }
};
// In C++ it counts as a plain int through the conversion; a script gets the side twice, as x and
// y.
struct Square {
  int side;
  constexpr operator int() const { return side; }
  Vec2 ForScripts() const { return {float(side), float(side)}; }
};

// The game's fixed numbers, texts and picture names. Texts are source texts: translate them where they show.
struct StaticConstants {
  // ---- Screen, map and movement
  static constexpr Vec2 designSceneSize{1080, 1920}, designSceneSizeL{1920, 1080};
  static constexpr float combatCameraOrthographicSize = 4, combatCameraOrthographicLSize = 2.6f;
  // A cell is twice as wide as it is high.
  static constexpr FlatPlace CellSize{{1, 0.5f}};
  // Not constexpr, as it is written at run time; it cannot serve as an array size or a template
  // argument.
  static inline int shopMap_MaxLevel = 10;  // the parameter table replaces it
  static constexpr int IndoorMaxX = 18, IndoorMaxY = 34;
  static constexpr int IndoorOffsetX = 6, IndoorOffsetY = 0;
  static constexpr int OutDoorMaxX = 5, OutDoorMaxY = 34;
  static constexpr Square floorSize{2};  // cells along each side of a floor tile
  static constexpr int floorDefaultId = 10001, wallDefaultId = 11001;
  static constexpr FlatPlace shopKeeperPoint{{1, 1}}, indoorGatePoint{{0, 20}},
      specialRoleInitPos{{0, 22}};  // cells
  // The only one of these places with a depth of its own; ForScripts hands it on.
  static constexpr FlatPlace counterAreaOffset{{-2, -2}, 2};
  static inline float moveSpeed = 4.8f;  // of walking characters; the parameter table replaces it

  static constexpr int ShowSlotNum = 4;      // of the strips of slots
  static constexpr float SlotOffset = 6.6f;  // between two slots of a pile

  // ---- Items
  static constexpr int glodID = 10001, gemID = 10002, energyID = 10003, drawingID = 10004,
                       unionCoinID = 10006;
  static constexpr int EquipStarUpItemId = 70001;
  static constexpr int tboxAndKeyOffset = 10000;   // from a treasure box to its key
  static constexpr int heroLvLimitHouseID = 2000;  // the building whose level limits the heroes'
  static constexpr int lowestGemPrice = 2;

  // ---- Qualities of equipment
  static constexpr int SuperEquipBaseQuality = 100;
  // Read this table and the others of its type with Of(quality), which takes the server's numbers
  // as they are: 1 gives the first name, 103 the third.
  static constexpr PerQuality<const char*> qualityNames{"普通", "高级", "无暇", "史诗", "传奇"};
  static constexpr PerQuality<const char*> qualityColorSprict{"cangku_yuanpinzhi1", "cangku_yuanpinzhi2",
                                                              "cangku_yuanpinzhi3", "cangku_yuanpinzhi4",
                                                              "cangku_yuanpinzhi5"};
  // Differs from qualityTxtColor only in the first entry, which is empty here; whoever uses it has
  // to allow for a quality without a colour.
  static constexpr PerQuality<const char*> qualityColor{"", "#5eff44", "#46c4ff", "#e95aff", "#ff9626"};
  static constexpr PerQuality<const char*> qualityTxtColor{"#ffffff", "#5eff44", "#46c4ff", "#e95aff",
                                                           "#ff9626"};
  static constexpr PerQuality<const char*> qualityicon{"cangku_pinzhi1", "cangku_pinzhi2", "cangku_pinzhi3",
                                                       "cangku_pinzhi4", "cangku_pinzhi5"};
  static constexpr PerQuality<const char*> GetItemBgIcon{"yingxiong_jinengdi", "yingxiong_jinenglvdi",
                                                         "yingxiong_jinenglandi", "yingxiong_jinengzidi",
                                                         "yingxiong_jinengchendi"};
  // The frame of a hero's equipment.
  static constexpr PerQuality<const char*, 6> roleEquipQualityIconName{
      "yingxiong_zhuangbeidi6", "yingxiong_zhuangbeidi2", "yingxiong_zhuangbeidi3",
      "yingxiong_zhuangbeidi4", "yingxiong_zhuangbeidi5", "yingxiong_zhuangbeidi6"};
  // Has no data of its own and is called like a function, as qualityGemCoefficient(102).
  static constexpr GemCoefficient qualityGemCoefficient{};

  // ---- What a new level of the player unlocks; the four lists belong together
  static constexpr Values PlayerUpitemDesc{"市场阶级",   "新英雄栏位", "新贸易栏位", "新制作栏位",
                                           "商铺扩建",   "新冒险栏位", "新勇士",     "新工匠",
                                           "新英雄职业", "新家具",     "新装饰"};
  // Index 4, for one, is 商铺扩建 in the list above, 新的空间已解锁 here and icon_kuojian among the pictures.
  // Put a new kind at the same index in all four: a list that is too short still compiles and
  // gives an empty text.
  static constexpr Values PlayerUpMsgBoxTip_Top{"新市场层级已解锁", "新英雄栏位已解锁", "新贸易栏位已解锁",
                                                "新制作栏位已解锁", "新的空间已解锁",   "新冒险栏位已解锁",
                                                "新勇士可用",       "新工匠可用",       "新英雄职业解锁",
                                                "新家具可用",       "新装饰可用"};
  static constexpr Values PlayerUpMsgBoxTip_Bottom{"新品阶物品现已登录市场!",
                                                   "一个新的英雄栏位现在可使用",
                                                   "一个新的贸易栏位现在可使用",
                                                   "一个新的制作栏位现在可使用",
                                                   "一个新的空间现在可使用",
                                                   "一个新的冒险栏位现在可使用",
                                                   "新勇士可用",
                                                   "新工匠可用",
                                                   "新英雄职业解锁",
                                                   "新家具现已开放购买!",
                                                   "新装饰现已开放购买!"};
  // The empty entries 6 to 8 hold the places of kinds without a picture; without them icon_jiaju
  // would no longer stand at 9.
  static constexpr Values PlayerUpTypeSprites{"icon_shichang",
                                              "icon_yingxiong",
                                              "icon_jiaoyisuo",
                                              "icon_zhizao",
                                              "icon_kuojian",
                                              "icon_maoxian",
                                              "",
                                              "",
                                              "",
                                              "icon_jiaju",
                                              "icon_waiguan"};

  // ---- Dressing up
  static constexpr Values exTypes{"外观",     "肤色", "发型", "发色",    "五官",
                                  "五官颜色", "",     "",     "眼睛颜色"};  // by part
  // The same names as in exTypes, one place earlier: part 8 is exTypes[8] but types[7].
  static constexpr Values types{"肤色",     "发型", "发色", "五官",
                                "五官颜色", "",     "",     "眼睛颜色"};  // by part - 1
  // The values are the parts themselves and skip 6 and 7, which have no name in exTypes. Index 5
  // therefore means part 8, not part 6.
  static constexpr Values roleCreatIndex{1, 2, 3, 4, 5, 8};               // parts that a new player chooses
  // Part 25 is faTypes[5], 手持. Part 24 is empty, here as in dressupIconYellow_FashionDic.
  static constexpr Values faTypes{"衣服", "裤子", "帽子", "鞋子", "", "手持"};  // by part - 20
  // Pictures of the chosen part.
  static constexpr NamesFrom<1, 8> dressupIconYellow_Facade_Boy_Dic{
      {"dianzhu_fuse1", "dianzhu_faxing1", "dianzhu_faxing1", "dianzhu_wuguannan1", "dianzhu_wuguannan1", "",
       "", "dianzhu_yanjing1"}};
  // Only the parts 2 to 5 differ from the boy's. In both tables 2 and 3 share a picture, and so do
  // 4 and 5.
  static constexpr NamesFrom<1, 8> dressupIconYellow_Facade_Girl_Dic{
      {"dianzhu_fuse1", "dianzhu_faxingnv1", "dianzhu_faxingnv1", "dianzhu_wuguannv1", "dianzhu_wuguannv1",
       "", "", "dianzhu_yanjing1"}};
  // Scripts find these under the parts 20 to 25, without 24.
  static constexpr NamesFrom<20, 6> dressupIconYellow_FashionDic{{"dianzhu_xxshangyi1", "dianzhu_xxkuzi1",
                                                                  "dianzhu_xxmaozi1", "dianzhu_xxxuezi1", "",
                                                                  "dianzhu_xxshouchi1"}};

  // ---- Where a hero's figure holds its weapons
  static constexpr const char* woman_weapon_slotName = "woman_pistol_front_r";
  static constexpr const char* woman_shield_slotName = "woman_shield_front";
  static constexpr const char* woman_back_one_slotName = "weapon_onehand";
  static constexpr const char* woman_back_two_slotName = "weapon_twohand";
  static constexpr const char* woman_back_shield_slotName = "woman_shield_front2";
  static constexpr const char* woman_weapon_slotName_back = "back_weapon";
  static constexpr const char* woman_shield_slotName_back = "female_shield_back";
  static constexpr const char* woman_back_one_slotName_back = "weapon_onehand_back";
  static constexpr const char* woman_back_two_slotName_back = "weapon_twohand_back";
  static constexpr const char* woman_back_shield_slotName_back = "weapon_shield_back2";
  // The one-hand, two-hand and back_weapon slots have the same names as the woman's. The shield
  // slots and man_weapon_slotName have others, so one set cannot stand in for the other.
  static constexpr const char* man_weapon_slotName = "man_guntwo_front_r";
  static constexpr const char* man_shield_slotName = "man_shield_front";
  static constexpr const char* man_back_one_slotName = "weapon_onehand";
  static constexpr const char* man_back_two_slotName = "weapon_twohand";
  static constexpr const char* man_back_shield_slotName = "man_shield_front2";
  static constexpr const char* man_weapon_slotName_back = "back_weapon";
  static constexpr const char* man_shield_slotName_back = "man_shield_back";
  static constexpr const char* man_back_one_slotName_back = "weapon_onehand_back";
  static constexpr const char* man_back_two_slotName_back = "weapon_twohand_back";
  static constexpr const char* man_back_shield_slotName_back = "man_shield_back2";

  // ---- Market: hours on offer, and the tax for each of them
  static constexpr Values time_times{12, 24, 48};
  // The inner index is that of time_times: [0][2] is the 15 percent for 48 hours. The second row
  // lies 0.10 above the first in each column.
  static constexpr Values time_taxRates{Values{0.10f, 0.12f, 0.15f}, Values{0.20f, 0.22f, 0.25f}};

  // ---- Heroes
  static constexpr Values roleIntelligenceColor{"#ffffff", "#5aff44", "#2ff8ff", "#e95aff",
                                                "#ff911c"};  // rarity - 1
  static constexpr Values roleIntelligenceStr{"N", "R", "SR", "SSR"};
  static constexpr Values roleIntelligenceIconStr{"yingxiong_jibien", "yingxiong_jibier", "yingxiong_jibiesr",
                                                  "yingxiong_jibiessr"};
  static constexpr Values roleTalentQualityStr{"优秀", "稀有", "史诗", "传奇"};
  static constexpr Values roleRecruitBgIconName{"yingxiong_zhaomudi2", "yingxiong_zhaomudi1",
                                                "yingxiong_zhaomudi3", "yingxiong_zhaomudi4"};
  static constexpr Values roleTalentBgIconName{"tanxian_tianfukuanglv", "tanxian_tianfukuanglan",
                                               "tanxian_tianfukuang", "tanxian_tianfukuangchen"};
  static constexpr Values roleHeroBgIconName{"tanxian_touxiangklv", "tanxian_touxiangklan",
                                             "tanxian_touxiangkzi", "tanxian_touxiangkcheng"};
  // Sub-type 1 is 利刃 and 23, the last, is 盾牌. The order is that of the sub-type numbers, so a new
  // name goes to the end.
  static constexpr Values roleEquipSubType{
      "利刃",     "钝器",     "弓弩", "轻型武器", "步枪",   "重型武器", "狙击枪", "霞弹枪",
      "轻型护甲", "重型护甲", "便衣", "头盔",     "帽子",   "轻装裤",   "重装裤", "鞋子",
      "靴子",     "药品",     "工具", "暗器",     "投掷类", "首饰",     "盾牌"};  // sub-type - 1
  // Global parameters in the formulas of a hero's attributes.
  static constexpr Values roleWorldParId{230, 231, 232, 233};
  // The three lists run on from each other: index i stands for parameter 230 + i above, 234 + i
  // here and 238 + i below.
  static constexpr Values roleWorldParNId{234, 235, 236, 237};
  static constexpr Values roleWorldParMId{238, 239, 240, 241};
  static constexpr Values heroFaceIconName{"cangku_xiaolian3", "cangku_xiaolian1", "cangku_xiaolian2"};
  static constexpr Values heroTypeBgIconName{"tanxian_sexihong", "tanxian_sexilv",
                                             "tanxian_sexilan"};  // type - 1
  // Called with an entry: talentDataBaseEntry(30) is 5.
  static constexpr TalentPlace talentDataBaseEntry{};

  // ---- What customers look for; see ShopperRambleType
  static constexpr int noneWeightBase = 1000, haveWeightBase = 2000, notHaveWeightBase = 3000,
                       petWeightBase = 4000, shopkeeperWeightBase = 5000;

  // ---- Unions
  static constexpr int UnionEnterLvMax = 99;
  static constexpr Values unionRange{"完全公开", "私人"};
  // The job numbers have a gap, while the names and pictures below go by the place in this list.
  // Job 8 has to be looked up here first, which gives index 2 and so 会长; unionJobNameArray[8]
  // would be an empty text.
  static constexpr Values unionJobArray{0, 1, 8};  // member, administrator, leader
  static constexpr Values unionJobNameArray{"成员", "管理员", "会长"};
  // The first two jobs share a picture on purpose of place: each job keeps its own entry, so that
  // the index stays that of unionJobArray.
  static constexpr Values unionJobIconArray{"gonghui_huiyuan", "gonghui_huiyuan", "gonghui_huizhang"};

  // ---- Expeditions, by difficulty
  static constexpr Values diffType{"简单", "正常", "困难"};
  // Shares its index with diffType, diffColor and getKeyProbability: 2 is 困难, with the colour
  // #f66060 and the text 50%.
  static constexpr Values diffIconName{"yingxiong_jiandantubiao", "yingxiong_zhengchangtubiao",
                                       "yingxiong_kunnnatubiao"};
  static constexpr Values diffColor{"#74f73a", "#e762ff", "#f66060"};
  // Texts with their percent sign, not numbers to reckon with.
  static constexpr Values getKeyProbability{"25%", "35%", "50%"};

  // ---- Furniture, by sub-type
  static constexpr Values furnitureSubTypeNames{"",         "墙壁",         "地板",     "地毯",
                                                "墙壁装饰", "室内地面装饰", "柜台",     "货架",
                                                "储物箱",   "资源篮",       "室外装饰", "宠物小家"};
  // Sub-types 4 and 5 share a picture. The empty entry at 6 keeps 货架 at 7, where
  // furnitureSubTypeNames has it.
  static constexpr Values furnitureSubTypeIconNames{
      "", "jiaju_xxiaobai7", "jiaju_xxiaobai6", "jiaju_xxiaobai5", "jiaju_xxiaobai3", "jiaju_xxiaobai3",
      "", "jiaju_xxiaobai1", "jiaju_xxiaobai8", "jiaju_xxiaobai2", "jiaju_xxiaobai4"};
  // What an upgrade of furniture gives.
  static constexpr Values funitureItemIcons{"",
                                            "zhuejiemian_tili",
                                            "jiaju_neirong",
                                            "jiaju_neirong",
                                            "jiaju_diejia",
                                            "icon_ziyuan3",
                                            "icon_ziyuan7",
                                            "icon_ziyuan10",
                                            "icon_ziyuan9",
                                            "icon_ziyuan8",
                                            "icon_ziyuan1",
                                            "icon_ziyuan6",
                                            "icon_ziyuan4",
                                            "icon_ziyuan5",
                                            "icon_ziyuan2",
                                            "jiaju_bianjikongjian",
                                            "zhizuo_daojishi"};

  // ---- For scripts
  static constexpr float btnDelayTime = 1.15f;  // seconds, with each repeated call of a held button
  // Ends with a slash, so that a name can follow directly.
  static constexpr const char* atlasPath = "Assets/GUI2D/SpriteAtlas/";
  static constexpr const char* shopkeeperBehaviorTreePath =
      "Assets/__Scripts/ShopkeeperAI/ShopkeeperBehavior.asset";

  // ---- Picture atlases and backgrounds
  static constexpr const char* roleHeadIconAtlasName = "portrait_atlas";
  static constexpr const char* roleAtlasName = "hero_atlas";
  static constexpr const char* staticAtlasName = "StaticIcon";
  static constexpr const char* exploreAtlas = "Explore_atlas";
  static constexpr const char* funitureItemAtlasName = "shopdesign_atlas";
  static constexpr const char* guideAtlas = "guide_atlas";
  static constexpr const char* commonAtlas = "common_atlas";
  // These are the first, fourth and fifth pictures of GetItemBgIcon, so the index is not a
  // quality: 1 gives here what quality 4 gives there.
  static constexpr Values GetLotteryBgIcon{"yingxiong_jinengdi", "yingxiong_jinengzidi",
                                           "yingxiong_jinengchendi"};
  // Index 0 has no picture; the first one stands at 1.
  static constexpr Values GetTreasureBoxBgIcon{"", "shoudao_tubiaok1", "shoudao_tubiaok4",
                                               "shoudao_tubiaok5"};
  static constexpr Values GetLotteryQualityBgIcon{"zhuanpan_xiyou", "zhuanpan_chuanqi"};
};

}  // namespace game
