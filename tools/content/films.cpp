/*
 * Makes videos with sound from storyboards written in Lua. ReadFilm runs a storyboard and records
 * which pictures each frame shows; Encode draws these frames and passes them to FilmEncoder; Mix
 * has sox combine the music and sounds. Results go through Workshop::Made with a key of all their
 * inputs, so that unchanged films needn't be encoded again. ForEachFilm joins these steps for
 * EncodeFilms and AddFilms. The recorded frames point to pictures held by Layers, which must
 * therefore exist until the encoding is done.
 */
#include "tools/content/films.h"

#include "platform/base/math.h"
#include "platform/files/files.h"
#include "platform/lua/state.h"
#include "platform/render/pixels.h"
#include "tools/content/assets.h"
#include "tools/content/film_encoder.h"

namespace {

// Increase when changes in this file affect the result.
constexpr std::string_view Recipe = "films 3\n";

using Table = std::shared_ptr<LuaTable>;

// A picture with its mipmaps, each half the size of the one before.
struct Layer {
    std::vector<gfx::Pixels> sizes;
    float scale = 1;  // pixels per canvas unit of the first one
};

// One picture in one frame. The scale is in frame pixels per canvas unit, the turn in degrees, and
// alpha from 0 to 1.
struct Shown {
    const Layer* layer;
    Vector2 middle;
    float scale, turn, alpha;
};

// Mixes two colours, `part` of 256. Computes two channels at once.
uint32_t Between(uint32_t a, uint32_t b, uint32_t part) {
    // The mask keeps every second byte, so each channel has 16 bits of room and its sum, at most
    // 255 * 256, can't spill into the next. Mixing 200 and 100 with part 64 gives (200 * 192 + 100
    // * 64) >> 8 = 175. The odd channels need no shift back, as their results already land in the
    // upper bytes.
    constexpr uint32_t half = 0x00FF00FF;
    const uint32_t even = ((a & half) * (256 - part) + (b & half) * part) >> 8 & half;
    const uint32_t odd = ((a >> 8 & half) * (256 - part) + (b >> 8 & half) * part) & ~half;
    return even | odd;
}

uint32_t Sample(const gfx::Pixels& picture, float x, float y) {
    // Rounds down, not towards zero: x = -0.5 must give column -1 with 128 of 256 parts of column
    // 0.
    const int column = static_cast<int>(std::floor(x)), row = static_cast<int>(std::floor(y));
    const auto at = [&](int left, int top) -> uint32_t {
        const bool isInside = left >= 0 && top >= 0 && left < picture.width && top < picture.height;
        // Outside the picture everything is transparent, which gives turned and moved pictures
        // smooth edges.
        return isInside ? picture.At(left, top) : 0;
    };
    const auto across = static_cast<uint32_t>((x - static_cast<float>(column)) * 256);
    const auto down = static_cast<uint32_t>((y - static_cast<float>(row)) * 256);
    return Between(Between(at(column, row), at(column + 1, row), across),
                   Between(at(column, row + 1), at(column + 1, row + 1), across), down);
}

void Draw(const Shown& one, gfx::Pixels& frame) {
    // From here on, the scale is frame pixels per pixel of the chosen size.
    float scale = one.scale / one.layer->scale;
    if (scale <= 0 || one.alpha <= 0) return;
    size_t size = 0;
    // Sample reads only four pixels, so strong shrinking would skip some and flicker. A smaller
    // size is taken instead: with 0.25, two steps lead to 0.5 and then 1.
    for (; scale < 0.6f && size + 1 < one.layer->sizes.size(); ++size) scale *= 2;
    const gfx::Pixels& picture = one.layer->sizes[size];
    const float radians = one.turn * Pi / 180, cosine = std::cos(radians), sine = std::sin(radians);
    const Vector2 half = Vector2(static_cast<float>(picture.width), static_cast<float>(picture.height)) * 0.5f;
    // Half the sides of the box around the turned picture, plus a pixel for the soft edge. A
    // picture of 100 x 20 turned by 90 degrees at scale 1 reaches 11 pixels sideways and 51 up and
    // down.
    const float reachX = (std::abs(half.x * cosine) + std::abs(half.y * sine)) * scale + 1;
    const float reachY = (std::abs(half.x * sine) + std::abs(half.y * cosine)) * scale + 1;
    const int left = std::max(0, static_cast<int>(one.middle.x - reachX));
    const int right = std::min(frame.width, static_cast<int>(one.middle.x + reachX) + 1);
    const int top = std::max(0, static_cast<int>(one.middle.y - reachY));
    const int bottom = std::min(frame.height, static_cast<int>(one.middle.y + reachY) + 1);
    const auto opaque = static_cast<uint32_t>(std::clamp(one.alpha, 0.0f, 1.0f) * 256);
    for (int y = top; y < bottom; ++y) {
        for (int x = left; x < right; ++x) {
            // Goes backwards, from each pixel of the frame to its place in the picture, so no
            // pixel is left out. The 0.5 is added for the pixel's centre and subtracted again for
            // Sample, which counts from centres: a picture 2 pixels wide with its middle at 10 has
            // its column 0 exactly at x = 9.
            const float fromX = (static_cast<float>(x) + 0.5f - one.middle.x) / scale;
            const float fromY = (static_cast<float>(y) + 0.5f - one.middle.y) / scale;
            const uint32_t color = Between(0,
                                           Sample(picture, fromX * cosine + fromY * sine + half.x - 0.5f,
                                                  fromY * cosine - fromX * sine + half.y - 0.5f),
                                           opaque);
            const uint32_t alpha = color >> 24;
            if (alpha == 0) continue;
            uint32_t& below = frame.At(x, y);
            // The colour is added without multiplying it by alpha, so pictures must have
            // premultiplied alpha. The shift turns 255 into 256, so that an opaque pixel covers
            // what is below completely.
            below = color + Between(below, 0, alpha + (alpha >> 7));
        }
    }
}

// Loads the game's pictures for the use in films.
class Layers {
  public:
    // Keeps references to both lists, so they must outlive this object.
    Layers(const std::vector<PictureGroup>& groups, const std::vector<std::vector<PictureFile>>& drawn)
        : groups_(groups), drawn_(drawn) {}

