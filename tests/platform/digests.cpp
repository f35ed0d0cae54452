/*
 * Checks hashing, key derivation, encryption, UUIDs and signatures of the digests namespace,
 * either against fixed values or by undoing the operation. Digests are compared as they are, and
 * turned into hex only to match a known value written that way. Unusable data gives an empty
 * result or false, while Seal throws if its key has the wrong length. The cases share no state,
 * and the one that needs files works in its own temporary folder.
 */
#include "platform/digests/digests.h"

#include <doctest/doctest.h>

#include <regex>
#include <stdexcept>

#include "platform/files/files.h"
#include "tests/temporary_folder.h"

using namespace pond;
using digests::Kind;

TEST_CASE("digests match known values") {
    struct Row {
        Kind kind;
        const char *text, *hex;
    };
    // Only the first entry names Row, because the type of the list is deduced from it; the others
    // are then converted to it.
    for (const Row& row : {Row{Kind::Md5, "", "d41d8cd98f00b204e9800998ecf8427e"},
                           {Kind::Md5, "abc", "900150983cd24fb0d6963f7d28e17f72"},
                           {Kind::Sha1, "abc", "a9993e364706816aba3e25717850c26c9cd0d89d"},
                           {Kind::Sha256, "abc", "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"}})
        CHECK(digests::Hex(digests::Of(row.kind, row.text)) == row.hex);

    const TemporaryFolder folder;
    const std::string bytes(200'000, 'x');
    REQUIRE(files::Write(folder.path / "large", bytes));
    CHECK(digests::OfFile(Kind::Md5, folder.path / "large") == digests::Of(Kind::Md5, bytes));
    CHECK_FALSE(digests::OfFile(Kind::Md5, folder.path / "missing"));
    REQUIRE(files::Write(folder.path / "B.txt", "b"));
    // The digest covers each file's name, relative to the given folder and in lower case, followed
    // by its content, with the files sorted by name. So b.txt comes first here, although large is
    // passed first.
    CHECK(digests::OfFiles(Kind::Md5, {folder.path / "large", folder.path / "B.txt"}, folder.path) ==
          digests::Of(Kind::Md5, "b.txtblarge" + bytes));
    // RFC 6070
    CHECK(digests::Hex(digests::KeyFromPassword("password", "salt", 4096, 20, Kind::Sha1)) ==
          "4b007901b765489abead49d926f721d065a429c1");
}

TEST_CASE("sealed data can only be opened with its key") {
    const std::string key = digests::RandomBytes(32), start = digests::RandomBytes(16);
    for (const std::string& text : {std::string(), std::string("secret"), std::string(100, 'x')}) {
        const std::string sealed = digests::Seal(key, start, text);
        // This holds for the empty text too: its sealed form has at least one byte.
        CHECK(sealed != text);
        CHECK(digests::Open(key, start, sealed) == text);
        // A wrong key may give no result or other bytes. Both differ from the text, so the check
        // accepts either.
        CHECK(digests::Open(digests::RandomBytes(32), start, sealed) != text);
    }
    CHECK_FALSE(digests::Open(key, start, "half a block"));
    CHECK_THROWS_AS(digests::Seal("short", start, ""), std::invalid_argument);
}

TEST_CASE("each UUID is new and has the usual form") {
    const std::string id = digests::NewUuid();
    CHECK(id != digests::NewUuid());
    // The fixed 4 is the version for random UUIDs, and 8, 9, a or b carries the variant bits.
    // regex_match needs the whole string to fit, so upper case or braces would fail.
    CHECK(std::regex_match(id, std::regex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}")));
}

TEST_CASE("a signature is only valid for its key and data") {
    constexpr auto publicKey =
        "-----BEGIN PUBLIC KEY-----\n"
        "MIIBIjANBgkqhkiG9w0BAQEFAAOCAQ8AMIIBCgKCAQEAuRNOnJXY6xatuH1RaZSu\n"
        "eHnhtKXZQutDRVKhyNbg96oASgwB8B2IkjorNT9LMOcfh0OxH1rtxpL2dk9WdJJy\n"
        "omG72u4fd3XmjVKPZFY6DF/b55DOwTkvYuNZuWTkox23GkByc4Hd69ICYw+ozw8/\n"
        "C3QkHhkb10Bd1pRBTksxA60de+bwMst6O2P5ek4oimXi4VO6fnWStmEtWphPpItd\n"
        "qbUmjbhBr3syXC+uALN67X47bouAck8Lje4BsMGwP45b7CjVT7J2vE3GrRKsRzc+\n"
        "e8b4JWJ+aCD/zumEqbIqo3+jAc6ftdkHcknRhGZxaUE6q016ooUMj6KIoJRuIGnp\n"
        "SQIDAQAB\n"
        "-----END PUBLIC KEY-----\n";
    constexpr std::string_view hex =
        "0fffe00fa55763d441b79f55a8dabee88febd37112ed8183142c5ead5e78e5882fe276aba77b7f764937070602109db0af21"
        "d1950dcb0b854d4348be52edd63065afbdceca784dc4bfaf59360a9a8d4e953c46bb5c4a709b69a1fc2454d222ae5984d6de"
        "ce3a7e0bc0025c1a8805148c4f7ec7d6debf2b51dca7f865a305dc098d6fd5a290228cf81f2ce7da9ef8acd6946386a9460a"
        "5f05e593a8daee1e15b615b900b7015d8ca618967297dbb82dcfaa9ac5e73ad1a20714425441abbc3f3221a3f52a5a5f0c04"
        "e263516187f72d4c2491d43a503f1ee3331432ede4c9fe4c8ea2e4122969ff4d16e2ea9ce093c45ca12cf60dd85a5b354dd9"
        "7ff13268fe8b";
    std::string signature;
    // Two hex digits make one byte, so the leading 0f becomes 15; the number of digits must be
    // even.
    for (size_t i = 0; i < hex.size(); i += 2)
        signature += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    CHECK(digests::IsSignedBy(publicKey, "receipt", signature));
    CHECK_FALSE(digests::IsSignedBy(publicKey, "Receipt", signature));
    CHECK_FALSE(digests::IsSignedBy(publicKey, "receipt", signature.substr(1)));
    // Text that isn't a key at all is an invalid signature, not an exception.
    CHECK_FALSE(digests::IsSignedBy("no key", "receipt", signature));
}
