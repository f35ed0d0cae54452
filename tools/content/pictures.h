// The game's pictures, as the lists in content/pictures describe them: drawn, packed and written as graphics packs.
//
// Every picture is a file of its own: the game loads what it shows, and puts small ones side by side itself. A picture
// may reach beyond its object's rectangle by its margin, for shadows and light.
#pragma once
#include "tools/content/workshop.h"

struct Sides {
    float left = 0, top = 0, right = 0, bottom = 0;
};
struct Picture {
    std::string name;
    float width = 0, height = 0;  // canvas units, without the margin
    Sides margin;
    Sides corners;              // what never stretches, from the rectangle's edges
    bool tile = false;          // repeated instead of stretched
    float scale = 2;            // pixels for each canvas unit
    std::vector<float> middle;  // where it lies, from the middle of the screen, y up; empty for most
    std::string svg;
};
struct PictureGroup {
    std::string name;
    bool single = false;  // its pictures are counted one by one in the game, not as a whole
    int quality = 100;    // of the WebP; 100 is exact
    std::vector<Picture> pictures;
};

// Throws BuildError for what is wrong in a list.
std::vector<PictureGroup> ListPictures(const Workshop& workshop);

struct PictureFile {
    std::string name;  // within the pack
    std::string bytes;
};
// Sprite lists (NAME.sprites) and their textures (NAME.webp) of each group. No group waits for the large pictures of
// another.
std::vector<std::vector<PictureFile>> DrawPictures(const Workshop& workshop, const std::vector<PictureGroup>& groups);

// The drawn pictures as FOLDER/GROUP/NAME.png, for looking at.
void WritePictures(const Workshop& workshop, const std::vector<PictureGroup>& groups,
                   const std::filesystem::path& folder);

// borders.json of a group, empty when nothing in it stretches. Pixels, with the margin.
std::string BordersOf(const PictureGroup& group);

// layouts@2x.list of a group, empty when none of its pictures has a place. Pixels.
std::string LayoutOf(const PictureGroup& group);

constexpr int PixelsPerUnit = 2;  // what the packs are made for
