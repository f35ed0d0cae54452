/*
 * Checks the way of a picture from file bytes to pixels and on into the atlas: decoding and
 * rejecting files, halving, placing pictures in layers, and loading them by name from content
 * archives. Decoder tests use sample files, images encoded on the spot, and copies with single
 * bytes or header fields changed. Atlas tests run on a recording device and look at slots and
 * layer counts. Kit writes small archives to a temporary folder so that gfx::Pictures can be
 * tested with real content.
 */
#include "platform/render/pixels.h"

#include <doctest/doctest.h>
#include <jpeglib.h>
#include <webp/encode.h>

#include "platform/files/files.h"
#include "platform/render/atlas.h"
#include "platform/render/pictures.h"
#include "tests/temporary_folder.h"

using namespace pond;
using gfx::Pixels;

namespace {

std::string GrayJpeg(int side) {
    jpeg_compress_struct writer{};
    jpeg_error_mgr errors;
    writer.err = jpeg_std_error(&errors);
    jpeg_create_compress(&writer);
    // The library allocates this buffer and sets pointer and size when compression finishes, so
    // both are read only afterwards and the buffer is released with free.
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&writer, &bytes, &size);
    writer.image_width = writer.image_height = static_cast<JDIMENSION>(side);
    writer.input_components = 1;
    writer.in_color_space = JCS_GRAYSCALE;
    jpeg_set_defaults(&writer);
    jpeg_start_compress(&writer, TRUE);
    std::vector<JSAMPLE> row(static_cast<size_t>(side), 100);
    // The same row is written for every line. The library advances next_scanline itself, which
    // ends the loop.
    for (JSAMPROW rows[] = {row.data()}; writer.next_scanline < writer.image_height;)
        jpeg_write_scanlines(&writer, rows, 1);
    jpeg_finish_compress(&writer);
    jpeg_destroy_compress(&writer);
    std::string file(reinterpret_cast<char*>(bytes), size);
    free(bytes);
    return file;
}

// Encodes a fully transparent square. As all pixels are equal, the file stays tiny however many
// pixels it decodes to.
std::string ClearWebp(int side) {
    const Pixels pixels(side, side);
    uint8_t* bytes = nullptr;
    const size_t size =
        WebPEncodeLosslessRGBA(reinterpret_cast<const uint8_t*>(pixels.data.data()), side, side, side * 4, &bytes);
    std::string file(reinterpret_cast<char*>(bytes), size);
    WebPFree(bytes);
    return file;
}

std::string FileOf(const std::string& name) {
    // The file must exist, since the result is dereferenced without a check.
    return *files::Read(std::filesystem::path(PONDRA_SOURCE "/tests/platform/pictures") / name);
}

// Returns the mean difference of all channels.
double Difference(const Pixels& a, const Pixels& b) {
    // Pictures of different sizes count as entirely different: 255 is above every tolerance used
    // here.
    if (a.width != b.width || a.height != b.height) return 255;
    double sum = 0;
    for (size_t i = 0; i < a.data.size(); ++i) {
        for (int shift : {0, 8, 16, 24})
            sum += std::abs(static_cast<int>(a.data[i] >> shift & 255) - static_cast<int>(b.data[i] >> shift & 255));
    }
    // Dividing by pixels and by the four channels gives a mean per channel: if only red is off by
    // 4 everywhere, the result is 1.
    return sum / static_cast<double>(a.data.size()) / 4;
}

// Replaces a little-endian number in a file.
std::string With(std::string file, size_t offset, uint32_t number) {
    // The shift binds tighter than the mask, so byte i is (number >> 8 * i) & 255. The number 29
    // becomes the bytes 1D 00 00 00.
    for (size_t i = 0; i < 4; ++i) file[offset + i] = static_cast<char>(number >> 8 * i & 255);
    return file;
}

}  // namespace

