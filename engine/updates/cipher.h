// Texts that open only with a password. What is sealed is Base64, and the same each time.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace DeduzUrazod {

class Cipher {
  public:
    // The salt has at least eight bytes. An empty one is the usual one; so is a shorter one, with an error line.
    explicit Cipher(std::string_view salt = {});

    std::string Encrypt(std::string_view plainText, std::string_view password) const;
    // Nothing when the text is damaged or the password is wrong. As seldom as once in 256 times that isn't noticed.
    std::optional<std::string> Decrypt(std::string_view encryptedText, std::string_view password) const;

  private:
    struct Keys {
        std::string key, start;
    };
    Keys KeysFrom(std::string_view password) const;

    std::string salt_;
};

}  // namespace DeduzUrazod
