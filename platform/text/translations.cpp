/*
 * Looks up texts through one replaceable function, shared by the whole program; until
 * SetTranslations provides it, Translated returns the marked key.
 */
#include "platform/text/translations.h"

#include <utility>

namespace pond {

namespace {

auto& Finder() {
    // Never deleted, so that texts can still be looked up while other static objects are
    // destroyed.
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

}  // namespace pond
