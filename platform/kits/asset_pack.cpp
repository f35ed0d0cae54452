/*
 * Looks for a pack's assets in a zip archive in the kits' content folder. The constructor makes
 * the request, GetStatus() derives the status from that task, and Find() touches the archive only
 * once the status is Available.
 */
#include "platform/kits/asset_pack.h"

#include "platform/outside/kit.h"
#include "platform/zip/zip.h"

namespace pond {

static constexpr Kit kit("packs");

// Available immediately, as after any installation, unless the settings file answers otherwise.
AssetPack::AssetPack(std::string name) : name_(std::move(name)) {
    if (kit.HasAnswer("Request"))
        request_ = kit.Request("Request", {{"pack", name_}});
    else
        kit.LogCall("Request", {{"pack", name_}});
}

AssetPack::Status AssetPack::GetStatus() const {
    if (!request_.IsDone()) return Status::Pending;
    const TaskState* state = request_.State();
    // A task without a state was never requested, which counts as available. One that ended in any
    // way but Done has failed.
    return !state || state->status == TaskState::Done ? Status::Available : Status::Failed;
}

std::optional<std::filesystem::path> AssetPack::Find(std::string_view asset) const {
    if (GetStatus() != Status::Available) return {};
    auto file = KitsContentFolder() / (name_ + ".zip");
    ZipReader reader;
    if (!std::filesystem::exists(file) || !reader.OpenFile(file)) return {};
    // For the pack "base" and the asset "a.png", this looks for "assets/assetpack/a.png" in
    // base.zip.
    if (!reader.LocateEntry(fmt::format("assets/assetpack/{}", asset))) return {};
    return file;
}

}  // namespace pond
