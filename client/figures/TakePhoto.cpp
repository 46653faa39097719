/*
 * Takes pictures of dressed people one after another with a single figure, and keeps them by key.
 * TakeToPhoto adds a wish to the list and starts Take, which dresses the figure, waits and draws
 * it through the camera. TakePhotoToImage places such a wish and then looks in Update until there
 * is a picture under its key.
 */
#include "client/figures/TakePhoto.h"

#include "engine/app/App.h"

namespace game {

void TakePhoto::init() { GetNode()->SetActive(false); }

void TakePhoto::TakeToPhoto(int key, EGender gender, const std::vector<int>& dressIds,
                            const std::vector<int>& equips) {
  takesList.push_back({key, int(gender), dressIds, equips});
  // The routine that is running works through the list until it is empty, so it reaches this wish
  // too.
  if (taking) return;
  taking = true;
  GetNode()->SetActive(true);
  Run(Take());
}

Routine TakePhoto::Take() {
  while (!takesList.empty()) {
    // Copied, because the entry is erased at once and the list may grow during the waits.
    takedata wanted = takesList.front();
    takesList.erase(takesList.begin());
    co_await NextFrame();
    if (dressUpClr) {
      CharacterManager::inst()->ReSetCharacterByHero(dressUpClr, EGender(wanted.sex), wanted.equips,
                                                     wanted.dressIds, true);
    } else {
      CharacterManager::inst()->GetCharacterByHero<DressUpSystem>(
          EGender(wanted.sex), wanted.equips, wanted.dressIds, CharacterManager::characterScale, true,
          Bind(this, [this](DressUpSystem* person) {
            dressUpClr = person;
            person->GetNode()->SetParent(photoPoint, false);
            person->GetNode()->SetPosition({});
            person->GetNode()->SetScale(1);
          }));
    }
    // Covers both ways above: the figure must exist and have its clothes on before the camera
    // draws it.
    co_await Until([this] { return dressUpClr && !dressUpClr->isInDressing; });
    co_await Frames(5);
    // Without a picture nothing is stored, and an earlier one under this key stays.
    if (auto picture = App::Picture(*targetCamera, kSize, kSize))
      texture2dlist[wanted.key] =
          std::make_shared<Sprite>(Sprite{.name = "photo", .texture = picture, .size = {kSize, kSize}});
    co_await NextFrame();
  }
  taking = false;
  GetNode()->SetActive(false);
}

void TakePhoto::OnDisable() {
  if (dressUpClr) dressUpClr->GetNode()->Destroy();
  // With no figure left, the next Take makes a new one.
  dressUpClr = nullptr;
}

std::shared_ptr<const Sprite> TakePhoto::GetTexture2D(int key) {
  auto found = texture2dlist.find(key);
  return found == texture2dlist.end() ? nullptr : found->second;
}

void TakePhotoToImage::Awake() {
  _taregetTexture = GetNode()->GetOrAdd<Image>();
  _taregetTexture->SetEnabled(false);
}

void TakePhotoToImage::setTexture(int heroKey, EGender sex, const std::vector<int>& dressIds,
                                  const std::vector<int>& equips) {
  _taregetTexture->SetEnabled(heroKey >= 1);
  // Keys below 1 stand for nobody: the image is hidden and no picture is asked for.
  if (heroKey < 1) return;
  tKey = heroKey;
  if (!TakePhoto::inst()) return;
  TakePhoto::inst()->TakeToPhoto(heroKey, sex, dressIds, equips);
  updateTexture = true;
}

void TakePhotoToImage::Update() {
  if (!updateTexture || !TakePhoto::inst()) return;
  // Until there is a picture the flag stays set, and the next frame asks again.
  if (auto picture = TakePhoto::inst()->GetTexture2D(tKey)) setTexByTex(picture), updateTexture = false;
}

void TakePhotoToImage::setTexByTex(const std::shared_ptr<const Sprite>& tex) {
  if (!_taregetTexture) return;
  _taregetTexture->SetEnabled(true);
  _taregetTexture->sprite = tex;
}

void TakePhotoToImage::ClearTexture() {
  // Ends the waiting, so that a picture finished later does not appear in the emptied image.
  updateTexture = false;
  if (!_taregetTexture) return;
  _taregetTexture->sprite = nullptr;
  _taregetTexture->SetEnabled(false);
}

}  // namespace game
