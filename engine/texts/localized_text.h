// Gives the text beside it what a group of texts says. Widgets that show amounts derive from it and use its text as
// their template.
#pragma once
#include "platform/objects/component.h"

class Text;

namespace DeduzUrazod {

class LocalizedText : public Component {
  public:
    const std::string& LocKey() const { return key_; }
    std::string LocGroup() const;  // when it has none: the one that is called like the root object
    bool HasTextComponent() const { return bool(text_); }
    static void Describe();

  protected:
    void OnCreated() override;
    bool InitTextComponent();  // false, with an error line, when there is no text beside it
    virtual void SetText(const std::string& text);

  private:
    std::string key_, group_;
    Ref<Text> text_;
};

}  // namespace DeduzUrazod
