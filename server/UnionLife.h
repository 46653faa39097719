#pragma once
#include "server/Rules.h"
#include "server/Union.h"

namespace server {

// The residents in a union live by the clock like all others (see People.h): they come, take tasks, ask for help, give it
// and do research. What that has come to is reckoned when somebody asks, as are the ends of its days and weeks.
void Live(Union& one, int now, int townFounded, const Rules& rules);

// Door and notice of a union of residents, as the town's table has them.
void OpenDoor(Union& one, const UnionRow& row);

// The one that this kind of science offers next; null when there is none or the union has not come so far.
const UnionTechnologyConfig* NextLevelOf(const Union& one, int science, const Rules& rules);
// From the union's funds.
void Raise(Union& one, const UnionTechnologyConfig& level);

}  // namespace server
