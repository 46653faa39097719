/*
 * Carries mails with their texts and attached items, the requests to list, read, claim and delete
 * them, and feedback. A mail keeps its status as a plain number with the meaning of EMailStatus; a
 * mail that arrives without one has 0 and so counts as Unread. Each answer has the number after
 * its request.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"

namespace game {

enum class EOsType { None, Android, Ios };
// These numbers travel in mailStatus and so must stay fixed: 0 to 3 in order, with Deleted apart
// at 99.
enum class EMailStatus { Unread, Read, Unclaimed, Claimed, Deleted = 99 };
// Whoever reads one has what came with it.
constexpr bool IsTaken(EMailStatus status) {
  // Unread and Unclaimed are still open, and a Deleted mail does not count as taken either.
  return status == EMailStatus::Read || status == EMailStatus::Claimed;
}

// A mail's texts in one language.
struct OneMailDetail {
  int lang = 0;
  std::string mailSender;
  std::string mailReceiver;
  std::string mailTitle;
  std::string mailContent;
};

// One mail.
struct OneMail {
  int mailId = 0;
  int createTime = 0;
  int expireTime = 0;
  int mailStatus = 0;  // EMailStatus
  std::vector<OneRewardItem> itemList;
  std::vector<OneMailDetail> detailList;
};

struct Request_Mail_List : HttpMsgRqstBase {
  static constexpr int wCmd = 11600;
  int mailId = 0;
};

struct Response_Mail_List : HttpMsgRspdBase {
  static constexpr int wCmd = 11601;
  std::vector<OneMail> mailList;
};

struct Request_Mail_Read : HttpMsgRqstBase {
  static constexpr int wCmd = 11602;
  int mailId = 0;
};

struct Response_Mail_Read : HttpMsgRspdBase {
  static constexpr int wCmd = 11603;
  int mailId = 0;
};

// Claims the items of one mail, or of all with `mailId` 0.
struct Request_Mail_Claimed : HttpMsgRqstBase {
  static constexpr int wCmd = 11604;
  // An id left at its default claims everything: 0 is not written, so both cases send the same
  // request.
  int mailId = 0;
};

struct Response_Mail_Claimed : HttpMsgRspdBase {
  static constexpr int wCmd = 11605;
  std::vector<OneMail> mailList;
  std::vector<OneRewardItem> itemList;
};

struct Request_Mail_Delete : HttpMsgRqstBase {
  static constexpr int wCmd = 11606;
  int mailId = 0;
};

struct Response_Mail_Delete : HttpMsgRspdBase {
  static constexpr int wCmd = 11607;
  int mailId = 0;
};

struct Request_Mail_Feedback : HttpMsgRqstBase {
  static constexpr int wCmd = 11608;
  int osType = 0;
  std::string ver;
  std::string feedback;
};

struct Response_Mail_Feedback : HttpMsgRspdBase {
  static constexpr int wCmd = 11609;
};

}  // namespace game
