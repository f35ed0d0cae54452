#include "engine/ui/windows/opens_window.h"

#include "engine/ui/windows/windows_manager.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void OpensWindow::OnCreated() {
    Host().Get<Button>()->OnClick.Add(*this, [this] { Open(window_); });
}

void OpensWindow::Describe() {
    Class<OpensWindow> c("DeduzUrazod.OpensWindow");
    c.bases<Component>();
    c.field("window", &OpensWindow::window_).hidden();
}

}  // namespace DeduzUrazod
