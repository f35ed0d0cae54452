// A picture of the interface. Its group and its name can be set apart: most change only their name.
#pragma once
#include "platform/ui/image.h"

namespace DeduzUrazod::UI {

class TavroImage final : public Image {
  public:
    std::string GroupName() const;
    void SetGroupName(const std::string& group);
    std::string SpriteName() const;
    void SetSpriteName(const std::string& name);  // empty: nothing is shown, the group stays
    void ResetSprite() { SetSpriteName({}); }
    static void Describe();

  private:
    void Set(const std::string& group, const std::string& name);
    std::string group_;  // while there is no name
};

}  // namespace DeduzUrazod::UI
