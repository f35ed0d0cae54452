/*
 * Gathers log messages, shows them as rows in a list, and passes typed lines to the command table.
 * Messages can come from any thread, so OnLogMessage() only queues them under a lock, and
 * OnUpdate() moves them into entries_. From these AddRows() builds rows_, pairs of indices that
 * leave out hidden kinds, and Fill() looks a row up through them. Changes to the log set
 * isChanged_, and ShowRows() redraws at most once per update while the console is open.
 * HandleKeys() and Suggest() share the suggestion list and the index of the chosen one.
 */
#include "engine/ui/console/dark_console.h"

#include <fmt/format.h>

#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::Console {
namespace {

constexpr float minimumHeight = 76;  // of the command line
constexpr float roomBelow = 520;     // for the suggestions
constexpr float holdSeconds = 0.1f;
constexpr size_t maxLines = 256;  // per message

// Gives at least one line, even for an empty text, which lets ShowLastMessage() take the first.
// Lines past the limit are dropped.
std::vector<std::string> LinesOf(std::string_view text) {
    std::vector<std::string> lines;
    while (lines.size() < maxLines) {
        const size_t end = text.find('\n');
        std::string_view line = text.substr(0, end);
        if (line.ends_with('\r')) line.remove_suffix(1);
        lines.emplace_back(line);
        if (end == text.npos) break;
        text.remove_prefix(end + 1);
    }
    return lines;
}

Ref<DarkConsole> current;  // the console of this run

// Add() leaves isOfRun false for these, so it is set on the command that is returned; both then go
// when the run ends.
void AddOwnCommands() {
    TheCommands().Add<>("cls", "Clear console", [] { current->Clear(); }).isOfRun = true;
    TheCommands().Add<>("help", "This help", [] {
        current->Write(LogKind::Log, TheCommands().Help(), false);
    }).isOfRun = true;
}

}  // namespace

// --- LogString

void LogString::Show(const std::string& line, Color color, bool isDark) {
    text_->SetPlainText(line);
    text_->SetColor(color);
    backImage_->SetAlpha(isDark ? 0.35f : 0);
}

void LogString::OnPointerClick(PointerEvent&) {
    if (text_->PreferredSize(Axis::Horizontal) > text_->Host().Size().x)
        Host().GetInParents<DarkConsole>()->ShowFullLine(text_->GetText());
}

// --- DarkConsole

void DarkConsole::OnCreated() {
    if (!TheEnvironment().device.development) return Destroy(Host());
    if (current) {
        LogError(this, "DarkConsole object already creaed!");
        return Destroy(Host());
    }
    listener_ = AddLogListener([this](const LogMessage& message) { OnLogMessage(message); });
    filters_[Info].button = btnInfo_;
    filters_[Warning].button = btnWarn_;
    filters_[Error].button = btnError_;
    for (const Kind kind : {Info, Warning, Error})
        filters_[kind].button->OnClick.Add(*this, [this, kind] { Filtered(kind); });
    btnHome_->Label()->SetText("home");
    btnHome_->OnClick.Add(*this, [this] { logList_->ScrollTo(0); });
    btnEnd_->Label()->SetText("end");
    btnEnd_->OnClick.Add(*this, [this] { logList_->ScrollTo(std::max(0, logList_->ListSize() - 1)); });
    btnClear_->Label()->SetText("cls");
    btnClear_->OnClick.Add(*this, &DarkConsole::Clear);
    btnClose_->OnClick.Add(*this, &DarkConsole::Hide);
    alertSign_->Label()->SetText("!!!");
    alertSign_->OnClick.Add(*this, [this] { alertSign_->Host().SetActive(false); });
    logList_->SetRows<LogString>(*logString_, [this](LogString& row, int index) { Fill(row, index); });
    // The key that closes the console also types a character, which depends on the keyboard's layout.
    inputField_->AddFilter(
        [](const std::string&, int, char32_t c) { return TheInput().WasTyped(Key::BackQuote) ? 0 : c; });
    inputField_->OnChanged.Add(*this, [this](const std::string&) { Suggest(); });
    inputField_->OnEnded.Add(*this, [this](const std::string&) {
        if (inputField_->WasCancelled()) inputField_->SetText("");
    });
    mainPanel_->MovePivot({0.5f, 1});  // its upper edge stays at the top of the screen
    mainPanel_->SetHeight(minimumHeight);
    current = this;
    AddOwnCommands();
}

