#include "engine/services/account/sealed.h"

#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"

namespace DeduzUrazod {
namespace {

constexpr size_t keySize = 32, startSize = 16;

std::string ReadKey(const std::filesystem::path& file) {
    const auto key = files::Read(file);
    return key && key->size() == keySize ? *key : std::string();
}

// Returns the key, and creates it if necessary. Empty if it can't be stored.
std::string KeyIn(const std::filesystem::path& file) {
    std::string key = ReadKey(file);
    if (!key.empty()) return key;
    key = digests::RandomBytes(keySize);
    if (const auto written = files::Write(file, key); !written) return LogError(written.error().text), "";
    std::error_code ignored;
    std::filesystem::permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write,
                                 ignored);
    return key;
}

// Returns nullopt if the text wasn't encrypted with this key.
std::optional<std::string> Opened(const std::string& sealed, const std::string& key) {
    const auto bytes = digests::FromBase64(sealed);
    if (key.empty() || !bytes || bytes->size() < startSize) return {};
    return digests::Open(key, bytes->substr(0, startSize), bytes->substr(startSize));
}

}  // namespace

JsonStorage Sealed(const JsonStorage& storage, const std::filesystem::path& keyFile) {
    JsonStorage sealed = storage;
    sealed.read = [storage, keyFile]() -> std::optional<std::string> {
        const std::optional<std::string> text = storage.read();
        if (!text || text->starts_with('{')) return text;
        return Opened(*text, ReadKey(keyFile)).value_or("");  // an empty text means a damaged document
    };
    sealed.write = [storage, keyFile](const std::string& text) {
        const std::string key = KeyIn(keyFile);
        if (key.empty()) return false;
        const std::string start = digests::RandomBytes(startSize);
        return storage.write(digests::Base64(start + digests::Seal(key, start, text)));
    };
    return sealed;
}

}  // namespace DeduzUrazod
