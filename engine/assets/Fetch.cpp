/*
 * Downloads over HTTP with libcurl, either into a string with a size limit or into a file that can
 * grow over several tries. Both ways go through Get, which blocks the calling thread and hands the
 * body piece by piece to the `take` of a Transfer, while `goesOn` is polled beside it. Either of
 * the two ends the transfer by answering false.
 */
#include "engine/assets/Fetch.h"

#include <curl/curl.h>

#include <fstream>

#include "engine/base/Log.h"
#include "engine/net/Tls.h"

namespace engine {
namespace {

// A connection that is silent for so long is given up.
constexpr long kSilentSeconds = 20;

struct Transfer {
  std::function<bool(std::string_view)> take;  // false ends it
  std::function<bool()> goesOn;
};

// To curl, a count other than the one it offered is a write error, so 0 ends the transfer.
size_t Take(char* bytes, size_t size, size_t count, void* transfer) {
  return static_cast<Transfer*>(transfer)->take({bytes, size * count}) ? size * count : 0;
}

int Watch(void* transfer, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
  return static_cast<Transfer*>(transfer)->goesOn() ? 0 : 1;
}

CURLcode Get(const std::string& url, int64_t from, Transfer transfer) {
  std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), curl_easy_cleanup);
  if (!curl) return CURLE_FAILED_INIT;
  curl_easy_setopt(curl.get(), CURLOPT_URL, url.c_str());
  curl_easy_setopt(curl.get(), CURLOPT_PROTOCOLS_STR, "http,https");
  // Makes a status of 400 or above an error; otherwise the host's error page would be taken as
  // content and appended to the file.
  curl_easy_setopt(curl.get(), CURLOPT_FAILONERROR, 1L);
  curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl.get(), CURLOPT_CONNECTTIMEOUT, kSilentSeconds);
  curl_easy_setopt(curl.get(), CURLOPT_LOW_SPEED_LIMIT, 1L);
  curl_easy_setopt(curl.get(), CURLOPT_LOW_SPEED_TIME, kSilentSeconds);
  curl_easy_setopt(curl.get(), CURLOPT_RESUME_FROM_LARGE, curl_off_t(from));
  curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, Take);
  curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &transfer);
  curl_easy_setopt(curl.get(), CURLOPT_XFERINFOFUNCTION, Watch);
  curl_easy_setopt(curl.get(), CURLOPT_XFERINFODATA, &transfer);
  // Without this curl never calls Watch, and `goesOn` could not stop a silent connection.
  curl_easy_setopt(curl.get(), CURLOPT_NOPROGRESS, 0L);
  ApplyTrust(curl.get());
  CURLcode result = curl_easy_perform(curl.get());
  // An end that `goesOn` asked for is no failure and stays out of the log.
  if (result != CURLE_OK && transfer.goesOn()) LogError("Content: ", url, ": ", curl_easy_strerror(result));
  return result;
}

int64_t SizeOf(const Path& file) {
  std::error_code error;
  auto size = std::filesystem::file_size(file, error);
  return error ? 0 : int64_t(size);
}

}  // namespace

std::optional<std::string> FetchText(const std::string& url, size_t limit,
                                     const std::function<bool()>& goesOn) {
  std::string text;
  auto take = [&](std::string_view bytes) {
    text += bytes;
    return text.size() <= limit;
  };
  return Get(url, 0, {take, goesOn}) == CURLE_OK ? std::optional(std::move(text)) : std::nullopt;
}

bool FetchRest(const std::string& url, const Path& file, int64_t size,
               const std::function<bool(int64_t bytes)>& goesOn) {
  std::error_code error;
  std::filesystem::create_directories(file.parent_path(), error);
  // A file longer than `size` cannot be the beginning of the wanted one, so it starts from
  // nothing. With 300 of 1000 bytes present, Get asks for the rest from byte 300.
  if (SizeOf(file) > size) std::filesystem::remove(file, error);
  int64_t have = SizeOf(file);
  std::ofstream out(file, std::ios::binary | std::ios::app);
  auto take = [&](std::string_view bytes) {
    have += int64_t(bytes.size());
    return have <= size && out.write(bytes.data(), std::streamsize(bytes.size())).good();
  };
  auto watch = [&] { return goesOn(have); };
  if (have < size && Get(url, have, {take, watch}) == CURLE_RANGE_ERROR) {
    // The host knows no parts of files.
    out.close();
    std::filesystem::remove(file, error);
  }
  out.close();
  // After a range error the file is gone, so this gives false and the next try begins at byte 0.
  return out.good() && SizeOf(file) == size;
}

}  // namespace engine
