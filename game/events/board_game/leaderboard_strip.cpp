/*
 * Shows a leaderboard as a row of cards, one per player id, and slides them to their new places
 * when the ranking changes. Setup has to provide the card templates before the first Show. Show
 * notes where the cards are, lets Fill create, order and remove them, has the layout place them,
 * and then animates each from its old position while the view scrolls to the player's own card.
 * Separately, the rank display replaces the number by a picture for the ranks that have one.
 */
#include "game/events/board_game/leaderboard_strip.h"

#include "platform/base/format.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

namespace {

// Returns how long a card slides. One that keeps its rank and only makes room takes as long as one that moves by one
// place.
float SecondsFor(int steps) { return std::min(0.3f * std::sqrt(static_cast<float>(std::max(steps, 1))), 1.5f); }

}  // namespace

void BoardGameLeaderboardItemUIRank::SetRank(int rank) {
    LeaderboardItemUIRank::SetRank(rank);
    // The count of rank texts also decides how many ranks have a picture: with three, ranks 1 to 3
    // do, while 0 and 4 get the plain background.
    const bool hasPicture = rank >= 1 && rank <= std::ssize(rankText_);
    for (const auto& text : rankText_) text->Host().SetActive(false);  // the pictures include the numbers
    rankImage_->Host().SetActive(hasPicture);
    noPlaceBack_->SetActive(!hasPicture);
    if (hasPicture) rankImage_->SetSprite(Format(imageNameTemplate_, rank));
}

void HorizontalLeaderboardHandler::Setup(const BGLeaderboardItemUI& card, const BGLeaderboardItemUI& ownCard,
                                         const std::string& defaultName) {
    card_ = &card;
    ownCard_ = &ownCard;
    playerName_ = defaultName_ = defaultName;
}

void HorizontalLeaderboardHandler::SetPlayerName(const std::string& name) {
    // The name is kept even if there is no own card yet, since CardOf needs it when it sets one
    // up.
    playerName_ = name;
    if (own_) own_->UpdatePlayerName(name);
}

Object* HorizontalLeaderboardHandler::OwnCard() const { return own_ ? &own_->Host() : nullptr; }

BGLeaderboardItemUI& HorizontalLeaderboardHandler::CardOf(const LeaderboardItem& item, bool isOwn) {
    // A new player gets an empty entry here, which the next line fills. A known player keeps the
    // same card, which lets Show recognise it and slide it.
    Ref<BGLeaderboardItemUI>& card = cards_[item.PlayerId];
    if (!card) card = &Object::Copy(isOwn ? *ownCard_ : *card_, &contentLayoutGroup_->Host());
    if (isOwn) own_ = card;
    if (isOwn)
        card->SetupAsPlayer(item, playerName_);
    else
        card->Setup(item, defaultName_);
    return *card;
}

void HorizontalLeaderboardHandler::Fill(const Leaderboard& table) {
    const std::string own = table.CurrentPlayer ? table.CurrentPlayer->PlayerId : "";
    // Starts with all cards and strikes out those in the table. With cards A, B, C and a table of
    // B, C, D, only A is left to destroy. Being a copy, it can be walked while entries are erased
    // from cards_.
    Cards gone = cards_;
    int index = 0;
    for (const auto& item : table.Items) {
        CardOf(item, item.PlayerId == own).Host().SetIndex(index++);
        gone.erase(item.PlayerId);
    }
    for (const auto& [id, card] : gone) {  // players of the last run
        Destroy(card->Host());
        cards_.erase(id);
    }
}

