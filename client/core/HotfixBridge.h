#pragma once
#include "client/core/GameState.h"
#include "client/core/Singleton.h"
#include "engine/base/Log.h"
#include "engine/script/Script.h"

namespace game {

// Which text of the worker-game activity is meant.
enum class EOperatingActivityStringType { Name = 1, Desc, PurchaseTitle, Icon, Panel };

// What the client asks of the scripts, answered by the functions of the script "HotfixBridge". Before that
// runs, and where it lacks a function, a question has the neutral answer: nothing, false, 0 or "".
class HotfixBridge : public TSingleton<HotfixBridge> {
 public:
  // Runs the script. A second time replaces its functions.
  void _init();

  void ChangeState(const StateTransition& transition);

  // ---- Windows; GUIManager gives these their types
  Object* GetWindow(const TypeInfo& view, bool create) { return View("OnGetWindow", ClassOf(view), create); }
  Object* OpenView(const TypeInfo& view, const std::function<void(Object*)>& opened);
  void RefillView(const TypeInfo& view, const std::function<void(Object*)>& fill) {
    Call("RefillView", ClassOf(view), fill);
  }
  void HideView(const TypeInfo& view) { Call("HideView", ClassOf(view)); }
  void ShowView(Object* view, const std::function<void(Object*)>& shown) { Call("ShowView", view, shown); }
  void CloseView(const TypeInfo& view) { Call("closeView", ClassOf(view)); }
  Object* GetWindowByViewId(const std::string& viewId) { return View("GetWindowByViewId", viewId); }
  bool Showing(const TypeInfo& view) { return Ask("Showing", false, ClassOf(view)); }
  bool GetViewIsShowingByViewID(const std::string& id) { return Ask("GetViewIsShowingByViewID", false, id); }
  // The top window.
  Object* GetCurrWindow() { return View("CurrentWindow"); }
  std::string GetCurrWindowViewID() { return Ask("CurrentWindowViewID", std::string()); }
  std::vector<Ref<Object>> AllShowingView() { return Ask("allShowingView", std::vector<Ref<Object>>()); }
  void CallBackMainView() { Call("onBackToMainUI"); }
  void CallBackAndChangeMainView() { Call("onBackAndChangeMainView"); }
  void CallClearAllView() { Call("onClearAllView"); }

  // ---- Purchases
  // The record of a pack; nil when the scripts do not know it.
  ScriptValue GetDirectPurchaseDataById(int id);
  bool HasBuyLevelGrowth() { return Ask("HasBuyLevelGrowthFunc", false); }
  ScriptValue GetRefugeData() { return Call("GetRefugeDataFunc"); }
  // In seconds.
  int GetVipRemainTime() { return Ask("GetVipRemainTimeFunc", 0); }
  // Whether a trigger gift waits for this piece of furniture.
  bool GetTriggerIsTrig(int furnitureId) { return Ask("GetTriggerIsTrig", false, furnitureId); }
  ScriptValue GetTriggerData() { return Call("GetCurTriggerData"); }
  ScriptValue GetRuinsBattleData() { return Call("GetRuinsBattleData"); }
  // -1 without one.
  int GetLuxuryBuff(int subType) { return Ask("GetLuxuryBuff", -1, subType); }

  // ---- Activities
  bool GetActivity_WorkerGameFlag() { return Ask("GetActivity_WorkerGameFlag", false); }
  bool GetActivity_WorkerGameEquipCanAddRateByDrawingId(int drawingId) {
    return Ask("GetActivity_WorkerGameEquipCanAddRateByDrawingId", false, drawingId);
  }
  int GetActivity_WorkerGameEquipMakeIntegralByDrawingId(int drawingId) {
    return Ask("GetActivity_WorkerGameEquipMakeIntegralByDrawingId", 0, drawingId);
  }
  int64_t GetActivity_WorkerGameCoinCount() { return Ask("GetActivity_WorkerGameCoinCount", int64_t(0)); }
  std::string GetActivity_WorkerGameStr(EOperatingActivityStringType type) {
    return Ask("GetActivity_WorkerGameString", std::string(), int(type));
  }
  bool GetActivity_GoldenCityFlag() { return Ask("GetActivity_GoldenCityFlag", false); }
  int GetActivity_GoldenCityCanRewardCount() { return Ask("GetActivity_GoldenCityCanRewardCount", 0); }
  int GetActivity_GoldenCityCurScoreLv() { return Ask("GetActivity_GoldenCityCurScoreLv", 0); }
  bool HaveTimeLimitActivitySelfScore() { return Ask("HaveTimeLimitActivitySelfScore", false); }

  // ---- The shopkeeper
  bool GetShopkeeperCanMoveToCounter() { return Ask("GetShopkeeperCanMoveToCounter", false); }
  bool GetShopkeeperExist() { return Ask("GetShopkeeperExist", false); }
  bool GetShopkeeperIsMoving() { return Ask("GetShopkeeperIsMoving", false); }

  // ---- News for the scripts
  // The reply of a command that scripts own, as text.
  void OnMessageSuccess(const std::string& reply) { Call("OnNetworkSuccess", reply); }
  template <class Package>
  void OnMessageFailed(const Package& package, int code) {
    Call("OnNetworkFailed", package, code);
  }
  void OncallLuaGlobalHeartbeatEvent(const std::string& json) { Call("GlobalHeartbeatEvent", json); }
  // A named event with up to four values of any kind. An error in a script does not stop who tells the news.
  template <class... Args>
  void TriggerLuaEvent(const std::string& eventName, const Args&... args) {
    static_assert(sizeof...(args) <= 4, "Scripts hear up to four values");
    static const std::string function =
        sizeof...(args) ? Concat("Bridge_onBridgeEventP", sizeof...(args)) : "Bridge_onBridgeEvent";
    Guarded(eventName, [&] { Call(function, eventName, args...); });
  }
  // For scripts, which cannot call a template.
  using Any = ScriptValue;
  void TriggerLuaEvent(const std::string& name) { TriggerLuaEvent<>(name); }
  void TriggerLuaEvent(const std::string& name, Any a) { TriggerLuaEvent<Any>(name, a); }
  void TriggerLuaEvent(const std::string& name, Any a, Any b) { TriggerLuaEvent<Any, Any>(name, a, b); }
  void TriggerLuaEvent(const std::string& name, Any a, Any b, Any c) {
    TriggerLuaEvent<Any, Any, Any>(name, a, b, c);
  }
  void TriggerLuaEvent(const std::string& name, Any a, Any b, Any c, Any d) {
    TriggerLuaEvent<Any, Any, Any, Any>(name, a, b, c, d);
  }

 private:
  // As scripts name it: a class is the same value each time.
  static ScriptValue ClassOf(const TypeInfo& type) { return Script::Global(type.name); }
  template <class... Args>
  ScriptValue Call(std::string_view function, const Args&... args) {
    return hotfixScriptEnv.Get(function)(args...);
  }
  template <class T, class... Args>
  T Ask(std::string_view function, T neutral, const Args&... args) {
    return Call(function, args...).template As<T>().value_or(neutral);
  }
  template <class... Args>
  Object* View(std::string_view function, const Args&... args) {
    return Ask(function, Ref<Object>(), args...);
  }

  ScriptValue hotfixScriptEnv;
};

// News for the scripts; see TriggerLuaEvent.
template <class... Args>
void Tell(const std::string& event, const Args&... args) {
  HotfixBridge::inst()->TriggerLuaEvent(event, args...);
}

}  // namespace game
