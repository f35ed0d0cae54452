// The game as the app runs it: loads the first scene, whose root GameMain does the rest, and cleans up after each run.
#pragma once
#include <string>
#include <vector>

#include "platform/app/app.h"

namespace Game {

class Startup final : public app::Game {
  public:
    void Begin() override;
    void End() override;
    void OnIdle() override;
    bool IsStarting() const override;
    std::vector<std::string> FirstPictures() const override { return {"title:pond", "kit:meadow"}; }
    std::vector<std::string> Hosts() const override { return {"accounts", "assets", "tournaments", "geo", "time"}; }
    bool RunScript(const std::string& code) override;
    bool RunSceneScript(const std::string& code) override;
};

}  // namespace Game
