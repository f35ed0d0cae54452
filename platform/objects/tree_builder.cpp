/*
 * Builds a template's objects from lines of JSON in two passes. BuildLine() makes an object, hangs
 * it below the parent found in byPath_ and adds its components, whose fields Fill() sets according
 * to their types. A text meant for a pointer is only noted in references_, together with the
 * field's address; after the last line, Resolve() finds the targets and sets the pointers.
 * Problems are logged with the current path_, and building goes on with the next field, line or
 * reference.
 */
#include "platform/objects/tree_builder.h"

#include <fmt/format.h>

#include "platform/base/log.h"
#include "platform/types/description.h"

namespace pond {

namespace {

// A single number counts for both axes: 2 gives (2, 2), while [1, 3] gives (1, 3). Null gives the
// fallback.
Vector2 ToPoint(const Json& json, Vector2 fallback) {
    const Json::List* list = json.AsList();
    if (list && list->size() == 2) return {(*list)[0].To<float>(), (*list)[1].To<float>()};
    return json.IsNull() ? fallback : Vector2(1, 1) * json.To<float>();
}

Placement ReadPlacement(const Json& line) {
    Placement placement;
    // The order is min x, min y, max x, max y. With [0, 0, 1, 0], a size of [-20, 10] and a parent
    // of 200 by 100, the rectangle becomes 200 * 1 - 20 = 180 wide and 100 * 0 + 10 = 10 high.
    // Without exactly four numbers, both anchors stay in the parent's centre.
    if (const Json::List* anchors = line["anchors"].AsList(); anchors && anchors->size() == 4) {
        placement.anchorMin = {(*anchors)[0].To<float>(), (*anchors)[1].To<float>()};
        placement.anchorMax = {(*anchors)[2].To<float>(), (*anchors)[3].To<float>()};
    }
    placement.pivot = ToPoint(line["pivot"], placement.pivot);
    placement.position = ToPoint(line["pos"], placement.position);
    placement.sizeDelta = ToPoint(line["size"], placement.sizeDelta);
    placement.scale = ToPoint(line["scale"], placement.scale);
    placement.rotation = line["turn"].To<float>(0);
    return placement;
}

}  // namespace

void TreeBuilder::LogProblem(std::string_view what) const {
    LogError("template '{}', {}: {}", template_.path_, path_, what);
}

void TreeBuilder::Build(std::string_view text) {
    int number = 0;
    while (!text.empty()) {
        // The last line may lack a line break: find() then returns npos, which min() reduces to
        // the length of the rest.
        const size_t end = std::min(text.find('\n'), text.size());
        const std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        // Used in messages until BuildLine() has read the object's path, so a line that can't be
        // parsed is reported by its number. Empty lines count too.
        path_ = fmt::format("line {}", ++number);
        if (line.empty()) continue;
        try {
            BuildLine(Json::Parse(line));
        } catch (const std::exception& error) {
            LogProblem(error.what());
        }
    }
    // Only now, since a reference may lead to an object on a later line.
    for (const Reference& reference : references_) Resolve(reference);
}

void TreeBuilder::BuildLine(const Json& line) {
    path_ = line["path"].To<std::string>();
    // For "column/row/btnOk" the last slash is at 10, so the parent is "column/row" and the name
    // "btnOk". The parent's line must have come before.
    const size_t slash = path_.rfind('/');
    const std::string name = path_.substr(slash == path_.npos ? 0 : slash + 1);
    Object* parent = nullptr;
    if (slash != path_.npos) {
        const auto found = byPath_.find(path_.substr(0, slash));
        if (found == byPath_.end()) return LogProblem("the parent object doesn't exist");
        parent = found->second;
    }
    const bool isNamed = name.starts_with('@');
    // There can be many roots with '@' but only one without. Objects below a rejected second root
    // that has another name are rejected as well, since their parent isn't in byPath_.
    if (!parent && !isNamed && template_.main_) return LogProblem("the template already has a root");

    // The object loses the '@', but the keys in byPath_ and named_ keep it. FindTarget() has to
    // put it back.
    Object& object = Object::New(isNamed ? name.substr(1) : name);
    object.isTemplate_ = true;
    object.active_ = !line["off"].To<bool>(false);
    object.placement_ = ReadPlacement(line);
    byPath_[path_] = &object;
    if (parent) {
        object.Enter(parent, nullptr);
    } else {
        // Set only here, so all lines of one tree must come before the next root.
        root_ = &object;
        object.template_ = &template_;
        if (isNamed)
            template_.named_[name] = &object;
        else
            template_.main_ = &object;
    }
    // Needs the placement and the parent, since with anchors apart the size depends on the
    // parent's.
    object.UpdateSize();
    if (const Json::List* components = line["has"].AsList()) {
        for (const Json& component : *components) BuildComponent(object, component);
    }
}

void TreeBuilder::BuildComponent(Object& object, const Json& description) {
    const auto className = description["is"].To<std::string>();
    const Type* type = FindType(className);
    if (!type) return LogProblem(fmt::format("there is no component '{}'", className));
    Component& component = object.Add(*type);
    // The cast to void* gives the start of the whole object, from which the offsets of its fields
    // are counted. The Component part may lie elsewhere in it.
    void* address = dynamic_cast<void*>(&component);
    for (const Json::Entry& entry : *description.AsObject()) {
        if (entry.name == "is") continue;
        const std::string field = className + "." + entry.name;
        const auto members = type->description->Find(entry.name);
        if (members.empty() || members.front().member->is != Member::Is::Field) {
            LogProblem(fmt::format("there is no field {}", field));
            continue;
        }
        const FoundMember& found = members.front();
        // Caught for each field, so that a bad value doesn't keep the component's other fields
        // from being set.
        try {
            Fill(*found.member->type, static_cast<std::byte*>(address) + found.base + found.member->offset, entry.value,
                 field);
        } catch (const std::exception& error) {
            LogProblem(fmt::format("{}: {}", field, error.what()));
        }
    }
}

// Like FillFromJson(), but with the members' own names instead of those for JSON, and with references as texts.
void TreeBuilder::Fill(const Type& type, void* value, const Json& json, const std::string& field) {
    if (type.kind == Kind::Pointer && json.AsText()) {
        // The root and path are stored along with the address because root_ and path_ will have
        // moved on by the time of Resolve(). The field must stay at this address until then.
        references_.push_back({&type, value, *json.AsText(), root_, path_, field});
    } else if (type.kind == Kind::List && json.AsList()) {
        FillList(type, value, json, field);
    } else if (type.kind == Kind::Map && json.AsObject()) {
        FillMap(type, value, json, field);
    } else if (type.kind == Kind::Class && !type.description->isCopied) {
        FillRecord(type, value, json, field);
    } else {
        FillFromJson(type, value, json);
    }
}

void TreeBuilder::FillList(const Type& type, void* list, const Json& json, const std::string& field) {
    type.list->clear(list);
    for (size_t i = 0; i < json.AsList()->size(); ++i) type.list->add(list);
    size_t i = 0;  // in a second pass, since adding elements may move the others
    for (const Json& element : *json.AsList()) Fill(*type.element, type.list->at(list, i++), element, field);
}

void TreeBuilder::FillMap(const Type& type, void* map, const Json& json, const std::string& field) {
    type.map->clear(map);
    for (const Json::Entry& entry : *json.AsObject()) {
        Value key = Value::DefaultOf(*type.key);
        // JSON has only texts as keys, so a key of another type is parsed from its text: "7"
        // becomes the number 7.
        FillFromJson(*type.key, key.Address(),
                     type.key->kind == Kind::Text ? Json(entry.name) : Json::Parse(entry.name));
        Fill(*type.element, type.map->add(map, key.Address()), entry.value, field);
    }
}

void TreeBuilder::FillRecord(const Type& type, void* record, const Json& json, const std::string& field) {
    for (const Json::Entry& entry : *json.AsObject()) {
        const auto members = type.description->Find(entry.name);
        // Unlike an unknown field of a component, this gives up the whole field that
        // BuildComponent() is filling; what was set before stays.
        if (members.empty()) throw BadValue(fmt::format("{} has no '{}'", TypeName(type), entry.name));
        const FoundMember& found = members.front();
        Fill(*found.member->type, static_cast<std::byte*>(record) + found.base + found.member->offset, entry.value,
             field + "." + entry.name);
    }
}

// Tries the root of the reference's own tree for ".", then a named root for '@', then a path below
// its own root, and last another template. An object in the same tree therefore wins over a
// template file with the same path.
Object* TreeBuilder::FindTarget(const Reference& reference) {
    if (reference.target == ".") return const_cast<Object*>(reference.root);
    if (reference.target.starts_with('@')) {
        const auto found = template_.named_.find(reference.target);
        return found == template_.named_.end() ? nullptr : found->second.Get();
    }
    // Rebuilds the key as BuildLine() stored it: "icon" in the tree of "@rowPrefab" is looked up
    // as "@rowPrefab/icon".
    const std::string root =
        reference.root == template_.main_.Get() ? reference.root->Name() : "@" + reference.root->Name();
    if (auto found = byPath_.find(root + "/" + reference.target); found != byPath_.end()) return found->second;
    return template_.ReferTo(reference.target);
}

void TreeBuilder::Resolve(const Reference& reference) {
    path_ = reference.path;
    Object* target = FindTarget(reference);
    if (!target) return LogProblem(fmt::format("{}: there is no '{}'", reference.field, reference.target));
    // The object itself is offered first, then its components in the order in which they were
    // added; the first that PointAt() accepts ends the search. Of two fitting components, the
    // reference thus gets the earlier one.
    if (PointAt(*reference.type, reference.address, {&typeOf<Object>, target})) return;
    for (Component* component : target->Components()) {
        if (PointAt(*reference.type, reference.address, {&component->GetType(), dynamic_cast<void*>(component)}))
            return;
    }
    LogProblem(
        fmt::format("{}: '{}' has no {}", reference.field, reference.target, TypeName(*reference.type->element)));
}

}  // namespace pond
