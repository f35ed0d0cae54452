#include "game/settings/player_id.h"

#include <fmt/format.h>

#include "platform/outside/environment.h"
#include "platform/preferences/preferences.h"

namespace Game {

static constexpr const char* key = "PlayerIdHolder.Id";

std::string PlayerId(Preferences& preferences) {
    std::string id = preferences.GetText(key);
    if (!id.empty()) return id;
    // Has its own random source, so that the game's random numbers are the same with and without a stored ID.
    Random random(std::hash<std::string>()(TheEnvironment().device.id) ^ TheEnvironment().UtcNow().ticks);
    id = RandomId(random);
    preferences.SetText(key, id);
    return id;
}

void ForgetPlayerId(Preferences& preferences) { preferences.Delete(key); }

// Returns a UUID of version 4, variant 10.
std::string RandomId(Random& random) {
    const uint64_t high = (random.Next() & ~0xF000ull) | 0x4000;
    const uint64_t low = (random.Next() & ~(3ull << 62)) | 1ull << 63;
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:012x}", high >> 32, high >> 16 & 0xFFFF, high & 0xFFFF, low >> 48,
                       low & 0xFFFFFFFFFFFF);
}

}  // namespace Game
