/*
 * Finds the Text component of its object once, at creation, and passes it the translated text
 * through the virtual SetText, where derived widgets can treat it as a template.
 */
#include "engine/texts/localized_text.h"

#include "platform/base/log.h"
#include "platform/objects/object.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {

// The root's name is looked up on each call, not stored, so an empty group_ follows the object's
// current root.
std::string LocalizedText::LocGroup() const { return group_.empty() ? Host().Root().Name() : group_; }

void LocalizedText::OnCreated() {
    // With neither key nor group, the Text keeps what it already shows.
    if (InitTextComponent() && !(key_.empty() && group_.empty())) SetText(Translated(LocGroup(), key_));
}

bool LocalizedText::InitTextComponent() {
    text_ = Host().Get<Text>();
    if (!text_) LogError(this, "{}: Couldn't find any Text component!", ClassName(typeid(*this)));
    return text_ != nullptr;
}

void LocalizedText::SetText(const std::string& text) {
    // Does nothing until InitTextComponent has found a Text, so callers needn't check first.
    if (text_) text_->SetText(text);
}

void LocalizedText::Describe() {
    Class<LocalizedText> c("DeduzUrazod.LocalizedText");
    c.bases<Component>();
    c.parts<&LocalizedText::key_, &LocalizedText::group_>();
    c.property("LocKey", &LocalizedText::LocKey);
    c.property("LocGroup", &LocalizedText::LocGroup);
    c.property("HasTextComponent", &LocalizedText::HasTextComponent);
    c.property("TextMeshComponent", +[](const LocalizedText& text) { return text.text_; });
    c.property("TextComponent", +[](const LocalizedText&) { return Ref<Text>(); });  // of the kind without markup
    c.method("InitTextComponent", &LocalizedText::InitTextComponent);
    c.method("SetText", &LocalizedText::SetText);
}

}  // namespace DeduzUrazod
