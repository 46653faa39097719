#pragma once
#include "client/core/Tips.h"
#include "client/messages/Refused.h"
#include "engine/scene/Node.h"

namespace game {

enum class Par : int;

// ---- What keeps the player from doing something. Each tells him when it does.

// Whether he has that much gold (StaticConstants::glodID), gems (gemID) or energy (energyID). `refusal` is told instead of
// the usual one.
bool HasMoney(int currency, int64_t price, const std::string& refusal = {});
// The same without a word.
bool HasEnough(int currency, int64_t price);
// What something costs, in red when he has less; 0 is free.
std::string PriceText(int currency, int64_t price);
// The same where he has less, whatever it is paid with.
std::string TooDear(int64_t price);
// How much he has of what is needed: "2/5".
struct StockLook {
  const char* isShort = "ff4040";  // colours of the first number; null for that of the text
  const char* isEnough = nullptr;
  const char* needed = nullptr;  // and of the second one
  int size = 0;                  // of the first number
};
std::string StockText(int64_t owned, int64_t needed, const StockLook& look = {});
// Whether his level is high enough.
bool HasLevel(int level);
bool HasLevel(Par level);
// Whether he has come far enough for a button, by the table of what unlocks when. This one says nothing.
bool IsUnlocked(const Component* button);
// The server has refused something that he asked for.
void TellRefusal(Refused why);
// Grey while his level is too low; clicks still work, so that HasLevel can say why.
void SetGreyBelow(Node* node, int level);
void SetGreyBelow(Node* node, Par level);

}  // namespace game
