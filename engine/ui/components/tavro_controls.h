// A toggle and a drop-down list under the names that templates and scripts know.
#pragma once
#include "platform/ui/drop_down.h"

namespace DeduzUrazod::UI {

class TavroToggle final : public Toggle {
  public:
    static void Describe();
};

class TavroDropDown final : public DropDown {
  public:
    static void Describe();

  protected:
    Object& MakeBlocker() override;

  private:
    Ref<Object> blockerRoot_;  // the blocker's parent, so that it covers only a part of the screen
};

}  // namespace DeduzUrazod::UI
