// A texture with pictures on it, and the list that tells where they are. A line is a picture, lengths are pixels from the
// texture's upper left corner:
//     {wrap}                                                             only as the first line: the texture repeats
//     close {Rect=4 4 152 160; Margin=16 24 16 12}                       a shadow reaches beyond its object's rectangle
//     squares {Rect=0 0 40 40; Size=40 40}                               it fills its object by being repeated
#pragma once
#include <string>
#include <string_view>
#include <vector>

// A picture within a texture. All lengths are pixels; x and y count from the texture's upper left corner.
struct SheetPicture {
    struct Sides {
        int left = 0, top = 0, right = 0, bottom = 0;
    };
    std::string name;
    int x = 0, y = 0, width = 0, height = 0;
    Sides border;  // what never stretches; all 0: the picture stretches as a whole
    Sides margin;  // how far it reaches beyond its object's rectangle, for shadows; counted in x to height and border
    bool isTile = false;                  // the texture repeats within the size
    int wholeWidth = 0, wholeHeight = 0;  // before empty edges were cut away
};

// A texture and what is on it.
struct PictureSheet {
    std::string name;      // "items:flowers_3"
    std::string place;     // of the texture, for messages: "items_webp@2x.zip:flowers_3.webp"
    std::string language;  // "en-US"
    std::string texture;   // the file
    std::string alpha;     // the file with its alpha, where the texture's format has none
    float pixelsPerUnit = 2;
    std::vector<SheetPicture> pictures;
};

// Adds the pictures of a list. A line that can't be read ends it, with an error line. False, also with one, for a number
// that is none: then no picture counts.
bool ReadSpriteList(std::string_view list, PictureSheet& sheet);
// For when the texture's size is known: a picture that begins outside of it ends the list, with an error line; one that
// only reaches beyond it is left without a size.
void KeepWithin(int width, int height, PictureSheet& sheet);
