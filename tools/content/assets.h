// Everything of the content that isn't a picture or a sound, and where it lies for the game:
//     templates/scenes/NAME.lua          Assets/GameData/scenes/NAME/NAME.scene; NAME.txt beside it: strings.txt there
//     templates/win_prefabs/NAME.lua     Assets/GameData/win_prefabs/NAME.template, with NAME.txt beside it; other
//                                        folders likewise, but for their texts:
//     templates/**/NAME.txt              Assets/GameData/ui/_locale/NAME.txt: texts
//     data/**                            Assets/GameData/**, as it is
//     scripts/**                         _scripts.zip, as it is
//     application/**, database/**        what the program itself carries, with its fonts
#pragma once
#include "tools/content/packs.h"

// All files below a folder, sorted; none where there is no folder.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder);

// Throws BuildError with everything that is wrong in the templates.
void AddTemplates(const Workshop& workshop, const std::filesystem::path& types,
                  const std::vector<PictureGroup>& pictures, const std::set<std::string>& sounds, Packs& packs);
// Draws every template with its samples into a folder, to look at: WinInventory.png.
void WriteTemplatePictures(const Workshop& workshop, const std::filesystem::path& types,
                           const std::filesystem::path& folder);
void AddTexts(const Workshop& workshop, Packs& packs);
void AddScripts(const Workshop& workshop, Packs& packs);
void AddApplication(const Workshop& workshop, Packs& packs);
