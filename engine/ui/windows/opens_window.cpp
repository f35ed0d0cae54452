#include "engine/ui/windows/opens_window.h"

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void OpensWindow::OnCreated() {
    Host().Get<Button>()->OnClick.Add(*this, [this] {
        // The button may lie above the windows, where a double tap reaches it again.
        const Ref<WindowAbstract> open = Container::Get<IWindowsManager>()->GetWindow(window_);
        if (!open || open->IsClosing()) Open(window_);
    });
}

void OpensWindow::Describe() {
    Class<OpensWindow> c("DeduzUrazod.OpensWindow");
    c.bases<Component>();
    c.field("window", &OpensWindow::window_).hidden();
}

}  // namespace DeduzUrazod
