#include "platform/objects/template.h"

#include "platform/base/log.h"
#include "platform/objects/tree_builder.h"

namespace {

std::function<std::optional<std::string>(const std::string&)>& Reader() {
    static auto& reader = *new std::function<std::optional<std::string>(const std::string&)>;
    return reader;
}

std::map<std::string, std::weak_ptr<Template>>& LoadedTemplates() {
    static auto& loaded = *new std::map<std::string, std::weak_ptr<Template>>;
    return loaded;
}

}  // namespace

void Template::SetReader(std::function<std::optional<std::string>(const std::string&)> reader) {
    Reader() = std::move(reader);
}

std::shared_ptr<Template> Template::Parse(const std::string& path, std::string_view text) {
    std::shared_ptr<Template> made(new Template(path));
    TreeBuilder(*made).Build(text);
    if (made->main_) return made;
    LogError(fmt::format("template '{}' holds no object", path));
    return nullptr;
}

std::shared_ptr<Template> Template::Read(const std::string& path) {
    if (const std::optional<std::string> text = Reader() ? Reader()(path) : std::nullopt) return Parse(path, *text);
    LogError(fmt::format("there is no template '{}'", path));
    return nullptr;
}

std::shared_ptr<Template> Template::Load(const std::string& path) {
    if (auto known = LoadedTemplates()[path].lock()) return known;
    auto loaded = Read(path);
    LoadedTemplates()[path] = loaded;
    return loaded;
}

Template::~Template() {
    if (main_) Destroy(*main_);
    for (auto& [name, root] : named_) Destroy(*root);
}
