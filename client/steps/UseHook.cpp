#include "client/steps/UseHook.h"

#include "client/ui/EventTriggerListener.h"

namespace game {

template <class Source, class... Args>
void UseHook::Watch(Source* source, Signal<Args...> Source::*signal, const std::function<void()>& used) {
  pressed_ = source->GetNode();
  ListenerId id = (source->*signal).Add(this, [this, used](Args...) {
    auto call = used;  // which may end this hook
    if (auto leave = std::exchange(leave_, {})) leave();
    call();
  });
  leave_ = [source = Ref(source), signal, id] {
    if (source) (source->*signal).Remove(id);
  };
}

UseHook::UseHook(Node* thing, const std::function<void()>& used) {
  // The first one that can be pressed; a button before what else listens there.
  auto watch = [&]<class Source, class... Args>(Signal<Args...> Source::*signal) {
    if (leave_ || !thing) return;
    auto found = thing->GetAll<Source>();
    if (!found.empty()) Watch(found[0], signal, used);
  };
  watch(&Button::layoutClicked);
  watch(&Toggle::changed);
  watch(&InputEventListener::clicked);
  watch(&EventTriggerListener::onClick);
}

UseHook::~UseHook() {
  if (leave_) leave_();
}

}  // namespace game
