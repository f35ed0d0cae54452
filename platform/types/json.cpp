/*
 * Parses JSON into a document tree, writes such trees as text, and converts described C++ objects
 * to and from JSON. Text passes through the parser's events into Builder, which assembles the
 * tree. Writer walks an object by its type description and appends directly to a string, without a
 * tree in between. Fill and its helpers go the other way: they walk the type and the document
 * together, change the target in place and carry a JsonPath along for error messages. Both
 * directions follow the same descriptions, so a rule changed in one usually needs its counterpart
 * in the other.
 */
#include "platform/types/json.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <cmath>

#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/digests/digests.h"
#include "platform/types/description.h"

namespace pond {

// --- The document

Json::Json(float value) {
    // Goes through the shortest text that identifies the float, so that 0.1f becomes the double
    // 0.1 and not 0.10000000149011612. If that text can't be parsed, the plain conversion is used.
    char text[32];
    const char* end = std::to_chars(text, text + sizeof(text), value).ptr;
    content_ = ParseNumber<double>({text, end}).value_or(value);
}

// Searches from the end, so that the last of several equal names counts. The result is null both
// for a missing name and for a document that isn't an object. It points into this document and is
// invalid once the object's entries change.
const Json* Json::Find(std::string_view name) const {
    const Object* object = AsObject();
    if (!object) return nullptr;
    auto last = std::find_if(object->rbegin(), object->rend(), [&](const Entry& entry) { return entry.name == name; });
    return last == object->rend() ? nullptr : &last->value;
}

// A missing name gives a shared null document, so lookups can be chained: json["a"]["b"] is null
// even if there is no "a".
const Json& Json::operator[](std::string_view name) const {
    static const Json nothing;
    const Json* found = Find(name);
    return found ? *found : nothing;
}

std::string Json::TextOf(std::string_view name) const {
    const std::string* text = (*this)[name].AsText();
    return text ? *text : std::string();
}

void Json::Set(std::string_view name, Json value) {
    // A null document turns into an object with its first member. Any other kind that isn't an
    // object makes std::get throw.
    if (IsNull()) content_ = Object();
    auto& object = std::get<Object>(content_);
    auto same = std::ranges::find(object, name, &Entry::name);
    if (same != object.end())
        same->value = std::move(value);
    else
        object.push_back({std::string(name), std::move(value)});
}

void Json::Add(Json value) {
    // As in Set, null is the only other kind that is accepted: it becomes an empty list first.
    if (IsNull()) content_ = List();
    std::get<List>(content_).push_back(std::move(value));
}

bool operator==(const Json& a, const Json& b) { return a.content_ == b.content_; }

namespace {

// Receives the parser's tokens and builds the document.
class Builder {
  public:
    using number_integer_t = int64_t;
    using number_unsigned_t = uint64_t;
    using number_float_t = double;
    using string_t = std::string;
    using binary_t = std::vector<uint8_t>;

    bool null() { return Put(Json()); }
    bool boolean(bool value) { return Put(value); }
    bool number_integer(int64_t value) { return Put(value); }
    // Integers are kept as int64_t. Larger ones become doubles and lose digits:
    // 18446744073709551615 is kept as about 1.8446744073709552e19.
    bool number_unsigned(uint64_t value) { return value <= INT64_MAX ? Put(value) : Put(static_cast<double>(value)); }
    bool number_float(double value, const std::string&) { return Put(value); }
    bool string(std::string& value) { return Put(std::move(value)); }
    bool binary(binary_t&) { return false; }
    bool start_object(size_t) { return Open(false); }
    bool key(std::string& name) {
        // Adds the member with a null value. Put replaces it when the value is complete, which may
        // be after a whole nested object or list.
        open_.back().object.push_back({std::move(name), {}});
        return true;
    }
    bool end_object() { return Close(std::move(open_.back().object)); }
    bool start_array(size_t) { return Open(true); }
    bool end_array() { return Close(std::move(open_.back().list)); }
    bool parse_error(size_t, const std::string&, const std::exception& error) {
        // "[json.exception.parse_error.101] parse error at line 1, column 2: syntax error ..."
        std::string_view message = error.what();
        const size_t position = message.find("line ");
        throw JsonError(std::string(position == message.npos ? message : message.substr(position)));
    }

    Json result;

