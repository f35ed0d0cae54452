// For DescribeTypes: what scripts and stored data know of the merge board.
#pragma once

void DescribeMergeBoard();
