#pragma once
#include <string>
#include <vector>

namespace server {

struct Player;
struct Rules;

// What somebody has written to a player. Clients get it in all languages, made of the row's texts.
struct Letter {
  int id = 0;
  int row = 0;                      // of the table "letters"
  std::vector<std::string> values;  // in place of "{0}" ...
  int sentTime = 0;
  int state = 0;  // EMailStatus
};

struct LetterBox {
  int lastId = 0;            // none returns
  int level = 0;             // people have written to him up to this one
  int nextFeedbackTime = 0;  // when he may tell us something again
};

void Write(Player& player, int row, int now, const Rules& rules);
// What is due by his level. Who played before people wrote letters gets only the first one.
void BringLetters(Player& player, int now, const Rules& rules);

}  // namespace server