  private:
    // Deeper texts can only be malicious, and would exhaust the stack later.
    static constexpr size_t deepest = 200;
    // A list or object whose end hasn't been read yet. Only one of the two containers is used,
    // depending on isList.
    struct Unfinished {
        bool isList;
        Json::List list;
        Json::Object object;  // its last member is being read
    };
    bool Open(bool isList) {
        // 200 levels can be open at once; the 201st throws.
        if (open_.size() == deepest) throw JsonError("nested too deeply");
        open_.push_back({isList, {}, {}});
        return true;
    }
    // The content was already moved into `value` when the caller made the argument, so its level
    // can be removed here. After that, the innermost open level is the parent, which is where Put
    // must store the value.
    bool Close(Json value) {
        open_.pop_back();
        return Put(std::move(value));
    }
    // Stores a finished value where it belongs: as the result if nothing is open, at the end of an
    // open list, or in the member that key() added last.
    bool Put(Json value) {
        if (open_.empty())
            result = std::move(value);
        else if (open_.back().isList)
            open_.back().list.push_back(std::move(value));
        else
            open_.back().object.back().value = std::move(value);
        return true;
    }
    // The open lists and objects, from the outermost to the innermost.
    std::vector<Unfinished> open_;
};

// Some servers cut names after a number of bytes or UTF-16 units, even within a character. Replaces the rest of such a
// character with U+FFFD.
std::string WithWholeLetters(std::string_view text) {
    // The upper six bits of the unit tell the halves apart: 0xD83D & 0xFC00 is 0xD800, a first
    // half, and 0xDE00 & 0xFC00 is 0xDC00, a second half.
    const auto isHalf = [](std::string_view escape, int kind) {  // half of a surrogate pair: "\ud83d\ude00"
        if (escape.size() < 6 || !escape.starts_with("\\u")) return false;
        return (ParseNumber<int>(escape.substr(2, 4), 16).value_or(0) & 0xFC00) == kind;
    };
    std::string whole;
    while (!text.empty()) {
        std::string_view rest = text;
        const char32_t letter = TakeCharacter(rest);
        size_t size = text.size() - rest.size();
        // A character is whole if writing it again gives the same bytes, which a cut sequence
        // doesn't. Surrogates (0xD800 to 0xDFFF) and numbers from 0x110000 on aren't characters,
        // even if their bytes match.
        bool isWhole =
            WriteCharacter(letter) == text.substr(0, size) && (letter & ~0x7FF) != 0xD800 && letter < 0x110000;
        // Escapes are plain ASCII and pass the test above, so halves in them are checked
        // separately. A pair is taken as 12 bytes and a lone half as 6, which are replaced
        // together. Other escapes advance by 2 bytes, so that the second backslash of an escaped
        // backslash isn't taken for the start of another escape. The limit is for a backslash at
        // the very end.
        if (letter == '\\') {
            const bool isFirst = isHalf(text, 0xD800), isSecond = isHalf(text, 0xDC00);
            isWhole = !isSecond && (!isFirst || isHalf(text.substr(6), 0xDC00));
            size = std::min<size_t>(!isWhole ? 6 : isFirst ? 12 : 2, text.size());
        }
        whole += isWhole ? text.substr(0, size) : "\uFFFD";
        text.remove_prefix(size);
    }
    return whole;
}

Json Read(std::string_view text) {
    Builder builder;
    // The returned flag isn't needed for syntax errors, because Builder reports them by throwing
    // JsonError.
    nlohmann::json::sax_parse(text, &builder);
    return std::move(builder.result);
}

// --- Writing

void WriteText(std::string_view text, std::string& out) {
    out += '"';
    for (char c : text) {
        switch (c) {
            case '"': out += "\\\""; break;
            case '\\': out += "\\\\"; break;
            case '\n': out += "\\n"; break;
            case '\r': out += "\\r"; break;
            case '\t': out += "\\t"; break;
            default:
                if (static_cast<unsigned char>(c) < 0x20)
                    fmt::format_to(std::back_inserter(out), "\\u{:04x}", c);
                else
                    out += c;
        }
    }
    out += '"';
}

template <class T>
void WriteInteger(T number, std::string& out) {
    // The longest 64-bit integers take 20 characters, including a sign.
    char text[24];
    out.append(text, std::to_chars(text, text + sizeof(text), number).ptr);
}

// Always has a point or exponent, so that it can't be taken for an integer. JSON has no form for infinity and NaN.
template <class T>
void WriteReal(T number, std::string& out) {
    if (!std::isfinite(number)) {
        LogError("JSON can't represent the number {}: null is written instead", number);
        out += "null";
        return;
    }
    std::string text = NumberToText(number);
    out += text;
    // A whole number such as 3 is written as 3.0, and so is still a real when it is read again.
    if (text.find_first_of(".E") == text.npos) out += ".0";
}

void WriteDocument(const Json& json, std::string& out) {
    if (auto value = json.AsBool())
        out += *value ? "true" : "false";
    else if (auto whole = json.AsInteger())
        WriteInteger(*whole, out);
    else if (auto real = json.AsReal())
        WriteReal(*real, out);
    else if (auto text = json.AsText())
        WriteText(*text, out);
    else if (auto list = json.AsList()) {
        out += '[';
        for (const Json& element : *list) {
            // Comparing addresses finds the first element without a counter: each later one gets a
            // comma before it.
            if (&element != list->data()) out += ',';
            WriteDocument(element, out);
        }
        out += ']';
    } else if (auto object = json.AsObject()) {
        out += '{';
        for (const Json::Entry& entry : *object) {
            if (&entry != object->data()) out += ',';
            WriteText(entry.name, out);
            out += ':';
            WriteDocument(entry.value, out);
        }
        out += '}';
    } else {
        out += "null";
    }
}

// --- Writing objects

bool IsBytes(const Type& type) { return type.kind == Kind::List && type.element->kind == Kind::UInt8; }

// Gives typed access to an untyped address. Nothing is checked here: callers must have compared
// the type's kind or the type itself.
template <class T>
T& As(void* address) {
    return *static_cast<T*>(address);
}

// Rounds by way of text: with 2 places, 0.126 becomes "0.13" and then the double 0.13. Parsing the
// text again drops trailing zeros, so 2.004 gives "2.00" but is written as 2.0. Numbers that
// aren't finite skip the rounding and end as null.
void WriteRounded(const Type& type, const void* value, int places, std::string& out) {
    double number = 0;
    if (!Convert(type, value, typeOf<double>, &number)) throw BadValue("only numbers can be rounded");
    if (!std::isfinite(number)) return WriteReal(number, out);
    WriteReal(ParseNumber<double>(fmt::format("{:.{}f}", number, places)).value_or(number), out);
}

void* FieldAt(void* object, size_t offset) { return static_cast<std::byte*>(object) + offset; }

// Passes the value of a field or property to `use`, in place or as the getter returns it.
template <class F>
void ReadMember(const FoundMember& found, void* object, F&& use) {
    const Member& member = *found.member;
    void* owner = FieldAt(object, found.base);
    if (member.is == Member::Is::Field) return use(*member.type, FieldAt(owner, member.offset));
    // The getter hands its result to a plain function pointer, which can't capture anything. The
    // struct therefore carries `use` next to it, and the function casts its Results back to reach
    // it. A value returned by a getter should only be used during this call.
    struct Reading : Results {
        F& use;
    } reading{{+[](Results& self, const Type& type, void* value, bool, bool) {
        static_cast<Reading&>(self).use(type, value);
    }},
              use};
    member.call.call(member.call, &owner, reading);
}

// Whether a value is zero, false, "" or null. Lists and records never are.
bool IsZero(const Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Text: return static_cast<const std::string*>(value)->empty();
        case Kind::Pointer: return !type.pointer->get(value);
        case Kind::Optional: return !type.optional->get(const_cast<void*>(value));
        case Kind::Value: return static_cast<const Value*>(value)->IsNothing();
        case Kind::List:
        case Kind::Set:
        case Kind::Map: return false;
        case Kind::Class:
            if (&type == &typeOf<Json>) return static_cast<const Json*>(value)->IsNull();
            // A class without isCopied is never zero. The others are compared byte by byte like
            // numbers, so a record of two floats is zero if both are 0. A float of -0.0 isn't,
            // since its sign bit is set.
            if (!type.description->isCopied) return false;
            [[fallthrough]];
        default: {
            const std::span bytes(static_cast<const std::byte*>(value), type.size);
            return std::ranges::all_of(bytes, [](std::byte b) { return b == std::byte(0); });
        }
    }
}

// Appends to one string through all nested values. The choice in `members` applies to nested
// objects too.
struct Writer {
    std::string& out;
    JsonMembers members;

