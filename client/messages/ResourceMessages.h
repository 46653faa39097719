/*
 * Carries the production of a player's materials between client and server, with one OneProduction
 * for each material. The client asks for the list, then acts on single materials by itemId. A
 * refresh brings back both the material's production and a BagResource, a purchase only the
 * BagResource. A production can also arrive unasked, as Response_Resource_ProductionChange.
 */
#pragma once
#include "client/messages/BagMessages.h"
#include "client/messages/Message.h"

namespace game {

// The production of one material.
struct OneProduction {
  int itemId = 0;
  int count = 0;
  int lastCollectTime = 0;
  int nextCollectTime = 0;
  int collectSpeedTime = 0;
  int countLimit = 0;
  int lastBuyTime = 0;
  int dailyBuyLimit = 0;
};

struct Request_Resource_ProductionList : HttpMsgRqstBase {
  static constexpr int wCmd = 10200;
  int none = 0;
};

struct Response_Resource_ProductionList : HttpMsgRspdBase {
  static constexpr int wCmd = 10201;
  std::vector<OneProduction> productionList;
};

struct Request_Resource_ProductionRefresh : HttpMsgRqstBase {
  static constexpr int wCmd = 10202;
  int itemId = 0;
};

struct Response_Resource_ProductionRefresh : HttpMsgRspdBase {
  static constexpr int wCmd = 10203;
  BagResource resource;
  OneProduction production;
};

// Fills the store of a material for gems.
struct Request_Resource_BuyProduction : HttpMsgRqstBase {
  static constexpr int wCmd = 10204;
  int itemId = 0;
};

struct Response_Resource_BuyProduction : HttpMsgRspdBase {
  static constexpr int wCmd = 10205;
  // No OneProduction comes with either kind of purchase, so the client's copy of it stays as it
  // was until a refresh, a new list or the push replaces it.
  BagResource resource;
};

// Buys a material for union coins.
struct Request_Resource_BuyProductionDaily : HttpMsgRqstBase {
  static constexpr int wCmd = 10206;
  int itemId = 0;
};

struct Response_Resource_BuyProductionDaily : HttpMsgRspdBase {
  static constexpr int wCmd = 10207;
  BagResource resource;
};

// Pushed.
struct Response_Resource_ProductionChange : HttpMsgRspdBase {
  static constexpr int wCmd = 10299;
  OneProduction production;
};

}  // namespace game
