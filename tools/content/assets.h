// All content except pictures and sounds, and the path of each file in the game:
//     templates/scenes/NAME.lua          Assets/GameData/scenes/NAME/NAME.scene, and the texts of NAME.txt in strings.txt
//     templates/win_prefabs/NAME.lua     Assets/GameData/win_prefabs/NAME.template, and NAME.txt beside it
//     templates/FOLDER/NAME.lua          Assets/GameData/FOLDER/NAME.template
//     templates/**/NAME.txt              Assets/GameData/ui/_locale/NAME.txt, except for scenes and win_prefabs
//     data/**                            Assets/GameData/**, unchanged. Each video/GROUP/ is a group of videos
//     scripts/**                         _scripts.zip, unchanged
//     application/**, database/**        part of the application itself, with its fonts
// An event can have its own folders "scenes" and "win_prefabs": templates/fair/scenes/NAME.lua
#pragma once
#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "tools/content/packs.h"

// Returns all files below a folder, sorted; an empty list if the folder doesn't exist.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder);

// Throws a BuildError that lists all errors in the templates.
void AddTemplates(const Workshop& workshop, const std::filesystem::path& types,
                  const std::vector<PictureGroup>& pictures, const std::set<std::string>& sounds, Packs& packs);
// Draws every template with its sample data to a folder, for previews: WinInventory.png.
void WriteTemplatePictures(const Workshop& workshop, const std::filesystem::path& types,
                           const std::filesystem::path& folder);
void AddTexts(const Workshop& workshop, Packs& packs);
void AddScripts(const Workshop& workshop, Packs& packs);
void AddApplication(const Workshop& workshop, Packs& packs);