    void Write(const Type& type, void* value);
    void WriteObject(ObjectRef object);
    void WriteMap(const Type& type, void* map);
    bool MayLeaveOut(const Member& member, bool isJsonAll) const;
};

void Writer::Write(const Type& type, void* value) {
    switch (type.kind) {
        case Kind::Nothing: out += "null"; break;
        case Kind::Bool: out += As<bool>(value) ? "true" : "false"; break;
        case Kind::Int32: WriteInteger(As<int32_t>(value), out); break;
        case Kind::Int64: WriteInteger(As<int64_t>(value), out); break;
        case Kind::UInt64: WriteInteger(As<uint64_t>(value), out); break;
        case Kind::Float: WriteReal(As<float>(value), out); break;
        case Kind::Double: WriteReal(As<double>(value), out); break;
        case Kind::Text: WriteText(As<std::string>(value), out); break;
        case Kind::TextView: WriteText(As<std::string_view>(value), out); break;
        case Kind::Enumeration: WriteInteger(EnumerationNumber(type, value), out); break;
        // The type that the Value holds at the moment decides the form.
        case Kind::Value: Write(As<Value>(value).GetType(), As<Value>(value).Address()); break;
        case Kind::Class:
            if (&type == &typeOf<Json>)
                WriteDocument(As<Json>(value), out);
            else
                WriteObject({&type, value});
            break;
        case Kind::Pointer:
            if (ObjectRef object = type.pointer->get(value))
                WriteObject(std::move(object));
            else
                out += "null";
            break;
        case Kind::Optional:
            if (void* content = type.optional->get(value))
                Write(*type.element, content);
            else
                out += "null";
            break;
        case Kind::List:
            // Bytes are written as one Base64 text instead of a list of numbers. FillList accepts
            // both forms.
            if (IsBytes(type)) {
                const auto* bytes = static_cast<const char*>(type.list->at(value, 0));
                WriteText(digests::Base64({bytes, type.list->count(value)}), out);
                break;
            }
            out += '[';
            for (size_t i = 0, count = type.list->count(value); i < count; ++i) {
                if (i > 0) out += ',';
                Write(*type.element, type.list->at(value, i));
            }
            out += ']';
            break;
        case Kind::Set:
        case Kind::Map: WriteMap(type, value); break;
        case Kind::Callback:
        case Kind::Event: throw BadValue(TypeName(type) + " can't be represented in JSON");
        default: {  // the smaller integers
            int64_t number = 0;
            Convert(type, value, typeOf<int64_t>, &number);
            WriteInteger(number, out);
        }
    }
}

// Writes a map as an object and a set as a list of its keys. `next` starts at the first entry for
// a null key, moves `key` on with each call and ends the loop with null. Names in JSON must be
// texts, so other keys get quotes here: the key 7 becomes "7". Text keys already get theirs from
// WriteText.
void Writer::WriteMap(const Type& type, void* map) {
    const bool isMap = type.kind == Kind::Map;
    const bool isText = type.key->kind == Kind::Text;
    out += isMap ? '{' : '[';
    bool isFirst = true;
    const void* key = nullptr;
    while (void* value = type.map->next(map, key)) {
        if (!std::exchange(isFirst, false)) out += ',';
        if (isMap && !isText) out += '"';
        Write(*type.key, const_cast<void*>(key));
        if (isMap && !isText) out += '"';
        if (!isMap) continue;
        out += ':';
        Write(*type.element, value);
    }
    out += isMap ? '}' : ']';
}

// A member's own setting comes first. Without one, zeros are left out only if the class doesn't
// ask for all members and the caller chose AsDescribed.
bool Writer::MayLeaveOut(const Member& member, bool isJsonAll) const {
    if (member.zeros == Member::Zeros::AsClassSays) return !isJsonAll && members == JsonMembers::AsDescribed;
    return member.zeros == Member::Zeros::LeftOut;
}

void Writer::WriteObject(ObjectRef object) {
    // The object may be known as a base or interface. Its whole object is needed so that the
    // members of the derived class are written too.
    object = WholeObject(std::move(object));
    const Description* description = object.type->description;
    if (!description) throw BadValue(TypeName(*object.type) + " isn't described");
    // Such a class is written as the one value it stands for. Hooks, kind and members are skipped.
    if (description->jsonAsType)
        return Write(*description->jsonAsType, FieldAt(object.address, description->jsonAsOffset));
    // The hooks run before any member is read, so that they can still update what is written.
    for (const Description::JsonHook& hook : description->beforeJson) hook.call(FieldAt(object.address, hook.base));
    out += '{';
    bool isFirst = true;
    // Starts a member, with a comma unless it is the first. The name isn't escaped, so names given
    // in descriptions must not contain quotes, backslashes or control characters.
    auto begin = [&](const char* name) {
        if (!std::exchange(isFirst, false)) out += ',';
        out += '"';
        out += name;
        out += "\":";
    };
    // The kind lets ClassOf find the class again when an object is created from this JSON.
    if (description->jsonKindName) {
        begin(description->jsonKindName);
        WriteInteger(description->jsonKind, out);
    }
    for (const FoundMember& found : description->all) {
        const Member& member = *found.member;
        if (!member.json) continue;
        ReadMember(found, object.address, [&](const Type& type, void* value) {
            // A zero is left out only if a new object has a zero there as well. If the default is
            // 5 and the value is 0, the member must be written: a reader that finds no member
            // keeps the 5. Without a default object to compare with, nothing is left out.
            if (description->defaultObject && MayLeaveOut(member, description->isJsonAll) && IsZero(type, value)) {
                bool isDefault = false;
                ReadMember(found, const_cast<void*>(description->defaultObject),
                           [&](const Type& type, void* value) { isDefault = IsZero(type, value); });
                if (isDefault) return;
            }
            begin(member.json);
            if (member.places >= 0)
                WriteRounded(type, value, member.places, out);
            else
                Write(type, value);
        });
    }
    out += '}';
}

// --- Filling objects

// A location in the document, for error messages.
struct JsonPath {
    // The enclosing location, in the stack frame of a caller. It must outlive this one, and costs
    // no text until an error occurs.
    const JsonPath* outer = nullptr;
    std::string_view name;
    size_t index = 0;

