/*
 * Measures reading about a megabyte of server replies, once all the way from the encoded body to
 * response objects and once with a JSON parser alone. Both benchmarks take their texts from the
 * same function, so their times can be compared. Keys and index are set before the body is
 * encoded, since decoding uses the same ones.
 */
#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "client/messages/DesignMessages.h"
#include "client/messages/ShopperMessages.h"
#include "client/net/FileUtils.h"
#include "client/net/MessageBody.h"
#include "client/net/Protocol.h"

namespace bench {

using namespace game;

// A megabyte of messages, as a server with much to tell sends them.
std::vector<std::string> Messages() {
  std::vector<std::string> messages;
  size_t size = 0;
  // Stops after the pair of texts that brings the total to at least 1,048,576 bytes, so it usually
  // goes somewhat beyond.
  for (int i = 1; size < 1 << 20; ++i) {
    Response_Design_Data design;
    design.timestamp = 1700000000 + i;
    for (int k = 1; k <= 200; ++k)
      design.furnitureList.push_back(
          {.furnitureUid = 1000 * i + k, .furnitureId = 20000 + k, .level = k % 9, .x = k % 40, .y = i % 40});
    Response_Shopper_Data shoppers;
    for (int k = 1; k <= 30; ++k) {
      OneShopper& shopper = shoppers.shopperList.emplace_back();
      shopper.equips = {{.equipId = 31000 + k, .equipPosId = 1}, {.equipId = 32000 + k, .equipPosId = 2}};
    }
    for (std::string text : {MessageText(design), MessageText(shoppers)}) {
      size += text.size();
      messages.push_back(std::move(text));
    }
  }
  return messages;
}

void DecodeReplies(benchmark::State& state) {
  Protocol::Current() = {.keys = {"12345678", "abcdefgh"}, .iv = "87654321"};
  FileUtils::SetDkkIndex(0);
  // Encoded once outside the loop, so that only decoding and reading are timed.
  std::string body = FileUtils::ReqEnc(WriteReplyBody(Messages()));
  for (auto _ : state)
    ReadReplyBody(FileUtils::ReqDec(body),
                  [](const std::string& text) { benchmark::DoNotOptimize(ReadResponse(text)); });
}
BENCHMARK(DecodeReplies)->Name("replies, from the wire to objects")->Unit(benchmark::kMillisecond);

void ParseJson(benchmark::State& state) {
  std::vector<std::string> messages = Messages();
  // Parsing starts after the first six characters of each text, which stand before the JSON.
  for (auto _ : state)
    for (const std::string& text : messages)
      benchmark::DoNotOptimize(nlohmann::json::parse(text.begin() + 6, text.end()));
}
BENCHMARK(ParseJson)->Name("replies, their JSON alone")->Unit(benchmark::kMillisecond);

}  // namespace bench
