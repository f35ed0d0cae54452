/*
 * Edits one line of UTF-8 text with the keyboard while its object is selected. Focus() and Leave()
 * only change the selection in ThePointers(); the state follows in OnSelect() and OnDeselect(). In
 * between, OnUpdateSelected() applies the typed text and keys to value_ and caret_, then
 * UpdateView() copies both to the Text that shows them. caret_ is a byte offset that must stay
 * between characters and within value_, so code that changes value_ must also set caret_.
 */
#include "platform/ui/text_input.h"

#include "platform/base/frame.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace pond {

namespace {

constexpr double blinkTime = 0.5;

// Bytes of the form 10xxxxxx continue a UTF-8 character. "é" is C3 A9, of which only C3 counts.
bool BeginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

size_t CountCharacters(std::string_view text) {
    return static_cast<size_t>(std::ranges::count_if(text, BeginsCharacter));
}

// Stops at the end of the text. In "aé", offset 1 leads to 3, past both bytes of "é";
// PreviousOffset() leads from 3 back to 1.
size_t NextOffset(std::string_view text, size_t offset) {
    while (offset < text.size() && ++offset < text.size() && !BeginsCharacter(text[offset])) {
    }
    return offset;
}

size_t PreviousOffset(std::string_view text, size_t offset) {
    while (offset > 0 && !BeginsCharacter(text[--offset])) {
    }
    return offset;
}

}  // namespace

// Raises OnChanged for changes by code too, but not if the text stays the same. The content type,
// the limit and the filters are applied in Insert(), to typed characters.
void TextInput::SetText(std::string text) {
    if (value_ == text) return;
    value_ = std::move(text);
    caret_ = value_.size();
    UpdateView();
    OnChanged.Raise(value_);
}

// --- Focus

void TextInput::Focus() { ThePointers().Select(&Host()); }

void TextInput::Leave() {
    // Without this check, leaving an input that isn't focused would take the selection from
    // another object.
    if (isFocused_) ThePointers().Select(nullptr);
}

void TextInput::OnPointerClick(PointerEvent&) { Focus(); }

void TextInput::OnSelect() {
    isFocused_ = true;
    wasCancelled_ = false;
    valueBefore_ = value_;
    caret_ = value_.size();
    TheInput().ShowKeyboard(true);
    UpdateView();
}

void TextInput::OnDeselect() {
    // Clearing the flag first makes a second call do nothing, and handlers of OnEnded already find
    // the input unfocused.
    if (!std::exchange(isFocused_, false)) return;
    TheInput().ShowKeyboard(false);
    UpdateView();
    OnEnded.Raise(value_);
}

void TextInput::OnDisabled() {
    Leave();
    // A destroyed input is no longer selected, so Leave() didn't hide the keyboard.
    if (std::exchange(isFocused_, false)) TheInput().ShowKeyboard(false);
}

// --- Keys

void TextInput::OnUpdateSelected() {
    Input& input = TheInput();
    if (!input.TypedText().empty()) Insert(input.TypedText());
    if (input.WasTyped(Key::Left)) caret_ = PreviousOffset(value_, caret_);
    if (input.WasTyped(Key::Right)) caret_ = NextOffset(value_, caret_);
    if (input.WasTyped(Key::Home)) caret_ = 0;
    if (input.WasTyped(Key::End)) caret_ = value_.size();
    if (input.WasTyped(Key::Backspace)) Erase(PreviousOffset(value_, caret_), caret_);
    if (input.WasTyped(Key::Delete)) Erase(caret_, NextOffset(value_, caret_));
    if (input.WasPressed(Key::Escape)) {
        // Set before SetText() and Leave(), so that handlers of OnChanged and OnEnded can already
        // tell that the edit was cancelled. It stays set until the next OnSelect().
        wasCancelled_ = true;
        SetText(valueBefore_);
        input.Reset();  // so that the same key doesn't also close the window
        Leave();
    } else if (input.WasPressed(Key::Enter)) {
        Leave();
    }
    // Also needed when no key was pressed, as the caret blinks with the time.
    UpdateView();
}

void TextInput::Insert(std::string_view typed) {
    bool isChanged = false;
    // The limit is checked again for each character: with limit 3 and "ab", typing "cd" gives
    // "abc" and drops the "d".
    while (!typed.empty() && (limit_ == 0 || CountCharacters(value_) < static_cast<size_t>(limit_))) {
        char32_t character = TakeCharacter(typed);
        if (!Accepts(character)) continue;
        const int index = static_cast<int>(CountCharacters(std::string_view(value_).substr(0, caret_)));
        for (const Filter& filter : filters_) {
            // A filter that returns 0 ends the chain, since later filters are skipped and the
            // character is dropped below. Control characters never reach a filter. Accepts() has
            // judged the typed character, not the one a filter puts in its place.
            if (character >= ' ') character = filter(value_, index, character);
        }
        if (character < ' ') continue;
        const std::string bytes = WriteCharacter(character);
        value_.insert(caret_, bytes);
        caret_ += bytes.size();
        isChanged = true;
    }
    if (isChanged) OnChanged.Raise(value_);
}

bool TextInput::Accepts(char32_t c) const {
    const bool isDigit = c >= '0' && c <= '9';
    const bool isNumber = contentType_ == ContentType::IntegerNumber || contentType_ == ContentType::DecimalNumber;
    // Nothing may come before a minus sign: in "-5" with the caret at 0, both a digit and a second
    // minus are rejected.
    if (isNumber && value_.starts_with('-') && caret_ == 0) return false;
    switch (contentType_) {
        case ContentType::IntegerNumber: return isDigit || (c == '-' && caret_ == 0);
        case ContentType::DecimalNumber:
            return isDigit || (c == '-' && caret_ == 0) || (c == '.' && !value_.contains('.'));
        case ContentType::Alphanumeric: return isDigit || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
        default: return true;
    }
}

void TextInput::Erase(size_t from, size_t to) {
    // Backspace at the start and Delete at the end give an empty range, which must not raise
    // OnChanged.
    if (from == to) return;
    value_.erase(from, to - from);
    caret_ = from;
    OnChanged.Raise(value_);
}

void TextInput::UpdateView() {
    if (text_) {
        text_->SetPlainText(value_);
        // The caret is seen in the first half of each second: at 12.3 s the remainder is 0.3, so
        // it shows, and at 12.7 s it doesn't.
        text_->SetCaret(isFocused_ ? static_cast<int>(caret_) : -1,
                        std::fmod(ThisFrame().real, blinkTime * 2) < blinkTime);
    }
    if (hint_) hint_->Host().SetActive(value_.empty() && !isFocused_);
}

void TextInput::Describe() {
    Enumeration<ContentType> type("Game.InputContentType");
    type.value("Standard", ContentType::Standard);
    type.value("IntegerNumber", ContentType::IntegerNumber);
    type.value("DecimalNumber", ContentType::DecimalNumber);
    type.value("Alphanumeric", ContentType::Alphanumeric);
    Class<TextInput> c("Game.TextInput");
    c.bases<Component>();
    c.field("OnChanged", &TextInput::OnChanged);
    c.field("OnEnded", &TextInput::OnEnded);
    c.property("Text", &TextInput::GetText, &TextInput::SetText);
    c.method("Focus", &TextInput::Focus);
    c.field("text", &TextInput::text_).hidden();
    c.field("hint", &TextInput::hint_).optional().hidden();
    c.field("limit", &TextInput::limit_).hidden();
    c.field("contentType", &TextInput::contentType_).hidden();
}

}  // namespace pond
