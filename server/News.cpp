/*
 * News objects enter themselves in one shared list, and a heartbeat raises the flag of those whose
 * nonzero number differs from the one last fetched in this session.
 */
#include "server/News.h"

#include "server/Turn.h"

namespace server {

// Static inside the function, so it exists before the first global news object registers.
std::vector<const News*>& News::All() {
  static std::vector<const News*> all;
  return all;
}

News::News(Flag flag, Newest newest, Flag cursor)
    : flag_(flag), newest_(newest), cursor_(cursor), place_(All().size()) {
  All().push_back(this);
}

void News::Fetched(Turn& turn) const {
  turn.Me();
  turn.session->fetched[place_] = newest_(turn);
}

void News::Tell(Turn& turn, Response_Heartbeat& reply) {
  for (const News* news : All()) {
    int64_t newest = news->newest_(turn);
    if (news->cursor_) reply.*news->cursor_ = int(newest);
    if (newest && newest != turn.session->fetched[news->place_]) reply.*news->flag_ = 1;
  }
}

}  // namespace server
