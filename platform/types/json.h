// JSON in two forms: a small document for data without a fixed shape, and objects that are written and filled by their
// descriptions (describe.h). Integers are exact to 64 bits, members keep their order, the text is compact.
//
// Of an object, members described with .json(name) are written, bases first, in order of description; enumerations as
// integers, maps with integer keys as {"1":2}, bytes as Base64. A member that is zero, false, "" or null is left out if
// it is the same in a new object, unless its class uses jsonAll() or the member always(). An empty list is written.
#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "platform/types/types.h"

namespace pond {

struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

template <class J>
struct JsonEntry {
    std::string name;
    J value;
    friend bool operator==(const JsonEntry&, const JsonEntry&) = default;
};

class Json {
  public:
    using Entry = JsonEntry<Json>;
    using List = std::vector<Json>;
    using Object = std::vector<Entry>;  // in the order of the text

    Json() = default;
    Json(bool value) : content_(value) {}
    template <std::integral T>
    Json(T value) : content_(static_cast<int64_t>(value)) {}
    Json(double value) : content_(value) {}
    Json(float value);  // 0.1f becomes 0.1
    Json(const char* text) : content_(std::string(text)) {}
    Json(std::string_view text) : content_(std::string(text)) {}
    Json(std::string text) : content_(std::move(text)) {}
    Json(List list) : content_(std::move(list)) {}
    Json(Object object) : content_(std::move(object)) {}

    static Json Parse(std::string_view text);  // throws JsonError with line and column
    std::string ToText() const;

    bool IsNull() const { return std::holds_alternative<std::nullptr_t>(content_); }
    // Null if it holds something else.
    const bool* AsBool() const { return std::get_if<bool>(&content_); }
    const int64_t* AsInteger() const { return std::get_if<int64_t>(&content_); }
    const double* AsReal() const { return std::get_if<double>(&content_); }  // numbers with a decimal point or exponent
    const std::string* AsText() const { return std::get_if<std::string>(&content_); }
    const List* AsList() const { return std::get_if<List>(&content_); }
    const Object* AsObject() const { return std::get_if<Object>(&content_); }

    // Returns a member of an object. If there is none, Find() returns null and [] a null document.
    const Json* Find(std::string_view name) const;
    const Json& operator[](std::string_view name) const;
    std::string TextOf(std::string_view name) const;  // empty if there is no such member or it isn't a string
    void Set(std::string_view name, Json value);      // makes a null document an object
    void Add(Json value);                             // makes a null document a list
    // Converts the value by the rules of FillFromJson. Throws BadValue.
    template <class T>
    T To() const;
    template <class T>
    T To(T fallback) const {
        return IsNull() ? fallback : To<T>();
    }
    // Like To(), but empty if the value is null or of another type.
    template <class T>
    std::optional<T> Maybe() const;

    friend bool operator==(const Json&, const Json&);

  private:
    std::variant<std::nullptr_t, bool, int64_t, double, std::string, List, Object> content_ = nullptr;
};

enum class JsonMembers { AsDescribed, All };  // All: also zeros and null, whatever the class says

std::string ToJson(const Type& type, const void* value, JsonMembers members = JsonMembers::AsDescribed);
template <class T>
std::string ToJson(const T& value, JsonMembers members = JsonMembers::AsDescribed) {
    return ToJson(typeOf<T>, &value, members);
}

// Fills a value from JSON. Missing members keep their value, unknown names are ignored, null resets, and lists are
// replaced. An object behind a pointer to its base is filled as its actual class, just as ToJson writes it. For a value
// of the wrong type, throws BadValue with its location ("items[3].level"); what came before it stays filled.
void FillFromJson(const Type& type, void* value, const Json& json);
template <class T, std::same_as<Json> J>
void FillFromJson(T& value, const J& json) {
    FillFromJson(typeOf<T>, &value, json);
}
template <class T>
void FillFromJson(T& value, std::string_view text) {
    FillFromJson(typeOf<T>, &value, Json::Parse(text));
}
template <class T>
T FromJson(std::string_view text) {
    T value{};
    FillFromJson(value, text);
    return value;
}

template <class T>
T Json::To() const {
    T value{};
    FillFromJson(value, *this);
    return value;
}

template <class T>
std::optional<T> Json::Maybe() const {
    try {
        return IsNull() ? std::nullopt : std::optional(To<T>());
    } catch (const BadValue&) {
        return {};
    }
}

}  // namespace pond
