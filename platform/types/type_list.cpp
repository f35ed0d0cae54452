/*
 * Reports on the described types in two ways: as a JSON list of their shapes, and as a list of
 * classes and enumerations that members use though nobody described them. Both start from
 * DescribedTypes(). The first turns each description into a document, naming other classes instead
 * of expanding them. The second walks through containers, callbacks and events down to the named
 * types inside. Neither enters a class it meets on the way, so types that refer to each other
 * can't cause endless recursion.
 */
#include <fmt/format.h>

#include "platform/types/description.h"
#include "platform/types/json.h"

namespace pond {

// A declaration is enough, since typeOf also exists for incomplete classes.
class Component;

namespace {

// Declared ahead because the two templates call each other: a callback has a signature, whose
// parameters may be callbacks again.
template <class F>
void ForEachNamedTypeIn(const Signature& signature, F&& use);

// Calls `use` with every class and enumeration that occurs in `type`.
template <class F>
void ForEachNamedType(const Type& type, F&& use) {
    // The kind is tested before the union is read, since it tells which pointer is valid.
    // Enumerations must be caught here: they have an `element` too, their integer, and would
    // otherwise be lost. For std::map<int, std::vector<Ref<T>>>, the walk goes from map to list to
    // pointer to T, then to the key, which has no name to report.
    if (type.kind == Kind::Class || type.kind == Kind::Enumeration)
        use(type);
    else if (type.kind == Kind::Callback)
        ForEachNamedTypeIn(type.callback->signature, use);
    else if (type.kind == Kind::Event)
        ForEachNamedType(*type.event->callback, use);
    else if (type.element)
        ForEachNamedType(*type.element, use);
    if (type.key) ForEachNamedType(*type.key, use);
}
template <class F>
void ForEachNamedTypeIn(const Signature& signature, F&& use) {
    // A member without a function has an empty signature, with a null result and no parameters,
    // and passes through without effect.
    if (signature.result) ForEachNamedType(*signature.result, use);
    for (size_t i = 0; i < signature.count; ++i) ForEachNamedType(*signature.parameters[i].type, use);
}

// Describes a type as an object that begins with "kind". std::map<int, std::string> becomes
// {"kind":"map","element":{"kind":"text"},"key":{"kind":"integer"}}.
Json KindOf(const Type& type) {
    Json json;
    auto set = [&](const char* kind) { json.Set("kind", kind); };
    switch (type.kind) {
        case Kind::Nothing: set("nothing"); break;
        case Kind::Bool: set("bool"); break;
        case Kind::Float:
        case Kind::Double: set("number"); break;
        case Kind::Text:
        case Kind::TextView: set("text"); break;
        case Kind::Enumeration: set("enumeration"); break;
        // A class that isn't described yet has no description to ask and counts as a record.
        case Kind::Class: set(type.description && type.description->isCopied ? "value" : "record"); break;
        case Kind::Pointer: set("reference"); break;
        case Kind::Optional: set("optional"); break;
        case Kind::List: set("list"); break;
        case Kind::Set: set("set"); break;
        case Kind::Map: set("map"); break;
        case Kind::Callback: set("callback"); break;
        case Kind::Event: set("event"); break;
        case Kind::Value: set("any"); break;
        // The integer kinds of all widths, signed or not.
        default: set("integer"); break;
    }
    // Pointers are named like classes, not followed to their element.
    const bool isNamed = type.kind == Kind::Class || type.kind == Kind::Enumeration || type.kind == Kind::Pointer;
    if (isNamed)
        json.Set("type", TypeName(type));
    else if (type.kind != Kind::Set && type.element)
        json.Set("element", KindOf(*type.element));
    // A set's element and key are the same type, so it is written just once, as the key.
    if (type.key) json.Set("key", KindOf(*type.key));
    return json;
}

Json FieldsOf(const Description& description) {
    Json::List fields;
    for (const FoundMember& found : description.all) {
        const Member& member = *found.member;
        if (member.is != Member::Is::Field) continue;
        Json field;
        field.Set("name", member.name);
        for (const Json::Entry& entry : *KindOf(*member.type).AsObject()) field.Set(entry.name, entry.value);
        // Flags and alternative names appear only where they apply; a reader has to take a missing
        // entry as false or none.
        if (member.isOptional) field.Set("optional", true);
        if (member.isHidden) field.Set("hidden", true);
        if (member.json) field.Set("json", member.json);
        if (member.column) field.Set("column", member.column);
        fields.push_back(std::move(field));
    }
    return fields;
}

// The type must be described already, as those from DescribedTypes() are.
Json TypeAsJson(const Type& type) {
    const Description& description = *type.description;
    Json json;
    json.Set("name", description.name);
    if (type.kind == Kind::Enumeration) {
        // Starts as an object, since a default Json is null and an enumeration without values
        // would be written that way instead of as {}.
        Json values = Json::Object();
        for (const EnumerationValue& value : description.values) values.Set(value.name, value.value);
        json.Set("values", std::move(values));
        return json;
    }
    Json::List bases;
    for (const Description::Base& base : description.bases) bases.push_back(TypeName(*base.type));
    json.Set("bases", std::move(bases));
    json.Set("component", IsA(type, typeOf<Component>));
    json.Set("constructible", description.make != nullptr);
    json.Set("fields", FieldsOf(description));
    return json;
}

}  // namespace

std::string DescribedTypesAsJson() {
    std::string text = "[\n";
    for (const Type* type : DescribedTypes()) {
        // The opening bracket and line break are two characters, so a longer text already holds a
        // type and needs a comma before the next.
        if (text.size() > 2) text += ",\n";
        text += TypeAsJson(*type).ToText();
    }
    return text + "\n]\n";
}

std::vector<std::string> UndescribedTypes() {
    // Being a map, it also sorts the report by type name.
    std::map<std::string, std::string> missing;  // and the member that uses each first
    for (const Type* type : DescribedTypes()) {
        for (const Member& member : type->description->members) {
            auto look = [&](const Type& used) {
                if (!used.description)
                    missing.emplace(TypeName(used), fmt::format("{}.{}", type->description->name, member.name));
            };
            // A property may show the same type here and in its getter and setter, which is
            // harmless for that reason.
            if (member.type) ForEachNamedType(*member.type, look);
            ForEachNamedTypeIn(member.call.signature, look);
            ForEachNamedTypeIn(member.set.signature, look);
        }
    }
    std::vector<std::string> lines;
    for (const auto& [name, user] : missing) lines.push_back(fmt::format("{}: used by {}", name, user));
    return lines;
}

}  // namespace pond
