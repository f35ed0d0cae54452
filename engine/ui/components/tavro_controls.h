// Controls and a mask under the names that templates and scripts know.
#pragma once
#include "platform/ui/drop_down.h"
#include "platform/ui/image.h"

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

class TavroSoftMask final : public SoftMask {
  public:
    static void Describe();
};

}  // namespace DeduzUrazod::UI
