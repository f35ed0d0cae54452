// Hashes, keys from passwords, encryption and signatures, all by OpenSSL. Strings hold arbitrary bytes. Thread-safe.
#pragma once
#include <cstddef>
#include <expected>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/namespace.h"

namespace pond::digests {

enum class Kind { Md5, Sha1, Sha256 };  // only Sha256 is safe against deliberate collisions

std::string Of(Kind kind, std::string_view bytes);
std::string Hex(std::string_view bytes);  // lower case
std::string Base64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // nullopt if it is invalid

// The hash of data that comes in pieces.
class Digest {
  public:
    explicit Digest(Kind kind);
    ~Digest();
    Digest(const Digest&) = delete;
    void Add(std::string_view bytes);
    bool AddFile(const std::filesystem::path& file);  // reads it in pieces; false if it can't be read
    std::string Finish();                             // call it only once

  private:
    struct State;
    std::unique_ptr<State> state_;
};
// Both return nullopt if a file can't be read.
std::optional<std::string> OfFile(Kind kind, const std::filesystem::path& file);
// Returns one hash for the contents and names of several files, in whatever order. Names are taken in lower case and
// relative to `folder`.
std::optional<std::string> OfFiles(Kind kind, std::vector<std::filesystem::path> files,
                                   const std::filesystem::path& folder = {});

// PBKDF2: more `rounds` make it harder to guess the password. Throws std::invalid_argument without rounds or bytes.
std::string KeyFromPassword(std::string_view password, std::string_view salt, int rounds, size_t bytes,
                            Kind kind = Kind::Sha256);

// Encrypt and decrypt by AES in CBC mode, with a key of 16, 24 or 32 bytes and an initialisation vector `iv` of 16
// bytes, which must be new for each text. Other lengths throw std::invalid_argument. Open() returns nullopt if the data
// is damaged or the key is wrong, but can't detect every change: sign data that others could change.
std::string Seal(std::string_view key, std::string_view iv, std::string_view bytes);
std::optional<std::string> Open(std::string_view key, std::string_view iv, std::string_view sealed);
std::string RandomBytes(size_t count);  // cryptographically secure
std::string NewUuid();                  // random, such as "1b9d6bcd-bbfd-4b2d-9b5d-ab8dfbbd4bed"

// Returns true if `signature` is a signature of `bytes` by the owner of the RSA key. The public key is in PEM format;
// an invalid one gives false.
bool IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature,
                Kind kind = Kind::Sha256);

// Signs `bytes` with an RSA key in XML, whose numbers are in Base64: "<RSAKeyValue><Modulus>...</Modulus>...". Throws
// std::invalid_argument for an invalid key.
std::string Signature(std::string_view privateKey, std::string_view bytes, Kind kind = Kind::Sha256);

}  // namespace pond::digests
