// Turns content/templates/**.lua into the flat trees that the game loads. How the sources are written:
// docs/templates.md.
//
// A flat tree is a text of JSON lines, one object a line, parents first, siblings in drawing order. Left out is what
// has its default:
//     {"path":"WinBag/column/btnMore","anchors":[0,1,1,1],"pos":[0,-20],"size":[0,72],"pivot":[0.5,1],"off":true,"has":[...]}
//   path     begins with the template's name. Names are unique among siblings
//   anchors  x0 y0 x1 y1, shares of the parent's rectangle (0.5 each). y points up
//   pivot    (0.5 0.5)   pos  of the pivot, from the same share of the anchors' rectangle   size  added to that
//   rectangle turn     in degrees, against the clock   scale  one number, or x and y   off  switched off at first has
//   the components in order: {"is":"Full.Name", field: value, ...}, only fields that the template sets
//
// The values of fields are written as platform/base/json.h reads them (enumerations as whole numbers, colours and
// points as objects by their fields), but by the field's own name, and references are texts:
//   "column/row/btnOk"  an object of the same tree, or its component of the field's type; the path is from the root,
//   and
//                       the root itself is "."
//   "@rowPrefab"        a template of the same file. Its lines follow the main tree's, their paths begin with
//   "@rowPrefab",
//                       and its own references are paths from that root
//   "parts/reward"      the template of another file. No object of the tree has such a path: the builder makes sure
// Lists of references are lists of texts. Pictures, texts, sounds and fonts are no references but names: "group:name",
// "KEY" with its group beside it, "group:sound".
//
// The kit (content/templates/kit.lua) is the only one that writes the platform's own components. It asks of them:
//   Canvas  Group (alpha, taps)  Pointer (takes taps and drags, draws nothing)  Clip (cuts children at its edges)
//   Image   sprite "group:name", color; stretches between the corners that the picture names, or repeats it if the
//           picture is a tile; fill (0 to 1) and fillKind; taps: it catches the pointer
//   Text    text, or key and group; size, color, outline (colour; its width is 0.095 of the size), align, valign, wrap,
//           fit (shrinks to that share at most), weight
//   Row  Column  Grid   gap, pad, align, reverse; cell, columns. They place active children in order. A child's size is
//           what its LayoutItem says, else what its content needs (Text, Row, Column, Grid), else its own. fitsWidth,
//           fitsHeight: where no parent places it, its own size follows its content
//   LayoutItem  width, height; wide, tall: its share of what is left; free: steps out of the order
//   Button  Toggle  Slider  TextInput  ScrollView  Skeleton  Particles
//
// Files: scenes/merge_game.scene, win_prefabs/WinBag.template, effects/merge_flash.template: named like the object,
// also if one source returned several. NAME.sample beside them is the same tree once more with what a player would see
// in it, without the program's own components: only for looking at.
#pragma once

struct TemplateError {
    std::string file;  // as given, from the folder on
    int line = 0;      // 0: the file as a whole
    std::string text;
};

// What templates may name. A size is in canvas units.
struct KnownPicture {
    float width = 0, height = 0;
    float left = 0, top = 0, right = 0, bottom = 0;  // what never stretches
};
struct TemplateSources {
    std::filesystem::path folder;                  // content/templates
    std::filesystem::path types;                   // what `pondra --types FILE` wrote
    std::filesystem::path font;                    // for the widths of texts: Fredoka 600. Without it they are guessed
    std::map<std::string, KnownPicture> pictures;  // by "group:name"; the drawn ones of frames.lua needn't be here
    std::set<std::string> sounds;                  // "group:name"
    std::map<std::string, std::string> texts;      // "group:KEY" to what stands there in English
};

// Builds all of them into `output`, which then holds nothing else, and returns everything that is wrong, in the order
// of files and lines. With an error nothing is written.
std::vector<TemplateError> BuildTemplates(const TemplateSources& sources, const std::filesystem::path& output);

// Where its part in Lua lies: a change there changes what is built.
std::filesystem::path TemplateTools();

// Every template with its samples as an SVG, to look at without the game: by its path, "win_prefabs/WinBag". Pictures are
// "kit/card.png" and so on, as WritePictures makes them; the font is called Fredoka.
std::map<std::string, std::string> DrawTemplates(const TemplateSources& sources);
