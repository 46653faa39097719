#pragma once
#include <algorithm>
#include <memory>
#include <span>
#include <unordered_map>

#include "client/config/CSVParser.h"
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
  // False when there is a row with this key.
  bool AddKey(const char* name, int64_t key, const void* row);
  const void* FindKey(int64_t key) const;

  std::vector<std::shared_ptr<const void>> texts_;
  std::unordered_map<int64_t, const void*> byKey_;
};

// The rows of one table in the order of its lines. Rows are never freed, also not by a later load, so that
// anybody may keep a pointer to one.
template <class Row>
class Table : TableBase {
 public:
  using Rows = std::vector<const Row*>;

  // Reads the table's current text in place of the rows held. Of two rows with one key the first counts.
  template <class Key>
  void Load(const char* name, Key Row::*key, Key least = 1) {
    Take(name, CSVParser::GetConfigsFromCache<Row>(name), key, least);
  }
  // Without keys: only All() finds the rows.
  void Load(const char* name) {
    Clear();
    for (const Row& row : Keep(CSVParser::GetConfigsFromCache<Row>(name))) rows_.push_back(&row);
  }
  // From a text in hand.
  template <class Key>
  void LoadText(const char* name, const std::string& csv, Key Row::*key) {
    Guarded(name, [&] { Take(name, CSVParser::ParseConfigs<Row>(csv), key, Key(1)); });
  }

  const Row* Find(int64_t key) const { return static_cast<const Row*>(FindKey(key)); }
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

 private:
  template <class Key>
  void Take(const char* name, std::optional<std::vector<Row>> rows, Key Row::*key, Key least) {
    Clear();
    for (const Row& row : Keep(std::move(rows)))
      if (row.*key >= least && AddKey(name, row.*key, &row)) rows_.push_back(&row);
  }
  std::span<const Row> Keep(std::optional<std::vector<Row>> rows) {
    if (!rows) return {};
    auto kept = std::make_shared<const std::vector<Row>>(std::move(*rows));
    texts_.push_back(kept);
    return *kept;
  }
  void Clear() {
    rows_.clear();
    byKey_.clear();
  }

  Rows rows_;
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

 protected:
  Table<Row> table_;
};

// Base of the managers whose lookup logs a missing row.
template <class TIndex, class TItem, class TManager>
class BaseConfigManager : public TSingletonHotfix<TManager>, public IConfigManager {
 public:
  void InitCSVConfig() override {
    table_.Load(Csv_name());
    mDict.clear();
    processConfigs(table_.All());
  }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual const TItem* getConfig(TIndex id) const {
    auto found = mDict.find(id);
    if (found != mDict.end()) return found->second;
    LogError(Csv_name(), " Config not found id:", id);
    return nullptr;
  }
  // Every row of the table, also those that getConfig does not find.
  virtual std::vector<const TItem*> getList() const { return table_.All(); }

 protected:
  virtual const char* Csv_name() const = 0;
  // Gives the rows their keys: their ids unless a manager says otherwise.
  virtual void processConfigs(const std::vector<const TItem*>& list) {
    for (const TItem* row : list) Add(row->id, row);
  }
  void Add(TIndex key, const TItem* row) {
    if (!mDict.emplace(key, row).second) LogError(Csv_name(), ": two rows have the id ", key);
  }

  std::unordered_map<TIndex, const TItem*> mDict;
  Table<TItem> table_;
};

}  // namespace game
