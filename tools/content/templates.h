// Turns content/templates/**.lua into the flat trees that the game loads. How the sources are written stands in
// docs/templates.md.
//
// A flat tree is a text of JSON lines, one object a line, parents first, siblings in drawing order:
//     {"path":"WinInventory/column/btnOk","anchors":[0,1,1,1],"pos":[0,-20],"size":[0,72],"pivot":[0.5,1],"has":[...]}
// Defaults are left out:
//     path     begins with the template's name; names are unique among siblings
//     anchors  x0 y0 x1 y1, shares of the parent's rectangle (0.5 each); y points up
//     pos      of the pivot, from its place between the anchors
//     size     what the rectangle has beyond the anchors' distance
//     pivot    (0.5 0.5)
//     turn     in degrees, against the clock
//     scale    one number, or x and y
//     off      true: switched off at first
//     has      the components in order: {"is":"Full.Name", field: value, ...}
//
// Values are written as platform/types/json.h reads them, but by the fields' own names, and references are texts:
//     "column/row/btnOk"  an object of the same tree, or its component of the field's type. The path counts from the
//                         root, which itself is "."
//     "@rowPrefab"        a template of the same file. Its lines follow those of the main tree, their paths begin with
//                         "@rowPrefab", and its own references count from that root
//     "parts/reward"      the template of another file. No object of the tree has such a path
// A field for a canvas is left out where none lies above it: it takes the canvas into which the template is copied.
// Pictures, texts and sounds are no references but names: "group:name".
//
// Files are named like their objects: scenes/merge_game.scene, win_prefabs/WinInventory.template,
// effects/merge_item.template. NAME.sample beside them is the same tree with what a player would see in it, and without
// the program's own components: only for looking at.
#pragma once

struct TemplateError {
    std::string file;  // as given, from the folder on
    int line = 0;      // 0: the file as a whole
    std::string text;
};

// Things that templates may name. A size is in canvas units.
struct KnownPicture {
    float width = 0, height = 0;
    float left = 0, top = 0, right = 0, bottom = 0;  // what never stretches
    std::array<float, 4> margin{};  // left, top, right, bottom: shadows and light reach so far beyond it
};
struct TemplateSources {
    std::filesystem::path folder;                  // content/templates
    std::filesystem::path types;                   // what `pondra --types FILE` wrote
    std::filesystem::path font;                    // for the widths of texts: Fredoka 600. Without it they are guessed
    std::map<std::string, KnownPicture> pictures;  // by "group:name"; the drawn ones of frames.lua needn't be here
    std::set<std::string> sounds;                  // "group:name"
    std::map<std::string, std::string> texts;      // "group:KEY" to what stands there in English
    std::filesystem::path kept;                    // a file for the next build, which then makes only what changed
};

struct BuiltTemplates {
    std::map<std::string, std::string> files;  // by path, with samples beside them; none if something is wrong
    std::vector<TemplateError> errors;         // in the order of files and lines
};
BuiltTemplates BuildTemplates(const TemplateSources& sources);

// The folder of its part in Lua: a change there changes what is built.
std::filesystem::path TemplateTools();

// Every template with its samples as an SVG, by its path ("win_prefabs/WinInventory"). The pictures in it lie beside it
// as "kit/card.png", as WritePictures makes them; the font is called Fredoka.
std::map<std::string, std::string> DrawTemplates(const TemplateSources& sources);
