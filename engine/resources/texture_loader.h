// Pictures that come alone and not on a pack's atlas: an asset PATH.FORMAT.bytes, or the bytes of a photo from outside.
//     TextureLoader::LoadTexture(photo, GraphResourcesFormat::Jng)      // takes plain JPEG too
// A texture that can't be read is null, with an error line. Main thread only.
#pragma once
#include <vector>

#include "platform/base/action.h"
#include "platform/base/task.h"
#include "platform/content/graph_profile.h"
#include "platform/render/sprites.h"

namespace DeduzUrazod::TextureLoader {

using Texture = std::shared_ptr<const gfx::Sprite>;

Texture LoadTexture(const std::string& path, GraphResourcesFormat format, bool suppressNotFound = false);
Texture LoadTexture(std::span<const std::byte> data, GraphResourcesFormat format);
// Threads decode it. `onComplete` hears of the texture, or of null; never for a format without a reader.
Task<> LoadTextureAsync(Owner& owner, std::string path, GraphResourcesFormat format, Action<Texture> onComplete = {},
                        bool suppressNotFound = false);
// A texture for each path, in their order.
std::vector<Texture> LoadTextures(const std::vector<std::string>& paths, GraphResourcesFormat format,
                                  bool suppressNotFound = false);

}  // namespace DeduzUrazod::TextureLoader
