// Texts in the player's language, by group and key.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

class Content;

// "!L!" and the key when there is none.
std::string Translated(const std::string& group, const std::string& key);
// Who knows them. Texts that were shown already keep what they say.
void SetTranslations(std::function<std::optional<std::string>(const std::string& group, const std::string& key)> find);

// The texts of one file: lines like KEY = text, where "\n" is a line's end. Quotes around a text keep its blanks; lines
// that begin with ; or # are remarks.
std::map<std::string, std::string> ReadTexts(std::string_view file);
// Those that lie in the content, in the language in which they are written.
void UseTextsOf(Content& content);