// The layout determines where each card belongs; the cards then slide there from their old positions.
void HorizontalLeaderboardHandler::Show(const Leaderboard& table, bool isMoving) {
    // Slides of an earlier call would otherwise go on moving cards that the layout is about to
    // place. That call may also have switched the layout off, so it is switched on again.
    animations_.CancelAll();
    contentLayoutGroup_->SetEnabled(true);
    struct Before {
        float x;
        int index;
    };
    // Has to be recorded before Fill, which changes the order, and before the layout moves the
    // cards.
    std::map<const Object*, Before> before;
    for (const Object* card : contentLayoutGroup_->Host().Children())
        before[card] = {card->AnchoredPosition().x, card->Index()};

    Fill(table);
    // Done at once, because Move and Follow read the final positions right afterwards.
    RebuildLayout(contentLayoutGroup_->Host());
    if (!isMoving) return Follow(0);

    // An active layout could put the cards back in their places while they slide.
    contentLayoutGroup_->SetEnabled(false);
    // Used if the player's card is new or keeps its place; otherwise the view scrolls exactly as
    // long as the card slides.
    float ownSeconds = 0.5f;
    for (Object* card : contentLayoutGroup_->Host().Children()) {
        const auto old = before.find(card);
        if (old == before.end()) {
            Grow(*card);
            continue;
        }
        // A card going from index 5 to 1 moves 4 steps and takes 0.3 * 2 = 0.6 seconds. From 25
        // steps on, the time stays at 1.5.
        const int steps = std::abs(card->Index() - old->second.index);
        Move(*card, old->second.x, steps);
        if (own_ && card == &own_->Host() && steps > 0) ownSeconds = SecondsFor(steps);
    }
    Follow(ownSeconds);
}

void HorizontalLeaderboardHandler::Move(Object& card, float from, int steps) {
    const Vector2 to = card.AnchoredPosition();
    if (from == to.x) return;
    Tween sliding{.seconds = SecondsFor(steps), .ease = Ease::InOutSine, .target = &card, .settles = true};
    // Only x is animated; y is already final.
    sliding.step = [card = &card, from, to](float t) { card->SetAnchoredPosition({Lerp(from, to.x, t), to.y}); };
    animations_.Register(sliding);
}

void HorizontalLeaderboardHandler::Grow(Object& card) {
    Tween growing{.seconds = 0.5f, .target = &card, .settles = true};
    // The progress serves as the scale, so a new card grows from nothing to full size in the place
    // the layout gave it.
    growing.step = [card = &card](float t) { card->SetScale(t); };
    animations_.Register(growing);
}

void HorizontalLeaderboardHandler::Follow(float seconds) {
    // If the player isn't in the table, the view stays where it is.
    if (!own_) return;
    // The card hasn't begun to slide yet, so it still lies at its final position.
    const Vector2 to = scrollRect_->PositionOf(own_->Host());
    if (seconds <= 0) return scrollRect_->SetPosition(to);
    // Ends any scrolling under way, so that it doesn't work against the tween.
    scrollRect_->Stop();
    Tween following = scrollRect_->TweenTo(to, seconds, Ease::InOutSine);
    following.settles = true;
    animations_.Register(following);
}

void BoardGameLeaderboardItemUIRank::Describe() {
    Class<BoardGameLeaderboardItemUIRank> c("Game.GameEvents.BoardGameLeaderboardItemUIRank");
    c.bases<LeaderboardItemUIRank>();
    c.parts<&BoardGameLeaderboardItemUIRank::noPlaceBack_, &BoardGameLeaderboardItemUIRank::rankImage_,
            &BoardGameLeaderboardItemUIRank::imageNameTemplate_>();
}

void BGLeaderboardItemUI::Describe() {
    Class<BGLeaderboardItemUI> c("Game.GameEvents.BGLeaderboardItemUI");
    c.bases<LeaderboardItemUIBase>();
}

void HorizontalLeaderboardHandler::Describe() {
    Class<HorizontalLeaderboardHandler> c("Game.GameEvents.HorizontalLeaderboardHandler");
    c.bases<Component>();
    // The card templates aren't among the parts; they come in through Setup.
    c.parts<&HorizontalLeaderboardHandler::scrollRect_, &HorizontalLeaderboardHandler::contentLayoutGroup_>();
}

}  // namespace Game::GameEvents
