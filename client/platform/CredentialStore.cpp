/*
 * Seals each secret together with its name and keeps them as hex text in one JSON file. TheVault
 * finds key and file for the current folder; Get and Set go through it and read the file anew at
 * each call. The key comes from the key file if there is one, else from the desktop's key service,
 * else, for a new store, from a new key file. An open vault stays in use for the run, while one
 * that is not open is built again at each use, so that a service unlocked later is noticed.
 */
#include "client/platform/CredentialStore.h"

#include <libsecret/secret.h>
#include <openssl/evp.h>

#include <map>

#include "client/config/SaveManager.h"
#include "engine/base/Bytes.h"
#include "engine/base/PrivateFile.h"

namespace game {
namespace {

// A key of 32 bytes has the 256 bits of the cipher, and 12 bytes are OpenSSL's default nonce
// length for GCM, so Crypt need not set it. Unsealed cuts stored entries by these sizes; with
// others the old ones could not be read.
constexpr size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;

// SECRET_SCHEMA_NONE lets the service match the schema's name too, so a search without attributes
// finds only items stored under it. Under another name the keys kept so far would not be found.
const SecretSchema kSchema = {"cragholm.Credentials",
                              SECRET_SCHEMA_NONE,
                              {{"folder", SECRET_SCHEMA_ATTRIBUTE_STRING}, {}},
                              {},
                              {},
                              {},
                              {},
                              {},
                              {},
                              {},
                              {}};

// AES-256-GCM; the name is bound to the secret, so that entries cannot change places.
std::string Crypt(bool seal, const std::string& key, const std::string& name, const std::string& nonce,
                  std::string text, std::string& tag) {
  auto bytes = [](const std::string& s) { return reinterpret_cast<const unsigned char*>(s.data()); };
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                     EVP_CIPHER_CTX_free);
  std::string result(text.size(), 0);
  int length = 0;
  // The order matters. The name goes in first, without output, as data that is only authenticated.
  // When opening, the expected tag must be set before the final step, which compares it; when
  // sealing, the tag can be read only after that step. If one step fails, the text is dropped, so
  // nothing unverified is returned.
  bool good = EVP_CipherInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(nonce), seal) &&
              EVP_CipherUpdate(context.get(), nullptr, &length, bytes(name), int(name.size())) &&
              EVP_CipherUpdate(context.get(), reinterpret_cast<unsigned char*>(result.data()), &length,
                               bytes(text), int(text.size())) &&
              (seal || EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag.data())) &&
              EVP_CipherFinal_ex(context.get(), reinterpret_cast<unsigned char*>(result.data()) + length,
                                 &length) == 1 &&
              (!seal || EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, tag.data()));
  return good ? result : "";
}

using Entries = std::map<std::string, std::string>;

// Empty when there is none, or when the key is another one.
std::string Unsealed(const std::string& key, const std::string& name, const Entries& entries) {
  auto entry = entries.find(name);
  std::string sealed = entry == entries.end() ? "" : FromHex(entry->second).value_or("");
  // An entry is nonce, text and tag. A secret of 5 bytes makes 12 + 5 + 16 = 33: the text starts
  // at 12, the tag at 17. With 28 or fewer there is no text; a missing entry or broken hex ends
  // here too, as an empty string.
  if (sealed.size() <= kNonceSize + kTagSize) return "";
  std::string tag = sealed.substr(sealed.size() - kTagSize);
  return Crypt(false, key, name, sealed.substr(0, kNonceSize),
               sealed.substr(kNonceSize, sealed.size() - kNonceSize - kTagSize), tag);
}

std::string NewKeyFile(const Path& file) {
  std::string key = RandomBytes(kKeySize);
  if (!WritePrivateFile(file, ToHex(key)))
    LogError("The key of the credentials cannot be kept: ", file.string());
  return key;
}

bool IsThere(const Path& file) {
  std::error_code ignored;
  return std::filesystem::exists(file, ignored);
}

// Also when there is none yet.
bool IsReadable(const Path& file) {
  return !IsThere(file) || nlohmann::json::accept(ReadFile(file).value_or(""));
}

