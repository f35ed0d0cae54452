// Points that the player earns for a competition before entering it. It is stored with the competition.
#pragma once
#include <cstdint>
#include <optional>

namespace Game {

class SendScoreHelper {
  public:
    SendScoreHelper() = default;
    explicit SendScoreHelper(int64_t scoreLimit) : limit_(scoreLimit) {}

    // True while there are enough of them to enter, until the player was told.
    bool AddScore(int64_t score);
    void LimitNotificationReceived() { limitNotified_ = true; }
    void ScoreSent() { score_.reset(); }  // from now on they go to the competition itself
    std::optional<int64_t> Score() const { return score_; }
    bool LimitNotified() const { return limitNotified_; }
    static void Describe();

  private:
    int64_t limit_ = 0;
    std::optional<int64_t> score_ = 0;
    bool limitNotified_ = false;
};

}  // namespace Game
