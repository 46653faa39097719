// A frame of the fullest shop without its drawing calls, and how long the frames take in which it is built; the same with
// many people in it, and with the main screen, where much moves; the longest frame while large windows open and scroll.
// Ways through the shop against a plain flood over the same cells, which touches each of them once.
#include <benchmark/benchmark.h>

#include "bench/Frames.h"
#include "bench/Stage.h"
#include "client/characters/IndoorRoleSystem.h"
#include "client/config/GameFacts.h"
#include "client/config/SaveManager.h"
#include "client/core/EventController.h"
#include "client/crafting/DrawingListView.h"
#include "client/furniture/ShelfSystem.h"
#include "client/heroes/HeroListViews.h"
#include "client/items/BagUIView.h"
#include "client/menu/MenuUIView.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/shop/OwnShopSystem.h"
#include "client/shop/SimpleAStart.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ProductionDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "engine/render/Camera.h"
#include "engine/ui/LayoutFile.h"

namespace {

using namespace game;
using bench::Frame;
using bench::Milliseconds;

// 150 pieces of the highest level, with all goods that its shelves can take.
Response_Design_Data FullestShop() {
  constexpr int kCounter = 15001, kShelf = 16001, kPlant = 14001;
  constexpr int kPieces = 150, kShelves = 30, kPlaces = 12, kColumns = 6;
  constexpr int kGoods[] = {201021, 202043, 203022, 201064};
  Response_Design_Data shop;
  shop.shopData.shopLevel = StaticConstants::shopMap_MaxLevel;
  for (int i = 0; i < kPieces; ++i) {
    OneFurniture& piece = shop.furnitureList.emplace_back();
    piece.furnitureUid = i + 1;
    // Piece 0 is the counter, 1 to 30 are shelves, and the remaining 119 are plants.
    piece.furnitureId = i == 0 ? kCounter : i <= kShelves ? kShelf : kPlant;
    piece.level = 1;
    // Six columns three cells apart, in rows 4 to 28: piece 149 stands at x = 15, y = 28. The
    // counter goes to the column just before IndoorMaxX instead.
    piece.x = i == 0 ? StaticConstants::IndoorMaxX - 1 : i % kColumns * 3;
    piece.y = 4 + i / kColumns;
    // The condition on furnitureId ends the loop at once for anything but a shelf. Place 1 gets
    // 202043, and the last field is the final digit of that number, here 3.
    for (int place = 1; place <= kPlaces && piece.furnitureId == kShelf; ++place)
      piece.equipList.push_back({place, Concat(i, ":", place), kGoods[place % 4], kGoods[place % 4] % 10});
  }
  return shop;
}

struct Building {
  int frames = 0;
  double longest = 0;  // milliseconds
};

const Building& Build() {
  // Runs once for the whole program, whichever benchmark asks first; later ones find the shop as
  // the earlier ones left it.
  static const Building building = [] {
    bench::EnterScene(kGameState::Shop, {"IndoorEnvironment", "IndoorScene"});
    ShopDataProxy::inst()->Init();
    New<ShelfSystem>()->OnEnter();
    New<IndoorMapEditSys>()->OnEnter();
    New<OwnShopSystem>()->OnEnter();
    for (int i = 0; i < 10; ++i) Frame();

    Building made;
    auto measure = [&](const std::function<void()>& step) {
      double start = Milliseconds();
      step();
      made.longest = std::max(made.longest, Milliseconds() - start);
    };
    auto data = std::make_shared<Response_Design_Data>(FullestShop());
    // The data is handed over the way a server's reply is announced. This call counts as a step
    // for `longest`, but not for `frames`.
    measure([&] { NetworkEvent::inst()->OnSuccess(Response_Design_Data::wCmd, data); });
    // Goes on until the map reports that it is ready, so this loop would not end if the map never
    // became so.
    for (; !IndoorMap::inst()->isInit; ++made.frames) measure(Frame);
    for (int i = 0; i < 200; ++i) Frame();
    return made;
  }();
  return building;
}

void ShopFrame(benchmark::State& state) {
  const Building& building = Build();
  for (auto _ : state) Frame();
  state.counters["frames to build it"] = building.frames;
  state.counters["longest of them in ms"] = building.longest;
}
BENCHMARK(ShopFrame)->Unit(benchmark::kMillisecond);

// 48 customers who look around without end, and 12 people on the street.
IndoorRoleSystem* People() {
  // Build must have run before, because free cells are asked of the IndoorMap. The people are made
  // once and then kept for the later benchmarks.
  constexpr int kCustomers = 48, kPassersby = 12;
  constexpr int kMercenary = 1001, kSword = 201021;
  static std::shared_ptr<IndoorRoleSystem> people = [] {
    gameFacts.account = [] { return "somebody"; };
    UserDataProxy::inst()->playerData->level = 20;  // newcomers' customers do not look around
    GuideDataProxy::inst()->CurInfo().isAllOver = true;
    ShopperDataProxy::inst()->Init();
    auto made = Make<IndoorRoleSystem>();
    made->EnterSystem();
    // A customer who confirms a purchase is sent back to rambling and so stays in motion. The
    // captured reference remains valid because the static pointer keeps the system alive.
    EventController::inst()->AddListener(GameEventType::ShopperEvent::SHOPPER_BUY_CONFIRM, made.get(),
                                         [&made = *made](int uid, const std::string&, int) {
                                           made.GetShopperByUid(uid)->SetState(MachineShopperState::ramble);
                                         });
    Response_Shopper_Data list;
    for (int i = 0; i < kCustomers; ++i) {
      OneShopper& one = list.shopperList.emplace_back();
      one.shopperUid = i + 1;
      one.shopperId = kMercenary;
      one.gender = 1 + i % 2;
      one.targetEquipId = kSword;
      one.equips.resize(1);
      one.equips[0].equipId = kSword;
      one.roleDress = CharacterModelConfigManager::inst()->GetConfig(i % 2 ? 20001 : 10001)->ToRoleDress();
      // Those who have a place of their own come at once.
      MapCell cell = IndoorMap::inst()->GetFreeGridPos();
      // Has to be saved before the list is sent, under the uid that the list uses: the key of the
      // first customer is "1_shopperPos".
      SaveManager::inst()->SaveGameValue(
          Concat(i + 1, "_shopperPos"),
          TempData_ShopperPos{i + 1, MapUtils::IndoorCellposToMapCellPos(cell)});
    }
    NetworkEvent::inst()->OnSuccess(Response_Shopper_Data::wCmd,
                                    std::make_shared<Response_Shopper_Data>(list));
    auto streets = StreetRolePosConfigManager::inst()->GetGetPassbyConfigs();
    for (int i = 0; i < kPassersby; ++i)
      made->AddPasserby(
          PasserByPoolMgr::inst()->GetPassBy(PasserbyData(streets[size_t(i) % streets.size()])));
    for (int i = 0; i < 400; ++i) Frame();
    return made;
  }();
  return people.get();
}

void FrameWithPeople(benchmark::State& state) {
  Build();
  IndoorRoleSystem* people = People();
  double longest = 0;
  for (auto _ : state) {
    double start = Milliseconds();
    Frame();
    longest = std::max(longest, Milliseconds() - start);
  }
  auto all = people->GetAllShopperList();
  if (all.empty()) state.SkipWithError("nobody came");
  // Both counts describe the moment after the last frame; they are not averages.
  state.counters["customers"] = double(all.size());
  state.counters["of them walking"] =
      double(std::ranges::count_if(all, [](auto* one) { return one->isMoving(); }));
  state.counters["longest in ms"] = longest;
}
BENCHMARK(FrameWithPeople)->Unit(benchmark::kMillisecond)->Iterations(600);  // later ones leave

// The shop has been changed: everybody looks for a new way.
void LongestFrameWithNewWaysForAll(benchmark::State& state) {
  constexpr int kFrames = 40;
  Build();
  IndoorRoleSystem* people = People();
  if (people->GetAllShopperList().empty()) state.SkipWithError("nobody came");
  for (auto _ : state) {
    // Stands outside the timed stretch: only the 40 frames after it are measured, one by one.
    people->AllMovedShopperRefreshPos();
    double longest = 0;
    for (int i = 0; i < kFrames; ++i) {
      double start = Milliseconds();
      Frame();
      longest = std::max(longest, Milliseconds() - start);
    }
    // Expects seconds. The reported time is therefore the mean, over 50 rounds, of the longest
    // frame in each round.
    state.SetIterationTime(longest / 1e3);
  }
}
BENCHMARK(LongestFrameWithNewWaysForAll)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(50);

MenuUIView* Menu() {
  static MenuUIView* menu = [] {
    constexpr int kSlots = 7, kSword = 201020;
    GuideDataProxy::inst()->CurInfo().isAllOver = true;
    // Sets slots 1 to 7 to work, the same numbers that BusyMainScreenFrame uses for its flights.
    for (int id = 1; id <= kSlots; ++id)
      EquipDataProxy::inst()->AddMakeSlot(id)->StartWork(kSword, 3600, 7200, 1);
    auto* view = New<MenuUIView>();
    view->MgrShowView({});
    for (int i = 0; i < 200; ++i) Frame();
    return view;
  }();
  return menu;
}

void MainScreenFrame(benchmark::State& state) {
  Build();
  Menu();
  for (auto _ : state) Frame();
}
BENCHMARK(MainScreenFrame)->Unit(benchmark::kMillisecond);

// A finger scrolls through the slots while ten pieces fly.
void BusyMainScreenFrame(benchmark::State& state) {
  constexpr int kFlights = 10, kFlightFrames = 75, kWayFrames = 40;
  Build();
  MenuUIView* menu = Menu();
  OverrideScrollRect& surface = *menu->contentPane->makeSlots->slotSR;
  // The drag is begun before the first move and ended after the loop, so that the list is not left
  // in the middle of a drag.
  surface.onBeginDragHandle.Fire({});
  int frame = 0;
  for (auto _ : state) {
    // Ten flights begin together every 75 frames, for numbers 1 to 7 and then 1 to 3 again.
    if (frame % kFlightFrames == 0)
      for (int i = 0; i < kFlights; ++i) menu->SetEquipFly(1 + i % 7, "", 1);
    // The direction changes every 40 frames: 9 in frames 0 to 39, -9 in frames 40 to 79, so the
    // list goes back and forth and does not run to one end.
    surface.onDragHandle.Fire({frame++ / kWayFrames % 2 ? -9.0f : 9.0f, 0});
    Frame();
  }
  surface.onEndDragHandle.Fire({});
}
BENCHMARK(BusyMainScreenFrame)->Unit(benchmark::kMillisecond);

// The longest frame while a window opens: for the first time, or when its layout waits.
void MeasureOpening(benchmark::State& state, uiWindow& window, const std::function<void()>& fill) {
  constexpr int kFramesToOpen = 40;
  double worst = 0;
  for (auto _ : state) {
    double longest = 0;
    auto measure = [&](const std::function<void()>& step) {
      double start = Milliseconds();
      step();
      longest = std::max(longest, Milliseconds() - start);
    };
    // `fill` is handed over as a callback, so its cost falls to the step that runs it, be it this
    // call or one of the measured frames.
    measure([&] { window.MgrShowView([&](uiWindow*) { fill(); }); });
    for (int i = 0; i < kFramesToOpen; ++i) measure(Frame);
    if (!window.isShowing) state.SkipWithError("it did not open");
    // The longest step stands for the whole opening. The benchmark reports the mean of these over
    // all openings, while `worst` keeps the greatest.
    state.SetIterationTime(longest / 1e3);
    worst = std::max(worst, longest);
    // The benchmark's argument, 0 or 1, decides how the window is put away and so what the next
    // opening starts from. The first opening of a run comes before any such call.
    window.MgrHideview(state.range(0));
    // Closing gets its own frames outside the measured steps, so that it does not run into the
    // next opening.
    for (int i = 0; i < kFramesToOpen; ++i) Frame();
  }
  state.counters["worst in ms"] = worst;
}

void OpenDrawings(benchmark::State& state) {
  Build();
  Menu();
  for (const EquipDrawingsConfig* row : EquipConfigManager::inst()->GetAllEquipConfigs())
    EquipDataProxy::inst()->updateEquipInfo({.equipDrawingId = row->id, .equipState = 2, .makeNeedTime = 60},
                                            false);
  ItemBagProxy::inst()->Init();
  for (auto& material : ItemBagProxy::inst()->GetItemsByType(ItemType::Material))
    ProductionDataProxy::inst()->updateProduction(material->ID, 1, 1, 15, 100, 0, 3);
  // Static, because the function runs again for each argument and both runs are to open the same
  // window.
  static auto* list = New<EquipListUIView>();
  MeasureOpening(state, *list, [] { list->SetUIInfo(); });
  state.counters["drawings"] = double(EquipDataProxy::inst()->EquipDataList.size());
}
BENCHMARK(OpenDrawings)->Arg(0)->Arg(1)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

// One of each piece that there is.
BagUIView* FullBag() {
  static BagUIView* bag = [] {
    ItemBagProxy* store = ItemBagProxy::inst();
    store->Init();
    // The id as text serves as the key of the entry, so each piece gets one of its own, with a
    // count of 1.
    for (const EquipDrawingsConfig* drawing : EquipConfigManager::inst()->GetAllEquipConfigs())
      for (auto* piece : EquipConfigManager::inst()->GetEquipSubCfgsListByDrawingId(drawing->id))
        store->updateEquipNum(ToText(piece->id), piece->id, 1, 0, false, 0);
    return New<BagUIView>();
  }();
  return bag;
}

// All heroes that a player can have, each with something better in the bag.
RolePanelUIView* FullList() {
  constexpr int kHeroes = 12, kFirstUid = 10101, kMercenary = 1001, kProfessions = 6, kLevel = 30;
  static RolePanelUIView* list = [] {
    FullBag();
    auto looks = CharacterModelConfigManager::inst()->GetAllConfig();
    for (int i = 0; i < kHeroes; ++i) {
      const modelconfig& look = *looks[size_t(i) % looks.size()];
      HeroInfo hero;
      // Uids are all different, while the six hero ids come twice: i = 7 gives uid 10108, id 1002
      // and aptitude 64.
      hero.heroUid = kFirstUid + i;
      hero.heroId = kMercenary + i % kProfessions;
      hero.aptitude = 8 * (i + 1);
      hero.level = kLevel;
      hero.gender = int(look.GetGender());
      hero.roleDress = look.ToRoleDress();
      RoleDataProxy::inst()->AddHeroData(hero);
    }
    return New<RolePanelUIView>();
  }();
  return list;
}

void OpenHeroes(benchmark::State& state) {
  Build();
  Menu();
  RolePanelUIView* list = FullList();
  MeasureOpening(state, *list, [] { FullList()->setData(); });
  state.counters["heroes"] = double(RoleDataProxy::inst()->HeroList.size());
}
BENCHMARK(OpenHeroes)->Arg(0)->Arg(1)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

void OpenBag(benchmark::State& state) {
  Build();
  Menu();
  MeasureOpening(state, *FullBag(), [] {});
  state.counters["pieces"] = double(ItemBagProxy::inst()->GetEquipInventory());
}
BENCHMARK(OpenBag)->Arg(0)->Arg(1)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

// A finger that hurries from one end to the other.
void MeasureScrolling(benchmark::State& state, uiWindow& window, const std::function<ListView*()>& rows) {
  constexpr float kFrames = 240;
  window.MgrShowView({});
  for (int i = 0; i < 60; ++i) Frame();
  // Asked for only now, after the window has had 60 frames to appear; that is why `rows` is a
  // function and not the list itself.
  ListView& list = *rows();
  double longest = 0;
  int frame = 0;
  for (auto _ : state) {
    double start = Milliseconds();
    // Runs from 1 towards 0 in 240 frames and then jumps back: frame 120 is at 0.5, frame 240 at 1
    // again. The 960 iterations of the callers make four such sweeps.
    list.SetPosition({0, 1 - std::fmod(float(frame++) / kFrames, 1.0f)});
    Frame();
    longest = std::max(longest, Milliseconds() - start);
  }
  state.counters["longest in ms"] = longest;
  window.MgrHideview(true);
  for (int i = 0; i < 40; ++i) Frame();
}

void ScrollBag(benchmark::State& state) {
  Build();
  Menu();
  MeasureScrolling(state, *FullBag(), [] { return FullBag()->contentPane->loopListView.Get(); });
}
BENCHMARK(ScrollBag)->Iterations(960)->Unit(benchmark::kMillisecond);

void ScrollHeroes(benchmark::State& state) {
  Build();
  Menu();
  MeasureScrolling(state, *FullList(), [] { return FullList()->contentPane->list.Get(); });
}
BENCHMARK(ScrollHeroes)->Iterations(960)->Unit(benchmark::kMillisecond);

constexpr int kWidth = 45, kHeight = 60;

// Rows of shelves with a gap at alternate ends.
PathGrid Shop() {
  PathGrid grid(kWidth, kHeight);
  for (int x = 0; x < kWidth; ++x)
    for (int y = 0; y < kHeight; ++y) {
      grid(x, y).cellX = x;
      grid(x, y).cellY = y;
      // Every fourth row is a wall. Its gap is in columns 0 to 3 if the row divides by 8, and in
      // columns 41 to 44 otherwise: row 4 opens on the right, row 8 on the left.
      bool isGap = y % 8 == 0 ? x < 4 : x > kWidth - 5;
      grid(x, y).isObstacle = y % 4 == 0 && !isGap;
    }
  return grid;
}

void LongestWay(benchmark::State& state) {
  // The way from 1, 1 to 43, 58 has to pass 14 walls, in rows 4 to 56, and so crosses the shop 15
  // times.
  PathGrid grid = Shop();
  for (auto _ : state)
    benchmark::DoNotOptimize(SimpleAStart::inst()->FindPath(grid, 1, 1, kWidth - 2, kHeight - 2));
}
BENCHMARK(LongestWay)->Unit(benchmark::kMicrosecond);

void ShortWay(benchmark::State& state) {
  PathGrid grid = Shop();
  // Both ends lie between the walls in rows 0 and 4, so the way need not pass a gap.
  for (auto _ : state) benchmark::DoNotOptimize(SimpleAStart::inst()->FindPath(grid, 5, 1, 30, 3));
}
BENCHMARK(ShortWay)->Unit(benchmark::kMicrosecond);

void Flood(benchmark::State& state) {
  PathGrid grid = Shop();
  for (auto _ : state) {
    // Made anew in each round, because all cells must count as unseen again; this is part of the
    // measured time.
    CellGrid<char> seen(kWidth, kHeight);
    std::vector<std::pair<int, int>> next{{1, 1}};
    seen(1, 1) = 1;
    // Goes by index, because the list grows during the walk and growth can invalidate iterators.
    // The pair is copied out for the same reason.
    for (size_t i = 0; i < next.size(); ++i) {
      auto [cx, cy] = next[i];
      for (int y = cy - 1; y <= cy + 1; ++y)
        for (int x = cx - 1; x <= cx + 1; ++x)
          if (grid.Has(x, y) && !grid(x, y).isObstacle && !seen(x, y)) {
            // Marked when it is queued, not when it is visited, so a cell with several visited
            // neighbours still enters the list once.
            seen(x, y) = 1;
            next.emplace_back(x, y);
          }
    }
    benchmark::DoNotOptimize(next);
  }
}
BENCHMARK(Flood)->Unit(benchmark::kMicrosecond);

}  // namespace
