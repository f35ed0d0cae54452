#pragma once

namespace DeduzUrazod {
void DescribeScripting();  // for DescribeTypes, beside DescribeLua of the platform
}
