/*
 * Gives union tests three players who are logged in on one server, and short ways to send their
 * requests. A test usually begins with Gather, which founds a union and brings the others in, and
 * then reads it back with Detail or JobOf. Change goes past the requests and writes into a stored
 * account.
 */
#pragma once
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/UnionMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "tests/server/Guest.h"

namespace servertest {

constexpr int kMinute = 60, kHour = 3600, kDay = 24 * kHour;

// Three players of a level that unions take in.
class UnionGuests : public testing::Test {
 protected:
  // A Friday at eight in the morning.
  static constexpr int64_t kNow = 1'800'000'000;

  UnionGuests() {
    Clock::SetWall(kNow * 1000);
    for (Guest* guest : {&ann, &ben, &eve}) {
      guest->LogIn();
      // New accounts still wait for a character and are of a low level. These are set past that,
      // with round sums of gold and gems that tests can count from.
      Change(*guest, [&](server::Player& player) {
        player.awaitsCharacter = false;
        player.data.nickName = guest == &ann ? "Ann" : guest == &ben ? "Ben" : "Eve";
        player.data.level = 20;
        player.data.gold = 100'000;
        player.data.gem = 1000;
      });
    }
  }
  ~UnionGuests() override { Clock::Reset(); }

  void Change(Guest& guest, const std::function<void(server::Player&)>& change) {
    // The copy is taken before change runs and handed back whole, so change should not send
    // requests for the same guest: it would overwrite their effect.
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }

  static Request_Union_Create Founding(const std::string& name) {
    Request_Union_Create request;
    request.unionName = name;
    request.enterLevel = 1;
    return request;
  }
  template <class Request>
  static Request With(std::string Request::*field, const std::string& value) {
    Request request;
    request.*field = value;
    return request;
  }
  static Request_Union_Enter Entering(const std::string& id) {
    return With(&Request_Union_Enter::unionId, id);
  }
  static Request_Union_SetUserRole Naming(Guest& guest, EUnionJob job) {
    Request_Union_SetUserRole request;
    request.targetId = guest.Record().userId;
    request.unionJob = int(job);
    return request;
  }
  // Ann founds one, and the others enter it.
  std::string Gather(std::initializer_list<Guest*> others) {
    std::string id = ann.Ask<Response_Union_Create>(Founding("Night Shift")).unionData.unionId;
    for (Guest* guest : others) EXPECT_EQ(guest->Try(Entering(id)), Guest::kGood);
    return id;
  }
  // Strangers come until it has so many members.
  void Crowd(const std::string& id, size_t members) {
    // Asks anew in each round, since residents may have come in too. The ASSERT below leaves the
    // function at a refusal; otherwise the count might never be reached and the loop would not
    // end.
    while (Detail(ann, id).memberList.size() < members) {
      Guest guest{play, Concat("device ", guest.number)};
      guest.LogIn();
      Change(guest, [](server::Player& player) { player.data.level = 20; });
      ASSERT_EQ(guest.Try(Entering(id)), Guest::kGood);
    }
  }
  // Without an id it asks for the guest's own union, which is how JobOf finds him among its
  // members.
  UnionDetailData Detail(Guest& guest, const std::string& id = "") {
    return guest.Ask<Response_Union_Data>(With(&Request_Union_Data::unionId, id)).unionDetailData;
  }
  int JobOf(Guest& guest) {
    for (const UnionMember& member : Detail(guest).memberList)
      if (member.userId == guest.Record().userId) return member.memberJob;
    // No job is -1, so somebody who is missing from the list is not taken for a member.
    return -1;
  }
  Response_Heartbeat Beat(Guest& guest) { return guest.Ask<Response_Heartbeat>(Request_Heartbeat()); }

  Play play;
  // Three device names make three accounts. They need play, which is therefore declared before
  // them.
  Guest ann{play, "one"}, ben{play, "another"}, eve{play, "a third"};
};

}  // namespace servertest
