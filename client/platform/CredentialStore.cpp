#include "client/platform/CredentialStore.h"

#include <fcntl.h>
#include <libsecret/secret.h>
#include <openssl/evp.h>
#include <sys/stat.h>
#include <unistd.h>

#include <map>

#include "client/config/SaveManager.h"
#include "engine/base/Bytes.h"

namespace game {
namespace {

constexpr size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;

// A file that was never readable for others, not even while it is written.
bool WritePrivate(const Path& file, const std::string& content) {
  std::error_code ignored;
  std::filesystem::create_directories(file.parent_path(), ignored);
  Path beside = file;
  beside += ".new";
  unlink(beside.c_str());
  int handle = open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL, 0600);
  if (handle < 0) return false;
  bool good = write(handle, content.data(), content.size()) == ssize_t(content.size()) && fsync(handle) == 0;
  close(handle);
  return good && rename(beside.c_str(), file.c_str()) == 0;
}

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

std::string KeyFromFile(const Path& file) {
  std::string key = FromHex(ReadFile(file).value_or("")).value_or("");
  if (key.size() == kKeySize) return key;
  key = RandomBytes(kKeySize);
  if (!WritePrivate(file, ToHex(key))) LogError("The key of the credentials cannot be kept: ", file.string());
  return key;
}

// A key, and the file with what it has sealed.
struct Vault {
  std::string key;
  Path file;
};

const Vault& TheVault() {
  static std::map<Path, Vault> vaults;
  Path folder = PersistentFolder(), file = folder / "credentials.json", keyFile = folder / "credentials.key";
  Vault& vault = vaults[folder];
  if (!vault.key.empty()) return vault;
  std::error_code ignored;
  bool isNew = !std::filesystem::exists(file, ignored);
  if (!std::filesystem::exists(keyFile, ignored)) {
    vault = {KeyFromService(std::filesystem::absolute(folder).string(), isNew), file};
    if (!vault.key.empty()) return vault;
    if (!isNew) {
      // What the service guards is left for the day when it answers again.
      LogError("The key service does not open the credentials; others are used meanwhile");
      file = folder / "guest.json";
      keyFile = folder / "guest.key";
    }
  }
  return vault = {KeyFromFile(keyFile), file};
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

std::string CredentialStore::Get(const std::string& name) {
  auto entries = ReadEntries();
  std::string sealed = FromHex(entries[name]).value_or("");
  if (sealed.size() <= kNonceSize + kTagSize) return "";
  std::string tag = sealed.substr(sealed.size() - kTagSize);
  return Crypt(false, name, sealed.substr(0, kNonceSize),
               sealed.substr(kNonceSize, sealed.size() - kNonceSize - kTagSize), tag);
}

void CredentialStore::Set(const std::string& name, const std::string& secret) {
  auto entries = ReadEntries();
  entries.erase(name);
  if (!secret.empty()) {
    std::string nonce = RandomBytes(kNonceSize), tag(kTagSize, 0);
    std::string sealed = Crypt(true, name, nonce, secret, tag);
    entries[name] = ToHex(nonce + sealed + tag);
  }
  if (!WritePrivate(TheVault().file, ToJsonText(entries, 1)))
    LogError("Credentials cannot be kept: ", TheVault().file.string());
}

}  // namespace game
