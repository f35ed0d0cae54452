/*
 * Shows dialogs and ads above the game and reports to their listeners what became of them. Each
 * request is a coroutine that opens a panel, waits for its `chosen` promise, closes it and then
 * notifies. Panels form a stack, and while it isn't empty the overlay intercepts input; a press on
 * the top panel or the back key resolves the promise. An answer from a kit can do so in place of
 * the player. Painting renders the top panel into a texture and reuses that until something
 * changes.
 */
#include "platform/system_ui/system_ui.h"

#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/input/input.h"
#include "platform/objects/redraw.h"
#include "platform/outside/kit.h"
#include "platform/render/mesh.h"
#include "platform/system_ui/panels.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace pond::system_ui {

namespace {

constexpr Kit dialogs("dialogs");
constexpr Kit ads("ads");

template <class Event>
void NotifyInNextFrame(const Action<Event>& listener, Event event) {
    // The lambda holds copies, because the calling coroutine and its parameters may be gone when
    // it runs.
    RunOnMainThread([listener, event] { listener(event); });
}

// The layer above the game. It survives restarts in place.
class Overlay final : public Owner, InputInterceptor {
  public:
    Task<> ShowDialog(Dialog dialog, Action<DialogAnswer> onAnswer);
    Task<> ShowAd(AdKind kind, Action<AdEvent> onEvent, std::string placement);

    std::optional<Vector2> FindButton(std::string_view text) const;
    void Paint(gfx::Device& device, gfx::DrawList& list);

  private:
    // A press only marks the button; the choice is made on release.
    void OnPress(Vector2 pixel) override { SetPressed(ButtonAt(pixel)); }
    void OnMove(Vector2 pixel) override;
    void OnRelease(Vector2 pixel) override;
    void OnBack() override { Choose(Top().BackButton()); }
    int ButtonAt(Vector2 pixel) const;
    void SetPressed(int button);
    void Choose(int button);

    // Needs an open panel. Input is intercepted only while there is one, and Paint and FindButton
    // check first.
    Panel& Top() const { return *panels_.back(); }
    void Open(std::shared_ptr<Panel> panel);
    void Close(const Panel& panel);
    void Changed();
    Task<> Appear();
    Task<> Answer(std::shared_ptr<Panel> panel);
    Task<> CountDown(std::shared_ptr<AdPanel> ad);
    Vector2 Corner() const;  // upper left of the top panel's sheet, in pixels from the lower left

