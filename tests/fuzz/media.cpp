#include "platform/audio/openal/player.h"
#include "platform/render/pixels.h"
#include "tests/fuzz/fuzz.h"

static const FuzzTarget oggTarget("ogg", [](std::string_view bytes) {
    const auto clip = audio::ReadClip("x", std::string(bytes));
    if (!clip) return;
    audio::OpenAlPlayer player(audio::OpenAlPlayer::Device::Memory);
    audio::VoiceSettings settings;
    settings.isLooped = bytes.size() % 2 == 1;
    double now = 100;
    player.Start(1, *clip, static_cast<double>(bytes.size() % 3) * 0.4, settings, now);
    std::vector<int16_t> heard(8820);
    for (int i = 0; i < 8; ++i) {
        player.Step(now += 0.1);
        player.Render(heard);
    }
});

static const FuzzTarget pictureTarget("picture", [](std::string_view bytes) {
    const auto pixels = gfx::Decode(std::as_bytes(std::span(bytes)));
    if (!pixels) return;
    Insist(pixels->data.size() == static_cast<size_t>(pixels->width) * pixels->height);
    if (std::min(pixels->width, pixels->height) > 1 && std::max(pixels->width, pixels->height) < 300)
        gfx::Halved(*pixels);
});
