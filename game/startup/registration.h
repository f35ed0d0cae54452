#pragma once

// Describes every class that data and scripts know, once. Before anything is loaded.
void DescribeProgram();
