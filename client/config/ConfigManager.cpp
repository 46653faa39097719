/*
 * Turns a table's CSV text into typed rows in one memory block and indexes them by key. Read
 * fetches the text and hands it to ReadText, which parses, filters and records each key's place;
 * PlaceOf and Keys answer from that index until the next load.
 */
#include "client/config/ConfigManager.h"

namespace game {
namespace {

// Rows of one class, one behind the other.
class RowBlock {
 public:
  RowBlock(const Type& row, size_t most)
      : row_(row),
        memory_(std::make_unique<std::max_align_t[]>(row.size * most / sizeof(std::max_align_t) + 1)) {}
  RowBlock(const RowBlock&) = delete;
  ~RowBlock() {
    while (count_ > 0) row_.destroy(At(--count_));
  }
  void* Add() {
    row_.construct(At(count_));
    return At(count_++);
  }
  void* At(size_t index) const { return reinterpret_cast<char*>(memory_.get()) + index * row_.size; }
  size_t Count() const { return count_; }

 private:
  const Type& row_;
  std::unique_ptr<std::max_align_t[]> memory_;
  size_t count_ = 0;
};

}  // namespace

TableBase::Rows TableBase::Read(const char* name, const TypeInfo& row, Key key) {
  Rows rows;
  places_.clear();
  CSVParser::ReadTable(name, [&](const std::string& csv) { rows = ReadText(name, csv, row, key); });
  return rows;
}

TableBase::Rows TableBase::ReadText(const char* name, const std::string& csv, const TypeInfo& row, Key key) {
  // Add checks no bounds, so there is room for one row per line break plus a last line without
  // one.
  auto block =
      std::make_shared<RowBlock>(*row.type, size_t(std::ranges::count(csv, CSVParser::NLINE_SPLIT)) + 1);
  CSVParser::ReadRows(csv, row, [&] { return block->Add(); });
  // Kept for good, since the rows handed out point into the block; a parse that throws has not
  // reached this line or the clearing below.
  texts_.push_back(block);
  places_.clear();
  Rows rows;
  for (size_t i = 0; i < block->Count(); ++i) {
    const void* made = block->At(i);
    if (key.of) {
      int64_t number = key.of(made, key.member);
      if (number < key.least) continue;
      if (!places_.emplace(number, rows.size()).second) {
        LogError(name, ": two rows have the id ", number);
        continue;
      }
    }
    rows.push_back(made);
  }
  return rows;
}

std::vector<int64_t> TableBase::Keys() const {
  std::vector<int64_t> keys(places_.size());
  for (auto [key, place] : places_) keys[place] = key;
  return keys;
}

}  // namespace game
