#include "engine/chapters/chapters_manager.h"

namespace DeduzUrazod {

void DescribeChapters() { ChapterBase::Describe(); }

}  // namespace DeduzUrazod
