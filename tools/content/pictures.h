// The game's pictures, as described by the lists in content/pictures: drawn, packed and written as graphics packs.
//
// Every picture has a file of its own: the game loads only those that it shows, and combines small ones in atlases itself.
// A picture may extend beyond the rectangle of its object by its margin, for shadows and light.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "tools/content/workshop.h"

struct Sides {
    float left = 0, top = 0, right = 0, bottom = 0;
};
struct Picture {
    std::string name;
    float width = 0, height = 0;  // canvas units, without the margin
    Sides margin;
    Sides corners;              // the parts that don't stretch, from the rectangle's edges
    bool tile = false;          // repeated instead of stretched
    float scale = 2;            // pixels per canvas unit
    std::vector<float> middle;  // position relative to the centre of the screen, y up; empty for most pictures
    std::string svg;
};
struct PictureGroup {
    std::string name;
    bool single = false;  // the game loads and releases its pictures individually, not as a group
    int quality = 100;    // of the WebP; 100 is lossless
    std::vector<Picture> pictures;
};

// Throws BuildError for errors in a list.
std::vector<PictureGroup> ListPictures(const Workshop& workshop);

struct PictureFile {
    std::string name;  // within the pack
    std::string bytes;
};
// Returns the sprite lists (NAME.sprites) and textures (NAME.webp) of each group. Draws on several threads.
std::vector<std::vector<PictureFile>> DrawPictures(const Workshop& workshop, const std::vector<PictureGroup>& groups);

// Returns the rendered picture of an emoji, given by its code point or name.
std::filesystem::path EmojiFile(const Workshop& workshop, std::string_view code);

// Writes the pictures as FOLDER/GROUP/NAME.png, for previews.
void WritePictures(const Workshop& workshop, const std::vector<PictureGroup>& groups,
                   const std::filesystem::path& folder);

// Returns borders.json of a group in pixels, including margins; empty if nothing in it stretches.
std::string BordersOf(const PictureGroup& group);

// Returns layouts@2x.list of a group in pixels; empty if none of its pictures has a position.
std::string LayoutOf(const PictureGroup& group);

constexpr int PixelsPerUnit = 2;  // the resolution of the packs
