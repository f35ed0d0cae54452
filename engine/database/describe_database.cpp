#include "engine/database/data_access.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

void DescribeDatabase() {
    Class<DataAccess> values("DeduzUrazod.DataAccess");
    values.staticMethod("GlobalValueIsExists", &DataAccess::GlobalValueIsExists);
    values.staticMethod("GlobalValueGet", &DataAccess::GlobalValueGet);
    values.staticMethod("GlobalValueSet", &DataAccess::GlobalValueSet);
    values.staticMethod("ChapterValueGet", &DataAccess::ChapterValueGet);
    values.staticMethod("ChapterValueSet", &DataAccess::ChapterValueSet);
    values.staticMethod("InvGetList", &DataAccess::InvGetList);
    values.staticMethod("InvGetItemCount", &DataAccess::InvGetItemCount);
    values.staticMethod("InvAddItems", &DataAccess::InvAddItems);
    values.staticMethod("InvRemoveItems", &DataAccess::InvRemoveItems);
}
