#include "engine/scripting/params_text.h"

#include "engine/core/text_utils.h"
#include "engine/database/sqlite_connection.h"
#include "platform/base/format.h"
#include "platform/base/log.h"

namespace DeduzUrazod::ParamsSerializer {
namespace {

struct Unsupported {};  // thrown and caught in this file
using List = std::vector<Value>;

const std::map<char, const Type*> typesByAlias{{'i', &typeOf<int>},
                                               {'f', &typeOf<float>},
                                               {'d', &typeOf<double>},
                                               {'b', &typeOf<bool>},
                                               {'s', &typeOf<std::string>}};

char AliasOf(const Value& value) {
    const Kind kind = value.GetType().kind;
    if (int fits = 0; IsInteger(kind) && value.TryTo(fits)) return 'i';
    if (kind == Kind::Float) return 'f';
    if (kind == Kind::Double) return 'd';
    if (kind == Kind::Bool) return 'b';
    if (kind == Kind::Text) return 's';
    LogError("ParamsSerializer: type '{}' doesn't supported!", value.TypeName());
    throw Unsupported();
}

std::string TextOf(const Value& value, std::string_view separators) {
    switch (AliasOf(value)) {
        case 'i': return fmt::format("{}", value.To<int>());
        case 'f': return NumberToText(value.To<float>());
        case 'd': return NumberToText(value.To<double>());
        case 'b': return value.To<bool>() ? "True" : "False";
        default: break;
    }
    std::string text = value.To<std::string>();
    if (text.find_first_of(separators) == text.npos) return text;
    LogError("ParamsSerializer: '{}' can't be stored, since it contains one of the separators {}", text, separators);
    throw Unsupported();
}

std::string Write(const Value& value) {
    if (value.IsNothing()) return "n:";
    List list;
    if (!value.TryTo(list)) return fmt::format("{}:{}", AliasOf(value), TextOf(value, ";"));
    const char alias = list.empty() ? 's' : AliasOf(list.front());
    std::string text = fmt::format("l:{}[", alias);
    for (const Value& element : list) {
        if (AliasOf(element) != alias) {
            LogError("ParamsSerializer: All elements of a list must have the same type");
            throw Unsupported();
        }
        text += (text.ends_with('[') ? "" : ",") + TextOf(element, ";,]");
    }
    return text + "]";
}

Value Read(char alias, std::string_view text) {
    const auto type = typesByAlias.find(alias);
    if (type == typesByAlias.end()) throw Unsupported();
    Value value = Value::DefaultOf(*type->second);
    if (!TextToValue(text, *type->second, value.Address())) throw Unsupported();
    return value;
}

Value Read(std::string_view argument) {
    if (argument.size() < 2 || argument[1] != ':') throw Unsupported();
    const char alias = argument[0];
    argument.remove_prefix(2);
    if (alias == 'n') return {};
    if (alias != 'l') return Read(alias, argument);
    if (argument.size() < 3 || argument[1] != '[' || !argument.ends_with(']')) throw Unsupported();
    List list;
    const std::string_view elements = argument.substr(2, argument.size() - 3);
    if (elements.empty()) return list;
    for (std::string_view element : TextUtils::SplitString(elements, ',')) list.push_back(Read(argument[0], element));
    return list;
}

}  // namespace

std::optional<std::string> Serialize(std::span<const Value> arguments) {
    try {
        std::string text;
        for (const Value& argument : arguments) text += (&argument == arguments.data() ? "" : ";") + Write(argument);
        return text;
    } catch (Unsupported) {
        return {};
    }
}

std::optional<std::vector<Value>> Deserialize(std::string_view text) {
    if (text.empty()) {
        LogError("ParamsSerializer: trying to deserialize empty string!");
        return std::nullopt;
    }
    try {
        std::vector<Value> arguments;
        for (std::string_view argument : TextUtils::SplitString(text, ';')) arguments.push_back(Read(argument));
        return arguments;
    } catch (Unsupported) {
        LogError("ParamsSerializer: error on deserialize parameters from string: '{}'", text);
        return {};
    }
}

}  // namespace DeduzUrazod::ParamsSerializer
