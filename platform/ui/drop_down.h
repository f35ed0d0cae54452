// A drop-down list. A tap outside of the open list closes it.
#pragma once
#include <string>
#include <vector>

#include "platform/ui/controls.h"

namespace pond {

class DropDown : public Control, public PointerClickHandler {
  public:
    Event<int> OnChanged;

    const std::vector<std::string>& Options() const { return options_; }
    void SetOptions(std::vector<std::string> options);
    int Value() const { return value_; }  // an index
    void SetValue(int index);
    bool IsOpen() const { return blocker_ != nullptr; }
    void Open();
    void Close();

    void OnPointerClick(PointerEvent& event) override;
    static void Describe();

  protected:
    void OnCreated() override;
    void OnDisabled() override;
    // Covers the whole canvas below the open list and receives the taps outside of it.
    virtual Object& MakeBlocker();

  private:
    void AddRow(int index);

    std::vector<std::string> options_;
    int value_ = 0;
    Ref<Text> label_;   // shows the selected option
    Ref<Object> list_;  // hidden while closed
    Ref<Button> row_;   // the template of an option
    Ref<Object> blocker_;
    std::vector<Ref<Object>> rows_;
};

}  // namespace pond
