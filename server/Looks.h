#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// The look that every shopkeeper begins with; its clothes are his.
void WearFirstLook(Player& player, const Rules& rules);
// Older looks lack the pieces that stand for no hat and an empty hand: without them nothing could be taken off.
void CompleteLook(Player& player);
// How somebody looks whom the game brings: a hero, or one of the customers, who need no clothes.
RoleDress RandomLook(int gender, const Rules& rules, bool isDressed = false);
// The same for somebody who always looks the same.
RoleDress LookOf(int gender, int personId, const Rules& rules);
// Somebody of that calling, in clothes that show it; his hair, hat and coat are not those of the others who are there.
RoleDress LookOfCalling(const HeroProfessionConfigData& calling, int gender, const Rules& rules,
                        const std::vector<RoleDress>& others = {});
// The same person in such clothes.
RoleDress DressedAs(const HeroProfessionConfigData& calling, RoleDress look, int gender, const Rules& rules,
                    const std::vector<RoleDress>& others = {});
// The hat that stands first among such clothes; 0 without any.
int FirstHatOf(const HeroProfessionConfigData& calling, int gender, const Rules& rules);
// Refuse what nobody may be called, and clothes that are not the player's.
void CheckName(const std::string& name, const Rules& rules);
// Also a name that another player bears.
void CheckPlayersName(Turn& turn, const std::string& name);
void CheckLook(int gender, const RoleDress& look, const Player& player, const Rules& rules);

}  // namespace server
