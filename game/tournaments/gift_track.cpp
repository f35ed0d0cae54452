/*
 * Reads the gifts of a tournament and tracks two positions along them: how far the player has come
 * (index_, value_) and what the player has been given or shown (handled_, shownValue_). Reach()
 * turns added points into reached gifts, and Take() and TakeAll() hand these out.
 * ResetHandledActivities() then brings the second position level with the first.
 */
#include "game/tournaments/gift_track.h"

#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/types/describe.h"

namespace Game {

std::vector<TournamentWaypoint> ReadWaypoints(const std::string& metadata) {
    std::string text = metadata;
    // Allows spaces and line breaks within the Base64. Blank metadata simply means no gifts and
    // logs nothing.
    std::erase_if(text, [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); });
    if (text.empty()) return {};
    try {
        auto bytes = digests::FromBase64(text);
        if (!bytes) throw std::invalid_argument("not valid Base64");
        std::ranges::replace_if(*bytes, [](char c) { return static_cast<uint8_t>(c) > 0x7F; }, '?');
        const Json plays = Json::Parse(*bytes);
        // A JSON null passes as an empty list.
        if (!plays.AsList() && !plays.IsNull()) throw std::invalid_argument("not a JSON list");
        std::vector<TournamentWaypoint> waypoints;
        for (const Json& play : plays.AsList() ? *plays.AsList() : Json::List()) {
            auto reward = std::make_shared<Reward>(
                Reward::FromTableText(play["r"].To<std::string>(""), "tournament_event_waypoint"));
            // A missing "p" counts as 0 points, so such a gift is reached together with the one
            // before it.
            if (!reward->IsEmpty()) waypoints.push_back({play["p"].To<int>(0), std::move(reward)});
        }
        return waypoints;
    } catch (const std::exception& error) {
        LogError("PlaysTournamentMetadataParser: TryParse {}", error.what());
        return {};
    }
}

int GiftTrack::Reach() {
    const int before = index_;
    // With gifts at 10 and 20 points, 35 points reach both: 35 - 10 - 20 leaves 5, and the result
    // is 2. After the last gift, points just stay in value_.
    while (index_ < Count() && value_ >= waypoints_[index_].ActivitiesCount)
        value_ -= std::max(0, waypoints_[index_++].ActivitiesCount);
    return index_ - before;
}

GiftTrack::Progress GiftTrack::GetWaypointProgress() const {
    if (waypoints_.empty()) return {};
    if (index_ < Count()) return {value_, waypoints_[index_].ActivitiesCount};
    // All gifts are reached, so the progress stays full.
    return {waypoints_.back().ActivitiesCount, waypoints_.back().ActivitiesCount};
}

GiftTrack::Progress GiftTrack::GetHandledWaypointProgress() const {
    if (waypoints_.empty()) return {};
    const int shown = handled_ + 1;
    if (shown < Count()) return {shownValue_, waypoints_[shown].ActivitiesCount};
    return {waypoints_.back().ActivitiesCount, waypoints_.back().ActivitiesCount};
}

std::shared_ptr<Reward> GiftTrack::Take(int index) {
    if (index < 0 || index >= Count()) {
        LogError("GameEventMergeTournament: Reward index out of range!");
        return nullptr;
    }
    if (index != handled_ + 1) LogError("GameEventMergeTournament: Invalid waypoint reward index!");
    // With index_ = 3 and handled_ = 0, only the gifts 1 and 2 can be taken; a repeated request
    // gives null.
    if (index <= handled_ || index >= index_) return nullptr;
    handled_ = index;
    // The next gift is shown from zero until ResetHandledActivities() copies the real value.
    shownValue_ = 0;
    return waypoints_[index].Reward;
}

std::shared_ptr<Reward> GiftTrack::TakeAll() {
    // Also ensures that there is a first gift, whose source the combined reward takes over.
    if (!HasGift()) return nullptr;
    auto all = std::make_shared<Reward>(waypoints_.front().Reward->Source());
    while (HasGift()) all->AddReward(*Take(handled_ + 1));
    return all;
}

// Gifts not taken by now count as handled and HasGift() turns false, so take them first.
void GiftTrack::ResetHandledActivities() {
    handled_ = index_ - 1;
    shownValue_ = value_;
}

void GiftTrack::Describe() {
    Class<GiftTrack> c("Game.GameEvents.ActivitiesData");
    c.jsonAll();
    // The setters limit what is read from JSON; a negative index would reach outside the list.
    c.property("curIndex", +[](GiftTrack& track) { return track.index_; },
               +[](GiftTrack& track, int index) { track.index_ = std::max(0, index); })
        .hidden()
        .json("ci");
    // The upper limit leaves room for Add() before the sum could overflow.
    c.property("curValue", +[](GiftTrack& track) { return track.value_; },
               +[](GiftTrack& track, int64_t value) { track.value_ = std::clamp(value, int64_t{0}, INT64_MAX / 2); })
        .hidden()
        .json("cv");
    // -1 means that no gift was handed out. The upper limit keeps handled_ + 1 within an int.
    c.property("handledIndex", +[](GiftTrack& track) { return track.handled_; },
               +[](GiftTrack& track, int index) { track.handled_ = std::clamp(index, -1, INT32_MAX - 1); })
        .hidden()
        .json("hi");
    c.field("handledValue", &GiftTrack::shownValue_).hidden().json("hv");
}

}  // namespace Game
