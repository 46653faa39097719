/*
 * Lets a player browse drawings, like and rate them, and collect rewards for progress. The list
 * gives a short record for each drawing, and the detail request then fetches the opinions and the
 * state of the rating reward by `equipDrawingId`. Rewards for mastered and activated drawings
 * follow one pattern: fetch the list with the current count, then claim by `rewardId` on the free
 * or the VIP side. The commands run in pairs, with each answer one above its request.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/RoleDress.h"

namespace game {

// One drawing of the handbook.
struct HandBookDrawing {
  int equipDrawingId = 0;
  int equipState = 0;
  int starLevel = 0;
  int likeCount = 0;
  // Flags travel as `int`, here and in the answers that update them.
  int isLiked = 0;
  int isRated = 0;
};

// A player's opinion of a drawing.
struct HandBookRate {
  std::string userId;
  std::string nickName;
  int gender = 0;
  RoleDress userDress;
  std::string rateContent;
};

// A reward for mastered drawings.
struct HandBookMasterReward {
  int rewardId = 0;
  int needMasterCount = 0;
  // The free and the VIP item have a state each, so one can be claimed while the other is still
  // open. A state of 0, 1 or 2 reads as unreached, unclaimed or claimed.
  OneRewardItem rewardFree;
  int rewardStateFree = 0;
  OneRewardItem rewardVip;
  int rewardStateVip = 0;
};

// A reward for activated drawings.
struct HandBookActivateReward {
  int rewardId = 0;
  int needActivateCount = 0;
  OneRewardItem rewardFree;
  int rewardStateFree = 0;
  OneRewardItem rewardVip;
  int rewardStateVip = 0;
};

// A milestone of the star count.
struct HandBookStarReward {
  int rewardId = 0;
  // A star milestone has a single state and names no item, unlike the two kinds of reward above.
  int needStarCount = 0;
  int rewardState = 0;
};

struct Request_HandBook_DrawingList : HttpMsgRqstBase {
  static constexpr int wCmd = 12800;
  int equipType = 0;
};

struct Response_HandBook_DrawingList : HttpMsgRspdBase {
  static constexpr int wCmd = 12801;
  std::vector<HandBookDrawing> drawingList;
};

struct Request_HandBook_DrawingDetail : HttpMsgRqstBase {
  static constexpr int wCmd = 12802;
  int equipDrawingId = 0;
};

struct Response_HandBook_DrawingDetail : HttpMsgRspdBase {
  static constexpr int wCmd = 12803;
  std::vector<HandBookRate> rateList;
  int isLiked = 0;
  int isRated = 0;
  // The player's own opinion, kept apart from those in `rateList`.
  std::string rateContent;
  int rateRewardState = 0;
  // The item is given as id and count here, while the answer to the claim brings a
  // `OneRewardItem`.
  int rateRewardItemId = 0;
  int rateRewardItemCount = 0;
};

struct Request_HandBook_Like : HttpMsgRqstBase {
  static constexpr int wCmd = 12804;
  int equipDrawingId = 0;
  // States the wanted value, so the same request serves for liking and for taking a like back; the
  // answer reports the result in `isLiked`.
  int like = 0;
};

struct Response_HandBook_Like : HttpMsgRspdBase {
  static constexpr int wCmd = 12805;
  int equipDrawingId = 0;
  int isLiked = 0;
};

struct Request_HandBook_Rate : HttpMsgRqstBase {
  static constexpr int wCmd = 12806;
  int equipDrawingId = 0;
  std::string rateContent;
};

struct Response_HandBook_Rate : HttpMsgRspdBase {
  static constexpr int wCmd = 12807;
  // The drawing's id is repeated so that the right entry can be updated even if the player has
  // moved on to another drawing.
  int equipDrawingId = 0;
  int isRated = 0;
  std::string rateContent;
};

struct Request_HandBook_RateRewardClaimed : HttpMsgRqstBase {
  static constexpr int wCmd = 12808;
  int equipDrawingId = 0;
};

struct Response_HandBook_RateRewardClaimed : HttpMsgRspdBase {
  static constexpr int wCmd = 12809;
  int equipDrawingId = 0;
  OneRewardItem rewardItem;
};

struct Request_HandBook_MasterRewardList : HttpMsgRqstBase {
  static constexpr int wCmd = 12810;
  int none = 0;
};

struct Response_HandBook_MasterRewardList : HttpMsgRspdBase {
  static constexpr int wCmd = 12811;
  // Compared with `needMasterCount`, this gives the progress: with 12 mastered and 20 needed, 8
  // are left.
  int masterCount = 0;
  std::vector<HandBookMasterReward> rewardList;
};

struct Request_HandBook_MasterRewardClaimed : HttpMsgRqstBase {
  static constexpr int wCmd = 12812;
  int rewardId = 0;
  // Chooses which side of the `rewardId` is claimed; the two sides take two requests.
  int isVipReward = 0;
};

struct Response_HandBook_MasterRewardClaimed : HttpMsgRspdBase {
  static constexpr int wCmd = 12813;
  // The whole record with both states, to replace the one with the same `rewardId`; `rewardItem`
  // is what was just received.
  HandBookMasterReward reward;
  int isVipReward = 0;
  OneRewardItem rewardItem;
};

struct Request_HandBook_ActivateRewardList : HttpMsgRqstBase {
  static constexpr int wCmd = 12814;
  int none = 0;
};

struct Response_HandBook_ActivateRewardList : HttpMsgRspdBase {
  static constexpr int wCmd = 12815;
  int activateCount = 0;
  std::vector<HandBookActivateReward> rewardList;
};

struct Request_HandBook_ActivateRewardClaimed : HttpMsgRqstBase {
  static constexpr int wCmd = 12816;
  int rewardId = 0;
  int isVipReward = 0;
};

struct Response_HandBook_ActivateRewardClaimed : HttpMsgRspdBase {
  // Works like the claim for mastered drawings but has its own command and record type, so a
  // change to one has to be made in the other as well.
  static constexpr int wCmd = 12817;
  HandBookActivateReward reward;
  int isVipReward = 0;
  OneRewardItem rewardItem;
};

struct Request_HandBook_StarRewardList : HttpMsgRqstBase {
  static constexpr int wCmd = 12818;
  int none = 0;
};

struct Response_HandBook_StarRewardList : HttpMsgRspdBase {
  static constexpr int wCmd = 12819;
  // Progress towards each `needStarCount` in the list.
  int starCount = 0;
  std::vector<HandBookStarReward> rewardList;
};

}  // namespace game
