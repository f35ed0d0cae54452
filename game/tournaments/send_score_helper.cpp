#include "game/tournaments/send_score_helper.h"

#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game {

bool SendScoreHelper::AddScore(int64_t score) {
    if (!score_) return LogError("SendScoreHelper: Scores already sent!"), false;
    *score_ += score;
    return *score_ >= limit_ && !limitNotified_;
}

void SendScoreHelper::Describe() {
    Class<SendScoreHelper> c("DeduzUrazod.SendScoreHelper");
    c.field("Score", &SendScoreHelper::score_).json("Score").always().hidden();
    c.field("LimitNotified", &SendScoreHelper::limitNotified_).json("LimitNotified").always().hidden();
}

}  // namespace Game
