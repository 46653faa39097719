#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/reflect/Type.h"

// Classes for ReflectTest that show what the generator has to cope with.
namespace fixture {

enum class Metal { kIron = 3, kGold = 7 };

struct Part {
  int id = 0;
  std::vector<std::vector<engine::Vec2>> shapes;
};

struct Named {
  std::string name = "none";
  virtual ~Named() = default;
};

struct Wide {
  int64_t width = 5;
  int64_t Width() const { return width; }
};

template <class T>
struct Counted {
  int serial = ++last;
  static inline int last = 0;
  static T Copy(const std::vector<T>& all, size_t place = 0) { return all[place]; }
};

// Lies in memory as Named, Wide, Counted; its base is Wide, and the others' members count as its own.
struct Ware : Wide, Named, Counted<Ware> {
  static constexpr int kCode = 11134;
  static constexpr const char* kTable = "ware";

  Metal metal = Metal::kGold;
  SECRET std::string token;
  NOT_REFLECTED int unknown = 0;
  std::map<std::string, Part> parts;
  std::optional<float> price;
  engine::Signal<int> sold;

  // Writes both back.
  bool Split(int total, int& half, std::string& text) const;
};

class Shop : public engine::Object {
  SCRIPTED
 public:
  virtual int Price(int base) { return base * 2; }
  virtual int Price(const std::string& name, int count = 1) { return int(name.size()) * count; }
  virtual std::string Greet(std::string_view who) const { return "Hello " + std::string(who); }
  virtual const std::string& Title() const { return title_; }
  virtual int Total() { return Price(10) + bonus_; }
  static int Count() { return 3; }
  static std::vector<const Part*> Rows() {
    static const Part rows[2]{{4}, {7}};
    return {&rows[0], &rows[1]};
  }

 private:
  virtual void Earn(int amount) { bonus_ += amount; }
  std::string title_ = "Shop";
  int bonus_ = 1;
};

class Bakery : public Shop {
  SCRIPTED
 public:
  int Price(int base) override { return base * 3; }
  virtual void Rename(std::string& name) { name += "!"; }
};

}  // namespace fixture
