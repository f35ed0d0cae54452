// What describe.h writes down about a class, for those who walk through it: scripts, JSON, rows, the list of types.
#pragma once
#include "platform/base/types.h"

// A function of the program, called through the addresses of its arguments.
struct Function {
    void (*call)(const Function& self, void** arguments, Results& results) = nullptr;
    alignas(void*) std::byte target[16] = {};  // a pointer to the function or method
    Signature signature{};                     // without the object; a method expects its address as arguments[0]
    explicit operator bool() const { return call != nullptr; }
};

struct Member {
    enum class Is : uint8_t { Field, Property, Method, StaticProperty, StaticMethod, Constructor };
    Is is = Is::Field;
    bool isReadOnly = false;
    bool isHidden = false;    // for templates and JSON, not for scripts
    bool isOnlyThis = false;  // only for the script that belongs to the object
    bool isOptional = false;  // a reference that a template may leave empty
    enum class Zeros : uint8_t { AsClassSays, Written, LeftOut } zeros = Zeros::AsClassSays;  // in JSON
    int8_t places = -1;   // in JSON a number is rounded to so many, if not negative
    uint32_t offset = 0;  // of a field
    const char* name = "";
    const char* json = nullptr;    // its name in JSON
    const char* column = nullptr;  // its name in database rows
    const Type* type = nullptr;    // of a field's or property's value
    Function call;                 // a method, a constructor, a property's reader
    Function set;                  // a property's writer
};

// A member as a class has it: it may come from a base.
struct FoundMember {
    const Member* member;
    ptrdiff_t base;  // from the object's address to that of the base
};

struct EnumerationValue {
    const char* name;
    int32_t value;
};

// Called on an object before it is written to JSON or after it was filled.
struct JsonHook {
    void (*call)(void* object);
    ptrdiff_t base;
};

struct Description {
    struct Base {
        const Type* type;
        ptrdiff_t offset;
    };
    const Type* type = nullptr;
    std::string name;            // "Game.MergeGames.BoardItem"
    std::vector<Base> bases;     // in the end also the bases' bases
    std::deque<Member> members;  // its own, in order of description
    std::vector<EnumerationValue> values;
    uint16_t number = 0;  // of an enumeration: scripts carry it in each value

    // A class
    bool isCopied = false;
    bool isOwner = false;
    bool isJsonAll = false;            // JSON holds all members, also zeros
    const Type* jsonAsType = nullptr;  // JSON is just this one field of it
    size_t jsonAsOffset = 0;
    const char* jsonKindName = nullptr;  // the mark by which a mixed list tells its classes apart
    int32_t jsonKind = 0;
    std::map<int32_t, const Type*> jsonKinds;     // classes with such a mark that are this one or derive from it
    std::vector<JsonHook> beforeJson, afterJson;  // bases first
    const std::type_info* info = nullptr;
    void* (*make)() = nullptr;                                // by plain `new`; null for an interface
    void* (*takeOver)(void* object) = nullptr;                // a new object, moved from the old one
    void (*drop)(void* object) = nullptr;                     // `delete`
    Owner* (*owner)(void* object) = nullptr;                  // null when it is none
    const std::type_info& (*whole)(void*& object) = nullptr;  // what it really is, and where that begins

    // When DescribeTypes is done
    bool isComplete = false;
    std::vector<FoundMember> all;     // bases first, in order of description
    std::vector<FoundMember> byName;  // sorted; among equal names the nearest class first
    const void* untouched = nullptr;  // a new object, to see which zeros are defaults

    std::string_view ShortName() const { return std::string_view(name).substr(name.rfind('.') + 1); }
    // All of one name: several are overloads.
    std::span<const FoundMember> Find(std::string_view name) const;
};

const Type* EnumerationByNumber(uint16_t number);

// Values at an address, by their type. A record that can't be copied is none of these.
void ConstructValue(const Type& type, void* place);
void CopyValue(const Type& type, void* place, const void* from);
void DestroyValue(const Type& type, void* value);
bool AreEqual(const Type& type, const void* a, const void* b);

// The address as `base`, which is the type itself or one of its bases; null when it isn't.
void* CastToBase(const Type& type, void* address, const Type& base);
// Completes `type`, `address` and `owner` for an object that is known as a base or interface.
ObjectRef WholeObject(ObjectRef object);
// The object behind a pointer of any kind, complete; empty for an empty one.
ObjectRef ObjectBehind(const Type& pointerType, const void* pointer);
bool PointAt(const Type& pointerType, void* pointer, const ObjectRef& object);

Value ObjectValue(const ObjectRef& object);
// A new object made without arguments, or one that was made by a plain `new`.
ObjectRef MakeShared(const Type& type);
ObjectRef Share(const Type& type, void* made);

void Reset(const Type& type, void* value);  // to 0, "", an empty list; records that can't be copied stay

// The same as SetMember and GetMember, for a member that was found already.
void SetMember(const FoundMember& found, void* object, const Value& value);
Value GetMember(const FoundMember& found, void* object);

// Types that a description uses and nobody described, as "TYPE: CLASS.MEMBER".
std::vector<std::string> UndescribedTypes();
// All descriptions as JSON, one type a line: the content builder checks templates against them.
std::string DescribedTypesAsJson();
