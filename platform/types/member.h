// Members of described classes. This header is small, since every file that describes a class includes it;
// description.h has the rest.
#pragma once
#include <cstddef>
#include <cstdint>
#include <typeinfo>

#include "platform/types/types.h"

namespace pond {

// A C++ function that is called with the addresses of its arguments.
struct Function {
    void (*call)(const Function& self, void** arguments, Results& results) = nullptr;
    alignas(void*) std::byte target[16] = {};  // a pointer to the function or method
    Signature signature{};                     // without the object, whose address a method expects as arguments[0]
    bool acceptsNil = false;                   // scripts may pass nil for its pointers and texts
    explicit operator bool() const { return call != nullptr; }
};

struct Member {
    enum class Is : uint8_t { Field, Property, Method, StaticProperty, StaticMethod, Constructor };
    Is is = Is::Field;
    bool isReadOnly = false;
    bool isHidden = false;    // visible to templates and JSON, not to scripts
    bool isOnlyThis = false;  // only visible to the object's own script
    bool isOptional = false;  // a reference that templates and scripts may leave empty
    enum class Zeros : uint8_t { AsClassSays, Written, LeftOut } zeros = Zeros::AsClassSays;  // in JSON
    int8_t places = -1;   // decimal places in JSON; negative: not rounded
    uint32_t offset = 0;  // of a field
    const char* name = "";
    const char* json = nullptr;    // its name in JSON
    const char* column = nullptr;  // its name in database rows
    const Type* of = nullptr;      // the class that describes it
    const Type* type = nullptr;    // of a field's or property's value
    Function call;                 // a method, a constructor, a property's getter
    Function set;                  // a property's setter
};

// Facts about a class that the compiler supplies.
struct ClassFacts {
    bool isCopied = false;
    bool isOwner = false;
    bool isInterface = false;  // is abstract
    const std::type_info* info = nullptr;
    void* (*make)() = nullptr;                                // by default constructor; null if there is none
    void* (*takeOver)(void* object) = nullptr;                // makes a new object by moving from this one
    void (*drop)(void* object) = nullptr;                     // `delete`
    Owner* (*owner)(void* object) = nullptr;                  // the object as an Owner, or null
    const std::type_info& (*whole)(void*& object) = nullptr;  // returns its real class and adjusts `object` to it
    Callee* (*callee)(const void* object) = nullptr;          // of a function: the target of callbacks that call it

    bool isJsonAll = false;            // JSON has all members, even zeros
    const Type* jsonAsType = nullptr;  // type of the one field that represents it in JSON
    size_t jsonAsOffset = 0;
    const char* jsonKindName = nullptr;  // entry that identifies the class in a mixed list
    int32_t jsonKind = 0;
};

}  // namespace pond