// Of the keys that the desktop's service has for this game the one that opens the file: by its folder's name alone it
// would be lost when that moves. For a new file it makes the first one. "" where there is no service or it stays locked.
std::string KeyFromService(const Path& file) {
  if (!getenv("DBUS_SESSION_BUS_ADDRESS")) return "";
  Entries entries;
  // For a file that does not parse the entries stay empty, and a key of the right length fits. The
  // Vault then becomes damaged and not locked.
  if (IsReadable(file)) SaveManager::Load(file, entries);
  auto fits = [&](const std::string& key) {
    auto opens = [&](auto& entry) { return !Unsealed(key, entry.first, entries).empty(); };
    // One entry that opens is enough, so a single broken one does not rule out the right key.
    return key.size() == kKeySize && (entries.empty() || std::ranges::any_of(entries, opens));
  };
  constexpr int kHow = SECRET_SEARCH_ALL | SECRET_SEARCH_UNLOCK | SECRET_SEARCH_LOAD_SECRETS;
  GList* all = secret_password_search_sync(&kSchema, SecretSearchFlags(kHow), nullptr, nullptr, nullptr);
  std::string found;
  for (GList* one = all; one && found.empty(); one = one->next) {
    auto* item = SECRET_RETRIEVABLE(one->data);
    SecretValue* value = secret_retrievable_retrieve_secret_sync(item, nullptr, nullptr);
    if (!value) continue;
    // The text belongs to the value, so it must be decoded before the value is released.
    std::string key = FromHex(secret_value_get(value, nullptr)).value_or("");
    secret_value_unref(value);
    if (fits(key)) found = key;
  }
  g_list_free_full(all, g_object_unref);
  // A file that no key opens gets no new key, since its entries would still be sealed with the old
  // one. The empty answer makes the vault locked.
  if (!found.empty() || IsThere(file)) return found;
  std::string folder = std::filesystem::absolute(file.parent_path()).string(), key = RandomBytes(kKeySize);
  bool isKept =
      secret_password_store_sync(&kSchema, SECRET_COLLECTION_DEFAULT, "Cragholm", ToHex(key).c_str(), nullptr,
                                 nullptr, "folder", folder.c_str(), nullptr);
  // A key that the service did not keep would be gone after this run. With "" the Vault makes a
  // key file instead.
  return isKept ? key : "";
}

using State = CredentialStore::State;

// A key, and the file with what it has sealed.
struct Vault {
  State state = State::kLocked;
  std::string key;
  Path file, keyFile;

  Vault() = default;
  Vault(const Path& folder, const std::string& name)
      : file(folder / (name + ".json")), keyFile(folder / (name + ".key")) {
    // The key file goes before the service. If it does not hold 64 hex digits, which are 32 bytes,
    // the vault is damaged and the service is not asked.
    if (IsThere(keyFile)) {
      key = FromHex(Trim(ReadFile(keyFile).value_or(""))).value_or("");
      state = key.size() == kKeySize ? State::kOpen : State::kDamaged;
    } else {
      bool isNew = !IsThere(file);
      key = KeyFromService(file);
      if (key.empty() && isNew) key = NewKeyFile(keyFile);
      state = key.empty() ? State::kLocked : State::kOpen;
    }
    if (state == State::kOpen && !IsReadable(file)) state = State::kDamaged;
  }
};

Vault& TheVault() {
  static std::map<Path, Vault> vaults;
  Vault& vault = vaults[PersistentFolder()];
  // A fresh map entry starts as locked, so the first use is loaded here too.
  if (vault.state != State::kOpen) vault = Vault(PersistentFolder(), "credentials");
  return vault;
}

void SetAside(const Path& file) {
  Path aside = file;
  // Takes the first free name: credentials.json.damaged1, then credentials.json.damaged2, so what
  // was set aside earlier is not overwritten.
  for (int i = 1; IsThere(aside); ++i) aside = Concat(file.string(), ".damaged", i);
  std::error_code error;
  std::filesystem::rename(file, aside, error);
  LogWarning("What cannot be read of the credentials lies in ", aside.string());
}

Entries ReadEntries() {
  Entries entries;
  SaveManager::Load(TheVault().file, entries);
  return entries;
}

}  // namespace

State CredentialStore::Open() { return TheVault().state; }

void CredentialStore::BeginAnew() {
  Vault& vault = TheVault();
  if (vault.state == State::kOpen) return;
  // Files of a damaged vault are moved away, so that the same names can start empty. Those of a
  // locked one stay untouched, and "guest" is used beside them; once open, it serves until the run
  // ends.
  if (vault.state == State::kDamaged)
    for (const Path& file : {vault.file, vault.keyFile})
      if (IsThere(file)) SetAside(file);
  vault = Vault(PersistentFolder(), vault.state == State::kLocked ? "guest" : "credentials");
}

std::string CredentialStore::Get(const std::string& name) {
  return Open() == State::kOpen ? Unsealed(TheVault().key, name, ReadEntries()) : "";
}

void CredentialStore::Set(const std::string& name, const std::string& secret) {
  if (Open() != State::kOpen) return;
  auto entries = ReadEntries();
  entries.erase(name);
  if (!secret.empty()) {
    // Each sealing needs a new nonce, because GCM loses its protection when one is used twice with
    // the same key. The tag must have its 16 bytes beforehand, as Crypt writes into them.
    std::string nonce = RandomBytes(kNonceSize), tag(kTagSize, 0);
    std::string sealed = Crypt(true, TheVault().key, name, nonce, secret, tag);
    entries[name] = ToHex(nonce + sealed + tag);
  }
  if (!WritePrivateFile(TheVault().file, ToJsonText(entries, 1)))
    LogError("Credentials cannot be kept: ", TheVault().file.string());
}

}  // namespace game
