// Members of described classes: light, because every file that describes a class reads it. description.h has the rest.
#pragma once
#include "platform/types/types.h"

// A function of the program, called through the addresses of its arguments.
struct Function {
    void (*call)(const Function& self, void** arguments, Results& results) = nullptr;
    alignas(void*) std::byte target[16] = {};  // a pointer to the function or method
    Signature signature{};                     // without the object; a method expects its address as arguments[0]
    bool takesNothing = false;                 // scripts may give nil for its pointers
    explicit operator bool() const { return call != nullptr; }
};

struct Member {
    enum class Is : uint8_t { Field, Property, Method, StaticProperty, StaticMethod, Constructor };
    Is is = Is::Field;
    bool isReadOnly = false;
    bool isHidden = false;    // for templates and JSON, not for scripts
    bool isOnlyThis = false;  // only for the script that belongs to the object
    bool isOptional = false;  // a reference that templates and scripts may leave empty
    enum class Zeros : uint8_t { AsClassSays, Written, LeftOut } zeros = Zeros::AsClassSays;  // in JSON
    int8_t places = -1;   // in JSON a number is rounded to so many, if not negative
    uint32_t offset = 0;  // of a field
    const char* name = "";
    const char* json = nullptr;    // its name in JSON
    const char* column = nullptr;  // its name in database rows
    const Type* of = nullptr;      // the class that describes it
    const Type* type = nullptr;    // of a field's or property's value
    Function call;                 // a method, a constructor, a property's reader
    Function set;                  // a property's writer
};

// Facts that the compiler knows of a class.
struct ClassFacts {
    bool isCopied = false;
    bool isOwner = false;
    bool isInterface = false;  // has methods without a body
    const std::type_info* info = nullptr;
    void* (*make)() = nullptr;                                // by plain `new`; null for an interface
    void* (*takeOver)(void* object) = nullptr;                // a new object, moved from the old one
    void (*drop)(void* object) = nullptr;                     // `delete`
    Owner* (*owner)(void* object) = nullptr;                  // null when it is none
    const std::type_info& (*whole)(void*& object) = nullptr;  // what it really is, and where that begins

    bool isJsonAll = false;            // JSON holds all members, also zeros
    const Type* jsonAsType = nullptr;  // JSON is just this one field of it
    size_t jsonAsOffset = 0;
    const char* jsonKindName = nullptr;  // the mark by which a mixed list tells its classes apart
    int32_t jsonKind = 0;
};
