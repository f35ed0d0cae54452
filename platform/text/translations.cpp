#include "platform/text/translations.h"

#include "platform/base/texts.h"
#include "platform/content/content.h"

namespace {

auto& Finder() {
    static auto& finder = *new std::function<std::optional<std::string>(const std::string&, const std::string&)>;
    return finder;
}

}  // namespace

std::string Translated(const std::string& group, const std::string& key) {
    auto text = Finder() ? Finder()(group, key) : std::nullopt;
    return text ? std::move(*text) : "!L!" + key;
}

void SetTranslations(std::function<std::optional<std::string>(const std::string&, const std::string&)> find) {
    Finder() = std::move(find);
}

std::map<std::string, std::string> ReadTexts(std::string_view file) {
    std::map<std::string, std::string> texts;
    while (!file.empty()) {
        const size_t end = std::min(file.find('\n'), file.size());
        const std::string_view line = file.substr(0, end);
        file.remove_prefix(std::min(end + 1, file.size()));
        const size_t equals = line.find('=');
        if (line.starts_with(';') || line.starts_with('#') || equals == line.npos) continue;
        std::string_view value = Trimmed(line.substr(equals + 1));
        if (value.starts_with('"')) value.remove_prefix(1);
        if (value.ends_with('"')) value.remove_suffix(1);
        std::string text(value);
        for (size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "\n");
        texts[std::string(Trimmed(line.substr(0, equals)))] = std::move(text);
    }
    return texts;
}

void UseTextsOf(Content& content) {
    auto groups = std::make_shared<std::map<std::string, std::map<std::string, std::string>>>();
    SetTranslations([&content, groups](const std::string& group, const std::string& key) -> std::optional<std::string> {
        const auto [entry, isNew] = groups->try_emplace(group);
        if (isNew) {
            auto file = content.Asset(fmt::format("Assets/GameData/ui/_locale/{}.txt", group));
            if (!file) file = content.Asset(fmt::format("Assets/GameData/scenes/{}/strings.txt", group));
            if (file) entry->second = ReadTexts(*file);
        }
        const auto text = entry->second.find(key);
        return text == entry->second.end() ? std::nullopt : std::optional(text->second);
    });
}
