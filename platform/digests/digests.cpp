/*
 * Wraps OpenSSL's hashes, ciphers, key derivation and RSA signatures in functions that take and
 * return byte strings. Digest keeps a running hash, on which Of(), OfFile() and OfFiles() are
 * built; Seal() and Open() share Run(), and Signature() first rebuilds its key with
 * PrivateKeyOf(). Check() turns failed OpenSSL calls into exceptions, whereas FromBase64(), Open()
 * and IsSignedBy() report bad data by their result.
 */
#include "platform/digests/digests.h"

#include <fmt/format.h>
#include <openssl/bio.h>
#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>

#include <array>
#include <fstream>
#include <limits>
#include <stdexcept>
#include <utility>

#include "platform/base/texts.h"

namespace pond::digests {
namespace {

// A deleter for std::unique_ptr that calls the given OpenSSL function. Objects held this way are
// also freed when Check() throws.
template <auto Free>
struct FreeBy {
    template <class T>
    void operator()(T* t) const {
        Free(t);
    }
};
using Context = std::unique_ptr<EVP_MD_CTX, FreeBy<EVP_MD_CTX_free>>;
using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, FreeBy<EVP_CIPHER_CTX_free>>;
using Key = std::unique_ptr<EVP_PKEY, FreeBy<EVP_PKEY_free>>;
using Bio = std::unique_ptr<BIO, FreeBy<BIO_free>>;

// The results are constant objects of OpenSSL, which nobody has to free.
const EVP_MD* Method(Kind kind) {
    switch (kind) {
        case Kind::Md5: return EVP_md5();
        case Kind::Sha1: return EVP_sha1();
        default: return EVP_sha256();
    }
}

void Check(bool isGood, const char* what) {
    if (!isGood) throw std::runtime_error(fmt::format("OpenSSL: {} failed", what));
}

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
// For output: OpenSSL writes straight into the string, which must have its full length beforehand.
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

// The length of the key selects the variant of AES. The vector has 16 bytes in each case, the size
// of an AES block.
const EVP_CIPHER* CipherFor(std::string_view key, std::string_view iv) {
    if (iv.size() != 16) throw std::invalid_argument("an initialization vector must have 16 bytes");
    switch (key.size()) {
        case 16: return EVP_aes_128_cbc();
        case 24: return EVP_aes_192_cbc();
        case 32: return EVP_aes_256_cbc();
        default: throw std::invalid_argument("a key must have 16, 24 or 32 bytes");
    }
}

// Encrypts or decrypts in one go. Returns nullopt if OpenSSL refuses the data, which when
// decrypting mostly means that the padding at the end is wrong.
std::optional<std::string> Run(bool isSealing, std::string_view key, std::string_view iv, std::string_view from) {
    const EVP_CIPHER* cipher = CipherFor(key, iv);
    // OpenSSL takes lengths as int. The margin leaves room for the padding.
    if (from.size() > std::numeric_limits<int>::max() - 64) throw std::invalid_argument("too much data to encrypt");
    const CipherContext context(EVP_CIPHER_CTX_new());
    Check(EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), Bytes(iv), isSealing), "a cipher");
    // Padding adds 1 to 16 bytes: 20 bytes become 32, and 16 bytes become 32 too.
    std::string to(from.size() + 16, '\0');
    int size = 0, rest = 0;
    // The second call writes the last block behind what the first has written, hence the offset.
    // For 20 bytes to encrypt, `size` and `rest` are 16 each.
    const bool isGood = EVP_CipherUpdate(context.get(), Bytes(to), &size, Bytes(from), static_cast<int>(from.size())) &&
                        EVP_CipherFinal_ex(context.get(), Bytes(to) + size, &rest);
    if (!isGood) return {};
    to.resize(static_cast<size_t>(size) + static_cast<size_t>(rest));
    return to;
}

}  // namespace

struct Digest::State {
    Context context{EVP_MD_CTX_new()};
};

Digest::Digest(Kind kind) : state_(std::make_unique<State>()) {
    Check(EVP_DigestInit_ex(state_->context.get(), Method(kind), nullptr), "a digest");
}
// Defined here because std::unique_ptr can delete a State only where that type is complete.
Digest::~Digest() = default;

void Digest::Add(std::string_view bytes) {
    Check(EVP_DigestUpdate(state_->context.get(), bytes.data(), bytes.size()), "a digest");
}

