// Called by DescribeTypes: registers the merge board's types for scripts and stored data.
#pragma once

void DescribeMergeBoard();
