/*
 * Finds assets, pictures and settings by name, in packs that are opened on demand. Open() must
 * come first: it opens the archives and calls Begin(), which creates packs_ and resources_ and
 * lets Use() turn the manifest into lookup maps. An asset's path leads through bundles_ to
 * OpenBundle(), which joins the bundle and its dependencies into one pointer. A picture's name
 * leads to Group(), which builds a group on first use and caches it. kept_ and groups_ hold on to
 * packs until CloseUnused().
 */
#include "platform/content/content.h"

#include <fmt/format.h>

#include <chrono>

#include "platform/base/log.h"
#include "platform/content/installed.h"
#include "platform/content/picture_group.h"
#include "platform/types/json.h"

namespace pond {

Content::Content() = default;
Content::~Content() { Destroy(*this); }

bool Content::Open(const std::filesystem::path& folder, const std::filesystem::path& installed,
                   std::string_view version) {
    folder_ = folder;
    // Begin() reads the supported languages from this archive, so it has to be open by then.
    application_ = ZipPack::OpenFromPath(folder / "Application.zip");
    const PackPtr shipped = ZipPack::OpenFromPath(folder / "Main.zip");
    if (!shipped || !application_) return false;
    files_.emplace(shipped, installed, version);
    return Begin();
}

void Content::SwitchToUpdate() {
    // Old files are deleted only after the new manifest was read. If Begin() fails, they stay.
    if (!files_->IsUpToDate() && Begin()) files_->DeleteOld();
}

bool Content::RejectUpdate() {
    // There is nothing to reject while the shipped version is in use. A refusal that fails also
    // returns false.
    if (ResourcesVersion() == files_->ShippedVersion() || !installed::Refuse(files_->InstalledFolder())) return false;
    LogWarning("The game can't start with the installed content update, and uses the shipped content instead");
    return true;
}

// Reads the manifest. Packs and resources that were opened before stay valid for their holders.
bool Content::Begin() {
    CloseUnused();
    // New objects, so that names no longer lead to what was opened before the switch, even if
    // someone still holds it.
    packs_ = Make<SharedByName<ZipPack>>();
    resources_ = Make<SharedByName<std::string>>();
    try {
        using Clock = std::chrono::steady_clock;
        using Milliseconds = std::chrono::duration<double, std::milli>;
        const auto began = Clock::now();
        ResourceFilesInfoUtils::SetSupportedLanguages(
            Settings("AppLangs")["supportedLangCodes"].To(std::vector<std::string>()));
        const ResourceFilesInfo manifest = files_->TakeManifest();
        const auto read = Clock::now();
        Use(manifest);
        const auto ended = Clock::now();
        LogInfo("Resources version: {}", ResourcesVersion());
        // The first time covers everything since the language setup, the second one only Use().
        LogInfo("ResourceFilesInfo loading time: {:.0f}ms\tFiltrate time: {:.0f}ms",
                Milliseconds(ended - began).count(), Milliseconds(ended - read).count());
    } catch (const std::exception& error) {
        LogError("Fatal Error: Can't load ResFilesInfo! {}", error.what());
        return false;
    }
    return true;
}

// Begins with empty maps, since this runs again after an update and assets that the new manifest
// lacks must not be found.
void Content::Use(const ResourceFilesInfo& manifest) {
    bundles_.clear();
    scenes_.clear();
    windows_.clear();
    dependencies_.clear();
    graphics_.clear();
    keyPaths_ = manifest.ResTypesKeyPaths;
    for (const ResourceFilesInfo::Info& file : manifest.FilesInfo) {
        for (const std::string& path : file.Contents) {
            // emplace keeps an existing entry, so the first bundle that lists a path wins and
            // later ones are only logged.
            if (const auto [known, isNew] = bundles_.emplace(path, file.Name); !isNew)
                LogError("Asset '{}' is in both '{}' and '{}'", path, known->second, file.Name);
            AddName(path);
        }
        if (!file.Dependencies.empty()) dependencies_[file.Name] = file.Dependencies;
        // Packs of a single language are left out, since Group() derives their names itself.
        if (file.Variant == ResourceVariant::GraphZip && !IsOfLanguage(file.Name)) AddPictures(file);
    }
}

// Scenes and windows are opened by name, so that events can keep theirs in a folder of their own.
void Content::AddName(const std::string& path) {
    const std::filesystem::path file = path;
    const bool isScene = file.extension() == ".scene";
    // "Assets/GameData/win_prefabs/WinInventory.template" is registered as "WinInventory".
    // Templates outside such a folder aren't windows and are ignored.
    if (!isScene && (file.extension() != ".template" || !path.contains("win_prefabs"))) return;
    const auto [known, isNew] = (isScene ? scenes_ : windows_).emplace(file.stem().string(), path);
    // A path that two bundles list comes here twice, which is no clash of names.
    if (!isNew && known->second != path) LogError("'{}' and '{}' have the same name", known->second, path);
}

void Content::AddPictures(const ResourceFilesInfo::Info& file) {
    const auto profile = GraphProfilesConsts::ProfileOfPack(file.Name);
    if (!profile) return LogError("Resource '{}' is not GraphZip!", file.Name);
    // The first pack of a group stays if there are several.
    graphics_.try_emplace(file.Group, GraphicsPack{file.Name, *profile});
}

// --- Packs and bundles

Content::PackPtr Content::Pack(const std::string& name) {
    if (!files_) return nullptr;
    PackPtr pack = packs_->Get(name, files_->OpenerOf(name));
    // This second reference keeps the pack open after the caller has dropped its own.
    if (pack) kept_.insert(pack);
    return pack;
}

// Ends the life of every PictureGroup, so no pointer from Group() may be used afterwards. Packs
// that others still hold stay open.
void Content::CloseUnused() {
    groups_.clear();
    kept_.clear();
}

// Returns the bundle, followed by all its direct and indirect dependencies, which may be circular.
std::vector<std::string> Content::WithDependencies(const std::string& bundle) const {
    std::vector<std::string> names{bundle};
    std::set<std::string, LessIgnoringCase> visited{bundle};
    // The list grows during the loop, hence the index instead of an iterator. If a needs b and c,
    // and b needs a and d, the result is a, b, c, d. The visited set ends circles.
    for (size_t i = 0; i < names.size(); ++i) {
        const auto others = dependencies_.find(names[i]);
        if (others == dependencies_.end()) continue;
        for (const std::string& other : others->second) {
            if (visited.insert(other).second) names.push_back(other);
        }
    }
    return names;
}

// Returns a pointer to the first pack that keeps all of them open, so that a bundle holds its dependencies.
Content::PackPtr Content::Together(std::vector<PackPtr> packs) {
    const auto all = std::make_shared<const std::vector<PackPtr>>(std::move(packs));
    // Shares ownership of the whole vector but points to its first pack. WithDependencies() puts
    // the bundle there, so the vector is never empty. Only a missing bundle gives null; a missing
    // dependency doesn't.
    return all->front() ? PackPtr(all, all->front().get()) : nullptr;
}

Content::PackPtr Content::OpenBundle(const std::string& name) {
    std::vector<PackPtr> packs;
    for (const std::string& one : WithDependencies(name)) packs.push_back(Pack(one));
    return Together(std::move(packs));
}

// Takes the name by value, since a coroutine can outlive its caller's argument.
Task<Content::PackPtr> Content::OpenBundleAsync(std::string name) {
    std::vector<Task<PackPtr>> opening;
    for (const std::string& one : WithDependencies(name))
        opening.push_back(packs_->GetAsync(one, files_->OpenerOf(one)));
    std::vector<PackPtr> packs;
    // Waits in the order of the names, not of completion, so that the bundle stays at the front
    // for Together().
    for (const Task<PackPtr>& one : opening) {
        const PackPtr pack = co_await one;
        packs.push_back(pack);
        if (pack) kept_.insert(pack);
    }
    co_return Together(std::move(packs));
}

// Searches all assets, as the map leads from paths to bundles. A bundle without assets isn't
// found, and the name's case matters, unlike that of a path.
bool Content::HasBundle(const std::string& name) const {
    return std::ranges::any_of(bundles_, [&](const auto& one) { return one.second == name; });
}

std::optional<std::string> Content::BundleOf(const std::string& path) const {
    const auto found = bundles_.find(path);
    return found == bundles_.end() ? std::nullopt : std::optional(found->second);
}

// --- Assets

std::optional<std::string> Content::Asset(const std::string& path) {
    const auto found = bundles_.find(path);
    const PackPtr bundle = found == bundles_.end() ? nullptr : OpenBundle(found->second);
    return bundle ? bundle->GetEntryData(path) : std::nullopt;
}

std::string Content::ScenePath(const std::string& name) const {
    const auto found = scenes_.find(name);
    return found == scenes_.end() ? fmt::format("Assets/GameData/scenes/{0}/{0}.scene", name) : found->second;
}

std::string Content::WindowPath(const std::string& name) const {
    const auto found = windows_.find(name);
    return found == windows_.end() ? fmt::format("Assets/GameData/win_prefabs/{}.template", name) : found->second;
}

// The asset keeps its bundle open, since more is usually needed from it.
Content::AssetPtr Content::Read(const PackPtr& bundle, const std::string& path) {
    auto bytes = bundle->GetEntryData(path);
    if (!bytes) return nullptr;
    struct Held {
        PackPtr bundle;
        std::string bytes;
    };
    const auto held = std::make_shared<const Held>(bundle, *std::move(bytes));
    // Points to the bytes but owns all of Held, so the bundle is released only with the last user
    // of the asset.
    return {held, &held->bytes};
}

Content::AssetPtr Content::LoadResource(const std::string& path) {
    const auto found = bundles_.find(path);
    if (found == bundles_.end()) return nullptr;
    return resources_->Get(path, [&]() -> AssetPtr {
        const PackPtr bundle = OpenBundle(found->second);
        return bundle ? Read(bundle, path) : nullptr;
    });
}

Task<Content::AssetPtr> Content::LoadResourceAsync(std::string path) {
    // Without this check, at() would throw for an unknown path.
    if (!bundles_.contains(path)) co_return nullptr;
    const PackPtr bundle = co_await OpenBundleAsync(bundles_.at(path));
    if (!bundle) co_return nullptr;
    // Read() is static and the lambda holds copies, so reading on another thread touches no member
    // of Content.
    co_return co_await resources_->GetAsync(path, [bundle, path] { return Read(bundle, path); });
}

std::vector<std::string> Content::Assets(const std::string& prefix) const {
    std::vector<std::string> paths;
    for (auto i = bundles_.lower_bound(prefix); i != bundles_.end() && i->first.starts_with(prefix); ++i) {
        paths.push_back(i->first);
    }
    return paths;
}

// The reference is valid until Use() assigns the next manifest. An unknown type gets the static
// empty value.
const ResourceFilesInfo::KeyPaths& Content::KeyPathsOf(const std::string& type) const {
    static const ResourceFilesInfo::KeyPaths none;
    const auto found = keyPaths_.find(type);
    return found == keyPaths_.end() ? none : found->second;
}

Content::PictureGroup* Content::Group(const std::string& name) {
    // Makes the entry before anything is known about the group, so a name without pictures stays
    // cached as null.
    const auto [it, isNew] = groups_.try_emplace(name);
    const auto pack = graphics_.find(name);
    if (!isNew || pack == graphics_.end()) return it->second.get();
    const auto& [file, profile] = pack->second;

    std::vector<PictureGroup::Pack> packs;
    const auto add = [&](const std::string& zip, std::string_view language) {
        if (PackPtr pack = Pack(zip)) packs.push_back({zip, std::string(language), std::move(pack)});
    };
    add(file, InternalLanguage);
    PackPtr rest;
    if (language_ != InternalLanguage) {
        // Puts the code before the extension: "kit.zip" becomes "kit.de-DE.zip". It is added after
        // the general pack, which stays in the list.
        add(fmt::format("{}.{}.zip", file.substr(0, file.rfind('.')), language_), language_);
        // Uses the manifest's spelling of the group, since `name` may differ from it in case.
        rest = Pack(fmt::format("{}.{}.zip", pack->first, language_));
    }
    // The general pack is only a substitute here: if the language has its own, the two aren't
    // combined.
    if (!rest) rest = Pack(pack->first + ".zip");
    it->second = std::make_unique<PictureGroup>(pack->first, profile, language_, std::move(packs), rest);
    return it->second.get();
}

void Content::SetLanguage(std::string code) {
    if (code == language_) return;
    language_ = std::move(code);
    // Groups are built for one language, so they are built again on next use. Their packs remain
    // open through kept_.
    groups_.clear();
}

std::optional<PictureSheet> Content::Picture(const std::string& name) {
    const size_t colon = name.find(':');
    // "items:flowers_3" looks for "flowers_3" in the group "items". A name without a colon finds
    // nothing.
    PictureGroup* group = colon == name.npos ? nullptr : Group(name.substr(0, colon));
    return group ? group->Find(name.substr(colon + 1)) : std::nullopt;
}

std::vector<PictureSheet> Content::Pictures(const std::string& group) {
    const PictureGroup* found = Group(group);
    return found ? found->Sheets() : std::vector<PictureSheet>();
}

const GraphProfile* Content::ProfileOf(const std::string& group) {
    const PictureGroup* found = Group(group);
    return found ? &found->Profile() : nullptr;
}

const PictureLayout& Content::Layout(const std::string& group) {
    static const PictureLayout none;
    PictureGroup* found = Group(group);
    return found ? found->Layout() : none;
}

std::optional<std::string> Content::BuiltIn(const std::string& path) {
    return application_ ? application_->GetEntryData(path) : std::nullopt;
}

Json Content::Settings(std::string_view name) {
    Json settings;
    // The defaults come first so that the second file overwrites them: {"a": 1, "b": 2} and then
    // {"b": 3} give a = 1 and b = 3.
    for (const char* end : {"Default", ""}) {
        const auto text = BuiltIn(fmt::format("configs/{}{}.json", name, end));
        const Json read = text ? Json::Parse(*text) : Json(Json::Object());
        for (const auto& [member, value] : *read.AsObject()) settings.Set(member, value);
    }
    return settings;
}

std::vector<std::string> Content::BuiltIns(const std::string& folder) const {
    if (!application_) return {};
    std::vector<std::string> names = application_->EntriesNames();
    // The slash keeps "fonts" from also matching a folder such as "fonts_old".
    std::erase_if(names, [&](const std::string& name) { return !name.starts_with(folder + "/"); });
    std::ranges::sort(names);
    return names;
}

}  // namespace pond
