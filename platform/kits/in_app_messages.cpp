/*
 * Shows simulated messages as system dialogs, one at a time. The Service subscribes to "Show" in
 * its constructor, which first runs when one of the public functions is called. Each reply starts
 * a coroutine that waits for its turn and for a listener, and Close() ends the message.
 */
#include "platform/kits/in_app_messages.h"

#include "platform/outside/kit.h"
#include "platform/system_ui/system_ui.h"

namespace pond::in_app_messages {

namespace {

class Service final : public Owner {
  public:
    Service() {
        Kit("in_app_messages").Subscribe("Show", [this](const KitReply& reply) {
            Show(reply.answer["text"].To<std::string>(""), reply.answer["link"].To<std::string>("")).RunDetached();
        });
    }

    bool isShown = false;
    Event<> onShow, onDismiss;
    Event<const std::string&> onButton;

  private:
    // Takes the texts by value, since it may still be waiting when the reply they came from is
    // gone.
    Task<> Show(std::string text, std::string link) {
        while (isShown || onShow.IsEmpty()) co_await NextFrame();
        // Set without suspending after the loop, so that only one of several waiting messages goes
        // on.
        isShown = true;
        system_ui::ShowDialog({.message = text, .yes = "Open", .no = "Close"},
                              {*this, [this, link](system_ui::DialogAnswer answer) { Close(answer, link); }});
        onShow.Raise();
    }
    void Close(system_ui::DialogAnswer answer, const std::string& link) {
        // Cleared first, so that listeners of the events below already see IsShown() as false.
        isShown = false;
        if (answer == system_ui::DialogAnswer::Yes) onButton.Raise(link);
        onDismiss.Raise();
    }
};

Service& TheService() {
    static Service& service = *new Service;
    return service;
}

}  // namespace

bool IsShown() { return TheService().isShown; }
Event<>& OnShow() { return TheService().onShow; }
Event<const std::string&>& OnButton() { return TheService().onButton; }
Event<>& OnDismiss() { return TheService().onDismiss; }

}  // namespace pond::in_app_messages
