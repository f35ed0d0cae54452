/*
 * Adds earned points to a total that can be closed, and describes the class for scripts and for
 * the JSON that stores the total.
 */
#include "game/tournaments/send_score_helper.h"

#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game {

bool SendScoreHelper::AddScore(int64_t score) {
    if (!score_) {
        LogError("SendScoreHelper: Scores already sent!");
        return false;
    }
    score_ = CalcScore(score);
    // With a limit of 50, going from 45 to 55 gives true, and so do later points until
    // LimitNotificationReceived() is called.
    return CheckLimit() && !limitNotified_;
}

void SendScoreHelper::Describe() {
    Class<SendScoreHelper> c("DeduzUrazod.SendScoreHelper");
    c.constructor<int64_t>();
    // The limit isn't part of the JSON, so the constructor has to set it.
    c.field("score", &SendScoreHelper::score_).json("Score").always().hidden();
    c.field("limitNotified", &SendScoreHelper::limitNotified_).json("LimitNotified").always().hidden();
    c.property("Score", &SendScoreHelper::Score);
    c.property("LimitNotified", &SendScoreHelper::LimitNotified);
    c.method("AddScore", &SendScoreHelper::AddScore);
    c.method("ScoreSent", &SendScoreHelper::ScoreSent);
    c.method("LimitNotificationReceived", &SendScoreHelper::LimitNotificationReceived);
}

}  // namespace Game
