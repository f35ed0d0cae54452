/*
 * Feeds arbitrary bytes to the readers of sounds, pictures, sprite lists, films and subtitles, and
 * uses what they accept: clips are played into memory, pictures halved, films advanced. The jng
 * and film targets first repair checksums in a copy of the input, so that changed bytes get past
 * that check to the code behind it.
 */
#include <ogg/ogg.h>
#include <zlib.h>

#include <numeric>

#include "engine/extras/media/subtitles.h"
#include "platform/audio/openal/player.h"
#include "platform/content/sprite_list.h"
#include "platform/render/readers/readers.h"
#include "platform/video/film.h"
#include "tests/fuzz/fuzz.h"

using namespace pond;

static const FuzzTarget oggTarget("ogg", [](std::string_view bytes) {
    const auto clip = audio::ReadClip("x", std::string(bytes));
    if (!clip) return;
    audio::OpenAlPlayer player(audio::OpenAlPlayer::Device::Memory);
    audio::VoiceSettings settings;
    // The length of the input picks the settings, so the clip needs no extra bytes for them. With
    // 5 bytes it is looped, and the third argument of Start is 2 * 0.4 = 0.8.
    settings.isLooped = bytes.size() % 2 == 1;
    double now = 100;
    player.Start(1, *clip, static_cast<double>(bytes.size() % 3) * 0.4, settings, now);
    std::vector<int16_t> samples(8820);
    for (int i = 0; i < 8; ++i) {
        player.Step(now += 0.1);
        player.Render(samples);
    }
});

static void Check(const gfx::Reading& pixels) {
    if (!pixels) return;
    // The cast comes before the multiplication, so the product is computed as size_t and large
    // sides don't overflow an int.
    Insist(pixels->data.size() == static_cast<size_t>(pixels->width) * pixels->height);
    if (std::min(pixels->width, pixels->height) > 1 && std::max(pixels->width, pixels->height) < 300)
        gfx::Halved(*pixels);
}

static const FuzzTarget pictureTarget("picture", [](std::string_view bytes) {
    Check(gfx::Decode(std::as_bytes(std::span(bytes))));
});
static const FuzzTarget pvrTarget("pvr",
                                  [](std::string_view bytes) { Check(gfx::ReadPvr(std::as_bytes(std::span(bytes)))); });

// Corrects the checksums first, since no fuzzer would find them.
static const FuzzTarget jngTarget("jng", [](std::string_view bytes) {
    std::string file(bytes);
    // Reads four bytes with the highest first: 0, 0, 1, 2 give 258.
    const auto number = [&](size_t offset) {
        uint32_t value = 0;
        for (size_t i = 0; i < 4; ++i) value = value << 8 | static_cast<uint8_t>(file[offset + i]);
        return value;
    };
    // Chunks follow a signature of 8 bytes. Each has 12 bytes besides its data: length, type and
    // checksum, four each.
    for (size_t chunk = 8; chunk + 12 <= file.size();) {
        const size_t length = number(chunk);
        // Subtracting from the file size can't wrap around, since the loop condition guarantees
        // those 12 bytes.
        if (length > file.size() - chunk - 12) break;
        // The checksum covers the type and the data but not the length field, hence the start at
        // chunk + 4 and the size length + 4.
        const uLong sum = crc32(0, reinterpret_cast<const Bytef*>(&file[chunk + 4]), static_cast<uInt>(length + 4));
        chunk += length + 12;
        // The offset has already moved to the next chunk, so the checksum just passed lies in the
        // four bytes before it.
        for (size_t i = 0; i < 4; ++i) file[chunk - 4 + i] = static_cast<char>(sum >> (24 - 8 * i) & 255);
    }
    Check(gfx::ReadJng(std::as_bytes(std::span(file))));
});

static const FuzzTarget spritesTarget("sprites", [](std::string_view bytes) {
    PictureSheet sheet;
    // A rejected list must not leave pictures behind.
    if (!ReadSpriteList(bytes, sheet)) return Insist(sheet.pictures.empty());
    KeepWithin(64, 32, sheet);
    for (const SheetPicture& one : sheet.pictures)
        Insist(one.width == 0 || (one.x >= 0 && one.y >= 0 && one.x + one.width <= 64 && one.y + one.height <= 32));
});

// Corrects the checksums first, as above.
static const FuzzTarget filmTarget("film", [](std::string_view bytes) {
    std::string file(bytes);
    for (size_t at = 0; (at = file.find("OggS", at)) != std::string::npos; ++at) {
        constexpr size_t fixed = 27;
        if (file.size() - at < fixed) break;
        auto* header = reinterpret_cast<uint8_t*>(&file[at]);
        // The last fixed byte counts the segments, and one size byte per segment follows. The
        // sizes add up to the body: 3 segments of 255, 255 and 10 give a header of 30 bytes and a
        // body of 520.
        const size_t length = fixed + header[fixed - 1];
        if (file.size() - at < length) break;
        const long body = std::accumulate(header + fixed, header + length, 0L);
        // A page whose body would pass the end of the file stays as it is, and the search goes on
        // behind its marker.
        if (file.size() - at - length < static_cast<size_t>(body)) continue;
        ogg_page page{header, static_cast<long>(length), header + length, body};
        // Writes the checksum through the header pointer, so straight into the copied file.
        ogg_page_checksum_set(&page);
    }
    const auto film = video::Film::Open(std::make_shared<const std::string>(std::move(file)));
    if (!film) return Insist(!film.error().empty());
    Insist((*film)->Frames() > 0 && (*film)->Seconds() > 0);
    for (int i = 1; i < 20; ++i) (*film)->Advance(i * 0.3);
});

static const FuzzTarget subtitlesTarget("subtitles", [](std::string_view bytes) {
    for (const auto& record : DeduzUrazod::ReadSubtitles(bytes)) Insist(record.text.size() <= bytes.size());
});
