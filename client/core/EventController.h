#pragma once
#include <cstring>

#include "client/core/GameEventType.h"
#include "client/core/Singleton.h"
#include "engine/base/Signal.h"
#include "engine/script/Script.h"

namespace game {

// How the values of events travel: texts as std::string, numbers as int, int64_t or float, lambdas as
// std::function, everything else as it is.
template <class T>
decltype(auto) EventValue(const T& value) {
  if constexpr (std::is_same_v<T, std::string>) {
    return (value);
  } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
    return std::string(value);
  } else if constexpr (std::is_same_v<T, double>) {
    return float(value);
  } else if constexpr (
      requires { &T::operator(); } && !requires { typename T::result_type; }) {
    return std::function{value};
  } else if constexpr (!std::is_copy_assignable_v<T> && std::is_invocable_v<T&>) {
    return std::function<std::invoke_result_t<T&>()>(value);  // what Bind makes of code without arguments
  } else {
    static_assert(
        std::is_copy_assignable_v<T>,
        "Code with arguments that went through Bind travels as std::function<void(...)>(Bind(...))");
    static_assert(!std::is_integral_v<T> || std::is_same_v<T, bool> || std::is_same_v<T, short> ||
                      std::is_same_v<T, int> || std::is_same_v<T, int64_t>,
                  "Whole numbers travel as short, int or int64_t");
    return (value);
  }
}

// The client's event bus: whoever triggers a name of GameEventType calls all its listeners in the order in
// which they were added. The listeners of one name take the same types. A value has to fit exactly (an int is
// no int64_t), but objects may be of a derived class; a listener that the values do not fit is left out.
//   EventController::inst()->AddListener(GameEventType::GOLD_FLY, this, &ShopMediator::FlyGold);
//   Trigger(GameEventType::SHOWUI_MSGBOX, "Hello");
class EventController : public TSingletonHotfix<EventController> {
  SCRIPTED
  using Shape = std::span<const Type* const>;
  using Key = std::array<char, 16>;

 public:
  struct Listener {
    ListenerId id = 0;
    Ref<Object> owner;
    NOT_REFLECTED Key key{};
    NOT_REFLECTED Shape shape;
    NOT_REFLECTED std::function<void(const void* const* values)> call;

    bool HasEnded() const { return owner.WasSet() && !owner; }
  };

  // The listener ends with its owner. 0 when it is refused because the others take other types.
  template <class Owner, class Class, class R, class... Args>
  ListenerId AddListener(std::string_view name, Owner* owner, R (Class::*operation)(Args...)) {
    return Add<Args...>(name, owner, KeyOf(operation),
                        [owner, operation](const auto&... args) { (owner->*operation)(args...); });
  }
  template <class Code>
  ListenerId AddListener(std::string_view name, Object* owner, Code code) {
    return AddFunction(name, owner, std::function(std::move(code)));
  }
  virtual ListenerId AddListener(std::string_view name, std::function<void()> listener) {
    return AddFunction(name, nullptr, std::move(listener));
  }

  // The last one that was added for this owner and operation.
  template <class Owner, class Class, class R, class... Args>
  void RemoveListener(std::string_view name, Owner* owner, R (Class::*operation)(Args...)) {
    RemoveLast(name, [&, key = KeyOf(operation)](auto& l) { return l.owner == owner && l.key == key; });
  }
  virtual void RemoveListener(std::string_view name, ListenerId id) {
    RemoveLast(name, [id](auto& l) { return l.id == id; });
  }
  // All that end with this owner.
  virtual void RemoveListeners(Object* owner);
  virtual void Cleanup() { TheRouter.clear(); }
  virtual bool ContainsEvent(std::string_view name);

  // Listeners that come or go meanwhile count from the next trigger on. An exception in a listener ends the
  // trigger and comes out here.
  virtual void TriggerEvent(std::string_view name) { Send(name, {}, nullptr); }
  template <class First, class... Rest>
  void TriggerEvent(std::string_view name, const First& first, const Rest&... rest) {
    SendAll(name, EventValue(first), EventValue(rest)...);
  }
  // The same for scripts: a value takes the type that the listener wants.
  virtual void TriggerEvent_Lua0(std::string_view name) { TriggerEvent(name); }
  virtual void TriggerEvent_Lua1(std::string_view name, const ScriptValue& a) { SendScript(name, {a}); }
  virtual void TriggerEvent_Lua2(std::string_view name, const ScriptValue& a, const ScriptValue& b) {
    SendScript(name, {a, b});
  }
  virtual void TriggerEvent_Lua3(std::string_view name, const ScriptValue& a, const ScriptValue& b,
                                 const ScriptValue& c) {
    SendScript(name, {a, b, c});
  }
  virtual void TriggerEvent_Lua4(std::string_view name, const ScriptValue& a, const ScriptValue& b,
                                 const ScriptValue& c, const ScriptValue& d) {
    SendScript(name, {a, b, c, d});
  }

 private:
  using Chain = std::vector<Listener>;
  struct NOT_REFLECTED NameHash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  template <class Operation>
  static Key KeyOf(Operation operation) {
    Key key{};
    static_assert(sizeof operation <= sizeof key);
    std::memcpy(key.data(), &operation, sizeof operation);
    return key;
  }
  template <class R, class... Args>
  ListenerId AddFunction(std::string_view name, Object* owner, std::function<R(Args...)> code) {
    return Add<Args...>(name, owner, {}, std::move(code));
  }
  template <class... Args, class Code>
  ListenerId Add(std::string_view name, Object* owner, const Key& key, Code code) {
    static_assert((!std::is_same_v<std::remove_cvref_t<Args>, std::string_view> && ...),
                  "Listeners take texts as const std::string&");
    auto call = [code = std::move(code)]([[maybe_unused]] const void* const* values) {
      [&]<size_t... I>(std::index_sequence<I...>) {
        code(*static_cast<const std::remove_cvref_t<Args>*>(values[I])...);
      }
      (std::index_sequence_for<Args...>());
    };
    ListenerId before = last_;
    OnListenerAdding(name, {0, owner, key, kTypes<std::remove_cvref_t<Args>...>, std::move(call)});
    return last_ == before ? 0 : last_;
  }
  template <class... Args>
  void SendAll(std::string_view name, const Args&... args) {
    const void* values[] = {&args...};
    Send(name, kTypes<Args...>, values);
  }

  // Every listener comes by here.
  virtual void OnListenerAdding(std::string_view name, const Listener& listener);
  NOT_REFLECTED void RemoveLast(std::string_view name, const std::function<bool(const Listener&)>& isWanted);
  NOT_REFLECTED void Send(std::string_view name, Shape shape, const void* const* values);
  NOT_REFLECTED void SendScript(std::string_view name, const std::vector<ScriptValue>& values);
  template <class Call>
  void ForEach(std::string_view name, Call call);
  // For changes; a running trigger keeps what it has.
  NOT_REFLECTED static Chain& Writable(std::shared_ptr<Chain>& chain);

  std::unordered_map<std::string, std::shared_ptr<Chain>, NameHash, std::equal_to<>> TheRouter;
  ListenerId last_ = 0;
};

// Tells everybody who listens to this name of GameEventType.
template <class... Args>
void Trigger(std::string_view event, const Args&... args) {
  EventController::inst()->TriggerEvent(event, args...);
}

}  // namespace game
