/*
 * Covers two sides of union life: the sciences with their skills, and the aid members give to each
 * other's furniture. Every science reply brings unionPoint along, so the points need no request of
 * their own. Aid revolves around a list of OneHelpData, which comes back after asking for it,
 * after asking for help and after helping. The command numbers lie in two blocks, 10940 to 10949
 * and 10973 to 10978, and those between belong to UnionMessages.h.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/RoleDress.h"

namespace game {

// A member who has given aid.
struct OneUnionMemberHelpData {
  std::string userId;
};

// A member who asks for aid.
struct OneHelpData {
  int furnitureUid = 0;
  int furnitureId = 0;
  int furnitureType = 0;
  std::string userId;
  std::string name;
  int gender = 0;
  int userLevel = 0;
  // A RoleDress in spite of the field's name; UserDress is another struct of the same header, with
  // other fields.
  RoleDress userDress;
  // Not the player's level, which is userLevel.
  int level = 0;
  std::string unionId;
  int showFlag = 0;
  int stateEndTime = 0;
  // Empty as long as nobody has helped.
  std::vector<OneUnionMemberHelpData> memberList;
};

// Counts from 1, so a skillType left at its default 0 is neither of the two.
enum class EUnionScienceSkillType { Type1 = 1, Type2 };

// One science skill in use.
struct OneUnionScienceSkillData {
  int level = 0;
  int type = 0;
  int skillType = 0;
  int time = 0;
};

// The level of one science.
struct OneUnionScienceData {
  int level = 0;
  int type = 0;
};

struct Request_Union_ScienceList : HttpMsgRqstBase {
  static constexpr int wCmd = 10940;
  // This request has a list of its own, where the other list requests here have only none.
  std::vector<OneUnionScienceData> scienceList;
};

struct Response_Union_ScienceList : HttpMsgRspdBase {
  static constexpr int wCmd = 10941;
  std::vector<OneUnionScienceData> scienceList;
  int unionPoint = 0;
};

struct Request_Union_ScienceSkillList : HttpMsgRqstBase {
  static constexpr int wCmd = 10942;
  int none = 0;
};

struct Response_Union_ScienceSkillList : HttpMsgRspdBase {
  static constexpr int wCmd = 10943;
  std::vector<OneUnionScienceSkillData> skillList;
  int unionPoint = 0;
};

struct Request_Union_ScienceUpgrade : HttpMsgRqstBase {
  static constexpr int wCmd = 10944;
  int type = 0;
};

struct Response_Union_ScienceUpgrade : HttpMsgRspdBase {
  static constexpr int wCmd = 10945;
  std::vector<OneUnionScienceData> scienceList;
  int unionPoint = 0;
};

struct Request_Union_ScienceSkillUse : HttpMsgRqstBase {
  static constexpr int wCmd = 10946;
  int type = 0;
};

struct Response_Union_ScienceSkillUse : HttpMsgRspdBase {
  static constexpr int wCmd = 10947;
  OneUnionScienceSkillData skill;
  int unionPoint = 0;
};

struct Request_Union_ScienceSkillRefresh : HttpMsgRqstBase {
  static constexpr int wCmd = 10948;
  int type = 0;
};

struct Response_Union_ScienceSkillRefresh : HttpMsgRspdBase {
  static constexpr int wCmd = 10949;
  OneUnionScienceSkillData skill;
  int unionPoint = 0;
};

struct Request_Union_MemberHelpList : HttpMsgRqstBase {
  static constexpr int wCmd = 10973;
  int none = 0;
};

struct Response_Union_MemberHelpList : HttpMsgRspdBase {
  static constexpr int wCmd = 10974;
  std::vector<OneHelpData> helpList;
  int furnitureFlag = 0;
  int shopFlag = 0;
};

struct Request_Union_SetHelp : HttpMsgRqstBase {
  static constexpr int wCmd = 10975;
  int furnitureUid = 0;
};

struct Response_Union_SetHelp : HttpMsgRspdBase {
  static constexpr int wCmd = 10976;
  std::vector<OneHelpData> helpList;
  int furnitureFlag = 0;
  int shopFlag = 0;
};

struct Request_Union_HelpMember : HttpMsgRqstBase {
  static constexpr int wCmd = 10977;
  int furnitureUid = 0;
  // Goes with furnitureUid: the one names the member, the other his furniture.
  // Refused::kUnionAidOver is the code for help that comes when nobody needs it any more.
  std::string userId;
  int helpAll = 0;
  int useGem = 0;
};

struct Response_Union_HelpMember : HttpMsgRspdBase {
  static constexpr int wCmd = 10978;
  // Unlike the other two aid replies this one has no furnitureFlag and shopFlag, so a handler
  // shared by all three has no new values for them here.
  std::vector<OneHelpData> helpList;
};

}  // namespace game
