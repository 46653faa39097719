/*
 * Makes dressed figures, for widgets or for the scene, and gives existing ones another look. Each
 * path first settles the looks, meaning a body address, dress ids and a gender, then fetches the
 * body, and dresses the figure when the body is there. Bodies are shared through a pool with a
 * count of uses per address, and unused ones are dropped once requests pause and the pool has
 * grown large. Loading may finish later, so results come through handlers, which have to cope with
 * figures that are gone or have changed meanwhile. The tables read by init also arrive late, and
 * lookups before that find nothing.
 */
#include "client/figures/CharacterManager.h"

#include "client/config/Pick.h"
#include "client/core/Logger.h"
#include "client/figures/SpineUtils.h"
#include "engine/animation/DataFile.h"
#include "engine/assets/Assets.h"
#include "engine/text/TextTags.h"

namespace game {
namespace {

// A full figure has two bodies, and the back one lies at the front's address with this added:
// SkeletonDataman and SkeletonDataman_back.
constexpr const char* kBack = "_back";

// A list of texts or records that the content has under this address.
template <class T>
void LoadList(Object* owner, const std::string& address, std::function<void(const T&)> each,
              std::function<void()> over = {}) {
  // If the load fails, the error is logged and neither handler runs. Otherwise `each` gets the
  // records in their order and `over` follows once, even for an empty list.
  Assets::Load<std::string>(address).WhenDone(owner, [address, each, over](const AssetHandle& handle) {
    auto text = handle.Get<std::string>();
    if (!text) return LogError("no ", address, ": ", handle.Error());
    std::vector<T> list;
    ReadData(*text, address, kType<std::vector<T>>, &list);
    for (const T& one : list) each(one);
    if (over) over();
  });
}

}  // namespace

void CharacterManager::init() { deserialize(); }

void CharacterManager::deserialize() {
  LoadList<DeserializeDataAsset>(
      this, "spineDependency",
      [this](const DeserializeDataAsset& piece) { _aseeDeserializeDic[piece.address] = piece; },
      [] { Logger::Debug("spine资源反序列化完毕"); });
  // Addresses on this list are exempt from use counts. Until it has arrived, CountUse treats them
  // like the others.
  LoadList<std::string>(this, "spineNeedCacheAddresses",
                        [this](const std::string& address) { _needCacheAddreessList.push_back(address); });
}

// ---- Looks

std::string CharacterManager::GetPeopleShapeNudeSpinePath(EGender gender) {
  return gender == EGender::Male ? "SkeletonDataman" : "SkeletonDatawoman";
}

CharacterManager::Looks CharacterManager::LooksOfModel(int modelId) {
  auto* models = CharacterModelConfigManager::inst();
  const modelconfig* model = models->GetConfig(modelId);
  // An unknown id is logged and gets the looks of the first model, so that a figure still appears.
  // Callers get empty looks if there are no models at all.
  if (!model) {
    LogError("未找到对应模型 ： 模型id ： ", modelId);
    auto all = models->GetAllConfig();
    if (all.empty()) return {};
    model = all[0];
  }
  return {model->model_path, model->ToDressIds(), model->GetGender()};
}

CharacterManager::Looks CharacterManager::LooksOfHero(EGender gender, const std::vector<int>& equipIdList,
                                                      const std::vector<int>& dressIdList) {
  // His own dress ids come first and those of his equipment after them. Nothing is filtered out,
  // so an id found in both lists is there twice.
  Looks looks{GetPeopleShapeNudeSpinePath(gender), dressIdList, gender};
  for (int id : EquipIdsToDressIds(equipIdList)) looks.dressIds.push_back(id);
  return looks;
}

CharacterManager::Looks CharacterManager::RandomLooks() {
  EGender gender = RandomBelow(2) ? EGender::Female : EGender::Male;
  std::map<int, std::vector<const dressconfig*>> parts;
  // Groups the rows that may be shown and suit the gender by type_2. A group comes into being with
  // its first row, so the random choice below does not meet an empty one.
  for (const dressconfig* row : dressconfigManager::inst()->GetAllConfig())
    if (row->is_show && row->IsFor(int(gender))) parts[row->type_2].push_back(row);
  Looks looks{GetPeopleShapeNudeSpinePath(gender), {}, gender};
  // Nothing in the hands, and a hat on every third head.
  parts.erase(25);
  // The draw gives 0, 1 or 2, and just 0 keeps the part.
  if (RandomBelow(3)) parts.erase(22);
  for (auto& [part, rows] : parts) looks.dressIds.push_back(ListExstensions::GetRandomElement(rows)->id);
  return looks;
}

// Ids without a row, or whose row has a dressId of 0, are left out. The result can be shorter than
// the input, so positions in the two lists need not match.
std::vector<int> CharacterManager::EquipIdsToDressIds(const std::vector<int>& equipIdList) {
  std::vector<int> ids;
  for (int id : equipIdList) {
    const EquipQualityConfig* equip = EquipConfigManager::inst()->GetEquipQualityConfig(id);
    if (!equip)
      LogError("未找到该装备    装备id : ", id);
    else if (equip->dressId == 0)
      Logger::Debug("装备id为", id, "的equip表暂未配置dressId");
    else
      ids.push_back(equip->dressId);
  }
  return ids;
}

// Tries the hair colour first, then the face colour. A colour names its slots in one text, parted
// by '/', and the first name that the piece's atlas also has decides: for "a/b" and a piece with
// just b, that colour is taken. Without a match, a record for the atlas or a readable value, the
// answer is the default Color.
Color CharacterManager::ColorOn(const RoleDress& look, const dressconfig& piece) {
  const DeserializeDataAsset* known = GetDeserializeDataAsset(piece.atlas);
  for (int id : {look.hairColor, look.faceColor}) {
    const dressconfig* colour = dressconfigManager::inst()->GetConfig(id);
    if (!known || !colour) continue;
    for (std::string_view name : Split(colour->slot_man, '/'))
      for (auto& [number, slot] : known->slotsData)
        if (slot.name == name) return ReadColor(colour->val).value_or(Color());
  }
  return {};
}

// ---- New figures

DressUpBase* CharacterManager::CreateFigureObjectSync(const FigureAsset& asset, bool isWidget) {
  Node* node = isWidget ? Node::CreateBox("figure") : Node::Create("figure");
  node->Add<Figure>()->SetData(asset);
  if (isWidget) return node->Add<GraphicDressUpSystem>();
  return node->Add<DressUpSystem>();
}

void CharacterManager::Dress(DressUpBase* system, const Looks& looks, bool initRepacked,
                             const DressHandler& repackedCallback, bool isFront, bool isHalf) {
  system->Init(looks.gender, looks.body, looks.dressIds, initRepacked,
               Bind(system,
                    [system, repackedCallback] {
                      // The caller's handler runs before the closed eyes are hidden, so they end
                      // up hidden even if it touched that slot.
                      if (repackedCallback) repackedCallback(system);
                      // Bodies may bring closed eyes over the open ones.
                      if (dynamic_cast<GraphicDressUpSystem*>(system))
                        system->SetSlotAlpha(system->CheckSex() ? "m_eye_close" : "w_eye_close", 0);
                    }),
               isFront, isHalf);
}

void CharacterManager::CreateFigureObject(const std::string& assetPath, bool isWidget,
                                          const DressHandler& callBackHandler) {
  // If the body cannot be loaded, the handler is not called at all; a caller that waits for the
  // figure has to allow for that.
  GetSkeletonDataAsset(assetPath, Bind(this, [=, this](const FigureAsset& asset) {
                         if (asset) callBackHandler(CreateFigureObjectSync(asset, isWidget));
                       }));
}

void CharacterManager::MakeCharacter(bool isWidget, const Looks& looks, float scale, bool initRepacked,
                                     const DressHandler& callback, const DressHandler& repackedCallback) {
  CreateFigureObject(looks.body, isWidget, [=, this](DressUpBase* system) {
    // Dressing starts before the direction and scale are set, and `callback` comes after all
    // three. `repackedCallback` is separate and belongs to the end of the dressing.
    Dress(system, looks, initRepacked, repackedCallback, true, false);
    system->SetDirection(RoleDirectionType::Left);
    system->GetNode()->SetScale(scale);
    if (callback) callback(system);
  });
}

void CharacterManager::MakeFullCharacter(bool isWidget, const Looks& looks, float scale, bool initRepacked,
                                         const FullHandler& callback) {
  Node* node = isWidget ? Node::CreateBox("") : Node::Create("");
  // The scale sits on the common node, so it is set once and not for each half.
  node->SetScale(scale);
  auto* whole = node->Add<SpineCharacterController>();
  for (bool isFront : {true, false}) {
    Looks half = looks;
    if (!isFront) half.body += kBack;
    // The halves load independently and may arrive in either order. Each reports to the controller
    // with the same callback, and isFront tells them apart.
    GetSkeletonDataAsset(half.body,
                         [=, this, whole = Ref<SpineCharacterController>(whole)](const FigureAsset& asset) {
                           // The controller may be gone by the time a half arrives. The use that
                           // was counted for the body is then given back, or the pool would hold
                           // on to it.
                           if (!whole || !asset) return UnLoadSkeletonDataAsset(half.body);
                           DressUpBase* system = CreateFigureObjectSync(asset, isWidget);
                           Dress(system, half, initRepacked, {}, isFront, true);
                           whole->InitSystem(system, isFront, half.gender, callback);
                         });
  }
}

// ---- Other looks

void CharacterManager::ReSetCharacter(DressUpBase* system, const std::string& spinePath,
                                      const std::vector<int>& dressIdList, EGender gender, bool initRepacked,
                                      const DressHandler& repackedCallback, bool isFirst,
                                      bool isFullSpineCharacter) {
  if (!system) return LogError("传入system为空");
  system->Clear();
  // Notes _iterationID after the Clear and compares it when the body arrives. If it differs by
  // then, or the system is gone, this request is out of date: its use is given back and nothing is
  // dressed, so a slow load cannot replace a newer look.
  GetSkeletonDataAsset(spinePath, [=, this, system = Ref<DressUpBase>(system), figure = system->_iterationID,
                                   looks = Looks{spinePath, dressIdList, gender}](const FigureAsset& asset) {
    if (!system || !asset || system->_iterationID != figure) return UnLoadSkeletonDataAsset(spinePath);
    // A system that already has this body keeps it and just changes its dress.
    if (!system->EqualsNudeAsset(asset)) SpineUtils::ReLoadSkeletonDataAssetSync(system, asset);
    Dress(system, looks, initRepacked, repackedCallback, isFirst, isFullSpineCharacter);
    system->ReSetDirection();
  });
}

void CharacterManager::ReSetCharacterByModel(DressUpBase* system, int modelId, bool initRepacked,
                                             const DressHandler& repackedCallback) {
  Looks looks = LooksOfModel(modelId);
  ReSetCharacter(system, looks.body, looks.dressIds, looks.gender, initRepacked, repackedCallback);
}

void CharacterManager::ReSetCharacterByHero(DressUpBase* system, EGender gender,
                                            const std::vector<int>& equipIdList,
                                            const std::vector<int>& dressIdList, bool initRepacked,
                                            const DressHandler& repackedCallback) {
  Looks looks = LooksOfHero(gender, equipIdList, dressIdList);
  ReSetCharacter(system, looks.body, looks.dressIds, looks.gender, initRepacked, repackedCallback);
}

void CharacterManager::ReSetFullCharacter(SpineCharacterController* system, const std::string& spinePath,
                                          const std::vector<int>& dressIdList, EGender gender,
                                          bool initRepacked, const DressHandler& repackedCallback) {
  if (!system) return LogError("传入system为空");
  system->gender = gender;
  ReSetCharacter(system->system_front, spinePath, dressIdList, gender, initRepacked, repackedCallback, true,
                 true);
  // The back half gets no handler, so the caller hears from the front half alone and not twice for
  // one change.
  ReSetCharacter(system->system_back, spinePath + kBack, dressIdList, gender, initRepacked, {}, false, true);
}

void CharacterManager::ReSetFullCharacterByModel(SpineCharacterController* system, int modelId,
                                                 bool initRepacked, const DressHandler& repackedCallback) {
  Looks looks = LooksOfModel(modelId);
  ReSetFullCharacter(system, looks.body, looks.dressIds, looks.gender, initRepacked, repackedCallback);
}

void CharacterManager::ReSetFullCharacterByHero(SpineCharacterController* system, EGender gender,
                                                const std::vector<int>& equipIdList,
                                                const std::vector<int>& dressIdList, bool initRepacked,
                                                const DressHandler& repackedCallback) {
  Looks looks = LooksOfHero(gender, equipIdList, dressIdList);
  ReSetFullCharacter(system, looks.body, looks.dressIds, looks.gender, initRepacked, repackedCallback);
}

// ---- Shared bodies and pieces

void CharacterManager::GetSkeletonDataAsset(const std::string& assetPath,
                                            const AssetHandler& callBackHandler) {
  // The use is counted before the handler runs, because handlers may give the body back at once
  // through UnLoadSkeletonDataAsset.
  auto answer = [this, assetPath, callBackHandler](FigureAsset asset) {
    CountUse(assetPath);
    checkClearAssetPool();
    if (callBackHandler) callBackHandler(asset);
  };
  // A pooled body is handed over before this method returns, a loaded one possibly much later.
  // Callers must not rely on either order.
  if (auto pooled = _assetPool.find(assetPath); pooled != _assetPool.end()) return answer(pooled->second);
  Assets::Load<FigureData>(assetPath).WhenDone(
      this, [this, assetPath, answer, callBackHandler](const AssetHandle& handle) {
        // Two loads of one address can be under way together. The first to finish enters the pool,
        // and try_emplace hands that same body to the second as well.
        if (auto asset = handle.Get<FigureData>())
          return answer(_assetPool.try_emplace(assetPath, asset).first->second);
        LogError("no figure ", assetPath, ": ", handle.Error());
        // On failure the handler still runs, with null, and no use is counted.
        if (callBackHandler) callBackHandler(nullptr);
      });
}

// An address that is to stay cached gets no entry here. ClearDataAssetCache goes through the
// entries, so it passes over such a body.
void CharacterManager::CountUse(const std::string& assetPath) {
  if (std::ranges::find(_needCacheAddreessList, assetPath) == _needCacheAddreessList.end())
    ++_assetDependNumDic[assetPath];
}

// Lowers the count but frees nothing; the body stays in the pool for the next request until a
// clearing finds its count at 0 or less. For a body that failed to load and is not pooled, this
// does nothing.
void CharacterManager::UnLoadSkeletonDataAsset(const std::string& assetPath) {
  auto uses = _assetDependNumDic.find(assetPath);
  if (uses != _assetDependNumDic.end() && _assetPool.contains(assetPath)) --uses->second;
}

// Looks the body up by identity, loads its address again and puts the new one in its place in the
// pool. If it is not pooled or the load fails, the caller gets back what was passed in.
CharacterManager::FigureAsset CharacterManager::ReadAgain(const FigureAsset& asset) {
  for (auto& [address, pooled] : _assetPool)
    if (pooled == asset)
      if (auto now = FigureData::Load(address)) return pooled = now;
  return asset;
}

void CharacterManager::UnLoadAllSkeletonDataAsset() {
  // Both go together, or counts would remain for bodies that the pool no longer has.
  _assetPool.clear();
  _assetDependNumDic.clear();
}

const DeserializeDataAsset* CharacterManager::GetDeserializeDataAsset(const std::string& assetPath) {
  // The pointer refers to the record inside the table, so the caller does not own it. It is null
  // for an unknown address.
  auto found = _aseeDeserializeDic.find(assetPath);
  return found == _aseeDeserializeDic.end() ? nullptr : &found->second;
}

// Half a second after the last figure was dressed.
void CharacterManager::checkClearAssetPool() {
  // Dropping the wait that still runs makes ten requests in quick succession end in one clearing,
  // not ten.
  check_.Kill();
  check_ = Tween::Wait(this, 0.5f).OnEnd(this, [this] { ClearDataAssetCache(); });
}

void CharacterManager::ClearDataAssetCache() {
  // A small pool is left alone, even if some of its bodies are unused, which spares loading them
  // again.
  if (_assetPool.size() < kManyAssets) return;
  Logger::Debug("清理spine资源缓存中,,,,,,,,,,,,");
  // The comma expression removes the body from the pool and then yields true, so its count goes as
  // well. With counts of 2 for one body and 0 for another, the first keeps both entries and the
  // second loses both.
  std::erase_if(_assetDependNumDic,
                [this](auto& uses) { return uses.second <= 0 && (_assetPool.erase(uses.first), true); });
}

}  // namespace game
