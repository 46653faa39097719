/*
 * Declares records and scripted classes whose methods return small, distinct results, so that a
 * number or a text tells which overload, override or body ran. Ware combines three bases with
 * constants and fields of several kinds, while Bakery overrides one form of Shop's Price and
 * inherits the other. Ware::Split has its body in ReflectTest.cpp, so a program that reaches it
 * has to link that file too.
 */
#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/reflect/Property.h"
#include "engine/reflect/Type.h"
#include "engine/script/Script.h"

// Classes for ReflectTest that show what the generator has to cope with.
namespace fixture {

// The values start at 3 and leave a gap, so a constant's number cannot be mistaken for its
// position.
enum class Metal { kIron = 3, kGold = 7 };

struct Part {
  int id = 0;
  std::vector<std::vector<engine::Vec2>> shapes;
  static int Sum(const Part& one, const Part& other) { return one.id + other.id; }
};

struct Named {
  std::string name = "none";
  // Makes Named polymorphic, which Wide is not; this is why Named's part comes first in a Ware
  // although Wide is listed first.
  virtual ~Named() = default;
};

struct Wide {
  int64_t width = 5;
  int64_t Width() const { return width; }
};

template <class T>
struct Counted {
  // Counts up for each newly built object, with a separate counter for each T. A copy takes over
  // the serial of its source instead of drawing a new one.
  int serial = ++last;
  static inline int last = 0;
  // The place is not checked, so it has to be below all.size(). The default makes this callable
  // with one argument or two.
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
  // The length of the name times the count: ("abc", 2) gives 6.
  virtual int Price(const std::string& name, int count = 1) { return int(name.size()) * count; }
  virtual std::string Greet(std::string_view who) const { return "Hello " + std::string(who); }
  virtual const std::string& Title() const { return title_; }
  // Calls Price virtually, so an override or a replacement shows in the total: 10 * 2 + 1 = 21 for
  // a Shop, 10 * 3 + 1 = 31 for a Bakery.
  virtual int Total() { return Price(10) + bonus_; }
  static int Count() { return 3; }
  PROPERTY virtual int Worth() const { return bonus_ * 100; }
  PROPERTY static const Part* First() { return Rows()[0]; }
  static std::vector<const Part*> Rows() {
    // Static, because Rows and First hand out pointers to these rows that have to hold after the
    // call.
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

// What every record can do, for scripts.
struct ForRecords {
  // Looks the id up by name, so it is not tied to one record type; a value that is no int counts
  // as 0.
  static int Twice(const engine::ScriptValue& part) { return part.Get("id").As<int>().value_or(0) * 2; }
};

// Cannot be copied.
struct Sign : engine::Object {
  Sign() = default;
  Sign(const Sign&) = delete;
  std::string text;
};

// What scripts hand over and are handed.
class Stall : public engine::Object {
  SCRIPTED
 public:
  virtual int Sell(const Part* part) { return part->id; }
  // The part has to be there, whereas a null other adds 0.
  virtual int Keep(const std::shared_ptr<Part>& part, const Part* other = nullptr) {
    return part->id + (other ? other->id : 0);
  }
  virtual bool Lacks(const Part* part) { return !part; }
  // Has the same body as Lacks on purpose of comparison: a rule that goes by the name can let null
  // through for one and refuse it for the other.
  virtual bool IsFree(const Part* part) { return !part; }
  virtual std::string Write(const std::string& text, const std::vector<int>& numbers) {
    return text + std::to_string(numbers.size());
  }
  virtual std::string Read(const Sign& sign) { return sign.text; }
  // Scripts see both as a number.
  virtual std::string Weigh(int) { return "number"; }
  virtual std::string Weigh(Metal) { return "metal"; }
  virtual void Sort(std::vector<int>& numbers) { std::ranges::sort(numbers); }
  virtual std::string Open(const engine::TypeInfo& type) { return type.name; }
  // Shares its name with a method of the object, so the two are told apart by the count they take.
  static int Close(int count) { return count; }
  virtual int Close() { return 100; }
};

}  // namespace fixture
