#pragma once
#include "client/core/IDataModelProx.h"
#include "client/messages/ResourceMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/reflect/Property.h"

namespace game {

// How one material grows in its bins. Times are seconds on the server's clock.
struct ResourceProduction {
  int resItemId = 0;
  bool isActivate = true;
  double duration = 0;         // of one piece; 0 when nothing grows
  double lastCollectTime = 0;  // since when the next piece grows; 0 while the clock stands
  double nextCollectTime = 0;
  double countLimit = 0;  // what the bins hold together

  // How long the next piece has been growing.
  PROPERTY double time() const;
  void Restart();
  // Seconds until the union sells again; below 0 once it does.
  PROPERTY int unionBuyCountdownTime() const;
  void SetUnionBuyCountdownTime(int seconds);
  // How often the union still sells.
  PROPERTY int unionCanBuyTimes();
  void SetUnionCanBuyTimes(int times) { _unionCanBuyTimes = times; }

 private:
  double _nextUnionBuyDateTime = 0;
  int _unionCanBuyTimes = 0;
};

// The materials that grow in the player's bins. How much there is of each lies in the bag.
class ProductionDataProxy : public TSingletonHotfix<ProductionDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Production = std::shared_ptr<ResourceProduction>;

  void Init() override;
  void Clear() override;

  // Null when nothing is known of that item.
  virtual Production GetResProduction(int itemId) const;
  virtual int GetResCountLimit(int resid) const;
  virtual void updateProduction(int itemId, double lastCollectTime, double nextCollectTime, int collectTime,
                                int limit, int unionBuyCountdownTime, int unionCanBuyTimes);

  virtual void GetResourceProductionList(const Reply<Response_Resource_ProductionList>& reply);
  virtual void GetResourceProductionRefresh(const Reply<Response_Resource_ProductionRefresh>& reply);
  virtual void GetResourceProductionChange(const Reply<Response_Resource_ProductionChange>& reply);

  std::map<int, Production> resSlotList;

 private:
  virtual void Take(const OneProduction& record);
};

}  // namespace game
