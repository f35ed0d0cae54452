/*
 * Turns the text of template files into object trees and shares them by path. Load() first looks
 * in a table of weak references, while Read() and Parse() make a new template that never enters
 * the table. TreeBuilder fills the template in and calls ReferTo() for references to other files,
 * which leads back to Load(). The templates found that way are held in others_, so they live at
 * least as long as the one that refers to them.
 */
#include "platform/objects/template.h"

#include "platform/base/log.h"
#include "platform/objects/tree_builder.h"

namespace pond {

namespace {

std::function<std::optional<std::string>(const std::string&)>& Reader() {
    static auto& reader = *new std::function<std::optional<std::string>(const std::string&)>;
    return reader;
}

std::map<std::string, std::weak_ptr<Template>>& LoadedTemplates() {
    static auto& loaded = *new std::map<std::string, std::weak_ptr<Template>>;
    return loaded;
}

// Templates that refer to each other and so keep each other alive. They are released when the reader is replaced.
std::vector<std::shared_ptr<Template>>& CyclicTemplates() {
    static auto& templates = *new std::vector<std::shared_ptr<Template>>;
    return templates;
}

}  // namespace

void Template::SetReader(std::function<std::optional<std::string>(const std::string&)> reader) {
    Reader() = std::move(reader);
    // If A and B hold each other, clearing A's others_ lets go of B, and B's end then lets go of
    // A. The list's own references last until the loop is over.
    for (const auto& one : std::exchange(CyclicTemplates(), {})) one->others_.clear();
}

bool Template::Build(std::string_view text) {
    isBuilding_ = true;
    TreeBuilder(*this).Build(text);
    isBuilding_ = false;
    if (!main_) LogError("template '{}' contains no object", path_);
    return bool(main_);
}

bool Template::Exists(const std::string& path) { return Reader() && Reader()(path); }

std::shared_ptr<Template> Template::Parse(const std::string& path, std::string_view text) {
    const std::shared_ptr<Template> made(new Template(path));
    return made->Build(text) ? made : nullptr;
}

std::optional<std::string> Template::ReadText(const std::string& path) {
    std::optional<std::string> text = Reader() ? Reader()(path) : std::nullopt;
    if (!text) LogError("there is no template '{}'", path);
    return text;
}

std::shared_ptr<Template> Template::Read(const std::string& path) {
    const std::optional<std::string> text = ReadText(path);
    return text ? Parse(path, *text) : nullptr;
}

std::shared_ptr<Template> Template::Load(const std::string& path) {
    // A template whose root was destroyed or taken by a scene is of no use for copying, so it is
    // loaded anew. One still being built is returned even without a root, or templates in a cycle
    // would load each other endlessly.
    if (auto loaded = LoadedTemplates()[path].lock(); loaded && (loaded->main_ || loaded->isBuilding_)) return loaded;
    const std::optional<std::string> text = ReadText(path);
    if (!text) return nullptr;
    const std::shared_ptr<Template> made(new Template(path));
    LoadedTemplates()[path] = made;  // before building: templates that it refers to may refer back to it
    return made->Build(*text) ? made : nullptr;
}

Object* Template::ReferTo(const std::string& path) {
    const std::shared_ptr<Template> other = Load(path);
    if (!other || !other->main_) return nullptr;
    if (other.get() == this) return main_.Get();
    // The other one is still being built further up the chain of calls, so holding it closes a
    // cycle.
    if (other->isBuilding_) CyclicTemplates().push_back(other);
    others_.push_back(other);
    return other->main_.Get();
}

Template::~Template() {
    if (main_) Destroy(*main_);
    // Named roots have no parent, so destroying the main object doesn't reach them.
    for (auto& [name, root] : named_)
        if (root) Destroy(*root);
}

}  // namespace pond
