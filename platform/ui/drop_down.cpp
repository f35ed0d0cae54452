/*
 * Shows the options as copies of a template row while the list is open. Open() makes the rows and
 * a blocker behind them, whose existence is what marks the list as open; Close() destroys both.
 * Choosing a row, tapping the blocker, replacing the options or disabling the control all lead to
 * Close().
 */
#include "platform/ui/drop_down.h"

#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace pond {

namespace {

constexpr int listOrder = 30000;  // above everything else on the screen

}  // namespace

void DropDown::OnCreated() {
    if (list_) list_->SetActive(false);
    SetOptions(options_);
}

void DropDown::SetOptions(std::vector<std::string> options) {
    Close();
    options_ = std::move(options);
    // Keeps the index where possible: 5 becomes 2 with three options, and 0 with none. OnChanged
    // is not raised.
    value_ = std::clamp(value_, 0, std::max(0, static_cast<int>(options_.size()) - 1));
    if (label_) label_->SetText(options_.empty() ? "" : options_[value_]);
}

void DropDown::SetValue(int index) {
    if (index == value_ || index < 0 || index >= static_cast<int>(options_.size())) return;
    value_ = index;
    if (label_) label_->SetText(options_[index]);
    OnChanged.Raise(index);
}

void DropDown::OnPointerClick(PointerEvent&) {
    if (IsUsableNow()) Open();
}

void DropDown::Open() {
    if (IsOpen() || !list_ || !row_) return;
    // The list keeps this canvas, so later openings reuse it.
    Canvas* canvas = list_->Get<Canvas>();
    (canvas ? *canvas : list_->Add<Canvas>()).SetSorting(0, listOrder);
    blocker_ = &MakeBlocker();
    for (int i = 0; i < static_cast<int>(options_.size()); ++i) AddRow(i);
    list_->SetActive(true);
}

void DropDown::AddRow(int index) {
    Button& row = Object::Copy(*row_, list_.Get());
    if (row.Label()) row.Label()->SetText(options_[index]);
    row.OnClick.Add(*this, [this, index] {
        // Closes first, so that handlers of OnChanged find the list closed.
        Close();
        SetValue(index);
    });
    rows_.push_back(&row.Host());
}

Object& DropDown::MakeBlocker() {
    Object& blocker = Object::Make("Blocker", &Canvas::RootAbove(Host())->Host());
    blocker.SetAnchors({0, 0}, {1, 1});
    // Just below the list, so that the rows get their taps first.
    blocker.Add<Canvas>().SetSorting(0, listOrder - 1);
    blocker.Add<Pointer>();
    blocker.Add<Button>().OnClick.Add(*this, &DropDown::Close);
    return blocker;
}

void DropDown::Close() {
    if (!IsOpen()) return;
    Destroy(*blocker_);
    for (const Ref<Object>& row : rows_) {
        if (row) Destroy(*row);
    }
    rows_.clear();
    if (list_) list_->SetActive(false);
}

void DropDown::OnDisabled() {
    Control::OnDisabled();
    // The blocker hangs below the root canvas, not below this object, and would otherwise stay
    // behind.
    Close();
}

void DropDown::Describe() {
    Class<DropDown> c("Game.DropDown");
    c.bases<Control>();
    c.field("OnChanged", &DropDown::OnChanged);
    c.property("Value", &DropDown::Value, &DropDown::SetValue);
    c.method("SetOptions", &DropDown::SetOptions);
    c.parts<&DropDown::options_, &DropDown::value_>();
    c.field("label", &DropDown::label_).optional().hidden();
    c.parts<&DropDown::list_, &DropDown::row_>();
}

}  // namespace pond
