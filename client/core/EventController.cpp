/*
 * Delivers an event to the listeners under its name, after fitting the values to the types they
 * take. Send and SendScript both go through ForEach, which holds on to the chain it walks; adding
 * and removing go through Writable, which copies a chain that is held elsewhere, so the list of a
 * running trigger does not change under it. Values that do not match directly are written into
 * Defaults, a set of temporaries that lives for one call of one listener.
 */
#include "client/core/EventController.h"

namespace game {
namespace {

using Shape = std::span<const Type* const>;

bool IsObject(const Type& type) { return type.kind == Kind::kRef || type.kind == Kind::kPointer; }

// Writes the value over a default one of the wanted type when it is of that type or an object of a class
// derived from it.
bool Convert(const Type& type, const void* value, const Type& wanted, void* to) {
  if (*type.id == *wanted.id) {
    wanted.assign(to, value);
    return true;
  }
  if (IsObject(type) && IsObject(wanted)) return wanted.setObject(to, type.object(value));
  if (type.kind != Kind::kShared || wanted.kind != Kind::kShared) return false;

  // Climbs from the value's class to its bases and shifts the address by each base's offset, so
  // that the adopted pointer meets the right part of the object. A null object stays null and
  // still fits by its class.
  auto* object = static_cast<char*>(type.get(value));
  for (const TypeInfo* info = type.info(); info; info = info->base ? info->base() : nullptr) {
    if (info == wanted.info()) {
      wanted.adopt(to, type.owner(value), object);
      return true;
    }
    if (object) object += info->baseOffset;
  }
  return false;
}

// Default values of the types that a listener takes, for one call.
class Defaults {
 public:
  explicit Defaults(Shape shape) : shape_(shape) {
    for (const Type* type : shape) {
      // Rounds the size up to whole aligned blocks: where such a block has 16 bytes, a type of 24
      // gets 24 / 16 + 1 = 2 of them.
      memory_.push_back(std::make_unique<std::max_align_t[]>(type->size / sizeof(std::max_align_t) + 1));
      type->construct(memory_.back().get());
      values_.push_back(memory_.back().get());
    }
  }
  ~Defaults() {
    for (size_t i = 0; i < values_.size(); ++i) shape_[i]->destroy(values_[i]);
  }
  // `read(place, type, to)` writes a value over a default one, or says that it does not fit.
  template <class Read>
  bool Fill(Read read) {
    for (size_t i = 0; i < values_.size(); ++i)
      if (!read(i, *shape_[i], values_[i])) return false;
    return true;
  }
  const void* const* Get() const { return values_.data(); }

 private:
  Shape shape_;
  std::vector<std::unique_ptr<std::max_align_t[]>> memory_;
  std::vector<void*> values_;
};

}  // namespace

bool EventController::ContainsEvent(std::string_view name) {
  auto found = TheRouter.find(name);
  // Ended listeners stay in a chain until a later sweep, so an entry alone proves nothing.
  return found != TheRouter.end() &&
         std::any_of(found->second->begin(), found->second->end(), [](auto& l) { return !l.HasEnded(); });
}

EventController::Chain& EventController::Writable(std::shared_ptr<Chain>& chain) {
  if (!chain || chain.use_count() > 1)
    chain = chain ? std::make_shared<Chain>(*chain) : std::make_shared<Chain>();
  return *chain;
}

void EventController::OnListenerAdding(std::string_view name, const Listener& listener) {
  Chain& chain = Writable(TheRouter[std::string(name)]);
  // Sweeping first lets a chain whose listeners have all ended take one with new types. A refusal
  // below leaves last_ as it was, from which Add knows to return 0.
  std::erase_if(chain, [](auto& l) { return l.HasEnded(); });
  if (!chain.empty() &&
      !std::equal(chain[0].shape.begin(), chain[0].shape.end(), listener.shape.begin(), listener.shape.end(),
                  [](auto* a, auto* b) { return *a->id == *b->id; })) {
    return LogError("Event ", name, ": refused a listener that takes other types than the ones before it");
  }
  chain.push_back(listener);
  chain.back().id = ++last_;
}

void EventController::RemoveLast(std::string_view name,
                                 const std::function<bool(const Listener&)>& isWanted) {
  auto found = TheRouter.find(name);
  if (found == TheRouter.end()) return;
  const Chain& now = *found->second;
  auto place = std::find_if(now.rbegin(), now.rend(), isWanted);
  if (place == now.rend()) return;
  // Turns the reverse position into an index: the last of three gives 3 - 0 - 1 = 2. An index
  // still holds after Writable has swapped in a copy, where an iterator would point into the old
  // chain.
  size_t index = now.rend() - place - 1;
  Chain& chain = Writable(found->second);
  chain.erase(chain.begin() + index);
  if (chain.empty()) TheRouter.erase(found);
}

void EventController::RemoveListeners(Object* owner) {
  auto isTheirs = [owner](const Listener& l) { return l.owner == owner || l.HasEnded(); };
  for (auto entry = TheRouter.begin(); entry != TheRouter.end();) {
    if (std::any_of(entry->second->begin(), entry->second->end(), isTheirs))
      std::erase_if(Writable(entry->second), isTheirs);
    entry = entry->second->empty() ? TheRouter.erase(entry) : std::next(entry);
  }
}

template <class Call>
void EventController::ForEach(std::string_view name, Call call) {
  auto found = TheRouter.find(name);
  if (found == TheRouter.end()) return;
  // This second owner is what makes Writable copy. A listener removed during the trigger is
  // therefore still called, unless its owner has ended.
  std::shared_ptr<Chain> chain = found->second;
  for (const Listener& listener : *chain)
    if (!listener.HasEnded()) call(listener);
}

void EventController::Send(std::string_view name, Shape shape, const void* const* values) {
  ForEach(name, [&](const Listener& listener) {
    if (listener.shape.size() != shape.size()) return;
    // The very same type array means that the values already are what the listener wants, so they
    // go through uncopied.
    if (listener.shape.data() == shape.data()) return listener.call(values);
    Defaults fitting(listener.shape);
    if (fitting.Fill(
            [&](size_t i, const Type& type, void* to) { return Convert(*shape[i], values[i], type, to); }))
      listener.call(fitting.Get());
  });
}

void EventController::SendScript(std::string_view name, const std::vector<ScriptValue>& values) {
  ForEach(name, [&](const Listener& listener) {
    if (listener.shape.size() != values.size()) return;
    Defaults fitting(listener.shape);
    if (fitting.Fill([&](size_t i, const Type& type, void* to) { return values[i].Read(type, to); }))
      listener.call(fitting.Get());
  });
}

}  // namespace game
