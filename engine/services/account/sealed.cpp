#include "engine/services/account/sealed.h"

#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"

namespace DeduzUrazod {
namespace {

constexpr size_t keySize = 32, startSize = 16;

// Returns an empty string if the key is missing or damaged, and nullopt if the file can't be read at the moment.
std::optional<std::string> ReadKey(const std::filesystem::path& file) {
    const auto key = files::Read(file);
    if (key) return key->size() == keySize ? *key : std::string();
    if (key.error().problem == files::Problem::NotFound) return "";
    LogError(key.error().text);
    return std::nullopt;
}

// Returns the key, and creates it if necessary. Empty if it can't be read or stored.
std::string KeyIn(const std::filesystem::path& file) {
    const std::optional<std::string> stored = ReadKey(file);
    if (!stored || !stored->empty()) return stored.value_or("");
    const std::string key = digests::RandomBytes(keySize);
    if (const auto written = files::Write(file, key); !written) {
        LogError(written.error().text);
        return "";
    }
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
    const auto isUnread = std::make_shared<bool>(false);  // the next start may still be able to read the document
    JsonStorage sealed = storage;
    sealed.read = [storage, keyFile, isUnread]() -> std::optional<std::string> {
        const std::optional<std::string> text = storage.read();
        if (!text || text->starts_with('{')) return text;
        const std::optional<std::string> key = ReadKey(keyFile);
        *isUnread = !key;
        if (!key) return {};
        return Opened(*text, *key).value_or("");  // an empty text means a damaged document
    };
    sealed.write = [storage, keyFile, isUnread](const std::string& text) {
        const std::string key = *isUnread ? "" : KeyIn(keyFile);
        if (key.empty()) return false;
        const std::string start = digests::RandomBytes(startSize);
        return storage.write(digests::Base64(start + digests::Seal(key, start, text)));
    };
    return sealed;
}

}  // namespace DeduzUrazod
