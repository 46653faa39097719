#pragma once
#include "client/messages/Message.h"

namespace game {

// A notice of the gate in one language.
struct Notice {
  int lang = 0;
  std::string noticeTitle;
  std::string noticeContent;
};

// One table that the server offers.
struct CsvFileMd5 {
  std::string fileName;
  std::string fileMd5;
  std::string signature;  // of both together: nobody on the way can put another table in its place
};

// One table: gzip-compressed text as Base64.
struct CsvFileContent {
  std::string fileName;
  std::string fileMd5;
  std::string fileContent;
};

// Asks where the game server and the asset host are. Sent before the login.
struct Request_Gate : HttpMsgRqstBase {
  static constexpr int wCmd = 10088;
  int osType = 0;
  int lang = 0;
  std::string appVer;
  std::string resVer;
  std::string gameUrl;
};

// The hosts, the versions that the server wants and the index of the request key.
struct Response_Gate : HttpMsgRspdBase {
  static constexpr int wCmd = 10089;
  std::string appVer;
  std::string resVer;
  std::string gameUrl;
  std::string resUrl;
  int noticeAutoCloseTime = 0;
  std::vector<Notice> noticeList;
  int userBehaviorReportFlag = 0;
  int lei = 0;
};

struct Request_Csv_List : HttpMsgRqstBase {
  static constexpr int wCmd = 10092;
  int none = 0;
};

struct Response_Csv_List : HttpMsgRspdBase {
  static constexpr int wCmd = 10093;
  std::vector<CsvFileMd5> csvFileMd5List;
};

// Fetches one table by its name.
struct Request_Csv_Load : HttpMsgRqstBase {
  static constexpr int wCmd = 10094;
  std::string csvFileNameList;
};

struct Response_Csv_Load : HttpMsgRspdBase {
  static constexpr int wCmd = 10095;
  std::vector<CsvFileContent> csvFileContentList;
};

}  // namespace game