    const Layer& Get(const std::string& name) {
        // Each picture is decoded at its first use. The returned reference stays valid when more
        // are added, because a std::map doesn't move its entries.
        const auto [found, isNew] = layers_.try_emplace(name);
        if (isNew) found->second = Read(name);
        return found->second;
    }
    // A digest of the picture's file, to detect changes.
    std::string Digest(const std::string& name) const { return Md5(Find(name).second->bytes); }

  private:
    std::pair<const Picture*, const PictureFile*> Find(const std::string& name) const {
        const std::string group = name.substr(0, name.find(':')), own = name.substr(group.size() + 1);
        // Both lists must have the same order of groups, since the files of group i are looked up
        // in drawn_[i].
        for (size_t i = 0; i < groups_.size(); ++i) {
            if (groups_[i].name != group) continue;
            const auto picture = std::ranges::find(groups_[i].pictures, own, &Picture::name);
            const auto file = std::ranges::find(drawn_[i], own + ".webp", &PictureFile::name);
            if (picture != groups_[i].pictures.end() && file != drawn_[i].end()) return {&*picture, &*file};
        }
        throw BuildError(fmt::format("there is no picture '{}'", name));
    }
    Layer Read(const std::string& name) const {
        const auto [picture, file] = Find(name);
        Layer layer{.scale = picture->scale};
        layer.sizes.push_back(gfx::Decode(file->bytes).value());
        // Stops when the shorter side is 16 or less: 100 x 40 is followed by 50 x 20 and 25 x 10.
        while (std::min(layer.sizes.back().width, layer.sizes.back().height) > 16)
            layer.sizes.push_back(gfx::Halved(layer.sizes.back()));
        return layer;
    }

