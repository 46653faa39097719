#pragma once
#include "server/Union.h"

namespace server {

class Turn;

// What is shown of unions and of their members.

// Of his union in short; residents may belong to several, and are shown in that of who asks.
UnionData UnionDataOf(Turn& turn, const std::string& userId);
UnionData ShortOf(const Union& one, const std::string& userId);
UnionDetailData DetailOf(Turn& turn, const Union& one);
UnionMember MemberOf(Turn& turn, const std::string& userId, int job);
// When he was last there, in Unix seconds; 0 when he is there now.
int LastActiveOf(Turn& turn, const std::string& userId);

}  // namespace server
