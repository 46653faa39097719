/*
 * Carries the player's pets: listing, naming, feeding, placing and playing with them, and their
 * benediction. Two ids run through the messages: petUid names a single pet, as in OnePetInfo, and
 * petId a kind of pet, as in OneUserPetInfo. Several answers bring the whole OnePetInfo and not
 * just the value that changed, so the record with that petUid can be replaced as one.
 */
#pragma once
#include "client/messages/BuffMessages.h"
#include "client/messages/DesignRecords.h"
#include "client/messages/Message.h"
#include "client/messages/PetRecords.h"

namespace game {

struct Request_User_PetInfo : HttpMsgRqstBase {
  static constexpr int wCmd = 10130;
  int none = 0;
};

struct Response_User_PetInfo : HttpMsgRspdBase {
  static constexpr int wCmd = 10131;
  std::vector<OnePetInfo> petList;
  int petCount = 0;
  // These are kinds of pet, not single pets: petInfo is a OnePetInfo throughout, but petInfoList
  // holds OneUserPetInfo.
  std::vector<OneUserPetInfo> petInfoList;
  int mainPetUid = 0;
};

struct Request_User_PetChangeName : HttpMsgRqstBase {
  static constexpr int wCmd = 10132;
  int petUid = 0;
  std::string petName;
};

struct Response_User_PetChangeName : HttpMsgRspdBase {
  static constexpr int wCmd = 10133;
  OnePetInfo petInfo;
};

struct Request_User_PetFeed : HttpMsgRqstBase {
  static constexpr int wCmd = 10134;
  int petUid = 0;
  int petFeedType = 0;
};

struct Response_User_PetFeed : HttpMsgRspdBase {
  static constexpr int wCmd = 10135;
  OnePetInfo petInfo;
};

struct Request_User_PetInfoUpdate : HttpMsgRqstBase {
  static constexpr int wCmd = 10136;
  int petUid = 0;
};

struct Response_User_PetInfoUpdate : HttpMsgRspdBase {
  static constexpr int wCmd = 10137;
  OnePetInfo petInfo;
};

struct Request_User_BuyPetSlot : HttpMsgRqstBase {
  static constexpr int wCmd = 10138;
  int costType = 0;
};

struct Response_User_BuyPetSlot : HttpMsgRspdBase {
  static constexpr int wCmd = 10139;
  OnePetInfo petInfo;
  int petCount = 0;
};

struct Request_User_BuyPet : HttpMsgRqstBase {
  static constexpr int wCmd = 10140;
  int petId = 0;
  int costType = 0;
};

// Brings only kinds. A single pet's record comes with the answers to BuyPetSlot and SetPetSlot.
struct Response_User_BuyPet : HttpMsgRspdBase {
  static constexpr int wCmd = 10141;
  std::vector<OneUserPetInfo> petInfoList;
};

// Pushed: an owned kind of pet changed.
struct Response_User_UserPetInfoUpdate : HttpMsgRspdBase {
  // Takes the number after 10141, so requests are odd and responses even from here to 10146.
  static constexpr int wCmd = 10142;
  OneUserPetInfo userPetInfo;
};

struct Request_User_SetPetSlot : HttpMsgRqstBase {
  static constexpr int wCmd = 10143;
  int petUid = 0;
  int petId = 0;
  std::string petName;
};

struct Response_User_SetPetSlot : HttpMsgRspdBase {
  static constexpr int wCmd = 10144;
  OnePetInfo petInfo;
  // The pet's record holds no more of its furniture than a furnitureUid, so the piece itself comes
  // along.
  OneFurniture furnitureInfo;
  int createFlag = 0;
};

struct Request_User_SetMainPet : HttpMsgRqstBase {
  static constexpr int wCmd = 10145;
  int petUid = 0;
};

struct Response_User_SetMainPet : HttpMsgRspdBase {
  static constexpr int wCmd = 10146;
  int mainPetUid = 0;
};

struct Request_User_PetPlay : HttpMsgRqstBase {
  // The numbers jump here from 10146, and requests are even again.
  static constexpr int wCmd = 10172;
  int petUid = 0;
  int itemId = 0;
  int buyItem = 0;
};

struct Response_User_PetPlay : HttpMsgRspdBase {
  static constexpr int wCmd = 10173;
  OnePetInfo petInfo;
};

struct Request_User_PetBenediction : HttpMsgRqstBase {
  static constexpr int wCmd = 10174;
  int petUid = 0;
};

struct Response_User_PetBenediction : HttpMsgRspdBase {
  static constexpr int wCmd = 10175;
  TimelinessBuff refreshBuff;
  OnePetInfo petInfo;
};

struct Request_User_PetBenedictionChg : HttpMsgRqstBase {
  static constexpr int wCmd = 10176;
  int petUid = 0;
};

// Has no petInfo, unlike Response_User_PetBenediction, so benedictionState and its end time in the
// pet's record are not renewed by it.
struct Response_User_PetBenedictionChg : HttpMsgRspdBase {
  static constexpr int wCmd = 10177;
  TimelinessBuff refreshBuff;
};

}  // namespace game