    const std::vector<PictureGroup>& groups_;
    const std::vector<std::vector<PictureFile>>& drawn_;
    std::map<std::string, Layer> layers_;
};

struct Film {
    std::string name, music;
    int width = 0, height = 0, rate = 24;
    double seconds = 0;
    std::vector<std::pair<double, std::string>> sounds;  // start in seconds, and name
    std::vector<std::vector<Shown>> frames;
    std::set<std::string> pictures;
};

// Runs a storyboard and collects its frames.
Film ReadFilm(const Workshop& workshop, const std::string& file, const std::string& source, Layers& layers) {
    Film film;
    // Both functions below share this frame: `show` adds to it while a storyboard's `draw` runs,
    // and `film` then moves it to the list.
    std::vector<Shown> frame;
    LuaState lua(file);
    lua.SetVariadic("show", [&](std::span<const Value> a) {
        const auto number = [&](size_t i, float otherwise) {
            return i < a.size() && !a[i].IsNothing() ? a[i].To<float>() : otherwise;
        };
        const auto name = a[0].To<std::string>();
        film.pictures.insert(name);
        // The arguments after the name are x, y, scale, turn and alpha. Those left out or nil get
        // 0, 0, 1, 0 and 1. Later calls are drawn over earlier ones.
        frame.push_back({&layers.Get(name), {number(1, 0), number(2, 0)}, number(3, 1), number(4, 0), number(5, 1)});
        return std::vector<Value>();
    });
    lua.SetVariadic("film", [&](std::span<const Value> arguments) {
        const auto table = arguments[0].To<Table>();
        film.name = table->Get(1).To<std::string>();
        film.width = table->Get("w").To<int>();
        film.height = table->Get("h").To<int>();
        film.rate = table->Get("rate").To<int>();
        film.seconds = table->Get("seconds").To<double>();
        film.music = table->Get("music").To<std::string>();
        for (const auto& [key, value] : table->Get("sounds").To<Table>()->GetData()) {
            const auto sound = value.To<Table>();
            film.sounds.emplace_back(sound->Get(1).To<double>(), sound->Get(2).To<std::string>());
        }
        const auto draw = table->Get("draw").To<std::shared_ptr<LuaFunction>>();
        // A part of a frame counts as a whole one: 2.5 seconds at 24 per second are 60 frames, and
        // 1.01 seconds are 25. The time is calculated from the index, so that rounding errors
        // don't add up.
        for (int i = 0; i < film.seconds * film.rate; ++i) {
            draw->Call(static_cast<double>(i) / film.rate);
            film.frames.push_back(std::exchange(frame, {}));
        }
        return std::vector<Value>();
    });
    try {
        lua.Run(source, file);
    } catch (const std::runtime_error& error) {
        throw workshop.ScriptMistake(error.what());
    }
    return film;
}

std::string Encode(const Film& film) {
    FilmEncoder encoder(film.width, film.height, film.rate);
    // Pictures can be drawn independently, but must be encoded in order. Groups limit the memory:
    // 48 frames of 1280 x 720 pixels with 4 bytes each take about 177 MB.
    constexpr size_t atOnce = 48;
    for (size_t first = 0; first < film.frames.size(); first += atOnce) {
        std::vector<gfx::Pixels> drawn(std::min(atOnce, film.frames.size() - first));
        ForAll(drawn.size(), [&](size_t i) {
            drawn[i] = gfx::Pixels(film.width, film.height);
            // Opaque black, the background wherever nothing is shown.
            std::ranges::fill(drawn[i].data, 0xFF000000);
            for (const Shown& one : film.frames[first + i]) Draw(one, drawn[i]);
        });
        // The last picture is that of the whole film, not of the group: with 100 frames it is the
        // fourth of the third group, 96 + 3 + 1.
        for (size_t i = 0; i < drawn.size(); ++i) encoder.Add(drawn[i], first + i + 1 == film.frames.size());
    }
    return encoder.Take();
}

// Mixes the music with all sounds.
std::string Mix(const Workshop& workshop, const Film& film, const Packs& packs) {
    const std::filesystem::path folder = workshop.NewFolder();
    // sox can't read a path with a space in an inner command.
    std::string command = "cd \"$1\" && sox -R -m", state;
    // Files are numbered, so that names of sounds needn't be quoted for the shell.
    int count = 0;
    const auto add = [&](const std::string& name, const std::string& effects) {
        const std::string* bytes = packs.FindSound(name);
        if (!bytes) throw BuildError(fmt::format("film '{}': there is no sound '{}'", film.name, name));
        const std::string file = fmt::format("{}.ogg", count++);
        files::Write(folder / file, *bytes).value();
        // Brings every input to the same rate and number of channels, which the outer sox needs to
        // mix them.
        command += fmt::format(" '|sox -R {} -r 44100 -c 2 -p {}'", file, effects);
        // Collects what determines the result: the content of each sound and what is done with it,
        // but not its name.
        state += fmt::format("{} {}\n", Md5(*bytes), effects);
    };
    // Fades in for 0.2 seconds and out over the last 1.8: in a film of 30 seconds, from 28.2 on.
    add(film.music, fmt::format("trim 0 {0} fade t 0.2 {0} 1.8", film.seconds));
    // Makes the sound 5 dB quieter and puts silence before it, so that it starts at its time.
    for (const auto& [when, name] : film.sounds) add(name, fmt::format("gain -5 pad {}", when));
    // The trim cuts sounds that outlast the film. The gain then sets the loudest point to -2 dB,
    // however many inputs there are.
    command += fmt::format(" -r 32000 -C 3 -t ogg \"$0\" trim 0 {} gain -n -2", film.seconds);
    // The options of the outer command and the conversion aren't in the key, so changing them
    // requires a new Recipe.
    std::string mixed = workshop.Made(std::string(Recipe) + state + std::to_string(film.seconds),
                                      [&] { return workshop.Run({"sh", "-c", command, "OUTPUT", folder}, ".ogg"); });
    std::filesystem::remove_all(folder);
    return mixed;
}

// Calls `take` for each storyboard with its file, the film, and its encoded video.
void ForEachFilm(const Workshop& workshop, const std::vector<PictureGroup>& groups,
                 const std::vector<std::vector<PictureFile>>& drawn,
                 const std::function<void(const std::filesystem::path&, const Film&, std::string)>& take) {
    Layers layers(groups, drawn);
    for (const std::filesystem::path& file : FilesBelow(workshop.sources / "films")) {
        if (file.extension() != ".lua") continue;
        const std::string source = Workshop::Read(file);
        // Runs even if the video has been made before, since only the run tells which pictures
        // belong in the key and which sounds in the mix.
        const Film film = ReadFilm(workshop, file.lexically_relative(workshop.sources), source, layers);
        std::string state = std::string(Recipe) + source;
        // The source only names pictures, so their digests are needed to notice a picture that was
        // redrawn.
        for (const std::string& picture : film.pictures) state += picture + layers.Digest(picture);
        take(file, film, workshop.Made(state, [&] { return Encode(film); }));
    }
}

}  // namespace

