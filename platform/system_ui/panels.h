// The panels of dialogs and ads.
#pragma once
#include <string>
#include <vector>

#include "platform/base/task.h"
#include "platform/system_ui/sheet.h"
#include "platform/system_ui/system_ui.h"

namespace pond::system_ui {

enum class AdOutcome { Rewarded, RewardedLate, Closed, Failed };  // possible answers of the settings file

struct Button {
    std::string text;
    Rect area;  // on the sheet
};

// An open panel. Only the last one receives input.
class Panel {
  public:
    static constexpr float Margin = 32;  // around the card, for its shadow

    virtual ~Panel() = default;
    virtual void Draw(Sheet& sheet) const = 0;
    virtual int BackButton() const = 0;  // index of the button that the back key presses, or -1 to close the panel
    Vector2 SheetSize() const { return card_ + Vector2(2 * Margin, 2 * Margin); }

    std::vector<Button> buttons;
    int pressed = -1;
    float shade = 0.45f;  // how much the game behind it is darkened, 0 to 1
    Promise<int> chosen;

  protected:
    void DrawCard(Sheet& sheet, Color color) const;

    Vector2 card_;
};

class DialogPanel final : public Panel {
  public:
    explicit DialogPanel(const Dialog& dialog);
    void Draw(Sheet& sheet) const override;
    int BackButton() const override { return buttons.size() == 1 ? 0 : -1; }

  private:
    std::vector<std::string> title_, message_;
    float messageSize_ = 32;
};

class AdPanel final : public Panel {
  public:
    explicit AdPanel(AdKind kind);
    void Draw(Sheet& sheet) const override;
    int BackButton() const override { return 0; }
    bool WasWatched() const { return secondsLeft_ == 0; }
    void CountDown();

  private:
    AdKind kind_;
    int secondsLeft_ = 3;
};

}  // namespace pond::system_ui