// If it returns false, part of the file may already be in the hash, so the digest must be
// discarded, as OfFile() and OfFiles() do.
bool Digest::AddFile(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) return false;
    std::array<char, 65536> part;
    // The last read usually hits the end and fails, yet has delivered bytes. So they are added
    // before the stream is tested: 100000 bytes come as 65536 and 34464.
    do {
        stream.read(part.data(), part.size());
        Add({part.data(), static_cast<size_t>(stream.gcount())});
    } while (stream);
    // Reaching the end is no error; only a real read error sets this flag.
    return !stream.bad();
}

// Returns raw bytes, 32 of them for Sha256; use Hex() for readable text. The buffer has the size
// of OpenSSL's longest hash and is then cut.
std::string Digest::Finish() {
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    Check(EVP_DigestFinal_ex(state_->context.get(), Bytes(digest), &size), "a digest");
    digest.resize(size);
    return digest;
}

std::string Of(Kind kind, std::string_view bytes) {
    Digest digest(kind);
    digest.Add(bytes);
    return digest.Finish();
}

std::string Base64(std::string_view bytes) {
    // Each 3 bytes, or the rest of them, become 4 characters: 5 bytes need 8, plus 1.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // includes the zero that OpenSSL appends
    text.resize(static_cast<size_t>(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3, '\0');
    const int size =
        text.size() % 4 == 0 ? EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size())) : -1;
    if (size < 0) return {};
    // OpenSSL decodes padding characters as zero bytes and counts them. "TQ==" gives 3 bytes, of
    // which 1 remains.
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    bytes.resize(static_cast<size_t>(size) - padding);
    return bytes;
}

std::string Hex(std::string_view bytes) {
    std::string text;
    // Without the cast, bytes from 0x80 could count as negative numbers.
    for (const char byte : bytes) fmt::format_to(std::back_inserter(text), "{:02x}", static_cast<uint8_t>(byte));
    return text;
}

std::optional<std::string> OfFile(Kind kind, const std::filesystem::path& file) {
    Digest digest(kind);
    return digest.AddFile(file) ? std::optional(digest.Finish()) : std::nullopt;
}

std::optional<std::string> OfFiles(Kind kind, std::vector<std::filesystem::path> files,
                                   const std::filesystem::path& folder) {
    // Sorting makes the hash independent of the order in which the caller lists the files.
    std::ranges::sort(files);
    Digest digest(kind);
    for (const std::filesystem::path& file : files) {
        // The name goes in before the contents, so renaming a file changes the hash. With the
        // folder "data", "data/A.txt" counts as "a.txt".
        digest.Add(InLowerCase(folder.empty() ? file : file.lexically_relative(folder)));
        if (!digest.AddFile(file)) return {};
    }
    return digest.Finish();
}

// The same arguments give the same key, so whoever needs it again must keep the salt and the
// number of rounds.
std::string KeyFromPassword(std::string_view password, std::string_view salt, int rounds, size_t bytes, Kind kind) {
    if (rounds < 1 || bytes == 0 || bytes > 1024)
        throw std::invalid_argument("deriving a key requires at least 1 round and 1 to 1024 bytes");
    std::string key(bytes, '\0');
    Check(PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), Bytes(salt),
                            static_cast<int>(salt.size()), rounds, Method(kind), static_cast<int>(bytes), Bytes(key)),
          "a key from a password");
    return key;
}

std::string Seal(std::string_view key, std::string_view iv, std::string_view bytes) {
    auto sealed = Run(true, key, iv, bytes);
    Check(sealed.has_value(), "sealing");
    return *std::move(sealed);
}

std::optional<std::string> Open(std::string_view key, std::string_view iv, std::string_view sealed) {
    return Run(false, key, iv, sealed);
}

std::string RandomBytes(size_t count) {
    std::string bytes(count, '\0');
    Check(RAND_bytes(Bytes(bytes), static_cast<int>(count)), "chance");
    return bytes;
}

std::string NewUuid() {
    std::string bytes = RandomBytes(16);
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40);  // the version: random
    // Sets the two highest bits to 10, the variant of standard UUIDs. The first digit of the
    // fourth group is thus 8, 9, a or b.
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);
    std::string text = Hex(bytes);
    // Goes from back to front, so that an insertion doesn't shift the positions still to come. 32
    // digits become 36 characters.
    for (const size_t position : {20, 16, 12, 8}) text.insert(position, "-");
    return text;
}

