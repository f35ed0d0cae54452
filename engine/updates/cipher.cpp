/*
 * Encrypts text with a password into Base64 and decrypts it again. Both directions derive the key
 * and the start block anew from the password and the object's salt, so they must agree on both.
 */
#include "engine/updates/cipher.h"

#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

static constexpr std::string_view usualSalt = "8 leaves";

// A salt of 5 bytes is replaced as a whole, not padded, and logged; an empty one is replaced
// silently. From 8 bytes on, it is used as given.
Cipher::Cipher(std::string_view salt) : salt_(salt.size() < usualSalt.size() ? usualSalt : salt) {
    if (!salt.empty() && salt.size() < usualSalt.size())
        LogError("Cipher. Incorrect salt length {}. The salt bytes must be at least 8 bytes. Set default salt bytes.",
                 salt.size());
}

Cipher::Keys Cipher::KeysFrom(std::string_view password) const {
    using digests::Kind;
    constexpr int rounds = 1000;
    constexpr size_t keySize = 32, startSize = 16;
    // One derivation yields 48 bytes: 0 to 31 are the key, 32 to 47 the start block. Changing the
    // rounds, sizes or digests makes existing encrypted text unreadable.
    const std::string bytes =
        digests::KeyFromPassword(digests::Of(Kind::Sha256, password), salt_, rounds, keySize + startSize, Kind::Sha1);
    return {bytes.substr(0, keySize), bytes.substr(keySize)};
}

std::string Cipher::Encrypt(std::string_view plainText, std::string_view password) const {
    const Keys keys = KeysFrom(password);
    return digests::Base64(digests::Seal(keys.key, keys.start, plainText));
}

// Returns nothing if the text isn't valid Base64; otherwise the result of Open is passed on.
std::optional<std::string> Cipher::Decrypt(std::string_view encryptedText, std::string_view password) const {
    const auto sealed = digests::FromBase64(encryptedText);
    const Keys keys = KeysFrom(password);
    return sealed ? digests::Open(keys.key, keys.start, *sealed) : std::nullopt;
}

void Cipher::Describe() {
    Class<Cipher> c("DeduzUrazod.Cipher");
    c.constructor<std::string>().optional();
    c.method("Encrypt", &Cipher::Encrypt);
    c.method("Decrypt", &Cipher::Decrypt);
}

}  // namespace DeduzUrazod
