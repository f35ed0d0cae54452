/*
 * Opens short films stored with the tests and checks which picture is shown at a given time, its
 * colours and when the film ends. Stored loads the bytes, Film::Open decodes up to the first
 * picture or returns an error text, and Advance then moves forward to the time it is given.
 * Advance returns true only if the picture has changed.
 */
#include <doctest/doctest.h>

#include <cmath>

#include "platform/files/files.h"
#include "platform/video/film.h"

using namespace pond;
using video::Film;

namespace {

Film::Bytes Stored(const std::string& name = "red_then_blue") {  // half a second each, with a moving white dot
    return std::make_shared<const std::string>(*files::Read(PONDRA_SOURCE "/tests/platform/films/" + name + ".ogv"));
}
// Compares the four bytes of a pixel one by one and allows a difference of 8 in each, since video
// compression doesn't keep colours exactly. The casts to int matter: unsigned differences would
// wrap around.
bool IsNear(uint32_t pixel, uint32_t wanted) {
    for (int shift = 0; shift < 32; shift += 8) {
        if (std::abs(static_cast<int>(pixel >> shift & 255) - static_cast<int>(wanted >> shift & 255)) > 8)
            return false;
    }
    return true;
}

}  // namespace

TEST_CASE("a film shows the frame for the current time in the original colours") {
    // Alpha is in the highest byte and red in the lowest, so this red is 200, 50, 40.
    constexpr uint32_t red = 0xFF2832C8, blue = 0xFFC85028;
    const auto film = Film::Open(Stored()).value();
    CHECK(film->Width() == 40);
    CHECK(film->Height() == 24);
    CHECK(film->Frames() == 10);
    CHECK(film->Seconds() == doctest::Approx(1));
    CHECK(IsNear(film->Picture().At(0, 0), red));

    CHECK_FALSE(film->Advance(0.05));
    // Ten frames in one second last 0.1 each, so 0.11 is in frame 1 and 0.75 in frame 7.
    CHECK(film->Advance(0.11));
    CHECK(film->Frame() == 1);
    CHECK(film->Advance(0.75));  // skips the frames in between
    CHECK(film->Frame() == 7);
    CHECK(IsNear(film->Picture().At(39, 23), blue));
    CHECK_FALSE(film->Advance(0.3));  // never goes back

    film->Advance(0.95);
    CHECK_FALSE(film->HasEnded(0.95));
    CHECK_FALSE(film->Advance(1.01));  // the last picture remains
    CHECK(film->HasEnded(1.01));
}

TEST_CASE("half of a film can be the opacity of the other half") {
    // The brightness of 200, 50, 40 is about 94, or 0x5E. The colours are multiplied by this
    // opacity: 200 * 94 / 255 is about 74, or 0x4A.
    constexpr uint32_t red = 0x5E0F124A;  // with the brightness of red as its opacity
    const auto beside = Film::Open(Stored(), video::RenderType::HRGB).value(),
               below = Film::Open(Stored(), video::RenderType::VRGB).value();
    CHECK((beside->Width() == 20 && beside->Height() == 24));
    CHECK((below->Width() == 40 && below->Height() == 12));
    CHECK(IsNear(beside->Picture().At(0, 0), red));
    CHECK(IsNear(below->Picture().At(0, 0), red));
}

TEST_CASE("frames keep their duration, even if the film omits repeated ones") {
    const auto film = Film::Open(Stored("left_out")).value();  // a second of red, then one blue frame
    CHECK_FALSE(film->Advance(0.95));
    CHECK(film->Advance(1.01));
    // Omitted repeats are counted, so the blue picture is frame 10 and lasts from 1.0 to 1.1.
    CHECK(film->Frame() == 10);
    CHECK(IsNear(film->Picture().At(0, 0), 0xFFC85028));
    CHECK_FALSE(film->HasEnded(1.05));
    CHECK(film->HasEnded(1.11));
}

TEST_CASE("a truncated film ends early, and one without any frame is rejected") {
    const auto whole = Stored();
    const auto part = [&](size_t size) {
        return Film::Open(std::make_shared<const std::string>(whole->substr(0, size)));
    };
    CHECK(part(0).error() == "the file is empty");
    CHECK(part(100).error() == "the film ends before its first picture");
    CHECK(Film::Open(std::make_shared<const std::string>("no film")).error() ==
          "the film ends before its first picture");
    std::string damaged = *whole;
    damaged.resize(damaged.size() - 1);
    const auto film = Film::Open(std::make_shared<const std::string>(damaged));
    // Without its last byte the film may be rejected or opened. If it opens, it must still come to
    // an end.
    if (film) {
        (*film)->Advance(100);
        CHECK((*film)->HasEnded(100));
    }
}
