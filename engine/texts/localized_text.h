// Shows a localized text in the Text component of its object. Widgets that show amounts derive from this and use the
// text as their template.
#pragma once
#include <string>

#include "platform/objects/component.h"

namespace pond {
class Text;
}

namespace DeduzUrazod {

class LocalizedText : public Component {
  public:
    const std::string& LocKey() const { return key_; }
    std::string LocGroup() const;  // by default the name of the root object
    bool HasTextComponent() const { return bool(text_); }
    static void Describe();

  protected:
    void OnCreated() override;
    bool InitTextComponent();  // logs an error and returns false if the object has no Text
    virtual void SetText(const std::string& text);

  private:
    std::string key_, group_;
    Ref<Text> text_;
};

}  // namespace DeduzUrazod