bool IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature, Kind kind) {
    const Bio text(BIO_new_mem_buf(publicKey.data(), static_cast<int>(publicKey.size())));
    const Key key(text ? PEM_read_bio_PUBKEY(text.get(), nullptr, nullptr, nullptr) : nullptr);
    // Other types of key are refused, even if they are valid.
    if (!key || EVP_PKEY_get_base_id(key.get()) != EVP_PKEY_RSA) return false;
    const Context context(EVP_MD_CTX_new());
    // OpenSSL may return negative numbers for errors, which would count as true without the
    // comparison with 1.
    return EVP_DigestVerifyInit(context.get(), nullptr, Method(kind), nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), Bytes(signature), signature.size(), Bytes(bytes), bytes.size()) == 1;
}

namespace {

using Number = std::unique_ptr<BIGNUM, FreeBy<BN_clear_free>>;

// Reads one number of the XML key, with its highest byte first: "<Exponent>AQAB</Exponent>" gives
// the bytes 1, 0, 1 and thus 65537.
Number NumberIn(std::string_view key, const std::string& name) {
    const std::string opening = "<" + name + ">";
    // If the opening tag is missing, `begin` is npos and the second search finds nothing either,
    // so one test covers both tags.
    const size_t begin = key.find(opening), end = key.find("</" + name + ">", begin);
    if (end == key.npos) throw std::invalid_argument("the private key has no " + name);
    const auto bytes = FromBase64(key.substr(begin + opening.size(), end - begin - opening.size()));
    if (!bytes) throw std::invalid_argument("the private key's " + name + " is not valid Base64");
    return Number(BN_bin2bn(Bytes(*bytes), static_cast<int>(bytes->size()), nullptr));
}

// Takes only the modulus and both exponents, which suffice for RSA; the key's other elements are
// ignored.
Key PrivateKeyOf(std::string_view text) {
    constexpr std::pair<const char*, const char*> names[] = {
        {OSSL_PKEY_PARAM_RSA_N, "Modulus"}, {OSSL_PKEY_PARAM_RSA_E, "Exponent"}, {OSSL_PKEY_PARAM_RSA_D, "D"}};
    const std::unique_ptr<OSSL_PARAM_BLD, FreeBy<OSSL_PARAM_BLD_free>> builder(OSSL_PARAM_BLD_new());
    // The builder refers to the numbers without copying them, so they must live until
    // OSSL_PARAM_BLD_to_param() has run.
    std::vector<Number> numbers;
    for (const auto& [parameter, name] : names) {
        numbers.push_back(NumberIn(text, name));
        Check(OSSL_PARAM_BLD_push_BN(builder.get(), parameter, numbers.back().get()), "a private key");
    }
    const std::unique_ptr<OSSL_PARAM, FreeBy<OSSL_PARAM_free>> parameters(OSSL_PARAM_BLD_to_param(builder.get()));
    const std::unique_ptr<EVP_PKEY_CTX, FreeBy<EVP_PKEY_CTX_free>> context(
        EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY* key = nullptr;
    const bool isGood = EVP_PKEY_fromdata_init(context.get()) == 1 &&
                        EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_KEYPAIR, parameters.get()) == 1;
    if (!isGood) throw std::invalid_argument("invalid private key");
    return Key(key);
}

}  // namespace

std::string Signature(std::string_view privateKey, std::string_view bytes, Kind kind) {
    const Key key = PrivateKeyOf(privateKey);
    const Context context(EVP_MD_CTX_new());
    // An upper limit, 256 bytes for a key of 2048 bits. EVP_DigestSign() reads `size` as the space
    // available and replaces it with the actual length.
    size_t size = static_cast<size_t>(EVP_PKEY_get_size(key.get()));
    std::string signature(size, '\0');
    Check(EVP_DigestSignInit(context.get(), nullptr, Method(kind), nullptr, key.get()) == 1 &&
              EVP_DigestSign(context.get(), Bytes(signature), &size, Bytes(bytes), bytes.size()) == 1,
          "signing");
    signature.resize(size);
    return signature;
}

}  // namespace pond::digests
