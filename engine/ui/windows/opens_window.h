// Added to a button in a template: a click opens a window, without any C++.
//     button{ "btnShop", text = "@SHOP", OpensWindow{ window = "WinShop" } }
#pragma once
#include <string>

#include "platform/objects/component.h"

namespace DeduzUrazod {

class OpensWindow final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    std::string window_;
};

}  // namespace DeduzUrazod