TEST_CASE("a picture looks the same in every format") {
    const Pixels flower = *gfx::Decode(FileOf("flower.png"));
    struct Case {
        const char* file;
        double tolerance;
        bool isOpaque = false;
    };
    for (const Case& one : {
             Case{"flower.webp", 0.3},
             Case{"flower_rgba.pvr", 0},
             Case{"flower.jng", 3},
             Case{"flower_jdaa.jng", 4},  // its alpha channel is a JPEG too
             Case{"flower_dxt5.pvr", 3},
             Case{"flower_etc2a.pvr", 3},
             Case{"flower_pvrtc4.pvr", 6},
             Case{"flower_pvrtc2.pvr", 11},
             Case{"flower_etc1.pvr", 4, true},
             Case{"flower_etc2.pvr", 3, true},
         }) {
        CAPTURE(one.file);
        auto pixels = gfx::Decode(FileOf(one.file));
        REQUIRE(pixels);
        // These formats were stored without alpha, so it comes from a second texture before the
        // comparison.
        if (one.isOpaque) pixels = gfx::WithAlpha(*pixels, *gfx::Decode(FileOf("flower_alpha.pvr")));
        CHECK(Difference(*pixels, flower) <= one.tolerance);
    }
}

TEST_CASE("a texture's header must match the size of the file") {
    const std::string etc = FileOf("flower_etc2.pvr"), jng = FileOf("flower.jng");
    // Byte offsets of 32-bit fields in the PVR header. The last one ends at 52, which is the
    // length of the header.
    constexpr size_t pixelFormat = 8, height = 24, width = 28, levels = 44, more = 48;
    CHECK(gfx::Decode(With(etc, levels, 6)));  // mipmaps may follow
    // ETC2 stores blocks of 4 by 4 pixels, so 29 rows need 8 rows of blocks, the same as 32, and
    // the data still suffices.
    CHECK(gfx::Decode(With(etc, height, 29))->height == 29);
    for (const std::string& broken : {
             // The first case ends a byte before the header does, the second a byte before the
             // pixels do. The huge numbers further down would wrap around in 32-bit arithmetic and
             // could then seem to fit.
             etc.substr(0, 51),
             etc.substr(0, etc.size() - 1),
             With(etc, width, 33),
             With(etc, width, 0),
             With(etc, width, 0x80000000),
             With(etc, more, 1),
             With(etc, more, 0xffffffff),
             With(etc, pixelFormat, 7),
             With(With(FileOf("flower_pvrtc4.pvr"), width, 31), height, 16),  // PVRTC requires powers of two
             jng.substr(0, jng.size() - 12),
             jng.substr(0, 60),
         })
        CHECK_FALSE(gfx::Decode(broken));
    std::string changed = jng;
    // One altered byte is enough to be noticed, because every chunk of a JNG file carries a
    // checksum.
    changed[400] = static_cast<char>(changed[400] + 1);
    CHECK_FALSE(gfx::Decode(changed));
}

TEST_CASE("a picture survives writing and reading, and a damaged one is rejected") {
    Pixels pixels(3, 2);
    pixels.At(1, 0) = 0xff204060;
    // PNG stores colours that aren't premultiplied, so rounding must not lose anything on the way:
    // at alpha 192 the red value 3 becomes 4 (3 * 255 / 192 = 3.98), and reading gives 3 again (4
    // * 192 / 255 = 3.01).
    pixels.At(2, 1) = 0xc0800003;  // half transparent, premultiplied
    const TemporaryFolder folder;
    const auto path = folder.path / "pixels.png";
    REQUIRE(gfx::SavePng(path, pixels));
    std::string file = *files::Read(path);

    auto read = gfx::Decode(file);
    REQUIRE(read);
    CHECK(read->width == 3);
    CHECK(read->data == pixels.data);

    file.resize(file.size() / 2);
    CHECK_FALSE(gfx::Decode(file));
    // Besides an empty file and plain text, these are bare JPEG and WebP signatures with nothing
    // behind them.
    for (std::string broken : {"", "hello", "\xff\xd8\xff", "RIFF1234WEBPVP8 "}) CHECK_FALSE(gfx::Decode(broken));

    std::string interlaced = FileOf("flower.png");
    // Bytes 24 and 28 of a PNG file are the bit depth and the interlace method. The header's
    // checksum is left as it was, so the expected message must come before any complaint about
    // that.
    interlaced[24] = 16;
    interlaced[28] = 1;
    CHECK(gfx::Decode(interlaced).error() == "a PNG picture with 16 bits can't be interlaced");
}

