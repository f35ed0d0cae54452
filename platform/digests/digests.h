// Fingerprints, keys from passwords, sealed bytes and signatures, as OpenSSL makes them. All bytes lie in texts.
// Any thread may use it.
#pragma once
#include <expected>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace digests {

enum class Kind { Md5, Sha1, Sha256 };  // only Sha256 stands up to somebody who wants two alike

std::string Of(Kind kind, std::string_view bytes);
std::string Hex(std::string_view bytes);  // in lower case
std::string Base64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // nothing when it is none

// Of bytes that come in pieces.
class Digest {
  public:
    explicit Digest(Kind kind);
    ~Digest();
    Digest(const Digest&) = delete;
    void Add(std::string_view bytes);
    bool AddFile(const std::filesystem::path& file);  // read in pieces; false when it can't be
    std::string Finish();                             // once

  private:
    struct State;
    std::unique_ptr<State> state_;
};
// Nothing when a file can't be read.
std::optional<std::string> OfFile(Kind kind, const std::filesystem::path& file);
// One for the bytes and names of several, whatever their order. Names are told in small letters, from the folder on.
std::optional<std::string> OfFiles(Kind kind, std::vector<std::filesystem::path> files,
                                   const std::filesystem::path& folder = {});

// PBKDF2: `rounds` make guessing slow. Throws std::invalid_argument without rounds or bytes.
std::string KeyFromPassword(std::string_view password, std::string_view salt, int rounds, size_t bytes,
                            Kind kind = Kind::Sha256);

// AES with a key of 16, 24 or 32 bytes, in blocks that depend on each other (CBC). `start` has 16 bytes and must be new
// for each text. Both throw std::invalid_argument for other lengths. Opening gives nothing when the bytes were damaged
// or the key is wrong, but can't notice every change: sign what others could change.
std::string Seal(std::string_view key, std::string_view start, std::string_view bytes);
std::optional<std::string> Open(std::string_view key, std::string_view start, std::string_view sealed);
std::string RandomBytes(size_t count);  // that nobody can guess

// Whether the owner of an RSA key signed exactly these bytes. The public key is a PEM text; one that can't be read has
// signed nothing.
bool IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature,
                Kind kind = Kind::Sha256);

// By the owner of an RSA key, which is a text of numbers in Base64: "<RSAKeyValue><Modulus>...</Modulus>...". Throws
// std::invalid_argument for any other text.
std::string Signature(std::string_view privateKey, std::string_view bytes, Kind kind = Kind::Sha256);

}  // namespace digests
