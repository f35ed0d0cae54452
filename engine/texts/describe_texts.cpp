#include "engine/texts/conversation.h"
#include "engine/texts/locale_manager.h"
#include "engine/texts/localized_text.h"

using namespace DeduzUrazod;

void DescribeTexts() {
    Conversation::Describe();
    LocaleManager::Describe();
    LocalizedText::Describe();
}