    std::vector<std::shared_ptr<Panel>> panels_;
    // Opacity of the whole layer, 0 to 1, shared by all panels.
    float alpha_ = 0;
    // Whether sheet_ shows the present state of the top panel. Whatever alters the look of a panel
    // must call Changed, or the old picture stays.
    bool isDrawn_ = false;
    float drawnScale_ = 0;
    std::shared_ptr<gfx::Texture> white_, sheet_;
};

Overlay& TheOverlay() {
    // Never deleted, so no destructor runs at exit, when other things it refers to may be gone.
    static Overlay& overlay = *new Overlay;
    return overlay;
}

// --- Panels

void Overlay::Open(std::shared_ptr<Panel> panel) {
    // Tested before the panel is added: only the first one fades in, and another opened above it
    // appears at once.
    if (panels_.empty()) Appear().RunDetached();
    panels_.push_back(std::move(panel));
    TheInput().SetInputInterceptor(this);
    Changed();
}

void Overlay::Close(const Panel& panel) {
    // Searches for the panel instead of removing the last, since a kit's answer can close one that
    // lies below another.
    std::erase_if(panels_, [&](const auto& open) { return open.get() == &panel; });
    if (panels_.empty()) TheInput().SetInputInterceptor(nullptr);
    Changed();
}

void Overlay::Changed() {
    isDrawn_ = false;
    Redraw();
}

Task<> Overlay::Appear() {
    // Takes 0.15 seconds: a frame of 0.03 seconds adds 0.2. The loop ends as soon as 1 is reached,
    // so the final state needs the redraw after it.
    for (alpha_ = 0; alpha_ < 1; alpha_ = std::min(alpha_ + ThisFrame().realStep / 0.15f, 1.0f)) {
        Redraw();
        co_await NextFrame();
    }
    Redraw();
}

Task<> Overlay::ShowDialog(Dialog dialog, Action<DialogAnswer> onAnswer) {
    LogInfo("Dialog: {}{}{} [{}]{}", dialog.title, dialog.title.empty() ? "" : ": ", dialog.message, dialog.yes,
            dialog.no.empty() ? "" : fmt::format(" [{}]", dialog.no));
    auto panel = std::make_shared<DialogPanel>(dialog);
    Open(panel);
    // Runs beside the wait below, so the dialog is visible while the answer is pending.
    if (dialogs.HasAnswer("Show")) Answer(panel).RunDetached();
    const int button = co_await panel->chosen.Wait();
    Close(*panel);
    constexpr DialogAnswer answers[] = {DialogAnswer::Closed, DialogAnswer::Yes, DialogAnswer::No};
    // Shifts the index by one: -1 becomes Closed, 0 Yes and 1 No.
    NotifyInNextFrame(onAnswer, answers[button + 1]);
}

// Answers instead of the player.
Task<> Overlay::Answer(std::shared_ptr<Panel> panel) {
    DialogAnswer answer = co_await dialogs.Request("Show", {}, DialogAnswer::Yes);
    // The cast requires that Yes and No have the values 0 and 1, the indices of their buttons.
    panel->chosen.Resolve(answer == DialogAnswer::Closed ? -1 : static_cast<int>(answer));
}

Task<> Overlay::ShowAd(AdKind kind, Action<AdEvent> onEvent, std::string placement) {
    const bool isRewarded = kind == AdKind::Rewarded, isAnswered = ads.HasAnswer("Show");
    auto outcome =
        co_await ads.Request("Show", {{"rewarded", isRewarded}, {"placement", placement}}, AdOutcome::Rewarded);
    // A failed ad opens no panel, and its listener hears neither Opened nor Closed.
    if (outcome == AdOutcome::Failed) co_return onEvent(AdEvent::Failed);

    auto ad = std::make_shared<AdPanel>(kind);
    Open(ad);
    NotifyInNextFrame(onEvent, AdEvent::Opened);
    Task<> countDown = CountDown(ad);
    // With a prepared answer, nobody needs to press: once the count ends, button 0 is chosen as if
    // by the player.
    if (isAnswered) {
        co_await countDown;
        ad->chosen.Resolve(0);
    }
    co_await ad->chosen.Wait();
    Close(*ad);
    // A reward needs a rewarded ad, a count that reached zero and an outcome other than Closed.
    // Skipping with one second left therefore reports only Opened and Closed.
    const bool isEarned = isRewarded && ad->WasWatched() && outcome != AdOutcome::Closed;
    const bool isLate = outcome == AdOutcome::RewardedLate;
    // The reward normally comes before Closed. With RewardedLate it follows 0.8 seconds after, so
    // listeners must cope with both orders.
    if (isEarned && !isLate) NotifyInNextFrame(onEvent, AdEvent::Rewarded);
    NotifyInNextFrame(onEvent, AdEvent::Closed);
    if (!isEarned || !isLate) co_return;
    co_await RealSeconds(0.8);
    onEvent(AdEvent::Rewarded);
}

Task<> Overlay::CountDown(std::shared_ptr<AdPanel> ad) {
    while (!ad->WasWatched() && !ad->chosen.IsDone()) {
        co_await RealSeconds(1);
        // The panel may have been closed during that second; a skipped ad must not count on.
        if (ad->chosen.IsDone()) co_return;
        ad->CountDown();
        Changed();
    }
}

// --- Presses

Vector2 Overlay::Corner() const {
    // Pixels count upward from the lower left, so the upper edge lies at half the sum of both
    // heights: a sheet of 600 x 400 on a screen of 1000 x 2000 has its corner at (200, 1200).
    // Rounding down keeps the sheet on whole pixels.
    const Vector2 size = Top().SheetSize() * TheScreen().Scale(), screen = TheScreen().Pixels();
    return {std::floor((screen.x - size.x) / 2), std::floor((screen.y + size.y) / 2)};
}

int Overlay::ButtonAt(Vector2 pixel) const {
    const Vector2 corner = Corner();
    // Turns the point into sheet units with y going down. With the corner at (200, 1200) and scale
    // 2, pixel (300, 1000) becomes (50, 100).
    const Vector2 point = Vector2(pixel.x - corner.x, corner.y - pixel.y) / TheScreen().Scale();
    const auto& buttons = Top().buttons;
    const auto found = std::ranges::find_if(buttons, [&](const Button& button) { return button.area.Contains(point); });
    return found == buttons.end() ? -1 : static_cast<int>(found - buttons.begin());
}

// Reverses the conversion of ButtonAt and returns the middle of the button in screen pixels. Only
// the top panel is searched, and nothing is returned if no text is equal.
std::optional<Vector2> Overlay::FindButton(std::string_view text) const {
    if (panels_.empty()) return {};
    const auto found = std::ranges::find(Top().buttons, text, &Button::text);
    if (found == Top().buttons.end()) return {};
    const Vector2 corner = Corner(), middle = found->area.Center() * TheScreen().Scale();
    return Vector2(corner.x + middle.x, corner.y - middle.y);
}

void Overlay::SetPressed(int button) {
    if (std::exchange(Top().pressed, button) != button) Changed();
}

void Overlay::OnMove(Vector2 pixel) {
    // Leaving the button cancels the press, and coming back doesn't restore it.
    if (ButtonAt(pixel) != Top().pressed) SetPressed(-1);
}

void Overlay::OnRelease(Vector2 pixel) {
    // Checks the place of release first, which may differ from the last move. Choosing comes last,
    // because it can close the panel and so change what Top returns.
    OnMove(pixel);
    const int button = Top().pressed;
    SetPressed(-1);
    if (button >= 0) Choose(button);
}

void Overlay::Choose(int button) {
    const auto panel = panels_.back();  // keeps the panel, which closes within the call
    panel->chosen.Resolve(button);
}

// --- Drawing

void AddQuad(gfx::DrawList& list, const gfx::Texture& texture, const Rect& area, Color color) {
    gfx::Vertex* quad = list.AddQuad(texture);
    const Vector2 corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    for (int i = 0; i < 4; ++i) {
        quad[i] = {.x = area.x + corners[i].x * area.width,
                   .y = area.y + corners[i].y * area.height,
                   .u = corners[i].x,
                   .v = 1 - corners[i].y,
                   .color = gfx::Premultiplied(color)};
    }
}

void Overlay::Paint(gfx::Device& device, gfx::DrawList& list) {
    if (panels_.empty()) return;
    const float scale = TheScreen().Scale();
    // A new scale needs a new drawing too, as the texture holds exact screen pixels.
    if (!isDrawn_ || drawnScale_ != scale) {
        Sheet sheet(Top().SheetSize(), scale);
        Top().Draw(sheet);
        sheet_ = device.MakeTexture(sheet.Pixels().width, sheet.Pixels().height, gfx::TextureUse::Plain);
        sheet_->Upload(0, 0, 0, sheet.Pixels());
        isDrawn_ = true;
        drawnScale_ = scale;
    }
    if (!white_) {
        gfx::Pixels white(4, 4);
        // White leaves the vertex color as it is, so this texture can draw a plain area.
        white.data.assign(16, 0xFFFFFFFF);
        white_ = device.MakeTexture(4, 4, gfx::TextureUse::Plain);
        white_->Upload(0, 0, 0, white);
    }
    const Vector2 screen = TheScreen().CanvasSize(), corner = TheScreen().ToWorld(Corner());
    // The shade goes below the sheet; world (0, 0) is the middle of the screen.
    AddQuad(list, *white_, {-screen.x / 2, -screen.y / 2, screen.x, screen.y}, {0, 0, 0, Top().shade * alpha_});
    // Measured from the texture, not from SheetSize, because the sheet was rounded up to whole
    // pixels: 100.3 became 101, and the quad must cover all of them.
    const Vector2 size = Vector2(sheet_->Width(), sheet_->Height()) / scale;
    AddQuad(list, *sheet_, {corner.x, corner.y - size.y, size.x, size.y}, {1, 1, 1, alpha_});
}

}  // namespace

// Returns without waiting for the answer. The arguments move into the coroutine, which outlives
// this call.
void ShowDialog(Dialog dialog, Action<DialogAnswer> onAnswer) {
    TheOverlay().ShowDialog(std::move(dialog), std::move(onAnswer)).RunDetached();
}
void ShowAd(AdKind kind, Action<AdEvent> onEvent, std::string placement) {
    TheOverlay().ShowAd(kind, std::move(onEvent), std::move(placement)).RunDetached();
}

void Paint(gfx::Device& device, gfx::DrawList& list) { TheOverlay().Paint(device, list); }
std::optional<Vector2> FindButton(std::string_view text) { return TheOverlay().FindButton(text); }

}  // namespace pond::system_ui
