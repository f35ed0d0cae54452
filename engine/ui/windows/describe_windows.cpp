/*
 * Runs the descriptions of the window classes. IWindowAnimator isn't in the list, because
 * WindowAbstract::Describe() calls its description itself.
 */
#include "engine/ui/windows/dialogs.h"
#include "engine/ui/windows/opens_window.h"
#include "engine/ui/windows/window_stack.h"

using namespace DeduzUrazod;

void DescribeEngineWindows() {
    BackPanel::Describe();
    IWindowsManager::Describe();
    OpensWindow::Describe();
    Win1BtnDlg::Describe();
    Win2BtnDlg::Describe();
    WinInputText::Describe();
    WindowAbstract::Describe();
    WindowsManagerObjHelper::Describe();
}
