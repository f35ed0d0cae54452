// A line of text that the player can edit.
#pragma once
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/event.h"
#include "platform/ui/pointers.h"
#include "platform/ui/text.h"

namespace pond {

class TextInput : public Component, public PointerClickHandler, public SelectHandler {
  public:
    Event<std::string> OnChanged;
    Event<std::string> OnEnded;  // the player left the line or pressed Enter

    const std::string& GetText() const { return value_; }
    void SetText(std::string text);
    enum class ContentType { Standard, IntegerNumber, DecimalNumber, Alphanumeric };
    void SetContentType(ContentType type) { contentType_ = type; }  // other characters are rejected
    void SetLimit(int characters) { limit_ = characters; }
    // A filter returns the character to insert for a typed one, or 0 to reject it. The next filter receives the result.
    // `index` counts characters, not bytes.
    using Filter = std::function<char32_t(const std::string& text, int index, char32_t character)>;
    void AddFilter(Filter filter) { filters_.push_back(std::move(filter)); }
    bool IsFocused() const { return isFocused_; }
    void Focus();
    void Leave();
    bool WasCancelled() const { return wasCancelled_; }

    void OnPointerClick(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnUpdateSelected() override;
    static void Describe();

  protected:
    void OnCreated() override { UpdateView(); }
    void OnDisabled() override;

  private:
    void Insert(std::string_view typed);
    bool Accepts(char32_t character) const;  // at the caret
    void Erase(size_t from, size_t to);
    void UpdateView();

    std::string value_, valueBefore_;
    size_t caret_ = 0;  // in bytes
    Ref<Text> text_, hint_;
    ContentType contentType_ = ContentType::Standard;
    int limit_ = 0;  // 0: none
    std::vector<Filter> filters_;
    bool isFocused_ = false, wasCancelled_ = false;
};

}  // namespace pond
