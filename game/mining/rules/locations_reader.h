// Reads the mine's locations from merge_miner_locs.lua, each when it is first requested.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scripting/lua_script_helper.h"
#include "game/mining/rules/location.h"

namespace Game::MergeMiner {

class LocationsReader {
  public:
    explicit LocationsReader(std::shared_ptr<const ResourceManager> resources);
    // Returns null if there is no such location or the script fails; the next call tries again then.
    std::shared_ptr<LocationInfo> GetLocation(int index);
    // Returns LocationInfo::Map, or an empty list if the script fails. `useCache` returns the same map until
    // RemoveAllMapsCache().
    std::vector<std::string> GetLocationMap(int index, bool useCache);
    void RemoveAllMapsCache() { maps_.clear(); }

    static void Describe();

  private:
    std::shared_ptr<const ResourceManager> resources_;
    std::map<int, std::shared_ptr<LocationInfo>> locations_;
    std::map<int, std::vector<std::string>> maps_;
    LuaScriptHelper script_;
};

}  // namespace Game::MergeMiner