    std::string ToText() const {
        std::string text = outer ? outer->ToText() : "";
        // A location without a name is a list element, or the document itself if nothing encloses
        // it. The parts add up to texts such as "items[2].name".
        if (name.empty()) return outer ? fmt::format("{}[{}]", text, index) : text;
        return text.empty() ? std::string(name) : fmt::format("{}.{}", text, name);
    }
    [[noreturn]] void Fail(std::string_view reason) const {
        std::string path = ToText();
        throw BadValue(path.empty() ? std::string(reason) : fmt::format("{}: {}", path, reason));
    }
};

void Fill(const Type& type, void* value, const Json& json, const JsonPath& path);

// Returns a scalar of the document as a Value, to be converted.
Value ScalarOf(const Json& json, const Type& wanted, const JsonPath& path) {
    // Null doesn't get here: Fill handles it before, and FillScalar tries again only with a form
    // that isn't null. What remains after the four scalars is therefore a list or an object.
    if (auto value = json.AsBool()) return *value;
    if (auto whole = json.AsInteger()) return *whole;
    if (auto real = json.AsReal()) return *real;
    if (auto text = json.AsText()) return *text;
    path.Fail(fmt::format("{} where {} is expected", json.AsList() ? "a list" : "an object", TypeName(wanted)));
}

// Some servers put numbers and flags in quotes, or leave the quotes of a text out if it is a number, and some write 1 for
// true or true for 1. Returns the value as it should be, or null if it is none of these.
Json PlainForm(const Json& json, const Type& wanted) {
    if (wanted.kind == Kind::Text && (json.AsInteger() || json.AsReal())) return json.ToText();
    const std::string* text = json.AsText();
    if (wanted.kind == Kind::Bool) {
        // Accepts 0 and 1 as well as "true" and "false" in any case, so "TRUE" gives true. A 2
        // matches neither flag.
        for (const bool flag : {false, true})
            if (json == Json(int{flag}) || (text && EqualIgnoringCase(*text, flag ? "true" : "false"))) return flag;
    }
    if (const bool* flag = json.AsBool(); flag && IsNumber(wanted.kind)) return int{*flag};
    if (!text || !IsNumber(wanted.kind)) return {};
    // Whole numbers are tried first because a double can't hold all of them: "9007199254740993"
    // would end in 2.
    if (const auto whole = ParseNumber<int64_t>(*text)) return *whole;
    const auto real = ParseNumber<double>(*text);
    return real && std::isfinite(*real) ? Json(*real) : Json();
}

void FillScalar(const Type& type, void* target, const Json& json, const JsonPath& path) {
    Value value = ScalarOf(json, type, path);
    if (Convert(value.GetType(), value.Address(), type, target)) return;
    // The plain form is tried only after the direct conversion failed. For an integer, "12"
    // becomes 12 and goes through Convert once more. If that fails too, a number has no further
    // plain form for a numeric type, and the error is raised.
    if (const Json plain = PlainForm(json, type); !plain.IsNull()) return FillScalar(type, target, plain, path);
    path.Fail(fmt::format("{} where {} is expected", json.ToText(), TypeName(type)));
}

const Json::List& ListIn(const Json& json, const JsonPath& path) {
    const Json::List* list = json.AsList();
    if (!list) path.Fail("a list is expected");
    return *list;
}

const Json::Object& ObjectIn(const Json& json, const JsonPath& path) {
    const Json::Object* object = json.AsObject();
    if (!object) path.Fail("an object is expected");
    return *object;
}

void FillList(const Type& type, void* list, const Json& json, const JsonPath& path) {
    // The old elements are dropped first, so a list is replaced and not merged. If an element
    // fails, those before it stay in the list.
    type.list->clear(list);
    if (IsBytes(type) && json.AsText()) {
        const auto bytes = digests::FromBase64(*json.AsText());
        if (!bytes) path.Fail("not valid Base64");
        for (const char byte : *bytes) As<uint8_t>(type.list->add(list)) = static_cast<uint8_t>(byte);
        return;
    }
    // Has no name, so error messages show its index, which is raised after each element.
    JsonPath element{&path};
    for (const Json& source : ListIn(json, path)) {
        Fill(*type.element, type.list->add(list), source, element);
        ++element.index;
    }
}

void FillSet(const Type& type, void* set, const Json& json, const JsonPath& path) {
    type.map->clear(set);
    JsonPath element{&path};
    for (const Json& source : ListIn(json, path)) {
        // The key is completed before it is added, because a set places a key by its value.
        Value key = Value::DefaultOf(*type.key);
        Fill(*type.key, key.Address(), source, element);
        type.map->add(set, key.Address());
        ++element.index;
    }
}

void FillMap(const Type& type, void* map, const Json& json, const JsonPath& path) {
    type.map->clear(map);
    for (const Json::Entry& entry : ObjectIn(json, path)) {
        const JsonPath here{&path, entry.name};
        Value key = Value::DefaultOf(*type.key);
        if (type.key->kind == Kind::Text) {
            As<std::string>(key.Address()) = entry.name;
        } else {
            // Reverses the quotes that WriteMap puts around keys that aren't texts: "7" is parsed
            // as 7 and then converted to the key's type.
            const auto number = ParseNumber<int64_t>(entry.name);
            if (!number) here.Fail("the name must be a whole number");
            FillScalar(*type.key, key.Address(), *number, here);
        }
        Fill(*type.element, type.map->add(map, key.Address()), entry.value, here);
    }
}

// Changes only members that the document contains; the others keep their values. Members are set
// in the order of their description, whatever their order in the document, and unknown names in it
// are ignored.
void FillObject(const Type& type, void* object, const Json& json, const JsonPath& path) {
    const Description* description = type.description;
    if (!description) path.Fail(TypeName(type) + " isn't described");
    if (description->jsonAsType)
        return Fill(*description->jsonAsType, FieldAt(object, description->jsonAsOffset), json, path);
    // Called only for its check. Without it, a list or number would seem to be an object without
    // members, and would be ignored silently.
    ObjectIn(json, path);
    for (const FoundMember& found : description->all) {
        const Member& member = *found.member;
        if (!member.json) continue;
        const Json* source = json.Find(member.json);
        // Read-only members may well occur in the document, since they are written like the
        // others, but they are skipped here.
        if (!source || member.isReadOnly) continue;
        const JsonPath here{&path, member.json};
        if (member.is == Member::Is::Field) {
            Fill(*member.type, FieldAt(object, found.base + member.offset), *source, here);
        } else {
            // A property has no address to fill. Its value is built from the default of the
            // setter's parameter type and then passed to the setter, so what the document omits in
            // it doesn't come from the property's current value.
            Value value = Value::DefaultOf(*member.set.signature.parameters[0].type);
            Fill(value.GetType(), value.Address(), *source, here);
            SetMember(found, object, value);
        }
    }
    // Runs when all members are set, so that a hook can rely on them together.
    for (const Description::JsonHook& hook : description->afterJson) hook.call(FieldAt(object, hook.base));
}

// Returns the class for a new object behind a pointer: the pointer's own or, in a mixed list, the one that JSON names.
const Type& ClassOf(const Type& element, const Json& json, const JsonPath& path) {
    if (!element.description) path.Fail(TypeName(element) + " isn't described");
    // Compares the document's mark with the kind of this class and each derived one. A mark may
    // also be a flag: false stands for kind 0, and true for the first kind in ascending order that
    // isn't 0. With kinds 1 and 2, true gives 1.
    for (const auto& [kind, type] : element.description->jsonKinds) {
        const Json& mark = json[type->description->jsonKindName];
        if (mark == Json(kind) || (mark.AsBool() && *mark.AsBool() == (kind != 0))) return *type;
    }
    // Without a matching mark, the pointer's own class is used, provided that an object of it can
    // be made.
    if (!element.description->make) path.Fail("unknown kind of " + TypeName(element));
    return element;
}

void FillPointer(const Type& type, void* pointer, const Json& json, const JsonPath& path) {
    const Type& wanted = ClassOf(*type.element, json, path);
    ObjectRef object = ObjectBehind(type, pointer);
    // An object of exactly the wanted class is kept and updated, so members missing in the
    // document keep their values. Otherwise a new one is made.
    if (object.type != &wanted || !object) object = MakeShared(wanted);
    FillObject(wanted, object.address, json, path);
    // The pointer is set after filling, so it doesn't receive a new object whose JSON turned out
    // to be wrong.
    if (!PointAt(type, pointer, object))
        path.Fail("only a std::shared_ptr can hold an object that is created from JSON");
}

void Fill(const Type& type, void* value, const Json& json, const JsonPath& path) {
    // Must come before the check for null: a Json member takes over any document as it is,
    // including null.
    if (&type == &typeOf<Json>) {
        As<Json>(value) = json;
        return;
    }
    if (json.IsNull()) return Reset(type, value);
    switch (type.kind) {
        case Kind::Class: return FillObject(type, value, json, path);
        case Kind::Pointer: return FillPointer(type, value, json, path);
        case Kind::Optional: {
            // Existing content is updated in place. An empty optional first gets content to be
            // filled.
            void* content = type.optional->get(value);
            return Fill(*type.element, content ? content : type.optional->fill(value), json, path);
        }
        case Kind::List: return FillList(type, value, json, path);
        case Kind::Set: return FillSet(type, value, json, path);
        case Kind::Map: return FillMap(type, value, json, path);
        default: return FillScalar(type, value, json, path);
    }
}

}  // namespace

