/*
 * A free function whose whole work is to call ChapterBase::Describe().
 */
#include "engine/chapters/chapters_manager.h"

using namespace DeduzUrazod;

void DescribeChapters() { ChapterBase::Describe(); }
