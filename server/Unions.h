#pragma once
#include <unordered_map>

#include "server/Database.h"
#include "server/Union.h"

namespace server {

// All unions. They lie in the accounts' database and in memory.
class Unions {
 public:
  // Those of residents begin as the table has them, unless they were saved since.
  Unions(Database& database, const Rules& rules, int townFounded);

  const std::map<int, Union>& All() const { return all_; }
  // There was such a union once.
  bool HasHad(const std::string& id) const;

 private:
  friend class UnionDrafts;
  void Hold(const Union& one);
  void Drop(int id);

  Database& database_;
  const int townFounded_;
  std::map<int, Union> all_;                    // by their numbers
  std::unordered_map<std::string, int> homes_;  // of players
  int last_ = kFirstPlayersUnion - 1;
};

// The unions as one request sees and changes them: that counts together with what it changes of players, or not at all.
class UnionDrafts {
 public:
  UnionDrafts(Unions& unions, const Rules& rules, int now) : unions_(unions), rules_(rules), now_(now) {}

  // As they are by now. Null when there is none, or for who is in none.
  const Union* Find(const std::string& id);
  const Union* Of(const std::string& userId);
  // All that there are, as they were when somebody last came by.
  std::vector<const Union*> All() const;
  // One that there is, to be changed.
  Union& Change(const Union& one);
  Union& Found(const std::string& name);
  void Dissolve(const Union& one);

  // ---- For `Turn`
  // What members are to hear, with the number of their union.
  std::vector<std::pair<std::string, UnionTale>> TakeTales();
  void Keep();
  void Settle();
  void Forget() { drafts_.clear(); }

 private:
  Unions& unions_;
  const Rules& rules_;
  const int now_;
  std::map<int, std::optional<Union>> drafts_;  // none: it is dissolved
};

}  // namespace server