TEST_CASE("a truncated JPEG is rejected") {
    const std::string file = GrayJpeg(64);
    const auto whole = gfx::Decode(file);
    REQUIRE(whole);
    // The gray value 100 is 0x64 in each colour channel. The last pixel shows that the whole
    // picture was read.
    CHECK(whole->At(63, 63) == 0xff646464);
    // On its own, libjpeg only warns about a premature end and fills in the rest, so the decoder
    // has to treat that as an error.
    CHECK_FALSE(gfx::Decode(file.substr(0, file.size() - 20)));
}

TEST_CASE("no file makes the game use up all memory") {
    CHECK(gfx::Decode(ClearWebp(500)));
    // 5000 by 5000 pixels would take 100 million bytes, while the accepted 500 by 500 take one
    // million.
    const auto huge = gfx::Decode(ClearWebp(5000));
    REQUIRE_FALSE(huge);
    CHECK(huge.error() == "the picture is too large");
}

TEST_CASE("halving a picture preserves its brightness") {
    Pixels pixels(3, 2);
    pixels.data = {0xff0000ff, 0xff0000ff, 0xffffffff, 0, 0, 0xffffffff};
    Pixels half = gfx::Halved(pixels);
    // An odd width is rounded down, so the white third column is dropped. Of the remaining four
    // pixels two are red and two clear: 510 / 4 is 127.5, rounded to 0x80 in both red and alpha.
    CHECK(half.data == decltype(half.data){0x80000080});
}

TEST_CASE("pictures in an atlas never overlap") {
    gfx::Recorder device;
    gfx::Atlas atlas(device);
    std::vector<gfx::Atlas::Slot> slots;
    for (int i = 0; i < 120; ++i) slots.push_back(atlas.Add(Pixels(60 + i % 70, 100 + i % 9)));
    slots.push_back(atlas.Add(Pixels(gfx::Atlas::Largest, gfx::Atlas::Largest)));
    for (size_t a = 0; a < slots.size(); ++a) {
        CHECK((slots[a].x % 4 == 2 && slots[a].y % 4 == 2));  // with a border that is aligned to multiples of 4
        for (size_t b = 0; b < a; ++b) {
            auto &p = slots[a], &q = slots[b];
            // Two rectangles are apart if they are on different layers or if one ends before the
            // other begins on at least one axis.
            bool apart = p.layer != q.layer || p.x >= q.x + q.width || q.x >= p.x + p.width || p.y >= q.y + q.height ||
                         q.y >= p.y + p.height;
            CHECK(apart);
        }
    }
    const int layers = atlas.GetTexture()->Layers();
    // Each freed slot is followed by a picture of the same size, so the number of layers must not
    // grow.
    for (int i = 0; i < 120; ++i) {  // freed space is reused
        atlas.Free(slots[static_cast<size_t>(i)]);
        atlas.Add(Pixels(60 + i % 70, 100 + i % 9));
    }
    CHECK(atlas.GetTexture()->Layers() == layers);
    // Only 3 columns are left from Side - 3, so a width of 4 goes one pixel past the edge.
    CHECK_THROWS_AS(atlas.GetTexture()->Upload(0, gfx::Atlas::Side - 3, 0, Pixels(4, 4)), std::out_of_range);
}

TEST_CASE("unused pictures make room before the atlas gets another layer") {
    gfx::Recorder device;
    gfx::Atlas atlas(device);
    std::vector<gfx::Atlas::Slot> slots;
    int calls = 0;
    atlas.makeRoom = [&] {
        ++calls;
        // Emptying the list first ensures that no slot is freed twice. The picture being added
        // isn't in it yet, as push_back runs only after Add has returned.
        for (const auto& slot : std::exchange(slots, {})) atlas.Free(slot);
    };
    for (int i = 0; i < 600; ++i) slots.push_back(atlas.Add(Pixels(100 + i % 130, 120 + i % 110)));
    CHECK(calls > 2);
    CHECK(atlas.GetTexture()->Layers() == 4);
}

