// Loads single pictures that aren't in an atlas: an asset PATH.FORMAT.bytes, or the data of an external photo.
//     TextureLoader::LoadTexture(photo, GraphResourcesFormat::Jng)      // takes plain JPEG too
// If a texture can't be read, logs an error and returns null. Main thread only.
#pragma once
#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "platform/base/action.h"
#include "platform/base/task.h"
#include "platform/content/graph_profile.h"
#include "platform/render/sprites.h"

namespace DeduzUrazod::TextureLoader {

using Texture = std::shared_ptr<const gfx::Sprite>;

Texture LoadTexture(const std::string& path, GraphResourcesFormat format, bool suppressNotFound = false);
Texture LoadTexture(std::span<const std::byte> data, GraphResourcesFormat format);
// Decodes on a background thread. `onComplete` receives the texture, or null on failure. It isn't called for
// unsupported formats.
Task<> LoadTextureAsync(Owner& owner, std::string path, GraphResourcesFormat format, Action<Texture> onComplete = {},
                        bool suppressNotFound = false);
// Returns a texture for each path, in the same order.
std::vector<Texture> LoadTextures(const std::vector<std::string>& paths, GraphResourcesFormat format,
                                  bool suppressNotFound = false);

}  // namespace DeduzUrazod::TextureLoader