bool DarkConsole::Created() { return !!current; }

void DarkConsole::Show() {
    if (!current) return;
    current->mainPanel_->SetActive(true);
    current->alertSign_->Host().SetActive(false);
    current->isChanged_ = true;
}

void DarkConsole::Hide() {
    if (!current) return;
    current->mainPanel_->SetActive(false);
    current->popup_->Host().Parent()->SetActive(false);
}

// Queued messages are written before the rows are shown, so they appear in the same frame. The
// frame in which the console is toggled handles no other keys.
void DarkConsole::OnUpdate() {
    WriteReceived();
    if (isChanged_) ShowRows();
    // Cleared here and not at the end of SetLine(), so that a change reported later, but before
    // the next update, still keeps the suggestions.
    keepsSuggestions_ = false;
    if (TheInput().WasPressed(Key::BackQuote)) {
        if (IsShown())
            Hide();
        else
            Show();
        if (IsShown()) inputField_->Focus();
    } else if (!IsShown() && AreFiveFingersHeld()) {
        Show();
    } else if (IsShown()) {
        HandleKeys();
        ShowLastMessage();
    }
}

// True only in the frame in which the time reaches the limit. With steps of 0.016 s that is the
// seventh frame, from 0.096 to 0.112. Any other number of touches starts the count again.
bool DarkConsole::AreFiveFingersHeld() {
    const float before = touched_;
    touched_ = TheInput().Touches().size() == 5 ? touched_ + ThisFrame().realStep : 0;
    return before < holdSeconds && touched_ >= holdSeconds;
}

// --- Log

DarkConsole::Kind DarkConsole::KindOf(LogKind kind) {
    // Kinds other than Log and Warning count as errors, so the result fits as an index of filters_
    // and of the colours.
    return kind == LogKind::Log ? Info : kind == LogKind::Warning ? Warning : Error;
}

Color DarkConsole::ColorOf(LogKind kind) const {
    constexpr Color colors[] = {{1, 1, 1, 1}, {1, 0.85f, 0.4f, 1}, {1, 0.55f, 0.5f, 1}};
    return colors[KindOf(kind)];
}

// Called on the thread that writes the message.
void DarkConsole::OnLogMessage(const LogMessage& message) {
    std::string text = (IsMainThread() ? "" : "[t] ") + std::string(message.text);
    if (!message.stack.IsEmpty() && message.kind != LogKind::Warning) text += "\n" + message.stack.ToText();
    const std::lock_guard lock(receivedMutex_);
    received_.emplace_back(message.kind, std::move(text));
}

void DarkConsole::WriteReceived() {
    // The queue is swapped out so that the lock is not held during Write(). A message logged from
    // there would otherwise wait for a mutex that this thread already holds.
    std::vector<std::pair<LogKind, std::string>> received;
    {
        const std::lock_guard lock(receivedMutex_);
        received.swap(received_);
    }
    for (const auto& [kind, text] : received) Write(kind, text);
}

// The console's own output is not counted, so echoes and replies leave the counters and the alert
// sign alone. The entry is stored first, since AddRows() finds it by index.
void DarkConsole::Write(LogKind kind, std::string_view text, bool isCounted) {
    entries_.push_back({kind, LinesOf(text)});
    AddRows(entries_.size() - 1);
    isChanged_ = true;
    if (isCounted) SetCountOf(KindOf(kind), filters_[KindOf(kind)].count + 1);
}

void DarkConsole::SetCountOf(Kind kind, int count) {
    filters_[kind].count = std::clamp(count, 0, 999999);
    isChanged_ = true;
    if (kind == Error) SetAlertSign(count > 0);
}

// The parameter is the wanted state of the sign, and IsShown() is that of the console; an open
// console keeps the sign off.
void DarkConsole::SetAlertSign(bool isShown) { alertSign_->Host().SetActive(isShown && !IsShown()); }

