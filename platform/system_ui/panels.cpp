/*
 * Lays out the cards for dialogs and ads and draws them on a sheet. The constructors fix the size
 * of the card and the places of its buttons, and drawing walks through the same distances again,
 * so a changed line height or gap must change in both. Button areas are relative to the sheet,
 * margin included, and serve both for drawing and for finding what was pressed.
 */
#include "platform/system_ui/panels.h"

#include <fmt/format.h>

namespace pond::system_ui {

namespace {

// Splits 0xRRGGBB into parts from 0 to 1: 0x386A20 gives 56, 106 and 32, each divided by 255.
// Rgb(0, 0.35f) is thus black at 35 percent.
constexpr Color Rgb(uint32_t rgb, float alpha = 1) {
    return {(rgb >> 16 & 0xFF) / 255.0f, (rgb >> 8 & 0xFF) / 255.0f, (rgb & 0xFF) / 255.0f, alpha};
}
constexpr Color paper = Rgb(0xFBFCF6), ink = Rgb(0x1A1C18), soft = Rgb(0x43483E), green = Rgb(0x386A20);

constexpr Font buttonFont{30, true};

void WriteCentered(Sheet& sheet, std::string_view text, Vector2 middle, Font font, Color color) {
    // Text is placed by its baseline, so it goes 0.36 em below the middle: 10.8 units at size 30.
    sheet.Write(text, {middle.x - WidthOf(text, font) / 2, middle.y + font.size * 0.36f}, font, color);
}

}  // namespace

void Panel::DrawCard(Sheet& sheet, Color color) const {
    const Rect card{Margin, Margin, card_.x, card_.y};
    // The shadow comes first so that the card covers its inner part. It ends 6 units below the
    // card and fades out 14 units further on, which stays within the margin of 32.
    sheet.Fill({card.x + 8, card.y + 14, card.width - 16, card.height - 8}, 40, Rgb(0, 0.35f), 28);
    sheet.Fill(card, 44, color);
}

// --- Dialogs

namespace {

constexpr float cardWidth = 620, padding = 48, buttonHeight = 76;
constexpr Font titleFont{42, true};

}  // namespace

DialogPanel::DialogPanel(const Dialog& dialog) {
    const float inner = cardWidth - 2 * padding;
    // Without a title, title_ stays empty and takes no height; BreakLines would give one empty
    // line.
    if (!dialog.title.empty()) title_ = BreakLines(dialog.title, titleFont, inner);
    // Long messages get a smaller font, so that the buttons stay on the screen.
    do message_ = BreakLines(dialog.message, {messageSize_}, inner);
    while (message_.size() * messageSize_ > 800 && (messageSize_ *= 0.9f) > 12);

    // These line heights and the gap of 20 must match the steps of the pen in Draw.
    const float titleHeight = title_.size() * titleFont.size * 1.25f + (title_.empty() ? 0 : 20);
    const float textHeight = titleHeight + message_.size() * messageSize_ * 1.4f;
    card_ = {cardWidth, padding + textHeight + 36 + buttonHeight + 28};

    // Buttons are placed from right to left, so "yes" stands rightmost but comes first in the
    // list. ShowDialog depends on that order when it turns an index into an answer.
    float right = Margin + cardWidth - 28;
    for (const std::string& text : {dialog.yes, dialog.no}) {
        if (text.empty()) continue;
        const float width = std::max(WidthOf(text, buttonFont) + 56, 110.0f);
        buttons.push_back({text, {right - width, Margin + card_.y - 28 - buttonHeight, width, buttonHeight}});
        right -= width + 8;
    }
}

void DialogPanel::Draw(Sheet& sheet) const {
    DrawCard(sheet, paper);
    Vector2 pen{Margin + padding, Margin + padding};
    for (const std::string& line : title_) {
        sheet.Write(line, {pen.x, pen.y + titleFont.size * 0.92f}, titleFont, ink);
        pen.y += titleFont.size * 1.25f;
    }
    if (!title_.empty()) pen.y += 20;
    for (const std::string& line : message_) {
        sheet.Write(line, {pen.x, pen.y + messageSize_}, {messageSize_}, soft);
        pen.y += messageSize_ * 1.4f;
    }
    for (const Button& button : buttons) {
        // The test for -1 must come before the index is used.
        const bool isPressed = pressed >= 0 && &button == &buttons[pressed];
        if (isPressed) sheet.Fill(button.area, buttonHeight / 2, Rgb(0x386A20, 0.16f));
        WriteCentered(sheet, button.text, button.area.Center(), buttonFont, green);
    }
}

// --- Ads

AdPanel::AdPanel(AdKind kind) : kind_(kind) {
    // The game is hidden completely once the panel has faded in.
    shade = 1;
    card_ = {660, 1090};
    buttons = {{"Skip", {Margin + 48, Margin + card_.y - 48 - 92, card_.x - 96, 92}}};
}

void AdPanel::CountDown() {
    // Must not be called after zero is reached: at -1 the ad would count as unwatched again.
    if (--secondsLeft_ == 0) buttons[0].text = "Close";
}

// Draws a garden in the evening in place of a real ad.
void AdPanel::Draw(Sheet& sheet) const {
    DrawCard(sheet, paper);
    const Rect scene{Margin + 24, Margin + 24, card_.x - 48, 620};
    sheet.Fill(scene, 28, Rgb(0x9AD7E8));
    const auto disc = [&](float x, float y, float radius, Color color) {
        // A square whose corner radius is half its side comes out as a circle.
        sheet.Fill({scene.x + x - radius, scene.y + y - radius, 2 * radius, 2 * radius}, radius, color);
    };
    disc(440, 170, 110, Rgb(0xFFF3C4, 0.5f));
    disc(440, 170, 72, Rgb(0xFFE08A));
    for (Vector2 puff : {Vector2(96, 150), Vector2(140, 128), Vector2(188, 152)})
        disc(puff.x, puff.y, 34, Rgb(0xFFFFFF));
    disc(306, 470, 140, Rgb(0x7CC36A));
    // This strip has square corners and fills the rounded upper ones of the next area, so the
    // ground begins with a straight edge and only its lower corners follow the scene.
    sheet.Fill({scene.x, scene.y + 430, scene.width, 100}, 0, Rgb(0x5FAE54));
    sheet.Fill({scene.x, scene.y + 430, scene.width, 190}, 28, Rgb(0x5FAE54));
    for (int flower = 0; flower < 3; ++flower) {
        const Vector2 middle{130.0f + 176 * flower, flower == 1 ? 330.0f : 380.0f};
        sheet.Fill({scene.x + middle.x - 7, scene.y + middle.y, 14, 170}, 7, Rgb(0x3C7F3A));
        const Color petals[] = {Rgb(0xF47C8B), Rgb(0xFFFFFF), Rgb(0xB58BE8)};
        for (int petal = 0; petal < 6; ++petal) {
            // Six petals stand 60 degrees apart on a circle of radius 40.
            const float angle = petal * Pi / 3;
            disc(middle.x + 40 * std::cos(angle), middle.y + 40 * std::sin(angle), 30, petals[flower]);
        }
        disc(middle.x, middle.y, 26, Rgb(0xFFC94D));
    }
    sheet.Fill({scene.x + 20, scene.y + 20, 66, 44}, 12, Rgb(0, 0.45f));
    WriteCentered(sheet, "Ad", {scene.x + 53, scene.y + 42}, {26, true}, Rgb(0xFFFFFF));

    const float middle = Margin + card_.x / 2;
    const bool isRewarded = kind_ == AdKind::Rewarded;
    std::string state = isRewarded ? "Your reward is ready" : "Thank you for watching";
    if (!WasWatched()) state = fmt::format("{} in {}", isRewarded ? "Your reward" : "The game goes on", secondsLeft_);
    WriteCentered(sheet, state, {middle, Margin + 730}, {46, true}, ink);
    WriteCentered(sheet, "On a phone, a partner's film is shown here.", {middle, Margin + 800}, {28}, soft);
    sheet.Fill({Margin + 48, Margin + 866, card_.x - 96, 12}, 6, Rgb(0xDDE5D3));
    // The 3 must equal the initial value of secondsLeft_. With 2 seconds left, the bar is 564 * 1
    // / 3 = 188 units wide.
    sheet.Fill({Margin + 48, Margin + 866, (card_.x - 96) * (3 - secondsLeft_) / 3, 12}, 6, green);

    const Button& button = buttons[0];
    const Color ground = WasWatched() ? green : Rgb(0xDDE5D3);
    sheet.Fill(button.area, 46, pressed == 0 ? ground * Color{0.85f, 0.85f, 0.85f} : ground);
    WriteCentered(sheet, button.text, button.area.Center(), {34, true}, WasWatched() ? Rgb(0xFFFFFF) : soft);
}

}  // namespace pond::system_ui
