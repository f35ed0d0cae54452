// Sheets: textures with several pictures, and the lists that describe them. Each line is one picture; lengths are in
// pixels, from the texture's upper left corner:
//     {wrap}                                                             only as the first line: the texture repeats
//     close {Rect=4 4 152 160; Margin=16 24 16 12}                       a shadow reaches beyond its object's rectangle
//     squares {Rect=0 0 40 40; Size=40 40}                               it is repeated to fill its object
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/namespace.h"

namespace pond {

// A picture within a texture. All lengths are in pixels; x and y count from the texture's upper left corner.
struct SheetPicture {
    struct Sides {
        int left = 0, top = 0, right = 0, bottom = 0;
    };
    std::string name;
    int x = 0, y = 0, width = 0, height = 0;
    Sides border;         // edges that never stretch; if all are 0, the whole picture stretches
    Sides margin;         // extent beyond its object's rectangle, for shadows; included in x to height and border
    bool isTile = false;  // it is repeated to fill its object
    int wholeWidth = 0, wholeHeight = 0;  // before transparent edges were removed
};

// A texture and its pictures.
struct PictureSheet {
    std::string name;      // "items:flowers_3"
    std::string location;  // of the texture, for log messages: "items_webp@2x.zip:flowers_3.webp"
    std::string language;  // "en-US"
    std::string texture;   // content of the texture's file
    std::string alpha;     // the same for its alpha, if the texture's format has none
    float pixelsPerUnit = 2;
    std::vector<SheetPicture> pictures;
};

// Adds the pictures of a list. A line that can't be parsed ends the list and is logged as an error. For an invalid
// number, logs an error, removes all pictures and returns false.
bool ReadSpriteList(std::string_view list, PictureSheet& sheet);
// Checks the pictures against the texture's size, and logs errors. A picture that begins outside of the texture ends
// the list; one that extends beyond it gets a size of 0.
void KeepWithin(int width, int height, PictureSheet& sheet);

}  // namespace pond