TEST_CASE("pictures move from the last layer to free room on others, and the layer is released") {
    gfx::Recorder device;
    gfx::Atlas atlas(device);
    // The order matters: the largest picture fills the first layer, which forces the small one
    // onto a second.
    const auto large = atlas.Add(Pixels(gfx::Atlas::Largest, gfx::Atlas::Largest)), small = atlas.Add(Pixels(100, 80));
    CHECK(small.layer == 1);
    // Zero means that no layer can be emptied: the first has no room for what is on the last.
    CHECK(atlas.SpareLayer() == 0);
    CHECK_FALSE(atlas.ReserveBelow(1, 100, 80));
    atlas.Free(large);
    REQUIRE(atlas.SpareLayer() == 1);
    const auto slot = atlas.ReserveBelow(1, 100, 80);
    REQUIRE(slot);
    CHECK(slot->layer == 0);
    atlas.FreeLayers();
    // Reserving room below doesn't release the old slot. The layer goes only after its last
    // picture has been freed.
    CHECK(atlas.GetTexture()->Layers() == 2);  // still in use
    atlas.Free(small);
    atlas.FreeLayers();
    CHECK(atlas.GetTexture()->Layers() == 1);
}

namespace {

// Pictures of a group "kit" that contains only one.
struct Kit {
    TemporaryFolder folder;
    Content content;
    gfx::Recorder device;
    gfx::Atlas atlas{device};
    // Declared last because it refers to the three members above, which are therefore created
    // before it and destroyed after it.
    gfx::Pictures pictures{content, device, atlas};

    void Open(const std::string& picture) {
        ZipWriter kit;
        kit.AddBuffer("page.sprites", picture + " {Rect=0 0 4 4}");
        kit.AddBuffer("page.webp", ClearWebp(4));
        ZipWriter(folder.path / "Application.zip").AddBuffer("nothing", "");
        {
            ZipWriter main(folder.path / "Main.zip");
            main.SetCompressLevel(0);
            main.AddBuffer("assets/assetpack/kit_webp@2x.zip", kit.FinalizeArchiveInMemory().value());
            main.AddBuffer("assets/assetpack/__info.json",
                           R"({"Version":12,"FilesInfo":[{"n":"kit_webp@2x.zip"}],"GroupsInfo":[{"n":"kit"}]})");
        }
        REQUIRE(content.Open(folder.path));
    }
};

}  // namespace

TEST_CASE("pictures that are expected for the next screen are kept when the previous one is left") {
    Kit kit;
    kit.Open("rose");
    const auto isLoaded = [&] { return kit.pictures.LoadStep("kit:rose") == gfx::SpriteState::Ready; };
    // Each call advances loading by one step, so the loop repeats it until the picture is ready.
    while (!isLoaded()) {
    }
    // The test body runs once for each subcase. Here the picture survives the first drop but not
    // the second, although it was asked for in between.
    SUBCASE("once") {
        kit.pictures.DropUnused(true);
        CHECK(isLoaded());
        kit.pictures.DropUnused(true);
    }
    SUBCASE("not when memory is needed") { kit.pictures.DropUnused(); }
    CHECK_FALSE(isLoaded());  // begins to load again
}

TEST_CASE("a missing picture appears when newer content contains it, in any letter case") {
    Kit kit;
    gfx::Pictures& pictures = kit.pictures;
    kit.Open("tulip");
    CHECK_FALSE(pictures.Find("kit:rose"));
    // Comes between the failed search and the new content, so the test doesn't promise that a miss
    // is forgotten without it.
    pictures.DropUnused();
    kit.Open("Rose");
    CHECK(pictures.Find("kit:rose"));
    CHECK(pictures.Find("Kit:ROSE"));
}

TEST_CASE("a tile that is larger than its part of the texture continues where the texture repeats") {
    Kit kit;
    kit.Open("{wrap}\ngrass {Size=4 6; Rect=0 2 2 2}\nrose");
    const auto grass = kit.pictures.Find("kit:grass");
    REQUIRE(grass);
    CHECK(grass->size == Vector2(2, 3));
    // The page is 4 by 4 pixels, so a tile of 4 by 6 spans 1 by 1.5 of it. The part's lower edge
    // is at (2 + 2) / 4 = 1 and stays there, which puts the upper one at 1 - 1.5 = -0.5, outside
    // the texture.
    CHECK(grass->area == Rect(0, -0.5f, 1, 1.5f));  // the same lower left corner
}
