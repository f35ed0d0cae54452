/*
 * Adds the chapter base class to the described types.
 */
#include "engine/extras/chapters/chapters_manager.h"

using namespace DeduzUrazod;

void DescribeChapters() { ChapterBase::Describe(); }
