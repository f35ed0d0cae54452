#include "engine/texts/locale_manager.h"

namespace DeduzUrazod {

void DescribeTexts() { LocaleManager::Describe(); }

}  // namespace DeduzUrazod
