#pragma once
#include "client/core/BaseSystem.h"
#include "client/core/EventController.h"

// Classes for the tests of the event bus and of the singletons.
namespace fixture {

using namespace game;

struct Award {
  int id = 0;
};
struct EquipAward : Award {
  int quality = 5;
};

// Counts how often it is set up.
struct Store : TSingletonHotfix<Store> {
  void init() override {
    ++inits;
    isSame = inst() == this;
  }
  static inline int inits = 0;
  bool isSame = false;
};

// One for each scene.
class Indoors : public SingletonMono<Indoors> {
  SCRIPTED
 public:
  int inits = 0;

 protected:
  void init() override { ++inits; }
};

// Writes down what it hears.
class Hearer : public BaseSystem {
  SCRIPTED
 public:
  virtual void Plain() { heard += "plain "; }
  virtual void Number(int value) { heard += Concat("int ", value, " "); }
  virtual void Long(int64_t value) { heard += Concat("long ", value, " "); }
  virtual void Text(const std::string& text, bool flag) { heard += Concat(text, flag, " "); }
  virtual void Reward(const std::shared_ptr<Award>& award) { heard += Concat("award ", award->id, " "); }
  virtual void Anybody(Object* object) { heard += object ? "somebody " : "nobody "; }

  std::string heard;
  NOT_REFLECTED static inline Signal<> store;

 protected:
  void AddListeners() override {
    EventController::inst()->AddListener("ENTERED", this, &Hearer::Plain);
    store.Add(Stay(), [this] { heard += "store "; });
  }
  void OnInit() override { heard += isEnter ? "init " : "too early "; }
};

}  // namespace fixture
