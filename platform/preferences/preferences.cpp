#include "platform/preferences/preferences.h"

#include <nlohmann/json.hpp>  // the class Json belongs to a later module

#include <algorithm>
#include <utility>

#include "platform/base/log.h"
#include "platform/files/files.h"

namespace pond {

Preferences::Preferences(std::filesystem::path file) : file_(std::move(file)) {
    auto text = files::Read(file_);
    if (!text) {
        if (text.error().problem == files::Problem::NotFound) return;
        LogError("Preferences: {}", text.error().text);
        files::SetAside(file_);
        return;
    }
    try {
        for (auto& [key, value] : nlohmann::json::parse(*text).items()) {
            if (value.is_number_integer())
                values_[key] = value.get<int>();
            else
                values_[key] = value.get<std::string>();
        }
    } catch (const std::exception& error) {
        LogError("Preferences: {} is damaged and was set aside: {}", file_.string(), error.what());
        files::SetAside(file_);
        values_.clear();
    }
}

int Preferences::GetInt(std::string_view key, int fallback) const {
    auto found = values_.find(key);
    auto* value = found == values_.end() ? nullptr : std::get_if<int>(&found->second);
    return value ? *value : fallback;
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) const {
    auto found = values_.find(key);
    auto* value = found == values_.end() ? nullptr : std::get_if<std::string>(&found->second);
    return value ? *value : std::string(fallback);
}

void Preferences::Set(std::string_view key, Value value) {
    auto [entry, added] = values_.try_emplace(std::string(key), value);
    if (!added && entry->second == value) return;
    entry->second = std::move(value);
    Save();
}

void Preferences::Delete(std::string_view key) {
    auto found = values_.find(key);
    if (found == values_.end()) return;
    values_.erase(found);
    Save();
}

void Preferences::DeleteAllBut(std::initializer_list<std::string_view> kept) {
    std::erase_if(values_, [&](const auto& entry) { return std::ranges::find(kept, entry.first) == kept.end(); });
    Save();
}

void Preferences::Save() const {
    nlohmann::json json = nlohmann::json::object();
    for (auto& [key, value] : values_) std::visit([&](auto& v) { json[key] = v; }, value);
    // A text may contain invalid UTF-8. Replacing a character is better than losing all preferences.
    auto written = files::Write(file_, json.dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
    if (!written) LogError("Preferences: {}", written.error().text);
}

}  // namespace pond
