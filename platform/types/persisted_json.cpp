/*
 * Makes documents outlive the program by joining two halves. The storage functions bundle
 * callbacks that read, write and set aside one text, and the base class turns that text into an
 * object and back. Loading runs read, parse and fill, and an exception on the way leads to the
 * storage's set-aside callback. The callbacks own copies of their path or key, so a storage can be
 * moved around freely.
 */
#include "platform/types/persisted_json.h"

#include <fmt/format.h>

#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/preferences/preferences.h"

namespace pond {

JsonStorage InFile(const std::filesystem::path& file) {
    // Shared by the read and write callbacks, which std::function may copy.
    const auto isUnread = std::make_shared<bool>(false);  // a file that couldn't be read may still be intact
    auto read = [file, isUnread]() -> std::optional<std::string> {
        auto text = files::Read(file);
        if (text) return *text;
        *isUnread = text.error().problem != files::Problem::NotFound;
        if (*isUnread) LogError(text.error().text);
        return {};
    };
    auto write = [file, isUnread](const std::string& text) {
        // The exchange also resets the flag, so after a failed read only the first write moves the
        // old file away; later ones replace what was written since.
        if (std::exchange(*isUnread, false)) files::SetAside(file);
        auto written = files::Write(file, text);
        if (!written) LogError(written.error().text);
        return written.has_value();
    };
    return {file.string(), read, write, [file] { files::SetAside(file); }};
}

JsonStorage InListFile(const std::filesystem::path& file, bool hasMark) {
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    JsonStorage storage = InFile(file);
    // Captures the previous callback by value before the assignment replaces it. The mark is
    // removed whether or not `hasMark` is set, since it isn't part of the JSON.
    storage.read = [mark, read = storage.read] {
        std::optional<std::string> text = read();
        if (text && text->starts_with(mark)) text->erase(0, mark.size());
        return text;
    };
    storage.write = [mark, hasMark, file, write = storage.write](const std::string& text) {
        // Relies on ToJson's compact text, where an empty list is exactly these two characters.
        if (text != "[]") return write(hasMark ? std::string(mark) + text : text);
        std::error_code error;
        std::filesystem::remove(file, error);
        if (error) LogError("{} can't be deleted: {}", file.string(), error.message());
        // Removing a file that doesn't exist isn't an error, so saving an empty list twice
        // succeeds.
        return !error;
    };
    return storage;
}

// The callbacks keep a reference to `preferences`, which must outlive the storage.
JsonStorage InPreference(Preferences& preferences, const std::string& key) {
    auto read = [&preferences, key]() -> std::optional<std::string> {
        if (!preferences.Has(key)) return {};
        return preferences.GetText(key);
    };
    auto write = [&preferences, key](const std::string& text) {
        preferences.SetText(key, text);
        return true;
    };
    auto setAside = [&preferences, key] {
        preferences.SetText(key + ".damaged", preferences.GetText(key));
        preferences.Delete(key);
    };
    return {key, read, write, setAside};
}

// After a failure the object may be partly filled, so the caller has to reset it, as PersistedJson
// does.
bool PersistedJsonBase::Load(const Type& type, void* object) {
    auto text = storage_.read();
    if (!text) return false;
    try {
        FillFromJson(type, object, Json::Parse(*text));
        return true;
    } catch (const std::exception& error) {
        const std::string json = storage_.isLogged ? fmt::format("\njson: '{}'", *text) : "";
        LogError("{} is damaged and was set aside: {}{}", storage_.name, error.what(), json);
        storage_.setAside();
        return false;
    }
}

bool PersistedJsonBase::Save(const Type& type, const void* object) const {
    return storage_.write(ToJson(type, object));
}

}  // namespace pond
