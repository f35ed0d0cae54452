#include "engine/application/app_root.h"
#include "engine/application/journal.h"

namespace DeduzUrazod {

void DescribeApplication() {
    AppMain::Describe();
    Actions::Worker::Describe();
}

}  // namespace DeduzUrazod