void EncodeFilms(const Workshop& workshop, const std::vector<PictureGroup>& groups,
                 const std::vector<std::vector<PictureFile>>& drawn) {
    // Ignores the videos: the purpose is that Made has them when AddFilms asks with the same keys.
    ForEachFilm(workshop, groups, drawn, [](auto&, auto&, const std::string&) {});
}

void AddFilms(const Workshop& workshop, const std::vector<PictureGroup>& groups,
              const std::vector<std::vector<PictureFile>>& drawn, Packs& packs) {
    constexpr auto bundle = "video_films", path = "Assets/GameData/video/films/";
    std::string list;
    // Mix looks for the sounds in `packs`, so they must have been added before.
    ForEachFilm(workshop, groups, drawn, [&](const std::filesystem::path& file, const Film& film, std::string encoded) {
        packs.AddAsset(bundle, path + film.name + ".ogv.bytes", std::move(encoded));
        packs.AddAsset(bundle, path + film.name + ".ogg", Mix(workshop, film, packs));
        // Subtitles are found by the name of the storyboard's file, intro.srt.txt beside
        // intro.lua, but shipped under the name that the storyboard gives the film.
        const auto subtitles = std::filesystem::path(file).replace_extension(".srt.txt");
        if (std::filesystem::exists(subtitles))
            packs.AddAsset(bundle, path + film.name + ".srt.txt", Workshop::Read(subtitles));
        list += film.name + "\n";
    });
    // Written after the loop, when the names of all films are known, one on each line.
    packs.AddAsset(bundle, std::string(path) + "list.txt", list);
    packs.AddKeyPath("Video", "films", path);
}
