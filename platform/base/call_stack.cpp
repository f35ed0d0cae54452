#include "platform/base/call_stack.h"

#include <dlfcn.h>
#include <unwind.h>

#include "platform/base/owner.h"

CallStack CallStack::Here(int without) {
    struct Walk {
        CallStack stack;
        int skip;
    } walk{{}, without + 1};
    _Unwind_Backtrace([](_Unwind_Context* context, void* state) {
        auto& [stack, skip] = *static_cast<Walk*>(state);
        if (skip-- > 0) return _URC_NO_REASON;
        if (stack.count_ == static_cast<int>(stack.calls_.size())) return _URC_END_OF_STACK;
        // The call itself, not where it returns to.
        stack.calls_[stack.count_++] = reinterpret_cast<void*>(_Unwind_GetIP(context) - 1);
        return _URC_NO_REASON;
    }, &walk);
    return walk.stack;
}

// Functions that only one file knows have no name here: their place in the program tells them.
std::string CallStack::ToText() const {
    std::string text;
    for (int i = 0; i < count_; ++i) {
        Dl_info call{};
        const bool isKnown = dladdr(calls_[i], &call) != 0;
        if (isKnown && call.dli_sname) {
            constexpr size_t longest = 160;
            text += Demangled(call.dli_sname).substr(0, longest);
        } else if (isKnown) {
            const std::string_view file = call.dli_fname;
            const auto place = static_cast<const char*>(calls_[i]) - static_cast<const char*>(call.dli_fbase);
            text += fmt::format("{}+{:#x}", file.substr(file.rfind('/') + 1), place);
        } else {
            text += fmt::format("{}", calls_[i]);
        }
        text += '\n';
    }
    return text;
}
