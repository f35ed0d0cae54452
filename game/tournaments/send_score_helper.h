// Points that the player earns for a tournament before joining it. Stored with the tournament's event.
#pragma once
#include <cstdint>
#include <optional>

namespace Game {

class SendScoreHelper {
  public:
    SendScoreHelper() = default;
    explicit SendScoreHelper(int64_t scoreLimit) : limit_(scoreLimit) {}
    virtual ~SendScoreHelper() = default;

    // Returns true if there are enough points to join and the player hasn't been notified of that.
    bool AddScore(int64_t score);
    void LimitNotificationReceived() { limitNotified_ = true; }
    void ScoreSent() { score_.reset(); }  // later points go to the tournament itself
    std::optional<int64_t> Score() const { return score_; }
    bool LimitNotified() const { return limitNotified_; }
    static void Describe();

  protected:
    // Competitions with other rules for points replace these.
    virtual int64_t CalcScore(int64_t earned) const { return score_.value_or(0) + earned; }
    virtual bool CheckLimit() const { return score_ >= limit_; }

  private:
    int64_t limit_ = 0;
    std::optional<int64_t> score_ = 0;
    bool limitNotified_ = false;
};

}  // namespace Game
