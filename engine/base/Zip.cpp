/*
 * Unpacks a zip archive held in memory into names and bytes, and packs such files into one again.
 * Reading begins at the end record, walks the central list it points to and follows each listing
 * to its data, which is unpacked and held against its checksum. Writing grows the files and the
 * list as two strings side by side, then puts the end record behind both. Numbers are read and
 * written byte by byte, so the byte order of the machine plays no part.
 */
#include "engine/base/Zip.h"

#include <zlib.h>

#include "engine/base/Bytes.h"

namespace engine {
namespace {

constexpr std::string_view kFile = "PK\3\4", kListed = "PK\1\2", kEnd = "PK\5\6";
constexpr size_t kFileSize = 30, kListedSize = 46, kEndSize = 22;
enum Method { kStored = 0, kDeflated = 8 };
constexpr int kEnciphered = 1, kNamesInUtf8 = 1 << 11;
constexpr int kVersion = 20, kFirstDay = 1 << 5 | 1;  // the first of January 1980

// Little-endian numbers at places of an archive; beyond its end they are 0.
struct Numbers {
  std::string_view bytes;

  // Going through uint8_t keeps a byte of 0x80 or more from spreading its sign over the upper
  // bits. The bytes 34 12 read as 0x1234.
  uint32_t At(size_t place, int size) const {
    uint32_t number = 0;
    for (int i = 0; i < size && place + i < bytes.size(); ++i)
      number |= uint32_t(uint8_t(bytes[place + i])) << (8 * i);
    return number;
  }
  uint32_t Short(size_t place) const { return At(place, 2); }
  uint32_t Long(size_t place) const { return At(place, 4); }
  bool Has(std::string_view mark, size_t place) const {
    // substr throws when the place lies beyond the end, so that is ruled out first.
    return place < bytes.size() && bytes.substr(place).starts_with(mark);
  }
};

void Put(std::string& to, std::initializer_list<uint32_t> numbers, int size) {
  for (uint32_t number : numbers)
    for (int i = 0; i < size; ++i) to += char(number >> (8 * i));
}

uint32_t Checksum(std::string_view bytes) {
  return uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

// What the list says of a file, and what stands before the file itself.
std::string Described(const ZipEntry& file, size_t packed) {
  std::string text;
  Put(text, {kVersion, kNamesInUtf8, kDeflated, 0, kFirstDay}, 2);
  Put(text, {Checksum(file.bytes), uint32_t(packed), uint32_t(file.bytes.size())}, 4);
  Put(text, {uint32_t(file.name.size()), 0}, 2);
  return text;
}

}  // namespace

std::optional<std::vector<ZipEntry>> ReadZip(std::string_view archive, size_t limit) {
  size_t end = archive.rfind(kEnd);
  if (end == archive.npos || archive.size() - end < kEndSize) return std::nullopt;
  Numbers numbers{archive};
  std::vector<ZipEntry> files;
  size_t at = numbers.Long(end + 16);
  for (uint32_t left = numbers.Short(end + 10); left > 0; --left) {
    if (!numbers.Has(kListed, at) || at + kListedSize > archive.size()) return std::nullopt;
    if (numbers.Short(at + 8) & kEnciphered) return std::nullopt;
    uint32_t method = numbers.Short(at + 10), checksum = numbers.Long(at + 16),
             packed = numbers.Long(at + 20);
    size_t nameSize = numbers.Short(at + 28), file = numbers.Long(at + 42);
    ZipEntry entry{.name = std::string(archive.substr(at + kListedSize, nameSize))};
    at += kListedSize + nameSize + numbers.Short(at + 30) + numbers.Short(at + 32);

    if (!numbers.Has(kFile, file)) return std::nullopt;
    // The lengths of name and extra field come from the file's own header here, since the extra
    // field may differ from the one in the list.
    size_t from = file + kFileSize + numbers.Short(file + 26) + numbers.Short(file + 28);
    // With `from` checked first, the subtraction cannot wrap below zero.
    if (from > archive.size() || packed > archive.size() - from) return std::nullopt;
    std::string_view bytes = archive.substr(from, packed);
    auto plain = method == kDeflated                          ? Inflate(bytes, limit)
                 : method == kStored && bytes.size() <= limit ? std::optional(std::string(bytes))
                                                              : std::nullopt;
    if (!plain || Checksum(*plain) != checksum) return std::nullopt;
    // The limit is for the files together: of 100 bytes, a file of 30 leaves 70 for the rest.
    limit -= plain->size();
    entry.bytes = std::move(*plain);
    // A name that ends in a slash is a folder: it is checked like the others but not returned.
    if (!entry.name.ends_with('/')) files.push_back(std::move(entry));
  }
  return files;
}

std::string WriteZip(const std::vector<ZipEntry>& files) {
  std::string archive, list;
  for (const ZipEntry& file : files) {
    std::string packed = Deflate(file.bytes), described = Described(file, packed.size());
    list += kListed;
    Put(list, {kVersion}, 2);
    list += described;
    Put(list, {0, 0, 0, 0, 0}, 2);
    // The length of the archive so far is the offset of this file, so this must happen before the
    // file is appended below.
    Put(list, {uint32_t(archive.size())}, 4);
    list += file.name;
    archive.append(kFile).append(described).append(file.name).append(packed);
  }
  std::string end(kEnd);
  Put(end, {0, 0, uint32_t(files.size()), uint32_t(files.size())}, 2);
  Put(end, {uint32_t(list.size()), uint32_t(archive.size())}, 4);
  Put(end, {0}, 2);
  return archive + list + end;
}

}  // namespace engine
