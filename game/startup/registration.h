#pragma once

// Describes every class that data and scripts use. Call once, before anything is loaded.
void DescribeProgram();
