// The functions that describe the classes of each folder in platform/ and engine/: see DescribeTypes. Each is defined in
// the folder's describe_... file.
#pragma once

namespace pond {
void DescribeBase();
void DescribeEffects();
void DescribeKits();
void DescribeLua();
void DescribeObjects();
void DescribeSystemUi();
void DescribeUi();
}  // namespace pond

void DescribeApplication();
void DescribeChapters();
void DescribeComponents();
void DescribeConsole();
void DescribeCore();
void DescribeDatabase();
void DescribeEngineEffects();
void DescribeEngineWindows();
void DescribeExtras();
void DescribeHiddenObjects();
void DescribeLogging();
void DescribeResources();
void DescribeScenes();
void DescribeScripting();
void DescribeServices();
void DescribeSounds();
void DescribeTexts();
void DescribeTime();