void DarkConsole::AddRows(size_t entry) {
    Entry& added = entries_[entry];
    // A hidden message stays in entries_, so Filtered() can bring it back, and it takes no turn in
    // the dark and light stripes.
    if (filters_[KindOf(added.kind)].isHidden) return;
    added.isDark = std::exchange(nextIsDark_, !nextIsDark_);
    for (size_t line = 0; line < added.lines.size(); ++line) rows_.emplace_back(entry, line);
}

void DarkConsole::Clear() {
    entries_.clear();
    rows_.clear();
    ClearInfo();
}

void DarkConsole::ClearInfo() {
    for (const Kind kind : {Info, Warning, Error}) SetCountOf(kind, 0);
}

void DarkConsole::Filtered(Kind kind) {
    filters_[kind].isHidden = !filters_[kind].isHidden;
    nextIsDark_ = false;
    rows_.clear();
    for (size_t entry = 0; entry < entries_.size(); ++entry) AddRows(entry);
    isChanged_ = true;
}

// Follows the log only if its end was visible before.
void DarkConsole::ShowRows() {
    if (!IsShown()) return;
    isChanged_ = false;
    auto* scroll = logList_->Host().GetInParents<ScrollView>();
    // Read before the list gets its new size, which can change the answer. An empty list counts as
    // being at its end, so the first rows are followed too.
    const bool wasAtEnd = scroll->Position().y < 0.001f || logList_->ListSize() == 0;
    const int count = static_cast<int>(rows_.size());
    if (logList_->ListSize() == count)
        logList_->Refresh();
    else
        logList_->SetListSize(count);
    if (wasAtEnd && count > 0) logList_->ScrollTo(count - 1);
    constexpr const char* signs[] = {"i", "!", "!!!"};
    for (const Kind kind : {Info, Warning, Error}) {
        const Filter& filter = filters_[kind];
        filter.button->Label()->SetText(filter.count > 0 ? fmt::format("{}", filter.count) : signs[kind]);
        filter.button->Picture()->SetAlpha(filter.isHidden ? 0.3f : 1);
    }
}

// While the log is hidden, its last message takes the place of an unused command line.
void DarkConsole::ShowLastMessage() {
    const bool isLineFree = !inputField_->IsFocused() && inputField_->GetText().empty();
    const bool isShown = mainPanel_->Size().y <= minimumHeight && isLineFree && !entries_.empty();
    lastMessage_->Host().Parent()->SetActive(isShown);
    if (!isShown) return;
    // Taken from entries_ and not from rows_, so a message of a hidden kind appears here too.
    lastMessage_->SetPlainText(entries_.back().lines.front());
    lastMessage_->SetColor(ColorOf(entries_.back().kind));
}

void DarkConsole::Fill(LogString& row, int index) const {
    const auto& [entry, line] = rows_[static_cast<size_t>(index)];
    row.Show(entries_[entry].lines[line], ColorOf(entries_[entry].kind), entries_[entry].isDark);
}

void DarkConsole::ShowFullLine(const std::string& line) {
    popup_->SetPlainText(line);
    popup_->Host().Parent()->SetActive(true);
}

// --- Height

void DarkConsole::OnDragBegin(PointerEvent& event) {
    // The sum of height and pointer position stays fixed during a drag. A start at height 76 and y
    // 900 gives 976, so moving to y 700 makes the height 276.
    heightBefore_ = mainPanel_->Size().y + event.PositionIn(Host()).y;
}

void DarkConsole::OnDrag(PointerEvent& event) {
    // The max keeps the range valid for std::clamp on a low screen: a height of 500 would give
    // -20, so the minimum of 76 is used.
    const float maximum = std::max(minimumHeight, Host().Size().y - roomBelow);
    mainPanel_->SetHeight(std::clamp(heightBefore_ - event.PositionIn(Host()).y, minimumHeight, maximum));
}

// --- Command line

