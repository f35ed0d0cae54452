// Compiles content/templates/**.lua to the flat trees that the game loads. docs/templates.md describes the sources.
//
// A flat tree consists of JSON lines, one for each object, parents first, siblings in drawing order:
//     {"path":"WinInventory/column/btnOk","anchors":[0,1,1,1],"pos":[0,-20],"size":[0,72],"pivot":[0.5,1],"has":[...]}
// Defaults are omitted:
//     path     begins with the template's name; names are unique among siblings
//     anchors  x0 y0 x1 y1, fractions of the parent's rectangle (default 0.5 each); y points up
//     pos      the position of the pivot, relative to its reference point between the anchors
//     size     the size of the rectangle minus the distance of the anchors
//     pivot    (default 0.5 0.5)
//     turn     counterclockwise rotation in degrees
//     scale    one number, or x and y
//     off      true: initially inactive
//     has      the components in order: {"is":"Full.Name", field: value, ...}
//
// Values have the format of platform/types/json.h, but with the fields' names in Describe(), and references are strings:
//     "column/row/btnOk"  an object of the same tree, or its component of the field's type. The path is relative to the
//                         root, which itself is "."
//     "@rowPrefab"        a template of the same file. Its lines follow those of the main tree, with paths that begin with
//                         "@rowPrefab"; references in it are relative to its own root
//     "parts/reward"      the template of another file. No object of the tree has such a path
// A field for a canvas is omitted if there is none above the object: it is set to the canvas into which the template is
// copied. Pictures, texts and sounds aren't references but names: "group:name".
//
// Files are named after their objects: scenes/merge_game.scene, win_prefabs/WinInventory.template,
// effects/merge_item.template. NAME.sample beside them is the same tree with sample data and without the game's own
// components, for previews only.
#pragma once
#include <array>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

struct TemplateError {
    std::string file;  // relative to the templates folder
    int line = 0;      // 0: concerns the whole file
    std::string text;
};

// Resources that templates may refer to. Sizes are in canvas units.
struct KnownPicture {
    float width = 0, height = 0;
    float left = 0, top = 0, right = 0, bottom = 0;  // the parts that don't stretch
    std::array<float, 4> margin{};  // left, top, right, bottom: for shadows and light beyond the rectangle
};
struct TemplateSources {
    std::filesystem::path folder;                  // content/templates
    std::filesystem::path types;                   // output of `pondra --types FILE`
    std::filesystem::path font;                    // to measure texts: Fredoka 600. Estimated without it
    std::map<std::string, KnownPicture> pictures;  // by "group:name"; those of frames.lua may be missing
    std::set<std::string> sounds;                  // "group:name"
    std::map<std::string, std::string> texts;      // "group:KEY" to the English text
    std::filesystem::path kept;                    // cache for the next build, which rebuilds only what has changed
};

struct BuiltTemplates {
    std::map<std::string, std::string> files;  // by path, including samples; empty if there are errors
    std::vector<TemplateError> errors;         // sorted by file and line
};
BuiltTemplates BuildTemplates(const TemplateSources& sources);

// The folder of the part written in Lua. Changes there affect the result.
std::filesystem::path TemplateTools();

// Draws every template with its sample data as an SVG, by path ("win_prefabs/WinInventory"). Pictures are referred to
// as "kit/card.png", as written by WritePictures; the font is called Fredoka.
std::map<std::string, std::string> DrawTemplates(const TemplateSources& sources);
