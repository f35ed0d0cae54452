#include "platform/base/call_stack.h"

#include <dlfcn.h>
#include <fmt/format.h>
#include <unwind.h>

#include <mutex>
#include <unordered_map>

#include "platform/base/owner.h"

namespace pond {

namespace {

// Functions with internal linkage have no symbol here; they are given as an offset into their module.
std::string NameOf(void* address) {
    Dl_info call{};
    if (!dladdr(address, &call)) return fmt::format("{}", address);
    constexpr size_t maxLength = 160;
    if (call.dli_sname) return Demangled(call.dli_sname).substr(0, maxLength);
    const std::string_view file = call.dli_fname;
    const auto offset = static_cast<const char*>(address) - static_cast<const char*>(call.dli_fbase);
    return fmt::format("{}+{:#x}", file.substr(file.rfind('/') + 1), offset);
}

}  // namespace

CallStack CallStack::Here(int skipped) {
    struct Walk {
        CallStack stack;
        int skip;
    } walk{{}, skipped + 1};
    _Unwind_Backtrace([](_Unwind_Context* context, void* state) {
        auto& [stack, skip] = *static_cast<Walk*>(state);
        if (skip-- > 0) return _URC_NO_REASON;
        if (stack.count_ == static_cast<int>(stack.calls_.size())) return _URC_END_OF_STACK;
        // The address of the call itself, not the return address.
        stack.calls_[stack.count_++] = reinterpret_cast<void*>(_Unwind_GetIP(context) - 1);
        return _URC_NO_REASON;
    }, &walk);
    return walk.stack;
}

// Caches the names, since each lookup searches all symbols of the program and errors often come from the same places.
std::string CallStack::ToText() const {
    static std::mutex& mutex = *new std::mutex;  // never freed: threads may log while the process exits
    static auto& names = *new std::unordered_map<void*, std::string>;
    const std::lock_guard lock(mutex);
    std::string text;
    for (int i = 0; i < count_; ++i) {
        std::string& name = names[calls_[i]];
        if (name.empty()) name = NameOf(calls_[i]);
        text += name + '\n';
    }
    return text;
}

}  // namespace pond