void DarkConsole::HandleKeys() {
    Input& input = TheInput();
    if (input.WasPressed(Key::Enter) && !inputField_->WasCancelled()) return Enter();
    if (!inputField_->IsFocused()) return;
    const int step = input.WasTyped(Key::Up) ? -1 : input.WasTyped(Key::Down) || input.WasTyped(Key::Tab) ? 1 : 0;
    if (step == 0) return;
    if (suggested_.empty()) {
        const std::string* line = input.WasTyped(Key::Tab) ? nullptr : history_.Step(step);
        if (line) SetLine(*line);
        return;
    }
    const int count = static_cast<int>(suggested_.size());
    // An index of -1 means that none is chosen, so a first step up goes to the last one. Otherwise
    // the index wraps: of 3, up from 0 gives (0 - 1 + 3) % 3 = 2, and down from 2 gives 0.
    chosen_ = chosen_ < 0 && step < 0 ? count - 1 : (chosen_ + step + count) % count;
    SetLine(Commands::Complete(inputField_->GetText(), suggested_[static_cast<size_t>(chosen_)]));
}

void DarkConsole::SetLine(const std::string& line) {
    // Set before the text, whose change can call Suggest() through OnChanged. Otherwise the list
    // would be matched against the completed text and lose its choice, and after a history line a
    // new list would catch the next arrow key.
    keepsSuggestions_ = true;
    inputField_->SetText(line);
    Suggest();
}

void DarkConsole::Enter() {
    const std::string line = inputField_->GetText();
    if (!line.empty()) {
        Write(LogKind::Log, "> " + line, false);
        history_.Add(line);
        const auto print = [this](LogKind kind, const std::string& text) { Write(kind, text, false); };
        if (TheCommands().Run(line, print)) inputField_->SetText("");
    }
    inputField_->Focus();
}

void DarkConsole::Suggest() {
    // A typed change makes a new list with nothing chosen; a change by SetLine() keeps the list
    // and only moves the mark.
    if (!keepsSuggestions_) {
        suggested_ = TheCommands().Suggestions(inputField_->GetText());
        chosen_ = -1;
    }
    std::string shown;
    for (size_t i = 0; i < suggested_.size(); ++i)
        shown += (i > 0 ? "\n" : "") + std::string(static_cast<int>(i) == chosen_ ? "> " : "") + suggested_[i];
    suggestions_->SetPlainText(shown);
    suggestions_->Host().Parent()->SetActive(!shown.empty());
}

// --- Scripts and templates

void LogString::Describe() {
    Class<LogString> c("DeduzUrazod.Console.LogString");
    c.bases<Component>();
    c.parts<&LogString::text_, &LogString::backImage_>();
}

void DarkConsole::Describe() {
    Class<DarkConsole> c("DeduzUrazod.Console.DarkConsole");
    c.bases<Component>();
    c.staticMethod("Show", &DarkConsole::Show);
    c.staticMethod("Hide", &DarkConsole::Hide);
    c.staticProperty("Created", &DarkConsole::Created);
    c.staticMethod("RegisterCommands", +[](const Value& objectOrClass) {
        if (Created()) TheCommands().RegisterCommands(objectOrClass);
    });
    c.staticMethod("UnRegisterAllCommands", +[] {
        // This also removes "cls", "help" and the commands that would outlast the run.
        if (Created()) TheCommands().RemoveAll();
    });
    c.method("Clear", &DarkConsole::Clear);
    c.method("ClearInfo", &DarkConsole::ClearInfo);
    // Scripts set the counters through SetCountOf(), so values are limited to 0 to 999999, and the
    // one for errors also switches the alert sign.
    c.property("InfoMsgCounter", &DarkConsole::Count<Info>, &DarkConsole::SetCount<Info>);
    c.property("WarnMsgCounter", &DarkConsole::Count<Warning>, &DarkConsole::SetCount<Warning>);
    c.property("ErrorMsgCounter", &DarkConsole::Count<Error>, &DarkConsole::SetCount<Error>);
    c.property("AlertSignState", +[](const DarkConsole& console) { return console.alertSign_->Host().IsActive(); },
               &DarkConsole::SetAlertSign);
    c.parts<&DarkConsole::mainPanel_, &DarkConsole::logList_, &DarkConsole::logString_, &DarkConsole::inputField_,
            &DarkConsole::lastMessage_, &DarkConsole::suggestions_, &DarkConsole::popup_>();
    c.parts<&DarkConsole::btnInfo_, &DarkConsole::btnWarn_, &DarkConsole::btnError_, &DarkConsole::btnHome_,
            &DarkConsole::btnEnd_, &DarkConsole::btnClear_, &DarkConsole::btnClose_, &DarkConsole::alertSign_>();
}

}  // namespace DeduzUrazod::Console
