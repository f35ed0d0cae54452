// The developer console: shows the log, and has a line for commands (commands.h). The back-quote key opens it, or five
// fingers held on the screen for a moment. It opens with the command line only, which can be dragged down to show the
// log. It only exists in development builds.
#pragma once
#include <array>
#include <cstddef>
#include <mutex>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/ui/components/optimized_scroll_view.h"
#include "engine/ui/console/commands.h"
#include "platform/ui/controls.h"
#include "platform/ui/text_input.h"

namespace DeduzUrazod::Console {

// One line of the log.
class LogString final : public Component, public PointerClickHandler {
  public:
    void Show(const std::string& line, Color color, bool isDark);
    void OnPointerClick(PointerEvent&) override;
    static void Describe();

  private:
    Ref<Text> text_;
    Ref<Image> backImage_;
};

class DarkConsole final : public Component, public UpdateHandler, public DragHandler, public PointerClickHandler {
  public:
    // Without a console, these do nothing.
    static void Show();
    static void Hide();
    static bool Created();
    bool IsShown() const { return mainPanel_->IsActive(); }
    void Write(LogKind kind, std::string_view text, bool isCounted = true);
    void Clear();
    void ClearInfo();                            // only the numbers of messages
    void SetAlertSign(bool isShown);             // says that there are errors, while the console is closed
    void ShowFullLine(const std::string& line);  // a line that is wider than the screen
    static void Describe();

    void OnPointerClick(PointerEvent&) override { popup_->Host().Parent()->SetActive(false); }
    void OnDragBegin(PointerEvent& event) override;  // resizes the console
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent&) override {}

  protected:
    void OnCreated() override;
    void OnUpdate() override;
    void OnDestroyed() override { RemoveLogListener(listener_); }

  private:
    enum Kind { Info, Warning, Error, Kinds };
    struct Entry {
        LogKind kind;
        std::vector<std::string> lines;
        bool isDark = false;
    };
    struct Filter {
        Ref<Button> button;
        int count = 0;
        bool isHidden = false;
    };
    template <Kind kind>
    int Count() const {
        return filters_[kind].count;
    }
    template <Kind kind>
    void SetCount(int count) {
        SetCountOf(kind, count);
    }
    void SetCountOf(Kind kind, int count);
    static Kind KindOf(LogKind kind);
    Color ColorOf(LogKind kind) const;
    void OnLogMessage(const LogMessage& message);
    void WriteReceived();
    void AddRows(size_t entry);
    void ShowRows();
    void ShowLastMessage();
    void Filtered(Kind kind);
    void Fill(LogString& row, int index) const;
    bool AreFiveFingersHeld();
    void HandleKeys();
    void Enter();
    void Suggest();
    void SetLine(const std::string& line);

    Ref<Object> mainPanel_;
    Ref<UI::OptimizedScrollView> logList_;
    Ref<LogString> logString_;
    Ref<TextInput> inputField_;
    Ref<Text> lastMessage_, suggestions_, popup_;
    Ref<Button> btnInfo_, btnWarn_, btnError_, btnHome_, btnEnd_, btnClear_, btnClose_, alertSign_;

    std::array<Filter, Kinds> filters_;
    std::vector<Entry> entries_;
    std::vector<std::pair<size_t, size_t>> rows_;  // index of an entry, and of one of its lines
    bool nextIsDark_ = false, isChanged_ = true;

    std::mutex receivedMutex_;
    std::vector<std::pair<LogKind, std::string>> received_;  // from any thread, until the next frame
    int listener_ = 0;

    History history_;
    Texts suggested_;
    int chosen_ = -1;
    bool keepsSuggestions_ = false;  // set while the console itself changes the line
    float touched_ = 0, heightBefore_ = 0;
};

}  // namespace DeduzUrazod::Console
