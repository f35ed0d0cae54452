// Password-based encryption of texts. The result is Base64, and always the same for the same input.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace DeduzUrazod {

class Cipher {
  public:
    // The salt must have at least eight bytes. An empty one selects the default; so does a shorter one, with an error.
    explicit Cipher(std::string_view salt = {});

    std::string Encrypt(std::string_view plainText, std::string_view password) const;
    // Returns nullopt if the text is damaged or the password is wrong. In 1 of 256 cases this goes unnoticed.
    std::optional<std::string> Decrypt(std::string_view encryptedText, std::string_view password) const;
    static void Describe();

  private:
    struct Keys {
        std::string key, start;
    };
    Keys KeysFrom(std::string_view password) const;

    std::string salt_;
};

}  // namespace DeduzUrazod
