#pragma once
#include <algorithm>
#include <memory>
#include <unordered_map>

#include "client/config/CSVParser.h"
#include "client/core/Dictionary.h"
#include "client/core/Singleton.h"
#include "engine/base/Log.h"

namespace game {

// What the load lists know of a table manager.
class IConfigManager {
 public:
  virtual ~IConfigManager() = default;
  virtual void InitCSVConfig() = 0;
  // The table's text has changed.
  virtual void ReLoadCSVConfig() = 0;
};

// What tables of all kinds of rows share, compiled once.
class TableBase {
 protected:
  using Rows = std::vector<const void*>;
  // The number in a row by which it is found; without `of` there is none.
  struct Key {
    int64_t (*of)(const void* row, const void* member) = nullptr;
    const void* member = nullptr;
    int64_t least = 0;
  };

  // The rows of the table's current text, none when it cannot be read. What Find knew is gone.
  Rows Read(const char* name, const TypeInfo& row, Key key);
  // From a text in hand. Throws, and leaves all as it was, when that cannot be read.
  Rows ReadText(const char* name, const std::string& csv, const TypeInfo& row, Key key);
  // Where among the rows that one stands; behind all of them when there is none.
  size_t PlaceOf(int64_t key) const {
    auto found = places_.find(key);
    return found == places_.end() ? SIZE_MAX : found->second;
  }
  // The keys in the order of the rows; none of a table without them.
  std::vector<int64_t> Keys() const;

 private:
  std::vector<std::shared_ptr<const void>> texts_;
  std::unordered_map<int64_t, size_t> places_;
};

// The rows of one table in the order of its lines, which is also what scripts see of it. Rows are never freed, also not by
// a later load, so that anybody may keep a pointer to one.
template <class Row>
class Table : TableBase {
 public:
  using Rows = std::vector<const Row*>;

  // Reads the table's current text in place of the rows held. Of two rows with one key the first counts.
  template <class Number>
  void Load(const char* name, Number Row::*key, Number least = 1) {
    Take(Read(name, *InfoOf<Row>(), {KeyOf<Number>, &key, int64_t(least)}));
  }
  // Without keys: only All() finds the rows.
  void Load(const char* name) { Take(Read(name, *InfoOf<Row>(), {})); }
  // From a text in hand.
  template <class Number>
  void LoadText(const char* name, const std::string& csv, Number Row::*key) {
    Guarded(name, [&] { Take(ReadText(name, csv, *InfoOf<Row>(), {KeyOf<Number>, &key, 1})); });
  }

  const Row* Find(int64_t key) const {
    size_t place = PlaceOf(key);
    return place < rows_.size() ? rows_[place] : nullptr;
  }
  // The first row that fits.
  template <class Fits>
  const Row* First(Fits fits) const {
    auto found = std::find_if(rows_.begin(), rows_.end(), [&](const Row* row) { return fits(*row); });
    return found == rows_.end() ? nullptr : *found;
  }
  template <class Fits>
  Rows Where(Fits fits) const {
    Rows found;
    for (const Row* row : rows_)
      if (fits(*row)) found.push_back(row);
    return found;
  }
  const Rows& All() const { return rows_; }
  using TableBase::Keys;
  using TableBase::PlaceOf;

 private:
  template <class Number>
  static int64_t KeyOf(const void* row, const void* member) {
    return int64_t(static_cast<const Row*>(row)->**static_cast<Number Row::*const*>(member));
  }
  void Take(const TableBase::Rows& rows) {
    rows_.resize(rows.size());
    for (size_t i = 0; i < rows.size(); ++i) rows_[i] = static_cast<const Row*>(rows[i]);
  }

  Rows rows_;
};

// For scripts: a table's rows by their keys, in the order of its lines. It only shows them.
template <class Row>
struct RowsByKey {
  explicit RowsByKey(const Table<Row>& shown) : table(shown) {}
  const Table<Row>& table;
};

// Base of the managers of one table, whose rows are found by a key above 0.
template <class TManager, class Row, auto kKey>
class TableManager : public TSingletonHotfix<TManager>, public IConfigManager {
 public:
  void InitCSVConfig() override { table_.Load(TManager::CONFIG_NAME, kKey); }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  // Null when there is no such row.
  virtual const Row* GetConfig(int id) const { return table_.Find(id); }
  virtual std::vector<const Row*> GetAllConfig() const { return table_.All(); }

  // For scripts; some managers have it under a name of their own too.
  RowsByKey<Row> cfgList{table_};

 protected:
  Table<Row> table_;
};

// Base of the managers whose lookup logs a missing row.
template <class TIndex, class TItem, class TManager>
class BaseConfigManager : public TSingletonHotfix<TManager>, public IConfigManager {
 public:
  void InitCSVConfig() override {
    mList.Load(Csv_name());
    mDict.clear();
    processConfigs(mList.All());
  }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual const TItem* getConfig(TIndex id) const {
    auto found = mDict.find(id);
    if (found != mDict.end()) return found->second;
    LogError(Csv_name(), " Config not found id:", id);
    return nullptr;
  }
  // Every row of the table, also those that getConfig does not find.
  virtual std::vector<const TItem*> getList() const { return mList.All(); }

  Table<TItem> mList;
  Dictionary<TIndex, const TItem*> mDict;

 protected:
  virtual const char* Csv_name() const = 0;
  // Gives the rows their keys: their ids unless a manager says otherwise.
  virtual void processConfigs(const std::vector<const TItem*>& list) {
    for (const TItem* row : list) Add(row->id, row);
  }
  void Add(TIndex key, const TItem* row) {
    if (!mDict.Add(key, row)) LogError(Csv_name(), ": two rows have the id ", key);
  }
};

}  // namespace game

// Scripts only read tables.
namespace engine {

template <class Row>
struct TypeMaker<game::Table<Row>> {
  using Table = game::Table<Row>;
  static constexpr Type Make() {
    Type type{
        .kind = Kind::kList, .size = sizeof(Table), .id = &typeid(Table), .element = &kType<const Row*>};
    type.count = [](const void* table) { return static_cast<const Table*>(table)->All().size(); };
    type.at = [](void* table, size_t place) -> void* {
      return const_cast<const Row**>(&static_cast<const Table*>(table)->All()[place]);
    };
    return type;
  }
};

template <class Row>
struct TypeMaker<game::RowsByKey<Row>> {
  using Map = game::RowsByKey<Row>;
  static constexpr Type Make() {
    Type type = ValueType<Map>(Kind::kMap);
    type.element = &kType<const Row*>;
    type.key = &kType<int64_t>;
    type.count = [](const void* map) { return static_cast<const Map*>(map)->table.All().size(); };
    type.find = [](const void* map, const void* key) -> const void* {
      auto& table = static_cast<const Map*>(map)->table;
      size_t place = table.PlaceOf(*static_cast<const int64_t*>(key));
      return place < table.All().size() ? &table.All()[place] : nullptr;
    };
    type.walk = [](const void* map, const std::function<void(const void*, const void*)>& visit) {
      auto& table = static_cast<const Map*>(map)->table;
      const std::vector<int64_t> keys = table.Keys();
      for (size_t i = 0; i < keys.size(); ++i) visit(&keys[i], &table.All()[i]);
    };
    return type;
  }
};

}  // namespace engine
