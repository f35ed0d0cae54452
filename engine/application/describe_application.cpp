#include "engine/application/app_root.h"

namespace DeduzUrazod {

void DescribeApplication() { AppMain::Describe(); }

}  // namespace DeduzUrazod
