#include "client/platform/CredentialStore.h"

#include <libsecret/secret.h>
#include <openssl/evp.h>

#include <map>

#include "client/config/SaveManager.h"
#include "engine/base/Bytes.h"
#include "engine/base/PrivateFile.h"

namespace game {
namespace {

constexpr size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;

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

// The desktop's key service; "" where there is none, it stays locked or has no key and is to make none.
std::string KeyFromService(const std::string& folder, bool mayMake) {
  if (!getenv("DBUS_SESSION_BUS_ADDRESS")) return "";
  GError* error = nullptr;
  char* found = secret_password_lookup_sync(&kSchema, nullptr, &error, "folder", folder.c_str(), nullptr);
  std::string key = found ? FromHex(found).value_or("") : "";
  secret_password_free(found);
  if (key.size() != kKeySize) key.clear();
  if (!error && key.empty() && mayMake) {
    key = RandomBytes(kKeySize);
    secret_password_store_sync(&kSchema, SECRET_COLLECTION_DEFAULT, "Cragholm", ToHex(key).c_str(), nullptr,
                               &error, "folder", folder.c_str(), nullptr);
  }
  if (error) {
    g_error_free(error);
    return "";
  }
  return key;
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

using State = CredentialStore::State;

// A key, and the file with what it has sealed.
struct Vault {
  State state = State::kLocked;
  std::string key;
  Path file, keyFile;

  Vault() = default;
  Vault(const Path& folder, const std::string& name)
      : file(folder / (name + ".json")), keyFile(folder / (name + ".key")) {
    if (IsThere(keyFile)) {
      key = FromHex(Trim(ReadFile(keyFile).value_or(""))).value_or("");
      state = key.size() == kKeySize ? State::kOpen : State::kDamaged;
    } else {
      bool isNew = !IsThere(file);
      key = KeyFromService(std::filesystem::absolute(folder).string(), isNew);
      if (key.empty() && isNew) key = NewKeyFile(keyFile);
      state = key.empty() ? State::kLocked : State::kOpen;
    }
    if (state == State::kOpen && !IsReadable(file)) state = State::kDamaged;
  }
};

Vault& TheVault() {
  static std::map<Path, Vault> vaults;
  Vault& vault = vaults[PersistentFolder()];
  if (vault.state != State::kOpen) vault = Vault(PersistentFolder(), "credentials");
  return vault;
}

void SetAside(const Path& file) {
  Path aside = file;
  for (int i = 1; IsThere(aside); ++i) aside = Concat(file.string(), ".damaged", i);
  std::error_code error;
  std::filesystem::rename(file, aside, error);
  LogWarning("What cannot be read of the credentials lies in ", aside.string());
}

// AES-256-GCM; the name is bound to the secret, so that entries cannot change places.
std::string Crypt(bool seal, const std::string& name, const std::string& nonce, std::string text,
                  std::string& tag) {
  auto bytes = [](const std::string& s) { return reinterpret_cast<const unsigned char*>(s.data()); };
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                     EVP_CIPHER_CTX_free);
  const std::string& key = TheVault().key;
  std::string result(text.size(), 0);
  int length = 0;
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

std::map<std::string, std::string> ReadEntries() {
  std::map<std::string, std::string> entries;
  SaveManager::Load(TheVault().file, entries);
  return entries;
}

}  // namespace

State CredentialStore::Open() { return TheVault().state; }

void CredentialStore::BeginAnew() {
  Vault& vault = TheVault();
  if (vault.state == State::kOpen) return;
  if (vault.state == State::kDamaged)
    for (const Path& file : {vault.file, vault.keyFile})
      if (IsThere(file)) SetAside(file);
  vault = Vault(PersistentFolder(), vault.state == State::kLocked ? "guest" : "credentials");
}

std::string CredentialStore::Get(const std::string& name) {
  if (Open() != State::kOpen) return "";
  auto entries = ReadEntries();
  std::string sealed = FromHex(entries[name]).value_or("");
  if (sealed.size() <= kNonceSize + kTagSize) return "";
  std::string tag = sealed.substr(sealed.size() - kTagSize);
  return Crypt(false, name, sealed.substr(0, kNonceSize),
               sealed.substr(kNonceSize, sealed.size() - kNonceSize - kTagSize), tag);
}

void CredentialStore::Set(const std::string& name, const std::string& secret) {
  if (Open() != State::kOpen) return;
  auto entries = ReadEntries();
  entries.erase(name);
  if (!secret.empty()) {
    std::string nonce = RandomBytes(kNonceSize), tag(kTagSize, 0);
    std::string sealed = Crypt(true, name, nonce, secret, tag);
    entries[name] = ToHex(nonce + sealed + tag);
  }
  if (!WritePrivateFile(TheVault().file, ToJsonText(entries, 1)))
    LogError("Credentials cannot be kept: ", TheVault().file.string());
}

}  // namespace game
