#pragma once
#include "engine/base/Files.h"

namespace server {

// Looks after the file of the accounts before it is opened: one that is damaged is set aside, and the copy of the last
// good day takes its place, as it does for one that is missing. Gives the file back. Throws when the disk is to blame:
// then nothing has been touched.
engine::Path Rescued(const engine::Path& file);
// Keeps that copy not older than a day; any thread may do it while the accounts are in use.
void CopyIfOld(const engine::Path& file);

// Tokens of that player below this number are worth nothing any more, also after a rescue: the copy may be older than that.
void NoteToken(const engine::Path& file, const std::string& userId, int number);

}  // namespace server