// Repairs the text only after it failed to parse, so correct texts are read in a single pass. If
// the repair changes nothing, the first error is passed on. Otherwise an error of the second
// attempt refers to the repaired text, where columns may differ.
Json Json::Parse(std::string_view text) {
    try {
        return Read(text);
    } catch (const JsonError&) {
        const std::string whole = WithWholeLetters(text);
        if (whole == text) throw;
        return Read(whole);
    }
}

std::string Json::ToText() const {
    std::string out;
    WriteDocument(*this, out);
    return out;
}

std::string ToJson(const Type& type, const void* value, JsonMembers members) {
    std::string out;
    // Getters and hooks take objects that aren't const, so the const is removed here. A beforeJson
    // hook may therefore change the object that is being written.
    Writer{out, members}.Write(type, const_cast<void*>(value));
    return out;
}

void FillFromJson(const Type& type, void* value, const Json& json) {
    // An object passed as its base is filled as its whole object, including the members of the
    // derived class. If filling throws BadValue, what was set before the error stays changed.
    const bool isObject = type.kind == Kind::Class && &type != &typeOf<Json>;
    const ObjectRef whole = isObject ? WholeObject({&type, value}) : ObjectRef{&type, value};
    Fill(*whole.type, whole.address, json, {});
}

}  // namespace pond
