/*
 * Dresses one figure by turning table rows into pictures and colours on the slots of its body.
 * OverallClothing counts the pieces of a batch, Dress asks CharacterManager for those that have
 * pictures, and the last arrival leads to EndDressing. Answers may come at once or later, so
 * _iterationID, the batch number and wanted_ decide whether an arrival still matters. Slot changes
 * pass through Change, which holds them back during a dressing without repacking. A worn piece
 * with an atlas holds one use of its shared asset, which Clear gives back before the figure is
 * used anew.
 */
#include "client/figures/DressUpBase.h"

#include <ranges>

#include "client/config/Pick.h"
#include "client/core/Logger.h"
#include "client/figures/CharacterManager.h"
#include "client/figures/SpineUtils.h"
#include "engine/scene/World.h"
#include "engine/text/TextTags.h"

namespace game {

// Without a Figure isError is set, so Init returns at once, isInit stays false, and Play and
// SetDirection do nothing for it.
void DressUpBase::Awake() {
  if (Skeleton()) return;
  LogError("换装系统初始化有问题~~~~");
  isError = true;
}

void DressUpBase::OnDestroy() { unLoadSkeletonDataAssets(); }

Figure* DressUpBase::Skeleton() {
  if (!figure_) figure_ = GetNode()->Get<Figure>();
  return figure_;
}

void DressUpBase::SetSkeletonDataAsset(const FigureAsset& asset) {
  if (Skeleton()) Skeleton()->SetData(asset);
}

void DressUpBase::Initialize(bool overwrite) {
  if (overwrite && Skeleton()) Skeleton()->Reset();
}

void DressUpBase::SetSkeletonColor(const Color& color) {
  if (Skeleton()) Skeleton()->color = color;
}

// ---- A new figure

void DressUpBase::Init(EGender itsGender, const std::string& itsBody, const std::vector<int>& defaultDress,
                       bool repack, const std::function<void()>& repackedCallback, bool front, bool isHalf) {
  if (isError) return;
  runtimeAtlas = nullptr;
  runtimeMaterial = Skeleton()->material = nullptr;
  isInit = true;
  isFullSpineCharacter = isHalf;
  gender = itsGender;
  nudeBodyAssetPath = itsBody;
  isFront = front;
  ++_iterationID;
  SetAnimationSpeed(1);
  // An empty list has no arrivals to wait for, so it takes the path without repacking.
  initRepacked = repack && !defaultDress.empty();
  // What it was before may have gone while it was hidden.
  if (!initRepacked && !isHalf) GetNode()->SetActive(true);
  // initRepacked must be set by now, because Change reads it. When every piece answers at once,
  // EndDressing runs inside this call and resets it, so the figure is not hidden below after its
  // dressing is over.
  OverallClothing(defaultDress, repackedCallback);
  // The end of the dressing shows it again.
  if (initRepacked && !isHalf) GetNode()->SetActive(false);
}

// The uses are given back while the dictionaries still list the pieces. The raised _iterationID
// makes loads still under way return their asset on arrival.
void DressUpBase::Clear() {
  isInit = false;
  isInDressing = true;
  ++_iterationID;
  unLoadSkeletonDataAssets();
  _facadeDressDic.clear();
  _fashionOrEquipDressDic.clear();
  wanted_.clear();
  overallClothingEndHandle.clear();
  curDress = {};
  hair_ = pressedHair_ = nullptr;
  Initialize(true);
}

// Addresses are worked out again from gender and isFront, so both must still be what they were
// when the pieces were loaded.
void DressUpBase::unLoadSkeletonDataAssets() {
  CharacterManager* manager = CharacterManager::inst();
  for (auto* worn : {&_facadeDressDic, &_fashionOrEquipDressDic})
    for (auto& [part, id] : *worn)
      if (auto* row = dressconfigManager::inst()->GetConfig(id); row && !row->atlas.empty())
        manager->UnLoadSkeletonDataAsset(PieceAddress(row->atlas, row->type_1));
  // Emptying the path keeps the body from being given back twice, by Clear and then by OnDestroy.
  if (!nudeBodyAssetPath.empty()) manager->UnLoadSkeletonDataAsset(std::exchange(nudeBodyAssetPath, {}));
}

// ---- Dressing

void DressUpBase::OverallClothing(const std::vector<int>& ids, const std::function<void()>& callback) {
  // Changes left from a dressing that this one replaces are made now: their pieces are already
  // noted as worn, so dropping them would leave the slots out of step.
  ApplyChanges();
  std::vector<const dressconfig*> rows;
  for (int id : ids) {
    if (auto* row = dressconfigManager::inst()->GetConfig(id))
      rows.push_back(row);
    else
      LogError("~~~~~~没有对应的dressId   dressid = ", id);
  }
  isInDressing = true;
  // The new number keeps arrivals of an older batch out of this count.
  ++overallClothing_;
  // Set before the loop, since pieces may arrive inside Dress. With two rows it goes 2, 1, 0, and
  // the second arrival ends the dressing.
  inDressingCount = int(rows.size());
  pubOverAllClothingEndHandler = callback;
  // Goes backwards so that the first id wins. With ids {A, B} for one part, B is asked for first
  // and A then overwrites wanted_; a B that arrives later is given back by PutOn, and one already
  // on is replaced by A.
  for (auto* row : rows | std::views::reverse) Dress(*row, overallClothing_);
  if (rows.empty()) EndDressing();
}

void DressUpBase::SwitchClothingByEquipId(int equipId) {
  if (auto* equip = EquipConfigManager::inst()->GetEquipQualityConfig(equipId))
    return SwitchClothingByCfg(dressconfigManager::inst()->GetConfig(equip->dressId));
  LogError("~~~~~~~~~换装未找到对应装备 equipId = ", equipId);
}

// Batch numbers start at 1, so 0 keeps a single piece out of the count of a running dressing,
// though its slot changes may still wait for the end of it.
void DressUpBase::SwitchClothingByCfg(const dressconfig* cfg) {
  if (cfg) Dress(*cfg, 0);
}

void DressUpBase::Dress(const dressconfig& cfg, int clothing) {
  // The key is split as in WornOf: whether type_1 is 1, then type_2.
  wanted_[{cfg.type_1 == 1, cfg.type_2}] = cfg.id;
  if (cfg.atlas.empty()) {
    std::string slots = gender == EGender::Male ? cfg.slot_man : cfg.slot_woman;
    if (!cfg.val.empty()) Change([this, slots, color = cfg.val] { changeClotheColor(slots, color); });
    CheckDress(cfg);
    return CheckInDressing(clothing);
  }
  if (IsWorn(cfg)) return CheckInDressing(clothing);
  std::string address = PieceAddress(cfg.atlas, cfg.type_1);
  // The address is kept as it was asked for, because gender and isFront may have changed when the
  // answer comes.
  CharacterManager::inst()->GetSkeletonDataAsset(
      address, [self = Ref<DressUpBase>(this), id = cfg.id, address, figure = _iterationID,
                clothing](const FigureAsset& asset) {
        // The figure is gone or has begun anew. The count is left alone, as it no longer belongs
        // to this request.
        if (!self || self->_iterationID != figure)
          return CharacterManager::inst()->UnLoadSkeletonDataAsset(address);
        self->PutOn(dressconfigManager::inst()->GetConfig(id), asset, address);
        // A piece that cannot be had counts as well, or the dressing would never end.
        self->CheckInDressing(clothing);
      });
}

bool DressUpBase::IsWorn(const dressconfig& cfg) {
  auto& worn = WornOf(cfg.type_1);
  auto found = worn.find(cfg.type_2);
  return found != worn.end() && found->second == cfg.id;
}

void DressUpBase::PutOn(const dressconfig* cfg, const FigureAsset& asset, const std::string& address) {
  // The piece worn before stays on and stays noted.
  if (!asset) return;
  // A piece asked for twice before it arrives comes twice; the second time IsWorn holds and the
  // extra use is returned. One overtaken by a later wish for its part goes back too.
  if (!cfg || IsWorn(*cfg) || wanted_[{cfg->type_1 == 1, cfg->type_2}] != cfg->id)
    return CharacterManager::inst()->UnLoadSkeletonDataAsset(address);
  // Taking off comes before putting on, as both may touch the same slots and the new pictures
  // would be emptied again.
  CheckDress(*cfg);
  SwitchClothingByAsset(asset);
}

std::string DressUpBase::PieceAddress(const std::string& atlas, int type_1) {
  // For atlas "x", type_1 3 and a male figure, the front is "xman" and the back "x_backman".
  return Concat(atlas, isFront ? "" : "_back", type_1 != 3 ? "" : gender == EGender::Male ? "man" : "woman");
}

// Notes the piece as worn in place of the one before, which is taken off.
void DressUpBase::CheckDress(const dressconfig& cfg) {
  // try_emplace leaves an existing entry alone, so the old id can still be read: with 100 worn and
  // 101 coming, old is the row of 100, and the entry becomes 101 only at the end.
  auto [worn, isNew] = WornOf(cfg.type_1).try_emplace(cfg.type_2, cfg.id);
  const dressconfig* old =
      isNew || worn->second == cfg.id ? nullptr : dressconfigManager::inst()->GetConfig(worn->second);
  if (old && !old->atlas.empty()) {
    CharacterManager::inst()->UnLoadSkeletonDataAsset(PieceAddress(old->atlas, old->type_1));
    Change([this, atlas = old->atlas, type = old->type_1] { TakeOutClothingByAssetPath(atlas, type); });
  }
  worn->second = cfg.id;
  if (int* field = SpineUtils::FieldOf(curDress, cfg.type_2)) *field = cfg.id;
}

void DressUpBase::SwitchClothingByAsset(const FigureAsset& asset) {
  for (const FigureFile::Slot& piece : asset->slots) {
    if (!piece.sprite) return;
    auto pressed = piece.pictures.find("hat");
    // Captured by value, since the change may run after this call has returned.
    Change([this, name = piece.name, attachment = static_cast<const Attachment&>(piece),
            pressed = pressed == piece.pictures.end() ? nullptr : pressed->second] {
      auto* slot = Skeleton()->FindSlot(name);
      if (!slot) return;
      static_cast<Attachment&>(*slot) = attachment;
      if (slot->color.WithAlpha(1) != Color()) slot->tint = Color();  // dyed
      if (name == "hair") {
        hair_ = attachment.sprite;
        pressedHair_ = pressed;
      }
      // Hair and hat may come in either order, so the choice is made again after each slot.
      PressHair();
    });
  }
}

// Hair that was taken out has no sprite and is not brought back here.
void DressUpBase::PressHair() {
  auto *hair = Skeleton()->FindSlot("hair"), *hat = Skeleton()->FindSlot("hat");
  if (pressedHair_ && hair && hair->sprite && hat) hair->sprite = hat->sprite ? pressedHair_ : hair_;
}

// Empties slots only; the dictionaries are left to the caller, as in CheckDress. When the slots
// are not listed, the asset is fetched just to read their names.
void DressUpBase::TakeOutClothingByAssetPath(const std::string& assetPath, int type_1) {
  CharacterManager* manager = CharacterManager::inst();
  std::string address = PieceAddress(assetPath, type_1);
  if (auto* known = manager->GetDeserializeDataAsset(address)) {
    for (auto& [number, slot] : known->slotsData) TakeOutSlotAttachment(slot.name);
    return;
  }
  manager->GetSkeletonDataAsset(address, [self = Ref<DressUpBase>(this), address](const FigureAsset& asset) {
    if (self && asset)
      for (auto& slot : asset->slots) self->TakeOutSlotAttachment(slot.name);
    CharacterManager::inst()->UnLoadSkeletonDataAsset(address);
  });
}

void DressUpBase::changeClotheColor(const std::string& slotName, const std::string& color) {
  auto read = ReadColor(color);
  if (!read || !Skeleton()) return;
  for (std::string_view name : Split(slotName, '/'))
    if (auto* slot = Skeleton()->FindSlot(name)) slot->color = *read, slot->tint = Color();
}

// With initRepacked changes are made at once, because Repacked must find the slots finished.
void DressUpBase::Change(const std::function<void()>& change) {
  isInDressing && !initRepacked ? overallClothingEndHandle.push_back(change) : change();
}

void DressUpBase::ApplyChanges() {
  // The list is emptied first, so a change queued meanwhile cannot disturb this loop.
  for (auto& change : std::exchange(overallClothingEndHandle, {})) change();
}

void DressUpBase::CheckInDressing(int clothing) {
  if (isInDressing && clothing == overallClothing_ && --inDressingCount == 0) EndDressing();
}

void DressUpBase::EndDressing() {
  isInDressing = false;
  // Taken out first, so that a handler that starts another dressing can leave its own handler
  // here.
  auto ended = std::exchange(pubOverAllClothingEndHandler, {});
  if (!std::exchange(initRepacked, false)) {
    if (ended) ended();
    return ApplyChanges();
  }
  Repacked();
  World::Post(Bind(this, [this, ended] {
    if (ended) ended();
    // A newer Init sees to it itself.
    if (!isFullSpineCharacter && isInit && !initRepacked) GetNode()->SetActive(true);
  }));
}

void DressUpBase::Repacked(const std::string& shaderPath) {
  constexpr int kSide = 1024;
  runtimeAtlas = nullptr;
  runtimeMaterial = shaderPath.empty() ? nullptr : std::make_shared<Material>(shaderPath);
  FigureAsset body = SkeletonDataAsset();
  if (!body) return;
  Skeleton()->material = runtimeMaterial;
  // Both lists grow together, so pictures[i] from OnOneTexture goes back into slots[i].
  std::vector<Figure::Slot*> slots;
  SpineUtils::Pictures pictures;
  for (const FigureFile::Slot& own : body->slots)
    if (Figure::Slot* slot = getSlotByName(own.name); slot->sprite) {
      slots.push_back(slot);
      pictures.push_back(slot->sprite);
    }
  pictures = SpineUtils::OnOneTexture(pictures, kSide);
  for (size_t i = 0; i < slots.size(); ++i) slots[i]->sprite = pictures[i];
  if (!pictures.empty()) runtimeAtlas = pictures[0]->texture;
  Logger::Debug("~~~~~~合批结束，参与合批的附件数量： ", pictures.size());
}

// ---- Facing and movement

void DressUpBase::SetDirection(RoleDirectionType direct) {
  if (!isInit) return LogError("尚未初始化，无法转换方向  gameObject.name : ", GetNode()->Name());
  direction = direct;
  if (direct == RoleDirectionType::Left || direct == RoleDirectionType::Right)
    Skeleton()->mirrored = direct == RoleDirectionType::Right;
}

void DressUpBase::ReSetDirection() {
  SetDirection(direction);
  continueCurAni();
}

// Another body has forgotten what the one before it did.
void DressUpBase::continueCurAni() {
  if (!curTrackEntry || !Skeleton() || Skeleton()->Track() == curTrackEntry) return;
  // Play replaces curTrackEntry, so the old track is held here. Its motion passes through
  // getAniFullName a second time, so overrides must leave full names as they are.
  auto entry = curTrackEntry;
  Play(entry->motion, entry->loop, entry->speed, entry->time,
       entry->IsOver() ? nullptr : std::exchange(curComplete_, {}));
}

void DressUpBase::Play(const std::string& aniName, bool isLoop, float speed, float trackTime,
                       const CompleteHandler& completeDele) {
  if (!isInit || !Skeleton()) return;
  auto now = Skeleton()->Track();
  std::string name = getAniFullName(aniName);
  // A movement that goes on keeps its speed and time: a loop at speed 1 asked for again at speed 2
  // stays at 1, and the handler is called at once.
  bool goesOn = now && now->motion == name && now->loop == isLoop && !now->IsOver();
  auto entry = goesOn ? nullptr : Skeleton()->Play(name, isLoop);
  if (!entry) {
    if (completeDele) completeDele(curTrackEntry);
    return;
  }
  curTrackEntry = entry;
  curComplete_ = completeDele;
  entry->speed = speed;
  entry->time = trackTime;
  // The track holds this handler, so a shared pointer back to the track would keep it alive for
  // good.
  if (completeDele)
    entry->completed.Add(this, [completeDele, ended = std::weak_ptr(entry)] { completeDele(ended.lock()); });
}

void DressUpBase::SetAnimationSpeed(float speed) {
  if (Skeleton()) Skeleton()->speed = speed;
}

// The name is not passed through getAniFullName as in Play, so callers give the full one.
float DressUpBase::GetAnimTimeByName(const std::string& animName) {
  return Skeleton() ? Skeleton()->Length(animName) : 0;
}

std::string DressUpBase::GetRandomAnimName() {
  return Skeleton() ? ListExstensions::GetRandomElement(Skeleton()->Motions()) : "";
}

// ---- Slots

Figure::Slot* DressUpBase::getSlotByName(const std::string& slotName) {
  return Skeleton() ? Skeleton()->FindSlot(slotName) : nullptr;
}

void DressUpBase::SetSlotAlpha(const std::string& slotName, float alpha) {
  if (auto* slot = getSlotByName(slotName)) slot->color.a = alpha;
}
// Turn, position and scale belong to the bone of the slot, not to the slot.
void DressUpBase::SetSlotRot(const std::string& slotName, float rotation) {
  if (auto* bone = Skeleton() ? Skeleton()->BoneOf(slotName) : nullptr) bone->turn = rotation;
}
void DressUpBase::SetSlotPos(const std::string& slotName, Vec2 pos) {
  if (auto* bone = Skeleton() ? Skeleton()->BoneOf(slotName) : nullptr) bone->at = pos;
}
void DressUpBase::SetSlotScale(const std::string& slotName, Vec2 scale) {
  if (auto* bone = Skeleton() ? Skeleton()->BoneOf(slotName) : nullptr) bone->scale = scale;
}
void DressUpBase::TakeOutSlotAttachment(const std::string& slotName) {
  auto* slot = getSlotByName(slotName);
  if (!slot) return;
  slot->sprite = nullptr;
  // When a hat goes, the hair gets its full look back.
  PressHair();
}

void DressUpBase::AttToAnotherSlot(const std::string& slot1Name, const std::string& slot2Name) {
  Figure::Slot *from = getSlotByName(slot1Name), *to = getSlotByName(slot2Name);
  // Moving a slot onto itself would erase its picture, as the source is emptied last.
  if (!from || !to || from == to) return;
  static_cast<Attachment&>(*to) = *from;
  from->sprite = nullptr;
}

// The bone is set first and stays so even when the first slot is unknown and nothing moves.
void DressUpBase::AttToAnotherSlot(const std::string& slot1Name, const std::string& slot2Name, float slot2Rot,
                                   Vec2 pos, Vec2 scale) {
  SetSlotRot(slot2Name, slot2Rot);
  SetSlotPos(slot2Name, pos);
  SetSlotScale(slot2Name, scale);
  AttToAnotherSlot(slot1Name, slot2Name);
}

}  // namespace game
