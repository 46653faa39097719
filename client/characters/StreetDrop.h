#pragma once
#include "client/core/IDataModelProx.h"
#include "client/core/MapUtils.h"
#include "client/core/Moment.h"
#include "client/messages/RubbishMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/AccessoryData.h"
#include "engine/animation/Particles.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/Text.h"

namespace game {

enum class StreetDropState {
  notDrop,   // somebody still has to bring it
  waitPick,  // lies on the street
  alreadyGet
};

// Something that a passer-by has lost before the shop.
struct StreetDropData {
  int uid = 0;
  MapCell dropPos;
  StreetDropState state = StreetDropState::notDrop;
  AccessoryData accessoryData;  // what is found
};

// What lies on the street, as the server knows it, and when to ask for the next drop.
class StreetDropDataProxy : public TSingletonHotfix<StreetDropDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Drops = std::vector<std::shared_ptr<StreetDropData>>;

  void Init() override;
  void Clear() override;

  virtual const Drops& GetAllStreetDropData() const { return drops_; }
  // Null when there is none.
  virtual std::shared_ptr<StreetDropData> GetStreetDropData(int uid) const;
  // Any cell of the street without a drop; (0, 0, 0) when all are taken.
  virtual MapCell GetStreetDropRandomPos() const;

 private:
  virtual void getRubbishListResp(const Reply<Response_Rubbish_List>& reply);
  virtual void getRubbishRefreshResp(const Reply<Response_Rubbish_Refresh>& reply);
  virtual void getRubbishClaimedResp(const Reply<Response_Rubbish_Claimed>& reply);
  virtual void ReportDoubles(const std::vector<OneRubbish>& list) const;
  virtual void updataeStreetDropData(const OneRubbish& rubbish, StreetDropState state);
  virtual void AwaitNext(int seconds);

  Drops drops_;  // in the order in which they came
  Moment nextDrop_;
};

// A drop on the map: a tap picks it up.
class StreetDrop : public Component {
  SCRIPTED
 public:
  Ref<SpriteRenderer> spriteRenderer;
  Ref<Text> countTmpTx;
  Ref<Node> haloVfxObj;
  Ref<Particles> vfxSystem;
  std::shared_ptr<StreetDropData> data;

  virtual void SetData(const std::shared_ptr<StreetDropData>& drop, float spScale);
  // It was picked up: shows how much it was and goes.
  virtual void Clear();

  // ---- For scripts
  virtual void randomAngleZ();

 private:
  virtual void onClick();
  bool isClicked = false;
};

}  // namespace game
